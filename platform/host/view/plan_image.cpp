// Paints entities in their drawing order, some dozens between two looks at the clock.
#include "platform/host/view/plan_image.h"

#include <QElapsedTimer>
#include <QPainter>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/finding/spatial_index.h"

// Paints a list of steps into an image, bit by bit, and draws that image under whatever view holds
// now. Start fills the list and sets next_ to 0; Work paints on from there until its time is up
// and copies making_ to shown_ once the list is done. Draw prefers shown_, so the last complete
// picture stands in meanwhile. Plans count y upwards and pixels downwards, hence the negative
// scale here.
QTransform PlanToPixels(const PlanView& view) {
  const double scale = 1 / view.PixelSize();
  return QTransform::fromTranslate(-view.Centre().x, -view.Centre().y) *
         QTransform(scale, 0, 0, -scale, view.Size().x / 2.0, view.Size().y / 2.0);
}

QTransform PlanToDots(const PlanView& view) {
  return PlanToPixels(view) * QTransform::fromScale(view.DotsPerPixel(), view.DotsPerPixel());
}

QImage EmptyImage(const PlanView& view, QImage::Format format) {
  const auto dots = [&](LONG pixels) { return static_cast<int>(std::ceil(pixels * view.DotsPerPixel())); };
  QImage image(dots(view.Size().x), dots(view.Size().y), format);
  image.fill(Qt::transparent);
  return image;
}

void Shot::Draw(QPainter& painter, const QTransform& planToPixels) const {
  painter.save();
  // Goes from the dots of the image back to the plan and from there to the pixels of the present
  // view, so an image made for another view is moved and scaled to its place.
  painter.setTransform(planToDots.inverted() * planToPixels, true);
  painter.drawImage(0, 0, image);
  painter.restore();
}

void PlanImage::Start(AcDbDatabase& drawing, const PlanView& view) {
  const auto low = view.ToWorld(0, view.Size().y), high = view.ToWorld(view.Size().x, 0);
  const auto space = drawing.tilemode() ? drawing.ModelSpaceId() : drawing.PaperSpaceId();
  auto entities = SpatialIndex::Of(drawing).Candidates(space, low, high);
  if (const auto* const block = AcDbBlockTableRecord::cast(LiveObject(space)))
    block->SortForDrawing(entities);
  std::erase_if(entities, [&](AcDbObjectId id) { return view.IsBlanked(id); });
  Start(drawing, entities, {EmptyImage(view, QImage::Format_RGB32), PlanToDots(view)},
        {.hairline = view.DotsPerPixel()});
}

void PlanImage::Start(const AcDbDatabase& drawing, const std::vector<AcDbObjectId>& entities,
                      const Shot& ground, const PaintLook& look) {
  drawing_ = &drawing;
  steps_ = StepsOf(entities);
  making_ = ground;
  look_ = look;
  next_ = 0;
}

void PlanImage::PaintNext(const std::function<bool()>& goOn) {
  QPainter painter(&making_.image);
  PicturePainter pictures(painter, *drawing_, look_);
  pictures.SetView(making_.planToDots, making_.image.rect());
  while (next_ < steps_.size() && goOn()) pictures.PaintResident(steps_[next_++]);
}

bool PlanImage::Work(int milliseconds) {
  if (!drawing_) return true;
  QElapsedTimer timer;
  timer.start();
  int painted = 0;
  // The clock is read only at the 64th question, the 128th and so on. Even Work(0) therefore
  // paints up to 63 steps.
  PaintNext([&] { return ++painted % 64 != 0 || timer.elapsed() < milliseconds; });
  if (!IsReady()) return false;
  shown_ = making_;
  return true;
}

bool PlanImage::Add(AcDbObjectId entity) {
  const auto placeOf = [](const PaintStep& step) {
    const auto* const found = AcDbEntity::cast(LiveObject(step.entity));
    return step.onTop ? DrawnPlace::OnTop : found ? found->GetDrawnPlace() : DrawnPlace::InTurn;
  };
  const auto added = StepsOf({entity});
  const auto place = placeOf(added.front());
  // What lies below would have to go under dots that are painted already, and several steps have
  // no single place in the list.
  if (place == DrawnPlace::Below || added.size() > 1) return false;
  // What lies on top of all is painted over it again.
  size_t at = steps_.size();
  while (place != DrawnPlace::OnTop && at > 0 && placeOf(steps_[at - 1]) == DrawnPlace::OnTop) at--;
  const bool wasReady = IsReady();
  steps_.insert(steps_.begin() + static_cast<ptrdiff_t>(at), added.front());
  // Goes back to the new step, so that it and what lies on top of it are painted. With ten steps
  // done, two of them on top, the new one comes at 8 and painting resumes there.
  next_ = std::min(next_, at);
  if (wasReady) Work(0);
  return true;
}

void PlanImage::Draw(QPainter& painter, const QTransform& planToPixels) const {
  const Shot& shot = shown_.image.isNull() ? making_ : shown_;
  if (!shot.image.isNull()) shot.Draw(painter, planToPixels);
}
