// TDwgPack: drawings in one archive, with their fonts and with the drawings that they refer to.
#include <algorithm>
#include <set>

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
  if (name.Right(4) == L".ttf") {
    const QString file = FindFontFile(QString::fromStdWString(name.Std()));
    return file.isEmpty() ? CString() : SystemPath(file.toStdString());
  }
  if (name.Right(4) != L".shx") name += L".shx";
  wchar_t path[512] = L"";
  return acedFindFile(name, path) == RTNORM ? CString(path) : CString();
}

// Taken names get a number before their extension.
template <class IsTaken>
CString FreeName(const CString& name, const wchar_t* ending, IsTaken isTaken) {
  const int dot = name.ReverseFind(L'.');
  CString free = name.Left(dot) + ending + name.Mid(dot);
  for (int i = 2; isTaken(free); i++)
    free.Format(L"%s%s%d%s", name.Left(dot).GetString(), ending, i, name.Mid(dot).GetString());
  return free;
}

class Pack {
 public:
  explicit Pack(const std::vector<CString>& drawings) {
    for (const CString& drawing : drawings) Add(drawing);
  }

  // Adds the fonts and references of a drawing, and those of the latter. False: one cannot be read.
  bool CollectFontsAndXrefs(const CString& path) {
    const AcApDocument* const open = acDocManager->Find(path);
    std::unique_ptr<AcDbDatabase> read;
    if (!open && !(read = ReadDrawing(path))) return false;
    AcDbDatabase& drawing = open ? *open->database() : *read;
    ForRecords<AcDbTextStyleTableRecord>(drawing, [&](const AcDbTextStyleTableRecord& style) {
      const wchar_t* font = L"";
      style.fileName(font);
      for (const CString& name : {style.BigFontFileName(), CString(font)}) AddFont(name);
    });
    std::vector<CString> references;
    ForRecords<AcDbBlockTableRecord>(drawing, [&](const AcDbBlockTableRecord& block) {
      if (!NamesDrawing(block)) return;
      const CString file = FindXrefFile(block.PathName(), path), fault = PlaceFault(block, file, path);
      if (!fault.IsEmpty()) acutPrintf(L"\n%s\n", fault);
      if (Add(file)) references.push_back(file);
      if (NameInPack(block, path).CompareNoCase(NameOf(block.PathName())) != 0) Find(path)->isCopied = true;
    });
    read.reset();
    return std::all_of(references.begin(), references.end(),
                       [this](const CString& file) { return CollectFontsAndXrefs(file); });
  }

  bool Holds(const CString& path) { return Find(path); }

  // False: there is no archive.
  bool Write(const CString& path) {
    ZipArchive archive;
    const bool isWhole =
        archive.Create(path) &&
        std::all_of(files_.begin(), files_.end(), [&](const File& file) { return AddFile(archive, file); });
    const bool isClosed = archive.Close();
    if (!isWhole || !isClosed) DeleteFileW(path);
    return isWhole && isClosed;
  }

 private:
  struct File {
    CString path;
    std::string place;      // of this machine
    CString name;           // all are unpacked into one folder: each has its own
    bool isCopied = false;  // it names a file that has another name there
  };

  File* Find(const CString& path) {
    const auto found = std::find_if(files_.begin(), files_.end(), [place = HostPath(path)](const File& file) {
      return file.place == place;
    });
    return found == files_.end() ? nullptr : &*found;
  }

  bool Add(const CString& path) {
    if (path.IsEmpty() || Find(path)) return false;
    files_.push_back({path, HostPath(path), FreeName(NameOf(path), L"", [this](const CString& name) {
                        return std::any_of(files_.begin(), files_.end(), [&](const File& file) {
                          return file.name.CompareNoCase(name) == 0;
                        });
                      })});
    return true;
  }

  void AddFont(const CString& name) {
    Add(FindFont(name));
    // Drawing programs bring their own fonts; TrueType ones have to be installed.
    const CString font = CString(name).MakeLower();
    if (font.Right(4) == L".ttf" && FindFont(font).IsEmpty() && missingFonts_.insert(font).second)
      acutPrintf(L"\n找不到字体 %s，未加入压缩包。\n", name);
  }

  // The name of the file to which a block of a drawing refers.
  CString NameInPack(const AcDbBlockTableRecord& block, const CString& drawing) {
    const File* const file = Find(FindXrefFile(block.PathName(), drawing));
    return file ? file->name : NameOf(block.PathName());
  }

  bool AddFile(ZipArchive& archive, const File& file) {
    if (!PathFileExistsW(file.path)) return true;
    AcApDocument* const open = acDocManager->Find(file.path);
    if (!open && !file.isCopied) return archive.Add(file.path, file.name);
    if (open && open->IsChanged() && !open->Save(file.path).IsEmpty()) return false;
    const CString copy = FreeName(file.path, L"_compressed", PathFileExistsW);
    const bool isAdded = CopyForPack(file.path, copy) && archive.Add(copy, file.name);
    DeleteFileW(copy);
    return isAdded;
  }

  // Its references lie beside it, as they will when it is unpacked.
  bool CopyForPack(const CString& file, const CString& copy) {
    const auto drawing = ReadDrawing(file);
    if (!drawing) return false;
    bool isDone = true;
    ForRecords<AcDbBlockTableRecord>(*drawing, [&](const AcDbBlockTableRecord& block) {
      if (!NamesDrawing(block)) return;
      const ObjectGuard<AcDbBlockTableRecord> changed(block.objectId(), AcDb::kForWrite);
      isDone = changed && changed->setPathName(L".\\" + NameInPack(block, file)) == Acad::eOk && isDone;
    });
    return isDone && drawing->saveAs(copy) == Acad::eOk;
  }

  std::vector<File> files_;
  std::set<CString> missingFonts_;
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
      std::all_of(drawings.begin(), drawings.end(),
                  [&](const CString& drawing) { return pack.CollectFontsAndXrefs(drawing); }) &&
      (isSaved || !pack.Holds(current->Path())) && pack.Write(path);
  acutPrintf(isPacked ? L"压缩成功!" : L"压缩失败!");
}
