// HATCH: an area between closed outlines, filled or with a pattern of lines.
#pragma once

#include "platform/host/entity.h"

class AcDbHatch : public AcDbEntity {
 public:
  VEK_CLASS(AcDbHatch)
  // One family of parallel lines of the pattern.
  struct PatternLine {
    double angle = 0;
    AcGePoint2d base;
    AcGeVector2d offset;
    std::vector<double> dashes;
  };
  // Closed outlines; the first or outer ones bound the area, those inside are islands.
  const std::vector<DrawnPath>& Loops() const { return loops_; }
  Acad::ErrorStatus AppendLoop(const DrawnPath& loop);
  const CString& PatternName() const { return pattern_; }
  bool IsSolid() const { return solid_; }
  Acad::ErrorStatus getArea(double& area) const;  // outer less islands
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override;
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;

 private:
  std::vector<DrawnPath> loops_;
  CString pattern_ = L"SOLID";
  bool solid_ = true;
  double angle_ = 0, scale_ = 1;
  std::vector<PatternLine> lines_;
};
