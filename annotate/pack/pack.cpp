// TDwgPack: drawings in one archive, with their fonts and with the drawings that they refer to.
#include <algorithm>

#include "annotate/pack/commands.h"
#include "platform/host/drawing/ads.h"
#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/dxf/references.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/package/zip_archive.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/painting/fonts.h"

namespace {

CString NameOf(const CString& path) {
  return path.Mid(path.ReverseFind(L'\\') + 1);
}

AcApDocument* OpenDrawing(const CString& path) {
  for (const auto& document : acDocManager->Documents())
    if (!document->Folder().IsEmpty() && document->Path().CompareNoCase(path) == 0) return document.get();
  return nullptr;
}

// Of a drawing that is not open, or of the state on the disk. Null: it cannot be read.
std::unique_ptr<AcDbDatabase> ReadDrawing(const CString& path) {
  auto drawing = std::make_unique<AcDbDatabase>(false, true);
  return drawing->readDwgFile(path) == Acad::eOk ? std::move(drawing) : nullptr;
}

template <class Record, class Use>
void ForRecords(AcDbDatabase& drawing, Use use) {
  AcDbSymbolTable* table = nullptr;
  if constexpr (std::is_same_v<Record, AcDbBlockTableRecord>) {
    AcDbBlockTable* blocks = nullptr;
    drawing.getSymbolTable(blocks, AcDb::kForRead);
    table = blocks;
  } else {
    AcDbTextStyleTable* styles = nullptr;
    drawing.getSymbolTable(styles, AcDb::kForRead);
    table = styles;
  }
  if (!table) return;
  const std::vector<AcDbObjectId> ids = table->RecordIds();
  table->close();
  for (const AcDbObjectId id : ids)
    if (const auto* const record = Record::cast(LiveObject(id))) use(*record);
}

// References within references belong to the drawings that name them.
bool NamesDrawing(const AcDbBlockTableRecord& block) {
  return block.isFromExternalReference() && !block.isDependent();
}

CString FindFont(CString name) {
  if (name.IsEmpty()) return name;
  name.MakeLower();
  if (name.Right(4) == L".ttf")
    return SystemPath(FindFontFile(QString::fromStdWString(name.Std())).toStdString());
  if (name.Right(4) != L".shx") name += L".shx";
  wchar_t path[512] = L"";
  return acedFindFile(name, path) == RTNORM ? CString(path) : CString();
}

class Pack {
 public:
  explicit Pack(std::vector<CString> drawings) : files_(std::move(drawings)) {}

  // Adds the fonts and references of a drawing, and those of the latter. False: one cannot be read.
  bool CollectFontsAndXrefs(const CString& path) {
    const AcApDocument* const open = OpenDrawing(path);
    std::unique_ptr<AcDbDatabase> read;
    if (!open && !(read = ReadDrawing(path))) return false;
    AcDbDatabase& drawing = open ? *open->database() : *read;
    ForRecords<AcDbTextStyleTableRecord>(drawing, [&](const AcDbTextStyleTableRecord& style) {
      const wchar_t* font = L"";
      style.fileName(font);
      for (const CString& name : {style.BigFontFileName(), CString(font)}) Add(FindFont(name));
    });
    std::vector<CString> references;
    ForRecords<AcDbBlockTableRecord>(drawing, [&](const AcDbBlockTableRecord& block) {
      if (!NamesDrawing(block)) return;
      const CString file = FindXrefFile(block.PathName(), path);
      if (Add(file)) references.push_back(file);
    });
    read.reset();
    return std::all_of(references.begin(), references.end(),
                       [this](const CString& file) { return CollectFontsAndXrefs(file); });
  }

  bool Holds(const CString& path) const {
    return std::any_of(files_.begin(), files_.end(),
                       [&](const CString& file) { return file.CompareNoCase(path) == 0; });
  }

  // False: there is no archive.
  bool Write(const CString& path) const {
    ZipArchive archive;
    const bool isWhole =
        archive.Create(path) && std::all_of(files_.begin(), files_.end(),
                                            [&](const CString& file) { return AddFile(archive, file); });
    const bool isClosed = archive.Close();
    if (!isWhole || !isClosed) DeleteFileW(path);
    return isWhole && isClosed;
  }

 private:
  bool Add(const CString& file) {
    if (file.IsEmpty() || std::find(files_.begin(), files_.end(), file) != files_.end()) return false;
    files_.push_back(file);
    return true;
  }

  static bool AddFile(ZipArchive& archive, const CString& file) {
    if (!PathFileExistsW(file)) return true;
    AcApDocument* const open = OpenDrawing(file);
    if (!open) return archive.Add(file, NameOf(file));
    if (open->IsChanged() && !open->Save(file).IsEmpty()) return false;
    const CString copy = FreeName(file);
    const bool isAdded = CopyForPack(file, copy) && archive.Add(copy, NameOf(file));
    DeleteFileW(copy);
    return isAdded;
  }

  static CString FreeName(const CString& file) {
    const int dot = file.ReverseFind(L'.');
    CString name = file.Left(dot) + L"_compressed" + file.Mid(dot);
    for (int i = 2; PathFileExistsW(name); i++)
      name.Format(L"%s_compressed%d%s", file.Left(dot).GetString(), i, file.Mid(dot).GetString());
    return name;
  }

  // Its references lie beside it, as they will when it is unpacked.
  static bool CopyForPack(const CString& file, const CString& copy) {
    const auto drawing = ReadDrawing(file);
    if (!drawing) return false;
    bool isDone = true;
    ForRecords<AcDbBlockTableRecord>(*drawing, [&](const AcDbBlockTableRecord& block) {
      if (!NamesDrawing(block)) return;
      const ObjectGuard<AcDbBlockTableRecord> changed(block.objectId(), AcDb::kForWrite);
      isDone = changed && changed->setPathName(L".\\" + NameOf(block.PathName())) == Acad::eOk && isDone;
    });
    return isDone && drawing->saveAs(copy) == Acad::eOk;
  }

  std::vector<CString> files_;
};

}  // namespace

void TDwgPack() {
  AcApDocument* const current = acDocManager->curDocument();
  if (!current) return;
  const bool isSaved = current->Folder().IsEmpty() || current->Save(current->Path()).IsEmpty();
  resbuf* chosen = nullptr;
  if (acedGetFileNavDialog(L"选择文件", current->Path(), L"dwg", L"TDwgPack", 4096, &chosen) != RTNORM)
    return;
  const TRBList list(chosen);
  std::vector<CString> drawings;
  for (const resbuf* item = chosen; item; item = item->rbnext) drawings.push_back(item->resval.rstring);
  resbuf archive;
  if (acedGetFileD(L"压缩文件", drawings[0].Left(drawings[0].ReverseFind(L'.')), L"zip", 1, &archive) !=
      RTNORM)
    return;
  const CString path = archive.resval.rstring;
  acutDelString(archive.resval.rstring);
  Pack pack(drawings);
  const bool isPacked =
      pack.CollectFontsAndXrefs(drawings[0]) && (isSaved || !pack.Holds(current->Path())) && pack.Write(path);
  acutPrintf(isPacked ? L"压缩成功!" : L"压缩失败!");
}
