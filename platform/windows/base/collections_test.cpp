/*
 * Exercises the list and the array, then the readers of numbers and words, the comparison without
 * case and the order for sorting names. Many cases lie at the edges: a position held while items
 * around it change, a list added to itself, indices just beyond the end, numbers cut short or too
 * large. Each test builds its own data, so none depends on another having run.
 */
#include "platform/windows/base/collections.h"

#include <gtest/gtest.h>

#include "platform/windows/base/crt.h"
#include "platform/windows/base/sorting.h"

TEST(Collections, ListKeepsPositionsWhileItChanges) {
  CStringList list;
  list.AddTail(L"b");
  const POSITION c = list.AddTail(L"c");
  list.AddHead(L"a");
  list.InsertBefore(c, L"b2");
  EXPECT_EQ(list.Find(L"C"), nullptr);
  EXPECT_EQ(list.Find(L"c"), c);
  // Takes out b, as the list is a, b, b2, c here.
  list.RemoveAt(list.FindIndex(1));
  CString all;
  for (POSITION at = list.GetHeadPosition(); at;) all += list.GetNext(at);
  EXPECT_EQ(all, L"ab2c");
  list.AddTail(&list);
  EXPECT_EQ(list.GetCount(), 6);
  EXPECT_EQ(list.RemoveTail(), L"c");
  EXPECT_THROW(list.GetAt(nullptr), std::out_of_range);
}

TEST(Collections, ArrayGrowsAndGuardsItsEnds) {
  CStringArray texts;
  texts.Add(L"a");
  texts.SetAtGrow(3, L"d");
  // From a, two empty texts and d this makes a, a, a, two empty texts and d; the next line takes
  // the empty ones out.
  texts.InsertAt(1, texts[0], 2);
  texts.RemoveAt(3, 2);
  EXPECT_EQ(texts.GetSize(), 4);
  EXPECT_EQ(texts[2] + texts[3], L"ad");
  EXPECT_THROW(texts[4], std::out_of_range);
  EXPECT_THROW(texts.RemoveAt(3, 2), std::out_of_range);
}

TEST(RunTime, ReadsLeadingNumbers) {
  EXPECT_EQ(_wtoi(L" \t-12a"), -12);
  EXPECT_EQ(_wtoi(L"a1"), 0);
  EXPECT_EQ(_wtoi(L"99999999999999999999999"), INT32_MAX);
  EXPECT_EQ(_wtof(L" +.5e1x"), 5);
  EXPECT_EQ(_wtof(L"1e"), 1);
  EXPECT_EQ(_wtof(L"0x10"), 0);
  EXPECT_EQ(_wtof(L"nan"), 0);
  EXPECT_EQ(_wtof(L"-."), 0);
  EXPECT_EQ(_wcsicmp(L"Abc", L"aBC"), 0);
  EXPECT_LT(_wcsicmp(L"ab", L"abc"), 0);
}

TEST(RunTime, ScansWords) {
  wchar_t word[3];
  CString rest;
  float height;
  int count;
  // The buffer has room for two characters and the terminator, so the word is cut, but the scan
  // goes on behind the whole word.
  EXPECT_EQ(ScanWords(L"尺寸标注  3.5\t7 x", {word, height, count, rest}), 4);
  EXPECT_STREQ(word, L"尺寸");
  EXPECT_EQ(height, 3.5f);
  EXPECT_EQ(count, 7);
  EXPECT_EQ(rest, L"x");
  EXPECT_EQ(ScanWords(L"a b", {rest, height}), 1);
}

TEST(Sorting, PutsSignsDigitsLettersAndPinyinInTheirOrder) {
  const wchar_t* sorted[] = {L"(a)", L"#1", L"1",          L"12",         L"a",        L"B", L"c",
                             L"阿",  L"层", L"仅统计门窗", L"仅统计作为", L"统计门窗", L"座"};
  for (size_t i = 1; i < std::size(sorted); ++i)
    EXPECT_LT(CollateNoCase(sorted[i - 1], sorted[i]), 0) << ToUtf8(sorted[i]);
  EXPECT_EQ(CollateNoCase(L"Dwb", L"dWB"), 0);
  // 帀 marks the beginning of z: the y before it sorts lower, and none of the z below does.
  EXPECT_LT(CollateNoCase(L"运", L"帀"), 0);
  for (const wchar_t* z : {L"匝", L"杂", L"在", L"座"}) EXPECT_GE(CollateNoCase(z, L"帀"), 0) << ToUtf8(z);
}
