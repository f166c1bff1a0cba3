// Finds the files of references.
#include "platform/host/dxf/references.h"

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
