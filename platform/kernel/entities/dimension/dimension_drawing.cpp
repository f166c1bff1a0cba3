// How a chain dimension is drawn, and its grips.
#include <cmath>

#include "platform/host/dxf/references.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/options.h"

using VekGeLib::DistanceTolerance;

namespace {

// Both are multiplied by the print scale: at 50 a stroke is 100 long and 25 wide.
constexpr double kStroke = 2, kHeavy = 0.5;  // ps: length and width of the strokes

// A heavy stroke across the dimension line, running up to the right for the reader.
void DrawStroke(ZYGiExplodeDrawBase& target, const TADSGePoint3d& at, double readingAngle, double scale) {
  const double angle = readingAngle + M_PI / 4, half = kStroke / 2 * scale;
  const TADSGePoint3d end = Towards(angle) * half;
  const ZYGiExplodeDrawBase::Aiming aiming(target, Aim::Middle);
  target.Polyline({at - end, at + end}, {}, false, kHeavy * scale);
}

// The sign of a measured arc length: a small arc over the text.
void DrawArcSign(ZYGiExplodeDrawBase& target, const CentredText& text) {
  // The arc is built from half its chord and its rise. A text 8 wide and 10 high has half 4 and
  // rise 3, so the radius is (16 + 9) / 6 = 4.17. Its ends stand 6.5 above the middle of the text,
  // 1.5 over the upper edge, and its top at 9.5.
  const double half = text.width / 2, rise = text.height * 0.3;
  if (half <= 0) return;
  const double radius = (half * half + rise * rise) / (2 * rise),
               opening = std::asin(std::min(1.0, half / radius));
  const double up = text.angle + M_PI / 2, centre = text.height * 0.65 + rise - radius;
  const ZYGiExplodeDrawBase::Aiming aiming(target, Aim::Nothing);
  target.Arc(text.centre + Towards(up) * centre, radius, up - opening, up + opening);
}

}  // namespace

// Runs from near the measured point to a little past the dimension line. The sizes of the look are
// for paper and become drawing units by the print scale.
void TDbDimension2::DrawExtensionLine(ZYGiExplodeDrawBase& target, int index,
                                      const DimensionSizes& look) const {
  const TADSGePoint3d end = PointOnLine(chain_.Point(index)), start = ExtensionPoint(index);
  const double distance = start.Distance2d(end), beyond = look.extensionBeyond * printScale_;
  AcGeVector3d direction = (AcGePoint3d(end) - AcGePoint3d(start)).normal();
  // A measured point on the dimension line itself gives no direction, so the line is drawn square
  // to the run there.
  if (distance < 1e-6) {
    const double left = RunningAngle(chain_.Point(index)) + M_PI / 2;
    direction = Towards(left);
  }
  // Close to the measured points there still is a line to either side.
  const double before = std::max(distance - look.extensionOffset * printScale_, beyond);
  // With print scale 50, offset 3 and beyond 2, a point 900 away gets a line from 750 before the
  // dimension line to 100 past it. At a distance of 100 the first part would be -50, so it becomes
  // 100 as well.
  target.Line(AcGePoint3d(end) - direction * before, AcGePoint3d(end) + direction * beyond);
}

// All but the texts.
void TDbDimension2::DrawLines(ZYGiExplodeDrawBase& target, const DimensionSizes& look) const {
  // The colour is kept because a style colour of 0 means that of the dimension, which each group
  // below has to find again after the one before it changed the target.
  const int count = chain_.Count(), colour = target.GetColor();

  if (look.lineColour) target.SetColor(look.lineColour);
  // The rotation is the direction of the run at the first point, so the ray from the centre to
  // that point lies 90 degrees before it. For an angular chain the total is an angle in radians.
  const double begin = rotation_ - M_PI / 2, total = chain_.Total();
  if (!angular_) {
    target.Line(PointOnLine(0), PointOnLine(total));
  } else if (chord_) {
    for (int i = 0; i < count; i++)
      target.Line(PointOnLine(chain_.Point(i)), PointOnLine(chain_.Point(i + 1)));
  } else if (total > 2 * M_PI - 1e-9) {
    // Both ends of a full turn have the same direction, so it is drawn as a circle. The tolerance
    // takes in sums that fall a hair short.
    target.Circle(Centre(), dimRadius_);
  } else {
    target.Arc(Centre(), dimRadius_, begin, begin + total);
  }

  target.SetColor(look.extensionColour ? look.extensionColour : colour);
  // There is one point more than there are intervals. Point j ends interval j - 1 and goes with it
  // when that is hidden; the first point stays.
  for (int j = 0; j <= count; j++)
    if (j == 0 || ShowsInterval(j - 1)) DrawExtensionLine(target, j, look);

  target.SetColor(look.lineColour ? look.lineColour : colour);
  const double arrow = look.arrowSize * printScale_;
  // An interval needs three arrow lengths to hold two heads: with arrows of 150 it has to be 450
  // long. The index may be -1 or the count at the outer points, hence the range check.
  const auto hasArrows = [&](int i) {
    return angular_ && !chord_ && i >= 0 && i < count && ToLength(chain_.intervals[i].length) >= 3 * arrow;
  };
  for (int j = 0; j <= count; j++) {
    const double at = chain_.Point(j);
    const TADSGePoint3d point = PointOnLine(at);
    // Half the angle that the arrowhead covers on the arc: 150 long at radius 1000 gives 0.075
    // radians. Taking at least the arrow length as radius keeps it within half a radian on tiny
    // arcs.
    const double half = arrow / (2 * std::max(dimRadius_, arrow));  // an arrowhead lies along its chord
    // The head of the interval that begins here points back against the run, that of the one that
    // ends here along it. A stroke is left for points with no head on either side.
    if (hasArrows(j)) DrawArrowhead(target, point, RunningAngle(at) + M_PI + half, arrow);
    if (hasArrows(j - 1)) DrawArrowhead(target, point, RunningAngle(at) - half, arrow);
    if (!hasArrows(j) && !hasArrows(j - 1) && (j == 0 || ShowsInterval(j - 1)))
      DrawStroke(target, point, ReadableAngle(RunningAngle(at), layoutRotation_), printScale_);
  }
  target.SetColor(colour);
}

// Lines and texts share one look, so that sizes and numbers agree. An empty chain draws nothing.
Acad::ErrorStatus TDbDimension2::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  if (chain_.Count() == 0) return Acad::eOk;
  const double excess = style_.Excess(target.UnitChange(), SourceDrawing(*this));
  const DimensionSizes look = LookOfDimStyle(style_, printScale_, excess);
  DrawLines(target, look);
  for (int i = 0; i < chain_.Count(); i++) {
    if (!ShowsInterval(i)) continue;
    const CentredText text = PlacedText(i, look);
    DrawDimensionText(target, text, look);
    // The sign belongs to a measured arc length; an interval with a text of its own shows just
    // that text.
    if (arcLength_ && !chord_ && !chain_.intervals[i].ownText) DrawArcSign(target, text);
  }
  return Acad::eOk;
}

// The order is relied on elsewhere: 0 and 1 are the ends of the dimension line, 2 + j is the start
// of extension line j. With two intervals these are grips 0 to 4. Reading also starts a new move,
// since later offsets count from the points kept here.
Acad::ErrorStatus TDbDimension2::subGetGripPoints(AcGePoint3dArray& points) const {
  readGrips_ = {PointOnLine(0), PointOnLine(chain_.Total())};
  for (int j = 0; j <= chain_.Count(); j++) readGrips_.push_back(ExtensionPoint(j));
  gripMoves_.assign(readGrips_.size(), 0);
  points.insert(points.end(), readGrips_.begin(), readGrips_.end());
  return Acad::eOk;
}

Acad::ErrorStatus TDbDimension2::subGetStretchPoints(AcGePoint3dArray& points) const {
  return subGetGripPoints(points);
}

// Expects the grips of subGetGripPoints to be in the list already. It appends one for each text,
// then, for straight chains only, one for each measured point; subMoveGripPointsAt tells them
// apart by these positions.
void TDbDimension2::AddHandGrips(std::vector<Grip>& grips) const {
  // Where a dimension line ends in a measured point, of its own row or another one, the line is meant;
  // beside a wall or an axis both are.
  grips[0].kind = grips[1].kind = GripKind::Foremost;
  for (int i = 0; i < chain_.Count(); i++) grips.push_back({GetTextPos(i), GripKind::Alone});
  for (int j = 0; !angular_ && j <= chain_.Count(); j++)
    grips.push_back({ExtensionPoint(j), GripKind::Secondary, Towards(rotation_)});
}

// Splits the offset into a part along the run, which changes the intervals, and a part to its
// left, which moves the starts of extension lines. At rotation 0 an offset of (300, 50) gives 300
// and 50. The set must not be empty.
bool TDbDimension2::MoveMeasuredPoints(const std::set<int>& points, const AcGeVector3d& offset,
                                       bool isLineHeld) {
  const AcGeVector3d run = Towards(rotation_);
  const double along = run.dotProduct(offset), left = run.perpVector().dotProduct(offset);
  const bool changesIntervals = std::abs(along) > DistanceTolerance,
             changesLine = std::abs(left) > DistanceTolerance;
  if (changesIntervals) {
    MakeDirectionFinal();
    // A refused move ends here, before any start or the dimension line has been shifted.
    if (!chain_.MovePoints(points, along, LeastInterval())) return false;
    if (points.contains(0)) MoveStart(along);
    // Who puts the first point elsewhere means it alone.
    if (changesLine) chain_.starts[*points.begin()].own = true;
  }
  if (changesLine)
    for (const int point : points) MoveExtensionStart(point, left);
  // With a line end held too, a mainly sideways pull takes the line along. The distance is kept in
  // paper units: 500 to the left at print scale 50 adds 10.
  if (isLineHeld && std::abs(left) > std::abs(along)) distance_ += left / printScale_;
  // What moves under the pointer lies in no drawing.
  if (changesIntervals && !objectId().isNull()) AdjustTexts(*this);
  return true;
}

// A start of its own moves by its offset alone. Only point 0, while it has none, moves the common
// start.
void TDbDimension2::MoveExtensionStart(int index, double left) {
  if (index > 0 || chain_.starts[0].own) {
    chain_.starts[index].own = true;
    chain_.starts[index].offset += left;
    return;
  }
  // The common start moves; the dimension line and own starts stay.
  const TADSGePoint3d shift = Towards(rotation_).perpVector() * left;
  location_ += shift;
  fixPoint_ += shift;
  // Distance and own offsets count from the common start, so they give back what it moved. At
  // print scale 50 a shift of 200 takes 4 from the distance, and an own offset of 300 becomes 100.
  distance_ -= left / printScale_;
  for (auto& start : chain_.starts)
    if (start.own) start.offset -= left;
}

// The last index decides what is meant: measured points, a text, or the dimension line and the
// extension starts. No index at all changes nothing.
Acad::ErrorStatus TDbDimension2::subMoveGripPointsAt(const AcArray<int>& indices,
                                                     const AcGeVector3d& offset) {
  assertWriteEnabled();
  const int firstNumber = chain_.Count() + 3, firstPoint = FirstPointGrip();
  const int hand = indices.isEmpty() ? 0 : indices.last();
  if (hand >= firstPoint) {
    std::set<int> points;
    for (const int grip : indices)
      if (grip >= firstPoint) points.insert(grip - firstPoint);
    return MoveMeasuredPoints(points, offset, indices[0] < 2) ? Acad::eOk : Acad::eInvalidInput;
  }
  if (hand >= firstNumber) SetTextPos(hand - firstNumber, GetTextPos(hand - firstNumber) + offset);
  // Without a reading that fits the present number of points there is nothing to count the offset
  // from, so the grips are read now.
  if (readGrips_.size() != chain_.starts.size() + 2) {
    AcGePoint3dArray points;
    subGetGripPoints(points);
  }
  const AcGeVector3d left = Towards(rotation_).perpVector();
  bool lineMoved = false, startMoved = false;  // grips that control the same thing count once in a call
  for (const int grip : indices) {
    // A text grip, already moved above, lies past the grips kept and is skipped here.
    if (grip < 0 || grip >= static_cast<int>(readGrips_.size())) continue;
    bool& moved = grip < 2 ? lineMoved : startMoved;
    // In an angular dimension the extension starts share one radius and move once together; in a
    // straight one each moves by itself.
    if (moved && (grip < 2 || angular_)) continue;
    moved = true;
    const AcGePoint3d& from = readGrips_[grip];
    const double whole =
        angular_ ? Centre().Distance2d(from + offset) - Centre().Distance2d(from) : left.dotProduct(offset);
    // The offset is the whole way since the grips were read, so only the difference to the last
    // call is applied: calls with 10 and then 25 move by 10 and by 15.
    const double step = whole - std::exchange(gripMoves_[grip], whole);
    if (angular_) {
      if (grip < 2) dimRadius_ += step;
      // The distance is the radius of the starts less that of the line. Pulling the line outward
      // therefore lessens it, pulling the starts outward adds to it.
      distance_ += (grip < 2 ? -step : step) / printScale_;
    } else if (grip < 2) {
      distance_ += step / printScale_;
    } else {
      MoveExtensionStart(grip - 2, step);
    }
  }
  return Acad::eOk;
}
