// HATCH.
#include "platform/host/entities/hatch.h"

#include <algorithm>
#include <numbers>

#include "platform/host/drawing/filer.h"
#include "platform/host/drawing/smooth_paths.h"

// Keeps a hatch as closed loops of corners with bulges, flat in the plane of its normal, and
// files, measures, moves and draws it. Loops come in from AppendLoop or from a file; Heeded then
// picks those that count for the island style, and both the area and the picture start from that
// choice. OutlinesOf turns loops into chords, with which nesting is found and pattern lines are
// cut; fills and areas keep the true arcs. The plane is left only at the end, when drawing pushes
// ToWorld. Lists of loop pointers point into loops_, so they last only until it changes.
VEK_CLASS_BODY(AcDbHatch, AcDbEntity, L"HATCH")

using std::numbers::pi;

// The shift by the elevation works first, while z still runs along the normal; then the plane is
// turned into the world. In the other order a tilted hatch would be lifted along the z axis of the
// world.
AcGeMatrix3d AcDbHatch::ToWorld() const {
  return PlaneToWorld(normal_) * AcGeMatrix3d::translation({0, 0, elevation_});
}

namespace {
// A piece of an outline, as files hold it.
struct HatchEdge {
  enum { Line = 1, Arc, Ellipse, Spline };
  int type = Line;
  AcGePoint2d start;  // of arcs and ellipses: the centre
  AcGePoint2d major;  // from the centre of an ellipse to the end of its longer axis
  double size = 0;    // radius; of an ellipse the length of the other axis, as part of the longer one
  double startAngle = 0, endAngle = 0;  // of clockwise edges they count clockwise
  bool forward = true;
  SplineData spline;

  void FileFields(AcDbDwgFiler& filer);
  DrawnPath Path() const;  // without its last point, at which the next edge begins
};
}  // namespace

// The type goes first because it decides which fields follow. FileLoop turns every loop it writes
// into a polyline, so edges pass through here only when they are read. A line needs no more than
// its start, since its end is the start of the next edge.
void HatchEdge::FileFields(AcDbDwgFiler& filer) {
  filer.Field("type", 72, type);
  if (type == Spline) {
    filer.Field("degree", 94, spline.degree);
    filer.ListField("knots", 95, spline.knots, [&](double& knot) { filer.Field("knot", 40, knot); });
    filer.ListField("controls", 96, spline.controls,
                    [&](AcGePoint3d& control) { filer.Field("control", 10, control); });
    filer.OpenList("weights", 42, spline.weights, [&](double& weight) { filer.Field("weight", 42, weight); });
    return;
  }
  filer.Field("start", 10, start);
  if (type == Line) return;
  if (type == Ellipse) filer.Field("major", 11, major);
  filer.Field("size", 40, size);
  filer.Angle("startAngle", 50, startAngle);
  filer.Angle("endAngle", 51, endAngle);
  filer.Field("forward", 73, forward);
}

DrawnPath HatchEdge::Path() const {
  const AcGePoint3d from(start.x, start.y);
  // Angles of clockwise edges are mirrored: one from 0 to 90 degrees really runs from 0 to -90.
  // The sweep stays positive, and the sign comes in where points and bulges are made.
  const double side = forward ? 1 : -1;
  double sweep = endAngle - startAngle;
  // Equal angles mean a full turn, and an end below the start passes through zero: from 270 to 90
  // degrees gives -180, which becomes 180.
  if (sweep <= 0) sweep += 2 * pi;
  DrawnPath path;
  if (type == Spline) {
    path = SplinePath(spline);
  } else if (type == Ellipse) {
    // Its angles are those under which the ends are seen from the centre.
    const auto place = [&](double angle) {
      // Turns the angle seen from the centre into the parameter of the ellipse: with a size of
      // 0.5, 45 degrees becomes about 63.4. The remainder keeps the result within half a turn of
      // the angle given, so that a sweep past 180 degrees does not jump back by a turn.
      return angle + std::remainder(std::atan2(std::sin(angle), size * std::cos(angle)) - angle, 2 * pi);
    };
    const AcGeVector3d axis(major.x, major.y);
    const double first = place(startAngle);
    path = EllipsePath(from, axis, axis.perpVector() * size, side * first,
                       side * (place(startAngle + sweep) - first));
  } else if (type == Arc) {
    // In two halves: a polyline cannot go round at once.
    for (const double angle : {startAngle, startAngle + sweep / 2, startAngle + sweep})
      path.vertices.push_back(from + AcGeVector3d(std::cos(side * angle), std::sin(side * angle)) * size);
    // A bulge is the tangent of a quarter of the angle that its segment spans, and each half spans
    // sweep / 2. A full circle thus gets two bulges of tan(45 degrees) = 1.
    path.bulges.assign(2, side * std::tan(sweep / 8));
  } else {
    // Both points are the start; the second is dropped below, so a line leaves one corner with no
    // bulge.
    path.vertices.assign(2, from);
  }
  // The last point would double the first one of the next edge. A closed path has no such end to
  // drop and keeps all its vertices.
  if (!path.closed && !path.vertices.empty()) path.vertices.pop_back();
  // FileLoop reads a bulge for every vertex, so the lists must be equally long; missing bulges
  // become 0, which is straight.
  path.bulges.resize(path.vertices.size());
  return path;
}

static bool IsGone(AcDbObjectId source) {
  return !LiveObject(source);
}

// Files hold outlines as polylines, or as edges that follow each other; here all are polylines.
void AcDbHatch::FileLoop(AcDbDwgFiler& filer, Loop& loop) {
  constexpr int kPolyline = 2;
  // The bit is set for writing, so loops always go out as polylines; on reading, the file's own
  // flags replace it and choose the branch. It is taken off again before the flags are kept,
  // because it tells how a file holds the loop and not what the loop is.
  int flags = loop.flags | kPolyline;
  filer.Field("flags", 92, flags);
  loop.flags = flags & ~kPolyline;
  if (flags & kPolyline) {
    // Drawing files get bulges only if some corner has one; other filers always get them. On
    // reading, the value is replaced by the one that was filed and decides whether bulges follow
    // each point.
    bool hasBulges = !filer.IsDrawingFile() || std::any_of(loop.corners.begin(), loop.corners.end(),
                                                           [](const Corner& c) { return c.bulge != 0; });
    bool isClosed = true;
    filer.Field("hasBulges", 72, hasBulges);
    filer.Field("closed", 73, isClosed);
    filer.ListField("corners", 93, loop.corners, [&](Corner& corner) {
      filer.Field("point", 10, corner.point);
      if (hasBulges) filer.Field("bulge", 42, corner.bulge);
    });
  } else {
    std::vector<HatchEdge> edges;
    filer.ListField("edges", 93, edges, [&](HatchEdge& edge) { edge.FileFields(filer); });
    // Each edge gives its points without its last, so putting them one after another closes the
    // outline without doubled corners.
    loop.corners.clear();
    for (const HatchEdge& edge : edges) {
      const DrawnPath path = edge.Path();
      for (size_t i = 0; i < path.vertices.size(); i++)
        loop.corners.push_back({{path.vertices[i].x, path.vertices[i].y}, path.bulges[i]});
    }
  }
  // Works on a copy: a drawing file gets only the sources that still exist, while the loop in
  // memory keeps its whole list. Other filers get the list as it is.
  auto sources = loop.sources;
  if (filer.IsDrawingFile() && !filer.IsReading()) std::erase_if(sources, IsGone);
  filer.ListField("sources", 97, sources, [&](AcDbObjectId& source) { filer.Field("source", 330, source); });
  if (filer.IsReading()) loop.sources = sources;
}

// Both the flag and the sources must go: with sources left, the copy would still name the entities
// of the original as its outlines.
AcRxObject* AcDbHatch::clone() const {
  auto* const copy = static_cast<AcDbHatch*>(AcDbEntity::clone());
  copy->follows_ = false;
  for (Loop& loop : copy->loops_) loop.sources.clear();
  return copy;
}

Acad::ErrorStatus AcDbHatch::AppendLoop(const DrawnPath& area) {
  // Two corners are enough, since with bulges they can enclose an area: two bulges of 1 make a
  // circle. The check comes before the hatch is opened for a change.
  if (area.vertices.size() < 2) return Acad::eInvalidInput;
  assertWriteEnabled();
  // Only the first loop sets the elevation. Of later ones x and y are kept and z is dropped, so
  // they must lie in the same plane.
  if (loops_.empty()) elevation_ = area.vertices[0].z;
  for (const auto& outline : OutlinesIn(area)) {
    auto& corners = loops_.emplace_back().corners;
    for (size_t i = 0; i < outline.vertices.size(); i++)
      corners.push_back({{outline.vertices[i].x, outline.vertices[i].y},
                         i < outline.bulges.size() ? outline.bulges[i] : 0});
  }
  return Acad::eOk;
}

// The order of the calls is the order in the file, and reading and writing share it. Fields that
// decide about others, such as solid_, must therefore come before those they govern.
void AcDbHatch::FileFields(AcDbDwgFiler& filer) {
  AcDbEntity::FileFields(filer);
  filer.Subclass("AcDbHatch");
  // The elevation travels as the z of a point whose x and y are 0; on writing, taking it back
  // changes nothing.
  AcGePoint3d elevation(0, 0, elevation_);
  filer.Field("elevation", 10, elevation);
  elevation_ = elevation.z;
  filer.Field("normal", 210, normal_);
  filer.Field("pattern", 2, pattern_);
  filer.Field("solid", 70, solid_);
  // A drawing file is told that the hatch follows its outlines only if at least one loop still has
  // a live source. A loop without sources does not count, as all_of is true for an empty list. The
  // result stays in a local, so that saving does not change follows_.
  bool follows = follows_;
  if (filer.IsDrawingFile() && !filer.IsReading())
    follows &= std::any_of(loops_.begin(), loops_.end(), [](const Loop& loop) {
      return !std::all_of(loop.sources.begin(), loop.sources.end(), IsGone);
    });
  filer.Field("follows", 71, follows);
  if (filer.IsReading()) follows_ = follows;
  filer.ListField("loops", 91, loops_, [&](Loop& loop) { FileLoop(filer, loop); });
  filer.Field("style", 75, style_);
  filer.Field("patternType", 76, patternType_);
  // In drawing files a solid hatch has no pattern fields. Other filers carry them regardless, so
  // angle, scale and lines are not lost there.
  if (!solid_ || !filer.IsDrawingFile()) {
    filer.Angle("angle", 52, angle_);
    filer.Field("scale", 41, scale_);
    filer.Field("double", 77, double_);
    filer.ListField("lines", 78, lines_, [&](PatternLine& line) {
      filer.Angle("lineAngle", 53, line.angle);
      filer.Field("baseX", 43, line.base.x);
      filer.Field("baseY", 44, line.base.y);
      filer.Field("offsetX", 45, line.offset.x);
      filer.Field("offsetY", 46, line.offset.y);
      filer.ListField("dashes", 79, line.dashes, [&](double& dash) { filer.Field("dash", 49, dash); });
    });
  }
  filer.Optional("dotSize", 47, dotSize_, 0.0);
  filer.ListField("seeds", 98, seeds_, [&](AcGePoint2d& seed) { filer.Field("seed", 10, seed); });
}

// The outlines come out in the order of the loops, one for each; Heeded and getArea use the same
// index for both.
AcDbHatch::Outlines AcDbHatch::OutlinesOf(const std::vector<const Loop*>& loops) {
  Outlines outlines;
  for (const auto* const loop : loops) {
    DrawnPath path;
    AcDbExtents box;
    path.closed = true;
    for (const auto& [point, bulge] : loop->corners) {
      path.vertices.push_back({point.x, point.y});
      path.bulges.push_back(bulge);
      box.addPoint(path.vertices.back());
    }
    // The fineness of the chords follows the size of the outline: a box with a diagonal of 100
    // gives 0.01. A box without size would give 0, so 1 stands in.
    const double size = box.minPoint().distanceTo(box.maxPoint());
    auto& outline = outlines.emplace_back();
    for (const auto& point : Flatten(path, size > 0 ? size * 1e-4 : 1)) outline.push_back({point.x, point.y});
  }
  return outlines;
}

// Counts the edges that a ray towards larger x crosses; an odd count is inside. In a square from 0
// to 10, the point (5, 5) meets only the edge at x = 10. Comparing both ends with > counts a
// corner on the ray once and passes over level edges, which would divide by zero.
static bool IsInside(const AcGePoint2d& point, const AcGePoint2dArray& outline) {
  bool inside = false;
  for (size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) {
    const auto &a = outline[i], &b = outline[j];
    if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (point.y - a.y) * (b.x - a.x) / (b.y - a.y))
      inside = !inside;
  }
  return inside;
}

// In how many of the others each outline lies: in an odd number it is an island.
static std::vector<int> DepthsOf(const std::vector<AcGePoint2dArray>& outlines) {
  // The first point stands for the whole outline, which suits outlines that do not cross. Three
  // nested squares get 0, 1 and 2. Outlines must not be empty here; Heeded sees to that by leaving
  // out loops of fewer than two corners.
  std::vector<int> depths(outlines.size());
  for (size_t i = 0; i < outlines.size(); i++)
    for (size_t other = 0; other < outlines.size(); other++)
      depths[i] += other != i && IsInside(outlines[i].front(), outlines[other]);
  return depths;
}

std::vector<const AcDbHatch::Loop*> AcDbHatch::Heeded() const {
  enum { All, OuterOnly, None };  // of the islands
  std::vector<const Loop*> loops;
  for (const auto& loop : loops_)
    if (loop.corners.size() > 1) loops.push_back(&loop);
  // Any other style, known or not, heeds all islands and needs no depths.
  if (style_ != OuterOnly && style_ != None) return loops;
  const auto depths = DepthsOf(OutlinesOf(loops));
  std::vector<const Loop*> heeded;
  // Of three nested squares with depths 0, 1 and 2, OuterOnly keeps the first two and so leaves
  // the hole empty to its middle; None keeps just the outermost.
  for (size_t i = 0; i < loops.size(); i++)
    if (depths[i] <= (style_ == OuterOnly ? 1 : 0)) heeded.push_back(loops[i]);
  return heeded;
}

// Adds up loops at even depth and takes off those at odd depth: nested squares with sides 10, 6
// and 2 give 100 - 36 + 4 = 68. Chords serve only to find the depths; the areas come from the arcs
// themselves. The direction in which a loop runs does not matter, because its sign is dropped.
Acad::ErrorStatus AcDbHatch::getArea(double& area) const {
  if (loops_.empty()) return Acad::eDegenerateGeometry;
  const auto loops = Heeded();
  const auto depths = DepthsOf(OutlinesOf(loops));
  area = 0;
  for (size_t i = 0; i < loops.size(); i++) {
    const auto& corners = loops[i]->corners;
    std::vector<PlanCurve> curves;
    for (size_t k = 0; k < corners.size(); k++) {
      const auto &from = corners[k].point, &to = corners[(k + 1) % corners.size()].point;
      curves.push_back(PlanCurve::Bulge({from.x, from.y}, {to.x, to.y}, corners[k].bulge));
    }
    area += std::fabs(SignedArea(curves)) * (depths[i] % 2 ? -1 : 1);
  }
  return Acad::eOk;
}

void AcDbHatch::DrawArea(AcGiWorldGeometry& geometry, const std::vector<const Loop*>& loops) {
  std::vector<DrawnPath> outlines;
  for (const auto* const loop : loops) {
    auto& outline = outlines.emplace_back();
    for (const auto& [point, bulge] : loop->corners) {
      outline.vertices.push_back({point.x, point.y});
      outline.bulges.push_back(bulge);
    }
  }
  if (!outlines.empty()) geometry.Draw(AreaBetween(outlines));
}

bool AcDbHatch::subWorldDraw(AcGiWorldDraw* draw) const {
  auto& geometry = draw->geometry();
  const auto loops = Heeded();
  geometry.PushTransform(ToWorld());
  std::vector<Dash> dashes;
  // A solid hatch needs no chords, so the flattening is spared.
  const auto outlines = solid_ ? Outlines() : OutlinesOf(loops);
  const auto add = [&](const PatternLine& line) { return AddDashes(line, outlines, dashes); };
  if (solid_) {
    DrawArea(geometry, loops);
  } else if (std::all_of(lines_.begin(), lines_.end(), add)) {
    draw->subEntityTraits().aim = Aim::Pattern;
    for (const auto& [from, to] : dashes) geometry.Line({from.x, from.y}, {to.x, to.y});
  } else {
    draw->subEntityTraits().alpha /= 2;  // nobody could tell them apart
    DrawArea(geometry, loops);
  }
  geometry.PopTransform();
  return true;
}

// The outlines are taken by value because they are turned into the frame of the pattern here, and
// each line turns them by its own angle. Every row is cut where it crosses the outlines, and its
// dashes are clipped to the pieces inside.
bool AcDbHatch::AddDashes(const PatternLine& line, Outlines outlines, std::vector<Dash>& dashes) {
  constexpr size_t kMostDashes = 200'000;  // of a hatch
  // In the frame of the pattern its lines run along x, `step` apart; each is shifted along itself by `shift`.
  const double c = std::cos(line.angle), s = std::sin(line.angle);
  const double step = std::fabs(-line.offset.x * s + line.offset.y * c),
               shift = line.offset.x * c + line.offset.y * s;
  double low = 1e300, high = -1e300;
  for (auto& outline : outlines)
    for (auto& point : outline) {
      const auto from = point - line.base;
      point = {from.x * c + from.y * s, -from.x * s + from.y * c};
      low = std::min(low, point.y), high = std::max(high, point.y);
    }
  // Without a distance between rows, or without points, there is nothing to draw, which is not the
  // same as too much: the caller must not fall back to a fill.
  if (!(step > 0) || low > high) return true;
  if ((high - low) / step > kMostDashes) return false;
  // Gaps are negative, so their lengths count too: dashes of 5 and -3 repeat every 8.
  double period = 0;
  for (const double dash : line.dashes) period += std::fabs(dash);
  const auto add = [&](double y, double from, double to) {
    const auto at = [&](double x) {
      return AcGePoint2d(line.base.x + x * c - y * s, line.base.y + x * s + y * c);
    };
    dashes.push_back({at(from), at(to)});
  };
  // Rows are counted from the base of the line, not from the outline, so hatches with the same
  // base line up. With low = -7 and a step of 3 the first row is number -2, at y = -6.
  for (double number = std::ceil(low / step); number * step <= high; number++) {
    const double y = number * step;
    std::vector<double> crossings;
    for (const auto& outline : outlines)
      for (size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) {
        const auto &a = outline[i], &b = outline[j];
        if ((a.y > y) != (b.y > y)) crossings.push_back(a.x + (y - a.y) * (b.x - a.x) / (b.y - a.y));
      }
    std::sort(crossings.begin(), crossings.end());
    // Sorted crossings pair up as entry and exit over all outlines together, which leaves islands
    // empty: 0, 2, 8 and 10 give the pieces 0 to 2 and 8 to 10.
    for (size_t i = 0; i + 1 < crossings.size(); i += 2) {
      const double from = crossings[i], to = crossings[i + 1];
      if (!(period > 0)) add(y, from, to);
      // Limits the rounds before they begin. The size of the list alone would not do it, since a
      // pattern of nothing but gaps adds no dashes.
      if ((to - from) / period > kMostDashes && period > 0) return false;
      // Begins at the last repeat at or before the piece. For a piece from 10, a period of 8 and
      // no shift, x is 8; a dash of 5 then reaches 13 and is clipped to 10 to 13.
      double x = std::floor((from - number * shift) / period) * period + number * shift;
      while (period > 0 && x < to && dashes.size() <= kMostDashes)
        for (const double dash : line.dashes) {
          const double end = x + std::fabs(dash);
          // A length of 0 is kept as a dot, drawn from a point to itself; a negative one only
          // moves x on.
          if (dash >= 0 && end >= from && x <= to) add(y, std::max(x, from), std::min(end, to));
          x = end;
        }
      if (dashes.size() > kMostDashes) return false;
    }
  }
  return true;
}

Acad::ErrorStatus AcDbHatch::subTransformBy(const AcGeMatrix3d& m) {
  double factor = 1;
  // A bulge can describe nothing but a circular arc, so a matrix that fails here is turned down
  // before anything has changed.
  if (!KeepsCircles(m, normal_, factor)) return Acad::eCannotScaleNonUniformly;
  const auto normal = TransformedNormal(normal_, m);
  // Leads from the old plane, elevation included, to the new one. It needs normal_ and elevation_
  // as they were, so both are set only at the end.
  const auto toNewPlane = PlaneToWorld(normal).inverse() * m * ToWorld();
  const bool mirrored = toNewPlane.IsMirroring();
  const auto move = [&](AcGePoint2d& point) {
    const auto moved = toNewPlane * AcGePoint3d(point.x, point.y);
    point = {moved.x, moved.y};
  };
  for (auto& loop : loops_)
    for (auto& corner : loop.corners) {
      move(corner.point);
      // Mirroring turns left into right, and the sign of a bulge tells to which side it curves.
      if (mirrored) corner.bulge = -corner.bulge;
    }
  for (auto& seed : seeds_) move(seed);
  for (auto& line : lines_) {
    // Direction and offset are vectors, which a move leaves alone; only the base is a point. The
    // dashes are mere lengths and take the factor.
    const auto along = toNewPlane * AcGeVector3d(std::cos(line.angle), std::sin(line.angle));
    const auto offset = toNewPlane * AcGeVector3d(line.offset.x, line.offset.y);
    line.angle = AcGeVector2d(along.x, along.y).angle();
    line.offset = {offset.x, offset.y};
    move(line.base);
    for (auto& dash : line.dashes) dash *= factor;
  }
  scale_ *= factor;
  // The old elevation is already within the matrix, so the origin of the old plane lands at the
  // new height: a hatch at 2 that is lifted by 5 along its normal gets 7.
  elevation_ = (toNewPlane * AcGePoint3d::kOrigin).z;
  normal_ = normal;
  return Acad::eOk;
}
