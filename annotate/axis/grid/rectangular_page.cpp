// Dialog 1069.
#include "annotate/axis/grid/rectangular_page.h"

#include <numbers>

#include "annotate/axis/grid/grid_files.h"
#include "annotate/frame/coordinates.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"

// Keeps one RectangularGrid and edits it edge by edge: side_ picks the list that GetCurList hands
// out. AngleText and TakeAngle translate between the angle shown and the turn of the horizontal
// axes. BuildGrid draws each family that has axes, for the preview or for the drawing.
IMPLEMENT_DYNAMIC(CRectAxisPage, CAxisBasePage)

static constexpr double kDegree = std::numbers::pi / 180;

namespace {

enum Control { kLastSide = 1107, kFirstSide = 1110 };  // the numbers of the four buttons run backwards

}  // namespace

BEGIN_MESSAGE_MAP(CRectAxisPage, CAxisBasePage)
ON_COMMAND_RANGE(kLastSide, kFirstSide, &CRectAxisPage::OnSide)
END_MESSAGE_MAP()

void CRectAxisPage::DoDataExchange(CDataExchange* exchange) {
  CAxisBasePage::DoDataExchange(exchange);
  DDX_Radio(exchange, kFirstSide, side_);
}

BOOL CRectAxisPage::OnInitDialog() {
  if (!CAxisBasePage::OnInitDialog()) return FALSE;
  // At 0 or 180 the horizontal axes would stand upright, which SetAngle refuses.
  spin_.SetRange(1, 179);
  return TRUE;
}

void CRectAxisPage::OnSide(UINT) {
  // Moves the pressed button into side_ first, so that GetCurList already names the new edge.
  UpdateData(TRUE);
  ShowList();
  TypeOn();
}

std::pair<CString, CString> CRectAxisPage::TotalTexts() const {
  return {ShortLength(1, grid_.Width()), ShortLength(1, grid_.Depth())};
}

// The user sees the angle between the two families of axes.
CString CRectAxisPage::AngleText() const {
  return ShortNumber(L"%.3f", 90 - grid_.angle / kDegree);
}
void CRectAxisPage::TakeAngle(double degrees) {
  grid_.SetAngle((90 - degrees) * kDegree);
}

GridPieces CRectAxisPage::BuildGrid(bool isPreview) {
  // Axes overrun by g_dBaseDist, so in a grid that is not turned a gap of 1.5 ends them half that
  // distance before the outermost crossing axis, and 0.5 half beyond it.
  const double gap = g_dBaseDist * (!isPreview && g_nRunMode != 0 ? 0.5 : 1.5);
  GridPieces pieces;
  for (const auto family : {GridFamily::Horizontal, GridFamily::Vertical}) {
    if (!HasAxes(grid_, family)) continue;
    double length = AxisLength(grid_, family);
    const bool isCrossed = HasAxes(grid_, GridFamily::Horizontal) && HasAxes(grid_, GridFamily::Vertical);
    // Nothing crosses a lone family, so its computed length is only offered as the default.
    if (!isPreview && !isCrossed) GetDistWithDefault(L"\n单向轴线长度", length, kAboveZero);
    auto axes = DrawFamily(grid_, family, length, gap);
    pieces.insert(pieces.end(), std::make_move_iterator(axes.begin()), std::make_move_iterator(axes.end()));
  }
  if (isPreview) return pieces;
  AcGeMatrix3d toWorld;
  acedGetCurrentUCS(toWorld);
  // Pieces are built in the user's coordinates; a preview has been returned in them above.
  for (auto& piece : pieces) piece->transformBy(toWorld);
  return pieces;
}

int CRectAxisPage::Place(TPickEntSet& axes) {
  return VekExport::DragPickSet(axes, grid_.base);
}
void CRectAxisPage::LoadFromFile() {
  LoadGrid(grid_);
}
void CRectAxisPage::SaveToFile() const {
  SaveGrid(grid_);
}
