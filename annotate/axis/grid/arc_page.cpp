// Dialog 1066.
#include "annotate/axis/grid/arc_page.h"

#include <cmath>

#include "annotate/axis/grid/grid_files.h"
#include "annotate/axis/grid/shared_axis.h"
#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "platform/host/editor/typed_values.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/services/prompts.h"

// Edits an ArcGrid through the fields of the page and builds the preview and the final entities
// from it. One table and line serve both lists of bays, and list_ says which of them is meant. The
// grid is changed as soon as a field gives a usable value, and the preview follows. Prompts in the
// drawing are enclosed by BeginEditorCommand and CompleteEditorCommand of the main dialog.
IMPLEMENT_DYNAMIC(CArcAxisPage, CAxisBasePage)

namespace {

// The ids of the two lists and those of the two directions must stay next to each other, since the
// message map takes each pair as a range.
enum Control {
  kShareAxis = 1096,
  kAngle = 1097,
  kAskRadius = 1099,
  kRadius = 1100,
  kNextCorner = 1101,
  kAngles = 1102,
  kDepths = 1103,
  kAnticlockwise = 1104,
  kClockwise = 1105,
  kSpin = 1106,
};

}  // namespace

BEGIN_MESSAGE_MAP(CArcAxisPage, CAxisBasePage)
ON_COMMAND_RANGE(kAngles, kDepths, &CArcAxisPage::OnList)
ON_COMMAND_RANGE(kAnticlockwise, kClockwise, &CArcAxisPage::OnDirection)
ON_BN_CLICKED(kAskRadius, &CArcAxisPage::OnAskRadius)
ON_EN_CHANGE(kRadius, &CArcAxisPage::OnRadiusChanged)
ON_EN_KILLFOCUS(kRadius, &CArcAxisPage::OnRadiusLeft)
ON_BN_CLICKED(kNextCorner, &CArcAxisPage::OnNextCorner)
ON_BN_CLICKED(kShareAxis, &CArcAxisPage::OnShareAxis)
END_MESSAGE_MAP()

void CArcAxisPage::DoDataExchange(CDataExchange* exchange) {
  CAxisBasePage::DoDataExchange(exchange);
  DDX_Control(exchange, kRadius, radius_);
  DDX_Control(exchange, kShareAxis, shareAxis_);
  DDX_Radio(exchange, kAngles, list_);
  // DDX_Radio needs an int, which the bool of the grid is not.
  int direction = grid_.isClockwise;
  DDX_Radio(exchange, kAnticlockwise, direction);
  grid_.isClockwise = direction == 1;
}

BOOL CArcAxisPage::OnInitDialog() {
  if (!CAxisBasePage::OnInitDialog()) return FALSE;
  spin_.SetRange(-32767, 32767);
  const UDACCEL step{0, 5};
  spin_.SetAccel(1, &step);
  NameSizeColumn();
  ShowRadius();
  return TRUE;
}

void CArcAxisPage::NameSizeColumn() {
  table_.holdsAngles = EditsAngles();
  table_.GetCol(0).heading = EditsAngles() ? L"轴夹角" : L"轴间距";
}

void CArcAxisPage::OnList(UINT) {
  // Must come first: it sets list_, on which the heading, the presets and the bays shown all
  // depend.
  UpdateData(TRUE);
  NameSizeColumn();
  FillPresetList();
  ShowList();
  TypeOn();
}

void CArcAxisPage::OnDirection(UINT) {
  UpdateData(TRUE);
  ShowPreview();
}

std::pair<CString, CString> CArcAxisPage::TotalTexts() const {
  return {ShortNumber(L"%.3f", grid_.TotalAngle()), ShortLength(1, grid_.TotalDepth())};
}

CString CArcAxisPage::AngleText() const {
  return ShortNumber(L"%.3f", grid_.startAngle);
}

void CArcAxisPage::TakeAngle(double degrees) {
  // An infinite angle or one that is not a number leaves the old one standing.
  if (std::isfinite(degrees)) grid_.startAngle = degrees;
}

CString CArcAxisPage::RadiusText() const {
  return ShortLength(1, grid_.radius);
}
void CArcAxisPage::ShowRadius() {
  radius_.SetWindowText(RadiusText());
}

void CArcAxisPage::OnAskRadius() {
  const CString prompt = Formatted(L"\n请输入内弧半径<%s>", radius_.GetWindowTextW());
  GetMainDialog()->BeginEditorCommand();
  constexpr int notNegative = 4;
  acedInitGet(notNegative, nullptr);
  const int result = acedGetDist(nullptr, prompt, &grid_.radius);
  GetMainDialog()->CompleteEditorCommand();
  ShowRadius();
  // Without a distance given the radius has not changed, so the preview can stay.
  if (result == RTNORM) ShowPreview();
}

void CArcAxisPage::RefuseRadius() {
  Tell(*this, L"内弧半径请输入一个数值!");
  ShowRadius();
}

void CArcAxisPage::OnRadiusChanged() {
  const CString text = PlainSigns(radius_.GetWindowTextW()).Trim();
  // Setting the text from the program raises this message as well. Stopping here also keeps a
  // radius with more digits than the field shows from being replaced by its rounded text.
  if (text == RadiusText()) return;
  if (text[0] == L'.') return RefuseRadius();
  const auto radius = ReadNumber(text, NumberKind::kUnsigned);
  // Text that cannot be read yet is passed over while typing goes on; OnRadiusLeft refuses it when
  // the field is left. After "12a" the radius is still 12.
  if (!radius) return;
  grid_.radius = *radius;
  ShowPreview();
}

void CArcAxisPage::OnRadiusLeft() {
  const CWnd* const next = GetFocus();
  // On the way to the cancel button nothing is refused, so a bad radius does not stand in the way
  // of closing.
  if (ReadNumber(PlainSigns(radius_.GetWindowTextW()).Trim(), NumberKind::kUnsigned) ||
      (next && next->GetDlgCtrlID() == IDCANCEL))
    return;
  RefuseRadius();
  SetFocus();
}

void CArcAxisPage::OnNextCorner() {
  // Without depth the inner and outer corners coincide, and three choices remain: the centre, the
  // start and, under kOuterStart, the end. A corner beyond them, left from a grid with depths,
  // goes back to the centre.
  const int corners = std::fabs(grid_.TotalDepth()) < 1e-6 ? 3 : 5;
  grid_.corner = grid_.corner + 1 < corners ? grid_.corner + 1 : ArcGrid::kCentre;
  ShowPreview();
}

void CArcAxisPage::OnShareAxis() {
  if (grid_.sharesAxis) {
    grid_.sharesAxis = false;
  } else {
    GetMainDialog()->BeginEditorCommand();
    AskSharedAxis(grid_);
    GetMainDialog()->CompleteEditorCommand();
  }
  // The prompt may have ended without an axis, so the box is set from the grid and not from the
  // click.
  ShowSharing();
  ShowAngle();
  ListChanged();
}

// A grid at an axis of the drawing has its place: nothing is left to choose of it.
void CArcAxisPage::ShowSharing() {
  UpdateData(FALSE);
  shareAxis_.SetCheck(grid_.sharesAxis);
  EnableItems({kAngle, kSpin, kNextCorner}, !grid_.sharesAxis);
}

GridPieces CArcAxisPage::BuildGrid(bool isPreview) {
  if (grid_.angles.empty()) return {};
  // Without depths the rays still need a length: 1000 mm in the preview, and as the default of the
  // prompt when drawing.
  double depth = grid_.depths.empty() ? FromMillimetres(1000) : grid_.TotalDepth();
  if (!isPreview && grid_.depths.empty()) GetDistWithDefault(L"\n单向轴线长度", depth, kAboveZero);
  if (!isPreview) return DrawArcGrid(grid_, UcsAngleToWcs(0), depth);
  // The preview draws a copy with its first ray, as the shared axis is not in the picture; grid_
  // keeps its sharing.
  ArcGrid whole = grid_;
  whole.sharesAxis = false;
  auto pieces = DrawArcGrid(whole, 0, depth);
  const AcGePoint3d centre = CentreOf(whole, 0);
  // A cross marks the centre, each arm a twentieth of the outer radius: 500 for 10000.
  const double arm = 0.05 * (grid_.radius + grid_.TotalDepth());
  for (const AcGeVector3d& to : {AcGeVector3d(arm, 0), AcGeVector3d(0, arm)}) {
    pieces.push_back(std::make_unique<AcDbLine>(centre - to, centre + to));
    pieces.back()->setColorIndex(3);
  }
  return pieces;
}

int CArcAxisPage::Place(TPickEntSet& axes) {
  // A grid that shares an axis already stands in its place and is not dragged. Its sharing ends
  // with the placing, so the next grid starts free.
  if (!grid_.sharesAxis) return VekExport::DragPickSet(axes, WcsToUcs(grid_.insertion));
  grid_.sharesAxis = false;
  return RTNORM;
}

void CArcAxisPage::LoadFromFile() {
  LoadGrid(grid_);
}
void CArcAxisPage::SaveToFile() const {
  SaveGrid(grid_);
}

void CArcAxisPage::Restore() {
  CAxisBasePage::Restore();
  // The share box and the radius field are private to this page, so it has to bring them up to
  // date itself.
  ShowSharing();
  ShowRadius();
}
