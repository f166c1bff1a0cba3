// VIEWPORT.
#include "platform/host/entities/viewport.h"

#include <algorithm>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/filer.h"

// Maps a part of the model into a rectangle on a sheet, and keeps the scale between them as the
// ratio of height_ to viewHeight_ instead of a field of its own. Whatever changes the height
// therefore has to adjust the view height too. The view centre is stored relative to the twisted
// target, so viewCenter and setViewCenter convert through SeenTarget, and ModelToPaper builds on
// the result. On joining a layout, subComplete gives the viewport a number that no other there
// has.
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
  // Needs the old height, so it precedes the assignment. From 100 to 200 a view height of 10000
  // becomes 20000, still 0.01; without earlier heights the scale starts at 1.
  viewHeight_ = viewHeight_ > 0 && height_ > 0 ? viewHeight_ * height / height_ : height;  // the scale stays
  height_ = height;
  return Acad::eOk;
}
void AcDbViewport::subComplete() {
  const auto* const layout = AcDbBlockTableRecord::cast(LiveObject(ownerId()));
  if (number_ == 1 || !layout) return;
  int last = 1;
  // A number of 0 counts as taken, and so does one that another viewport here has. With others at
  // 1, 2 and 5, a second 2 becomes 6; since last starts at 1, new numbers are at least 2.
  bool isTaken = number_ == 0;
  for (const auto id : layout->EntityIds()) {
    const auto* const other = AcDbViewport::cast(LiveObject(id));
    if (!other || other == this) continue;
    last = std::max(last, other->number_);
    isTaken |= other->number_ == number_;
  }
  if (!isTaken) return;
  number_ = last + 1;
  // A viewport that is off must keep its order of 0, or it would be switched on.
  if (isOn()) order_ = number_;
}

double AcDbViewport::customScale() const {
  return viewHeight_ > 0 ? height_ / viewHeight_ : 1;
}
Acad::ErrorStatus AcDbViewport::setCustomScale(double scale) {
  return scale > 0 ? Set(*this, viewHeight_, height_ / scale) : Acad::eInvalidInput;
}
AcGeVector2d AcDbViewport::SeenTarget() const {
  const auto seen = AcGeMatrix3d::rotation(twist_, AcGeVector3d::kZAxis) * target_;
  return {seen.x, seen.y};
}
AcGePoint2d AcDbViewport::viewCenter() const {
  return viewCentre_ + SeenTarget();
}
Acad::ErrorStatus AcDbViewport::setViewCenter(const AcGePoint2d& centre) {
  return Set(*this, viewCentre_, centre - SeenTarget());
}
Acad::ErrorStatus AcDbViewport::setTwistAngle(double angle) {
  // Read before the twist changes, since SeenTarget depends on it; storing it again afterwards
  // keeps the centre's coordinates in the view's plane.
  const auto centre = viewCenter();
  Set(*this, twist_, angle);
  return setViewCenter(centre);
}
Acad::ErrorStatus AcDbViewport::SetFrozenLayers(const std::vector<AcDbObjectId>& layers) {
  return Set(*this, frozenLayers_, layers);
}

AcRxObject* AcDbViewport::clone() const {
  auto* const copy = static_cast<AcDbViewport*>(AcDbEntity::clone());
  copy->outline_.setNull();
  copy->marks_ &= ~HasOutline;
  return copy;
}

AcGeMatrix3d AcDbViewport::ModelToPaper() const {
  // Works from right to left: twist, bring the view centre to the origin, scale, move to the
  // sheet. Untwisted at 0.01 with view centre (500, 0) and sheet centre (100, 50), model point
  // (700, 0) lands on (102, 50).
  const auto centre = viewCenter();
  return AcGeMatrix3d::translation(centre_.asVector()) * AcGeMatrix3d::scaling(customScale()) *
         AcGeMatrix3d::translation({-centre.x, -centre.y, 0}) *
         AcGeMatrix3d::rotation(twist_, AcGeVector3d::kZAxis);
}

void AcDbViewport::FileFields(AcDbDwgFiler& filer) {
  AcDbEntity::FileFields(filer);
  filer.Subclass("AcDbViewport");
  filer.Field("centre", 10, centre_);
  filer.Field("width", 40, width_);
  filer.Field("height", 41, height_);
  filer.Field("order", 68, order_);
  filer.Field("number", 69, number_);
  filer.Field("viewCentre", 12, viewCentre_);
  filer.Angle("twist", 51, twist_);
  filer.Field("direction", 16, direction_);
  filer.Field("target", 17, target_);
  filer.Field("viewHeight", 45, viewHeight_);
  const bool toFile = filer.IsDrawingFile() && !filer.IsReading();
  auto outline = outline_;
  int marks = marks_;
  // Drawing files get no reference to an object that is gone. The filtering works on copies, so
  // writing leaves the members as they were.
  if (toFile && !LiveObject(outline)) outline.setNull(), marks &= ~HasOutline;
  filer.Optional("marks", 90, marks, 0);
  filer.Optional("outline", 340, outline, AcDbObjectId());
  auto frozen = frozenLayers_;
  if (toFile) std::erase_if(frozen, [](AcDbObjectId layer) { return !LiveObject(layer); });
  filer.OpenList("frozenLayers", 331, frozen, [&](AcDbObjectId& layer) { filer.Field("layer", 331, layer); });
  if (!toFile) marks_ = marks, outline_ = outline, frozenLayers_ = frozen;
}

std::vector<AcGePoint3d> AcDbViewport::Rectangle() const {
  std::vector<AcGePoint3d> corners;
  for (const auto& [x, y] : {std::pair(-0.5, -0.5), {0.5, -0.5}, {0.5, 0.5}, {-0.5, 0.5}})
    corners.push_back(centre_ + AcGeVector3d(x * width_, y * height_));
  return corners;
}

std::vector<AcGePoint3d> AcDbViewport::Frame() const {
  const auto* const outline = AcDbEntity::cast(LiveObject(outline_));
  if (!outline || outline->GetPicture().shapes.empty()) return Rectangle();
  // Only the first shape of the outline counts; if it is no path or has fewer than two vertices,
  // the rectangle stands in. The second argument of Flatten grows with the height: 0.2 for 200.
  const auto* const path = std::get_if<DrawnPath>(&outline->GetPicture().shapes[0].shape);
  return path && path->vertices.size() > 1 ? Flatten(*path, 1e-3 * height_) : Rectangle();
}

bool AcDbViewport::subWorldDraw(AcGiWorldDraw* draw) const {
  if (number_ == 1) return true;  // the paper itself
  DrawnPath frame;
  frame.closed = true;
  frame.vertices = Rectangle();
  draw->geometry().Draw(frame);
  return true;
}

Acad::ErrorStatus AcDbViewport::subTransformBy(const AcGeMatrix3d& m) {
  // Frames stand upright: turning one moves its centre alone.
  const double scale = customScale(), factor = m.scale();
  // Refused before anything changes. The scale was read above because the new view height is
  // derived from it once height_ has grown.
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
  // There is one grip, so the indices themselves don't matter, and several still move the centre
  // once.
  if (!indices.isEmpty()) centre_ += offset;
  return Acad::eOk;
}
