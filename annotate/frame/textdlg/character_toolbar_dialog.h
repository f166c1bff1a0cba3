// Base of the text-entry dialogs with a character toolbar at their top.
#pragma once

#include "annotate/frame/textdlg/text_insert_dialog.h"

// The derived dialog points m_pActiveCtrl at its active text field, and its data exchange carries m_strText
// between that field and the member. On the refresh input its command runs PickTextFromScreen when
// m_nPendingPick is 1.
class CCharToolbarDlg : public CTextInsertDlg {
  DECLARE_DYNAMIC(CCharToolbarDlg)
 public:
  using CTextInsertDlg::CTextInsertDlg;

 protected:
  BOOL OnInitDialog() override;
  std::optional<CString> AskForText() override;  // until a text is hit
  void OnCharCommand(UINT id);
  BOOL OnToolTipText(UINT id, NMHDR* question, LRESULT* result);
  DECLARE_MESSAGE_MAP()

  CToolBar m_wndCharBar;
};
