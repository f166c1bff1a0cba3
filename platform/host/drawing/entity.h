// What every entity of a drawing can do; all of it works on free entities too. Points WCS, angles radians.
// The plain names call the sub... ones, which classes override.
#pragma once

#include <memory>

#include "platform/host/drawing/picture.h"
#include "platform/host/geometry/plan_curve.h"

class AcDbBlockReference;

class AcCmTransparency {
 public:
  void setAlpha(int value) { alpha = value; }
  int alpha = 255;
};

// Where an entity stands among those of its space or block, whatever came first.
enum class DrawnPlace {
  InTurn,  // most: what came first is drawn first
  Below,   // before the first that lies above: walls
  Above,   // columns
  OnTop,   // after all others
};

// What the user's hand takes where several grips lie in one place: all, but for these.
enum class GripKind {
  Usual,
  Alone,     // whatever else lies there stays
  Foremost,  // secondary ones that lie there stay, unless another entity has only usual ones there
  Secondary,
};
struct Grip {
  AcGePoint3d point;
  GripKind kind = GripKind::Usual;
  // Unit vector: a typed distance goes along this, or straight across; so do rows that are dragged freely,
  // and all that is held with a dimension line. 0: towards the pointer.
  AcGeVector3d along = {};
  // Rows of dimensions that are held with it go where it really went, but where one of those goes that
  // outrank it, if that is held, too, or a line that is dragged aside by its middle.
  bool leads = false;
  std::vector<AcDbObjectId> outrankedBy = {};
  // Where it moves a whole window: rows that are held at the jambs go along, too, while it stays in this
  // wall.
  AcDbObjectId wall = {};
};

class AcDbEntity : public AcDbObject {
 public:
  VEK_CLASS(AcDbEntity)

  // The name of its kind in drawing files and filters.
  virtual const wchar_t* DxfName() const { return isA()->dxfName(); }

  CString layer() const;  // name
  AcDbObjectId layerId() const { return layer_; }
  Acad::ErrorStatus setLayer(AcDbObjectId id, bool subentities = true, bool allowHidden = false);
  Acad::ErrorStatus setLayer(const wchar_t* name, bool subentities = true, bool allowHidden = false);
  int colorIndex() const { return colour_; }
  int DrawnColour() const { return trueColour_ < 0 ? colour_ : 0x1000000 + trueColour_; }
  Acad::ErrorStatus setColorIndex(int index, bool subentities = true);
  void SetDrawnColour(int colour);  // as DrawnColour tells it
  CString linetype() const;
  AcDbObjectId linetypeId() const { return linetype_; }  // null: ByLayer
  Acad::ErrorStatus setLinetype(AcDbObjectId id, bool subentities = true);
  Acad::ErrorStatus setLinetype(const wchar_t* name, bool subentities = true);
  double linetypeScale() const { return linetypeScale_; }
  Acad::ErrorStatus setLinetypeScale(double scale, bool subentities = true);
  int lineweight() const { return lineweight_; }  // as in ShapeLook
  void setLineweight(int weight);
  AcDb::Visibility visibility() const { return visibility_; }
  Acad::ErrorStatus setVisibility(AcDb::Visibility visibility, bool subentities = true);
  AcCmTransparency transparency() const { return transparency_; }
  Acad::ErrorStatus setTransparency(const AcCmTransparency& transparency, bool subentities = true);
  Acad::ErrorStatus setPropertiesFrom(const AcDbEntity* entity, bool subentities = true);
  void setDatabaseDefaults(AcDbDatabase* database = nullptr);  // fills in what is not set: layer, styles
  // The block or space that it lies in; attributes lie in that of their reference.
  AcDbObjectId blockId() const;

  // What it draws now. Kept until the entity changes; recorded afresh while somebody writes it.
  const Picture& GetPicture() const;
  bool worldDraw(AcGiWorldDraw* draw) const { return subWorldDraw(draw); }
  void draw() const;  // view only
  Acad::ErrorStatus highlight() const;
  Acad::ErrorStatus unhighlight() const;
  void recordGraphicsModified(bool modified = true) const;

  Acad::ErrorStatus transformBy(const AcGeMatrix3d& m);
  Acad::ErrorStatus getTransformedCopy(const AcGeMatrix3d& m, AcDbEntity*& copy) const;  // the caller owns it
  Acad::ErrorStatus getGeomExtents(AcDbExtents& extents) const { return subGetGeomExtents(extents); }
  // New free pieces in drawing order, owned by the caller; the source stays.
  Acad::ErrorStatus explode(AcArray<void*>& pieces) const { return subExplode(pieces); }
  // Appends crossings, in plan, with z of this entity; none found is eOk. Contract of the modes:
  // AcDb::Intersect.
  Acad::ErrorStatus intersectWith(const AcDbEntity* other, AcDb::Intersect mode,
                                  AcGePoint3dArray& points) const {
    return subIntersectWith(other, mode, points);
  }
  Acad::ErrorStatus getGripPoints(AcGePoint3dArray& points) const { return subGetGripPoints(points); }
  Acad::ErrorStatus getGripPoints(AcGePoint3dArray& points, AcArray<int>& snapModes,
                                  AcArray<int>& geomIds) const {
    return (void)snapModes, (void)geomIds, subGetGripPoints(points);
  }
  Acad::ErrorStatus moveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset);
  // Appends further grips for the user's hand only. moveGripPointsAt counts them on behind the others, which
  // stand there already.
  virtual void AddHandGrips(std::vector<Grip>& grips) const { (void)grips; }
  // Which of them, or of further ones behind them that nobody sees, go along when the other entity, chosen
  // with this one, is dragged by a grip there.
  virtual AcArray<int> GripsFollowing(const AcDbEntity& other, const AcGePoint3d& grip) const {
    return (void)other, (void)grip, AcArray<int>();
  }
  Acad::ErrorStatus getStretchPoints(AcGePoint3dArray& points) const { return subGetStretchPoints(points); }

  void FileFields(AcDbDwgFiler& filer) override;

  // Hooks through which the host serves entity classes that it does not know.
  // Follows a transformation that scaled it as a part of something larger, such as a reference that was taken
  // apart: line types and what has a size on paper grow as well, and lengths are told as before.
  virtual void ScaleLook(const AcGeMatrix3d& m) { setLinetypeScale(linetypeScale_ * m.scale()); }
  // Windows and fences only.
  virtual void AddPickCurves(std::vector<DrawnPath>& curves) const { (void)curves; }
  // A further filter group (71 of an opening): text form of its value, or false when the class has none.
  virtual bool FilterGroup(int group, CString& value) const { return (void)group, (void)value, false; }
  virtual bool SetFilterGroup(int group, const CString& value) { return (void)group, (void)value, false; }
  // As a reference, when it shows a block; null: it shows none.
  virtual std::shared_ptr<const AcDbBlockReference> AsReference() const { return nullptr; }
  // What the user erases or moves with it, whatever layer that is on.
  virtual std::vector<AcDbObjectId> ErasedWith() const { return {}; }
  virtual DrawnPlace GetDrawnPlace() const { return DrawnPlace::InTurn; }
  using EditMethod = int (*)(AcDbObjectId);
  virtual EditMethod GetEditMethod() const { return nullptr; }  // user edit, double click

 protected:
  virtual bool subWorldDraw(AcGiWorldDraw* draw) const = 0;  // true: complete
  virtual Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) = 0;
  virtual Acad::ErrorStatus subGetGeomExtents(AcDbExtents& extents) const;  // of what is drawn
  virtual Acad::ErrorStatus subExplode(AcArray<void*>& pieces) const;       // refused
  virtual Acad::ErrorStatus subIntersectWith(const AcDbEntity* other, AcDb::Intersect mode,
                                             AcGePoint3dArray& points) const;
  virtual Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const;
  virtual Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset);
  virtual Acad::ErrorStatus subGetStretchPoints(AcGePoint3dArray& points) const;
  virtual std::vector<AcDbObjectId> subEntities() const { return {}; }  // attributes of a reference
  // True for pictures that styles or definitions have a part in: they are recorded afresh after these change.
  virtual bool DrawsDefinitions() const { return true; }
  virtual void subSetDefaults(AcDbDatabase& database) { (void)database; }  // fills in missing styles

 private:
  AcDbObjectId layer_, linetype_;
  int colour_ = 256;
  int trueColour_ = -1;  // 0xRRGGBB; -1: none
  double linetypeScale_ = 1;
  int lineweight_ = -1;
  AcDb::Visibility visibility_ = AcDb::kVisible;
  AcCmTransparency transparency_;
  mutable std::unique_ptr<Picture> picture_;
  mutable uint32_t pictureChange_ = 0;
  mutable uint64_t pictureDefinitions_ = 0;
  friend class AcDbDatabase;
  friend class SpatialIndex;
  friend class AcDbObject;
};

// Everything here follows from Curves(); classes with a better way override it.
class AcDbCurve : public AcDbEntity {
 public:
  VEK_CLASS(AcDbCurve)
  // The straight pieces and arcs in plan, from start to end. By default those of the exploded pieces.
  virtual std::vector<PlanCurve> Curves() const;
  virtual Acad::ErrorStatus getStartPoint(AcGePoint3d& point) const;
  virtual Acad::ErrorStatus getEndPoint(AcGePoint3d& point) const;
  // extend: the first and last piece go on beyond their ends.
  virtual Acad::ErrorStatus getClosestPointTo(const AcGePoint3d& given, AcGePoint3d& on,
                                              bool extend = false) const;
  virtual bool isClosed() const { return false; }
  virtual Acad::ErrorStatus getArea(double& area) const;
  // Distances and parameters along the curve; of a polyline the integer part of the parameter is the segment.
  virtual Acad::ErrorStatus getPointAtDist(double distance, AcGePoint3d& point) const;
  virtual Acad::ErrorStatus getParamAtPoint(const AcGePoint3d& point, double& parameter) const;
  virtual Acad::ErrorStatus getPointAtParam(double parameter, AcGePoint3d& point) const;
  virtual Acad::ErrorStatus getFirstDeriv(const AcGePoint3d& at, AcGeVector3d& direction) const;
  virtual Acad::ErrorStatus getSplitCurves(const AcGePoint3dArray& points, AcArray<void*>& pieces) const;
};
