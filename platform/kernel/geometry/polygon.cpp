// Paths of lines and arcs.
#include "platform/kernel/geometry/polygon.h"

#include "platform/host/geometry/plan_geometry.h"
#include "platform/kernel/services/options.h"

void ZYGePoly2D::Reset() {
  TADSGePointList::Free();
  angles_.clear(), visible_.clear();
  closed_ = 0;
}

void ZYGePoly2D::SetElevation(double z) {
  for (auto& p : *this) p.z = z;
}

bool ZYGePoly2D::operator!() const {
  for (const auto& p : *this)
    if (p != *First()) return false;
  return true;
}

void ZYGePoly2D::AppendNode(const TADSGePoint3d& p, double angle, int visible) {
  InsertNode(Length(), p, angle, visible);
}

int ZYGePoly2D::AppendNode(TADSGePoint3d* p) {
  const int index = TADSGePointList::AppendNode(p);
  SetBulge(index, 0);
  return index;
}

void ZYGePoly2D::InsertNode(int index, const TADSGePoint3d& p, double angle, int visible) {
  index = std::clamp(index, 0, Length());
  angles_.resize(std::max<size_t>(angles_.size(), Length()));
  visible_.resize(std::max<size_t>(visible_.size(), Length()), 1);
  TADSGePointList::InsertAt(index, new TADSGePoint3d(p));
  angles_.insert(angles_.begin() + index, angle);
  visible_.insert(visible_.begin() + index, visible);
}

void ZYGePoly2D::RemoveNode(int index) {
  if (!At(index)) return;
  TADSGePointList::Remove(index);
  if (index < static_cast<int>(angles_.size())) angles_.erase(angles_.begin() + index);
  if (index < static_cast<int>(visible_.size())) visible_.erase(visible_.begin() + index);
}

void ZYGePoly2D::RemoveBugle(int index) {
  const int angles = static_cast<int>(angles_.size());
  if (angles > Length() && index >= 0 && index < angles) angles_.erase(angles_.begin() + index);
}

void ZYGePoly2D::SetBulge(int index, double angle) {
  if (!At(index)) return;
  if (index >= static_cast<int>(angles_.size())) angles_.resize(index + 1);
  angles_[index] = angle;
}

double ZYGePoly2D::GetBulge(int index) const {
  return index >= 0 && index < static_cast<int>(angles_.size()) ? angles_[index] : 0;
}

void ZYGePoly2D::AppendSegment(const ZYGeCurveSegment& segment, int last) {
  AppendNode(segment.StartPoint(), segment.GetBulge());
  if (last == 1) AppendNode(segment.EndPoint());
}

int ZYGePoly2D::TotalSegments() const {
  return Length() < 2 ? 0 : closed_ ? Length() : Length() - 1;
}

int ZYGePoly2D::Nth(int index, ZYGeCurveSegment& segment, int* visible) const {
  if (index < 0 || index >= TotalSegments()) return RTERROR;
  segment.SetLineFlag(1);
  segment.SetArc((*this)[index], (*this)[(index + 1) % Length()], GetBulge(index));
  if (visible) *visible = index < static_cast<int>(visible_.size()) ? visible_[index] : 1;
  return RTNORM;
}

void ZYGePoly2D::Reverse() {
  TADSGePointList::Reverse();
  // The segment that left a node now arrives there: angles move on by one.
  const auto turn = [this](auto& values, auto missing) {
    values.resize(Length(), missing);
    if (values.size() > 1) std::reverse(values.begin(), values.end() - 1);
  };
  turn(angles_, 0.0);
  turn(visible_, 1);
  for (double& angle : angles_) angle = -angle;
}

void ZYGePoly2D::Compress() {
  for (int i = Length() - 1; i > 0; i--)
    if ((*this)[i - 1] == (*this)[i]) RemoveNode(i - 1);
  if (closed_ && Length() > 1 && *First() == *Last()) RemoveNode(Length() - 1);
}

void ZYGePoly2D::TransformBy(const AcGeMatrix3d& m) {
  const bool mirrors = m.IsMirroring();
  for (auto& p : *this) p = m * AcGePoint3d(p);
  if (mirrors)
    for (double& angle : angles_) angle = -angle;
}

double ZYGePoly2D::PathArea() const {
  double area = 0;
  ZYGeCurveSegment segment;
  for (int i = 0; i < TotalSegments(); i++) {
    Nth(i, segment);
    // From the first node, so that large coordinates cost no digits.
    const TADSGePoint3d a = segment.StartPoint() - *First(), b = segment.EndPoint() - *First();
    const double angle = segment.GetBulge(), radius = segment.GetCircle().GetRadius();
    area -= (a.x * b.y - a.y * b.x + radius * radius * (angle - std::sin(angle))) / 2;
  }
  return area;
}

double ZYGePoly2D::GetLength() const {
  double length = 0;
  ZYGeCurveSegment segment;
  for (int i = 0; Nth(i, segment) == RTNORM; i++) length += segment.GetLength();
  return length;
}

double ZYGePoly2D::PathDistance2d(const TADSGePoint3d& p) const {
  double before = 0, nearest = 0, smallest = -1;
  ZYGeCurveSegment segment;
  for (int i = 0; Nth(i, segment) == RTNORM; i++) {
    const TADSGePoint3d on = segment.closestPointTo(p);
    const double distance = on.Distance2d(p);
    if (smallest < 0 || distance < smallest) {
      smallest = distance;
      const bool atEnd = on.Distance2d(segment.EndPoint()) < VekGeLib::NumberTolerance;
      nearest = before + (atEnd ? segment.GetLength() : segment.PathDistance(on, 1));
    }
    before += segment.GetLength();
  }
  return nearest;
}

TADSGePoint3d ZYGePoly2D::GetPoint(double distance) const {
  if (IsEmpty()) return {};
  TADSGePoint3d p = *First();
  if (distance <= 0) return p;
  ZYGeCurveSegment segment;
  for (int i = 0; Nth(i, segment) == RTNORM; i++) {
    const double length = segment.GetLength();
    if (distance <= length) {
      segment.Polar(distance, p, 1);
      return p;
    }
    distance -= length;
    p = segment.EndPoint();
  }
  return p;
}

int ZYGePoly2D::HitTestOnCurve(const TADSGePoint3d& p, double t) const {
  int hit = 0;
  double smallest = t;
  for (int i = 0; i < Length(); i++) {
    const double distance = (*this)[i].Distance2d(p);
    if (distance <= smallest) hit = i + 1, smallest = distance;
  }
  if (hit) return hit;
  for (int i = 0; i < TotalSegments(); i++) {
    double distance = 0;
    if (GetBulge(i) == 0) {
      distance = DistanceToSegment((*this)[i], (*this)[(i + 1) % Length()], p);
    } else {
      ZYGeCurveSegment arc;
      Nth(i, arc);
      distance = arc.closestPointTo(p).Distance2d(p);
    }
    if (distance <= smallest) hit = -(i + 1), smallest = distance;
  }
  return hit;
}

int ZYGePoly2D::Has(const TADSGePoint3d& p) const {
  if (HitTestOnCurve(p, VekGeLib::DistanceTolerance)) return 1;
  // Odd number of changes: one for each chord above the point, one for each arc whose bow holds it.
  bool isInside = false;
  for (int i = 0; i < Length(); i++) {
    const TADSGePoint3d &a = (*this)[i], &b = (*this)[(i + 1) % Length()];
    const double across = b.x - a.x;
    const bool isUnder = across != 0 && a.y + (b.y - a.y) * (p.x - a.x) / across > p.y;
    if ((a.x > p.x) != (b.x > p.x) && isUnder) isInside = !isInside;
    ZYGeCurveSegment arc;
    if (GetBulge(i) == 0 || Nth(i, arc) != RTNORM || arc.IsLine()) continue;
    // A point on the chord itself counts as above it, or right of it, here as there.
    const bool isLeft = across != 0 ? isUnder == (across < 0) : (p.x >= a.x) == (b.y < a.y);
    const ZYGeCircle circle = arc.GetCircle();
    if (isLeft != (arc.GetBulge() > 0) && circle.Center().Distance2d(p) < circle.GetRadius())
      isInside = !isInside;
  }
  return isInside;
}

int ZYGePoly2D::GetExtend(TADSGePoint3d& low, TADSGePoint3d& high) const {
  if (IsEmpty()) return RTERROR;
  low = high = *First();
  const auto include = [&](const TADSGePoint3d& p) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y), std::min(low.z, p.z)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y), std::max(high.z, p.z)};
  };
  for (const auto& p : *this) include(p);
  ZYGeCurveSegment segment;
  for (int i = 0; Nth(i, segment) == RTNORM; i++) {
    if (segment.IsLine()) continue;
    const auto circle = segment.GetCircle();
    const double r = circle.GetRadius();
    for (const auto& outermost :
         {TADSGePoint3d(r, 0), TADSGePoint3d(-r, 0), TADSGePoint3d(0, r), TADSGePoint3d(0, -r)}) {
      const TADSGePoint3d p = circle.Center() + outermost;
      if (segment.PathDistance(p, 1) >= 0) include(p);
    }
  }
  return RTNORM;
}

ZYGePoly2D ZYGePoly2D::MapToPolygon(int chords) const {
  ZYGePoly2D result(closed_);
  ZYGeCurveSegment segment;
  for (int i = 0; Nth(i, segment) == RTNORM; i++) {
    result.AppendNode(segment.StartPoint());
    if (segment.IsLine()) continue;
    for (int k = 1; k < chords; k++) {
      TADSGePoint3d p = segment.StartPoint();
      segment.Polar(segment.GetLength() * k / chords, p, 1);
      result.AppendNode(p);
    }
  }
  if (!closed_ && !IsEmpty()) result.AppendNode(*Last());
  return result;
}

ZYGeRectAngle::ZYGeRectAngle(const TADSGePoint3d& p1, const TADSGePoint3d& p2)
    : low_(std::min(p1.x, p2.x), std::min(p1.y, p2.y), p1.z),
      high_(std::max(p1.x, p2.x), std::max(p1.y, p2.y), p1.z) {}

ZYGePoly2D ZYGeRectAngle::AsPoly2D() const {
  ZYGePoly2D path(1);
  path.AppendNode(low_);
  path.AppendNode(TADSGePoint3d(high_.x, low_.y, low_.z));
  path.AppendNode(high_);
  path.AppendNode(TADSGePoint3d(low_.x, high_.y, low_.z));
  return path;
}

bool ZYGeRectAngle::Has(const TADSGePoint3d& p) const {
  const double edge = VekGeLib::DistanceTolerance;
  return p.x >= low_.x - edge && p.x <= high_.x + edge && p.y >= low_.y - edge && p.y <= high_.y + edge;
}
