// Vectors and matrices in space.
#include "platform/host/geometry/geometry_values.h"

#include <algorithm>
#include <cstring>
#include <numbers>

// Does the arithmetic of vectors and affine matrices. Tests on direction first bring vectors to
// unit length, so that the tolerance measures direction and not size; a vector too short for that
// becomes zero. The setters for rotation, scaling and mirroring start from identity, fill the
// linear part and call KeepPoint last to derive the translation. rotateBy and transformBy end in
// the two matrix products at the bottom, one for points and one for vectors.
static constexpr double kFullTurn = 2 * std::numbers::pi;

AcGeTol AcGeContext::gTol;
// constinit has these built at compile time, so static objects elsewhere can use them during their
// own start-up.
constinit const AcGePoint3d AcGePoint3d::kOrigin;
constinit const AcGeVector3d AcGeVector3d::kIdentity;
constinit const AcGeVector3d AcGeVector3d::kXAxis(1, 0, 0);
constinit const AcGeVector3d AcGeVector3d::kYAxis(0, 1, 0);
constinit const AcGeVector3d AcGeVector3d::kZAxis(0, 0, 1);
const AcGeMatrix3d AcGeMatrix3d::kIdentity;

// Expects an angle at most one turn below zero: -pi/2 becomes 3pi/2. A tiny negative angle can
// round up to the full turn itself, which the last line turns into 0 to keep the range half open.
static double InOneTurn(double angle) {
  if (angle < 0) angle += kFullTurn;
  return angle >= kFullTurn ? 0 : angle;
}

double AcGeVector2d::angle() const {
  return x == 0 && y == 0 ? 0 : InOneTurn(std::atan2(y, x));
}

AcGeVector2d AcGeVector2d::normal(const AcGeTol& tol) const {
  const double size = length();
  return size <= tol.equalVector() ? AcGeVector2d() : *this * (1 / size);
}

bool AcGeVector2d::isParallelTo(const AcGeVector2d& o, const AcGeTol& tol) const {
  return AcGeVector3d(x, y).isParallelTo({o.x, o.y}, tol);
}

// Two zero vectors count as parallel; a zero and a longer one do not, because their normals differ
// by 1.
bool AcGeVector3d::isParallelTo(const AcGeVector3d& o, const AcGeTol& tol) const {
  const auto a = normal(tol), b = o.normal(tol);
  return a.isEqualTo(b, tol) || a.isEqualTo(-b, tol);
}

bool AcGeVector3d::isCodirectionalTo(const AcGeVector3d& o, const AcGeTol& tol) const {
  return normal(tol).isEqualTo(o.normal(tol), tol);
}

bool AcGeVector3d::isPerpendicularTo(const AcGeVector3d& o, const AcGeTol& tol) const {
  return std::fabs(normal(tol).dotProduct(o.normal(tol))) <= tol.equalVector();
}

// atan2 needs no unit vectors and stays precise near 0 and pi, where acos of the dot product loses
// digits.
double AcGeVector3d::angleTo(const AcGeVector3d& o) const {
  return std::atan2(crossProduct(o).length(), dotProduct(o));
}

// From x to -y about z, the plain angle is pi/2 and the cross product points to -z, so the result
// is 3pi/2. Opposite vectors have a zero cross product and give pi.
double AcGeVector3d::angleTo(const AcGeVector3d& o, const AcGeVector3d& ref) const {
  const double angle = angleTo(o);
  return crossProduct(o).dotProduct(ref) < 0 ? InOneTurn(kFullTurn - angle) : angle;
}

AcGeVector3d AcGeVector3d::perpVector() const {
  if (x == 0 && y == 0) return kXAxis;  // a vertical one: any plan vector is at right angles
  return {-y, x, 0};
}

AcGeVector3d AcGeVector3d::normal(const AcGeTol& tol) const {
  const double size = length();
  return size <= tol.equalVector() ? AcGeVector3d() : *this / size;
}

AcGeVector3d& AcGeVector3d::normalize(const AcGeTol& tol) {
  return *this = normal(tol);
}

AcGeVector3d& AcGeVector3d::rotateBy(double angle, const AcGeVector3d& axis) {
  return transformBy(AcGeMatrix3d::rotation(angle, axis));
}

AcGeVector3d& AcGeVector3d::transformBy(const AcGeMatrix3d& m) {
  return *this = m * *this;
}
AcGePoint3d& AcGePoint3d::transformBy(const AcGeMatrix3d& m) {
  return *this = m * *this;
}

AcGePoint3d& AcGePoint3d::rotateBy(double angle, const AcGeVector3d& axis, const AcGePoint3d& centre) {
  return transformBy(AcGeMatrix3d::rotation(angle, axis, centre));
}

AcGeMatrix3d::AcGeMatrix3d() {
  setToIdentity();
}

AcGeMatrix3d AcGeMatrix3d::translation(const AcGeVector3d& v) {
  return AcGeMatrix3d().setToTranslation(v);
}
AcGeMatrix3d AcGeMatrix3d::rotation(double angle, const AcGeVector3d& axis, const AcGePoint3d& centre) {
  return AcGeMatrix3d().setToRotation(angle, axis, centre);
}
AcGeMatrix3d AcGeMatrix3d::scaling(double factor, const AcGePoint3d& centre) {
  return AcGeMatrix3d().setToScaling(factor, centre);
}

AcGeMatrix3d& AcGeMatrix3d::setToIdentity() {
  std::memset(entry, 0, sizeof entry);
  for (int i = 0; i < 4; i++) entry[i][i] = 1;
  return *this;
}

AcGeMatrix3d& AcGeMatrix3d::setToTranslation(const AcGeVector3d& v) {
  setToIdentity();
  entry[0][3] = v.x, entry[1][3] = v.y, entry[2][3] = v.z;
  return *this;
}

// Moves the origin of a linear transformation to the centre: the centre itself stays where it is.
static void KeepPoint(AcGeMatrix3d& m, const AcGePoint3d& centre) {
  // Needs the linear part in place already. For a scaling by 3 about (2,0,0), the centre lands on
  // x = 6, the shift is -4, and 3 * 2 - 4 gives 2 again.
  const auto shift = centre - m * centre;
  m.entry[0][3] += shift.x, m.entry[1][3] += shift.y, m.entry[2][3] += shift.z;
}

AcGeMatrix3d& AcGeMatrix3d::setToRotation(double angle, const AcGeVector3d& axis, const AcGePoint3d& centre) {
  setToIdentity();
  const auto a = axis.normal();
  if (a.isZeroLength()) return *this;
  const double c = std::cos(angle), s = std::sin(angle), t = 1 - c;
  // For a quarter turn about z, c = 0, s = 1 and t = 1, so the rows are (0,-1,0), (1,0,0), (0,0,1)
  // and the x axis goes to y.
  const double turned[3][3] = {{t * a.x * a.x + c, t * a.x * a.y - s * a.z, t * a.x * a.z + s * a.y},
                               {t * a.x * a.y + s * a.z, t * a.y * a.y + c, t * a.y * a.z - s * a.x},
                               {t * a.x * a.z - s * a.y, t * a.y * a.z + s * a.x, t * a.z * a.z + c}};
  for (int i = 0; i < 3; i++) std::copy_n(turned[i], 3, entry[i]);
  KeepPoint(*this, centre);
  return *this;
}

AcGeMatrix3d& AcGeMatrix3d::setToScaling(double factor, const AcGePoint3d& centre) {
  setToIdentity();
  for (int i = 0; i < 3; i++) entry[i][i] = factor;
  KeepPoint(*this, centre);
  return *this;
}

AcGeMatrix3d& AcGeMatrix3d::setToMirroring(const AcGePoint3d& linePoint, const AcGeVector3d& lineDirection) {
  setToIdentity();
  const auto d = AcGeVector3d(lineDirection.x, lineDirection.y, 0).normal();
  // Built on twice the line's angle: direction (1,0) gives 1, 0, 0, -1, which flips y, and the
  // diagonal gives 0, 1, 1, 0, which swaps x and y. z is left alone.
  entry[0][0] = d.x * d.x - d.y * d.y, entry[0][1] = 2 * d.x * d.y;
  entry[1][0] = 2 * d.x * d.y, entry[1][1] = d.y * d.y - d.x * d.x;
  KeepPoint(*this, linePoint);
  return *this;
}

AcGeMatrix3d& AcGeMatrix3d::setCoordSystem(const AcGePoint3d& origin, const AcGeVector3d& x,
                                           const AcGeVector3d& y, const AcGeVector3d& z) {
  setToIdentity();
  const AcGeVector3d columns[4] = {x, y, z, origin.asVector()};
  for (int i = 0; i < 4; i++)
    entry[0][i] = columns[i].x, entry[1][i] = columns[i].y, entry[2][i] = columns[i].z;
  return *this;
}

double AcGeMatrix3d::det() const {
  const auto& e = entry;
  return e[0][0] * (e[1][1] * e[2][2] - e[1][2] * e[2][1]) -
         e[0][1] * (e[1][0] * e[2][2] - e[1][2] * e[2][0]) +
         e[0][2] * (e[1][0] * e[2][1] - e[1][1] * e[2][0]);
}

bool AcGeMatrix3d::IsMirroring() const {
  // Compares the two products of the plan determinant. Half a turn about x also counts, since it
  // flips y in plan, although det() is 1.
  return entry[0][0] * entry[1][1] < entry[0][1] * entry[1][0];
}

double AcGeMatrix3d::scale() const {
  return (*this * AcGeVector3d::kXAxis).length();
}

AcGeMatrix3d AcGeMatrix3d::inverse() const {
  const double d = det();
  AcGeMatrix3d result;
  if (d == 0 || !std::isfinite(d)) return result;
  for (int i = 0; i < 3; i++)
    for (int j = 0; j < 3; j++) {
      // Cyclic indices give each cofactor its sign without a separate factor, and swapping i and j
      // transposes: for i = 0, j = 1 the term is e21 * e02 - e22 * e01.
      const int r1 = (j + 1) % 3, r2 = (j + 2) % 3, c1 = (i + 1) % 3, c2 = (i + 2) % 3;
      result.entry[i][j] = (entry[r1][c1] * entry[r2][c2] - entry[r1][c2] * entry[r2][c1]) / d;
    }
  // Undoing q = R p + t gives p = R^-1 q - R^-1 t, so the inverse linear part must be finished
  // first.
  const auto shift = result * AcGeVector3d(entry[0][3], entry[1][3], entry[2][3]);
  result.entry[0][3] = -shift.x, result.entry[1][3] = -shift.y, result.entry[2][3] = -shift.z;
  return result;
}

bool AcGeMatrix3d::isEqualTo(const AcGeMatrix3d& o, const AcGeTol& tol) const {
  // Translations are distances and take the point tolerance; the bottom row is not compared.
  for (int i = 0; i < 3; i++)
    for (int j = 0; j < 4; j++)
      if (std::fabs(entry[i][j] - o.entry[i][j]) > (j == 3 ? tol.equalPoint() : tol.equalVector()))
        return false;
  return true;
}

AcGeMatrix3d AcGeMatrix3d::operator*(const AcGeMatrix3d& o) const {
  AcGeMatrix3d product;
  for (int i = 0; i < 4; i++)
    for (int j = 0; j < 4; j++) {
      // product starts as identity, so its ones must go before the sum.
      product.entry[i][j] = 0;
      for (int k = 0; k < 4; k++) product.entry[i][j] += entry[i][k] * o.entry[k][j];
    }
  return product;
}

AcGePoint3d AcGeMatrix3d::operator*(const AcGePoint3d& p) const {
  const auto v = *this * p.asVector();
  return {v.x + entry[0][3], v.y + entry[1][3], v.z + entry[2][3]};
}

AcGeVector3d AcGeMatrix3d::operator*(const AcGeVector3d& v) const {
  return {entry[0][0] * v.x + entry[0][1] * v.y + entry[0][2] * v.z,
          entry[1][0] * v.x + entry[1][1] * v.y + entry[1][2] * v.z,
          entry[2][0] * v.x + entry[2][1] * v.y + entry[2][2] * v.z};
}
