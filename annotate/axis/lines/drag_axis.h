// Asks how far a new axis of a round grid lies from another one; copies of that one follow the pointer.
// Points UCS. Results: RTNORM, else nothing was given.
#pragma once

#include "platform/kernel/services/entity_sets.h"

// The angle between a ray and the new one, radians: pointed at, counting from the reference point, or typed
// in degrees.
int RotateEntityByDrag(const TEntitySet& axis, const wchar_t* prompt, const TADSGePoint3d& centre,
                       const TADSGePoint3d& reference, double& angle);
// The radius of the new arc or circle, pointed at or typed.
int ScaleEntityByDrag(const TEntitySet& axis, const wchar_t* prompt, const TADSGePoint3d& base,
                      double& radius);
