// Transformations as double[4][4]: translation in the last column, applied as m * p.
#pragma once

#include "platform/kernel/geometry/point.h"

namespace VekExport {
// Block to drawing: moves the block's origin to 0, scales, turns, moves to the insertion point.
void ConstructMatrix(const TADSGePoint3d& origin, const TADSGePoint3d& insertion, double sx, double sy,
                     double sz, double rotation, double m[4][4]);
// a * b: b acts first; m may be a or b.
void SetToProductMatrix(double m[4][4], const double a[4][4], const double b[4][4]);
int ReverseMatrix3D(const double m[4][4], double inverse[4][4]);  // RTNORM; RTERROR: identity
}  // namespace VekExport

AcGeMatrix3d ToGeMatrix(const double m[4][4]);
void FromGeMatrix(const AcGeMatrix3d& m, double out[4][4]);
