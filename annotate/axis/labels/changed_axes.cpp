// Label sets take in axes and lose them.
#include "annotate/axis/labels/changed_axes.h"

#include <algorithm>
#include <optional>

#include "annotate/axis/lines/axis_pieces.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"

// Beyond the ends of an arc its leader runs on straight: a point there stands for the place where the leader
// through it begins.
static TADSGePoint3d LeaderStart(const ZYGeCurveSegment& axis, const TADSGePoint3d& point) {
  const auto nearest = axis.closestPointTo(point);
  TADSGePoint3d start = point;
  if (axis.IsArc() && (nearest == axis.StartPoint() || nearest == axis.EndPoint()))
    ZYGeCurveSegment(axis.GetCircle().GetCenterPt(), nearest, 0, 0).ProjectToMe(point, start);
  return start;
}

ZYGeCurveSegment AxisThrough(const TDbAxisLabelSet& set, const ZYGeCurveSegment& like,
                             const TADSGePoint3d& picked) {
  const auto point = LeaderStart(like, picked);
  auto first = set.GetAxis(0), second = set.GetAxis(1);
  first.SetLineFlag(0);
  second.SetLineFlag(0);
  TADSGePoint3d centre, other;
  if (!like.IsLine() || first.Intersection(second, centre, other) == 0)
    return like.Offset(like.OnWhichSide(point), std::fabs(like.GetDist2Me(point)));
  const double direction = acutAngle(centre, point);
  const auto start = PointAt(centre, direction, centre.Distance2d(like.StartPoint()));
  return ZYGeLine(start, PointAt(start, direction, like.GetLength()));
}

ZYGeCurveSegment AxisToAdd(const TDbAxisLabelSet& set, ZYGeCurveSegment axis) {
  const double inFront = set.GetArcNetCenter().Distance2d(set.GetAxis(0).StartPoint());
  if (axis.IsLine())
    axis.SetPoints(PointAt(axis.StartPoint(), axis.IDirection(0) + M_PI, inFront), axis.EndPoint());
  return axis;
}

// The axis of a set with its pieces along the line, drawn or not.
static ZYGeCurveSegment WithPiecesAlong(const ZYGeCurveSegment& line, const ZYGeCurveSegment& axis) {
  std::vector<ZYGeCurveSegment> pieces = {axis};
  if (!IsSameAxis(axis, line)) pieces.push_back(line);
  for (const TEntitySet piece : FindPieces(line)) pieces.emplace_back(piece);
  return JoinPieces(pieces).front();
}

// The ends of the axis go into the rows that the set has before the change, which may move its own.
static bool ChangeWithRows(TDbAxisLabelSet& set, const ZYGeCurveSegment& axis, int flags,
                           Renumbering renumber, const std::function<void()>& change) {
  std::vector<NewAxisEnd> ends;
  for (const int side : {0, 1})
    if (TDbAxisLabelSet::SidesWithLabel(flags) & (1 << side)) ends.push_back(FindRowsFor(set, axis, side));
  if (set.upgradeOpen() != Acad::eOk) return false;
  const bool wereCrowded = ChangeLabels(set, renumber, change);
  set.downgradeOpen();
  AddToRows(ends);
  return wereCrowded;
}

static bool AddPiece(TDbAxisLabelSet& set, int index, const ZYGeCurveSegment& piece, int flags) {
  const auto axis = WithPiecesAlong(piece, set.GetAxis(index));
  return ChangeWithRows(set, axis, flags, kKeepOthers, [&] {
    set.SetAxis(index, axis);
    set.SetAxisVisSides(index, set.GetAxisVisSides(index) | TDbAxisLabelSet::SidesWithLabel(flags));
  });
}

// The first ray of a set takes its direction from the second: away from where they meet. What its sides show
// turns with it.
static void PrepareForSecondRay(TDbAxisLabelSet& set, const ZYGeCurveSegment& second) {
  auto first = set.GetAxis(0), other = second;
  if (set.GetAxisNum() != 1 || !first.IsLine() || !second.IsLine()) return;
  first.SetLineFlag(0);
  other.SetLineFlag(0);
  TADSGePoint3d centre, unused;
  if (first.Intersection(other, centre, unused) == 0) return;
  if (centre.Distance2d(first.EndPoint()) < centre.Distance2d(first.StartPoint())) {
    if (const int sides = set.GetVisSides(); sides == 1 || sides == 2) set.SetVisSides(3 - sides);
    const double lengths[] = {set.GetLeaderLen(0, kPaper), set.GetLeaderLen(1, kPaper)};
    for (const int side : {0, 1}) set.SetLeaderLen(side, lengths[1 - side], kPaper);
  }
  const AcGeVector3d from = first.FarPoint(centre) - centre, to = second.FarPoint(centre) - centre;
  const bool isClockwise = from.crossProduct(to).z < 0;
  set.m_wOrient = static_cast<uint16_t>(isClockwise ? set.m_wOrient | TDbAxisLabelSet::kGrowsClockwise
                                                    : set.m_wOrient & ~TDbAxisLabelSet::kGrowsClockwise);
}

bool AddDrawnAxis(TDbAxisLabelSet& set, const ZYGeCurveSegment& drawn, int flags, Renumbering renumber) {
  if (const int there = FindInLine(set, drawn); there >= 0) return AddPiece(set, there, drawn, flags);
  return ChangeWithRows(set, drawn, flags, renumber, [&] {
    PrepareForSecondRay(set, drawn);
    set.AddAxis(AxisToAdd(set, drawn), flags, nullptr, renumber);
  });
}

// The axis that is drawn where the straight line is, from end to end, and runs like it. A line may also be
// the tangent that stands for a circle.
static std::optional<ZYGeCurveSegment> FindDrawn(const ZYGeCurveSegment& line) {
  std::vector<ZYGeCurveSegment> pieces;
  for (const TEntitySet piece : FindPieces(line)) pieces.emplace_back(piece);
  if (pieces.empty() || !pieces[0].IsLine()) return {};
  const auto axis = JoinPieces(pieces).front();
  return MustTurn({}, line, axis) ? Reversed(axis) : axis;
}

static ZYGeCurveSegment Lengthened(const ZYGeCurveSegment& line, double atStart, double atEnd) {
  TADSGePoint3d start, end;
  line.Polar(-atStart, start, 1);
  line.Polar(-atEnd, end, 0);
  return {start, end, 0};
}

// Where the rows are for a new axis of a straight grid. One that was drawn as long as the copy of the clicked
// axis gets the rows of that. But people also draw up to the last crossing, past it, or up to the circles:
// any other goes on beyond the axes across it as far as most of the grid do, and so ends level with its
// front. Single ones may end at a partition, or between two fronts.
static ZYGeCurveSegment EvenedOut(const TDbAxisLabelSet& set, const ZYGeCurveSegment& copy) {
  const double near = FromMillimetres(300);  // lines may stop just short of the last crossing, too
  const auto drawn = FindDrawn(copy);
  if (!drawn || (drawn->StartPoint().Distance2d(copy.StartPoint()) <= near &&
                 drawn->EndPoint().Distance2d(copy.EndPoint()) <= near))
    return copy;
  double further[2];
  for (const int side : {0, 1}) {
    std::vector<double> others;
    for (int i = 0; i < set.GetAxisNum(); i++)
      others.push_back(WayToLastAcross(Lengthened(set.GetAxis(i), near, near), side));
    const auto middle = others.begin() + std::ssize(others) / 2;
    std::nth_element(others.begin(), middle, others.end());
    further[side] = WayToLastAcross(Lengthened(*drawn, near, near), side) - *middle;
  }
  // In a grid that is drawn from crossing to crossing a short axis would have no length.
  const bool hasLength = drawn->GetLength() + further[0] + further[1] > VekGeLib::DistanceTolerance;
  return hasLength ? Lengthened(*drawn, further[0], further[1]) : *drawn;
}

bool AddAxisThrough(TDbAxisLabelSet& set, const ZYGeCurveSegment& like, const TADSGePoint3d& point, int flags,
                    const wchar_t* number, Renumbering renumber) {
  const auto line = AxisThrough(set, like, point);
  const bool isTyped = number && *number;
  if (const int there = isTyped ? -1 : FindInLine(set, line); there >= 0)
    return AddPiece(set, there, line, flags);
  return ChangeWithRows(set, set.IsArcAxisNet() ? line : EvenedOut(set, line), flags, renumber,
                        [&] { set.AddLabel(LeaderStart(like, point), flags, number, renumber); });
}

void RemoveAxes(TDbAxisLabelSet& set, const std::set<int>& indices, Renumbering renumber) {
  ChangeLabels(set, renumber, [&] {
    for (auto index = indices.rbegin(); index != indices.rend(); ++index) set.RemoveLabel(*index, renumber);
    if (renumber) CountDownToFirst(set);
  });
  if (!set.IsValid()) set.erase();  // nobody would see it again
}

void RemoveRecordedLabels(const TAllAxis& removed, Renumbering renumber) {
  for (const auto& [id, indices] : removed)
    if (const ObjectGuard<TDbAxisLabelSet> set(id, AcDb::kForWrite); set) RemoveAxes(*set, indices, renumber);
}
