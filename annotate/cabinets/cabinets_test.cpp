// Rows of cabinets.
#include <gmock/gmock.h>

#include <cmath>

#include "annotate/cabinets/cabinet_run.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/polyline.h"
#include "platform/kernel/services/guards.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::SizeIs;

// Checks division and corners by direct calls, and the whole command by scripts that answer its
// prompts and work dialog 57215. Expected numbers are millimetres unless a test sets metres. A
// drawn run adds two polylines, the outer outline first, so outlines 0 and 2 are the outer ones of
// the first two runs.
class Cabinets : public ModuleTest {
 protected:
  // Both widths are set alike, so fixed alone chooses the rule. The run's values stand in the
  // order of its members: start, direction, side, length, depth, takesRest.
  static std::vector<int> Edges(double length, bool fixed, double width, bool takesRest = false) {
    CabinetSettings settings;
    settings.IsGroupCab = 1;
    settings.GroupMode = !fixed;
    settings.RegularWidth = settings.MaxWidth = width;
    std::vector<int> edges;
    for (const double edge : DivideCabinets({{}, 0, 0, length, 600, takesRest}, settings))
      edges.push_back(static_cast<int>(std::lround(edge)));
    return edges;
  }
};

TEST_F(Cabinets, DivideTheirRun) {
  EXPECT_THAT(Edges(2000, true, 600), ElementsAre(30, 630, 1230, 1830));
  EXPECT_THAT(Edges(2000, true, 600, true), ElementsAre(30, 630, 1230, 1970));
  EXPECT_THAT(Edges(700, true, 800), ElementsAre(30, 830));
  EXPECT_THAT(Edges(2000, false, 600), ElementsAre(30, 515, 1000, 1485, 1970));
  // The room of 1800 is exactly three widths, where a rounding slip could make a fourth cabinet.
  EXPECT_THAT(Edges(1860, false, 600), ElementsAre(30, 630, 1230, 1830));
  // Two margins of 30 use up the whole length.
  EXPECT_THAT(Edges(60, false, 600), ElementsAre());
  // Over three thousand million cabinets: past the limit, and more than a 32-bit int can count.
  for (const bool isFixed : {true, false}) EXPECT_THAT(Edges(2e12, isFixed, 600), ElementsAre());
}

TEST_F(Cabinets, OneRunFillsEachCorner) {
  ZYGePoly2D path;
  for (const auto& [x, y] : {std::pair{0, 0}, {4000, 0}, {4000, 3000}, {7000, 3000}})
    path.AppendNode(TADSGePoint3d(x, y));
  const auto places = [&](bool left) {
    std::vector<CString> runs;
    // The default settings have no group, so a leg is not shortened before an inside corner.
    for (const CabinetRun& run : RunsAlongPath(path, left, CabinetSettings())) {
      const CString text = Formatted(L"%.0f,%.0f %.0f", run.start.x, run.start.y, run.length);
      runs.push_back(text);
    }
    return runs;
  };
  // The cabinets stand within the first corner and round the second one; on the other side it is the reverse.
  EXPECT_THAT(places(true), ElementsAre(L"0,0 4000", L"4000,600 3000", L"4000,3000 3000"));
  // The first leg goes 600 round its corner, 4000 + 600; the last starts 600 in, which leaves 2400
  // of 3000.
  EXPECT_THAT(places(false), ElementsAre(L"0,0 4600", L"4000,0 3000", L"4600,3000 2400"));
  // The closing piece from 7000,3000 back to 0,0 makes the fourth run.
  path.SetClosed(1);
  EXPECT_THAT(places(true), SizeIs(4));
}

TEST_F(Cabinets, StandWhereTheyAreDragged) {
  // 57221 is a style without diagonals, 57228 the rectangle and 57231 the path. The path drag is
  // given up and adds no outlines.
  Run(L"run TArrangeCabinets\npt 0,0\ntext F\npt 2000,0\ndlg 57215 click 57221 click 57228\npt 0,3000\npt "
      L"600,5000\n"
      L"dlg 57215 click 57231\npick 0,3000\nesc\nesc");
  const auto outlines = EntitiesOf<AcDbPolyline>();
  ASSERT_THAT(outlines, SizeIs(4));
  AcDbExtents first, second;
  outlines[0]->getGeomExtents(first);
  outlines[2]->getGeomExtents(second);
  // F has put the first run below its line, so it reaches down by the depth of 600.
  EXPECT_NEAR(first.minPoint().y, -600, 1e-6);
  EXPECT_NEAR(second.maxPoint().y, 5000, 1e-6);
  // A click takes the whole run.
  Run(L"run ERASE\npick 1000,0\nenter");
  EXPECT_THAT(EntitiesOf<AcDbPolyline>(), SizeIs(2));
}

TEST_F(Cabinets, StandStraightWithF8On) {
  const ScopedVariable ortho(L"ORTHOMODE", 1);
  // The pointer is 190 off the axis, yet the typed 4500 is measured along it. The second run is
  // clicked 200 off and still lies at 3000.
  Run(L"run TArrangeCabinets\nclick 0,0\nmove 4700,190\ntext 4500\nclick 0,3000\nclick 4500,3200\nesc");
  const auto outlines = EntitiesOf<AcDbPolyline>();
  ASSERT_THAT(outlines, SizeIs(4));
  for (const auto& [outline, line] : {std::pair{outlines[0], 0}, {outlines[2], 3000}}) {
    AcDbExtents place;
    outline->getGeomExtents(place);
    EXPECT_NEAR(place.maxPoint().x, 4500, 20);
    EXPECT_NEAR(place.minPoint().y, line, 20);
    EXPECT_NEAR(place.maxPoint().y, line + 600, 20);
  }
}

TEST_F(Cabinets, FollowTheirDialog) {
  // What is typed counts for the next pick, and the side stays for further runs.
  Run(L"run TArrangeCabinets\ndlg 57215 click 57216 click 57227 type 57223 750\npt 0,0\ntext F\npt 2000,0\n"
      L"dlg 57215 type 57223 600.5.5\npt 0,3000\nbox 1\npt 2000,3000\n"
      L"dlg 57215 expect 57223 \"750\" click 57222\npt 0,0\npt 433.3,433.3\ndlg 57215 expect 57223 "
      L"\"613\"\nesc");
  // 600.5.5 is no number, so the second run keeps 750. The depth picked afterwards is the diagonal
  // of 433.3 by 433.3, about 612.8, which is rounded to 613.
  const auto outlines = EntitiesOf<AcDbPolyline>();
  ASSERT_THAT(outlines, SizeIs(4));
  for (const auto& [outline, line] : {std::pair{outlines[0], 0}, {outlines[2], 3000}}) {
    AcDbExtents place;
    outline->getGeomExtents(place);
    EXPECT_NEAR(place.minPoint().y, line - 750, 1e-6);
    EXPECT_NEAR(place.maxPoint().y, line, 1e-6);
  }
}

TEST_F(Cabinets, AreDashedAlikeInEveryUnit) {
  for (const double unit : {1.0, 0.001}) {
    Run(CString(L"run NEW\nset METRES ") + (unit < 1 ? L"1" : L"0") + L"\nset LTSCALE 10\n" +
        L"run TArrangeCabinets\ndlg 57215 click 57217 click 57227\npt 0,0\n" +
        (unit < 1 ? L"pt 2,0" : L"pt 2000,0") + L"\nesc");
    const auto outlines = EntitiesOf<AcDbPolyline>();
    ASSERT_THAT(outlines, SizeIs(2));
    const auto* const dashes = AcDbLinetypeTableRecord::cast(LiveObject(outlines[0]->linetypeId()));
    ASSERT_TRUE(dashes);
    // The dash, the entity's scale and LTSCALE, here 10, multiply to the length seen: 150 in
    // millimetres and 0.15 in metres.
    EXPECT_NEAR(dashes->Pattern()[0] * outlines[0]->linetypeScale() * 10, 150 * unit, 1e-6);
  }
}
