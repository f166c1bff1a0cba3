// Columns: outlines of their sections, drawing, grips.
#include "platform/kernel/entities/building/column.h"

#include <algorithm>
#include <cmath>

#include "platform/kernel/entities/base/draw_geometry.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/building/building_links.h"
#include "platform/kernel/services/options.h"

// Describes a column by a few sizes, or by an outline of its own, and works the section out anew
// whenever it is needed. Drawing, extents, grips, volume and the questions about walls all start
// from GetOutline, so a new shape has to be added there first. Moving, turning and dragging change
// only the stored data. After a change ColumnChanged brings the links with the walls up to date.
VEK_CLASS_BODY(TDbColumn, TDbEntity, L"VEK_COLUMN")

namespace {

constexpr double kHeavy = 0.5;  // ps
constexpr int kGrey = 253;      // colour index of the fill
constexpr int kChords = 24;

}  // namespace

// The section is built round the origin and put in place at the end. Circles and regular shapes
// use the width alone. The result is always 1; GetColumnOutline gives 0 where there is no column.
int TColumnData::GetOutline(ZYGePoly2D& outline) const {
  outline = ZYGePoly2D(1);
  const double x = width / 2, y = depth / 2;
  switch (shape) {
    case kCircle:
      outline.AppendNode({-x, 0}, M_PI);
      outline.AppendNode({x, 0}, M_PI);
      break;
    case kRegular:
      for (int i = 0; i < sides; i++) {
        // Starts half a side before straight down, so the first side lies flat at the bottom: with
        // 4 sides the corners begin at -135 and -45 degrees. The width is that of the circle
        // through the corners.
        const double angle = -M_PI / 2 + (2 * i - 1) * M_PI / sides;
        outline.AppendNode({x * std::cos(angle), x * std::sin(angle)});
      }
      break;
    // Both legs are as thick as `flange`, which must be less than width and depth or the outline
    // crosses itself.
    case kAngle:
      for (const TADSGePoint3d& p :
           {TADSGePoint3d(-x, -y), TADSGePoint3d(x, -y), TADSGePoint3d(x, -y + flange),
            TADSGePoint3d(-x + flange, -y + flange), TADSGePoint3d(-x + flange, y), TADSGePoint3d(-x, y)})
        outline.AppendNode(p);
      break;
    case kFree:
      outline = freeOutline;
      break;
    default:
      for (const TADSGePoint3d& p :
           {TADSGePoint3d(-x, -y), TADSGePoint3d(x, -y), TADSGePoint3d(x, y), TADSGePoint3d(-x, y)})
        outline.AppendNode(p);
  }
  // The turn acts first, then the shift; the other way round the location itself would swing about
  // the origin.
  outline.TransformBy(AcGeMatrix3d::translation(AcGePoint3d(location).asVector()) *
                      AcGeMatrix3d::rotation(rotation, AcGeVector3d::kZAxis));
  return 1;
}

bool TColumnData::HoldsEnd(const ZYGeCurveSegment& wall, int end) const {
  ZYGePoly2D outline;
  GetOutline(outline);
  return outline.Has(end ? wall.EndPoint() : wall.StartPoint());
}

bool TColumnData::IsCrossedBy(ZYGeCurveSegment wall) const {
  ZYGePoly2D outline;
  GetOutline(outline);
  // Set on a copy: the segment is taken by value, so the caller's stays as it was.
  wall.SetLineFlag(1);
  ZYGeCurveSegment edge;
  TADSGePoint3d p1, p2;
  for (int i = 0; outline.Nth(i, edge) == RTNORM; i++)
    if (wall.Intersection(edge, p1, p2) > 0) return true;
  return false;
}

double TColumnData::GetVolume() const {
  ZYGePoly2D outline;
  GetOutline(outline);
  // The sign of the area depends on the way the outline runs.
  return std::abs(outline.PathArea()) * height;
}

// Several fields share code 40 or 70, so the code alone does not tell them apart: keep their
// order.
void TColumnData::FileFields(AcDbDwgFiler& filer) {
  filer.Field("shape", 70, shape);
  FilePoint(filer, "location", location);
  filer.Angle("rotation", 50, rotation);
  filer.Field("width", 40, width);
  filer.Field("depth", 40, depth);
  filer.Field("sides", 70, sides);
  filer.Field("height", 40, height);
  filer.Field("flange", 40, flange);
  FilePath(filer, "outline", freeOutline);
}

void TDbColumn::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  data_.FileFields(filer);
  filer.Field("material", 1, material_);
  filer.ListField("walls", 90, walls_, [&](AcDbObjectId& wall) { filer.Field("wall", 340, wall); });
}

void TDbColumn::Changed(ObjectChange) {
  ColumnChanged(*this);
}

Acad::ErrorStatus TDbColumn::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  ZYGePoly2D outline;
  data_.GetOutline(outline);
  // The fill takes corners only, so arcs become chords here; the edge drawn over it keeps its
  // arcs.
  const ZYGePoly2D polygon = outline.MapToPolygon(kChords);
  std::vector<AcGePoint3d> corners;
  for (const TADSGePoint3d& corner : polygon) corners.push_back(corner);
  const int colour = target.GetColor();
  target.SetColor(kGrey);
  target.Fill(corners);
  target.SetColor(colour);
  // At a print scale of 100 the edge is 0.5 * 100 = 50 wide in the drawing.
  target.SetWidth(kHeavy * printScale_);
  DrawPath(target, outline);
  target.SetWidth(0);
  return Acad::eOk;
}

Acad::ErrorStatus TDbColumn::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  const double scale = PlanScale(m);
  if (m.IsMirroring() && (data_.shape == TColumnData::kAngle || data_.shape == TColumnData::kFree)) {
    // Its section is no longer the same turned: it becomes an outline of its own.
    TColumnData upright = data_;
    upright.location = {};
    upright.rotation = 0;
    upright.GetOutline(data_.freeOutline);
    AcGeMatrix3d mirror;
    // The new rotation follows the mirrored x axis, which leaves the y axis pointing the wrong
    // way; flipping the outline at its own x axis makes up for that. Reversing then restores its
    // sense.
    data_.freeOutline.TransformBy(mirror.setToMirroring({}, AcGeVector3d::kXAxis));
    data_.freeOutline.Reverse();
    data_.shape = TColumnData::kFree;
  }
  const AcGeVector3d along = m * Towards(data_.rotation);
  data_.location = m * AcGePoint3d(data_.location);
  data_.rotation = std::atan2(along.y, along.x);
  for (double* length : {&data_.width, &data_.depth, &data_.height, &data_.flange}) *length *= scale;
  // Scaled about its own origin; the location has already been moved.
  if (scale != 1) data_.freeOutline.TransformBy(AcGeMatrix3d::scaling(scale));
  TurnLayout(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbColumn::subGetGeomExtents(AcDbExtents& extents) const {
  ZYGePoly2D outline;
  TADSGePoint3d low, high;
  data_.GetOutline(outline);
  // A free outline without points has no extents.
  if (outline.GetExtend(low, high) != RTNORM) return Acad::eInvalidExtents;
  extents.set(low, high);
  return Acad::eOk;
}

Acad::ErrorStatus TDbColumn::subGetGripPoints(AcGePoint3dArray& points) const {
  ZYGePoly2D outline;
  data_.GetOutline(outline);
  // Grip 0 is the centre, grip n the corner n - 1 of the outline.
  points.push_back(data_.location);
  for (const TADSGePoint3d& corner : outline) points.push_back(corner);
  return Acad::eOk;
}

// The centre moves the column; a corner of a rectangle or a point of a circle changes its size about the
// centre.
Acad::ErrorStatus TDbColumn::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  assertWriteEnabled();
  // Several grips at once move the whole column, even without the centre among them.
  if (indices.contains(0) || indices.length() > 1) {
    data_.location = AcGePoint3d(data_.location) + offset;
    return Acad::eOk;
  }
  AcGePoint3dArray grips;
  subGetGripPoints(grips);
  if (indices.isEmpty() || indices[0] < 1 || indices[0] >= static_cast<int>(grips.size())) return Acad::eOk;
  AcGeVector3d corner = grips[indices[0]] + offset - AcGePoint3d(data_.location);
  // Turned back into the column's own axes, where width and depth are measured. A corner at (200,
  // 300) dragged by (50, 0) gives a width of 500 and leaves the depth at 600.
  corner.rotateBy(-data_.rotation, AcGeVector3d::kZAxis);
  if (data_.shape == TColumnData::kRectangle) {
    // Refused before anything is written, so the column keeps its size.
    if (std::min(std::abs(corner.x), std::abs(corner.y)) <= VekGeLib::DistanceTolerance)
      return Acad::eInvalidInput;
    data_.width = 2 * std::abs(corner.x);
    data_.depth = 2 * std::abs(corner.y);
  } else if (data_.shape == TColumnData::kCircle || data_.shape == TColumnData::kRegular) {
    if (corner.length() <= VekGeLib::DistanceTolerance) return Acad::eInvalidInput;
    data_.width = 2 * corner.length();
  }
  return Acad::eOk;
}

// Gives 0 and leaves `outline` alone if the id is not that of a live column.
int GetColumnOutline(AcDbObjectId column, ZYGePoly2D& outline) {
  const auto* entity = TDbColumn::cast(LiveObject(column));
  return entity ? entity->GetColumnData().GetOutline(outline) : 0;
}
