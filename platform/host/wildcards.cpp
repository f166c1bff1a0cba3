// Matching texts with wildcard patterns.
#include "platform/host/wildcards.h"

#include <cwctype>

#include "platform/host/ads.h"

// Tests a text against one pattern in a single scan that remembers no more than the latest star,
// and against a comma list by cutting it into patterns and stopping at the first that fits.
// FitsElement judges one sign and moves the pattern pointer behind the element it used;
// MatchesPattern drives it. acutWcMatch respects case and answers RTERROR for a null argument as
// for a mismatch.
static wchar_t Fold(wchar_t c, bool ignoreCase) {
  return ignoreCase ? static_cast<wchar_t>(std::towupper(c)) : c;
}

// Whether one sign fits the element at `at`, which moves behind it.
static bool FitsElement(wchar_t sign, const wchar_t*& at, bool ignoreCase) {
  const wchar_t element = *at++;
  switch (element) {
    case L'#':
      return std::iswdigit(sign);
    case L'@':
      return std::iswalpha(sign);
    case L'.':
      return !std::iswalnum(sign);
    case L'?':
      return true;
    case L'[': {
      const bool negated = *at == L'~';
      if (negated) at++;
      bool found = false;
      while (*at && *at != L']') {
        const wchar_t first = Fold(*at++, ignoreCase);
        // A hyphen just before the closing bracket stands for itself: [A-C] fits B, but [A-] fits
        // A and the hyphen.
        const bool isRange = *at == L'-' && at[1] && at[1] != L']';
        const wchar_t last = isRange ? Fold(at[1], ignoreCase) : first;
        if (isRange) at += 2;
        const wchar_t folded = Fold(sign, ignoreCase);
        found |= folded >= first && folded <= last;
      }
      if (*at) at++;
      return found != negated;
    }
    case L'\'':
      if (*at) return Fold(*at++, ignoreCase) == Fold(sign, ignoreCase);
      // A quote that ends the pattern has nothing to quote and is compared as an ordinary sign.
      [[fallthrough]];
    default:
      return Fold(element, ignoreCase) == Fold(sign, ignoreCase);
  }
}

bool MatchesPattern(const wchar_t* text, const CString& pattern, bool ignoreCase) {
  const wchar_t* at = pattern;
  if (*at == L'~') return !MatchesPattern(text, pattern.Mid(1), ignoreCase);
  const wchar_t *star = nullptr, *starText = nullptr;
  while (*text) {
    if (*at == L'*') {
      star = ++at;
      starText = text;
      continue;
    }
    const wchar_t* next = at;
    if (*at && FitsElement(*text, next, ignoreCase)) {
      at = next;
      text++;
    } else if (star) {
      // On a mismatch the latest star swallows one more sign and the rest is tried again: with *ab
      // on aab the first try fails at the second a, the next one fits.
      at = star;
      text = ++starText;
    } else {
      return false;
    }
  }
  while (*at == L'*') at++;
  return !*at;
}

bool MatchesPatternList(const wchar_t* text, const CString& patterns, bool ignoreCase) {
  CString pattern;
  bool inBrackets = false;
  for (const wchar_t* c = patterns;; c++) {
    if (*c && (*c != L',' || inBrackets)) {
      if (*c == L'[') inBrackets = true;
      if (*c == L']') inBrackets = false;
      pattern += *c;
      // The quoted sign is copied along with its quote, so that a quoted comma does not split the
      // list and a quoted bracket opens no set.
      if (*c == L'\'' && c[1]) pattern += *++c;
      continue;
    }
    // The end of the list comes here too, so the last pattern is tried before the loop gives up.
    if (!pattern.IsEmpty() && MatchesPattern(text, pattern, ignoreCase)) return true;
    if (!*c) return false;
    pattern.Empty();
  }
}

int acutWcMatch(const wchar_t* text, const wchar_t* pattern) {
  return text && pattern && MatchesPatternList(text, pattern, false) ? RTNORM : RTERROR;
}
