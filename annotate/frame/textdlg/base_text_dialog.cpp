// Base of the symbol dialogs with a character toolbar at their top.
#include "annotate/frame/textdlg/base_text_dialog.h"

#include "annotate/frame/text_combos.h"
#include "annotate/frame/textdlg/character_toolbar.h"
#include "annotate/frame/textdlg/text_pick.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/utility.h"

// Adds a character toolbar and a list of text styles to the styled text dialog. OnInitDialog
// builds both once the base class has set itself up, and the toolbar's commands then reach
// OnCharCommand, which turns the button's id into an insertion for the text.
IMPLEMENT_DYNAMIC(CBaseTextDlg, CStyledTextDlg)

double g_dBaseTextHeight = GetTextHeightByTs(kTextNote);
// Set once when the program loads; later dialogs start from whatever it holds by then.
CString g_strBaseTextStyle = GetTextStyleName(kTextNote);

BEGIN_MESSAGE_MAP(CBaseTextDlg, CStyledTextDlg)
ON_CHARACTER_TOOLBAR(&CBaseTextDlg::OnCharCommand, &CBaseTextDlg::OnToolTipText)
END_MESSAGE_MAP()

BOOL CBaseTextDlg::OnInitDialog() {
  CStyledTextDlg::OnInitDialog();
  FillTextStyles(m_cbTextStyle);
  CreateCharacterToolBar(m_wndCharBar, this, 131, 133);
  CRect bar;
  m_wndCharBar.GetWindowRect(bar);
  // The layout needs the right edge of the buttons in screen coordinates, plus a margin that grows
  // with the display's zoom.
  FinishLayout(bar.left + GetToolBarLength(m_wndCharBar) + 10 * LumUtility::GetXInchZoom());
  return TRUE;
}

std::optional<CString> CBaseTextDlg::AskForText() {
  return PickDrawingText(L"VEK_*,TEXT");
}

void CBaseTextDlg::OnCharCommand(UINT id) {
  Insert(InsertionOfToolBar(id), IsCommandListening());
}

BOOL CBaseTextDlg::OnToolTipText(UINT, NMHDR* question, LRESULT* result) {
  return GiveCharacterTip(question, result);
}
