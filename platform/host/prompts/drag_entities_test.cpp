// Drags of copies under a transformation that the caller makes up.
#include "platform/host/editor/editor.h"
#include "platform/host/entities/lines.h"
#include "testing/drawing_test.h"

// Checks what the user sees during a drag against what the drawing holds afterwards. The first
// test records the guide's move as the view changes: from the base 10,0 the pointer at 30,40 gives
// 20,40, and the final 50,50 gives 40,50, where the line must end up. The second drags through a
// callback and expects the line to stay put, however the prompt ends.
TEST_F(DrawingTest, EntitiesShowWhereTheyAreDragged) {
  Run(L"run LINE 0,0 100,0 .");
  std::vector<AcGePoint3d> starts;
  CurrentView().onChange = [&](bool) {
    const auto& guide = CurrentView().Shown();
    if (guide.dragged && *guide.dragged == Entities()) starts.push_back(guide.move * AcGePoint3d());
  };
  Run(L"run MOVE ALL . 10,0\nmove 30,40\npt 50,50");
  CurrentView().onChange = nullptr;
  ASSERT_GE(starts.size(), 2u);
  EXPECT_EQ(starts.front(), AcGePoint3d(20, 40));
  EXPECT_EQ(starts.back(), AcGePoint3d(40, 50));
  EXPECT_EQ(CurrentView().Shown().dragged, nullptr);
  EXPECT_EQ(EntitiesOf<AcDbLine>()[0]->startPoint(), AcGePoint3d(40, 50));
}

TEST_F(DrawingTest, DragsOfCopiesMoveNothing) {
  Run(L"run LINE 0,0 100,0 .");
  ads_name set;
  NewSet(Entities(), set);
  const struct {
    const wchar_t* steps;
    int code;
    const wchar_t* text;
  } cases[] = {
      {L"pt 30,40", RTNORM, L""}, {L"text 45", RTSTR, L"45"}, {L"enter", RTSTR, L""}, {L"esc", RTCAN, L""}};
  // Static because the callback is passed without captures; the value also lasts from one case to
  // the next.
  static AcGePoint3d seen;
  const auto follow = [](ads_point point, ads_matrix matrix) {
    seen = {point[0], point[1]};
    matrix[0][3] = point[0];
    return RTNORM;
  };
  for (const auto& [steps, code, text] : cases) {
    ads_point point = {};
    wchar_t typed[20] = L"";
    Feed(steps);
    acedInitGet(128, nullptr);
    EXPECT_EQ(acedDragGen(set, L"\nAngle:", 0, follow, point), code) << ToUtf8(steps);
    if (code == RTSTR) acedGetInput(typed);
    EXPECT_STREQ(typed, text);
    // Only the first case gives a point. The later ones expect what it left behind.
    EXPECT_EQ(seen, AcGePoint3d(30, 40));
    EXPECT_EQ(point[0], code == RTNORM ? 30 : 0);
  }
  EXPECT_EQ(EntitiesOf<AcDbLine>()[0]->startPoint(), AcGePoint3d(0, 0));
  acedSSFree(set);
}
