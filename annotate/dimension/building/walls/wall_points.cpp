// Points along walls.
#include "annotate/dimension/building/walls/wall_points.h"

#include <algorithm>
#include <optional>

#include "annotate/dimension/building/axes.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/entity_sets.h"

// Gives 0 where the wall's end has no column outline, so that MeasuredLine can add it without a
// check.
static double LongestSide(AcDbObjectId column) {
  ZYGePoly2D outline;
  double longest = 0;
  if (!GetColumnOutline(column, outline)) return 0;
  // The modulo closes the outline: the last vertex is measured against the first.
  for (int i = 0; i < outline.Length(); i++)
    longest = std::max(longest, outline[i].Distance2d(outline[(i + 1) % outline.Length()]));
  return longest;
}

ZYGeCurveSegment MeasuredLine(const TWallData& wall) {
  ZYGeCurveSegment line = wall;
  line.SetLineFlag(1);
  line.SetElevation(0);
  if (!line.IsLine()) return line;
  TADSGePoint3d start, end;
  // A negative distance leads outwards from the end. A wall 240 thick gains 2 * 240 = 480 there,
  // or 2 * (240 + 500) = 1480 with a column of 500 by 500.
  line.Polar(-2 * (wall.GetWidth() + LongestSide(wall.GetStartColumnId())), start, 1);
  line.Polar(-2 * (wall.GetWidth() + LongestSide(wall.GetEndColumnId())), end, 0);
  // After this the record's first point may belong to the wall's end instead of its start, so code
  // that handles an end must not equate the two.
  return start < end ? ZYGeCurveSegment(start, end, 0) : ZYGeCurveSegment(end, start, 0);
}

std::vector<TADSGePoint3d> CrossingsOf(const ZYGeCurveSegment& line, const Curves& axes) {
  // About 1.1 degrees. The absolute sine treats opposite directions alike, so an axis drawn the
  // other way along the wall is left out too.
  constexpr double kAlong = 0.02;  // sine
  std::vector<TADSGePoint3d> crossings;
  for (const auto& axis : axes) {
    TADSGePoint3d points[2];
    const int count = line.Intersection(axis, points[0], points[1]);
    // Directions are compared at the crossing itself, since on an arc they change from point to
    // point.
    std::copy_if(points, points + count, std::back_inserter(crossings), [&](const TADSGePoint3d& at) {
      return std::fabs(std::sin(line.Direction(at) - axis.Direction(at))) > kAlong;
    });
  }
  return crossings;
}

void AddJambs(XThirdDimData& record, const TDbWall& wall) {
  TDPtrList<TOpeningData> openings;
  wall.GetOpenings(openings);
  // Runs backwards so that a removal does not shift the openings still to be looked at.
  for (int i = openings.Length() - 1; i >= 0; i--)
    if (openings[i].m_wFlags & TOpeningData::kNotDimensioned) openings.Remove(i);
  wall.GetOpeningSidePoints(wall.GetWallData(), openings, record);
}

namespace {

// Fills a record that at first holds the two ends of the measured line. Collect replaces these by
// column faces if asked, adds the axes, and finally drops the ends that are still provisional. The
// record thus has outer limits for as long as points are being inserted.
class WallPoints {
 public:
  WallPoints(XThirdDimData& record, const TWallData& wall) : record_(record), wall_(wall) {
    base_.SetElevation(0);
    base_.SetLineFlag(1);
  }

  // False: nothing marks the wall.
  bool Collect(bool fromColumns) {
    if (fromColumns)
      for (const int end : {0, 1}) BeginAtColumn(end);
    // A round wall was not lengthened by MeasuredLine, so its ends are real ones and stay; it is
    // dimensioned even if no axis crosses it.
    if (!base_.IsLine()) return AddCrossings(base_, PlanParts().AxesAcross(base_)), true;

    // Must follow the column step, because it looks for axes within the span the record has by
    // now.
    const bool crossesColumn = AddAxesThroughColumns();
    for (const auto& axis : PlanParts().AxesAcross(AcrossMiddle(wall_)))
      if (!axis_.IsValid() && RunAlike(axis, base_)) axis_ = axis;
    // Makes the axis endless: one drawn from -1000 to 5000 still has to meet cross axes at 6000
    // and 9000.
    axis_.SetLineFlag(0);
    // If an axis runs through a column, the neighbours are not even asked. The face ends are the
    // fallback when neither source gives a point.
    if (crossesColumn || !AddAxesOfNeighbours())
      for (const int end : {0, 1}) record_.Insert(NearFaceEnd(end));
    AddAxesAcrossBody();

    // The ends of the measured line go, unless columns have taken their place.
    const int provisional = !isFixed_[0] + !isFixed_[1];
    // With both ends provisional, four points are needed: those two and two real ones that remain
    // after them. With both ends fixed by columns, the two are enough.
    if (record_.Length() < 2 + provisional && !crossesColumn) return false;
    if (record_.Length() > 2) {
      if (!isFixed_[1]) record_.Remove(record_.Length() - 1);
      if (!isFixed_[0]) record_.Remove(0);
    }
    return true;
  }

 private:
  AcDbObjectId ColumnAt(int end) const { return end ? wall_.GetEndColumnId() : wall_.GetStartColumnId(); }

  void BeginAtColumn(int end) {
    ZYGePoly2D outline;
    if (!GetColumnOutline(ColumnAt(end), outline)) return;
    // Its inner face: what reaches farthest into the wall.
    std::optional<double> deepest;
    const auto take = [&](const TADSGePoint3d& point) {
      // Counted from the wall's end inwards, so the greatest value is the face of the column
      // nearest to the middle of the wall.
      const double deep = base_.PathDistance(point, end == 0);
      if (!deepest || deep > *deepest) deepest = deep;
    };
    ZYGeCurveSegment endless = base_;
    endless.SetLineFlag(0);
    for (int i = 0; i < outline.TotalSegments(); i++) {
      ZYGeCurveSegment side;
      if (outline.Nth(i, side) != RTNORM) continue;
      TADSGePoint3d points[] = {side.StartPoint(), side.EndPoint()};
      // The endpoints of an arc may lie anywhere on a round column, so its crossings with the
      // endless base line are taken instead. A round column 500 across at the end of a 6000 wall
      // leaves 5750.
      const int count = side.IsLine() ? 2 : side.Intersection(endless, points[0], points[1]);
      std::for_each(points, points + count, take);
    }
    if (!deepest) return;
    TADSGePoint3d face;
    base_.Polar(*deepest, face, end == 0);
    // The measured line may run against the wall, so the nearer end of the record is looked up.
    // isFixed_ therefore counts by the record's ends, not by the wall's.
    const bool isLast = face.Distance2d(*record_.Last()) < face.Distance2d(*record_.First());
    record_.Replace(isLast ? record_.Length() - 1 : 0, new TADSGePoint3d(face));
    isFixed_[isLast] = true;
  }

  bool AddAxesThroughColumns() {
    // Fixed before the first insertion; axes that pass a column but miss this span are skipped, as
    // are those that run along the wall.
    const ZYGeCurveSegment whole(*record_.First(), *record_.Last(), 0);
    bool found = false;
    for (const int end : {1, 0}) {
      ZYGePoly2D outline;
      if (!GetColumnOutline(ColumnAt(end), outline)) continue;
      for (int i = 0; i < outline.TotalSegments(); i++) {
        ZYGeCurveSegment side;
        outline.Nth(i, side);
        for (const auto& axis : PlanParts().AxesAcross(side, L"LINE")) {
          TADSGePoint3d at, other;
          if (RunAlike(axis, base_) || whole.Intersection(axis, at, other) == 0) continue;
          record_.Insert(at);
          found = true;
        }
      }
    }
    return found;
  }

  // Where the axes of the walls that join at the ends cross the wall's own. False: none does.
  bool AddAxesOfNeighbours() {
    if (!axis_.IsValid()) return false;
    std::vector<TADSGePoint3d> crossings[2];
    for (const int end : {0, 1})
      for (const auto id : wall_.ends[end].joined) {
        const TWallData joined((TEntitySet(id)));
        if (!joined.IsValid()) continue;
        // The diagonal goes from one face to the other, so it also meets an axis that lies off the
        // middle of the joined wall.
        const ZYGeLine diagonal(joined.GetStandardSideCurve(0).StartPoint(),
                                joined.GetStandardSideCurve(1).EndPoint());
        const auto axis = AxisAlong(PlanParts(), joined, diagonal);
        TADSGePoint3d at, other;
        if (axis.IsValid() && axis_.Intersection(axis, at, other) > 0) crossings[end].push_back(at);
      }
    // Nothing has been inserted yet, so the caller can fall back on the face ends at both sides.
    if (crossings[0].empty() && crossings[1].empty()) return false;
    for (const int end : {0, 1}) {
      // Once one end has an axis, the other needs a point too: a free end gives the end of the
      // base line, a joined one without an axis the end of the near face.
      const bool isFree = wall_.ends[end].joined[0].isNull() && wall_.ends[end].joined[1].isNull();
      if (isFree) crossings[end].push_back(end ? base_.EndPoint() : base_.StartPoint());
      if (crossings[end].empty()) crossings[end].push_back(NearFaceEnd(end));
      for (const auto& at : crossings[end]) record_.Insert(at);
    }
    return true;
  }

  TADSGePoint3d NearFaceEnd(int end) const {
    const auto left = wall_.GetStandardSideCurve(0), right = wall_.GetStandardSideCurve(1);
    // The near face is the one closer to basePoint, which must be set before the points are
    // collected; at equal distances the left one is taken.
    const bool isLeft =
        std::fabs(left.GetDist2Me(record_.basePoint)) <= std::fabs(right.GetDist2Me(record_.basePoint));
    const auto& face = isLeft ? left : right;
    return end ? face.EndPoint() : face.StartPoint();
  }

  // Along the longer face, round the wall's end and back along the other.
  void AddAxesAcrossBody() {
    const auto left = wall_.GetStandardSideCurve(0), right = wall_.GetStandardSideCurve(1);
    const bool isLeft = left.GetLength() > right.GetLength();
    const auto &longer = isLeft ? left : right, &other = isLeft ? right : left;
    TADSGePoint3d atStart, atEnd;
    other.ProjectToMe(longer.StartPoint(), atStart);
    other.ProjectToMe(longer.EndPoint(), atEnd);
    // The legs only find the axes; the points are their crossings with this one line, which keeps
    // the chain straight.
    const auto line = axis_.IsValid() ? axis_ : wall_.GetLongBaseLine();
    for (const auto& leg : {ZYGeLine(longer.StartPoint(), longer.EndPoint()),
                            ZYGeLine(longer.EndPoint(), atEnd), ZYGeLine(atEnd, atStart)})
      AddCrossings(line, PlanParts().AxesAcross(leg));
  }

  void AddCrossings(const ZYGeCurveSegment& line, const Curves& axes) {
    for (const auto& at : CrossingsOf(line, axes)) record_.Insert(at);
  }

  XThirdDimData& record_;
  const TWallData& wall_;
  // Initialised from wall_, so it has to stay declared after it.
  ZYGeCurveSegment base_ = wall_;
  ZYGeCurveSegment axis_;  // that runs along the wall; it may be drawn shorter
  bool isFixed_[2] = {false, false};
};

}  // namespace

// Jambs come after Collect so that they do not count as marks: openings alone do not save a
// straight wall without points, whose record is emptied.
void BuildWallSegmentDims(XThirdDimData& record, const TDbWall& wall, bool fromColumns) {
  if (WallPoints(record, wall.GetWallData()).Collect(fromColumns))
    AddJambs(record, wall);
  else
    record.Free();
}
