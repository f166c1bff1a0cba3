// Polylines in one plane: LWPOLYLINE, and the older POLYLINE, which is only read.
#pragma once

#include "platform/host/drawing/entity.h"

struct PolylineVertex {
  AcGePoint2d point;
  double bulge = 0;  // tan(angle / 4), + counter-clockwise, of the segment from here
  double startWidth = 0, endWidth = 0;
  int number = 0;  // by which other programs know it
};

// What both have in common. Vertices lie in the polyline's own plane at its elevation.
class PlanePolyline : public AcDbCurve {
 public:
  VEK_CLASS(PlanePolyline)
  unsigned numVerts() const { return static_cast<unsigned>(vertices_.size()); }
  Acad::ErrorStatus getPointAt(unsigned index, AcGePoint3d& point) const;  // WCS
  Acad::ErrorStatus getBulgeAt(unsigned index, double& bulge) const;
  Acad::ErrorStatus getWidthsAt(unsigned index, double& start, double& end) const;
  const std::vector<PolylineVertex>& Vertices() const { return vertices_; }
  bool isClosed() const override { return closed_; }
  bool isOnlyLines() const;
  double elevation() const { return elevation_; }
  const AcGeVector3d& normal() const { return normal_; }

  std::vector<PlanCurve> Curves() const override;  // one for each segment, the closing one included

 protected:
  bool DrawsDefinitions() const override { return false; }
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subExplode(AcArray<void*>& pieces) const override;  // a line or arc for each segment
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  AcGeMatrix3d PlaneToWorld() const;
  void FaceUp();
  friend class DrawingReader;

  std::vector<PolylineVertex> vertices_;
  bool closed_ = false, generatePattern_ = false;
  double elevation_ = 0, thickness_ = 0;
  AcGeVector3d normal_{0, 0, 1};
};

class AcDbPolyline : public PlanePolyline {
 public:
  VEK_CLASS(AcDbPolyline)
  AcDbPolyline() = default;
  explicit AcDbPolyline(unsigned vertices) { vertices_.reserve(vertices); }
  // A width of -1 means none given: 0.
  Acad::ErrorStatus addVertexAt(unsigned index, const AcGePoint2d& point, double bulge = 0,
                                double startWidth = -1, double endWidth = -1, int vertexId = 0);
  Acad::ErrorStatus removeVertexAt(unsigned index);
  Acad::ErrorStatus setPointAt(unsigned index, const AcGePoint2d& point);
  Acad::ErrorStatus setBulgeAt(unsigned index, double bulge);
  Acad::ErrorStatus reset(bool reuse, unsigned vertices);  // removes all vertices
  void setClosed(bool closed);
  Acad::ErrorStatus setElevation(double elevation);
  Acad::ErrorStatus setNormal(const AcGeVector3d& normal);
  Acad::ErrorStatus setConstantWidth(double width);
  Acad::ErrorStatus getConstantWidth(double& width) const;  // an error when widths differ
  void FileFields(AcDbDwgFiler& filer) override;
};

// A polyline along a drawn path of two points or more, in a plane parallel to XY; its width grows or shrinks
// as that of the path does.
std::unique_ptr<AcDbPolyline> PolylineAlong(const DrawnPath& path);

class AcDb2dPolyline : public PlanePolyline {
 public:
  VEK_CLASS(AcDb2dPolyline)
  void FileFields(AcDbDwgFiler& filer) override;
};
