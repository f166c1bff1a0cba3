// The number in a circle, and what stands beside it.
#include "platform/kernel/entities/symbol/drawing_index.h"

#include <algorithm>

#include "platform/host/drawing/filer.h"
#include "platform/kernel/services/styles.h"

// Draws a circle with one or two labels in it and places a name and a scale to its right.
// Sub-texts 0 and 1 are the labels, 2 the name and 3 the scale; PlaceText returns null for those
// not drawn. Name and scale stand at default places computed from circle, style and text widths,
// or at places of their own, which SetCenter and subTransformBy must carry along with the centre.
// Grips and drawing both start from these places, so a text is dragged from where it is seen.
VEK_CLASS_BODY(TDbSymbDrawingIndex, TDbSymbWithText, L"VEK_DRAWINGINDEX")
VEK_EDIT_METHOD_BODY(TDbSymbDrawingIndex)

namespace {

constexpr double kGap = 1;            // ps between circle, name and scale
constexpr double kLabelPlace = 0.45;  // middle of a label over or under the diameter, of the radius

}  // namespace

TDbSymbDrawingIndex::TDbSymbDrawingIndex()
    : nameHeight_(GetTextHeightByTs(kTextIndexName)), scaleHeight_(GetTextHeightByTs(kTextDrawingNumber)) {}

void TDbSymbDrawingIndex::SetCenter(const TADSGePoint3d& centre) {
  assertWriteEnabled();
  // The way has to be taken before the centre changes; both text places then move by it and keep
  // their position relative to the circle.
  const AcGeVector3d way = centre - GetCenter();
  for (TextPlace* place : {&name_, &scale_}) place->point += way;
  centre_ = centre;
}

void TDbSymbDrawingIndex::SetDrawingNameTextPt(const TADSGePoint3d& point) {
  assertWriteEnabled();
  name_.Put(point, GetDefaultDrawingNameTextLocation());
}

void TDbSymbDrawingIndex::SetScaleTextPt(const TADSGePoint3d& point) {
  assertWriteEnabled();
  scale_.Put(point, GetDefaultScaleTextLocation());
}

// The longer text fills the line but for a gap at each end. ExplodeOrDraw uses the same length, so
// the texts and the line under the name agree.
double TDbSymbDrawingIndex::NameLineLength() const {
  return std::max(NameWidth(), ScaleWidth()) + 2 * Paper(kGap);
}

TADSGePoint3d TDbSymbDrawingIndex::GetDefaultDrawingNameTextLocation() const {
  const double gap = Paper(kGap), radius = GetRadius(kDrawn);
  // Style 0 has no line: the text's lower edge is level with the bottom of the circle, or its
  // middle with the centre.
  if (style_ == 0) return GetCenter() + Offset(radius + gap, outside_ ? -radius : -Paper(nameHeight_) / 2);
  const double room = NameLineLength() - 2 * gap - NameWidth();
  // The alignment is 0, 1 or 2 for left, centre and right. The room is a floating value, so 1
  // really gives half of it.
  return GetCenter() + Offset(radius + gap + room * onLine_ / 2, gap);
}

TADSGePoint3d TDbSymbDrawingIndex::GetDefaultScaleTextLocation() const {
  const double gap = Paper(kGap), radius = GetRadius(kDrawn);
  if (style_ == 0) {
    // The scale comes after the name, or takes its place when there is none. With radius 5, gap 1
    // and a name 20 wide, the name ends at 26 and the scale begins at 28.
    const double name = HasName() ? NameWidth() + 2 * gap : 0;
    return GetCenter() + Offset(radius + gap + name, outside_ ? -radius : -Paper(scaleHeight_) / 2);
  }
  // For a name 20 wide and a scale 10 wide the line is 22 long and the scale has 10 to spare, so
  // it is shifted by 0, 5 or 10.
  const double room = NameLineLength() - 2 * gap - ScaleWidth();
  return GetCenter() + Offset(radius + gap + room * onLine_ / 2, -gap - Paper(scaleHeight_));
}

std::unique_ptr<TDbText> TDbSymbDrawingIndex::PlaceText(int index) const {
  if (GetStoredText(index).IsEmpty()) return nullptr;
  // The first label moves up to make room only when there is a second one; alone it stands in the
  // centre.
  const double middle = drawingLabel_.IsEmpty() ? 0 : GetRadius(kDrawn) * kLabelPlace;
  switch (index) {
    case 0:
      return NewTextInCircle(indexLabel_, centre_, GetRadius(kDrawn), 0, middle, textHeight_);
    case 1:
      return NewTextInCircle(drawingLabel_, centre_, GetRadius(kDrawn), 0, -middle, textHeight_);
    case 2:
      if (!HasName()) return nullptr;
      return NewText(nameText_, GetDrawingNameTextPt(), ZYGiExplodeDrawBase::kBL, nameHeight_, nameStyle_);
    default:
      if (!HasScale()) return nullptr;
      return NewText(scaleText_, GetScaleTextPt(), ZYGiExplodeDrawBase::kBL, scaleHeight_, scaleStyle_);
  }
}

// Draws a label such as 3/12 as 3 at the upper left and 12 at the lower right of a slanting
// stroke, at 0.6 of the text height. With radius 5 the parts stand at (-2, 1.6) and (2, -1.6), the
// stroke runs from (-2.5, -3) to (2.5, 3). The label must contain a slash, which the caller
// checks; later slashes stay in the second part.
void TDbSymbDrawingIndex::TakeSubNumber(ZYGiExplodeDrawBase& target) const {
  const int slash = indexLabel_.Find(L'/');
  const double radius = GetRadius(kDrawn), side = radius * 0.4, height = textHeight_ * 0.6;
  TakeText(target, NewTextInCircle(indexLabel_.Left(slash), centre_, radius, -side, side * 0.8, height));
  TakeText(target, NewTextInCircle(indexLabel_.Mid(slash + 1), centre_, radius, side, -side * 0.8, height));
  target.Line(GetCenter() + Offset(-radius * 0.5, -radius * 0.6),
              GetCenter() + Offset(radius * 0.5, radius * 0.6));
}

Acad::ErrorStatus TDbSymbDrawingIndex::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  // A second label needs the lower half of the circle, so the first is split only without one.
  const bool split = subNumber_ && drawingLabel_.IsEmpty() && indexLabel_.Find(L'/') >= 0;
  if (split) TakeSubNumber(target);
  // Begins at 1 after a split, or the whole label would be drawn over its parts.
  for (int i = split ? 1 : 0; i < GetSubTextNum(); i++)
    if (auto text = PlaceText(i)) TakeText(target, std::move(text));

  const TADSGePoint3d centre = GetCenter();
  const double radius = GetRadius(kDrawn);
  if (lineWidth_ > 0) {
    // A circle has no width, so a thick one becomes a closed polyline of two half circles: the
    // bulge of 180 degrees is the tangent of 45, which is 1.
    target.Polyline({centre - Along(radius), centre + Along(radius)}, {1, 1}, true, Paper(lineWidth_));
  } else {
    target.Circle(centre, radius);
  }
  if (!drawingLabel_.IsEmpty()) target.Line(centre - Along(radius), centre + Along(radius));
  if (style_ == 1) target.Line(centre + Along(radius), centre + Along(radius + NameLineLength()));
  return Acad::eOk;
}

// Takes over heights, styles and line width, but no texts, places or layout choices. The mask
// reaches only the base class, and a source of another type gives only what the base class copies.
void TDbSymbDrawingIndex::CopyPropertiesFrom(const TEntityBase* source, int mask) {
  TDbSymbWithText::CopyPropertiesFrom(source, mask);
  const auto* index = dynamic_cast<const TDbSymbDrawingIndex*>(source);
  if (!index) return;
  nameHeight_ = index->nameHeight_;
  scaleHeight_ = index->scaleHeight_;
  nameStyle_ = index->nameStyle_;
  scaleStyle_ = index->scaleStyle_;
  lineWidth_ = index->lineWidth_;
}

void TDbSymbDrawingIndex::FileFields(AcDbDwgFiler& filer) {
  TDbSymbWithText::FileFields(filer);
  filer.Field("center", 10, centre_);
  filer.Field("radius", 40, radius_);
  filer.Field("lineWidth", 41, lineWidth_);
  filer.Field("indexLabel", 1, indexLabel_);
  filer.Field("drawingLabel", 2, drawingLabel_);
  filer.Field("subNumber", 70, subNumber_);
  filer.Field("drawingNameText", 3, nameText_);
  filer.Field("scaleText", 4, scaleText_);
  filer.Field("drawDrawingName", 71, drawName_);
  filer.Field("drawScale", 72, drawScale_);
  filer.Field("drawingNameTextHeight", 42, nameHeight_);
  filer.Field("scaleTextHeight", 43, scaleHeight_);
  filer.Field("drawingNameStyle", 342, nameStyle_);
  filer.Field("scaleStyle", 343, scaleStyle_);
  filer.Field("drawingIndexStyle", 73, style_);
  filer.Field("outCircleTextAlignment", 74, outside_);
  filer.Field("numberDrawingTextAlignment", 75, onLine_);
  name_.File(filer, "drawingNamePoint");
  scale_.File(filer, "scalePoint");
}

Acad::ErrorStatus TDbSymbDrawingIndex::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  // The places are lower left corners, which a mirroring does not keep: the texts themselves know their new
  // ones.
  const std::unique_ptr<TDbText> texts[] = {PlaceText(2), PlaceText(3)};
  TextPlace* const places[] = {&name_, &scale_};
  // The texts had to be built before this loop, while centre, rotation and places were still the
  // old ones. A text that is not drawn has no object to ask, so its stored place is just
  // transformed.
  for (int i = 0; i < 2; i++) {
    places[i]->point.transformBy(m);
    if (!texts[i]) continue;
    texts[i]->transformBy(m);
    places[i]->point = texts[i]->GetLocation();
  }
  layoutRotation_ = LayoutTurn(layoutRotation_, m).rotation;
  centre_.transformBy(m);
  return Acad::eOk;
}

// Here the scale comes before the name, the reverse of the sub-texts. One that is not drawn puts
// its grip on the centre, which keeps the indices fixed.
Acad::ErrorStatus TDbSymbDrawingIndex::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(centre_);
  points.push_back(HasScale() ? GetScaleTextPt() : GetCenter());
  points.push_back(HasName() ? GetDrawingNameTextPt() : GetCenter());
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbDrawingIndex::subMoveGripPointsAt(const AcArray<int>& indices,
                                                           const AcGeVector3d& offset) {
  assertWriteEnabled();
  if (indices.contains(0)) {
    // SetCenter already takes name and scale along, so their own grips are ignored then; otherwise
    // they would move twice.
    SetCenter(GetCenter() + TADSGePoint3d(offset));
  } else {
    if (indices.contains(1)) SetScaleTextPt(GetScaleTextPt() + TADSGePoint3d(offset));
    if (indices.contains(2)) SetDrawingNameTextPt(GetDrawingNameTextPt() + TADSGePoint3d(offset));
  }
  return Acad::eOk;
}

// Stretching catches the mark by its centre alone, which has the same index 0 among the grips.
Acad::ErrorStatus TDbSymbDrawingIndex::subGetStretchPoints(AcGePoint3dArray& points) const {
  points.push_back(centre_);
  return Acad::eOk;
}
