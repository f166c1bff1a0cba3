// Finds files of the SYS folder.
#include "annotate/frame/settings_file.h"

#include "platform/kernel/services/files.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/registry.h"

CString FindSysFile(const wchar_t* name) {
  wchar_t path[512];
  if (VekExport::FindFile(name, path)) return path;
  const CString folder = VekGeLib::g_strSysPath;
  return folder.Left(folder.Find(L"SYS")) + L"SYS\\" + name;
}

CString GetDlgDefaultDataIniPath() {
  return FindSysFile(L"DlgDefaultData.ini");
}

TRegProperty UserSettings() {
  return {GetRegLocation(), L"Settings"};
}
