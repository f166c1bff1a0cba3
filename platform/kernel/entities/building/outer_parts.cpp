// Balconies, aprons, steps, ramps and upright slabs.
#include "platform/kernel/entities/building/outer_parts.h"

#include "platform/kernel/entities/base/draw_geometry.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/base/path_grips.h"
#include "platform/kernel/entities/dimension/dimension_look.h"

// Draws the parts that lie around a building in plan, in two families. Those with an outline keep
// one path and a width; their base files, transforms and reshapes it by its vertices, and each
// part draws copies of it moved in or out by Inwards. The strips are drawn from their sides or
// corners instead.
VEK_ABSTRACT_CLASS_BODY(TDbOutlinePart, TDbEntity)
VEK_CLASS_BODY(TDbBalcony, TDbOutlinePart, L"VEK_BALCONY")
VEK_CLASS_BODY(TDbApron, TDbOutlinePart, L"VEK_APRON")
VEK_CLASS_BODY(TDbStep, TDbOutlinePart, L"VEK_STEP")
VEK_ABSTRACT_CLASS_BODY(TDbStripPart, TDbEntity)
VEK_CLASS_BODY(TDbVertSlab, TDbStripPart, L"VEK_VERTSLAB")
VEK_CLASS_BODY(TDbAscent, TDbStripPart, L"VEK_ASCENT")

void TDbOutlinePart::SetOutline(const ZYGePoly2D& outline, double width) {
  Store(outline_, outline);
  width_ = width;
}

ZYGePoly2D TDbOutlinePart::Inwards(double distance) const {
  // The sign of the area tells which way the outline was drawn, so a positive distance leads
  // inside either way and a negative one outside.
  return outline_.Offset(outline_.PathArea() < 0 ? -distance : distance);
}

void TDbOutlinePart::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  FilePath(filer, "outline", outline_);
  filer.Field("width", 40, width_);
}

Acad::ErrorStatus TDbOutlinePart::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  outline_.TransformBy(m);
  width_ *= PlanScale(m);
  TurnLayout(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbOutlinePart::subGetGripPoints(AcGePoint3dArray& points) const {
  AddVertices(outline_, points);
  return Acad::eOk;
}

Acad::ErrorStatus TDbOutlinePart::subMoveGripPointsAt(const AcArray<int>& indices,
                                                      const AcGeVector3d& offset) {
  assertWriteEnabled();
  MoveVertices(outline_, indices, offset);
  return Acad::eOk;
}

Acad::ErrorStatus TDbBalcony::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  DrawPath(target, outline_);
  DrawPath(target, Inwards(width_));
  return Acad::eOk;
}

Acad::ErrorStatus TDbApron::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  const ZYGePoly2D outer = Inwards(-width_);
  DrawPath(target, outline_);
  DrawPath(target, outer);
  // The moved path may have another number of vertices, so the lines between corners stop at the
  // shorter one.
  for (int i = 0; i < outline_.Length() && i < outer.Length(); i++) target.Line(outline_[i], outer[i]);
  return Acad::eOk;
}

void TDbStep::FileFields(AcDbDwgFiler& filer) {
  TDbOutlinePart::FileFields(filer);
  filer.Field("treads", 70, treads_);
}

Acad::ErrorStatus TDbStep::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  // Three treads give four paths, at 0, 1, 2 and 3 widths inside; the first is the outline itself.
  for (int i = 0; i <= treads_; i++) DrawPath(target, Inwards(i * width_));
  return Acad::eOk;
}

Acad::ErrorStatus TDbVertSlab::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  for (const int side : {0, 1}) target.Line(Side(side).StartPoint(), Side(side).EndPoint());
  return Acad::eOk;
}

Acad::ErrorStatus TDbAscent::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  const TADSGePoint3d corners[] = {GetLowLeft2d(), GetLowRight2d(), GetUpRight2d(), GetUpLeft2d()};
  for (int i = 0; i < 4; i++) target.Line(corners[i], corners[(i + 1) % 4]);
  // The way down, from its middle to the low end.
  const double down = ZYGeLine(end_, start_).Direction();
  // The low end is start_. On a length of 5000 the line runs from 2500 to 500 before it.
  const TADSGePoint3d middle = (start_ + end_) / 2, tip = start_ + (end_ - start_) / 10;
  // Made after the border is drawn, so that it concerns only the arrow and its text.
  const ZYGiExplodeDrawBase::Aiming aiming(target, Aim::Nothing);
  target.Line(middle, tip);
  DrawArrowhead(target, tip, down, 2 * printScale_);
  DimensionSizes look;
  look.textStyle = TextStyleOr({});
  // One text height uphill from the tail of the arrow, so that the line does not run through the
  // text.
  const TADSGePoint3d place = middle - Towards(down) * (look.textHeight * printScale_);
  DrawDimensionText(target, PlaceDimensionText(L"下", place, layoutRotation_, look, printScale_), look);
  return Acad::eOk;
}
