// Kinds of doors, windows and holes by the letters that their numbers begin with.
#pragma once

#include "platform/kernel/services/wide_text.h"

class TOpeningLabelData {
 public:
  static int GetCalWidthRule();  // 0 inside, 1 centre, 2 outside of the wall
  static inline int calWidthRule = 1;
  // The kind's names and drawing keys for a prefix such as "M"; both empty for an unknown one.
  static void GetTypeByLabel(const wchar_t* prefix, TWCStringList& names, TWCStringList& keys);
  static void GetLabelArray(TWCStringList& keys);
  static void GetAllOpeningType(TWCStringList& names);
};
