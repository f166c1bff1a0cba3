// Break lines and cut outlines.
#include "platform/kernel/entities/symbol/break_lines.h"

#include <algorithm>
#include <numbers>

#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/symbol/symbol_marks.h"
#include "platform/kernel/services/layers.h"

VEK_CLASS_BODY(TDbSymbRupture, TwoPointSymbol, L"VEK_RUPTURE")
VEK_CLASS_BODY(TDbSymbCut, TDbEntity, L"VEK_SYMBCUT")
VEK_EDIT_METHOD_BODY(TDbSymbCut)

namespace {

constexpr double kZigzagWidth = 3, kZigzagHeight = 6;  // ps
constexpr int kAuxiliaryColour = 8;

// A line with a zigzag in the middle of each of so many equal parts.
void DrawBreakLine(ZYGiExplodeDrawBase& target, const TADSGePoint3d& from, const TADSGePoint3d& to,
                   int zigzags, double scale) {
  zigzags = std::min(zigzags, 1000);
  const double direction = acutAngle(from, to), length = from.Distance2d(to);
  const double width = kZigzagWidth * scale, height = kZigzagHeight * scale;
  const auto at = [&](double along, double aside) {
    return PolarPoint(PolarPoint(from, direction, along), direction + std::numbers::pi / 2, aside);
  };
  std::vector<AcGePoint3d> path = {from};
  for (int i = 0; i < zigzags; i++) {
    const double middle = length * (i + 0.5) / zigzags;
    path.insert(path.end(), {at(middle - width / 2, 0), at(middle - width / 4, height / 2),
                             at(middle + width / 4, -height / 2), at(middle + width / 2, 0)});
  }
  path.push_back(to);
  target.Polyline(path, {}, false);
}

}  // namespace

Acad::ErrorStatus TDbSymbRupture::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  DrawBreakLine(target, GetStartPoint(), GetEndPoint(), zigzags_, GetPScale());
  return Acad::eOk;
}

void TDbSymbRupture::FileFields(AcDbDwgFiler& filer) {
  TwoPointSymbol::FileFields(filer);
  filer.Field("ruptureNum", 70, zigzags_);
}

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

void TDbSymbCut::InsertNode(long index, const TADSGePoint3d& point) {
  if (index < 0 || index > outline_.Length()) return;
  assertWriteEnabled();
  outline_.InsertNode(static_cast<int>(index), point);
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
      DrawBreakLine(target, edge.StartPoint(), edge.EndPoint(), types_[i], GetPScale());
    } else if (!hidden_) {
      const int colour = target.GetColor();
      target.SetColor(kAuxiliaryColour);
      target.Polyline({edge.StartPoint(), edge.EndPoint()}, {std::tan(edge.GetBulge() / 4)}, false);
      target.SetColor(colour);
    }
  }
  return Acad::eOk;
}

void TDbSymbCut::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  FilePath(filer, "outline", outline_);
  filer.ListField("edges", 91, types_, [&](int& type) { filer.Field("edgeType", 70, type); });
  types_.resize(outline_.Length());
  filer.Field("clipType", 71, clip_);
  filer.Field("hideLine", 72, hidden_);
}

Acad::ErrorStatus TDbSymbCut::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  TurnLayout(m);
  outline_.TransformBy(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbCut::subGetGripPoints(AcGePoint3dArray& points) const {
  for (const TADSGePoint3d& vertex : outline_) points.push_back(vertex);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbCut::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  assertWriteEnabled();
  for (int i = 0; i < outline_.Length(); i++)
    if (indices.contains(i)) outline_[i] += offset;
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbCut::subGetStretchPoints(AcGePoint3dArray& points) const {
  return subGetGripPoints(points);
}
