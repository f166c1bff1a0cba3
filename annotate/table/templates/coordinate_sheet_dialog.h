// Dialog 6247: the template of coordinate tables.
#pragma once

#include "annotate/table/templates/sheet_preview.h"
#include "platform/package/modeless_dialog.h"

// Run with DoModal while the module's resources are current.
class CSelectCoordSheetDlg : public LumCAcUiDialog {
  DECLARE_DYNAMIC(CSelectCoordSheetDlg)
 public:
  explicit CSelectCoordSheetDlg(CWnd* parent) : LumCAcUiDialog(6247, parent) {}
  // The choice as the user's settings keep it. Both return 1.
  int LoadSheetSetting();
  int SaveSheetSetting() const;
  CString m_name;  // as "Sheet(00000026)"

 protected:
  BOOL OnInitDialog() override;
  void OnChoose();
  DECLARE_MESSAGE_MAP()

 private:
  CSheetPreview preview_{m_name};
};
