// Lists of points and their order along a curve.
#include "platform/kernel/geometry/point_list.h"

#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/options.h"

int TADSGePointList::NewAppend(const TADSGePoint3d& p) {
  const int index = IndexOf(&p);
  return index < 0 ? Append(p) : index;
}

TADSGePoint3d TADSGePointList::Center() const {
  TADSGePoint3d sum;
  for (const auto& p : *this) sum += p;
  return IsEmpty() ? sum : sum / Length();
}

TPointList::TPointList(const TADSGePoint3d& a, const TADSGePoint3d& b) {
  Append(a);
  Append(b);
}
TPointList::TPointList(const TPointList& other) : TADSGePointList(other) {
  if (other.reference_) SetReference(*other.reference_);
}
TPointList::~TPointList() = default;

ZYGeCurveSegment TPointList::Reference() const {
  if (reference_) return *reference_;
  return Length() < 2 ? ZYGeCurveSegment() : ZYGeCurveSegment(*First(), *Last(), 0);
}

void TPointList::SetReference(const ZYGeCurveSegment& curve) {
  reference_ = std::make_unique<ZYGeCurveSegment>(curve);
}

// The way along the curve from one foot on it to another; on arcs always forward.
static double WayBetween(const ZYGeCurveSegment& curve, const TADSGePoint3d& from, const TADSGePoint3d& to) {
  if (curve.IsLine()) return curve.PathDistance(to, 1) - curve.PathDistance(from, 1);
  ZYGeCurveSegment circle = curve;
  circle.SetPoints(from, to);
  return circle.GetLength();
}

int TPointList::Insert(const TADSGePoint3d& p) {
  if (Length() < 2) return RTERROR;
  const auto curve = Reference();
  const auto footOf = [&curve](const TADSGePoint3d& given) {
    TADSGePoint3d foot = given;
    curve.ProjectToMe(given, foot);
    return foot;
  };
  const TADSGePoint3d first = footOf(*First()), last = footOf(*Last()), foot = footOf(p);
  const double tolerance = VekGeLib::DistanceTolerance;
  if (foot.Distance2d(first) <= tolerance || foot.Distance2d(last) <= tolerance) return RTERROR;
  const double whole = WayBetween(curve, first, last), sense = whole < 0 ? -1 : 1;
  const double way = WayBetween(curve, first, foot) * sense;
  if (way < 0 || way > whole * sense) return RTERROR;
  for (int i = 1; i < Length(); i++) {
    const TADSGePoint3d other = footOf((*this)[i]);
    if (foot.Distance2d(other) <= tolerance) return RTNORM;
    if (i + 1 < Length() && WayBetween(curve, first, other) * sense < way) continue;
    InsertAt(i, new TADSGePoint3d(p));
    return RTNORM;
  }
  return RTERROR;
}

TSortedVertexList::TSortedVertexList(const ZYGeCurveSegment& curve)
    : TPointList(curve.StartPoint(), curve.EndPoint()) {
  SetReference(curve);
}

ZYGePoly2D TSortedVertexList::AsPoly2D() const {
  const auto curve = Reference();
  ZYGePoly2D path;
  for (const auto& p : *this) {
    TADSGePoint3d foot = p;
    curve.ProjectToMe(p, foot);
    path.AppendNode(foot);
  }
  if (curve.IsLine()) return path;
  for (int i = 0; i + 1 < path.Length(); i++) {
    ZYGeCurveSegment piece = curve;
    piece.SetPoints(path[i], path[i + 1]);
    path.SetBulge(i, piece.GetBulge());
  }
  return path;
}
