// Base of the newer symbol dialogs, with floating toolbars.
#include "annotate/frame/textdlg/base_text_dialog_new.h"

#include <utility>

#include "annotate/frame/text_combos.h"
#include "annotate/frame/textdlg/character_toolbar.h"
#include "annotate/frame/textdlg/special_character_dialog.h"
#include "annotate/frame/textdlg/text_pick.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/utility.h"

// Gives the styled text dialog two floating toolbars and remembers between dialogs which of them
// were open. OnInitDialog opens those that the shared flags call for, and the flags are written
// again when the dialog closes or is destroyed. Characters can arrive by the fixed toolbar or by
// WM_FLOATBAR_COMMAND from a floating one, and both end in Insert.
IMPLEMENT_DYNAMIC(CBaseTextDlgNew, CStyledTextDlg)

double g_dBaseTextHeightNew = GetTextHeightByTs(kTextNote);
CString g_strBaseTextStyleNew = GetTextStyleName(kTextNote);
// Both bars are open in the first dialog; afterwards RememberOpenBars decides.
int g_bFloatBar1Open = 1, g_bFloatBar2Open = 1;
// Product 2 begins with the style of written notes.
static int g_bNewStyleFromKind17 = 0;

namespace {

enum Control : int { kPlace1 = 1435, kPlace2 = 1436 };

}  // namespace

BEGIN_MESSAGE_MAP(CBaseTextDlgNew, CStyledTextDlg)
ON_CHARACTER_TOOLBAR(&CBaseTextDlgNew::OnCharCommand, &CBaseTextDlgNew::OnToolTipText)
ON_MESSAGE(WM_FLOATBAR_COMMAND, &CBaseTextDlgNew::OnFloatBarCommand)
ON_WM_CLOSE()
ON_WM_DESTROY()
END_MESSAGE_MAP()

BOOL CBaseTextDlgNew::OnInitDialog() {
  CStyledTextDlg::OnInitDialog();
  // Unlike CBaseTextDlg, this list also offers the styles of external references.
  FillTextStyles(m_cbTextStyle, true);
  CRect place;
  GetDlgItem(kPlace2)->GetWindowRect(place);
  double rightEdge = 0;
  if (g_bFloatBar1Open) m_pFloatBar1 = OpenFloatToolBar(this, 1266, kPlace1);
  if (g_bFloatBar2Open) m_pFloatBar2 = OpenFloatToolBar(this, 1270, kPlace2);
  // Counts the bars that are not there, from 0 to 2.
  m_nFloatBarsHidden = !m_pFloatBar1 + !m_pFloatBar2;
  // The second bar is preferred for the measurements, the first stands in for it. With neither
  // open the right edge stays 0.
  if (const auto& last = m_pFloatBar2 ? m_pFloatBar2 : m_pFloatBar1) {
    m_dFloatBarWidth = last->GetWidth();
    m_dFloatBarHeight = last->GetHeight();
    // Reckoned from the place of the second bar even when only the first is open.
    rightEdge = place.left + m_dFloatBarWidth + 10 * LumUtility::GetXInchZoom();
  }
  // The exchange returns the old value and leaves 1 behind, so this happens once per run and a
  // style chosen later is not overwritten. For other products the flag is not touched.
  if (g_nProductId == 2 && !std::exchange(g_bNewStyleFromKind17, 1))
    g_strBaseTextStyleNew = GetTextStyleName(kTextWritten);
  FinishLayout(rightEdge);
  return TRUE;
}

// Opens both bars whatever the remembered flags say.
void CBaseTextDlgNew::ReopenFloatBars() {
  m_pFloatBar1 = OpenFloatToolBar(this, 1266, kPlace1);
  m_pFloatBar2 = OpenFloatToolBar(this, 1270, kPlace2);
}

void CBaseTextDlgNew::RememberOpenBars() const {
  // A bar that this dialog never opened has no pointer, and its flag keeps the earlier value.
  if (m_pFloatBar1) g_bFloatBar1Open = !m_pFloatBar1->IsClosed();
  if (m_pFloatBar2) g_bFloatBar2Open = !m_pFloatBar2->IsClosed();
}

void CBaseTextDlgNew::OnClose() {
  // Comes first because the base class may end the window while it handles the message.
  RememberOpenBars();
  CStyledTextDlg::OnClose();
}

void CBaseTextDlgNew::OnDestroy() {
  CStyledTextDlg::OnDestroy();
  // Also reached when the dialog ends without WM_CLOSE, as by a button.
  RememberOpenBars();
}

std::optional<CString> CBaseTextDlgNew::AskForText() {
  return PickDrawingOrReferenceText();
}

CString CBaseTextDlgNew::ChooseSpecialCharacter() {
  return ChooseCharacter<CCharDlgNew>(this);
}

void CBaseTextDlgNew::OnCharCommand(UINT id) {
  Insert(InsertionOfToolBarNew(id), IsCommandListening());
}

BOOL CBaseTextDlgNew::OnToolTipText(UINT, NMHDR* question, LRESULT* result) {
  return GiveCharacterTip(question, result);
}

LRESULT CBaseTextDlgNew::OnFloatBarCommand(WPARAM id, LPARAM) {
  // The message carries a pointer to the id, not the id. The sender must keep that variable alive
  // until the handler returns, so the message has to be sent, not posted.
  Insert(InsertionOfFloatBar(*reinterpret_cast<const UINT*>(id)), IsModeless());
  return 0;
}
