// Small marks that several symbols end in. Lengths drawing units; directions are WCS angles.
#pragma once

#include "platform/kernel/entities/base/entity_base.h"

void DrawDot(ZYGiExplodeDrawBase& target, const TADSGePoint3d& centre, double diameter);
// Filled head with its tip at a point; direction: the way it looks.
void DrawArrowHead(ZYGiExplodeDrawBase& target, const TADSGePoint3d& tip, double direction, double length);
void DrawCross(ZYGiExplodeDrawBase& target, const TADSGePoint3d& centre, double direction, double size);
// A line with a width.
void DrawHeavyLine(ZYGiExplodeDrawBase& target, const TADSGePoint3d& from, const TADSGePoint3d& to,
                   double width);

inline constexpr double kHeavyLine = 0.5;  // ps
