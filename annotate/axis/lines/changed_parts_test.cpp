// Random changes do to a grid of several parts what they do to one with a single set of numbers.
#include <gmock/gmock.h>

#include <fstream>
#include <map>
#include <random>
#include <set>
#include <sstream>

#include "platform/kernel/entities/axis/axis_label_set.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "testing/module_test.h"

// Draws grids with command scripts, numbers their axes in one or more parts, runs editing commands
// on them and checks what the drawing shows. At, Point and Grid only build script text, from a
// place across the grid and a distance along the axis; the same places serve straight grids and
// rays, so areRays must be set before they are called. Run carries out the text. Numbers opens a
// new drawing by itself and returns everything that shows, for comparing two drawings, while Row
// reads the present drawing and suits a straight grid.
class ChangedParts : public ModuleTest {
 protected:
  // The settings of other tests outlive them.
  void SetUp() override {
    ModuleTest::SetUp();
    // Each command is opened just to set the switches of its dialog and is left with esc before it
    // changes a drawing.
    Run(L"run TInsAxis\ndlg 1155 click 1310 choose 1312 off choose 1313 on\nesc\n"
        L"run TAddLabel\ndlg 1156 click 1314 choose 1317 off choose 1313 on\nesc\n"
        L"run TDelAxis\ndlg 6273 choose 6274 on choose 6281 on\nesc\n"
        L"run TDelLabel\ndlg 6273 choose 6274 on choose 6281 on\nesc");
  }
  // Places 3000 apart are bays of 3 m, or of 12° about the origin. out: along the axis, which has 7 m.
  CString At(double place, double out) const {
    // A place of 6000 is two bays, so 24°. Rays begin at a radius of 10000, so their 7 m end at
    // 17000.
    const double angle = place / 3000 * M_PI / 15, from = 10000 + out;
    return areRays ? Formatted(L"%.10g,%.10g", from * std::cos(angle), from * std::sin(angle))
                   : Formatted(L"%.10g,%.10g", place, out);
  }
  // By default 3 m along the axis, between the crossing lines at 1000 and 6000, so that a pick
  // meets the axis alone.
  CString Point(double place, double out = 3000) const { return L"pt " + At(place, out) + L"\n"; }
  // Numbered from each of these places to the next one.
  CString Grid(const std::vector<double>& places, const std::vector<double>& ends) const {
    CString steps = L"run LAYER M DOTE .\n";
    // An arc is drawn through three points, here at -60°, 48° and 156°; 12000 is the middle
    // between -15000 and 39000. Both forms reach well past the outer axes, which leaves room for
    // new bays.
    for (const double out : {1000.0, 6000.0})
      steps += areRays ? L"run ARC " + At(-15000, out) + L" " + At(12000, out) + L" " + At(39000, out) + L"\n"
                       : L"run LINE " + At(-15000, out) + L" " + At(39000, out) + L" .\n";
    for (const double place : places) steps += L"run LINE " + At(place, 0) + L" " + At(place, 7000) + L" .\n";
    steps += L"run TAxisDim2p\ndlg 6100 click 1074 choose 1088 off\n";
    // Neighbouring parts share an axis: 0, 6000, 15000 gives one part from 0 to 6000 and one from
    // 6000 to 15000. With no ends the loop does not run, and the grid stays without numbers.
    for (size_t i = 1; i < ends.size(); i++)
      steps += Point(ends[i - 1]) + Point(ends[i]) + (areRays ? L"enter\n" : L"") +
               L"enter\ndlg 6100 choose 1088 on\n";
    return steps + L"esc\n";
  }
  // What shows in the drawing: axes and their numbers, and how much the dimensions cover.
  static std::multiset<std::string> Numbers(const CString& steps) {
    // A new drawing, since the loops below read all entities of a kind.
    acDocManager->New();
    Run(steps);
    // A multiset, so that a number shown twice at one axis differs from one shown once.
    std::multiset<std::string> numbers;
    for (const auto* set : EntitiesOf<TDbAxisLabelSet>())
      for (int i = 0; i < set->GetAxisNum(); i++) {
        const auto end = set->GetAxis(i).EndPoint();
        // A side shows only if both the set and the axis allow it. An axis with no such side is
        // left out, so hidden numbers count as absent.
        if (set->GetVisSides() & set->GetAxisVisSides(i))
          numbers.insert(ToUtf8(Formatted(L"%.0f,%.0f: %s", end.x, end.y, set->GetLabel(i)).Std()));
      }
    double rows = 0;
    // Lengths are added up because several parts have several rows where one grid has a single
    // one; the sum can be compared, the count of rows cannot.
    for (const auto* row : EntitiesOf<TDbDimension2>()) rows += row->GetDimCurve().GetLength();
    numbers.insert(ToUtf8(Formatted(L"dimensions of %.0f in all", rows).Std()));
    return numbers;
  }

  // Numbers that show beside a straight grid, from left to right.
  static std::string Row() {
    // Sorted by x. Equal keys are kept too, so a shared axis that shows its number in both parts
    // would give it twice.
    std::multimap<double, std::string> row;
    for (const auto* set : EntitiesOf<TDbAxisLabelSet>())
      for (int i = 0; i < set->GetAxisNum(); i++)
        if (set->GetVisSides() & set->GetAxisVisSides(i))
          row.emplace(set->GetAxis(i).StartPoint().x, ToUtf8(set->GetLabel(i).Std()));
    std::string text;
    // A space follows the last number too, hence the one at the end of each expected text.
    for (const auto& [x, number] : row) text += number + " ";
    return text;
  }

  // Set only by AreNumberedLikeOneGrid; the tests that use Row keep straight grids, where x gives
  // the order.
  bool areRays = false;
};

// Six axes are numbered in parts, changed in one part, and the numbers must go on over the shared
// axis into the next. With the part from 15000 to 3000 first, counting runs from the right: 3000
// has 5 and 0 has 6; when 3000 is deleted and 2400 added, 2400 gets 5 and the row reads 6 to 1
// again.
TEST_F(ChangedParts, GoOnFromEachOther) {
  const std::vector<double> places = {0, 3000, 6000, 9000, 12000, 15000};
  // The window reaches 500 to either side of x 6000, so it holds the number of that axis alone,
  // where the first two parts meet in most cases.
  const wchar_t* const window = L"dlg 52020 choose 52021 on click 52023\npt 5500,-4000\npt 6500,-2000\nesc\n";
  const CString hidden = L"run TShowLabel\ndlg 52020 click 52022\npt 5500,-4000\npt 6500,-2000\nesc\n";
  const struct {
    std::vector<double> ends;
    CString changes;
    const char* row;
  } cases[] = {
      // Numbered by hand so that they meet again.
      {{0, 6000, 15000},
       L"run TAxisNo\npt 6000,-2800\ntext 9\nesc\nrun TReAxisNo\npt 0,-2800\ntext 11\nrun TReAxisNo\npt "
       L"9000,-2800\ntext 14\nrun TInsAxis\npt 0,3000\npt 1500,3000\nesc\n",
       "11 12 13 14 15 16 17 "},
      // By hand, and to stay so.
      {{0, 6000, 15000},
       L"run TReAxisNo\npt 9000,-2800\ntext 21\nrun TInsAxis\npt 0,3000\npt 1500,3000\nesc\n",
       "1 2 3 4 21 22 23 "},
      // The second part has the last axis of one zone and the first ones of the next.
      {{0, 6000, 15000},
       L"run TReAxisNo\npt 0,-2800\ntext 1-1\ntext b\nrun TReAxisNo\npt 12000,-2800\ntext 2-1\ntext b\n"
       L"run TInsAxis\npt 0,3000\npt 1500,3000\nesc\n",
       "1-1 1-2 1-3 1-4 1-5 2-1 2-2 "},
      {{6000, 0, 6000, 15000}, L"run TInsAxis\npt 6000,3000\npt 7500,3000\nesc\n", "3 2 1 4 5 6 7 "},
      // From the right, where the last part has one axis left.
      {{15000, 3000, 0},
       L"run TDelAxis\npt 3000,3000\nenter\nrun TInsAxis\npt 0,3000\npt 2400,3000\nesc\n",
       "6 5 4 3 2 1 "},
      // The number of the shared axis is wanted back.
      {{0, 6000, 15000},
       L"run TDelLabel\npt 5500,-4000\npt 6500,-2000\nenter\nrun TAddLabel\npt 9000,-2800\npt "
       L"6000,3000\nesc\n",
       "1 2 3 4 5 6 "},
      {{0, 6000, 15000},
       L"run TDelLabel\npt 5500,-4000\npt 6500,-2000\nenter\nrun TInsAxis\npt 9000,3000\npt "
       L"6000,3000\nesc\n",
       "1 2 3 4 5 6 "},
      // It was hidden.
      {{0, 6000, 15000}, hidden + L"run TAddLabel\npt 3000,-2800\npt 6000,-2800\nesc\n", "1 2 3 4 5 6 "},
      {{0, 6000, 15000}, hidden + L"run TInsAxis\npt 9000,3000\npt 6000,3000\nesc\n", "1 2 3 4 5 6 "},
      // It is there already.
      {{0, 6000, 15000}, L"run TInsAxis\npt 9000,3000\npt 6000,3000\nesc\n", "1 2 3 4 5 6 "},
      // The last two become one.
      {{0, 3000, 9000, 15000},
       L"run TLabelMerge\npt 12000,-2800\npt 6000,-2800\nenter\nrun TInsAxis\npt 0,3000\npt 1500,3000\nesc\n",
       "1 2 3 4 5 6 7 "},
      // The number of the shared axis shows once, also when the first part is gone.
      {{0, 6000, 15000}, L"run TShowLabel\n" + CString(window), "1 2 3 4 5 6 "},
      {{0, 6000, 15000}, L"edit 9000,-2800\ntext S\npt 6000,-2800\nesc\nenter\n", "1 2 3 4 5 6 "},
      {{0, 6000, 15000}, L"run ERASE\npick 0,-2800\nenter\nrun TShowLabel\n" + CString(window), "3 4 5 6 "},
  };
  for (const auto& each : cases) {
    // Row reads every set in the drawing, so nothing may be left of the case before.
    acDocManager->New();
    Run(Grid(places, each.ends) + each.changes);
    EXPECT_EQ(Row(), each.row) << each.changes;
  }
}

// The upright axis at x 0 is the third ray and also the first straight axis. Three rays and two
// straight axes are therefore four axes, and it must get 3 only once.
TEST_F(ChangedParts, ReachFromRaysToAStraightGrid) {
  // The last ray runs down along the first upright axis.
  Run(L"run LAYER M DOTE .\nrun ARC 0,-8000 -5656.854249,-5656.854249 -8000,0\nrun LINE -7000,0 -9000,0 .\n"
      L"run LINE -4949.747468,-4949.747468 -6363.961031,-6363.961031 .\nrun LINE 0,-14000 0,-7000 .\n"
      L"run LINE 3000,-14000 3000,-7000 .\nrun LINE -1000,-13000 4000,-13000 .\nrun TAxisDim2p\ndlg 6100 "
      L"click "
      L"1074 choose 1088 off type 1086 \"1\"\npt -9000,0\npt 0,-9000\nenter\nenter\ndlg 6100 choose 1088 "
      L"on\npt "
      L"0,-14000\npt 3000,-14000\nenter\nesc");
  EXPECT_EQ(Row(), "1 2 3 4 ");
}

TEST_F(ChangedParts, MayBeAnotherBuildingInLine) {
  const std::vector<double> places = {0, 3000, 6000};
  // The moved origin puts the second building 30000 higher at the same x. It is drawn without
  // numbers, which the next command gives.
  Run(Grid(places, {0, 6000}) + L"run UCS M 0,30000\n" + Grid(places, {}) +
      L"run TAxisDim\npt 0,3000\ndlg 1017 type 1032 \"1\" choose 1033 on click 1\npt 6000,-32800\n");
  // Two axes stand at each x, so the row alternates between the buildings: 1 2 3 in one, 4 5 6 in
  // the other.
  EXPECT_EQ(Row(), "1 4 2 5 3 6 ");
  // In the moved coordinates y -27000 is 3000 in the first building. It gets a fourth axis at x
  // 9000, and the second building moves on to 5 6 7.
  Run(L"run TInsAxis\npt 6000,-27000\npt 9000,-27000\nesc");
  EXPECT_EQ(Row(), "1 5 2 6 3 7 4 ");
}

// Saves a grid of two parts as text, takes the records that tie them out of it and opens it again.
// A new axis in the first part must still move the number beyond the shared axis from 4 to 5.
TEST_F(ChangedParts, KeepTheirTieInOlderDrawings) {
  const CString plan = TempFolder() + L"parts.dxf";
  Run(Grid({0, 3000, 6000, 9000}, {0, 6000, 9000}) + L"run SAVEAS \"" + plan + L"\"");
  std::stringstream text;
  text << std::ifstream(HostPath(plan)).rdbuf();
  std::string old = text.str();
  // DXF is written in pairs of lines, a group code and its value. The cut starts at the code 300
  // and ends after the line with lastNumberBefore, so whole pairs go; half a pair would shift the
  // reading of all that follows.
  for (size_t at; (at = old.find("300\nlastAxisBefore=")) != old.npos;)
    old.erase(at, old.find('\n', old.find("lastNumberBefore=", at)) + 1 - at);
  // The stream is a temporary that closes at the end of this statement, so the file is complete
  // before it is opened.
  std::ofstream(HostPath(plan)) << old;
  Run(L"run OPEN \"" + plan + L"\"\nrun TInsAxis\npt 0,3000\npt 1500,3000\nesc");
  EXPECT_EQ(Row(), "1 2 3 4 5 ");
}

TEST_F(ChangedParts, AreNumberedLikeOneGrid) {
  // Odd seeds take rays, and seeds with a remainder of 2 or 3 by 4 change numbers alone. Twenty
  // seeds in a row thus give each of the four combinations five times, and a failing seed can be
  // repeated.
  for (int seed = 20; seed < 40; seed++) {
    std::mt19937 random(seed);
    const auto below = [&](size_t count) { return static_cast<int>(random() % count); };
    areRays = seed % 2;
    const bool hasNumbersAlone = seed % 4 > 1;  // axes are added and deleted, or just their numbers
    std::vector<double> places;
    for (int i = 0; i < 8; i++) places.push_back(3000 * i);
    // The inner ends come from places 1 to 3 and 4 to 6 of 0 to 7, so they always rise and each of
    // the three parts has at least one bay. drawn keeps the first state, since places follows the
    // changes.
    const std::vector<double> whole = {places[0], places[7]},
                              parts = {places[0], places[1 + below(3)], places[4 + below(3)], places[7]},
                              drawn = places;
    // The grid lies turned beside its copy.
    const wchar_t* const all = L"window -90000,-90000 90000,90000\nenter\n";
    // The copy lies 200000 away, outside the window, so only the first grid is turned. The
    // coordinate system turns by the same 70°, and the points below still meet it.
    CString changes = L"run COPY\n" + CString(all) + L"pt 0,0\npt 0,200000\nrun ROTATE\n" + all +
                      L"pt 0,0\ntext 70\nrun UCS Z 70\n";
    // Stops at two axes, so a deletion never leaves fewer than that.
    for (int i = 0; i < 6 && places.size() > 2; i++) {
      const int at = below(places.size());
      const CString frame = Point(places[at] - 50, 9700) + Point(places[at] + 50, 9900);
      switch (below(5)) {
        case 0:
        case 1: {
          // 0 is a bay before the first axis, the size one after the last, and others halve a bay:
          // between 3000 and 6000 the new axis stands at 4500.
          const size_t gap = below(places.size() + 1);
          const double place = gap == 0               ? places[0] - 3000
                               : gap == places.size() ? places.back() + 3000
                                                      : (places[gap - 1] + places[gap]) / 2;
          changes += (hasNumbersAlone ? L"run TAddLabel\n" + Point(places[at], 7500)
                                      : L"run TInsAxis\n" + Point(places[at])) +
                     Point(place) + L"esc\n";
          // places stays sorted, as the gaps and outer bays of later rounds are worked out from
          // it.
          places.insert(places.begin() + gap, place);
          break;
        }
        case 2:
          changes += hasNumbersAlone ? L"run TDelLabel\n" + frame + L"enter\n"
                                     : L"run TDelAxis\npick " + At(places[at], 3000) + L"\nenter\n";
          places.erase(places.begin() + at);
          break;
        case 3:
          changes += L"run TReAxisNo\n" + Point(places[0], 9800) + L"text 7\n";
          break;
        default:
          changes += L"run DEzAxisNo\ndlg 52025 choose 52030 on click 52029\n" + frame + L"esc\n";
      }
    }
    // The same script runs on both drawings, so the grid with one set of numbers supplies the
    // expected result.
    EXPECT_EQ(Numbers(Grid(drawn, parts) + changes), Numbers(Grid(drawn, whole) + changes))
        << seed << changes;
  }
}
