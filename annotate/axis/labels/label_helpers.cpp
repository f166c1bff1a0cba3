// Label sets, their numbers and their rows of dimensions.
#include "annotate/axis/labels/label_helpers.h"

#include "annotate/dimension/create/point_editing.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_relations.h"
#include "platform/kernel/entities/axis/axis_net.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"

TADSGePoint3d g_ptDimSortRef;

bool SetAllAxisLabelSetsEditing(int value) {
  TPickEntSet sets;
  if (sets.Get(L"A", nullptr, nullptr, TRBList(RTDXF0, L"VEK_AXIS_LABEL")) != RTNORM) return false;
  for (const auto id : sets) {
    const ObjectGuard<TDbAxisLabelSet> set(id, AcDb::kForWrite);
    if (!set) continue;
    set->assertWriteEnabled();
    set->m_nEditing = value;
  }
  return true;
}

bool AskAxisNumber(const wchar_t* prompt, CString& number) {
  VekGeLib::adsout << prompt << L"(.空号)<" << number << L">: ";
  wchar_t answer[512] = L"";
  if (acedGetString(0, L"", answer) != RTNORM) return false;
  if (*answer) number = CString(answer) == L"." ? L"" : answer;
  return true;
}

bool IsCompoundAxisNumber(const wchar_t* number) {
  const CString text = number;
  return text.GetLength() >= 2 && !VekExport::IsDigital(text) && !IsSubAxisNumber(text);
}

int FindFirstMainLabel(const TDbAxisLabelSet& set) {
  return FindFirstMainLabelExcept(set, -1);
}

int FindFirstMainLabelExcept(const TDbAxisLabelSet& set, int except) {
  for (int i = 0; i < set.GetAxisNum(); i++)
    if (i != except && !IsSubAxisNumber(set.GetLabel(i))) return i;
  return -1;
}

bool FindIntInArray(const AcArray<int>& array, int value, int& index, int start) {
  for (int i = start; i < array.length(); i++)
    if (array[i] == value) return index = i, true;
  return false;
}

int CompareDimsByRefPointDistance(TEntitySet a, TEntitySet b) {
  const auto distance = [](const TEntitySet& entity) {
    const ObjectGuard<TDbDimension2> dimension(entity, AcDb::kForRead);
    TADSGePoint3d foot;
    if (!dimension || dimension->GetDimCurve().ProjectToMe(g_ptDimSortRef, foot) != RTNORM) return 0.0;
    return g_ptDimSortRef.Distance2d(foot);
  };
  return distance(b) > distance(a) ? -1 : 1;
}

int IsDimLineNearer(TEntitySet a, TEntitySet b) {
  const auto distance = [](const TEntitySet& entity) {
    const ObjectGuard<TDbDimension2> dimension(entity, AcDb::kForRead);
    return dimension ? std::fabs(dimension->GetDist2DimLine(1)) : 0.0;
  };
  return distance(a) - distance(b) <= VekGeLib::DistanceTolerance;
}

bool IsSameAxis(const ZYGeCurveSegment& axis, const ZYGeCurveSegment& drawn) {
  if (drawn.IsCircle()) {
    // Its tangent stands for it.
    const auto centre = drawn.GetCircle().GetCenterPt();
    const AcGeVector3d out = axis.StartPoint() - centre;
    return axis.IsLine() &&
           std::fabs(out.length() - drawn.GetCircle().GetRadius()) < VekGeLib::DistanceTolerance &&
           std::fabs(out.normal().dotProduct(axis.Direction3d())) < VekGeLib::_angSnap;
  }
  if (!SameLine(axis, drawn)) return false;
  // On one line there may be a ray on the other side of the centre, or the axis of another grid.
  const auto common = axis.closestPointTo(drawn.MidPoint());
  const auto isEnd = [&](const ZYGeCurveSegment& curve) {
    return common == curve.StartPoint() || common == curve.EndPoint();
  };
  return common.Distance2d(drawn.closestPointTo(common)) <= VekGeLib::DistanceTolerance &&
         !(isEnd(axis) && isEnd(drawn));
}

static TPickEntSet LabelSetsHere() {
  TPickEntSet sets;
  sets.Get(L"A", nullptr, nullptr, TRBList(RTDXF0, L"VEK_AXIS_LABEL"));
  return sets;
}

FramedNumbers NumbersIn(const TDbAxisLabelSet& set, const ZYGePoly2D& window, bool hidden) {
  FramedNumbers numbers;
  for (int i = 0; i < set.GetAxisNum(); i++)
    for (const int side : {0, 1})
      if ((hidden || set.GetVisSides() & set.GetAxisVisSides(i) & (1 << side)) &&
          GetPtPolyRelation(set.GetLabelCenter(i, side), window) != kOff)
        numbers.emplace_back(i, side);
  return numbers;
}

std::vector<ChosenNumbers> FindNumbersIn(const ZYGePoly2D& window, bool hidden) {
  std::vector<ChosenNumbers> found;
  for (const auto id : LabelSetsHere()) {
    const ObjectGuard<TDbAxisLabelSet> set(id, AcDb::kForRead);
    if (!set) continue;
    if (auto numbers = NumbersIn(*set, window, hidden); !numbers.empty())
      found.push_back({id, std::move(numbers)});
  }
  return found;
}

void KeepAxes(TDbAxisLabelSet& set, const std::vector<int>& axes) {
  const int sides = set.GetVisSides();
  set.SetVisSides(0);  // circles that show come back to their axes when a neighbour goes
  for (int i = set.GetAxisNum() - 1; i >= 0; i--)
    if (std::find(axes.begin(), axes.end(), i) == axes.end()) set.RemoveLabel(i, 0);
  set.SetVisSides(sides);
}

double LeaderLength(const TDbAxisLabelSet& set, int index, int side) {
  const auto axis = set.GetAxis(index);
  const auto end = side == 0 ? axis.StartPoint() : axis.EndPoint(), circle = set.GetLabelCenter(index, side);
  const double radius = set.GetCirRadius(0);
  if (set.IsArcAxisNet() && !set.IsArcAxis()) {
    const auto centre = set.GetArcNetCenter();
    return std::fabs(centre.Distance2d(circle) - centre.Distance2d(end)) - radius;
  }
  return AcGeVector3d(circle - end).dotProduct(PointAt({}, axis.IDirection(side) + M_PI, 1)) - radius;
}

void HideAxisByAxis(TDbAxisLabelSet& set, int sides) {
  for (const int side : {0, 1}) {
    if (!(sides & (1 << side)) || set.GetVisSides() & (1 << side)) continue;
    set.HideSide(side, 0);
    for (int i = 0; i < set.GetAxisNum(); i++) set.HideAxisLabel(i, side, 1);
  }
}

std::vector<LabelledAxis> FindLabelledAxes(const ZYGeCurveSegment& drawn) {
  std::vector<LabelledAxis> found;
  for (const auto id : LabelSetsHere()) {
    const ObjectGuard<TDbAxisLabelSet> set(id, AcDb::kForRead);
    for (int i = 0; set && i < set->GetAxisNum(); i++)
      if (IsSameAxis(set->GetAxis(i), drawn)) {
        found.push_back({id, i});
        break;
      }
  }
  return found;
}

// The rows of dimensions beyond the ends of an axis, by side.
struct AxisRows {
  TPickEntSet dimensions[2];
};

// Outwards from the end of an axis as far as its circle, in the axis's own direction there: an arc's chord
// would miss the rows, and an axis that ends short has a longer way to them.
static ZYGeLine WayToLabel(const TDbAxisLabelSet& set, int index, int side) {
  const auto axis = set.GetAxis(index);
  const auto end = side == 0 ? axis.StartPoint() : axis.EndPoint();
  return {end, PointAt(end, axis.IDirection(side) + M_PI, end.Distance2d(set.GetLabelCenter(index, side)))};
}

static TPickEntSet DimensionsAcross(const ZYGeLine& way) {
  TADSGePointList fence;
  fence.Append(WcsToUcs(way.StartPoint()));
  fence.Append(WcsToUcs(way.EndPoint()));
  TPickEntSet crossed;
  crossed.Get(L"F", fence, nullptr, TRBList(RTDXF0, L"VEK_DIMENSION2"));
  return crossed;
}

TPickEntSet FindRowsOnSide(const TDbAxisLabelSet& set, int side) {
  TPickEntSet rows;
  for (int i = 0; i < set.GetAxisNum(); i++) rows += DimensionsAcross(WayToLabel(set, i, side));
  return rows;
}

// Looks along the axes whose ends stand where those of `axis` do. flags: TDbAxisLabelSet::kNoLabelAtStart and
// kNoLabelAtEnd leave a side out.
static AxisRows FindAxisRows(const TDbAxisLabelSet& set, const ZYGeCurveSegment& axis, int flags) {
  AxisRows rows;
  const double near = std::floor(VekExport::GetPickBoxWcs());
  for (int side = 0; side < 2; side++) {
    if (flags & (side == 0 ? TDbAxisLabelSet::kNoLabelAtStart : TDbAxisLabelSet::kNoLabelAtEnd)) continue;
    const auto reference = side == 0 ? axis.StartPoint() : axis.EndPoint();
    for (int i = 0; i < set.GetAxisNum(); i++) {
      const auto way = WayToLabel(set, i, side);
      if (way.StartPoint().Distance2d(reference) <= near || way.EndPoint().Distance2d(reference) < near)
        rows.dimensions[side] += DimensionsAcross(way);
    }
  }
  return rows;
}

static void AddPoint(const TEntitySet& entity, const TADSGePoint3d& point) {
  const ObjectGuard<TDbDimension2> dimension(entity, AcDb::kForWrite);
  if (!dimension) return;
  dimension->AddSegment(point);
  AdjustTexts(*dimension);
}

// A row that showed the whole length of the bays still does so when an axis came beyond their ends.
static void KeepWhole(const TEntitySet& entity, const TEntitySet& baysBeside) {
  const ObjectGuard<TDbDimension2> whole(entity, AcDb::kForWrite), bays(baysBeside, AcDb::kForRead);
  if (!whole || !bays || whole->GetSegmentNum() != 1) return;
  const auto ends = whole->GetPolySegOnDimLine(), axes = bays->GetPolySegOnDimLine();
  TADSGePoint3d start = ends[0], end = ends[1];
  const int from = bays->HitTestOnPoint(start), to = bays->HitTestOnPoint(end);
  if (from < 0 || to < 0 || std::abs(from - to) < bays->GetSegmentNum() - 1) return;
  for (const auto& outermost : {*axes.First(), *axes.Last()})
    if (whole->AddSegment(outermost)) whole->FindAndRemoveSegment(whole->GetPolySegOnDimLine()[1]);
  AdjustTexts(*whole);
}

// Gives the point of a new axis to the rows that take it: the nearer of two, the first two of more; a single
// one is left alone. One that shows the whole length grows with the outermost axes.
static void AddPointToRows(const TPickEntSet& dimensions, const TADSGePoint3d& axisEnd,
                           const TADSGePoint3d& point) {
  TDPtrList<TEntitySet> rows;
  for (const auto id : dimensions) rows.Append(new TEntitySet(id));
  if (rows.Length() < 2) return;
  g_ptDimSortRef = axisEnd;
  rows.Sort(CompareDimsByRefPointDistance);
  if (rows.Length() == 2 && !IsDimLineNearer(rows[0], rows[1])) rows.Reverse();
  const int taking = rows.Length() == 2 ? 1 : 2;
  for (int i = 0; i < taking; i++) AddPoint(rows[i], point);
  for (int i = taking; i < rows.Length(); i++) KeepWhole(rows[i], rows[taking - 1]);
}

// The line of a new axis through the point.
static ZYGeCurveSegment NewAxisLine(const TDbAxisLabelSet& set, const ZYGeCurveSegment& axis,
                                    const TADSGePoint3d& point) {
  auto first = set.GetAxis(0), second = set.GetAxis(1);
  first.SetLineFlag(0);
  second.SetLineFlag(0);
  TADSGePoint3d centre, other;
  if (!axis.IsLine() || first.Intersection(second, centre, other) == 0)
    return axis.Offset(axis.OnWhichSide(point), std::fabs(axis.GetDist2Me(point)), 1);
  const double direction = acutAngle(centre, point);
  const auto start = PointAt(centre, direction, centre.Distance2d(axis.StartPoint()));
  return ZYGeLine(start, PointAt(start, direction, axis.GetLength()));
}

// Beyond the ends of an arc its leader runs on straight: a point there stands for the place where the leader
// through it begins.
static TADSGePoint3d LeaderStart(const ZYGeCurveSegment& axis, const TADSGePoint3d& point) {
  const auto nearest = axis.closestPointTo(point);
  TADSGePoint3d start = point;
  if (axis.IsArc() && (nearest == axis.StartPoint() || nearest == axis.EndPoint()))
    ZYGeCurveSegment(axis.GetCircle().GetCenterPt(), nearest, 0, 0).ProjectToMe(point, start);
  return start;
}

ZYGeCurveSegment AxisToAdd(const TDbAxisLabelSet& set, ZYGeCurveSegment axis) {
  const double inFront = set.GetArcNetCenter().Distance2d(set.GetAxis(0).StartPoint());
  if (axis.IsLine())
    axis.SetPoints(PointAt(axis.StartPoint(), axis.IDirection(0) + M_PI, inFront), axis.EndPoint());
  return axis;
}

// add: writes the new axis into the set; `line` is where it stands.
template <class AddAxis>
static void AddWithRows(TDbAxisLabelSet& set, const ZYGeCurveSegment& like, const ZYGeCurveSegment& line,
                        int flags, AddAxis add) {
  // The rows are those that the set has now; the new axis may change its ends.
  const auto rows = FindAxisRows(set, like, flags);
  if (set.upgradeOpen() != Acad::eOk) return;
  add();
  set.downgradeOpen();
  AddPointToRows(rows.dimensions[0], like.StartPoint(), line.StartPoint());
  AddPointToRows(rows.dimensions[1], like.EndPoint(), line.EndPoint());
}

void AddAxisAndDimensionPoints(TDbAxisLabelSet& set, const ZYGeCurveSegment& like,
                               const TADSGePoint3d& picked, int flags, const wchar_t* number, int renumber) {
  const auto point = LeaderStart(like, picked);
  AddWithRows(set, like, NewAxisLine(set, like, point), flags,
              [&] { set.AddLabel(point, flags, number, renumber); });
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
    const double lengths[] = {set.GetLeaderLen(0, 1), set.GetLeaderLen(1, 1)};
    for (const int side : {0, 1}) set.SetLeaderLen(side, lengths[1 - side], 1);
  }
  const AcGeVector3d from = first.FarPoint(centre) - centre, to = second.FarPoint(centre) - centre;
  const bool isClockwise = from.crossProduct(to).z < 0;
  set.m_wOrient = static_cast<uint16_t>(isClockwise ? set.m_wOrient | TDbAxisLabelSet::kGrowsClockwise
                                                    : set.m_wOrient & ~TDbAxisLabelSet::kGrowsClockwise);
}

void AddAxisAndDimensionPoints(TDbAxisLabelSet& set, const ZYGeCurveSegment& like,
                               const ZYGeCurveSegment& drawn, int flags, int renumber) {
  AddWithRows(set, like, drawn, flags, [&] {
    PrepareForSecondRay(set, drawn);
    set.AddAxis(AxisToAdd(set, drawn), flags, nullptr, renumber);
  });
}
