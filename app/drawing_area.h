// The part of the window that shows the drawing: plan, chosen entities, previews and marks. Mouse and keys go
// to the editor; only moving the plan with the middle button is its own.
#pragma once

#include <QMouseEvent>
#include <QTimer>
#include <QWidget>

#include "app/plan_image.h"
#include "platform/host/drawing/database.h"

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
  void PaintChosen(QPainter& painter);
  void PaintDragged(QPainter& painter);
  void PaintOverlay(QPainter& painter);
  void SendMouse(const QSinglePointEvent& event, unsigned message, int wheel = 0);

  AcDbDatabase* drawing_ = nullptr;
  PlanView* view_ = nullptr;
  PlanImage plan_, onTheWay_;
  std::shared_ptr<const std::vector<AcDbObjectId>> dragged_;  // of which onTheWay_ is
  bool stale_ = true;
  // Chosen entities, painted once: there may be thousands, and the pointer moves all the time.
  struct {
    QImage image;
    uint64_t version = 0;
    QTransform planToPixels;
  } chosen_;
  std::vector<AcDbObjectId> added_;
  QTimer work_;
  QPointF heldPlan_;  // where the middle button last had the plan
};
