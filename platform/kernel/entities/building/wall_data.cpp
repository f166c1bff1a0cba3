// Lines and joints of a wall.
#include <algorithm>
#include <cmath>
#include <optional>

#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/options.h"

// Derives the lines of a wall from its base line, its two widths and the reach of each face at
// each end, and keeps all that in step when the line is turned, moved or scaled. A wall that
// cannot be found leaves the data empty. Faces come from the shape and are then lengthened or cut
// by their reach; outline and exported curves build on them. Base arcs run counter-clockwise, so
// SetBaseLine and mirroring go through Turn, which relies on ExchangeSides to make left and right
// change places.
TWallData::TWallData(const TEntitySet& wall) : ZYGeCurveSegment(0) {
  if (const auto* entity = TDbWall::cast(LiveObject(wall))) *this = entity->GetWallData();
}

void TWallData::SetBaseLine(const ZYGeCurveSegment& base) {
  // The assignment would take over the flag of the given line as well, so this one's own is put
  // back.
  const int flag = GetLineFlag();
  ZYGeCurveSegment::operator=(base);
  SetLineFlag(flag);
  // Straight lines have bulge 0 and keep their direction. Widths set before the call change places
  // when an arc is turned; those set afterwards count for the line as it then runs.
  if (GetBulge() >= 0) return;
  Turn();
  // Toggled, not set: a second turn cancels the first.
  wasClockwise_ = !wasClockwise_;
}

WallShape TWallData::Shape() const {
  return {*this, {width_[0], width_[1]}};
}

ZYGeCurveSegment TWallData::GetStandardSideCurve(int side) const {
  side = side != 0;
  ZYGeCurveSegment face = Shape().Face(side);
  TADSGePoint3d start = face.StartPoint(), end = face.EndPoint();
  // A positive reach lengthens the face and a negative one cuts it. A reach of 50 asks for the
  // point at -50 from the start, which is 50 before it. Both points are found before SetPoints, so
  // neither shift disturbs the other.
  if (ends[0].reach[side] != 0) face.Polar(-ends[0].reach[side], start, 1);
  if (ends[1].reach[side] != 0) face.Polar(-ends[1].reach[side], end, 0);
  face.SetPoints(start, end);
  return face;
}

int TWallData::GetSideCurve(ZYGeCurveSegment& left, ZYGeCurveSegment& right) const {
  left = GetStandardSideCurve(0);
  right = GetStandardSideCurve(1);
  return 1;
}

int TWallData::GetStandardCurve(ZYGeCurveSegment& left, ZYGeCurveSegment& right) const {
  return GetSideCurve(left, right);
}

ZYGeCurveSegment TWallData::GetStandardSideCurve1(int side) const {
  return GetStandardSideCurve(side).Offset(side != 0, GetInsulateThick(side));
}

ZYGeCurveSegment TWallData::OffsetGeomCenter() const {
  // Positive is to the right: with 100 on the left and 140 on the right the middle lies 20 to the
  // right of the base line.
  ZYGeCurveSegment middle = ZYGeCurveSegment(*this).Offset((width_[1] - width_[0]) / 2);
  // The base line may carry the endless flag; the middle must be bounded for nearest points and
  // lengths.
  middle.SetLineFlag(1);
  return middle;
}

std::pair<TADSGePoint3d, TADSGePoint3d> WallGap::Along(const ZYGeCurveSegment& line) const {
  std::pair jambs(start, end);
  if (!isSquare || line.IsLine()) return jambs;
  // Across is square to the line between the jambs. Each jamb is carried along it to where it
  // meets the given curve.
  const TADSGePoint3d along = end - start, across(-along.y, along.x);
  for (TADSGePoint3d* const jamb : {&jambs.first, &jambs.second})
    Meet(line, ZYGeCurveSegment(*jamb, *jamb + across, 0), *jamb, *jamb);
  return jambs;
}

bool TWallData::Holds(const TADSGePoint3d& point) const {
  // The middle line is bounded, so past its ends the distance is taken from the end point: with a
  // width of 240, points up to 120 away still count there.
  return OffsetGeomCenter().closestPointTo(point).Distance2d(point) <=
         GetWidth() / 2 + VekGeLib::DistanceTolerance;
}

ZYGeCurveSegment TWallData::GetLongBaseLine() const {
  ZYGeCurveSegment line = *this;
  line.SetLineFlag(1);
  TADSGePoint3d start = StartPoint(), end = EndPoint();
  // The face that goes farther decides at each end. If both are cut back, the line becomes shorter
  // than the base line.
  line.Polar(-std::max(ends[0].reach[0], ends[0].reach[1]), start, 1);
  line.Polar(-std::max(ends[1].reach[0], ends[1].reach[1]), end, 0);
  line.SetPoints(start, end);
  return line;
}

AcDbCurve* TWallData::GetAcDbCurve(int which) const {
  // Values other than 1 and 3 give the left face.
  const ZYGeCurveSegment curve = which == 1 ? OffsetGeomCenter() : GetStandardSideCurve(which == 3);
  if (curve.IsLine()) return new AcDbLine(curve.StartPoint(), curve.EndPoint());
  const ZYGeArc arc = curve.GetArc();
  // AcDbArc runs counter-clockwise from start to end angle, which fits because base arcs are kept
  // that way.
  return new AcDbArc(arc.GetCenterPt(), arc.GetRadius(), arc.GetStartAngle(), arc.GetEndAngle());
}

int TWallData::GetOutlinePoly1(double z, ZYGePoly2D& outline) const {
  const ZYGeCurveSegment left = GetStandardSideCurve(0), right = GetStandardSideCurve(1);
  outline = ZYGePoly2D(1);
  // Forwards along the right face and back along the left one, hence the negated bulge there. The
  // nodes without a bulge begin the straight ends.
  outline.AppendNode(right.StartPoint(), right.GetBulge());
  outline.AppendNode(right.EndPoint());
  outline.AppendNode(left.EndPoint(), -left.GetBulge());
  outline.AppendNode(left.StartPoint());
  outline.SetElevation(z);
  return 1;
}

double TWallData::GetWidth(int which) const {
  return which == 2 ? width_[0] : which == 3 ? width_[1] : width_[0] + width_[1];
}

void TWallData::MoveEnd(int end, const TADSGePoint3d& x, const std::vector<TWallData>& others) {
  const TADSGePoint3d old = end ? EndPoint() : StartPoint();
  if (old.Distance2d(x) <= VekGeLib::DistanceTolerance) return;
  if (end)
    SetPoints(StartPoint(), x);
  else
    SetPoints(x, EndPoint());
  WallEnd& joint = ends[end != 0];
  // Reaches, caps and joined walls belonged to the old place, so they are dropped before new
  // reaches are found.
  joint = WallEnd();
  for (int face = 0; face < 2; face++) {
    ZYGeCurveSegment curve = Shape().Face(face);
    // Made endless, like the other walls' faces below, because the crossing may lie beyond the end
    // of either.
    curve.SetLineFlag(0);
    std::optional<double> reach;
    for (const TWallData& other : others) {
      // Does the other wall stand on this side? Then the face stops at the nearer of its faces.
      const auto reaches = [&](const TADSGePoint3d& p) {
        // An end of the other wall that lies at x itself tells nothing about the side it stands
        // on.
        return p.Distance2d(x) > VekGeLib::DistanceTolerance && OnWhichSide(p) == face;
      };
      if (!reaches(other.StartPoint()) && !reaches(other.EndPoint())) continue;
      for (const int side : {0, 1}) {
        ZYGeCurveSegment near = other.Shape().Face(side);
        near.SetLineFlag(0);
        TADSGePoint3d first, second;
        const int count = curve.Intersection(near, first, second);
        if (count == 0) continue;
        // An arc can be crossed twice; the crossing nearer to x belongs to this joint.
        const TADSGePoint3d& at = count == 2 && second.Distance2d(x) < first.Distance2d(x) ? second : first;
        // Crossings inside the wall come out negative, those beyond the end positive. For a wall
        // that ends at 1000 and another 200 thick centred there, the faces give -100 and 100; the
        // smaller is kept and this face stops at 900.
        const double found = -curve.PathDistance(at, end == 0);
        reach = std::min(reach.value_or(found), found);
      }
    }
    joint.reach[face] = reach.value_or(0);
  }
}

void TWallData::ExchangeSides() {
  std::swap(width_[0], width_[1]);
  std::swap(insulation_[0], insulation_[1]);
  for (WallEnd& end : ends) {
    std::swap(end.reach[0], end.reach[1]);
    std::swap(end.joined[0], end.joined[1]);
    // Caps count positive to the left, so a change of sides reverses their signs.
    for (auto& cap : end.caps) cap = {-cap.from, -cap.to};
  }
  for (FaceBranch& branch : branches) branch.face = 1 - branch.face;
}

void TWallData::Turn() {
  // The line covers the same ground backwards. Sides, ends, columns and jambs must all follow, or
  // joints and openings would be attached to the wrong end or face.
  ZYGeCurveSegment::operator=(ZYGeCurveSegment(EndPoint(), StartPoint(), -GetBulge(), GetLineFlag()));
  ExchangeSides();
  std::swap(ends[0], ends[1]);
  std::swap(columns[0], columns[1]);
  for (WallGap& gap : gaps) std::swap(gap.start, gap.end);
}

void TWallData::transformBy(const AcGeMatrix3d& m) {
  ZYGeCurveSegment::transformBy(m);
  const double scale = PlanScale(m);
  // The index does double duty: as a side for widths and insulation, as an end for reaches and
  // caps.
  for (int side = 0; side < 2; side++) {
    width_[side] *= scale;
    insulation_[side] *= scale;
    for (double& reach : ends[side].reach) reach *= scale;
    for (auto& cap : ends[side].caps) cap = {cap.from * scale, cap.to * scale};
  }
  height_ *= scale;
  for (WallGap& gap : gaps)
    for (TADSGePoint3d* point : {&gap.middle, &gap.start, &gap.end}) *point = m * AcGePoint3d(*point);
  for (FaceBranch& branch : branches)
    for (TADSGePoint3d* point : {&branch.from, &branch.to}) *point = m * AcGePoint3d(*point);
  if (!m.IsMirroring()) return;
  // It runs the other way then: arcs stay counter-clockwise, and the numbers of openings, which stand on its
  // right, on their side.
  ExchangeSides();
  Turn();
}

void TWallData::FileFields(AcDbDwgFiler& filer) {
  FileCurve(filer, "baseStart", *this);
  filer.Field("leftWidth", 40, width_[0]);
  filer.Field("rightWidth", 40, width_[1]);
  filer.Field("height", 40, height_);
  filer.Field("leftInsulation", 40, insulation_[0]);
  filer.Field("rightInsulation", 40, insulation_[1]);
  filer.Field("material", 1, material_);
  filer.Field("usage", 70, usage_);
  // The same field names recur for both ends and both faces, so the order of these loops, start
  // before end and left before right, must stay.
  for (int end = 0; end < 2; end++) {
    filer.Field("column", 340, columns[end]);
    for (int face = 0; face < 2; face++) {
      filer.Field("reach", 40, ends[end].reach[face]);
      filer.Field("joined", 340, ends[end].joined[face]);
    }
    filer.ListField("caps", 90, ends[end].caps, [&](WallEnd::Cap& cap) {
      filer.Field("capFrom", 40, cap.from);
      filer.Field("capTo", 40, cap.to);
    });
  }
  filer.ListField("innerColumns", 90, innerColumns,
                  [&](AcDbObjectId& column) { filer.Field("innerColumn", 340, column); });
  filer.ListField("neighbours", 90, neighbours,
                  [&](AcDbObjectId& wall) { filer.Field("neighbour", 340, wall); });
  // Middle and jambs are filed with the wall itself; drawing and picking break its lines by them
  // without looking at the openings.
  filer.ListField("gaps", 90, gaps, [&](WallGap& gap) {
    filer.Field("opening", 340, gap.opening);
    FilePoint(filer, "gapMiddle", gap.middle);
    FilePoint(filer, "gapStart", gap.start);
    FilePoint(filer, "gapEnd", gap.end);
    filer.Optional("gapIsSquare", 70, gap.isSquare, false);
  });
  filer.ListField("branches", 90, branches, [&](FaceBranch& branch) {
    filer.Field("branchWall", 340, branch.wall);
    filer.Field("branchFace", 70, branch.face);
    FilePoint(filer, "branchFrom", branch.from);
    FilePoint(filer, "branchTo", branch.to);
  });
  filer.Optional("wasClockwise", 70, wasClockwise_, false);
}
