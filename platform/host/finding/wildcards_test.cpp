// Wildcard patterns, as users know them from the help of the search.
#include <gtest/gtest.h>

#include "platform/host/drawing/ads.h"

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
