// Small services for the module's dialogs.
#pragma once

#include "platform/windows/window.h"

int SaveAndDestroyWindow(CWnd* dialog);  // takes the fields first; result of DestroyWindow
void OffsetDlgItemY(CWnd* dialog, int controlId, double shift);  // whole pixels, cut towards zero
void WidenToShow(CWnd* dialog, int controlId);  // when the control lies beyond the right edge
void PopResourceHandle();
// Answers a toolbar's question for a tip with the module's text of the button's id, or of another one. FALSE:
// the question is not about a button.
BOOL GiveTipText(NMHDR* question, LRESULT* result, UINT textId = 0);

// Makes the module's resources current for a scope: dialogs are created inside one.
class ModuleResources {
 public:
  ModuleResources();
  ~ModuleResources() { PopResourceHandle(); }
  ModuleResources(const ModuleResources&) = delete;
};
