// Paints entities in their drawing order, some dozens between two looks at the clock.
#include "app/plan_image.h"

#include <QElapsedTimer>
#include <QPainter>

#include "platform/host/drawing/database.h"
#include "platform/host/finding/spatial_index.h"
#include "platform/host/view/painting.h"

// Paints a plan into one image while another, the last complete one, is shown. Start fixes the
// centre, height and size of the new picture and collects its entities; Work paints on from next_
// until its time is up, and copies making_ to shown_ only once all are done. Draw fits shown_ to
// the view of the moment. Start keeps pointers to the drawing and the view, so both must outlive
// the painting.
QTransform PlanToPixels(const AcGePoint2d& centre, double height, const QSizeF& size) {
  // At height 300 and 800 by 600 pixels the scale is 2: the centre lands on (400, 300), and a
  // point 10 above it on y 280, as pixels count downwards.
  const double scale = size.height() / height;
  return QTransform::fromTranslate(-centre.x, -centre.y) *
         QTransform(scale, 0, 0, -scale, size.width() / 2, size.height() / 2);
}

void PlanImage::Start(AcDbDatabase& drawing, const PlanView& view) {
  drawing_ = &drawing;
  view_ = &view;
  making_ = {QImage(view.Size().x, view.Size().y, QImage::Format_RGB32), view.Centre(), view.Height()};
  making_.image.fill(Qt::black);
  const auto low = view.ToWorld(0, view.Size().y), high = view.ToWorld(view.Size().x, 0);
  entities_ = SpatialIndex::Of(drawing).Candidates(
      drawing.tilemode() ? drawing.ModelSpaceId() : drawing.PaperSpaceId(), low, high);
  next_ = 0;
}

void PlanImage::PaintNext(const std::function<bool()>& goOn) {
  QPainter painter(&making_.image);
  PicturePainter pictures(painter, *drawing_, PaintLook());
  const QRectF area(making_.image.rect());
  pictures.SetView(PlanToPixels(making_.centre, making_.height, area.size()), area);
  while (next_ < entities_.size() && goOn()) {
    const auto id = entities_[next_++];
    if (!view_->IsBlanked(id)) pictures.PaintResident(id);
  }
}

bool PlanImage::Work(int milliseconds) {
  if (!drawing_) return true;
  QElapsedTimer timer;
  timer.start();
  int painted = 0;
  // The clock is asked at every 64th call, so even Work(0) paints up to 63 entities.
  PaintNext([&] { return ++painted % 64 != 0 || timer.elapsed() < milliseconds; });
  if (!IsReady()) return false;
  shown_ = making_;
  return true;
}

void PlanImage::Add(AcDbObjectId entity) {
  entities_.push_back(entity);
  // True only if all before it was painted; otherwise the entity waits its turn in the list.
  if (next_ + 1 == entities_.size()) Work(0);
}

void PlanImage::Draw(QPainter& painter, const PlanView& view) const {
  const QSizeF size(view.Size().x, view.Size().y);
  painter.fillRect(QRectF(QPointF(), size), Qt::black);
  if (shown_.image.isNull()) return;
  const QTransform then = PlanToPixels(shown_.centre, shown_.height, shown_.image.size());
  const QTransform now = PlanToPixels(view.Centre(), view.Height(), size);
  painter.save();
  // Old pixels go back to the plan, and from there to the pixels of now.
  painter.setTransform(then.inverted() * now, true);
  painter.drawImage(0, 0, shown_.image);
  painter.restore();
}
