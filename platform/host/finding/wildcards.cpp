// Wildcard patterns: # a digit, @ a letter, . neither, * any text, ? any sign, [..] one of, [~..] none of,
// [A-G] a range, ~ at the start: not what follows, ' or ` takes the next sign as it stands, a comma parts
// alternatives.
#include <cwctype>
#include <string_view>

#include "platform/host/drawing/ads.h"

namespace {

// Matches one sign against the element at the start of the pattern and gives the element's length.
bool MatchesSign(std::wstring_view pattern, wchar_t sign, size_t& length) {
  length = 1;
  switch (pattern[0]) {
    case L'#':
      return std::iswdigit(sign);
    case L'@':
      return std::iswalpha(sign);
    case L'.':
      return !std::iswalnum(sign);
    case L'?':
      return true;
    case L'\'':
    case L'`':
      if (pattern.size() < 2) return false;
      length = 2;
      return pattern[1] == sign;
    case L'[': {
      const size_t end = pattern.find(L']', 1);
      if (end == std::wstring_view::npos) break;
      length = end + 1;
      const bool inverted = pattern[1] == L'~';
      bool found = false;
      for (size_t i = inverted ? 2 : 1; i < end; i++) {
        if (i + 2 < end && pattern[i + 1] == L'-') {
          found |= pattern[i] <= sign && sign <= pattern[i + 2];
          i += 2;
        } else {
          found |= pattern[i] == sign;
        }
      }
      return found != inverted;
    }
  }
  return pattern[0] == sign;
}

bool Matches(std::wstring_view text, std::wstring_view pattern) {
  size_t at = 0, in = 0, starAfter = std::wstring_view::npos, starText = 0;
  while (at < text.size() || in < pattern.size()) {
    if (in < pattern.size() && pattern[in] == L'*') {
      starAfter = ++in;
      starText = at;
      continue;
    }
    size_t length = 0;
    if (at < text.size() && in < pattern.size() && MatchesSign(pattern.substr(in), text[at], length)) {
      at++;
      in += length;
      continue;
    }
    // The last star takes one sign more.
    if (starAfter == std::wstring_view::npos || starText >= text.size()) return false;
    in = starAfter;
    at = ++starText;
  }
  return true;
}

}  // namespace

int acutWcMatch(const wchar_t* text, const wchar_t* pattern) {
  std::wstring_view rest(pattern ? pattern : L"");
  while (!rest.empty()) {
    // The next alternative ends at a comma outside brackets that is not taken as it stands.
    size_t end = 0;
    bool inBrackets = false;
    for (; end < rest.size() && (inBrackets || rest[end] != L','); end++) {
      if (rest[end] == L'[') inBrackets = rest.find(L']', end) != std::wstring_view::npos;
      if (rest[end] == L']') inBrackets = false;
      if (!inBrackets && (rest[end] == L'\'' || rest[end] == L'`') && end + 1 < rest.size()) end++;
    }
    const auto item = rest.substr(0, end);
    rest.remove_prefix(std::min(end + 1, rest.size()));
    if (item.empty()) continue;  // an empty one matches nothing
    const bool inverted = item[0] == L'~';
    if (Matches(text ? text : L"", item.substr(inverted)) != inverted) return RTNORM;
  }
  return RTERROR;
}
