// Fields of dialog 1005.
#include "annotate/text/entry/single_line_dialog.h"

#include <algorithm>
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/system_variables.h"
#include "annotate/frame/text_combos.h"
#include "annotate/frame/textdlg/character_toolbar.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/utility.h"

enum Control : int {
  kPickHeightButton = 1027,
  kMask = 1041,
  kText = 1048,
  kAlign = 1050,
  kStyle = 1051,
  kHeight = 1052,
  kRotation = 1053,
  kPickRotationButton = 1080,
  kContinuous = 1091,
  kLayerLabel = 52083,
  kLayer = 52084
};

// In the order of ZYGiExplodeDrawBase::TextAlignment, which begins with 1.
static constexpr const wchar_t* alignments[] = {L"左上 （TL）", L"中上 （TC）", L"右上 （TR）",
                                                L"左中 （ML）", L"正中 （MC）", L"右中 （MR）",
                                                L"左下 （BL）", L"中下 （BC）", L"右下 （BR）"};
static constexpr double degree = std::numbers::pi / 180;

IMPLEMENT_DYNAMIC(CSingleRowText, CCharToolbarDlg)

BEGIN_MESSAGE_MAP(CSingleRowText, CCharToolbarDlg)
ON_CBN_SELCHANGE(kText, &CSingleRowText::OnText)
ON_CBN_SELCHANGE(kStyle, &CSingleRowText::OnStyle)
ON_CBN_SELCHANGE(kLayer, &CSingleRowText::OnLayer)
ON_BN_CLICKED(kPickHeightButton, &CSingleRowText::OnPickHeight)
ON_BN_CLICKED(kPickRotationButton, &CSingleRowText::OnPickRotation)
ON_WM_ACTIVATE()
ON_WM_CLOSE()
END_MESSAGE_MAP()

SingleLineSettings::SingleLineSettings() : style(GetTextStyleName(kTextPlain)) {
  height.Format(L"%g", GetTextHeightByTs(kTextPlain));
}
SingleLineSettings g_singleLine;

CSingleRowText::CSingleRowText(int mode, CWnd* parent) : CCharToolbarDlg(1005, parent), mode_(mode) {}

void CSingleRowText::DoDataExchange(CDataExchange* exchange) {
  CCharToolbarDlg::DoDataExchange(exchange);
  DDX_Control(exchange, kLayer, layers_);
  DDX_CBString(exchange, kStyle, g_singleLine.style);
  DDX_CBString(exchange, kText, m_strText);
  DDX_Text(exchange, kRotation, g_singleLine.rotation);
  DDX_Check(exchange, kMask, g_singleLine.mask);
  DDX_Check(exchange, kContinuous, g_singleLine.continuous);
  DDX_CBIndex(exchange, kAlign, g_singleLine.alignIndex);
  if (exchange->m_bSaveAndValidate)
    TakeNumber(this, kHeight, g_singleLine.height, 0.001);
  else
    DDX_CBString(exchange, kHeight, g_singleLine.height);
}

BOOL CSingleRowText::OnInitDialog() {
  if (g_nProductId == 2) Widen(this, 100, 3);
  for (const wchar_t* alignment : alignments) Combo(kAlign).AddString(alignment);
  FillTextHeights(GetDlgItem(kHeight));
  CCharToolbarDlg::OnInitDialog();
  FitToToolBar();
  FillTextStyles(Combo(kStyle));
  SelectTextStyle(Combo(kStyle), g_singleLine.style, kTextPlain);
  SetComboDropWidth(this, Combo(kStyle));
  ShowHistory();
  if (mode_ == kPlacing) ChooseFirstText();
  m_pActiveCtrl = GetDlgItem(kText);
  m_pActiveCtrl->SetFocus();
  if (mode_ == kPlacing) {
    CRect button;
    GetDlgItem(IDOK)->GetWindowRect(button);
    Widen(this, 0, -button.Height() - 5);
    for (const int id : {IDOK, IDCANCEL}) Show(id, false);
  } else {
    Show(kContinuous, false);
  }
  ShowLayers();
  return FALSE;
}

void CSingleRowText::Widen(CWnd* window, int right, int down) {
  CRect place;
  window->GetWindowRect(place);
  window->SetWindowPos(nullptr, 0, 0, place.Width() + right, place.Height() + down,
                       SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

// The text field ends with the last button above it, or with the check box below when that reaches further.
void CSingleRowText::FitToToolBar() {
  CRect bar, text, mask, window;
  m_wndCharBar.GetWindowRect(bar);
  GetDlgItem(kText)->GetWindowRect(text);
  GetDlgItem(kMask)->GetWindowRect(mask);
  GetWindowRect(window);
  const int lastButton = bar.left + GetToolBarLength(m_wndCharBar);
  const int end = std::max<int>(lastButton, mask.right);
  Widen(GetDlgItem(kText), end - text.right);
  Widen(this, end + (end == lastButton ? 10 : 5) - window.right);
}

void CSingleRowText::ShowHistory() {
  CComboBox& texts = Combo(kText);
  texts.ResetContent();
  for (const CString& text : history_.Load()) texts.AddString(text);
  UpdateData(FALSE);
}

void CSingleRowText::ChooseFirstText() {
  if (Combo(kText).GetCount())
    Combo(kText).GetLBText(0, m_strText);
  else
    m_strText = L"岱衡单行文字输入";
  UpdateData(FALSE);
}

// The choice of a layer takes the place of the check box for continuous placing.
void CSingleRowText::ShowLayers() {
  TDPtrList<CString> names(1);
  specialLayers_ = GetSpecialTextLayersName(names);
  const bool choose = IsSpecialtyVer() && specialLayers_ >= 2;
  for (const int id : {kLayerLabel, kLayer}) Show(id, choose);
  if (!choose) return;
  Widen(this, 18);
  Widen(GetDlgItem(kText), 20);
  Show(kContinuous, false);
  FillLayers(layers_, names, Layer());
  if (mode_ == kEditing) return;
  g_singleLine.continuous = 1;
  UpdateData(FALSE);
  for (const int id : {kLayerLabel, kLayer}) GetDlgItem(id)->EnableWindow(g_bTextDefaultLayer);
}

CString CSingleRowText::SpecialLayer() const {
  return IsSpecialtyVer() && g_bTextDefaultLayer && specialLayers_ >= 2 ? g_singleLine.layer : CString();
}

void CSingleRowText::SaveHistory() {
  UpdateData(TRUE);
  history_.Save(m_strText);
  ShowHistory();
}

void CSingleRowText::SaveToEntity(TDbText* text) {
  const AcDbObjectId style = VekExport::GetTextStyleId(g_singleLine.style);
  if (style.isNull()) return;
  text->SetStyleId(style);
  text->SetHeight(height_.Read(g_singleLine.height), 1);
  text->SetRotation(UcsAngleToWcs(rotation_.Read(g_singleLine.rotation) * degree));
  text->SetText(m_strText);
  text->SetAlignment(g_singleLine.alignIndex + 1);
  text->SetMaskFlag(g_singleLine.mask != 0);
  if (mode_ == kEditing) text->setLayer(entityLayer_);
}

void CSingleRowText::LoadFromEntity(TDbText* text) {
  SingleLineSettings& shown = g_singleLine;
  shown.mask = text->IsMask() != 0;
  CString height;
  height.Format(L"%.1f", text->GetHeight(1));
  shown.height = height_.Show(text->GetHeight(1), height);
  const double rotation = WcsAngleToUcs(text->GetRotation()) / degree;
  shown.rotation = rotation_.Show(rotation, FormatAngleByAuprec(rotation));
  const CString style = VekExport::GetSymbolName(text->GetStyleId());
  if (style.IsEmpty())
    AfxMessageBox(L"文字样式已删除！");
  else
    shown.style = style;
  m_strText = text->GetText();
  if (const int index = text->GetAlignment() - 1;
      index >= 0 && index < static_cast<int>(std::size(alignments)))
    shown.alignIndex = index;
  if (mode_ == kEditing) entityLayer_ = VekExport::GetSymbolName(text->layerId());
}

void CSingleRowText::PickHeight() {
  const ScopedIntOverride notWaiting(m_nCmdWaiting, 0);
  PickPaperLength(L"\n字高", g_singleLine.height);
}

void CSingleRowText::PickRotation() {
  const XPushAutoHide hidden(this);
  const ScopedIntOverride notWaiting(m_nCmdWaiting, 0);
  m_nPendingPick = -1;
  UpdateData(TRUE);
  double angle = 0;
  BeginEditorCommand();
  if (acedGetAngle(nullptr, L"\n文字转角<" + g_singleLine.rotation + L">:", &angle) == RTNORM)
    g_singleLine.rotation.Format(L"%lf", angle / degree);
  CompleteEditorCommand(TRUE);
  UpdateData(FALSE);
}

void CSingleRowText::RunPendingPick() {
  if (m_nPendingPick < 0) return;
  if (m_nPendingPick == kHeightPick) PickHeight();
  if (m_nPendingPick == kTextPick) PickTextFromScreen();
  if (m_nPendingPick == kRotationPick) PickRotation();
  DrawingView()->SetFocus();
}

void CSingleRowText::OnPickHeight() {
  if (IsCommandListening()) return LeavePickToCommand(kHeightPick);
  PickHeight();
  DrawingView()->SetFocus();
}

void CSingleRowText::OnPickRotation() {
  if (IsCommandListening()) return LeavePickToCommand(kRotationPick);
  PickRotation();
  DrawingView()->SetFocus();
}

void CSingleRowText::OnText() {
  UpdateData(TRUE);
}

void CSingleRowText::OnStyle() {
  UpdateData(TRUE);
}

void CSingleRowText::OnLayer() {
  if (layers_.GetCurSel() >= 0) layers_.GetLBText(layers_.GetCurSel(), Layer());
}

void CSingleRowText::OnActivate(UINT state, CWnd* other, BOOL minimised) {
  CCharToolbarDlg::OnActivate(state, other, minimised);
  if (state == WA_CLICKACTIVE) {
    SetFieldCaret(m_pActiveCtrl, m_pActiveCtrl->GetWindowTextLength());
  } else if (state == WA_INACTIVE) {
    UpdateData(TRUE);
    if (IsCommandListening()) VekExport::PostCommand(kRefreshInput, false);
  }
}

void CSingleRowText::OnClose() {
  if (mode_ == kPlacing) {
    m_nCmdWaiting = 0;
    VekExport::PostCommand(kEndInput, false);
  }
  CCharToolbarDlg::OnClose();
}

void CSingleRowText::OnOK() {
  // A bad height goes back to the last good one, which the user shall see before the text takes it.
  if (mode_ == kEditing && !TakeNumber(this, kHeight, g_singleLine.height, 0.001)) {
    GetDlgItem(kHeight)->SetFocus();
    return;
  }
  SaveHistory();
  CCharToolbarDlg::OnOK();
  if (mode_ == kPlacing) SetSysVarCString(L"TEXTSTYLE", g_singleLine.style);
}
