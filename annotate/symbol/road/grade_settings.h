// What slope arrows say and how they look.
#pragma once

#include "platform/windows/base/text.h"

struct GradeSettings {
  // Those kept in the registry; style and sizes begin anew each time the module is loaded.
  static GradeSettings Load();
  void Save() const;

  CString textStyle, textHeight, arrowSize;  // paper millimetres
  int slopeDecimals = 2, lengthDecimals = 2;
  int halfArrow = 1;
  int showsSlope = 1, showsLength = 1;
  int percent = 1;   // "%" behind the slope
  int equation = 0;  // "i=" and "L=" in front

  CString SlopeText(double slope) const;    // "" when it is not shown
  CString LengthText(double length) const;  // likewise
};
// Without decimals the rest is cut off.
CString ShortNumber(double number, int decimals);
