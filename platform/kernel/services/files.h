// Finding the package's files. Paths have backslashes.
#pragma once

#include "platform/windows/base/text.h"

namespace VekExport {
// Not 0: found. An absolute path as it is, others in SYS, Dwb, ddbl and the support folders; path (512
// characters) gets the full path, and stays untouched when the file is missing.
int FindFile(const wchar_t* name, wchar_t* path);
// The folder with a final backslash; false for an empty or missing one.
bool AsStdPath(const wchar_t* folder, CString& path);
}  // namespace VekExport
