// How the drags of symbols end, as commands see it.
#include "platform/package/symbol_jig.h"

#include "testing/drawing_test.h"

TEST_F(DrawingTest, SymbolDragsEndInCodes) {
  const struct {
    const wchar_t* steps;
    int code, keyword;
  } cases[] = {{L"pt 30,40", RTNORM, -1},
               {L"text a", RTKWORD, 1},
               {L"text `", RTKWORD, 0},
               {L"enter", RTNONE, -1},
               {L"esc", RTCAN, -1}};
  TSymbEdJig jig;
  jig.SetPrompt(L"\n100%s:");
  jig.SetKeyword(L"` A");
  for (const auto& [steps, code, index] : cases) {
    int keyword = -1;
    Feed(steps);
    EXPECT_EQ(jig.DoIt(&keyword), code) << ToUtf8(steps);
    EXPECT_EQ(keyword, index) << ToUtf8(steps);
    EXPECT_EQ(AcGePoint3d(jig.GetPickPoint()), AcGePoint3d(30, 40));  // only a point moves it
  }
  EXPECT_TRUE(HasPrinted(L"\n100%s:"));
}
