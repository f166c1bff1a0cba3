// The dialog beside counting copies: step, spacing, and one by one or in a row.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/dialogs.h"

enum CountingMode { kOneByOne, kInARow };

// Kept while the program runs.
struct CountingSettings {
  int mode = kOneByOne;
  CString step = L"1";        // a whole number
  CString spacing = L"1000";  // of a row, drawing units
  bool metres = false;        // which are these
};
extern CountingSettings g_counting;

class CPassTextDlg : public PromptDialog {
  DECLARE_DYNAMIC(CPassTextDlg)
 public:
  explicit CPassTextDlg(CWnd* parent) : PromptDialog(33009, parent) {}
  void DisableModeButtons();  // once something is picked
  bool IsOpen() const { return GetSafeHwnd() && IsWindowVisible(); }

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnModeClicked();
  void OnFieldEntered();
  void OnChangeIncrement();
  void OnIncrementLeft();
  void OnChangeSpacing();
  void OnSpacingLeft();
  void OnPickSpacing();
  DECLARE_MESSAGE_MAP()

 private:
  void EnableSpacing();
  void RefuseSpacing();
  CButtonEx pickSpacing_;
  CountingSettings entered_;  // an emptied field goes back to what it had
};
