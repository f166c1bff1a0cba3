// What an overall dimension takes over from those framed.
#pragma once

#include "annotate/frame/selection.h"
#include "platform/kernel/entities/dimension/dimension_look.h"

// Style and print scale of the dimension nearest to the first corner (both UCS); one of the package goes
// before those of the host, which have their own scale, else that in force. What they look like becomes a
// style with sizes on paper, "NAME$VEK". Style null: there is none.
struct MergedLook {
  DimensionStyle style;
  double printScale;
};
MergedLook GetMergedLook(const TADSGePoint3d& first, const TADSGePoint3d& opposite);
// That of the package's dimension at the first corner, else of the nearest one; 0 without any.
double GetMergedLayoutRotation(const PickedWindow& window);
