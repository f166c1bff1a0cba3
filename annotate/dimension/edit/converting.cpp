// Conversion of the host's dimensions.
#include "annotate/dimension/edit/converting.h"

#include "platform/host/editor/commands.h"
#include "platform/kernel/entities/dimension/dimension.h"

// Lets editing commands take dimensions of both kinds, by one shared selection filter, a check for
// locked layers and a conversion of those of the host.
const TRBList& Dimensions() {
  static const TRBList filter(RTDXF0, L"DIMENSION,VEK_DIMENSION2");
  return filter;
}

bool IsLocked(const TEntitySet& dimension) {
  return IsLockedForEdits(dimension, L"\n不能修改尺寸标注!");
}

bool TakeDimension(const TEntitySet& picked, TEntitySet& dimension, bool linearOnly) {
  dimension = picked;
  if (picked.Is(L"DIMENSION") && !ConvertDim(picked, dimension)) {
    acutPrintf(L"\n不能转化ACAD尺寸标注对象!");
    return false;
  }
  // Looks at the outcome of the conversion, so it covers converted dimensions as well as picked
  // ones.
  if (linearOnly && !dimension.Is(L"VEK_DIMENSION2")) {
    acutPrintf(L"\n不是线性标注!");
    return false;
  }
  return true;
}
