// VIEWPORT.
#include "platform/host/entities/viewport.h"

#include <algorithm>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/filer.h"

VEK_CLASS_BODY(AcDbViewport, AcDbEntity, L"VIEWPORT")

template <class T>
static Acad::ErrorStatus Set(AcDbViewport& viewport, T& member, const T& value) {
  viewport.assertWriteEnabled();
  member = value;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbViewport::setNumber(int number) {
  return Set(*this, number_, number);
}
Acad::ErrorStatus AcDbViewport::setCenterPoint(const AcGePoint3d& centre) {
  return Set(*this, centre_, centre);
}
Acad::ErrorStatus AcDbViewport::setWidth(double width) {
  return width > 0 ? Set(*this, width_, width) : Acad::eInvalidInput;
}
Acad::ErrorStatus AcDbViewport::setHeight(double height) {
  if (!(height > 0)) return Acad::eInvalidInput;
  assertWriteEnabled();
  viewHeight_ = viewHeight_ > 0 && height_ > 0 ? viewHeight_ * height / height_ : height;  // the scale stays
  height_ = height;
  return Acad::eOk;
}
void AcDbViewport::subComplete() {
  const auto* const layout = AcDbBlockTableRecord::cast(LiveObject(ownerId()));
  if (number_ == 1 || !layout) return;
  int last = 1;
  bool isTaken = number_ == 0;
  for (const auto id : layout->EntityIds()) {
    const auto* const other = AcDbViewport::cast(LiveObject(id));
    if (!other || other == this) continue;
    last = std::max(last, other->number_);
    isTaken |= other->number_ == number_;
  }
  if (isTaken) number_ = last + 1;
}

double AcDbViewport::customScale() const {
  return viewHeight_ > 0 ? height_ / viewHeight_ : 1;
}
Acad::ErrorStatus AcDbViewport::setCustomScale(double scale) {
  return scale > 0 ? Set(*this, viewHeight_, height_ / scale) : Acad::eInvalidInput;
}
Acad::ErrorStatus AcDbViewport::setViewCenter(const AcGePoint2d& centre) {
  return Set(*this, viewCentre_, centre);
}
Acad::ErrorStatus AcDbViewport::setTwistAngle(double angle) {
  return Set(*this, twist_, angle);
}

AcGeMatrix3d AcDbViewport::ModelToPaper() const {
  return AcGeMatrix3d::translation(centre_.asVector()) * AcGeMatrix3d::scaling(customScale()) *
         AcGeMatrix3d::translation({-viewCentre_.x, -viewCentre_.y, 0}) *
         AcGeMatrix3d::rotation(twist_, AcGeVector3d::kZAxis);
}

void AcDbViewport::FileFields(AcDbDwgFiler& filer) {
  AcDbEntity::FileFields(filer);
  filer.Subclass("AcDbViewport");
  filer.Field("centre", 10, centre_);
  filer.Field("width", 40, width_);
  filer.Field("height", 41, height_);
  int order = on_ ? number_ : 0;
  if (filer.IsDrawingFile()) {
    filer.Field("order", 68, order);
    on_ = order != 0;
  } else {
    filer.Field("on", 0, on_);
  }
  filer.Field("number", 69, number_);
  filer.Field("viewCentre", 12, viewCentre_);
  filer.Angle("twist", 51, twist_);
  if (filer.IsDrawingFile()) {
    // The view looks straight down; files may place its centre against a target.
    AcGeVector3d direction(0, 0, 1);
    AcGePoint3d target;
    filer.Field("direction", 16, direction);
    filer.Field("target", 17, target);
    const auto seen = AcGeMatrix3d::rotation(twist_, AcGeVector3d::kZAxis) * target;
    if (filer.IsReading()) viewCentre_ = viewCentre_ + AcGeVector2d(seen.x, seen.y);
  }
  filer.Field("viewHeight", 45, viewHeight_);
}

bool AcDbViewport::subWorldDraw(AcGiWorldDraw* draw) const {
  if (number_ == 1) return true;  // the paper itself
  DrawnPath frame;
  frame.closed = true;
  for (const auto& [x, y] : {std::pair(-0.5, -0.5), {0.5, -0.5}, {0.5, 0.5}, {-0.5, 0.5}})
    frame.vertices.push_back(centre_ + AcGeVector3d(x * width_, y * height_));
  draw->geometry().Draw(frame);
  return true;
}

Acad::ErrorStatus AcDbViewport::subTransformBy(const AcGeMatrix3d& m) {
  // Frames stand upright: turning one moves its centre alone.
  const double scale = customScale(), factor = m.scale();
  if (factor == 0) return Acad::eCannotScaleNonUniformly;
  centre_ = m * centre_;
  width_ *= factor;
  height_ *= factor;
  viewHeight_ = height_ / scale;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbViewport::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(centre_);
  return Acad::eOk;
}
Acad::ErrorStatus AcDbViewport::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  if (!indices.isEmpty()) centre_ += offset;
  return Acad::eOk;
}
