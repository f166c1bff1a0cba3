// The construction note.
#include "platform/kernel/entities/symbol/composing.h"

#include "platform/host/drawing/filer.h"
#include "platform/kernel/entities/symbol/symbol_marks.h"
#include "platform/kernel/geometry/line.h"
#include "platform/kernel/services/options.h"

// Draws a leader with rows of text stacked at its turn point, and edits its points, dots and
// texts. Block builds a temporary multi-line text from the stored fields; measuring, sub-text
// access, glyph areas and drawing all go through it, so a changed field takes effect at the next
// call. RowAtTurn links text and lines: the heights of both count from the row it returns. Base
// length and page width are stored in paper units, with a sign for their direction along the
// lines.
VEK_CLASS_BODY(TDbSymbComposing, TDbSymbWithText, L"VEK_COMPOSING")
VEK_EDIT_METHOD_BODY(TDbSymbComposing)

namespace {

// Of the text height.
constexpr double kLineStep = 1.8, kTextGap = 0.3, kMargin = 0.57;

}  // namespace

// Only the part of the leader across the text direction counts. A level leader is not turned up,
// so its rows hang downwards from the turn point.
bool TDbSymbComposing::IsTurnedUp() const {
  return (turn_ - start_).dotProduct(Up(1)) > VekGeLib::DistanceTolerance;
}

// Each layer has its line under its last row.
int TDbSymbComposing::RowAtTurn(const std::vector<PlacedLine>& rows) const {
  // A wrapped row goes on in the next one and has no line. If the first paragraph takes rows 0 and
  // 1, a note that is not turned up therefore has row 1 at the turn point.
  const int last = static_cast<int>(rows.size()) - 1;
  int row = IsTurnedUp() ? last : 0;
  while (row < last && rows[row].line.wrapped) row++;
  return row;
}

std::unique_ptr<TDbMText> TDbSymbComposing::Block() const {
  const double height = Paper(GetTextHeight());
  auto block = std::make_unique<TDbMText>();
  block->SetPScale(GetPScale());
  block->SetRotation(GetLayoutRotation());
  block->SetText(text_);
  block->SetStyleId(GetTextStyleId());
  block->SetHeight(GetTextHeight(), kPaper);
  // The space is what remains of the step after the row itself: 0.8 of the text height, which
  // gives the 1.8 that the base lines use as well.
  block->SetLineSpace((kLineStep - 1) * GetTextHeight(), kPaper);
  block->SetPageWidth(WrapWidth(), kPaper);
  block->SetMaskFlag(IsMask() != 0);
  // Width and rows can be measured only now that text, style, height and page width are set.
  const double width = block->GetShowWidth(), rowsAbove = RowAtTurn(block->PlaceLines());
  const double length = GetTextBaseLen(kDrawn), margin = Paper(margin_);
  double left;
  if (sideText_) {
    // With margin 2 and a text 20 wide, lines of length 30 put its left edge at 32, lines of
    // length -30 at -52, so that it ends 2 short of their tips. Right alignment needs a page width
    // to work against, hence the measured one.
    left = length < 0 ? length - margin - width : length + margin;
    if (length < 0) block->SetAlignment(ZYGiExplodeDrawBase::kRight), block->SetPageWidth(width, kDrawn);
  } else {
    left = length < 0 ? length + margin : margin;
  }
  // Height of the block's top over the turn point: the rows above the turn row, then either half a
  // row, which centres the text on the line, or a row and the gap, which sets it above the line.
  const double top = rowsAbove * kLineStep * height + (sideText_ ? 0.5 : 1 + kTextGap) * height;
  block->SetLocation(GetTurnPoint() + Offset(left, top));
  return block;
}

double TDbSymbComposing::GetPageWidth(LengthUnit unit) const {
  // Block reads WrapWidth and not this method, so measuring here does not recurse.
  if (WrapWidth() > 0) return FromPaper(pageWidth_, unit);
  return Sense() * FromDrawn(Block()->GetShowWidth(), unit);
}

// The margin has to be set first, as the width is computed from it. At text height 3.5 it is
// 1.995, so lines of length -30 leave -26.01. Lines shorter than both margins give a width of the
// opposite sign, which WrapWidth takes as no limit.
void TDbSymbComposing::FitTextToLines() {
  SetDist2Line(kMargin * GetDistSymbol(), kPaper);
  SetAlignBySymbol();
  SetPageWidth(sideText_ ? 0 : GetTextBaseLen(kDrawn) - 2 * GetDist2Line(kDrawn, 1), kDrawn);
}

void TDbSymbComposing::AddDotLoc(const AcGePoint3d& point) {
  assertWriteEnabled();
  dots_.push_back(point);
}

void TDbSymbComposing::DelDotLoc(int index) {
  if (index < 0 || index >= static_cast<int>(dots_.size())) return;
  assertWriteEnabled();
  dots_.erase(dots_.begin() + index);
}

// The block is a temporary copy, so its whole text is taken back after the change.
void TDbSymbComposing::SetSubText(int index, const wchar_t* text) {
  const auto block = Block();
  block->SetSubText(index, text);
  SetText(block->GetText());
}

void TDbSymbComposing::AddGlyphAreas(int index, int first, int length, TTextRange& range) const {
  Block()->AddGlyphAreas(index, first, length, range);
}

Acad::ErrorStatus TDbSymbComposing::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  const auto block = Block();
  const std::vector<PlacedLine> lines = block->PlaceLines();
  const int count = static_cast<int>(lines.size());
  const bool up = IsTurnedUp();
  for (int i = 0; i < count; i++) {
    // Rows are handed over beginning at the end of the stack where the turn point is.
    const PlacedLine& placed = lines[up ? count - 1 - i : i];
    TakeText(target, NewText(StoredTextOf(placed.line), block->ToWorld(placed.x, placed.y),
                             ZYGiExplodeDrawBase::kBL));
  }
  target.Leader(start_, turn_);
  const int rowAtTurn = RowAtTurn(lines);
  int farthest = rowAtTurn;
  // Runs at least once, so a note without rows still gets a line.
  for (int row = 0; row < std::max(count, 1); row++) {
    if (row < count && lines[row].line.wrapped) continue;
    const TADSGePoint3d from = GetTurnPoint() + Up((rowAtTurn - row) * kLineStep * Paper(GetTextHeight()));
    target.Line(from, from + Along(GetTextBaseLen(kDrawn)));
    if (std::abs(row - rowAtTurn) > std::abs(farthest - rowAtTurn)) farthest = row;
  }
  // One upright joins the lines: with three unwrapped rows and the leader turned up it runs from
  // row 2 to row 0, 3.6 text heights.
  if (farthest != rowAtTurn)
    target.Line(turn_, GetTurnPoint() + Up((rowAtTurn - farthest) * kLineStep * Paper(GetTextHeight())));
  if (dotSize_ <= 0 || dots_.empty()) return Acad::eOk;
  DrawDot(target, start_, Paper(dotSize_));
  for (const AcGePoint3d& dot : dots_) DrawDot(target, dot, Paper(dotSize_));
  return Acad::eOk;
}

void TDbSymbComposing::FileFields(AcDbDwgFiler& filer) {
  TDbSymbWithText::FileFields(filer);
  filer.Field("startPoint", 10, start_);
  filer.Field("turnPoint", 11, turn_);
  filer.Field("textBaseLen", 40, baseLength_);
  filer.Field("text", 1, text_);
  filer.Field("sideText", 70, sideText_);
  filer.Field("dist2Line", 41, margin_);
  filer.Field("pageWidth", 42, pageWidth_);
  filer.Field("cirPointSize", 43, dotSize_);
  filer.ListField("dots", 90, dots_, [&](AcGePoint3d& dot) { filer.Field("dot", 12, dot); });
}

Acad::ErrorStatus TDbSymbComposing::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  const LayoutTurn turn(layoutRotation_, m);
  layoutRotation_ = turn.rotation;
  // Both change by the same signed factor. If a mirroring turned only one of them, WrapWidth would
  // see opposite signs and drop the limit.
  baseLength_ *= turn.along;
  pageWidth_ *= turn.along;
  start_.transformBy(m);
  turn_.transformBy(m);
  for (AcGePoint3d& dot : dots_) dot.transformBy(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbComposing::subGetGripPoints(AcGePoint3dArray& points) const {
  // subMoveGripPointsAt relies on this order: dot i is grip 3 + i.
  points.insert(points.end(), {start_, turn_, GetTurnPoint() + Along(GetTextBaseLen(kDrawn))});
  points.insert(points.end(), dots_.begin(), dots_.end());
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbComposing::subMoveGripPointsAt(const AcArray<int>& indices,
                                                        const AcGeVector3d& offset) {
  assertWriteEnabled();
  // Taken before the points move, as the dots are carried over from the old leader to the new one.
  const ZYGeLine before(start_, turn_);
  if (indices.contains(0)) start_ += offset;
  if (indices.contains(1)) turn_ += offset;
  // If the turn point moves too, the free end follows it anyway and the length stays. Otherwise
  // only the part of the offset along the line counts: at scale 100, 500 to the right turns 30
  // into 35 and -30 into -25. A page width of 0 stays 0, since it means no limit.
  if (indices.contains(2) && !indices.contains(1)) {
    // The text keeps its margins.
    const double longer = offset.dotProduct(Along(1)) / GetPScale();
    baseLength_ += longer;
    if (pageWidth_ != 0) pageWidth_ += longer;
  }
  const ZYGeLine leader(start_, turn_);
  const bool leaderMoved = indices.contains(0) || indices.contains(1);
  for (size_t i = 0; i < dots_.size(); i++) {
    if (leaderMoved)
      dots_[i] = StayOnLeader(dots_[i], before, leader);
    else if (indices.contains(3 + static_cast<int>(i)))
      dots_[i] = leader.closestPointTo(dots_[i] + offset);
  }
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbComposing::subGetStretchPoints(AcGePoint3dArray& points) const {
  return subGetGripPoints(points);
}
