// The base of the newer symbol dialogs: floating toolbars, and texts inside references.
#include "annotate/frame/textdlg/base_text_dialog_new.h"

#include "annotate/frame/textdlg/test_notes.h"
#include "platform/host/entities/attributes.h"
#include "platform/kernel/services/adding.h"

static int barsHidden = 0;  // in the dialog opened last

class NewDialog : public NoteDialog<CBaseTextDlgNew, 1282, 0> {
 public:
  ~NewDialog() override { barsHidden = m_nFloatBarsHidden; }
};

class BaseTextDialogNew : public NoteTest<NewDialog> {
 protected:
  void TearDown() override {
    g_bFloatBar1Open = g_bFloatBar2Open = 1;
    NoteTest::TearDown();
  }
};

TEST_F(BaseTextDialogNew, FloatingButtonsInsertIntoTheFieldWithTheFocus) {
  const CString selectTwo =
      L"dlg 1282 type 1032 \"abcd\" key home key right key right shift key right shift\ndlg 1282 ";
  EXPECT_EQ(Text(selectTwo + L"click 32878 keys \"+\""), L"a^Sbc^S+d");
  EXPECT_EQ(Text(selectTwo + L"click 32881 keys \"+\""), L"a≠+d");
  EXPECT_EQ(Text(selectTwo + L"click 32898 keys \"+\""), L"a%%139+d");
  EXPECT_EQ(Text(selectTwo + L"click 32887\ndlg 1246 double 203 5,5\ndlg 1282 keys \"+\""), L"a≈+d");
}

TEST_F(BaseTextDialogNew, AClosedToolbarStaysClosed) {
  Run(L"run NOTE\ndlg 1282 click 1434 expect 32876 hidden expect 32893 visible\nenter");
  EXPECT_EQ(barsHidden, 0);
  Run(L"run NOTE\ndlg 1282 click 32893 expect 1032 \"%%134\"\nenter");
  EXPECT_EQ(barsHidden, 1);
  Run(L"run NOTE\ndlg 1282 click 1434 close\nrun NOTE\nenter");
  EXPECT_EQ(barsHidden, 2);
}

TEST_F(BaseTextDialogNew, TextsInsideReferencesArePicked) {
  Run(L"run TEXT 1000,1000 100 0 墙体\n"
      L"run TEXT 0,0 100 0 内\nrun BLOCK INNER 0,0 L .\nrun INSERT INNER 0,300 . .\n"
      L"run TEXT 0,0 100 0 外\nrun BLOCK OUTER 0,0 L 0,300 .\nrun INSERT OUTER 3000,3000 . .");
  const auto pick = [](const CString& steps) {
    return Text(L"dlg 1282 type 1032 \"a\" click 32886\nexpect 请拾取图中的文字\n" + steps);
  };
  EXPECT_EQ(pick(L"pick 1020,1050"), L"a墙体");
  EXPECT_EQ(pick(L"text Q\nexpect 请拾取块参照或外部参照内部文字\npick 3020,3050\n"
                 L"expect 是否为该对象\nenter\nexpect 请选择参照中的文字\npick 3020,3350"),
            L"a内");
  // Back to texts of the drawing by Q and by No; Escape ends the pick.
  EXPECT_EQ(pick(L"text Q\ntext Q\nexpect 请拾取图中的文字\npick 1020,1050"), L"a墙体");
  EXPECT_EQ(pick(L"text Q\npick 3020,3050\ntext N\nexpect 请拾取图中的文字\npick 1020,1050"), L"a墙体");
  EXPECT_EQ(pick(L"text Q\nesc\nexpect 标注点"), L"a");
  // A pick beside such texts asks again. In a turned system too the text under the pointer is meant.
  Run(L"run UCS Z 90");
  EXPECT_EQ(pick(L"text Q\npick 3050,-3020\nenter\npick 1050,-1020\n"
                 L"expect 请选择参照中的文字\npick 3050,-3020"),
            L"a外");
  EXPECT_TRUE(HasPrinted(L"选择无效，请重新选择！"));
}

// Slanted texts side by side, whose upright boxes overlap, and an attribute that shows a value of its own.
TEST_F(BaseTextDialogNew, TheTextThatIsSeenInsideAReferenceIsMeant) {
  Run(L"run TEXT 0,0 350 45 一层建筑平面图设计说明\nrun TEXT 495,-495 350 45 二层建筑平面图设计说明");
  auto* const definition = new AcDbAttributeDefinition({5000, 0, 0}, L"默认值", L"T", L"");
  definition->setHeight(350);
  VekExport::AddToCurrentSpace(definition);
  Run(L"run BLOCK B 0,0 ALL .\nrun INSERT B 0,0 . . 一层平面图");
  const auto pick = [](const CString& point) {
    return Text(L"dlg 1282 click 32886\ntext Q\npick " + point + L"\nenter\npick " + point);
  };
  EXPECT_EQ(pick(L"1600,850"), L"二层建筑平面图设计说明");
  EXPECT_EQ(pick(L"5200,100"), L"一层平面图");
}
