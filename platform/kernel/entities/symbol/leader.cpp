// The leader note: leaders, base line and two texts.
#include "platform/kernel/entities/symbol/leader.h"

#include <algorithm>

#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/symbol/symbol_marks.h"
#include "platform/kernel/entities/text/text_search.h"
#include "platform/kernel/geometry/line.h"
#include "platform/kernel/services/options.h"

// Keeps and draws a note whose leaders run from its vertices to a base line that carries one text
// above and one below. Points are stored in world coordinates, while the base length and arrow
// size are paper lengths converted on use. Drawing takes the texts from PlaceText and the end of
// each leader from FootOf, then sets the heads with DrawHead. Transforming and grip editing must
// keep the vertices, the direction point and the two ticks of the slash in step, since drawing
// takes them as stored.
VEK_CLASS_BODY(TDbSymbMultiLeader, TDbSymbWithText, L"VEK_MULTILEADER")
VEK_EDIT_METHOD_BODY(TDbSymbMultiLeader)

namespace {

constexpr double kText1Gap = 0.3;  // above the line, of the text height
constexpr double kSideGap = 0.3;   // behind its end, likewise
constexpr double kLeastBase = 3;   // shortest default line, likewise

}  // namespace

// The option counts alignments from 0 and textAlign_ from 1, so an option of 1 becomes 2, the
// centre.
TDbSymbMultiLeader::TDbSymbMultiLeader()
    : arrowSize_(g_nMultiLeaderArrowLen),
      text2Ratio_(g_nText2BaseRatio),
      textAlign_(g_nMultiLeaderTextAlign + 1) {}

double TDbSymbMultiLeader::GetDefaultTextBaseLen(LengthUnit unit) const {
  // All three widths are in drawing units, hence the division by the scale before FromPaper. Short
  // texts still get three text heights: a height of 3.5 gives 10.5 on paper.
  const double width = std::max({WidthOf(text1_), WidthOf(text2_), kLeastBase * Paper(textHeight_)});
  return FromPaper(width / GetPScale(), unit);
}

void TDbSymbMultiLeader::GetLeaderVertexes(TADSGePointList& vertexes) const {
  vertexes.Free();
  for (const AcGePoint3d& vertex : vertexes_) vertexes.Append(TADSGePoint3d(vertex));
}

void TDbSymbMultiLeader::SetLeaderVertexes(const TADSGePointList& vertexes, int flag) {
  assertWriteEnabled();
  vertexes_.clear();
  for (const TADSGePoint3d& vertex : vertexes) vertexes_.push_back(vertex);
  // An empty list leaves the old direction in place. So does flag 0 once a direction is set, which
  // lets the vertices change without turning parallel leaders.
  if (vertexes_.empty() || (!flag && hasDirection_)) return;
  direction_ = vertexes_[0];
  hasDirection_ = true;
}

int TDbSymbMultiLeader::GetText(int index, TDbText& text) const {
  if (index < 0 || index > 1) return 0;
  CopyText(*PlaceText(index), text);
  return 1;
}

std::vector<int> TDbSymbMultiLeader::GetTextCodes(int index) const {
  return WithMeasured(GetStoredText(index), TDbSymbWithText::GetTextCodes(index), Measured::kSizes);
}

std::unique_ptr<TDbText> TDbSymbMultiLeader::PlaceText(int index) const {
  if (index < 0 || index > 1) return nullptr;
  const CString& text = index == 0 ? text1_ : text2_;
  // The sign of the length tells the side the line runs to; a length of 0 counts as running right.
  const double height = Paper(textHeight_), length = GetTextBaseLen(kDrawn), sense = length < 0 ? -1 : 1;
  const double up = index == 0 ? kText1Gap * height : -text2Ratio_ * height;
  if (sideText_) {
    // A single text stands in the middle of the line, two stand over each other.
    const bool alone = text1_.IsEmpty() || text2_.IsEmpty();
    // On a line that runs left the text must end at the gap, so it takes the right-hand alignment
    // of its row, two after the left-hand one.
    const int column = sense < 0 ? 2 : 0;
    const int row = alone        ? ZYGiExplodeDrawBase::kML
                    : index == 0 ? ZYGiExplodeDrawBase::kBL
                                 : ZYGiExplodeDrawBase::kTL;
    // The gap goes on in the sense of the line: a length of -20 and a height of 4 put the text at
    // -21.2.
    return NewText(text, GetLeaderPoint() + Offset(length + sense * kSideGap * height, alone ? 0 : up),
                   row + column);
  }
  return NewTextOnLine(text, GetLeaderPoint(), length, textAlign_, up);
}

// Parallel leaders run from their vertex in the direction of the first leader until they cross the
// base axis. With the leader point at (0,0) and the direction point at (-5,5), a vertex at (-3,5)
// has its foot at (2,0).
TADSGePoint3d TDbSymbMultiLeader::FootOf(const TADSGePoint3d& vertex) const {
  const TADSGePoint3d point = GetLeaderPoint();
  if (!parallel_) return point;
  TADSGePoint3d foot = point;
  const TADSGePoint3d along = point - GetLeaderDirection();
  ZYGeLine(vertex, vertex + along, 0).Intersection(ZYGeLine(point, point + Along(1), 0), foot);
  return foot;
}

// Compares the signs of the leader's parts along and across the layout axis, so it doesn't matter
// which end is taken first. From (0,0) to a leader point at (5,5) it rises, from (0,10) it falls.
// The tolerances make an upright leader count as running right.
bool TDbSymbMultiLeader::RisesFrom(const AcGePoint3d& from) const {
  const AcGeVector3d leader = leaderPoint_ - from;
  return (leader.dotProduct(Along(1)) > -1e-6) == (leader.dotProduct(Up(1)) > 1e-6);
}

// Parallel leaders all slope like the direction point, which also serves while there are no
// vertices.
bool TDbSymbMultiLeader::FirstLeaderRises() const {
  return RisesFrom(parallel_ || vertexes_.empty() ? direction_ : vertexes_[0]);
}

// Mirrors a tick about the upright through the first vertex: with that at (0,0), (1,2) becomes
// (-1,2). There must be at least one vertex.
TADSGePoint3d TDbSymbMultiLeader::TurnedOver(const TADSGePoint3d& endOfSlash) const {
  return endOfSlash - Along(2 * AcGeVector3d(endOfSlash - TADSGePoint3d(vertexes_[0])).dotProduct(Along(1)));
}

void TDbSymbMultiLeader::DrawHead(ZYGiExplodeDrawBase& target, const TADSGePoint3d& vertex,
                                  const TADSGePoint3d& foot) const {
  const double size = GetArrowSize(kDrawn), direction = acutAngle(foot, vertex);
  switch (arrow_) {
    case kDot:
      return DrawDot(target, vertex, size / 2);
    case kArrow:
      return DrawArrowHead(target, vertex, direction, size);
    case kCross:
      return DrawCross(target, vertex, GetLayoutRotation(), size);
    case kShortSlash: {
      // That of the first leader would lie along one that leans to the other side.
      const bool isTurned = !parallel_ && RisesFrom(vertex) != FirstLeaderRises();
      // A tick only lends its direction from the first vertex. The end lies half the arrow size
      // from the vertex being drawn, so a size of 2 puts it 1 away.
      const auto end = [&](const TADSGePoint3d& tick) {
        return PointAt(vertex, acutAngle(TADSGePoint3d(vertexes_[0]), isTurned ? TurnedOver(tick) : tick),
                       size / 2);
      };
      return target.Line(end(m_ptTick1), end(m_ptTick2));
    }
  }
}

Acad::ErrorStatus TDbSymbMultiLeader::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  for (int i = 0; i < 2; i++) {
    auto text = PlaceText(i);
    // The target is given two texts in every case, an empty one as a single blank.
    if (text->GetText().IsEmpty()) text->SetText(L" ");
    TakeText(target, std::move(text));
  }
  const TADSGePoint3d point = GetLeaderPoint(), axis = Along(1);
  // Feet of parallel leaders can lie beyond either end of the base line, so the line is lengthened
  // to reach them: a length of 10 with feet at -2 and 4 is drawn from -2 to 10.
  double low = std::min(GetTextBaseLen(kDrawn), 0.0), high = std::max(GetTextBaseLen(kDrawn), 0.0);
  for (const AcGePoint3d& vertex : vertexes_) {
    const TADSGePoint3d foot = FootOf(vertex);
    const double along = (foot.x - point.x) * axis.x + (foot.y - point.y) * axis.y;
    low = std::min(low, along);
    high = std::max(high, along);
    target.Leader(vertex, foot);
  }
  target.Line(point + Along(low), point + Along(high));
  for (const AcGePoint3d& vertex : vertexes_) DrawHead(target, vertex, FootOf(vertex));
  return Acad::eOk;
}

void TDbSymbMultiLeader::CopyPropertiesFrom(const TEntityBase* source, int mask) {
  TDbSymbWithText::CopyPropertiesFrom(source, mask);
  const auto* leader = dynamic_cast<const TDbSymbMultiLeader*>(source);
  if (!leader) return;
  arrow_ = leader->arrow_;
  arrowSize_ = leader->arrowSize_;
  text2Ratio_ = leader->text2Ratio_;
}

void TDbSymbMultiLeader::FileFields(AcDbDwgFiler& filer) {
  TDbSymbWithText::FileFields(filer);
  filer.Field("leaderPoint", 10, leaderPoint_);
  filer.Field("hasDirection", 70, hasDirection_);
  filer.Field("direction", 11, direction_);
  filer.ListField("vertexes", 90, vertexes_, [&](AcGePoint3d& vertex) { filer.Field("vertex", 12, vertex); });
  filer.Field("textBaseLen", 40, baseLength_);
  filer.Field("text1", 1, text1_);
  filer.Field("text2", 2, text2_);
  filer.Field("arrow", 71, arrow_);
  filer.Field("arrowSize", 41, arrowSize_);
  filer.Field("textAlign", 72, textAlign_);
  filer.Field("parallel", 73, parallel_);
  filer.Field("sideText", 74, sideText_);
  filer.Field("text2BaseRatio", 42, text2Ratio_);
  // Nothing here can work the ticks out from the leaders, so they are filed as well.
  FilePoint(filer, "tick1", m_ptTick1);
  FilePoint(filer, "tick2", m_ptTick2);
}

Acad::ErrorStatus TDbSymbMultiLeader::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  // Must be made from the old rotation, before the next line overwrites it.
  const LayoutTurn turn(layoutRotation_, m);
  layoutRotation_ = turn.rotation;
  baseLength_ *= turn.along;
  leaderPoint_.transformBy(m);
  // Moves by the same matrix as the vertices, so the grip code still finds the vertex that equals
  // it.
  direction_.transformBy(m);
  for (AcGePoint3d& vertex : vertexes_) vertex.transformBy(m);
  m_ptTick1 = m * AcGePoint3d(m_ptTick1);
  m_ptTick2 = m * AcGePoint3d(m_ptTick2);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbMultiLeader::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(leaderPoint_);
  points.push_back(GetTextBasePoint());
  points.insert(points.end(), vertexes_.begin(), vertexes_.end());
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbMultiLeader::subMoveGripPointsAt(const AcArray<int>& indices,
                                                          const AcGeVector3d& offset) {
  assertWriteEnabled();
  // Taken before anything moves, to be compared with the slope afterwards.
  const bool rose = FirstLeaderRises();
  if (indices.contains(0)) {
    leaderPoint_ += offset;
  } else if (indices.contains(1)) {
    // The base end hangs on the leader point and has already moved along with grip 0, hence the
    // else. Only the part along the axis counts: 500 at a scale of 100 adds 5 on paper.
    baseLength_ += offset.dotProduct(Along(1)) / GetPScale();
  }
  for (int i = 0; i < static_cast<int>(vertexes_.size()); i++) {
    if (!indices.contains(2 + i)) continue;
    // Has to be compared before the vertex itself moves.
    if (vertexes_[i] == direction_) direction_ += offset;
    vertexes_[i] += offset;
    if (i > 0) continue;
    m_ptTick1 += offset;
    m_ptTick2 += offset;
  }
  // The ticks have followed the first vertex by now, so TurnedOver can mirror them about its new
  // place.
  if (!vertexes_.empty() && FirstLeaderRises() != rose) {  // the short slash would lie along it
    m_ptTick1 = TurnedOver(m_ptTick1);
    m_ptTick2 = TurnedOver(m_ptTick2);
  }
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbMultiLeader::subGetStretchPoints(AcGePoint3dArray& points) const {
  return subGetGripPoints(points);
}
