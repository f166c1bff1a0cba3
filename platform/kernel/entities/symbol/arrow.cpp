// The arrow note.
#include "platform/kernel/entities/symbol/arrow.h"

#include <numbers>

#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/base/path_grips.h"
#include "platform/kernel/entities/symbol/symbol_marks.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"

VEK_CLASS_BODY(TDbSymbArrow, TDbSymbWithText, L"VEK_ARROW")
VEK_EDIT_METHOD_BODY(TDbSymbArrow)

namespace {

constexpr double kPi = std::numbers::pi;
constexpr double kTextGap = 0.3;   // of the text height
constexpr double kBarb = 1.0 / 3;  // of half an arrow: how far it stands out, of its length

}  // namespace

// Arrow size and second gap have no initial value in the class; they start from the current
// options.
TDbSymbArrow::TDbSymbArrow() : arrowSize_(g_nArrowLen), text2Ratio_(g_nText2BaseRatio) {}

const wchar_t* TDbSymbArrow::GetDefaultLayer() const {
  return LAY_ARROW_DIM;
}

// The usual place is passed as it is at this moment. It depends on path, texts, alignment and
// arrow style, so those should be set first.
void TDbSymbArrow::SetTextLocation(const TADSGePoint3d& point) {
  assertWriteEnabled();
  places_[0].Put(point, UsualPlace(0));
}

void TDbSymbArrow::SetText2Location(const TADSGePoint3d& point) {
  assertWriteEnabled();
  places_[1].Put(point, UsualPlace(1));
}

TDbSymbArrow::Anchor TDbSymbArrow::TextAnchor() const {
  // Stands as it is when the path has no segment: the first node or the origin, with the tip to
  // the left in the layout.
  Anchor anchor{path_.IsEmpty() ? TADSGePoint3d() : path_[0], GetLayoutRotation() + kPi, {}, 0};
  ZYGeCurveSegment segment;
  const bool atTip = textAlign_ == kAtArrow, inMiddle = textAlign_ == kMiddleOfLine;
  // Only a text at the arrow goes by the last segment; the others, the middle one too, go by the
  // first.
  if (path_.Nth(atTip ? path_.TotalSegments() - 1 : 0, segment) == RTNORM) {
    anchor.point = atTip ? segment.EndPoint() : inMiddle ? segment.MidPoint() : segment.StartPoint();
    anchor.towardsTip = segment.Direction(anchor.point);
  }
  anchor.aside = anchor.point;
  if (segment.IsArc() && textAlign_ != kAtLineEnd) {  // along the tangent they would run into the arc
    const double width = std::max(WidthOf(text1_), showText2_ ? WidthOf(text2_) : 0);
    const double diameter = 2 * segment.GetCircle().GetRadius(), length = segment.GetLength();
    // Length of the arc whose chord is as long as the wider text: diameter 100 and width 50 give
    // 100 * asin(0.5) = 52.4. A text wider than the diameter counts as half a circle, and the
    // stretch never exceeds the segment.
    const double stretch = std::min(diameter * std::asin(std::min(width / diameter, 1.0)), length);
    // A middle text follows the tangent at its middle, so the arc strays farthest at the ends of
    // the stretch. At either end of the segment the text follows the chord, and the arc strays
    // farthest halfway along the stretch.
    segment.Polar(inMiddle ? (length - stretch) / 2 : stretch / 2, anchor.aside, !atTip);
    TADSGePoint3d end;
    if (!inMiddle && stretch > 0 && segment.Polar(stretch, end, !atTip) == RTNORM)
      anchor.towardsTip = atTip ? acutAngle(end, anchor.point) : acutAngle(anchor.point, end);
  }
  // Readability is judged in the layout, so its rotation is taken off for the choice and put back
  // afterwards.
  anchor.reading = ReadingDirection(anchor.towardsTip - GetLayoutRotation()) + GetLayoutRotation();
  return anchor;
}

TADSGePoint3d TDbSymbArrow::UsualPlace(int index) const {
  if (path_.IsEmpty()) return {};
  const Anchor anchor = TextAnchor();
  const double height = Paper(GetTextHeight());
  // Measured upwards from the line, so the second text has a negative gap. With a half arrow the
  // first text also has to clear the barb: height 3 and arrow 6 give max(0.9, 2 + 0.45) = 2.45.
  double gap = index == 0 ? kTextGap * height : -text2Ratio_ * height;
  // A text as long as the line stays clear of the barb.
  if (index == 0 && m_nArrowStyle == kHalfArrow)
    gap = std::max(gap, GetArrowSize(kDrawn) * kBarb + kTextGap / 2 * height);
  TADSGePoint3d place = anchor.point;
  // Behind the line the text keeps a small distance from its first node, away from the tip.
  if (textAlign_ == kAtLineEnd) place = PointAt(place, anchor.towardsTip, -kTextGap * height);
  // A single text behind the end stands in the middle of the line.
  if (textAlign_ == kAtLineEnd && !(showText2_ && !text2_.IsEmpty())) return place;
  const double up = anchor.reading + kPi / 2;
  const TADSGePoint3d bend = anchor.aside - anchor.point;
  const double higher = bend.x * std::cos(up) + bend.y * std::sin(up);
  // An arc moves a text only if it bends to that text's side: a bend of 2 upwards lifts the first
  // text by 2 and leaves the second where it is.
  return PointAt(place, up, gap + (index == 0 ? std::max(higher, 0.0) : std::min(higher, 0.0)));
}

// Null means that there is nothing to draw: no path, an empty string, or a second text that is
// switched off.
std::unique_ptr<TDbText> TDbSymbArrow::PlaceText(int index) const {
  const CString& string = index == 0 ? text1_ : text2_;
  if (path_.IsEmpty() || string.IsEmpty() || (index == 1 && !showText2_)) return nullptr;
  const Anchor anchor = TextAnchor();
  // Does the line run towards the tip as the text reads?
  const bool forward = std::cos(anchor.towardsTip - anchor.reading) > 0;
  // Columns are 0 left, 1 middle, 2 right. For a line that runs as the text reads, a text flush
  // with the end starts at the first node with 0. Behind the line or at the arrow it has to end at
  // its point, so the column is swapped to 2.
  int column = forward ? 0 : 2;
  if (textAlign_ == kMiddleOfLine) column = 1;
  if (textAlign_ == kAtLineEnd || textAlign_ == kAtArrow) column = 2 - column;
  const bool alone = textAlign_ == kAtLineEnd && !(showText2_ && !text2_.IsEmpty());
  const int row = alone        ? ZYGiExplodeDrawBase::kML
                  : index == 0 ? ZYGiExplodeDrawBase::kBL
                               : ZYGiExplodeDrawBase::kTL;
  // The sum relies on the middle and right justifications following the left one of their row.
  auto text = NewText(string, places_[index].Or(UsualPlace(index)), row + column);
  text->SetRotation(anchor.reading);
  return text;
}

void TDbSymbArrow::DrawHead(ZYGiExplodeDrawBase& target) const {
  const int last = path_.Length() - 1;
  // A single node has no segment to give the head a direction.
  if (last < 1) return;
  ZYGeCurveSegment segment;
  path_.Nth(last - 1, segment);
  const TADSGePoint3d tip = path_[last];
  // Points along the path and out through the tip, so a negative distance leads back over the
  // line.
  const double size = GetArrowSize(kDrawn), direction = segment.IDirection(1) + kPi;
  // Style kNone matches no case and leaves the line bare.
  switch (m_nArrowStyle) {
    case kArrow:
      return DrawArrowHead(target, tip, direction, size);
    case kHalfArrow: {
      // The barb stands on the upper side of the line.
      const TADSGePoint3d back = PointAt(tip, direction, -size);
      // The same upward side as in UsualPlace, which is why only the first text makes room for the
      // barb.
      const double up = ReadingDirection(direction - GetLayoutRotation()) + GetLayoutRotation() + kPi / 2;
      const ZYGiExplodeDrawBase::Aiming aiming(target, Aim::Start);
      return target.Fill({tip, back, PointAt(back, up, size * kBarb)});
    }
    case kDot:
      return DrawDot(target, tip, size / 2);
    case kCross:
      return DrawCross(target, tip, direction, size);
  }
}

Acad::ErrorStatus TDbSymbArrow::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  for (int i = 0; i < 2; i++) {
    auto text = PlaceText(i);
    // A text that is not drawn is replaced by a blank one, so the target gets two texts ahead of
    // the lines every time.
    TakeText(target, text ? std::move(text) : NewText(L" ", UsualPlace(i), ZYGiExplodeDrawBase::kBL));
  }
  for (int i = 0; i < path_.TotalSegments(); i++) {
    ZYGeCurveSegment segment;
    path_.Nth(i, segment);
    if (!segment.IsArc()) {
      target.Line(segment.StartPoint(), segment.EndPoint());
    } else {
      const ZYGeArc arc = segment.GetArc();
      target.Arc(arc.GetCenterPt(), arc.GetRadius(), arc.GetStartAngle(), arc.GetEndAngle());
    }
  }
  DrawHead(target);
  return Acad::eOk;
}

// Takes over the look only: path, texts, alignment and the switch for the second text stay as they
// are.
void TDbSymbArrow::CopyPropertiesFrom(const TEntityBase* source, int mask) {
  TDbSymbWithText::CopyPropertiesFrom(source, mask);
  const auto* arrow = dynamic_cast<const TDbSymbArrow*>(source);
  if (!arrow) return;
  m_nArrowStyle = arrow->m_nArrowStyle;
  arrowSize_ = arrow->arrowSize_;
  text2Ratio_ = arrow->text2Ratio_;
}

void TDbSymbArrow::FileFields(AcDbDwgFiler& filer) {
  TDbSymbWithText::FileFields(filer);
  FilePath(filer, "path", path_);
  filer.Field("text", 1, text1_);
  filer.Field("text2", 2, text2_);
  filer.Field("showText2", 70, showText2_);
  filer.Field("textAlign", 71, textAlign_);
  filer.Field("arrowStyle", 72, m_nArrowStyle);
  filer.Field("arrowSize", 40, arrowSize_);
  filer.Field("text2BaseRatio", 41, text2Ratio_);
  places_[0].File(filer, "textPoint");
  places_[1].File(filer, "text2Point");
}

// Arrow size and gap ratio are left alone, so scaling lengthens the path but not the head on
// paper.
Acad::ErrorStatus TDbSymbArrow::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  layoutRotation_ = LayoutTurn(layoutRotation_, m).rotation;
  path_.TransformBy(m);
  for (TextPlace& place : places_) place.point.transformBy(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbArrow::subGetGripPoints(AcGePoint3dArray& points) const {
  AddVertices(path_, points);
  // Both texts get a grip even when not drawn, because subMoveGripPointsAt finds them by their
  // index after the nodes.
  for (int i = 0; i < 2; i++)
    points.push_back(PlaceText(i)      ? places_[i].Or(UsualPlace(i))
                     : path_.IsEmpty() ? TADSGePoint3d()
                                       : path_[0]);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbArrow::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  assertWriteEnabled();
  const int nodes = path_.Length();
  // The texts go before the nodes, as their usual places are reckoned from the path, which has to
  // be still unmoved. A text whose own grip is dragged moves by that alone; otherwise it goes
  // along with the first node. Thus the offset is never applied twice.
  for (int i = 0; i < 2; i++) {
    if (indices.contains(nodes + i) && PlaceText(i))
      places_[i].Put(places_[i].Or(UsualPlace(i)) + TADSGePoint3d(offset), UsualPlace(i));
    else if (indices.contains(0))
      places_[i].point += offset;
  }
  MoveVertices(path_, indices, offset);
  return Acad::eOk;
}

// Nodes only, in the same order as the grips, so the texts offer no stretch points of their own.
Acad::ErrorStatus TDbSymbArrow::subGetStretchPoints(AcGePoint3dArray& points) const {
  AddVertices(path_, points);
  return Acad::eOk;
}
