// Texts: where their glyphs stand, what they explode into, how they turn and are found.
#include "platform/kernel/entities/text/text.h"

#include <gtest/gtest.h>

#include <numbers>

#include "platform/host/drawing/database.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/text/attribute_texts.h"
#include "platform/kernel/entities/text/text_search.h"
#include "platform/kernel/services/options.h"
#include "testing/own_drawing.h"

namespace {

constexpr double kPi = std::numbers::pi;

// A drawing at 1:100 whose styles the texts measure by.
using TextTest = OwnDrawingTest;

// Alignment 7 puts the lower left corner of the glyphs on the location, so by default a text runs
// right and up from the origin.
std::unique_ptr<TDbText> Text(const wchar_t* string, int alignment = 7, const TADSGePoint3d& location = {}) {
  auto text = std::make_unique<TDbText>();
  text->SetText(string);
  text->SetHeight(3.5, kPaper);
  text->SetAlignment(alignment);
  text->SetLocation(location);
  return text;
}

AcDbExtents ExtentsOf(const AcDbEntity& entity) {
  AcDbExtents extents;
  EXPECT_EQ(entity.getGeomExtents(extents), Acad::eOk);
  return extents;
}

// Strings of the host texts among the pieces.
std::string PieceTexts(const AcDbEntity& entity) {
  std::string texts;
  // Pieces that are no host texts fail the cast and are passed over. The bar behind each string
  // keeps "AB" as one piece apart from "A" and "B" as two.
  for (const auto& piece : Pieces(entity))
    if (const auto* text = AcDbText::cast(piece.get())) {
      texts += ToUtf8(text->textString()) + "|";
      EXPECT_EQ(text->alignmentPoint(), text->position());
    }
  return texts;
}

// The argument is evaluated once into a local, as it is often a call that measures an entity; the
// loop that runs once makes the macro a single statement.
#define EXPECT_POINT(point, px, py)        \
  do {                                     \
    const TADSGePoint3d at = point;        \
    EXPECT_NEAR(at.x, px, 1e-6) << #point; \
    EXPECT_NEAR(at.y, py, 1e-6) << #point; \
  } while (false)

}  // namespace

TEST_F(TextTest, AlignmentTurnsTheGlyphsRoundTheLocation) {
  // Measured on a separate text, then used to place the box: with 9 the glyphs end at x = 1000,
  // with 7 they begin there, and with 5 they lie half a width and half of 350 to either side.
  const double width = Text(L"轴线A")->GetExtents(kDrawn).x;
  EXPECT_GT(width, 700);
  const auto text = Text(L"轴线A", 9, {1000, 0});
  AcDbExtents box = ExtentsOf(*text);
  EXPECT_POINT(box.minPoint(), 1000 - width, 0);
  EXPECT_POINT(box.maxPoint(), 1000, 350);
  text->SetAlignment(7);
  box = ExtentsOf(*text);
  EXPECT_POINT(box.minPoint(), 1000, 0);
  EXPECT_POINT(box.maxPoint(), 1000 + width, 350);
  text->SetAlignment(5);
  EXPECT_POINT(ExtentsOf(*text).minPoint(), 1000 - width / 2, -175);
}

TEST_F(TextTest, ExtentsAreWhatIsDrawn) {
  for (const wchar_t* string :
       {L"C30混凝土", L"m^U2^U", L"%%130 8@200", L"  AB", L"^S门^S^X窗^X", L"^C12^C"}) {
    const auto text = Text(string, 4, {500, 700});
    // A slanted text shows errors that an upright box would hide, as width and height both enter
    // each side of the extents.
    text->SetRotation(0.4);
    const AcDbExtents drawn = RecordPicture(*text).Extents(), box = ExtentsOf(*text);
    EXPECT_LT(box.minPoint().distanceTo(drawn.minPoint()), 10) << ToUtf8(string);
    EXPECT_LT(box.maxPoint().distanceTo(drawn.maxPoint()), 10) << ToUtf8(string);
  }
  // Blanks draw nothing, yet the extents must still succeed and shrink to the location instead of
  // staying unset.
  const auto blank = Text(L"  ", 9, {30, 40});
  EXPECT_POINT(ExtentsOf(*blank).minPoint(), 30, 40);
  EXPECT_POINT(ExtentsOf(*blank).maxPoint(), 30, 40);
}

TEST_F(TextTest, PartsAndPieces) {
  TTextLine parts;
  const auto square = Text(L"m^U2^U");
  ASSERT_TRUE(square->GetTextParts(parts));
  // The codes themselves make no part. The raised sign has half the height, 350 / 2 = 175, and
  // starts where the first part ends.
  ASSERT_EQ(parts.size(), 2u);
  EXPECT_EQ(parts[0].text, L"m");
  EXPECT_NEAR(parts[0].height, 350, 1e-9);
  EXPECT_EQ(parts[1].text, L"2");
  EXPECT_NEAR(parts[1].height, 175, 1e-9);
  EXPECT_NEAR(parts[1].start.x, parts[0].width, 1e-9);
  EXPECT_EQ(PieceTexts(*square), "m|2|");

  // Leading blanks make no piece of their own. In the next string the sign and the ring that the
  // codes draw are no host texts, so the strings on either side of them come out apart.
  EXPECT_EQ(PieceTexts(*Text(L"  AB")), "AB|");
  EXPECT_EQ(PieceTexts(*Text(L"8^2@200 ^C1^C")), "8|@200 |1|");
  EXPECT_EQ(Text(L"")->GetTextParts(parts), 0);
  // Pieces lie where the text draws them.
  const auto turned = Text(L"AB^L3^L", 9, {1000, 2000});
  // A quarter turn with alignment 9 makes a piece that was placed without the rotation or the
  // alignment miss the common box by far more than the tolerance of 1.
  turned->SetRotation(kPi / 2);
  AcDbExtents together;
  for (const auto& piece : Pieces(*turned)) together.addExt(ExtentsOf(*piece));
  EXPECT_LT(together.minPoint().distanceTo(ExtentsOf(*turned).minPoint()), 1);
  EXPECT_LT(together.maxPoint().distanceTo(ExtentsOf(*turned).maxPoint()), 1);
}

TEST_F(TextTest, ConvertsHostTextsInPlace) {
  AcDbText host({10, 20, 0}, L"3.000", drawing_.textstyle(), 350, 0);
  // Brings the host text's points in line with its alignment before they are read.
  host.adjustAlignment();
  TDbText text;
  EXPECT_EQ(text.ConvertFrom(nullptr), 0);
  ASSERT_TRUE(text.ConvertFrom(&host));
  EXPECT_EQ(text.GetAlignment(), 7);
  EXPECT_POINT(text.GetLocation(), 10, 20);
  EXPECT_NEAR(text.GetHeight(kPaper), 3.5, 1e-9);
  const auto pieces = Pieces(text);
  ASSERT_EQ(pieces.size(), 1u);
  const auto* piece = AcDbText::cast(pieces[0].get());
  TDbText again;
  again.ConvertFrom(piece);
  AcGeMatrix3d move;
  // Shifts by the gap between the piece's two points, so that the round trip from host text to own
  // text to piece and back must end at the first position.
  again.transformBy(move.setToTranslation(piece->position() - piece->alignmentPoint()));
  EXPECT_POINT(again.GetLocation(), 10, 20);

  host.setHorizontalMode(AcDb::kTextCenter);
  host.setVerticalMode(AcDb::kTextTop);
  host.setRotation(0.3);
  ASSERT_TRUE(text.ConvertFrom(&host));
  EXPECT_EQ(text.GetAlignment(), 2);
  // With alignment 2 the location is no longer the lower left corner, so the corner of the box is
  // compared with the host's position.
  EXPECT_POINT(text.GetBox()[0], 10, 20);

  // Backwards and on their heads, texts stand on the other side of their position.
  AcDbText turned({0, 0, 0}, L"3.000", drawing_.textstyle(), 350, 0);
  // Mirrored both ways is the same as half a turn about the position: the glyphs lie to the left
  // of it and below, so the opposite corner of the box meets the origin.
  turned.mirrorInX(true);
  turned.mirrorInY(true);
  ASSERT_TRUE(text.ConvertFrom(&turned));
  EXPECT_POINT(text.GetBox()[2], 0, 0);
}

TEST_F(TextTest, MirroredAttributesBecomeReadableInPlace) {
  AcDbMText paragraph;
  paragraph.setContents(L"轴线\\P轴线");
  paragraph.setTextStyle(drawing_.textstyle());
  paragraph.setTextHeight(350);
  // Top left, middle centre and bottom right: the mirrored paragraph has to keep its place
  // whichever point it hangs on.
  for (const int attachment : {1, 5, 9}) {
    paragraph.setAttachment(attachment);
    const auto attribute = DefinitionOf(paragraph);
    AcGeMatrix3d mirror;
    // The mirror is the vertical line x = 3000, which takes x to 6000 - x.
    attribute->transformBy(mirror.setToMirroring({3000, 0}, {0, 1, 0}));
    const auto own = TextOf(*attribute, kOwnText, true);
    const auto before = ExtentsOf(*attribute->Paragraph()), after = ExtentsOf(*own);
    // The tolerance of 35 is a tenth of the text height, enough for the difference between the two
    // ways of measuring.
    EXPECT_LT(after.minPoint().distanceTo(before.minPoint()), 35) << attachment;
    EXPECT_LT(after.maxPoint().distanceTo(before.maxPoint()), 35) << attachment;
    EXPECT_EQ(TDbText::cast(own.get())->GetRotation(), 0);
  }
}

TEST_F(TextTest, RotationAndLayoutRotationAddUp) {
  const auto text = Text(L"A");
  text->SetRotation(0.2);
  text->SetLayoutRotation(0.3);
  EXPECT_NEAR(text->GetSubTextRotation(0), 0.5, 1e-12);
  text->transformBy(AcGeMatrix3d::rotation(0.1, AcGeVector3d::kZAxis));
  // The transformation adds to the text's own rotation, 0.2 + 0.1 = 0.3, while the layout's 0.3
  // stays, which makes 0.6 together.
  EXPECT_NEAR(text->GetSubTextRotation(0), 0.6, 1e-12);
  EXPECT_NEAR(text->GetRotation(), 0.3, 1e-12);
}

TEST_F(TextTest, MirroredTextsStayReadable) {
  const auto text = Text(L"门厅", 7, {100, 50});
  const AcDbExtents before = ExtentsOf(*text);
  AcGeMatrix3d mirror;
  text->transformBy(mirror.setToMirroring({0, 0, 0}, AcGeVector3d::kYAxis));
  EXPECT_NEAR(text->GetRotation(), 0, 1e-9);
  // The mirror swaps the sides of the box: its new left edge is the old right one with the sign
  // changed, and the height above the axis stays at 50.
  EXPECT_POINT(ExtentsOf(*text).minPoint(), -before.maxPoint().x, 50);
  // Turning on the spot when it would stand on its head.
  g_bTextAdjust = 1;
  text->SetRotation(kPi);
  const AcDbExtents upsideDown = ExtentsOf(*text);
  // Even the identity runs the adjustment, so the turn can be seen without any move.
  text->transformBy(AcGeMatrix3d::kIdentity);
  // The option is global; left on, it would turn the texts of later tests.
  g_bTextAdjust = 0;
  // The remainder counts a full turn as 0, since a half turn added to a half turn may be stored as
  // 2 pi.
  EXPECT_NEAR(std::remainder(text->GetRotation(), 2 * kPi), 0, 1e-9);
  EXPECT_POINT(ExtentsOf(*text).minPoint(), upsideDown.minPoint().x, upsideDown.minPoint().y);
}

TEST_F(TextTest, LinesOnAPage) {
  TDbMText text;
  text.SetHeight(3.5, kPaper);
  text.SetLineSpace(1.4, kPaper);
  text.SetText(L"一\r\n二\n三");
  // Both kinds of line break count: three lines of 350 and two gaps of 140 make 1050 + 280 = 1330.
  EXPECT_NEAR(text.GetExtents(kDrawn).y, 1330, 1e-6);
  EXPECT_POINT(ExtentsOf(text).maxPoint(), text.GetShowWidth(), 0);

  text.SetText(L"1");
  text.SetPageWidth(200, kPaper);
  text.SetAlignment(12);
  const double one = Text(L"1")->GetExtents(kDrawn).x;
  // The page of 200 is 20000 drawn. Alignment 12 puts the line at its right edge while the
  // location stays at the left one.
  EXPECT_POINT(ExtentsOf(text).maxPoint(), 20000, 0);
  EXPECT_POINT(ExtentsOf(text).minPoint(), 20000 - one, -350);
  EXPECT_POINT(text.GetLocation(), 0, 0);

  // Wraps between Chinese characters and behind blanks, but not at a comma; an empty line keeps its place.
  text.SetAlignment(10);
  const double room = Text(L"钢筋混凝")->GetExtents(kPaper).x;
  // One percent to spare lets four characters fit in spite of rounding, but not a fifth.
  text.SetPageWidth(room * 1.01, kPaper);
  text.SetText(L"钢筋混凝土结构\r\n\r\nbig words wrap\n钢筋混凝，土（结构）");
  const auto shown = [&] {
    TArray<TTextLine> lines;
    text.GetTextLines(lines);
    std::string joined;
    for (const TTextLine& line : lines) joined += ToUtf8(StoredTextOf(line).Std()) + "|";
    return joined;
  };
  // The fourth character goes down with the comma, which may not begin a line, and the opening
  // bracket goes down with what it encloses.
  EXPECT_EQ(shown(), "钢筋混凝|土结构| |big |words |wrap|钢筋混|凝，土|（结构）|");
  // A word that is wider than the page breaks; one sign at least stands in a line.
  text.SetText(L"12 12345678\n12");
  text.SetPageWidth(Text(L"12345")->GetExtents(kPaper).x, kPaper);
  EXPECT_EQ(shown(), "12 |12345|678|12|");
  text.SetPageWidth(0.1, kPaper);
  EXPECT_EQ(shown(), "1|2 |1|2|3|4|5|6|7|8|1|2|");
  // Justified lines reach both edges, the last one of a paragraph does not.
  text.SetAlignment(14);
  text.SetText(L"钢筋混凝 土结构");
  text.SetPageWidth(room * 1.2, kPaper);
  // The page is 1.2 times the four characters wide, and 1.2 * 100 gives the factor 120 in drawing
  // units.
  EXPECT_NEAR(ExtentsOf(text).maxPoint().x, room * 120, 1e-6);
  // Their gaps grow, not their signs; the blank at which one wraps does not count.
  text.SetText(L"时间 2024-05-06");
  text.SetPageWidth(Text(L"2024-05-06")->GetExtents(kPaper).x, kPaper);
  TArray<TTextLine> lines;
  text.GetTextLines(lines);
  // The first line has two characters to fill the width of the whole date; an equal width factor
  // in both lines shows that they were moved apart, not stretched.
  EXPECT_NEAR(lines[0][0].look.widthFactor, lines[1][0].look.widthFactor, 1e-9);
  EXPECT_NEAR(text.GetExtents(kPaper).x, text.GetPageWidth(kPaper), 1e-6);
}

TEST_F(TextTest, WesternCharactersFollowTheRatiosOfTheStyle) {
  // Measured before the style gets its ratios, as the values to compare with.
  const double plain = Text(L"AB")->GetExtents(kDrawn).x, chinese = Text(L"门")->GetExtents(kDrawn).x;
  // XData is accepted only under a registered application name.
  acdbRegApp(L"_VEK");
  {
    // The block closes the style again before a text reads it.
    ObjectGuard<> style(drawing_.textstyle(), AcDb::kForWrite);
    // Unlike ratios show which one is used: the width of AB must halve by the second real, not
    // shrink by 0.8. Chinese characters keep theirs.
    resbuf* data = acutBuildList(1001, L"_VEK", 1040, 0.8, 1040, 0.5, 1070, 3, 0);
    style->setXData(data);
    acutRelRb(data);
  }
  const auto text = Text(L"AB");
  text->SetStyleId(drawing_.textstyle());
  EXPECT_NEAR(text->GetExtents(kDrawn).x, plain / 2, 1e-6);
  text->SetText(L"门");
  EXPECT_NEAR(text->GetExtents(kDrawn).x, chinese, 1e-6);
}

TEST_F(TextTest, FindsAndReplaces) {
  const auto text = Text(L"aXbX");
  TTextPosition start;
  TTextRange range;
  TTextPosition hit = text->FindSubText(L"X", start, &range);
  EXPECT_EQ(hit.character, 1);
  // The search moves the start behind the hit, so calling again with the same variable goes on
  // from there.
  EXPECT_EQ(start.character, 2);
  ASSERT_EQ(range.Length(), 1);
  EXPECT_NEAR(range[0][0].x, Text(L"a")->GetExtents(kDrawn).x, 1e-6);
  EXPECT_NEAR(range[0][1].x, Text(L"aX")->GetExtents(kDrawn).x, 1e-6);
  hit = text->FindSubText(L"X", start, nullptr);
  EXPECT_EQ(hit.character, 3);
  EXPECT_EQ(start.character, 4);
  // A copy, so that the search that fails can't disturb the places used below.
  TTextPosition end = start;
  EXPECT_TRUE(!text->FindSubText(L"X", end, nullptr));
  // Nothing follows the replaced sign, so there is no place left to go on from.
  EXPECT_TRUE(!text->ReplaceSubText(hit, L"YY", nullptr));
  EXPECT_EQ(text->GetText(), L"aXbYY");
}

TEST_F(TextTest, FindOptions) {
  using P = XFindParser;
  struct Case {
    const wchar_t *text, *find;
    unsigned options;
    int first, length;  // first -1: no hit
  };
  // Places count codes too: in "%%1308" the code takes 0 to 4 and the 8 stands at 5. Counting up
  // from M10, "M09 M15" passes 09 and hits M15 at 4; "0.5 2" must not offer the 5 behind the point
  // as a number.
  const Case cases[] = {
      {L"Ab aB", L"ab", 0, 0, 2},
      {L"Ab ab", L"ab", P::kMatchCase, 3, 2},
      {L"ＡＢ", L"ab", 0, 0, 2},
      {L"ＡＢ", L"AB", P::kMatchWidth, -1, 0},
      {L"C30 C3", L"C3", P::kWholeWord, 4, 2},
      {L"门C3窗", L"C3", P::kWholeWord, 1, 2},
      {L"xaab", L"a*b", P::kWildcards, 1, 3},
      {L"m^U2^U34", L"#?", P::kWildcards, 6, 2},
      {L"门C1815", L"C*", P::kWildcards, 1, 5},
      {L"m^U25^U门", L"2*", P::kWildcards, 3, 2},
      {L"C1 C15", L"C*1", P::kWildcards, 0, 2},
      {L"C1 C12", L"C#,C##", P::kWildcards | P::kWholeWord, 0, 2},
      {L"C1C12", L"C#,C##", P::kWildcards | P::kWholeWord, -1, 0},
      {L"M09 M15", L"M10", P::kIncrement, 4, 3},
      {L"1.15", L"1", P::kIncrement, 0, 4},
      {L"0.5 2", L"1", P::kIncrement, 4, 1},
      {L"m^U2^U", L"U", 0, -1, 0},
      {L"m^U2^U", L"^", 0, -1, 0},
      {L"m^U2^U", L"2", 0, 3, 1},
      {L"%%1308", L"130", 0, -1, 0},
      {L"%%1308", L"8", 0, 5, 1},
      {L"%%1308", L"%%130", 0, 0, 5},
      {L"门", L"", 0, 0, 1},
  };
  for (const Case& c : cases) {
    P parser;
    parser.SetFindOption(c.options);
    // The preset values are those of the table's misses, so a search that finds nothing has to end
    // with -1 and 0.
    int first = -1, length = 0;
    EXPECT_EQ(parser.Find(c.text, c.find, 0, first, length), c.first >= 0)
        << ToUtf8(c.text) << " " << ToUtf8(c.find);
    EXPECT_EQ(first, c.first) << ToUtf8(c.text) << " " << ToUtf8(c.find);
    EXPECT_EQ(length, c.length) << ToUtf8(c.text) << " " << ToUtf8(c.find);
  }
  CString lead, number;
  XFindParser().DivideString(L"M-05.5", lead, number);
  // The hyphen stays with the lead, while the leading zero and the decimal point belong to the
  // number.
  EXPECT_EQ(lead, L"M-");
  EXPECT_EQ(number, L"05.5");
}

TEST_F(TextTest, LinesAreFoundOneByOne) {
  TDbMText text;
  text.SetAlignment(5);
  // The caller owns the line it gets. Even an empty text has to give one.
  EXPECT_EQ(std::unique_ptr<TSubText>(text.GetSubText(0))->GetText(), L"");  // nothing to stand anywhere
  text.SetAlignment(10);
  text.SetText(L"甲1\r\n乙1");
  TTextPosition start;
  TTextRange range;
  EXPECT_EQ(text.FindSubText(L"1", start, &range).subText, 0);
  const double first = range[0][0].y;
  const TTextPosition hit = text.FindSubText(L"1", start, &range);
  EXPECT_EQ(hit.subText, 1);
  EXPECT_EQ(hit.character, 1);
  // The second line lies lower by its height and a gap, hence by more than 350.
  EXPECT_LT(range[0][0].y, first - 350);
  text.ReplaceSubText(hit, L"2", nullptr);
  EXPECT_EQ(text.GetText(), L"甲1\r\n乙2");
  // A search goes on behind a new text that has several lines itself.
  start = TTextPosition();
  // The new text makes two lines of one. The search has to go on behind its second 1, or it would
  // find what it has just put in.
  start = text.ReplaceSubText(text.FindSubText(L"1", start, nullptr), L"1\n1", nullptr);
  EXPECT_EQ(start.subText, 1);
  EXPECT_TRUE(!text.FindSubText(L"1", start, nullptr));
  // The codes of a pair stand in two lines.
  text.SetText(L"^Xone\ntwo^X");
  start = TTextPosition();
  EXPECT_TRUE(!text.FindSubText(L"x", start, nullptr));
  start = TTextPosition();
  EXPECT_EQ(text.FindSubText(L"two", start, nullptr).subText, 1);
}
