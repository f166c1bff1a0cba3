/*
 * Checks the formatter, RoundedText, the searching and cutting of CString, UTF-8 and code page 936
 * against written results. The formatting tests go through Formatted, so the kind that FormatValue
 * picks for an argument is tested together with FormatText. The tests share no state and can run
 * in any order. Expected texts hold Chinese characters directly, so the file must be compiled as
 * UTF-8.
 */
#include "platform/windows/base/text.h"

#include <gtest/gtest.h>

#include "platform/windows/base/code_page.h"
#include "platform/windows/base/rounded_text.h"

TEST(Text, FormatsLikePrintfWithWideTexts) {
  EXPECT_EQ(Formatted(L"%s%d", L"层", 3), L"层3");
  EXPECT_EQ(Formatted(L"%S|%5s|%-4s|%.2s", "abc", L"甲", L"乙", L"一二三"), L"abc|    甲|乙   |一二");
  EXPECT_EQ(Formatted(L"%ld %03d %+d %x %u %d", 7L, 5, 2, -1, 3u, -5), L"7 005 +2 ffffffff 3 -5");
  // The lone % at the end has no conversion and shows nothing.
  EXPECT_EQ(Formatted(L"%d%% %c%", 50, L'度'), L"50% 度");
  EXPECT_EQ(Formatted(L"%08.3f|%-8.2lf|%*.*f", 3.14159, 2.5, 7, 1, 9.04), L"0003.142|2.50    |    9.0");
}

TEST(Text, RoundsExactHalvesAwayFromZero) {
  // 0.125 is stored exactly and is a true half. 2.675 is stored slightly below its digits, so it
  // gives 2.67.
  EXPECT_EQ(Formatted(L"%.0f %.0f %.2f %.2f", 262.5, -262.5, 0.125, 2.675), L"263 -263 0.13 2.67");
  EXPECT_EQ(Formatted(L"%.3g %.2e %g %.0f", 1.125, 1.125, 0.5, 1e22),
            L"1.13 1.13e+00 0.5 10000000000000000000000");
}

TEST(Text, RoundsMeasuredNumbersByTheirDigits) {
  // Here the digits count, not the bits: RoundedText adds a hundred-thousandth of the last digit,
  // so 112.49999999999 becomes 112.50001 and gives 113. 2.0249 is too far from the half and stays
  // 2.02.
  const struct {
    double value;
    int decimals;
    const wchar_t* text;
    // The step comes before the decimals: 1312.49999999 / 5 is just under 262.5, the small
    // addition lifts it to 263 steps, and 263 * 5 gives 1315. -0.2 falls to 0 steps and loses its
    // minus.
    double step = 0;
  } cases[] = {{2.25 * 0.9, 2, L"2.03"},
               {112.49999999999, 0, L"113"},
               {-1.005, 2, L"-1.01"},
               {2.0249, 2, L"2.02"},
               {-0.0004, 3, L"0.000"},
               {-0.0005, 3, L"-0.001"},
               {0, 0, L"0"},
               {7.5, -1, L"7.500000"},
               {1e22, 0, L"10000000000000000000000"},
               {1312.49999999, 0, L"1315", 5},
               {-0.2, 1, L"0.0", 0.5},
               {3597.6, 1, L"3597.5", 0.5}};
  for (const auto& each : cases) EXPECT_EQ(RoundedText(each.value, each.decimals, each.step), each.text);
}

TEST(Text, FormatsValuesThatDoNotFitTheirPlace) {
  // Each value shows by its own kind, so 4 under %f has no decimals; the last %d has no value
  // left.
  EXPECT_EQ(Formatted(L"%s %d %f|%d", 3, L"甲", 4), L"3 甲 4|");
  EXPECT_EQ(Formatted(L"%d", 2.5), L"2.5");
}

TEST(Text, CutsAndSearches) {
  const CString path = L"V:\\vek\\SYS\\";
  EXPECT_EQ(path.Left(path.Find(L"SYS")), CString(L"V:\\vek\\"));
  EXPECT_EQ(path.Find(L"sys"), -1);
  EXPECT_EQ(path.Left(-1), L"");
  EXPECT_EQ(path.Right(100), path);
  EXPECT_EQ(path.Mid(7, 3), L"SYS");
  EXPECT_EQ(path.Mid(100), L"");
  EXPECT_EQ(path.ReverseFind(L'\\'), 10);

  CString text = L"\x3000 a,b,,c \t";
  EXPECT_EQ(text.Trim(), L"a,b,,c");
  int position = 0;
  CString parts;
  // position is tested after each call, so c still counts although its part reaches the end of the
  // text.
  for (CString part = text.Tokenize(L",", position); position != -1; part = text.Tokenize(L",", position))
    parts += part + L"/";
  EXPECT_EQ(parts, L"a/b/c/");
  EXPECT_EQ(text.Replace(L",", L", "), 3);
  EXPECT_EQ(text, L"a, b, , c");
  EXPECT_EQ(CString(L"Dwb甲").CompareNoCase(L"DWB甲"), 0);
}

TEST(Text, KeepsUtf8AndMarksDamage) {
  const std::wstring text = L"aé层\x1F600";
  EXPECT_EQ(ToUtf8(text), "a\xC3\xA9\xE5\xB1\x82\xF0\x9F\x98\x80");
  EXPECT_EQ(FromUtf8(ToUtf8(text)), text);
  // FF gives one mark, the cut sequence E5 B1 one for both bytes, and C0 and AF one each; z
  // survives.
  EXPECT_EQ(FromUtf8("a\xFF\xE5\xB1z\xC0\xAF"), L"a\xFFFD\xFFFDz\xFFFD\xFFFD");
}

TEST(CodePage, ConvertsBothWays) {
  EXPECT_EQ(FromCodePage936("\xA4\x40"), L"\xE5E6");  // a character of the user area
  EXPECT_EQ(ToCodePage936(L"\xE5E6"), "\xA4\x40");
  EXPECT_EQ(ToCodePage936(L"标注€φ"), "\xB1\xEA\xD7\xA2\x80\xA6\xD5");
  EXPECT_EQ(ToCodePage936(L"a\x1F600"), "a?");
  // A lead byte without its second byte reads as "?".
  EXPECT_EQ(FromCodePage936("\xB1"), L"?");
  int characters = 0;
  for (int lead = 0x81; lead <= 0xFE; ++lead) {
    for (int trail = 0x40; trail <= 0xFE; ++trail) {
      const std::string code = {static_cast<char>(lead), static_cast<char>(trail)};
      const std::wstring text = FromCodePage936(code);
      // A code read as "?" stands for no character and is left out; each other one must give back
      // the same two bytes.
      if (text == L"?") continue;
      EXPECT_EQ(ToCodePage936(text), code);
      ++characters;
    }
  }
  EXPECT_EQ(characters, 21791 + 1894);  // the whole table and every place of the user areas
}

TEST(CodePage, FillsBuffers) {
  wchar_t wide[4];
  // A length of -1 includes the terminator, so two characters count as 3; size 0 only asks for the
  // room needed. The literal is split because the a would otherwise belong to the hex number
  // before it.
  EXPECT_EQ(MultiByteToWideChar(CP_ACP, 0,
                                "\xB1\xEA"
                                "a",
                                -1, nullptr, 0),
            3);
  EXPECT_EQ(MultiByteToWideChar(CP_ACP, 0,
                                "\xB1\xEA"
                                "a",
                                -1, wide, 4),
            3);
  EXPECT_STREQ(wide, L"标a");
  char narrow[2];
  // Two bytes, one byte and the terminator need 4, so a buffer of 2 makes the call return 0.
  EXPECT_EQ(WideCharToMultiByte(CP_ACP, 0, L"标a", -1, narrow, 2), 0);
  BOOL lost = FALSE;
  // With a length of 1 no terminator is counted, and the given "#" replaces the character that the
  // code page lacks.
  EXPECT_EQ(WideCharToMultiByte(CP_OEMCP, 0, L"\x1F600", 1, narrow, 2, "#", &lost), 1);
  EXPECT_EQ(narrow[0], '#');
  EXPECT_TRUE(lost);
}
