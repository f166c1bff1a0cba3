// Registering the commands of a module with the host, and its load entries.
#include "platform/kernel/services/registration.h"

#include "platform/host/editor/commands.h"
#include "platform/host/editor/modules.h"
#include "platform/kernel/services/registry.h"

void VekAddCommand(const wchar_t* group, const STArxCommandTable* table, int rows) {
  for (int i = 0; i < rows; i++)
    CommandStack()->addCommand(group, table[i].name, table[i].name, table[i].flags, table[i].handler);
}

CString GetFullCmdName(const wchar_t* name) {
  return name;
}
CString GetCurCommand() {
  return CurrentCommand();
}
int GetCustomFlag() {
  return 0;
}
int VekExport::IsArxAppLoaded(const wchar_t* name) {
  return IsModuleLoaded(name);
}

// Each start writes the same entries again: only what changed goes to the store.
static void Write(const wchar_t* module, const wchar_t* name, const CString& value) {
  TRegProperty entries(CString(GetRegLocation()) + L"\\Applications", module);
  CString old;
  if (!entries.GetValue(name, old) || old != value) entries.SetValue(name, value);
}

void InitDLRegistry(const wchar_t* module) {
  Write(module, L"LOADER", CString(module) + L".arx");
}

void UpdateDLRegistry(const wchar_t* module, const STArxCommandTable* table, int rows) {
  CString known;
  const TRegProperty entries(CString(GetRegLocation()) + L"\\Applications", module);
  entries.GetValue(L"Commands", known);
  CString all = L" " + known + L" ";
  for (int i = 0; i < rows; i++) {
    const CString name = L" " + CString(table[i].name) + L" ";
    if (all.Find(name) < 0) all += name.Mid(1);
  }
  Write(module, L"Commands", all.Trim());
}
