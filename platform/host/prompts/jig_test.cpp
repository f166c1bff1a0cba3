// Drags: what the jig is asked at each event, and how a drag ends.
#include "platform/host/prompts/jig.h"

#include <numbers>

#include "platform/host/editor/editor.h"
#include "platform/host/entities/lines.h"
#include "testing/drawing_test.h"

namespace {
// Draws a line to the pointer and notes what it is asked: s for sampler, u for update.
class LineJig : public AcEdJig {
 public:
  DragStatus sampler() override {
    calls += L's';
    AcGePoint3d sampled = point;
    const auto status = withBase ? acquirePoint(sampled, base) : acquirePoint(sampled);
    wchar_t typed[20] = L"";
    if (readsTexts) acquireString(typed, std::size(typed));
    if (*typed) text = typed;
    if (status != kNormal && !deaf) return status;
    if (sampled == point) return kNoChange;
    point = sampled;
    return kNormal;
  }
  bool update() override {
    calls += L'u';
    if (whileUpdating) whileUpdating();
    line.setEndPoint(point);
    return true;
  }
  AcDbEntity* entity() const override { return const_cast<AcDbLine*>(&line); }
  CString TakeCalls() {
    const CString taken = calls;
    calls.Empty();
    return taken;
  }
  AcDbLine line;
  AcGePoint3d point{-1, -1}, base;
  bool withBase = false, deaf = false, readsTexts = true;
  CString calls, text;
  std::function<void()> whileUpdating;
};

class JigTest : public DrawingTest {
 protected:
  void SetUp() override {
    DrawingTest::SetUp();
    SetVariable(L"OSMODE", 0);
  }
  LineJig jig;
};
}  // namespace

TEST_F(JigTest, TheLastCallBeforeTheEndIsUpdate) {
  Feed(L"move 5,5\npt 100,50");
  EXPECT_EQ(jig.drag(), AcEdJig::kNormal);
  EXPECT_EQ(jig.TakeCalls(), CString(L"susususu"));  // start, two moves, click
  EXPECT_EQ(jig.line.endPoint(), AcGePoint3d(100, 50));
  EXPECT_EQ(GetPointVariable(L"LASTPOINT"), AcGePoint3d(100, 50));

  // The pointer rests where it was: nothing is new for the jig, yet Enter takes what stands there.
  Feed(L"enter");
  EXPECT_EQ(jig.drag(), AcEdJig::kNull);
  EXPECT_EQ(jig.TakeCalls(), CString(L"ss"));
  jig.deaf = true;
  Feed(L"enter");
  EXPECT_EQ(jig.drag(), AcEdJig::kNormal);
  EXPECT_EQ(jig.TakeCalls(), CString(L"ssu"));
}

TEST_F(JigTest, AfterACancelTheChangedPreviewShowsAtOnce) {
  Feed(L"move 30,0\nesc");
  EXPECT_EQ(jig.drag(), AcEdJig::kCancel);
  jig.TakeCalls();
  jig.setKeywordList(L"` Go");
  Feed(L"text g");
  EXPECT_EQ(jig.drag(), AcEdJig::kKW2);
  EXPECT_EQ(jig.TakeCalls(), CString(L"sus"));  // update although the pointer has not moved
  Feed(L"text g");
  jig.deaf = true;  // a jig that does not look at the status takes the keyword for a point
  EXPECT_EQ(jig.drag(), AcEdJig::kNormal);
}

TEST_F(JigTest, EscapeAsksNothing) {
  jig.whileUpdating = [] { acedPostCommand(L"\x1b"); };  // as a dialog that is gone when the drag hears of it
  EXPECT_EQ(jig.drag(), AcEdJig::kCancel);
  EXPECT_EQ(jig.TakeCalls(), CString(L"su"));
}

TEST_F(JigTest, TypedAnswers) {
  const struct {
    const wchar_t *steps, *text;
    AcGePoint3d point;
    int ortho = 0;
    bool withBase = true;
  } cases[] = {
      {L"text @10,5", L"", {110, 5, 30}},
      {L"move 100,50\ntext 20", L"20", {100, 20, 30}},  // a distance from the base towards the pointer
      {L"move 100,0\ntext 20\nrefused 方向\nmove 100,50\ntext 20", L"20", {100, 20, 30}},
      {L"move 160,80\ntext 20", L"20", {112, 16, 30}},  // it rests on a snapped point
      {L"move 160,80\ntext 20", L"20", {100, 20, 30}, 1},
      {L"move 160,4\ntext 20", L"20", {120, 0, 30}},        // nearly level
      {L"move 67,87\ntext 50", L"50", {37, 47}, 1, false},  // straight to the pointer from the last point
      {L"move 100,50\ntext *7,8", L"", {7, 8}},
      {L"text word", L"word", {100, 50}},
  };
  Run(L"run LINE 160,80 160,90 .");
  SetVariable(L"OSMODE", 1);
  for (const auto& [steps, text, point, ortho, withBase] : cases) {
    SetVariable(L"ORTHOMODE", ortho);
    SetVariable(L"LASTPOINT", AcGePoint3d(7, 7));
    jig.withBase = withBase;
    jig.base = {100, 0, 30};
    jig.text.Empty();
    Feed(steps);
    EXPECT_EQ(jig.drag(), AcEdJig::kNormal) << ToUtf8(steps);
    EXPECT_EQ(jig.text, CString(text));
    EXPECT_EQ(jig.point, point) << ToUtf8(steps);
  }
}

TEST_F(JigTest, ADistanceNeedsADirection) {
  jig.withBase = true;
  jig.readsTexts = false;
  jig.base = {100, 0};
  Feed(L"move 100,0\ntext 20\nrefused 方向\nmove 100,50\ntext 20");
  EXPECT_EQ(jig.drag(), AcEdJig::kNormal);
  EXPECT_EQ(jig.point, AcGePoint3d(100, 20));
}

TEST_F(JigTest, PointsAreOfTheWorldAnglesOfTheUser) {
  acDocManager->curDocument()->database()->SetUcs({}, AcGeVector3d::kYAxis, -AcGeVector3d::kXAxis);
  Feed(L"pt 100,0");
  EXPECT_EQ(jig.drag(), AcEdJig::kNormal);
  EXPECT_EQ(jig.point, AcGePoint3d(0, 100));
  EXPECT_EQ(GetPointVariable(L"LASTPOINT"), AcGePoint3d(100, 0));

  struct AngleJig : AcEdJig {
    DragStatus sampler() override { return acquireAngle(angle, {}); }
    double angle = -1;
  } turned;
  Feed(L"pt *0,5");
  EXPECT_EQ(turned.drag(), AcEdJig::kNormal);
  EXPECT_NEAR(turned.angle, 0, 1e-12);
  Feed(L"text -90");
  EXPECT_EQ(turned.drag(), AcEdJig::kNormal);
  EXPECT_NEAR(turned.angle, 1.5 * std::numbers::pi, 1e-12);
}

// After an inner prompt the drag is asked and drawn again; a failure inside passes through and leaves no
// preview.
TEST_F(JigTest, InnerPromptsAndFailures) {
  double height = 0;
  jig.setDispPrompt(L"\nDrag %s:", L"100%s");
  jig.whileUpdating = [&] {
    if (jig.point.x != 7) return;
    jig.whileUpdating = nullptr;
    acedGetReal(L"\nHeight:", &height);
  };
  Feed(L"move 7,0\ntext 3.5\nexpect Drag 100%s:\nesc");
  EXPECT_EQ(jig.drag(), AcEdJig::kCancel);
  EXPECT_EQ(height, 3.5);
  EXPECT_EQ(jig.TakeCalls(), CString(L"sususu"));
  EXPECT_TRUE(HasPrinted(L"\nDrag 100%s:\nHeight:3.5\nDrag 100%s:"));

  jig.whileUpdating = [] { throw std::runtime_error("broken"); };
  EXPECT_THROW(jig.drag(), std::runtime_error);
  EXPECT_FALSE(TheEditor().IsWaiting());
  EXPECT_TRUE(CurrentView().Shown().preview.shapes.empty());
}

TEST_F(JigTest, AppendGivesTheEntityToTheDrawing) {
  struct NewLineJig : AcEdJig {
    AcDbLine* const line = new AcDbLine({0, 0}, {1, 1});
    AcDbEntity* entity() const override { return line; }
  } added;
  const auto id = added.append();
  EXPECT_EQ(Entities(), EntityIds{id});
  EXPECT_FALSE(added.line->isWriteEnabled());
}
