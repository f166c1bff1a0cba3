// The north arrow.
#include "platform/kernel/entities/symbol/north_arrow.h"

#include <numbers>

#include "platform/host/drawing/filer.h"

// Draws a circle with a filled pointer inside it and a text beyond the tip. Centre and rotation
// determine the whole figure, as the radius is fixed on paper; the text has a place of its own or
// the default one worked out from the tip. Dragging the centre carries the text along, while
// dragging the tip changes only the rotation.
VEK_CLASS_BODY(TDbSymbNorthThumb, TDbSymbWithText, L"VEK_NORTHTHUMB")

namespace {

constexpr double kPi = std::numbers::pi;
constexpr double kTail = 3, kTextGap = 1;  // ps

}  // namespace

void TDbSymbNorthThumb::SetCenter(const TADSGePoint3d& centre) {
  assertWriteEnabled();
  // Needs the old centre, so it comes before the assignment.
  textPlace_.point += centre - GetCenter();
  centre_ = centre;
}

TADSGePoint3d TDbSymbNorthThumb::GetNorthPoint() const {
  return PointAt(centre_, rotation_, GetRadius(kDrawn));
}

void TDbSymbNorthThumb::SetTextPoint(const TADSGePoint3d& point) {
  assertWriteEnabled();
  textPlace_.Put(point, GetDefaultTextLocation());
}

TADSGePoint3d TDbSymbNorthThumb::GetDefaultTextLocation() const {
  // Half the diagonal of a square as high as the text keeps a single character clear of the tip in
  // any direction. A height of 5 gives 1 + 3.54 = 4.54 on paper.
  return PointAt(GetNorthPoint(), rotation_, Paper(kTextGap + GetTextHeight() * std::numbers::sqrt2 / 2));
}

std::unique_ptr<TDbText> TDbSymbNorthThumb::PlaceText(int index) const {
  if (index != 0 || text_.IsEmpty()) return nullptr;
  return NewText(text_, textPlace_.Or(GetDefaultTextLocation()), ZYGiExplodeDrawBase::kMC);
}

Acad::ErrorStatus TDbSymbNorthThumb::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  if (auto text = PlaceText(0)) TakeText(target, std::move(text));
  const double radius = GetRadius(kDrawn), half = Paper(kTail / 2);
  target.Circle(centre_, radius);
  // At this distance the two tail corners fall on the circle: with a radius of 12 and half a tail
  // of 1.5 it is about 11.91.
  const TADSGePoint3d tail = PointAt(centre_, rotation_, -std::sqrt(radius * radius - half * half));
  target.Fill(
      {GetNorthPoint(), PointAt(tail, rotation_ + kPi / 2, half), PointAt(tail, rotation_ - kPi / 2, half)});
  return Acad::eOk;
}

void TDbSymbNorthThumb::FileFields(AcDbDwgFiler& filer) {
  TDbSymbWithText::FileFields(filer);
  filer.Field("center", 10, centre_);
  filer.Angle("rotation", 50, rotation_);
  filer.Field("text", 1, text_);
  textPlace_.File(filer, "textPoint");
}

bool TDbSymbNorthThumb::FilterGroup(int group, CString& value) const {
  if (group != 50) return false;
  // Seventeen digits bring back the same double when the text is read again.
  value.Format(L"%.17g", rotation_);
  return true;
}

bool TDbSymbNorthThumb::SetFilterGroup(int group, const CString& value) {
  if (group != 50) return false;
  SetRotation(std::wcstod(value, nullptr));
  return true;
}

Acad::ErrorStatus TDbSymbNorthThumb::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  const AcGeVector3d north = m * Towards(rotation_);
  // Adds the shortest turn instead of storing the bare angle, so the rotation doesn't jump by a
  // full circle. From 3.0 to an angle of -3.0 it adds 0.283 and gives 3.283.
  rotation_ += std::remainder(std::atan2(north.y, north.x) - rotation_, 2 * kPi);
  centre_.transformBy(m);
  textPlace_.point.transformBy(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbNorthThumb::subGetGripPoints(AcGePoint3dArray& points) const {
  points.insert(points.end(), {centre_, GetNorthPoint(), textPlace_.Or(GetDefaultTextLocation())});
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbNorthThumb::subMoveGripPointsAt(const AcArray<int>& indices,
                                                         const AcGeVector3d& offset) {
  // Only the first grip found is served; SetCenter already takes the text along, so moving grip 2
  // as well would shift it twice.
  if (indices.contains(0)) {
    SetCenter(GetCenter() + TADSGePoint3d(offset));
  } else if (indices.contains(1)) {
    SetRotation(acutAngle(GetCenter(), GetNorthPoint() + TADSGePoint3d(offset)));
  } else if (indices.contains(2)) {
    SetTextPoint(textPlace_.Or(GetDefaultTextLocation()) + TADSGePoint3d(offset));
  }
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbNorthThumb::subGetStretchPoints(AcGePoint3dArray& points) const {
  points.push_back(centre_);
  return Acad::eOk;
}
