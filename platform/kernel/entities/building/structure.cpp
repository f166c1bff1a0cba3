// Beams, footings, holes and slabs of the structure.
#include "platform/kernel/entities/building/structure.h"

#include <cmath>

#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/base/draw_geometry.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/scale.h"

// Draws, files and moves two families of parts. Bars hold an axis and a width, from which their
// four corners are worked out anew for drawing; towards curve queries they answer with the axis
// alone. The others keep a finished outline beside a position, and both must go through the same
// transform to stay together. Holes draw that outline first and add their cross to it.
VEK_CLASS_BODY(TDbStruBarBase, TDbCurveEntity, L"VEK_STRUBARBASE")
VEK_CLASS_BODY(TDbStruBeam, TDbStruBarBase, L"VEK_STRUBEAM")
VEK_CLASS_BODY(TDbStruSelfBase, TDbEntity, L"VEK_STRUSELFBASE")
VEK_CLASS_BODY(TDbStruHole, TDbStruSelfBase, L"VEK_STRUSLABHOLE")
VEK_CLASS_BODY(TDbStruFloorSlab, TDbStruSelfBase, L"VEK_STRU_FLOORSLAB")

int TDbStruBarBase::GetOutline(ZYGePoly2D& outline) const {
  const ZYGeLine left = Side(0), right = Side(1);
  outline.Reset();
  // Along the right edge and back along the left one, so the corners run counter-clockwise. An
  // axis from (0,0) to (10,0) with width 2 gives (0,-1), (10,-1), (10,1), (0,1).
  for (const auto& corner : {right.StartPoint(), right.EndPoint(), left.EndPoint(), left.StartPoint()})
    outline.AppendNode(corner);
  outline.SetClosed(1);
  return 1;
}

Acad::ErrorStatus TDbStruBarBase::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  // An invalid bar draws nothing and still reports success.
  if (!IsValid()) return Acad::eOk;
  ZYGePoly2D outline;
  GetOutline(outline);
  // A null id leaves the edges with the linetype they have, be it that the bar is not hidden or
  // that no record was found.
  const auto dashes = IsHidden() ? FindRecordFor<AcDbLinetypeTable>(*this, L"DASH") : AcDbObjectId();
  for (int i = 0; i < 4; i++) {
    // The remainder closes the ring: edge 3 runs from node 3 back to node 0.
    auto edge = std::make_unique<AcDbLine>(outline[i], outline[(i + 1) % 4]);
    if (!dashes.isNull()) edge->setLinetype(dashes);
    edge->setLinetypeScale(PatternScale(GetPScale(), SourceDrawing(*this)));
    target.Piece(std::move(edge));
  }
  return Acad::eOk;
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
  // With extend the foot is sought again by projection, in place of the nearest point found above.
  if (extend) axis.ProjectToMe(given, foot);
  return on = foot, Acad::eOk;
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
  // One number serves both uses: holes read it as their type, floor slabs as their kind.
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
  // The position is the one grip, so moving it takes the outline along. Without indices the entity
  // is not even asked to be open for writing.
  return indices.isEmpty() ? Acad::eOk : subTransformBy(AcGeMatrix3d::translation(offset));
}

// With a cross.
Acad::ErrorStatus TDbStruHole::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  TDbStruSelfBase::ExplodeOrDraw(target);
  for (int i = 0; i + 2 < outline_.Length() && i < 2; i++) target.Line(outline_[i], outline_[i + 2]);
  return Acad::eOk;
}
