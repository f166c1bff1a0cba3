// Cutting entities of the drawing along a closed outline. Outlines WCS.
#pragma once

#include "platform/kernel/geometry/polygon.h"
#include "platform/kernel/services/entity_sets.h"

class AcDbPolyline;

namespace VekExport2 {
// Both empty their target first; bulges are converted, the closed flag is kept.
void PolyConvert(const AcDbPolyline& from, ZYGePoly2D& to);
void PolyConvert(const ZYGePoly2D& from, AcDbPolyline& to);

// Removes the part inside from LINEs, ARCs and CIRCLEs. What remains of them is added as new entities with
// the same properties, which `rests` gets; the cut and enclosed originals go to toErase, and the caller
// erases them.
int PolyClip(const TPickEntSet& entities, const ZYGePoly2D& outline, TPickEntSet& toErase,
             TPickEntSet& rests);
// inside 1 removes the inside, 0 the outside. Works on LINE, ARC, polylines and references (exploded when
// cut); the set then holds what is left.
void ClipEntitiesByPoly(const ZYGePoly2D& outline, TPickEntSet& entities, int inside);
}  // namespace VekExport2

namespace VekExport {
// What a WCS window encloses or crosses, whatever the UCS and the view. The first argument is always 1.
int GetSafeSelection(int one, const TADSGePoint3d& low, const TADSGePoint3d& high, const wchar_t* dxfNames,
                     TPickEntSet& entities);
}  // namespace VekExport
