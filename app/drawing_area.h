// The part of the window that shows the drawing: plan, chosen entities, previews and marks. Mouse and keys go
// to the editor; only moving the plan with the middle button is its own.
#pragma once

#include <QMouseEvent>
#include <QTimer>
#include <QWidget>

#include "platform/host/drawing/database.h"
#include "platform/host/view/overlay.h"

class DrawingArea : public QWidget, public DatabaseListener {
 public:
  DrawingArea();
  ~DrawingArea() override;

 protected:
  void paintEvent(QPaintEvent*) override;
  void resizeEvent(QResizeEvent*) override;
  void mouseMoveEvent(QMouseEvent* event) override;
  void leaveEvent(QEvent* event) override;
  void mousePressEvent(QMouseEvent* event) override;
  void mouseReleaseEvent(QMouseEvent* event) override;
  void mouseDoubleClickEvent(QMouseEvent* event) override;
  void wheelEvent(QWheelEvent* event) override;

  void EntityAppended(AcDbObjectId entity) override;
  void ObjectChanged(AcDbObjectId object, ObjectChange change) override;
  void DatabaseClosing(AcDbDatabase* database) override;

 private:
  void Follow();  // the current drawing and its view may be others now
  void PaintOn();
  void SendMouse(const QSinglePointEvent& event, unsigned message, int wheel = 0);

  AcDbDatabase* drawing_ = nullptr;
  PlanView* view_ = nullptr;
  PlanImage plan_;
  Overlay overlay_;
  bool stale_ = true;
  std::vector<AcDbObjectId> added_;
  QTimer work_;
  // Since the pointer came. Else the first press of a double click closed a list or dialog that lay above,
  // and the second one, with its release, means nothing here.
  bool wasPressed_ = false;
  QPointF heldPlan_;  // where the middle button last had the plan
};
