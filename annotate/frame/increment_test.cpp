// Labels counted up and down.
#include "annotate/frame/increment.h"

#include <gtest/gtest.h>

namespace {

// Tables of text, change and expected result run through Check, which splits the signed change
// into a size and a direction for IncrementText. Numbers, texts with codes, and numerals with
// letters have tables of their own; AddToNumber is tested directly at the end.
struct Case {
  const wchar_t* text;
  int change;  // negative: down
  const wchar_t* expected;
};

void Check(std::initializer_list<Case> cases, bool withNumerals) {
  for (const auto& [text, change, expected] : cases)
    EXPECT_EQ(IncrementText(text, std::abs(change), change > 0, withNumerals), CString(expected))
        << ToUtf8(text) << " by " << change;
}

}  // namespace

TEST(Increment, StepsTheNumberThatEndsAText) {
  Check({{L"A9", 1, L"A10"},
         {L"A09", 1, L"A10"},
         {L"007", 1, L"008"},
         {L"A99", 1, L"A100"},
         {L"10", -1, L"9"},
         {L"9.9", 1, L"10.0"},
         {L"1.25", 3, L"1.28"},
         {L"05.5", 1, L"05.6"},
         {L"0.5", -1, L"0.4"},
         {L"A1", -2, L"A0"},
         {L"0.05", -7, L"0.00"},
         {L"1.2.3", 1, L"1.2.4"},
         {L"A.5", 1, L"A.6"},
         {L"12.", 1, L"12."},
         {L"A-1", 1, L"A-2"},
         {L"99999999999999999999", 1, L"100000000000000000000"},
         {L"0.12345678901234567890", 1, L"0.12345678901234567891"}},
        false);
  // A negative step reverses the direction: up by -2 lowers A5 to A3.
  EXPECT_EQ(IncrementText(L"A5", -2, true, false), L"A3");
  EXPECT_EQ(IncrementText(L"A0", -2, false, false), L"A2");
}

// What looks like a number may be partly code: in "%%1309" the code ends after 130, so 9 becomes
// 10 behind it. In "A%%130" no digit is free, and the first letter steps instead.
TEST(Increment, LeavesCodesAlone) {
  Check({{L"2^120", 1, L"2^121"},
         {L"2^2.9", 1, L"2^2.10"},
         {L"m^2", 1, L"m^3"},
         {L"m^U2^U", 1, L"m^U3^U"},
         {L"^XC^U9^U^X", 1, L"^XC^U10^U^X"},
         {L"^C一^C", 1, L"^C二^C"},
         {L"45%%d", 1, L"45%%d"},
         {L"A%%130", 1, L"B%%130"},
         {L"%%1309", 1, L"%%13010"}},
        true);
}

TEST(Increment, StepsNumeralsAndLetters) {
  Check({{L"十", 1, L"一"},
         {L"一", -15, L"六"},
         {L"第三", 2, L"第五"},
         {L"十一", 1, L"十二"},
         {L"拾", 1, L"壹"},
         {L"Ⅻ", 1, L"Ⅰ"}},
        true);
  // Without numerals 一 is an ordinary character, so "A一" steps its first letter. "b" up 27 is one
  // full round of 26 and one more, "c".
  Check({{L"一", 1, L"一"},
         {L"A一", 1, L"B一"},
         {L"z", 1, L"a"},
         {L"a", -1, L"z"},
         {L"b", 27, L"c"},
         {L"AB", 1, L"AC"},
         {L"1A", 1, L"1B"},
         {L"A0", -1, L"Z0"},
         {L"（1）", 1, L"（1）"},
         {L"", 1, L""}},
        false);
}

// Unlike IncrementText, the sum may pass zero: "1" and "-2.5" are 10 - 25 = -15 tenths, "-1.5".
TEST(Increment, AddsExactly) {
  const std::tuple<const wchar_t*, const wchar_t*, const wchar_t*> cases[] = {
      {L"09", L"1", L"10"},     {L"009", L"-1", L"008"},  {L"10", L"-1", L"9"},    {L"5", L"0.5", L"5.5"},
      {L"1.15", L"1", L"2.15"}, {L"1", L"-2.5", L"-1.5"}, {L"05", L"0.1", L"05.1"}};
  for (const auto& [number, change, sum] : cases) EXPECT_EQ(AddToNumber(number, change), CString(sum));
}
