// Cutting entities of the drawing along a closed outline. Outlines WCS.
#pragma once

#include <memory>
#include <optional>
#include <vector>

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
// inside 1 removes the inside, 0 the outside; the set then holds what is left. Curves and walls end at the
// outline. References to other drawings, and clipped ones, get a clip boundary. Texts and symbols go when
// nothing of them is left. All else, blocks as well, is cut as the lines that it shows.
void ClipEntitiesByPoly(const ZYGePoly2D& outline, TPickEntSet& entities, int inside);
}  // namespace VekExport2

// What an outline leaves of a path, and of a line, arc, circle or polyline as entities like it. Nothing when
// all of it is left.
std::optional<std::vector<ZYGePoly2D>> PartsLeft(const ZYGePoly2D& path, const ZYGePoly2D& outline,
                                                 bool removesInside);
std::optional<std::vector<std::unique_ptr<AcDbEntity>>> CurvesLeft(const AcDbEntity& curve,
                                                                   const ZYGePoly2D& outline,
                                                                   bool removesInside);
