// Replacing on the command line.
#include "platform/kernel/entities/symbol/leader.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/entities/text/text_search.h"
#include "testing/module_test.h"

// Drives the TRepText command by script over two single-line texts and a leader, then reads the
// entities back. Together they hold C1 four times, once inside C10.
class ReplaceText : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    Run(LR"(
      run SYMBOL VEK_TEXT location=0,0 "text=C1 door C10" .
      run SYMBOL VEK_TEXT location=0,2000 "text=m^U2^U C1" .
      run SYMBOL VEK_MULTILEADER vertexes=1 vertex=0,3000 leaderPoint=500,3300 textBaseLen=20 "text1=C1 two" .)");
  }
  static CString Text(size_t i) { return EntitiesOf<TDbText>().at(i)->GetText(); }
};

TEST_F(ReplaceText, OneByOneAndThenAll) {
  g_FindParser.SetFindOption(XFindParser::kMatchCase | XFindParser::kWholeWord);
  Run(L"run TRepText C1 D2 ALL . N R A");
  // C10 is hit although whole words were set, so the command must search by other options and put
  // these back.
  EXPECT_EQ(g_FindParser.GetFindOption(), XFindParser::kMatchCase | XFindParser::kWholeWord);
  // N passes the first C1, R turns the C1 of C10 into D2, and A takes the other two.
  EXPECT_EQ(Text(0), L"C1 door D20");
  EXPECT_EQ(Text(1), L"m^U2^U D2");
  EXPECT_EQ(EntitiesOf<TDbSymbMultiLeader>().at(0)->GetText1(), L"D2 two");
  EXPECT_TRUE(HasPrinted(L"找到4个; 替换3个"));
  Run(L"run U");
  EXPECT_EQ(Text(0), L"C1 door C10");
}

TEST_F(ReplaceText, EnterEndsAndLockedTextsStay) {
  Run(L"run TRepText C1 D2 ALL . R .");
  EXPECT_EQ(Text(0), L"D2 door C10");
  EXPECT_FALSE(HasPrinted(L"找到"));
  CString layer = EntitiesOf<TDbText>().at(0)->layer();
  Run(L"run LAYER LO " + layer + L" .\nrun TRepText C1 D2 ALL . A");
  EXPECT_TRUE(HasPrinted(L"无法修改文字对象!"));
  EXPECT_EQ(Text(0), L"D2 door C10");
  // The leader is written though the text refuses, so a locked text does not stop the walk.
  EXPECT_EQ(EntitiesOf<TDbSymbMultiLeader>().at(0)->GetText1(), L"D2 two");
}
