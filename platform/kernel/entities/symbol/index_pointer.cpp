// The index symbol: leader, base line, numbered circle, range and section lines.
#include "platform/kernel/entities/symbol/index_pointer.h"

#include <algorithm>
#include <numbers>

#include "platform/host/entities/polyline.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/symbol/symbol_marks.h"
#include "platform/kernel/services/clipping.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

// Draws a leader from a detail or a cut to a base line and a numbered circle, with notes on the
// base line or on a line behind the circle. The stored points and the signed baseLength_ fix the
// geometry; the end of the base line, the circle and the first section line are worked out from
// them at each call. m_nSection decides whether the outline from Range() or the section lines are
// drawn, and also whether extent_ is a drawing length or a paper length. Range() serves the
// drawing, the trimming of the leader and the grips alike, and is empty when there is no outline.
VEK_CLASS_BODY(TDbSymbIndexPointer, TDbSymbWithText, L"VEK_INDEXPOINTER")
VEK_EDIT_METHOD_BODY(TDbSymbIndexPointer)

namespace {

constexpr double kPi = std::numbers::pi;
constexpr double kTextGap = 0.3;      // between lines and texts, of the text height
constexpr double kLabelPlace = 0.45;  // middle of a label from the diameter, of the radius
constexpr double kLabelHeight = 0.7;  // most of a label, likewise
constexpr double kSectionGap = 1;     // ps between leader and section lines

}  // namespace

// Alignments are numbered from 1, so an option value of 0 gives kStart.
TDbSymbIndexPointer::TDbSymbIndexPointer() : textAlign_(g_nIndexPointerTextAlign + 1) {}

// The flag makes the point count; ClearAddedPoint resets only the flag and leaves the old
// coordinates in place.
void TDbSymbIndexPointer::SetAddedPoint(const TADSGePoint3d& point) {
  Store(added_, point);
  hasAdded_ = 1;
}

bool TDbSymbIndexPointer::IsSingleLineText(bool upper) const {
  return (upper ? text1_ : text2_).FindOneOf(L"\r\n") < 0;
}

// A null id means that no line type was named or found; DrawRange then sets none on the outline.
AcDbObjectId TDbSymbIndexPointer::GetFrameLineStyleId() const {
  return lineType_.IsEmpty() ? AcDbObjectId() : FindRecordFor<AcDbLinetypeTable>(*this, lineType_);
}

double TDbSymbIndexPointer::CalcTextLen(const wchar_t* text, AcDbObjectId style, double height, int digits) {
  // An empty text gives 0 even when further digits are asked for.
  if (!*text) return 0;
  TDbText measured;
  measured.SetPScale(DocGetPScale());
  measured.SetStyleId(style);
  measured.SetHeight(height, kPaper);
  measured.SetText(text);
  const double width = measured.GetExtents(kDrawn).x;
  measured.SetText(L"1");
  // Each further digit counts as wide as a "1": two more digits add twice that width.
  return width + digits * measured.GetExtents(kDrawn).x;
}

void TDbSymbIndexPointer::GetCutLineAll(TArray<ZYGeLine>& lines) const {
  const ZYGeLine leader = GetFirstLine();
  // The sign of the extent tells only the side, so its absolute value is used. The line never
  // outruns the leader: 800 drawing units on a leader of 500 give 500.
  const double length =
      std::min(Paper(extent_ != 0 && m_nSection ? std::abs(extent_) : g_dSectionBaseLen), leader.GetLength());
  lines.Free();
  lines.Append(ZYGeLine(GetStartPoint(), PointAt(GetStartPoint(), leader.Direction(), length)));
  for (const auto& [start, end] : furtherLines_) lines.Append(ZYGeLine(start, end));
}

void TDbSymbIndexPointer::SetCutLine(const TArray<ZYGeLine>& lines) {
  assertWriteEnabled();
  TArray<ZYGeLine> present;
  // The first line depends on the leader and the extent as they are now. A list fetched before
  // either changed may hold no line equal to it, and its old first line would then be stored as a
  // further one.
  GetCutLineAll(present);
  furtherLines_.clear();
  for (const ZYGeLine& line : lines)
    if (!(line == present[0])) furtherLines_.emplace_back(line.StartPoint(), line.EndPoint());
}

void TDbSymbIndexPointer::ClearCutLine() {
  assertWriteEnabled();
  furtherLines_.clear();
}

std::unique_ptr<TDbText> TDbSymbIndexPointer::PlaceText(int index) const {
  if (GetStoredText(index).IsEmpty()) return nullptr;
  if (index >= 2) {
    // Labels stand 0.45 of the radius above and below the diameter, and their height is at most
    // 0.7 of the radius, 3.5 in paper units.
    const double up = (index == 2 ? kLabelPlace : -kLabelPlace) * GetRadius(kDrawn);
    return NewTextInCircle(GetStoredText(index), CircleCentre(), GetRadius(kDrawn), 0, up,
                           std::min(GetTextHeight(), kLabelHeight * kRadius));
  }
  const double gap = kTextGap * Paper(GetTextHeight()), above = index == 0 ? gap : -gap;
  if (!behindCircle_)
    return NewTextOnLine(GetStoredText(index), turn_, GetTextBaseLen(kDrawn), textAlign_, above, noteStyle_);
  // Clear of the circle at one end of the line, and as far from the other.
  const TADSGePoint3d from = CircleCentre() + Along(Sense() * (GetRadius(kDrawn) + gap));
  // With an extension of 20 and a text height of 3.5, the gap is 1.05 and 17.9 remain for the
  // text. The clamp keeps a short line from giving a negative length, which would turn the text's
  // direction round.
  const double length = std::max(Paper(extension_) - 2 * gap, 0.0);
  return NewTextOnLine(GetStoredText(index), from, Sense() * length, textAlign_, above, noteStyle_);
}

void TDbSymbIndexPointer::FitLineToTexts() {
  assertWriteEnabled();
  double width = 0;
  for (int i = 0; i < 2; i++) {
    const auto text = PlaceText(i);
    if (!text) continue;
    const TextBox box = text->GetLocalBox();
    // The box is measured in drawing units and divided by the scale, as both line lengths are kept
    // in paper units. The width of a "1" is added as a margin.
    width = std::max(width, (box.right - box.left + WidthOf(L"1", 0, noteStyle_)) / GetPScale());
  }
  // Lines only grow here and never shrink back to a shorter text. Sense() keeps the base line on
  // its side: -10.5 with a width of 14 becomes -14.
  if (behindCircle_)
    extension_ = std::max({extension_, width, g_dIndexPointerBaseLen});
  else if (textAlign_ != kEnd)  // those at the end of the line reach back over the leader
    baseLength_ = Sense() * std::max(std::abs(baseLength_), width);
}

void TDbSymbIndexPointer::SetSubText(int index, const wchar_t* text) {
  // The text must be stored first, because the fitting measures what PlaceText returns for it.
  // SetText1 and SetText2 do not fit the line themselves.
  TDbSymbWithText::SetSubText(index, text);
  FitLineToTexts();
}

void TDbSymbIndexPointer::subSetDefaults(AcDbDatabase& database) {
  TDbSymbWithText::subSetDefaults(database);
  // A note style that is already set is kept.
  if (noteStyle_.isNull()) noteStyle_ = InitTextStyle(kTextIndexNote, &database);
}

ZYGePoly2D TDbSymbIndexPointer::Range() const {
  ZYGePoly2D range(1);
  if (m_nSection || rangeStyle_ == kNoRange) return range;
  if (rangeStyle_ == kCircleRange) {
    if (extent_ <= 0) return range;
    // The extent is the diameter. Two nodes at its ends, each with an arc of pi, make the full
    // circle: an extent of 600 puts them 300 to either side of the start point.
    range.AppendNode(GetStartPoint() - Along(extent_ / 2), kPi);
    range.AppendNode(GetStartPoint() + Along(extent_ / 2), kPi);
    return range;
  }
  if (sideX_ == 0 || sideY_ == 0) return range;
  const double along = GetLayoutRotation() + angle_, radius = cornerRadius_;
  // The sides as vectors from the origin; a negative side points the other way.
  const TADSGePoint3d x = PointAt({}, along, sideX_), y = PointAt({}, along + kPi / 2, sideY_);
  const TADSGePoint3d first = TADSGePoint3d(centre_) - (x + y) / 2;
  const TADSGePoint3d corners[] = {first, first + x, first + x + y, first + y};
  // Corners are rounded only if a straight piece is left on both sides. A side of 10 with a radius
  // of 5 leaves nothing, so the corners stay sharp.
  const bool rounded = rangeStyle_ == kRoundedRange && radius > 1e-6 &&
                       std::abs(sideX_) - 2 * radius > 1e-6 && std::abs(sideY_) - 2 * radius > 1e-6;
  // With sides of equal sign the corners run counterclockwise, with one negative side clockwise.
  // The arcs must turn the same way or they would bulge inwards.
  const double quarter = sideX_ * sideY_ > 0 ? kPi / 2 : -kPi / 2;
  for (int i = 0; i < 4; i++) {
    if (!rounded) {
      range.AppendNode(corners[i]);
      continue;
    }
    const TADSGePoint3d &corner = corners[i], &next = corners[(i + 1) % 4];
    // Each side gives two nodes, one radius in from its corners, and the second starts the arc to
    // the next side. A side of 10 with radius 2 has its nodes at 2 and 8.
    const TADSGePoint3d inset = (next - corner) / next.Distance2d(corner) * radius;
    range.AppendNode(corner + inset);
    range.AppendNode(next - inset, quarter);
  }
  return range;
}

// For a rectangle this is the corner opposite the first one in Range(). It does not check that
// there is an outline; the grip methods do so before they call it.
TADSGePoint3d TDbSymbIndexPointer::RangeCorner() const {
  if (rangeStyle_ == kCircleRange) return GetStartPoint() + Along(extent_ / 2);
  const double along = GetLayoutRotation() + angle_;
  return PointAt(PointAt(centre_, along, sideX_ / 2), along + kPi / 2, sideY_ / 2);
}

TADSGePoint3d TDbSymbIndexPointer::LeaderStart() const {
  const ZYGePoly2D range = Range();
  if (range.IsEmpty()) return GetStartPoint();
  // The leader is aimed from the middle of the outline, which for rectangles is centre_ and not
  // the start point.
  const TADSGePoint3d middle = rangeStyle_ == kCircleRange ? GetStartPoint() : TADSGePoint3d(centre_);
  const TADSGePoint3d next = GetFirstLine().EndPoint();
  TADSGePoint3d start = next;  // a next point within the range leaves nothing of the leader
  for (int i = 0; i < range.TotalSegments(); i++) {
    ZYGeCurveSegment side;
    TADSGePoint3d p1, p2;
    if (range.Nth(i, side) == RTNORM && side.Intersection(ZYGeLine(middle, next), p1, p2) > 0) start = p1;
  }
  return start;
}

void TDbSymbIndexPointer::DrawRange(ZYGiExplodeDrawBase& target) const {
  const ZYGePoly2D range = Range();
  if (range.IsEmpty()) return;
  auto outline = std::make_unique<AcDbPolyline>();
  VekExport2::PolyConvert(range, *outline);
  // The line width is a paper length, unlike the sides of the outline, which are drawing units.
  outline->setConstantWidth(Paper(lineWidth_));
  if (const AcDbObjectId lineType = GetFrameLineStyleId(); !lineType.isNull()) outline->setLinetype(lineType);
  outline->setLinetypeScale(PatternScale(GetPScale(), SourceDrawing(*this)));
  target.Piece(std::move(outline));
}

// The leader lies on the side to which the section looks.
ZYGeLine TDbSymbIndexPointer::AsDrawn(const ZYGeLine& sectionLine) const {
  // For a leader that runs to the right and a positive extent, the lines are drawn below it, one
  // paper unit away; a negative extent puts them above.
  const double away = GetFirstLine().Direction() + (extent_ < 0 ? kPi / 2 : -kPi / 2);
  const TADSGePoint3d shift = PointAt({}, away, Paper(kSectionGap));
  return {sectionLine.StartPoint() + shift, sectionLine.EndPoint() + shift};
}

void TDbSymbIndexPointer::DrawSectionLines(ZYGiExplodeDrawBase& target) const {
  TArray<ZYGeLine> lines;
  GetCutLineAll(lines);
  // Section lines are kept on the leader itself, and the shift is applied only here for drawing.
  // Storing shifted lines would move them again at each drawing.
  for (const ZYGeLine& line : lines)
    DrawHeavyLine(target, AsDrawn(line).StartPoint(), AsDrawn(line).EndPoint(), Paper(kHeavyLine));
}

Acad::ErrorStatus TDbSymbIndexPointer::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  for (int i = 0; i < 4; i++) {
    auto text = PlaceText(i);
    // An empty note is replaced by a space at the turn point, so the target receives both notes in
    // any case, while empty labels are left out.
    if (!text && i < 2) text = NewText(L" ", GetTurnPoint(), ZYGiExplodeDrawBase::kBL);
    if (!text) continue;
    if (i < 2)
      TakeText(target, std::move(text));
    else
      TakeText(target, AsHostText(*text));
  }
  DrawRange(target);
  if (hasAdded_) {
    target.Leader(LeaderStart(), GetAddedPoint());
    target.Line(GetAddedPoint(), GetTurnPoint());
  } else {
    target.Leader(LeaderStart(), GetTurnPoint());
  }
  const double radius = GetRadius(kDrawn);
  // The circle touches the end of the base line, and far is its opposite side. With a base length
  // of -10.5, the centre lies at -15.5 and far at -20.5 paper units from the turn point.
  const TADSGePoint3d centre = CircleCentre(), far = centre + Along(Sense() * radius);
  target.Line(GetTurnPoint(), GetTextBasePoint());
  target.Circle(centre, radius);
  target.Line(centre - Along(radius), centre + Along(radius));
  if (behindCircle_ && extension_ > 0) target.Line(far, far + Along(Sense() * Paper(extension_)));
  if (m_nSection) DrawSectionLines(target);
  return Acad::eOk;
}

void TDbSymbIndexPointer::CopyPropertiesFrom(const TEntityBase* source, int mask) {
  TDbSymbWithText::CopyPropertiesFrom(source, mask);
  const auto* pointer = dynamic_cast<const TDbSymbIndexPointer*>(source);
  // A source of another type passes on only what the base class copies. The fields below are
  // copied whatever the mask says.
  if (!pointer) return;
  noteStyle_ = pointer->noteStyle_;
  lineType_ = pointer->lineType_;
  lineWidth_ = pointer->lineWidth_;
}

void TDbSymbIndexPointer::FileFields(AcDbDwgFiler& filer) {
  TDbSymbWithText::FileFields(filer);
  filer.Field("section", 70, m_nSection);
  filer.Field("startPoint", 10, start_);
  filer.Field("turnPoint", 11, turn_);
  filer.Field("hasAddedPoint", 71, hasAdded_);
  filer.Field("addedPoint", 12, added_);
  filer.Field("sourceExtent", 40, extent_);
  filer.Field("textBaseLen", 41, baseLength_);
  filer.Field("text1", 1, text1_);
  filer.Field("text2", 2, text2_);
  filer.Field("indexLabel", 3, indexLabel_);
  filer.Field("drawingLabel", 4, drawingLabel_);
  filer.Field("dimTextStyle", 342, noteStyle_);
  filer.Field("textAlign", 72, textAlign_);
  filer.Field("dimPos", 73, behindCircle_);
  filer.Field("extendLineLen", 42, extension_);
  filer.Field("pointIndexStyle", 74, rangeStyle_);
  filer.Field("centerPoint", 13, centre_);
  filer.Field("sourceExtentX", 43, sideX_);
  filer.Field("sourceExtentY", 44, sideY_);
  filer.Angle("angle", 50, angle_);
  filer.Field("chamferAngleRadius", 45, cornerRadius_);
  filer.Field("frameLineStyle", 6, lineType_);
  filer.Field("frameLineWidth", 46, lineWidth_);
  // Only the further lines are filed, as pairs of points; the first one follows from the leader
  // and the extent.
  filer.ListField("cutLines", 90, furtherLines_, [&](auto& line) {
    filer.Field("cutLineStart", 14, line.first);
    filer.Field("cutLineEnd", 15, line.second);
  });
}

// Labels count even when empty. With text 1 empty and text 2 filled, the list is 1, 2, 3.
std::vector<int> TDbSymbIndexPointer::CountedTexts() const {
  std::vector<int> texts;
  for (int i = 0; i < 4; i++)
    if (i >= 2 || !GetStoredText(i).IsEmpty()) texts.push_back(i);
  return texts;
}

// Callers count in positions of CountedTexts, the base class in sub-text indices, so start is
// translated on the way in and both start and hit on the way out. With text 1 empty and text 2
// filled, position 0 becomes index 1, and a hit in index 2 is returned as position 1.
TTextPosition TDbSymbIndexPointer::FindSubText(const wchar_t* find, TTextPosition& start,
                                               TTextRange* range) const {
  const std::vector<int> texts = CountedTexts();
  const int from = std::max(start.subText, 0);
  if (from >= static_cast<int>(texts.size())) return {};
  start.subText = texts[from];
  TTextPosition hit = TDbSymbWithText::FindSubText(find, start, range);
  const auto counted = [&](int subText) {
    return static_cast<int>(std::lower_bound(texts.begin(), texts.end(), subText) - texts.begin());
  };
  // Translated before the test for a hit, because the caller gets start back even when nothing is
  // found.
  start.subText = counted(start.subText);
  if (!hit) return hit;
  hit.subText = counted(hit.subText);
  return hit;
}

// Turns a counted position back into a sub-text index, or -1 if it is out of range. This holds
// only while the same notes are empty as at the time of the search.
int TDbSymbIndexPointer::TextOfHit(const TTextPosition& hit) const {
  const std::vector<int> texts = CountedTexts();
  return hit.subText >= 0 && hit.subText < static_cast<int>(texts.size()) ? texts[hit.subText] : -1;
}

Acad::ErrorStatus TDbSymbIndexPointer::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  // The direction of the sides must be taken before the layout rotation changes, since angle_ is
  // relative to it and is worked out anew below.
  const double side = GetLayoutRotation() + angle_;
  const AcGeVector3d along = m * Towards(side);
  const LayoutTurn turn(layoutRotation_, m);
  layoutRotation_ = turn.rotation;
  baseLength_ *= turn.along;
  angle_ = std::remainder(std::atan2(along.y, along.x) - layoutRotation_, 2 * kPi);
  // Mirroring reverses the turn from the first side to the second, so the second changes sign. It
  // also swaps left and right of the leader, which the sign of a section index's extent tells
  // apart.
  if (m.IsMirroring()) {
    sideY_ = -sideY_;
    if (m_nSection) extent_ = -extent_;
  }
  // The outline round the detail is as large as the detail.
  for (double* size : {&sideX_, &sideY_, &cornerRadius_}) *size *= PlanScale(m);
  // The extent of a section index is a paper length and does not scale with the drawing.
  if (!m_nSection) extent_ *= PlanScale(m);
  for (AcGePoint3d* point : {&start_, &turn_, &added_, &centre_}) point->transformBy(m);
  for (auto& [start, end] : furtherLines_) {
    start.transformBy(m);
    end.transformBy(m);
  }
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbIndexPointer::subGetGripPoints(AcGePoint3dArray& points) const {
  points.insert(points.end(), {start_, turn_, GetTextBasePoint()});
  if (hasAdded_) points.push_back(added_);
  if (!Range().IsEmpty()) points.push_back(RangeCorner());
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbIndexPointer::subMoveGripPointsAt(const AcArray<int>& indices,
                                                           const AcGeVector3d& offset) {
  assertWriteEnabled();
  // hasAdded_ is 0 or 1 here, so the corner is grip 3 or 4, in step with the order in
  // subGetGripPoints.
  const int corner = 3 + hasAdded_;
  // Taken before any point moves, as KeepLinesOnLeader needs the old leader to carry the section
  // lines over.
  const ZYGeLine leader = GetFirstLine();
  // If the start point moves too, the outline is shifted with it and not resized.
  if (indices.contains(corner) && !indices.contains(0) && !Range().IsEmpty()) {
    const TADSGePoint3d moved = RangeCorner() + TADSGePoint3d(offset);
    if (rangeStyle_ == kCircleRange) {
      extent_ = 2 * moved.Distance2d(start_);
    } else {
      // The opposite corner stays.
      const double along = GetLayoutRotation() + angle_;
      // The offset is split along the two sides, and the centre moves by half of it. Sides 10 by 6
      // at angle 0, with the corner moved by (4, 2), become 14 by 8 with the centre moved by (2,
      // 1).
      sideX_ += offset.x * std::cos(along) + offset.y * std::sin(along);
      sideY_ += -offset.x * std::sin(along) + offset.y * std::cos(along);
      centre_ += offset / 2;
    }
  }
  if (indices.contains(0)) {
    // The centre goes with the start point, so the outline stays where it was around the detail's
    // point.
    start_ += offset;
    centre_ += offset;
  }
  if (indices.contains(1)) turn_ += offset;
  // If the turn point moves as well, the end follows it and the length stays. Otherwise only the
  // part of the offset along the base line counts; pulled past the turn point, the length changes
  // sign and the circle goes to the other side.
  if (indices.contains(2) && !indices.contains(1)) baseLength_ += offset.dotProduct(Along(1)) / GetPScale();
  // Without an added point, grip 3 is the corner handled above.
  if (hasAdded_ && indices.contains(3)) added_ += offset;
  KeepLinesOnLeader(leader);
  return Acad::eOk;
}

void TDbSymbIndexPointer::KeepLinesOnLeader(const ZYGeLine& old) {
  const ZYGeLine leader = GetFirstLine();
  // A leader without length gives no direction, so the lines stay as they are.
  if (leader.GetLength() <= VekGeLib::DistanceTolerance) return;
  for (auto& [start, end] : furtherLines_) {
    // Measured before the start moves, so each line keeps its length and only its place and
    // direction follow the leader.
    const double length = start.distanceTo(end);
    start = StayOnLeader(start, old, leader);
    end = PointAt(start, leader.Direction(), length);
  }
}

Acad::ErrorStatus TDbSymbIndexPointer::subGetStretchPoints(AcGePoint3dArray& points) const {
  // Stretching uses the same points in the same order, so their indices mean the same as those of
  // the grips.
  return subGetGripPoints(points);
}
