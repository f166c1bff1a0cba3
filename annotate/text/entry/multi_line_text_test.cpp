// Multi-line texts: written in their dialog, placed and edited.
#include <gmock/gmock.h>

#include <fstream>

#include "annotate/frame/dialogs.h"
#include "annotate/text/entry/commands.h"
#include "annotate/text/entry/multi_line_dialog.h"
#include "platform/kernel/services/registry.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/painting/system_look.h"
#include "testing/module_test.h"

class MultiLineTexts : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    g_multiLine = {};
    g_multiLineNew = {};
    ForgetShownBoxes();
  }
  static const TDbMText& Last() { return *EntitiesOf<TDbMText>().back(); }
};

TEST_F(MultiLineTexts, StandAlongTheCoordinateSystem) {
  Run(L"run UCS Z 90\nrun TMText\ndlg 1010 type 1023 \"一\\n二\" choose 1050 \"右对齐\" type 1025 \"50\" "
      L"type 1053 \"30\" "
      L"choose 1052 \"5.0\" click 1\nexpect 左上角\npt 1000,0");
  EXPECT_EQ(Last().GetText(), L"一\r\n二");
  EXPECT_LT(Last().GetLocation().Distance({0, 1000, 0}), 1e-6);
  EXPECT_NEAR(Last().GetRotation(), 120 / 57.29578, 1e-6);
  EXPECT_EQ(Last().GetAlignment(), ZYGiExplodeDrawBase::kRight);
  EXPECT_EQ(Last().GetPageWidth(kPaper), 50);
  EXPECT_EQ(Last().GetLineSpace(kPaper), 2);
  // Its edit shows the angle in that system, too, and leaves it for the next one.
  Run(L"edit L\ndlg 1010 expect 1053 \"30\" type 1053 \"15\" click 1");
  EXPECT_NEAR(Last().GetRotation(), 105 / 57.29578, 1e-6);
  // The next one begins like the last.
  Run(L"run TMText\ndlg 1010 expect 1023 \"一\\n二\" expect 1052 \"5.0\" expect 1050 \"右对齐\" expect 1025 "
      L"\"50\" click 2");
}

TEST_F(MultiLineTexts, ACancelledCornerKeepsWhatWasWritten) {
  Run(L"run TMText\ndlg 1010 click 1\nrun TMText\ndlg 1010 type 1023 \"说明\" click 1\nesc\n"
      L"run TMText\ndlg 1010 expect 1023 \"说明\" click 1\npt 0,0");
  EXPECT_EQ(EntitiesOf<TDbMText>().size(), 1u);
}

TEST_F(MultiLineTexts, LengthsArePicked) {
  Run(L"run TMText\ndlg 1010 type 1023 \"a\" click 1026\nexpect 行宽<20000.0000>:\nesc\nexpect 行宽\ntext "
      L"3000\n"
      L"dlg 1010 expect 1025 \"30.0\" click 1027\nexpect 字高<350.0000>:\nenter\ndlg 1010 expect 1052 "
      L"\"3.5\" click 1\npt 0,0");
  EXPECT_EQ(Last().GetPageWidth(kPaper), 30);
}

TEST_F(MultiLineTexts, KeepWhatAnEditDoesNotTouch) {
  Run(L"run SYMBOL VEK_MTEXT location=0,0 text=旧 height=2.25 rotation=22.5 lineSpace=1 pageWidth=33.33 .");
  const double rotation = Last().GetRotation();
  Run(L"edit L\ndlg 1010 expect 1023 \"旧\" expect 1024 \"0.44\" type 1023 \"新\" click 1");
  EXPECT_EQ(Last().GetText(), L"新");
  EXPECT_EQ(Last().GetHeight(kPaper), 2.25);
  EXPECT_EQ(Last().GetRotation(), rotation);
  EXPECT_NEAR(Last().GetLineSpace(kPaper), 1, 1e-9);
  EXPECT_EQ(Last().GetPageWidth(kPaper), 33.33);
  Run(L"edit L\ndlg 1010 type 1052 \"\" click 1");
  EXPECT_EQ(Last().GetHeight(kPaper), 2.25);
  Run(L"edit L\ndlg 1010 type 1023 \"x\" click 2");
  EXPECT_EQ(Last().GetText(), L"新");
  EXPECT_EQ(EditText(Last().objectId()), RTERROR);
}

TEST_F(MultiLineTexts, TheDialogOpensWhereItWasLeft) {
  struct Dialog : CMutiRowTextDlg {
    Dialog() : CMutiRowTextDlg(kWriting, MainFrame()) {
      const ModuleResources resources;
      Create(1010, MainFrame());
      ShowWindow(SW_SHOW);
    }
    CRect Place(int id = 0) {
      CRect place;
      (id ? GetDlgItem(id) : this)->GetWindowRect(place);
      return place;
    }
  };
  CRect large, button;
  {
    Dialog dialog;
    const CRect text = dialog.Place(1023), place = dialog.Place();
    dialog.MoveWindow(CRect(100, 50, 100 + place.Width() + 40, 50 + place.Height() + 30));
    EXPECT_EQ(dialog.Place(1023).Size(), CSize(text.Width() + 40, text.Height() + 30));
    large = dialog.Place();
    button = dialog.Place(1);
    dialog.DestroyWindow();
  }
  Dialog dialog;
  EXPECT_EQ(dialog.Place(), large);
  EXPECT_EQ(dialog.Place(1), button);
  dialog.DestroyWindow();
  // From a larger screen, or damaged.
  TRegProperty(CString(GetRegLocation()) + L"\\DialogPosition", L"CMutiRowTextDlg")
      .SetValue(L"nHeight", 1000000);
  Dialog huge;
  EXPECT_LE(huge.Place().bottom, GetSystemMetrics(SM_CYSCREEN));
  EXPECT_GE(huge.Place().top, 0);
  huge.DestroyWindow();
}

TEST_F(MultiLineTexts, AreWrittenBesideToolbarsAndTheWordLibrary) {
  std::ofstream(DataFolder() + "/SYS/dict.xml")
      << R"(<岱衡词库><目录 name="墙体"><词条 name="砌体">砌块</词条></目录></岱衡词库>)";
  Run(L"run TEXT 0,0 100 0 内\nrun BLOCK INNER 0,0 L .\nrun INSERT INNER 0,300 . .\n"
      L"run TEXT 0,0 100 0 外\nrun BLOCK OUTER 0,0 L 0,300 .\nrun INSERT OUTER 3000,3000 . .\n"
      L"run TEXT 1000,1000 100 0 墙");
  Run(L"run UCS Z 90\nrun TMTextNew\ndlg 1258 expect 1101 hidden type 1023 \"abcd\" key home key right key "
      L"right shift key right shift click 32878 click 32886\npick 1050,-1020\n"
      L"dlg 1258 click 32886\ntext Q\npick 3050,-3020\nenter\npick 3350,-3020\n"
      L"dlg 1258 click 32888 choose 1101 \"墙体\" double 1090 5,5 keys \"墙\" click 1444 expect 1101 hidden "
      L"choose 1050 \"中心对齐\" type 1053 \"30\" click 1\nexpect 左上角\npt 1000,0");
  EXPECT_EQ(Last().GetText(), L"a^Sbc^S墙内d砌块墙");
  EXPECT_EQ(Last().GetAlignment(), ZYGiExplodeDrawBase::kCentre);
  EXPECT_NEAR(Last().GetRotation(), 120 / 57.29578, 1e-6);
  // Each family begins with its own last choices.
  Run(L"run TMText\ndlg 1010 expect 1023 \"\" expect 1053 \"0\" click 2\n"
      L"run TMTextNew\ndlg 1258 expect 1050 \"中心对齐\" expect 1053 \"30\" click 2");
}

TEST_F(MultiLineTexts, BadNumbersAndCancelledChoicesAreForgotten) {
  Run(L"run TMTextNew\ndlg 1258 type 1025 \"05\" click 1023\nbox 1\ndlg 1258 expect 1025 \"200\" "
      L"type 1053 \"3-5\" click 1023\nbox 1\ndlg 1258 type 1025 \"50\" click 32882 click 1434 click 2\n"
      L"run TMTextNew\ndlg 1258 expect 1025 \"200\" expect 1023 \"\" expect 1441 visible click 1441 expect "
      L"1441 hidden click 2");
  ASSERT_EQ(ShownBoxes().size(), 2u);
  EXPECT_EQ(ShownBoxes()[0].text, L"请输入一个正数！");
  EXPECT_EQ(ShownBoxes()[1].text, L"请输入一个数值！");
}

TEST_F(MultiLineTexts, TheTextTakesTheHeightOfTheWindow) {
  struct Dialog : CMutiRowTextNewDlg {
    Dialog() : CMutiRowTextNewDlg(kWriting, MainFrame()) {
      const ModuleResources resources;
      Create(1258, MainFrame());
      ShowWindow(SW_SHOW);
    }
    ~Dialog() override { DestroyWindow(); }
    CRect Place(int id = 0) {
      CRect place;
      (id ? GetDlgItem(id) : this)->GetWindowRect(place);
      return place;
    }
  };
  CRect text;
  g_multiLineNew.panels = {{false, true}, {{}, true}};
  {
    Dialog dialog;
    const CRect before = dialog.Place(1023);
    CRect window = dialog.Place();
    window.bottom += 40;
    dialog.MoveWindow(window);
    text = dialog.Place(1023);
    EXPECT_EQ(text.Height(), before.Height() + 40);
  }
  {
    Dialog dialog;
    EXPECT_EQ(dialog.Place(1023), text);
  }
  // The next session begins without the word library.
  g_multiLineNew = {};
  Dialog dialog;
  EXPECT_EQ(dialog.Place(1023).Height(), text.Height());
  EXPECT_LT(dialog.Place().bottom - dialog.Place(1023).bottom, 30);
}
