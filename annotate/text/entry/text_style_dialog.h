// The manager of text styles, and the question for a style's name.
#pragma once

#include <unordered_set>

#include "annotate/frame/preview.h"
#include "annotate/text/entry/style_combo.h"
#include "annotate/text/entry/style_fields.h"
#include "platform/host/dialogs/cad_combos.h"
#include "platform/package/modeless_dialog.h"

// What it changes is in the drawing at once, and stays after Cancel. Always run by DoModal, with the module's
// resources.
class CTextStyleDlg : public LumCAcUiDialog {
  DECLARE_DYNAMIC(CTextStyleDlg)
 public:
  explicit CTextStyleDlg(CWnd* parent) : LumCAcUiDialog(1006, parent) {}

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnStyle();
  void OnNew();
  void OnRename();
  void OnDelete();
  void OnKind();
  void OnPreview();
  DECLARE_MESSAGE_MAP()

 private:
  AcDbObjectId Style() const;
  void FindUsedStyles();
  void FillStyles();
  void FillFonts();
  void Load(const CString& style);
  // The user hears when the fonts are refused; then nothing has changed.
  bool AreFontsGood();
  bool Apply();
  void ShowSample();

  CString style_, sample_ = L"示例:Corvane";
  StyleFields fields_;
  InstalledFonts installed_;
  std::unordered_set<std::wstring> used_;
  CCustomComboBox styles_, chineseFonts_, westernFonts_;
  CAcUiColorComboBox colours_;
  EntityPreview preview_;
};

class CTextStyleNew : public LumCAcUiDialog {
  DECLARE_DYNAMIC(CTextStyleNew)
 public:
  explicit CTextStyleNew(CWnd* parent) : LumCAcUiDialog(1004, parent) {}
  CString m_strName;
  int m_bNew = 1;  // else another name for a style

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnName() { EnableItems({IDOK}, true); }
  DECLARE_MESSAGE_MAP()
};
