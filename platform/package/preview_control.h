// A static control that shows entities of a scratch drawing, painted as the drawing view paints them.
#pragma once

#include "platform/host/drawing/block.h"
#include "platform/windows/controls/controls.h"

class AcGsModel {};

// Where the preview looks, and at what.
class AcGsView {
 public:
  enum Projection { kParallel = 0, kPerspective = 1 };  // always seen from above
  void setView(const AcGePoint3d& position, const AcGePoint3d& target, const AcGeVector3d& up,
               double fieldWidth, double fieldHeight, Projection projection = kParallel);
  // A record of a drawing; it may be closed afterwards.
  bool add(const AcDbBlockTableRecord* block, AcGsModel* model);
  void eraseAll() { blocks_.clear(); }

 private:
  friend class CGsPreviewCtrl;
  AcGePoint3d target_;
  AcGeVector3d up_{0, 1, 0};
  double width_ = 100, height_ = 100;
  std::vector<AcDbObjectId> blocks_;
};

class CGsPreviewCtrl : public CStatic {
  DECLARE_DYNAMIC(CGsPreviewCtrl)
 public:
  BOOL init(BOOL withView);  // FALSE: it stands on no control
  void clearAll();           // shows nothing until something is added
  AcGsView* view() { return &view_; }
  AcGsModel* model() { return &model_; }

 protected:
  void OnPaint();
  DECLARE_MESSAGE_MAP()

 private:
  AcGsView view_;
  AcGsModel model_;
};
