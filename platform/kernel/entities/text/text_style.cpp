// Reads the XData of text styles.
#include "platform/kernel/entities/text/text_style.h"

#include <memory>

#include "platform/host/drawing/ads.h"

// Lays the style's own western ratios over the look from LookOfStyle: the first real of its XData
// sets the height, the second the width, and a missing record or value leaves the look as it was.
TextLook LookOfPackageText(AcDbObjectId style, double height, double widthFactor, double oblique) {
  TextLook look = LookOfStyle(style, height, widthFactor, oblique);
  const AcDbObject* record = LiveObject(style);
  if (!record) return look;
  const std::unique_ptr<resbuf, decltype(&acutRelRb)> data(record->xData(L"_VEK"), acutRelRb);
  double* ratio = &look.westernHeight;
  for (const resbuf* item = data.get(); item && ratio; item = item->rbnext) {
    if (item->restype != 1040) continue;
    if (item->resval.rreal > 0) *ratio = item->resval.rreal;
    // A real that is not positive still uses up its turn.
    ratio = ratio == &look.westernHeight ? &look.westernWidth : nullptr;
  }
  return look;
}
