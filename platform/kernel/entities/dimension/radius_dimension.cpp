// Radius and diameter dimensions.
#include "platform/kernel/entities/dimension/radius_dimension.h"

#include <algorithm>
#include <cmath>

#include "platform/host/dxf/references.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"

VEK_CLASS_BODY(TDbRadiusDim, TDbEntity, L"VEK_RADIUSDIM")

const wchar_t* TDbRadiusDim::GetDefaultLayer() const {
  return LAY_DIM;
}
// Centre and end point must differ by more than the tolerance: the line takes its direction and
// the measured value from them, and ExplodeOrDraw draws nothing without this.
int TDbRadiusDim::IsValid() const {
  return centre_.Distance2d(end_) > VekGeLib::DistanceTolerance;
}

void TDbRadiusDim::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  FilePoint(filer, "centre", centre_);
  FilePoint(filer, "endPoint", end_);
  filer.Field("length", 40, length_);
  filer.Field("diameter", 70, diameter_);
  filer.Field("ownText", 70, ownText_);
  filer.Field("text", 1, text_);
  filer.Field("textMoved", 70, textMoved_);
  filer.Field("textOffset", 11, textOffset_);
  style_.FileFields(filer);
}

void TDbRadiusDim::SetDimCenter(const TADSGePoint3d& centre) {
  Store(centre_, centre);
}
void TDbRadiusDim::SetDimEndPoint(const TADSGePoint3d& point) {
  Store(end_, point);
}
void TDbRadiusDim::SetDimLen(double length, LengthUnit unit) {
  Store(length_, ToPaper(length, unit));
}

// Null gives the measured value back. An empty string that is not null counts as an own text here;
// SetSubText turns it into null first.
void TDbRadiusDim::SetText(const wchar_t* text) {
  Store(ownText_, text != nullptr);
  text_ = text;
}

// %%c is the drawing code for the diameter sign. A radius of 5000 shows as R5000, or as %%c10000
// with diameter_ set. An own text is shown as it stands, without a prefix.
CString TDbRadiusDim::ShownText(const DimensionSizes& look) const {
  if (ownText_) return text_;
  const double radius = centre_.Distance2d(end_);
  return (diameter_ ? L"%%c" : L"R") + ShownLength(diameter_ ? 2 * radius : radius, look);
}

void TDbRadiusDim::GetDimText(TDbText& text) const {
  const DimensionSizes look = Look();
  text.SetText(ShownText(look));
  text.SetStyleId(look.textStyle);
  text.SetHeight(look.textHeight, kPaper);
}

// Unit vector from the centre through the end point. Coinciding points have no direction, so the X
// axis stands in and the angles and the free end stay defined.
AcGeVector3d TDbRadiusDim::Outwards() const {
  const AcGeVector3d direction = (AcGePoint3d(end_) - AcGePoint3d(centre_)).normal();
  return direction.isZeroLength() ? AcGeVector3d::kXAxis : direction;
}

// A positive length runs back towards the centre: from an end point at 5000 a length of 3000 ends
// at 2000, one of -3000 at 8000.
TADSGePoint3d TDbRadiusDim::FreeEnd() const {
  return AcGePoint3d(end_) - Outwards() * GetDimLen(kDrawn);
}

double TDbRadiusDim::GetSubTextRotation(int) const {
  const AcGeVector3d out = Outwards();
  return ReadableAngle(std::atan2(out.y, out.x), layoutRotation_);
}

// How far from the centre the middle of the text stands along the line, so that its box does not strike the
// arc: where it would it moves inwards, or outwards on a line that runs so.
double TDbRadiusDim::ClearOfArc(double out, double radius, const DimensionSizes& look) const {
  // Only the width is wanted from this call, so the text is placed at no particular point.
  const double half = PlaceDimensionText(ShownText(look), {}, 0, look, printScale_).width / 2;
  // Heights above the dimension line of the lower and the upper edge of the text.
  const double low = look.gap * printScale_, high = low + look.textHeight * printScale_;
  // Outside, the lower corner nearest to the centre decides; it has to stay a gap away from the
  // circle. With radius 8 and low 5 that corner may stand no nearer than sqrt(13 * 13 - 5 * 5) =
  // 12 along the line, and half the width comes on top.
  if (length_ < 0) return std::max(out, std::sqrt((radius + low) * (radius + low) - low * low) + half);
  // Inside, the upper corners decide. With radius 6, low 1, high 3 and half 1, inner is 5, the
  // corners may reach sqrt(25 - 9) = 4 and the middle 3 to either side of the centre. A text that
  // fits nowhere in the circle stays where it was.
  const double inner = radius - low;
  const double room = inner > high ? std::sqrt(inner * inner - high * high) - half : 0;
  return room > 0 ? std::clamp(out, -room, room) : out;
}

// Length of the chord at the height of the upper edge: radius 5 and height 3 give 8. A circle that
// does not reach above the text gives 0.
double TDbRadiusDim::WidthOverText() const {
  const DimensionSizes look = Look();
  const double radius = centre_.Distance2d(end_), high = (look.gap + look.textHeight) * printScale_;
  return radius > high ? 2 * std::sqrt(radius * radius - high * high) : 0;
}

TADSGePoint3d TDbRadiusDim::DefaultTextPos(const DimensionSizes& look) const {
  const double up = GetSubTextRotation(0) + M_PI / 2, rise = (look.gap + look.textHeight / 2) * printScale_;
  const double radius = centre_.Distance2d(end_);
  // The middle of the dimension line is wanted: radius 5000 gives 3500 for a length of 3000 and
  // 6500 for -3000. A diameter is reckoned the same way, so its text stands towards the end point
  // and not at the centre.
  const double out = ClearOfArc(radius - GetDimLen(kDrawn) / 2, radius, look);
  return AcGePoint3d(centre_) + Outwards() * out + Towards(up) * rise;
}

TADSGePoint3d TDbRadiusDim::TextPos(const DimensionSizes& look) const {
  return textMoved_ ? DefaultTextPos(look) + TADSGePoint3d(textOffset_) : DefaultTextPos(look);
}

// The offset is taken from the default place as it is now, so centre, end point and length must
// have their final values before this call.
void TDbRadiusDim::SetTextPos(const TADSGePoint3d& centre) {
  assertWriteEnabled();
  textOffset_ = centre - GetDefaultTextPos();
  textMoved_ = textOffset_.length() > VekGeLib::g_distZero;
}

CentredText TDbRadiusDim::PlacedText(const DimensionSizes& look) const {
  return PlaceDimensionText(ShownText(look), TextPos(look), GetSubTextRotation(0), look, printScale_);
}

// The caller owns the result. The box is given unturned about the centre of the text; its angle
// comes from GetSubTextRotation.
TSubText* TDbRadiusDim::GetSubText(int index) const {
  if (index != 0) return nullptr;
  const CentredText text = PlacedText(Look());
  const TADSGePoint3d half(text.width / 2, text.height / 2);
  return new TSubText(0, text.text, text.centre - half, text.centre + half);
}

void TDbRadiusDim::SetSubText(int index, const wchar_t* text) {
  if (index == 0) SetText(text && *text ? text : nullptr);
}

// Whatever the mask, the style comes along from another radius dimension; points, length and text
// are left alone here.
void TDbRadiusDim::CopyPropertiesFrom(const TEntityBase* source, int mask) {
  TDbEntity::CopyPropertiesFrom(source, mask);
  if (const auto* other = dynamic_cast<const TDbRadiusDim*>(source)) Store(style_, other->style_);
}

Acad::ErrorStatus TDbRadiusDim::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  if (!IsValid()) return Acad::eOk;
  // This look takes in the unit change of the target, which Look() does not, so the same one has
  // to serve arrows and text below.
  const double excess = style_.Excess(target.UnitChange(), SourceDrawing(*this));
  const DimensionSizes look = LookOfDimStyle(style_, printScale_, excess);
  const AcGeVector3d out = Outwards();
  const double outwards = std::atan2(out.y, out.x), arrow = look.arrowSize * printScale_;
  // The line of a diameter starts at the opposite point. A positive length does not shorten it and
  // only places the text; a negative one carries it on to the free end.
  if (diameter_) {
    const TADSGePoint3d opposite = end_.Mirror(centre_);
    target.Line(opposite, length_ < 0 ? FreeEnd() : end_);
    DrawArrowhead(target, opposite, outwards + M_PI, arrow);
    DrawArrowhead(target, end_, outwards, arrow);
  } else {
    target.Line(end_, FreeEnd());
    // On a line outside the circle the arrow is turned round and points at the centre.
    DrawArrowhead(target, end_, length_ < 0 ? outwards + M_PI : outwards, arrow);
  }
  DrawDimensionText(target, PlacedText(look), look);
  return Acad::eOk;
}

Acad::ErrorStatus TDbRadiusDim::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  // Taken before anything changes: the default place depends on the points, the length and the
  // layout rotation, so the offset of a moved text is worked out anew at the end.
  const TADSGePoint3d text = m * AcGePoint3d(GetTextPos());
  centre_ = m * AcGePoint3d(centre_);
  end_ = m * AcGePoint3d(end_);
  length_ *= PlanScale(m);
  TurnLayout(m);
  if (textMoved_) SetTextPos(text);
  return Acad::eOk;
}

void TDbRadiusDim::ScaleLook(const AcGeMatrix3d& m) {
  // A moved text keeps its place in the drawing, though the default place it is measured from
  // shifts with the look.
  const TADSGePoint3d text = GetTextPos();
  TDbEntity::ScaleLook(m);
  length_ /= PlanScale(m);
  style_.TakeOut(PlanScale(m));
  if (textMoved_) SetTextPos(text);
}

Acad::ErrorStatus TDbRadiusDim::subGetGripPoints(AcGePoint3dArray& points) const {
  points.insert(points.end(), {end_, FreeEnd(), GetTextPos()});
  return Acad::eOk;
}

Acad::ErrorStatus TDbRadiusDim::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  assertWriteEnabled();
  // All grips start from the state before the move, since moving the end point also shifts the
  // free end and the text.
  const TADSGePoint3d end = end_, freeEnd = FreeEnd(), text = GetTextPos();
  for (const int grip : indices) {
    if (grip == 0) {
      // Only the direction of the drag counts; the radius stays. A drag right onto the centre
      // gives no direction and is ignored.
      const AcGeVector3d direction = (AcGePoint3d(end) + offset - AcGePoint3d(centre_)).normal();
      if (!direction.isZeroLength()) end_ = AcGePoint3d(centre_) + direction * centre_.Distance2d(end);
    } else if (grip == 1) {
      // The drag is projected onto the line. With the end point at 5000, a free end pulled from
      // 2000 to 8000 gives -3000, so the line turns outwards.
      SetDimLen(Outwards().dotProduct(AcGePoint3d(end) - (AcGePoint3d(freeEnd) + offset)), kDrawn);
    } else if (grip == 2) {
      SetTextPos(AcGePoint3d(text) + offset);
    }
  }
  return Acad::eOk;
}
