// Break lines and cut outlines.
#include "platform/kernel/entities/symbol/break_lines.h"

#include <algorithm>
#include <numbers>

#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/base/path_grips.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/records.h"

// Draws lines and arcs with zigzags in them, and closed outlines made of such edges. DrawBreakLine
// does the geometry for both entities: it builds one open polyline from a segment, a zigzag count
// and the paper scale. The cut keeps its outline next to a list of edge types, and SetOutline,
// InsertNode and FileFields keep that list at one entry for each vertex. Drawing walks both
// together: an edge with a positive type goes to DrawBreakLine, the others become auxiliary lines
// on the layer that subSetDefaults provides.
VEK_CLASS_BODY(TDbSymbRupture, TwoPointSymbol, L"VEK_RUPTURE")
VEK_CLASS_BODY(TDbSymbCut, TDbEntity, L"VEK_SYMBCUT")
VEK_EDIT_METHOD_BODY(TDbSymbCut)

namespace {

constexpr double kZigzagWidth = 3, kZigzagHeight = 6;  // ps
constexpr int kAuxiliaryColour = 8;
constexpr wchar_t kAuxiliaryLayer[] = L"DEFPOINTS";  // nobody plots it

// A line or arc with a zigzag in the middle of each of so many equal parts.
void DrawBreakLine(ZYGiExplodeDrawBase& target, const ZYGeCurveSegment& edge, int zigzags, double scale) {
  // Each zigzag adds four vertices, so the cap bounds the path at 4002 points. A count below 1
  // skips the loop and leaves the bare edge.
  zigzags = std::min(zigzags, 1000);
  const double length = edge.GetLength(), width = kZigzagWidth * scale, height = kZigzagHeight * scale;
  std::vector<AcGePoint3d> path = {edge.StartPoint()};
  std::vector<double> bulges;
  double done = 0;
  // Adds the stretch from done to the given distance. GetBulge is used as the included angle of
  // the whole edge, so the stretch gets its share of that angle and, as polylines want it, the
  // tangent of a quarter of it. The last stretch takes the stored end point instead of a computed
  // one, so the path closes exactly on the next edge.
  const auto follow = [&](double to) {  // the edge itself
    TADSGePoint3d point = to < length ? edge.StartPoint() : edge.EndPoint();
    if (to < length) edge.Polar(to, point, 1);
    bulges.push_back(length > 0 ? std::tan(edge.GetBulge() * (to - done) / length / 4) : 0);
    path.push_back(point);
    done = to;
  };
  // Zigzags stand in the middle of equal parts: with length 100 and two of them, at 25 and 75. At
  // scale 1 the first leaves the edge at 23.5 and returns to it at 26.5.
  for (int i = 0; i < zigzags && length > 0; i++) {
    const double along = length * (i + 0.5) / zigzags;
    TADSGePoint3d middle = edge.StartPoint(), end = middle;
    edge.Polar(along, middle, 1);
    edge.Polar(along + width / 2, end, 1);
    const double direction = edge.Direction(middle);
    const auto at = [&](double ahead, double aside) {
      return PointAt(PointAt(middle, direction, ahead), direction + std::numbers::pi / 2, aside);
    };
    follow(along - width / 2);
    // Three points and three zero bulges go in together: the path must stay one point longer than
    // the list of bulges.
    path.insert(path.end(), {at(-width / 4, height / 2), at(width / 4, -height / 2), end});
    bulges.insert(bulges.end(), 3, 0.0);
    done = along + width / 2;
  }
  follow(length);
  const ZYGiExplodeDrawBase::Aiming aiming(target, Aim::Ends);
  target.Polyline(path, edge.IsArc() ? bulges : std::vector<double>(), false);
}

}  // namespace

Acad::ErrorStatus TDbSymbRupture::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  DrawBreakLine(target, ZYGeCurveSegment(GetStartPoint(), GetEndPoint(), 0), zigzags_, GetPScale());
  return Acad::eOk;
}

void TDbSymbRupture::FileFields(AcDbDwgFiler& filer) {
  TwoPointSymbol::FileFields(filer);
  filer.Field("ruptureNum", 70, zigzags_);
}

// The outline is closed, so it has as many edges as vertices and one type for each vertex is
// enough. Types set earlier are lost.
void TDbSymbCut::SetOutline(const ZYGePoly2D& outline) {
  assertWriteEnabled();
  outline_ = outline;
  outline_.SetClosed(1);
  types_.assign(outline_.Length(), 0);
}

int TDbSymbCut::GetEdgeType(long edge) const {
  return edge >= 0 && edge < static_cast<long>(types_.size()) ? types_[edge] : 0;
}

void TDbSymbCut::SetEdgeType(long edge, int type) {
  if (edge >= 0 && edge < static_cast<long>(types_.size())) Store(types_[edge], type);
}

// Any index from 0 to the vertex count is accepted; the count itself puts the point on the closing
// edge. With types 2, 0, 3, inserting at 1 gives 2, 0, 0, 3.
void TDbSymbCut::InsertNode(long index, const TADSGePoint3d& point) {
  if (index < 0 || index > outline_.Length()) return;
  assertWriteEnabled();
  const int split = static_cast<int>(index) - 1;
  ZYGeCurveSegment edge;
  const bool isArc = split >= 0 && outline_.Nth(split, edge) == RTNORM && edge.IsArc();
  // An arc is shared out by path length: a point one third along a 90 degree arc leaves 30 degrees
  // before it and 60 after it, so both parts stay on the same circle.
  const double share = isArc ? edge.PathDistance(point, 1) / edge.GetLength() : 0;
  outline_.InsertNode(static_cast<int>(index), point, isArc ? edge.GetBulge() * (1 - share) : 0);
  if (isArc) outline_.SetBulge(split, edge.GetBulge() * share);
  types_.insert(types_.begin() + index, 0);
}

const wchar_t* TDbSymbCut::GetDefaultLayer() const {
  return LAY_OTHER_DIM;
}

Acad::ErrorStatus TDbSymbCut::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  for (int i = 0; i < outline_.TotalSegments(); i++) {
    ZYGeCurveSegment edge;
    outline_.Nth(i, edge);
    if (types_[i] > 0) {
      DrawBreakLine(target, edge, types_[i], GetPScale());
    } else if (!hidden_) {
      // Colour and layer are put back after each auxiliary edge, or the zigzag edges that follow
      // would be drawn with them too.
      const int colour = target.GetColor();
      const AcDbObjectId layer = target.GetLayer();
      target.SetColor(kAuxiliaryColour);
      target.SetLayer(auxiliaryLayer_);
      target.Polyline({edge.StartPoint(), edge.EndPoint()}, {std::tan(edge.GetBulge() / 4)}, false);
      target.SetColor(colour);
      target.SetLayer(layer);
    }
  }
  return Acad::eOk;
}

void TDbSymbCut::subSetDefaults(AcDbDatabase& database) {
  // A layer that is already known is kept.
  if (!auxiliaryLayer_.isNull()) return;
  auxiliaryLayer_ = FindOrMakeRecord<AcDbLayerTable, AcDbLayerTableRecord>(
      &database, kAuxiliaryLayer, [](AcDbLayerTableRecord& layer) { layer.setIsPlottable(false); });
}

void TDbSymbCut::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  FilePath(filer, "outline", outline_);
  filer.ListField("edges", 91, types_, [&](int& type) { filer.Field("edgeType", 70, type); });
  // Must come after both the outline and the list: a list that is too short is filled up with 0,
  // one that is too long is cut, so ExplodeOrDraw can index it by edge.
  types_.resize(outline_.Length());
  filer.Field("clipType", 71, clip_);
  filer.Field("hideLine", 72, hidden_);
  filer.Optional("auxiliaryLayer", 341, auxiliaryLayer_, AcDbObjectId());
}

Acad::ErrorStatus TDbSymbCut::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  TurnLayout(m);
  outline_.TransformBy(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbCut::subGetGripPoints(AcGePoint3dArray& points) const {
  AddVertices(outline_, points);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbCut::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  assertWriteEnabled();
  MoveVertices(outline_, indices, offset);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbCut::subGetStretchPoints(AcGePoint3dArray& points) const {
  return subGetGripPoints(points);
}
