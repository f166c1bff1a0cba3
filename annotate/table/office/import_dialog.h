// Dialog 1443: the sizes that tables from elsewhere get, and into how many pieces they are cut.
#pragma once

#include "annotate/frame/controls/number_edit.h"
#include "annotate/frame/controls/number_spin.h"
#include "annotate/frame/settings_file.h"
#include "platform/package/modeless_dialog.h"

struct ImportSettings {
  int IfRowHeightFix = 1, IfColumnWidthFix = 1;
  double RowHeight = 7, ColumnWidth = 40;  // ps
  int IfSplitSheet = 0;
  int SplitRowNum = 20;  // below 1: not cut either
  int TableTitleRowNum = 0;
};

class CDlgExcel2Sheet : public CModelessDialog {
  DECLARE_DYNAMIC(CDlgExcel2Sheet)
 public:
  // section: where the settings are kept. They are loaded at once.
  CDlgExcel2Sheet(const wchar_t* section, CWnd* parent);
  const ImportSettings& GetSettings() const { return settings_; }

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnChoice() { UpdateData(TRUE); }
  void OnSizing(UINT) { OnChoice(); }
  DECLARE_MESSAGE_MAP()

 private:
  void Exchange(SettingsWay way);

  const CString section_;
  ImportSettings settings_;
  CValidateEdit rowHeight_, columnWidth_, pieceRows_, headerRows_;
  CNumSpinCtrl headerSpin_;
};
