// Control kinds by the names that resource scripts use.
#include "platform/windows/toolkit/control_kinds.h"

NativeWindow* MakeControl(const std::string& kind, const NativeWindow::Making& making) {
  struct Kind {
    const char* name;
    NativeWindow* (*make)(const NativeWindow::Making&);
  };
  static const Kind kinds[] = {
      {"Static", MakeStatic},           {"Button", MakeButton},        {"Edit", MakeEdit},
      {"ComboBox", MakeCombo},          {"ListBox", MakeListBox},      {"SysListView32", MakeListView},
      {"SysTreeView32", MakeTree},      {"SysTabControl32", MakeTabs}, {"msctls_updown32", MakeSpin},
      {"ToolbarWindow32", MakeToolBar},
  };
  for (const Kind& known : kinds)
    if (kind == known.name) return known.make(making);
  return nullptr;
}
