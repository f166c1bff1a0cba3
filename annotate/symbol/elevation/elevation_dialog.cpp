// Fields of dialog 1043.
#include "annotate/symbol/elevation/elevation_dialog.h"

#include <algorithm>
#include <cmath>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/text_combos.h"
#include "annotate/frame/textdlg/text_field.h"
#include "annotate/symbol/elevation/elevation_reference.h"
#include "annotate/symbol/elevation/floor_table_dialog.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/base/rounded_text.h"
#include "platform/windows/controls/toolbars.h"
#include "platform/windows/painting/images.h"
#include "platform/windows/painting/system_look.h"

using enum ElevationSymbol;

namespace {

// OnLine is mapped to the range from kBaseLineButton to kLeaderButton, so these two ids must stay
// neighbours, with nothing else between them. The id of the height box, kHeight, stands in the
// class, because the initialiser of typedHeight_ needs it.
enum Control : int {
  kStyle = 1051,
  kPosition = 1053,
  kGrid = 1059,
  kFilledTriangleButton = 1079,
  kBaseLineButton = 1080,
  kLeaderButton = 1081,
  kAutoAlign = 1083,
  kPrecision = 1084,
  kPlainButton = 1085,
  kManualInput = 1086,
  kHollowTriangleButton = 1087,
  kDotButton = 1105,
  kFloorBrackets = 1106,
  kPickHeight = 1107,
  kNoteBrackets = 1108,
  kAtLineEnd = 1109,
  kTabs = 1110,
  kAutoConvert = 1111,
  kOffset = 1118,
  kOneAboveOther = 1120,
  kSideBySide = 1121,
  kAbsoluteLabel = 1124,
  kRelative = 1125,
  kArrangement = 1126,
  kAbsolute = 1127,
  kOffsetLabel = 1128,
  kRelativeLabel = 1129,
  kCentred = 1130,
  kEquals = 1131,
  kPlus = 1132,
  kFloorTable = 1138,
  kPositionLabel = 1257,
  kCrossButton = 1398,
};

}  // namespace

struct SymbolButton {
  int id;
  ElevationSymbol symbol;
};
// Pairs buttons with symbols in both directions: OnSymbol looks up the clicked id, ShowControls
// lights the button of the current symbol. An id that is mapped to OnSymbol needs a row here,
// because the search result is used there without a test.
static constexpr SymbolButton kSymbolButtons[] = {{kPlainButton, kPlain},
                                                  {kFilledTriangleButton, kFilledTriangle},
                                                  {kDotButton, kDot},
                                                  {kHollowTriangleButton, kHollowTriangle},
                                                  {kCrossButton, kCross}};

static constexpr COLORREF kWhite = 0xFFFFFF;

BEGIN_MESSAGE_MAP(CElevDlg, CModelessDialog)
ON_COMMAND_RANGE(kFilledTriangleButton, kFilledTriangleButton, &CElevDlg::OnSymbol)
ON_COMMAND_RANGE(kDotButton, kDotButton, &CElevDlg::OnSymbol)
ON_COMMAND_RANGE(kPlainButton, kPlainButton, &CElevDlg::OnSymbol)
ON_COMMAND_RANGE(kHollowTriangleButton, kHollowTriangleButton, &CElevDlg::OnSymbol)
ON_COMMAND_RANGE(kCrossButton, kCrossButton, &CElevDlg::OnSymbol)
ON_COMMAND_RANGE(kBaseLineButton, kLeaderButton, &CElevDlg::OnLine)
ON_BN_CLICKED(kAutoAlign, &CElevDlg::OnAutoAlign)
ON_BN_CLICKED(kManualInput, &CElevDlg::OnManualInput)
ON_BN_CLICKED(kFloorBrackets, &CElevDlg::OnLook)
ON_BN_CLICKED(kNoteBrackets, &CElevDlg::OnLook)
ON_BN_CLICKED(kAtLineEnd, &CElevDlg::OnLook)
ON_BN_CLICKED(kCentred, &CElevDlg::OnLook)
ON_BN_CLICKED(kOneAboveOther, &CElevDlg::OnLook)
ON_BN_CLICKED(kSideBySide, &CElevDlg::OnLook)
ON_CBN_SELCHANGE(kPosition, &CElevDlg::OnLook)
ON_CBN_SELCHANGE(kStyle, &CElevDlg::OnLook)
ON_CBN_SELCHANGE(kPrecision, &CElevDlg::OnLook)
ON_CBN_SELCHANGE(kHeight, &CElevDlg::OnHeightChosen)
ON_CBN_EDITCHANGE(kHeight, &CElevDlg::OnHeightTyped)
ON_CBN_KILLFOCUS(kHeight, &CElevDlg::OnHeightLeft)
ON_BN_CLICKED(kPickHeight, &CElevDlg::OnPickHeight)
ON_BN_CLICKED(kFloorTable, &CElevDlg::OnFloorTable)
ON_BN_CLICKED(kAutoConvert, &CElevDlg::OnFollowing)
ON_EN_CHANGE(kAbsolute, &CElevDlg::OnAbsolute)
ON_EN_CHANGE(kOffset, &CElevDlg::OnOffset)
ON_EN_CHANGE(kRelative, &CElevDlg::OnRelative)
ON_EN_KILLFOCUS(kAbsolute, &CElevDlg::OnSiteHeightLeft)
ON_EN_KILLFOCUS(kRelative, &CElevDlg::OnSiteHeightLeft)
ON_NOTIFY(TCN_SELCHANGE, kTabs, &CElevDlg::OnTab)
ON_WM_ACTIVATE()
ON_WM_CLOSE()
END_MESSAGE_MAP()

CElevDlg::CElevDlg(TDbSymbElevation* mark)
    : CModelessDialog(1043, MainFrame()), stage_(Stage::kEditing), mark_(mark) {
  // The dialog works on the shared g_elevation, not on a copy, so the look of the edited mark
  // stays there as the starting point for the next dialog.
  TakeLook(g_elevation, *mark);
  g_elevation.autoAlign = 0;
  g_elevation.textHeight = mark->GetTextHeight();
  // The style is opened just to learn whether it still exists. If not, the user is told and the
  // name is emptied, so FillCombos selects a style without a name to look for.
  if (const ObjectGuard<AcDbTextStyleTableRecord> style(mark->GetTextStyleId(), AcDb::kForRead); style)
    g_elevation.textStyle = VekExport::GetSymbolName(mark->GetTextStyleId());
  else
    AfxMessageBox(L"文字风格已删除！"), g_elevation.textStyle.Empty();
}

// mark_ stays null until SetElevation tells which mark is being placed, so what runs before that
// has to test it.
CElevDlg::CElevDlg(CWnd* parent) : CModelessDialog(1043, parent), stage_(Stage::kPlace) {
  const auto floors = SplitFloors(g_elevation.floors);
  // Several rows, or a note in the first one, cannot come from measuring, which fills a single
  // cell. They were typed, so manual input goes on and SetElevationValue leaves them alone.
  if (floors.size() > 1 || !floors[0].note.IsEmpty()) g_elevation.manualInput = 1;
  // A height within 0.001 of zero counts as not set: 0.0004 becomes 3.5, while 0.5 stays.
  if (std::fabs(g_elevation.textHeight) < 0.001) g_elevation.textHeight = 3.5;
  // The offset stays as it was typed until the marks tell another one, or the drawing is another.
  const auto zero = AbsoluteZero();
  const std::pair told(acdbHostApplicationServices()->workingDatabase()->Number(),
                       zero ? WithoutLastZeros(RoundedText(*zero, 3)) : CString());
  const int threeDecimals = g_elevation.precision[1];
  // Say toldZero is drawing 1 with "12.5". Drawing 1 with "12.5" again changes nothing, so a typed
  // offset survives; drawing 1 with "13" goes to CountFrom; drawing 2 enters its own zero as if it
  // were typed into the offset field.
  if (zero && told.first != g_elevation.toldZero.first)
    g_elevation.site.Type(&SiteHeight::offset, told.second, threeDecimals);
  else if (zero && told != g_elevation.toldZero)
    g_elevation.site.CountFrom(*zero, threeDecimals);
  // Kept even when no zero was found. The text is empty then, so a zero that turns up later in the
  // same drawing differs from it and is counted from.
  g_elevation.toldZero = told;
}

// Moves values between the controls and g_elevation both ways. Handlers call UpdateData(TRUE)
// before they change a setting, or else a later UpdateData(FALSE) would overwrite what the user
// has just entered.
void CElevDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kPickHeight, pickHeight_);
  // Names are exchanged in this direction alone; FillCombos and ShowPositions select them in the
  // lists.
  if (exchange->m_bSaveAndValidate) {
    ExchangeChosenName(exchange, kStyle, g_elevation.textStyle);
    // ShowPositions fills this list just for symbols that have positions. For others its content
    // may be left from an earlier symbol and must not replace the stored name.
    if (g_elevation.HasPosition()) ExchangeChosenName(exchange, kPosition, g_elevation.position);
  }
  // The list index is the flag itself: 0 is "0.00", 1 is "0.000", in the order in which FillCombos
  // adds them.
  DDX_CBIndex(exchange, kPrecision, g_elevation.ThreeDecimals());
  DDX_Check(exchange, kFloorBrackets, g_elevation.floorBrackets);
  DDX_Check(exchange, kNoteBrackets, g_elevation.noteBrackets);
  DDX_Check(exchange, kAtLineEnd, g_elevation.atLineEnd);
  DDX_Check(exchange, kCentred, g_elevation.centred);
  DDX_Check(exchange, kAutoConvert, g_elevation.site.isFollowing);
  // The index within the radio group is the arrangement: 0 puts one text above the other, 1 puts
  // them side by side.
  DDX_Radio(exchange, kOneAboveOther, g_elevation.arrangement);
  DDX_Text(exchange, kOffset, g_elevation.site.offset);
  DDX_Text(exchange, kAbsolute, g_elevation.site.absolute);
  DDX_Text(exchange, kRelative, g_elevation.site.relative);
}

void CElevDlg::FillCombos() {
  auto& styles = Combo(kStyle);
  FillTextStyles(styles);
  SetComboDropWidth(this, styles);
  SelectTextStyle(styles, g_elevation.textStyle, kTextNote);
  FillTextHeights(GetDlgItem(kHeight));
  // typedHeight_ holds a reference to heightText_, so the text in the box and the one kept here
  // have to start out equal.
  SetDlgItemText(kHeight, heightText_ = height_.Show(g_elevation.textHeight, 1));
  Combo(kPrecision).AddStrings({L"0.00", L"0.000"});
}

// Column 0 holds the height and column 1 the floor or note; TypedFloors and ShowFloors rely on
// this order. The grid has to exist before texts are loaded into it.
void CElevDlg::MakeGrid() {
  grid_.TakePlaceOf(*GetDlgItem(kGrid));
  grid_.SetColFixPos(true);
  grid_.SetColFixLength(true);
  grid_.AppendCol(L"楼层标高", 80);
  grid_.AppendCol(L"楼层号/标高说明", 100);
  grid_.FitLastCol();
}

BOOL CElevDlg::OnInitDialog() {
  // Lists are filled before the base class initialises the dialog, because its data exchange
  // selects the precision by index and needs the strings to be there.
  FillCombos();
  auto& tabs = static_cast<CTabCtrl&>(*GetDlgItem(kTabs));
  for (const wchar_t* const tab : {L"建筑", L"总图"}) tabs.InsertItem(tabs.GetItemCount(), tab);
  tabs.SetCurSel(g_elevation.sitePlan);
  // Selecting a tab from code sends no TCN_SELCHANGE, so OnTab does not run and the settings must
  // be fitted to the mode here.
  FollowMode();
  CModelessDialog::OnInitDialog();
  TintButtons({&pickHeight_});
  MakeGrid();
  // With the first tab gone the site tab has index 0, although sitePlan is 1 for it. OnTab
  // therefore returns at once when sitePlanOnly_ is set. The flag does not set sitePlan itself.
  if (sitePlanOnly_) {
    SetWindowText(L"总图标高");
    tabs.DeleteItem(0);
    tabs.SetCurSel(0);
  }
  struct Icon {
    int button;
    UINT icon;
    const wchar_t* tip;
  };
  for (const auto& [button, icon, tip] : {Icon{kPlainButton, 1071, L"普通标高"},
                                          {kFilledTriangleButton, 1054, L"三角形室外地坪标高"},
                                          {kDotButton, 1069, L"圆点室外地坪标高"},
                                          {kHollowTriangleButton, 1092, L"三角形空心室内标高"},
                                          {kCrossButton, 1399, L"十字标高"},
                                          {kBaseLineButton, 1055, L"带基线"},
                                          {kLeaderButton, 1056, L"带引线"},
                                          {kAutoAlign, 1058, L"自动对齐"}}) {
    Button(button).SetIcon(LoadIcon(AfxFindResourceHandle(icon, RT_ICON), icon));
    AddTip(button, tip);
  }
  AddTip(kFloorTable, L"多层楼层标高编辑");
  // Both lengths start from the default of fresh settings at each opening, so lengths from an
  // earlier mark are not carried over.
  g_elevation.leaderLength = g_elevation.baseLength = ElevationSettings().leaderLength;
  // While marks are placed there is nothing to confirm, so OK and Cancel are hidden and the window
  // loses their strip: with buttons 25 pixels high it gets 30 pixels shorter.
  if (IsPlacing()) {
    ShowFloors(SplitFloors(g_elevation.floors));
    CRect button, window;
    GetDlgItem(IDOK)->GetWindowRect(button);
    ShowItems({IDOK, IDCANCEL}, false);
    GetWindowRect(window);
    window.bottom -= button.Height() + 5;
    MoveWindow(window);
  } else {
    LoadTextFromElevation();
  }
  ShowControls();
  // The first cell is already being edited, and FALSE keeps the framework from moving the focus to
  // the first control.
  if (!IsPlacing() && !g_elevation.sitePlan) {
    grid_.BeginEdit(0, 0);
    return FALSE;
  }
  return TRUE;
}

// Takes the texts of the edited mark into the grid and, on sites, into the three linked fields. It
// runs at the start and again when the tab changes, since the other mode may round differently.
void CElevDlg::LoadTextFromElevation() {
  auto floors = SplitFloors(mark_->GetText());
  // exact_ keeps the text as the mark has it, shown_ is what the cell displays. A text that is no
  // decimal number is shown unchanged. ApplyTextToElevation compares the cell with shown_ to find
  // out whether the user touched it.
  exact_ = floors[0].value;
  shown_ = IsDecimalNumber(exact_) ? g_elevation.Format(_wtof(exact_)) : exact_;
  floors[0].value = shown_;
  ShowFloors(floors);
  if (!g_elevation.sitePlan) return;
  // A plain symbol with its texts one above the other keeps the relative height as low text; in
  // other looks it is the note of the first floor. ApplyTextToElevation writes by the same rule,
  // so both must change together.
  const bool isBelow = g_elevation.symbol == kPlain && g_elevation.arrangement == 0;
  SiteHeight& site = g_elevation.site;
  // Its house may have another ±0.000 than the one that new marks count from.
  if (const auto zero = AbsoluteZeroOf(*mark_)) site.CountFrom(*zero, g_elevation.ThreeDecimals());
  // Set after CountFrom, so that the texts of the mark itself win over whatever the new zero led
  // to.
  site.absolute = shown_;
  site.exact = exact_;
  site.relative = isBelow ? mark_->GetLowText() : floors[0].note;
  UpdateData(FALSE);
}

// Returns at least one floor, empty if the grid has no rows, because ApplyTextToElevation uses the
// first one without asking.
std::vector<FloorText> CElevDlg::TypedFloors() const {
  std::vector<FloorText> floors;
  for (int row = 0; row < grid_.GetRowNum(); row++)
    floors.push_back({grid_.GetText(row, 0), grid_.GetText(row, 1)});
  if (floors.empty()) floors.emplace_back();
  return floors;
}

void CElevDlg::ShowFloors(const std::vector<FloorText>& floors) {
  grid_.SetRowNum(static_cast<int>(floors.size()));
  for (int row = 0; row < grid_.GetRowNum(); row++) {
    grid_.SetText(row, 0, floors[row].value);
    grid_.SetText(row, 1, floors[row].note);
  }
  grid_.RecalcLayout(true);
}

// Called after the mode or a line button changes, before ShowControls, which displays the result.
void CElevDlg::FollowMode() {
  ElevationSettings& now = g_elevation;
  if (now.sitePlan) {
    now.autoAlign = now.baseLine = now.leader = 0;
    // Texts one above the other go with atLineEnd on sites. ShowControls disables the box in the
    // same case, so the user cannot undo it.
    if (now.arrangement == 0) now.atLineEnd = 1;
    return;
  }
  // Off sites just the plain symbol and the filled triangle exist. Another symbol, such as the
  // dot, becomes plain with its texts side by side; the comma makes both assignments depend on the
  // test.
  if (now.symbol != kFilledTriangle) now.symbol = kPlain, now.arrangement = 1;
}

// Derives visibility, enabling and pressed buttons from the settings and the stage, not from the
// controls. Call it after a change to either; a click that changed no setting is undone on the
// button this way.
void CElevDlg::ShowControls() {
  const ElevationSettings& now = g_elevation;
  // While a mark is dragged without manual input the first cell follows the pointer, so typing is
  // locked. Editing, turning the mark or manual input unlocks it.
  const bool canType = !IsPlacing() || stage_ == Stage::kDirection || now.manualInput;
  const bool site = now.sitePlan != 0, centring = !site && now.symbol == kFilledTriangle;
  ShowItems({kGrid, kFloorBrackets, kNoteBrackets, kFloorTable, kBaseLineButton, kLeaderButton}, !site);
  ShowItems({kManualInput, kAutoAlign}, !site && IsPlacing());
  ShowItems({kAbsoluteLabel, kRelativeLabel, kAbsolute, kRelative, kAutoConvert, kArrangement, kOneAboveOther,
             kSideBySide, kHollowTriangleButton, kCrossButton},
            site);
  ShowItems({kEquals, kPlus, kOffset, kOffsetLabel}, site && now.site.isFollowing);
  ShowItems({kPositionLabel, kPosition}, now.HasPosition());
  ShowItems({kCentred}, centring);
  // Shares its place in the logic with two others: it gives way when centring or a position can be
  // chosen.
  ShowItems({kAtLineEnd}, !centring && !now.HasPosition());

  EnableItems({kDotButton}, site);
  EnableItems({kAtLineEnd}, !site || now.arrangement == 1);
  EnableItems({kOneAboveOther, kSideBySide}, !now.HasPosition());
  EnableItems({kFloorBrackets, kFloorTable}, canType);
  EnableItems({kNoteBrackets}, canType && !now.floorBrackets);
  grid_.SetReadOnly(!canType);
  for (const int column : {0, 1}) grid_.SetColColor(column, canType ? kWhite : GetSysColor(COLOR_BTNFACE));

  // With a base line or leader the symbol is plain too, but then the line buttons are pressed
  // instead of the plain one.
  for (const auto& [button, symbol] : kSymbolButtons)
    Button(button).SetCheck(now.symbol == symbol && !now.baseLine && !now.leader);
  Button(kBaseLineButton).SetCheck(now.baseLine);
  Button(kLeaderButton).SetCheck(now.leader);
  Button(kAutoAlign).SetCheck(now.autoAlign);
  Button(kManualInput).SetCheck(now.manualInput);
  if (now.HasPosition()) ShowPositions();
}

// Symbols offer the first one, two or three entries of the same list, so an index means the same
// position for each symbol.
void CElevDlg::ShowPositions() {
  auto& positions = Combo(kPosition);
  positions.ResetContent();
  const int count = g_elevation.symbol == kHollowTriangle ? 1 : g_elevation.symbol == kDot ? 2 : 3;
  constexpr const wchar_t* kPositions[] = {L"上部", L"右侧", L"右上"};
  for (int i = 0; i < count; i++) positions.AddString(kPositions[i]);
  // A position that the symbol does not offer falls back to the first. With the third one stored
  // and a dot chosen, two entries are listed, the search gives -1, and max turns it into 0. The
  // new name is stored as well.
  const int chosen = std::max(positions.FindStringExact(-1, g_elevation.position), 0);
  positions.SetCurSel(chosen);
  g_elevation.position = kPositions[chosen];
  positions.EnableWindow(count > 1);
}

// An edited mark is open for reading until OK, so changes are shown at once just on a mark that is
// being placed.
void CElevDlg::ShowOnMark() {
  if (IsPlacing() && mark_) ApplyStyleToElevation();
}

void CElevDlg::OnTab(NMHDR*, LRESULT*) {
  auto& tabs = static_cast<CTabCtrl&>(*GetDlgItem(kTabs));
  if (sitePlanOnly_ || tabs.GetCurSel() == g_elevation.sitePlan) return;
  // The symbol must stay what it is while its lines are drawn, so the tab jumps back to the
  // current mode.
  if (stage_ == Stage::kLines) return (void)tabs.SetCurSel(g_elevation.sitePlan);
  grid_.EndEdit();
  // Read while the old mode still holds: DoDataExchange asks the settings for position and
  // precision, which have to be those of the tab that is left.
  UpdateData(TRUE);
  g_elevation.sitePlan = tabs.GetCurSel();
  // Each switch resets the precision: three decimals for buildings, two for sites, whatever was
  // chosen before.
  g_elevation.ThreeDecimals() = !g_elevation.sitePlan;
  FollowMode();
  // The texts are read from the mark again, so anything typed on the other tab and not yet
  // confirmed is dropped.
  if (!IsPlacing()) LoadTextFromElevation();
  UpdateData(FALSE);
  ShowControls();
  ShowOnMark();
}

// A click on the current symbol switches back to plain: dot, then dot again, gives plain. While
// lines are drawn the settings stay, and ShowControls restores the pressed state. The focus
// returns to the drawing so that the running command gets the keys.
void CElevDlg::OnSymbol(UINT id) {
  const auto* const button = std::find_if(std::begin(kSymbolButtons), std::end(kSymbolButtons),
                                          [&](const SymbolButton& each) { return UINT(each.id) == id; });
  if (stage_ != Stage::kLines) {
    UpdateData(TRUE);
    g_elevation.symbol = g_elevation.symbol == button->symbol ? kPlain : button->symbol;
    g_elevation.baseLine = g_elevation.leader = 0;
  }
  ShowControls();
  ShowOnMark();
  if (IsPlacing()) DrawingView()->SetFocus();
}

void CElevDlg::OnLine(UINT id) {
  if (stage_ != Stage::kLines) {
    UpdateData(TRUE);
    // Base line and leader toggle independently, so both can be on. They belong to the plain
    // symbol, and FollowMode then puts the texts side by side.
    int& line = id == UINT(kBaseLineButton) ? g_elevation.baseLine : g_elevation.leader;
    line = !line;
    g_elevation.symbol = kPlain;
    FollowMode();
  }
  ShowControls();
  ShowOnMark();
  if (IsPlacing()) DrawingView()->SetFocus();
}

void CElevDlg::OnAutoAlign() {
  // Nothing is redrawn here: TElevEdJig::IsAligned reads the setting at the next move of the
  // pointer.
  g_elevation.autoAlign = !g_elevation.autoAlign;
  DrawingView()->SetFocus();
}

void CElevDlg::OnLook() {
  UpdateData(TRUE);
  // The rule from FollowMode is applied again, because the arrangement may just have changed;
  // writing the values back then ticks the box.
  if (g_elevation.sitePlan && g_elevation.arrangement == 0) g_elevation.atLineEnd = 1;
  UpdateData(FALSE);
  ShowControls();
  ShowOnMark();
}

void CElevDlg::OnManualInput() {
  if (stage_ != Stage::kLines) {
    g_elevation.manualInput = !g_elevation.manualInput;
    // Switching off clears the grid to a single empty row. Notes and further floors go, and the
    // next pointer move fills the first cell with the measured height.
    if (!g_elevation.manualInput) grid_.EndEdit(true), ShowFloors({{}});
  }
  ShowControls();
}

void CElevDlg::SetStage(Stage stage) {
  stage_ = stage;
  ShowControls();
}

void CElevDlg::OnHeightChosen() {
  auto& heights = Combo(kHeight);
  // The text is taken from the list, because at this notification the edit part of the box still
  // holds the old one. Without a selection the height stays.
  if (heights.GetLBText(heights.GetCurSel(), heightText_) >= 0) TakeHeight();
}

void CElevDlg::OnHeightTyped() {
  if (typedHeight_.Typed()) TakeHeight();
}

void CElevDlg::OnHeightLeft() {
  typedHeight_.Left();
}

// Both callers leave the new text in heightText_ first. Read is the counterpart of the Show with
// which FillCombos wrote the box.
void CElevDlg::TakeHeight() {
  g_elevation.textHeight = height_.Read(heightText_);
  ShowOnMark();
}

// Beside a prompt its command does it.
void CElevDlg::OnPickHeight() {
  if (IsCommandWaiting()) return (void)VekExport::PostCommand(L"` ");
  PickTextHeight();
}

void CElevDlg::PickTextHeight() {
  // Anything but a normal answer, such as cancelling, leaves the height and the box as they were.
  if (PickPaperLength(*this, L"\n字高", heightText_) != RTNORM) return;
  g_elevation.textHeight = _wtof(heightText_);
  SetDlgItemText(kHeight, heightText_);
}

void CElevDlg::OnFloorTable() {
  // If the grid refuses to close the cell being edited, the table is not opened, since it would
  // start from unfinished text.
  if (!grid_.EndEdit()) return;
  CEditMutiElevDlg table(this);
  table.SetPrecision(g_elevation.ThreeDecimals());
  table.SetFloors(TypedFloors());
  const ModuleResources resources;
  if (table.DoModal() != IDOK) return;
  ShowFloors(table.GetFloors());
  // Without this SetElevationValue would overwrite the first floor of the table at the next
  // pointer move.
  if (IsPlacing()) g_elevation.manualInput = 1;
  ShowControls();
}

void CElevDlg::OnAbsolute() {
  OnSiteHeight(kAbsolute, &SiteHeight::absolute);
}
void CElevDlg::OnRelative() {
  OnSiteHeight(kRelative, &SiteHeight::relative);
}
void CElevDlg::OnOffset() {
  OnSiteHeight(kOffset, &SiteHeight::offset);
}

// Fields that follow tell of their new texts, too: those are no news.
void CElevDlg::OnSiteHeight(int id, CString SiteHeight::*field) {
  if (!g_elevation.sitePlan) return;
  CString typed;
  GetDlgItemText(id, typed);
  // A text that Type refuses is replaced in the field by the last accepted one. An accepted text
  // may change the other two, so all three are compared with the settings afterwards.
  if (!g_elevation.site.Type(field, typed, g_elevation.ThreeDecimals()))
    return PutBack(*this, id, g_elevation.site.*field);
  ShowSiteHeight();
}

void CElevDlg::ShowSiteHeight() {
  const SiteHeight& site = g_elevation.site;
  for (const auto& [id, text] :
       {std::pair(kAbsolute, site.absolute), {kRelative, site.relative}, {kOffset, site.offset}}) {
    CString shown;
    GetDlgItemText(id, shown);
    // Setting a field sends EN_CHANGE, which leads back through OnSiteHeight. Skipping equal texts
    // ends that circle and leaves the caret alone in the field where the user types.
    if (shown == text) continue;
    SetDlgItemText(id, text);
    SetFieldCaret(GetDlgItem(id), text.GetLength());
  }
}

void CElevDlg::CountFrom(const TDbSymbElevation& mark) {
  const auto zero = AbsoluteZeroOf(mark);
  if (!g_elevation.sitePlan || !zero) return;
  g_elevation.site.CountFrom(*zero, g_elevation.ThreeDecimals());
  ShowSiteHeight();
}

// Empty fields are filled when the focus leaves, not during typing, so that the user can clear one
// and start over.
void CElevDlg::OnSiteHeightLeft() {
  if (!g_elevation.sitePlan) return;
  g_elevation.site.FillEmptyOnes(g_elevation.ThreeDecimals());
  ShowSiteHeight();
}

void CElevDlg::OnFollowing() {
  // The new state of the box must be in the settings first: ShowControls shows or hides the offset
  // by it, and AddUp then works with it.
  UpdateData(TRUE);
  ShowControls();
  g_elevation.site.AddUp(g_elevation.ThreeDecimals());
  ShowSiteHeight();
}

void CElevDlg::ApplyStyleToElevation() {
  if (!mark_) return;
  GiveLook(g_elevation, *mark_);
  // OnOK sets the line length of an edited mark itself; the lengths from the settings are for new
  // marks.
  if (!IsPlacing()) return;
  mark_->SetBaseLen(g_elevation.baseLength, kPaper);
  mark_->SetLeaderLen(g_elevation.leaderLength, kPaper);
  ResetTextLine(*mark_);
}

void CElevDlg::SetElevationValue(double value) {
  // On sites the heights come from the linked fields, and with manual input from the user, so the
  // measured one is dropped.
  if (g_elevation.sitePlan || g_elevation.manualInput) return;
  exact_ = MeasuredText(value);
  shown_ = g_elevation.Format(value);
  grid_.SetText(0, 0, shown_);
}

void CElevDlg::ApplyTextToElevation() {
  // The jig and OnActivate call this as well, possibly when the window is closed or the mark was
  // let go by OnClose.
  if (!IsOpen() || !mark_) return;
  grid_.EndEdit();
  UpdateData(TRUE);
  if (g_elevation.sitePlan) {
    const bool isBelow = g_elevation.symbol == kPlain && g_elevation.arrangement == 0;
    const CString& second = g_elevation.site.relative;
    // With "12.3456" and "3.2" the mark gets "12.3456&3.2"; if the second stands below, it gets
    // "12.3456" and the low text "3.2".
    mark_->SetText(g_elevation.site.exact + (second.IsEmpty() || isBelow ? CString() : L"&" + second));
    mark_->SetLowText(isBelow ? second : CString());
    return;
  }
  std::vector<FloorText> floors = TypedFloors();
  for (size_t row = 0; row < floors.size(); row++) {
    CString& value = floors[row].value;
    value = TypedHeight(value);
    grid_.SetText(static_cast<int>(row), 0, value);
  }
  // What was measured is rounded only where it is shown.
  const bool isTyped = IsPlacing() && g_elevation.manualInput;
  // Say 3.14159 was measured and 3.142 is shown. An untouched cell gives the mark 3.14159 again,
  // while a typed 3.5 stays 3.5. With manual input during placing the typed text counts, even if
  // it happens to equal shown_.
  if (CString& first = floors[0].value; !isTyped && first == shown_) first = exact_;
  mark_->SetText(JoinFloors(floors, false));
  // Clears what the mark may have kept from a site look, where this text held the relative height.
  mark_->SetLowText(L"");
}

void CElevDlg::OnOK() {
  if (IsPlacing()) return CModelessDialog::OnOK();
  // The mark came open for reading. If the cell cannot be closed or the mark cannot be opened for
  // writing, the dialog stays open and nothing is written.
  if (!grid_.EndEdit() || mark_->upgradeOpen() != Acad::eOk) return;
  // Read before the new texts and look are applied, since it stands for the line as the user left
  // it. An old 12 with texts that need 9 stays 12; if they need 15, it becomes 15.
  const double length = mark_->GetTextBaseLen(kPaper);
  ApplyTextToElevation();
  ApplyStyleToElevation();
  // The line may be longer than its texts, never shorter.
  if (g_elevation.HasTriangle())
    mark_->SetTextBaseLen(GetEleTriangleSize(), kPaper);
  else
    mark_->SetTextBaseLen(std::max(length, mark_->GetDefaultTextBaseLen(kPaper)), kPaper);
  mark_->downgradeOpen();
  CModelessDialog::OnOK();
}

void CElevDlg::OnActivate(UINT state, CWnd* other, BOOL minimised) {
  CModelessDialog::OnActivate(state, other, minimised);
  // What was typed reaches the mark that the user turns.
  if (state == WA_INACTIVE && stage_ == Stage::kDirection) ApplyTextToElevation();
}

void CElevDlg::OnClose() {
  if (!IsPlacing()) return CModelessDialog::OnClose();
  // Let go first, because losing activation while the window is destroyed can still call
  // ApplyTextToElevation. The two escapes then cancel the running command.
  mark_ = nullptr;
  VekExport::PostCommand(L"\x1B\x1B");
  DestroyWindow();
}
