// Labels of the other trades.
#include "platform/kernel/entities/symbol/trade_label.h"

#include "platform/host/drawing/filer.h"
#include "platform/kernel/entities/text/text.h"

// Draws a text at a point and keeps its height either in paper size or in drawing units, depending
// on whether the class names a height group. Callers pass and get paper heights through
// SetTextHeight and GetTextHeight, while filing and filtering use the stored number directly.
VEK_ABSTRACT_CLASS_BODY(TradeLabel, TDbEntity)
VEK_CLASS_BODY(TPipeText, TradeLabel, L"VEK_PIPETEXT")
VEK_CLASS_BODY(TPipeMultiDim, TradeLabel, L"VEK_PIPEMULTDIM")
VEK_CLASS_BODY(TPipe, TradeLabel, L"VEK_PIPE")
VEK_CLASS_BODY(TLampDim, TradeLabel, L"VEK_EQUIPDIM")
VEK_CLASS_BODY(TWireDim, TradeLabel, L"VEK_WIREDIM")
VEK_CLASS_BODY(TMutiWireDim, TradeLabel, L"VEK_WIREDIM2")

void TradeLabel::SetTextHeight(double height) {
  assertWriteEnabled();
  m_dTextHeight = IsHeightInUnits() ? height * GetPScale() : height;
}

// The paper height is read before the base call and written after it, so a height kept in units is
// worked out again with the scale that then holds.
void TradeLabel::ScaleLook(const AcGeMatrix3d& m) {
  const double height = GetTextHeight();
  TDbEntity::ScaleLook(m);
  SetTextHeight(height);
}

Acad::ErrorStatus TradeLabel::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  auto text = std::make_unique<TDbText>();
  text->SetPScale(GetPScale());
  text->SetStyleId(TextStyleOr({}));
  text->SetText(text_);
  text->SetLocation(location_);
  text->SetHeight(GetTextHeight(), kPaper);
  text->SetRotation(rotation_);
  target.Piece(std::move(text));
  return Acad::eOk;
}

void TradeLabel::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  filer.Field("location", 10, location_);
  filer.Field("text", 1, text_);
  filer.Field("height", 40, m_dTextHeight);
  filer.Angle("rotation", 50, rotation_);
}

bool TradeLabel::FilterGroup(int group, CString& value) const {
  if (group != HeightGroup()) return false;
  // Seventeen significant digits let SetFilterGroup read back exactly the same double.
  value.Format(L"%.17g", m_dTextHeight);
  return true;
}

bool TradeLabel::SetFilterGroup(int group, const CString& value) {
  const double height = std::wcstod(value, nullptr);
  // Text that is no number parses as 0 and is refused; the negated test refuses NaN too.
  if (group != HeightGroup() || !(height > 0)) return false;
  SetTextHeight(height);
  return true;
}

Acad::ErrorStatus TradeLabel::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  location_.transformBy(m);
  // The angle is that of the turned x axis: a quarter turn gives atan2(1, 0), so 90 degrees are
  // added. A mirroring moves the place and leaves the angle.
  if (!m.IsMirroring()) rotation_ += std::atan2(m(1, 0), m(0, 0));
  return Acad::eOk;
}

Acad::ErrorStatus TradeLabel::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(location_);
  return Acad::eOk;
}

Acad::ErrorStatus TradeLabel::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  if (indices.contains(0)) Store(location_, location_ + offset);
  return Acad::eOk;
}
