// Numbers that other trades keep with an entity, by name.
#pragma once

#include <map>
#include <string>

#include "platform/host/drawing/filer.h"

// Keeps whole numbers by name and files them as a list of pairs. The filer fills its fields by
// reference, which the constant keys of a map do not allow, so File works on a copy of the entries
// and turns it back into a map after reading.
class TDbXDataMap {
 public:
  // false, value untouched: there is none of that name.
  bool GetAt(const wchar_t* key, int& value) const {
    const auto found = values_.find(key);
    if (found == values_.end()) return false;
    value = found->second;
    return true;
  }
  // Replaces a value already kept under that name. The key must not be null, as a std::wstring is
  // made from it.
  void SetAt(const wchar_t* key, int value) { values_[key] = value; }
  bool IsEmpty() const { return values_.empty(); }
  const std::map<std::wstring, int>& Values() const { return values_; }

  void File(AcDbDwgFiler& filer) {
    std::vector<std::pair<CString, int>> items;
    for (const auto& [key, value] : values_) items.emplace_back(key, value);
    filer.ListField("data", 90, items, [&](auto& item) {
      filer.Field("dataName", 1, item.first);
      filer.Field("dataValue", 90, item.second);
    });
    if (!filer.IsReading()) return;
    // Entries set before the reading do not survive it; if a name was filed twice, the later value
    // wins.
    values_.clear();
    for (const auto& [key, value] : items) values_[key.Std()] = value;
  }

 private:
  std::map<std::wstring, int> values_;
};
