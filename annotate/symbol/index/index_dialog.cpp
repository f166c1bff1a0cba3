// Texts, numbers and kind of an index symbol.
#include "annotate/symbol/index/index_dialog.h"

#include <algorithm>
#include <cmath>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/text_combos.h"
#include "platform/host/drawing/tables.h"
#include "platform/kernel/services/options.h"

// Pointing indexes begin with kind 0 and an angle of 45; the sets made with 1 are for sections.
static IndexSettings PointIndexSettings() {
  IndexSettings settings(0, g_nIndexPointerTextAlign);
  settings.angle = L"45";
  return settings;
}
// Separate sets keep what was typed in one dialog out of the others. CIndexDimDlg works on
// g_index, also when CEditIndexDimDlg derives from it.
IndexSettings g_index, g_sectionIndex(1, g_nIndexPointerTextAlign),
    g_sectionIndexNew(1, g_nIndexPointerTextAlign), g_pointIndex = PointIndexSettings(),
                                                    g_pointIndexNew = PointIndexSettings();

IMPLEMENT_DYNAMIC(CIndexDimDlg, CBaseTextDlg)

namespace {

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

}  // namespace

BEGIN_TEMPLATE_MESSAGE_MAP(IndexDialog, Base, Base)
ON_BN_CLICKED(kPointing, &ThisClass::OnKindChanged)
ON_BN_CLICKED(kSection, &ThisClass::OnKindChanged)
ON_BN_CLICKED(kFixedAngle, &ThisClass::OnFixedAngle)
END_MESSAGE_MAP()

template <class Base>
IndexDialog<Base>::IndexDialog(Mode mode, Kinds kinds, UINT templateId, CWnd* parent, IndexSettings& settings,
                               const TextHistoryFiles& histories, TextDefaults look)
    : Base(templateId, parent, look),
      settings_(settings),
      mode_(mode),
      kinds_(kinds),
      angle_(settings.angle),
      fixedAngle_(settings.fixedAngle) {
  // Bound to the texts of the settings given; CEditIndexDimDlg changes the history files later,
  // once it knows the kind of its symbol.
  this->texts.Use(settings.upperText, settings.lowerText, histories);
}

// The constructor copied angle and check box out of the settings, and the exchange changes only
// those copies. Without this call the next dialog begins with the old angle.
template <class Base>
void IndexDialog<Base>::KeepFixedAngle() {
  settings_.angle = angle_;
  settings_.fixedAngle = fixedAngle_;
}

// Each early return and condition stands for controls that a template may lack, since exchanging
// with a missing control fails. Editing stops after the common fields; sections skip the angle,
// pointings skip the section choices, and only a dialog with both kinds has the radio buttons and
// the range.
template <class Base>
void IndexDialog<Base>::DoDataExchange(CDataExchange* exchange) {
  Base::DoDataExchange(exchange);
  DDX_Text(exchange, kDrawingNumber, settings_.drawingNumber);
  DDX_CBString(exchange, kIndexNumber, settings_.indexNumber);
  ExchangeChosenName(exchange, kIndexStyle, settings_.indexStyle);
  DDX_CBIndex(exchange, kAlign, settings_.alignIndex);
  DDX_Check(exchange, kBehindCircle, settings_.behindCircle);
  if (mode_ == kEditing) return;
  DDX_Check(exchange, kContinuous, settings_.continuous);
  if (kinds_ != kSections) {
    ExchangeNumberText(exchange, kAngle, angle_, NumberKind::kSigned);
    DDX_Check(exchange, kFixedAngle, fixedAngle_);
  }
  if (kinds_ != kPointings) {
    DDX_Check(exchange, kMoreLines, settings_.moreSectionLines);
    DDX_Check(exchange, kExtraTurn, settings_.extraTurn);
  }
  if (kinds_ != kBothKinds) return;
  // The position in the group is the value: kPointing gives 0 and kSection gives 1, which is why
  // an int serves as isSection.
  DDX_Radio(exchange, kPointing, settings_.isSection);
  DDX_Check(exchange, kRange, settings_.withRange);
}

template <class Base>
void IndexDialog<Base>::FillLists() {
  Combo(kIndexNumber).AddStrings({L"1", L"2", L"3", L"4", L"5", L"6", L"7", L"8", L"9", L"10"});
  Combo(kAlign).AddStrings({L"始端对齐", L"居中对齐", L"末端对齐"});
  // The same condition as for kAngle in DoDataExchange; the two must change together.
  if (mode_ == kPlacing && kinds_ != kSections) Combo(kAngle).AddStrings({L"30", L"45", L"60", L"90"});
}

template <class Base>
BOOL IndexDialog<Base>::OnInitDialog() {
  if (g_nProductId == 2) {
    CRect window;
    this->GetWindowRect(window);
    window.right += 32;
    window.bottom += 3;
    this->MoveWindow(window);
  }
  // Filled before the base class exchanges data, because the alignment is selected by its index
  // and needs its entry to exist.
  FillLists();
  FillTextStyles(Combo(kIndexStyle));
  SelectTextStyle(Combo(kIndexStyle), settings_.indexStyle, kTextSymbol);
  Base::OnInitDialog();
  SetComboDropWidth(this, Combo(kIndexStyle));
  this->EnableItems({kAngle}, fixedAngle_);
  this->ShowItems({kPointing, kSection}, kinds_ == kBothKinds);
  ShowChoicesOfKind();
  this->texts.Offer();
  this->GetDlgItem(kUpperText)->SetFocus();
  return FALSE;
}

// The angle belongs to pointings and the extra lines to sections. The range also needs a dialog
// with both kinds, as only that one exchanges it.
template <class Base>
void IndexDialog<Base>::ShowChoicesOfKind() {
  this->ShowItems({kAngle, kFixedAngle}, !settings_.isSection);
  this->ShowItems({kRange}, !settings_.isSection && kinds_ == kBothKinds);
  this->ShowItems({kExtraTurn, kMoreLines}, settings_.isSection);
}

// Settling hides the kind and the section choices but leaves the range, which may still be changed
// until SettleRange. Unsettling brings back only what suits the current kind.
template <class Base>
void IndexDialog<Base>::SettleKind(bool settled) {
  if (kinds_ != kBothKinds) return;
  this->ShowItems({kPointing, kSection}, !settled);
  this->ShowItems({kMoreLines, kExtraTurn}, !settled && settings_.isSection);
  if (!settled) this->ShowItems({kRange}, !settings_.isSection);
}
template <class Base>
void IndexDialog<Base>::SettleRange() {
  this->ShowItems({kRange}, false);
}

// The exchange comes first, since ShowChoicesOfKind goes by settings_.isSection and not by the
// buttons.
template <class Base>
void IndexDialog<Base>::OnKindChanged() {
  this->UpdateData(TRUE);
  ShowChoicesOfKind();
}

template <class Base>
void IndexDialog<Base>::OnFixedAngle() {
  this->UpdateData(TRUE);
  this->EnableItems({kAngle}, fixedAngle_);
}

// A text style that the drawing lacks gives a length of 0 instead of a measurement with a null id.
template <class Base>
double IndexDialog<Base>::CalcLength(const CString& text) const {
  const AcDbObjectId style = VekExport::GetTextStyleId(this->TextStyle());
  return style.isNull() ? 0
                        : TDbSymbIndexPointer::CalcTextLen(text, style, this->TextHeight(), !text.IsEmpty());
}

// Reads the fields first, so that the width follows what is being typed while the symbol is
// dragged. Texts of 12 and 20 units give 20.
template <class Base>
double IndexDialog<Base>::LongestWidth() {
  this->UpdateData(TRUE);
  return std::max(CalcLength(settings_.upperText), CalcLength(settings_.lowerText));
}

template <class Base>
void IndexDialog<Base>::SaveToEntity(TDbSymbIndexPointer* index) {
  this->SaveTextParams(index);
  index->SetText1(settings_.upperText);
  index->SetText2(settings_.lowerText);
  index->SetIndexLabel(settings_.indexNumber);
  index->SetDrawingLabel(settings_.drawingNumber);
  if (this->IsModeless()) index->SetIndexPointer(!settings_.isSection);
  // The list counts from 0 and the symbol from 1: the middle entry, 1, is stored as 2, and
  // LoadFromEntity subtracts the 1 again.
  index->SetTextAlign(settings_.alignIndex + 1);
  const AcDbObjectId noteStyle = VekExport::GetTextStyleId(this->TextStyle());
  // Without the style of the texts neither style is written, and the symbol keeps those it has;
  // everything above is already stored by then.
  if (noteStyle.isNull()) return;
  index->SetDimTextStyle(noteStyle);
  const AcDbObjectId indexStyle = VekExport::GetTextStyleId(settings_.indexStyle);
  if (!indexStyle.isNull()) index->SetTextStyleId(indexStyle);
}

template <class Base>
void IndexDialog<Base>::LoadFromEntity(TDbSymbIndexPointer* index) {
  this->LoadTextParams(index);  // of both numbers; the texts have a style of their own
  // TextStyle() holds the style of the numbers only until it is overwritten below, so it has to be
  // saved here.
  settings_.indexStyle = this->TextStyle();
  settings_.upperText = index->GetText1();
  settings_.lowerText = index->GetText2();
  settings_.drawingNumber = index->GetDrawingLabel();
  settings_.indexNumber = index->GetIndexLabel();
  settings_.alignIndex = index->GetTextAlign() - 1;
  settings_.behindCircle = index->GetDimPos() == 1;
  // If the style of the texts is gone, the dialog goes on with that of the numbers and tells the
  // user so.
  if (const CString style = VekExport::GetSymbolName(index->GetDimTextStyle()); !style.IsEmpty())
    this->TextStyle() = style;
  else
    AfxMessageBox(L"文字风格已删除！");
}

// The bodies of the template are in this file only, so each Base in use must be instantiated here;
// a new one without its line fails to link.
template class IndexDialog<CBaseTextDlg>;
template class IndexDialog<CBaseTextDlgNew>;
