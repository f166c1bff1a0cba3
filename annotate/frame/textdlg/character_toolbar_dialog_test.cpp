// The base of the text-entry dialogs, here over a field of several lines.
#include "annotate/frame/textdlg/character_toolbar_dialog.h"

#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "testing/module_test.h"

class LinesDialog : public CCharToolbarDlg {
 public:
  LinesDialog() : CCharToolbarDlg(1010, MainFrame()) {}

 protected:
  void DoDataExchange(CDataExchange* exchange) override {
    CCharToolbarDlg::DoDataExchange(exchange);
    DDX_Text(exchange, 1023, m_strText);
  }
  BOOL OnInitDialog() override {
    CCharToolbarDlg::OnInitDialog();
    m_pActiveCtrl = GetDlgItem(1023);
    m_pActiveCtrl->SetFocus();
    return FALSE;
  }
};

class CharacterToolbarDialog : public ModuleTest {
 protected:
  static CString Text(const CString& steps) {
    const auto script = Feed(steps + L"\ndlg 1010 click 1");
    const ModuleResources resources;
    LinesDialog dialog;
    dialog.DoModal();
    EXPECT_EQ(script->Failure(), CString());
    return dialog.m_strText;
  }
};

TEST_F(CharacterToolbarDialog, InsertsIntoTheLineWithTheCaret) {
  EXPECT_EQ(Text(L"dlg 1010 type 1023 \"ab\\ncd\" key left shift key left shift click 32801 keys \"+\""),
            L"ab\r\n^Xcd^X+");
  // Without the focus the caret goes after the last character.
  EXPECT_EQ(Text(L"dlg 1010 type 1023 \"ab\\ncd\" key home click 1024 click 32774"), L"ab\r\ncd%%d");
}

TEST_F(CharacterToolbarDialog, APickGoesOnUntilATextIsHit) {
  TDbSymbMultiLeader leader;
  leader.SetText1(L"上");
  leader.SetText2(L"下");
  leader.SetTextBaseLen(3000, kDrawn);
  TADSGePointList start;
  start.Append({-2000, -2000, 0});
  leader.SetLeaderVertexes(start, 1);
  AddToSpaceOnDefaultLayer(CopyOf(leader));
  EXPECT_EQ(Text(L"dlg 1010 type 1023 \"a\" click 32802\nexpect 屏幕拾取文字内容\npick -1000,-1000\n"
                 L"expect 屏幕拾取文字内容\npick 170,250"),
            L"a上");
  EXPECT_TRUE(HasPrinted(L"选择无效, 重新选择!"));
  EXPECT_EQ(Text(L"dlg 1010 type 1023 \"a\" click 32802\nesc"), L"a");
}
