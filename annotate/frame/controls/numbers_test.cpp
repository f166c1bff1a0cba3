// Numbers that are stepped by arrows and checked when they are typed.
#include <gtest/gtest.h>

#include <set>

#include "annotate/frame/controls/number_edit.h"
#include "annotate/frame/controls/number_spin.h"
#include "annotate/frame/controls/typed_number.h"
#include "platform/windows/dialogs/dialog.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "testing/dialog_script.h"

namespace {

class Numbers : public testing::Test {
 protected:
  Numbers() {
    dialog.Create(100);
    dialog.ShowWindow(SW_SHOW);
    ForgetShownBoxes();
  }
  CString Text() const { return dialog.GetDlgItem(10)->GetWindowTextW(); }
  static CString LastBox() { return ShownBoxes().empty() ? CString() : ShownBoxes().back().text; }

  TestResources resources{R"(
100 DIALOGEX 0, 0, 120, 40
STYLE WS_POPUP | WS_CAPTION
CAPTION "数"
FONT 9, "宋体", 0, 0, 134
BEGIN
  EDITTEXT 10, 10, 10, 40, 14, ES_AUTOHSCROLL
  CONTROL "", 11, "msctls_updown32", UDS_AUTOBUDDY | UDS_ALIGNRIGHT, 0, 0, 10, 14
  PUSHBUTTON "别的", 1, 60, 10, 40, 14
END
)"};
  TestEditor editor;
  CDialog dialog;
};

TEST_F(Numbers, ArrowsStepWithinTheRange) {
  CNumSpinCtrl spin;
  ASSERT_TRUE(spin.SubclassDlgItem(11, &dialog));
  const struct {
    double minimum, maximum, step;
    int minimumReachable, maximumReachable;
    const wchar_t *from, *up, *down;
  } cases[] = {
      {0, 10, 1, 1, 1, L"3", L"4", L"2"},         {0, 10, 1, 1, 1, L"9.5", L"10", L"8.5"},
      {0, 10, 1, 1, 0, L"9", L"9", L"8"},         {0, 10, 1, 1, 1, L"0.5", L"1.5", L"0"},
      {0, 10, 1, 0, 0, L"1", L"2", L"1"},         {-1, 1, 0.1, 1, 1, L"0.9", L"1", L"0.8"},
      {0, 1, 0.0001, 1, 1, L"", L"0.0001", L"0"},
  };
  for (const auto& test : cases) {
    spin.SetRangeAndDelta(test.minimum, test.maximum, test.step, test.minimumReachable,
                          test.maximumReachable);
    for (const bool up : {true, false}) {
      dialog.SetDlgItemText(10, test.from);
      WORK(L"100", up ? L"click 11 5,3" : L"click 11 5,17");
      EXPECT_EQ(Text(), CString(up ? test.up : test.down)) << test.step << (up ? " up" : " down");
    }
  }
  int low = 0, high = 0;
  spin.GetRange32(low, high);
  EXPECT_EQ(high, 10000);
  spin.SetRangeAndDelta(0, 1, 1e-6, 0);
  spin.GetRange32(low, high);
  EXPECT_EQ(high, 32767);
}

TEST_F(Numbers, AreShownWithoutSuperfluousZeros) {
  CNumSpinCtrl spin;
  ASSERT_TRUE(spin.SubclassDlgItem(11, &dialog));
  const struct {
    int decimals;
    const wchar_t* format;
    double value;
    const wchar_t* shown;
  } cases[] = {{-1, L"", 0.125, L"0.125"}, {2, L"", 2.5, L"2.5"},        {2, L"", 3, L"3"},
               {0, L"", 10, L"10"},        {2, L"", 1.5e-7, L"1.5e-07"}, {2, L"%.3f mm", 2, L"2.000 mm"}};
  for (const auto& test : cases) {
    spin.SetDecimals(test.decimals);
    spin.SetFormat(test.format);
    spin.SetValue(test.value);
    EXPECT_EQ(Text(), CString(test.shown));
  }
}

TEST_F(Numbers, OnlyNumbersCanBeTyped) {
  CValidateEdit edit;
  ASSERT_TRUE(edit.SubclassDlgItem(10, &dialog));
  const CString invalid = L"请输入合法数值！";
  const struct {
    int type;
    const wchar_t *typed, *text;
    CString message;
  } cases[] = {
      {CValidateEdit::Real, L"12.5", L"12.5", L""},
      {CValidateEdit::Real, L".5", L"5", L"第一位不可以是小数点"},
      {CValidateEdit::Real, L"1.2.3", L"1.23", L"小数点只能输入一次!"},
      {CValidateEdit::Real, L"-1", L"1", invalid},
      {CValidateEdit::Integer, L"10", L"10", L""},
      {CValidateEdit::Integer, L"1.5", L"15", invalid},
      {CValidateEdit::Integer, L"0", L"0", L""},
      {2, L"15", L"", L""},
  };
  for (const auto& test : cases) {
    edit.SetValueType(test.type);
    edit.SetFocus();
    edit.SetWindowText(L"");
    ForgetShownBoxes();
    WORK(L"100", L"keys \"" + CString(test.typed) + L"\"");
    EXPECT_EQ(Text(), CString(test.text));
    EXPECT_EQ(LastBox(), test.message);
  }
  edit.SetValueType(CValidateEdit::Integer);
  edit.SetWindowText(L"5");
  edit.SetSel(0, 0);
  WORK(L"100", L"keys \"0\"");
  EXPECT_EQ(LastBox(), L"第一位不可以是0！");
}

TEST_F(Numbers, OnlyNumbersCanBePasted) {
  CValidateEdit edit;
  ASSERT_TRUE(edit.SubclassDlgItem(10, &dialog));
  const auto press = [&](char letter) { edit.SendMessage(WM_CHAR, letter - 'A' + 1, 1); };
  const struct {
    const wchar_t *copied, *text;
  } cases[] = {{L"12.5", L"12.5"}, {L"-3", L"7"}, {L"1.2.3", L"7"}, {L"八", L"7"}, {L"08", L"08"}};
  for (const auto& [copied, text] : cases) {
    ForgetShownBoxes();
    edit.SetWindowText(copied);
    press('A'), press('C');
    edit.SetWindowText(L"7");
    press('A'), press('V');
    EXPECT_EQ(Text(), CString(text)) << ToUtf8(copied);
    EXPECT_EQ(LastBox(), CString(Text() == copied ? L"" : L"请输入合法数值！"));
  }
}

TEST_F(Numbers, AValueOutOfRangeHoldsTheUser) {
  CValidateEdit edit;
  ASSERT_TRUE(edit.SubclassDlgItem(10, &dialog));
  edit.SetMessages(L"低", L"高", L"错", L"空");
  const struct {
    int minimumAllowed, maximumAllowed;
    const wchar_t *typed, *message;
  } cases[] = {{0, 0, L"0", L"低"}, {0, 0, L"1000", L"高"}, {0, 0, L"0.5", L""},    {0, 0, L"999", L""},
               {1, 1, L"0", L""},   {1, 1, L"1000", L""},   {1, 1, L"1001", L"高"}, {1, 1, L"", L"空"}};
  for (const auto& test : cases) {
    edit.SetRange(1000, 0, test.minimumAllowed, test.maximumAllowed);
    dialog.GetDlgItem(1)->SetFocus();
    edit.SetWindowText(L"7");
    edit.SetFocus();
    ForgetShownBoxes();
    edit.SetWindowText(test.typed);
    dialog.GetDlgItem(1)->SetFocus();
    PumpWindows(false);
    EXPECT_EQ(LastBox(), CString(test.message)) << test.typed;
    const bool held = *test.message;
    EXPECT_EQ(CWnd::GetFocus() == &edit, held);
    EXPECT_EQ(Text(), held ? CString(L"7") : CString(test.typed));
    EXPECT_EQ(edit.GetSel() == 0x10000u, held);
    edit.SetWindowText(L"7");
  }
  // Enter presses OK without leaving the field; it asks by itself.
  edit.SetFocus();
  edit.SetWindowText(L"1001");
  EXPECT_FALSE(edit.Accepts());
  EXPECT_EQ(LastBox(), L"高");
  EXPECT_EQ(Text(), L"7");
  EXPECT_TRUE(edit.Accepts());

  edit.SetWindowText(L"");
  ForgetShownBoxes();
  dialog.EndDialog(IDCANCEL);  // a dialog that goes asks nothing
  EXPECT_TRUE(ShownBoxes().empty());
}

TEST(TypedNumbers, AreReadByTheirKind) {
  using enum NumberKind;
  const struct {
    const wchar_t* text;
    std::set<NumberKind> kinds;  // that take it
  } cases[] = {
      {L"12", {kWhole, kCount, kUnsigned, kPositive, kSigned, kPlainUnsigned, kPlainPositive, kPlainSigned}},
      {L"0", {kWhole, kUnsigned, kSigned, kPlainUnsigned, kPlainSigned}},
      {L"0.5", {kUnsigned, kPositive, kSigned, kPlainUnsigned, kPlainPositive, kPlainSigned}},
      {L".5", {kUnsigned, kPositive, kSigned}},
      {L"05", {kWhole, kCount, kUnsigned, kPositive, kSigned, kPlainUnsigned, kPlainSigned}},
      {L"-3", {kSigned, kPlainSigned}},
      {L"+3", {kSigned}},
      {L"600.5.5", {}},
      {L"12a", {}},
      {L"1e3", {}},
      {L"-", {}},
      {L"", {}}};
  for (const auto& [text, kinds] : cases)
    for (const auto kind :
         {kWhole, kCount, kUnsigned, kPositive, kSigned, kPlainUnsigned, kPlainPositive, kPlainSigned})
      EXPECT_EQ(ReadNumber(text, kind).has_value(), kinds.contains(kind))
          << ToUtf8(text) << " " << static_cast<int>(kind);
}

TEST_F(Numbers, AFieldGoesBackToTheLastGoodOne) {
  CString number = L"1000";
  TypedNumber field(dialog, 10, number, NumberKind::kPositive, L"错");
  const struct {
    const wchar_t* typed;  // null: the user leaves
    const wchar_t *number, *text, *message;
  } steps[] = {
      {L"10", L"10", L"10", L""},     {L"", L"1000", L"", L""},      {nullptr, L"1000", L"1000", L""},
      {L"0.", L"1000", L"0.", L""},   {L"0.5", L"0.5", L"0.5", L""}, {L"0.5.", L"0.5", L"0.5", L"错"},
      {nullptr, L"0.5", L"0.5", L""}, {L"0", L"0.5", L"0", L""},     {nullptr, L"0.5", L"0.5", L"错"}};
  for (const auto& [typed, taken, text, message] : steps) {
    ForgetShownBoxes();
    if (typed) dialog.SetDlgItemText(10, typed);
    EXPECT_EQ(typed ? field.Typed() : field.Left(), !*message);
    EXPECT_EQ(number, taken);
    EXPECT_EQ(Text(), text);
    EXPECT_EQ(LastBox(), message);
  }
  dialog.SetDlgItemText(10, L"2.5");
  EXPECT_TRUE(field.Left(2));
  EXPECT_EQ(number, L"2.50");
  dialog.SetDlgItemText(10, L"0.004");
  EXPECT_FALSE(field.Left(2));
}

}  // namespace
