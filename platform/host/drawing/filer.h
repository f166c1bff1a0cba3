// The filer: one visitor that reads or writes every data field of an object. A class names its fields once:
//
//   void AcDbLine::FileFields(AcDbDwgFiler& filer) {
//     AcDbCurve::FileFields(filer);
//     filer.Field("start", 10, start_);
//     filer.Field("end", 11, end_);
//   }
//
// The name stands in the files of the package's own entities and in the commands SETFIELD and LISTFIELD, the
// group in those of host entities, which say Subclass first. Fields of one list repeat name and group; they
// pass in order.
#pragma once

#include <string>
#include <type_traits>

#include "platform/host/drawing/object.h"
#include "platform/host/geometry/geometry_values.h"

class AcDbDwgFiler {
 public:
  virtual ~AcDbDwgFiler() = default;
  // True: the object takes its fields from the filer.
  virtual bool IsReading() const = 0;
  // True for drawing files, where group codes count and angles stand in degrees.
  virtual bool IsDrawingFile() const { return false; }
  virtual Acad::ErrorStatus seek(long offset, AcDb::FilerSeekType from) {
    return (void)offset, (void)from, Acad::eOk;
  }
  virtual Acad::ErrorStatus filerStatus() const { return Acad::eOk; }

  void Field(const char* name, int group, double& value) { Real(name, group, value); }
  void Field(const char* name, int group, CString& value) { Text(name, group, value); }
  void Field(const char* name, int group, AcGePoint3d& value) { Point(name, group, value); }
  void Field(const char* name, int group, AcGePoint2d& value) { PlanPoint(name, group, value); }
  void Field(const char* name, int group, AcGeVector3d& value) {
    AcGePoint3d point(value.x, value.y, value.z);
    Point(name, group, point);
    value = point.asVector();
  }
  // A hard reference: countHardReferences finds it, and it is resolved by the id itself.
  void Field(const char* name, int group, AcDbObjectId& value) { Reference(name, group, value); }
  // Integers, yes or no, enumerations.
  template <class T, std::enable_if_t<std::is_integral_v<T> || std::is_enum_v<T>, int> = 0>
  void Field(const char* name, int group, T& value) {
    long long number = static_cast<long long>(value);
    Integer(name, group, number);
    if (IsReading()) value = static_cast<T>(number);
  }
  // An angle in radians; drawing files hold it in degrees.
  virtual void Angle(const char* name, int group, double& value) { Real(name, group, value); }

  // A field that drawing files leave out while it has that value.
  template <class T>
  void Optional(const char* name, int group, T& value, const std::type_identity_t<T>& absent) {
    if (Omits(value, absent)) return;
    Field(name, group, value);
  }
  void OptionalAngle(const char* name, int group, double& value) {
    if (!Omits(value, 0.0)) Angle(name, group, value);
  }
  // A point of an entity that lies in a plane of its own: WCS here, coordinates of that plane in drawing
  // files.
  void PlanePoint(const char* name, int group, AcGePoint3d& value, const AcGeVector3d& normal);
  // A text that drawing files hold in pieces: full ones under moreGroup, then the rest under group.
  virtual void LongText(const char* name, int group, int moreGroup, CString& value) {
    (void)moreGroup;
    Text(name, group, value);
  }
  // Host entities: the name below which the following groups stand in drawing files. OwnFields: the common
  // fields end here; those of classes that say no name stand in files by their own.
  virtual void Subclass(const char* name) { (void)name; }
  virtual void OwnFields() {}

  // A list: its length (group countGroup), then fileItem(item) for each. Damaged lengths are cut to what can
  // be there.
  template <class List, class FileItem>
  void ListField(const char* name, int countGroup, List& list, FileItem fileItem) {
    long long count = static_cast<long long>(list.size());
    Integer(name, countGroup, count);
    if (IsReading()) {
      list.clear();
      list.resize(BoundedCount(count));
    }
    BeginList();
    for (auto& item : list) {
      NextItem();
      fileItem(item);
    }
    EndList();
  }

  // A list of a host class whose length drawing files do not tell: each item begins with itemGroup.
  template <class List, class FileItem>
  void OpenList(const char* name, int itemGroup, List& list, FileItem fileItem) {
    if (!IsDrawingFile()) {
      ListField(name, 0, list, fileItem);
      return;
    }
    if (IsReading()) {
      list.clear();
      list.resize(CountGroups(itemGroup));
    }
    BeginList();
    for (auto& item : list) {
      NextItem();
      fileItem(item);
    }
    EndList();
  }

 protected:
  virtual void Real(const char* name, int group, double& value) = 0;
  virtual void Integer(const char* name, int group, long long& value) = 0;
  virtual void Text(const char* name, int group, CString& value) = 0;
  virtual void Point(const char* name, int group, AcGePoint3d& value) = 0;
  virtual void PlanPoint(const char* name, int group, AcGePoint2d& value) {
    AcGePoint3d point(value.x, value.y);
    Point(name, group, point);
    value = {point.x, point.y};
  }
  virtual void Reference(const char* name, int group, AcDbObjectId& value) = 0;
  virtual size_t BoundedCount(long long count) const { return count < 0 ? 0 : static_cast<size_t>(count); }
  virtual size_t CountGroups(int group) const { return (void)group, 0; }
  virtual void BeginList() {}
  virtual void NextItem() {}
  virtual void EndList() {}

 private:
  template <class T>
  bool Omits(T& value, const T& absent) const {
    if (!IsDrawingFile()) return false;
    if (IsReading()) return value = absent, false;
    if constexpr (std::is_same_v<T, AcGeVector3d> || std::is_same_v<T, AcGePoint3d>)
      return value.x == absent.x && value.y == absent.y && value.z == absent.z;
    else
      return value == absent;
  }
};

// Coordinates of the plane that drawing files use for an entity with that normal, to WCS.
AcGeMatrix3d PlaneToWorld(const AcGeVector3d& normal);
// Flat in plan, seen from below: files of other programs mirror entities so.
inline bool LooksDown(const AcGeVector3d& normal) {
  return normal.isCodirectionalTo(-AcGeVector3d::kZAxis);
}
// The normal of a flat entity after a transformation; a mirrored one keeps its side.
AcGeVector3d TransformedNormal(const AcGeVector3d& normal, const AcGeMatrix3d& m);
// True when circles in the plane stay circles; then also the factor by which they grow.
bool KeepsCircles(const AcGeMatrix3d& m, const AcGeVector3d& normal, double& factor);

// Keeps fields in memory: `a.dwgOutFields(&filer); filer.seek(0, AcDb::kSeekFromStart);
// b.dwgInFields(&filer);` copies every field of a to b, an object of the same class. A class that reads other
// fields than it writes gets eFilerError.
class AcDbDeepCloneFiler : public AcDbDwgFiler {
 public:
  bool IsReading() const override { return reading_; }
  Acad::ErrorStatus seek(long offset, AcDb::FilerSeekType from) override;  // to the start: reading begins
  Acad::ErrorStatus filerStatus() const override { return status_; }
  bool HoldsSameAs(const AcDbDeepCloneFiler& other) const { return bytes_ == other.bytes_; }

 protected:
  void Real(const char* name, int group, double& value) override;
  void Integer(const char* name, int group, long long& value) override;
  void Text(const char* name, int group, CString& value) override;
  void Point(const char* name, int group, AcGePoint3d& value) override;
  void Reference(const char* name, int group, AcDbObjectId& value) override;
  size_t BoundedCount(long long count) const override;

 private:
  void Write(char kind, const void* value, size_t size);
  bool Read(char kind, void* value, size_t size);
  std::string bytes_;  // kind and value of each field
  size_t at_ = 0;
  bool reading_ = false;
  Acad::ErrorStatus status_ = Acad::eOk;
};
