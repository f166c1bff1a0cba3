// TDimWall: the thickness of every wall that a line crosses, divided by the axis that runs through it.
#include <algorithm>
#include <optional>

#include "annotate/dimension/building/walls/commands.h"
#include "annotate/dimension/building/walls/thickness_dimension.h"
#include "annotate/dimension/crossed/crossed_objects.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/system_variables.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"

namespace {

constexpr double kBesideWall = 500;  // mm: an axis so near to a single wall is measured too

std::optional<TADSGePoint3d> Crossing(const ZYGeCurveSegment& curve, const ZYGeLine& line) {
  TADSGePoint3d first, second;
  if (curve.Intersection(line, first, second) == 0) return std::nullopt;
  return first;
}

// Where a wall is measured.
struct Section {
  TADSGePoint3d left, right;              // on its faces
  std::vector<TADSGePoint3d> insulation;  // outer edges
  ZYGeLine line;                          // across the wall: an axis divides it where they cross
};

class WallSections {
 public:
  void Run() {
    TADSGePoint3d start, end;
    if (acedGetPoint(nullptr, L"\n直线第一点<退出>: ", start) != RTNORM ||
        acedGetPoint(start, L"\n直线第二点<退出>: ", end) != RTNORM)
      return;
    line_ = ZYGeLine(UcsToWcs(start), UcsToWcs(end));
    line_.SetElevation(0);
    FindWalls();
    for (const auto& wall : walls_)
      if (const auto section = SectionOf(wall)) Add(wall, *section);
  }

 private:
  void FindWalls() {
    parts_ = PartsAlong(line_.StartPoint(), line_.EndPoint());
    for (const auto* const object :
         Crossed(parts_, line_.StartPoint(), line_.EndPoint(), TRBList(RTDXF0, L"VEK_WALL,VEK_CURTAIN_WALL")))
      if (const auto* const wall = TDbWall::cast(object)) {
        walls_.push_back(wall->GetWallData());
        walls_.back().SetElevation(0);
        walls_.back().SetLineFlag(1);
      }
    runSameWay_ = std::all_of(walls_.begin(), walls_.end(), [&](const TWallData& wall) {
      const AcGeVector3d first = walls_.front().EndPoint() - walls_.front().StartPoint(),
                         other = wall.EndPoint() - wall.StartPoint();
      return RunAlike(first, other) && first.dotProduct(other) > 0;
    });
  }

  // Square to the wall where the line crosses it; when all walls run the same way, in one row through the
  // line's end. Across an arc along the radius through the end that lies farther out.
  std::optional<Section> SectionOf(const TWallData& wall) const {
    const auto crossed = Crossing(wall, line_);
    if (!crossed) return std::nullopt;
    Section section;
    TADSGePoint3d at = *crossed;
    if (wall.IsLine()) {
      if (runSameWay_) wall.ProjectToMe(line_.EndPoint(), at);
      section.line = ZYGeLine(at, wall.Direction() + M_PI / 2);
    } else {
      const TADSGePoint3d centre = wall.GetArc().GetCenterPt();
      section.line = ZYGeLine(centre, line_.FarPoint(centre));
      // That end may lie beyond the centre, away from the wall.
      if (!Crossing(wall, section.line)) section.line = ZYGeLine(centre, centre + (at - centre) * 2);
    }
    // Slid along the walls the row may lie beyond the end of one of them.
    const auto face = [&](ZYGeCurveSegment curve) {
      if (wall.IsLine() && runSameWay_) curve.SetLineFlag(0);
      return Crossing(curve, section.line);
    };
    const auto left = face(wall.GetStandardSideCurve(0)), right = face(wall.GetStandardSideCurve(1));
    if (!left || !right) return std::nullopt;
    section.left = *left, section.right = *right;
    for (const int side : {0, 1})
      if (g_bDimWallInsulate && wall.IsInsulateOnSide(side))
        if (const auto edge = face(wall.GetStandardSideCurve1(side))) section.insulation.push_back(*edge);
    return section;
  }

  void Add(const TWallData& wall, const Section& section) const {
    auto further = section.insulation;
    if (const auto axis = AxisIn(wall, section)) further.push_back(*axis);
    AddThicknessDim(section.left, section.right, further);
  }

  // Where the one axis that counts divides the wall.
  std::optional<TADSGePoint3d> AxisIn(const TWallData& wall, const Section& section) const {
    const bool isLone = walls_.size() == 1;
    std::vector<TADSGePoint3d> points = section.insulation;
    points.insert(points.end(), {section.left, section.right});
    const auto [first, last] = std::minmax_element(points.begin(), points.end());
    const ZYGeLine across = isLone ? line_ : ZYGeLine(*first, *last);
    // The line across a single wall may also cross axes that run across the wall.
    Curves axes = parts_.AxesAcross(across);
    if (isLone) std::erase_if(axes, [&](const auto& axis) { return axis.IsLine() && !RunAlike(axis, wall); });
    if (axes.size() != 1) return std::nullopt;
    const auto crossing = Crossing(axes[0], wall.IsLine() ? across : section.line);
    if (!crossing || !isLone) return crossing;

    // The line may have met the axis farther along the wall, and a single wall's axis may run beside it.
    TADSGePoint3d at = *crossing;
    const ZYGeLine thickness(section.left, section.right);
    if (wall.IsLine()) crossing->Project(thickness, at);
    const double beside = at.Distance2d(thickness.closestPointTo(at));
    return beside > FromMillimetres(kBesideWall) ? std::nullopt : std::optional(at);
  }

  ZYGeLine line_;  // as drawn
  PlanParts parts_;
  std::vector<TWallData> walls_;
  bool runSameWay_ = false;
};

}  // namespace

void TDimWall() {
  const ScopedIntOverride dynamic(g_bDynDim, 0);
  InitLayer(LAY_DIM, 1);
  WallSections().Run();
}
