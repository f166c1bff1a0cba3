// Lengths of the lines of radii and diameters.
#include "annotate/dimension/radius/radius_line.h"

#include "platform/kernel/entities/text/text.h"

double TextWidth(const TDbRadiusDim& dimension) {
  TDbText text;
  dimension.GetDimText(text);
  return text.GetExtents(kDrawn).x;
}

// A radius line that is longer than the room keeps its length and flips. For a diameter the text
// width decides, and the flipped line gets one and a half times that width.
void ChooseLength(TDbRadiusDim& dimension, double room) {
  if (!dimension.IsDiameter()) {
    if (const double length = dimension.GetDimLen(kDrawn); length > room)
      dimension.SetDimLen(-length, kDrawn);
    return;
  }
  if (const double width = TextWidth(dimension); width > room) dimension.SetDimLen(-1.5 * width, kDrawn);
}
