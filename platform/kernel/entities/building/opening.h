// Doors, windows and holes in walls. Lengths: drawing units; points WCS; angles radians.
#pragma once

#include <functional>
#include <optional>

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/entities/base/specialty_data.h"
#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/scale.h"

class TDbWall;

// A window that stands out of the wall.
class XBayWindow {
 public:
  int m_nKind = 0;  // kSideSlabs: slabs close its sides
  enum Kind { kSideSlabs = 4 };
  double depth = FromMillimetres(500);

  // Outlines as open paths: glass, frame, whole. The last runs jamb, front corner, front corner, jamb. point:
  // insertion point of the opening; outwards: direction in which the bay stands out; millimetre: of the
  // building, in drawing units.
  void GetPolyCurve(const TADSGePoint3d& point, double outwards, double width, double wallWidth,
                    int slabAtStart, int slabAtEnd, TDPtrList<ZYGePoly2D>& outlines, double insulation,
                    double millimetre = FromMillimetres(1)) const;
  // Closed outlines of the slabs at its two sides.
  void GetVertSlabPoly(const TADSGePoint3d& point, double outwards, double width, double wallWidth,
                       double slab, ZYGePoly2D& atStart, ZYGePoly2D& atEnd) const;
};

class TOpeningData {
 public:
  enum Kind {
    kDoor,
    kWindow,
    kHole,
    kArcWindow,
    kCorner = 5,
    kDoorWindow,
    kUnequalLeaves,
    kGroup,
    kExtended = 10
  };
  enum Flag {
    kHasDepth = 0x2,
    kNotDimensioned = 0x4,
    kNotCounted = 0x40,
    kNotCounted2 = 0x80,
    kSpecialShape = 0x800
  };
  enum SlabFlag { kSlabAtStart = 2, kSlabAtEnd = 4 };

  TADSGePoint3d insertion;  // on the middle of the thickness, at the wall's elevation
  double width = FromMillimetres(1500), height = FromMillimetres(1500);
  double elevation = FromMillimetres(900);  // of its bottom above the wall's
  int elevationBase = 0;                    // what its elevation names: 0 bottom, 1 centre, 2 top
  static constexpr const wchar_t* kElevationBases[] = {L"洞底标高", L"中心标高", L"洞顶标高"};
  double NamedElevation() const { return elevation + height * elevationBase / 2; }
  double depth = 0;     // of a hole that does not go through
  double rotation = 0;  // direction of the wall there
  int kind = kWindow;
  // Doors: 0 and 1 open to the left of the wall, 2 and 3 to the right; hinge at the end jamb for 0 and 3, at
  // the start jamb for 1 and 2.
  int sideCode = 0;
  double firstLeafWidth = 0;
  // One that no longer fits gets the usual share.
  double GetFirstLeaf() const {
    return firstLeafWidth > 0 && firstLeafWidth < width ? firstLeafWidth : width * 2 / 3;
  }
  CString number;
  bool isNumberTurned = false;    // to the other side of the wall than usual
  AcDbObjectId wallId;            // null: it stands in no wall
  double extensions[2] = {0, 0};  // kExtended: beyond the start and the end jamb
  int hasDeviceThick = 0;
  double deviceThick = 0;
  double slab = FromMillimetres(100);  // thickness of the slabs of a bay window
  std::optional<XBayWindow> bayWindow;
  unsigned m_wFlags = 0;
  unsigned m_nSlab = 0;
  unsigned m_wMark = 0;  // bit 0: a command has dealt with it

  // What the wall says: its thickness, how far its base line lies left of the middle, and the radius of the
  // middle line, + when the centre lies to the left; 0 = straight.
  double wallThickness = FromMillimetres(240), baseOffset = 0, wallRadius = 0;
  bool isWallTurned = false;  // a round one that was drawn the other way

  int IsLinear() const { return kind != kArcWindow || wallRadius == 0; }
  XBayWindow* GetBayWindow() { return bayWindow ? &*bayWindow : nullptr; }
  const XBayWindow* GetBayWindow() const { return bayWindow ? &*bayWindow : nullptr; }
  // Both jambs, the first towards the wall's start: on the middle of the thickness, and on the base line.
  void GetSidePoints(TADSGePoint3d& start, TADSGePoint3d& end) const;
  void GetSidePointsOnBase(TADSGePoint3d& start, TADSGePoint3d& end) const;
  // Halfway between the jambs, where a bay window stands; in a round wall off its middle line.
  TADSGePoint3d GetChordMiddle() const { return (At(-width / 2, 0) + At(width / 2, 0)) / 2; }
  // Puts it onto the middle of the wall's thickness, along the wall.
  void SettleIn(const TDbWall& wall);
  // Moves one jamb (0 towards the wall's start) along the wall by what the offset does so; the other one
  // stays. False: no width would be left, and nothing changes.
  bool MoveJamb(int end, const AcGeVector3d& offset);
  // Closed, counter-clockwise; edges 1 and 3 lie on the right and the left face.
  int GetOutlinePoly(double z, ZYGePoly2D& outline) const;
  void GetPCVector(double& alongWall, double& zero) const { alongWall = rotation, zero = 0; }
  double GetWallThickness() const { return wallThickness; }
  bool IsDoor() const { return kind == kDoor || kind == kDoorWindow || kind == kUnequalLeaves; }
  void FileFields(AcDbDwgFiler& filer);

 private:
  // The point of the opening that lies that far along it and that far left of the middle line.
  TADSGePoint3d At(double along, double left) const;
  // Places along the middle line of the wall, from the insertion point.
  TADSGePoint3d OnWall(double along, double left) const;
  double AlongWall(const TADSGePoint3d& point) const;
  double HalfWidth(int end) const;
  double WidthScale() const;  // lengths on the middle line against the width
};

struct CentredText;

class TDbOpening : public TDbEntity {
 public:
  VEK_CLASS(TDbOpening)
  VEK_EDIT_METHOD
  const TOpeningData& GetOpeningData() const { return data_; }
  TOpeningData& EditOpeningData() { return assertWriteEnabled(), data_; }

  CString GetSubKind() const;  // such as 门, 窗, 圆洞
  // A number that ends in the size, such as C1515, ends in the new one after the change.
  void ChangeSize(const std::function<void(TOpeningData&)>& change);
  // For one that is new in a drawing: where an axis strikes its number, that goes to the other side of the
  // wall.
  void KeepNumberOffAxes();
  // Holes.
  double GetHoleElevation() const;  // of what elevationBase names; millimetres
  TADSGePoint3d GetHoleCenterPoint() const { return data_.insertion; }
  int IsDeviceHole() const { return deviceHole_; }
  double GetDeviceThick() const { return data_.deviceThick; }
  const CString& GetStyle2dName() const { return styleName_; }

  void SetTextLayerId(AcDbObjectId layer) { Store(textLayer_, layer); }
  AcDbObjectId GetTextLayerId() const { return textLayer_; }  // of its number; null: that of the opening
  const TDbXDataMap* GetSpecialtyData() const override {
    return specialty_.IsEmpty() ? nullptr : &specialty_;
  }
  void SetSpecialtyValue(const wchar_t* key, int value);  // "holeType": 0 rectangle, 1 round, 2 special shape

  const wchar_t* GetDefaultLayer() const override { return L"WINDOW"; }
  int GetDefaultLayerColour() const override { return 7; }
  int IsValid() const override;
  Acad::ErrorStatus ExplodeOrDraw(ZYGiExplodeDrawBase& target) const override;
  void AddPickCurves(std::vector<DrawnPath>& curves) const override;  // the line between the jambs
  bool FilterGroup(int group, CString& value) const override;         // 71: the kind
  int GetSubTextNum() const override { return 1; }
  TSubText* GetSubText(int index) const override;
  double GetSubTextRotation(int index) const override;
  void SetSubText(int index, const wchar_t* text) override;
  void FileFields(AcDbDwgFiler& filer) override;
  void Changed(ObjectChange change) override;
  void AddHandGrips(std::vector<Grip>& grips) const override;

 protected:
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;  // insertion point, jambs
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

 private:
  CentredText Number() const;

  TOpeningData data_;
  AcDbObjectId textLayer_, textStyle_;
  int deviceHole_ = 0;
  CString styleName_;
  TDbXDataMap specialty_;
};
