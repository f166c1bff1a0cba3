// Layers in the edit box of a dialog.
#pragma once

#include "platform/windows/controls/controls.h"

// The names of any container, each with its line end.
template <class Names>
CString LayerLines(const Names& names) {
  CString text;
  for (const CString& name : names) text += name + L"\r\n";
  return text;
}

// The caret goes to the end, which is scrolled into view.
inline void ShowFromEnd(CEdit& edit, const CString& text) {
  edit.SetWindowText(text);
  edit.SetSel(text.GetLength(), text.GetLength());
}
