// Geometry read from entities of the drawing, and written back as such.
#include <cmath>

#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/clipping.h"
#include "platform/kernel/services/entity_sets.h"

template <class Entity>
static const Entity* Live(const TEntitySet& entity) {
  return Entity::cast(LiveObject(entity.Id()));
}

ZYGeLine::ZYGeLine(const TEntitySet& entity, int flag) : flag_(flag) {
  if (const auto* const line = Live<AcDbLine>(entity)) start_ = line->startPoint(), end_ = line->endPoint();
}

ZYGeCircle::ZYGeCircle(const TEntitySet& entity) : radius_(0) {
  if (const auto* const circle = Live<AcDbCircle>(entity))
    centre_ = circle->center(), radius_ = circle->radius();
  if (const auto* const arc = Live<AcDbArc>(entity)) centre_ = arc->center(), radius_ = arc->radius();
}

static ZYGeArc ArcOf(const AcDbArc& arc) {
  if (arc.normal().z > 0) return {arc.center(), arc.radius(), arc.startAngle(), arc.endAngle()};
  // Seen from below it runs the other way.
  AcGePoint3d start, end;
  // The arc's own angles are counted about its downward normal, so they are measured again from
  // its end points and swapped, which leaves the result counter-clockwise from above. An arc
  // running clockwise about the origin from (0,1000) to (1000,0) becomes 0 to pi/2.
  arc.getStartPoint(start), arc.getEndPoint(end);
  const TADSGePoint3d centre = arc.center();
  return {centre, arc.radius(), acutAngle(centre, TADSGePoint3d(end)),
          acutAngle(centre, TADSGePoint3d(start))};
}

// Goes back to ZYGePoly2D::Of for polylines alone, and that function comes here only for what is
// not a polyline, so the two cannot call each other in a loop.
static ZYGeCurveSegment SegmentOf(const AcDbEntity& entity) {
  ZYGeCurveSegment segment;
  if (const auto* const line = AcDbLine::cast(&entity))
    segment.SetLine(line->startPoint(), line->endPoint());
  else if (const auto* const arc = AcDbArc::cast(&entity))
    segment = ArcOf(*arc);
  else if (const auto* const circle = AcDbCircle::cast(&entity))
    segment.SetCircle(circle->center(), circle->radius());
  else if (PlanePolyline::cast(&entity))
    ZYGePoly2D::Of(entity).Nth(0, segment);
  return segment;
}

ZYGeCurveSegment::ZYGeCurveSegment(const TEntitySet& entity) {
  if (const auto* const live = Live<AcDbEntity>(entity)) *this = SegmentOf(*live);
}

static void AppendVertices(const PlanePolyline& from, ZYGePoly2D& to) {
  const double sense = from.normal().z < 0 ? -1 : 1;
  for (unsigned i = 0; i < from.numVerts(); i++) {
    AcGePoint3d point;
    double bulge = 0;
    from.getPointAt(i, point), from.getBulgeAt(i, bulge);
    // The drawing keeps the tangent of a quarter of the included angle: a bulge of 1 gives 4 *
    // atan(1) = pi, a half circle. Under a downward normal a positive bulge turns clockwise seen
    // from above, hence the sign.
    to.AppendNode(TADSGePoint3d(point), 4 * std::atan(bulge) * sense);
  }
  to.SetClosed(from.isClosed());
}

ZYGePoly2D ZYGePoly2D::Of(const AcDbEntity& entity) {
  ZYGePoly2D path;
  if (const auto* const polyline = PlanePolyline::cast(&entity))
    AppendVertices(*polyline, path);
  else if (const ZYGeCurveSegment segment = SegmentOf(entity); segment.IsValid())
    path = segment.AsPoly2D();
  return path;
}

ZYGePoly2D::ZYGePoly2D(const TEntitySet& entity) {
  if (const auto* const live = Live<AcDbEntity>(entity)) *this = Of(*live);
}

void VekExport2::PolyConvert(const AcDbPolyline& from, ZYGePoly2D& to) {
  to.Reset();
  AppendVertices(from, to);
}

// The inverse of the conversion above: an included angle of pi becomes tan(pi / 4) = 1. The target
// loses its old vertices even when the path is empty.
void VekExport2::PolyConvert(const ZYGePoly2D& from, AcDbPolyline& to) {
  to.reset(false, from.Length());
  if (from.IsEmpty()) return;
  to.setNormal(AcGeVector3d::kZAxis);
  // One elevation serves the whole polyline, so the first node's z is taken and those of the
  // others are dropped. The test for an empty path must come before this read.
  to.setElevation(from[0].z);
  for (int i = 0; i < from.Length(); i++)
    to.addVertexAt(i, {from[i].x, from[i].y}, std::tan(from.GetBulge(i) / 4));
  to.setClosed(from.IsClosed());
}

static TRBList AsPoints(const TADSGePointList& points) {
  TRBList list;
  for (const auto& point : points) list.Append(RT3DPOINT, point);
  return list;
}

TRBList ZYGePoly2D::Polygon(int chords) const {
  return AsPoints(MapToPolygon(chords));
}

TRBList ZYGePoly2D::Fence(int chords) const {
  ZYGePoly2D points = MapToPolygon(chords);
  // A list of points has no closed flag, so the first one is repeated: a square gives five points.
  if (closed_ && !points.IsEmpty()) points.AppendNode(points[0]);
  return AsPoints(points);
}

TRBList ZYGeCurveSegment::AsFence(int chords) const {
  return AsPoly2D().Fence(chords);
}

// The arc is counter-clockwise whatever the segment's sense, so a clockwise segment keeps its
// shape in the drawing but not its direction.
TEntitySet ZYGeCurveSegment::MakeEntity(const TEntitySet& like) const {
  std::unique_ptr<AcDbEntity> entity;
  const ZYGeArc arc = GetArc();
  if (IsLine())
    entity = std::make_unique<AcDbLine>(start_, end_);
  else if (IsCircle())
    entity = std::make_unique<AcDbCircle>(centre_, AcGeVector3d::kZAxis, arc.GetRadius());
  else
    entity = std::make_unique<AcDbArc>(centre_, arc.GetRadius(), arc.GetStartAngle(), arc.GetEndAngle());
  if (const auto* const model = Live<AcDbEntity>(like)) entity->setPropertiesFrom(model);
  const AcDbObjectId id = VekExport::AddToCurrentSpace(entity.get());
  // Once there is an id the drawing owns the entity; when adding fails, the unique_ptr still holds
  // it and deletes it.
  if (!id.isNull()) entity.release();
  return id;
}
