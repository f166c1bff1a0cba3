// Reading typed numbers and points, in every locale alike.
#include "platform/host/editor/typed_values.h"

#include <charconv>
#include <numbers>
#include <vector>

// Turns typed text into numbers and points, and numbers back into text. Full-width signs are first
// made plain, then std::from_chars reads the digits, which knows no locale. ParsePoint splits its
// text and sends each part through ParseNumber. A parser that returns false leaves its output
// argument as it was.
CString PlainSigns(CString typed) {
  for (int i = 0; i < typed.GetLength(); i++) typed.SetAt(i, HalfWidth(typed[i]));
  // These two signs lie outside the range that HalfWidth shifts, so they are replaced by name.
  typed.Replace(L'。', L'.');
  typed.Replace(L'《', L'<');
  return typed;
}

template <class Number>
static bool ParseWhole(const CString& text, Number& number) {
  std::string digits = ToUtf8(PlainSigns(text).Trim().Std());
  // std::from_chars takes no leading plus. In "+-5" the plus stays, so the text is refused rather
  // than read as -5.
  if (digits.size() > 1 && digits[0] == '+' && digits[1] != '-') digits.erase(0, 1);
  Number value{};
  const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
  // Stopping before the end is a failure too: "12a" is no number, and "1.5" is no integer.
  if (error != std::errc() || end != digits.data() + digits.size()) return false;
  number = value;
  return true;
}

bool ParseNumber(const CString& text, double& number) {
  double value;
  // std::from_chars also accepts "inf" and "nan", which must not get into coordinates.
  if (!ParseWhole(text, value) || !std::isfinite(value)) return false;
  number = value;
  return true;
}

bool ParseInteger(const CString& text, int& number) {
  return ParseWhole(text, number);
}

bool ParsePoint(const CString& text, const AcGePoint3d& lastPoint, TypedPoint& typed) {
  CString rest = PlainSigns(text).Trim();
  const bool relative = rest.GetAt(0) == L'@', world = rest.GetAt(0) == L'*';
  if (relative || world) rest.Delete(0);
  const int angleSign = rest.Find(L'<');
  if (angleSign >= 0) {
    double distance, degrees;
    // An angle needs the "@" in front: "@10<90" from 5,5 gives 5,15, while "10<90" is refused.
    if (!relative || !ParseNumber(rest.Left(angleSign), distance) ||
        !ParseNumber(rest.Mid(angleSign + 1), degrees))
      return false;
    const double angle = degrees * std::numbers::pi / 180;
    typed = {lastPoint + AcGeVector3d(std::cos(angle), std::sin(angle)) * distance, false};
    return true;
  }
  std::vector<double> values;
  // A find result of -1 marks the last part and ends the loop. The empty part in "1,,2" fails as a
  // number.
  for (int start = 0, comma = 0; comma >= 0; start = comma + 1) {
    comma = rest.Find(L',', start);
    double value;
    if (!ParseNumber(comma < 0 ? rest.Mid(start) : rest.Mid(start, comma - start), value)) return false;
    values.push_back(value);
  }
  if (values.size() < 2 || values.size() > 3) return false;
  typed.isWorld = world;
  typed.point = {values[0], values[1], values.size() > 2 ? values[2] : 0};
  if (relative) typed.point = lastPoint + typed.point.asVector();
  return true;
}

CString ShortestText(double number) {
  // Fixed notation can need over 300 characters for very large or very small doubles. No
  // terminating zero is written, hence the end pointer.
  char digits[400];
  const auto end = std::to_chars(digits, digits + sizeof digits, number, std::chars_format::fixed).ptr;
  return FromUtf8(std::string(digits, end));
}
