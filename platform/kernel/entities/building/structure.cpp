// Beams, footings, holes and slabs of the structure.
#include "platform/kernel/entities/building/structure.h"

#include <cmath>

#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/base/draw_geometry.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/scale.h"

VEK_CLASS_BODY(TDbStruBarBase, TDbCurveEntity, L"VEK_STRUBARBASE")
VEK_CLASS_BODY(TDbStruBeam, TDbStruBarBase, L"VEK_STRUBEAM")
VEK_CLASS_BODY(TDbStruSelfBase, TDbEntity, L"VEK_STRUSELFBASE")
VEK_CLASS_BODY(TDbStruHole, TDbStruSelfBase, L"VEK_STRUSLABHOLE")
VEK_CLASS_BODY(TDbStruFloorSlab, TDbStruSelfBase, L"VEK_STRU_FLOORSLAB")

void TDbStruBarBase::SetAxis(const TADSGePoint3d& start, const TADSGePoint3d& end, double width) {
  assertWriteEnabled();
  start_ = start;
  end_ = end;
  width_ = width;
}

int TDbStruBarBase::IsValid() const {
  return ZYGeCurveSegment(start_, end_, 0).IsValid() && width_ > 0;
}

int TDbStruBarBase::GetOutline(ZYGePoly2D& outline) const {
  const ZYGeLine axis(start_, end_);
  const ZYGeLine right = axis.Offset(width_ / 2), left = axis.Offset(-width_ / 2);
  outline.Reset();
  for (const auto& corner : {right.StartPoint(), right.EndPoint(), left.EndPoint(), left.StartPoint()})
    outline.AppendNode(corner);
  outline.SetClosed(1);
  return 1;
}

Acad::ErrorStatus TDbStruBarBase::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  if (!IsValid()) return Acad::eOk;
  ZYGePoly2D outline;
  GetOutline(outline);
  const auto dashes = IsHidden() ? FindRecordFor<AcDbLinetypeTable>(*this, L"DASH") : AcDbObjectId();
  for (int i = 0; i < 4; i++) {
    auto edge = std::make_unique<AcDbLine>(outline[i], outline[(i + 1) % 4]);
    if (!dashes.isNull()) edge->setLinetype(dashes);
    edge->setLinetypeScale(PatternScale(GetPScale(), SourceDrawing(*this)));
    target.Piece(std::move(edge));
  }
  return Acad::eOk;
}

void TDbStruBarBase::FileFields(AcDbDwgFiler& filer) {
  TDbCurveEntity::FileFields(filer);
  FilePoint(filer, "start", start_);
  FilePoint(filer, "end", end_);
  filer.Field("width", 40, width_);
}

Acad::ErrorStatus TDbStruBarBase::getStartPoint(AcGePoint3d& point) const {
  return point = start_, Acad::eOk;
}
Acad::ErrorStatus TDbStruBarBase::getEndPoint(AcGePoint3d& point) const {
  return point = end_, Acad::eOk;
}
Acad::ErrorStatus TDbStruBarBase::getClosestPointTo(const AcGePoint3d& given, AcGePoint3d& on,
                                                    bool extend) const {
  const ZYGeCurveSegment axis(start_, end_, 0);
  TADSGePoint3d foot = axis.closestPointTo(given);
  if (extend) axis.ProjectToMe(given, foot);
  return on = foot, Acad::eOk;
}

Acad::ErrorStatus TDbStruBarBase::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  start_ = m * AcGePoint3d(start_);
  end_ = m * AcGePoint3d(end_);
  width_ *= PlanScale(m);
  TurnLayout(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbStruBarBase::subGetGripPoints(AcGePoint3dArray& points) const {
  points.insert(points.end(), {start_, end_});
  return Acad::eOk;
}

Acad::ErrorStatus TDbStruBarBase::subMoveGripPointsAt(const AcArray<int>& indices,
                                                      const AcGeVector3d& offset) {
  assertWriteEnabled();
  if (indices.contains(0)) start_ += offset;
  if (indices.contains(1)) end_ += offset;
  return Acad::eOk;
}

void TDbStruSelfBase::SetOutline(const TADSGePoint3d& position, const ZYGePoly2D& outline) {
  Store(outline_, outline);
  position_ = position;
}

Acad::ErrorStatus TDbStruSelfBase::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  DrawPath(target, outline_);
  return Acad::eOk;
}

void TDbStruSelfBase::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  FilePoint(filer, "position", position_);
  FilePath(filer, "outline", outline_);
  filer.Field("kind", 70, kind_);
}

Acad::ErrorStatus TDbStruSelfBase::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  position_ = m * AcGePoint3d(position_);
  outline_.TransformBy(m);
  TurnLayout(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbStruSelfBase::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(position_);
  return Acad::eOk;
}

Acad::ErrorStatus TDbStruSelfBase::subMoveGripPointsAt(const AcArray<int>& indices,
                                                       const AcGeVector3d& offset) {
  return indices.isEmpty() ? Acad::eOk : subTransformBy(AcGeMatrix3d::translation(offset));
}

// With a cross.
Acad::ErrorStatus TDbStruHole::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  TDbStruSelfBase::ExplodeOrDraw(target);
  for (int i = 0; i + 2 < outline_.Length() && i < 2; i++) target.Line(outline_[i], outline_[i + 2]);
  return Acad::eOk;
}
