// A window round the corner of two straight walls. Lengths: drawing units; points WCS.
#pragma once

#include <optional>

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/scale.h"

class TDbWall;
class TOpeningData;
struct CentredText;

// Where it stands: one leg in each wall, each as long as it is seen inside.
struct CornerPlace {
  AcDbObjectId walls[2];  // null: it stands in no walls
  TADSGePoint3d corner;   // where the base lines meet
  // On the inner and the outer faces: jamb in the first wall, corner, jamb in the second wall.
  TADSGePoint3d inner[3], outer[3];
};
// Nothing unless an end of one wall is an end of the other.
std::optional<CornerPlace> PlaceInCorner(const TDbWall& first, const TDbWall& second, double firstLeg,
                                         double secondLeg);

class TDbCornerWin : public TDbEntity {
 public:
  VEK_CLASS(TDbCornerWin)
  // Seen from outside, the first leg runs to the left. Until walls take it in, they run along +y and +x.
  void SetCorner(const TADSGePoint3d& corner, double firstLeg, double secondLeg);
  void SetPlace(const CornerPlace& place) { Store(place_, place); }
  const CornerPlace& GetPlace() const { return place_; }
  void SetHeight(double height) { Store(height_, height); }

  double GetLeg(int wall) const;
  double GetDepth(int wall) const;  // thickness of the wall that holds the leg
  double GetHeight() const { return height_; }
  const CString& GetNumber() const { return number_; }
  virtual const wchar_t* GetSubKind() const { return L"转角窗"; }
  virtual int GetWallNum() const { return place_.walls[0].isNull() ? 0 : 2; }
  virtual AcDbObjectId GetWallId(int index) const { return place_.walls[index]; }
  // Open paths from jamb to jamb: inner edge, glass, middle, outer edge.
  void GetOutline(ZYGePoly2D& inner, ZYGePoly2D& glass, ZYGePoly2D& middle, ZYGePoly2D& outer) const;
  // A leg as an opening of its wall, without its place there.
  TOpeningData LegAsOpening() const;

  const wchar_t* GetDefaultLayer() const override { return L"WINDOW"; }
  int GetDefaultLayerColour() const override { return 7; }
  int IsValid() const override;
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  int GetSubTextNum() const override { return 1; }
  TSubText* GetSubText(int index) const override;
  double GetSubTextRotation(int index) const override;
  void SetSubText(int index, const wchar_t* text) override;
  void FileFields(AcDbDwgFiler& filer) override;
  void Changed(ObjectChange change) override;
  void AddHandGrips(std::vector<Grip>& grips) const override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // both jambs, corner
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

  void FileWindow(AcDbDwgFiler& filer);  // all but its place
  virtual double NumberedWidth() const;  // as usual numbers say it
  virtual Acad::ErrorStatus MoveJambs(const AcArray<int>& indices, const AcGeVector3d& offset);
  virtual ZYGePoly2D Edge(double outwards) const;  // 0 inner, 1 outer edge

 private:
  CentredText Number() const;

  CornerPlace place_;
  double height_ = FromMillimetres(1500), elevation_ = FromMillimetres(900);
  CString number_;
  AcDbObjectId textStyle_;
};
