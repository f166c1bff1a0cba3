// Dialog 1023: texts, numbers and kind of an index symbol.
#include "annotate/symbol/index/index_dialog.h"

#include <algorithm>
#include <cmath>

#include "annotate/frame/text_combos.h"
#include "platform/host/drawing/tables.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/options.h"
#include "platform/windows/base/crt.h"

IndexSettings g_index;
IndexTextPair g_pointIndexTexts, g_sectionIndexTexts;

IMPLEMENT_DYNAMIC(CIndexDimDlg, CBaseTextDlg)

enum Control : int {
  kUpperText = 1032,
  kDrawingNumber = 1039,
  kIndexNumber = 1040,
  kPointing = 1078,
  kSection = 1079,
  kAngle = 1084,
  kContinuous = 1091,
  kRange = 1092,
  kFixedAngle = 1115,
  kAlign = 1144,
  kBehindCircle = 1184,
  kMoreLines = 1185,
  kExtraTurn = 1186,
  kIndexStyle = 1187,
};

BEGIN_MESSAGE_MAP(CIndexDimDlg, TwoTextDialog<CBaseTextDlg>)
ON_BN_CLICKED(kPointing, &CIndexDimDlg::OnKindChanged)
ON_BN_CLICKED(kSection, &CIndexDimDlg::OnKindChanged)
ON_BN_CLICKED(kFixedAngle, &CIndexDimDlg::OnFixedAngle)
END_MESSAGE_MAP()

CIndexDimDlg::CIndexDimDlg(Mode mode, UINT templateId, CWnd* parent)
    : TwoTextDialog(templateId, parent, g_index.upperText, g_index.lowerText, {L"index.his", L"index1.his"}),
      mode_(mode),
      angle_(g_index.angle),
      fixedAngle_(g_index.fixedAngle) {}

void CIndexDimDlg::KeepFixedAngle() {
  g_index.angle = angle_;
  g_index.fixedAngle = fixedAngle_;
}

void CIndexDimDlg::DoDataExchange(CDataExchange* exchange) {
  TwoTextDialog::DoDataExchange(exchange);
  DDX_Text(exchange, kDrawingNumber, g_index.drawingNumber);
  DDX_CBString(exchange, kIndexNumber, g_index.indexNumber);
  ExchangeChosenName(exchange, kIndexStyle, g_index.indexStyle);
  DDX_CBIndex(exchange, kAlign, g_index.alignIndex);
  DDX_Check(exchange, kBehindCircle, g_index.behindCircle);
  if (mode_ == kEditing) return;
  ExchangeNumberText(exchange, kAngle, angle_, -HUGE_VAL);
  DDX_Check(exchange, kFixedAngle, fixedAngle_);
  DDX_Check(exchange, kContinuous, g_index.continuous);
  DDX_Radio(exchange, kPointing, g_index.isSection);
  DDX_Check(exchange, kRange, g_index.withRange);
  DDX_Check(exchange, kMoreLines, g_index.moreSectionLines);
  DDX_Check(exchange, kExtraTurn, g_index.extraTurn);
}

void CIndexDimDlg::FillLists() {
  const auto fill = [this](int id, std::initializer_list<const wchar_t*> items) {
    auto* const combo = static_cast<CComboBox*>(GetDlgItem(id));
    for (const wchar_t* item : items) combo->InsertString(-1, item);
  };
  fill(kIndexNumber, {L"1", L"2", L"3", L"4", L"5", L"6", L"7", L"8", L"9", L"10"});
  fill(kAlign, {L"始端对齐", L"居中对齐", L"末端对齐"});
  if (mode_ == kPlacing) fill(kAngle, {L"30", L"45", L"60", L"90"});
}

BOOL CIndexDimDlg::OnInitDialog() {
  if (g_nProductId == 2) {
    CRect window;
    GetWindowRect(window);
    window.right += 32;
    window.bottom += 3;
    MoveWindow(window);
  }
  FillLists();
  auto& styles = static_cast<CComboBox&>(*GetDlgItem(kIndexStyle));
  FillTextStyles(styles);
  SelectTextStyle(styles, g_index.indexStyle, kTextSymbol);
  TwoTextDialog::OnInitDialog();
  GetDlgItem(kAngle)->EnableWindow(fixedAngle_);
  ShowChoicesOfKind();
  LoadHistories();
  GetDlgItem(kUpperText)->SetFocus();
  return FALSE;
}

void CIndexDimDlg::ShowControls(std::initializer_list<int> controls, bool show) {
  for (const int id : controls)
    if (CWnd* const control = GetDlgItem(id)) control->ShowWindow(show ? SW_SHOW : SW_HIDE);
}

void CIndexDimDlg::ShowChoicesOfKind() {
  ShowControls({kAngle, kFixedAngle, kRange}, !g_index.isSection);
  ShowControls({kExtraTurn, kMoreLines}, g_index.isSection);
}
void CIndexDimDlg::ShowKindRadios(int show) {
  ShowControls({kPointing, kSection}, show);
}
void CIndexDimDlg::ShowRangeCheck(int show) {
  ShowControls({kRange}, show && !g_index.isSection);
}
void CIndexDimDlg::ShowSectionChecks(int show) {
  ShowControls({kMoreLines, kExtraTurn}, show && g_index.isSection);
}

void CIndexDimDlg::OnKindChanged() {
  UpdateData(TRUE);
  ShowChoicesOfKind();
}

void CIndexDimDlg::OnFixedAngle() {
  UpdateData(TRUE);
  GetDlgItem(kAngle)->EnableWindow(fixedAngle_);
}

void CIndexDimDlg::OnOK() {
  SaveHistory();
  CBaseTextDlg::OnOK();
}

double CIndexDimDlg::CalcLength(const CString& text) const {
  const AcDbObjectId style = VekExport::GetTextStyleId(g_strBaseTextStyle);
  return style.isNull() ? 0 : TDbSymbIndexPointer::CalcTextLen(text, style, TextHeight(), !text.IsEmpty());
}

double CIndexDimDlg::LongestWidth() {
  UpdateData(TRUE);
  return std::max(CalcUpperTextLen(), CalcLowerTextLen());
}

void CIndexDimDlg::SaveToEntity(TDbSymbIndexPointer* index) {
  SaveTextParams(index);
  index->SetText1(g_index.upperText);
  index->SetText2(g_index.lowerText);
  index->SetIndexLabel(g_index.indexNumber);
  index->SetDrawingLabel(g_index.drawingNumber);
  if (IsModeless()) index->SetIndexPointer(!g_index.isSection);
  index->SetTextAlign(g_index.alignIndex + 1);
  const AcDbObjectId noteStyle = VekExport::GetTextStyleId(g_strBaseTextStyle);
  if (noteStyle.isNull()) return;
  index->SetDimTextStyle(noteStyle);
  const AcDbObjectId indexStyle = VekExport::GetTextStyleId(g_index.indexStyle);
  if (!indexStyle.isNull()) index->SetTextStyleId(indexStyle);
}

void CIndexDimDlg::LoadFromEntity(TDbSymbIndexPointer* index) {
  LoadTextParams(index);  // of both numbers; the texts have a style of their own
  g_index.indexStyle = g_strBaseTextStyle;
  g_index.upperText = index->GetText1();
  g_index.lowerText = index->GetText2();
  g_index.drawingNumber = index->GetDrawingLabel();
  g_index.indexNumber = index->GetIndexLabel();
  g_index.alignIndex = index->GetTextAlign() - 1;
  g_index.behindCircle = index->GetDimPos() == 1;
  if (const CString style = VekExport::GetSymbolName(index->GetDimTextStyle()); !style.IsEmpty())
    g_strBaseTextStyle = style;
  else
    AfxMessageBox(L"文字风格已删除！");
}
