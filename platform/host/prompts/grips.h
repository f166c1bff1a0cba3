// Grips: the points by which chosen entities are changed. Those of the selection made beforehand are shown; a
// click on one starts the command that moves it.
#pragma once

#include "platform/host/drawing/entity.h"

// All that the entity has, as moveGripPointsAt counts them.
std::vector<Grip> GripsOf(AcDbObjectId id);
// WCS. None while nothing is chosen, or more than can be told apart.
std::vector<AcGePoint3d> ShownGrips();

// False: no grip is shown near the WCS point.
bool StartMovingGrip(const AcGePoint3d& point);
// The command: all grips in one place move together, so that joined walls stay joined.
void MoveGrip();
