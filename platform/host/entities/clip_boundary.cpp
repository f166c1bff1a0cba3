// Clip boundaries of references.
#include "platform/host/entities/clip_boundary.h"

#include "platform/host/drawing/filer.h"
#include "platform/host/entities/block_reference.h"

// Keeps the polygon that limits what a block reference shows, files it and hands it out as filter
// objects. Points are stored as they lay when the reference was clipped, together with the
// matrices of that moment, and InBlock turns them into corners in the block's own coordinates for
// drawing. Filters are built from a reference's boundaries on request.
VEK_ABSTRACT_CLASS_BODY(AcDbFilter, AcDbObject)
VEK_CLASS_BODY(AcDbSpatialFilter, AcDbFilter, L"SPATIAL_FILTER")

// Files hold the first three rows.
static void FileMatrix(AcDbDwgFiler& filer, const char* name, AcGeMatrix3d& m) {
  // Twelve numbers under one code, told apart by their order alone: row by row. The fourth row is
  // left as it was.
  for (int row = 0; row < 3; row++)
    for (int column = 0; column < 4; column++) filer.Field(name, 40, m(row, column));
}

void ClipBoundary::FileFields(AcDbDwgFiler& filer) {
  filer.ListField("points", 70, points, [&](AcGePoint2d& point) { filer.Field("point", 10, point); });
  filer.Field("normal", 210, normal);
  filer.Field("origin", 11, origin);
  filer.Field("on", 71, isOn);
  filer.Field("hasFrontClip", 72, hasFrontClip);
  // The flag has to be filed first: in drawing files the distance is there only when the flag is
  // set, and its code 40 is also that of the matrix numbers below.
  if (!filer.IsDrawingFile() || hasFrontClip) filer.Field("frontClip", 40, frontClip);
  filer.Field("hasBackClip", 73, hasBackClip);
  if (!filer.IsDrawingFile() || hasBackClip) filer.Field("backClip", 41, backClip);
  FileMatrix(filer, "inverse", inverseBlockTransform);
  FileMatrix(filer, "boundary", boundaryTransform);
}

std::vector<AcGePoint3d> ClipBoundary::InBlock() const {
  if (!isOn || points.size() < 2) return {};
  auto corners = points;
  // Opposite corners 0,0 and 10,5 become 0,0, 10,0, 10,5 and 0,5, in order round the rectangle.
  if (points.size() == 2)
    corners = {points[0], {points[1].x, points[0].y}, points[1], {points[0].x, points[1].y}};
  // From the points back to the world of the clipping, then into the block.
  const auto toBlock = inverseBlockTransform * boundaryTransform.inverse();
  std::vector<AcGePoint3d> inBlock;
  for (const auto& corner : corners) {
    inBlock.push_back(toBlock * AcGePoint3d(corner.x, corner.y));
    // One corner that is not finite voids the whole boundary, which then cuts nothing.
    if (!std::isfinite(inBlock.back().x + inBlock.back().y)) return {};
  }
  return inBlock;
}

void AcDbSpatialFilter::FileFields(AcDbDwgFiler& filer) {
  AcDbObject::FileFields(filer);
  filer.Subclass("AcDbFilter");
  filer.Subclass("AcDbSpatialFilter");
  boundary_.FileFields(filer);
}

Acad::ErrorStatus AcDbSpatialFilter::getDefinition(AcGePoint2dArray& points, AcGeVector3d& normal,
                                                   double& elevation, double& frontClip, double& backClip,
                                                   bool& enabled) const {
  points = boundary_.points;
  normal = boundary_.normal;
  elevation = boundary_.origin.z;
  frontClip = boundary_.frontClip;
  backClip = boundary_.backClip;
  enabled = boundary_.isOn;
  return Acad::eOk;
}

int AcDbIndexFilterManager::numFilters(const AcDbBlockReference* reference) {
  return reference ? static_cast<int>(reference->Clips().size()) : 0;
}

Acad::ErrorStatus AcDbIndexFilterManager::getFilter(const AcDbBlockReference* reference, int index,
                                                    AcDb::OpenMode, AcDbFilter*& filter) {
  filter = nullptr;
  // A null reference counts as having no filters, and the result stays null on failure.
  if (!reference || index < 0 || index >= numFilters(reference)) return Acad::eInvalidIndex;
  filter = new AcDbSpatialFilter(reference->Clips()[index]);
  return Acad::eOk;
}
