// How the line of a radius or a diameter runs.
#pragma once

#include "platform/kernel/entities/dimension/radius_dimension.h"

// Outwards, where the circle has no room for the text, or for the line of a radius. room: du.
void ChooseLength(TDbRadiusDim& dimension, double room);
double TextWidth(const TDbRadiusDim& dimension);  // du
