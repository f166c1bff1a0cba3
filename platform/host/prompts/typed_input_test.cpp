// What counts as a keyword, a number or a point at a prompt.
#include <gtest/gtest.h>

#include "platform/host/editor/typed_values.h"
#include "platform/host/prompts/keywords.h"

// Checks the readers of typed input directly, without an editor, by tables of text and expected
// result. The first test looks keywords up in a list, where the capitals are the least that must
// be typed: e finds End and not EXit, and s is too short for SQ. The second reads points against a
// fixed last point. In both, full-width letters, digits and signs must count like plain ones.
TEST(TypedInput, KeywordsMatchByTheirCapitals) {
  struct {
    const wchar_t *list, *text, *reported;
  } cases[] = {
      {L"Y N", L"n", L"N"},      {L"A_A", L"a", L"A"},      {L"Q A_Q A", L"a", L"A"},
      {L"Q _ Q", L"q", L"Q"},    {L"` ", L"`", L"`"},       {L"` A", L"A", L"A"},
      {L"Undo", L"un", L"Undo"}, {L"Undo", L"undone", L""}, {L"EXit End", L"e", L"End"},
      {L"SQ_SQ", L"s", L""},     {L"SQ_SQ", L"sq", L"SQ"},  {L"", L"a", L""},
      {L"U R", L"", L""},        {L"U R", L"ｕ", L"U"},     {L"U R", L"　r", L"R"},
  };
  for (const auto& [list, text, reported] : cases) {
    const KeywordList keywords(list);
    const int found = keywords.Find(text);
    EXPECT_EQ(found < 0 ? CString() : keywords.Reported(found), CString(reported))
        << ToUtf8(list) << " / " << ToUtf8(text);
  }
  // Find turns down a lone s for SQ, but FindLetter accepts it and reports the letter itself, also
  // when it is typed full-width with a blank behind.
  for (const wchar_t* const letter : {L"s", L"Ｓ　"})
    EXPECT_EQ(KeywordList(L"SQ_SQ").FindLetter(letter), CString(L"S"));
  EXPECT_EQ(KeywordList(L"SQ_SQ").FindLetter(L"x"), CString());
}

// Relative rows count from the last point 100,50: @10,5 gives 110,55 and @10<90 gives 100,60.
// Without the @ a polar point is refused, and so is a lone number, which prompts read as a length.
TEST(TypedInput, PointsAreAbsoluteRelativeOrPolar) {
  struct {
    const wchar_t* text;
    bool accepted, world = false;
    AcGePoint3d point = {};
  } cases[] = {
      {L"1,2", true, false, {1, 2}},
      {L" -1.5 , 2e3 ", true, false, {-1.5, 2000}},
      {L"@10,5", true, false, {110, 55}},
      {L"@10<90", true, false, {100, 60}},
      {L"*3,4", true, true, {3, 4}},
      {L"1,2,3", true, false, {1, 2, 3}},
      {L"　－１。５，２", true, false, {-1.5, 2}},
      {L"＠１０《９０", true, false, {100, 60}},
      {L"1", false},
      {L"1,", false},
      {L"1,2,3,4", false},
      {L"1,2x", false},
      {L"10<90", false},
      {L"", false},
      {L"1,inf", false},
  };
  for (const auto& item : cases) {
    TypedPoint typed;
    EXPECT_EQ(ParsePoint(item.text, {100, 50}, typed), item.accepted) << ToUtf8(item.text);
    // Refused rows carry no expected point, so there is nothing more to compare.
    if (!item.accepted) continue;
    EXPECT_EQ(typed.isWorld, item.world) << ToUtf8(item.text);
    EXPECT_TRUE(typed.point.isEqualTo(item.point)) << ToUtf8(item.text);
  }
}
