// What the wildcards of a search mean.
#pragma once

#include "platform/package/modeless_dialog.h"
#include "platform/windows/controls/lists.h"

// A dialog that explains search patterns in a list, which the data exchange binds before
// OnInitDialog fills it.
class CSymDefDlg : public LumCAcUiDialog {
  DECLARE_DYNAMIC(CSymDefDlg)
 public:
  CSymDefDlg() : LumCAcUiDialog(1077, nullptr) {}

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;

 private:
  CListCtrl list_;
};
