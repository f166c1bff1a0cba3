// Fields of arrow notes in dialogs 1019 and 1285.
#include "annotate/symbol/leader/arrow_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/settings_file.h"
#include "annotate/frame/text_combos.h"

// Carries arrow settings between the dialog's controls, the two global sets, the settings file and
// arrow entities. Controls write into the settings on each change, and SaveToEntity() applies them
// to an arrow, so the drag can follow the dialog. A modeless dialog starts from the stored
// alignment and head and stores them again when destroyed. For an edit, LoadFromEntity() fills the
// settings from the arrow instead.
ArrowSettings g_arrow, g_arrowNew;

namespace {

enum Control : int {
  kPickHeight = 1027,
  // The constructor in the header names the two text boxes by number, 1048 and 1103, so they must
  // change together with these.
  kUpperText = 1048,
  kAlign = 1050,
  kSize = 1053,
  kHead = 1054,
  kContinuous = 1091,
  kLowerText = 1103,
  kMask = 6248,
};

}  // namespace

// In the order of the strings that OnInitDialog() puts in the list: entry 1, 齐线中, is
// kMiddleOfLine.
static constexpr int kAlignments[] = {TDbSymbArrow::kAtLineEnd, TDbSymbArrow::kMiddleOfLine,
                                      TDbSymbArrow::kFlushWithEnd, TDbSymbArrow::kAtArrow};

BEGIN_TEMPLATE_MESSAGE_MAP(ArrowDialog, Base, Base)
ON_CBN_SELCHANGE(kUpperText, &ThisClass::OnText)
ON_CBN_SELCHANGE(kLowerText, &ThisClass::OnText)
ON_CBN_SELCHANGE(kHead, &ThisClass::OnHead)
ON_CBN_SELCHANGE(kAlign, &ThisClass::OnAlign)
ON_BN_CLICKED(kMask, &ThisClass::OnMask)
END_MESSAGE_MAP()

template <class Base>
ArrowDialog<Base>::~ArrowDialog() {
  // An edited arrow must not set the alignment and head of new ones.
  if (isForNew_) Exchange(SettingsWay::kWrite);
}

template <class Base>
void ArrowDialog<Base>::DoDataExchange(CDataExchange* exchange) {
  Base::DoDataExchange(exchange);
  ExchangeNumberText(exchange, kSize, settings_.size, NumberKind::kPositive);
  DDX_Check(exchange, kContinuous, settings_.continuous);
  DDX_CBIndex(exchange, kAlign, settings_.alignIndex);
  DDX_CBIndex(exchange, kHead, settings_.headIndex);
}

template <class Base>
BOOL ArrowDialog<Base>::OnInitDialog() {
  // The lists are filled before the base initialises the dialog, since an index can be selected
  // only once its entry exists.
  Combo(kAlign).AddStrings({L"在线端", L"齐线中", L"齐线端", L"在箭头"});
  Combo(kHead).AddStrings({L"箭头", L"半箭头", L"点", L"十字", L"无"});
  FillTextHeightCombo(this, kSize);
  if (this->IsModeless()) {
    settings_.alignIndex = settings_.headIndex = 0;
    Exchange(SettingsWay::kRead);
  }
  Base::OnInitDialog();
  isForNew_ = this->IsModeless();
  if (g_nProductId == 2) WidenToShow(this, kUpperText);
  this->texts.Offer();
  // With no history to offer, sample texts keep the first arrow from being bare.
  if (this->IsModeless() && Combo(kUpperText).GetCount() == 0) {
    settings_.upperText = L"上";
    settings_.lowerText = L"下";
    this->UpdateData(FALSE);
  }
  this->EnableItems({kLowerText}, HasLowerText());
  // The mask takes no part in DoDataExchange(); it is set here and read back in OnMask().
  this->Button(kMask).SetCheck(settings_.mask);
  this->GetDlgItem(kUpperText)->SetFocus();
  return FALSE;
}

template <class Base>
void ArrowDialog<Base>::Exchange(SettingsWay way) {
  const SettingsExchange stored(L"Arrow", way);
  const auto index = [&](const wchar_t* key, int& value, int count) {
    stored.Value(key, value);
    // A stored number outside the list falls back to the first entry: 7 among 4 alignments becomes
    // 0.
    if (value < 0 || value >= count) value = 0;
  };
  index(L"ArrowAlign", settings_.alignIndex, std::size(kAlignments));
  index(L"ArrowStyle", settings_.headIndex, TDbSymbArrow::kNone + 1);
}

// Beside the line there is room for two texts.
template <class Base>
bool ArrowDialog<Base>::HasLowerText() const {
  const int align = kAlignments[settings_.alignIndex];
  return align != TDbSymbArrow::kAtLineEnd && align != TDbSymbArrow::kAtArrow;
}

template <class Base>
void ArrowDialog<Base>::OnAlign() {
  // HasLowerText() reads the settings, so the new alignment must be fetched first.
  this->UpdateData(TRUE);
  this->EnableItems({kLowerText}, HasLowerText());
}

template <class Base>
void ArrowDialog<Base>::OnMask() {
  settings_.mask = this->Button(kMask).GetCheck();
}

template <class Base>
void ArrowDialog<Base>::SaveToEntity(TDbSymbArrow* arrow) {
  this->SaveTextParams(arrow);
  arrow->SetText(settings_.upperText);
  arrow->SetText2(settings_.lowerText);
  // The lower text is stored even when hidden, so it is still there if the alignment later allows
  // it.
  arrow->SetShowText2(HasLowerText() && !settings_.lowerText.IsEmpty());
  arrow->SetTextAlign(kAlignments[settings_.alignIndex]);
  // Asked for once the arrow has its new texts and alignment.
  arrow->SetTextLocation(arrow->GetDefaultTextLocation());
  arrow->SetText2Location(arrow->GetDefaultText2Location());
  // An empty or tiny size leaves the arrow's own size as it is.
  if (const double size = size_.Read(settings_.size); size > 0.001) arrow->SetArrowSize(size, kPaper);
  arrow->m_nArrowStyle = settings_.headIndex;
  arrow->SetMaskFlag(settings_.mask);
}

template <class Base>
void ArrowDialog<Base>::LoadFromEntity(TDbSymbArrow* arrow) {
  this->LoadTextParams(arrow);
  settings_.upperText = arrow->GetText();
  settings_.lowerText = arrow->GetText2();
  // An alignment that is not in the table leaves the index unchanged.
  for (int i = 0; i < static_cast<int>(std::size(kAlignments)); i++)
    if (kAlignments[i] == arrow->GetTextAlign()) settings_.alignIndex = i;
  // Shown with one decimal, but an untouched field gives back the exact number: 2.25 appears as
  // 2.3 and is saved as 2.25.
  settings_.size = size_.Show(arrow->GetArrowSize(kPaper), 1);
  // The list of heads follows the numbers of the styles, so no table is needed.
  settings_.headIndex = arrow->m_nArrowStyle;
  settings_.mask = arrow->IsMask() != 0;
}

// The members are defined in this source file, so both bases must be instantiated here for the
// linker.
template class ArrowDialog<CBaseTextDlg>;
template class ArrowDialog<CBaseTextDlgNew>;

void CArrowTextDlg::DoDataExchange(CDataExchange* exchange) {
  ArrowDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kPickHeight, pickHeight_);
}

BOOL CArrowTextDlg::OnInitDialog() {
  ArrowDialog::OnInitDialog();
  TintButtons({&pickHeight_});
  return FALSE;
}
