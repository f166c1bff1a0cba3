// Dialog 1060, and the edit callback that shows it.
#include "annotate/symbol/index/edit_index_dialog.h"

#include <algorithm>

#include "annotate/frame/dialogs.h"
#include "annotate/frame/system_variables.h"
#include "annotate/frame/text_combos.h"
#include "annotate/symbol/index/commands.h"
#include "annotate/symbol/index/section_lines.h"
#include "annotate/symbol/leader/edit_callback.h"
#include "platform/host/drawing/tables.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"
#include "platform/package/utility.h"
#include "platform/windows/base/crt.h"

enum Control : int {
  kUpperText = 1032,
  kPickHeight = 1027,
  kIndexStyle = 1187,
  kAddLines = 1190,
  kDeleteLines = 1401,
  kLineType = 52008,
  kLineWidth = 52009,
  kCornerRadius = 52010,
  kFrame = 52015,
  kLineTypeLabel = 52016,
  kLineWidthLabel = 52017,
  kCornerRadiusLabel = 52018,
  kTextGroup = 52078,
};

BEGIN_MESSAGE_MAP(CEditIndexDimDlg, CIndexDimDlg)
ON_CBN_SELCHANGE(kLineWidth, &CEditIndexDimDlg::OnLineWidth)
ON_CBN_KILLFOCUS(kLineWidth, &CEditIndexDimDlg::OnLineWidth)
ON_CBN_SELCHANGE(kCornerRadius, &CEditIndexDimDlg::OnCornerRadius)
ON_CBN_KILLFOCUS(kCornerRadius, &CEditIndexDimDlg::OnCornerRadius)
ON_BN_CLICKED(kAddLines, &CEditIndexDimDlg::OnAddSectionLines)
ON_BN_CLICKED(kDeleteLines, &CEditIndexDimDlg::OnDeleteSectionLines)
END_MESSAGE_MAP()

void CEditIndexDimDlg::DoDataExchange(CDataExchange* exchange) {
  CIndexDimDlg::DoDataExchange(exchange);
  DDX_Control(exchange, kLineType, lineTypes_);
  ExchangeChosenName(exchange, kLineType, lineType_);
  DDX_Control(exchange, kPickHeight, pickHeight_);
}

BOOL CEditIndexDimDlg::OnInitDialog() {
  FillLists();
  FillTextStyles(static_cast<CComboBox&>(*GetDlgItem(kIndexStyle)));
  CBaseTextDlg::OnInitDialog();
  LoadHistories();
  GetDlgItem(kUpperText)->SetFocus();
  ShowKindRadios(0);
  if (index_->IsIndexPointer())
    ShowFrame();
  else
    ShowSectionLineButtons();
  if (g_nProductId == 2) WidenToShow(this, kTextGroup);
  SetComboDropWidth(this, static_cast<CComboBox&>(*GetDlgItem(kIndexStyle)));
  TintButtons({&pickHeight_});
  return FALSE;
}

// The settings of the outline, as far as it has them.
void CEditIndexDimDlg::ShowFrame() {
  SetWindowText(L"编辑指向索引");
  ShowControls({kAddLines, kDeleteLines}, false);
  const int style = index_->GetPointIndexStyle();
  for (const int id : {kFrame, kLineTypeLabel, kLineType, kLineWidthLabel, kLineWidth})
    GetDlgItem(id)->EnableWindow(style != TDbSymbIndexPointer::kNoRange);
  for (const int id : {kCornerRadiusLabel, kCornerRadius})
    GetDlgItem(id)->EnableWindow(style == TDbSymbIndexPointer::kRoundedRange);
  auto& widths = static_cast<CComboBox&>(*GetDlgItem(kLineWidth));
  for (const wchar_t* width : {L"0", L"0.25", L"0.5", L"0.75", L"1", L"1.5"}) widths.AddString(width);
  auto& radii = static_cast<CComboBox&>(*GetDlgItem(kCornerRadius));
  for (const wchar_t* radius : {L"500", L"800", L"1000", L"1200", L"1500"}) radii.AddString(radius);
  widths.SetWindowText(lineWidth_);
  radii.SetWindowText(cornerRadius_);
  if (!lineType_.IsEmpty()) OfferInList(&lineTypes_, lineType_);  // one of a reference is not listed
  SetComboDropWidth(this, lineTypes_);
}

// In place of the outline; the dialog is shorter then.
void CEditIndexDimDlg::ShowSectionLineButtons() {
  SetWindowText(L"编辑剖切索引");
  ShowControls(
      {kFrame, kLineTypeLabel, kLineType, kLineWidthLabel, kLineWidth, kCornerRadiusLabel, kCornerRadius},
      false);
  const double zoom = LumUtility::GetXInchZoom();
  CRect window, button;
  GetWindowRect(window);
  window.bottom = window.top + static_cast<int>(210 * zoom);
  MoveWindow(window);
  GetDlgItem(IDOK)->GetWindowRect(button);
  const int top = static_cast<int>(148 * zoom);
  GetDlgItem(IDOK)->MoveWindow(CRect(CPoint(static_cast<int>(260 * zoom), top), button.Size()));
  GetDlgItem(IDCANCEL)->MoveWindow(CRect(CPoint(static_cast<int>(350 * zoom), top), button.Size()));
  wchar_t commands[256] = L"";
  GetSysVarString(L"CMDNAMES", commands);
  if (CString(commands).CompareNoCase(L"TTextEditInBlock") == 0) GetDlgItem(kAddLines)->EnableWindow(FALSE);
}

// What is typed or chosen must be a plain number; otherwise the field shows the old one again.
void CEditIndexDimDlg::TakeUnsigned(int control, CString& number, const wchar_t* format) {
  CString text;
  GetDlgItemText(control, text);
  if (text.IsEmpty() || text.SpanIncluding(L"0123456789.") != text)
    MessageBoxW(L"请输入≥0的数值！", L"岱衡软件");
  else
    number.Format(format, _wtof(text));
  SetDlgItemText(control, number);
}
void CEditIndexDimDlg::OnLineWidth() {
  TakeUnsigned(kLineWidth, lineWidth_, L"%.2f");
}
void CEditIndexDimDlg::OnCornerRadius() {
  TakeUnsigned(kCornerRadius, cornerRadius_, L"%.1f");
}

void CEditIndexDimDlg::OnAddSectionLines() {
  BeginEditorCommand();
  AddSectionLines(*index_);
  CompleteEditorCommand(TRUE);
}
void CEditIndexDimDlg::OnDeleteSectionLines() {
  BeginEditorCommand();
  DeleteSectionLines(*index_);
  CompleteEditorCommand(TRUE);
}

void CEditIndexDimDlg::OnOK() {
  GetDlgItem(IDOK)->SetFocus();  // a number just typed is taken, though Enter closes the dialog
  CIndexDimDlg::OnOK();
  (index_->IsIndexPointer() ? g_pointIndexTexts : g_sectionIndexTexts) = {g_index.upperText,
                                                                          g_index.lowerText};
}

// A line type of that name, else that of a reference, whose name ends in it, else it is loaded.
static CString FindLineType(const CString& name) {
  if (name.IsEmpty() || !VekExport::GetLinetypeIdFromString(name).isNull()) return name;
  for (const CString& known : TSymbolStringList(L"LTYPE"))
    if (known.Right(name.GetLength() + 1) == L"|" + name) return known;
  VekExport::InitLineType(name);
  return name;
}

void CEditIndexDimDlg::LoadFromEntity(TDbSymbIndexPointer* index) {
  index_ = index;
  if (index->IsIndexPointer())
    UseHistories({L"pointindex.his", L"pointindex1.his"});
  else
    UseHistories({L"sectindex.his", L"sectindex1.his"});
  CIndexDimDlg::LoadFromEntity(index);
  lineWidth_ = exactLineWidth_.Show(index->GetFrameLineWidth(), 2);
  cornerRadius_ = exactCornerRadius_.Show(index->GetChamferAngleRadius() / FromMillimetres(1), 1);
  const CString lineType = VekExport::GetSymbolName(index->GetFrameLineStyleId());
  lineType_ = FindLineType(lineType.IsEmpty() ? index->GetFrameLineStyle() : lineType);
}

void CEditIndexDimDlg::SaveToEntity(TDbSymbIndexPointer* index) {
  CIndexDimDlg::SaveToEntity(index);
  index->SetChamferAngleRadius(FromMillimetres(exactCornerRadius_.Read(cornerRadius_)));
  index->SetFrameLineWidth(exactLineWidth_.Read(lineWidth_));
  index->SetFrameLineStyle(lineType_);
  UpdateExtensionLine(*index);
}

// Width of a text with line breaks and of one digit more, drawing units.
static double WidthOfLines(const CString& text, double height) {
  TDbMText lines;
  lines.SetHeight(height, 1);
  lines.SetStyleId(VekExport::GetTextStyleId(g_strBaseTextStyle));
  const auto width = [&](const wchar_t* content) {
    lines.SetText(content);
    TADSGePoint3d low, high;
    return lines.GetExtents2d(low, high) == RTNORM ? high.x - low.x : 0;
  };
  return width(text) + width(L"1");
}

// It grows with the texts and never shrinks.
void CEditIndexDimDlg::UpdateExtensionLine(TDbSymbIndexPointer& index) const {
  if (!g_index.behindCircle) {
    index.SetExtendLineLen(0, true);
    return index.SetDimPos(0);
  }
  if (VekExport::GetTextStyleId(g_index.indexStyle).isNull()) return;
  index.SetDimPos(1);
  const double height = TextHeight();
  const double upper =
      index.IsSingleLineText(true) ? CalcUpperTextLen() : WidthOfLines(g_index.upperText, height);
  const double lower =
      index.IsSingleLineText(false) ? CalcLowerTextLen() : WidthOfLines(g_index.lowerText, height);
  const double length = std::max(std::max(upper, lower) / DocGetPScale(), g_dIndexPointerBaseLen);
  if (length > index.GetExtendLineLen(true)) index.SetExtendLineLen(length, true);
}

int EditSymbIndexPointer(AcDbObjectId id) {
  return EditSymbolInDialog<TDbSymbIndexPointer, CEditIndexDimDlg>(id, L"ZYIndexPtr\n", RTNORM);
}
