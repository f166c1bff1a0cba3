// Random plans, dimensioned by the commands that draughtsmen use most: their numbers must be readable.
#include <random>

#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/dimension/drawn_near.h"
#include "platform/kernel/entities/dimension/radius_dimension.h"
#include "platform/kernel/services/scale.h"
#include "testing/module_test.h"

namespace {

// A house with walls and openings along its axes, rows of dimensions on all sides, chains in its rooms, and a
// few things beside it. The same seed gives the same plan everywhere.
class RandomPlan {
 public:
  // The order matters: Paper needs the scale, and the house lays out the axes that the other parts
  // measure from. All draw from one random sequence, so one more choice early on changes
  // everything after it.
  explicit RandomPlan(unsigned seed) : random_(seed) {
    // 100 stands twice and so comes up twice as often.
    scale_ = OneOf({50, 100, 100, 150});
    Step(L"set PRINTSCALE %d", scale_);
    // About half of the plans lie in a turned UCS; 205 degrees puts them nearly upside down.
    if (OneOf({0, 1})) Step(L"run UCS Z %d", OneOf({30, 90, 205}));
    AddHouse();
    AddRows();
    AddChains();
    AddThingsBeside();
  }
  CString steps;

 private:
  template <class... Values>
  void Step(const wchar_t* format, Values... values) {
    steps.AppendFormat(CString(format) + L"\n", values...);
  }
  // Uses the engine's plain remainder, since the standard fixes the sequence of minstd_rand but
  // not that of its distributions. A value repeated in the list weighs more.
  int OneOf(std::initializer_list<int> values) { return values.begin()[random_() % values.size()]; }
  // From millimetres on the sheet to units of the plan: 16 at 1:100 are 1600.
  int Paper(double millimetres) const { return static_cast<int>(millimetres * scale_); }

  // Rooms, and in places something narrow between them; large buildings are drawn small.
  std::vector<int> Axes(int rooms) {
    // Ascending from 0. A narrow strip may come before any room but the first, in about one case
    // of three.
    std::vector<int> axes = {0};
    for (int i = 0; i < rooms; i++) {
      if (i > 0 && OneOf({0, 0, 1})) axes.push_back(axes.back() + OneOf({300, 600, 900, 1200, 1500}));
      // At 1:150 a room is twice as wide, 6000 instead of 3000, so its numbers still have space.
      axes.push_back(axes.back() + OneOf({2700, 3000, 3300, 3600, 4200, 4800}) * (scale_ > 100 ? 2 : 1));
    }
    return axes;
  }

  void AddHouse() {
    x_ = Axes(OneOf({2, 3, 4, 5}));
    y_ = Axes(OneOf({2, 3}));
    // The axes reach 16 mm on the sheet past the outer walls, which leaves room to pick them
    // outside the house.
    const int beyond = Paper(16), right = x_.back(), top = y_.back();
    Step(L"run LAYER M DOTE C 1 . L DOTE . .");
    for (const int x : x_) Step(L"run LINE %d,%d %d,%d .", x, -beyond, x, top + beyond);
    for (const int y : y_) Step(L"run LINE %d,%d %d,%d .", -beyond, y, right + beyond, y);
    Step(L"run LAYER S 0 .");
    Step(L"run WALL . . . 0,0 %d,0 %d,%d 0,%d 0,0 .", right, right, top, top);
    // Inner walls stand on the axes between the outer ones and are drawn in about half of the
    // cases.
    for (size_t i = 1; i + 1 < x_.size(); i++)
      if (OneOf({0, 1})) Step(L"run WALL 60 60 . %d,0 %d,%d .", x_[i], x_[i], top);
    if (OneOf({0, 1}))
      for (const int x : {0, right})
        for (const int y : {0, top}) Step(L"run COLUMN . %d,%d 400 400 .", x, y);
    // An opening stands in the middle of its bay and needs more than 500 of wall left over: 900
    // fits into a bay of 1500, while 1500 does not and is left out.
    for (size_t i = 1; i < x_.size(); i++)
      for (const int y : {0, top})
        if (const int bay = x_[i] - x_[i - 1], width = OneOf({600, 900, 1500, 1800}); bay > width + 500)
          Step(L"run OPENING 1 %d,%d %d 1500 900 0 .", x_[i - 1] + bay / 2, y, width);
    for (size_t i = 1; i < y_.size(); i++)
      for (const int x : {0, right})
        if (const int bay = y_[i] - y_[i - 1], width = OneOf({600, 900, 1200}); bay > width + 500)
          Step(L"run OPENING 1 %d,%d %d 1500 900 0 .", x, y_[i - 1] + bay / 2, width);
  }

  void AddRows() {
    const int right = x_.back(), top = y_.back(), far = Paper(34);
    // Lines through the first bay, 70 off its middle, so that they cross its opening, if it has
    // one, beside the centre.
    const int x = x_[1] / 2 + 70, y = y_[1] / 2 + 70;
    // Both picks hit the first axis of their direction 6 mm outside the house, where it still runs
    // for another 10.
    for (const auto& [pickX, pickY] : {std::pair(0, -Paper(6)), {-Paper(6), 0}})
      Step(L"run TAxisDim\npick %d,%d\ndlg 1017 click 1", pickX, pickY);
    // Each of the four lines starts 34 mm outside the house and ends 300 behind the outer wall, so
    // it crosses the rows of axis dimensions on its way.
    Step(L"run TDim3New %d,%d %d,%d .", x, -far, x, 300);
    Step(L"run TDim3New %d,%d %d,%d .", x, top + far, x, top - 300);
    Step(L"run TDim3New %d,%d %d,%d .", -far, y, 300, y);
    Step(L"run TDim3New %d,%d %d,%d .", right + far, y, right - 300, y);
  }

  void AddChains() {
    // The lower chain runs at two fifths of the first bay's depth and the upper one through the
    // middle of the last bay, so the two stay apart.
    const int right = x_.back(), low = y_[1] * 2 / 5, high = (y_[y_.size() - 2] + y_.back()) / 2;
    CString points;
    // Steps down to 120 are wanted here: at 1:100 that is 1.2 mm on the sheet, too narrow for its
    // own number. The points stop short of the right wall.
    for (int x = OneOf({900, 1500}); x < right - 120; x += OneOf({120, 240, 500, 900, 1500, 2400, 2400}))
      points.AppendFormat(L" %d,%d", x, low);
    Step(L"run TDimMP 120,%d 300,%d 900,%d%s .", low, low, low + Paper(6), points);
    Step(L"run TDimTP %d,%d %d,%d %d,%d .", -Paper(3), high, right + Paper(3), high, right / 2, high);
  }

  void AddThingsBeside() {
    // 80 mm on the sheet keep the stair clear of the house and its rows of dimensions.
    const int left = x_.back() + Paper(80);
    Step(L"run STAIR RECT %d,0 . . . \"9,9\" . . 0 1 5", left);
    Step(L"run TDimStair\npick %d,1680\npt %d,1000\nenter\nenter", left + 600, left - Paper(8));
    // The walls on the other side are 6000 long and end 80 mm before the house.
    const int wall = -Paper(80) - 6000;
    Step(L"run WALL . . . %d,0 %d,0 .", wall, wall + 6000);
    // Two holes with widths from 200 to 800; the second always stands at 3800, so the piece
    // between them varies.
    Step(L"run OPENING 2 %d,0 %d 600 300 0 .", wall + OneOf({700, 1500}), OneOf({200, 400, 800}));
    Step(L"run OPENING 2 %d,0 %d 600 300 0 .", wall + 3800, OneOf({200, 400, 800}));
    Step(L"run TCaveSize\nwindow %d,-500 %d,500\nenter", wall + 6500, wall - 500);
    Step(L"run WALL . . . %d,-8000 %d,-8000 .", wall, wall + 6000);
    Step(L"run OPENING 1 %d,-8000 %d 1500 900 0 .", wall + 1500, OneOf({600, 900, 1500}));
    // The row is placed 24 mm below its wall.
    Step(L"run TQuickDim\nwindow %d,-8500 %d,-7500\nenter\ntext A\npt %d,%d", wall - 500, wall + 6500,
         wall + 3000, -8000 - Paper(24));
    Step(L"run COLUMN . %d,4000 400 %d .", wall, OneOf({400, 600}));
    Step(L"run COLUMN . %d,4000 400 400 .", wall + OneOf({1200, 3000}));
    Step(L"run TDimTwoPoint\npt %d,4000\npt %d,4000\nenter", wall - 500, wall + 5000);
    // From nearly closed to far beyond a half turn. At 4 degrees the two lines are still just 200
    // apart where they are picked, 2900 from the corner.
    const double angle = OneOf({4, 15, 40, 100, 200, 300}) * 3.14159265 / 180;
    Step(L"run LINE %d,9000 %d,9000 .", wall, wall + 3000);
    Step(L"run LINE %d,9000 %.4f,%.4f .", wall, wall + 3000 * std::cos(angle), 9000 + 3000 * std::sin(angle));
    // The arc is placed on the half of the angle. For 300 degrees that is 150, on the side of the
    // large opening.
    Step(L"run TDimAng\npick %d,9000\npick %.4f,%.4f\npt %.4f,%.4f", wall + 2900,
         wall + 2900 * std::cos(angle), 9000 + 2900 * std::sin(angle), wall + 2000 * std::cos(angle / 2),
         9000 + 2000 * std::sin(angle / 2));
  }

  std::minstd_rand random_;
  int scale_;
  // Positions of the axes, ascending from 0; the last ones are the right and upper walls.
  std::vector<int> x_, y_;
};

}  // namespace

class ReadableNumbers : public ModuleTest {
 protected:
  static std::vector<DrawnBox> BoxesOf(const std::vector<const AcDbEntity*>& entities) {
    // The area is so large that no entity of a test falls outside it.
    DrawnNear drawn({{-1e9, -1e9, 0}, {1e9, 1e9, 0}}, 1);
    for (const auto* const entity : entities) drawn.DrawEntity(entity);
    return drawn.Boxes();
  }
  // The numbers of all dimensions, and how many of them lie on a text or a line.
  static std::pair<int, int> CountNumbers() {
    const auto ink = [](DrawnBox drawn) {  // the box of a text is a little wider than what one sees of it
      // 0.2 mm on the sheet go from either side, so texts that merely touch with their margins do
      // not count as a clash.
      if (drawn.kind == DrawnBox::Text) drawn.box.halfWidth -= 0.2 * DocGetPScale();
      return drawn;
    };
    std::vector<DrawnBox> all = BoxesOf(EntitiesOf<AcDbEntity>());
    // All texts are trimmed alike, the number under test further down as well as its neighbours.
    std::transform(all.begin(), all.end(), all.begin(), ink);
    int numbers = 0, unreadable = 0;
    for (const auto* const entity : EntitiesOf<AcDbEntity>()) {
      // Other entities count as obstacles only; their own texts are not tested.
      if (!TDbDimension2::cast(entity) && !TDbRadiusDim::cast(entity)) continue;
      // Drawing the dimension by itself tells which of the boxes are its numbers.
      for (const auto& drawn : BoxesOf({entity})) {
        if (drawn.kind != DrawnBox::Text) continue;
        numbers++;
        const NumberBox number = ink(drawn).box;
        const auto meets = [&](const DrawnBox& other) { return other.box.Meets(number); };
        // Its own box is among all of them, so one hit is normal. A number with several things on
        // it still counts once.
        unreadable += std::count_if(all.begin(), all.end(), meets) > 1;  // it meets itself
      }
    }
    return {numbers, unreadable};
  }
  static std::vector<TADSGePoint3d> Places() {
    std::vector<TADSGePoint3d> places;
    // Segment by segment in the order of the drawing, so that two calls can be compared element by
    // element. Radius dimensions are left out.
    for (const auto* const dimension : EntitiesOf<TDbDimension2>())
      for (int i = 0; i < dimension->GetSegmentNum(); i++) places.push_back(dimension->GetTextPos(i));
    return places;
  }
};

TEST_F(ReadableNumbers, InRandomPlans) {
  int numbers = 0, unreadable = 0;
  for (int seed = 1; seed <= 8; seed++) {
    // A fresh drawing, or the boxes of earlier plans would count as obstacles.
    acDocManager->New();
    Run(RandomPlan(seed).steps);
    const auto [all, bad] = CountNumbers();
    numbers += all;
    unreadable += bad;
  }
  // Shows that the commands really drew their dimensions; a share of very few numbers would say
  // little.
  EXPECT_GT(numbers, 500);
  // Less than one in a hundred: of 600 numbers five may be unreadable, six may not.
  EXPECT_LT(unreadable * 100, numbers) << unreadable;

  // Adjusting everything again changes nothing.
  Run(L"run TDimAdjust ALL .");
  // Works on the last of the plans. The first run may still move something; the second has to find
  // everything in place.
  const auto once = Places();
  Run(L"run TDimAdjust ALL .");
  EXPECT_TRUE(Places() == once);
}

TEST_F(ReadableNumbers, InTightPlaces) {
  // The first part names the case in a failure, the second is its script. Unlike the random plans,
  // these allow no unreadable number at all.
  const std::pair<const char*, const wchar_t*> cases[] = {
      {"a chain that continues another",
       L"run WALL . . . 0,-2000 0,2000 .\nrun WALL . . . 3000,-2000 3000,2000 .\n"
       L"run LINE 3400,-2000 3400,2000 .\nrun WALL . . . 6000,-2000 6000,2000 .\n"
       L"run TDimTP -500,0 3200,0 1500,-3000 7000,-2000 5000,-3000 ."},
      {"an overall dimension below a number that stepped aside",
       L"run TDimMP\ndlg 52047 click 57202\npt 0,0\npt 2000,0\npt 1000,-900\npt 2400,0\npt 4400,0\nenter\n"
       L"run TDimMP\ndlg 52047 click 57202\nesc"},
      {"columns",
       L"run COLUMN . 0,0 400 400 .\nrun COLUMN . 1200,0 400 600 .\nrun TDimTwoPoint\npt -500,0\n"
       L"pt 5000,0"},
      {"an angle that opens downwards",
       L"run LINE 0,0 4000,0 .\nrun LINE 0,0 -2840.8,-2816.1 .\nrun TDimAng\npick 3900,0\n"
       L"pick -2769.8,-2745.7\nmove 761,-1849\npt 761,-1849"},
      {"a small turning circle", L"set PRINTSCALE 150\nrun TWheelchairDaim\npt 0,0\nenter\nesc\n"},
      {"columns of a wall",
       L"run LAYER M DOTE .\nrun LINE 3600,-1000 3600,1000 .\nrun LAYER S 0 .\nrun WALL . . . 0,0 9000,0 .\n"
       L"run COLUMN . 0,0 400 400 .\nrun COLUMN . 3600,0 400 400 .\nrun TFreedomDim\ntext Y\ntext "
       L"ALL\nenter"},
      {"holes of a room drawn clockwise",
       L"run WALL . . . 0,0 0,5000 9000,5000 9000,0 0,0 .\nrun OPENING 2 1500,0 800 600 300 0 .\n"
       L"run OPENING 2 0,2600 800 600 300 0 .\nrun TCaveSize ALL ."},
      {"windows of kitchens and bathrooms",
       L"run TAxisGrid\ndlg 1069 type 1093 \"3600 1800 1800 3600 \"\ndlg 1069 click 1108 type 1093 \"6000 "
       L"\"\ndlg 1071 click 1\npt 0,0\nrun TAxisDim\npt 0,-500\ndlg 1017 click 1\n"
       L"run WALL . . . 0,0 10800,0 .\nrun OPENING 1 4500,0 900 1500 900 0 .\n"
       L"run OPENING 1 6300,0 900 1500 900 0 .\nrun TDim3New 1800,-4500 1800,300 ."},
      {"holes of a thick wall",
       L"set PRINTSCALE 50\nrun WALL 200 200 . 0,0 6000,0 .\n"
       L"run OPENING 2 2000,0 800 600 300 0 .\nrun TCaveSize ALL ."},
  };
  for (const auto& [what, steps] : cases) {
    acDocManager->New();
    Run(steps);
    const auto [numbers, unreadable] = CountNumbers();
    // Without this a script that drew nothing would pass.
    EXPECT_GT(numbers, 0) << what;
    EXPECT_EQ(unreadable, 0) << what;
  }
}

TEST_F(ReadableNumbers, MakeRoomForDimensionsBesideThem) {
  // Its segments are 1500, 1800 and 300 wide. The last is the narrow one, and it ends where the
  // next row begins.
  const CString row = L"run TDimMP 0,0 1500,0 100,-1000 3300,0 3600,0 .\n";
  // The height is left open, so that the second row can lie in line with the first or below it.
  const CString next = L"run TDimMP 3600,0 4200,0 4000,%d 5700,0 7200,0 .\n";
  const std::pair<const char*, CString> cases[] = {
      {"a row that goes on", row + Formatted(next, -1000)},
      {"copied to its own end", row + L"run COPY L . 0,0 3600,0"},
      {"brought onto one line", row + Formatted(next, -1800) + L"run TArrangeDimPos ALL .\npt 0,-1000"},
      {"a grid numbered in two parts",
       L"run TAxisGrid\ndlg 1069 type 1093 \"3000 400 3000 3000 \"\ndlg 1069 click 1108 type 1093 \"6000 "
       L"\"\ndlg 1071 click 1\npt 0,0\nrun TAxisDim2p\ndlg 6100 click 1074\npt 0,-500\npt "
       L"3400,-500\nenter\ndlg 6100 choose 1088 on\npt 3400,-500\npt 9400,-500\nenter\nesc"},
      {"the next row outwards",
       L"run TDimMP 0,0 450,0 100,-1000 1350,0 1650,0 4050,0 4500,0 6300,0 6600,0 .\n"
       L"run TDimMP 0,0 1500,0 100,-1800 4275,0 6600,0 ."},
  };
  for (const auto& [what, steps] : cases) {
    acDocManager->New();
    Run(steps);
    EXPECT_EQ(CountNumbers().second, 0) << what;
    const auto places = Places();
    // The commands should already have left the numbers where a full adjustment puts them, also
    // those of neighbours drawn earlier.
    Run(L"run TDimAdjust ALL .");
    EXPECT_TRUE(Places() == places) << what;
  }
  // They go back with what came. Those that the user has put back stay, also in copies.
  acDocManager->New();
  Run(row);
  // The places without a neighbour, also the measure for the locked row at the end.
  const auto alone = Places();
  // Undoing the second row has to undo what it did to the first one's numbers as well.
  Run(Formatted(next, -1000) + L"run U");
  EXPECT_TRUE(Places() == alone);
  Run(Formatted(next, -1000) + L"run TResetDimP ALL .");
  const auto usual = Places();
  // The middle of the narrow segment from 3300 to 3600: after the reset the number is back there
  // although the neighbour remains.
  EXPECT_NEAR(usual[2].x, 3450, 1e-6);
  Run(L"run COPY ALL . 0,0 0,5000");
  const auto all = Places();
  // The copies follow the originals in the same order, so the second half must be the first one
  // moved by 5000.
  for (size_t i = 0; i < usual.size(); i++)
    EXPECT_TRUE(all[usual.size() + i] == usual[i] + TADSGePoint3d(0, 5000));
  // What was too near and has gone again leaves no trace, neither there nor in itself.
  for (const wchar_t* const away : {L"run ERASE L .", L"run MOVE L . 0,0 0,-3000"}) {
    Run(L"run NEW\nrun TDimMP 0,0 3000,0 1000,-1500 4500,0 .");
    const auto first = Places();
    Run(L"run COPY L . 0,0 0,-100");
    // The copy lies just 100 lower, on the numbers of the original. If its own number had merely
    // moved along, nothing would have made room.
    EXPECT_FALSE(Places()[2] == first[0] + TADSGePoint3d(0, -100));
    Run(away);
    const auto left = Places();
    // After erasing two places are left, after moving four. The copy's numbers are compared with
    // the original's by i % 2, lowered by 100 + 3000.
    for (size_t i = 0; i < left.size(); i++)
      EXPECT_TRUE(left[i] == first[i % 2] + TADSGePoint3d(0, i < 2 ? 0 : -3100)) << CString(away) << i;
  }
  // Locked ones stay, without a word.
  Run(L"run NEW\nrun LAYER M OLD S 0 .\n" + row + L"run SETFIELD L layer=OLD .\nrun LAYER LO OLD .\n" +
      Formatted(next, -1000));
  const auto beside = Places();
  // Only the first row's places are compared, as many as alone holds; those of the new row follow
  // after them.
  EXPECT_TRUE(std::equal(alone.begin(), alone.end(), beside.begin()));
  EXPECT_FALSE(HasPrinted(L"已锁定"));
}
