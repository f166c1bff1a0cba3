// Writes measured numbers.
#include "platform/windows/base/rounded_text.h"

#include <algorithm>
#include <charconv>
#include <cmath>

CString RoundedText(double value, int decimals, double step) {
  constexpr int most = 100;      // more are a damaged style
  constexpr double hair = 1e-5;  // of the last digit: far more than sums and turns take away
  decimals = decimals < 0 ? 6 : std::min(decimals, most);
  double size = std::fabs(value);
  if (step > 0) size = std::round(size / step + hair) * step;
  size += hair * std::pow(10, -decimals);
  char digits[most + 320];
  const auto end = std::to_chars(digits, std::end(digits), size, std::chars_format::fixed, decimals).ptr;
  const CString text(std::wstring(digits, end));
  return value < 0 && text.SpanIncluding(L"0.") != text ? L"-" + text : text;
}
