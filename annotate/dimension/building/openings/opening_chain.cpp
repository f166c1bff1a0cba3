// Where single openings are measured from.
#include "annotate/dimension/building/openings/opening_chain.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "annotate/dimension/building/axes.h"
#include "annotate/dimension/building/chain_record.h"
#include "annotate/frame/point_editing.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"

using VekGeLib::DistanceTolerance;

static constexpr double kLongestExtension = 1500;  // mm of the building

ZYGeCurveSegment ChordOf(const TDbOpening& opening) {
  TADSGePoint3d start, end;
  opening.GetOpeningData().GetSidePoints(start, end);
  start.z = end.z = 0;
  return {start, end, 0};
}

namespace {

class OpeningMeasure {
 public:
  OpeningMeasure(const PlanParts& parts, const TDbOpening& opening, const TDbWall& wall,
                 const ZYGeLine& fence)
      : parts_(parts), fence_(fence), chord_(ChordOf(opening)) {
    fence_.SetElevation(0);
    fence_.SetLineFlag(0);
    Enter(wall);
    base_ = wall_;
    base_.SetLineFlag(1);
  }

  std::unique_ptr<TDbDimension2> Measure(LocateMode mode) {
    ZYGeLine chord = chord_;
    chord.SetLineFlag(0);
    TADSGePoint3d crossing;
    if (chord.Intersection(fence_, crossing) == 0) return nullptr;
    jamb_ = chord_.NearPoint(crossing);
    end_ = IsNear(wall_.StartPoint()) ? 0 : 1;

    if (mode == kByPier) return Build({EndOfPier()});
    OpeningMeasure pier = *this;
    while (GoOn()) {
    }
    auto points = Axes();
    if (points.empty()) return Build({pier.EndOfPier()});
    if (mode == kByBoth) {
      points.push_back(FaceEnd());
      return Build(points);
    }
    const auto middle = chord_.MidPoint();
    return Build(
        {*std::min_element(points.begin(), points.end(), [&](const TADSGePoint3d& a, const TADSGePoint3d& b) {
          return a.Distance2d(middle) < b.Distance2d(middle);
        })});
  }

 private:
  void Enter(const TDbWall& wall) {
    entity_ = &wall;
    wall_ = wall.GetWallData();
    wall_.SetElevation(0);
  }

  // On the side of the fence where the near jamb stands.
  bool IsNear(const TADSGePoint3d& point) const {
    return fence_.OnWhichSide(point) == fence_.OnWhichSide(jamb_);
  }

  TADSGePoint3d End() const { return end_ ? wall_.EndPoint() : wall_.StartPoint(); }

  // On the face towards the dimension line. Where no wall stands on that side, the one on the other side ends
  // the pier.
  TADSGePoint3d FaceEnd() const {
    const int side = wall_.OnWhichSide(fence_.EndPoint());
    const auto& reach = wall_.ends[end_].reach;
    const auto face = wall_.GetStandardSideCurve(reach[side] == 0 && reach[1 - side] != 0 ? 1 - side : side);
    return end_ ? face.EndPoint() : face.StartPoint();
  }

  // Walls that cross this one, or end at it.
  std::vector<TWallData> WallsAcross() const {
    std::vector<TWallData> walls;
    for (const auto* const wall : parts_.MetBy(*entity_)) {
      if (RunAlike(wall->GetWallData(), wall_)) continue;
      walls.push_back(wall->GetWallData());
      walls.back().SetElevation(0);
      walls.back().SetLineFlag(1);
    }
    return walls;
  }

  // To the wall that carries this one on in the same line beyond its end. False: there is none.
  bool GoOn() {
    const TADSGePoint3d joint = End();
    for (const auto* const next : parts_.MetBy(*entity_)) {
      const TWallData& data = next->GetWallData();
      const TADSGePoint3d far = data.FarPoint(joint);
      if (!wall_.IsLine() || !data.IsLine() || !RunAlike(data, wall_) ||
          data.NearPoint(joint).Distance2d(joint) > DistanceTolerance ||
          wall_.PathDistance(far, end_ == 0) > -DistanceTolerance)
        continue;
      Enter(*next);
      end_ = wall_.EndPoint().Distance2d(far) <= DistanceTolerance;
      if (IsNear(base_.StartPoint()))
        base_.SetPoints(End(), base_.EndPoint());
      else
        base_.SetPoints(base_.StartPoint(), End());
      return true;
    }
    return false;
  }

  // Where others first cross the wall beyond the opening.
  TADSGePoint3d EndOfPier() {
    while (!EndsAtCrossing() && GoOn()) {
    }
    return FaceEnd();
  }

  bool EndsAtCrossing() {
    const ZYGeCurveSegment base = wall_;
    // Measured from the other end, so that what lies beyond the opening has the greater distance.
    const double opening = base.PathDistance(jamb_, end_);
    double first = std::numeric_limits<double>::infinity();
    TADSGePoint3d at;
    std::vector<TWallData> others;
    for (const TWallData& wall : WallsAcross()) {
      TADSGePoint3d points[2];
      const int count = base.Intersection(wall, points[0], points[1]);
      for (int i = 0; i < count; i++) {
        const double distance = base.PathDistance(points[i], end_);
        if (distance <= opening + DistanceTolerance || distance > first + DistanceTolerance) continue;
        if (distance < first - DistanceTolerance) others.clear();
        first = distance;
        at = points[i];
        others.push_back(wall);
      }
    }
    if (!others.empty()) wall_.MoveEnd(end_, at, others);
    return !others.empty();
  }

  // Where axes cross the wall at that side; that of the wall at its end may lie a little farther.
  std::vector<TADSGePoint3d> Axes() const {
    std::vector<TADSGePoint3d> points;
    const auto add = [&](const ZYGeCurveSegment& axis, const ZYGeCurveSegment& line) {
      TADSGePoint3d at, other;
      if (axis.IsLine() && !RunAlike(axis, line) && axis.Intersection(line, at, other) > 0 && IsNear(at))
        points.push_back(at);
    };
    for (const auto& axis : parts_.AxesAcross(base_, L"LINE")) add(axis, base_);
    ZYGeCurveSegment line = base_;
    TADSGePoint3d start, end;
    line.Polar(-wall_.GetWidth(), start, 1);
    line.Polar(-wall_.GetWidth(), end, 0);
    line.SetPoints(start, end);
    for (const TWallData& wall : WallsAcross()) {
      if (wall.closestPointTo(End()).Distance2d(End()) > DistanceTolerance) continue;
      const auto axis = AxisAlong(parts_, wall, AcrossMiddle(wall));
      if (axis.IsValid()) add(axis, line);
    }
    return points;
  }

  std::unique_ptr<TDbDimension2> Build(const std::vector<TADSGePoint3d>& points) const {
    XThirdDimData record(chord_);
    record.side = chord_.OnWhichSide(fence_.EndPoint());
    record.lineDistance = std::fabs(chord_.GetDist2Me(fence_.EndPoint()));
    record.startDistance = std::max(record.lineDistance - FromMillimetres(kLongestExtension), 0.0);
    auto dimension = CreateDimEntityFromVertexList(record);
    if (!dimension) return nullptr;
    for (const auto& point : points) dimension->AddSegment(point);
    AdjustTexts(*dimension);
    return dimension;
  }

  const PlanParts& parts_;
  ZYGeLine fence_;
  ZYGeCurveSegment chord_;
  const TDbWall* entity_ = nullptr;  // that the opening stands in, or that carries it on to the near side
  TWallData wall_;                   // the same; its ends move
  int end_ = 0;                      // of it, beyond the near jamb
  ZYGeCurveSegment base_;            // of all these walls
  TADSGePoint3d jamb_;               // the near one
};

}  // namespace

std::unique_ptr<TDbDimension2> MeasureOpening(const PlanParts& parts, const TDbOpening& opening,
                                              const ZYGeLine& fence, LocateMode mode) {
  const auto* const wall = parts.WallOf(opening);
  return wall ? OpeningMeasure(parts, opening, *wall, fence).Measure(mode) : nullptr;
}
