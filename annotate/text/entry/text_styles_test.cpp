// TStyleEx: text styles made, changed, renamed and deleted.
#include <gtest/gtest.h>

#include <set>

#include "annotate/frame/system_variables.h"
#include "platform/host/drawing/tables.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/table/sheet.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "testing/module_test.h"

// Tests that drive the style manager by scripts and then read the style records, or the entities
// that use them. Dialog 1006 is the manager and 1004 its question for a name; "box" answers a
// message, with 1 for OK and 2 for Cancel. Boxes shown earlier are forgotten before each test, so
// ShownBoxes holds those of the test itself.
class TextStyles : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    ForgetShownBoxes();
  }
  static const AcDbTextStyleTableRecord* Style(const wchar_t* name) {
    // Null when the drawing has no such style, which the tests of renaming and deleting rely on.
    return AcDbTextStyleTableRecord::cast(LiveObject(VekExport::GetTextStyleId(name)));
  }
  static CString Current() {
    wchar_t name[256] = L"";
    GetSysVarString(L"TEXTSTYLE", name);
    return name;
  }
};

TEST_F(TextStyles, OkAloneChangesNothing) {
  {
    const ObjectGuard<AcDbTextStyleTableRecord> style(InitTextStyle(L"A"), AcDb::kForWrite);
    style->setFont(L"宋体", true, true, 134, 2);
    style->setTextSize(2.25);
    style->setXScale(2.0 / 3);
  }
  SetSysVarCString(L"TEXTSTYLE", L"A");
  // Passing through STANDARD and back would raise the question about saving if the shortened
  // numbers counted as changes.
  Run(L"run TStyleEx\ndlg 1006 expect 1019 \"2.3\" expect 1017 \"0.667\" choose 1039 \"STANDARD\" "
      L"choose 1039 \"A\" click 1");
  EXPECT_TRUE(ShownBoxes().empty());
  // One change leaves the rest as it was.
  Run(L"run TStyleEx\ndlg 1006 type 1019 \"5\" click 1");
  EXPECT_EQ(Style(L"A")->textSize(), 5);
  // The exact 2/3 must survive, not the 0.667 that the field shows.
  EXPECT_EQ(Style(L"A")->xScale(), 2.0 / 3);
  EXPECT_TRUE(Style(L"A")->IsBold());
}

TEST_F(TextStyles, ANewStyleShowsAtOnce) {
  Run(L"run SYMBOL VEK_TEXT location=0,0 text=ABC .");
  const double width = EntitiesOf<TDbText>().at(0)->GetExtents(kPaper).x;
  // A new style starts as a copy of the one on show; only font, western width and colour are then
  // chosen.
  Run(L"run TStyleEx\ndlg 1006 click 1040\ndlg 1004 type 1043 \"我的\" click 1\n"
      L"dlg 1006 choose 1025 \"VEK\" type 1022 \"2\" choose 1018 \"红\" click 1");
  EXPECT_EQ(Current(), L"我的");
  EXPECT_EQ(GetTextStyleColor(VekExport::GetTextStyleId(L"我的")), 1);
  Run(L"run SYMBOL VEK_TEXT location=0,0 text=ABC .");
  // The western width went from 1 to 2, so the same letters run twice as wide.
  EXPECT_NEAR(EntitiesOf<TDbText>().at(1)->GetExtents(kPaper).x, 2 * width, 1e-6);
  // It is used now: it gets another name, but cannot be deleted.
  Run(L"run TStyleEx\ndlg 1006 expect 1042 disabled click 1041\ndlg 1004 type 1043 \"a|b\" click 1\nbox 1\n"
      L"dlg 1006 click 1041\ndlg 1004 type 1043 \"B\" click 1\ndlg 1006 expect 1039 \"B\" expect 1042 "
      L"disabled "
      L"click 1");
  // "a|b" is no valid name, so the first renaming fails with this box and the style keeps its name
  // for the second try.
  EXPECT_EQ(ShownBoxes().at(0).text, L"文字样式名称不合法！请重新输入。");
  EXPECT_FALSE(Style(L"我的"));
  EXPECT_EQ(Current(), L"B");
}

TEST_F(TextStyles, WhatStandsInAStyleMakesRoom) {
  // Changing style with "box 1" saves the wider table signs without leaving the manager; the
  // dimension style follows in the same session.
  Run(L"run TNewSheet\ndlg 1007 type 1029 1 type 1030 1 click 1\npt 0,0\nrun SETFIELD L "
      L"\"cell[0]=内墙200厚加气混凝土砌块\" rowHeightStyle=3 .\n"
      L"run TDimMP 0,9000 600,9000 400,9800 1200,9000 1800,9000 2400,9000 3000,9000 .\n"
      L"run TStyleEx\ndlg 1006 choose 1039 \"_VEK_TAB\" type 1017 \"1.2\" choose 1039 \"_VEK_DIM\"\nbox 1\n"
      L"dlg 1006 type 1017 \"1.2\" click 1");
  EXPECT_GT(EntitiesOf<TDbSheet>().at(0)->GetRowHeight(0, kPaper), 7);
  const auto& dimension = *EntitiesOf<TDbDimension2>().at(0);
  std::set<long> rows;
  for (int i = 0; i < dimension.GetSegmentNum(); i++) rows.insert(std::lround(dimension.GetTextPos(i).y));
  // More than one height among the numbers means that at least one has stepped aside.
  EXPECT_GT(rows.size(), 1u);
  // The table now lies inside a block. Exploding the insert brings it out, so its rows can be
  // measured.
  Run(L"run BLOCK T 0,0 ALL .\nrun INSERT T 0,0 1 0\nrun TStyleEx\n"
      L"dlg 1006 choose 1039 \"_VEK_TAB\" type 1017 \"2\" click 1\nrun EXPLODE L .");
  EXPECT_GT(EntitiesOf<TDbSheet>().at(0)->GetRowHeight(0, kPaper), 14);
}

TEST_F(TextStyles, ChangesAreAskedForAndFontsChecked) {
  InitTextStyle(L"A");
  SetSysVarCString(L"TEXTSTYLE", L"A");
  // The first answer drops 0.5, and A comes back with 0.8. The second saves 0.9, which the Cancel
  // at the end does not undo.
  Run(L"run TStyleEx\ndlg 1006 type 1017 \"0.5\" choose 1039 \"STANDARD\"\nbox 2\n"
      L"dlg 1006 choose 1039 \"A\" expect 1017 \"0.8\" type 1017 \"0.9\" choose 1039 \"STANDARD\"\nbox 1\n"
      L"dlg 1006 click 2");
  EXPECT_EQ(Style(L"A")->xScale(), 0.9);
  // The other kind of font starts with a usual typeface, so OK works without a choice.
  Run(L"run TStyleEx\ndlg 1006 click 1021 click 1");
  EXPECT_EQ(Style(L"A")->Typeface(), L"宋体");
  // Without a font the dialog stays, and the style too.
  Run(L"run TStyleEx\ndlg 1006 click 1014 click 1\nbox 1\ndlg 1006 click 2");
  EXPECT_EQ(ShownBoxes().back().text, L"必须选一种字体！请重新输入。");
  EXPECT_EQ(Style(L"A")->Typeface(), L"宋体");
  // The current style cannot be deleted, others can.
  SetSysVarCString(L"TEXTSTYLE", L"STANDARD");
  // After the deletion the manager shows STANDARD, and the style is gone although the dialog is
  // left by Cancel.
  Run(L"run TStyleEx\ndlg 1006 choose 1039 \"A\" click 1042\nbox 1\ndlg 1006 expect 1039 \"STANDARD\" click "
      L"2");
  EXPECT_FALSE(Style(L"A"));
}
