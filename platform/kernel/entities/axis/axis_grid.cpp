// Gathers the axes of a grid from the drawing.
#include "platform/kernel/entities/axis/axis_grid.h"

#include <cmath>

#include "platform/host/finding/selection.h"
#include "platform/kernel/entities/axis/axis_net.h"
#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/records.h"

using VekGeLib::DistanceTolerance;

// Starting from one picked axis, finds the others of its grid by fence and polygon selections
// limited to the axis layers, then sifts the hits by geometry: parallel lines, rays through a
// centre or arcs about it. The XAxisPickSet constructor fills its own set and m_crossing this way,
// while GetFrom2Curve gathers what lies between two given axes. SortFunc orders axes by where they
// meet pSortBase. That pointer and the two values for full circles are shared by all sets, so they
// must be set before sorting and stay unchanged, with the curve alive, until it ends.
int XAxisDimSet::g_AntiClockWise = 1;
double XAxisDimSet::g_nAngleBegin = 0;
const ZYGeCurveSegment* XAxisDimSet::pSortBase = nullptr;

TRBList AxisFilter(const wchar_t* types) {
  TRBList filter(RTDXF0, types);
  filter.Append(GetAxisLayerRBMask());
  return filter;
}

bool IsAxis(const AcDbEntity& entity, const wchar_t* types) {
  return PassesFilter(entity, AxisFilter(types));
}

bool LayersOfAxes::HasLayerOf(const AcDbEntity& entity) {
  const auto [known, isNew] = layers_.try_emplace(entity.layerId());
  // The first entity met on a layer decides for the whole layer, and later ones get the stored
  // answer. The name is put into upper case because acutWcMatch respects case.
  if (isNew)
    known->second = IsAxis(entity, L"*") ||
                    acutWcMatch(OwnName(entity.layer()).MakeUpper(), L"*轴线*,*AXIS*,*GRID*") == RTNORM;
  return known->second;
}

namespace {

constexpr int kChords = 36;

// The axes of these types that reach into an upright WCS rectangle.
TPickEntSet Within(const TADSGePoint3d& low, const TADSGePoint3d& high, const wchar_t* types) {
  TPickEntSet found;
  TADSGePointList corners;
  for (const auto& corner : {low, TADSGePoint3d(high.x, low.y), high, TADSGePoint3d(low.x, high.y)})
    corners.Append(corner);
  // Selection takes UCS points. All four corners are converted, as two would describe another
  // rectangle once the UCS is turned.
  corners.TransUCS(0, 1);
  found.Get(L"CP", corners, nullptr, AxisFilter(types));
  return found;
}

template <class Accept>
void AddWhere(TPickEntSet& to, const TPickEntSet& from, Accept accept) {
  for (const AcDbObjectId id : from)
    if (accept(ZYGeCurveSegment(TEntitySet(id)))) to.Add(id);
}

TPickEntSet CrossingLines(const ZYGeCurveSegment& line) {
  TPickEntSet crossing;
  // The fence along the line also hits the line itself and pieces lying on it; RunAlike drops
  // these together with other parallels.
  AddWhere(crossing, AxesAcross(line, L"LINE"), [&](const auto& other) { return !RunAlike(other, line); });
  return crossing;
}

// Of parallel lines those that axes across them connect with the first and the last one, with all pieces of
// them: centre lines of baths and columns lie between, too. All where nothing crosses.
TPickEntSet WithoutLoose(const TPickEntSet& lines, const ZYGeCurveSegment& first,
                         const ZYGeCurveSegment& last) {
  TPickEntSet crossing = CrossingLines(first);
  crossing += CrossingLines(last);
  if (crossing.Length() == 0) return lines;
  std::vector<ZYGeCurveSegment> connected = {first, last};
  TPickEntSet left = lines;
  for (int before = -1; before != left.Length();) {
    before = left.Length();
    // Runs over a copy, since left shrinks inside the loop.
    for (const TEntitySet line : TPickEntSet(left)) {
      const auto own = CrossingLines(ZYGeCurveSegment(line));
      if (std::none_of(own.begin(), own.end(), [&](AcDbObjectId id) { return crossing.Has(id); })) continue;
      connected.emplace_back(line);
      crossing += own;
      left -= line;
    }
  }
  TPickEntSet found;
  // Goes back to the full input, so that a piece in line with a connected axis is kept even if
  // nothing crosses that piece itself.
  AddWhere(found, lines, [&](const auto& line) {
    return std::any_of(connected.begin(), connected.end(),
                       [&](const auto& axis) { return SameLine(axis, line); });
  });
  return found;
}

bool PassesThrough(const ZYGeCurveSegment& line, const TADSGePoint3d& centre) {
  return std::abs(line.GetDist2Me(centre)) <= DistanceTolerance;
}

TADSGePoint3d CentreOf(const ZYGeCurveSegment& arc) {
  return arc.GetCircle().GetCenterPt();
}

TPickEntSet ArcsCrossedAsRay(const ZYGeCurveSegment& line) {
  TPickEntSet arcs;
  AddWhere(arcs, AxesAcross(line, L"ARC,CIRCLE"),
           [&](const auto& arc) { return PassesThrough(line, CentreOf(arc)); });
  return arcs;
}

// Whether it is a ray of an arc that stays clear of the axis, unlike that of a round front.
bool IsRayFromBeside(const ZYGeCurveSegment& line, const ZYGeCurveSegment& axis) {
  const TPickEntSet arcs = ArcsCrossedAsRay(line);
  return std::any_of(arcs.begin(), arcs.end(), [&](AcDbObjectId id) {
    const auto circle = ZYGeCurveSegment(TEntitySet(id)).GetCircle();
    // The full circle counts, not just the drawn arc: with a radius of 5000 the centre must be at
    // least 5000 from the axis, less the tolerance. A round front has its centre nearer.
    return std::abs(axis.GetDist2Me(circle.GetCenterPt())) >= circle.GetRadius() - DistanceTolerance;
  });
}

double FromCentre(const TADSGePoint3d& centre, const ZYGeCurveSegment& ray) {
  // The far end gives the direction, since the near one may lie on the centre itself.
  const TADSGePoint3d far = ray.FarPoint(centre);
  return std::atan2(far.y - centre.y, far.x - centre.x);
}

// Where the axis crosses the sort curve, along it.
double SortPlace(const ZYGeCurveSegment& axis) {
  const ZYGeCurveSegment& base = *XAxisDimSet::pSortBase;
  ZYGeCurveSegment endlessAxis = axis, endlessBase = base;
  // Works on endless copies, so that an axis that stops short of the sort curve still gets a
  // crossing. Where even these do not meet, the middle of the axis stands in.
  endlessAxis.SetLineFlag(0);
  endlessBase.SetLineFlag(0);
  TADSGePoint3d first, second;
  const int crossings = endlessBase.Intersection(endlessAxis, first, second);
  if (crossings == 0) first = axis.MidPoint();
  // An endless line can meet a circle twice; the crossing nearer to the drawn pieces of both
  // curves wins.
  const auto away = [&](const TADSGePoint3d& p) {
    return axis.closestPointTo(p).Distance2d(p) + base.closestPointTo(p).Distance2d(p);
  };
  if (crossings == 2 && away(second) < away(first)) first = second;
  if (base.IsLine()) return base.PathDistance(first, 1);
  if (base.IsCircle()) {
    const TADSGePoint3d centre = CentreOf(base);
    // With the order beginning at π/2, a crossing at π gives π/2 counter-clockwise and -π/2
    // clockwise, before TurnTo takes it.
    const double angle = std::atan2(first.y - centre.y, first.x - centre.x) - XAxisDimSet::g_nAngleBegin;
    return TurnTo(XAxisDimSet::g_AntiClockWise ? angle : -angle);
  }
  // Off the arc the nearer end decides.
  const double fromStart = base.PathDistance(first, 1), fromEnd = base.PathDistance(first, 0);
  if (fromStart >= 0) return fromStart;
  // Places off the arc continue the order beyond its ends. On an arc of length 100, distances of
  // -5 and -20 from start and end give -5, before the start; -20 and -5 give 105, behind the end.
  return -fromStart <= -fromEnd ? fromStart : base.GetLength() - fromEnd;
}

}  // namespace

TPickEntSet AxesAcross(const ZYGeCurveSegment& curve, const wchar_t* types) {
  return EntitiesAcross(curve, AxisFilter(types));
}

TPickEntSet EntitiesAcross(const ZYGeCurveSegment& curve, const TRBList& filter) {
  TPickEntSet found;
  // A fence runs along straight pieces, so arcs are replaced by chords first.
  const ZYGePoly2D path = curve.AsPoly2D().MapToPolygon(kChords);
  TADSGePointList points = path;
  if (curve.IsCircle()) points.Append(*path.First());  // a fence does not close by itself
  points.TransUCS(0, 1);
  found.Get(L"F", points, nullptr, filter);
  return found;
}

int XAxisDimSet::SortFunc(const ZYGeCurveSegment* a, const ZYGeCurveSegment* b) {
  return !pSortBase || SortPlace(*a) < SortPlace(*b) ? -1 : 1;
}

// Works in two steps: first what crosses the picked axis, into m_crossing, then what crosses those
// and suits the kind, into the set itself. The set stays empty if the axis is invalid or has the
// wrong shape for the kind, and for lines also if nothing crosses them. A picked arc is kept even
// without rays.
XAxisPickSet::XAxisPickSet(const TEntitySet& axis, int kind) : kind_(kind) {
  const ZYGeCurveSegment picked(axis);
  if (!picked.IsValid()) return;
  if (kind == kArcs) {
    if (picked.IsLine()) return;
    const TADSGePoint3d centre = CentreOf(picked);
    AddWhere(m_crossing, AxesAcross(picked, L"LINE"),
             [&](const auto& line) { return PassesThrough(line, centre); });
    Add(axis);
    for (const AcDbObjectId ray : m_crossing)
      AddWhere(*this, AxesAcross(ZYGeCurveSegment(TEntitySet(ray)), L"ARC,CIRCLE"),
               [&](const auto& arc) { return CentreOf(arc).Distance2d(centre) <= DistanceTolerance; });
    return;
  }
  if (!picked.IsLine()) return;
  if (kind == kRays) {
    m_crossing += ArcsCrossedAsRay(picked);
    if (m_crossing.Length() == 0) return;
    // The first arc found settles the centre. Lines met along the other arcs count only if they
    // pass through this same point.
    const TADSGePoint3d centre = CentreOf(ZYGeCurveSegment(m_crossing[0]));
    Add(axis);
    for (const AcDbObjectId arc : m_crossing)
      AddWhere(*this, AxesAcross(ZYGeCurveSegment(TEntitySet(arc)), L"LINE"),
               [&](const auto& line) { return PassesThrough(line, centre); });
    return;
  }
  m_crossing += CrossingLines(picked);
  if (m_crossing.Length() == 0) return;
  Add(axis);
  for (const TEntitySet id : m_crossing) {
    const ZYGeCurveSegment across(id);
    // A ray of the round hall beside this grid may just reach its last axis.
    const auto belongs = [&](const ZYGeCurveSegment& line) {
      // With fewer than three crossing axes a line of the grid may well meet just one, so the test
      // is left out. From three on, a line is dropped if it crosses at most one line and is a ray
      // of an arc clear of the axis it was found on.
      return m_crossing.Length() < 3 || CrossingLines(line).Length() > 1 || !IsRayFromBeside(line, across);
    };
    AddWhere(*this, AxesAcross(across, L"LINE"),
             [&](const auto& line) { return RunAlike(line, picked) && belongs(line); });
  }
}

TEntitySet XAxisPickSet::GetClosestAxis(const TADSGePoint3d& point) const {
  TEntitySet closest;
  double least = 0;
  for (const AcDbObjectId id : m_crossing) {
    const double away = ZYGeCurveSegment(TEntitySet(id)).closestPointTo(point).Distance2d(point);
    // The first axis is taken whatever its distance; of equally near ones the earlier stays.
    if (!closest.IsNull() && away >= least) continue;
    closest = TEntitySet(id);
    least = away;
  }
  return closest;
}

TPickEntSet XAxisPickSet::GetFromOppsite(const ZYGeCurveSegment& axis) {
  return AxesAcross(axis, L"ARC,CIRCLE");
}

TPickEntSet XAxisPickSet::GetFrom2Curve(const ZYGeCurveSegment& a, const ZYGeCurveSegment& b) {
  TPickEntSet found;
  TADSGePoint3d low, high, lowB, highB;
  a.AsPoly2D().GetExtend(low, high);
  b.AsPoly2D().GetExtend(lowB, highB);
  low = {std::min(low.x, lowB.x), std::min(low.y, lowB.y)};
  high = {std::max(high.x, highB.x), std::max(high.y, highB.y)};
  // The shape of a alone chooses the way, so b must be of the same sort: here its radius is read
  // as well.
  if (!a.IsLine()) {
    const TADSGePoint3d centre = CentreOf(a);
    const double radiusA = a.GetCircle().GetRadius(), radiusB = b.GetCircle().GetRadius();
    AddWhere(found, Within(low, high, L"ARC,CIRCLE"), [&](const auto& arc) {
      const double radius = arc.GetCircle().GetRadius();
      return CentreOf(arc).Distance2d(centre) <= DistanceTolerance &&
             radius >= std::min(radiusA, radiusB) - DistanceTolerance &&
             radius <= std::max(radiusA, radiusB) + DistanceTolerance;
    });
    return found;
  }
  const AxisNet net = NetOf({a, b});
  if (net.kind == AxisNet::Radial) {
    const TADSGePoint3d& centre = net.centre;
    // The joint extents of two rays are too small here: rays at 0° and 180° span a flat strip that
    // misses the one at 90°. The window therefore surrounds the centre as far as the longer ray
    // reaches.
    const double reach =
        std::max(centre.Distance2d(a.FarPoint(centre)), centre.Distance2d(b.FarPoint(centre)));
    // The order of a and b matters: from 350° to 20° the sweep is 30°, so a ray at 5° lies within
    // it and one at 180° does not. Swapped, they enclose the rest of the circle.
    const double from = FromCentre(centre, a), sweep = TurnTo(FromCentre(centre, b) - from);
    AddWhere(found,
             Within(centre - TADSGePoint3d(reach, reach), centre + TADSGePoint3d(reach, reach), L"LINE"),
             [&](const auto& line) {
               return PassesThrough(line, centre) &&
                      TurnTo(FromCentre(centre, line) - from) <= sweep + VekGeLib::_angSnap;
             });
    return found;
  }
  // Distances from a carry a sign for the side, and a itself lies at 0. With b at -6000 a line at
  // -3000 is between them, one at 3000 is not.
  const double reach = a.GetDist2Me(b.StartPoint());
  AddWhere(found, Within(low, high, L"LINE"), [&](const auto& line) {
    const double place = a.GetDist2Me(line.StartPoint());
    return RunAlike(line, a) && place >= std::min(reach, 0.0) - DistanceTolerance &&
           place <= std::max(reach, 0.0) + DistanceTolerance;
  });
  return WithoutLoose(found, a, b);
}
