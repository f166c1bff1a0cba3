// What counts as a number in the package's dialogs.
#include "platform/package/utility.h"

#include <gtest/gtest.h>

// Checks IsDigital against a table: a leading sign, digits and one point pass, while blanks,
// exponents, a second point or a lack of digits fail.
TEST(Utility, NumbersHaveASignDigitsAndOnePoint) {
  const struct {
    const wchar_t* text;
    bool number;
  } cases[] = {{L"-5", true},     {L"3.5", true},  {L".5", true},     {L"+7.", true},
               {L"", false},      {L"12a", false}, {L"3 x 2", false}, {L"1e3", false},
               {L"1.2.3", false}, {L".", false},   {L" 5", false},    {L"-", false}};
  for (const auto& test : cases)
    EXPECT_EQ(LumUtility::IsDigital(test.text), test.number) << ToUtf8(test.text);
}
