// Control kinds by the names that resource scripts use, and what several of them need.
#include "platform/windows/toolkit/control_kinds.h"

#include "platform/windows/window/resources.h"

// Turns the class name of a control in a script into its window, and prepares pictures and label
// texts for controls. Names must match exactly, case included; an unknown one gives null, which
// the caller has to handle.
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

QImage ResourceImage(const char* kind, UINT id) {
  const std::string file = FindPicture(kind, id);
  if (file.empty()) return {};
  QImage image(QString::fromStdString(file));
  // A file that cannot be read is reported, and the null image is still returned.
  if (image.isNull()) ReportResource(L"图片无法读取：" + FromUtf8(file));
  return image;
}

QString PlainLabel(const CString& text) {
  QString label = ToQt(text);
  // "A&&B" becomes "A&B": the first sign goes and the step skips the second. "&Open" becomes
  // "Open".
  for (int i = 0; i < label.size(); i++)
    if (label[i] == '&') label.remove(i, 1);  // and steps over the sign behind it
  return label;
}
