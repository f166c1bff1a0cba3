// The coordinate mark.
#include "platform/kernel/entities/symbol/coordinate.h"

#include <algorithm>

#include "platform/host/drawing/filer.h"
#include "platform/kernel/entities/symbol/symbol_marks.h"
#include "platform/kernel/services/options.h"
#include "platform/windows/base/rounded_text.h"

// Labels a point with two coordinate texts, a number or both, beside a leader and a line.
// PlaceText decides which of the three texts exist and where; drawing and the grips ask it, so
// what is not drawn cannot be dragged either. The line is as long as the texts on it, measured
// anew each time, and the quadrant gives its direction through Sense. The number has a default
// place derived from the line and may have one of its own in numberPlace_, which therefore has to
// follow moves, transforms and changes of side.
VEK_CLASS_BODY(TDbSymbCoord, TDbSymbWithText, L"VEK_COORD")

namespace {

constexpr double kTextGap = 0.3;  // between line and texts, of the text height
constexpr double kMarkSize = 3;   // ps

}  // namespace

TDbSymbCoord::TDbSymbCoord()
    : m_nArrowStyle(g_nCoordArrowStyle),
      decimals_(static_cast<unsigned char>(g_nCoordPrec)),
      ab_(g_bABCoord) {}

// The axes are crossed: the value (100, 200) shows 200 after X or A and 100 after Y or B.
CString TDbSymbCoord::GetStoredText(int index) const {
  if (index == 2) return number_;
  const wchar_t* label = index == 0 ? (ab_ ? L"A" : L"X") : (ab_ ? L"B" : L"Y");
  // The brackets make a string object first; label and "=" are both plain pointers and could not
  // be added.
  return label + (L"=" + RoundedText(index == 0 ? value_.y : value_.x, decimals_));
}

void TDbSymbCoord::SetSubText(int index, const wchar_t* text) {
  // The coordinate texts are computed from the value, so changes to them are ignored.
  if (index == 2) SetTextNumber(text);
}

// When all three texts are shown, the number does not count, as it stands behind the end of the
// line.
double TDbSymbCoord::LineLength() const {
  if (show_ == kNumber) return WidthOf(number_);
  return std::max(WidthOf(GetStoredText(0)), WidthOf(GetStoredText(1)));
}

TADSGePoint3d TDbSymbCoord::GetTextNumberPoint(const TADSGePoint3d& turn) const {
  const double gap = kTextGap * Paper(GetTextHeight());
  return turn + (show_ == kNumber ? Up(gap) : Along(Sense() * (LineLength() + gap)));
}

void TDbSymbCoord::SetTextNumberPoint(const TADSGePoint3d& point) {
  assertWriteEnabled();
  numberPlace_.Put(point, GetTextNumberPoint(turn_));
}

std::unique_ptr<TDbText> TDbSymbCoord::PlaceText(int index) const {
  // Added to the left-hand alignment below; on a line to the left it selects the right-hand one,
  // so that the number grows away from the line.
  const int column = Sense() > 0 ? 0 : 2;
  if (index == 2) {
    if (show_ == kCoordinates || number_.IsEmpty()) return nullptr;
    const int row = show_ == kNumber ? ZYGiExplodeDrawBase::kBL : ZYGiExplodeDrawBase::kML;
    return NewText(number_, numberPlace_.Or(GetTextNumberPoint(turn_)), row + column);
  }
  if (index < 0 || index > 2 || show_ == kNumber) return nullptr;
  const double gap = (index == 0 ? kTextGap : -kTextGap) * Paper(GetTextHeight());
  return NewTextOnLine(GetStoredText(index), turn_, Sense() * LineLength(), 1, gap);
}

// An arrow style other than 1, 2 or 3 leaves the location unmarked.
Acad::ErrorStatus TDbSymbCoord::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  for (int i = 0; i < 3; i++)
    if (auto text = PlaceText(i)) TakeText(target, std::move(text));
  target.Leader(location_, turn_);
  target.Line(turn_, GetTurnPoint() + Along(Sense() * LineLength()));
  const double size = Paper(kMarkSize);
  if (m_nArrowStyle == 1) DrawDot(target, location_, size / 2);
  if (m_nArrowStyle == 2) DrawArrowHead(target, location_, acutAngle(GetTurnPoint(), GetLocation()), size);
  if (m_nArrowStyle == 3) DrawCross(target, location_, GetLayoutRotation(), size);
  return Acad::eOk;
}

void TDbSymbCoord::FileFields(AcDbDwgFiler& filer) {
  TDbSymbWithText::FileFields(filer);
  filer.Field("location", 10, location_);
  filer.Field("turnPoint", 11, turn_);
  filer.Field("value", 12, value_);
  filer.Field("precNum", 70, decimals_);
  filer.Field("quadrant", 71, quadrant_);
  filer.Field("ab", 72, ab_);
  filer.Field("showMode", 73, show_);
  filer.Field("textNumber", 1, number_);
  numberPlace_.File(filer, "textNumberPoint");
  filer.Field("arrowStyle", 74, m_nArrowStyle);
}

// The value is left alone: it belongs to the point that was measured, not to the place of the
// mark.
Acad::ErrorStatus TDbSymbCoord::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  const LayoutTurn turn(layoutRotation_, m);
  layoutRotation_ = turn.rotation;
  if (turn.along < 0) quadrant_ ^= 1;  // 0 and 1, 2 and 3 mirror each other
  location_.transformBy(m);
  turn_.transformBy(m);
  numberPlace_.point.transformBy(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbCoord::subGetGripPoints(AcGePoint3dArray& points) const {
  // There are three points even when no number is drawn, so the indices keep their meaning.
  points.insert(points.end(), {location_, turn_, turn_});
  if (PlaceText(2)) points.back() = numberPlace_.Or(GetTextNumberPoint(turn_));
  return Acad::eOk;
}

void TDbSymbCoord::AddHandGrips(std::vector<Grip>& grips) const {
  grips.insert(grips.end(), {{location_}, {turn_}});
}

Acad::ErrorStatus TDbSymbCoord::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  assertWriteEnabled();
  if (indices.contains(0)) location_ += offset;
  const bool numberMoved = indices.contains(2) && PlaceText(2);
  // Has to come before the turn point moves, because the default place is computed from it. When
  // both are dragged, the number moves once, by its own offset.
  if (numberMoved) SetTextNumberPoint(numberPlace_.Or(GetTextNumberPoint(turn_)) + TADSGePoint3d(offset));
  if (indices.contains(1)) {
    turn_ += offset;
    if (!numberMoved) numberPlace_.point += offset;
  }
  const AcGeVector3d along = Along(Sense());
  // Indices 3 and 4 move nothing here; they only allow the change of side. It happens when the
  // line would run back towards the location, and the tolerance keeps a leader square to the line
  // from flipping it.
  if ((indices.contains(3) || indices.contains(4)) &&
      along.dotProduct(turn_ - location_) < -VekGeLib::DistanceTolerance) {
    quadrant_ ^= 1;
    // Mirrors the number across the turn point along the line: with the turn point at 10, a number
    // at 31 goes to -11. Its height over the line stays.
    numberPlace_.point -= along * (2 * along.dotProduct(numberPlace_.point - turn_));
  }
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbCoord::subGetStretchPoints(AcGePoint3dArray& points) const {
  points.insert(points.end(), {location_, turn_});
  return Acad::eOk;
}
