// Where the lines of a paragraph stand.
#include "platform/host/text/paragraph_layout.h"

#include <gtest/gtest.h>

// Lays out short coded texts with LayOutParagraph and compares where the runs start, how the words
// spread over lines and how high the whole is. The tests walk tables of cases, whose expected
// places are sums of the given sizes or come from widths that TextWidth measures. The last test
// also checks the plain and the scaled form of such texts.
TEST(ParagraphLayout, ColumnsStandSideBySide) {
  TextLook look;
  look.height = 3;
  ParagraphColumns two;
  two.kind = ParagraphColumns::Fixed;
  two.count = 2, two.width = 60, two.gap = 6, two.height = 9;
  ParagraphColumns reversed = two, flowing = two, uneven = two;
  reversed.fromRight = true;
  flowing.kind = ParagraphColumns::Flowing, flowing.count = 0;
  uneven.sameHeight = false, uneven.heights = {3, 9};
  using enum LineAlignment;
  const struct {
    const wchar_t* text;
    const ParagraphColumns& columns;
    LineAlignment alignment;
    // Columns begin 60 + 6 = 66 apart. Both together are 126 wide, so seen from the middle their
    // centres lie at 30 - 63 = -33 and 96 - 63 = 33.
    std::vector<double> starts;  // of the lines: where a line of no width would stand
    // Baselines are 5 apart here: two lines take 3 + 5 = 8, three take 13.
    double height;
  } cases[] = {{L"a\\Nb", {}, Left, {0, 0}, 8},
               {L"a\\Nb", two, Left, {0, 66}, 3},
               {L"a\\Pb\\Pc", two, Left, {0, 0, 66}, 8},            // the first one is full
               {L"a\\Nb\\Nc\\Pd", two, Left, {0, 66, 66, 66}, 13},  // there is no third one
               {L"a\\Nb\\Nc", flowing, Left, {0, 66, 132}, 3},
               {L"a\\Pb\\Pc", uneven, Left, {0, 66, 66}, 8},
               {L"a\\Nb", reversed, Left, {66, 0}, 3},
               {L"a\\Nb", two, Centre, {-33, 33}, 3},
               {L"a\\Nb", two, Right, {-66, 0}, 3}};
  for (const auto& [text, columns, alignment, starts, height] : cases) {
    SCOPED_TRACE(ToUtf8(text));
    const auto layout = LayOutParagraph(text, look, 0, 1, alignment, columns);
    ASSERT_EQ(layout.runs.size(), starts.size());
    // A run's x is its left edge; this share of its width leads to the point by which it is
    // aligned, whatever the font.
    const double aligned = alignment == Left ? 0 : alignment == Centre ? 0.5 : 1;
    for (size_t i = 0; i < starts.size(); i++)
      EXPECT_NEAR(layout.runs[i].x + aligned * layout.runs[i].width, starts[i], 1e-9);
    EXPECT_NEAR(layout.height, height, 1e-9);
  }
}

// The room is as wide as the second text. H=2585 is wider than H=25 and still must not be cut, and
// a comma may pass the edge rather than leave its number.
TEST(ParagraphLayout, WordsAndNumbersStayWhole) {
  TextLook look;
  look.height = 3;
  const struct {
    const wchar_t *text, *widest;  // that has room
    std::vector<CString> lines;
  } cases[] = {{L"H=2585", L"H=25", {L"H=2585"}},
               {L"290 Reserved Sound", L"Sound", {L"290", L"Reserved", L"Sound"}},
               {L"240厚M5水泥砂浆", L"240厚M5", {L"240厚M5", L"水泥砂浆"}},
               {L"砂浆，H=2585", L"砂浆", {L"砂浆", L"，H=2585"}},
               {L"3600，3900，4200", L"3600", {L"3600，", L"3900，", L"4200"}}};
  for (const auto& [text, widest, lines] : cases) {
    SCOPED_TRACE(ToUtf8(text));
    std::vector<CString> shown;
    // The loop keeps the whole returned layout alive, as it binds to a member of that object.
    for (const auto& run : LayOutParagraph(text, look, TextWidth(widest, look), 1, LineAlignment::Left).runs)
      shown.push_back(run.text);
    EXPECT_EQ(shown, lines);
  }
}

// An alignment holds for later paragraphs until another code changes it. Without a wrap width the
// widest line sets the right edge: 3 - 1 = 2 signs.
TEST(ParagraphLayout, LinesStandAsTheirParagraphSays) {
  TextLook look;
  look.height = 3;
  // The first line starts at 7 - 7 = 0, what follows at 7.
  const CString note = L"\\pi-7,l7,t7;1.\t墙墙墙墙墙墙墙墙墙墙墙墙";
  const double sign = TextWidth(L"墙", look);
  const struct {
    CString text;
    double wrap;
    std::vector<double> starts;
  } cases[] = {{L"\\pxqc;墙\\P\\pq*;墙", 60, {30 - sign / 2, 0}},
               {L"墙\\P\\pqr;墙\\P墙", 60, {0, 60 - sign, 60 - sign}},
               {L"墙墙墙\\P\\pqr;墙", 0, {0, 2 * sign}},
               {note, 8 * sign, {0, 7, 7, 7}}};
  for (const auto& c : cases) {
    SCOPED_TRACE(ToUtf8(c.text.Std()));
    const auto layout = LayOutParagraph(c.text, look, c.wrap, 1, LineAlignment::Left);
    ASSERT_EQ(layout.runs.size(), c.starts.size());
    for (size_t i = 0; i < c.starts.size(); i++) EXPECT_NEAR(layout.runs[i].x, c.starts[i], 1e-9);
  }
  EXPECT_EQ(PlainParagraph(note).Left(4), L"1. 墙");
  EXPECT_EQ(PlainParagraph(L"<>\\Xtyp"), L"<>\r\ntyp");
  const auto struck = LayOutParagraph(L"\\K甲\\k乙", look, 0, 1, LineAlignment::Left);
  EXPECT_TRUE(struck.runs.at(0).look.lines.through);
  EXPECT_FALSE(struck.runs.at(1).look.lines.through);
  // Ratios, as in sm1.5 and H0.7x, stay, and so does the H3 behind an escaped backslash, which is
  // text.
  EXPECT_EQ(ScaledParagraph(L"\\pi-7,l7,t7,14,sm1.5;\\H3;a\\H0.7x;\\\\H3;", 10),
            L"\\pi-70,l70,t70,140,sm1.5;\\H30;a\\H0.7x;\\\\H3;");
}
