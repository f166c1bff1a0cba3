// Marks that do not fit their place are found, shown and corrected.
#include <gmock/gmock.h>

#include "annotate/symbol/coordinates/coordinate_settings.h"
#include "platform/kernel/entities/symbol/elevation.h"
#include "platform/kernel/services/options.h"
#include "testing/module_test.h"

using testing::ElementsAre;

class CheckedMarks : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    // These settings are global and would carry over from one test to the next.
    g_coordinates = CoordinateSettings();
    g_nCoordPrec = 3;
  }
  static std::vector<CString> Heights() {
    std::vector<CString> texts;
    for (const auto* mark : EntitiesOf<TDbSymbElevation>()) texts.push_back(mark->GetText());
    return texts;
  }
  static bool AllIsRight(const wchar_t* check, const wchar_t* message) {
    // The transcript is emptied first, or a message of an earlier check could pass for the one
    // expected now.
    ClearTranscript();
    Run(CString(L"run ") + check);
    return HasPrinted(message);
  }
};

TEST_F(CheckedMarks, HeightsAgainstAMarkOrTheFrame) {
  // The first mark is the measure, 1.000 at the origin of the UCS. At 3000 above it 4.000 is due,
  // so 4.0004 passes; at 3300 4.300 is due and at 6000 7.000, so both are wrong. The last has no
  // number and cannot be wrong.
  const CString marks =
      LR"(
    run UCS 0,500 .
    run SYMBOL VEK_ELEVATION location=0,0 text=1.000 .
    run SYMBOL VEK_ELEVATION location=0,3000 text=4.0004 .
    run SYMBOL VEK_ELEVATION location=0,3300 "text=%%P3.000&一层$6.000$屋面$9.600" .
    run SYMBOL VEK_ELEVATION location=0,6000 text=3.000 .
    run SYMBOL VEK_ELEVATION location=0,9000 text=屋面 .
  )";
  // The second Enter goes round to the first wrong mark again. C corrects that one, which leaves
  // 7.000 as the only one, and A corrects the rest and ends.
  Run(marks +
      LR"(
    run TCheckElev
    pick 0,0
    text ALL
    enter
    expect 第1/2个错误的标注，正确标注(4.300)
    enter
    expect 第2/2个错误的标注，正确标注(7.000)
    enter
    text C
    expect 第1/1个错误的标注，正确标注(7.000)
    text A)");
  EXPECT_TRUE(HasPrinted(L"选中的标高4个，其中2个有错!"));
  // The sign ± goes, since 4.300 is not zero, and the two upper floors rise by the same 1.3
  // metres.
  EXPECT_THAT(Heights(),
              ElementsAre(L"1.000", L"4.0004", L"4.300&一层$7.300$屋面$10.900", L"7.000", L"屋面"));
  const TDbSymbElevation& floors = *EntitiesOf<TDbSymbElevation>()[2];
  // The corrected text is wider in places, so the line below it must still be long enough.
  EXPECT_GE(floors.GetTextBaseLen(kPaper), floors.GetDefaultTextBaseLen(kPaper));
  // The yellow of the measure is taken back when the command ends.
  EXPECT_NE(EntitiesOf<TDbSymbElevation>()[0]->colorIndex(), 2);
  EXPECT_TRUE(AllIsRight(L"TCheckElev\npick 0,0\ntext ALL\nenter", L"选中的标高4个，全部正确!"));
  // Against the frame all are a metre too high; they move.
  Run(L"run TCheckElev\ntext T\ntext ALL\nenter\nesc\nrun TCheckElev\ntext T\ntext ALL\nenter\ntext D");
  // Esc in the first run changes nothing; D in the second moves all at once. The height 1.000
  // belongs 1000 above the origin of the UCS, which lies at 500, hence 1500.
  EXPECT_EQ(AcGePoint3d(EntitiesOf<TDbSymbElevation>()[0]->GetLocation()), AcGePoint3d(0, 1500, 0));
  EXPECT_TRUE(AllIsRight(L"TCheckElev\ntext T\ntext ALL\nenter", L"全部正确!"));
}

TEST_F(CheckedMarks, CoordinatesWhateverTheNorth) {
  for (const wchar_t* const source : {L"click 1062", L"click 1063"}) {
    // North and UCS are both turned, and the six points make three marks, two points each. Moving
    // them afterwards makes all three wrong. D, C and A then correct one each, and as neither D
    // nor C passes a mark over, the count falls from 3 to 2 to 1.
    Run(CString(LR"(
      run NEW
      run SYMBOL VEK_NORTHTHUMB centre=0,0 rotation=33.46 .
      run UCS 1000,0 2000,700
      run TCoord
      text S
      dlg 1033 )") +
        source +
        LR"( click 1
      pt 100,200
      pt 1000,1000
      pt 5000,200
      pt 6000,1000
      pt 100,9000
      pt 1000,9900
      esc
      run MOVE ALL . 0,0 777.77,-333.3
      run TCheckCoord
      dlg 6096 click 1
      text ALL
      enter
      expect 第1/3个错误的坐标
      text D
      expect 第1/2个错误的坐标
      text C
      expect 第1/1个错误的坐标
      text A)");
    // Whichever way a mark was corrected, by place or by text, a second check has to find it
    // right.
    EXPECT_TRUE(AllIsRight(L"TCheckCoord\ndlg 6096 click 1\ntext ALL\nenter", L"选中的坐标3个，全部正确!"));
  }
  // Marks tell by their colour in which system they count; the site has no button there and stays chosen.
  Run(L"run NEW\nrun REDLINE 0,0 90000,0 90000,70000 . 500000,300000 510000,300000\nrun TCoord\ntext S\n"
      L"dlg 1033 click 1062 click 1\npt 0,0\npt 900,900\nesc\nrun TCoord\ntext S\ndlg 1033 click 1071 click "
      L"1\npt 100,200\npt 1000,1000\nesc\nrun UCS 700,300 .\nrun TCoord\ntext S\ndlg 1033 click 1063 click "
      L"1\npt "
      L"0,0\npt 900,900\nesc");
  for (const int source : {kSiteCoordinates, kWorldCoordinates, kUserCoordinates}) {
    // The source left in the dialog is changed on purpose: the colours have to outweigh it, and
    // the check must leave it as it was.
    g_coordinates.source = source;
    EXPECT_TRUE(AllIsRight(L"TCheckCoord\ndlg 6096 click 1\ntext ALL\nenter", L"选中的坐标3个，全部正确!"));
    EXPECT_EQ(g_coordinates.source, source);
  }
}

TEST_F(CheckedMarks, CoordinatesOfAHouseThatWasTurned) {
  // The marks are right when placed and become wrong as the house is turned by 5 degrees about a
  // point. Only their texts are corrected, by A.
  Run(LR"(
    run TNorthThumb
    pt 230000,180000
    enter
    run TCoord
    pt 60000,40000
    pt 50000,36000
    pt 90000,40000
    pt 95000,30000
    pt 90000,52000
    pt 95000,60000
    esc
    run ROTATE
    window 112000,66000 35000,20000
    enter
    pt 75000,46000
    text 5
    run TCheckCoord
    dlg 6096 expect 1067 "90" click 1
    text ALL
    enter
    text A)");
  // With north at 90 degrees the value is simply the place in the world, in metres instead of
  // millimetres.
  for (const auto* const mark : EntitiesOf<TDbSymbCoord>())
    EXPECT_LT(mark->GetValue().Distance2d(mark->GetLocation() / 1000), 1e-6);
}

TEST_F(CheckedMarks, CoordinatesThatLostTheirColour) {
  // On the site, then by a north that nothing else tells.
  Run(L"run REDLINE 0,0 90000,0 90000,70000 . 20000,10000 30000,10000\nrun TCoord\ntext S\ndlg 1033 click "
      L"1071 click 1\npt 80000,62000\npt 85000,65000\nesc\nrun SETFIELD 80000,62000 colour=256 .");
  // Puts the source back to its default, so the site has to be found by trying in which system the
  // value is right.
  g_coordinates = CoordinateSettings();
  EXPECT_TRUE(AllIsRight(L"TCheckCoord\ndlg 6096 expect 1067 \"90\" click 1\ntext ALL\nenter",
                         L"选中的坐标1个，全部正确!"));
  // Each value is its place turned by 15 degrees, in metres: 10 cos 15° - 5 sin 15° = 8.3652 and
  // 10 sin 15° + 5 cos 15° = 7.4178. The second mark is twice the first. Only a north of 75
  // degrees fits both.
  Run(L"run NEW\nrun SYMBOL VEK_COORD location=10000,5000 value=8.3651630374,7.4178195824 .\n"
      L"run SYMBOL VEK_COORD location=20000,10000 value=16.7303260748,14.8356391648 .");
  EXPECT_TRUE(AllIsRight(L"TCheckCoord\ndlg 6096 expect 1067 \"75\" click 1\ntext ALL\nenter",
                         L"选中的坐标2个，全部正确!"));
}

TEST_F(CheckedMarks, OnLockedLayersStayAndAreNamed) {
  // Measured from the frame, 0.100 is due at the first mark, so its 3.600 is wrong and the check
  // has something to correct. The second is right.
  Run(L"run SYMBOL VEK_ELEVATION location=0,100 text=3.600 .\nrun SYMBOL VEK_ELEVATION location=0,0 "
      L"text=0.000 .\n"
      L"run TEXT 0,-900 350 0 A\nrun LAYER M 1 LO SYMB_OTHER LO 0 .");
  // Both ways through the check are tried, A for all and C for one, and then other commands that
  // change texts.
  for (const wchar_t* const steps : {L"run TCheckElev T ALL . A", L"run TCheckElev T ALL . C",
                                     L"run TChangeValElev\ndlg 1186 type 1340 \"0.3\"\ntext ALL\nenter\nesc",
                                     L"run TTextAtrExc\ndlg 1187 click 1412\npick 50,-850\nenter\nesc",
                                     L"run TEqualTextHeight ALL . 5", L"run TTextConv ALL ."}) {
    ClearTranscript();
    Run(steps);
    EXPECT_TRUE(HasPrinted(L"该对象所在的图层已锁定，不能编辑。")) << CString(steps);
    // A locked object must not be counted as one that was dealt with.
    EXPECT_FALSE(HasPrinted(L"共有1个")) << CString(steps);
  }
  // The heights are as they were after all six commands.
  EXPECT_THAT(Heights(), ElementsAre(L"3.600", L"0.000"));
}
