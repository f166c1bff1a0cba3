// Drives and paths. The module sees backslash paths only; this says where they lie on this machine:
//   V:\vek\   the shipped files, the project's data/
//   C:\       data/c/
//   Z:\       the root folder
// "/" and "\" are equal and doubled ones count once, ".." resolves, a name is looked up exactly first, then
// without case. On Z:\ that goes for folders alone: files are called as they are written, as everywhere on
// this machine. A relative path starts at V:\vek\, one with a leading separator at Z:\.
#pragma once

#include <string>

#include "platform/windows/base/text.h"

// The folder data/ in UTF-8, without final separator: the environment variable VEK_DATA, else found from the
// place of the running program.
std::string DataFolder();

// Where a path lies on this machine, in UTF-8. The file need not exist.
std::string HostPath(const wchar_t* path);
// Whether both lead to one file.
bool IsSameFile(const wchar_t* one, const wchar_t* other);
// The file or folder that is meant by a path of another machine, whole: its name may be written in another
// case. Empty: there is none.
CString FindPath(const wchar_t* path);
// The way back: the backslash path of an absolute path of this machine.
CString SystemPath(const std::string& hostPath);
// A path as users of this machine know it, for texts that they read. A name alone stays as it is.
CString ShownPath(const CString& path);
// The path whole and tidy: with its drive, single backslashes and no "..". A final backslash stays.
CString FullPath(const wchar_t* path);

CString DocumentsFolder();  // of the user

namespace VekGeLib {
extern const CString g_strSysPath;  // V:\vek\SYS\  the settings
extern const CString g_sAppPath;    // the same
extern const CString g_sDwbPath;    // V:\vek\Dwb\  the block library
}  // namespace VekGeLib
