// Entities as dots of the screen: the plan, or what is dragged over it. Many are painted piece by piece, so
// that the window answers meanwhile; until the new picture is ready the last one stands in, moved and scaled.
#pragma once

#include <QImage>
#include <QTransform>
#include <vector>

#include "platform/host/view/drawing_view.h"
#include "platform/host/view/painting.h"

class AcDbDatabase;

// A picture, and how the view stood for which it was painted.
struct Shot {
  QImage image;
  QTransform planToDots;
  void Draw(QPainter& painter, const QTransform& planToPixels) const;
};

class PlanImage {
 public:
  // Begins afresh: the current space of the drawing as the view shows it.
  void Start(AcDbDatabase& drawing, const PlanView& view);
  // Begins afresh: these entities on a ground as large as the view.
  void Start(const AcDbDatabase& drawing, const std::vector<AcDbObjectId>& entities, const Shot& ground,
             const PaintLook& look);
  // Paints on for about so long. True when the picture is complete.
  bool Work(int milliseconds);
  bool IsReady() const { return next_ >= steps_.size(); }
  // Adds one more entity to the picture. False: it or a part of it lies elsewhere than over most others, and
  // all must be painted afresh.
  bool Add(AcDbObjectId entity);
  void Clear() { *this = PlanImage(); }

  void Draw(QPainter& painter, const QTransform& planToPixels) const;
  bool IsDrawnFor(const QTransform& planToDots) const { return shown_.planToDots == planToDots; }

 private:
  void PaintNext(const std::function<bool()>& goOn);
  const AcDbDatabase* drawing_ = nullptr;
  PaintLook look_;
  Shot shown_, making_;
  std::vector<PaintStep> steps_;
  size_t next_ = 0;
};

QTransform PlanToPixels(const PlanView& view);
QTransform PlanToDots(const PlanView& view);
// As large as the view. Black where the format has no alpha.
QImage EmptyImage(const PlanView& view, QImage::Format format);
