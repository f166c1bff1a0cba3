// Settings of a dialog that are kept together as one text, in the user's part of the registry.
#pragma once

#include "platform/kernel/services/registry.h"

struct DataLoadAndSave {
  // path: the record's place below the settings, like AllControlWndData\SymbolWndData. A missing record is
  // false and leaves the text as it is.
  static bool readRecordDataCString(const wchar_t* name, CString& text, const wchar_t* path) {
    return Records(path).GetValue(name, text);
  }
  static bool writeRecordDataCString(const wchar_t* name, const wchar_t* text, const wchar_t* path) {
    return Records(path).SetValue(name, text);
  }

 private:
  static TRegProperty Records(const wchar_t* path) {
    return TRegProperty(CString(GetRegLocation()) + L"\\Settings", path);
  }
};
