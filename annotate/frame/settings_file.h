// Where the package keeps its settings files.
#pragma once

#include "platform/windows/base/text.h"

// Full path of a file of the package's SYS folder; the file need not exist.
CString FindSysFile(const wchar_t* name);
CString GetDlgDefaultDataIniPath();  // last values of the dialogs, a section for each of them
