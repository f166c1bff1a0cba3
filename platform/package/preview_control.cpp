// Paints the blocks of a scratch drawing into the control, as large as the field allows.
#include "platform/package/preview_control.h"

#include <QImage>

#include "platform/host/view/painting.h"
#include "platform/windows/painting/device_context.h"

// Stores where to look and which blocks to show, and paints them into an image that is then drawn
// on the control. setView and add cause no repaint, so the caller invalidates after them; clearAll
// does so itself. Position and projection are not used.
void AcGsView::setView(const AcGePoint3d&, const AcGePoint3d& target, const AcGeVector3d& up,
                       double fieldWidth, double fieldHeight, Projection) {
  target_ = target;
  up_ = up;
  width_ = fieldWidth;
  height_ = fieldHeight;
}

bool AcGsView::add(const AcDbBlockTableRecord* block, AcGsModel*) {
  if (!block || block->objectId().isNull()) return false;
  blocks_.push_back(block->objectId());
  return true;
}

IMPLEMENT_DYNAMIC(CGsPreviewCtrl, CStatic)
BEGIN_MESSAGE_MAP(CGsPreviewCtrl, CStatic)
ON_WM_PAINT()
END_MESSAGE_MAP()

BOOL CGsPreviewCtrl::init(BOOL) {
  return GetSafeHwnd() != nullptr;
}

void CGsPreviewCtrl::clearAll() {
  view_.eraseAll();
  Invalidate();
}

void CGsPreviewCtrl::OnPaint() {
  CRect client;
  GetClientRect(client);
  if (client.IsRectEmpty()) return;
  QImage image(client.Width(), client.Height(), QImage::Format_RGB32);
  image.fill(Qt::black);
  // The smaller ratio lets the whole field fit: 200 x 100 in 300 x 200 dots gives min(1.5, 2) =
  // 1.5. The lower bound avoids dividing by zero.
  const double scale = std::min(client.Width() / std::max(view_.width_, 1e-9),
                                client.Height() / std::max(view_.height_, 1e-9));
  // Applied from left to right: target to the origin, up direction upright, then scaled, with y
  // flipped because image rows grow downwards.
  const QTransform toDots = QTransform::fromTranslate(-view_.target_.x, -view_.target_.y) *
                            QTransform().rotateRadians(std::atan2(view_.up_.x, view_.up_.y)) *
                            QTransform(scale, 0, 0, -scale, client.Width() / 2.0, client.Height() / 2.0);
  QPainter painter(&image);
  for (const auto block : view_.blocks_) {
    const auto* drawing = block.database();
    if (!drawing) continue;
    PicturePainter pictures(painter, *drawing, PaintLook());
    pictures.SetView(toDots, image.rect());
    pictures.PaintBlock(block);
  }
  // The painter must let go of the image before it is drawn.
  painter.end();
  CPaintDC dc(this);
  dc.DrawImage(image, client);
}
