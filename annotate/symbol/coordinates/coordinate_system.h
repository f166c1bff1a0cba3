// Where north is, and where the coordinates begin: asked for in the drawing. Directions WCS, radians.
#pragma once

#include <optional>

#include "platform/windows/base/text.h"

// By two points or from two marks; present: the angle that the prompt shows, degrees.
std::optional<double> AskForNorth(const CString& present);
// A point of the drawing gets the coordinates that the user types, in drawing units: the UCS moves, or the
// whole model.
void SetUserOrigin();
void MoveModelInWorld(double north);
