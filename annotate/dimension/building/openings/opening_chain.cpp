// Where single openings are measured from.
#include "annotate/dimension/building/openings/opening_chain.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "annotate/dimension/building/axes.h"
#include "annotate/dimension/building/chain_record.h"
#include "annotate/dimension/create/point_editing.h"
#include "annotate/dimension/crossed/crossed_objects.h"
#include "annotate/frame/coordinates.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"

using VekGeLib::DistanceTolerance;

static constexpr double kLongestExtension = 15;  // ps

ZYGeCurveSegment PlacedOpening::Chord() const {
  TADSGePoint3d start, end;
  opening.GetSidePoints(start, end);
  start.z = end.z = 0;
  return {start, end, 0};
}

std::optional<PlacedOpening> PlaceOfOpening(const TDbOpening& opening) {
  const TOpeningData& data = opening.GetOpeningData();
  const auto* const wall = TDbWall::cast(LiveObject(data.wallId));
  if (!wall) return std::nullopt;
  return PlacedOpening{data, wall->GetWallData()};
}

const TDbWall* WallAmongLeaves(const TDbOpening& opening, const BlockLeaves& leaves) {
  const auto middle = PlacedOpening{opening.GetOpeningData(), {}}.Chord().MidPoint();
  for (const auto& leaf : leaves) {
    const auto* const wall = TDbWall::cast(leaf.get());
    if (!wall) continue;
    const TWallData& data = wall->GetWallData();
    const ZYGeCurveSegment base = data;
    TADSGePoint3d foot = middle;
    base.ProjectToMe(middle, foot);
    if (LiesBetween(data.GetStandardSideCurve(0), data.GetStandardSideCurve(1), data.GetWidth(), middle) &&
        base.closestPointTo(foot).Distance2d(foot) <= DistanceTolerance)
      return wall;
  }
  return nullptr;
}

std::optional<PlacedOpening> PlaceAmongLeaves(const TDbOpening& opening, const BlockLeaves& leaves) {
  const auto* const wall = WallAmongLeaves(opening, leaves);
  if (!wall) return std::nullopt;
  return PlacedOpening{opening.GetOpeningData(), wall->GetWallData(), true};
}

namespace {

class OpeningMeasure {
 public:
  OpeningMeasure(const PlacedOpening& place, const ZYGeLine& fence, const BlockLeaves& leaves)
      : place_(place), wall_(place.wall), fence_(fence), leaves_(leaves), chord_(place.Chord()) {
    fence_.SetElevation(0);
    fence_.SetLineFlag(0);
    wall_.SetElevation(0);
  }

  std::unique_ptr<TDbDimension2> Measure(LocateMode mode) {
    ZYGeLine chord = chord_;
    chord.SetLineFlag(0);
    TADSGePoint3d crossing;
    if (chord.Intersection(fence_, crossing) == 0) return nullptr;
    jamb_ = chord_.NearPoint(crossing);
    const bool startIsNear = IsNear(wall_.StartPoint());
    end_ = startIsNear ? 0 : 1;

    std::vector<TADSGePoint3d> points;
    if (mode == kByPier) {
      for (const int end : {0, 1}) EndAtFirstCrossing(end);
      points.push_back(FaceEnd());
    } else {
      points.push_back(AxisAtEnd());
      if (mode == kByBoth) points.push_back(FaceEnd());
      const auto crossings = AxisCrossings();
      points.insert(points.end(), crossings.begin(), crossings.end());
    }
    if (mode == kByAxis) {
      const auto middle = chord_.MidPoint();
      points = {*std::min_element(points.begin(), points.end(),
                                  [&](const TADSGePoint3d& a, const TADSGePoint3d& b) {
                                    return a.Distance2d(middle) < b.Distance2d(middle);
                                  })};
    }
    return Build(points);
  }

 private:
  // On the side of the fence where the near jamb stands.
  bool IsNear(const TADSGePoint3d& point) const {
    return fence_.OnWhichSide(point) == fence_.OnWhichSide(jamb_);
  }

  // On the face towards the dimension line.
  TADSGePoint3d FaceEnd() const {
    const auto face = wall_.GetStandardSideCurve(wall_.OnWhichSide(fence_.EndPoint()));
    return end_ ? face.EndPoint() : face.StartPoint();
  }

  // In the drawing and in blocks.
  std::vector<TWallData> WallsAcross() const {
    std::vector<TWallData> walls;
    const auto add = [&](const AcDbEntity* entity) {
      const auto* const wall = TDbWall::cast(entity);
      if (!wall || RunAlike(wall->GetWallData(), wall_)) return;
      walls.push_back(wall->GetWallData());
      walls.back().SetElevation(0);
      walls.back().SetLineFlag(1);
    };
    for (const auto& leaf : leaves_) add(leaf.get());
    TADSGePointList fence;
    fence.Append(WcsToUcs(wall_.StartPoint()));
    fence.Append(WcsToUcs(wall_.EndPoint()));
    TPickEntSet crossed;
    crossed.Get(L"F", fence, nullptr, TRBList(RTDXF0, L"VEK_WALL,VEK_CURTAIN_WALL"));
    for (const auto* const wall : LiveObjects(crossed)) add(wall);
    return walls;
  }

  // Ends the wall where others first cross it beyond the opening, towards that end. Gives those others.
  std::vector<TWallData> EndAtFirstCrossing(int end) {
    const ZYGeCurveSegment base = wall_;
    // Measured from the other end, so that what lies beyond the opening has the greater distance.
    const double opening = base.PathDistance(jamb_, end);
    double first = std::numeric_limits<double>::infinity();
    TADSGePoint3d at;
    std::vector<TWallData> others;
    for (const TWallData& wall : WallsAcross()) {
      TADSGePoint3d points[2];
      const int count = base.Intersection(wall, points[0], points[1]);
      for (int i = 0; i < count; i++) {
        const double distance = base.PathDistance(points[i], end);
        if (distance <= opening + DistanceTolerance || distance > first + DistanceTolerance) continue;
        if (distance < first - DistanceTolerance) others.clear();
        first = distance;
        at = points[i];
        others.push_back(wall);
      }
    }
    if (!others.empty()) wall_.MoveEnd(end, at, others);
    return others;
  }

  // The walls that meet this one's end at the near side.
  std::vector<TWallData> WallsAtEnd() {
    if (place_.isInBlock) return EndAtFirstCrossing(end_);
    std::vector<TWallData> walls;
    for (const auto id : wall_.ends[end_].joined) {
      const TWallData joined((TEntitySet(id)));
      if (!joined.IsValid()) return {};
      walls.push_back(joined);
    }
    return walls;
  }

  // Where the axis of the wall at the end crosses this one; without such an axis the end of the face.
  TADSGePoint3d AxisAtEnd() {
    for (const TWallData& wall : WallsAtEnd()) {
      const auto axis = AxisAlong(wall, AcrossMiddle(wall), leaves_);
      if (!axis.IsValid()) break;
      if (RunAlike(axis, wall_)) continue;
      ZYGeCurveSegment line = wall_;
      line.SetLineFlag(1);
      TADSGePoint3d start, end, at, other;
      line.Polar(-wall_.GetWidth(), start, 1);
      line.Polar(-wall_.GetWidth(), end, 0);
      line.SetPoints(start, end);
      if (axis.Intersection(line, at, other) > 0) return at;
      break;
    }
    return FaceEnd();
  }

  std::vector<TADSGePoint3d> AxisCrossings() const {
    ZYGeCurveSegment base = wall_;
    base.SetLineFlag(1);
    std::vector<TADSGePoint3d> points;
    for (const auto& axes : {DrawnAxesAcross(base, L"LINE"), BlockAxesAcross(base, leaves_)})
      for (const auto& axis : axes) {
        TADSGePoint3d at, other;
        if (axis.IsLine() && !RunAlike(axis, base) && base.Intersection(axis, at, other) > 0 && IsNear(at))
          points.push_back(at);
      }
    return points;
  }

  std::unique_ptr<TDbDimension2> Build(const std::vector<TADSGePoint3d>& points) const {
    XThirdDimData record(chord_);
    record.side = chord_.OnWhichSide(fence_.EndPoint());
    record.lineDistance = std::fabs(chord_.GetDist2Me(fence_.EndPoint()));
    record.startDistance = std::max(record.lineDistance - kLongestExtension * DocGetPScale(), 0.0);
    auto dimension = CreateDimEntityFromVertexList(record);
    if (!dimension) return nullptr;
    for (const auto& point : points) dimension->AddSegment(point);
    AdjustTexts(*dimension);
    return dimension;
  }

  const PlacedOpening& place_;
  TWallData wall_;  // its ends move
  ZYGeLine fence_;
  const BlockLeaves& leaves_;
  ZYGeCurveSegment chord_;
  TADSGePoint3d jamb_;  // the near one
  int end_ = 0;         // of the wall, beyond that jamb
};

}  // namespace

std::unique_ptr<TDbDimension2> MeasureOpening(const PlacedOpening& place, const ZYGeLine& fence,
                                              LocateMode mode, const BlockLeaves& leaves) {
  return OpeningMeasure(place, fence, leaves).Measure(mode);
}
