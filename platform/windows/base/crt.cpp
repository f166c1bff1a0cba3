// Numbers and comparisons of the C run-time, independent of the user's locale.
#include "platform/windows/base/crt.h"

#include <locale.h>
#include <stdlib.h>

#include <climits>

namespace {

constexpr wchar_t blanks[] = L" \t\n\v\f\r";

wchar_t Lower(wchar_t c) {
  // Changes ASCII letters alone, so the result does not depend on a locale.
  return c >= L'A' && c <= L'Z' ? c + 32 : c;
}
wchar_t Upper(wchar_t c) {
  return c >= L'a' && c <= L'z' ? c - 32 : c;
}
bool IsDigit(wchar_t c) {
  return c >= L'0' && c <= L'9';
}

// Copies the leading number alone, without what C would also take (inf, nan, hexadecimal).
// Returns where it ends; the start when there is none.
const wchar_t* LeadingNumber(const wchar_t* text, std::string& number) {
  const wchar_t* at = text;
  const auto digits = [&] {
    const wchar_t* first = at;
    for (; IsDigit(*at); ++at) number += static_cast<char>(*at);
    return at - first;
  };
  if (*at == L'-') number += '-';
  if (*at == L'-' || *at == L'+') ++at;
  auto count = digits();
  if (*at == L'.') {
    number += '.';
    ++at;
    count += digits();
  }
  // Digits before and after the point count together: ".5" is a number, "-." is none. The copied
  // text may hold a sign and a point even then, so callers must go by the returned place.
  if (count == 0) return text;
  if (*at == L'e' || *at == L'E') {
    const wchar_t* exponent = at + 1;
    const bool negative = *exponent == L'-';
    if (negative || *exponent == L'+') ++exponent;
    // An e without digits is not part of the number: "1e" ends before the e and gives 1.
    if (IsDigit(*exponent)) {
      number += negative ? "e-" : "e";
      at = exponent;
      digits();
    }
  }
  return at;
}

double ToDouble(const std::string& number) {
  // In the C locale the point is the decimal sign, whatever the user has set. Created once and
  // kept.
  static const locale_t plain = newlocale(LC_ALL_MASK, "C", nullptr);
  return strtod_l(number.c_str(), nullptr, plain);
}

}  // namespace

int _wtoi(const wchar_t* text) {
  if (!text) return 0;
  text += std::wcsspn(text, blanks);
  const bool negative = *text == L'-';
  if (negative || *text == L'+') ++text;
  long long value = 0;
  // Stops at 2^40: that is beyond int, so the clamp below still yields the limit, and ten times as
  // much fits into long long however many digits follow.
  for (; IsDigit(*text); ++text) value = std::min<long long>(value * 10 + (*text - L'0'), 1LL << 40);
  return static_cast<int>(std::clamp<long long>(negative ? -value : value, INT_MIN, INT_MAX));
}

double _wtof(const wchar_t* text) {
  std::string number;
  if (!text || (text += std::wcsspn(text, blanks), LeadingNumber(text, number) == text)) return 0;
  return ToDouble(number);
}

int _wcsnicmp(const wchar_t* a, const wchar_t* b, size_t count) {
  for (; count > 0; ++a, ++b, --count) {
    const int difference = static_cast<int>(Lower(*a)) - static_cast<int>(Lower(*b));
    // A zero in the first text without a difference means that both end here; "ab" against "abc"
    // gives 0 less the code of c, a negative number.
    if (difference || !*a) return difference;
  }
  return 0;
}

int _wcsicmp(const wchar_t* a, const wchar_t* b) {
  return _wcsnicmp(a, b, SIZE_MAX);
}

wchar_t* _wcsupr(wchar_t* text) {
  for (wchar_t* at = text; *at; ++at) *at = Upper(*at);
  return text;
}

// Fills the targets in order and stops at the first that finds no word or number; those before it
// keep their values, and their count is returned.
int ScanWords(const wchar_t* text, std::initializer_list<ScanTarget> targets) {
  int filled = 0;
  for (const ScanTarget& to : targets) {
    text += std::wcsspn(text, blanks);
    if (!*text) break;
    if (to.kind == ScanTarget::Buffer || to.kind == ScanTarget::Text) {
      const size_t length = std::wcscspn(text, blanks);
      const std::wstring word(text, length);
      if (to.kind == ScanTarget::Text)
        *static_cast<CString*>(to.target) = word;
      else
        swprintf_s(static_cast<wchar_t*>(to.target), to.room, L"%s", word);
      text += length;
    } else {
      std::string number;
      const wchar_t* end = LeadingNumber(text, number);
      if (end == text) break;
      const double value = ToDouble(number);
      if (to.kind == ScanTarget::Float) {
        *static_cast<float*>(to.target) = static_cast<float>(value);
      } else if (to.kind == ScanTarget::Double) {
        *static_cast<double*>(to.target) = value;
      } else {
        *static_cast<int*>(to.target) = _wtoi(text);
        // LeadingNumber has only shown that there is a number. An int takes the digits before the
        // point, so 3.5 gives 3 and leaves .5 for the next target.
        end = text + (*text == L'-' || *text == L'+');
        while (IsDigit(*end)) ++end;
      }
      text = end;
    }
    ++filled;
  }
  return filled;
}
