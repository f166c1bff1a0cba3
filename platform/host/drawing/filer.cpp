// Fields in memory, and the planes of flat entities.
#include "platform/host/drawing/filer.h"

#include <cstring>

// Derives the axes of a flat entity's plane from its normal to carry points between that plane and
// the world, and keeps fields in memory as one kind byte followed by the raw value. The filer in
// memory starts out writing; seek to the start turns it to reading, and the fields must then be
// asked for in the order in which they were written. A mismatch sets an error status that makes
// the later reads fail too.
AcGeMatrix3d PlaneToWorld(const AcGeVector3d& normal) {
  AcGeMatrix3d m;
  if (normal.x == 0 && normal.y == 0 && normal.z > 0) return m;
  const auto z = normal.normal();
  if (z.isZeroLength()) return m;
  // Close to upright, Z crossed with the normal would be almost zero and its direction unreliable,
  // so Y takes its place. A normal of (0, 0, -1) gives x = (-1, 0, 0) and y = (0, 1, 0).
  const bool nearlyUpright = std::fabs(z.x) < 1.0 / 64 && std::fabs(z.y) < 1.0 / 64;
  const auto x = (nearlyUpright ? AcGeVector3d::kYAxis : AcGeVector3d::kZAxis).crossProduct(z).normal();
  return m.setCoordSystem(AcGePoint3d::kOrigin, x, z.crossProduct(x), z);
}

AcGeVector3d TransformedNormal(const AcGeVector3d& normal, const AcGeMatrix3d& m) {
  const auto plane = m * PlaneToWorld(normal);
  const auto turned = (plane * AcGeVector3d::kXAxis).crossProduct(plane * AcGeVector3d::kYAxis).normal();
  // A mirroring turns the cross product round: mirrored in x, the axes of an upright plane give
  // (0, 0, -1) while m * normal is still (0, 0, 1), so the sign is changed back.
  return turned.dotProduct(m * normal) < 0 ? -turned : turned;
}

bool KeepsCircles(const AcGeMatrix3d& m, const AcGeVector3d& normal, double& factor) {
  const auto plane = m * PlaneToWorld(normal);
  const auto x = plane * AcGeVector3d::kXAxis, y = plane * AcGeVector3d::kYAxis;
  factor = x.length();
  // The tolerances grow with the factor, so the scale of the drawing does not matter. Axes of
  // lengths 2 and 2 at right angles pass with factor 2; lengths 2 and 1 do not.
  return factor > 0 && std::fabs(factor - y.length()) < 1e-6 * factor &&
         std::fabs(x.dotProduct(y)) < 1e-6 * factor * factor;
}

void AcDbDwgFiler::PlanePoint(const char* name, int group, AcGePoint3d& value, const AcGeVector3d& normal) {
  if (!IsDrawingFile() || (normal.x == 0 && normal.y == 0 && normal.z > 0)) return Field(name, group, value);
  const auto toWorld = PlaneToWorld(normal);
  AcGePoint3d inPlane = toWorld.inverse() * value;
  Field(name, group, inPlane);
  if (IsReading()) value = toWorld * inPlane;
}

Acad::ErrorStatus AcDbDeepCloneFiler::seek(long offset, AcDb::FilerSeekType from) {
  if (offset != 0 || from != AcDb::kSeekFromStart) return status_ = Acad::eFilerError;
  at_ = 0;
  reading_ = true;
  return Acad::eOk;
}

void AcDbDeepCloneFiler::Write(char kind, const void* value, size_t size) {
  bytes_ += kind;
  bytes_.append(static_cast<const char*>(value), size);
}

bool AcDbDeepCloneFiler::Read(char kind, void* value, size_t size) {
  if (status_ != Acad::eOk || at_ + 1 + size > bytes_.size() || bytes_[at_] != kind) {
    status_ = Acad::eFilerError;
    return false;
  }
  std::memcpy(value, bytes_.data() + at_ + 1, size);
  at_ += 1 + size;
  return true;
}

void AcDbDeepCloneFiler::Real(const char*, int, double& value) {
  reading_ ? (void)Read('r', &value, sizeof value) : Write('r', &value, sizeof value);
}

void AcDbDeepCloneFiler::Integer(const char*, int, long long& value) {
  reading_ ? (void)Read('i', &value, sizeof value) : Write('i', &value, sizeof value);
}

void AcDbDeepCloneFiler::Text(const char*, int, CString& value) {
  if (!reading_) {
    const size_t length = value.GetLength();
    Write('t', &length, sizeof length);
    bytes_.append(reinterpret_cast<const char*>(value.GetString()), length * sizeof(wchar_t));
    return;
  }
  size_t length = 0;
  if (!Read('t', &length, sizeof length)) return;
  std::wstring text(length, L'\0');
  std::memcpy(text.data(), bytes_.data() + at_, length * sizeof(wchar_t));
  at_ += length * sizeof(wchar_t);
  value = CString(text);
}

void AcDbDeepCloneFiler::Point(const char*, int, AcGePoint3d& value) {
  reading_ ? (void)Read('p', &value, sizeof value) : Write('p', &value, sizeof value);
}

void AcDbDeepCloneFiler::Reference(const char*, int, AcDbObjectId& value) {
  reading_ ? (void)Read('h', &value, sizeof value) : Write('h', &value, sizeof value);
}

size_t AcDbDeepCloneFiler::BoundedCount(long long count) const {
  return count < 0 ? 0 : std::min(static_cast<size_t>(count), bytes_.size());
}
