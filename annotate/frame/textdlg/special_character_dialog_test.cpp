// Choosing a special character.
#include "annotate/frame/textdlg/special_character_dialog.h"

#include "testing/module_test.h"

class SpecialCharacter : public ModuleTest {
 protected:
  // What the user gets by these steps; "-" when nothing was chosen.
  static CString Choose(const CString& steps) {
    Feed(steps);
    CString chosen = L"-";
    const bool told = GetSpecialChar(MainFrame(), chosen);
    EXPECT_EQ(told, chosen != L"-");
    return chosen;
  }
};

TEST_F(SpecialCharacter, TheClickedCellIsChosen) {
  EXPECT_EQ(Choose(L"dlg 201 expect 200 \"希腊字母\"\ndlg 201 click 203 45,45\ndlg 201 click 1"), L"Μ");
  EXPECT_EQ(Choose(L"dlg 201 double 203 299,0"), L"Κ");
  EXPECT_EQ(Choose(L"dlg 201 click 203 45,45\ndlg 201 click 2"), L"-");
  EXPECT_EQ(Choose(L"dlg 201 click 1"), L"-");
  // A click outside the grid changes nothing; cells without a character give none.
  EXPECT_EQ(Choose(L"dlg 201 choose 200 \"罗马数字\"\ndlg 201 click 203 45,75\n"
                   L"dlg 201 click 200\ndlg 201 key esc\ndlg 201 click 1"),
            L"ⅹ");
  // Opens with the category used last.
  EXPECT_EQ(Choose(L"dlg 201 expect 200 \"罗马数字\"\ndlg 201 click 203 45,45\ndlg 201 click 203 75,75\ndlg "
                   L"201 click 1"),
            L"-");
  EXPECT_EQ(Choose(L"dlg 201 choose 200 \"数学符号\"\ndlg 201 click 203 225,105\ndlg 201 click 1"), L"-");
}

TEST_F(SpecialCharacter, TheNewerPickerHasItsOwnOrderAndCategory) {
  const auto choose = [](const wchar_t* steps) {
    Feed(steps);
    CDialog parent;
    return ChooseCharacter<CCharDlgNew>(&parent);
  };
  EXPECT_EQ(choose(L"dlg 1246 expect 200 \"数学符号\"\ndlg 1246 double 203 1,1"), L"≈");
  EXPECT_EQ(choose(L"dlg 1246 choose 200 \"特殊字符\"\ndlg 1246 double 203 1,1"), L"°");
  EXPECT_EQ(choose(L"dlg 1246 expect 200 \"特殊字符\"\ndlg 1246 key esc"), L"");
}
