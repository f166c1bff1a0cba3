// The dialog of TNewSheet: a plain table by its numbers and sizes, or a template with further rows.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "platform/kernel/entities/table/sheet.h"
#include "platform/package/modeless_dialog.h"

// What the next table begins with; kept while the program runs. Sizes in paper millimetres.
struct NewSheetSettings {
  int rows = 4, columns = 4;
  CString rowHeight = L"7.0", columnWidth = L"40.0", totalWidth = L"200.0";
  int byTotalWidth = 0;
  CString templateName;
};

class CNewSheetDlg : public LumCAcUiDialog {
  DECLARE_DYNAMIC(CNewSheetDlg)
 public:
  CNewSheetDlg(const NewSheetSettings& settings, CWnd* parent);

  NewSheetSettings m_settings;
  CString m_title = L"岱衡表格";
  int m_allowGrips = 1;
  // The template that was chosen, with the title and height of the dialog still to be set; null: a plain
  // table.
  std::unique_ptr<TDbSheet> m_template;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnWidthMode();
  void OnPickTotalWidth();
  void OnKillFocusTotalWidth();
  void OnChooseTemplate();
  DECLARE_MESSAGE_MAP()

 private:
  void UpdateWidthControls();

  CButtonEx pickButton_;
};
