// Points, vectors and matrices in space, with one tolerance. Lengths in drawing units, angles in radians.
#pragma once

#include <cmath>
#include <vector>

// Value types for plan and space that keep positions and directions apart: a point minus a point
// is a vector, a point plus a vector is a point, and a matrix moves points with its translation
// but vectors without it. Comparisons, == included, allow for the shared AcGeContext::gTol unless
// a call passes its own tolerance. Operators such as + and * return new values, while set,
// normalize, rotateBy, transformBy and the setTo methods change the object and return it, so that
// calls can be chained.
class AcGeMatrix3d;
class AcGeVector3d;

// There is no setter, so the limits are fixed: 1e-6 for distances between points and 1e-8 for
// vectors, which on unit vectors is close to an angle in radians.
class AcGeTol {
 public:
  double equalPoint() const { return point_; }
  double equalVector() const { return vector_; }

 private:
  double point_ = 1e-6;
  double vector_ = 1e-8;
};

struct AcGeContext {
  static AcGeTol gTol;
};

class AcGeVector2d {
 public:
  // Not explicit, which lets the operators below return braces such as {x, y}.
  constexpr AcGeVector2d(double x = 0, double y = 0) : x(x), y(y) {}
  double length() const { return std::hypot(x, y); }
  double dotProduct(const AcGeVector2d& o) const { return x * o.x + y * o.y; }
  AcGeVector2d operator*(double f) const { return {x * f, y * f}; }
  AcGeVector2d operator+(const AcGeVector2d& o) const { return {x + o.x, y + o.y}; }
  AcGeVector2d operator-(const AcGeVector2d& o) const { return {x - o.x, y - o.y}; }
  AcGeVector2d operator-() const { return {-x, -y}; }
  double angle() const;  // [0, 2pi) from the x axis
  // A quarter turn to the left at the same length: (1, 0) becomes (0, 1).
  AcGeVector2d perpVector() const { return {-y, x}; }
  AcGeVector2d normal(const AcGeTol& tol = AcGeContext::gTol) const;  // a zero vector stays zero
  bool isParallelTo(const AcGeVector2d& o, const AcGeTol& tol = AcGeContext::gTol) const;  // both senses
  double x, y;
};

class AcGePoint2d {
 public:
  constexpr AcGePoint2d(double x = 0, double y = 0) : x(x), y(y) {}
  AcGePoint2d operator+(const AcGeVector2d& v) const { return {x + v.x, y + v.y}; }
  AcGePoint2d operator-(const AcGeVector2d& v) const { return {x - v.x, y - v.y}; }
  AcGeVector2d operator-(const AcGePoint2d& p) const { return {x - p.x, y - p.y}; }
  double distanceTo(const AcGePoint2d& p) const { return std::hypot(x - p.x, y - p.y); }
  bool isEqualTo(const AcGePoint2d& p, const AcGeTol& tol = AcGeContext::gTol) const {
    return distanceTo(p) <= tol.equalPoint();
  }
  // Equality within a tolerance does not chain: with x at 0, 0.8e-6 and 1.6e-6, neighbours are
  // equal and the outer two are not. Hash keys must not build on it.
  bool operator==(const AcGePoint2d& p) const { return isEqualTo(p); }
  double x, y;
};

class AcGeVector3d {
 public:
  constexpr AcGeVector3d(double x = 0, double y = 0, double z = 0) : x(x), y(y), z(z) {}
  // kIdentity is the zero vector, which changes nothing when added.
  static const AcGeVector3d kIdentity, kXAxis, kYAxis, kZAxis;

  double length() const { return std::sqrt(x * x + y * y + z * z); }
  double dotProduct(const AcGeVector3d& o) const { return x * o.x + y * o.y + z * o.z; }
  // Follows the right-hand rule, x cross y being z, so swapping the operands flips the sign. The
  // length is the product of both lengths and the sine between them, hence zero for parallel
  // vectors.
  AcGeVector3d crossProduct(const AcGeVector3d& o) const {
    return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x};
  }
  AcGeVector3d operator*(double f) const { return {x * f, y * f, z * f}; }
  friend AcGeVector3d operator*(double f, const AcGeVector3d& v) { return v * f; }
  AcGeVector3d operator/(double f) const { return {x / f, y / f, z / f}; }
  AcGeVector3d operator+(const AcGeVector3d& o) const { return {x + o.x, y + o.y, z + o.z}; }
  AcGeVector3d operator-(const AcGeVector3d& o) const { return {x - o.x, y - o.y, z - o.z}; }
  AcGeVector3d operator-() const { return {-x, -y, -z}; }
  AcGeVector3d& operator+=(const AcGeVector3d& o) { return *this = *this + o; }
  AcGeVector3d& operator-=(const AcGeVector3d& o) { return *this = *this - o; }
  AcGeVector3d& operator*=(double f) { return *this = *this * f; }
  bool operator==(const AcGeVector3d& o) const { return isEqualTo(o); }

  // An absolute difference: long vectors of nearly the same direction can fail here and still pass
  // isCodirectionalTo, which compares unit vectors.
  bool isEqualTo(const AcGeVector3d& o, const AcGeTol& tol = AcGeContext::gTol) const {
    return (*this - o).length() <= tol.equalVector();
  }
  bool isZeroLength(const AcGeTol& tol = AcGeContext::gTol) const { return length() <= tol.equalVector(); }
  bool isParallelTo(const AcGeVector3d& o, const AcGeTol& tol = AcGeContext::gTol) const;  // both senses
  // The same sense.
  bool isCodirectionalTo(const AcGeVector3d& o, const AcGeTol& tol = AcGeContext::gTol) const;
  bool isPerpendicularTo(const AcGeVector3d& o, const AcGeTol& tol = AcGeContext::gTol) const;
  double angleTo(const AcGeVector3d& o) const;  // [0, pi]
  // [0, 2pi), counter-clockwise about ref.
  double angleTo(const AcGeVector3d& o, const AcGeVector3d& ref) const;
  AcGeVector3d perpVector() const;  // of a plan vector: the same turned left by 90 degrees
  AcGeVector3d normal(const AcGeTol& tol = AcGeContext::gTol) const;  // a zero vector stays zero
  // A vector no longer than the tolerance becomes exactly zero, so the result does not always have
  // length 1.
  AcGeVector3d& normalize(const AcGeTol& tol = AcGeContext::gTol);
  // Turns about the origin through a matrix; a zero axis leaves the vector as it was.
  AcGeVector3d& rotateBy(double angle, const AcGeVector3d& axis);  // right-hand rule
  AcGeVector3d& transformBy(const AcGeMatrix3d& m);
  AcGeVector3d& negate() { return *this = -*this; }
  AcGeVector3d& set(double nx, double ny, double nz) {
    x = nx, y = ny, z = nz;
    return *this;
  }
  double x, y, z;
};

class AcGePoint3d {
 public:
  constexpr AcGePoint3d(double x = 0, double y = 0, double z = 0) : x(x), y(y), z(z) {}
  static const AcGePoint3d kOrigin;

  AcGePoint3d operator+(const AcGeVector3d& v) const { return {x + v.x, y + v.y, z + v.z}; }
  AcGePoint3d operator-(const AcGeVector3d& v) const { return {x - v.x, y - v.y, z - v.z}; }
  AcGeVector3d operator-(const AcGePoint3d& p) const { return {x - p.x, y - p.y, z - p.z}; }
  AcGePoint3d& operator+=(const AcGeVector3d& v) { return *this = *this + v; }
  AcGePoint3d& operator-=(const AcGeVector3d& v) { return *this = *this - v; }
  bool operator==(const AcGePoint3d& p) const { return isEqualTo(p); }
  AcGeVector3d asVector() const { return {x, y, z}; }
  double distanceTo(const AcGePoint3d& p) const { return (*this - p).length(); }
  bool isEqualTo(const AcGePoint3d& p, const AcGeTol& tol = AcGeContext::gTol) const {
    return distanceTo(p) <= tol.equalPoint();
  }
  AcGePoint3d& transformBy(const AcGeMatrix3d& m);
  AcGePoint3d& rotateBy(double angle, const AcGeVector3d& axis, const AcGePoint3d& centre = kOrigin);
  AcGePoint3d& set(double nx, double ny, double nz) {
    x = nx, y = ny, z = nz;
    return *this;
  }
  // The reference makes p[1] = 2 write y.
  double& operator[](int i) { return i == 0 ? x : i == 1 ? y : z; }
  double operator[](int i) const { return i == 0 ? x : i == 1 ? y : z; }
  double x, y, z;
};

// Affine transformation; A * B * p applies B first.
class AcGeMatrix3d {
 public:
  AcGeMatrix3d();  // identity
  static const AcGeMatrix3d kIdentity;
  static AcGeMatrix3d translation(const AcGeVector3d& v);
  static AcGeMatrix3d rotation(double angle, const AcGeVector3d& axis,
                               const AcGePoint3d& centre = AcGePoint3d::kOrigin);
  static AcGeMatrix3d scaling(double factor, const AcGePoint3d& centre = AcGePoint3d::kOrigin);

  // Like the other setters, overwrites the whole matrix: what it held before is lost and not
  // combined with the new transformation.
  AcGeMatrix3d& setToIdentity();
  AcGeMatrix3d& setToTranslation(const AcGeVector3d& v);
  AcGeMatrix3d& setToRotation(double angle, const AcGeVector3d& axis,
                              const AcGePoint3d& centre = AcGePoint3d::kOrigin);
  AcGeMatrix3d& setToScaling(double factor, const AcGePoint3d& centre = AcGePoint3d::kOrigin);
  AcGeMatrix3d& setToMirroring(const AcGePoint3d& linePoint, const AcGeVector3d& lineDirection);  // in plan
  // Local to world: the local origin and axes as the world sees them.
  AcGeMatrix3d& setCoordSystem(const AcGePoint3d& origin, const AcGeVector3d& x, const AcGeVector3d& y,
                               const AcGeVector3d& z);
  AcGeMatrix3d inverse() const;  // of a singular matrix: identity
  AcGeMatrix3d& invert() { return *this = inverse(); }
  bool IsMirroring() const;  // in plan
  double det() const;
  // Speaks for all directions only if the matrix scales them alike: stretching x by 2 and y by 3
  // still gives 2.
  double scale() const;  // length of the transformed x axis
  bool isEqualTo(const AcGeMatrix3d& o, const AcGeTol& tol = AcGeContext::gTol) const;
  bool operator==(const AcGeMatrix3d& o) const { return isEqualTo(o); }
  // A translation by (1,0,0) times a scaling by 2 takes x = 3 to 6 and then 7; the other order
  // gives 4 and then 8.
  AcGeMatrix3d operator*(const AcGeMatrix3d& o) const;
  AcGePoint3d operator*(const AcGePoint3d& p) const;
  AcGeVector3d operator*(const AcGeVector3d& v) const;
  // Row first, then column. The setters leave the bottom row at 0, 0, 0, 1, and the products with
  // points and vectors read just the upper three rows.
  double entry[4][4];  // translation in the last column
  double operator()(int row, int column) const { return entry[row][column]; }
  double& operator()(int row, int column) { return entry[row][column]; }
};

using AcGePoint3dArray = std::vector<AcGePoint3d>;
using AcGePoint2dArray = std::vector<AcGePoint2d>;
