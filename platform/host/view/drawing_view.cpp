// The camera over the plan and the marks that lie over it.
#include "platform/host/view/drawing_view.h"

#include <algorithm>

void PlanView::Look(const AcGePoint2d& centre, double height) {
  // Written as !(height > 0) so that NaN is turned away too. A height of 0 would make PixelSize 0,
  // by which ToPixel divides.
  if (!(height > 0) || !std::isfinite(height) || !std::isfinite(centre.x) || !std::isfinite(centre.y)) return;
  centre_ = centre;
  height_ = height;
  isChosen_ = true;
  Changed(true);
}

void PlanView::LookAt(const AcDbExtents& extents) {
  if (extents.IsEmpty()) return;
  const auto &low = extents.minPoint(), &high = extents.maxPoint();
  // The height that shows the whole box in a window of these proportions: at 1200 x 800 a box of
  // 300 x 100 needs 300 * 800 / 1200 = 200, and 210 with the margin. A box without size keeps the
  // height.
  const double tall = std::max(high.y - low.y, (high.x - low.x) * size_.y / size_.x);
  Look({(low.x + high.x) / 2, (low.y + high.y) / 2}, tall > 0 ? tall * 1.05 : height_);
}

void PlanView::SetSize(int width, int height, double dotsPerPixel) {
  // What stands in the middle stays there, as large as before.
  const double pixel = PixelSize();
  // At least one pixel each way, since PixelSize and LookAt divide by the size.
  size_.x = std::max(1, width);
  size_.y = std::max(1, height);
  height_ = pixel * size_.y;
  dotsPerPixel_ = dotsPerPixel;
  Changed(true);
}

AcGePoint3d PlanView::ToWorld(double x, double y) const {
  const double pixel = PixelSize();
  // Pixels count downwards and the plan upwards, hence the minus for y.
  return {centre_.x + (x - size_.x / 2.0) * pixel, centre_.y - (y - size_.y / 2.0) * pixel, 0};
}

AcGePoint2d PlanView::ToPixel(const AcGePoint3d& point) const {
  const double pixel = PixelSize();
  return {size_.x / 2.0 + (point.x - centre_.x) / pixel, size_.y / 2.0 - (point.y - centre_.y) / pixel};
}

void PlanView::Highlight(AcDbObjectId entity, bool on) {
  if (entity.isNull()) return;
  // True where the set stays as it was: then the version must not grow, as Overlay would paint its
  // image of the chosen entities again for nothing.
  if (on ? !highlighted_.insert(entity).second : highlighted_.erase(entity) == 0) return;
  highlightVersion_++;
  Changed(false);
}

void PlanView::Blank(AcDbObjectId entity, bool on) {
  if (on ? blanked_.insert(entity).second : blanked_.erase(entity) > 0) Changed(true);
}

void PlanView::AddLine(const ScreenLine& line) {
  const auto same = std::find_if(lines_.begin(), lines_.end(), [&](const ScreenLine& old) {
    return old.colour == -1 && line.colour == -1 && old.from == line.from && old.to == line.to;
  });
  if (same != lines_.end())
    lines_.erase(same);
  else
    lines_.push_back(line);
  Changed(false);
}

void PlanView::Show(Guide guide) {
  guide_ = std::move(guide);
  Changed(false);
}

void PlanView::ShowOutline(Picture outline) {
  outline_ = std::move(outline);
  Changed(false);
}

void PlanView::Redraw() {
  lines_.clear();
  blanked_.clear();
  Changed(true);
}

static PlanView* current = nullptr;

PlanView& CurrentView() {
  static PlanView own;
  return current ? *current : own;
}

void SetCurrentView(PlanView* view) {
  // Only the address is kept, so a view has to be replaced here, by another one or by null, before
  // it goes.
  current = view;
}
