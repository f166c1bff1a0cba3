// Cutting curves of the drawing along a closed outline.
#include "platform/kernel/services/clipping.h"

#include <algorithm>
#include <memory>
#include <optional>

#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/options.h"

using VekGeLib::DistanceTolerance;

// The part of a path between two distances from its start; beyond its length a closed path goes round.
static ZYGePoly2D PartOf(const ZYGePoly2D& path, double from, double to) {
  ZYGePoly2D part;
  const double whole = path.GetLength();
  double begin = 0;
  ZYGeCurveSegment segment;
  // Two rounds are allowed because `to` may lie beyond the length. On a closed square with sides
  // of 10, from 35 to 45 takes 5 to 10 of side 3, then, with i = 4, 0 to 5 of side 0.
  for (int i = 0; begin < to - DistanceTolerance && i < 2 * path.TotalSegments(); i++) {
    path.Nth(i % path.TotalSegments(), segment);
    const double length = segment.GetLength(), end = begin + length;
    const double first = std::max(from, begin) - begin, last = std::min(to, end) - begin;
    // Segments before `from` give a negative span and those without length none, so both are
    // skipped here and the division by length below never meets zero.
    if (last - first > VekGeLib::NumberTolerance) {
      TADSGePoint3d start, stop;
      segment.Polar(first, start, 1), segment.Polar(last, stop, 1);
      // The included angle shrinks with the length: half of a half circle keeps a quarter turn.
      // Only the start node is added, so the last piece needs its stop node as well.
      part.AppendSegment({start, stop, segment.GetBulge() * (last - first) / length}, 0);
      if (end >= to - VekGeLib::NumberTolerance) part.AppendNode(stop);
    }
    begin = end;
  }
  // A full round gives back the closed path itself instead of an open one whose ends coincide.
  if (to - from > whole - DistanceTolerance && path.IsClosed()) return path;
  return part;
}

// Where a path crosses an outline, as distances from its start in order, each once.
static std::vector<double> CrossingsWith(const ZYGePoly2D& path, const ZYGePoly2D& outline) {
  std::vector<double> found;
  ZYGeCurveSegment segment, edge;
  double begin = 0;
  for (int i = 0; path.Nth(i, segment) == RTNORM; i++, begin += segment.GetLength()) {
    for (int k = 0; outline.Nth(k, edge) == RTNORM; k++) {
      TADSGePoint3d p[2];
      const int count = segment.Intersection(edge, p[0], p[1]);
      for (int n = 0; n < count; n++) {
        // A hit at the segment's end counts as its full length, so that it agrees with the start
        // of the next segment. A circle is left out because its end is also its start.
        const bool isAtEnd = p[n].Distance2d(segment.EndPoint()) <= DistanceTolerance && !segment.IsCircle();
        found.push_back(begin +
                        (isAtEnd ? segment.GetLength() : std::max(0.0, segment.PathDistance(p[n], 1))));
      }
    }
  }
  std::sort(found.begin(), found.end());
  // Needs the sorted order. A crossing at a corner is found on both segments that share it, for
  // example twice at 10, and is kept once.
  const auto isSame = [](double a, double b) { return b - a <= DistanceTolerance; };
  found.erase(std::unique(found.begin(), found.end(), isSame), found.end());
  return found;
}

std::optional<std::vector<ZYGePoly2D>> PartsLeft(const ZYGePoly2D& path, const ZYGePoly2D& outline,
                                                 bool removesInside) {
  const double whole = path.GetLength();
  const auto stays = [&](double from, double to) {
    // The path does not cross the outline between neighbouring cuts, so the middle decides for the
    // whole stretch. On a closed path of length 40 the stretch 35 to 45 has its middle at 40,
    // which fmod brings back to 0.
    const TADSGePoint3d middle = path.GetPoint(std::fmod((from + to) / 2, whole));
    const bool isOnEdge = outline.HitTestOnCurve(middle, DistanceTolerance) != 0;
    // A stretch along the outline stays, whichever side is removed.
    return isOnEdge || outline.Has(middle) != removesInside;
  };
  std::vector<double> cuts = CrossingsWith(path, outline);
  if (path.IsClosed()) {
    if (cuts.empty()) cuts = {0};
    // Closes the ring: the last stretch runs from the last cut across the start to the first cut.
    // Without crossings it is one stretch, from 0 round to the full length.
    cuts.push_back(cuts.front() + whole);
  } else {
    // Cuts at the ends of an open path would only make stretches without length. The exact ends 0
    // and whole take their place.
    std::erase_if(cuts, [&](double d) { return d <= DistanceTolerance || d >= whole - DistanceTolerance; });
    cuts.insert(cuts.begin(), 0);
    cuts.push_back(whole);
  }
  // Neighbouring stretches that stay grow into one, so a path is not split where it merely touches
  // the outline. The exact comparison works because both values come from the same cut.
  std::vector<std::pair<double, double>> left;
  bool isCut = false;
  for (size_t i = 0; i + 1 < cuts.size(); i++) {
    if (!stays(cuts[i], cuts[i + 1]))
      isCut = true;
    else if (!left.empty() && left.back().second == cuts[i])
      left.back().second = cuts[i + 1];
    else
      left.emplace_back(cuts[i], cuts[i + 1]);
  }
  // No value means that the path is untouched; an empty vector further down means that nothing of
  // it is left.
  if (!isCut) return std::nullopt;
  // With length 40 and cuts at 5, 15 and 35, let 15 to 35 go. The stretches 5 to 15 and 35 to 45
  // meet at the first cut and become 35 to 55, which PartOf follows across the start.
  if (path.IsClosed() && left.size() > 1 && left.back().second == left.front().first + whole) {
    left.back().second = left.front().second + whole;  // the part across the start of the path
    left.erase(left.begin());
  }
  std::vector<ZYGePoly2D> parts;
  for (const auto& [from, to] : left)
    if (auto part = PartOf(path, from, to); !!part)
      parts.push_back(std::move(part));  // none where it only touches
  return parts;
}

// An entity like the given one, along another path: a polyline stays one.
static std::unique_ptr<AcDbEntity> MakePart(const AcDbEntity& like, const ZYGePoly2D& path) {
  std::unique_ptr<AcDbEntity> part;
  ZYGeCurveSegment segment;
  if (const auto* const polyline = PlanePolyline::cast(&like)) {
    auto made = std::make_unique<AcDbPolyline>();
    VekExport2::PolyConvert(path, *made);
    double start = 0, end = 0;
    // The width at the first vertex becomes that of the whole part.
    if (polyline->getWidthsAt(0, start, end) == Acad::eOk) made->setConstantWidth(start);
    part = std::move(made);
  } else if (path.Nth(0, segment) == RTNORM && segment.IsLine()) {
    part = std::make_unique<AcDbLine>(segment.StartPoint(), segment.EndPoint());
  } else {
    // A part of a circle may span both of its half circles. They share centre and radius, so the
    // first arc and the length of the whole path give the sweep: radius 10 and length 15 make 1.5
    // radians.
    const ZYGeArc arc = segment.GetArc();
    part = std::make_unique<AcDbArc>(arc.Center(), arc.GetRadius(), arc.GetStartAngle(),
                                     arc.GetStartAngle() + path.GetLength() / arc.GetRadius());
  }
  part->setPropertiesFrom(&like);
  return part;
}

// Polylines are not among these, so PolyClip passes over them, while CurvesLeft can handle them.
static bool IsClippable(const AcDbEntity& entity) {
  return AcDbLine::cast(&entity) || AcDbArc::cast(&entity) || AcDbCircle::cast(&entity);
}

int VekExport2::PolyClip(const TPickEntSet& entities, const ZYGePoly2D& outline, TPickEntSet& toErase,
                         TPickEntSet& rests) {
  for (const auto id : entities) {
    // Open for writing from here on: what stands on a locked layer cannot be erased and stays whole.
    ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite);
    if (!entity || !IsClippable(*entity)) continue;
    const auto parts = PartsLeft(ZYGePoly2D(TEntitySet(id)), outline, true);
    if (!parts) continue;
    toErase.Add(id);
    // The parts go to the block or space that owns the original. An enclosed original has no parts
    // and is only listed in toErase.
    for (const auto& part : *parts) rests.Add(AddToBlock(entity->ownerId(), MakePart(*entity, part)));
  }
  return RTNORM;
}

// Takes the path from the entity itself, not by id, so it also works on exploded pieces. The
// results are in no drawing and belong to the caller.
std::optional<std::vector<std::unique_ptr<AcDbEntity>>> CurvesLeft(const AcDbEntity& curve,
                                                                   const ZYGePoly2D& outline,
                                                                   bool removesInside) {
  const auto parts = PartsLeft(ZYGePoly2D::Of(curve), outline, removesInside);
  if (!parts) return std::nullopt;
  std::vector<std::unique_ptr<AcDbEntity>> left;
  for (const auto& part : *parts) left.push_back(MakePart(curve, part));
  return left;
}
