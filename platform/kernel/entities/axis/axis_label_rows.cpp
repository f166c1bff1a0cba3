// The circles of a label set, which stand in a row on either side, their leaders, and the dimensions of the
// grid.
#include <algorithm>
#include <cmath>

#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/axis/axis_label_set.h"
#include "platform/kernel/entities/axis/axis_number.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/symbol/drawing_index.h"
#include "platform/kernel/services/options.h"

namespace {

// A circle of radius 4 carries a number 5.5 high.
constexpr double kNumberHeight = 5.5 / 4;       // of the circle's radius
// Circles touch at 2 radii, so spread ones keep a tenth of a radius free between them.
constexpr double kCrowded = 4.2, kApart = 2.1;  // radii between the centres of neighbours
constexpr double kNear = 1.5;                   // radii that a click may miss a circle's centre by
constexpr double kSame = 1e-6;                  // radii

TADSGePoint3d EndOf(const ZYGeCurveSegment& axis, int side) {
  return side ? axis.EndPoint() : axis.StartPoint();
}

// The direction of the axis at that end is turned by half a turn, so the result leads away from
// the axis.
AcGeVector3d Outwards(const ZYGeCurveSegment& axis, int side) {
  return Towards(axis.IDirection(side) + M_PI);
}

// A text that is too wide for its angle finds room over those beside it, at the ends outside the row.
bool HasRoomForTexts(const TDbDimension2& angles) {
  const int count = angles.GetSegmentNum();
  std::vector<double> spare(count);
  for (int i = 0; i < count; i++) {
    TADSGePoint3d low, high;
    std::unique_ptr<TSubText>(angles.GetSubText(i))->GetExtent2d(low, high);
    // Negative where the text is wider than its segment.
    spare[i] = angles.GetSegment(i) - (high.x - low.x);
  }
  // The first and last are not tested, since their texts may reach outside. Spares of 3, -4 and 2
  // leave 1, which is enough; 1, -4 and 2 leave -1, which is not.
  for (int i = 1; i + 1 < count; i++)
    if (spare[i] < 0 && spare[i - 1] + spare[i] + spare[i + 1] < 0) return false;
  return true;
}

// A circle in its row, in radii from the first one.
struct PlaceInRow {
  double own;  // on its axis
  double at;   // where it stands
  bool stays;
};

// From the middle outwards each circle steps aside until it is clear of the one before, never nearer than its
// own axis. The middle one of an odd number stays; where one must stay, that is the middle.
void SpreadRun(PlaceInRow* first, PlaceInRow* last) {
  const auto count = last - first + 1;
  // The search gives the first circle that stays, or last + 1 if there is none.
  PlaceInRow* up = std::find_if(first, last + 1, [](const PlaceInRow& place) { return place.stays; });
  if (up > last) up = first + count / 2;
  PlaceInRow* down = up;
  // An even number has no middle circle, so the two inner ones part evenly from the point between
  // their axes. With axes at 0 and 1 that is 0.5, and they go to -0.55 and 1.55, which are 2.1
  // apart.
  if (count % 2 == 0 && !up->stays) {
    down = up - 1;
    const double middle = (down->own + up->own) / 2;
    up->at = std::max(up->own, middle + kApart / 2);
    down->at = std::min(down->own, middle - kApart / 2);
  } else if (!up->stays) {
    up->at = up->own;
  }
  for (PlaceInRow* next = up + 1; next <= last; next++)
    if (!next->stays) next->at = std::max(next->own, next[-1].at + kApart);
  // No test for circles that stay is needed on this way: up is the first of them, so none stands
  // below it.
  for (PlaceInRow* next = down - 1; next >= first; next--)
    next->at = std::min(next->own, next[1].at - kApart);
}

// Neighbours whose axes are too close make a run, which spreads when two of its circles stand on each other.
// Runs that touch then are one: their circles make room for each other.
void SpreadRow(std::vector<PlaceInRow>& row) {
  const int count = static_cast<int>(row.size());
  std::vector<bool> joined(count);  // with the next one
  for (int k = 0; k + 1 < count;) {
    // Nothing is done while the circles are at least 2 radii apart, even if their axes are closer
    // than kCrowded.
    if (joined[k] || row[k + 1].at - row[k].at >= 2 - kSame) {
      k++;
      continue;
    }
    // Neighbours belong together if an earlier spread joined them or if their axes are crowded.
    // The places where the circles stand now do not count here.
    const auto together = [&](int i) { return joined[i] || row[i + 1].own - row[i].own < kCrowded - kSame; };
    int first = k, last = k + 1;
    while (first > 0 && together(first - 1)) first--;
    while (last + 1 < count && together(last)) last++;
    std::fill(joined.begin() + first, joined.begin() + last, true);
    SpreadRun(&row[first], &row[last]);
    // The wider run may now touch the circle before it, so the search goes back by one. It still
    // ends, because each spread joins at least one more pair and no pair is parted again.
    k = std::max(first - 1, 0);
  }
}

}  // namespace

// A side other than 1 means the start. The length is kept in paper units and counts from the
// outermost axis end, so that PlaceLabel can line up the circles of uneven axes.
void TDbAxisLabelSet::SetLeaderLen(int side, double length, LengthUnit unit) {
  Store(rows_[side == 1], Row{ToPaper(length, unit), false});
}

// As SetLeaderLen, but the row is measured from the end of axis 0, wherever the other axes end.
void TDbAxisLabelSet::SetLeaderLenOneByOne(int side, double length, LengthUnit unit) {
  Store(rows_[side == 1], Row{ToPaper(length, unit), true});
}

// How far out an axis ends: along the outward direction of axis 0, on radial axes away from the centre on
// side 1 and towards it on side 0.
double TDbAxisLabelSet::EndLevel(const AxisNet& net, int index, int side) const {
  const AcGePoint3d end = EndOf(axes_[index].curve, side);
  // The minus sign makes a greater level lie further out on both sides. Inner ends 4000 and 3000
  // from the centre have the levels -4000 and -3000, and the greater one is nearer the centre.
  if (net.kind == AxisNet::Radial) return net.centre.Distance2d(end) * (side ? 1 : -1);
  return Outwards(axes_[0].curve, side).dotProduct(end - AcGePoint3d(EndOf(axes_[0].curve, side)));
}

// Needs at least one axis, because the search starts from the level of axis 0.
double TDbAxisLabelSet::OutermostLevel(const AxisNet& net, int side) const {
  double level = EndLevel(net, 0, side);
  for (int i = 1; i < GetAxisNum(); i++) level = std::max(level, EndLevel(net, i, side));
  return level;
}

// Finds where a leader starts and bends and where its circle stands. Without aside the circle
// stays in line with its axis, which is what SeparateRow needs to work out the steps anew. The
// index must be valid and side must be 0 or 1, as neither is checked here.
TDbAxisLabelSet::LabelPlace TDbAxisLabelSet::PlaceLabel(const AxisNet& net, int index, int side,
                                                        bool aside) const {
  const Axis& axis = axes_[index];
  const Row& row = rows_[side];
  const double radius = GetCirRadius(kDrawn), outermost = OutermostLevel(net, side);
  const double end = EndLevel(net, index, side);
  LabelPlace place;
  place.end = EndOf(axis.curve, side);
  place.outwards = Outwards(axis.curve, side);
  // A shorter axis gets a longer leader. With the outermost end at 500, this one at 200 and a row
  // 1000 away, the leader is 1300 long and the circle stands level with the others.
  double leader = (row.fromFirst ? EndLevel(net, 0, side) : outermost) + row.length * printScale_ - end;
  // Arc axes that do not end side by side have no common row.
  const bool apart = (place.outwards - Outwards(axes_[0].curve, side)).length() > VekGeLib::_angSnap;
  // Here the row length counts from the axis's own end.
  if (net.kind != AxisNet::Radial && apart) leader = row.length * printScale_;
  place.centre = AcGePoint3d(place.end) + place.outwards * (leader + radius);
  // A leader is straight as far as the rows of dimensions reach.
  const double straight = outermost - end + (2 * g_dMultDimDist + 1) * printScale_;
  // The second row of dimensions lies at 2 * g_dMultDimDist paper units, so the bend comes one
  // unit behind it, or at the end of a leader that is shorter than that.
  place.bend = AcGePoint3d(place.end) + place.outwards * std::min(leader, straight);
  if (!aside || axis.aside[side] == 0) return place;
  // Steps are stored in radii, so they grow with the circles.
  const double step = axis.aside[side] * radius;
  if (net.kind == AxisNet::Radial) {
    // Near the centre the angle would grow without bound, so the distance is taken as one radius
    // at least.
    const double away = std::max(net.centre.Distance2d(place.centre), radius);
    AcGePoint3d centre = place.centre;
    // The circle moves round the centre and keeps its distance from it. A positive step means left
    // of the outward direction: counter-clockwise on side 1, but clockwise on side 0, where
    // outwards points at the centre.
    centre.rotateBy(step / away * (side ? 1 : -1), AcGeVector3d::kZAxis, net.centre);
    place.centre = centre;
  } else {
    place.centre = AcGePoint3d(place.centre) + place.outwards.perpVector() * step;
  }
  return place;
}

// An index out of range gives a default point, and a side other than 0 means the end.
TADSGePoint3d TDbAxisLabelSet::GetLabelCenter(int index, int side) const {
  return index >= 0 && index < GetAxisNum() ? PlaceLabel(Net(), index, side ? 1 : 0).centre : TADSGePoint3d();
}

// Gives the index of the axis, not the side on which its circle was hit, or -1 if no circle is
// near enough.
int TDbAxisLabelSet::NearestLabel(const TADSGePoint3d& point, bool hiddenToo) const {
  const AxisNet net = Net();
  int found = -1;
  // The reach is the first value to beat, so no separate test for it is needed in the loop.
  double least = kNear * GetCirRadius(kDrawn);
  for (int i = 0; i < GetAxisNum(); i++) {
    for (int side = 0; side < 2; side++) {
      if (!hiddenToo && !Shows(i, side)) continue;
      const double away = PlaceLabel(net, i, side).centre.Distance2d(point);
      if (away <= least) found = i, least = away;
    }
  }
  return found;
}

int TDbAxisLabelSet::HitTestOnLabel(const TADSGePoint3d& point) const {
  return NearestLabel(point, false);
}
int TDbAxisLabelSet::HitTestOnLabel0(const TADSGePoint3d& point) const {
  return NearestLabel(point, true);
}

// The circle is built anew for each drawing. The set stores no circles, only the numbers, places
// and looks that they are made from.
std::unique_ptr<TDbSymbDrawingIndex> TDbAxisLabelSet::Circle(int index, const TADSGePoint3d& centre) const {
  auto circle = std::make_unique<TDbSymbDrawingIndex>();
  circle->SetPScale(printScale_);
  circle->SetLayoutRotation(layoutRotation_);
  circle->SetCenter(centre);
  circle->SetRadius(radius_, kPaper);
  circle->SetIndexLabel(axes_[index].number);
  circle->SetSubNumber(IsSubAxisNumber(axes_[index].number));
  circle->SetTextHeight(radius_ * kNumberHeight);
  circle->SetTextStyleId(textStyle_);
  circle->SetTextLayerId(textLayer_);
  circle->SetTextColor(0);
  return circle;
}

Acad::ErrorStatus TDbAxisLabelSet::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  const AxisNet net = Net();
  const double radius = GetCirRadius(kDrawn);
  for (const auto& [index, side] : VisibleLabels()) {
    const LabelPlace place = PlaceLabel(net, index, side);
    if (drawLeader_) {
      const AcGeVector3d way = AcGePoint3d(place.bend) - AcGePoint3d(place.end);
      // The point on the circle's edge that faces the bend, where the leader arrives.
      const AcGePoint3d touch =
          AcGePoint3d(place.centre) - (AcGePoint3d(place.centre) - AcGePoint3d(place.bend)).normal() * radius;
      const bool straight = axes_[index].aside[side] == 0;
      const AcGePoint3d first = straight ? touch : AcGePoint3d(place.bend);
      // With a straight leader this one line reaches the circle, otherwise it ends at the bend. A
      // leader without length, or one that would point back into the axis, is left out.
      if (way.dotProduct(place.outwards) > VekGeLib::DistanceTolerance) target.Line(place.end, first);
      // There is no second part when the bend already lies on the circle or inside it.
      if (!straight && place.bend.Distance2d(place.centre) > radius + VekGeLib::DistanceTolerance)
        target.Line(first, touch);
    }
    target.Piece(Circle(index, place.centre));
  }
  return Acad::eOk;
}

// All labels at the start come first, then those at the end. Grip indices are positions in this
// list, so the methods for grips must go through it in the same order.
std::vector<std::pair<int, int>> TDbAxisLabelSet::VisibleLabels() const {
  std::vector<std::pair<int, int>> labels;
  for (int side = 0; side < 2; side++)
    for (int i = 0; i < GetAxisNum(); i++)
      if (Shows(i, side)) labels.emplace_back(i, side);
  return labels;
}

// The caller owns the result. The place is that of the circle at the start, or at the end if the
// start shows none; the text covers the square round the circle.
TSubText* TDbAxisLabelSet::GetSubText(int index) const {
  if (index < 0 || index >= GetAxisNum()) return nullptr;
  const TADSGePoint3d centre = GetLabelCenter(index, Shows(index, 0) ? 0 : 1),
                      half(GetCirRadius(kDrawn), GetCirRadius(kDrawn));
  return new TSubText(index, GetLabel(index), centre - half, centre + half);
}

// The caller owns the result. The point must lie within the circle itself, unlike in NearestLabel,
// which reaches half a radius further.
TSubText* TDbAxisLabelSet::GetSubTextAt(const TADSGePoint3d& point) const {
  const AxisNet net = Net();
  const double radius = GetCirRadius(kDrawn);
  for (const auto& [index, side] : VisibleLabels()) {
    const TADSGePoint3d centre = PlaceLabel(net, index, side).centre, half(radius, radius);
    if (centre.Distance2d(point) <= radius)
      return new TSubText(index, GetLabel(index), centre - half, centre + half);
  }
  return nullptr;
}

Acad::ErrorStatus TDbAxisLabelSet::subGetGripPoints(AcGePoint3dArray& points) const {
  const AxisNet net = Net();
  for (const auto& [index, side] : VisibleLabels()) points.push_back(PlaceLabel(net, index, side).centre);
  return Acad::eOk;
}

// The same centres are added a second time. With 10 labels, subMoveGripPointsAt takes the indices
// 10 to 19 for these and moves the row with them.
void TDbAxisLabelSet::AddHandGrips(std::vector<Grip>& grips) const {
  AcGePoint3dArray circles;
  subGetGripPoints(circles);
  for (const AcGePoint3d& circle : circles) grips.push_back({circle});
}

// If only one end of an axis went, its set would be one of rays.
AcArray<int> TDbAxisLabelSet::GripsFollowing(const AcDbEntity& dragged, const AcGePoint3d& grip) const {
  AcArray<int> following;
  if (!IsAxis(dragged, L"LINE") || IsArcAxisNet()) return following;
  const ZYGeCurveSegment line(TEntitySet(dragged.objectId()));
  // By its middle all of it goes, as by its start.
  const TADSGePoint3d held = grip, end = held == line.MidPoint() ? line.StartPoint() : held,
                      other = line.FarPoint(end);
  if (line.StartPoint() != end && line.EndPoint() != end) return following;
  // The other end is first projected onto the axis, so the test depends on the given point alone.
  // The dragged line need not run along the axis any more.
  const auto isAt = [](const ZYGeCurveSegment& axis, const TADSGePoint3d& point, TADSGePoint3d across) {
    axis.ProjectToMe(across, across);
    return IsSameAxis(axis, {point, across, 0, 1});
  };
  auto curves = Curves();
  // The last axis of the set before comes behind all own ones. MoveAside's caller counts on this
  // place.
  curves.push_back(before_.axis);
  // Axis grips are numbered behind both grips of each label: with 10 visible labels, axis 3 has
  // the index 23.
  for (size_t i = 0; i < curves.size(); i++) {
    if (!curves[i].IsValid()) continue;
    if (isAt(curves[i], end, other))
      following.append(static_cast<int>(2 * VisibleLabels().size() + i));
    else if (isAt(curves[i], other, end))
      return AcArray<int>();  // it went with that end, and here may stand its neighbour
  }
  return following;
}

// The axis is taken by value on purpose: the caller passes a curve out of axes_, which is moved in
// the loop below, and the comparison with the remaining axes needs the old place.
void TDbAxisLabelSet::MoveAside(const ZYGeCurveSegment axis, const AcGeVector3d& offset) {
  const AcGeVector3d across = Towards(axis.Direction()).perpVector();
  // Only the part of the offset across the axis counts; a shift along it changes nothing here.
  const double way = across.dotProduct(offset);
  if (std::abs(way) <= VekGeLib::DistanceTolerance) return;
  // Both the first axis and the order are read before anything moves, since the sorting measures
  // from the old state.
  const ZYGeCurveSegment first = axes_[0].curve;
  const int order = OrderOf(Net(), Curves(), OrderBefore());
  const auto move = [&](ZYGeCurveSegment& curve) {
    if (curve.IsValid() && IsSameAxis(curve, axis))
      curve.transformBy(AcGeMatrix3d::translation(across * way));
  };
  for (Axis& each : axes_) move(each.curve);
  move(before_.axis);
  // An axis dragged past its neighbour changes places with it and takes its number along. With
  // axes at 0, 3000 and 6000, the second one moved by 4000 stands at 7000 and becomes the third.
  std::stable_sort(axes_.begin(), axes_.end(), [&](const Axis& a, const Axis& b) {
    return order * first.GetDist2Me(a.curve.StartPoint()) < order * first.GetDist2Me(b.curve.StartPoint());
  });
}

// Only the last index decides what moves. Indices run over the circles, then the hand grips, then
// the axes. A plain circle grip moves nothing by itself, but the labels are still separated again.
Acad::ErrorStatus TDbAxisLabelSet::subMoveGripPointsAt(const AcArray<int>& indices,
                                                       const AcGeVector3d& offset) {
  if (indices.isEmpty()) return Acad::eOk;
  const auto labels = VisibleLabels();
  const size_t last = indices.last();
  if (last >= labels.size() && last < 2 * labels.size()) {
    const auto [index, side] = labels[last - labels.size()];
    const double outwards = Outwards(axes_[index].curve, side).dotProduct(offset);
    // The whole row on that side moves. The offset is divided by the print scale because the
    // length is kept in paper units, and the row cannot be pushed behind its zero line.
    rows_[side].length = std::max(rows_[side].length + outwards / printScale_, 0.0);
  } else if (last >= labels.size()) {
    const size_t axis = last - 2 * labels.size();
    MoveAside(axis < axes_.size() ? axes_[axis].curve : before_.axis, offset);
  }
  SeparateLabels();
  return Acad::eOk;
}

bool TDbAxisLabelSet::SeparateLabels() {
  assertWriteEnabled();
  const AxisNet net = Net();
  // Both rows are separated before the results are joined; calls placed directly in the || would
  // skip the second row whenever the first had moved.
  const bool movedAtStart = SeparateRow(net, 0), movedAtEnd = SeparateRow(net, 1);
  return movedAtStart || movedAtEnd;
}

bool TDbAxisLabelSet::SeparateRow(const AxisNet& net, int side) {
  const double radius = GetCirRadius(kDrawn);
  std::vector<int> shown;
  std::vector<TADSGePoint3d> centres;
  for (int i = 0; i < GetAxisNum(); i++) {
    // A shared axis takes part even without a circle here, as an obstacle that stays where the set
    // before has put its circle.
    if (!Shows(i, side) && !axes_[i].shared) continue;
    shown.push_back(i);
    centres.push_back(PlaceLabel(net, i, side, false).centre);
  }
  const int count = static_cast<int>(shown.size());
  // In radii. The modulo closes the ring, so the step after the last circle leads to the first
  // one.
  const auto step = [&](int k) { return centres[k].Distance2d(centres[(k + 1) % count]) / radius; };
  // The row of a ring begins behind its widest gap.
  int first = 0;
  // Each step is compared with the one that leads to the present beginning. Rays at 0, 10, 190 and
  // 200 degrees have their widest gap before 190, so the row runs 190, 200, 0, 10.
  if (net.kind == AxisNet::Radial)
    for (int k = 0; k + 1 < count; k++)
      if (step(k) > step((first + count - 1) % count) + kSame) first = k + 1;

  // The following axes lie to the left of the outward direction, or to the right.
  const int order = OrderOf(net, Curves(), OrderBefore());
  // Places in the row grow from axis to axis, while stored steps are positive to the left. This
  // sign turns one into the other, and back again.
  const int left = (net.kind == AxisNet::Radial) == (side == 1) ? order : -order;
  std::vector<PlaceInRow> row;
  double own = 0;
  for (int k = 0; k < count; k++) {
    const Axis& axis = axes_[shown[(first + k) % count]];
    // A shared circle starts from its stored step and keeps it; the others start on their axes.
    row.push_back({own, own + (axis.shared ? axis.aside[side] * left : 0), axis.shared});
    own += step((first + k) % count);
  }
  SpreadRow(row);

  // The steps start at zero, so an axis that takes no part in this row loses its old one.
  std::vector<double> asides(axes_.size());
  for (int k = 0; k < count; k++) asides[shown[(first + k) % count]] = (row[k].at - row[k].own) * left;
  bool hasMoved = false;
  for (size_t i = 0; i < axes_.size(); i++) {
    hasMoved |= std::abs(axes_[i].aside[side] - asides[i]) > kSame;
    axes_[i].aside[side] = asides[i];
  }
  return hasMoved;
}

// Tells whether the row at the start runs leftwards or downwards on the whole: a way of (-3000, 0)
// runs back, (0, 3000) does not. A single axis has no way and gives false.
bool TDbAxisLabelSet::RunsBack() const {
  const AcGeVector3d way = GetLabelCenter(GetAxisNum() - 1, 0) - GetLabelCenter(0, 0);
  return way.x + way.y < -VekGeLib::DistanceTolerance;
}

Acad::ErrorStatus TDbAxisLabelSet::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  // These are read before the curves change, for comparison with the result.
  const bool mirrored = m.IsMirroring(), arcs = IsArcAxis(), ranBack = RunsBack();
  if (const int order = OrderOf(Net(), Curves(), OrderBefore()); mirrored)
    KeepOrder(Net(), arcs ? order : -order);  // radii still grow
  for (Axis& axis : axes_) {
    axis.curve.transformBy(m);
    // A mirrored arc runs clockwise: it is turned, and its sides change places.
    if (mirrored && arcs) {
      axis.curve = Reversed(axis.curve);
      // The two bits change places: 1 becomes 2, 2 becomes 1, and 0 and 3 stay as they are.
      axis.visible = (axis.visible & 1) << 1 | axis.visible >> 1;
      std::swap(axis.aside[0], axis.aside[1]);
    }
    // What lay to the left of the outward direction lies to the right of it in a mirror image.
    if (mirrored)
      for (double& step : axis.aside) step = -step;
  }
  before_.axis.transformBy(m);
  if (mirrored && arcs) {
    std::swap(rows_[0], rows_[1]);
    visibleSides_ = (visibleSides_ & 1) << 1 | visibleSides_ >> 1;
  }
  for (Row& row : rows_) row.length *= PlanScale(m);
  // The flag is flipped, not set, so a second transformation that turns the row back restores it.
  if (RunsBack() != ranBack) m_wOrient ^= kTurnedRound;
  TurnLayout(m);
  return Acad::eOk;
}

// Takes back the factor that subTransformBy puts on the leader lengths for the same matrix: scaled
// by 2, a length of 10 becomes 20 there and 10 again here.
void TDbAxisLabelSet::ScaleLook(const AcGeMatrix3d& m) {
  TDbEntity::ScaleLook(m);
  for (Row& row : rows_) row.length /= PlanScale(m);
}

ZYGeCurveSegment TDbAxisLabelSet::GetOrthoCurve(int side) const {
  if (axes_.empty()) return ZYGeCurveSegment();
  const TADSGePoint3d first = EndOf(axes_[0].curve, side), last = EndOf(axes_.back().curve, side);
  // One axis gives no second point, so the curve runs off to the right, as seen outwards from its
  // end, for the length of the axis.
  if (axes_.size() == 1) {
    const AcGeVector3d right = Outwards(axes_[0].curve, 1).perpVector() * -axes_[0].curve.GetLength();
    return {first, AcGePoint3d(first) + right, 0, 1};
  }
  const std::vector<ZYGeCurveSegment> curves = Curves();
  const AxisNet net = NetOf(curves);
  if (net.kind != AxisNet::Radial) return {first, last, 0, 1};
  const double from = curves[0].Direction(), to = curves.back().Direction();
  const int order = OrderOf(net, curves, OrderBefore());
  // The angle is measured in the direction in which the axes follow each other. Clockwise from 30
  // to 330 degrees gives -300, which becomes 60.
  double sweep = std::fmod(order * (to - from), 2 * M_PI);
  if (sweep < 0) sweep += 2 * M_PI;
  // The arc keeps the radius of the first end, even if the last axis ends at another distance.
  const double radius = net.centre.Distance2d(first);
  return {first, net.centre + Towards(to) * radius, order * sweep, 1};
}

// Fills bays with one segment for each pair of neighbours and whole with a single one. A result of
// 0 means that there is nothing to draw, whatever the two dimensions contain by then. Both
// pointers must be valid.
int TDbAxisLabelSet::GetDimension(int side, TDbDimension2* bays, TDbDimension2* whole) const {
  const int count = GetAxisNum();
  if (count < 2) return 0;
  side = side ? 1 : 0;
  const std::vector<ZYGeCurveSegment> curves = Curves();
  const AxisNet net = NetOf(curves);
  const double spacing = g_dMultDimDist * printScale_, outermost = OutermostLevel(net, side);
  const bool radial = net.kind == AxisNet::Radial;
  // Inside the ring both rows must fit before the centre. With the innermost end 4000 away, a
  // spacing of 1500 leaves 1000, but one of 2000 leaves nothing.
  if (radial && !side && -outermost - 2 * spacing <= VekGeLib::DistanceTolerance) return 0;

  std::vector<TADSGePoint3d> ends;
  for (const auto& curve : curves) ends.push_back(EndOf(curve, side));
  // Angles run counter-clockwise, so the dimension may begin at the last axis.
  if (radial && OrderOf(net, curves, OrderBefore()) < 0) std::reverse(ends.begin(), ends.end());

  TDbDimension2* const dimensions[] = {bays, whole};
  for (int row = 0; row < 2; row++) {
    TDbDimension2& dimension = *dimensions[row];
    while (dimension.GetSegmentNum()) dimension.RemoveSegment(0);
    dimension.SetAngular(radial);
    // Levels at the inner side are negative: from -4000 with a spacing of 1500, the first line
    // lies at -2500, which is a radius of 2500.
    const double line = outermost + (row + 1) * spacing;
    if (radial) {
      const double start = std::abs(outermost), radius = std::abs(line);
      const AcGeVector3d ray = (AcGePoint3d(ends[0]) - AcGePoint3d(net.centre)).normal();
      dimension.SetLocation(AcGePoint3d(net.centre) + ray * start);
      dimension.SetRotation(std::atan2(ray.y, ray.x) + M_PI / 2);
      dimension.SetDist2DimLine(start - radius, kDrawn);
      dimension.SetDimRadius(radius);
      dimension.SetObjRadius(start);
      for (size_t i = 1; i < ends.size(); i++) {
        const AcGeVector3d from = AcGePoint3d(ends[i - 1]) - AcGePoint3d(net.centre);
        const AcGeVector3d to = AcGePoint3d(ends[i]) - AcGePoint3d(net.centre);
        // Segments of an angular dimension are given as arc lengths on the dimension line: 45
        // degrees at a radius of 10000 make about 7854.
        dimension.AppendSegment(from.angleTo(to, AcGeVector3d::kZAxis) * radius);
      }
      if (row) {
        // The total has to be read before the segments are removed, because the single new one is
        // made from it.
        const double total = dimension.GetTotalSegValue();
        while (dimension.GetSegmentNum()) dimension.RemoveSegment(0);
        dimension.AppendSegment(total);
      }
      continue;
    }
    const AcGeVector3d outwards = Outwards(curves[0], side);
    AcGeVector3d along = outwards.perpVector();
    // The dimension has to run from the first axis to the last, or the segments added below would
    // go backwards.
    if (along.dotProduct(AcGePoint3d(ends.back()) - AcGePoint3d(ends[0])) < 0) along = -along;
    const double outside = along.perpVector().dotProduct(outwards);  // 1: left of the row
    dimension.SetLocation(ends[0]);
    dimension.SetRotation(std::atan2(along.y, along.x));
    dimension.SetDist2DimLine(outside * line, kDrawn);
    // The second row starts at the last end, so it gets just one segment over all bays.
    for (size_t i = row ? ends.size() - 1 : 1; i < ends.size(); i++) dimension.AddSegment(ends[i]);
    // Extension lines begin at the axis ends, wherever these are.
    for (const TADSGePoint3d& end : ends) {
      TADSGePoint3d foot = end;
      const int point = dimension.HitTestOnPoint(foot);
      AcGePoint3dArray grips;
      // The grips are read again for each end, as the move before may have changed them.
      dimension.getGripPoints(grips);
      // The first point needs no shift, since the dimension was located at the first end.
      if (point < 1) continue;
      const AcGeVector3d offset = AcGePoint3d(end) - grips[point + 2];
      AcArray<int> grip;
      grip.append(point + 2);
      if (offset.length() > VekGeLib::DistanceTolerance) dimension.moveGripPointsAt(grip, offset);
    }
  }
  if (radial && !side && !HasRoomForTexts(*bays)) return 0;
  return 1;
}
