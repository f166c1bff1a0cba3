/*
 * Checks the conversions of VARIANT and the day count behind its dates. A table drives the first
 * test: each row is converted to a kind and then to text, so values of different kinds and
 * refusals can all be compared as strings. The second test pins day zero, a known later day, the
 * lower year limit and the carry over midnight.
 */
#include "platform/windows/base/variant.h"

#include <gtest/gtest.h>

static CString Converted(VARIANT value, VARTYPE kind) {
  try {
    // Works on the parameter's own copy, so the table's rows stay as they are. A refusal at either
    // step is returned as the error's message.
    value.ChangeType(kind);
    value.ChangeType(VT_BSTR);
    return value.bstrVal;
  } catch (const COleException& error) {
    return error.Message();
  }
}

TEST(Variant, ConvertsByTheRulesOfAutomation) {
  const struct {
    VARIANT from;
    VARTYPE kind;
    const wchar_t* result;
  } cases[] = {
      {L" -1,234.5 ", VT_R8, L"-1234.5"},
      {L"12a", VT_R8, L"Error 0x80020005"},
      {L"", VT_I4, L"Error 0x80020005"},
      {2.5, VT_I4, L"2"},
      {3.5, VT_I4, L"4"},
      {70000, VT_I2, L"Error 0x8002000A"},
      {-1, VT_UI4, L"Error 0x8002000A"},
      {0.1 + 0.2, VT_BSTR, L"0.3"},
      {VARIANT(), VT_R8, L"0"},
      {NullVariant(), VT_BSTR, L"Error 0x80020005"},
      {L"true", VT_BOOL, L"-1"},
      {L"0", VT_BOOL, L"0"},
      {7, VT_BOOL, L"-1"},
      {1.23456, VT_CY, L"1.2346"},
      {L"2024-02-29", VT_DATE, L"2024/2/29"},
      {L"2024/2/9 7:08:09", VT_DATE, L"2024/2/9 7:08:09"},
      {L"1850-01-02 12:00", VT_DATE, L"1850/1/2 12:00:00"},
      {L"2023-02-29", VT_DATE, L"Error 0x80020005"},
      {L"2024-2", VT_DATE, L"Error 0x80020005"},
      {DateVariant(1e9), VT_BSTR, L"Error 0x8002000A"},
  };
  // The expected text is added to a failure's message to show which row broke.
  for (const auto& c : cases)
    EXPECT_EQ(Converted(c.from, c.kind), c.result) << ToUtf8(CString(c.result).Std());
}

TEST(Variant, CountsDaysFromTheEndOf1899) {
  double date;
  ASSERT_TRUE(DateFromCalendar(1899, 12, 30, date));
  EXPECT_EQ(date, 0);
  ASSERT_TRUE(DateFromCalendar(2000, 1, 1, date));
  EXPECT_EQ(date, 36526);
  EXPECT_FALSE(DateFromCalendar(99, 1, 1, date));
  DateParts parts;
  // The time is 0.00864 seconds short of midnight, so it rounds up to 2 January, 0 o'clock: 2 *
  // 100 + 0 is the 200 expected below.
  ASSERT_TRUE(CalendarFromDate(date + 0.9999999, parts));  // less than half a second before midnight
  EXPECT_EQ(parts.day * 100 + parts.hour, 200);
}
