// Points, directions and distances as the commands use them, between the current UCS and the world.
#pragma once

#include "platform/kernel/geometry/point.h"
#include "platform/kernel/services/wide_text.h"

// displacement 1: the point is a vector and only turns. (0, 0, 0) when the editor refuses.
TADSGePoint3d UcsToWcs(TADSGePoint3d point, int displacement = 0);
TADSGePoint3d WcsToUcs(TADSGePoint3d point, int displacement = 0);
// Directions in radians, [0, 2pi). Of 0: the UCS x axis in the world, the layout rotation of new entities.
double UcsAngleToWcs(double angle);
double WcsAngleToUcs(double angle);

// A point of the world strictly inside the window that the user spanned by two corners, UCS.
bool IsInWindow(const TADSGePoint3d& point, const TADSGePoint3d& corner, const TADSGePoint3d& opposite);

// Within 1e-9 of a full turn: 0; else brought into [-1e-9, 2pi + 1e-9].
double NormalizeAngle(double angle);
double DirectionAngle(const TADSGePoint3d& from, const TADSGePoint3d& to);   // in plan, [0, 2pi)
TADSGePoint3d CrossProduct(const TADSGePoint3d& a, const TADSGePoint3d& b);  // of two vectors

TWCString FormatDistByLuprec(double value);     // with the drawing's decimals for lengths
TWCString FormatAngleByAuprec(double degrees);  // with the drawing's decimals for angles

inline constexpr int kAboveZero = 2 | 4;  // a flag for acedInitGet: neither 0 nor less
// Asks for a distance and offers the present one as "prompt<value>:". Result code of the input; the value
// changes only on RTNORM. flags as for acedInitGet.
int GetDistWithDefault(const wchar_t* prompt, double& value, int flags);
