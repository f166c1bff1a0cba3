// Fields of the dialogs 1005 and 1236.
#include "annotate/text/entry/single_line_dialog.h"

#include <algorithm>
#include <numbers>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/system_variables.h"
#include "annotate/frame/text_combos.h"
#include "annotate/frame/textdlg/character_toolbar.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/styles.h"

namespace {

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

}  // namespace

// In the order of ZYGiExplodeDrawBase::TextAlignment, which begins with 1.
static constexpr struct {
  const wchar_t *name, *code;
} alignments[] = {{L"左上", L"TL"}, {L"中上", L"TC"}, {L"右上", L"TR"}, {L"左中", L"ML"}, {L"正中", L"MC"},
                  {L"右中", L"MR"}, {L"左下", L"BL"}, {L"中下", L"BC"}, {L"右下", L"BR"}};
static constexpr double degree = std::numbers::pi / 180;

SingleLineSettings::SingleLineSettings() : style(GetTextStyleName(kTextPlain)) {
  height.Format(L"%g", GetTextHeightByTs(kTextPlain));
}
SingleLineTextSettings g_singleLine;
SingleLineTextSettingsNew g_singleLineNew;

BEGIN_TEMPLATE_MESSAGE_MAP(SingleLineDialog, Base, DialogBesideDrag<Base>)
ON_CBN_SELCHANGE(kText, &ThisClass::OnChoice)
ON_CBN_SELCHANGE(kStyle, &ThisClass::OnChoice)
ON_BN_CLICKED(kPickHeightButton, &ThisClass::OnPickHeight)
ON_BN_CLICKED(kPickRotationButton, &ThisClass::OnPickRotation)
ON_WM_ACTIVATE()
END_MESSAGE_MAP()

template <class Base>
void SingleLineDialog<Base>::DoDataExchange(CDataExchange* exchange) {
  Base::DoDataExchange(exchange);
  DDX_CBString(exchange, kStyle, settings_.style);
  DDX_CBString(exchange, kText, this->m_strText);
  DDX_Text(exchange, kRotation, settings_.rotation);
  DDX_Check(exchange, kMask, settings_.mask);
  DDX_Check(exchange, kContinuous, settings_.continuous);
  DDX_CBIndex(exchange, kAlign, settings_.alignIndex);
  ExchangeNumberText(exchange, kHeight, settings_.height, NumberKind::kPositive);
}

template <class Base>
BOOL SingleLineDialog<Base>::OnInitDialog() {
  for (const auto& alignment : alignments)
    Combo(kAlign).AddString(CString(alignment.name) + lists_.beforeCode + alignment.code + lists_.afterCode);
  FillTextHeights(this->GetDlgItem(kHeight));
  Base::OnInitDialog();
  FillTextStyles(Combo(kStyle), lists_.withReferences);
  SelectTextStyle(Combo(kStyle), settings_.style, kTextPlain);
  SetComboDropWidth(this, Combo(kStyle));
  ShowHistory();
  this->m_pActiveCtrl = this->GetDlgItem(kText);
  this->m_pActiveCtrl->SetFocus();
  return FALSE;
}

template <class Base>
void SingleLineDialog<Base>::ShowHistory() {
  CComboBox& texts = Combo(kText);
  texts.ResetContent();
  texts.AddStrings(history_.Load());
  this->UpdateData(FALSE);
}

template <class Base>
void SingleLineDialog<Base>::SaveHistory() {
  this->UpdateData(TRUE);
  history_.Save(this->m_strText);
  ShowHistory();
}

template <class Base>
void SingleLineDialog<Base>::SaveToEntity(TDbText* text) {
  const AcDbObjectId style = VekExport::GetTextStyleId(settings_.style);
  if (style.isNull()) return;
  text->SetStyleId(style);
  text->SetHeight(height_.Read(settings_.height), kPaper);
  text->SetRotation(UcsAngleToWcs(rotation_.Read(settings_.rotation) * degree));
  text->SetText(this->m_strText);
  text->SetAlignment(settings_.alignIndex + 1);
  text->SetMaskFlag(settings_.mask != 0);
}

template <class Base>
void SingleLineDialog<Base>::PickHeight() {
  const ScopedIntOverride notWaiting(this->m_nCmdWaiting, 0);
  this->PickPaperLength(L"\n字高", settings_.height);
}

template <class Base>
void SingleLineDialog<Base>::PickRotation() {
  const XPushAutoHide hidden(this);
  const ScopedIntOverride notWaiting(this->m_nCmdWaiting, 0);
  this->m_nPendingPick = -1;
  this->UpdateData(TRUE);
  double angle = 0;
  this->BeginEditorCommand();
  if (acedGetAngle(nullptr, L"\n文字转角<" + settings_.rotation + L">:", &angle) == RTNORM)
    settings_.rotation.Format(L"%lf", angle / degree);
  this->CompleteEditorCommand(TRUE);
  this->UpdateData(FALSE);
}

template <class Base>
void SingleLineDialog<Base>::RunPendingPick() {
  if (this->m_nPendingPick < 0) return;
  if (this->m_nPendingPick == kHeightPick) PickHeight();
  if (this->m_nPendingPick == kTextPick) this->PickTextFromScreen();
  if (this->m_nPendingPick == kRotationPick) PickRotation();
  DrawingView()->SetFocus();
}

template <class Base>
void SingleLineDialog<Base>::OnPickHeight() {
  if (this->IsCommandListening()) return this->LeavePickToCommand(kHeightPick);
  PickHeight();
  DrawingView()->SetFocus();
}

template <class Base>
void SingleLineDialog<Base>::OnPickRotation() {
  if (this->IsCommandListening()) return this->LeavePickToCommand(kRotationPick);
  PickRotation();
  DrawingView()->SetFocus();
}

template <class Base>
void SingleLineDialog<Base>::PutCaretAtEnd() {
  SetFieldCaret(this->m_pActiveCtrl, this->m_pActiveCtrl->GetWindowTextLength());
}

template <class Base>
void SingleLineDialog<Base>::OnActivate(UINT state, CWnd* other, BOOL minimised) {
  DialogBesideDrag<Base>::OnActivate(state, other, minimised);
  if (state == WA_CLICKACTIVE) PutCaretAtEnd();
}

template <class Base>
void SingleLineDialog<Base>::OnOK() {
  SaveHistory();
  Base::OnOK();
  if (this->IsModeless()) SetSysVarCString(L"TEXTSTYLE", settings_.style);
}

template class SingleLineDialog<CCharToolbarDlg>;
template class SingleLineDialog<CPanelTextDlg>;

// The first family, also for editing.

IMPLEMENT_DYNAMIC(CSingleRowText, CCharToolbarDlg)

BEGIN_MESSAGE_MAP(CSingleRowText, SingleLineDialog<CCharToolbarDlg>)
ON_CBN_SELCHANGE(kLayer, &CSingleRowText::OnLayer)
END_MESSAGE_MAP()

CSingleRowText::CSingleRowText(int mode, CWnd* parent)
    : SingleLineDialog(g_singleLine, {L"text.his", L" （", L"）", false}, 1005, parent), mode_(mode) {}

void CSingleRowText::DoDataExchange(CDataExchange* exchange) {
  SingleLineDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kLayer, layers_);
}

BOOL CSingleRowText::OnInitDialog() {
  if (g_nProductId == 2) Widen(this, 100, 3);
  SingleLineDialog::OnInitDialog();
  FitToToolBar();
  if (mode_ == kPlacing) {
    ChooseFirstText();
    CRect button;
    GetDlgItem(IDOK)->GetWindowRect(button);
    Widen(this, 0, -button.Height() - 5);
    ShowItems({IDOK, IDCANCEL}, false);
  } else {
    ShowItems({kContinuous}, false);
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
  ShowItems({kLayerLabel, kLayer}, choose);
  if (!choose) return;
  Widen(this, 68);  // names of layers are longer than the check box
  Widen(GetDlgItem(kText), 70);
  ShowItems({kContinuous}, false);
  FillLayers(layers_, names, Layer());
  if (mode_ == kEditing) return;
  g_singleLine.continuous = 1;
  UpdateData(FALSE);
  EnableItems({kLayerLabel, kLayer}, g_bTextDefaultLayer);
}

CString CSingleRowText::SpecialLayer() const {
  return IsSpecialtyVer() && g_bTextDefaultLayer && specialLayers_ >= 2 ? g_singleLine.layer : CString();
}

void CSingleRowText::SaveToEntity(TDbText* text) {
  SingleLineDialog::SaveToEntity(text);
  if (mode_ == kEditing) text->setLayer(entityLayer_);
}

void CSingleRowText::LoadFromEntity(TDbText* text) {
  SingleLineSettings& shown = g_singleLine;
  shown.mask = text->IsMask() != 0;
  CString height = Formatted(L"%.1f", text->GetHeight(kPaper));
  shown.height = height_.Show(text->GetHeight(kPaper), height);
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

void CSingleRowText::OnLayer() {
  if (layers_.GetCurSel() >= 0) layers_.GetLBText(layers_.GetCurSel(), Layer());
}

void CSingleRowText::OnOK() {
  // A bad height goes back to the last good one, which the user shall see before the text takes it.
  if (const CString typed = GetDlgItem(kHeight)->GetWindowTextW();
      mode_ == kEditing && !ReadNumber(typed, NumberKind::kPositive)) {
    SetDlgItemText(kHeight, g_singleLine.height);
    GetDlgItem(kHeight)->SetFocus();
    return;
  }
  SingleLineDialog::OnOK();
}

// The second family, with toolbars and the word library.

IMPLEMENT_DYNAMIC(CSingleRowTextNew, CPanelTextDlg)

BEGIN_MESSAGE_MAP(CSingleRowTextNew, SingleLineDialog<CPanelTextDlg>)
ON_CBN_KILLFOCUS(kHeight, &CSingleRowTextNew::OnHeightLeft)
ON_EN_KILLFOCUS(kRotation, &CSingleRowTextNew::OnRotationLeft)
ON_WM_DESTROY()
END_MESSAGE_MAP()

CSingleRowTextNew::CSingleRowTextNew(CWnd* parent)
    : SingleLineDialog(g_singleLineNew, {L"textnew.his", L"    (", L")", true}, 1236, parent,
                       g_singleLineNew.panels, 31, 66) {
  m_strText = g_singleLineNew.text;
}

// A rotation that is no number waits for the user to leave its field.
void CSingleRowTextNew::DoDataExchange(CDataExchange* exchange) {
  const CString rotation = settings_.rotation;
  SingleLineDialog::DoDataExchange(exchange);
  if (!ReadNumber(settings_.rotation, NumberKind::kPlainSigned)) settings_.rotation = rotation;
}

BOOL CSingleRowTextNew::OnInitDialog() {
  if (g_nProductId == 2 && !std::exchange(g_singleLineNew.hasStyleOfProduct2, true))
    settings_.style = GetTextStyleName(kTextWritten);
  SingleLineDialog::OnInitDialog();
  PutCaretAtEnd();
  OpenPanels();
  return FALSE;
}

void CSingleRowTextNew::TakeWord(const CString& word) {
  SingleLineDialog::TakeWord(word);
  OnOK();
}

void CSingleRowTextNew::OnDestroy() {
  SingleLineDialog::OnDestroy();
  g_singleLineNew.text = m_strText;
}

void CSingleRowTextNew::OnHeightLeft() {
  TypedNumber(*this, kHeight, settings_.height, NumberKind::kPlainPositive).Left();
}
void CSingleRowTextNew::OnRotationLeft() {
  TypedNumber(*this, kRotation, settings_.rotation, NumberKind::kPlainSigned).Left();
}
