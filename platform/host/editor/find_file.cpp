// Finds files in the folder of the drawing and in the support folders.
#include "platform/host/editor/editor.h"
#include "platform/host/editor/system_variables.h"
#include "platform/windows/files/paths.h"

// Tries the name in each folder of DWGPREFIX, then of ACADPREFIX, and copies the first path that
// FindPath gives into the caller's buffer. An absolute name is tried once, as it stands. On
// RTERROR the buffer is untouched.
int acedFindFile(const wchar_t* name, wchar_t* result, size_t size) {
  const CString folders = L";" + GetTextVariable(L"DWGPREFIX") + L";" + GetTextVariable(L"ACADPREFIX");
  const CString file = name;
  const bool isAbsolute = file.Find(L':') == 1 || file.GetAt(0) == L'\\' || file.GetAt(0) == L'/';
  int position = 0;
  for (CString folder = isAbsolute ? L"" : folders.Tokenize(L";", position); position >= 0;
       folder = folders.Tokenize(L";", position)) {
    if (!folder.IsEmpty() && folder.Right(1) != L"\\") folder += L"\\";
    const CString path = file.IsEmpty() ? file : FindPath(folder + file);
    // The closing zero needs room too: with a size of 512, 511 characters fit, and a longer path
    // is passed over.
    if (!path.IsEmpty() && path.GetLength() < static_cast<int>(size)) {
      path.Std().copy(result, path.GetLength());
      result[path.GetLength()] = 0;
      return RTNORM;
    }
    if (isAbsolute) break;
  }
  return RTERROR;
}
