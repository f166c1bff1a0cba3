// The clip boundary of a block reference: which part of its block shows.
#pragma once

#include "platform/host/drawing/object.h"
#include "platform/host/geometry/geometry_values.h"

class AcDbBlockReference;

struct ClipBoundary {
  AcGePoint2dArray points;             // two: corners of a rectangle
  AcGeMatrix3d inverseBlockTransform;  // of the moment when the reference was clipped
  AcGeMatrix3d boundaryTransform;      // from the world of that moment to the points
  AcGeVector3d normal{0, 0, 1};
  AcGePoint3d origin;
  double frontClip = 0, backClip = 0;
  bool hasFrontClip = false, hasBackClip = false, isOn = true;
  void FileFields(AcDbDwgFiler& filer);
  // Its corners in the block that the reference shows; none: it cuts nothing.
  std::vector<AcGePoint3d> InBlock() const;
};

class AcDbFilter : public AcDbObject {
 public:
  VEK_CLASS(AcDbFilter)
};

class AcDbSpatialFilter : public AcDbFilter {
 public:
  VEK_CLASS(AcDbSpatialFilter)
  AcDbSpatialFilter() = default;
  explicit AcDbSpatialFilter(const ClipBoundary& boundary) : boundary_(boundary) {}
  // The points lie in the space that held the reference when it was clipped:
  // reference.blockTransform() * getOriginalInverseBlockXform * point is where they lie now.
  Acad::ErrorStatus getDefinition(AcGePoint2dArray& points, AcGeVector3d& normal, double& elevation,
                                  double& frontClip, double& backClip, bool& enabled) const;
  AcGeMatrix3d& getOriginalInverseBlockXform(AcGeMatrix3d& m) const {
    return m = boundary_.inverseBlockTransform;
  }
  AcGeMatrix3d getOriginalInverseBlockXform() const { return boundary_.inverseBlockTransform; }
  const ClipBoundary& Boundary() const { return boundary_; }
  void FileFields(AcDbDwgFiler& filer) override;

 private:
  ClipBoundary boundary_;
};

class AcDbIndexFilterManager {
 public:
  static int numFilters(const AcDbBlockReference* reference);
  // A copy, to be closed like an opened object.
  static Acad::ErrorStatus getFilter(const AcDbBlockReference* reference, int index, AcDb::OpenMode mode,
                                     AcDbFilter*& filter);
};
