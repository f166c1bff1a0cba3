// HATCH: an area between closed outlines, filled or with a pattern of lines.
#pragma once

#include "platform/host/drawing/entity.h"

class AcDbHatch : public AcDbEntity {
 public:
  VEK_CLASS(AcDbHatch)
  Acad::ErrorStatus getArea(double& area) const;  // outer less islands
  const CString& PatternName() const { return pattern_; }
  bool IsSolid() const { return solid_; }
  Acad::ErrorStatus AppendLoop(const DrawnPath& outline);  // closed, in the plane of the first vertex
  void FileFields(AcDbDwgFiler& filer) override;
  AcRxObject* clone() const override;  // which follows no outlines

 protected:
  bool DrawsDefinitions() const override { return false; }
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;

 private:
  // A closed outline in the plane of the hatch; bulge of the segment from each corner.
  struct Corner {
    AcGePoint2d point;
    double bulge = 0;
  };
  struct Loop {
    int flags = 1;  // bit 1: the outer one
    std::vector<Corner> corners;
    std::vector<AcDbObjectId> sources;  // the entities that other programs make it from
  };
  // One family of parallel lines; dashes as in line types.
  struct PatternLine {
    double angle = 0;
    AcGePoint2d base;
    AcGeVector2d offset;
    std::vector<double> dashes;
  };
  void FileLoop(AcDbDwgFiler& filer, Loop& loop);
  AcGeMatrix3d ToWorld() const;
  std::vector<AcGePoint2dArray> Outlines() const;  // with chords for arcs
  void DrawPattern(AcGiWorldGeometry& geometry, const PatternLine& line) const;

  std::vector<Loop> loops_;
  CString pattern_ = L"SOLID";
  bool solid_ = true, follows_ = false, double_ = false;  // follows: other programs keep it in its outlines
  int style_ = 0, patternType_ = 1;
  double elevation_ = 0, angle_ = 0, scale_ = 1, dotSize_ = 0;
  AcGePoint2dArray seeds_;  // where the area was pointed at
  std::vector<PatternLine> lines_;
  AcGeVector3d normal_{0, 0, 1};
};
