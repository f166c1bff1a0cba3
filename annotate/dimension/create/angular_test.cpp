// The dimensions of arcs and of angles.
#include <gmock/gmock.h>

#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/styles.h"
#include "testing/module_test.h"

using testing::ElementsAre;

// Runs the arc and angle commands by script and compares the texts and styles of the dimension
// drawn last. Each test first draws its objects, then goes through the pointer positions that give
// a result, and at the end checks that abandoned or refused runs leave the number of dimensions
// unchanged.
class AngularDimension : public ModuleTest {
 protected:
  // Reads the last dimension in the drawing, so at least one must exist.
  static std::vector<CString> Texts() {
    std::vector<CString> texts;
    const auto* const dimension = EntitiesOf<TDbDimension2>().back();
    for (int i = 0; i < dimension->GetSegmentNum(); i++) texts.push_back(dimension->GetText(i));
    return texts;
  }
};

TEST_F(AngularDimension, ThePointerChoosesWhatOfAnArcIsMeasured) {
  // Three arcs in a turned UCS: a quarter circle of radius 3000 round 0,0, three quarters of one
  // round 10000,0, and a quarter-circle wall round 20000,0.
  Run(L"run UCS Z 30\nrun ARC 3000,0 2121.3203,2121.3203 0,3000\n"
      L"run ARC 13000,0 7000,0 10000,-3000\nrun WALL . . . 23000,0 A 22121.32,2121.32 20000,3000 .");
  // The first point chooses the kind, the second places the line, a third divides. On the quarter
  // circle the chord is 2121 from the centre at 45°: 1800,1800 lies beyond it at 2546 and gives
  // the chord, 500,500 lies before it and gives the angle. The wall's outer face has radius 3120,
  // hence 4901.
  const struct {
    const wchar_t *pick, *kind;
    std::vector<CString> texts;
    DimensionKind style;
  } cases[] = {
      {L"2121.3203,2121.3203", L"pt 3000,3000\npt 3500,3500\nenter", {L"4712"}, kDimArcLength},
      {L"2121.3203,2121.3203", L"pt 1800,1800\npt 3500,3500\nenter", {L"4243"}, kDimLinear},
      {L"2121.3203,2121.3203",
       L"pt 500,500\npt 1000,1000\npt 1000,1000\nenter",
       {L"45°", L"45°"},
       kDimAngular},
      {L"2121.3203,2121.3203", L"pt -500,500\npt 1000,1000\nenter", {L"90°"}, kDimAngular},
      // Above a half circle the chord lies behind the centre.
      {L"7000,0", L"pt 6000,0\npt 6000,0\nenter", {L"14137"}, kDimArcLength},
      {L"7000,0", L"pt 8000,0\npt 6000,0\nenter", {L"4243"}, kDimLinear},
      {L"7000,0", L"pt 12000,-2000\npt 9000,0\nenter", {L"270°"}, kDimAngular},
      // The outer face of a wall.
      {L"22206.173,2206.173", L"pt 23000,3000\npt 23500,3500\nenter", {L"4901"}, kDimArcLength},
  };
  for (const auto& c : cases) {
    Run(CString(L"run TDimArc\npick ") + c.pick + L"\n" + c.kind);
    EXPECT_EQ(Texts(), c.texts) << CString(c.kind);
    EXPECT_EQ(EntitiesOf<TDbDimension2>().back()->GetStyleId(), InitDimStyle(c.style)) << CString(c.kind);
  }
  const size_t before = EntitiesOf<TDbDimension2>().size();
  for (const wchar_t* const wayOut : {L"esc", L"enter", L"pt 500,500\nesc", L"pt 500,500\npt 600,600\nesc"})
    Run(CString(L"run TDimArc\npick 7000,0\n") + wayOut);
  // One run covers both wrong picks, because the command asks again after each; only esc ends it.
  Run(L"run LINE 0,-1000 3000,-1000 .\nrun WALL . . . 0,-3000 3000,-3000 .\n"
      L"run TDimArc\npick 500,-1000\npick 500,-3120\nesc");
  EXPECT_TRUE(HasPrinted(L"请选择弧段!"));
  EXPECT_TRUE(HasPrinted(L"请选弧墙!"));
  EXPECT_EQ(EntitiesOf<TDbDimension2>().size(), before);
}

TEST_F(AngularDimension, TwoLinesFormFourAngles) {
  // The line at -6000 goes into a block that is inserted where it was, so later picks there meet a
  // line inside a block.
  Run(L"run LINE -3000,0 3000,0 .\nrun LINE -3000,-3000 3000,3000 .\nrun LINE 0,-6000 3000,-6000 .\n"
      L"run BLOCK L 0,-6000\npick 1000,-6000\nenter\nrun INSERT L 0,-6000 1 0\nrun CIRCLE 0,9000 100");
  // The lines run at 0° and 45°. The pointer at 2000,500 stands at about 14° and gets 45°; at
  // 0,2000 it stands at 90°, between 45° and 180°, and gets 135°.
  const std::pair<const wchar_t*, const wchar_t*> places[] = {
      {L"2000,500", L"45°"}, {L"0,2000", L"135°"}, {L"-2000,-500", L"45°"}, {L"0,-2000", L"135°"}};
  for (const auto& [place, angle] : places) {
    // The first line is picked where both cross.
    Run(CString(L"run TDimAng\npick 0,0\npick 2000,0\npt ") + place);
    EXPECT_THAT(Texts(), ElementsAre(CString(angle))) << CString(place);
  }
  // These two cross at -6000,-6000, beyond the ends of both, so the lines count as endless.
  Run(L"run TDimAng\npick 1000,1000\npick 1000,-6000\npt -4000,-5500");
  EXPECT_THAT(Texts(), ElementsAre(L"45°"));
  const size_t before = EntitiesOf<TDbDimension2>().size();
  // Parallel lines, a circle, and enter in place of a position: none may add a dimension.
  Run(L"run TDimAng\npick 1000,0\npick 1000,-6000\nrun TDimAng\npick 100,9000\n"
      L"run TDimAng\npick 1000,0\npick 1000,1000\nenter");
  EXPECT_TRUE(HasPrinted(L"两条线互相平行!"));
  EXPECT_TRUE(HasPrinted(L"请选择直线!"));
  EXPECT_EQ(EntitiesOf<TDbDimension2>().size(), before);
}
