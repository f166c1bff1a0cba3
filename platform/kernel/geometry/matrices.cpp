// Transformations as double[4][4].
#include "platform/kernel/geometry/matrices.h"

#include <cstring>

AcGeMatrix3d ToGeMatrix(const double m[4][4]) {
  AcGeMatrix3d matrix;
  std::memcpy(matrix.entry, m, sizeof matrix.entry);
  return matrix;
}

void FromGeMatrix(const AcGeMatrix3d& m, double out[4][4]) {
  std::memcpy(out, m.entry, sizeof m.entry);
}

namespace VekExport {

void ConstructMatrix(const TADSGePoint3d& origin, const TADSGePoint3d& insertion, double sx, double sy,
                     double sz, double rotation, double m[4][4]) {
  AcGeMatrix3d scaled;
  scaled(0, 0) = sx, scaled(1, 1) = sy, scaled(2, 2) = sz;
  FromGeMatrix(AcGeMatrix3d::translation(insertion) * AcGeMatrix3d::rotation(rotation, AcGeVector3d::kZAxis) *
                   scaled * AcGeMatrix3d::translation(-origin),
               m);
}

void SetToProductMatrix(double m[4][4], const double a[4][4], const double b[4][4]) {
  FromGeMatrix(ToGeMatrix(a) * ToGeMatrix(b), m);
}

int ReverseMatrix3D(const double m[4][4], double inverse[4][4]) {
  const auto matrix = ToGeMatrix(m);
  const double volume = matrix.det();
  FromGeMatrix(matrix.inverse(), inverse);
  return volume != 0 && std::isfinite(volume) ? RTNORM : RTERROR;
}

}  // namespace VekExport
