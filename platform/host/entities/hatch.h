// HATCH: an area between closed outlines, filled or with a pattern of lines.
#pragma once

#include "platform/host/drawing/entity.h"

class AcDbHatch : public AcDbEntity {
 public:
  VEK_CLASS(AcDbHatch)
  Acad::ErrorStatus getArea(double& area) const;  // outer less islands
  bool IsSolid() const { return solid_; }
  // Closed, in the plane of the first vertex; of an area with several outlines each becomes a loop.
  Acad::ErrorStatus AppendLoop(const DrawnPath& area);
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
  using Outlines = std::vector<AcGePoint2dArray>;  // with chords for arcs
  static Outlines OutlinesOf(const std::vector<const Loop*>& loops);
  // Without those islands that the hatch does not heed.
  std::vector<const Loop*> Heeded() const;
  struct Dash {
    AcGePoint2d from, to;
  };
  // False: there are too many.
  static bool AddDashes(const PatternLine& line, Outlines outlines, std::vector<Dash>& dashes);
  static void DrawArea(AcGiWorldGeometry& geometry, const std::vector<const Loop*>& loops);

  std::vector<Loop> loops_;
  CString pattern_ = L"SOLID";
  bool solid_ = true, follows_ = false, double_ = false;  // follows: other programs keep it in its outlines
  int style_ = 0, patternType_ = 1;
  double elevation_ = 0, angle_ = 0, scale_ = 1, dotSize_ = 0;
  AcGePoint2dArray seeds_;  // where the area was pointed at
  std::vector<PatternLine> lines_;
  AcGeVector3d normal_{0, 0, 1};
};
