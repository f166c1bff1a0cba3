// Geometry streamed into the drawing or onto the screen.
#include "platform/kernel/services/draw_streams.h"

#include "platform/host/editor/editor.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/services/adding.h"

// Turns lines and arcs into entities of model space, or into temporary vectors on the screen.
// ZYGeCurveSegment settles the shape first: the drawing stream then makes a line, circle or arc,
// while on the screen only the path operator draws, chord by chord. Each operator returns its
// stream, so calls can be chained.
static void AddOnLayer(std::unique_ptr<AcDbEntity> entity, const CString& layer) {
  if (!layer.IsEmpty()) entity->setLayer(layer.GetString());
  // Once added, the entity belongs to the database and the pointer must let go of it; after a
  // failed add the pointer still deletes it.
  if (!VekExport::AddToModelSpace(entity.get()).isNull()) entity.release();
}

ZYGiWcsDrawStream& ZYGiWcsDrawStream::operator<<(const ZYGeLine& line) {
  const ZYGeCurveSegment segment(line);
  // A ZYGeLine may be curved, and then the arc operator takes over.
  if (!segment.IsLine()) return *this << segment.GetArc();
  AddOnLayer(std::make_unique<AcDbLine>(segment.StartPoint(), segment.EndPoint()), layer_);
  return *this;
}

ZYGiWcsDrawStream& ZYGiWcsDrawStream::operator<<(const ZYGeArc& arc) {
  if (ZYGeCurveSegment(arc).IsCircle())
    AddOnLayer(std::make_unique<AcDbCircle>(arc.Center(), AcGeVector3d::kZAxis, arc.GetRadius()), layer_);
  else
    AddOnLayer(
        std::make_unique<AcDbArc>(arc.Center(), arc.GetRadius(), arc.GetStartAngle(), arc.GetEndAngle()),
        layer_);
  return *this;
}

ZYGiScreenDrawStream& ZYGiScreenDrawStream::operator<<(const ZYGeLine& line) {
  return *this << ZYGeCurveSegment(line).AsPoly2D();
}
ZYGiScreenDrawStream& ZYGiScreenDrawStream::operator<<(const ZYGeArc& arc) {
  return *this << ZYGeCurveSegment(arc);
}

ZYGiScreenDrawStream& ZYGiScreenDrawStream::operator<<(const ZYGePoly2D& path) {
  // acedGrDraw knows straight vectors only, so curves are broken into chords beforehand.
  const ZYGePoly2D chords = path.MapToPolygon(32);
  ZYGeCurveSegment segment;
  // Nth stops answering RTNORM past the last segment, which ends the loop.
  for (int i = 0; chords.Nth(i, segment) == RTNORM; i++)
    acedGrDraw(segment.StartPoint(), segment.EndPoint(), colour_, highlight_);
  return *this;
}
