// Which way is north in the plan. Directions WCS, radians.
#pragma once

#include "platform/kernel/geometry/point.h"

// As the marks of world coordinates have it, else that of the first north arrow, else up. Where the plan has
// neither, those in its references tell.
double ModelNorth();
// The same as it is seen at a place of the current space, WCS: views of a sheet may turn the plan.
double NorthAt(const TADSGePoint3d& place);
// The user says where it is. That counts as long as neither marks nor an arrow tell anything new.
void ChooseNorth(double north);
