// LWPOLYLINE and POLYLINE.
#include "platform/host/entities/polyline.h"

#include "platform/host/drawing/filer.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"

// Keeps polylines as flat vertices in a plane set by normal and elevation, where each vertex
// carries the bulge and widths of the segment that starts at it. PlaneToWorld joins that plane to
// the drawing for curves, display, grips and transforms. Curves makes the segments, and exploding
// turns them into lines and arcs. FaceUp rewrites a plane that looks down, after a transform and
// after a lightweight polyline is read from a drawing file. PolylineAlong goes the other way and
// builds a polyline from a drawn path.
VEK_ABSTRACT_CLASS_BODY(PlanePolyline, AcDbCurve)
VEK_CLASS_BODY(AcDbPolyline, PlanePolyline, L"LWPOLYLINE")
VEK_CLASS_BODY(AcDb2dPolyline, PlanePolyline, L"POLYLINE")

AcGeMatrix3d PlanePolyline::PlaneToWorld() const {
  // The right-hand factor acts first: a point is lifted to the elevation along the plane's own
  // normal, then turned into the world. The leading :: picks the free function, not this method.
  return ::PlaneToWorld(normal_) * AcGeMatrix3d::translation({0, 0, elevation_});
}

Acad::ErrorStatus PlanePolyline::getPointAt(unsigned index, AcGePoint3d& point) const {
  // The index is unsigned, so a -1 passed by a caller arrives as a huge number and is refused too.
  // The output is left alone on an error.
  if (index >= numVerts()) return Acad::eInvalidIndex;
  const auto& vertex = vertices_[index].point;
  point = PlaneToWorld() * AcGePoint3d(vertex.x, vertex.y);
  return Acad::eOk;
}
Acad::ErrorStatus PlanePolyline::getBulgeAt(unsigned index, double& bulge) const {
  if (index >= numVerts()) return Acad::eInvalidIndex;
  bulge = vertices_[index].bulge;
  return Acad::eOk;
}
Acad::ErrorStatus PlanePolyline::getWidthsAt(unsigned index, double& start, double& end) const {
  if (index >= numVerts()) return Acad::eInvalidIndex;
  start = vertices_[index].startWidth, end = vertices_[index].endWidth;
  return Acad::eOk;
}

bool PlanePolyline::isOnlyLines() const {
  for (const auto& vertex : vertices_)
    if (vertex.bulge != 0) return false;
  return true;
}

std::vector<PlanCurve> PlanePolyline::Curves() const {
  std::vector<PlanCurve> curves;
  const auto toWorld = PlaneToWorld();
  const auto at = [&](size_t i) {
    const auto& point = vertices_[i].point;
    return toWorld * AcGePoint3d(point.x, point.y);
  };
  // For an open polyline without vertices count - 1 wraps to a huge number, so the test below must
  // come before segments is used. A closed one of two vertices has two segments, there and back.
  const size_t count = vertices_.size(), segments = closed_ ? count : count - 1;
  if (count < 2) return curves;
  curves.reserve(segments);
  for (size_t i = 0; i < segments; i++)
    curves.push_back(PlanCurve::Bulge(at(i), at((i + 1) % count), vertices_[i].bulge));
  return curves;
}

// A polyline seen from below: the same outline with the arcs the other way round.
void PlanePolyline::FaceUp() {
  if (!LooksDown(normal_)) return;
  // A plane looking down has its x axis reversed, so x, bulge and elevation all change sign. With
  // normal (0,0,-1), vertex (2,3) at elevation 1 lies at (-2,3,-1) in the world; afterwards it is
  // stored as (-2,3) at -1 and has not moved.
  for (auto& vertex : vertices_) vertex.point.x = -vertex.point.x, vertex.bulge = -vertex.bulge;
  elevation_ = -elevation_;
  normal_ = AcGeVector3d::kZAxis;
}

bool PlanePolyline::subWorldDraw(AcGiWorldDraw* draw) const {
  if (vertices_.empty()) return true;
  auto& geometry = draw->geometry();
  const auto first = vertices_.front();
  bool sameWidth = true, anyArc = false;
  for (const auto& vertex : vertices_) {
    // Both widths are compared with the first start width, so a taper counts as different even
    // when each segment tapers alike.
    sameWidth &= vertex.startWidth == first.startWidth && vertex.endWidth == first.startWidth;
    anyArc |= vertex.bulge != 0;
  }
  // A tilted polyline is drawn under a pushed transform that already holds the elevation, so its
  // points get z 0; otherwise the elevation would count twice. An upright one needs no transform
  // and carries the elevation in its points.
  const bool tilted = !normal_.isCodirectionalTo(AcGeVector3d::kZAxis);
  if (tilted) geometry.PushTransform(PlaneToWorld());
  const auto at = [&](size_t i) {
    const auto& point = vertices_[i].point;
    return AcGePoint3d(point.x, point.y, tilted ? 0 : elevation_);
  };
  const size_t count = vertices_.size();
  // A path has one start and one end width, so an even line goes out as a single path, while
  // changing widths need a path for each segment.
  if (sameWidth) {
    DrawnPath path;
    path.closed = closed_;
    path.startWidth = path.endWidth = first.startWidth;
    path.vertices.reserve(count);
    for (size_t i = 0; i < count; i++) path.vertices.push_back(at(i));
    // Bulges are left empty for a line with no arcs.
    if (anyArc)
      for (const auto& vertex : vertices_) path.bulges.push_back(vertex.bulge);
    geometry.Draw(std::move(path));
  } else {
    // Three vertices give segments 0 and 1 when open, and 0, 1 and 2 when closed. Adding to i
    // rather than subtracting from count avoids a wrap below zero.
    for (size_t i = 0; i + (closed_ ? 0 : 1) < count; i++) {
      DrawnPath path;
      path.vertices = {at(i), at((i + 1) % count)};
      if (vertices_[i].bulge != 0) path.bulges = {vertices_[i].bulge};
      path.startWidth = vertices_[i].startWidth, path.endWidth = vertices_[i].endWidth;
      geometry.Draw(std::move(path));
    }
  }
  // Matches the push above, so nothing in between may return early.
  if (tilted) geometry.PopTransform();
  return true;
}

Acad::ErrorStatus PlanePolyline::subTransformBy(const AcGeMatrix3d& m) {
  double factor = 1;
  // Uneven scaling would turn arcs into pieces of ellipses, which a bulge cannot tell; straight
  // segments may be scaled so. KeepsCircles stands first because it must run to give the factor.
  if (!KeepsCircles(m, normal_, factor) && !isOnlyLines()) return Acad::eCannotScaleNonUniformly;
  const auto normal = TransformedNormal(normal_, m);
  // Read from the right: old plane to world, the transform, then world to the new plane. It needs
  // the old normal and elevation, so both are replaced only after the vertices are done.
  const auto toNewPlane = ::PlaneToWorld(normal).inverse() * m * PlaneToWorld();
  const bool mirrored = toNewPlane.IsMirroring();
  for (auto& vertex : vertices_) {
    const auto point = toNewPlane * AcGePoint3d(vertex.point.x, vertex.point.y);
    vertex.point = {point.x, point.y};
    // Mirroring reverses the sense of turning: a half circle with bulge 1 becomes one with -1.
    if (mirrored) vertex.bulge = -vertex.bulge;
    vertex.startWidth *= factor, vertex.endWidth *= factor;
  }
  // The new plane's matrix leaves the elevation out, so it appears as the z of the old plane's
  // origin: an upright polyline at 1, moved up by 3, gets 4.
  elevation_ = (toNewPlane * AcGePoint3d::kOrigin).z;
  normal_ = normal;
  // Has to come last, as it works on the new normal, elevation and vertices together.
  FaceUp();
  return Acad::eOk;
}

Acad::ErrorStatus PlanePolyline::subExplode(AcArray<void*>& pieces) const {
  if (vertices_.size() < 2) return Acad::eCannotExplodeEntity;
  for (const auto& curve : Curves()) {
    AcDbEntity* piece;
    if (curve.sweep == 0) {
      piece = new AcDbLine(curve.from, curve.to);
    } else {
      // An arc entity runs counter-clockwise from its start to its end, so a clockwise segment
      // swaps them: start angle pi with sweep -pi becomes an arc from 0 to pi.
      const double end = curve.startAngle + curve.sweep;
      piece = curve.sweep > 0 ? new AcDbArc(curve.centre, curve.radius, curve.startAngle, end)
                              : new AcDbArc(curve.centre, curve.radius, end, curve.startAngle);
    }
    piece->setPropertiesFrom(this);
    // Pieces are handed over as raw pointers, which the caller then owns.
    pieces.append(piece);
  }
  return Acad::eOk;
}

Acad::ErrorStatus PlanePolyline::subGetGripPoints(AcGePoint3dArray& points) const {
  // One grip for each vertex in their order; subMoveGripPointsAt takes its indices as vertex
  // numbers because of this.
  for (unsigned i = 0; i < numVerts(); i++) getPointAt(i, points.emplace_back());
  return Acad::eOk;
}

Acad::ErrorStatus PlanePolyline::subMoveGripPointsAt(const AcArray<int>& indices,
                                                     const AcGeVector3d& offset) {
  // The offset is turned into the plane's axes, and the part of it that leaves the plane is
  // dropped, so the elevation stays.
  const auto inPlane = PlaneToWorld().inverse() * offset;
  for (const int index : indices) {
    if (index < 0 || index >= static_cast<int>(numVerts())) return Acad::eInvalidIndex;
    auto& point = vertices_[index].point;
    point = point + AcGeVector2d(inPlane.x, inPlane.y);
  }
  return Acad::eOk;
}

Acad::ErrorStatus AcDbPolyline::addVertexAt(unsigned index, const AcGePoint2d& point, double bulge,
                                            double startWidth, double endWidth, int) {
  // An index equal to the number of vertices is valid and appends.
  if (index > numVerts()) return Acad::eInvalidIndex;
  assertWriteEnabled();
  // Negative widths, the default -1 among them, are stored as 0.
  vertices_.insert(vertices_.begin() + index,
                   {point, bulge, std::max(startWidth, 0.0), std::max(endWidth, 0.0)});
  return Acad::eOk;
}
Acad::ErrorStatus AcDbPolyline::removeVertexAt(unsigned index) {
  if (index >= numVerts()) return Acad::eInvalidIndex;
  assertWriteEnabled();
  vertices_.erase(vertices_.begin() + index);
  return Acad::eOk;
}
Acad::ErrorStatus AcDbPolyline::setPointAt(unsigned index, const AcGePoint2d& point) {
  if (index >= numVerts()) return Acad::eInvalidIndex;
  assertWriteEnabled();
  vertices_[index].point = point;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbPolyline::setBulgeAt(unsigned index, double bulge) {
  if (index >= numVerts()) return Acad::eInvalidIndex;
  assertWriteEnabled();
  vertices_[index].bulge = bulge;
  return Acad::eOk;
}
// The number only reserves room: the polyline is empty afterwards, and closing, normal and
// elevation stay as they were.
Acad::ErrorStatus AcDbPolyline::reset(bool, unsigned vertices) {
  assertWriteEnabled();
  vertices_.clear();
  vertices_.reserve(vertices);
  return Acad::eOk;
}
void AcDbPolyline::setClosed(bool closed) {
  assertWriteEnabled();
  closed_ = closed;
}
Acad::ErrorStatus AcDbPolyline::setElevation(double elevation) {
  assertWriteEnabled();
  elevation_ = elevation;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbPolyline::setNormal(const AcGeVector3d& normal) {
  // A vector of no length gives no plane. The vertices keep their plane coordinates, so a new
  // normal moves them in the world.
  if (normal.isZeroLength()) return Acad::eInvalidInput;
  assertWriteEnabled();
  normal_ = normal.normal();
  return Acad::eOk;
}
Acad::ErrorStatus AcDbPolyline::setConstantWidth(double width) {
  // Written as a negation so that NaN is refused as well.
  if (!(width >= 0)) return Acad::eInvalidInput;
  assertWriteEnabled();
  for (auto& vertex : vertices_) vertex.startWidth = vertex.endWidth = width;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbPolyline::getConstantWidth(double& width) const {
  // An empty polyline counts as having the constant width 0. When widths differ the output is not
  // touched, which FileFields relies on.
  const double first = vertices_.empty() ? 0 : vertices_.front().startWidth;
  for (const auto& vertex : vertices_)
    if (vertex.startWidth != first || vertex.endWidth != first) return Acad::eInvalidInput;
  width = first;
  return Acad::eOk;
}

void AcDbPolyline::FileFields(AcDbDwgFiler& filer) {
  AcDbCurve::FileFields(filer);
  filer.Subclass("AcDbPolyline");
  const bool fromFile = filer.IsDrawingFile() && filer.IsReading();
  // Files tell the length first, then how the line is closed and how wide it is everywhere.
  long long count = vertices_.size();
  // Closed is bit 1 and the pattern bit 128, so a closed polyline with the pattern on files 129.
  int flags = closed_ | generatePattern_ << 7;
  double width = 0;
  if (filer.IsDrawingFile()) filer.Field("count", 90, count);
  filer.Field("flags", 70, flags);
  closed_ = flags & 1, generatePattern_ = flags & 128;
  // Not asked while reading a file, where width must stay 0 until the field below fills it. If the
  // widths differ it stays 0 too, and the vertices file their own.
  const bool sameWidth = !fromFile && getConstantWidth(width) == Acad::eOk;
  if (filer.IsDrawingFile()) filer.Optional("width", 43, width, 0.0);
  filer.Optional("elevation", 38, elevation_, 0.0);
  filer.Optional("thickness", 39, thickness_, 0.0);
  filer.Optional("normal", 210, normal_, AcGeVector3d::kZAxis);
  filer.OpenList("vertices", 10, vertices_, [&](PolylineVertex& vertex) {
    filer.Field("point", 10, vertex.point);
    // On reading, each vertex first takes the overall width, and widths of its own may then
    // replace it. On writing a drawing file, they are left out when one width serves everywhere;
    // other filers get them for each vertex.
    if (fromFile) vertex.startWidth = vertex.endWidth = width;
    if (fromFile || !filer.IsDrawingFile() || !sameWidth) {
      filer.Field("startWidth", 40, vertex.startWidth);
      filer.Field("endWidth", 41, vertex.endWidth);
    }
    filer.Optional("bulge", 42, vertex.bulge, 0.0);
    filer.Optional("number", 91, vertex.number, 0);
  });
  // Waits until normal, elevation and vertices are all read, since they must change together.
  if (fromFile) FaceUp();
}

void AcDb2dPolyline::FileFields(AcDbDwgFiler& filer) {
  AcDbCurve::FileFields(filer);
  filer.Subclass("AcDb2dPolyline");
  // Drawing files tell the elevation as the z of a point, and the other filers as a plain number.
  AcGePoint3d elevation(0, 0, elevation_);
  int flags = closed_ | generatePattern_ << 7;
  if (filer.IsDrawingFile()) {
    int verticesFollow = 1;
    filer.Field("follow", 66, verticesFollow);
    filer.Field("elevation", 10, elevation);
    elevation_ = elevation.z;
  } else {
    filer.Field("elevation", 38, elevation_);
  }
  filer.Optional("thickness", 39, thickness_, 0.0);
  filer.Optional("flags", 70, flags, 0);
  closed_ = flags & 1, generatePattern_ = flags & 128;
  filer.Optional("normal", 210, normal_, AcGeVector3d::kZAxis);
  // In files the vertices are entities of their own, which follow.
  if (filer.IsDrawingFile()) return;
  filer.ListField("vertices", 0, vertices_, [&](PolylineVertex& vertex) {
    filer.Field("point", 10, vertex.point);
    filer.Field("startWidth", 40, vertex.startWidth);
    filer.Field("endWidth", 41, vertex.endWidth);
    filer.Field("bulge", 42, vertex.bulge);
  });
}

std::unique_ptr<AcDbPolyline> PolylineAlong(const DrawnPath& path) {
  const auto& points = path.vertices;
  // An open path that ends where it began becomes a closed polyline without the repeated last
  // point: a square of five points gives four vertices. A path of three points, out and back,
  // stays open.
  const bool comesBack = !path.closed && points.size() > 3 && points.front().isEqualTo(points.back());
  const size_t count = points.size() - comesBack;
  double whole = 0, run = 0;
  // Lengths are straight distances between points, even where a bulge makes the segment an arc.
  for (size_t i = 1; i < points.size(); i++) whole += points[i].distanceTo(points[i - 1]);
  const auto widthAt = [&](double place) {
    // Widths grow evenly with the distance: from 0 to 4 over a length of 10, place 5 has width 2.
    // A path of no length keeps its start width rather than dividing by zero.
    return path.startWidth + (whole > 0 ? (path.endWidth - path.startWidth) * place / whole : 0);
  };
  auto polyline = std::make_unique<AcDbPolyline>(static_cast<unsigned>(count));
  for (size_t i = 0; i < count; i++) {
    // Compares with all points, not with count, so the segment back to the start still tapers to
    // the end when the last point was dropped.
    const double next = i + 1 < points.size() ? run + points[i + 1].distanceTo(points[i]) : run;
    polyline->addVertexAt(static_cast<unsigned>(i), {points[i].x, points[i].y},
                          i < path.bulges.size() ? path.bulges[i] : 0, widthAt(run), widthAt(next));
    run = next;
  }
  polyline->setClosed(path.closed || comesBack);
  // The first point sets the height for the whole polyline, so the path must not be empty.
  polyline->setElevation(points[0].z);
  return polyline;
}
