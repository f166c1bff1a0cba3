// Makes the masks, each for one shape and quarter of a dot, and blends them.
#include "platform/host/view/glyph_masks.h"

#include <QPainter>
#include <QPainterPath>

size_t GlyphMasks::KeyHash::operator()(const Key& key) const {
  size_t hash = reinterpret_cast<size_t>(key.glyph);
  // The two phases, 0 to 3 each, share one number: 2 and 3 give 11.
  for (const int part : {key.xx, key.xy, key.yx, key.yy, key.phaseX * 4 + key.phaseY})
    hash = hash * 1000003 ^ part;
  return hash;
}

GlyphMasks::Mask GlyphMasks::Make(const Key& key) const {
  const QTransform toDots(key.xx / 8.0, key.xy / 8.0, key.yx / 8.0, key.yy / 8.0, key.phaseX / 4.0,
                          key.phaseY / 4.0);
  QPainterPath path;
  for (const auto& contour : key.glyph->contours) {
    QPolygonF polygon;
    polygon.reserve(contour.size());
    for (const auto& p : contour) polygon << toDots.map(QPointF(p.x, p.y));
    path.addPolygon(polygon);
  }
  // Whole dots around the shape. It may begin left of or above 0, so the mask keeps its corner and
  // the painter is shifted by it.
  const QRect box = path.boundingRect().toAlignedRect();
  // A sign without area yields an empty mask, which is kept under its key like others and gives
  // Draw no rows to blend.
  if (box.isEmpty()) return {};
  QImage cover(box.size(), QImage::Format_Alpha8);
  cover.fill(0);
  QPainter painter(&cover);
  painter.setRenderHint(QPainter::Antialiasing);
  painter.translate(-box.topLeft());
  painter.fillPath(path, Qt::black);
  painter.end();
  return {box.left(), box.top(), cover};
}

void GlyphMasks::Draw(QImage& image, const QRect& area, const Glyph& glyph, const QTransform& toDots,
                      QRgb colour) {
  if (glyph.contours.empty()) return;
  const auto eighths = [](double value) { return static_cast<int>(std::lround(value * 8)); };
  // The place in quarters of a dot splits into whole dots (>> 2) and the phase (& 3): 10.6 gives
  // 42, so 10 dots and phase 2. Rounding down makes this hold left of 0 too: -0.3 gives -2, so -1
  // dot and phase 2.
  const int quarterX = static_cast<int>(std::floor(toDots.dx() * 4)),
            quarterY = static_cast<int>(std::floor(toDots.dy() * 4));
  const Key key{&glyph,
                eighths(toDots.m11()),
                eighths(toDots.m12()),
                eighths(toDots.m21()),
                eighths(toDots.m22()),
                quarterX & 3,
                quarterY & 3};
  auto found = masks_.find(key);
  if (found == masks_.end()) found = masks_.emplace(key, Make(key)).first;
  const auto& mask = found->second;
  const QRect target =
      QRect(QPoint(mask.left + (quarterX >> 2), mask.top + (quarterY >> 2)), mask.cover.size()) & area &
      image.rect();
  // Columns and rows of the mask that the area or the edge of the image cuts off.
  const int skipX = target.left() - mask.left - (quarterX >> 2),
            skipY = target.top() - mask.top - (quarterY >> 2);
  const int alpha = qAlpha(colour);
  for (int y = 0; y < target.height(); y++) {
    const uchar* cover = mask.cover.constScanLine(y + skipY) + skipX;
    auto* dots = reinterpret_cast<QRgb*>(image.scanLine(y + target.top())) + target.left();
    for (int x = 0; x < target.width(); x++) {
      const int over = cover[x] * alpha / 255, under = 255 - over;
      if (over == 0) continue;
      // Adding 127 rounds to the nearest value. The colour comes out multiplied by its cover, as
      // the premultiplied format wants it: opaque white with cover 128 on an empty dot gives 128
      // in each channel.
      const auto mix = [&](int above, int below) { return (above * over + below * under + 127) / 255; };
      dots[x] = qRgba(mix(qRed(colour), qRed(dots[x])), mix(qGreen(colour), qGreen(dots[x])),
                      mix(qBlue(colour), qBlue(dots[x])), mix(255, qAlpha(dots[x])));
    }
  }
}
