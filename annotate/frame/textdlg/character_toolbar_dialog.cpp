// Base of the text-entry dialogs with a character toolbar at their top.
#include "annotate/frame/textdlg/character_toolbar_dialog.h"

#include "annotate/frame/textdlg/character_toolbar.h"
#include "annotate/frame/textdlg/text_pick.h"
#include "platform/host/editor/editor.h"

IMPLEMENT_DYNAMIC(CCharToolbarDlg, CTextInsertDlg)

BEGIN_MESSAGE_MAP(CCharToolbarDlg, CTextInsertDlg)
ON_CHARACTER_TOOLBAR(&CCharToolbarDlg::OnCharCommand, &CCharToolbarDlg::OnToolTipText)
END_MESSAGE_MAP()

BOOL CCharToolbarDlg::OnInitDialog() {
  CTextInsertDlg::OnInitDialog();
  CreateCharacterToolBar(m_wndCharBar, this, 132, 134);
  return TRUE;
}

std::optional<CString> CCharToolbarDlg::AskForText() {
  for (;;) {
    const auto text = PickDrawingText(L"VEK_*,TEXT,MTEXT");
    if (!text || !text->IsEmpty()) return text;
    acutPrintf(L"\n选择无效, 重新选择!");
  }
}

void CCharToolbarDlg::OnCharCommand(UINT id) {
  Insert(InsertionOfToolBar(id), IsModeless());
}

BOOL CCharToolbarDlg::OnToolTipText(UINT, NMHDR* question, LRESULT* result) {
  return GiveCharacterTip(question, result);
}
