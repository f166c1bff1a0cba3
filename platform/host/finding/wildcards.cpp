// Wildcard patterns: # a digit, @ a letter, . neither, * any text, ? any sign, [..] one of, [~..] none of,
// [A-G] a range, ~ at the start: not what follows, ' or ` takes the next sign as it stands, a comma parts
// alternatives.
#include "platform/host/finding/wildcards.h"

#include <algorithm>
#include <cwctype>
#include <vector>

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

// Alternatives end at a comma outside brackets that is not taken as it stands. An empty one matches nothing.
std::vector<std::wstring_view> AlternativesOf(std::wstring_view patterns) {
  std::vector<std::wstring_view> alternatives;
  while (!patterns.empty()) {
    size_t end = 0;
    bool inBrackets = false;
    for (; end < patterns.size() && (inBrackets || patterns[end] != L','); end++) {
      if (patterns[end] == L'[') inBrackets = patterns.find(L']', end) != std::wstring_view::npos;
      if (patterns[end] == L']') inBrackets = false;
      if (!inBrackets && (patterns[end] == L'\'' || patterns[end] == L'`') && end + 1 < patterns.size())
        end++;
    }
    if (end > 0) alternatives.push_back(patterns.substr(0, end));
    patterns.remove_prefix(std::min(end + 1, patterns.size()));
  }
  return alternatives;
}

bool MatchesAll(std::wstring_view text, std::wstring_view alternative) {
  const bool inverted = alternative[0] == L'~';
  return Matches(text, alternative.substr(inverted)) != inverted;
}

}  // namespace

int acutWcMatch(const wchar_t* text, const wchar_t* pattern) {
  const auto alternatives = AlternativesOf(pattern ? pattern : L"");
  const auto matches = [&](std::wstring_view one) { return MatchesAll(text ? text : L"", one); };
  return std::any_of(alternatives.begin(), alternatives.end(), matches) ? RTNORM : RTERROR;
}

// All patterns go along the text at once. At each of their elements only the leftmost beginning counts that
// led there: whatever comes, it wins over the others.
std::optional<TextPart> FindWildcards(std::wstring_view text, std::wstring_view patterns, size_t from,
                                      const PartLimits& limits) {
  constexpr size_t none = std::wstring_view::npos;
  std::vector<std::wstring_view> elements;  // an empty one ends an alternative
  std::vector<size_t> starts;
  bool isWhole = false;
  for (const auto alternative : AlternativesOf(patterns)) {
    if (alternative[0] == L'~') {
      isWhole |= from == 0 && !text.empty() && MatchesAll(text, alternative);
      continue;
    }
    starts.push_back(elements.size());
    for (size_t i = 0, length = 1; i < alternative.size(); i += length) {
      MatchesSign(alternative.substr(i), 0, length);
      elements.push_back(alternative.substr(i, length));
    }
    elements.emplace_back();
  }
  std::vector<size_t> since(elements.size(), none), next;
  const auto reach = [](size_t& element, size_t beginning) { element = std::min(element, beginning); };
  const auto passStars = [&](std::vector<size_t>& beginnings) {
    for (size_t i = 0; i < elements.size(); i++)
      if (elements[i] == L"*") reach(beginnings[i + 1], beginnings[i]);
  };
  std::optional<TextPart> best;
  for (size_t at = from; at < text.size(); at++) {
    if (!limits.mayHold(at)) {
      if (best) break;
      std::fill(since.begin(), since.end(), none);
      continue;
    }
    if (!best && limits.mayBegin(at))
      for (const size_t start : starts) reach(since[start], at);
    passStars(since);
    next.assign(elements.size(), none);
    for (size_t i = 0, length; i < elements.size(); i++) {
      if (since[i] == none || elements[i].empty() || (best && since[i] >= best->first)) continue;
      if (elements[i] == L"*")
        reach(next[i], since[i]);
      else if (MatchesSign(elements[i], text[at], length))
        reach(next[i + 1], since[i]);
    }
    passStars(next);
    for (size_t i = 0; i < elements.size(); i++)
      if (elements[i].empty() && next[i] != none && limits.mayEnd(at + 1) && (!best || next[i] < best->first))
        best = {next[i], at + 1};
    since.swap(next);
    if (best && std::all_of(since.begin(), since.end(), [&](size_t first) { return first >= best->first; }))
      break;
  }
  return isWhole && (!best || best->first > 0) ? TextPart{0, text.size()} : best;
}
