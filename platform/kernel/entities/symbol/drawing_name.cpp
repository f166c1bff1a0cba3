// The title of a view.
#include "platform/kernel/entities/symbol/drawing_name.h"

#include "platform/host/drawing/filer.h"
#include "platform/kernel/entities/symbol/symbol_marks.h"
#include "platform/kernel/services/styles.h"

// Lays out the title of a view from one point, position_: the name is centred above it, the scale
// follows to its right, and a heavy line as wide as the name runs below. PlaceText sets the two
// texts from the measured width of the name, and ExplodeOrDraw takes them from there before it
// adds the lines. Texts, heights and styles thus decide the layout anew on each call; the region
// is only kept, filed and transformed.
VEK_CLASS_BODY(TDbDrawingName, TDbSymbWithText, L"VEK_DRAWINGNAME")
VEK_EDIT_METHOD_BODY(TDbDrawingName)

namespace {

constexpr double kLineGap = 1, kLineWidth = 0.7, kScaleGap = 2;  // ps

}  // namespace

TDbDrawingName::TDbDrawingName()
    : nameHeight_(GetTextHeightByTs(kTextDrawingName)), scaleHeight_(GetTextHeightByTs(kTextDrawingScale)) {}

TADSGePoint3d TDbDrawingName::GetNameLocation() const {
  return GetPosition() - Along(WidthOf(name_, nameHeight_, nameStyle_) / 2);
}

TADSGePoint3d TDbDrawingName::GetScaleLocation() const {
  // Measured from the end of the name, so a longer name pushes the scale on: a name 40 ps wide
  // ends 20 ps right of the position, and the scale begins at 22.
  return GetPosition() + Along(WidthOf(name_, nameHeight_, nameStyle_) / 2 + Paper(kScaleGap));
}

int TDbDrawingName::GetRegionPoly(ZYGePoly2D& region) const {
  region.Reset();
  region.SetClosed(1);
  for (const AcGePoint3d& point : region_) region.AppendNode(point);
  // Without a region the caller gets 0 and a closed polygon with no nodes.
  return !region_.empty();
}

std::unique_ptr<TDbText> TDbDrawingName::PlaceText(int index) const {
  if (index == 0 && !name_.IsEmpty())
    return NewText(name_, GetNameLocation(), ZYGiExplodeDrawBase::kBL, nameHeight_, nameStyle_);
  if (index == 1 && showScale_ && !scale_.IsEmpty())
    return NewText(scale_, GetScaleLocation(), ZYGiExplodeDrawBase::kBL, scaleHeight_, scaleStyle_);
  return nullptr;
}

Acad::ErrorStatus TDbDrawingName::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  for (int i = 0; i < 2; i++)
    if (auto text = PlaceText(i)) TakeText(target, std::move(text));
  const double half = WidthOf(name_, nameHeight_, nameStyle_) / 2;
  // Axis of the heavy line, 1 + 0.35 = 1.35 ps down, which leaves 1 ps free between the position
  // and its upper edge.
  const TADSGePoint3d heavy = GetPosition() - Up(Paper(kLineGap + kLineWidth / 2));
  DrawHeavyLine(target, heavy - Along(half), heavy + Along(half), Paper(kLineWidth));
  if (layout_ != 0) return Acad::eOk;
  // Another 1.35 ps down, at 2.7: the heavy line ends at 1.7, so the gap of 1 ps repeats.
  const TADSGePoint3d thin = heavy - Up(Paper(kLineGap + kLineWidth / 2));
  target.Line(thin - Along(half), thin + Along(half));
  return Acad::eOk;
}

void TDbDrawingName::CopyPropertiesFrom(const TEntityBase* source, int mask) {
  TDbSymbWithText::CopyPropertiesFrom(source, mask);
  // A source of another class hands over only what the base class copies. Texts, position, layout
  // and region are not taken here.
  const auto* name = dynamic_cast<const TDbDrawingName*>(source);
  if (!name) return;
  nameStyle_ = name->nameStyle_;
  scaleStyle_ = name->scaleStyle_;
  nameHeight_ = name->nameHeight_;
  scaleHeight_ = name->scaleHeight_;
}

void TDbDrawingName::FileFields(AcDbDwgFiler& filer) {
  TDbSymbWithText::FileFields(filer);
  filer.Field("position", 10, position_);
  filer.Field("nameText", 1, name_);
  filer.Field("scaleText", 2, scale_);
  filer.Field("nameStyle", 342, nameStyle_);
  filer.Field("scaleStyle", 343, scaleStyle_);
  filer.Field("nameHeight", 40, nameHeight_);
  filer.Field("scaleHeight", 41, scaleHeight_);
  filer.Field("showScale", 70, showScale_);
  filer.Field("layoutStyle", 71, layout_);
  filer.ListField("region", 90, region_, [&](AcGePoint3d& point) { filer.Field("regionPoint", 11, point); });
}

Acad::ErrorStatus TDbDrawingName::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  layoutRotation_ = LayoutTurn(layoutRotation_, m).rotation;
  position_.transformBy(m);
  for (AcGePoint3d& point : region_) point.transformBy(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbDrawingName::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(position_);
  return Acad::eOk;
}

Acad::ErrorStatus TDbDrawingName::subMoveGripPointsAt(const AcArray<int>& indices,
                                                      const AcGeVector3d& offset) {
  // Only the title moves; the region stays where it is, whereas subTransformBy carries both along.
  if (indices.contains(0)) SetPosition(GetPosition() + TADSGePoint3d(offset));
  return Acad::eOk;
}

Acad::ErrorStatus TDbDrawingName::subGetStretchPoints(AcGePoint3dArray& points) const {
  return subGetGripPoints(points);
}
