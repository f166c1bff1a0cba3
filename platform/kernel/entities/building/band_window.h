// A window that runs along a row of walls and round their corners. Lengths: drawing units; points WCS.
#pragma once

#include <vector>

#include "platform/kernel/entities/building/corner_window.h"

// Where it stands: a segment for each wall of the row, in its running direction.
struct RowPlace {
  std::vector<AcDbObjectId> walls;  // null: that part stands in no wall
  std::vector<double> thickness;
  ZYGePoly2D centre;  // along the middle of the thickness
  // The line that far across the walls: -1 left face, 0 middle, 1 right face.
  ZYGePoly2D Line(double across) const;
};
// From a point in the first wall to a point in the last one. Nothing unless each wall ends where the next one
// does.
std::optional<RowPlace> PlaceInRow(const std::vector<const TDbWall*>& row, const TADSGePoint3d& start,
                                   const TADSGePoint3d& end);

class TDbBandWin : public TDbCornerWin {
 public:
  VEK_CLASS(TDbBandWin)
  void SetRow(const RowPlace& row) { Store(row_, row); }
  const RowPlace& GetRow() const { return row_; }
  // Along the shorter face, the middle and the longer face of its walls.
  double GetGeomInsideWidth() const { return Edge(0).GetLength(); }
  double GetGeomCenterWidth() const { return row_.centre.GetLength(); }
  double GetGeomOutsideWidth() const { return Edge(1).GetLength(); }

  const wchar_t* GetSubKind() const override { return L"带形窗"; }
  int GetWallNum() const override;
  AcDbObjectId GetWallId(int index) const override { return row_.walls[index]; }
  int IsValid() const override;
  void FileFields(AcDbDwgFiler& filer) override;
  void Changed(ObjectChange change) override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // both ends, middle
  double NumberedWidth() const override { return GetGeomCenterWidth(); }
  Acad::ErrorStatus MoveJambs(const AcArray<int>& indices, const AcGeVector3d& offset) override;
  ZYGePoly2D Edge(double outwards) const override;

 private:
  RowPlace row_;
};
