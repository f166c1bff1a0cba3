/*
 * Checks how axis numbers follow each other, first for single numbers and then for whole lists. A
 * table feeds XAxisNoParser with a number and a rule and compares both the main and the sub
 * successor. Further tests cover the tail given to sub numbers before the first main one, and
 * lists that RenumberAxes changes in place, compared element by element in order.
 */
#include "platform/kernel/entities/axis/axis_number.h"

#include <gmock/gmock.h>

namespace {

TEST(AxisNumber, Successors) {
  const struct {
    const wchar_t* number;
    int rule;
    const wchar_t *main, *sub;
  } cases[] = {
      {L"1", 0, L"2", L"1/1"},        {L"9", 0, L"10", L"1/9"},
      {L"H", 0, L"J", L"1/H"},        {L"N", 0, L"P", L"1/N"},
      {L"Y", 0, L"AA", L"1/Y"},       {L"AY", 0, L"BA", L"1/AY"},
      {L"A-Y", 0, L"A-AA", L"1/A-Y"}, {L"A1", 0, L"A2", L"1/A1"},
      {L"A-1", 0, L"A-2", L"1/A-1"},  {L"A1", 1, L"B1", L"1/A1"},
      {L"A-1", 1, L"B-1", L"1/A-1"},  {L"2/A", 0, L"B", L"3/A"},
      {L"1/02", 0, L"2", L"2/02"},    {L"1/A-02", 0, L"A-2", L"2/A-02"},
      {L"1/0A", 0, L"A", L"2/0A"},    {L"1/10", 0, L"11", L"2/10"},
      {L"", 0, L"1", L"1/"},          {L"1-1/A", 0, L"1-B", L"1-2/A"},
  };
  for (const auto& c : cases) {
    TWCString next;
    XAxisNoParser(c.number, c.rule).GetNext(next, 1);
    // The streamed number names the table row when a comparison fails.
    EXPECT_EQ(next, c.main) << ToUtf8(c.number);
    XAxisNoParser(c.number, c.rule).GetNext(next, 0);
    EXPECT_EQ(next, c.sub) << ToUtf8(c.number);
  }
}

TEST(AxisNumber, ZoneOfTheFirstMainNumber) {
  CString plain = L"2", zoned = L"A-2";
  EXPECT_FALSE(XAxisNoParser::GetRegion(plain));
  EXPECT_TRUE(XAxisNoParser::GetRegion(zoned));
  EXPECT_EQ(plain, L"/02");
  EXPECT_EQ(zoned, L"/A-02");
}

TEST(AxisNumber, FollowingAxesAreRenumbered) {
  // The empty entry stays empty and uses up no number: "9" follows "2" as "3".
  std::vector<CString> numbers = {L"1", L"1/1", L"3", L"", L"2/3", L"9"};
  RenumberAxes(numbers, {false, true, false, false, true, false}, 2, 0);
  EXPECT_THAT(numbers, testing::ElementsAre(L"1", L"1/1", L"2", L"", L"1/2", L"3"));
  // The run counts down to its main number, so "7/02" must become "2/02" and "5" become "2".
  numbers = {L"3/02", L"7/02", L"1/02", L"5"};
  RenumberAxes(numbers, {true, true, true, false}, 1, 0);
  EXPECT_THAT(numbers, testing::ElementsAre(L"3/02", L"2/02", L"1/02", L"2"));
  numbers = {L"4", L"9"};
  RenumberAxes(numbers, {false, false}, 0, 0);  // the first one has nothing to follow
  EXPECT_THAT(numbers, testing::ElementsAre(L"4", L"5"));
  numbers = {L"1-A", L"1-A", L"1-B", L"2-B"};
  RenumberAxes(numbers, {false, false, false, false}, 1, 1);  // "A" and "B" are the zones here
  EXPECT_THAT(numbers, testing::ElementsAre(L"1-A", L"2-A", L"1-B", L"2-B"));
  // The character behind the hyphen is neither digit nor letter, so the digit is the last item and
  // counts even under rule 0.
  numbers = {L"1-东", L"1-东", L"2-东"};
  RenumberAxes(numbers, {false, false, false}, 1, 0);
  EXPECT_THAT(numbers, testing::ElementsAre(L"1-东", L"2-东", L"3-东"));
}

}  // namespace
