// TDwgPack: drawings in one archive, with their fonts and with the drawings that they refer to.
#include <unistd.h>

#include <algorithm>
#include <map>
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

// As it lies on the disk. Null: it cannot be read.
std::unique_ptr<AcDbDatabase> ReadDrawing(const CString& path) {
  // Starts without the default tables, which the file brings itself, and belongs to no open
  // document.
  auto drawing = std::make_unique<AcDbDatabase>(false, true);
  return drawing->readDwgFile(path) == Acad::eOk ? std::move(drawing) : nullptr;
}

// The record type picks the table at compile time: blocks for AcDbBlockTableRecord, text styles
// for anything else. The ids are copied and the table is closed before the first callback, since
// CopyForPack opens records for writing in its own.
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

// Empty if there is no name or no file. Endings are compared in lower case, and whatever is not a
// .ttf counts as a shape font: "Simplex" is looked for as "simplex.shx".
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

// Empty, or what went wrong. What was not changed lies on the disk already, where it may be read-only.
CString SaveChanges(AcApDocument& drawing) {
  // An unchanged drawing without a file is saved too, since the pack reads files and not open
  // documents.
  const bool isOnDisk = !drawing.IsChanged() && PathFileExistsW(drawing.Path());
  return isOnDisk ? CString() : drawing.Save(drawing.Path());
}

// Works in two passes: CollectFontsAndXrefs fills files_, then Write turns the list into an
// archive. The name of an entry is settled when it is added, and changed references already point
// to it, so entries must not be renamed or removed later.
class Pack {
 public:
  // The chosen drawings come in before any reference is followed, so that they get first claim on
  // their names. A reference with the same file name is the one that gets a number.
  explicit Pack(const std::vector<CString>& drawings) {
    for (const CString& drawing : drawings) Add(drawing);
  }

  // Adds the fonts and references of a drawing, and those of the latter. False: one cannot be read. DWG files
  // go in alone.
  bool CollectFontsAndXrefs(const CString& path) {
    // The file is read below, so changes in an open document have to reach the disk first.
    AcApDocument* const open = acDocManager->Find(path);
    if (const CString fault = open ? SaveChanges(*open) : CString(); !fault.IsEmpty()) {
      acutPrintf(L"\n%s\n", fault);
      return false;
    }
    auto drawing = ReadDrawing(path);
    if (!drawing) {
      const bool isDwg = path.Right(4).CompareNoCase(L".dwg") == 0;
      if (isDwg) acutPrintf(L"\n%s: 只支持DXF，原样加入压缩包，缺少它的字体和外部参照。\n", ShownPath(path));
      return isDwg;
    }
    ForRecords<AcDbTextStyleTableRecord>(*drawing, [&](const AcDbTextStyleTableRecord& style) {
      const wchar_t* font = L"";
      style.fileName(font);
      for (const CString& name : {style.BigFontFileName(), CString(font)}) AddFont(name);
    });
    std::vector<CString> references;
    ForRecords<AcDbBlockTableRecord>(*drawing, [&](const AcDbBlockTableRecord& block) {
      if (!NamesDrawing(block)) return;
      const CString &named = block.PathName(), file = FindXrefFile(named, path);
      if (const CString fault = PlaceFault(block, file, path); !fault.IsEmpty()) acutPrintf(L"\n%s\n", fault);
      // One that is missing has a name as well: it must not show another file of the archive.
      const CString place = file.IsEmpty() ? NamedPlace(named, path) : file;
      // Add is true only for a new file, so each drawing is followed once and references in a
      // circle come to an end. A missing one keeps its entry for the name but is not followed.
      if (Add(place) && !file.IsEmpty()) references.push_back(file);
      const CString name = Find(place)->name, beside = L".\\" + name;
      // "site.dxf" and ".\site.dxf" already lead beside the drawing and stay. "..\base\site.dxf"
      // becomes ".\site.dxf", or ".\site2.dxf" where the name was taken. Without such a change,
      // the drawing is packed from its own file instead of a rewritten copy.
      if (named.CompareNoCase(name) != 0 && named.CompareNoCase(beside) != 0)
        Find(path)->paths[named] = beside;
    });
    // Freed before the references are followed, so that deep nesting does not keep one open
    // drawing per level.
    drawing.reset();
    return std::all_of(references.begin(), references.end(),
                       [this](const CString& file) { return CollectFontsAndXrefs(file); });
  }

  // False: there is no archive.
  bool Write(const CString& path) {
    // Has to come before Create, which would write over a file that is still to be packed.
    // IsSameFile also finds one that is reached through a link.
    const auto isPacked = [&](const File& file) { return IsSameFile(file.path, path); };
    if (std::any_of(files_.begin(), files_.end(), isPacked)) {
      acutPrintf(L"\n%s: 是要打包的文件，不能被压缩包覆盖。\n", ShownPath(path));
      return false;
    }
    ZipArchive archive;
    if (!archive.Create(path)) return false;  // one that may not be written stays
    const bool isWhole =
        std::all_of(files_.begin(), files_.end(), [&](const File& file) { return AddFile(archive, file); });
    const bool isClosed = archive.Close();
    // The archive is closed even after a failed file, and closing may fail as well. Either way the
    // incomplete archive is removed.
    if (!isWhole || !isClosed) DeleteFileW(path);
    return isWhole && isClosed;
  }

 private:
  struct File {
    CString path;
    std::string place;  // of this machine
    CString name;       // all are unpacked into one folder: each has its own
    // Of its references, where they change: each lies beside it when it is unpacked.
    std::map<CString, CString> paths;
  };

  // Compares host paths, so that two spellings of one place share an entry. The pointer holds only
  // until the next Add, which may move the elements of the vector.
  File* Find(const CString& path) {
    const auto found = std::find_if(files_.begin(), files_.end(), [place = HostPath(path)](const File& file) {
      return file.place == place;
    });
    return found == files_.end() ? nullptr : &*found;
  }

  // Taken names get a number before their extension.
  CString FreeName(const CString& name) const {
    const auto isTaken = [&](const CString& free) {
      return std::any_of(files_.begin(), files_.end(),
                         [&](const File& file) { return file.name.CompareNoCase(free) == 0; });
    };
    const int dot = name.ReverseFind(L'.');
    CString free = name;
    // Counting starts at 2: with site.dxf and site2.dxf taken, the next one becomes site3.dxf.
    // Case is ignored, because names that differ only in case would collide in a Windows folder.
    for (int i = 2; isTaken(free); i++)
      free.Format(L"%s%d%s", name.Left(dot).GetString(), i, name.Mid(dot).GetString());
    return free;
  }

  bool Add(const CString& path) {
    // False means that nothing new came in: the file is already held, or the path is empty, as
    // FindFont returns it for a font that it did not find.
    if (path.IsEmpty() || Find(path)) return false;
    files_.push_back({path, HostPath(path), FreeName(path.Mid(path.ReverseFind(L'\\') + 1)), {}});
    return true;
  }

  void AddFont(const CString& name) {
    Add(FindFont(name));
    // Drawing programs bring their own fonts; TrueType ones have to be installed.
    const CString font = CString(name).MakeLower();
    // The set holds lower-case names and insert reports only new ones, so a missing font is named
    // once, however many styles use it.
    if (font.Right(4) == L".ttf" && FindFont(font).IsEmpty() && missingFonts_.insert(font).second)
      acutPrintf(L"\n找不到字体 %s，未加入压缩包。\n", name);
  }

  static bool AddFile(ZipArchive& archive, const File& file) {
    // A missing reference was entered only to reserve its name, so leaving it out is no failure.
    if (!PathFileExistsW(file.path)) return true;
    if (file.paths.empty()) return archive.Add(file.path, file.name);
    // The process id keeps programs that run side by side from sharing this file. Within one run
    // the name can be used again, because each copy is deleted before the next is made.
    const CString copy = TempFolder() + Formatted(L"pack%d.dxf", getpid());
    const bool isAdded = CopyForPack(file, copy) && archive.Add(copy, file.name);
    DeleteFileW(copy);
    return isAdded;
  }

  // Reads the drawing anew and changes the paths in that database only, so neither the file on the
  // disk nor an open document is touched.
  static bool CopyForPack(const File& file, const CString& copy) {
    const auto drawing = ReadDrawing(file.path);
    if (!drawing) return false;
    bool isDone = true;
    ForRecords<AcDbBlockTableRecord>(*drawing, [&](const AcDbBlockTableRecord& block) {
      const auto path = file.paths.find(block.PathName());
      if (!NamesDrawing(block) || path == file.paths.end()) return;
      // The callback gets a const record, so it is opened again by its id for the change.
      const ObjectGuard<AcDbBlockTableRecord> changed(block.objectId(), AcDb::kForWrite);
      // isDone stands last, so the remaining records are still changed after a failure, while the
      // failure itself is kept.
      isDone = changed && changed->setPathName(path->second) == Acad::eOk && isDone;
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
  // Comes after both dialogs, so that giving up in either leaves the file of the drawing as it
  // was.
  if (!current->Folder().IsEmpty()) SaveChanges(*current);
  Pack pack(drawings);
  // Write runs only if every drawing was collected; the first failure ends the whole command
  // without creating an archive.
  const bool isPacked =
      std::all_of(drawings.begin(), drawings.end(),
                  [&](const CString& drawing) { return pack.CollectFontsAndXrefs(drawing); }) &&
      pack.Write(path);
  acutPrintf(isPacked ? L"压缩成功!" : L"压缩失败!");
}
