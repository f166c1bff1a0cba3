// Cuts what was drawn at the edge of a clip boundary.
#pragma once

#include "platform/host/drawing/picture.h"

// What shapes and pick curves from these on leave outside the polygon goes; in plan. Lines end and areas have
// their edge at the boundary; of texts each sign stays or goes as a whole, by its middle.
void ClipPicture(Picture& picture, const std::vector<AcGePoint3d>& boundary, size_t firstShape = 0,
                 size_t firstPickCurve = 0);
// Whether anything that the entity draws lies in all of the polygons.
bool IsInSight(const AcDbEntity& entity, const std::vector<std::vector<AcGePoint3d>>& boundaries);
