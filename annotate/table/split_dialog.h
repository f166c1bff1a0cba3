// The dialog of TSplitSheet: which way a table is cut, and where.
#pragma once

#include "platform/package/modeless_dialog.h"
#include "platform/windows/controls/controls.h"

// Kept while the program runs.
struct SplitSettings {
  int byColumns = 0, withTitle = 0, automatic = 1;
  int headerRows = 1, count = 20;  // rows or columns of a piece
};

class CSplitSheet : public LumCAcUiDialog {
  DECLARE_DYNAMIC(CSplitSheet)
 public:
  CSplitSheet(const SplitSettings& settings, CWnd* parent)
      : LumCAcUiDialog(1042, parent), m_settings(settings) {}
  SplitSettings m_settings;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  BOOL PreTranslateMessage(MSG* message) override;
  void OnChoice();  // what may be typed follows from it
  void OnKillFocusCount();
  void OnKillFocusHeaderRows();
  DECLARE_MESSAGE_MAP()

 private:
  void CheckNumber(int id, int valid);

  CSpinButtonCtrl countSpin_, headerSpin_;
  bool cancelling_ = false;
};
