// Fields of dialogs 1033 and 6096.
#include "annotate/symbol/coordinates/coordinate_dialog.h"

#include <cmath>
#include <numbers>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/text_combos.h"
#include "annotate/symbol/coordinates/coordinate_settings.h"
#include "annotate/symbol/coordinates/coordinate_system.h"
#include "annotate/symbol/standing_symbols.h"
#include "platform/kernel/entities/symbol/north_arrow.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

// Edits a copy of the coordinate settings, and OnOK carries it into the globals and the drawing's
// unit. DoDataExchange moves values between controls and members in both directions; the handlers
// work on the members, so they call UpdateData(TRUE) first or typed text would be lost. Choices
// that affect other controls run through Refresh, which ends in EnableControls. Buttons that need
// the drawing wrap their prompts in BeginEditorCommand and CompleteEditorCommand.
IMPLEMENT_DYNAMIC(CCoordDlg, LumCAcUiDialog)

namespace {

// kWorld and kSurveyAxes are also the first buttons of their radio groups, which DDX_Radio needs
// to count from.
enum Control : int {
  kTextStyle = 1020,
  kArrowStyle = 1054,
  kUnit = 1060,
  kPrecision = 1061,
  kWorld = 1062,
  kUser = 1063,
  kSurveyAxes = 1064,
  kSetSystem = 1065,
  kPickArrow = 1066,
  kNorth = 1067,
  kNorthAngle = 1068,
  kSample = 1069,
  kBuildingAxes = 1070,
  kSite = 1071,
  kStartNumber = 1072,
  kPickHeight = 1073,
  kAngle = 1084,
  kHeight = 1085,
  kShowMode = 1086,
  kFixedAngle = 1115,
};

}  // namespace

static constexpr double kDegree = std::numbers::pi / 180;

// Only choices that enable or relabel other controls need Refresh. Unit, precision and arrow style
// have no handler, as they are read with the next exchange.
BEGIN_MESSAGE_MAP(CCoordDlg, LumCAcUiDialog)
ON_BN_CLICKED(kWorld, &CCoordDlg::Refresh)
ON_BN_CLICKED(kUser, &CCoordDlg::Refresh)
ON_BN_CLICKED(kSite, &CCoordDlg::Refresh)
ON_BN_CLICKED(kSurveyAxes, &CCoordDlg::Refresh)
ON_BN_CLICKED(kBuildingAxes, &CCoordDlg::Refresh)
ON_BN_CLICKED(kFixedAngle, &CCoordDlg::Refresh)
ON_CBN_SELCHANGE(kShowMode, &CCoordDlg::Refresh)
ON_BN_CLICKED(kPickHeight, &CCoordDlg::OnPickHeight)
ON_BN_CLICKED(kPickArrow, &CCoordDlg::OnPickNorthArrow)
ON_BN_CLICKED(kNorthAngle, &CCoordDlg::OnNorthAngle)
ON_BN_CLICKED(kSetSystem, &CCoordDlg::OnSetCoordSystem)
END_MESSAGE_MAP()

CCoordDlg::CCoordDlg(UINT templateId, CWnd* parent)
    : LumCAcUiDialog(templateId, parent),
      metres_(DocGetCurMeterUnitDraw() != 0),
      precision_(g_nCoordPrec),
      ab_(g_bABCoord),
      arrowStyle_(g_nCoordArrowStyle) {
  // The field shows one decimal. exactHeight_ gets the unrounded height together with that text,
  // and OnOK hands the text back to it.
  const CString rounded = Formatted(L"%.1f", settings_.textHeight);
  height_ = exactHeight_.Show(settings_.textHeight, rounded);
}

// Changes only the member: pi / 2 becomes 90 degrees. An open dialog shows it after
// UpdateData(FALSE).
void CCoordDlg::SetNorth(double direction) {
  const double degrees = NormalizeAngle(direction) / kDegree;
  north_ = exactNorth_.Show(degrees, FormatAngleByAuprec(degrees));
}
// Reads north_ and not the control, so the fields must have been exchanged before. 90 degrees
// return as pi / 2.
double CCoordDlg::GetNorth() const {
  return exactNorth_.Read(north_) * kDegree;
}

void CCoordDlg::DoDataExchange(CDataExchange* exchange) {
  LumCAcUiDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kPickHeight, pickHeight_);
  DDX_Control(exchange, kSetSystem, setSystem_);
  DDX_Control(exchange, kPickArrow, pickArrow_);
  DDX_Control(exchange, kNorthAngle, northAngle_);
  DDX_CBIndex(exchange, kUnit, metres_);
  DDX_CBIndex(exchange, kPrecision, precision_);
  ExchangeNumberText(exchange, kNorth, north_, NumberKind::kSigned);
  // DDX_Radio stores -1 when no button of the group is pressed. The local copy takes that, and the
  // source in settings_ stays as it was.
  int source = settings_.source;
  DDX_Radio(exchange, kWorld, source);
  if (source >= 0) settings_.source = source;  // the check has no button for the site
  DDX_Radio(exchange, kSurveyAxes, ab_);
  ExchangeNumberText(exchange, kAngle, settings_.angle, NumberKind::kSigned);
  DDX_Check(exchange, kFixedAngle, settings_.fixedAngle);
  DDX_CBIndex(exchange, kArrowStyle, arrowStyle_);
  ExchangeNumberText(exchange, kHeight, height_, NumberKind::kPositive);
  DDX_Text(exchange, kStartNumber, number_);
  DDX_CBIndex(exchange, kShowMode, settings_.showMode);
  // Read only: OnInitDialog selects the style by name once the list is filled.
  if (exchange->m_bSaveAndValidate) ExchangeChosenName(exchange, kTextStyle, settings_.textStyle);
}

// The lists are filled before the base call, because that runs the first exchange and DDX_CBIndex
// can select only entries that exist. The buttons are tinted after it, as that exchange attaches
// them.
BOOL CCoordDlg::OnInitDialog() {
  Combo(kUnit).AddStrings({L"mm             M", L"M              M"});
  // The index is the number of decimals: entry 2 is 0.00. An entry put in between would shift the
  // precision.
  Combo(kPrecision).AddStrings({L"0", L"0.0", L"0.00", L"0.000", L"0.0000", L"0.00000", L"0.000000"});
  Combo(kArrowStyle).AddStrings({L"无", L"圆点", L"箭头", L"十字"});
  Combo(kAngle).AddStrings({L"30", L"45", L"60", L"90"});
  // The index goes straight into showMode, so the order must match the mark's show modes.
  Combo(kShowMode).AddStrings({L"仅显示坐标", L"仅显示编号", L"全部显示"});
  FillTextHeights(GetDlgItem(kHeight));
  auto& styles = Combo(kTextStyle);
  FillTextStyles(styles);
  SelectTextStyle(styles, settings_.textStyle, kTextNote);
  SetComboDropWidth(this, styles);
  LumCAcUiDialog::OnInitDialog();
  TintButtons({&pickHeight_, &setSystem_, &pickArrow_, &northAngle_});
  EnableControls();
  return TRUE;
}

// Goes by the members, so it belongs after an exchange.
void CCoordDlg::EnableControls() {
  SetDlgItemText(kSample, ab_ ? L" A= ----  B=" : L" X= ----  Y=");
  const bool isWorld = settings_.source == kWorldCoordinates;
  EnableItems({kNorthAngle, kNorth, kPickArrow}, isWorld);
  // OnSetCoordSystem treats any source but the user's as the world; the disabled button keeps the
  // site out of that branch.
  EnableItems({kSetSystem}, settings_.source != kSiteCoordinates);
  EnableItems({kAngle}, settings_.fixedAngle);
  EnableItems({kStartNumber}, settings_.showMode != TDbSymbCoord::kCoordinates);
}

// Writing the members back makes the fields show what was understood from the typed text.
void CCoordDlg::Refresh() {
  UpdateData(TRUE);
  UpdateData(FALSE);
  EnableControls();
}

// The drawing keeps its unit. Dimensions go over to metres with it, and back: those that stand there at once,
// and their numbers find new places.
static void SetDrawingUnit(int metres) {
  TPickEntSet dimensions;
  dimensions.Get(L"X", {}, {}, TRBList(RTDXF0, L"VEK_DIMENSION2,VEK_RADIUSDIM"));
  bool isOther = false;
  // Writes a flag only where it differs, and renews the dimension styles only if there are
  // dimensions. The config is closed before that, since an object open for write cannot be opened
  // again.
  const auto set = [&](int flag) {
    TDbConfig* const drawing = GetDwgGlobal(nullptr, AcDb::kForWrite);
    const bool isNew = drawing && drawing->GetFlag(flag) != metres;
    if (isNew) drawing->SetFlag(flag, metres);
    if (drawing) drawing->close();
    if (!isNew || dimensions.Length() == 0) return;
    for (const int kind : {kDimLinear, kDimRadius, kDimArcLength}) InitDimStyle(kind);
    isOther = true;
  };
  // One by one: styles change their decimals with their factor only.
  if (metres || DocGetCurMeterUnitDraw()) set(TDbConfig::kDimensionsInMetres);
  set(TDbConfig::kMetres);
  // Once for both flags, after the styles have their final state.
  if (isOther) AdjustTexts({dimensions.begin(), dimensions.end()});
}

// The base call moves the fields into the members, so the globals are set only after it. The
// height has to be in settings_ before that is copied whole.
void CCoordDlg::OnOK() {
  LumCAcUiDialog::OnOK();
  g_bABCoord = ab_;
  g_nCoordPrec = precision_;
  g_nCoordArrowStyle = arrowStyle_;
  settings_.textHeight = exactHeight_.Read(height_);
  g_coordinates = settings_;
  SetDrawingUnit(metres_);
}

void CCoordDlg::OnPickHeight() {
  PickPaperLength(*this, L"\n字高", height_);
}

// The prompt is completed before the answer is tested, so the dialog returns after a cancelled
// pick too, with its north unchanged.
void CCoordDlg::OnPickNorthArrow() {
  UpdateData(TRUE);
  BeginEditorCommand();
  TEntitySet picked;
  AcGeMatrix3d toWorld;
  const int answer = PickSymbol(L"\n选择指北针:", L"VEK_NORTHTHUMB", picked, toWorld);
  CompleteEditorCommand(TRUE);
  const ObjectGuard<TDbSymbNorthThumb> arrow(picked.Id(), AcDb::kForRead);
  if (answer != RTNORM || !arrow) return;
  // The arrow may stand in a block. A copy is brought into the world and read there, and the arrow
  // itself, open for read, stays as it is.
  const std::unique_ptr<TDbSymbNorthThumb> placed = CopyOf(*arrow);
  placed->transformBy(toWorld);
  SetNorth(placed->GetRotation());
  UpdateData(FALSE);
}

void CCoordDlg::OnNorthAngle() {
  UpdateData(TRUE);
  BeginEditorCommand();
  // Without an answer the old north stays.
  if (const auto north = AskForNorth(north_)) SetNorth(*north);
  CompleteEditorCommand(TRUE);
  UpdateData(FALSE);
}

// Both the source and GetNorth depend on the exchange at the start.
void CCoordDlg::OnSetCoordSystem() {
  UpdateData(TRUE);
  BeginEditorCommand();
  if (settings_.source == kUserCoordinates)
    SetUserOrigin();
  else
    MoveModelInWorld(GetNorth());
  CompleteEditorCommand(TRUE);
}
