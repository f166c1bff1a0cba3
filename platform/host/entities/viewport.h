// VIEWPORT: a window in a layout through which model space is seen.
#pragma once

#include "platform/host/drawing/entity.h"

class AcDbViewport : public AcDbEntity {
 public:
  VEK_CLASS(AcDbViewport)
  // Each of a layout has its own; new ones get theirs when they join it.
  // 1: the layout's own view of its paper. Others get a number of their own when they join a layout.
  int number() const { return number_; }
  Acad::ErrorStatus setNumber(int number);
  const AcGePoint3d& centerPoint() const { return centre_; }
  Acad::ErrorStatus setCenterPoint(const AcGePoint3d& centre);
  double width() const { return width_; }
  Acad::ErrorStatus setWidth(double width);
  double height() const { return height_; }
  Acad::ErrorStatus setHeight(double height);
  double customScale() const;  // paper / model: 0.01 = 1:100
  Acad::ErrorStatus setCustomScale(double scale);
  AcGePoint2d viewCenter() const;  // model, in the view's own plane
  Acad::ErrorStatus setViewCenter(const AcGePoint2d& centre);
  double twistAngle() const { return twist_; }
  Acad::ErrorStatus setTwistAngle(double angle);
  bool isOn() const { return order_ != 0; }
  // Layers that this view alone hides.
  const std::vector<AcDbObjectId>& FrozenLayers() const { return frozenLayers_; }
  Acad::ErrorStatus SetFrozenLayers(const std::vector<AcDbObjectId>& layers);
  AcDbObjectId Outline() const { return outline_; }  // an entity on the sheet; null: a rectangle
  std::vector<AcGePoint3d> Frame() const;            // all round it on the sheet; chords for arcs
  AcGeMatrix3d ModelToPaper() const;
  void FileFields(AcDbDwgFiler& filer) override;
  AcRxObject* clone() const override;  // without the outline, which belongs to the original

 protected:
  bool DrawsDefinitions() const override { return false; }
  void subComplete() override;
  bool subWorldDraw(AcGiWorldDraw* draw) const override;  // its frame
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override;
  Acad::ErrorStatus subGetGripPoints(AcGePoint3dArray& points) const override;
  Acad::ErrorStatus subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) override;

 private:
  enum { HasOutline = 0x10000 };  // among the marks
  AcGeVector2d SeenTarget() const;
  std::vector<AcGePoint3d> Rectangle() const;
  AcGePoint3d centre_;
  double width_ = 0, height_ = 0, viewHeight_ = 0, twist_ = 0;
  // As files have them: the centre counts from the target. Every view is shown from above.
  AcGePoint2d viewCentre_;
  AcGePoint3d target_;
  AcGeVector3d direction_{0, 0, 1};
  int number_ = 0, marks_ = 0;
  int order_ = 1;  // among those on the sheet; 0: it is off
  std::vector<AcDbObjectId> frozenLayers_;
  AcDbObjectId outline_;
};
