// What a user types at a prompt, as numbers and points.
#pragma once

#include "platform/host/geometry/geometry_values.h"
#include "platform/windows/base/text.h"

// Full width to half: "１，２" as "1,2", and the wide blank; others as they are.
inline wchar_t HalfWidth(wchar_t c) {
  if (c == 0x3000) return L' ';
  return c >= 0xFF01 && c <= 0xFF5E ? c - 0xFEE0 : c;
}
// Numbers, points and keywords as an input method for Chinese writes them, in plain signs: "３。５" as "3.5".
CString PlainSigns(CString typed);

// Both kinds of signs are read. The whole text must be the value; blanks around it do not matter.
bool ParseNumber(const CString& text, double& number);
bool ParseInteger(const CString& text, int& number);

struct TypedPoint {
  AcGePoint3d point;
  bool isWorld = false;  // "*x,y": WCS, others UCS
};
// "x,y", "x,y,z", "*x,y", "@dx,dy" and "@distance<degrees" from the last point.
bool ParsePoint(const CString& text, const AcGePoint3d& lastPoint, TypedPoint& typed);

// A number as short as it can be and still exact.
CString ShortestText(double number);
