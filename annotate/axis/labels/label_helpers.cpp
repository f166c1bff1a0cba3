// Label sets, their numbers and their rows of dimensions.
#include "annotate/axis/labels/label_helpers.h"

#include "annotate/dimension/create/point_editing.h"
#include "annotate/frame/coordinates.h"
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

// The rows of dimensions beyond the ends of an axis, by side.
struct AxisRows {
  TPickEntSet dimensions[2];
};

// Looks along the axes whose ends stand where those of `axis` do. flags: TDbAxisLabelSet::kNoLabelAtStart and
// kNoLabelAtEnd leave a side out.
static AxisRows FindAxisRows(const TDbAxisLabelSet& set, const ZYGeCurveSegment& axis, int flags) {
  AxisRows rows;
  const double near = std::floor(VekExport::GetPickBoxWcs());
  for (int side = 0; side < 2; side++) {
    if (flags & (side == 0 ? TDbAxisLabelSet::kNoLabelAtStart : TDbAxisLabelSet::kNoLabelAtEnd)) continue;
    const auto endOf = [&](const ZYGeCurveSegment& curve) {
      return side == 0 ? curve.StartPoint() : curve.EndPoint();
    };
    const auto reference = endOf(axis);
    for (int i = 0; i < set.GetAxisNum(); i++) {
      // Outwards from the end as far as its circle, in the axis's own direction there: an arc's chord would
      // miss the rows, and an axis that ends short has a longer way to them.
      const auto curve = set.GetAxis(i);
      const auto end = endOf(curve);
      const auto beyond =
          PointAt(end, curve.IDirection(side) + M_PI, end.Distance2d(set.GetLabelCenter(i, side)));
      const bool isThere = end.Distance2d(reference) <= near || beyond.Distance2d(reference) < near;
      if (!isThere) continue;
      VekExport::AssureOnScreen(end, beyond);
      TADSGePointList fence;
      fence.Append(WcsToUcs(end));
      fence.Append(WcsToUcs(beyond));
      TPickEntSet crossed;
      if (crossed.Get(L"F", fence, nullptr, TRBList(RTDXF0, L"VEK_DIMENSION2")) == RTNORM)
        rows.dimensions[side] += crossed;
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
  TDbAxisLabelSet::KeepTextOffLeaders(*bays, *whole);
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

void AddAxisAndDimensionPoints(TDbAxisLabelSet& set, const ZYGeCurveSegment& like,
                               const TADSGePoint3d& picked, int flags, const wchar_t* number, int renumber) {
  const auto point = LeaderStart(like, picked);
  // The rows are those that the set has now; the new axis may change its ends.
  const auto rows = FindAxisRows(set, like, flags);
  const auto line = NewAxisLine(set, like, point);
  if (set.upgradeOpen() != Acad::eOk) return;
  set.AddLabel(point, flags, number, renumber);
  set.downgradeOpen();
  AddPointToRows(rows.dimensions[0], like.StartPoint(), line.StartPoint());
  AddPointToRows(rows.dimensions[1], like.EndPoint(), line.EndPoint());
}
