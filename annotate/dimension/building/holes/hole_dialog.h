// What both dialogs of holes share: a choice by size.
#pragma once

#include "annotate/frame/dialogs.h"

class HoleDialog : public PromptDialog {
 protected:
  using PromptDialog::PromptDialog;
  void FillSizes(int sign, int size);
  // Takes the fields; where the size is refused, the user reads the complaint and the old size comes back.
  void TakeSize(CString& size, bool (*isNumber)(const wchar_t*), const wchar_t* complaint);
};
