// Reads framed dimensions, and lays an overall dimension outside them.
#include "annotate/dimension/edit/merge/framed.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "annotate/frame/angle_ranges.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/point_relations.h"
#include "platform/host/entities/dimensions.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"

using std::numbers::pi;

// Gives nothing for what cannot be merged: chords, entities that are no dimensions, and those of
// the host that have no chain. A dimension of the package is inner when its drawn distance is
// below 0.
static std::optional<FramedDim> Read(const AcDbEntity& entity) {
  if (const auto* const chain = TDbDimension2::cast(&entity)) {
    if (chain->IsDimChord()) return {};
    return FramedDim{CloneDim(*chain), false, chain->GetDist2DimLine(kDrawn) < 0};
  }
  const auto* const host = AcDbDimension::cast(&entity);
  auto chain = host ? AsChain(*host) : nullptr;
  if (!chain) return {};
  return FramedDim{std::move(chain), true, host->isKindOf(AcDb3PointAngularDimension::desc())};
}

// An empty list differs from no value: entities that cannot be opened are skipped, so the list may
// be empty although nothing was refused. Callers have to test both.
std::optional<FramedDims> ReadFramed(const TPickEntSet& entities) {
  FramedDims dims;
  for (const TEntitySet entity : entities) {
    const ObjectGuard<AcDbEntity> opened(entity.Id(), AcDb::kForRead);
    if (!opened) continue;
    auto dim = Read(*opened);
    if (!dim) return {};
    // Comparing with the first is enough, since equal kinds stay equal throughout the list.
    if (!dims.empty() && (dims[0].chain->IsAngular() != dim->chain->IsAngular() ||
                          dims[0].chain->IsDimArcLen() != dim->chain->IsDimArcLen()))
      return {};
    dims.push_back(std::move(*dim));
  }
  return dims;
}

std::vector<int> IntervalsIn(const TDbDimension2& chain, const ZYGePoly2D& window) {
  const auto isInside = [&](const TADSGePoint3d& point) { return GetPtPolyRelation(point, window) != kOff; };
  std::vector<int> intervals;
  for (int i = 0; i < chain.GetSegmentNum(); i++) {
    const auto interval = chain.IntervalCurve(i);
    // An end inside settles it at once. The edges matter for a long interval that crosses the
    // window with both ends outside, which the test of the ends would miss.
    bool meets = isInside(interval.StartPoint()) || isInside(interval.EndPoint());
    ZYGeCurveSegment edge;
    TADSGePoint3d p1, p2;
    for (int k = 0; !meets && window.Nth(k, edge) == RTNORM; k++)
      meets = interval.Intersection(edge, p1, p2) > 0;
    if (meets) intervals.push_back(i);
  }
  return intervals;
}

// Where extension lines begin; the first two grips are the ends of the dimension line.
static std::vector<TADSGePoint3d> ExtensionStarts(const TDbDimension2& chain) {
  // Relies on the order of the grips: two for the line, then the starts in the order of the
  // points. There must be at least two.
  AcGePoint3dArray grips;
  chain.getGripPoints(grips);
  return {grips.begin() + 2, grips.end()};
}

bool AreParallel(const FramedDims& dims) {
  return std::all_of(dims.begin(), dims.end(), [&](const FramedDim& dim) {
    return RunAlike(dim.chain->GetDimCurve(), dims[0].chain->GetDimCurve());
  });
}

bool HaveOneFactor(const FramedDims& dims) {
  // Plain angles pass whatever their factor, since they show no length. The call inside is the one
  // for two dimensions.
  return std::all_of(dims.begin(), dims.end(), [&](const FramedDim& dim) {
    return !dim.chain->ShowsLengths() || HaveOneFactor(*dim.chain, *dims[0].chain);
  });
}

// Outwards is the side of the last dimension's line.
std::unique_ptr<TDbDimension2> OverallLinear(const FramedDims& dims, const ZYGePoly2D& window,
                                             double printScale) {
  // The list must not be empty.
  const auto& last = *dims.back().chain;
  // The side counts without a distance too: dimensions that begin on their own line have 0 or -0.
  const double rotation = last.GetRotation() + (std::signbit(last.GetDist2DimLine(kDrawn)) ? pi : 0);
  const AcGeVector3d along = Towards(rotation), out(-along.y, along.x, 0);
  // The coordinate of a point on a turned axis, measured from the origin of the WCS.
  const auto At = [](const TADSGePoint3d& point, const AcGeVector3d& axis) {
    return point.x * axis.x + point.y * axis.y;
  };
  double from = HUGE_VAL, to = -HUGE_VAL, outermost = -HUGE_VAL, rearmost = HUGE_VAL, lastStart = HUGE_VAL;
  for (const auto& [chain, isHost, isInner] : dims) {
    const auto points = chain->GetPolySegOnDimLine();
    const auto starts = ExtensionStarts(*chain);
    auto intervals = IntervalsIn(*chain, window);
    // A dimension of the host has a single interval and counts whole, even where the window meets
    // only its text or extension lines.
    if (isHost) intervals = {0};
    for (const int i : intervals)
      for (const double at : {At(points[i], along), At(points[i + 1], along)})
        from = std::min(from, at), to = std::max(to, at);
    // Any point of the line would do, as they are all equally far out.
    outermost = std::max(outermost, At(points[0], out));
    for (const auto& start : starts) rearmost = std::min(rearmost, At(start, out));
    lastStart = std::min(lastStart, At(starts.back(), out));
  }
  // Also catches the case where no interval was met: the limits are still infinite then, and their
  // difference is minus infinity.
  if (to - from <= VekGeLib::DistanceTolerance) return nullptr;
  auto overall = std::make_unique<TDbDimension2>();
  overall->SetPScale(printScale);
  // Puts the two coordinates together to a WCS point again: the near end of the span, as far back
  // as the rearmost extension line.
  overall->SetLocation(TADSGePoint3d(along) * from + TADSGePoint3d(out) * rearmost);
  overall->SetRotation(rotation);
  overall->AppendSegment(to - from);
  // Measured from the rearmost start. With starts at 100, the outermost line at 900 and a spacing
  // of 8 at scale 100, it is 900 - 100 + 800 = 1600, so the new line lies at 1700.
  overall->SetDist2DimLine(outermost - rearmost + g_dMultDimDist * printScale, kDrawn);
  // The extension line at the far end should begin where those framed begin. Grip 3 is the second
  // start, after two grips of the line and the first start; it moves outwards by the difference,
  // and the first stays.
  if (lastStart - rearmost > VekGeLib::DistanceTolerance) {
    AcGePoint3dArray grips;
    AcArray<int> second;
    second.append(3);
    overall->getGripPoints(grips);
    overall->moveGripPointsAt(second, out * (lastStart - rearmost));
  }
  return overall;
}

static TADSGePoint3d CentreOf(const TDbDimension2& chain) {
  return chain.GetDimCurve().GetCircle().GetCenterPt();
}

bool HaveCommonCenter(const FramedDims& dims) {
  return std::all_of(dims.begin(), dims.end(), [&](const FramedDim& dim) {
    return CentreOf(*dim.chain).Distance(CentreOf(*dims[0].chain)) <= FromMillimetres(0.1);
  });
}

// Unlike the straight case this does not return null: if the window meets no interval, the whole
// span of those framed is taken. The list must not be empty, and its dimensions need a common
// centre, which the caller has checked.
std::unique_ptr<TDbDimension2> OverallArc(const FramedDims& dims, const ZYGePoly2D& window,
                                          double printScale) {
  const TADSGePoint3d centre = CentreOf(*dims[0].chain);
  const bool isLength = dims[0].chain->IsDimArcLen();
  std::vector<AngleRange> met, all;
  double radius = 0, innerStart = HUGE_VAL, objectRadius = HUGE_VAL;
  for (const auto& [chain, isHost, isInner] : dims) {
    const auto points = chain->GetPolySegOnDimLine();
    const auto intervals = IntervalsIn(*chain, window);
    for (int i = 0; i < chain->GetSegmentNum(); i++) {
      // Segments hold lengths on the arc of the dimension, so dividing by its radius gives the
      // angle: 1570.8 at radius 1000 is a quarter turn.
      all.push_back({DirectionAngle(centre, points[i]), chain->GetSegment(i) / chain->GetDimRadius()});
      if (std::find(intervals.begin(), intervals.end(), i) != intervals.end()) met.push_back(all.back());
    }
    radius = std::max(radius, chain->GetDimRadius());
    objectRadius = std::min(objectRadius, chain->GetObjRadius());
    if (isInner)
      for (const auto& start : ExtensionStarts(*chain))
        innerStart = std::min(innerStart, centre.Distance2d(start));
  }
  radius += g_dMultDimDist * printScale;
  const AngleRange span = SpanOf(met.empty() ? all : met);
  // Lengths of arcs begin at the smallest object radius, angles at the innermost start of the
  // inner ones. With neither, the extension lines begin outside the new arc: at radius 1800 and
  // scale 100 from 2000.
  const double start = isLength ? objectRadius : innerStart < HUGE_VAL ? innerStart : radius + 2 * printScale;
  auto overall = std::make_unique<TDbDimension2>();
  overall->SetPScale(printScale);
  overall->SetAngular(1);
  overall->SetDimArcLen(isLength);
  overall->SetDimRadius(radius);
  overall->SetObjRadius(start);
  // The sign tells the side: a start at 500 and a radius of 1800 give -1300, which Read takes for
  // an inner dimension; a start at 2000 gives 200.
  overall->SetDist2DimLine(start - radius, kDrawn);
  overall->SetLocation(PointAt(centre, span.from, start));
  // The rotation is the direction of the tangent at the start, a quarter turn on from that of the
  // radius.
  overall->SetRotation(span.from + pi / 2);
  // Turned back into a length at the new radius: a quarter turn at 1800 is about 2827.
  overall->AppendSegment(span.sweep * radius);
  return overall;
}
