// Finds the files of references.
#include "platform/host/dxf/references.h"

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/windows/files/paths.h"

// Turns the path that a reference holds into a file, and a file back into a path that suits the
// drawing's place. Folders keep their final backslash, so that names can simply be appended.
// PlaceFault and KeepReferences both compare the file with NamedPlace, ignoring case, to see
// whether the path still leads to it.
static bool IsAbsolute(const CString& path) {
  return path.Find(L':') == 1 || path[0] == L'\\' || path[0] == L'/';
}

// Without a backslash ReverseFind gives -1, and the folder is empty.
static CString FolderOf(const CString& drawing) {
  return drawing.Left(drawing.ReverseFind(L'\\') + 1);
}

CString NamedPlace(const CString& path, const CString& drawing) {
  return FullPath(IsAbsolute(path) ? path : FolderOf(drawing) + path);
}

CString FindXrefFile(const CString& path, const CString& drawing) {
  if (path.IsEmpty()) return path;
  if (const CString taken = FindPath(NamedPlace(path, drawing)); !taken.IsEmpty()) return taken;
  CString wanted = path;
  wanted.Replace(L'/', L'\\');
  const CString home = FolderOf(drawing);
  if (!IsAbsolute(path)) {
    const int slash = wanted.Find(L'\\');
    // The first part of the path is dropped: from C:\p\d\, "x\a.dwg" is sought as C:\p\d\a.dwg,
    // C:\p\a.dwg, then C:\a.dwg.
    const CString rest = slash < 0 ? L"\\" + wanted : wanted.Mid(slash);
    for (CString folder = home; folder.ReverseFind(L'\\') >= 0;) {
      folder = folder.Left(folder.ReverseFind(L'\\'));
      if (const CString taken = FindPath(folder + rest); !taken.IsEmpty()) return taken;
    }
  }
  return FindPath(home + wanted.Mid(wanted.ReverseFind(L'\\') + 1));
}

CString PlaceFault(const AcDbBlockTableRecord& reference, const CString& file, const CString& drawing) {
  const CString &name = reference.Name(), &path = reference.PathName();
  const CString shown = path.Left(2) == L"Z:" ? ShownPath(path) : path;  // that of another machine as it is
  if (file.IsEmpty()) return L"找不到外部参照 " + name + L": " + shown;
  if (file.CompareNoCase(NamedPlace(path, drawing)) == 0) return {};
  return L"外部参照 " + name + L" 不在 " + shown + L", 已采用 " + ShownPath(file);
}

CString PathFrom(const CString& drawing, const CString& file) {
  CString way = L".\\", folder = FolderOf(drawing);
  for (int above = 0; !folder.IsEmpty(); above++) {
    const CString rest = file.Mid(folder.GetLength());
    // From C:\p\a\b\, C:\p\x\f.dwg is two up and becomes "..\..\x\f.dwg". Higher up, or at the
    // root of a drive, only a file directly in that folder gets a relative path.
    const bool mayMove = above <= 2 && folder.GetLength() > 3;  // with its project; a drive stays
    if (file.Left(folder.GetLength()).CompareNoCase(folder) == 0)
      return mayMove || rest.Find(L'\\') < 0 ? way + rest : file;
    way = above == 0 ? CString(L"..\\") : L"..\\" + way;
    folder = FolderOf(folder.Left(folder.GetLength() - 1));
  }
  return file;
}

ReferencePaths KeepReferences(AcDbDatabase& drawing, const CString& path) {
  ReferencePaths paths;
  AcDbBlockTable* blocks = nullptr;
  if (drawing.getSymbolTable(blocks, AcDb::kForRead) != Acad::eOk) return paths;
  for (const auto id : blocks->RecordIds()) {
    const ObjectGuard<AcDbBlockTableRecord> block(id, AcDb::kForRead, true);
    if (!block || !block->isFromExternalReference() || block->isDependent()) continue;
    const CString file = ShownFile(*block);
    const bool isNamed = file.CompareNoCase(NamedPlace(block->PathName(), path)) == 0;
    // Relative paths that still lead to the file stay; absolute ones go through PathFrom even when
    // right.
    if (!file.IsEmpty() && (!isNamed || IsAbsolute(block->PathName())))
      paths.emplace_back(id, PathFrom(path, file));
  }
  blocks->close();
  ExchangePaths(paths);
  return paths;
}

// Swaps in place, so a second call with the same list restores the former paths.
void ExchangePaths(ReferencePaths& paths) {
  for (auto& [id, path] : paths)
    if (const ObjectGuard<AcDbBlockTableRecord> block(id, AcDb::kForWrite, true); block) {
      const CString old = block->PathName();
      block->setPathName(path);
      path = old;
    }
}
