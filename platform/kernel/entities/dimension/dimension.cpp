// Where the parts of a chain dimension lie, and how its intervals change. Texts: dimension_texts.cpp; drawing
// and grips: dimension_drawing.cpp.
#include "platform/kernel/entities/dimension/dimension.h"

#include <algorithm>
#include <cmath>

#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"

// Keeps a row of measured intervals along a straight line or an arc and turns places in that row
// into points of the drawing and back. The row counts from 0 at its start, in lengths if straight
// and in radians if angular, and has one extension line more than intervals. Location and rotation
// fix the start, so a change that moves the start of the row must be followed by MoveStart. A
// reversal still pending is settled by MakeDirectionFinal before points are added or removed. The
// distance to the dimension line is kept as on paper, the interval lengths as in the drawing.
VEK_CLASS_BODY(TDbDimension2, TDbCurveEntity, L"VEK_DIMENSION2")
VEK_EDIT_METHOD_BODY(TDbDimension2)

using VekGeLib::DistanceTolerance;

namespace {

// Brings an angle into the range from 0 up to a full turn. A hair below the full turn counts as 0,
// so that rounding does not turn 0 into 360 degrees.
double InOneTurn(double angle) {
  const double turned = angle - 2 * M_PI * std::floor(angle / (2 * M_PI));
  return 2 * M_PI - turned < 1e-10 ? 0 : turned;
}

}  // namespace

TDbDimension2::TDbDimension2() = default;

const wchar_t* TDbDimension2::GetDefaultLayer() const {
  return LAY_DIM;
}

// Reading and writing run through the same calls, so a field put in between shifts those after it
// for a filer that goes by order.
void TDbDimension2::FileFields(AcDbDwgFiler& filer) {
  TDbCurveEntity::FileFields(filer);
  FilePoint(filer, "location", location_);
  filer.Field("fixed", 70, fixed_);
  FilePoint(filer, "fixPoint", fixPoint_);
  filer.Angle("rotation", 50, rotation_);
  filer.Field("distance", 40, distance_);
  style_.FileFields(filer);
  filer.Field("angular", 70, angular_);
  filer.Field("arcLength", 70, arcLength_);
  filer.Field("chord", 70, chord_);
  filer.Field("dimRadius", 40, dimRadius_);
  filer.Field("objectRadius", 40, objectRadius_);
  filer.Field("reversed", 70, reversed_);
  filer.Field("reversePending", 70, reversePending_);
  filer.Field("centreKnown", 70, centreKnown_);
  FilePoint(filer, "centre", centre_);
  filer.ListField("intervals", 90, chain_.intervals, [&](DimensionInterval& interval) {
    filer.Field("length", 40, interval.length);
    filer.Field("ownText", 70, interval.ownText);
    filer.Field("text", 1, interval.text);
    filer.Field("textPlace", 70, interval.place);
    filer.Field("textAlong", 40, interval.along);
    filer.Field("textAcross", 40, interval.across);
  });
  filer.ListField("starts", 90, chain_.starts, [&](ExtensionStart& start) {
    filer.Field("ownStart", 70, start.own);
    filer.Field("startOffset", 40, start.offset);
  });
  if (filer.IsReading()) {
    // Each point of the row needs its extension start, whatever number was read: three intervals
    // need four.
    chain_.starts.resize(chain_.intervals.size() + 1);
    readGrips_.clear();
  }
}

double TDbDimension2::Tolerance() const {
  return ToChain(DistanceTolerance);
}
// The shortest interval that still counts, in units of the chain. Where lengths are shown it
// follows from the look of the dimension, for an arc divided by the measured radius; it is never
// below the tolerance.
double TDbDimension2::LeastInterval() const {
  if (!ShowsLengths() || style_.id.isNull()) return Tolerance();
  const double least = LeastShown(GetLook());
  return std::max(Tolerance(), angular_ ? least / MeasuredRadius() : least);
}
// At a radius of 1000 a length of 500 is 0.5 in an angular chain. Straight chains, and arcs
// without a radius yet, pass the number through.
double TDbDimension2::ToChain(double length) const {
  return angular_ && dimRadius_ > 0 ? length / dimRadius_ : length;
}
double TDbDimension2::ToLength(double chain) const {
  return angular_ && dimRadius_ > 0 ? chain * dimRadius_ : chain;
}

TADSGePoint3d TDbDimension2::Centre() const {
  if (centreKnown_) return centre_;
  // The rotation is the tangent at the start, so the centre lies a quarter turn to its left. It is
  // held only once there is an interval; until then it follows location and rotation.
  centre_ = location_ + Towards(rotation_ + M_PI / 2) * StartRadius();
  centreKnown_ = chain_.Count() > 0;
  return centre_;
}

void TDbDimension2::ReleaseCentre() {
  if (!centreKnown_) return;
  // The start is worked out from the held centre, so this must come before the centre is given up.
  location_ = FixStart();
  centreKnown_ = false;
}

// Where the row begins, on the measured side. A fix point moves it across the running direction to
// its own level. A pending reversal sets it back by the first interval: with 500 and a location at
// x = 1000 it begins at 500.
TADSGePoint3d TDbDimension2::FixStart() const {
  if (angular_) return Centre() + Towards(rotation_ - M_PI / 2) * StartRadius();
  const AcGeVector3d along = Towards(rotation_), left = along.perpVector();
  AcGePoint3d start = location_;
  if (fixed_) start += left * left.dotProduct(AcGePoint3d(fixPoint_) - start);
  if (reversePending_) start -= along * chain_.Point(1);
  return {start.x, start.y, location_.z};
}

TADSGePoint3d TDbDimension2::PointOnLine(double at) const {
  if (angular_) return Centre() + Towards(rotation_ - M_PI / 2 + at) * dimRadius_;
  const AcGeVector3d along = Towards(rotation_);
  return AcGePoint3d(FixStart()) + along * at + along.perpVector() * Distance();
}

TADSGePoint3d TDbDimension2::ExtensionPoint(int index) const {
  const double at = chain_.Point(index);
  if (angular_) return Centre() + Towards(rotation_ - M_PI / 2 + at) * StartRadius();
  const AcGeVector3d along = Towards(rotation_);
  return AcGePoint3d(FixStart()) + along * at + along.perpVector() * chain_.starts[index].offset;
}

// The place of a point along the row. On a straight line it is negative before the start. On an
// arc it lies between 0 and a full turn, so a point just before the start seems far beyond the
// end; AddPoint sorts that out.
double TDbDimension2::PlaceOf(const TADSGePoint3d& point) const {
  if (!angular_) return Towards(rotation_).dotProduct(AcGePoint3d(point) - AcGePoint3d(FixStart()));
  const TADSGePoint3d centre = Centre();
  const double at = InOneTurn(std::atan2(point.y - centre.y, point.x - centre.x) - rotation_ + M_PI / 2);
  return 2 * M_PI - at <= Tolerance() ? 0 : at;
}

double TDbDimension2::RunningAngle(double at) const {
  return angular_ ? rotation_ + at : rotation_;
}

void TDbDimension2::SetLocation(const TADSGePoint3d& point) {
  assertWriteEnabled();
  location_ = point;
  fixed_ = false;
  chain_.DropOwnStarts();
  // With a held centre the arc turns about it, so that it starts in the direction of the new
  // point.
  if (angular_ && centreKnown_) rotation_ = std::atan2(point.y - centre_.y, point.x - centre_.x) + M_PI / 2;
}

TADSGePoint3d TDbDimension2::GetLocation() const {
  return ExtensionPoint(0);
}

void TDbDimension2::SetRotation(double angle) {
  assertWriteEnabled();
  rotation_ = angle;
}

double TDbDimension2::GetRotation() const {
  return InOneTurn(rotation_);
}

void TDbDimension2::SetDist2DimLine(double distance, LengthUnit unit) {
  assertWriteEnabled();
  // With a unit other than 0 the value is already one on paper; a drawn length is divided by the
  // print scale, so 800 at 100 is kept as 8.
  distance_ = unit ? distance : distance / printScale_;
}

double TDbDimension2::GetDist2DimLine(LengthUnit unit) const {
  return unit ? distance_ : Distance();
}

void TDbDimension2::SetFixLinePos(const TADSGePoint3d& point) {
  assertWriteEnabled();
  if (angular_) return SetDist2DimLine(Centre().Distance2d(point) - dimRadius_, kDrawn);
  const AcGeVector3d left = Towards(rotation_).perpVector();
  // The dimension line stays where it is while the extension lines begin at a new level: with the
  // line at 1000 and the start raised from 0 to 200, the distance becomes 800. This must run
  // before the fix point is set, because FixStart depends on it.
  SetDist2DimLine(Distance() + left.dotProduct(AcGePoint3d(FixStart()) - AcGePoint3d(point)), kDrawn);
  fixPoint_ = point;
  fixed_ = true;
  chain_.DropOwnStarts();
}

void TDbDimension2::SetDimLinePos(const TADSGePoint3d& point) {
  assertWriteEnabled();
  if (angular_) {
    // Taken before the radius changes, so that the distance is counted from where the extension
    // lines began until now.
    const double start = StartRadius();
    dimRadius_ = Centre().Distance2d(point);
    return SetDist2DimLine(start - dimRadius_, kDrawn);
  }
  const AcGeVector3d left = Towards(rotation_).perpVector();
  SetDist2DimLine(left.dotProduct(AcGePoint3d(point) - AcGePoint3d(FixStart())), kDrawn);
}

int TDbDimension2::IsValidSegment(double length) const {
  return length > DistanceTolerance;
}

void TDbDimension2::AppendSegment(double length) {
  assertWriteEnabled();
  MakeDirectionFinal();
  chain_.Append(ToChain(length));
}

// An index equal to the count appends an interval, one beyond it does nothing. A negative first
// length of a straight chain is kept as its amount with a reversal pending: -500 is stored as 500
// and the row begins 500 before the location.
void TDbDimension2::SetSegment(int index, double length) {
  if (index < 0 || index > chain_.Count()) return;
  assertWriteEnabled();
  if (index == chain_.Count()) chain_.Append(0);
  if (index == 0) reversed_ = reversePending_ = length < 0 && !angular_;
  chain_.intervals[index].length = ToChain(std::abs(length));
}

double TDbDimension2::GetSegment(int index) const {
  return index >= 0 && index < chain_.Count() ? ToLength(chain_.intervals[index].length) : 0;
}

double TDbDimension2::GetTotalSegValue() const {
  return ToLength(chain_.Total());
}

void TDbDimension2::MakeDirectionFinal() {
  if (!reversePending_) return;
  // Writes into the location what FixStart worked out each time. Later changes to the first
  // interval then no longer move the start.
  location_ = location_ - Towards(rotation_) * chain_.Point(1);
  reversePending_ = false;
}

void TDbDimension2::MoveStart(double along) {
  if (angular_)
    rotation_ += along;
  else
    location_ += Towards(rotation_) * along;
}

// Adds a point to the row and returns 0 if none was added. end is 1 for the start, 0 for the end,
// and negative for the nearer of the two.
int TDbDimension2::AddPoint(const TADSGePoint3d& point, int end) {
  assertWriteEnabled();
  MakeDirectionFinal();
  double at = PlaceOf(point);
  if (angular_) {
    const TADSGePoint3d centre = Centre();
    // A point at the centre has no direction and so no place on the arc.
    if (centre.Distance2d(point) <= DistanceTolerance) return 0;
    const double beyondEnd = at - chain_.Total(), beforeStart = 2 * M_PI - at;
    // On an arc of 90 degrees a point at 350 is 260 beyond the end but 10 before the start, so it
    // goes in at -10.
    if (beyondEnd > Tolerance() && (end == 1 || (end < 0 && beforeStart < beyondEnd))) at -= 2 * M_PI;
    // Held before the start moves: on an arc MoveStart changes only the rotation, and a centre
    // worked out from it would wander.
    centre_ = centre;
    centreKnown_ = true;
  }
  double moved = 0;
  if (!chain_.AddPoint(at, LeastInterval(), moved)) return 0;
  MoveStart(moved);
  return 1;
}

int TDbDimension2::AddSegment(const TADSGePoint3d& point) {
  return AddPoint(point, -1);
}
int TDbDimension2::AddSegment(const TADSGePoint3d& point, bool atStart) {
  return AddPoint(point, atStart);
}

int TDbDimension2::FindAndRemoveSegment(const TADSGePoint3d& point) {
  assertWriteEnabled();
  MakeDirectionFinal();
  double moved = 0;
  // On a full circle the first and the last point are the same, so the chain must know this when
  // it removes one.
  const bool isRing = angular_ && chain_.Total() >= 2 * M_PI - Tolerance();
  if (!chain_.RemovePoint(PlaceOf(point), LeastInterval(), moved, isRing)) return 0;
  MoveStart(moved);
  if (chain_.Count() == 0) ReleaseCentre();
  return 1;
}

void TDbDimension2::RemoveSegment(int index) {
  if (index < 0 || index >= chain_.Count()) return;
  assertWriteEnabled();
  // Once the only interval goes, a pending reversal has no length left to act by and is dropped
  // instead of being carried into the location.
  if (chain_.Count() > 1)
    MakeDirectionFinal();
  else
    reversePending_ = false;
  if (chain_.Count() == 1) ReleaseCentre();
  chain_.RemoveInterval(index);
}

void TDbDimension2::RemoveZeroSegment() {
  // From the back, so that a removal does not shift the indices still to come.
  for (int i = chain_.Count() - 1; i >= 0; i--)
    if (chain_.intervals[i].length <= Tolerance()) RemoveSegment(i);
}

void TDbDimension2::JoinShortIntervals() {
  assertWriteEnabled();
  double moved = 0;
  // A short interval joins the one before it, the first joins the one after: 1000, 5, 1000 becomes
  // 1005, 1000. Only inner points are removed, so both ends of the row stay and moved needs no
  // use. The last remaining interval is kept however short it is.
  for (int i = chain_.Count() - 1; i >= 0 && chain_.Count() > 1; i--)
    if (chain_.intervals[i].length < LeastInterval())
      chain_.RemovePoint(chain_.Point(std::max(i, 1)), 0, moved);
}

int TDbDimension2::FindPoint(const TADSGePoint3d& point) const {
  return chain_.FindPoint(PlaceOf(point), LeastInterval()) >= 0;
}

// Moves the point onto the dimension line even without a hit, and returns the index of the chain
// point there, or a negative number.
int TDbDimension2::HitTestOnPoint(TADSGePoint3d& point) const {
  const double at = PlaceOf(point);
  point = PointOnLine(at);
  return chain_.FindPoint(at, LeastInterval());
}

int TDbDimension2::HitTestOnDimSeg(const TADSGePoint3d& point) const {
  return chain_.FindInterval(PlaceOf(point), LeastInterval());
}

ZYGeCurveSegment TDbDimension2::LineBetween(double from, double to) const {
  // An arc too short to have a sweep becomes a segment of no length at its start.
  if (!angular_ || to - from <= Tolerance())
    return {PointOnLine(from), PointOnLine(angular_ ? from : to), 0, 1};
  const double start = rotation_ - M_PI / 2;
  return ZYGeArc(Centre(), dimRadius_, start + from, start + to);
}

ZYGeCurveSegment TDbDimension2::GetDimCurve() const {
  return LineBetween(0, chain_.Total());
}

ZYGeCurveSegment TDbDimension2::IntervalCurve(int index) const {
  return LineBetween(chain_.Point(index), chain_.Point(index + 1));
}

// Compares what is drawn, not how it is stored: two dimensions with other locations or fix points
// still match if their lines do.
bool TDbDimension2::HasLinesOf(const TDbDimension2& other) const {
  const auto same = [](const TADSGePoint3d& a, const TADSGePoint3d& b) {
    return a.Distance2d(b) <= DistanceTolerance;
  };
  if (chain_.Count() != other.chain_.Count()) return false;
  for (int i = 0; i <= chain_.Count(); i++)
    if (!same(ExtensionPoint(i), other.ExtensionPoint(i)) ||
        !same(PointOnLine(chain_.Point(i)), other.PointOnLine(other.chain_.Point(i))))
      return false;
  return true;
}

ZYGePoly2D TDbDimension2::GetPolySegOnDimLine() const {
  ZYGePoly2D path(0);
  double at = 0;
  for (int i = 0; i <= chain_.Count(); i++) {
    const double length = i < chain_.Count() ? chain_.intervals[i].length : 0;
    // Each node carries the sweep of the interval after it; the last has none and takes 0.
    path.AppendNode(PointOnLine(at), angular_ ? length : 0);
    at += length;
  }
  return path;
}

int TDbDimension2::MergeDim(const TDbDimension2* other) {
  if (!other || other == this) return 0;
  if (other->angular_ != angular_ || other->arcLength_ != arcLength_) return 0;
  if (!angular_) {
    // The sine is also near 0 for opposite directions, so a parallel chain that runs the other way
    // can be merged.
    if (std::abs(std::sin(other->rotation_ - rotation_)) > VekGeLib::_angSnap) return 0;
    for (int i = 0; i <= other->chain_.Count(); i++) AddSegment(other->PointOnLine(other->chain_.Point(i)));
    return 1;
  }
  const double apart = Centre().Distance2d(other->Centre());
  if (apart > FromMillimetres(kSameCentre)) return 0;
  assertWriteEnabled();
  // Centres a little apart make the same point appear at slightly different angles, so the
  // tolerance grows with their distance.
  const double tolerance = LeastInterval() + 2 * apart / dimRadius_;
  // The other arc goes where it overlaps this one, else across the smaller gap.
  const double total = chain_.Total(), otherTotal = other->chain_.Total();
  double first = PlaceOf(other->PointOnLine(0));
  const double gapAfter = first - total, gapBefore = 2 * M_PI - first - otherTotal;
  // For an arc of 90 degrees and another of 30 that begins at 300, the gap after is 210 and the
  // gap before 30, so the other one is entered from -60.
  if (gapAfter > tolerance && gapBefore < gapAfter) first -= 2 * M_PI;
  for (int i = 0; i <= other->chain_.Count(); i++) {
    double at = first + other->chain_.Point(i), moved = 0;
    // An interval that ends at the full turn closes the ring.
    if (at > 2 * M_PI + (i > 0 ? tolerance : -tolerance)) at -= 2 * M_PI;
    if (!chain_.AddPoint(std::min(at, 2 * M_PI), tolerance, moved)) continue;
    // A point before the start shifts the zero of the row. In that example the start moves by -60,
    // and first becomes 0, so the next point goes in at 30.
    MoveStart(moved);
    first -= moved;
  }
  return 1;
}

// Turns the stored lengths into angles or back with the present radius, or with 1 if there is
// none. At a radius of 1000, 500 becomes 0.5.
void TDbDimension2::SetAngular(int on) {
  assertWriteEnabled();
  if (angular_ == (on != 0)) return;
  MakeDirectionFinal();
  // FixStart still needs the fix point and the held centre, so the location is taken before those
  // are dropped.
  location_ = FixStart();
  fixed_ = centreKnown_ = false;
  const double radius = dimRadius_ > 0 ? dimRadius_ : 1;
  for (auto& interval : chain_.intervals) interval.length *= on ? 1 / radius : radius;
  angular_ = on != 0;
  if (!angular_) arcLength_ = chord_ = false;
}

void TDbDimension2::SetDimArcLen(int on) {
  assertWriteEnabled();
  if (on) SetAngular(1);
  arcLength_ = on != 0;
}

void TDbDimension2::SetDimChord(int on) {
  assertWriteEnabled();
  chord_ = on != 0;
}

// Leaves the chain alone: its angles stay, and the lengths along the arc change with the radius.
void TDbDimension2::SetDimRadius(double radius) {
  assertWriteEnabled();
  dimRadius_ = radius;
}

void TDbDimension2::SetObjRadius(double radius) {
  assertWriteEnabled();
  objectRadius_ = radius;
}

void TDbDimension2::SetStyle(const DimensionStyle& style) {
  assertWriteEnabled();
  style_ = style;
}

// Longer than the placeholder of twice the tolerance with which a drag begins.
int TDbDimension2::IsValid() const {
  return GetTotalSegValue() > 2.5 * DistanceTolerance;
}

void TDbDimension2::CopyPropertiesFrom(const TEntityBase* source, int mask) {
  // Read before the base class copies, which may replace the print scale.
  const double scale = printScale_;
  TDbCurveEntity::CopyPropertiesFrom(source, mask);
  // Moved texts keep their distance from the dimension line on paper, as the line does from the building.
  for (auto& interval : chain_.intervals) interval.across *= printScale_ / scale;
  if (const auto* other = dynamic_cast<const TDbDimension2*>(source)) style_ = other->style_;
}

Acad::ErrorStatus TDbDimension2::getStartPoint(AcGePoint3d& point) const {
  point = PointOnLine(0);
  return Acad::eOk;
}

Acad::ErrorStatus TDbDimension2::getEndPoint(AcGePoint3d& point) const {
  point = PointOnLine(chain_.Total());
  return Acad::eOk;
}

Acad::ErrorStatus TDbDimension2::getClosestPointTo(const AcGePoint3d& given, AcGePoint3d& on,
                                                   bool extend) const {
  const ZYGeCurveSegment curve = GetDimCurve();
  TADSGePoint3d foot = curve.StartPoint();
  if (extend)
    curve.ProjectToMe(given, foot);
  else
    foot = curve.closestPointTo(given);
  on = foot;
  return Acad::eOk;
}

Acad::ErrorStatus TDbDimension2::getSplitCurves(const AcGePoint3dArray& points,
                                                AcArray<void*>& pieces) const {
  // Splits at a single point into two clones, which go to the caller through pieces; this
  // dimension stays as it is.
  if (points.size() != 1) return Acad::eNotImplementedYet;
  double at = PlaceOf(points[0]);
  // A cut close to an existing point is made exactly there, so no sliver of an interval is left
  // beside it.
  if (const int point = chain_.FindPoint(at, LeastInterval()); point >= 0) at = chain_.Point(point);
  if (at <= Tolerance() || at >= chain_.Total() - Tolerance()) return Acad::eInvalidInput;
  for (const bool second : {false, true}) {
    auto* piece = static_cast<TDbDimension2*>(clone());
    piece->MakeDirectionFinal();
    double moved = 0;
    piece->chain_.AddPoint(at, Tolerance(), moved);
    const int cut = piece->chain_.FindPoint(at, Tolerance());
    if (second) {
      // The second piece loses its first point as often as there are intervals before the cut, and
      // its start moves along each time; the first piece drops the intervals from the cut on.
      for (int i = 0; i < cut; i++) piece->chain_.RemovePoint(0, Tolerance(), moved), piece->MoveStart(moved);
    } else {
      while (piece->chain_.Count() > cut) piece->chain_.RemoveInterval(cut);
    }
    // The list holds untyped pointers, so the cast to the entity base must come first for the
    // address to be right when it is cast back.
    pieces.append(static_cast<AcDbEntity*>(piece));
  }
  return Acad::eOk;
}

Acad::ErrorStatus TDbDimension2::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  const bool mirrored = m.IsMirroring();
  const double scale = PlanScale(m);
  // Taken while the members still have their old values, as is the centre below; scaling the radii
  // first would spoil both.
  const AcGePoint3d lineEnd = PointOnLine(chain_.Total());
  AcGeVector3d direction = m * Towards(rotation_);
  if (angular_) {
    // An arc stays counter-clockwise: mirrored, it begins where it ended.
    const AcGePoint3d centre = m * AcGePoint3d(Centre());
    const AcGePoint3d start = m * (mirrored ? lineEnd : AcGePoint3d(PointOnLine(0)));
    // Without a radius both ends of the arc coincide with the centre and give no direction, so the
    // turned rotation is used.
    if (dimRadius_ > 0) direction = (start - centre).perpVector();
    centre_ = centre;
    if (mirrored) {
      std::reverse(chain_.intervals.begin(), chain_.intervals.end());
      for (auto& interval : chain_.intervals) interval.along = -interval.along;
    }
  } else {
    // Mirroring swaps left and right of the running direction, so distances across it change their
    // sign. Lengths scale here, whereas the angles of an arc do not.
    const double side = mirrored ? -1 : 1;
    distance_ *= side;
    for (auto& interval : chain_.intervals) interval.length *= scale, interval.across *= side;
    for (auto& start : chain_.starts) start.offset *= side * scale;
  }
  for (auto& interval : chain_.intervals) {
    interval.along *= scale;
    // Texts placed by hand keep their spot in the drawing and scale with it; the offset of the
    // others is left to ScaleLook.
    if (interval.place == ChainTextPlace::Hand) interval.across *= scale;
  }
  distance_ *= scale;
  dimRadius_ *= scale;
  objectRadius_ *= scale;
  location_ = m * AcGePoint3d(location_);
  fixPoint_ = m * AcGePoint3d(fixPoint_);
  rotation_ = std::atan2(direction.y, direction.x);
  TurnLayout(m);
  return Acad::eOk;
}

void TDbDimension2::ScaleLook(const AcGeMatrix3d& m) {
  const double scale = PlanScale(m);
  TDbCurveEntity::ScaleLook(m);
  // Takes back the factor that subTransformBy put on the distance: scaled by 2, 8 on paper became
  // 16 there and is 8 again here.
  distance_ /= scale;
  for (auto& interval : chain_.intervals)
    if (interval.place != ChainTextPlace::Hand) interval.across *= scale;
  style_.TakeOut(scale);
}
