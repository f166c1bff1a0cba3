// The outline of a site.
#include "platform/kernel/entities/symbol/red_line.h"

#include "platform/host/drawing/filer.h"
#include "platform/kernel/entities/base/draw_geometry.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/base/path_grips.h"

// Holds the outline of a site together with an origin and an x direction that define the site's
// own coordinates. The two conversions are inverses of each other and depend only on these axes,
// not on the outline. Transforming the entity carries both along, whereas moving a grip changes
// the outline alone.
VEK_CLASS_BODY(TDbAreaRedLine, TDbEntity, L"VEK_AREAREDLINE")

void TDbAreaRedLine::GetRedLinePoints(TADSGePointList& points) const {
  points.Free();
  for (const TADSGePoint3d& node : outline_) points.Append(node);
}

void TDbAreaRedLine::SetSiteAxes(const TADSGePoint3d& origin, double direction) {
  assertWriteEnabled();
  origin_ = origin;
  direction_ = direction;
}

void TDbAreaRedLine::CalcUcsPtByWcsPt(TADSGePoint3d& point) const {
  // Shifts first and turns back second; the other way needs the reverse order. With the origin at
  // (100,50) and a direction of 90 degrees, the world point (100,60) becomes (10,0).
  point = AcGeMatrix3d::rotation(-direction_, AcGeVector3d::kZAxis) * (AcGePoint3d(point) - origin_);
}

void TDbAreaRedLine::CalcWcsPtByUcsPt(TADSGePoint3d& point) const {
  point = origin_ + AcGeMatrix3d::rotation(direction_, AcGeVector3d::kZAxis) * AcGeVector3d(point);
}

Acad::ErrorStatus TDbAreaRedLine::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  DrawPath(target, outline_);
  return Acad::eOk;
}

void TDbAreaRedLine::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  FilePath(filer, "outline", outline_);
  filer.Field("origin", 10, origin_);
  filer.Field("direction", 50, direction_);
}

Acad::ErrorStatus TDbAreaRedLine::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  outline_.TransformBy(m);
  // The x axis is taken as a world vector from the old direction and read back as an angle, which
  // drops any scaling of its length.
  const AcGeVector3d x =
      m * (AcGeMatrix3d::rotation(direction_, AcGeVector3d::kZAxis) * AcGeVector3d::kXAxis);
  origin_.transformBy(m);
  direction_ = std::atan2(x.y, x.x);
  TurnLayout(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbAreaRedLine::subGetGripPoints(AcGePoint3dArray& points) const {
  AddVertices(outline_, points);
  return Acad::eOk;
}

Acad::ErrorStatus TDbAreaRedLine::subMoveGripPointsAt(const AcArray<int>& indices,
                                                      const AcGeVector3d& offset) {
  assertWriteEnabled();
  MoveVertices(outline_, indices, offset);
  return Acad::eOk;
}
