// What an overall dimension takes over from those framed.
#pragma once

#include "annotate/frame/selection.h"

// The style of the dimension nearest to the first corner (both UCS); one of the package goes before those of
// the host, whose style gets a twin with sizes on paper, "NAME$VEK". Null: there is none.
AcDbObjectId GetMergedDimStyle(const TADSGePoint3d& first, const TADSGePoint3d& opposite);
// That of the package's dimension at the first corner, else of the nearest one; 0 without any.
double GetMergedLayoutRotation(const PickedWindow& window);
