// The plan as pixels. A large drawing is painted piece by piece, so that the window answers meanwhile; until
// the new picture is ready the last one stands in, moved and scaled.
#pragma once

#include <QImage>
#include <vector>

#include "platform/host/view/drawing_view.h"

class AcDbDatabase;

class PlanImage {
 public:
  // Begins afresh: the current space of the drawing as the view shows it.
  void Start(AcDbDatabase& drawing, const PlanView& view);
  // Paints on for about so long. True when the picture is complete.
  bool Work(int milliseconds);
  bool IsReady() const { return next_ >= entities_.size(); }
  // Adds one more entity on top of a complete picture.
  void Add(AcDbObjectId entity);
  void Clear() { *this = PlanImage(); }

  void Draw(QPainter& painter, const PlanView& view) const;

 private:
  struct Shot {
    QImage image;
    AcGePoint2d centre;
    double height = 1;
  };
  void PaintNext(const std::function<bool()>& goOn);
  const AcDbDatabase* drawing_ = nullptr;
  const PlanView* view_ = nullptr;
  Shot shown_, making_;
  std::vector<AcDbObjectId> entities_;
  size_t next_ = 0;
};

// The plan to pixels of a picture as large as the view.
QTransform PlanToPixels(const AcGePoint2d& centre, double height, const QSizeF& size);
