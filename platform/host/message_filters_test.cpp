// Filters change keys before prompts see them; monitors hear of the pointer.
#include "platform/host/editor.h"
#include "platform/windows/messages.h"
#include "platform/windows/window.h"
#include "testing/drawing_test.h"

using FilterTest = DrawingTest;

// As commands use them: a letter or the wheel ends a prompt at once, an arrow is kept for a box over the
// drawing.
TEST_F(FilterTest, EndPromptsByOtherKeys) {
  // Returning FALSE lets the message go on as changed here, so the prompt sees a blank or Enter
  // instead of the letter or the wheel; TRUE swallows it.
  const auto filter = [](MSG* message) -> BOOL {
    if (message->message == WM_MOUSEWHEEL) {
      message->message = WM_KEYDOWN;
      message->wParam = VK_RETURN;
    } else if (message->message == WM_KEYDOWN && message->wParam == 'M') {
      message->wParam = VK_SPACE;
    } else if (message->message == WM_KEYDOWN && message->wParam == VK_RIGHT) {
      // The arrow itself is swallowed and a posted blank ends the prompt. Posted input is no key
      // of the user, hence the 0 expected for key 39, which is VK_RIGHT.
      acedPostCommand(L" ");
      return TRUE;
    }
    return FALSE;
  };
  acedRegisterFilterWinMsg(filter);
  const struct {
    const wchar_t* steps;
    int key;  // by which the user ended it
  } cases[] = {{L"text move", VK_SPACE}, {L"wheel", VK_RETURN}, {L"key 39", 0}, {L"rclick", VK_RBUTTON}};
  for (const auto& [steps, key] : cases) {
    ads_point point;
    // The point is meant for the second prompt: it would go wrong if the first step left an event
    // behind or the first prompt took both.
    Feed(steps + CString(L"\npt 1,2"));
    EXPECT_EQ(acedGetPoint(nullptr, L"\nFirst:", point), RTNONE) << ToUtf8(steps);
    EXPECT_EQ(TheEditor().LastKey(), key) << ToUtf8(steps);
    EXPECT_EQ(acedGetPoint(nullptr, L"\nNext:", point), RTNORM) << ToUtf8(steps);  // no key is left for it
  }
  // Registration outlives the test body, so each test takes out its own filter; otherwise it would
  // act on the keys of later tests.
  acedRemoveFilterWinMsg(filter);
}

TEST_F(FilterTest, APromptAsksAgainAfterABoxOverIt) {
  const auto filter = [](MSG* message) -> BOOL {
    // The box opens while the prompt waits. Its answer IDOK, which is 1 as in the step "box 1",
    // makes the filter swallow the key, so only the point reaches the prompt.
    return message->message == WM_KEYDOWN && MessageBox(nullptr, L"Sure?", L"vek", MB_OK) == IDOK;
  };
  acedRegisterFilterWinMsg(filter);
  ads_point point;
  Feed(L"key 112\nbox 1\npt 1,2");
  EXPECT_EQ(acedGetPoint(nullptr, L"\nPoint:", point), RTNORM);
  // Printed twice: once at the start and once more after the box had covered the wait.
  EXPECT_TRUE(HasPrinted(L"\nPoint:\nPoint:"));
  acedRemoveFilterWinMsg(filter);
}

TEST_F(FilterTest, FilesAreAskedForInTheirDialogs) {
  const auto filter = [](MSG* message) -> BOOL {
    // Only a key press opens the dialog; other messages pass through untouched.
    if (message->message != WM_KEYDOWN) return FALSE;
    resbuf* files = nullptr;
    EXPECT_EQ(acedGetFileNavDialog(L"Open", nullptr, L"lin", L"Test", 0, &files), RTNORM);
    EXPECT_STREQ(files->resval.rstring, L"V:\\vek\\SYS\\vek.lin");
    // The result list belongs to the caller, who has to release it after reading.
    acutRelRb(files);
    return TRUE;
  };
  acedRegisterFilterWinMsg(filter);
  ads_point point;
  Feed(L"key 112\nfile V:\\vek\\SYS\\vek.lin\npt 1,2");
  EXPECT_EQ(acedGetPoint(nullptr, L"\nPoint:", point), RTNORM);
  acedRemoveFilterWinMsg(filter);
}

TEST_F(FilterTest, MonitorsHearOfRawPoints) {
  Run(L"run LINE 0,0 100,0 .");
  struct Monitor : AcEdInputPointMonitor {
    Acad::ErrorStatus monitorInputPoint(const AcEdInputPoint& input,
                                        AcEdInputPointMonitorResult& output) override {
      heard.push_back(input.rawPoint());
      output.setAppendToTooltipStr(L"here");
      return Acad::eOk;
    }
    std::vector<AcGePoint3d> heard;
  } monitor;
  auto* const monitors = acDocManager->curDocument()->inputPointManager();
  monitors->addPointMonitor(&monitor);
  ads_point point;
  // The click lies just off the end of the line at 100,0, which tells the raw point from the one
  // the prompt receives.
  Feed(L"click 99.9,0.1");
  EXPECT_EQ(acedGetPoint(nullptr, L"", point), RTNORM);
  EXPECT_EQ(point[0], 100);  // the prompt has the end of the line
  // One click is heard twice, both times with the raw point and not with the snapped end.
  EXPECT_EQ(monitor.heard, (std::vector<AcGePoint3d>{{99.9, 0.1}, {99.9, 0.1}}));
  EXPECT_EQ(TheEditor().Tooltip(), L"here");
  // The monitor is a local object known to the manager by its address, so it must be removed
  // before it goes out of scope.
  monitors->removePointMonitor(&monitor);
}
