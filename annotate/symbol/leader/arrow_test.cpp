// Arrows: their paths, their texts, and edits.
#include <gmock/gmock.h>

#include "annotate/symbol/leader/arrow_jig.h"
#include "testing/module_test.h"

using testing::SizeIs;

// Drives the arrow commands with scripted input and checks the entities they leave in the drawing.
// The scripts mix points, keywords and dialog actions, so they cover the prompts, the jig and the
// dialog together. ExpectPath() compares the last arrow with nodes listed in the order of drawing.
// Since commands repeat until they are ended, most scripts need one Enter to finish the arrow and
// another to leave the next start prompt.
class Arrows : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    // The settings are globals and would otherwise carry texts and alignment over from an earlier
    // test.
    g_arrow = g_arrowNew = ArrowSettings();
  }
  static std::vector<const TDbSymbArrow*> All() { return EntitiesOf<TDbSymbArrow>(); }
  // The path from its tip on, each node with the degrees of the piece before it.
  static void ExpectPath(const std::vector<std::pair<AcGePoint3d, int>>& expected) {
    ASSERT_FALSE(All().empty());
    ZYGePoly2D path = All().back()->GetPoly2D();
    // Arrows keep their tip as the last node; the cases list it first.
    path.Reverse();
    ASSERT_EQ(path.Length(), static_cast<int>(expected.size()));
    for (int i = 0; i < path.Length(); i++) {
      EXPECT_LT(expected[i].first.distanceTo(path[i]), 1e-6) << AcGePoint3d(path[i]);
      // An angle belongs to the piece that leaves its node, hence i - 1, and comes in radians. The
      // first node has no piece before it, so its entry is 0.
      EXPECT_NEAR(i ? path.GetBulge(i - 1) * 57.29578 : 0, expected[i].second, 0.01);
    }
  }
};

TEST_F(Arrows, RunAlongStraightAndRoundPieces) {
  // Positive angles turn counterclockwise. From 0,0 to 2000,0 through 1000,-1000 is a half circle
  // of 180. Chord 1000 with radius 1000 gives 60, negative because the pointer lies above. In the
  // case with three U, the first two remove the drawn pieces and the third finds just the tip.
  const struct {
    const wchar_t* steps;
    std::vector<std::pair<AcGePoint3d, int>> path;
  } cases[] = {
      {L"pt 0,0\npt 1000,0\npt 1000,500\nenter", {{{0, 0, 0}, 0}, {{1000, 0, 0}, 0}, {{1000, 500, 0}, 0}}},
      {L"pt 0,0\ntext A\npt 2000,0\npt 1000,-1000\npt 3000,0\nenter",  // through a point
       {{{0, 0, 0}, 0}, {{2000, 0, 0}, 180}, {{3000, 0, 0}, 0}}},
      {L"pt 0,0\ntext A\npt 1000,0\ntext R\npt 1000,1000\nenter",  // radius by the pointer, which lies above
       {{{0, 0, 0}, 0}, {{1000, 0, 0}, -60}}},
      {L"pt 0,0\ntext A\npt 2000,0\ntext R\npt 1500,0\nenter",  // too small for an arc
       {{{0, 0, 0}, 0}, {{2000, 0, 0}, 0}}},
      {L"pt 0,0\ntext A\npt 2000,0\npt 1000,1000\npt 3000,0\ntext U\ntext U\ntext U\npt @0,700\nenter",
       {{{0, 0, 0}, 0}, {{0, 700, 0}, 0}}},
      {L"click 0,0\nclick 0,0\nclick 3000,3000\nclick 3000,3000\nenter",  // double clicks add nothing
       {{{0, 0, 0}, 0}, {{3000, 3000, 0}, 0}}},
      {L"text R\npt 500,500\npt 600,500\npt 600,900\nenter", {{{600, 500, 0}, 0}, {{600, 900, 0}, 0}}},
      {L"text P\npt 50,50\npick 5500,5000\npt 6000,7000\nenter",  // a curve of the drawing, after a miss
       {{{5000, 5000, 0}, 0}, {{6000, 5000, 0}, 0}, {{6000, 7000, 0}, 0}}},
      {L"text P\nenter\npt 0,0\npt 300,0\ndlg 1019 close", {{{0, 0, 0}, 0}, {{300, 0, 0}, 0}}},
  };
  // The curve for the case that picks at 5500,5000, after a miss at 50,50.
  Run(L"run LINE 5000,5000 6000,5000 .");
  for (const auto& test : cases) {
    // Closing the dialog already ends the command, so that case gets no further Enter.
    const bool isOver = CString(test.steps).Find(L"close") >= 0;
    Run(CString(L"run TArrow\n") + test.steps + (isOver ? L"" : L"\nenter"));
    ExpectPath(test.path);
  }
}

TEST_F(Arrows, TakeWhatTheDialogSaysAtEachStage) {
  for (const auto& [command, dlg] : {std::pair{L"TArrow", L"\ndlg 1019"}, {L"TArrowNew", L"\ndlg 1285"}}) {
    const CString dialog = dlg;
    Run(L"run NEW");
    // Alignment is chosen before the first point, the head during the first piece, and texts and
    // size before the path is finished. Esc gives up the second arrow, which leaves one.
    Run(CString(L"run ") + command + dialog + L" choose 1050 \"齐线中\"\npt 0,0" + dialog +
        L" choose 1054 \"点\"\npt 1000,0" + dialog + L" type 1048 \"上\" type 1103 \"下\" type 1053 \"5\"\n" +
        L"enter\npt 0,500\npt 1000,500\nesc");
    ASSERT_THAT(All(), SizeIs(1));
    EXPECT_EQ(All()[0]->GetText() + All()[0]->GetText2(), L"上下");
    EXPECT_EQ(All()[0]->m_nArrowStyle, TDbSymbArrow::kDot);
    EXPECT_EQ(All()[0]->GetArrowSize(kPaper), 5);
    EXPECT_EQ(All()[0]->GetTextAlign(), TDbSymbArrow::kMiddleOfLine);
  }
}

TEST_F(Arrows, ShowNoTextThatTheDialogDoesNotOffer) {
  // The lower box holds the sample text, as there is no history, but 在线端 leaves no room for it.
  // The second arrow, with 齐线中, shows the same text.
  Run(L"run TArrow\ndlg 1019 choose 1050 \"在线端\" expect 1103 \"下\" type 1048 \"上12步\"\npt 0,0\npt "
      L"2000,0\nenter\n"
      L"dlg 1019 choose 1050 \"齐线中\"\npt 0,5000\npt 2000,5000\nenter\nenter");
  ASSERT_THAT(All(), SizeIs(2));
  EXPECT_FALSE(All()[0]->PlaceText(1));
  EXPECT_TRUE(All()[1]->PlaceText(1));
}

TEST_F(Arrows, TheirTextsStandClearOfAnArc) {
  for (const wchar_t* const alignment : {L"齐线端", L"齐线中", L"在箭头"}) {
    // 齐线中 comes first because the lower box takes text only under an alignment that has room for
    // it; the alignment under test is chosen afterwards.
    Run(CString(
            L"run NEW\nrun TArrow\ndlg 1019 choose 1050 \"齐线中\" type 1048 \"上24级\" type 1103 \"下24级\" "
            L"choose 1050 \"") +
        alignment + L"\"\npt 0,0\ntext A\npt 2000,0\npt 1000,1000\nenter\nenter");
    ASSERT_THAT(All(), SizeIs(1));
    ZYGeCurveSegment arc;
    All()[0]->GetPoly2D().Nth(0, arc);
    for (const int index : {0, 1}) {
      const auto text = All()[0]->PlaceText(index);
      // With 在箭头 there is no lower text to check.
      if (!text) continue;
      const ZYGePoly2D box(*text);
      // Tests 101 evenly spaced points of the half circle, both ends included, against the box of
      // the text.
      for (int i = 0; i <= 100; i++) {
        TADSGePoint3d onArc;
        arc.Polar(arc.GetLength() * i / 100, onArc, 1);
        EXPECT_FALSE(box.Has(onArc)) << ToUtf8(alignment) << " " << index << " " << i;
      }
    }
  }
}

TEST_F(Arrows, APointAloneNeedsAText) {
  const CString steps = L"run TArrow\ndlg 1019 choose 1050 \"齐线中\" type 1103 \"\" type 1048 \"";
  // The first Enter ends the path at its tip. With both texts empty nothing is added; a single
  // letter is enough to keep the arrow.
  Run(steps + L"\"\npt 0,0\nenter\nenter");
  EXPECT_THAT(All(), SizeIs(0));
  Run(steps + L"a\"\npt 0,0\nenter\nenter");
  EXPECT_THAT(All(), SizeIs(1));
}

TEST_F(Arrows, AreEditedInTheirDialog) {
  // An arrow of the new dialog is edited in 1019. Its size shows as 2.3 but stays 2.25, since the
  // field is not touched.
  Run(L"run TArrowNew\ndlg 1285 choose 1050 \"齐线端\" type 1048 \"a\" type 1103 \"\" type 1053 \"2.25\"\n"
      L"pt 0,0\npt 1000,0\nenter\nenter\nedit L\ndlg 1019 expect 1048 \"a\" expect 1053 \"2.3\" type 1048 "
      L"\"b\" "
      L"click 1");
  EXPECT_EQ(All()[0]->GetText(), L"b");
  EXPECT_EQ(All()[0]->GetArrowSize(kPaper), 2.25);
  // Button 2 is Cancel, so the typed text must not reach the arrow.
  Run(L"edit L\ndlg 1019 type 1048 \"c\" click 2");
  EXPECT_EQ(All()[0]->GetText(), L"b");
}
