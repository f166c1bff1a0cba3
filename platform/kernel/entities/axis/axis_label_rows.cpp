// The circles of a label set, which stand in a row on either side, their leaders, and the dimensions of the
// grid.
#include <algorithm>
#include <cmath>

#include "platform/kernel/entities/axis/axis_label_set.h"
#include "platform/kernel/entities/axis/axis_number.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/symbol/drawing_index.h"
#include "platform/kernel/services/options.h"

namespace {

constexpr double kNumberHeight = 5.5 / 4;       // of the circle's radius
constexpr double kCrowded = 4.2, kApart = 2.1;  // radii between the centres of neighbours
constexpr double kNear = 1.5;                   // radii that a click may miss a circle's centre by

TADSGePoint3d EndOf(const ZYGeCurveSegment& axis, int side) {
  return side ? axis.EndPoint() : axis.StartPoint();
}

AcGeVector3d Outwards(const ZYGeCurveSegment& axis, int side) {
  const double angle = axis.IDirection(side) + M_PI;
  return {std::cos(angle), std::sin(angle), 0};
}

}  // namespace

void TDbAxisLabelSet::SetLeaderLen(int side, double length, int f) {
  Store(rows_[side == 1], Row{ToPaper(length, f), false});
}

void TDbAxisLabelSet::SetLeaderLenOneByOne(int side, double length, int f) {
  Store(rows_[side == 1], Row{ToPaper(length, f), true});
}

// How far out an axis ends: along the outward direction of axis 0, on radial axes away from the centre on
// side 1 and towards it on side 0.
double TDbAxisLabelSet::EndLevel(const AxisNet& net, int index, int side) const {
  const AcGePoint3d end = EndOf(axes_[index].curve, side);
  if (net.kind == AxisNet::Radial) return net.centre.Distance2d(end) * (side ? 1 : -1);
  return Outwards(axes_[0].curve, side).dotProduct(end - AcGePoint3d(EndOf(axes_[0].curve, side)));
}

double TDbAxisLabelSet::OutermostLevel(const AxisNet& net, int side) const {
  double level = EndLevel(net, 0, side);
  for (int i = 1; i < GetAxisNum(); i++) level = std::max(level, EndLevel(net, i, side));
  return level;
}

TDbAxisLabelSet::LabelPlace TDbAxisLabelSet::PlaceLabel(const AxisNet& net, int index, int side,
                                                        bool aside) const {
  const Axis& axis = axes_[index];
  const Row& row = rows_[side];
  const double radius = GetCirRadius(0), outermost = OutermostLevel(net, side);
  const double end = EndLevel(net, index, side);
  LabelPlace place;
  place.end = EndOf(axis.curve, side);
  place.outwards = Outwards(axis.curve, side);
  double leader = (row.fromFirst ? EndLevel(net, 0, side) : outermost) + row.length * printScale_ - end;
  // Arc axes that do not end side by side have no common row.
  const bool apart = (place.outwards - Outwards(axes_[0].curve, side)).length() > VekGeLib::_angSnap;
  if (net.kind != AxisNet::Radial && apart) leader = row.length * printScale_;
  place.centre = AcGePoint3d(place.end) + place.outwards * (leader + radius);
  // A leader is straight as far as the rows of dimensions reach.
  const double straight = outermost - end + (2 * g_dMultDimDist + 1) * printScale_;
  place.bend = AcGePoint3d(place.end) + place.outwards * std::min(leader, straight);
  if (!aside || axis.aside[side] == 0) return place;
  const double step = axis.aside[side] * radius;
  if (net.kind == AxisNet::Radial) {
    const double away = std::max(net.centre.Distance2d(place.centre), radius);
    AcGePoint3d centre = place.centre;
    centre.rotateBy(step / away * (side ? 1 : -1), AcGeVector3d::kZAxis, net.centre);
    place.centre = centre;
  } else {
    place.centre = AcGePoint3d(place.centre) + place.outwards.perpVector() * step;
  }
  return place;
}

TADSGePoint3d TDbAxisLabelSet::GetLabelCenter(int index, int side) const {
  return index >= 0 && index < GetAxisNum() ? PlaceLabel(Net(), index, side ? 1 : 0).centre : TADSGePoint3d();
}

int TDbAxisLabelSet::NearestLabel(const TADSGePoint3d& point, bool hiddenToo) const {
  const AxisNet net = Net();
  int found = -1;
  double least = kNear * GetCirRadius(0);
  for (int i = 0; i < GetAxisNum(); i++) {
    for (int side = 0; side < 2; side++) {
      if (!hiddenToo && !Shows(i, side)) continue;
      const double away = PlaceLabel(net, i, side).centre.Distance2d(point);
      if (away <= least) found = i, least = away;
    }
  }
  return found;
}

int TDbAxisLabelSet::HitTestOnLabel(const TADSGePoint3d& point, const void*) const {
  return NearestLabel(point, false);
}
int TDbAxisLabelSet::HitTestOnLabel0(const TADSGePoint3d& point) const {
  return NearestLabel(point, true);
}

std::unique_ptr<TDbSymbDrawingIndex> TDbAxisLabelSet::Circle(int index, const TADSGePoint3d& centre) const {
  auto circle = std::make_unique<TDbSymbDrawingIndex>();
  circle->SetPScale(printScale_);
  circle->SetLayoutRotation(layoutRotation_);
  circle->SetCenter(centre);
  circle->SetRadius(radius_, 1);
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
  const double radius = GetCirRadius(0);
  for (const auto& [index, side] : VisibleLabels()) {
    const LabelPlace place = PlaceLabel(net, index, side);
    if (drawLeader_) {
      const AcGeVector3d way = AcGePoint3d(place.bend) - AcGePoint3d(place.end);
      const AcGePoint3d touch =
          AcGePoint3d(place.centre) - (AcGePoint3d(place.centre) - AcGePoint3d(place.bend)).normal() * radius;
      const bool straight = axes_[index].aside[side] == 0;
      const AcGePoint3d first = straight ? touch : AcGePoint3d(place.bend);
      if (way.dotProduct(place.outwards) > VekGeLib::DistanceTolerance) target.Line(place.end, first);
      if (!straight && place.bend.Distance2d(place.centre) > radius + VekGeLib::DistanceTolerance)
        target.Line(first, touch);
    }
    target.Piece(Circle(index, place.centre));
  }
  return Acad::eOk;
}

std::vector<std::pair<int, int>> TDbAxisLabelSet::VisibleLabels() const {
  std::vector<std::pair<int, int>> labels;
  for (int side = 0; side < 2; side++)
    for (int i = 0; i < GetAxisNum(); i++)
      if (Shows(i, side)) labels.emplace_back(i, side);
  return labels;
}

TSubText* TDbAxisLabelSet::GetSubText(int index) const {
  if (index < 0 || index >= GetAxisNum()) return nullptr;
  const TADSGePoint3d centre = GetLabelCenter(index, Shows(index, 0) ? 0 : 1),
                      half(GetCirRadius(0), GetCirRadius(0));
  return new TSubText(index, GetLabel(index), centre - half, centre + half);
}

TSubText* TDbAxisLabelSet::GetSubTextAt(const TADSGePoint3d& point) const {
  const AxisNet net = Net();
  const double radius = GetCirRadius(0);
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

Acad::ErrorStatus TDbAxisLabelSet::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d&) {
  assertWriteEnabled();
  const auto labels = VisibleLabels();
  for (const int grip : indices)
    if (grip >= 0 && grip < static_cast<int>(labels.size()))
      StepAside(labels[grip].first, labels[grip].second);
  return Acad::eOk;
}

// Neighbours whose circles would stand too close make a run. Runs that touch after stepping aside are one:
// their circles make room for each other.
void TDbAxisLabelSet::StepAside(int index, int side) {
  axes_[index].moved[side] = true;
  const AxisNet net = Net();
  const double radius = GetCirRadius(0);
  std::vector<int> shown;
  std::vector<TADSGePoint3d> centres;
  for (int i = 0; i < GetAxisNum(); i++) {
    if (!Shows(i, side)) continue;
    shown.push_back(i);
    centres.push_back(PlaceLabel(net, i, side, false).centre);
  }
  const auto crowded = [&](int k) { return centres[k].Distance2d(centres[k + 1]) < kCrowded * radius; };
  const auto touch = [&](int k) {
    return PlaceLabel(net, shown[k], side).centre.Distance2d(PlaceLabel(net, shown[k + 1], side).centre) <
           2 * radius;
  };
  const int count = static_cast<int>(shown.size());
  int first = static_cast<int>(std::find(shown.begin(), shown.end(), index) - shown.begin()), last = first;
  for (bool grows = true; grows;) {
    while (first > 0 && crowded(first - 1)) first--;
    while (last + 1 < count && crowded(last)) last++;
    SpreadRun({shown.begin() + first, shown.begin() + last + 1}, side);
    const bool before = first > 0 && touch(first - 1), after = last + 1 < count && touch(last);
    first -= before;
    last += after;
    grows = before || after;
    for (int k = first; grows && k <= last; k++) axes_[shown[k]].moved[side] = true;
  }
}

// From the middle of the run outwards each circle that was asked to steps aside until it is clear of the one
// before; the middle one of an odd run stays on its axis.
void TDbAxisLabelSet::SpreadRun(const std::vector<int>& run, int side) {
  const AxisNet net = Net();
  const double radius = GetCirRadius(0);
  const int count = static_cast<int>(run.size());
  std::vector<TADSGePoint3d> centres;
  for (const int index : run) centres.push_back(PlaceLabel(net, index, side, false).centre);

  // Places along the row in radii, to the left of the outward direction; `sense` makes them grow with the
  // index.
  const AcGeVector3d left = PlaceLabel(net, run[0], side, false).outwards.perpVector();
  std::vector<double> own(count);
  for (int k = 1; k < count; k++) {
    const AcGePoint3d from = centres[k - 1], to = centres[k];
    const double step = (to - from).length() / radius;
    own[k] = own[k - 1] + (left.dotProduct(to - AcGePoint3d(centres[0])) >= 0 ? step : -step);
  }
  const double sense = own.back() >= 0 ? 1 : -1;
  std::vector<double> place(count);
  for (int k = 0; k < count; k++) place[k] = own[k] * sense;
  const std::vector<double> unmoved = place;
  const auto spread = [&](int k, double clear, int direction) {
    if (!axes_[run[k]].moved[side]) return;
    place[k] = direction > 0 ? std::max(unmoved[k], clear) : std::min(unmoved[k], clear);
  };
  const int half = count / 2;
  if (count % 2) {
    for (int k = half + 1; k < count; k++) spread(k, place[k - 1] + kApart, 1);
    for (int k = half - 1; k >= 0; k--) spread(k, place[k + 1] - kApart, -1);
  } else {
    const double middle = (unmoved[half - 1] + unmoved[half]) / 2;
    for (int k = half; k < count; k++) spread(k, k == half ? middle + kApart / 2 : place[k - 1] + kApart, 1);
    for (int k = half - 1; k >= 0; k--)
      spread(k, k == half - 1 ? middle - kApart / 2 : place[k + 1] - kApart, -1);
  }
  for (int k = 0; k < count; k++) axes_[run[k]].aside[side] = (place[k] - unmoved[k]) * sense;
}

void TDbAxisLabelSet::SeparateLabels() {
  assertWriteEnabled();
  AcGePoint3dArray centres;
  subGetGripPoints(centres);
  const auto labels = VisibleLabels();
  for (size_t i = 1; i < labels.size(); i++) {
    const auto [index, side] = labels[i];
    if (labels[i - 1].second != side || centres[i].distanceTo(centres[i - 1]) >= 2 * GetCirRadius(0))
      continue;
    for (Axis& axis : axes_) axis.moved[side] = true;  // neighbours make room for them
    StepAside(index, side);
  }
}

Acad::ErrorStatus TDbAxisLabelSet::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  const bool mirrored = IsMirroring(m), arcs = IsArcAxis();
  if (mirrored) KeepOrder(Net(), -OrderOf(Net(), Curves(), m_wOrient & kGrowsClockwise));
  for (Axis& axis : axes_) {
    axis.curve.transformBy(m);
    // A mirrored arc runs clockwise: it is turned, and its sides change places.
    if (mirrored && arcs) {
      axis.curve = Reversed(axis.curve);
      axis.visible = (axis.visible & 1) << 1 | axis.visible >> 1;
      std::swap(axis.aside[0], axis.aside[1]);
      std::swap(axis.moved[0], axis.moved[1]);
    }
    if (mirrored)
      for (double& step : axis.aside) step = -step;
  }
  if (mirrored && arcs) {
    std::swap(rows_[0], rows_[1]);
    visibleSides_ = (visibleSides_ & 1) << 1 | visibleSides_ >> 1;
  }
  for (Row& row : rows_) row.length *= PlanScale(m);
  TurnLayout(m);
  return Acad::eOk;
}

ZYGeCurveSegment TDbAxisLabelSet::GetOrthoCurve(int side, int) const {
  if (axes_.empty()) return ZYGeCurveSegment();
  const TADSGePoint3d first = EndOf(axes_[0].curve, side), last = EndOf(axes_.back().curve, side);
  if (axes_.size() == 1) {
    const AcGeVector3d right = Outwards(axes_[0].curve, 1).perpVector() * -axes_[0].curve.GetLength();
    return {first, AcGePoint3d(first) + right, 0, 1};
  }
  const std::vector<ZYGeCurveSegment> curves = Curves();
  const AxisNet net = NetOf(curves);
  if (net.kind != AxisNet::Radial) return {first, last, 0, 1};
  const double from = curves[0].Direction(), to = curves.back().Direction();
  const int order = OrderOf(net, curves, m_wOrient & kGrowsClockwise);
  double sweep = std::fmod(order * (to - from), 2 * M_PI);
  if (sweep < 0) sweep += 2 * M_PI;
  const double radius = net.centre.Distance2d(first);
  return {first, net.centre + TADSGePoint3d(std::cos(to), std::sin(to)) * radius, order * sweep, 1};
}

int TDbAxisLabelSet::GetDimension(int side, TDbDimension2* bays, TDbDimension2* whole) const {
  const int count = GetAxisNum();
  if (count < 2) return 0;
  side = side ? 1 : 0;
  const std::vector<ZYGeCurveSegment> curves = Curves();
  const AxisNet net = NetOf(curves);
  const double spacing = g_dMultDimDist * printScale_, outermost = OutermostLevel(net, side);
  const bool radial = net.kind == AxisNet::Radial;
  if (radial && !side && -outermost - 2 * spacing <= VekGeLib::DistanceTolerance) return 0;

  std::vector<TADSGePoint3d> ends;
  for (const auto& curve : curves) ends.push_back(EndOf(curve, side));
  // Angles run counter-clockwise, so the dimension may begin at the last axis.
  if (radial && OrderOf(net, curves, m_wOrient & kGrowsClockwise) < 0) std::reverse(ends.begin(), ends.end());

  TDbDimension2* const dimensions[] = {bays, whole};
  for (int row = 0; row < 2; row++) {
    TDbDimension2& dimension = *dimensions[row];
    while (dimension.GetSegmentNum()) dimension.RemoveSegment(0);
    dimension.SetAngular(radial);
    const double line = outermost + (row + 1) * spacing;
    if (radial) {
      const double start = std::abs(outermost), radius = std::abs(line);
      const AcGeVector3d ray = (AcGePoint3d(ends[0]) - AcGePoint3d(net.centre)).normal();
      dimension.SetLocation(AcGePoint3d(net.centre) + ray * start);
      dimension.SetRotation(std::atan2(ray.y, ray.x) + M_PI / 2);
      dimension.SetDist2DimLine(start - radius, 0);
      dimension.SetDimRadius(radius);
      dimension.SetObjRadius(start);
      for (size_t i = 1; i < ends.size(); i++) {
        const AcGeVector3d from = AcGePoint3d(ends[i - 1]) - AcGePoint3d(net.centre);
        const AcGeVector3d to = AcGePoint3d(ends[i]) - AcGePoint3d(net.centre);
        dimension.AppendSegment(from.angleTo(to, AcGeVector3d::kZAxis) * radius, 1);
      }
      if (row) {
        const double total = dimension.GetTotalSegValue();
        while (dimension.GetSegmentNum()) dimension.RemoveSegment(0);
        dimension.AppendSegment(total, 1);
      }
      continue;
    }
    const AcGeVector3d outwards = Outwards(curves[0], side);
    AcGeVector3d along = outwards.perpVector();
    if (along.dotProduct(AcGePoint3d(ends.back()) - AcGePoint3d(ends[0])) < 0) along = -along;
    const double outside = along.perpVector().dotProduct(outwards);  // 1: left of the row
    dimension.SetLocation(ends[0]);
    dimension.SetRotation(std::atan2(along.y, along.x));
    dimension.SetDist2DimLine(outside * line, 0);
    for (size_t i = row ? ends.size() - 1 : 1; i < ends.size(); i++) dimension.AddSegment(ends[i]);
    // Extension lines begin at the axis ends, wherever these are.
    for (const TADSGePoint3d& end : ends) {
      TADSGePoint3d foot = end;
      const int point = dimension.HitTestOnPoint(foot);
      AcGePoint3dArray grips;
      dimension.getGripPoints(grips);
      if (point < 1) continue;
      const AcGeVector3d offset = AcGePoint3d(end) - grips[point + 2];
      AcArray<int> grip;
      grip.append(point + 2);
      if (offset.length() > VekGeLib::DistanceTolerance) dimension.moveGripPointsAt(grip, offset);
    }
  }
  return 1;
}
