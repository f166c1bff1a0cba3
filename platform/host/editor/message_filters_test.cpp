// Message filters see the user's keys and buttons first and may turn them into others.
#include "platform/host/editor/editor.h"
#include "platform/windows/controls/controls.h"
#include "testing/drawing_test.h"

namespace {
// Registers filters, feeds script lines and checks what the next prompts return. Feed only
// supplies the input; the aced call that follows works it, and the filters see its keys and
// buttons on the way. Filters are plain function pointers and cannot capture, so their counts live
// in these two variables, which SetUp resets for each test.
int seen = 0, moves = 0;

class FilterTest : public DrawingTest {
 protected:
  void SetUp() override {
    DrawingTest::SetUp();
    seen = moves = 0;
  }
  // One filter for the calls of a test.
  struct Filter {
    MessageFilter filter;
    // Tied to the scope, so the filter is gone at the end of the test even when an ASSERT leaves
    // it early.
    explicit Filter(MessageFilter filter) : filter(filter) { acedRegisterFilterWinMsg(filter); }
    ~Filter() { acedRemoveFilterWinMsg(filter); }
  };
};
}  // namespace

TEST_F(FilterTest, AKeyBecomesABlankAndEndsThePrompt) {
  const Filter letters([](MSG* message) -> BOOL {
    if (message->message == WM_KEYDOWN && message->wParam == 'M') {
      seen++;
      // Changed before the prompt sees it: the letter arrives as a blank, which closes an empty
      // line.
      message->wParam = VK_SPACE;
    }
    return FALSE;
  });
  ads_point point;
  wchar_t text[20] = L"";
  // The m of maybe ends the point prompt as a blank, and aybe must not run on into the string
  // prompt. That one gets next, which has no m, so the filter counts a single key.
  Feed(L"text maybe\ntext next");  // the rest of the first word is dropped
  EXPECT_EQ(acedGetPoint(nullptr, L"", point), RTNONE);
  EXPECT_EQ(seen, 1);
  EXPECT_EQ(acedGetString(0, L"", text), RTNORM);
  EXPECT_STREQ(text, L"next");
}

TEST_F(FilterTest, ButtonsAndTheWheelEndPrompts) {
  ads_point point;
  // Each prompt takes one step: the right button ends the first, and the wheel waits for the
  // second, when the filter that turns it into Enter is in place.
  Feed(L"rclick\nwheel");
  EXPECT_EQ(acedGetPoint(nullptr, L"", point), RTNONE);
  EXPECT_EQ(TheEditor().LastKey(), VK_RBUTTON);
  const Filter wheel([](MSG* message) -> BOOL {
    if (message->message == WM_MOUSEWHEEL) {
      message->message = WM_KEYDOWN;
      message->wParam = VK_RETURN;
    }
    return FALSE;
  });
  EXPECT_EQ(acedGetPoint(nullptr, L"", point), RTNONE);
}

// The toolkit tells a fast second press at the same place as a double click.
TEST_F(FilterTest, AFastSecondPressAnswersToo) {
  const Filter fast([](MSG* message) -> BOOL {
    // The editor then gets a double click without the plain press that normally comes before it,
    // and this must still count as a point.
    if (message->message == WM_LBUTTONDOWN) message->message = WM_LBUTTONDBLCLK;
    return FALSE;
  });
  ads_point point;
  Feed(L"click 5,5");
  EXPECT_EQ(acedGetPoint(nullptr, L"", point), RTNORM);
}

TEST_F(FilterTest, ASwallowedKeyMayPostABlank) {
  const Filter arrows([](MSG* message) -> BOOL {
    if (message->message != WM_KEYDOWN || message->wParam != VK_RIGHT) return FALSE;
    // The arrow key itself is swallowed. The posted blank reaches the prompt as Enter, so the
    // number keeps its 5.
    acedPostCommand(L" ");
    return TRUE;
  });
  int number = 5;
  // 39 is the code of VK_RIGHT.
  Feed(L"key 39");
  EXPECT_EQ(acedGetInt(L"", &number), RTNONE);
  EXPECT_EQ(number, 5);
  EXPECT_EQ(TheEditor().LastKey(), 0);  // posted, not typed
}

TEST_F(FilterTest, AnEditBoxOverTheDrawingGetsItsKeys) {
  const Filter arrows([](MSG* message) -> BOOL {
    if (message->message != WM_KEYDOWN || message->wParam != VK_RIGHT) return FALSE;
    acedPostCommand(L" ");
    return TRUE;
  });
  CEdit box;
  ASSERT_TRUE(box.Create(WS_CHILD | WS_VISIBLE, {10, 10, 80, 30}, DrawingView(), 1));
  // With the focus here, the characters go into the box and not to the number prompt.
  box.SetFocus();
  int number = 5;
  // The filter still sees the arrow key first, although the box has the focus, and its posted
  // blank ends the prompt. The comma stays in the box as well.
  Feed(L"text 1.5,\nkey 39");
  EXPECT_EQ(acedGetInt(L"", &number), RTNONE);
  EXPECT_EQ(ToUtf8(box.GetWindowTextW().Std()), "1.5,");
  box.DestroyWindow();
}

TEST_F(FilterTest, MovesAreSeenWhileAPointPromptWaits) {
  const Filter pointer([](MSG* message) -> BOOL {
    moves += message->message == WM_MOUSEMOVE;
    return FALSE;
  });
  ads_point point;
  // The two moves and the click bring one mouse move each, which makes three. The exact point
  // answers the second prompt without any.
  Feed(L"move 1,1\nmove 2,2\nclick 3,3\npt 4,4");
  EXPECT_EQ(acedGetPoint(nullptr, L"", point), RTNORM);
  EXPECT_EQ(moves, 3);
  EXPECT_EQ(acedGetPoint(nullptr, L"", point), RTNORM);
  EXPECT_EQ(moves, 3);  // an exact point is no mouse
}

TEST_F(FilterTest, PointMonitorsGetTheRawPoint) {
  struct Monitor : AcEdInputPointMonitor {
    std::vector<AcGePoint3d> points;
    Acad::ErrorStatus monitorInputPoint(const AcEdInputPoint& input,
                                        AcEdInputPointMonitorResult& output) override {
      // The raw point is the pointer before object snap: 100.5 here, while the prompt returns the
      // end of the line at 100.
      points.push_back(input.rawPoint());
      output.setAppendToTooltipStr(L"here");
      return Acad::eOk;
    }
  } monitor;
  Run(L"run LINE 100,100 200,100 .");
  auto* const manager = acDocManager->curDocument()->inputPointManager();
  manager->addPointMonitor(&monitor);
  ads_point point;
  Feed(L"click 100.5,100");
  EXPECT_EQ(acedGetPoint(nullptr, L"", point), RTNORM);
  EXPECT_EQ(point[0], 100);  // the end of the line
  // The one click calls the monitor twice, both times with the point before snapping.
  EXPECT_EQ(monitor.points, (std::vector<AcGePoint3d>{{100.5, 100}, {100.5, 100}}));
  // The monitor is a local object and must be out of the manager before it goes. The checks above
  // do not leave the test when they fail, so this line is reached.
  manager->removePointMonitor(&monitor);
}

TEST_F(FilterTest, APromptAsksAgainAfterABoxOverIt) {
  const auto filter = [](MSG* message) -> BOOL {
    // Only a key opens the box, and OK swallows that key, so it does not reach the prompt
    // underneath.
    return message->message == WM_KEYDOWN && MessageBox(nullptr, L"Sure?", L"vek", MB_OK) == IDOK;
  };
  acedRegisterFilterWinMsg(filter);
  ads_point point;
  // The key opens the box, box 1 presses the button with the number of IDOK, and the point then
  // answers the prompt that was covered.
  Feed(L"key 112\nbox 1\npt 1,2");
  EXPECT_EQ(acedGetPoint(nullptr, L"\nPoint:", point), RTNORM);
  EXPECT_TRUE(HasPrinted(L"\nPoint:\nSure?\nPoint:"));
  acedRemoveFilterWinMsg(filter);
}

TEST_F(FilterTest, FilesAreAskedForInTheirDialogs) {
  const auto filter = [](MSG* message) -> BOOL {
    if (message->message != WM_KEYDOWN) return FALSE;
    resbuf* files = nullptr;
    // The dialog opens while the point prompt is still waiting, and the file line of the script
    // answers it.
    EXPECT_EQ(acedGetFileNavDialog(L"Open", nullptr, L"lin", L"Test", 0, &files), RTNORM);
    EXPECT_STREQ(files->resval.rstring, L"V:\\vek\\SYS\\vek.lin");
    // The list belongs to the caller, who has to release it.
    acutRelRb(files);
    return TRUE;
  };
  acedRegisterFilterWinMsg(filter);
  ads_point point;
  Feed(L"key 112\nfile V:\\vek\\SYS\\vek.lin\npt 1,2");
  EXPECT_EQ(acedGetPoint(nullptr, L"\nPoint:", point), RTNORM);
  acedRemoveFilterWinMsg(filter);
}
