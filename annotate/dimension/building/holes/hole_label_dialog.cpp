// Fields of dialog 6322.
#include "annotate/dimension/building/holes/hole_label_dialog.h"

#include <algorithm>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/option_bar.h"
#include "annotate/frame/text_combos.h"

// Holds the choices for hole labels and shows them in the dialog. The constructor reads the stored
// settings, DoDataExchange moves them between settings_ and the controls, and the destructor
// stores them again. OnCommand notes which texts the user touched before the message reaches its
// handler; OnChange then brings settings_ up to date and enables the fields that apply. The typed
// texts also have histories, loaded in OnInitDialog and saved when a field is left or the window
// is destroyed.
IMPLEMENT_DYNAMIC(CDrawHoleLeaderDlg, CModelessDialog)

namespace {

// Names without a number count on from the one before: kWithUnit is 6319 and kManual 6329. A name
// put in between would shift those after it away from their controls.
enum Control : int {
  kHasSuffix = 6318,
  kWithUnit,
  kSuffix,
  kHasPrefix,
  kPrefix = 6323,
  kAutomatic,
  kWithBase,
  kWithHPlus,
  kHPlus,
  kUnit,
  kManual,
  kManualText,
  kBySize,
  kSign,
  kSize,
  kArrow,
  kPrecision,
  kHasLowerText,
  kPrecisionLabel = 6344,
  kOneByOneButton = 57236,
  kRefreshButton = 57238
};

}  // namespace

// Lives outside the dialog and is not among the stored settings: a dialog opened later in the same
// session begins in the mode used last.
static CDrawHoleLeaderDlg::Mode g_nHoleLabelMode = CDrawHoleLeaderDlg::kOneByOne;
// Their lists offer what was typed before, in the order of the history files.
static constexpr std::pair<int, CString HoleLabelSettings::*> kTypedTexts[] = {
    {kPrefix, &HoleLabelSettings::StrSuperPrefix},
    {kSuffix, &HoleLabelSettings::StrSuperSuffix},
    {kManualText, &HoleLabelSettings::StrManualInput}};

BEGIN_MESSAGE_MAP(CDrawHoleLeaderDlg, HoleDialog)
ON_COMMAND_RANGE(kOneByOneButton, kRefreshButton, &CDrawHoleLeaderDlg::OnMode)
ON_BN_CLICKED(kHasPrefix, &CDrawHoleLeaderDlg::OnChange)
ON_BN_CLICKED(kHasSuffix, &CDrawHoleLeaderDlg::OnChange)
ON_BN_CLICKED(kHasLowerText, &CDrawHoleLeaderDlg::OnChange)
ON_BN_CLICKED(kAutomatic, &CDrawHoleLeaderDlg::OnChange)
ON_BN_CLICKED(kManual, &CDrawHoleLeaderDlg::OnChange)
ON_BN_CLICKED(kBySize, &CDrawHoleLeaderDlg::OnChange)
ON_CBN_SELCHANGE(kUnit, &CDrawHoleLeaderDlg::OnChange)
ON_CBN_KILLFOCUS(kPrefix, &CDrawHoleLeaderDlg::OnTextLeft)
ON_CBN_KILLFOCUS(kSuffix, &CDrawHoleLeaderDlg::OnTextLeft)
ON_CBN_KILLFOCUS(kManualText, &CDrawHoleLeaderDlg::OnTextLeft)
ON_CBN_KILLFOCUS(kSize, &CDrawHoleLeaderDlg::OnSizeLeft)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CDrawHoleLeaderDlg::OnTipText)
END_MESSAGE_MAP()

CDrawHoleLeaderDlg::CDrawHoleLeaderDlg(CWnd* parent) : HoleDialog(6322, parent) {
  Exchange(SettingsWay::kRead);
}
CDrawHoleLeaderDlg::~CDrawHoleLeaderDlg() {
  Exchange(SettingsWay::kWrite);
}

// One list serves both directions, so a value cannot be read under one name and written under
// another. The names are keys of stored settings, odd spellings included; a changed key would no
// longer find the value stored before.
void CDrawHoleLeaderDlg::Exchange(SettingsWay way) {
  const SettingsExchange stored(L"CDrawHoleLeaderDlg", way);
  stored.Value(L"ChkSuperPrefix", settings_.ChkSuperPrefix);
  stored.Value(L"ChkSuperSuffix", settings_.ChkSuperSuffix);
  stored.Value(L"ChkSubScriptText", settings_.ChkSubScriptText);
  stored.Value(L"ManualInput", settings_.ManualInput);
  stored.Value(L"EleBase", settings_.EleBase);
  stored.Value(L"IsHPuls", settings_.IsHPuls);
  stored.Value(L"IsSignFixSize", settings_.IsSignFixSize);
  stored.Value(L"IsAutoLabUnit", settings_.IsAutoLabUnit);
  stored.Value(L"StrSuperPrefix", settings_.StrSuperPrefix);
  stored.Value(L"StrSuperSuffix", settings_.StrSuperSuffix);
  stored.Value(L"StrManualInput", settings_.StrManualInput);
  stored.Value(L"StrHPuls", settings_.StrHPuls);
  stored.Value(L"StrAutoLableUnit", settings_.StrAutoLableUnit);
  stored.Value(L"StrSignOper", settings_.StrSignOper);
  stored.Value(L"StrSignFixSize", settings_.StrSignFixSize);
  stored.Value(L"StrArrorStyle", settings_.StrArrorStyle);
  stored.Value(L"StrElePrecision", settings_.StrElePrecision);
}

CDrawHoleLeaderDlg::Mode CDrawHoleLeaderDlg::GetMode() {
  return g_nHoleLabelMode;
}

const HoleLabelSettings& CDrawHoleLeaderDlg::Settings() {
  // UpdateData needs a window. Without one, settings_ already holds the last known values.
  if (GetSafeHwnd()) UpdateData(TRUE);
  return settings_;
}

// For the caller, once it has dealt with the new texts; OnCommand sets these marks again at the
// next change.
void CDrawHoleLeaderDlg::ForgetNewTexts() {
  settings_.prefixIsNew = settings_.suffixIsNew = settings_.lowerIsNew = false;
}

bool CDrawHoleLeaderDlg::LayerFollowsHole() const {
  return SettingsSection(L"HoleDim", FindSysFile(L"HoleLabel.ini")).Number(L"IsLayerFollowHole") != 0;
}

void CDrawHoleLeaderDlg::DoDataExchange(CDataExchange* exchange) {
  HoleDialog::DoDataExchange(exchange);
  HoleLabelSettings& s = settings_;
  for (const auto& [id, value] : {std::pair{kHasPrefix, &s.ChkSuperPrefix},
                                  {kHasSuffix, &s.ChkSuperSuffix},
                                  {kHasLowerText, &s.ChkSubScriptText},
                                  {kWithBase, &s.EleBase},
                                  {kWithHPlus, &s.IsHPuls},
                                  {kWithUnit, &s.IsAutoLabUnit},
                                  {kBySize, &s.IsSignFixSize}})
    DDX_Check(exchange, id, *value);
  // Gives the position within the group of radio buttons: 0 stands for kAutomatic, the first one.
  // EnableFields therefore uses ManualInput as a yes or no.
  DDX_Radio(exchange, kAutomatic, s.ManualInput);
  for (const auto& [id, text] : {std::pair{kPrefix, &s.StrSuperPrefix},
                                 {kSuffix, &s.StrSuperSuffix},
                                 {kManualText, &s.StrManualInput},
                                 {kHPlus, &s.StrHPuls},
                                 {kUnit, &s.StrAutoLableUnit},
                                 {kSign, &s.StrSignOper},
                                 {kArrow, &s.StrArrorStyle},
                                 {kPrecision, &s.StrElePrecision}})
    DDX_CBString(exchange, id, *text);
  ExchangeNumberText(exchange, kSize, s.StrSignFixSize, NumberKind::kCount);
}

BOOL CDrawHoleLeaderDlg::OnInitDialog() {
  Combo(kHPlus).AddStrings({L"h+", L"H+"});
  Combo(kUnit).AddStrings({L"M", L"mm"});
  FillSizes(kSign, kSize);
  Combo(kArrow).AddStrings({L"无", L"点"});
  Combo(kPrecision).AddStrings({L"0.00", L"0.000"});
  // Walks along with kTypedTexts, here and in OnTextLeft. histories_ needs an entry for each row
  // in the same order, or a field would get the texts of another.
  TextHistory* history = histories_;
  for (const auto& [id, text] : kTypedTexts) {
    const auto& typed = history++->Load();
    Combo(id).AddStrings(typed);
    // Without a history the stored text is the only one to offer.
    if (typed.empty() && !(settings_.*text).IsEmpty()) Combo(id).AddString(settings_.*text);
  }
  // Comes after the lists are filled, because it carries the settings into the controls, and a
  // combo box can select only an entry that it already has.
  HoleDialog::OnInitDialog();
  static constexpr int buttons[] = {kOneByOneButton, kOneByOneButton + 1, 0, kRefreshButton};
  MakeOptionBar(modes_, this, 138, buttons);
  modes_.ShowWindow(SW_SHOW);
  // The buttons are numbered like the modes: mode 1 belongs to button 57237. Just the one for the
  // current mode is pressed.
  for (int i = 0; i <= kRefresh; i++) modes_.CheckButton(kOneByOneButton + i, i == g_nHoleLabelMode);
  AddTip(6341,
         L"标高值的计算基准面，矩形和圆形洞直接读取洞口的标高基准参数，分洞底、中心和洞顶三种情况。"
         L"异形洞的标高基准只能是洞底。");
  for (const int id : {6342, 6343})
    AddTip(id, L"当方洞宽度和高度任一边或圆洞直径大于或大于等于此处设置时，才对该洞口进行标注。");
  EnableFields();
  return TRUE;
}

void CDrawHoleLeaderDlg::EnableFields() {
  const HoleLabelSettings& s = settings_;
  EnableItems({kPrefix}, s.ChkSuperPrefix);
  EnableItems({kSuffix}, s.ChkSuperSuffix);
  EnableItems({kAutomatic, kManual}, s.ChkSubScriptText);
  // Needs both: the lower text switched on and the manual way chosen. With the lower text off, the
  // field stays grey even though ManualInput keeps its value.
  EnableItems({kManualText}, s.ChkSubScriptText && s.ManualInput);
  EnableItems({kWithBase, kWithHPlus, kHPlus, kWithUnit, kUnit, 6337, 6338, 6339, 6340, 6341},
              s.ShowsElevation());
  // The number of decimals matters for metres only; with mm chosen, both controls are grey.
  EnableItems({kPrecisionLabel, kPrecision}, s.ShowsElevation() && s.StrAutoLableUnit == L"M");
  // The choice by size applies to batches only. Sign and size also need its check box, so in the
  // other modes they are grey even when it is ticked.
  const bool inBatches = g_nHoleLabelMode == kBatch;
  EnableItems({kBySize, 6342, 6343}, inBatches);
  EnableItems({kSign, kSize}, inBatches && s.IsSignFixSize);
}

BOOL CDrawHoleLeaderDlg::OnCommand(WPARAM wParam, LPARAM lParam) {
  const int event = HIWORD(wParam), control = LOWORD(wParam);
  // True for a click, a selection or typing in one of the listed controls. Other events, such as
  // losing the focus, do not make a text new.
  const auto changes = [&](std::initializer_list<int> controls) {
    return (event == BN_CLICKED || event == CBN_SELCHANGE || event == CBN_EDITCHANGE) &&
           std::find(controls.begin(), controls.end(), control) != controls.end();
  };
  // The check box counts as well as the text, since switching the prefix on or off also changes
  // the label.
  if (changes({kHasPrefix, kPrefix})) settings_.prefixIsNew = true;
  if (changes({kHasSuffix, kSuffix})) settings_.suffixIsNew = true;
  if (changes({kHasLowerText, kAutomatic, kManual, kManualText, kWithBase, kWithHPlus, kHPlus, kWithUnit,
               kUnit, kPrecision}))
    settings_.lowerIsNew = true;
  // Called last, because it runs the handlers of the message map, and the marks must be set by
  // then.
  return HoleDialog::OnCommand(wParam, lParam);
}

void CDrawHoleLeaderDlg::OnChange() {
  // Must come first: EnableFields decides from settings_, not from the controls.
  UpdateData(TRUE);
  EnableFields();
}

void CDrawHoleLeaderDlg::OnMode(UINT button) {
  // Button 57236 gives mode 0 and 57238 gives mode 2, so the order of the modes must match that of
  // the buttons.
  const Mode mode = static_cast<Mode>(button - kOneByOneButton);
  // Pressing the button of the current mode again does not restart anything.
  if (mode == g_nHoleLabelMode) return;
  g_nHoleLabelMode = mode;
  OnChange();
  Restart();
}

void CDrawHoleLeaderDlg::OnTextLeft() {
  // Brings the typed text into settings_, from where the loop saves it. All three histories are
  // saved, whichever field was left.
  UpdateData(TRUE);
  TextHistory* history = histories_;
  for (const auto& [id, text] : kTypedTexts) {
    RememberText(Combo(id), 10);
    history++->Save(settings_.*text);
  }
}

void CDrawHoleLeaderDlg::OnSizeLeft() {
  TypedNumber(*this, kSize, settings_.StrSignFixSize, NumberKind::kCount).Left();
}

BOOL CDrawHoleLeaderDlg::DestroyWindow() {
  // The window can close while a text field still has the focus. This keeps what was typed last,
  // and has to happen while the controls exist; the destructor would be too late to read them.
  if (GetSafeHwnd()) OnTextLeft();
  return HoleDialog::DestroyWindow();
}
