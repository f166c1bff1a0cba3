// Tokens and runs of texts with codes.
#include "platform/kernel/entities/text/text_codes.h"

#include <gtest/gtest.h>

#include "platform/windows/base/text.h"

// Runs as "text|", marked U, L, S, X, C; blanks _, grade signs #, line breaks /.
static std::string Runs(const wchar_t* text) {
  std::string out;
  for (const TextRun& run : RunsOf(text)) {
    if (run.level == TextRun::Raised) out += "U:";
    if (run.level == TextRun::Lowered) out += "L:";
    if (run.overlined) out += "S:";
    if (run.underlined) out += "X:";
    if (run.circled) out += "C:";
    if (run.kind == TextToken::Blanks) out += "_";
    if (run.kind == TextToken::GradeSign) out += "#";
    out += run.kind == TextToken::LineBreak ? "/" : ToUtf8(run.text.Std());
    out += "|";
  }
  return out;
}

TEST(TextCodes, CutTextIntoRuns) {
  const std::pair<const wchar_t*, const char*> cases[] = {
      {L"", ""},
      {L"m^U2^U", "m|U:2|"},
      {L"  AB C", "_  |AB C|"},
      {L"8^2@200", "8|#^2|@200|"},
      {L"a^5b^6", "a|b|"},
      {L"^C 1 ^C x", "C: 1 |_ |x|"},
      {L"^Xa^U2^U b^X", "X:a|U:X:2|X:_ |X:b|"},
      {L"5^U ^L2", "5^U ^L2|"},
      {L"a^U^Ub", "a|b|"},
      {L"%%c20^S AB^S", "%%c20|S: AB|"},
      {L"^Xone\r\ntwo^X", "X:one|X:/|X:two|"},
      {L"^C1\n2^C", "^C1|/|2^C|"},
      {L"a\r\n\r\nb\n", "a|/||/|b|/||"},
  };
  for (const auto& [text, runs] : cases) EXPECT_EQ(Runs(text), runs) << ToUtf8(text);
}

TEST(TextCodes, OthersGetSignsInTheirPlace) {
  EXPECT_EQ(WithoutCodes(L"24m^U2^U, ^Xk^U3^U^X a^L2^L x^U23^U ^C1^C 8^2"), L"24m², k³ a₂ x²³ 1 8%%131");
  EXPECT_EQ(WithoutCodes(L"2.06×10^U5^U 10^U-3^U 10^U−16^U Ca^U2+^U A^Ls1^L x^Un+1^U"),
            L"2.06×10⁵ 10⁻³ 10⁻¹⁶ Ca²⁺ As₁ xn⁺¹");
  EXPECT_EQ(ReadableText(L"%%c100 %%P0.000 45%%d 50%%% m^U2^U 4%%13220 8^2"),
            L"⌀100 ±0.000 45° 50% m² 4%%13220 8^2");
}

// What cutting a picked text relies on: each token, parsed once more where it stands for several runs, gives
// one entry a run.
TEST(TextCodes, TokensAgreeWithRuns) {
  for (const wchar_t* text :
       {L"m^U2^U", L"  AB", L"^U  a^5b^U c", L"^Xa^U 2^U^C 1^C b^1^X", L"^1^2  x\r\n\r\ny", L"^S a^S",
        L"^C 12^C ", L"^L^C1^C2^L", L"^X^X ^U", L"\r\n"}) {
    size_t entries = 0;
    CString token, inner;
    TTextParser parser(text);
    while (const int status = parser.GetNext(token)) {
      if (status == 3 || status == 4 || status == 9) {
        TTextParser again(token.GetString());
        while (again.GetNext(inner)) entries++;
      } else {
        entries++;
      }
    }
    EXPECT_EQ(entries, RunsOf(text).size()) << ToUtf8(text);
  }
}

// In code page 936 the second byte of a character may be a caret.
TEST(TextCodes, ParserReadsNarrowText) {
  CString token;
  TTextParser parser("\x81\x5e\x55 ^U\xd2\xbb^U");
  EXPECT_EQ(parser.GetNext(token), 1);
  EXPECT_EQ(token, L"乛U ");
  EXPECT_EQ(parser.GetNext(token), 3);
  EXPECT_EQ(token, L"一");
  EXPECT_EQ(parser.GetNext(token), 0);
}
