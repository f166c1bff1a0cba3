// Text style, text height, and the talk with the waiting command.
#include "annotate/frame/textdlg/styled_text_dialog.h"

#include <cmath>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/system_variables.h"
#include "annotate/frame/text_combos.h"
#include "platform/host/drawing/tables.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/utility.h"

// Keeps the text style and text height of a symbol dialog in step between controls, start values
// and entity. The style lives directly in defaults_, whose references reach the caller's
// variables, while the height is a shown text with its exact value behind it in height_.
// LoadTextParams and SaveTextParams carry both from and to the entity. A pick from the drawing
// runs at once, or, while a command listens, is left for that command to run through
// RunPendingPick.
IMPLEMENT_DYNAMIC(CStyledTextDlg, CTextInsertDlg)

namespace {

enum Control : int { kPickHeight = 1027, kStyle = 1051, kHeight = 1052, kContinuous = 1091 };

}  // namespace

BEGIN_MESSAGE_MAP(CStyledTextDlg, DialogBesideDrag<CTextInsertDlg>)
ON_CBN_SELCHANGE(kStyle, &CStyledTextDlg::OnSelChangeTextStyle)
ON_BN_CLICKED(kPickHeight, &CStyledTextDlg::OnBnClickedTextHeight)
ON_WM_ACTIVATE()
END_MESSAGE_MAP()

CStyledTextDlg::CStyledTextDlg(UINT templateId, CWnd* parent, TextDefaults defaults)
    : DialogBesideDrag(templateId, parent), defaults_(defaults) {
  // A start height of practically zero becomes 3.5, in the caller's variable too, since height is
  // a reference.
  if (std::fabs(defaults_.height) < 0.001) defaults_.height = 3.5;
  // A height of 3.54 is shown as 3.5, and TextHeight still returns 3.54 until the field's text
  // changes.
  m_strTextHeight = height_.Show(defaults_.height, 1);
}

void CStyledTextDlg::DoDataExchange(CDataExchange* exchange) {
  CTextInsertDlg::DoDataExchange(exchange);
  texts.Exchange(exchange);
  DDX_Control(exchange, kStyle, m_cbTextStyle);
  ExchangeNumberText(exchange, kHeight, m_strTextHeight, NumberKind::kPositive);
  // Only read here; in the other direction FinishLayout selects the style in the combo box.
  if (exchange->m_bSaveAndValidate) DDX_CBString(exchange, kStyle, defaults_.style);
}

BOOL CStyledTextDlg::OnInitDialog() {
  CRect window;
  GetWindowRect(window);
  // The width is scaled with the screen: a zoom of 1.25 gives 590 pixels.
  if (g_nProductId == 2) SetRightEdge(window.left + 472 * LumUtility::GetXInchZoom());
  FillTextHeights(GetDlgItem(kHeight));
  return CTextInsertDlg::OnInitDialog();
}

void CStyledTextDlg::FinishLayout(double rightEdge) {
  SelectTextStyle(m_cbTextStyle, defaults_.style, kTextNote);
  HideUnusedControls();
  if (g_nProductId == 2 && rightEdge > 0) SetRightEdge(rightEdge);
  SetComboDropWidth(this, m_cbTextStyle);
  UpdateData(FALSE);
}

void CStyledTextDlg::HideUnusedControls() {
  if (IsModeless()) {
    CRect button, window;
    GetDlgItem(IDOK)->GetWindowRect(button);
    GetWindowRect(window);
    // Takes the row of buttons off the current height, so a second call would shorten the window
    // again.
    window.bottom -= button.Height() + static_cast<int>(5 * LumUtility::GetXInchZoom());
    MoveWindow(window);
    ShowItems({IDOK, IDCANCEL}, false);
  }
  ShowItems({kContinuous}, false);
}

void CStyledTextDlg::SetRightEdge(double right) {
  CRect window;
  GetWindowRect(window);
  window.right = static_cast<int>(right);
  MoveWindow(window);
}

void CStyledTextDlg::OnOK() {
  texts.Save();
  defaults_.height = TextHeight();
  CTextInsertDlg::OnOK();
}

bool CStyledTextDlg::FindActiveField() {
  m_pActiveCtrl = GetActiveTextCtrl();
  if (!m_pActiveCtrl) AfxMessageBox(L"只能在指定控件中输入特殊字符！");
  // Without it the text would be lost: dialogs take it back into the field that has the focus.
  else if (!HasFocus(m_pActiveCtrl)) {
    m_pActiveCtrl->SetFocus();
    // The caret goes to the end, so that inserted characters follow the text already there.
    SetFieldCaret(m_pActiveCtrl, m_pActiveCtrl->GetWindowTextLength());
  }
  return m_pActiveCtrl != nullptr;
}

void CStyledTextDlg::OnActivate(UINT state, CWnd* other, BOOL minimised) {
  DialogBesideDrag::OnActivate(state, other, minimised);
  if (state == WA_CLICKACTIVE) {
    CWnd* const field = GetActiveTextCtrl();
    if (field && HasFocus(field)) SetFieldCaret(field, field->GetWindowTextLength());
  } else if (state == WA_INACTIVE && !IsModeless()) {
    // A modal dialog takes over its fields when it loses activation, so the members hold what was
    // typed.
    UpdateData(TRUE);
  }
}

void CStyledTextDlg::OnSelChangeTextStyle() {
  // Fetches the new style, and also the typed height, which UpdateData(FALSE) below would
  // otherwise overwrite with the old one.
  UpdateData(TRUE);
  const AcDbObjectId style = VekExport::GetTextStyleId(defaults_.style);
  if (style.isNull()) return;
  if (const ObjectGuard<AcDbTextStyleTableRecord> record(style, AcDb::kForRead); !record)
    AfxMessageBox(L"文字风格已删除！");
  else if (record->textSize() > 0.001)
    m_strTextHeight = height_.Show(record->textSize(), 1);
  UpdateData(FALSE);
}

void CStyledTextDlg::OnBnClickedTextHeight() {
  // 0 stands for the height pick in m_nPendingPick; RunPendingPick takes a positive number as the
  // pick of a text and a negative one as none.
  if (IsCommandListening()) return LeavePickToCommand(0);
  PickTextHeight();
  DrawingView()->SetFocus();
}

void CStyledTextDlg::PickTextHeight() {
  // The pick asks with a prompt of its own, during which the command must not count as waiting for
  // its keyword.
  const ScopedIntOverride notWaiting(m_nCmdWaiting, 0);
  PickPaperLength(L"\n字高", m_strTextHeight);
}

void CStyledTextDlg::RunPendingPick() {
  if (m_nPendingPick < 0) return;
  if (m_nPendingPick == 0)
    PickTextHeight();
  else
    PickTextFromScreen();
  DrawingView()->SetFocus();
}

void CStyledTextDlg::SaveTextParams(TDbSymbWithText* entity) {
  const AcDbObjectId style = VekExport::GetTextStyleId(defaults_.style);
  // Leaves before anything is changed, so the start height for the next dialog stays as well.
  if (style.isNull()) return;
  entity->SetTextStyleId(style);
  defaults_.height = TextHeight();
  entity->SetTextHeight(defaults_.height);
}

void CStyledTextDlg::LoadTextParams(TDbSymbWithText* entity) {
  // Sets members only; the controls show the values after the next UpdateData(FALSE).
  m_strTextHeight = height_.Show(entity->GetTextHeight(), 1);
  const CString style = VekExport::GetSymbolName(entity->GetTextStyleId());
  if (style.IsEmpty())
    AfxMessageBox(L"文字风格已删除！");
  else
    defaults_.style = style;
}
