// LINE, XLINE, RAY, POINT and SOLID.
#include "platform/host/entities/lines.h"

#include "platform/host/drawing/filer.h"

// Holds the simple entities that are given by a few points, and files, draws, moves and edits
// them. Lines without an end share one base class, in which HasStart tells a ray from a line that
// is endless both ways. Grips work by number: the order in which subGetGripPoints lists the points
// is the one that subMoveGripPointsAt expects, so the two must change together. The public setters
// call assertWriteEnabled before they store anything, while the sub methods change the members
// directly.
VEK_CLASS_BODY(AcDbLine, AcDbCurve, L"LINE")
VEK_ABSTRACT_CLASS_BODY(EndlessLine, AcDbCurve)
VEK_CLASS_BODY(AcDbXline, EndlessLine, L"XLINE")
VEK_CLASS_BODY(AcDbRay, EndlessLine, L"RAY")
VEK_CLASS_BODY(AcDbPoint, AcDbEntity, L"POINT")
VEK_CLASS_BODY(AcDbSolid, AcDbEntity, L"SOLID")

// Moves the points whose numbers are in the list.
static Acad::ErrorStatus MovePoints(const std::vector<AcGePoint3d*>& grips, const AcArray<int>& indices,
                                    const AcGeVector3d& offset) {
  // The pointers lead into the entity, so the offset is added in place. An index that is listed
  // twice would move its point twice.
  for (const int index : indices) {
    if (index < 0 || index >= static_cast<int>(grips.size())) return Acad::eInvalidIndex;
    *grips[index] += offset;
  }
  return Acad::eOk;
}

Acad::ErrorStatus AcDbLine::setStartPoint(const AcGePoint3d& point) {
  assertWriteEnabled();
  start_ = point;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbLine::setEndPoint(const AcGePoint3d& point) {
  assertWriteEnabled();
  end_ = point;
  return Acad::eOk;
}

std::vector<PlanCurve> AcDbLine::Curves() const {
  return {PlanCurve::Line(start_, end_)};
}

void AcDbLine::FileFields(AcDbDwgFiler& filer) {
  AcDbCurve::FileFields(filer);
  filer.Subclass("AcDbLine");
  filer.Optional("thickness", 39, thickness_, 0.0);
  filer.Field("start", 10, start_);
  filer.Field("end", 11, end_);
}

bool AcDbLine::subWorldDraw(AcGiWorldDraw* draw) const {
  draw->geometry().Line(start_, end_);
  return true;
}

Acad::ErrorStatus AcDbLine::subTransformBy(const AcGeMatrix3d& m) {
  start_ = m * start_;
  end_ = m * end_;
  return Acad::eOk;
}

// The order start, end, middle gives the numbers 0, 1 and 2 that subMoveGripPointsAt goes by. The
// middle is worked out here and stored nowhere.
Acad::ErrorStatus AcDbLine::subGetGripPoints(AcGePoint3dArray& points) const {
  points.insert(points.end(), {start_, end_, start_ + (end_ - start_) / 2});
  return Acad::eOk;
}

Acad::ErrorStatus AcDbLine::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  // The moves are gathered first and added once. With the grips 0 and 2 both chosen, the start is
  // named twice but moves by a single offset. A wrong index also returns before either end has
  // moved.
  AcGeVector3d moveStart, moveEnd;
  for (const int index : indices) {
    if (index < 0 || index > 2) return Acad::eInvalidIndex;
    // Grip 2, the middle, passes both tests and so carries the whole line.
    if (index != 1) moveStart = offset;
    if (index != 0) moveEnd = offset;
  }
  start_ += moveStart;
  end_ += moveEnd;
  return Acad::eOk;
}

// Leaves out the middle, which follows from the ends.
Acad::ErrorStatus AcDbLine::subGetStretchPoints(AcGePoint3dArray& points) const {
  points.insert(points.end(), {start_, end_});
  return Acad::eOk;
}

Acad::ErrorStatus EndlessLine::setBasePoint(const AcGePoint3d& point) {
  assertWriteEnabled();
  base_ = point;
  return Acad::eOk;
}
Acad::ErrorStatus EndlessLine::setUnitDir(const AcGeVector3d& direction) {
  assertWriteEnabled();
  // Kept at length 1, so that distances along the line, as in drawing, can be multiplied straight
  // on. A direction without length has to be expected by those who use it.
  direction_ = direction.normal();
  return Acad::eOk;
}

std::vector<PlanCurve> EndlessLine::Curves() const {
  // The piece from the base is one unit long and gives only place and direction; the flags make it
  // endless. A ray keeps its start at the base.
  auto line = PlanCurve::Line(base_, base_ + direction_);
  line.endlessStart = !HasStart();
  line.endlessEnd = true;
  return {line};
}

// Only a ray has a start; otherwise the point of the caller stays untouched.
Acad::ErrorStatus EndlessLine::getStartPoint(AcGePoint3d& point) const {
  if (!HasStart()) return Acad::eNotApplicable;
  point = base_;
  return Acad::eOk;
}
Acad::ErrorStatus EndlessLine::getEndPoint(AcGePoint3d&) const {
  return Acad::eNotApplicable;
}

// Both kinds file the same two fields and differ in the marker before them. The second try is for
// reading only: a direction that is still zero shows that nothing was found under the expected
// marker.
void EndlessLine::FileFields(AcDbDwgFiler& filer) {
  AcDbCurve::FileFields(filer);
  const auto fileBelow = [&](const char* name) {
    filer.Subclass(name);
    filer.Field("base", 10, base_);
    filer.Field("direction", 11, direction_);
  };
  fileBelow(HasStart() ? "AcDbRay" : "AcDbXline");
  // Some programs write them like lines.
  if (filer.IsDrawingFile() && filer.IsReading() && direction_.isZeroLength()) fileBelow("AcDbLine");
}

// A box around something endless would swallow all others, so there is an error in place of an
// extent.
Acad::ErrorStatus EndlessLine::subGetGeomExtents(AcDbExtents&) const {
  return Acad::eInvalidExtents;
}

// Draws a long piece in place of an endless line: from a base at 0 along x, a ray runs from 0 to
// 1e7 and the other kind from -1e7 to 1e7. Without a direction nothing is drawn, and that still
// counts as done.
bool EndlessLine::subWorldDraw(AcGiWorldDraw* draw) const {
  constexpr double kFarAway = 1e7;
  if (direction_.isZeroLength()) return true;
  draw->geometry().Line(HasStart() ? base_ : base_ - direction_ * kFarAway, base_ + direction_ * kFarAway);
  return true;
}

Acad::ErrorStatus EndlessLine::subTransformBy(const AcGeMatrix3d& m) {
  base_ = m * base_;
  // Scaling changes the length of the direction, so it is brought back to 1.
  direction_ = (m * direction_).normal();
  return Acad::eOk;
}
// The base is the only grip, so dragging moves the line and never turns it.
Acad::ErrorStatus EndlessLine::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(base_);
  return Acad::eOk;
}
Acad::ErrorStatus EndlessLine::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  return MovePoints({&base_}, indices, offset);
}

Acad::ErrorStatus AcDbPoint::setPosition(const AcGePoint3d& position) {
  assertWriteEnabled();
  position_ = position;
  return Acad::eOk;
}

void AcDbPoint::FileFields(AcDbDwgFiler& filer) {
  AcDbEntity::FileFields(filer);
  filer.Subclass("AcDbPoint");
  filer.Field("position", 10, position_);
}

// A path of a single vertex stands for the dot.
bool AcDbPoint::subWorldDraw(AcGiWorldDraw* draw) const {
  DrawnPath dot;
  dot.vertices = {position_};
  draw->geometry().Draw(dot);
  return true;
}
Acad::ErrorStatus AcDbPoint::subTransformBy(const AcGeMatrix3d& m) {
  position_ = m * position_;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbPoint::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(position_);
  return Acad::eOk;
}
Acad::ErrorStatus AcDbPoint::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  return MovePoints({&position_}, indices, offset);
}

Acad::ErrorStatus AcDbSolid::setPointAt(int index, const AcGePoint3d& point) {
  // The index is checked before the entity is opened for a change, so a wrong one leaves no trace.
  if (index < 0 || index > 3) return Acad::eInvalidIndex;
  assertWriteEnabled();
  corners_[index] = point;
  return Acad::eOk;
}

// The normal goes first, since the corners are filed in relation to its plane. They take the codes
// 10 to 13 in the order in which they are stored.
void AcDbSolid::FileFields(AcDbDwgFiler& filer) {
  AcDbEntity::FileFields(filer);
  filer.Subclass("AcDbTrace");
  filer.Optional("normal", 210, normal_, AcGeVector3d::kZAxis);
  // The fourth corner of a triangle may be missing: it is the third.
  for (int i = 0; i < 4; i++) {
    // Set before the field is read, so that a corner in the file replaces it and a missing one
    // leaves the triangle.
    if (i == 3 && filer.IsDrawingFile() && filer.IsReading()) corners_[3] = corners_[2];
    filer.PlanePoint("corner", 10 + i, corners_[i], normal_);
  }
  // Has to wait until the corners are through, because they are converted with the normal as it
  // was filed.
  if (LooksDown(normal_)) normal_ = AcGeVector3d::kZAxis;
}

bool AcDbSolid::subWorldDraw(AcGiWorldDraw* draw) const {
  DrawnPath outline;
  // The corners are stored in a zigzag, so the last two change places to go round the outline.
  // With (0, 0), (10, 0), (0, 10) and (10, 10), the stored order would draw a bow tie instead of a
  // square. In a triangle the two are equal, which does no harm to the shape.
  outline.vertices = {corners_[0], corners_[1], corners_[3], corners_[2]};
  outline.closed = outline.filled = true;
  draw->geometry().Draw(outline);
  return true;
}
Acad::ErrorStatus AcDbSolid::subTransformBy(const AcGeMatrix3d& m) {
  for (auto& corner : corners_) corner = m * corner;
  normal_ = TransformedNormal(normal_, m);
  return Acad::eOk;
}
// Gives the corners as stored, not in the order round the outline, to match the numbers below. A
// triangle has two grips in one place, and moving just one of them makes it a quadrilateral.
Acad::ErrorStatus AcDbSolid::subGetGripPoints(AcGePoint3dArray& points) const {
  points.insert(points.end(), std::begin(corners_), std::end(corners_));
  return Acad::eOk;
}
Acad::ErrorStatus AcDbSolid::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  return MovePoints({&corners_[0], &corners_[1], &corners_[2], &corners_[3]}, indices, offset);
}
