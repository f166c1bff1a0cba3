// All fields of an object by name, as its class files them: to look at, to change and to put back.
#pragma once

#include <variant>

#include "platform/host/drawing/filer.h"

class NamedFields : public AcDbDwgFiler {
 public:
  explicit NamedFields(AcDbObject& object);  // reads all fields of the object
  void PutBack(AcDbObject& object);          // it must be open for writing

  struct Item {
    CString name;
    std::variant<double, long long, CString, AcGePoint3d, AcDbObjectId> value;
  };
  const std::vector<Item>& Items() const& { return items_; }
  std::vector<Item> Items() && { return std::move(items_); }
  static CString ToText(const Item& item);
  // The first field of that name, or one of several: name[2]. Layers, styles and blocks are given by name,
  // all objects by handle. False: there is none, or the text does not fit it.
  bool Set(const CString& name, const CString& text);

  bool IsReading() const override { return reading_; }
  void Angle(const char* name, int group, double& value) override;  // degrees

 protected:
  void Real(const char* name, int, double& value) override { Pass(name, value); }
  void Integer(const char* name, int, long long& value) override { Pass(name, value); }
  void Text(const char* name, int, CString& value) override { Pass(name, value); }
  void Point(const char* name, int, AcGePoint3d& value) override { Pass(name, value); }
  void Reference(const char* name, int, AcDbObjectId& value) override { Pass(name, value); }
  size_t BoundedCount(long long count) const override;

 private:
  // Back into an object fields pass in the same order; one that was not there when they were read stays as it
  // is.
  template <class Value>
  void Pass(const char* name, Value& value) {
    if (!reading_) {
      items_.push_back({FromUtf8(name), value});
      return;
    }
    for (size_t i = next_; i < items_.size(); i++) {
      const Value* const kept =
          items_[i].name == CString(FromUtf8(name)) ? std::get_if<Value>(&items_[i].value) : nullptr;
      if (!kept) continue;
      value = *kept;
      next_ = i + 1;
      return;
    }
  }

  std::vector<Item> items_;
  bool reading_ = false;
  uint32_t drawing_ = 0;  // of references
  size_t next_ = 0;
};
