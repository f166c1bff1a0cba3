// Dimensions of stairs: which part a pick means, and what its chain then says.
#include <gmock/gmock.h>

#include "annotate/dimension/building/stairs/step_text.h"
#include "annotate/frame/settings_file.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/windows/files/ini_file.h"
#include "testing/module_test.h"

using testing::SizeIs;

// Runs the stair and dimension commands from scripts in a test drawing and reads back the segments
// of the last dimension. Each test starts from the same stored precision, written by SetUp,
// because the tests and the dialog change it in the settings file. The helpers look at the last
// dimension in the drawing, so a test has to know which command placed it.
class StairDimensions : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    SetPrecision(L"0", L"0");
  }
  static void SetPrecision(const wchar_t* accuracy, const wchar_t* checksWhole) {
    const CString path = GetDlgDefaultDataIniPath();
    WritePrivateProfileStringW(L"DIMSTAIR", L"Accuracy", accuracy, path);
    WritePrivateProfileStringW(L"DIMSTAIR", L"ChkInteger", checksWhole, path);
  }
  // Joins the segment texts with single blanks, and gives an empty string if the drawing has no
  // dimension.
  static CString TextsOfLast() {
    const auto dimensions = EntitiesOf<TDbDimension2>();
    CString texts;
    for (int i = 0; !dimensions.empty() && i < dimensions.back()->GetSegmentNum(); i++)
      texts += (i ? L" " : L"") + dimensions.back()->GetText(i);
    return texts;
  }
  // Needs at least one dimension, since it takes the last without asking; callers test for that
  // first.
  static double LongestExtension() {
    const TDbDimension2& dimension = *EntitiesOf<TDbDimension2>().back();
    return std::abs(dimension.GetDist2DimLine(kDrawn));
  }
};

// Twelve picks, each run plain and turned. The expected texts follow from the step counts: RECT
// with 9 and 8 steps, picked on the second flight, has 7 treads of 280, which make 1960, and then
// the landing of 1200.
TEST_F(StairDimensions, SayWhatIsTrueOfEachPart) {
  const struct {
    const wchar_t *stair, *pick, *line, *texts;
  } cases[] = {
      {L"LINE \"12\"", L"600,280", L"-800,1000", L"280×11=3080"},
      {L"RECT \"9,8\"", L"1900,1960", L"3300,1000", L"1200 280×7=1960"},
      {L"RECT \"9,9\"", L"1250,3440", L"1250,4300", L"2500"},
      {L"RECT \"9,9\"", L"1250,1", L"1250,-800", L"1200 100 1200"},
      {L"CROSS \"9,9\"", L"600,1760", L"-800,1000", L"280×8=2240"},
      {L"MULTI \"8,6\"", L"600,3440", L"-800,3440", L"280×5=1400"},
      {L"PARALLEL \"9,9\"", L"600,560", L"-800,560", L"280×8=2240 1200"},
      {L"CORNER \"9,12\"", L"560,2800", L"560,4300", L"280×11=3080 1200 280×11=3080"},
      {L"DOUBLEMUL \"7,9,6\"", L"2040,2900", L"2040,4300", L"1200 280×5=1400 1200 280×5=1400 1200"},
      // Flights of different length each have their own text.
      {L"SCISSORS \"12,8\"", L"600,280", L"-800,1000", L"280×11=3080 1200 280×7=1960"},
      {L"TRIANGLE \"12,12,12\"", L"5000,600", L"5000,-1000", L"2078 280×11=3080 2078"},
      {L"RECTCORNER \"7,9,7,9\"", L"600,1200", L"-800,2000", L"1200 280×6=1680 1200"},
  };
  // In a turned system, and turned inside a block.
  for (const bool turned : {false, true})
    for (const auto& c : cases) {
      // Splits at the first blank: the kind is RECT, and the steps keep the quotation marks that
      // the command line needs.
      const CString stair(c.stair), kind = stair.SpanExcluding(L" ");
      CString steps = stair.Mid(kind.GetLength() + 1);
      // A new drawing for each case, so that a dimension left by the one before cannot pass for
      // its result.
      acDocManager->New();
      if (turned) Run(L"run UCS Z 30");
      Run(L"run STAIR " + kind + L" 0,0 . . . " + steps + L" . . 0 1 5\n" +
          (turned ? L"run BLOCK ST 0,0 ALL . .\nrun INSERT ST 0,0 1 0 .\n" : L"") + L"run TDimStair\npick " +
          c.pick + L"\npt " + c.line + L"\nenter\nenter");
      CString texts = TextsOfLast();
      const auto dimensions = EntitiesOf<TDbDimension2>();
      if (!dimensions.empty() && texts != c.texts) {  // a chain may run either way
        CString reversed;
        for (int i = dimensions.back()->GetSegmentNum(); i-- > 0;)
          reversed += (reversed.IsEmpty() ? L"" : L" ") + dimensions.back()->GetText(i);
        texts = reversed;
      }
      EXPECT_EQ(texts, c.texts) << c.stair << (turned ? " turned" : "");
      // The test for an empty list must come first, because LongestExtension takes the last
      // dimension.
      EXPECT_TRUE(!dimensions.empty() && LongestExtension() < 1500.001) << c.stair;
    }
}

TEST_F(StairDimensions, NothingStaysOfOneThatWasNotPlaced) {
  Run(L"run STAIR RECT 0,0 . . . \"9,9\" . . 0 1 5");
  // The command is ended once by escape and once by enter, both while the dimension is still being
  // moved.
  for (const wchar_t* const end : {L"esc", L"enter"})
    Run(CString(L"run TDimStair\npick 600,280\nmove -900,0\n") + end);
  EXPECT_THAT(EntitiesOf<TDbDimension2>(), SizeIs(0));
  // Further points, one taken back.
  Run(L"run TDimStair\npick 600,280\npt -900,0\npt 0,1000\npt 0,2000\ntext U\nenter\nenter");
  // The flight and its landing make two intervals, and the one further point that was kept divides
  // them into three.
  EXPECT_EQ(EntitiesOf<TDbDimension2>().back()->GetSegmentNum(), 3);
  // The step text comes back with its interval.
  Run(L"run STAIR LINE 5000,0 . . . \"12\" . . 0 1 5\nrun TDimStair\npick 5600,280\npt 4000,0\npt "
      L"4000,1000\ntext U\nenter\nenter");
  // The point at 4000,1000 had split the flight. Taking it back must restore the step text, not
  // just the length 3080.
  EXPECT_EQ(TextsOfLast(), L"280×11=3080");
}

TEST_F(StairDimensions, WriteTreadsAsTheDialogSays) {
  EXPECT_EQ(FormatStairStepText(262.4, 13, 3148.8), L"262×12=3149");
  SetPrecision(L"0.0", L"1");
  EXPECT_EQ(FormatStairStepText(262.5, 13, 3150), L"262.5×12=3150");
  // A width this close to 285 counts as whole, so it is written without the decimal that 262.5
  // keeps.
  EXPECT_EQ(FormatStairStepText(284.99999999999994, 12, 3135), L"285×11=3135");
  // From here the settings come from the dialog: two decimals, and whole widths no longer
  // shortened.
  Run(L"run STAIR LINE 0,0 . . . \"12\" . . 0 1 5\nrun TDimStair\ntext S\ndlg 1433 choose 1431 \"0.00\" "
      L"choose 1432 "
      L"off click 1\nenter");
  EXPECT_EQ(FormatStairStepText(280, 12, 3080), L"280.00×11=3080");
  Run(L"set METRES 1");
  EXPECT_EQ(FormatStairStepText(0.28, 12, 3.08), L"280.00×11=3080");
  SetPrecision(L"0.0", L"1");
  Run(L"set DIMENSIONSINMETRES 1");
  // In metres three decimals are added to the none that a whole width of 280 mm has.
  EXPECT_EQ(FormatStairStepText(0.28, 12, 3.08), L"0.280×11=3.080");
}
