// Construction notes, and points of notes added and taken away.
#include <gmock/gmock.h>

#include "annotate/frame/settings_file.h"
#include "annotate/symbol/leader/composing_dialog.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "platform/windows/files/ini_file.h"
#include "testing/module_test.h"

using testing::SizeIs;

class ConstructionNotes : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    g_composing = g_composingNew = ComposingSettings();
    WritePrivateProfileStringW(L"Practice", L"HasCirPoint", L"0", GetDlgDefaultDataIniPath());
    WritePrivateProfileStringW(L"Practice", L"CircleDiam", L"1.5", GetDlgDefaultDataIniPath());
  }
  static std::vector<const TDbSymbComposing*> All() { return EntitiesOf<TDbSymbComposing>(); }
  static const TDbSymbComposing& Last() { return *All().back(); }
  static std::vector<double> DotHeights() {
    AcGePoint3dArray dots;
    Last().GetAllDots(dots);
    std::vector<double> heights;
    for (const AcGePoint3d& dot : dots) heights.push_back(std::round(dot.y));
    return heights;
  }
};

TEST_F(ConstructionNotes, TakeTheirLayersFromTheDialog) {
  for (const auto& [command, dlg] :
       {std::pair{L"TComposing", L"\ndlg 1291"}, {L"TComposingNew", L"\ndlg 1279"}}) {
    Run(L"run NEW");
    Run(CString(L"run ") + command + dlg + L" click 1037 type 1023 \"面层\"\npt 0,0\npt 0,2000" + dlg +
        L" type 1023 \"面层  \\n垫层  \"\npt -3000,2000\nenter");
    ASSERT_THAT(All(), SizeIs(1));
    EXPECT_EQ(Last().GetText(), L"面层\r\n垫层  ");
    EXPECT_NEAR(Last().GetTextBaseLen(kDrawn), -3000, 1e-6);
    EXPECT_LT(Last().GetPageWidth(kDrawn), -2500);
    // Copied cells end with a line break.
    Run(CString(L"run ") + command + dlg + L" type 1023 \"面层\\n垫层\\n\"\npt 0,0\npt 0,2000" + dlg +
        L" expect 1023 \"面层\\n垫层\\n\"\npt 3000,2000\nenter");
    EXPECT_EQ(Last().GetText(), L"面层\r\n垫层");
  }
}

TEST_F(ConstructionNotes, FurtherPointsLieOnTheLeader) {
  Run(L"run TComposing\ndlg 1291 type 1023 \"a\" click 1164\npt 0,0\npt 0,2000\npt 3000,2000\n"
      L"pt 500,1000\npt 10,-500\npt 0,2500\nenter\nesc");
  EXPECT_THAT(DotHeights(), testing::ElementsAre(1000, 0));
  EXPECT_LT(Last().GetStartPoint().Distance(TADSGePoint3d(0, -500, 0)), 1e-6);

  // Chosen while a note is dragged, it counts for that note.
  Run(L"run TComposing\ndlg 1291 choose 1164 off\npt 9000,0\npt 9000,2000\ndlg 1291 choose 1164 on\n"
      L"pt 12000,2000\nexpect 其他标注点\nesc\nrun U");

  Run(L"edit L\ndlg 1291 expect 1165 \"1.5\" click 1181\npt 0,1500\nenter\ndlg 1291 click 6257\n"
      L"pt -100,-600\npt 100,100\nenter\ndlg 1291 click 1");
  EXPECT_THAT(DotHeights(), testing::ElementsAre(1000, 1500));
  EXPECT_LT(Last().GetStartPoint().Distance(TADSGePoint3d(0, 1000, 0)), 1e-6);  // the dot that was nearest
}

TEST_F(ConstructionNotes, LinesFitTextsThatComeOntoThem) {
  Run(L"run TComposing\ndlg 1291 click 1038 type 1023 \"a\"\npt 0,0\npt 0,2000\npt 3000,2000\nenter");
  Run(L"edit L\ndlg 1291 click 1037 type 1023 \"40厚细石混凝土随打随抹光\" click 1");
  EXPECT_EQ(Last().GetSubTextNum(), 1);
  TADSGePoint3d low, high;
  std::unique_ptr<TSubText>(Last().GetSubText(0))->GetExtent2d(low, high);
  EXPECT_GT(Last().GetTextBaseLen(kDrawn), high.x);
  EXPECT_LT(high.y - low.y, 400);  // one row
  Run(L"edit L\ndlg 1291 click 1038 click 1");
  EXPECT_EQ(Last().GetTextBaseLen(kPaper), Last().GetTextHeight());
}

TEST_F(ConstructionNotes, TheCommandsForPointsServeBothKindsOfNotes) {
  Run(L"run TLeader\ndlg 1022 choose 1194 off choose 1133 off\npt 0,0\npt 1000,1000\npt "
      L"3000,1000\nenter\nesc\n"
      L"run TComposing\ndlg 1291 type 1023 \"a\"\npt 5000,0\npt 5000,2000\npt 8000,2000\nesc");
  Run(L"run TAddLeaderPt\npt 50,5000\npick 500,500\npt 2000,0\nenter\n"
      L"run TAddLeaderPt\npick 5000,1000\npt 5500,1500\nenter");
  const auto leaders = [] {
    TADSGePointList vertexes;
    EntitiesOf<TDbSymbMultiLeader>()[0]->GetLeaderVertexes(vertexes);
    return vertexes.Length();
  };
  EXPECT_EQ(leaders(), 2);
  EXPECT_THAT(DotHeights(), SizeIs(1));
  // One window over both; then one that would leave the leader note none.
  Run(L"run TDelLeaderPt\npt 1500,-100\npt 5100,1600\npt -100,-100\npt 100,100\nenter");
  EXPECT_EQ(leaders(), 1);
  EXPECT_THAT(DotHeights(), SizeIs(0));
  EXPECT_TRUE(HasPrinted(L"引出标注的标注点不能全部删除，请重新选择！"));
}

TEST_F(ConstructionNotes, HangBelowALevelLeaderHoweverItLies) {
  for (const wchar_t* const angle : {L"0", L"10", L"30"}) {
    Run(CString(L"run NEW\nrun UCS Z ") + angle +
        L"\nrun TComposing\ndlg 1291 choose 1164 off type 1023 \"面层\\n砂浆\"\npt 0,0\npt 3000,0\n"
        L"pt 4000,0\nesc\nrun COPY L . 0,0 5000,0\nrun ROTATE L . 0,0 60");
    for (const auto* const note : All()) {
      const auto block = note->PlaceText(0);
      const AcGePoint3d lowest = block->ToWorld(0, block->GetLocalBox().bottom);
      EXPECT_LT(
          (lowest - AcGePoint3d(note->GetTurnPoint()))
              .dotProduct({-std::sin(note->GetLayoutRotation()), std::cos(note->GetLayoutRotation()), 0}),
          -300)
          << angle;
    }
  }
}
