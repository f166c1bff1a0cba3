// Stairs. The stair frame: x right, y up, origin in the insertion point, the lower left corner of the stair's
// outline, turned by the rotation. Left and right are seen when climbing; low is the first step. Lengths:
// drawing units.
#pragma once

#include <memory>

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/scale.h"

constexpr double kRailWidth = 60;  // mm of the building

// A flight in the stair frame.
struct StairFlight {
  TADSGePoint3d lowLeft;
  double climb = M_PI / 2;  // direction in which it climbs
  int steps = 9;
  bool partnerBelow = false;  // the flight that lies in line with this one is beyond its first step
};

// What a kind of stair consists of, in the stair frame.
struct StairPlan {
  std::vector<StairFlight> flights;
  std::vector<ZYGePoly2D> landings;  // closed
  std::vector<ZYGePoly2D> rails;     // closed ones stand between flights, open ones along them
  // Flights by their number in the order in which they are climbed. Stairs that fork have several ways.
  std::vector<std::vector<int>> ways;
};

// Its parts as they stand in the drawing, whole whatever a floor plan cuts off. WCS.
struct StairParts {
  std::vector<std::unique_ptr<class TDbLineStair>> flights;
  std::vector<ZYGePoly2D> landings;
  std::vector<ZYGePoly2D> rails;  // what they cover, closed
};

// What a stair is made from; not every kind uses everything.
struct StairSizes {
  double flightWidth = FromMillimetres(1200), stepWidth = FromMillimetres(280);
  double well = FromMillimetres(100), landingDepth = FromMillimetres(1200);
  std::vector<int> steps = {9, 9};  // of each flight
  int startSide = 0;
  enum Floor { Ground, Middle, Top };
  int floor = Ground;
  double cutStep = 5;  // where the break line stands, from the first step climbed
};

class TDbStair : public TDbEntity {
 public:
  VEK_CLASS(TDbStair)
  const TADSGePoint3d& GetLocation() const { return location_; }
  void SetLocation(const TADSGePoint3d& location) { Store(location_, location); }
  double GetRotation() const { return rotation_; }
  void SetRotation(double rotation) { Store(rotation_, rotation); }
  void SetSizes(const StairSizes& sizes) { Store(sizes_, sizes); }

  double GetStepWidth() const { return sizes_.stepWidth; }
  int GetStartSide() const { return sizes_.startSide; }
  unsigned char GetStairFlag() const { return static_cast<unsigned char>(sizes_.floor); }
  double GetSectStepNum() const { return sizes_.cutStep; }
  int GetStepNum1() const { return Steps(0); }
  int GetStepNum2() const { return Steps(1); }
  int GetStepNum3() const { return Steps(2); }
  int GetStepNum4() const { return Steps(3); }
  StairParts ExplodeTo() const;
  // Outer corners of the landings at the top; of a flight its own.
  virtual TADSGePoint3d GetUpLeft2d() const;
  virtual TADSGePoint3d GetUpRight2d() const;

  const wchar_t* GetDefaultLayer() const override { return L"STAIR"; }
  int GetDefaultLayerColour() const override { return 7; }
  int IsValid() const override {
    return sizes_.flightWidth > 0 && sizes_.stepWidth > 0 && !sizes_.steps.empty();
  }
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void FileFields(AcDbDwgFiler& filer) override;
  virtual StairPlan Plan() const = 0;

 protected:
  int Steps(size_t flight) const {
    return flight < sizes_.steps.size() ? sizes_.steps[flight] : sizes_.steps.back();
  }
  AcGeMatrix3d ToWorld() const;
  TADSGePoint3d ToWorld(const TADSGePoint3d& point) const { return ToWorld() * AcGePoint3d(point); }
  double FlightLength(int steps) const { return (steps - 1) * sizes_.stepWidth; }
  double RailOverFlight() const { return Millimetres(50); }
  // Mirrored it starts on the other side; else it looks the same.
  virtual bool StartsElsewhereWhenMirrored() const { return true; }

  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  // Insertion point, outline corners.
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

  TADSGePoint3d location_;
  double rotation_ = 0;
  StairSizes sizes_;
};

// One straight flight, as a stair of its own and as the scratch copy of a flight of others.
class TDbLineStair : public TDbStair {
 public:
  VEK_CLASS(TDbLineStair)
  TDbLineStair() { sizes_.steps = {9}; }
  TADSGePoint3d GetLowLeft2d() const { return Corner(0, 0); }
  TADSGePoint3d GetLowRight2d() const { return Corner(1, 0); }
  TADSGePoint3d GetUpLeft2d() const override { return Corner(0, 1); }
  TADSGePoint3d GetUpRight2d() const override { return Corner(1, 1); }
  ZYGePoly2D GetOutline2d() const;  // closed: lower left, lower right, upper right, upper left
  int GetStepNum() const { return Steps(0); }
  // 0 left side, 2 and 3 right side, running upwards, or towards a flight that continues this one.
  virtual ZYGeCurveSegment GetSideCurve2d(int side) const;
  void SetPartnerBelow(bool below) { Store(partnerBelow_, below); }
  StairPlan Plan() const override;
  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  bool StartsElsewhereWhenMirrored() const override { return false; }

 private:
  TADSGePoint3d Corner(int right, int up) const;
  bool partnerBelow_ = false;
};
