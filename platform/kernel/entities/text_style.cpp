// Reads the XData of text styles.
#include "platform/kernel/entities/text_style.h"

#include <memory>

#include "platform/host/ads.h"

// Collects the ratios and the colour that a style's XData carries, in one pass that tells them
// apart by group code and order; LookOfPackageText() then lays the ratios over the host's look.
PackageStyle ReadPackageStyle(AcDbObjectId style) {
  PackageStyle found;
  const AcDbObject* record = LiveObject(style);
  if (!record) return found;
  const std::unique_ptr<resbuf, decltype(&acutRelRb)> data(record->xData(L"_VEK"), acutRelRb);
  int reals = 0;
  for (const resbuf* item = data.get(); item; item = item->rbnext) {
    if (item->restype == 1040 && item->resval.rreal > 0 && reals < 2)
      (reals == 0 ? found.westernHeight : found.westernWidth) = item->resval.rreal;
    // Counted even when not positive, so a zero as first real leaves the height at 1 and the next
    // still goes to the width.
    if (item->restype == 1040) reals++;
    if (item->restype == 1070) found.colour = item->resval.rint;
  }
  return found;
}

TextLook LookOfPackageText(AcDbObjectId style, double height, double widthFactor, double oblique) {
  TextLook look = LookOfStyle(style, height, widthFactor, oblique);
  const PackageStyle added = ReadPackageStyle(style);
  look.westernHeight = added.westernHeight;
  look.westernWidth = added.westernWidth;
  return look;
}
