// The base of the symbol dialogs, beside a waiting command and by itself.
#include "annotate/frame/textdlg/base_text_dialog.h"

#include "annotate/frame/system_variables.h"
#include "annotate/frame/textdlg/test_notes.h"
#include "platform/host/drawing/tables.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/registration.h"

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
  Run(L"run NOTE\ndlg 1022 type 1032 \"上\"\nclick 100,100\n"
      L"dlg 1022 type 1032 \"下\" key enter\nclick 300,100\nenter");
  const auto notes = EntitiesOf<TDbSymbMultiLeader>();
  ASSERT_EQ(notes.size(), 2u);
  EXPECT_EQ(notes[0]->GetText1(), L"上");
  EXPECT_EQ(notes[1]->GetText1(), L"下");
  EXPECT_EQ(notes[1]->GetLeaderPoint().x, 300);
}

TEST_F(BaseTextDialog, ButtonsInsertIntoTheFieldWithTheFocus) {
  const CString selectTwo =
      L"dlg 1022 type 1032 \"abcdef\" key home key right key right key right shift key right shift\n"
      L"dlg 1022 ";
  EXPECT_EQ(Text(selectTwo + L"click 32772 keys \"+\""), L"ab^Lcd^L+ef");
  EXPECT_EQ(Text(selectTwo + L"click 32781 keys \"+\""), L"ab^1+ef");
  EXPECT_EQ(Text(selectTwo + L"click 32771\ndlg 201 double 203 5,5\ndlg 1022 keys \"+\""), L"abΑ+ef");
  // Nothing to wrap; pickers left by Escape, or with nothing chosen.
  EXPECT_EQ(
      Text(L"dlg 1022 type 1032 \"ab\" click 32773\nbox 1\n"
           L"dlg 1022 click 32771\ndlg 201 key esc\ndlg 1022 click 32782\ndlg 6097 key esc\ndlg 1022 click "
           L"32782\ndlg 6097 click 1"),
      L"ab");
  EXPECT_EQ(ShownBoxes().at(0).text, L"请先在文字框中选择字符!");
  // With the focus elsewhere the main field gets it.
  EXPECT_EQ(Text(L"dlg 1022 type 1035 \"x\" type 1032 \"ab\" click 1052 click 32780 expect 1035 \"x\""),
            L"ab%%c");
}

TEST_F(BaseTextDialog, TextAndHeightArePickedByTheCommand) {
  Run(L"run TEXT 1000,1000 100 0 墙体\nrun TEXT 1000,2000 100 0 柱");
  EXPECT_EQ(Text(L"dlg 1022 type 1032 \"ab\" key home click 32802\nexpect 屏幕拾取文字内容\npick 1020,1050\n"
                 L"expect 标注点\ndlg 1022 type 1035 \"-\" click 32802\npick 1020,2050\n"
                 L"dlg 1022 expect 1035 \"-柱\""),
            L"墙体ab");
  EXPECT_EQ(Text(L"dlg 1022 type 1032 \"ab\" click 32802\nesc\nexpect 标注点"), L"ab");
  Text(L"dlg 1022 click 1027\nexpect 字高<350.0000>:\ntext 700\nexpect 标注点\ndlg 1022 expect 1052 \"7.0\"");
  EXPECT_EQ(EntitiesOf<TDbSymbMultiLeader>().back()->GetTextHeight(), 7.0);
}

TEST_F(BaseTextDialog, OnlyARealHeightIsTaken) {
  Text(
      L"dlg 1022 type 1052 \"abc\" click 1032 type 1052 \"0\"\nmove 1,1\n"
      L"dlg 1022 expect 1052 \"3.5\" type 1052 \"4.2\"");
  EXPECT_EQ(EntitiesOf<TDbSymbMultiLeader>().back()->GetTextHeight(), 4.2);
  EXPECT_EQ(g_dBaseTextHeight, 4.2);
  EXPECT_TRUE(ShownBoxes().empty());
  // The next note is as high, however the field rounds it.
  Text(L"dlg 1022 type 1052 \"2.25\"");
  Text(L"dlg 1022 expect 1052 \"2.3\"");
  EXPECT_EQ(EntitiesOf<TDbSymbMultiLeader>().back()->GetTextHeight(), 2.25);
  // A style with a height of its own brings it along.
  {
    const ObjectGuard<AcDbTextStyleTableRecord> style(InitTextStyle(kTextAxis), AcDb::kForWrite);
    style->setTextSize(7);
  }
  Text(L"dlg 1022 choose 1051 \"_VEK_AXIS\" expect 1052 \"7.0\"");
  EXPECT_EQ(EntitiesOf<TDbSymbMultiLeader>().back()->GetTextStyleId(), InitTextStyle(kTextAxis));
}

TEST_F(BaseTextDialog, ClosingItEndsTheCommand) {
  Run(L"run NOTE\ndlg 1022 close");
  EXPECT_EQ(GetCurCommand(), L"");
}

TEST_F(BaseTextDialog, EditsANoteByItself) {
  TDbSymbMultiLeader note;
  note.SetText1(L"旧");
  note.SetTextHeight(5);
  note.SetTextStyleId(InitTextStyle(kTextAxis));
  const auto edit = [&](const wchar_t* steps) {
    const auto script = Feed(steps);
    Dialog dialog;
    dialog.LoadFromEntity(&note);
    const ModuleResources resources;
    if (dialog.DoModal() == IDOK) dialog.SaveToEntity(&note);
    EXPECT_EQ(script->Failure(), CString());
  };
  edit(L"dlg 1022 expect 1032 \"旧\" expect 1051 \"_VEK_AXIS\" expect 1052 \"5.0\" type 1032 \"新\" click 1");
  EXPECT_EQ(note.GetText1(), L"新");
  edit(L"dlg 1022 type 1032 \"x\" click 2");
  EXPECT_EQ(note.GetText1(), L"新");
  note.SetTextStyleId(AcDbObjectId());
  edit(L"box 1\ndlg 1022 expect 1051 \"_VEK_AXIS\" click 2");
  EXPECT_EQ(ShownBoxes().at(0).text, L"文字风格已删除！");
  // Picks are made at once.
  Run(L"run TEXT 1000,1000 100 0 墙体");
  edit(
      L"dlg 1022 key end click 32802\npick 1020,1050\n"
      L"dlg 1022 expect 1032 \"新墙体\" click 1027\ntext 1000\ndlg 1022 click 1");
  EXPECT_EQ(note.GetText1(), L"新墙体");
  EXPECT_EQ(note.GetTextHeight(), 10);
}

TEST_F(BaseTextDialog, Product2HasMoreSteelGrades) {
  const auto tipOf = [](int button) {
    const ModuleResources resources;
    Dialog dialog;
    dialog.Create(1022, MainFrame());
    return ReadControl(&dialog, button).tip;
  };
  EXPECT_EQ(tipOf(32781), L"一级钢  ^1");
  EXPECT_EQ(tipOf(33004), L"");
  const ScopedIntOverride product(g_nProductId, 2);
  EXPECT_EQ(Text(L"dlg 1022 type 1032 \"a\" click 32781 click 33008"), L"a%%130%%139");
  EXPECT_EQ(tipOf(32781), L"一级钢 %%130");
  EXPECT_EQ(tipOf(33004), L"二级沸腾钢 %%134");
}
