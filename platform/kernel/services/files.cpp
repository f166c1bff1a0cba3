// Finding the package's files.
#include "platform/kernel/services/files.h"

#include "platform/host/editor/editor.h"
#include "platform/windows/files/file.h"
#include "platform/windows/files/paths.h"

// Locates files and folders and gives back their full paths. FindFile checks an absolute name
// alone, and looks for others in the package's folders before it asks the host; AsStdPath accepts
// an existing folder and closes it with a backslash. On failure both leave the caller's path
// untouched.
static bool Exists(const CString& path, bool isFolder) {
  CFileStatus status;
  return CFile::GetStatus(path, status) && status.isFolder == isFolder;
}

int VekExport::FindFile(const wchar_t* name, wchar_t* path) {
  const CString text = name;
  if (text.IsEmpty()) return 0;
  const auto answer = [path](const CString& found) {
    const CString full = FullPath(found);
    // The closing zero needs a place too, so 511 characters are the longest path that fits.
    if (full.GetLength() >= 512) return 0;
    std::wcscpy(path, full);
    return 1;
  };
  const bool isAbsolute = text.Find(L':') == 1 || text[0] == L'\\' || text[0] == L'/';
  if (isAbsolute) return Exists(text, false) ? answer(text) : 0;
  const CString root = VekGeLib::g_sDwbPath.Left(VekGeLib::g_sDwbPath.GetLength() - 4);
  // The order matters: the first folder that has the file wins.
  for (const CString& folder : {VekGeLib::g_strSysPath, VekGeLib::g_sDwbPath, root + L"ddbl\\"})
    if (Exists(folder + text, false)) return answer(folder + text);
  wchar_t found[512] = L"";
  return acedFindFile(text, found) == RTNORM ? answer(found) : 0;
}

bool VekExport::AsStdPath(const wchar_t* folder, CString& path) {
  if (!folder || !*folder || !Exists(folder, true)) return false;
  path = FullPath(folder);
  if (path.Right(1) != L"\\") path += L"\\";
  return true;
}
