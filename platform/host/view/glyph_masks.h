// Small glyphs as ready pixels: a drawing repeats the same few thousand signs, and filling outlines is slow.
#pragma once

#include <QImage>
#include <QTransform>

#include "platform/host/text/glyphs.h"

class GlyphMasks {
 public:
  // Blends the glyph onto a 32-bit image. toDots: unit field of the glyph to dots of the image. Dots outside
  // the area stay. The glyph must live as long as this object.
  void Draw(QImage& image, const QRect& area, const Glyph& glyph, const QTransform& toDots, QRgb colour);
  static bool Fits(const QImage& image) {
    return image.format() == QImage::Format_RGB32 || image.format() == QImage::Format_ARGB32_Premultiplied;
  }

 private:
  struct Key {
    const Glyph* glyph;
    int xx, xy, yx, yy;  // the shape, in eighths of a dot
    int phaseX, phaseY;  // the place within a dot, in quarters
    bool operator==(const Key&) const = default;
  };
  struct KeyHash {
    size_t operator()(const Key& key) const;
  };
  struct Mask {
    int left, top;
    QImage cover;  // 8 bits a dot
  };
  Mask Make(const Key& key) const;
  std::unordered_map<Key, Mask, KeyHash> masks_;
};
