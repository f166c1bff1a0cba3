// Base of the newer symbol dialogs, which open up to two floating toolbars in their layout.
#pragma once

#include <memory>

#include "annotate/frame/textdlg/floating_toolbar.h"
#include "annotate/frame/textdlg/styled_text_dialog.h"

// Shared by all dialogs on CBaseTextDlgNew; commands read them too.
extern double g_dBaseTextHeightNew;
extern CString g_strBaseTextStyleNew;
extern int g_bFloatBar1Open, g_bFloatBar2Open;  // the toolbar opens with the next dialog

// Besides the controls of CBaseTextDlg a template holds the place holders 1435 and 1436 for the toolbars. A
// derived dialog passes 0 here and its template to Create; it handles WM_FLOATBAR_CLOSED to close the gap.
class CBaseTextDlgNew : public CStyledTextDlg {
  DECLARE_DYNAMIC(CBaseTextDlgNew)
 public:
  // look: what the dialog begins with and keeps the choice in.
  CBaseTextDlgNew(UINT templateId, CWnd* parent, TextDefaults look = CommonDefaults())
      : CStyledTextDlg(templateId, parent, look) {}
  static TextDefaults CommonDefaults() { return {g_dBaseTextHeightNew, g_strBaseTextStyleNew}; }

 protected:
  BOOL OnInitDialog() override;
  std::optional<CString> AskForText() override;  // also of those inside block references
  CString ChooseSpecialCharacter() override;
  void OnClose();
  void OnDestroy();
  void OnCharCommand(UINT id);
  BOOL OnToolTipText(UINT id, NMHDR* question, LRESULT* result);
  LRESULT OnFloatBarCommand(WPARAM id, LPARAM);  // id: pointer to a UINT
  DECLARE_MESSAGE_MAP()

  void ReopenFloatBars();  // both, at their place holders

  std::unique_ptr<CFloatToolBar> m_pFloatBar1, m_pFloatBar2;  // toolbars 1266 and 1270; null: not opened
  int m_nFloatBarsHidden = 0;                                 // how many of them were not opened
  double m_dFloatBarWidth = 0, m_dFloatBarHeight = 0;         // of the last one opened

 private:
  void RememberOpenBars() const;
};
