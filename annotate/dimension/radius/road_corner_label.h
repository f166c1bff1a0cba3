// How the radii of road corners are labelled: as a dimension or as a text, in metres in every drawing.
#pragma once

#include "platform/kernel/geometry/curve_segment.h"
#include "platform/windows/base/text.h"

struct RoadCornerLook {
  CString textStyle, textHeight;  // paper millimetres, with one decimal
  int precision = 2;              // decimals, 0 to 3
  int textDirection = 0;          // of texts: 0 along the UCS x axis, 1 along the arc
  bool isDimension = true;
  bool isEquation = false;  // R=12.0
};

// Looks for style and height in the package's list; those that there are change only when asked.
void LoadTextStyleDefaults(RoadCornerLook& look, bool replace);

// The dimension style of these labels in the current drawing. Its text style, height and decimals are those
// of the look.
AcDbObjectId EnsureDimStyle(RoadCornerLook& look);  // made when missing; null: it cannot be
void ApplyToDimStyle(const RoadCornerLook& look);   // both: nothing happens when it is missing
bool LoadFromDimStyle(RoadCornerLook& look);

CString RoadCornerText(double metres, const RoadCornerLook& look, const CString& suffix);
// Labels the arc at a point of it, WCS. Null: refused.
AcDbObjectId AddRoadCornerLabel(RoadCornerLook& look, const TADSGePoint3d& point, const ZYGeArc& arc);
