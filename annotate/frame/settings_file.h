// Where the package keeps settings: files, and the user's registry.
#pragma once

#include "platform/windows/files/registry.h"

// Full path of a file of the package's SYS folder; the file need not exist.
CString FindSysFile(const wchar_t* name);
CString GetDlgDefaultDataIniPath();  // last values of the dialogs, a section for each of them
TRegProperty UserSettings();          // options that outlive the program, by name
