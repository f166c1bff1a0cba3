// The fields of objects in drawing files.
#pragma once

#include <algorithm>
#include <span>
#include <unordered_map>

#include "platform/host/drawing/filer.h"
#include "platform/host/drawing/object_extras.h"
#include "platform/host/dxf/dxf_text.h"

// Groups that all entities have.
inline bool IsCommon(int code) {
  constexpr int kCommon[] = {5, 6, 8, 48, 60, 62, 67, 370, 420, 440};
  return std::find(std::begin(kCommon), std::end(kCommon), code) != std::end(kCommon);
}

// Finds table records by the names that groups 2, 3, 6, 7 and 8 hold; those are made when the file does not
// define them.
class DxfNames {
 public:
  virtual ~DxfNames() = default;
  virtual AcDbObjectId Find(int group, std::string_view name) = 0;
};

// Reads one record: Start, then the object's FileFields.
class DxfFieldReader : public AcDbDwgFiler {
 public:
  DxfFieldReader(const DxfText& text, DxfNames& names, uint32_t drawing)
      : text_(text), names_(names), drawing_(drawing) {}
  // The groups [first, last) of the record, without its group 0 and its XData.
  void Start(size_t first, size_t last);
  // What no field took, as ObjectExtras keep it. onlyCommon: just that of the common part of an entity.
  std::vector<FileGroup> Rest(bool onlyCommon) const;
  bool HasTaken(size_t group) const { return taken_[group - first_] != 0; }

  bool IsReading() const override { return true; }
  bool IsDrawingFile() const override { return true; }
  void Angle(const char* name, int group, double& value) override;
  void LongText(const char* name, int group, int moreGroup, CString& value) override;
  void Subclass(const char* name) override;
  void OwnFields() override;

 protected:
  void Real(const char* name, int group, double& value) override;
  void Integer(const char* name, int group, long long& value) override;
  void Text(const char* name, int group, CString& value) override;
  void Point(const char* name, int group, AcGePoint3d& value) override;
  void Reference(const char* name, int group, AcDbObjectId& value) override;
  size_t BoundedCount(long long count) const override;
  size_t CountGroups(int group) const override;
  void BeginList() override;
  void NextItem() override;
  void EndList() override;

 private:
  struct Range {
    size_t first, last;
  };
  struct List {
    Range whole;
    size_t next;      // where the next item begins
    bool itemBegins;  // its first field tells the group that begins each item
  };
  // The place of the next group of that code that no field took, or of the next value of that name; -1: none.
  long Take(const char* name, int group);
  long FindFree(int group, Range range) const;
  long FindNamed(std::string_view name) const;
  void BeginItem(int firstGroup);
  std::string_view ValueAt(long place) const;
  [[noreturn]] void Fail(long place) const;

  const DxfText& text_;
  DxfNames& names_;
  uint32_t drawing_;
  size_t first_ = 0, last_ = 0;
  Range range_{0, 0};  // of the open subclass or list item
  size_t behind_ = 0;  // where the next subclass is looked for
  std::vector<char> taken_;
  std::vector<List> lists_;
  bool hasSubclasses_ = false, byName_ = false;
  size_t nextByName_ = 0;
};

// Writes groups back as they came. Lists of handles lose those whose object is gone.
void AppendKept(std::string& out, std::span<const FileGroup> groups, uint32_t drawing);

// Writes the fields of one object: Start, then its FileFields, then Finish.
class DxfFieldWriter : public AcDbDwgFiler {
 public:
  explicit DxfFieldWriter(std::string& out) : out_(out) {}
  // className: stands above fields that are written by name. extras: with the groups to write back; may be
  // null. dimensionBlock: the name of the block that shows a dimension.
  void Start(const wchar_t* className, const ObjectExtras* extras, bool inPaperSpace,
             const CString& dimensionBlock);
  void Finish();
  bool WroteNames() const { return namedBegun_; }

  bool IsReading() const override { return false; }
  bool IsDrawingFile() const override { return true; }
  void Angle(const char* name, int group, double& value) override;
  void LongText(const char* name, int group, int moreGroup, CString& value) override;
  void Subclass(const char* name) override;
  void OwnFields() override;

 protected:
  void Real(const char* name, int group, double& value) override;
  void Integer(const char* name, int group, long long& value) override;
  void Text(const char* name, int group, CString& value) override;
  void Point(const char* name, int group, AcGePoint3d& value) override;
  void PlanPoint(const char* name, int group, AcGePoint2d& value) override;
  void Reference(const char* name, int group, AcDbObjectId& value) override;

 private:
  bool BeginNamed(const char* name);
  void WriteRest();

  std::string& out_;
  const wchar_t* className_ = nullptr;
  const ObjectExtras* extras_ = nullptr;
  size_t restAt_ = 0;  // what stands before it in the rest is written
  std::string subclass_;
  CString dimensionBlock_;
  bool inPaperSpace_ = false, byName_ = false, namedBegun_ = false;
};
