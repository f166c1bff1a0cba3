// TDimAng: the angle between two lines, dragged into one of the four that they form.
#include <algorithm>

#include "annotate/dimension/create/commands.h"
#include "annotate/dimension/create/picked_curve.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/sheets.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/symbol_jig.h"

namespace {

// Measures the angle between two picked lines. The command picks both, finds their crossing and
// lets the jig reshape one dimension as the pointer moves; the pointer's direction from the
// crossing chooses the angle, its distance the radius. The dimension belongs to the command and
// the jig only refers to it, so it must outlive the drag.
constexpr double kLeastRadius = 5;  // mm of the building
constexpr double kGap = 2;          // mm on paper, from the measured lines' points to the dimension arc

class TDimAngleJig : public TSymbEdJig {
 public:
  TDimAngleJig(TDbDimension2& dimension, const ZYGeLine& first, const ZYGeLine& second,
               const TADSGePoint3d& vertex)
      : dimension_(dimension),
        first_(first),
        second_(second),
        vertex_(vertex),
        leastRadius_(PlanFrame(vertex).Drawn(kLeastRadius)) {
    SetPrompt(L"\n请确定尺寸线位置<退出>: ");
    setUserInputControls(kAccept3dCoordinates | kNullResponseAccepted);
  }

  // Rebuilds the single segment at each move. With scale 100 and the pointer 2000 from the vertex,
  // the gap is 200, the dimension arc has radius 2000 and the measured points lie at 2200.
  bool update() override {
    const double radius = vertex_.Distance2d(m_ptCurrent);
    // Too near the vertex the direction is unsteady and the arc tiny, so the dimension keeps its
    // last shape.
    if (radius < leastRadius_) return false;
    const auto [start, end] = RaysBeside(first_, second_, DirectionAngle(vertex_, m_ptCurrent));
    const ZYGeArc arc(vertex_, radius, start, end);
    const double gap = kGap * DocGetPScale();
    dimension_.RemoveSegment(0);
    dimension_.SetDimRadius(radius);
    dimension_.SetObjRadius(radius + gap);
    dimension_.SetDist2DimLine(gap, kDrawn);
    dimension_.SetLocation(PointAt(vertex_, start, radius + gap));
    // The tangent at the start of the arc, a quarter turn on from the ray.
    dimension_.SetRotation(start + M_PI / 2);
    // The length is taken at the radius of the dimension arc: 45° at 2000 gives about 1571. A
    // length that is refused leaves the segment out.
    if (dimension_.IsValidSegment(arc.GetLength())) dimension_.AppendSegment(arc.GetLength());
    return true;
  }
  AcDbEntity* entity() const override { return &dimension_; }

 private:
  TDbDimension2& dimension_;
  ZYGeLine first_, second_;
  TADSGePoint3d vertex_;
  double leastRadius_;
};

// False on a cancelled pick as well as on a wrong object, and the command ends on either; it does
// not ask again.
bool PickLine(const wchar_t* prompt, ZYGeLine& line) {
  TEntitySet picked;
  TADSGePoint3d point;
  if (SelectEntity(prompt, picked, point, TRBList()) != RTNORM) return false;
  const auto curve = CurveAtPick(picked, UcsToWcs(point), kPickedLine);
  if (!curve.IsValid()) {
    acutPrintf(L"\n请选择直线!");
    return false;
  }
  line = {curve.StartPoint(), curve.EndPoint(), 0};
  return true;
}

}  // namespace

void TDimAng() {
  ZYGeLine first, second;
  if (!PickLine(L"\n请选择第一条直线<退出>: ", first)) return;
  if (!PickLine(L"\n请选择第二条直线<退出>: ", second)) return;
  TADSGePoint3d vertex;
  if (!first.Intersection(second, vertex)) {
    acutPrintf(L"\n两条线互相平行!");
    return;
  }
  TDbDimension2 dimension;
  dimension.SetAngular(1);
  dimension.SetStyleId(InitDimStyle(kDimAngular));
  dimension.SetLayoutRotation(UcsAngleToWcs(0));
  TDimAngleJig jig(dimension, first, second, vertex);
  // The pointer may have stayed within the least radius, so a drag can end normally without a
  // segment.
  if (jig.DoIt() == RTNORM && dimension.GetSegmentNum() > 0) AddDimCopy(dimension);
}
