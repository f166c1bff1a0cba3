// Finds the files of references.
#include "platform/host/dxf/references.h"

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"

CString FindXrefFile(const CString& path, const CString& drawing) {
  if (path.IsEmpty()) return path;
  CString wanted = path;
  wanted.Replace(L'/', L'\\');
  const CString home = drawing.Left(drawing.ReverseFind(L'\\') + 1);
  const bool isAbsolute = wanted.Find(L':') == 1 || wanted.GetAt(0) == L'\\';
  if (const CString taken = FullPath(isAbsolute ? wanted : home + wanted); PathFileExistsW(taken))
    return taken;
  if (!isAbsolute) {
    const int slash = wanted.Find(L'\\');
    const CString rest = slash < 0 ? L"\\" + wanted : wanted.Mid(slash);
    for (CString folder = home; folder.ReverseFind(L'\\') >= 0;) {
      folder = folder.Left(folder.ReverseFind(L'\\'));
      if (PathFileExistsW(folder + rest)) return FullPath(folder + rest);
    }
  }
  const CString beside = home + wanted.Mid(wanted.ReverseFind(L'\\') + 1);
  return PathFileExistsW(beside) ? FullPath(beside) : CString();
}

CString PathFrom(const CString& drawing, const CString& file) {
  const CString folder = drawing.Left(drawing.ReverseFind(L'\\') + 1);
  const bool isBelow = !folder.IsEmpty() && file.Left(folder.GetLength()).CompareNoCase(folder) == 0;
  return isBelow ? L".\\" + file.Mid(folder.GetLength()) : file;
}

void KeepReferences(AcDbDatabase& drawing, const CString& path) {
  AcDbBlockTable* blocks = nullptr;
  if (drawing.getSymbolTable(blocks, AcDb::kForRead) != Acad::eOk) return;
  for (const auto id : blocks->RecordIds()) {
    const auto* const block = AcDbBlockTableRecord::cast(LiveObject(id));
    if (!block || !block->isFromExternalReference() || block->isDependent()) continue;
    const CString file = ShownFile(*block);
    if (file.IsEmpty() || FindXrefFile(block->PathName(), path).CompareNoCase(file) == 0) continue;
    if (const ObjectGuard<AcDbBlockTableRecord> moved(id, AcDb::kForWrite); moved)
      moved->setPathName(PathFrom(path, file));
  }
  blocks->close();
}
