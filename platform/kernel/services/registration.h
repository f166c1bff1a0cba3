// Registering the commands of a module.
#pragma once

#include "platform/windows/base/text.h"

struct STArxCommandTable {
  const wchar_t* name;
  void (*handler)();
  int flags;
};

// Each row becomes a command of the group; its name is global and local name.
void VekAddCommand(const wchar_t* group, const STArxCommandTable* table, int rows);
CString GetFullCmdName(const wchar_t* name);  // the name itself
CString GetCurCommand();                      // the running command, in capitals
int GetCustomFlag();                          // with 8: no load entries are written
// Load entries, so that the host finds the module by its commands.
void InitDLRegistry(const wchar_t* module);
void UpdateDLRegistry(const wchar_t* module, const STArxCommandTable* table, int rows);

namespace VekExport {
int IsArxAppLoaded(const wchar_t* name);  // name without .arx
}
