// What both dialogs of holes share: a choice by size.
#pragma once

#include "annotate/frame/dialogs.h"

class HoleDialog : public PromptDialog {
 protected:
  using PromptDialog::PromptDialog;
  void FillSizes(int sign, int size);
};
