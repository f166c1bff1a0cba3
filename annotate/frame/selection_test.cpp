// Selections with keywords and a running count.
#include "annotate/frame/selection.h"

#include "testing/drawing_test.h"

// Plays scripted picks, keys and expected prompts to the selection functions and checks their
// results and what the set then holds. Four parallel lines, ten apart, are there to be picked.
// Within a test the set passes from one call of Select to the next, so the order of the calls
// matters, while the letter starts at 0 each time.
class KeywordSelection : public DrawingTest {
 protected:
  // Lines at y 0, 10, 20 ...
  void SetUp() override {
    DrawingTest::SetUp();
    Run(L"run LINE 0,0 10,0 .\nrun LINE 0,10 10,10 .\nrun LINE 0,20 10,20 .\nrun LINE 0,30 10,30 .");
  }
  int Select(const wchar_t* steps, const wchar_t* letters = L"Q A", int report = 0) {
    const auto script = Feed(steps);
    letter = 0;
    const int result =
        SelectLoopWithCount(L"\n首次:", L"\n以后:", TRBList(RTDXF0, L"LINE"), set, letters, &letter, report);
    // An empty failure text means that the prompts came as the script expected them.
    EXPECT_EQ(script->Failure(), CString());
    return result;
  }
  TPickEntSet set;
  wchar_t letter = 0;
};

TEST_F(KeywordSelection, KeywordsEndTheFirstRoundOnly) {
  EXPECT_EQ(Select(L"expect 首次\ntext A"), RTKWORD);
  EXPECT_EQ(letter, L'A');
  // After the first pick the letters are no longer offered, so Q is refused and the loop goes on
  // to the next pick.
  EXPECT_EQ(Select(L"pick 5,0\nexpect 以后\ntext Q\nrefused 请选择对象\npick 5,10\nenter"), RTNORM);
  EXPECT_EQ(letter, 0);
  EXPECT_EQ(set.Length(), 2);
  KeywordCallback callback = nullptr;
  acedSSGetKwordCallbackPtr(&callback);
  // The scope has put back what was set before it, which was no callback.
  EXPECT_EQ(callback, nullptr);
}

TEST_F(KeywordSelection, EnterKeepsAndEscapeDrops) {
  EXPECT_EQ(Select(L"enter", nullptr), RTNONE);
  EXPECT_EQ(Select(L"pick 5,0\nenter", nullptr), RTNORM);
  // Esc comes before any pick of this call, so the line from the call above stays.
  EXPECT_EQ(Select(L"esc"), RTCAN);
  EXPECT_EQ(set.Length(), 1);  // as it was
  // Now Esc follows a pick and drops the older line as well.
  EXPECT_EQ(Select(L"pick 5,10\nesc"), RTCAN);
  EXPECT_EQ(set.Length(), 0);
  // Taken out again, it is as if nothing had been picked.
  EXPECT_EQ(Select(L"pick 5,10\nmod shift on\npick 5,10\nmod shift off\nexpect 首次\nenter"), RTNONE);
}

TEST_F(KeywordSelection, CountsWhatWasFound) {
  // The first window takes the lines at y 0 and 10, the second those at 10 and 20: 2 + 2 = 4
  // against 3 in the set, so one is a duplicate. The pick at y 30 makes 4, and Shift takes y 10
  // out again.
  EXPECT_EQ(Select(L"window -1,-1 11,11\nexpect 以后:找到2个\n"
                   L"window -1,9 11,21\nexpect 以后:找到2个(1个重复)，总计3个\n"
                   L"pick 5,30\nexpect 以后:找到4个\n"
                   L"mod shift on\npick 5,10\nexpect 以后:找到3个\nmod shift off\nenter",
                   nullptr, 1),
            RTNORM);
  EXPECT_EQ(set.Length(), 3);
}

TEST_F(KeywordSelection, AWindowStandsWhereItWasSpanned) {
  // UCS (x, y) is now WCS (-y, x). The first window spans WCS x -5 to 5 and y 5 to 25, across the
  // lines at 10 and 20; the second ends at y 8 and meets none.
  Run(L"run UCS Z 90");
  const auto script = Feed(L"pt 5,5\npt 25,-5\npt 5,5\npt 8,-2\npt 0,0\nesc");
  PickedWindow window;
  EXPECT_EQ(SelectByWindow(L"\n两角:", TRBList(RTDXF0, L"LINE"), window), RTNORM);
  EXPECT_EQ(window.entities.Length(), 2);
  EXPECT_TRUE(window.polygon.Has(TADSGePoint3d(0, 20, 0)));
  // This point would be inside if the polygon had stayed in the UCS.
  EXPECT_FALSE(window.polygon.Has(TADSGePoint3d(20, 0, 0)));
  EXPECT_EQ(SelectByWindow(L"\n两角:", TRBList(RTDXF0, L"LINE"), window), RTERROR);
  EXPECT_EQ(window.polygon.Length(), 4);
  EXPECT_EQ(SelectByWindow(L"\n两角:", {}, window), RTCAN);
  // The script gives a first corner and then Esc, so the window was begun.
  EXPECT_TRUE(window.isBegun);
}
