// Prompts: what each kind of answer gives.
#include <numbers>

#include "platform/host/drawing/database.h"
#include "platform/host/editor/editor.h"
#include "testing/drawing_test.h"

using PromptTest = DrawingTest;

static void TurnUcs() {  // UCS x axis along WCS y
  // With these axes a UCS point x,y lies at WCS -y,x, so UCS 100,0 is WCS 0,100.
  acdbHostApplicationServices()->workingDatabase()->SetUcs({0, 0, 0}, {0, 1, 0}, {-1, 0, 0});
}
static int ShortOf(const wchar_t* name) {
  return GetShortVariable(name);
}

// One Enter answers each of the six calls in turn. The values set beforehand (7, old, 3) show that
// a prompt answered with RTNONE leaves the caller's variable alone, while the text prompt does
// write its empty answer.
TEST_F(PromptTest, EnterGivesEachPromptItsOwnCode) {
  ads_point point = {7, 7, 7};
  wchar_t text[20] = L"old";
  ads_name name;
  Feed(L"enter\nenter\nenter\nenter\nenter\nenter");
  EXPECT_EQ(acedGetPoint(nullptr, L"\nPoint:", point), RTNONE);
  EXPECT_EQ(point[0], 7);
  acedInitGet(0, L"Y N");
  EXPECT_EQ(acedGetKword(L"\nKeyword:", text), RTNONE);
  EXPECT_STREQ(text, L"old");
  EXPECT_EQ(acedGetString(0, L"\nText:", text), RTNORM);
  EXPECT_STREQ(text, L"");
  EXPECT_EQ(acedNEntSelP(L"\nPick:", name, point, 0, nullptr, nullptr), RTERROR);
  EXPECT_EQ(ShortOf(L"ERRNO"), 52);
  double number = 3;
  EXPECT_EQ(acedGetReal(L"\nNumber:", &number), RTNONE);
  EXPECT_EQ(number, 3);
  EXPECT_EQ(acedNEntSelP(L"Picks begin a line:", name, point, 0, nullptr, nullptr), RTERROR);
  // The last prompt has no line break of its own, yet one is expected before it: an entity pick
  // starts a new line by itself.
  EXPECT_TRUE(HasPrinted(L"\nPoint:\nKeyword:\nText:\nPick:\nNumber:\nPicks begin a line:"));
}

TEST_F(PromptTest, TypedAnswers) {
  // The rows build on each other through LASTPOINT, so their order matters: 10,20, then @5,5 gives
  // 15,25, then @10<90 gives 15,35. The polar angle is in degrees.
  SetVariable(L"LASTPOINT", AcGePoint3d(100, 50));
  // The rows with this base show that it replaces LASTPOINT as the origin, and that its height of
  // 30 carries over to relative points and lengths.
  const ads_point onAHill = {200, 0, 30};
  struct {
    const wchar_t* steps;
    AcGePoint3d point;
    const double* base = nullptr;
  } const points[] = {
      {L"text 10,20", {10, 20}},
      {L"text @5,5", {15, 25}},
      {L"text @10<90", {15, 35}},
      {L"text *1,2", {1, 2}},
      {L"move 1,100\ntext 10", {1, 12}},  // a distance towards the pointer
      {L"text @5,5", {205, 5, 30}, onAHill},
      {L"move 200,100\ntext 10", {200, 10, 30}, onAHill},
  };
  for (const auto& [steps, expected, base] : points) {
    ads_point point;
    Feed(steps);
    EXPECT_EQ(acedGetPoint(base, L"\nPoint:", point), RTNORM);
    EXPECT_EQ(AcGePoint3d(point[0], point[1], point[2]), expected) << ToUtf8(steps);
    EXPECT_EQ(GetPointVariable(L"LASTPOINT"), expected);
  }
  double value;
  const ads_point base = {0, 0, 0};
  // One script serves the four calls below: 30 is a typed angle, 3,4 lies 5 from the base, 0,5
  // lies at a right angle, and the last two points measure 2 between them.
  Feed(L"text 30\npt 3,4\npt 0,5\npt 1,1\npt 1,3");
  EXPECT_EQ(acedGetAngle(base, L"", &value), RTNORM);
  EXPECT_DOUBLE_EQ(value, std::numbers::pi / 6);
  EXPECT_EQ(acedGetDist(base, L"", &value), RTNORM);
  EXPECT_DOUBLE_EQ(value, 5);
  EXPECT_EQ(acedGetAngle(base, L"", &value), RTNORM);
  EXPECT_DOUBLE_EQ(value, std::numbers::pi / 2);
  EXPECT_EQ(acedGetDist(nullptr, L"", &value), RTNORM);  // two points
  EXPECT_DOUBLE_EQ(value, 2);
}

TEST_F(PromptTest, KeywordsCountForOneCallOnly) {
  wchar_t text[20];
  ads_point point;
  acedInitGet(0, L"Y N");
  Feed(L"text n");
  EXPECT_EQ(acedGetKword(L"", text), RTNORM);
  EXPECT_STREQ(text, L"N");
  acedInitGet(0, L"Undo");
  // The first u answers with the keyword Undo. The second meets a prompt whose keywords are used
  // up, so it must be refused before the point is taken.
  Feed(L"text u\ntext u\nrefused 点\npt 1,1");
  EXPECT_EQ(acedGetPoint(nullptr, L"", point), RTKWORD);
  // A point prompt reports just RTKWORD; the keyword is fetched separately and comes in full, not
  // as typed.
  acedGetInput(text);
  EXPECT_STREQ(text, L"Undo");
  EXPECT_EQ(acedGetPoint(nullptr, L"", point), RTNORM);
}

TEST_F(PromptTest, RefusedAnswersAreAskedAgain) {
  double value = 0;
  int whole = 0;
  // Bit 2 forbids zero and bit 4 negative numbers.
  acedInitGet(2 | 4, nullptr);
  // A refused step checks the message that the answer before it brought. Zero, a negative number,
  // letters and a click are turned down in one call before 2.5 ends it.
  Feed(L"text 0\nrefused 零\ntext -1\nrefused 负\ntext abc\nrefused 数字\npt 1,1\nrefused 取点\ntext 2.5");
  EXPECT_EQ(acedGetReal(L"\nValue:", &value), RTNORM);
  EXPECT_EQ(value, 2.5);
  // No refused step follows 2.5 here, so the refusal by a whole number prompt is unexpected: the
  // script fails and the command is aborted.
  const auto script = Feed(L"text 2.5\ntext 2");
  EXPECT_THROW(acedGetInt(L"\nWhole number:", &whole), CommandAbort);
  EXPECT_TRUE(script->HasFailed());
  EXPECT_NE(script->Failure().Find(L"steps:1: refused"), -1) << script->Failure();
  EXPECT_NE(script->Failure().Find(L"Whole number:"), -1) << script->Failure();
  // Prompts go on throwing after an abort until the command has ended, so this has to come before
  // any further prompt.
  TheEditor().CommandEnded();
}

TEST_F(PromptTest, PointsAreInTheUsersSystem) {
  TurnUcs();
  ads_point point;
  Feed(L"pt 100,0");
  EXPECT_EQ(acedGetPoint(nullptr, L"", point), RTNORM);
  EXPECT_EQ(AcGePoint3d(point[0], point[1], point[2]), AcGePoint3d(100, 0));
  EXPECT_EQ(GetPointVariable(L"LASTPOINT"), AcGePoint3d(100, 0));
  // The answer and LASTPOINT are in the user's system, while the editor keeps its pointer in world
  // coordinates.
  EXPECT_EQ(TheEditor().Pointer(), AcGePoint3d(0, 100));
  // The star marks world coordinates, and the answer still comes back in the user's system: WCS
  // 5,0 is UCS 0,-5.
  Feed(L"pt *5,0");
  EXPECT_EQ(acedGetPoint(nullptr, L"", point), RTNORM);
  EXPECT_EQ(AcGePoint3d(point[0], point[1], point[2]), AcGePoint3d(0, -5));
}

TEST_F(PromptTest, OrthoBindsClicksToTheAxesOfTheBase) {
  SetVariable(L"ORTHOMODE", 1);
  SetVariable(L"OSMODE", 0);
  const ads_point base = {10, 10, 0};
  ads_point point;
  // The same place is given three times. The click is 90 across and 3 up from the base, so ortho
  // pulls it level to y 10; the exact point stays at 13, and so does a click without a base to
  // bind to.
  Feed(L"click 100,13\npt 100,13\nclick 100,13");
  EXPECT_EQ(acedGetPoint(base, L"", point), RTNORM);
  EXPECT_EQ(point[1], 10);
  EXPECT_EQ(acedGetPoint(base, L"", point), RTNORM);
  EXPECT_EQ(point[1], 13);
  EXPECT_EQ(acedGetPoint(nullptr, L"", point), RTNORM);
  EXPECT_EQ(point[1], 13);
}

// No hand holds the pointer quite level or upright.
TEST_F(PromptTest, TypedLengthsGoStraightWhereThePointerNearlyDoes) {
  // The axes are turned by a 3-4-5 triangle, so both have length one, and a result straightened
  // along the world's axes would fail.
  acdbHostApplicationServices()->workingDatabase()->SetUcs({}, {0.6, 0.8, 0}, {-0.8, 0.6, 0});
  Run(LR"(
    run LINE 0,0 0,-30 .
    run LINE 20,3 20,9 .
    run LINE 0,0 40,-2 .
    run LINE 60,-3 60,-9 .
    run LINE 200,5 200,50 .
    run LINE 120,6 120,30 .
    run LINE 1200,60 120,6 .
    run LINE 301,5 298,-55 .)");
  SetVariable(L"OSMODE", 1 + 128);
  // Up to a twelfth aside (0.083) counts as straight: 100,8 is 0.08 and goes level, 100,9 is 0.09
  // and keeps its slant. Near the base a few pixels count instead, so 10,-2 goes level although it
  // is a fifth aside, and 10,-3 doesn't.
  const struct {
    const wchar_t* steps;
    AcGeVector3d way;
  } cases[] = {
      {L"move 100,8\ntext 50", {1, 0}},
      {L"move 8,-100\ntext 50", {0, -1}},
      {L"move 100,9\ntext 50", {100, 9}},  // more than a twelfth aside
      {L"move 10,-2\ntext 50", {1, 0}},    // 6 pixels are 2.2
      {L"move 10,-3\ntext 50", {10, -3}},
      {L"move 199,6\ntext 50", {1, 0}},   // at an end beside the line
      {L"move 20,0.5\ntext 50", {1, 0}},  // the hand is level, what it snaps to isn't
      {L"move 20,4\ntext 50", {20, 3}},
      {L"move 118,6\ntext 50", {120, 6}},      // on a line that leads to the base
      {L"move 60,-2\ntext 50", {60, -3}},      // on one that begins there
      {L"move 300,-14\ntext 50", {300, -15}},  // foot of a perpendicular
      {L"move 1,0\ntext 50\nrefused 方向\nmove 0,4\ntext 50", {0, 1}},
      {L"click 100,8", {100, 8}},
  };
  const ads_point base = {0, 0, 0};
  for (const auto& [steps, way] : cases) {
    AcGePoint3d point;
    Feed(steps);
    EXPECT_EQ(acedGetPoint(base, L"", &point.x), RTNORM);
    // Just the direction is compared, so way may have any length. A point's x, y and z lie side by
    // side, which is why &point.x can stand for an ads_point.
    EXPECT_TRUE((point - AcGePoint3d()).isCodirectionalTo(way)) << ToUtf8(steps);
  }
  AcGePoint3d point;
  // The first call moves the pointer to 100,8 exactly, and the second types a length towards it.
  // The slope of 0.08 must survive although a hand-held pointer there would be straightened.
  Feed(L"pt 100,8\ntext 50");  // the pointer rests on an exact point
  EXPECT_EQ(acedGetPoint(nullptr, L"", &point.x), RTNORM);
  EXPECT_EQ(acedGetPoint(base, L"", &point.x), RTNORM);
  EXPECT_NEAR(point.y / point.x, 0.08, 1e-9);
}

TEST_F(PromptTest, HowFarAlongALine) {
  const ads_point base = {10, 10, 0};
  const struct {
    const wchar_t* steps;
    int ortho;
    AcGePoint3d point;
  } cases[] = {
      {L"move 90,20\ntext 50", 0, {40, 50}},  // on the pointer's side, however aslant it is
      {L"move 90,20\ntext 50", 1, {40, 50}},
      {L"move -90,20\ntext 50", 1, {-20, -30}},
      {L"move -70,70\ntext 50\nrefused 方向\npt 20,90", 1, {20, 90}},  // right beside the base
      {L"click 110,10", 0, {110, 10}},
      {L"click 110,10", 1, {46, 58}},
  };
  SetVariable(L"OSMODE", 0);
  for (const auto& [steps, ortho, expected] : cases) {
    SetVariable(L"ORTHOMODE", ortho);
    AcGePoint3d point;
    Feed(steps);
    EXPECT_EQ(GetPointAlong(base, {0.6, 0.8, 0}, L"", &point.x), RTNORM);
    EXPECT_LT(point.distanceTo(expected), 0.5) << ToUtf8(steps);
  }
}

// A script that ends leaves no prompt hanging: each gets Escape or Enter, and a command that asks on is
// aborted.
TEST_F(PromptTest, OutOfInput) {
  ads_point point;
  const auto script = Feed(L"pt 1,1");
  EXPECT_EQ(acedGetPoint(nullptr, L"\nFirst:", point), RTNORM);
  // The script had a single step, so this prompt finds no input and is cancelled.
  EXPECT_EQ(acedGetPoint(nullptr, L"\nSecond:", point), RTCAN);
  EXPECT_NE(script->Failure().Find(L"out of input at Second:"), -1) << script->Failure();
  int asked = 0;
  const auto askForEver = [&] {
    for (;; asked++) acedGetPoint(nullptr, L"\nAgain:", point);
  };
  EXPECT_THROW(askForEver(), CommandAbort);
  // The count goes up after a call returns, so eleven calls came back and the twelfth threw.
  EXPECT_EQ(asked, 11);
  EXPECT_THROW(acedGetPoint(nullptr, L"\nAgain:", point),
               CommandAbort);  // until the command loop has seen it
  TheEditor().CommandEnded();
}
