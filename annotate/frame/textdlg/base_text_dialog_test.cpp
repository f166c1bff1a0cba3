// The base of the symbol dialogs, beside a waiting command and by itself.
#include "annotate/frame/textdlg/base_text_dialog.h"

#include "annotate/frame/textdlg/note_dialog.h"
#include "platform/kernel/services/options.h"

using Dialog = NoteDialog<CBaseTextDlg, 1022>;

class BaseTextDialog : public NoteTest<Dialog> {
 protected:
  void TearDown() override {
    g_dBaseTextHeight = 3.5;
    g_strBaseTextStyle = L"_VEK_SYMB";
    NoteTest::TearDown();
  }
};

TEST_F(BaseTextDialog, WhatWasTypedIsPlacedByTheNextClick) {
  Run(L"run NOTE\ndlg 1022 type 1032 \"上\"\nclick 100,100\ndlg 1022 type 1032 \"下\"\nclick 300,100\nenter");
  const auto notes = EntitiesOf<TDbSymbMultiLeader>();
  ASSERT_EQ(notes.size(), 2u);
  EXPECT_EQ(notes[0]->GetText1(), L"上");
  EXPECT_EQ(notes[1]->GetText1(), L"下");
  EXPECT_EQ(notes[1]->GetLeaderPoint().x, 300);
}

TEST_F(BaseTextDialog, ButtonsInsertIntoTheFieldWithTheFocus) {
  const CString selectTwo =
      L"dlg 1022 type 1032 \"abcdef\"\ndlg 1022 key home\ndlg 1022 key right\ndlg 1022 key right\n"
      L"dlg 1022 key right shift\ndlg 1022 key right shift\n";
  EXPECT_EQ(Text(selectTwo + L"dlg 1022 click 32772\ndlg 1022 keys \"+\""), L"ab^Lcd^L+ef");
  EXPECT_EQ(Text(selectTwo + L"dlg 1022 click 32781\ndlg 1022 keys \"+\""), L"ab^1+ef");
  EXPECT_EQ(Text(selectTwo + L"dlg 1022 click 32771\ndlg 201 double 203 5,5\ndlg 1022 keys \"+\""),
            L"abΑ+ef");
  // Nothing to wrap; a picker left by Escape; a library that is not there.
  EXPECT_EQ(Text(L"dlg 1022 type 1032 \"ab\"\ndlg 1022 click 32773\nbox 1\n"
                 L"dlg 1022 click 32771\ndlg 201 key esc\ndlg 1022 click 32782\nbox 1"),
            L"ab");
  EXPECT_EQ(ShownBoxes().at(0).text, L"请先在文字框中选择字符!");
  EXPECT_EQ(ShownBoxes().at(1).text, L"文件不存在");
  // With the focus elsewhere the main field gets it.
  EXPECT_EQ(
      Text(L"dlg 1022 type 1035 \"x\"\ndlg 1022 type 1032 \"ab\"\ndlg 1022 click 1052\ndlg 1022 click 32780\n"
           L"dlg 1022 expect 1035 \"x\""),
      L"ab%%c");
}
