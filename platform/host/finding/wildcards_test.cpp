// Wildcard patterns, as users know them from the help of the search.
#include <gtest/gtest.h>

#include <random>

#include "platform/host/drawing/ads.h"
#include "platform/host/finding/wildcards.h"

// Checks the wildcard matcher in two steps. A table of hand-picked texts and patterns pins down
// what acutWcMatch accepts, and a random run then uses acutWcMatch as the judge for FindWildcards.
// The second test thus rests on the first: a matcher that misjudges a sign would shift the
// expected parts too.
TEST(Wildcards, FollowTheRulesShownToUsers) {
  struct {
    const wchar_t *text, *patterns;
    bool matches;
  } cases[] = {
      {L"ABC", L"?BC", true},    {L"AC", L"[AB]C", true},    {L"XC", L"[~AB]C", true},
      {L"AC", L"[~AB]C", false}, {L"GC", L"[A-G]C", true},   {L"HC", L"[A-G]C", false},
      {L"~AB", L"'~AB", true},   {L"xABx", L"~*AB*", false}, {L"xyz", L"~*AB*", true},
      {L"A7", L"@#", true},      {L"7-", L"#.", true},       {L"DIMB2", L"DIMN*,DIMA*,DIMB*", true},
      {L"", L",", false},        {L"a,b", L"a',b", true},    {L"aXbXc", L"a*X*c", true},
      {L"中文", L"?文", true},   {L"abc", L"ABC", false},
  };
  for (const auto& [text, patterns, matches] : cases)
    EXPECT_EQ(acutWcMatch(text, patterns) == RTNORM, matches) << ToUtf8(text) << " / " << ToUtf8(patterns);
}

// The plain way: every part of the text, from the left, the short ones first.
TEST(Wildcards, PartsAreTheLeftmostAndShortestThatMatch) {
  // The fixed seed makes the 20000 cases the same on each run, so a failure can be repeated.
  std::mt19937 random(1);
  const auto textOf = [&](const std::wstring& signs, size_t longest) {
    std::wstring text(random() % (longest + 1), L' ');
    for (wchar_t& sign : text) sign = signs[random() % signs.size()];
    return text;
  };
  for (int i = 0; i < 20000; i++) {
    const std::wstring text = textOf(L"ab1-", 8), pattern = textOf(L"ab1*?#@,", 5);
    const std::wstring barred = textOf(L"012345678", 2);
    const auto isFree = [&](size_t at) {
      // For a position that is not barred, find returns npos, the largest size_t, which exceeds
      // the size.
      return barred.find(static_cast<wchar_t>(L'0' + at)) > barred.size();
    };
    const size_t from = random() % 3;
    std::optional<TextPart> expected;
    // With text "bab", pattern "a*", from 0 and nothing barred, start 0 gives no match and start 1
    // matches at once with "a", so {1, 2} is expected. Empty parts are not tried, as b starts at a
    // + 1.
    for (size_t a = from; a < text.size() && !expected; a++)
      for (size_t b = a + 1; b <= text.size() && !expected && isFree(a); b++)
        if (isFree(b) && acutWcMatch(text.substr(a, b - a).c_str(), pattern.c_str()) == RTNORM)
          expected = {a, b};
    const auto found = FindWildcards(text, pattern, from, {isFree, isFree, [](size_t) { return true; }});
    ASSERT_EQ(found.has_value(), expected.has_value()) << ToUtf8(text) << " / " << ToUtf8(pattern);
    if (found) {
      ASSERT_EQ(std::pair(found->first, found->last), std::pair(expected->first, expected->last))
          << ToUtf8(text) << " / " << ToUtf8(pattern);
    }
  }
}
