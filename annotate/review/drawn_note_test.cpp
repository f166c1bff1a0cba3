// Drawn review notes: frames, then the text of their dialog.
#include <gmock/gmock.h>

#include "annotate/frame/settings_file.h"
#include "annotate/review/drawn_note_settings.h"
#include "platform/kernel/entities/symbol/review_note.h"
#include "platform/windows/files/ini_file.h"
#include "testing/module_test.h"

using testing::SizeIs;

// Drives the commands and dialogs of drawn notes by scripts and checks the entities, g_drawnNote
// and the settings file that result. SetUp puts g_drawnNote back to its defaults, because a global
// would otherwise carry the changes of one test into the next. Within a test the steps build on
// each other: later edits work on the note that earlier ones left.
class DrawnNotes : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    g_drawnNote = DrawnNoteSettings();
  }
};

TEST_F(DrawnNotes, HaveFramesAndATextWithItsFields) {
  // The clock is fixed so that the time in the note can be compared as text.
  Run(L"set clock 2024-03-05 09:07:03\nrun UCS Z 90\nrun TDrawAnnot\ntext Q\ndlg 1288 click 1340 type "
      L"1468 \"李工\" "
      L"click 1\nexpect 圆心<退出>\npt 0,0\npt 2000,0\npt 9000,0\npt 9000,0\npt 9000,0\npt 11000,0\nenter\n"
      L"dlg 57101 type 1482 \"降板\" type 1480 \"屋面\" click 1\npt 12000,0\nenter\nset clock");
  const auto notes = EntitiesOf<TDbSymbModi>();
  ASSERT_THAT(notes, SizeIs(1));
  EXPECT_EQ(notes[0]->BlockText(), L"时间 2024-03-05 09:07:03\n作者 李工\n类型 屋面\n图号 0\n降板");
  TDPtrList<ZYGePoly2D> frames;
  notes[0]->GetPolys(frames);
  EXPECT_EQ(frames.Length(), 1);
  // OK alone changes nothing, in a turned system neither. What was written is offered again.
  const double rotation = notes[0]->GetLayoutRotation();
  Run(L"edit L\ndlg 57101 expect 1489 \"0.00\" click 1");
  EXPECT_DOUBLE_EQ(notes[0]->GetLayoutRotation(), rotation);
  Run(L"run TDrawAnnot\npt 0,0\npt 500,0\nenter\ndlg 57101 expect 1480 \"屋面\" click 1490 double 52073 "
      L"20,30 expect "
      L"1482 \"降板\" click 2");
  EXPECT_FALSE(EntitiesOf<TDbSymbModi>()[1]->GetIsShowEdition());
}

TEST_F(DrawnNotes, RememberWhoWrites) {
  Run(L"set user A.Kim");
  ReadAnnotatorSettings();
  EXPECT_EQ(g_drawnNote.annotator, L"A.Kim");
  const auto store = [](const wchar_t* key, const wchar_t* text) {
    WritePrivateProfileStringW(L"Annotesetting", key, text, GetDlgDefaultDataIniPath());
  };
  store(L"Annotator", L"|Li|Wang");
  store(L"MaxArc", L"20");
  ReadAnnotatorSettings();
  EXPECT_EQ(g_drawnNote.annotator, L"Wang");
  EXPECT_EQ(g_drawnNote.longestArc, L"15");  // nothing more counts while the frames were never chosen
  // The dialog reads the file without asking for LineStyle, so it starts from the stored 20, and
  // the refused -3 turns into 20 again.
  Run(L"run TAnnotSetting\ndlg 1288 expect 1468 \"Wang\" type 1462 \"-3\" key 9\ndlg 1288 expect 1462 \"20\" "
      L"type 1468 \"Zhao\" click 1");
  // Zhao is put before Wang when the field is left, and OnOK moves it to the end.
  EXPECT_EQ(GetPrivateProfileText(L"Annotesetting", L"Annotator", L"", GetDlgDefaultDataIniPath()),
            L"|Li|Wang|Zhao");
}

TEST_F(DrawnNotes, ShowWhatIsWrittenLater) {
  Run(L"run TDrawAnnot\npt 0,0\npt 3000,3000\nenter\ndlg 57101 click 2\nedit L\ndlg 57101 click 1");
  // OK without any text keeps the text of the note hidden; what is written in the next edit makes
  // it show.
  EXPECT_FALSE(EntitiesOf<TDbSymbModi>().at(0)->GetIsShowEdition());
  Run(L"edit L\ndlg 57101 type 1482 \"增加地漏\" click 1");
  EXPECT_TRUE(EntitiesOf<TDbSymbModi>().at(0)->GetIsShowEdition());
}

TEST_F(DrawnNotes, KeepTheWidthThatTheUserGaveThem) {
  Run(L"run TRevCloud\ndlg 1083 click 6372 type 6360 \"梁高\"\npt 0,0\npt 2000,1500\npt 2200,3000\nesc");
  // The order counts, as each edit starts from the page left before. The first page is as wide as
  // its text and follows it to 60; the 30 given next is no fitted width, so the third edit leaves
  // it.
  const std::tuple<const wchar_t*, double> edits[] = {
      {L"type 1482 \"梁高（已改，见结施12）\"", 60},  // fitted
      {L"type 1482 \"梁高\" type 1484 \"30\"", 30},
      {L"type 1482 \"梁高（已改，见结施12）\"", 30}};
  for (const auto& [edit, width] : edits) {
    Run(CString(L"edit L\ndlg 57101 ") + edit + L" click 1");
    EXPECT_EQ(EntitiesOf<TDbSymbModi>().at(0)->GetPageWidth(kPaper), width) << CString(edit);
  }
}
