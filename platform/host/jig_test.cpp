// Drags: which calls a jig gets for each event, and what drag() answers.
#include "platform/host/jig.h"

#include <numbers>

#include "platform/host/drawing_view.h"
#include "platform/host/editor.h"
#include "platform/host/entities/lines.h"
#include "testing/drawing_test.h"

namespace {
// A line from the origin to the pointer that notes its calls: s sampler, u update.
class LineJig : public AcEdJig {
 public:
  std::string calls;
  AcGePoint3d point;
  wchar_t text[64] = L"";
  bool readsText = false;
  DragStatus atNull = kNull;
  std::function<void()> onUpdate;

  DragStatus sampler() override {
    calls += 's';
    AcGePoint3d p;
    const auto status = acquirePoint(p);
    if (readsText) acquireString(text);
    if (status == kNull) return atNull;
    if (status != kNormal) return status;
    if (p.isEqualTo(point)) return kNoChange;
    point = p;
    return kNormal;
  }
  bool update() override {
    calls += 'u';
    if (onUpdate) onUpdate();
    line_.setEndPoint(point);
    return true;
  }
  AcDbEntity* entity() const override { return &line_; }

 private:
  mutable AcDbLine line_;
};

class JigTest : public DrawingTest {
 protected:
  void SetUp() override {
    DrawingTest::SetUp();
    SetVariable(L"OSMODE", 0);
  }
};
}  // namespace

// The last call before a point is accepted is always update, and a point gets at least two.
TEST_F(JigTest, EveryEventHasItsCalls) {
  struct {
    const wchar_t* steps;
    AcEdJig::DragStatus status;
    std::string calls;
  } const cases[] = {
      {L"pt 10,0", AcEdJig::kNormal, "su" "su" "su"},        // start, move, click
      {L"move 5,5\npt 10,0", AcEdJig::kNormal, "su" "su" "su" "su"},
      {L"esc", AcEdJig::kCancel, "su"},
      {L"enter", AcEdJig::kNull, "su" "s"},
      {L"text a", static_cast<AcEdJig::DragStatus>(2), "su" "s"},
      {L"text 10,0", AcEdJig::kNormal, "su" "su" "su"},
  };
  for (const auto& [steps, status, calls] : cases) {
    LineJig jig;
    jig.setKeywordList(L"` A");
    Feed(steps);
    EXPECT_EQ(jig.drag(), status) << ToUtf8(steps);
    EXPECT_EQ(jig.calls, calls) << ToUtf8(steps);
    EXPECT_TRUE(CurrentView().Shown().preview.shapes.empty());
    TheEditor() = Editor();
  }
}

TEST_F(JigTest, EnterMayBeAPoint) {
  LineJig jig;
  jig.atNull = AcEdJig::kNoChange;
  Feed(L"move 3,4\nenter");
  EXPECT_EQ(jig.drag(), AcEdJig::kNormal);
  EXPECT_EQ(jig.calls, "su" "su" "su");
  EXPECT_EQ(jig.point, AcGePoint3d(3, 4));
}

// The pointer rests where it was accepted: a new drag changes nothing, a restarted one shows the new options at once.
TEST_F(JigTest, Restart) {
  LineJig jig;
  Feed(L"pt 10,0\nenter");
  EXPECT_EQ(jig.drag(), AcEdJig::kNormal);
  jig.calls.clear();
  EXPECT_EQ(jig.drag(), AcEdJig::kNull);
  EXPECT_EQ(jig.calls, "s" "s");

  // A dialog posts an Escape while the jig runs; the same drag goes on afterwards.
  jig.calls.clear();
  jig.onUpdate = [&] {
    jig.onUpdate = nullptr;
    acedPostCommand(L"\x1b");
  };
  Feed(L"move 20,0\nesc");
  EXPECT_EQ(jig.drag(), AcEdJig::kCancel);
  EXPECT_EQ(jig.calls, "s" "su");
  jig.calls.clear();
  bool wasShown = false;
  jig.onUpdate = [&] { wasShown = true; };
  EXPECT_EQ(jig.drag(), AcEdJig::kCancel);
  EXPECT_EQ(jig.calls, "su");
  EXPECT_TRUE(wasShown);
}

TEST_F(JigTest, TypedTexts) {
  LineJig jig;
  jig.readsText = true;
  Feed(L"move 1,0\ntext 350");  // a distance from the last point towards the pointer; its text shows once
  int seen = 0;
  jig.onUpdate = [&] { seen += *jig.text != 0; };
  EXPECT_EQ(jig.drag(), AcEdJig::kNormal);
  EXPECT_EQ(jig.point, AcGePoint3d(350, 0));
  EXPECT_STREQ(jig.text, L"350");
  EXPECT_EQ(seen, 1);
  Feed(L"text free words");
  EXPECT_EQ(jig.drag(), AcEdJig::kNormal);
  EXPECT_STREQ(jig.text, L"free");  // a blank ends it
  wchar_t last[20];
  jig.acquireString(last);
  EXPECT_STREQ(last, L"free");

  LineJig deaf;
  Feed(L"text word\nrefused 关键字\nesc");
  EXPECT_EQ(deaf.drag(), AcEdJig::kCancel);
}

TEST_F(JigTest, PointsAreInTheWorldAnglesInTheUsersSystem) {
  acdbHostApplicationServices()->workingDatabase()->SetUcs({0, 0, 0}, {0, 1, 0}, {-1, 0, 0});
  LineJig jig;
  Feed(L"pt 100,0");
  EXPECT_EQ(jig.drag(), AcEdJig::kNormal);
  EXPECT_EQ(jig.point, AcGePoint3d(0, 100));
  EXPECT_EQ(GetPointVariable(L"LASTPOINT"), AcGePoint3d(100, 0));

  struct AngleJig : AcEdJig {
    double angle = -1;
    DragStatus sampler() override { return acquireAngle(angle, AcGePoint3d::kOrigin); }
  } angle;
  Feed(L"pt *0,5\ntext 90");
  EXPECT_EQ(angle.drag(), AcEdJig::kNormal);
  EXPECT_EQ(angle.angle, 0);
  EXPECT_EQ(angle.drag(), AcEdJig::kNormal);
  EXPECT_DOUBLE_EQ(angle.angle, std::numbers::pi / 2);
}

// After an inner prompt the drag is sampled and drawn again; a failure inside passes through and leaves no preview.
TEST_F(JigTest, InnerPromptsAndFailures) {
  LineJig jig;
  double height = 0;
  jig.setDispPrompt(L"\nDrag %s:", L"100%s");
  jig.onUpdate = [&] {
    if (jig.point.x != 7) return;
    jig.onUpdate = nullptr;
    jig.calls += '(';
    acedGetReal(L"\nHeight:", &height);
    jig.calls += ')';
  };
  Feed(L"move 7,0\ntext 3.5\nexpect Drag 100%s:\nesc");
  EXPECT_EQ(jig.drag(), AcEdJig::kCancel);
  EXPECT_EQ(height, 3.5);
  EXPECT_EQ(jig.calls, "su" "su()" "su");
  EXPECT_TRUE(HasPrinted(L"\nDrag 100%s:\nHeight:3.5\nDrag 100%s:"));

  jig.onUpdate = [] { throw std::runtime_error("broken"); };
  EXPECT_THROW(jig.drag(), std::runtime_error);
  EXPECT_FALSE(TheEditor().IsWaiting());
  EXPECT_TRUE(CurrentView().Shown().preview.shapes.empty());
}

TEST_F(JigTest, AppendGivesTheEntityToTheDrawing) {
  struct NewLineJig : AcEdJig {
    AcDbLine* const line = new AcDbLine({0, 0}, {1, 1});
    AcDbEntity* entity() const override { return line; }
  } jig;
  const auto id = jig.append();
  EXPECT_EQ(Entities(), EntityIds{id});
  EXPECT_FALSE(jig.line->isWriteEnabled());
}
