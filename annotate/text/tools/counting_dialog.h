// The dialog beside counting copies: step, spacing, and one by one or in a row.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"

enum CountingMode { kOneByOne, kInARow };

// Kept while the program runs.
struct CountingSettings {
  int mode = kOneByOne;
  CString step = L"1";    // a whole number
  double spacing = 1000;  // of a row, millimetres
};
extern CountingSettings g_counting;

class CPassTextDlg : public PromptDialog {
  DECLARE_DYNAMIC(CPassTextDlg)
 public:
  explicit CPassTextDlg(CWnd* parent);
  void DisableModeButtons();  // once something is picked
  bool IsOpen() const { return GetSafeHwnd() && IsWindowVisible(); }

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnModeClicked();
  void OnChangeIncrement() { step_.Typed(); }
  void OnIncrementLeft() { step_.Left(); }
  void OnChangeSpacing();
  void OnSpacingLeft();
  void OnPickSpacing();
  DECLARE_MESSAGE_MAP()

 private:
  void EnableSpacing();
  CButtonEx pickSpacing_;
  CString spacing_;  // drawing units
  TypedNumber step_, typedSpacing_;
};
