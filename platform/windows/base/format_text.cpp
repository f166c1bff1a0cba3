// The formatter behind CString::Format and every other printf-like call.
#include <locale.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cwchar>

#include "platform/windows/base/code_page.h"
#include "platform/windows/base/text.h"

namespace {

// One parsed % place. A precision of -1 means that none was written; width is not negative here,
// since FormatText turns a minus into the '-' flag.
struct Place {
  std::string flags;
  int width = 0;
  int precision = -1;
  wchar_t conversion = 0;
};

// Prints without the user's locale, which would write a comma into numbers.
template <class Value>
std::string Print(const std::string& format, int precision, Value value) {
  // Created once and kept. uselocale switches only the calling thread, and the locale it had is
  // put back before returning.
  static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
  const locale_t usual = uselocale(plain);
  // The first call only measures, the second writes. A failed measurement counts as length 0.
  std::string text(std::max(snprintf(nullptr, 0, format.c_str(), precision, value), 0), '\0');
  snprintf(text.data(), text.size() + 1, format.c_str(), precision, value);
  uselocale(usual);
  return text;
}

// Precision stays a ".*" argument, because C takes a negative one as not given. Flag '-', width 8
// and conversion f become "%-8.*f".
std::string FormatOf(const Place& place, const char* size) {
  const std::string width = place.width ? std::to_string(place.width) : "";
  return "%" + place.flags + width + ".*" + size + static_cast<char>(place.conversion);
}

// True when the value lies exactly between two texts of that precision, where C would choose the even one.
// No double comes nearer to such a middle than some forty digits without being it.
bool IsExactHalf(double value, char conversion, int precision) {
  if (!std::isfinite(value) || value == 0) return false;
  // %g counts all significant digits, %e only those after the point, hence one less.
  if (conversion == 'g') precision = std::max(precision, 1) - 1;
  constexpr int more = 60;
  // Prints 60 digits more than wanted and looks whether they are a 5 followed by zeros. 0.125 with
  // two decimals leaves "5000..." after "0.12", so it is a half. An exponent is cut off first,
  // since the comparison looks at the end of the text.
  std::string digits = Print(conversion == 'f' ? "%.*f" : "%.*e", precision + more, value);
  digits.resize(std::min(digits.find('e'), digits.size()));
  return digits.compare(digits.size() - more, more, "5" + std::string(more - 1, '0')) == 0;
}

std::wstring FormatReal(const Place& place, double value) {
  const int precision = place.precision < 0 ? 6 : place.precision;
  // The added bit makes the letter lower case, so F, E, G and A are judged like f, e, g and a.
  const char kind = static_cast<char>(place.conversion | 0x20);
  // The next double away from zero lies just past the middle, so printf itself then rounds
  // outward: 262.5 with %.0f prints 263.
  if (kind != 'a' && IsExactHalf(value, kind, precision))
    value = std::nextafter(value, std::copysign(HUGE_VAL, value));
  const std::string text = Print(FormatOf(place, ""), precision, value);
  return std::wstring(text.begin(), text.end());
}

std::wstring FormatInteger(const Place& place, const FormatValue& value) {
  long long integer = value.integer;
  const bool isSigned = place.conversion == L'd' || place.conversion == L'i';
  // printf reads an int or larger: a smaller type was widened with its sign.
  if (value.bytes <= 4) {
    // Only the low 32 bits count and are read again by the conversion: an int of -1 gives ffffffff
    // with %x, not sixteen digits.
    const auto bits = static_cast<uint32_t>(integer);
    integer = isSigned ? static_cast<int32_t>(bits) : static_cast<long long>(bits);
  }
  const std::string text = Print(FormatOf(place, "ll"), place.precision, integer);
  return std::wstring(text.begin(), text.end());
}

// The precision cuts first, then the width fills up with blanks, so "%5.2s" of three characters
// gives three blanks and two characters.
std::wstring FormatString(const Place& place, std::wstring text) {
  if (place.precision >= 0 && text.size() > static_cast<size_t>(place.precision))
    text.resize(place.precision);
  const size_t missing = place.width - std::min<size_t>(place.width, text.size());
  const bool left = place.flags.find('-') != std::string::npos;
  text.insert(left ? text.size() : 0, missing, L' ');
  return text;
}

// Chooses a conversion that suits the value's own kind when the written one does not.
std::wstring FormatOne(Place place, const FormatValue& value) {
  // wcschr would also find the terminator, but FormatText never passes a conversion of 0.
  const bool forReal = std::wcschr(L"fFeEgGaA", place.conversion);
  const bool forInteger = std::wcschr(L"diuxXo", place.conversion);
  switch (value.kind) {
    case FormatValue::Integer:
    case FormatValue::Unsigned:
      if (place.conversion == L'c' || place.conversion == L'C')
        return FormatString(place, std::wstring(1, static_cast<wchar_t>(value.integer)));
      // The precision meant for a real would add leading zeros to an integer: 3 under "%.2f" has
      // to show 3, not 03.
      if (!forInteger) {
        place.conversion = value.kind == FormatValue::Integer ? L'd' : L'u';
        place.precision = -1;
      }
      return FormatInteger(place, value);
    case FormatValue::Real:
      if (!forReal) place.conversion = L'g';
      return FormatReal(place, value.real);
    case FormatValue::Wide:
    case FormatValue::Narrow:
      // A number's precision would cut the text: three characters under "%.2f" stay whole.
      if (forReal || forInteger) place.precision = -1;
      if (value.kind == FormatValue::Wide) return FormatString(place, value.wide ? value.wide : L"(null)");
      return FormatString(place, value.narrow ? FromCodePage936(value.narrow) : L"(null)");
    case FormatValue::Pointer:
      // Sixteen digits with leading zeros. A pointer keeps the default of 8 bytes, so
      // FormatInteger does not cut it to 32 bits.
      place.conversion = L'X';
      place.precision = 16;
      return FormatInteger(place, value);
  }
  return std::wstring();
}

}  // namespace

std::wstring FormatText(const wchar_t* format, std::initializer_list<FormatValue> values) {
  std::wstring result;
  if (!format) return result;
  // Stars and conversions draw from the same row of values, from left to right: "%*.*f" takes the
  // width, the precision and then the number.
  const FormatValue* next = values.begin();
  const auto takeNumber = [&](const wchar_t*& at) {
    constexpr int most = 10000;  // a wider place is a damaged format
    int number = 0;
    if (*at == L'*') {
      ++at;
      if (next != values.end()) number = static_cast<int>((next++)->integer);
    }
    // Limiting after each digit keeps a long row of digits from overflowing. Without digits the
    // result is 0, so "%.f" means no decimals.
    for (; *at >= L'0' && *at <= L'9'; ++at) number = std::min(number * 10 + (*at - L'0'), most);
    return std::clamp(number, -most, most);
  };
  for (const wchar_t* at = format; *at;) {
    if (*at != L'%') {
      result += *at++;
      continue;
    }
    ++at;
    Place place;
    for (; *at && std::wcschr(L"-+ #0", *at); ++at) place.flags += static_cast<char>(*at);
    place.width = takeNumber(at);
    if (place.width < 0) {
      place.flags += '-';
      place.width = -place.width;
    }
    // A negative precision from a star counts as none in each of the Format functions.
    if (*at == L'.') place.precision = takeNumber(++at);
    // Size marks are skipped, because FormatValue already knows how many bytes its value has.
    if (at[0] == L'I' && ((at[1] == L'6' && at[2] == L'4') || (at[1] == L'3' && at[2] == L'2'))) at += 3;
    while (*at && std::wcschr(L"hlLwjzt", *at)) ++at;
    // A format that ends inside a place shows nothing for it.
    if (!*at) break;
    place.conversion = *at++;
    if (!std::wcschr(L"diuxXofFeEgGaAcCsSp", place.conversion)) {
      result += place.conversion;  // "%%", and a sign that is no conversion
    } else if (next != values.end()) {
      result += FormatOne(place, *next++);
    }
  }
  return result;
}
