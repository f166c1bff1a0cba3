// Signs of texts: what counts as one sign, how wide it is, and that drawing and measuring agree.
#include "platform/host/text/text_shape.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "platform/host/text/glyphs.h"

namespace {

// Checks the text measurer with the real glyphs of the default face: how codes are split into
// signs, where the lines along a text run, and whether outlines fit the measured widths. Look
// gives a plain look of some height, and BoxOf the bounds of the drawn outlines, which the tests
// hold against PlaceSigns and TextWidth. As outlines differ a little from face to face, their
// bounds are compared with some tolerance, advances almost exactly.
TextLook Look(double height = 1) {
  TextLook look;
  look.height = height;
  return look;
}

// Starts inside out, so that the first point sets all four sides.
struct Box {
  double left = 1e9, low = 1e9, right = -1e9, high = -1e9;
};
Box BoxOf(const CString& text, const TextLook& look) {
  Box box;
  for (const auto& contour : TextContours(text, look))
    for (const auto& p : contour)
      box = {std::min(box.left, p.x), std::min(box.low, p.y), std::max(box.right, p.x),
             std::max(box.high, p.y)};
  return box;
}

// Letters of codes count in either case. What only resembles a code, as %%143 or the unfinished
// %%13, falls apart into single characters.
TEST(TextShape, CodesAreOneSignEach) {
  const struct {
    const wchar_t* text;
    std::vector<int> lengths;
  } cases[] = {
      {L"a%%c5", {1, 3, 1}},       {L"%%D%%P%%%", {3, 3, 3}},
      {L"4%%130%%142", {1, 5, 5}}, {L"%%150%%158", {5, 5}},
      {L"%%143", {1, 1, 1, 1, 1}}, {L"50%%", {1, 1, 1, 1}},
      {L"%%13", {1, 1, 1, 1}},     {L"", {}},
      {L"%%ub%%O", {3, 1, 3}},
  };
  for (const auto& c : cases) {
    std::vector<int> lengths;
    for (const auto& sign : PlaceSigns(c.text, Look())) lengths.push_back(sign.length);
    EXPECT_EQ(lengths, c.lengths) << ToUtf8(c.text);
  }
  // Read raw, the same code is three ordinary characters.
  EXPECT_EQ(PlaceSigns(L"%%c", Look(), true).size(), 3u);
}

// The line under a word may go on where the one over it ends; the codes take no room.
TEST(TextShape, CodesSwitchLinesAlongTheText) {
  // The line under the text covers bb and c, the one over it c and d; the final percent sign comes
  // after both have ended.
  const auto lines = LinesAlong(PlaceGlyphs(L"a%%ubb%%Oc%%Ud%%o%%%", Look(10), false), 10);
  const double a = TextWidth(L"a", Look(10)), bb = TextWidth(L"bb", Look(10)), c = TextWidth(L"c", Look(10));
  ASSERT_EQ(lines.size(), 2u);
  EXPECT_NEAR(lines[0].from, a, 1e-9);
  EXPECT_NEAR(lines[0].to, a + bb + c, 1e-9);
  EXPECT_LT(lines[0].y, 0);
  EXPECT_NEAR(lines[1].from, a + bb, 1e-9);
  EXPECT_NEAR(lines[1].to, a + bb + c + TextWidth(L"d", Look(10)), 1e-9);
  EXPECT_GT(lines[1].y, 10);
}

// Simplified Chinese has them in the lower left corner of their square.
TEST(TextShape, FullStopsStandBesideTheirSentence) {
  for (const wchar_t* text : {L"。", L"、"}) {
    const auto box = BoxOf(text, Look(100));
    EXPECT_LT(box.right, 65) << ToUtf8(text);
    EXPECT_LT(box.high, 50) << ToUtf8(text);
    // The advance is still that of a full square, however small the outline.
    EXPECT_DOUBLE_EQ(TextWidth(text, Look(100)), TextWidth(L"国", Look(100)));
  }
}

TEST(TextShape, CapitalsDigitsAndChineseStandAsHighAsTheText) {
  for (const wchar_t* text : {L"H", L"8", L"国", L"%%131"}) {
    const auto box = BoxOf(text, Look(350));
    EXPECT_NEAR(box.low, 0, 15) << ToUtf8(text);
    EXPECT_NEAR(box.high, 350, 15) << ToUtf8(text);
  }
}

TEST(TextShape, GlyphsLieWithinTheirMeasuredPlaces) {
  auto look = Look(100);
  look.widthFactor = 0.7;
  const CString text = L"Ab国%%c20%%132 1:100";
  const auto signs = PlaceSigns(text, look);
  for (size_t i = 0; i < signs.size(); i++) {
    // A space has no outline to compare.
    if (text[signs[i].first] == L' ') continue;
    // Each sign is drawn alone from 0, so its box is held against its width, not its x. Mid takes
    // a code whole.
    const auto box = BoxOf(text.Mid(signs[i].first, signs[i].length), look);
    EXPECT_GE(box.left, -2) << i;
    EXPECT_LE(box.right, signs[i].width + 2) << i;
    if (i > 0) {
      EXPECT_DOUBLE_EQ(signs[i].x, signs[i - 1].x + signs[i - 1].width);
    }
  }
  EXPECT_DOUBLE_EQ(TextWidth(text, look), signs.back().x + signs.back().width);
}

TEST(TextShape, WesternRatiosLeaveChineseAlone) {
  auto look = Look(100);
  // Measured before the ratios change, as the sum below needs the full widths.
  const double chinese = TextWidth(L"国", look), western = TextWidth(L"A", look);
  look.westernWidth = 0.5;
  look.westernHeight = 0.8;
  EXPECT_DOUBLE_EQ(TextWidth(L"国A", look), chinese + western / 2);
  EXPECT_NEAR(BoxOf(L"H", look).high, 80, 2);
  EXPECT_NEAR(BoxOf(L"国", look).high, 100, 2);
}

}  // namespace
