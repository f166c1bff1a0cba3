// Axes that go into a numbered grid or out of it: it then looks as if it had been numbered so from the start.
#include <gmock/gmock.h>

#include <set>

#include "annotate/axis/lines/crossing_axes.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/axis/axis_label_set.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "testing/module_test.h"

// Tests write command scripts as strings, run them and compare what then stands in the drawing:
// mostly a changed grid on one side and the same grid numbered in one go on the other.
class ChangedGrid : public ModuleTest {
 protected:
  static CString Line(const TADSGePoint3d& from, const TADSGePoint3d& to) {
    return Formatted(L"run LINE %.10g,%.10g %.10g,%.10g .\n", from.x, from.y, to.x, to.y);
  }
  // Upright axes run from y -1000 to 6000 across two level ones at 0 and 5000, so each reaches
  // 1000 past the outer crossings, and a grid has two lines more than places.
  static CString Axes(const std::vector<double>& places) {
    CString steps =
        L"run LAYER M DOTE .\n" + Line({-9000, 0}, {45000, 0}) + Line({-9000, 5000}, {45000, 5000});
    for (const double x : places) steps += Line({x, -1000}, {x, 6000});
    return steps;
  }
  // Upright axes at these places, numbered.
  static CString Straight(const std::vector<double>& places) {
    const CString steps = Axes(places);
    // At y 2000 the pick lies between the level axes, so it meets the first upright one and no
    // crossing.
    const CString pick =
        Formatted(L"run TAxisDim\npt %g,2000\ndlg 1017 type 1032 \"1\" click 1\n", places[0]);
    return steps + pick;
  }
  // The same, numbered in parts, each of which shares its first axis with the one before.
  static CString InParts(const std::vector<double>& places, const std::vector<double>& shared) {
    CString steps = Axes(places) + L"run TAxisDim2p\ndlg 6100 click 1074 choose 1088 off\n";
    double from = places.front();
    // One pass more than there are shared places: with 0 to 12000 and {6000} the parts are 0 to
    // 6000 and 6000 to 12000.
    for (size_t i = 0; i <= shared.size(); i++) {
      const double to = i < shared.size() ? shared[i] : places.back();
      const CString part = Formatted(L"pt %g,-500\npt %g,-500\nenter\ndlg 6100 choose 1088 on\n", from, to);
      steps += part;
      from = to;
    }
    return steps + L"esc\n";
  }
  static CString Rays(const wchar_t* around, const std::vector<double>& degrees, const wchar_t* answer) {
    CString steps = CString(L"run LAYER M DOTE .\n") + around;
    // Rays run from 7000 to 9000, across an arc or ring of radius 8000; the pick at 8500 then lies
    // outside it, on the first ray alone.
    for (const double angle : degrees)
      steps += Line(PointAt({}, angle * M_PI / 180, 7000), PointAt({}, angle * M_PI / 180, 9000));
    const auto pick = PointAt({}, degrees[0] * M_PI / 180, 8500);
    const CString number = Formatted(L"run TAxisAng\npt %.10g,%.10g\n%sdlg 1017 type 1032 \"1\" click 1\n",
                                     pick.x, pick.y, answer);
    return steps + number;
  }

  // Numbers with the places of their circles, and rows of dimensions, in no order.
  static std::multiset<std::string> Picture(const CString& steps) {
    // Each picture begins with a new drawing, so a later EntitiesOf in a test sees what the last
    // Picture or Settled left.
    acDocManager->New();
    const int snaps = GetShortVariable(L"OSMODE"), ortho = GetShortVariable(L"ORTHOMODE");
    // Scripts give their points in a system turned by 30°, while the picture is read in world
    // coordinates: a point at (0, 2000) stands at about (-1000, 1732).
    Run(L"run UCS Z 30");
    Run(steps);
    Run(L"run UCS W");
    std::multiset<std::string> picture;
    const auto add = [&](const CString& what, const TADSGePoint3d& a, const TADSGePoint3d& b) {
      CString text = Formatted(L"%s at %.0f,%.0f %.0f,%.0f", what, a.x, a.y, b.x, b.y);
      // A first coordinate of -0.3 is printed as -0, and would differ from a 0 in the other
      // picture.
      text.Replace(L"-0,", L"0,");
      picture.insert(ToUtf8(text.Std()));
    };
    for (const auto* set : EntitiesOf<TDbAxisLabelSet>()) {
      EXPECT_EQ(set->m_nEditing, 0);
      // A number is shown only where both masks have the bit of the side: with 3 for the set and 2
      // for the axis, side 1 alone is added.
      for (int i = 0; i < set->GetAxisNum(); i++)
        for (const int side : {0, 1})
          if (set->GetVisSides() & set->GetAxisVisSides(i) & (1 << side))
            add(set->GetLabel(i), set->GetLabelCenter(i, side), {});
    }
    for (const auto* row : EntitiesOf<TDbDimension2>()) {
      CString lengths;
      for (int i = 0; i < row->GetSegmentNum(); i++) {
        const auto place = row->GetTextPos(i);
        lengths += row->GetText(i) + Formatted(L" (%.0f,%.0f) ", place.x / 10, place.y / 10);
      }
      add(lengths, row->GetDimCurve().StartPoint(), row->GetDimCurve().EndPoint());
    }
    EXPECT_EQ(GetShortVariable(L"OSMODE"), snaps);
    EXPECT_EQ(GetShortVariable(L"ORTHOMODE"), ortho);
    return picture;
  }
  // Numbers of dimensions step aside for what stands when their row changes; here they do so for all that
  // stands in the end.
  static std::multiset<std::string> Settled(const CString& steps) {
    return Picture(steps + L"\nrun TDimAdjust ALL .");
  }
};

TEST_F(ChangedGrid, AxesGoIn) {
  const CString insert = L"run TInsAxis\ndlg 1155 click 1310\n";
  // Both inserts below must end in this grid: 6300 between 6000 and 9000, and 9000 behind 6300,
  // although the reference picked there is the axis at 0.
  const auto straight = Straight({0, 3000, 6000, 6300, 9000});
  EXPECT_EQ(Picture(Straight({0, 3000, 6000, 9000}) + insert + L"pt 6000,2000\npt 6300,0\nesc"),
            Picture(straight));
  EXPECT_EQ(Picture(Straight({0, 3000, 6000, 6300}) + insert + L"pt 0,2000\npt 9000,0\nesc"),
            Picture(straight));

  const wchar_t* const arc = L"run ARC 8000,0 0,8000 -8000,0\n";
  const auto rays = Rays(arc, {0, 30, 90, 180}, L"");
  EXPECT_EQ(Picture(Rays(arc, {0, 90, 180}, L"") + insert + L"pt 8500,0\ntext 30\nesc"), Picture(rays));
  EXPECT_EQ(Picture(Rays(arc, {0, 30, 90}, L"") + insert + L"pt 0,8500\npt -8500,0\nesc"), Picture(rays));
  const wchar_t* const ring = L"run CIRCLE 0,0 8000\n";
  EXPECT_EQ(Picture(Rays(ring, {0, 90, 180}, L"enter\n") + insert + L"pt 0,8500\ntext 150\nesc"),
            Picture(Rays(ring, {0, 90, 180, 240}, L"enter\n")));

  const auto arcs = [](const std::vector<double>& radii) {
    CString steps = L"run LAYER M DOTE .\n" + Line({3000, 0}, {13000, 0}) + Line({0, 3000}, {0, 13000});
    for (const double radius : radii) {
      const auto middle = PointAt({}, M_PI / 4, radius);
      const CString arc = Formatted(L"run ARC %g,0 %.10g,%.10g 0,%g\n", radius, middle.x, middle.y, radius);
      steps += arc;
    }
    return steps + L"run TAxisDim\npt 2828.427125,2828.427125\ndlg 1017 click 1\n";
  };
  // For arcs the typed number is the new radius: 8000 counted from the picked arc of 4000 would
  // give 12000, which is there already. The pick is that arc at 45°, since 4000 times cos 45° is
  // 2828.43.
  EXPECT_EQ(Picture(arcs({4000, 12000}) + insert + L"pt 2828.427125,2828.427125\ntext 8000\nesc"),
            Picture(arcs({4000, 8000, 12000})));
}

TEST_F(ChangedGrid, ATypedDistanceCountsSquareToTheReferenceInATurnedGridToo) {
  // Free, on the end of an axis, and farther along the reference than across it.
  for (const wchar_t* const pointer : {L"1657,1631", L"2819,-1026", L"2300,4200"}) {
    // The pick is the point (0, 2000) of the first axis after the turn by -20°. The last pointer
    // lies about 725 across from it and 2733 along, yet the text has to be 1200.
    Picture(Straight({0, 3000}) +
            L"run ROTATE ALL . 0,0 -20\nrun ZOOM A\nrun TInsAxis\npt 684.040,1879.385\nmove " + pointer +
            L"\ntext 1200\nesc");
    EXPECT_EQ(EntitiesOf<TDbDimension2>().at(0)->GetText(0), L"1200");
  }
}

TEST_F(ChangedGrid, GrowsWithItsLastAxis) {
  const CString insert = L"run TInsAxis\ndlg 1155 click 1310 choose 1312 off choose 1313 on\n",
                number = L"dlg 1017 type 1032 \"1\" click 1\n";
  // Both families are numbered, and reach 1 m past each other.
  const auto plan = [&](double left, double right, double top, const std::vector<double>& x,
                        const std::vector<double>& y) {
    CString steps = L"run LAYER M DOTE .\n";
    for (const double at : x) steps += Line({at, -1000}, {at, top});
    for (const double at : y) steps += Line({right, at}, {left, at});
    const CString pick = Formatted(L"run TAxisDim\npt %g,2000\n", x[0]);
    return steps + pick + number + L"run TAxisDim\npt 2000,0\n" + number;
  };
  const auto small = plan(-1000, 4000, 6000, {0, 3000}, {0, 5000});
  // The level axes keep their 1000 past the last upright: they end at 4000 for an axis at 3000,
  // and must end at 10600 after 9000 and 9600 went in.
  EXPECT_EQ(Settled(small + insert + L"pt 3000,2000\npt 9000,2000\npt 9000,2000\npt 9600,2000\nesc"),
            Settled(plan(-1000, 10600, 6000, {0, 3000, 9000, 9600}, {0, 5000})));
  EXPECT_EQ(Settled(small + insert + L"pt 2000,0\npt 2000,7000\nesc"),
            Settled(plan(-1000, 4000, 8000, {0, 3000}, {0, 5000, 7000})));

  // They are long enough when the first one is replaced.
  EXPECT_EQ(Settled(plan(-1000, 7000, 6000, {0, 3000, 6000}, {0, 5000}) +
                    L"run TDelAxis\ndlg 6273 choose 6281 on choose 6274 on\npick 0,2000\nenter\n" + insert +
                    L"pt 3000,2000\npt -600,2000\nesc"),
            Settled(plan(-1600, 7000, 6000, {-600, 3000, 6000}, {0, 5000})));

  const auto fan = [&](double from, double to, const std::vector<double>& degrees, double inner, double outer,
                       const std::vector<double>& radii) {
    const auto at = [](double angle, double radius) { return PointAt({}, angle * M_PI / 180, radius); };
    CString steps = L"run LAYER M DOTE .\n";
    for (const double angle : degrees) steps += Line(at(angle, inner), at(angle, outer));
    for (const double radius : radii) {
      const auto a = at(from, radius), b = at((from + to) / 2, radius), c = at(to, radius);
      const CString arc =
          Formatted(L"run ARC %.10g,%.10g %.10g,%.10g %.10g,%.10g\n", a.x, a.y, b.x, b.y, c.x, c.y);
      steps += arc;
    }
    const auto ray = at(degrees[0], outer - 500), arc = at(degrees[0] + 5, radii[0]);
    const CString picks[] = {Formatted(L"run TAxisAng\npt %.10g,%.10g\n", ray.x, ray.y),
                             Formatted(L"run TAxisDim\npt %.10g,%.10g\n", arc.x, arc.y)};
    return steps + picks[0] + number + picks[1] + number;
  };
  const auto round = fan(0, 60, {0, 30, 60}, 9000, 16000, {10000, 15000});
  // The pick is at 15500 on the ray at 60°, and 30 more give 90°; the arcs, which ended at the
  // last ray, must end at the new one.
  EXPECT_EQ(Settled(round + insert + L"pt 7750,13423.39375\ntext 30\nesc"),
            Settled(fan(0, 90, {0, 30, 60, 90}, 9000, 16000, {10000, 15000})));
  // The pick is on the arc of 15000, at 15°. The new arc of 18000 makes the rays grow from 16000
  // to 19000.
  EXPECT_EQ(Settled(round + insert + L"pt 14488.88739,3882.285677\ntext 18000\nesc"),
            Settled(fan(0, 60, {0, 30, 60}, 9000, 19000, {10000, 15000, 18000})));
}

// The ray reaches 500 inwards of the innermost arc. The same length kept past the new arc of 300
// would put its start 200 beyond the centre, so the start has to stay where it is.
TEST(AddedBayTest, RaysEndInTheCentre) {
  const auto arc = [](double radius) { return ZYGeCurveSegment(ZYGeArc({0, 0}, radius, 0, M_PI / 2)); };
  AddedBay bay({arc(500), arc(4000)}, arc(300));
  const ZYGeCurveSegment ray(arc(300).GetCircle().GetCenterPt(), {5000, 0}, 0);
  bay.KeepOverhang({ray});
  EXPECT_EQ(bay.Grown(ray).StartPoint().x, ray.StartPoint().x);
}

TEST_F(ChangedGrid, ANewAxisIsCutLikeTheOneBesideIt) {
  Picture(Axes({0, 3000}) +
          L"run TAxisDim\npt 0,2000\ndlg 1017 type 1032 \"1\" click 1\nrun TRectClipAxis\npt "
          L"1000,1000\npt 9000,4000\nrun TInsAxis\npt 3000,-500\npt 6000,0\nesc");
  const auto lines = EntitiesOf<AcDbLine>();
  // Clipping leaves the level axes and the one at 0 whole, and cuts the one at 3000 in two: five
  // lines. The new axis adds two more pieces, which are the last.
  ASSERT_EQ(lines.size(), 7u);
  EXPECT_NEAR(lines[5]->startPoint().distanceTo(lines[5]->endPoint()), 2000, 1e-6);
  EXPECT_NEAR(lines[6]->startPoint().distanceTo(lines[6]->endPoint()), 2000, 1e-6);
  // The grid itself holds the whole axis, from -1000 to 6000, not a single piece of 2000.
  EXPECT_NEAR(EntitiesOf<TDbAxisLabelSet>().at(0)->GetAxis(2).GetLength(), 7000, 1e-6);
}

TEST_F(ChangedGrid, AnAxisDrawnByHandMovesNoCircle) {
  // In the expected grid the axis at 6000 ends at y 6000 like its neighbours; those drawn by hand
  // end at 5000, 8800 or 30000, and circles and rows must not follow them.
  const auto grid = Settled(Straight({0, 3000, 6000, 9000}));
  // Up to the last crossing, up to the circles, and through the plan above.
  for (const double top : {5000, 8800, 30000})
    EXPECT_EQ(Settled(Straight({0, 3000, 9000}) + Line({6000, -1000}, {6000, top}) +
                      L"run TAddLabel\ndlg 1156 click 1314\npt 3000,-1300\npt 6000,2000\nesc"),
              grid)
        << top;
}

TEST_F(ChangedGrid, PartsThatShareAnAxisChangeThere) {
  const auto parts = InParts({0, 3000, 6000, 9000, 12000}, {6000});
  const CString join = L"run TLabelMerge\npt 0,-1300\npt 9000,-1300\nenter\n";
  const struct {
    const wchar_t* change;
    double added;
    bool joined;
  } cases[] = {{L"run TInsAxis\ndlg 1155 click 1310\npt 6000,2000\npt 7500,2000\nesc", 7500, false},
               {L"run TInsAxis\npt 6000,2000\ntext @-300,0\nesc", 5700, false},
               {L"run TAddLabel\ndlg 1156 click 1314\npt 6000,-1300\npt 7500,2000\nesc", 7500, false},
               {L"run TInsAxis\npt 6000,2000\npt 7500,2000\nesc", 7500, true},
               {L"edit 0,-1300\ntext A\npt 7500,2000\ntext Y\ntext N\nenter", 7500, true}};
  for (const auto& each : cases) {
    // An axis at 5700 lies before the shared one, so the list is out of order until it is sorted;
    // it then falls to the first part, and 7500 to the second.
    std::vector<double> places = {0, 3000, 6000, each.added, 9000, 12000};
    std::sort(places.begin(), places.end());
    EXPECT_EQ(Settled(parts + (each.joined ? join : CString()) + each.change),
              Settled(InParts(places, {6000})))
        << each.change;
  }
  // The first part takes the next axis as its new end, which gives 0 to 9000 and 9000 to 12000
  // instead of a gap between 3000 and 9000.
  EXPECT_EQ(Settled(parts + L"run TDelAxis\npick 6000,2000\nenter"),
            Settled(InParts({0, 3000, 9000, 12000}, {9000})));
  // With the other end of the second part.
  EXPECT_EQ(Settled(parts + L"run TDelAxis\npick 6000,2000\npick 12000,2000\nenter"),
            Settled(Straight({0, 3000, 9000})));
  // With the whole second part, and beside a row that shows a window.
  const CString twoAndOne = InParts({0, 3000, 6000, 9000}, {6000}),
                window = L"run TDimMP 0,-500 6750,-500 100,-800 8250,-500 9000,-500 .\n";
  EXPECT_EQ(Settled(twoAndOne + L"run TDelAxis\npick 6000,2000\npick 9000,2000\nenter"),
            Settled(Straight({0, 3000})));
  // The window row must come out the same whether it was there before the axis went or is drawn
  // afterwards.
  EXPECT_EQ(Settled(twoAndOne + window + L"run TDelAxis\npick 6000,2000\nenter"),
            Settled(Straight({0, 3000, 9000}) + window));
}

TEST_F(ChangedGrid, CirclesMakeRoomForEachOtherAnew) {
  // The axis at 3500 first squeezes in between 3000 and 3900; once 3000 is gone, the circles must
  // stand as if it had never been there.
  EXPECT_EQ(Settled(Straight({0, 3000, 3900, 6900}) +
                    L"run TInsAxis\npt 3000,2000\npt 3500,2000\nesc\nrun TDelAxis\npick 3000,2000\nenter"),
            Settled(Straight({0, 3500, 3900, 6900})));
  const auto crowded = Straight({0, 1200, 1500, 1800, 2100}),
             grown = Straight({0, 1200, 1500, 1800, 2100, 2300});
  EXPECT_EQ(Settled(crowded + L"run TInsAxis\npt 2100,2000\npt 2300,2000\nesc"), Settled(grown));
  EXPECT_EQ(Settled(crowded + L"edit L\ntext A\npt 2300,2000\ntext Y\ntext N\nenter"), Settled(grown));
  // Beside a hidden one, too.
  const CString hide =
      L"run TShowLabel\ndlg 52020 choose 52021 on click 52022\npt 2500,-5000\npt 3200,-2500\nesc\n";
  // The hiding window covers x 2500 to 3200, so it takes the circle at 3000 and spares the one at
  // 3900, beside which 4200 goes in.
  EXPECT_EQ(
      Settled(Straight({0, 3000, 3900, 6900}) + hide + L"run TInsAxis\npt 3900,2000\npt 4200,2000\nesc"),
      Settled(Straight({0, 3000, 3900, 4200, 6900}) + hide));
}

TEST_F(ChangedGrid, SingleNumbersBesideOthersStayAlone) {
  const CString single = L"run TAxisDimp\ndlg 6016 click 1149 type 1152 \"Z\"\npt 3000,-500\nesc\n";
  // The single Z at 3000 stays on its own: the axis at 4500 goes into the row, and the result is
  // the same as with Z added last.
  EXPECT_EQ(Settled(Straight({0, 3000, 6000}) + single + L"run TInsAxis\npt 3000,2000\npt 4500,2000\nesc"),
            Settled(Straight({0, 3000, 4500, 6000}) + single));
}

TEST_F(ChangedGrid, WhatLiesOnLockedLayersStaysWhole) {
  const auto grid = Straight({0, 3000, 6000});
  const auto whole = Picture(grid);
  EXPECT_EQ(Picture(grid + L"run LAYER LO DOTE .\nrun TDelAxis\npick 3000,2000\nenter"), whole);
  EXPECT_EQ(Picture(grid + L"run LAYER LO AXIS_TEXT .\nrun TDelLabel\npt 2500,-5000\npt 3500,-2500\nenter"),
            whole);
  EXPECT_TRUE(HasPrinted(L"该对象所在的图层已锁定"));
}

TEST_F(ChangedGrid, AOneSidedNumberAndItsPointStandWhereTheUserPoints) {
  Picture(Straight({0, 3000}) +
          L"run TInsAxis\ndlg 1155 click 1311 click 1312\npt 3000,2000\npt 4000,6000\n"
          L"dlg 1155 click 1310 click 1312\nesc");
  const auto* const set = EntitiesOf<TDbAxisLabelSet>().at(0);
  EXPECT_EQ(set->GetLabel(2), L"1/2");
  EXPECT_EQ(set->GetAxisVisSides(2), 2);
  // One row has only the span from 0 to 3000; the row on the other side also has the new one, from
  // 3000 to 4000.
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(0)->GetSegmentNum(), 1);
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(2)->GetSegmentNum(), 2);
}

TEST_F(ChangedGrid, AxesGoOut) {
  const auto pick = [](const wchar_t* command, const wchar_t* steps) { return CString(command) + steps; };
  const wchar_t* const axes = L"run TDelAxis\ndlg 6273 choose 6281 on choose 6274 on\n";
  const wchar_t* const numbers = L"run TDelLabel\ndlg 6273 choose 6281 on choose 6274 on\n";
  // The numbers run on from 1 without a gap, so what is left after the removals must read 1, 2, 3.
  const auto rest = Picture(Straight({0, 6000, 9000}));
  const auto whole = Straight({0, 300, 6000, 9000, 12000});
  EXPECT_EQ(Picture(whole + pick(axes, L"pick 300,2000\npick 12000,2000\nenter")), rest);
  EXPECT_EQ(
      Picture(whole + pick(numbers, L"pt 400,-9000\npt 900,-2000\npt 11000,-9000\npt 13000,-2000\nenter")),
      rest);
  // Two level axes and all five uprights: taking numbers off leaves the lines in place.
  EXPECT_EQ(EntitiesOf<AcDbLine>().size(), 7u);
  EXPECT_EQ(Picture(whole + pick(numbers, L"pt 400,-9000\npt 900,-2000\nesc")), Picture(whole));
  EXPECT_EQ(Picture(Straight({-500, 0, 6000, 9000}) + pick(axes, L"pick -500,2000\nenter") +
                    L"\nedit L\ntext R\npt 0,-3800\ntext 1\nenter"),
            rest);
  const wchar_t* const ring = L"run CIRCLE 0,0 8000\n";
  EXPECT_EQ(Picture(Rays(ring, {0, 90, 180, 240}, L"enter\n") + pick(axes, L"pick 0,8500\nenter")),
            Picture(Rays(ring, {0, 180, 240}, L"enter\n")));
  // The ring then begins at its next axis; the numbers stay.
  Picture(Rays(ring, {0, 90, 180, 240}, L"enter\n") + pick(axes, L"pick 8500,0\nenter"));
  // From 90° the steps are 90°, 60° and, from 240° round to 90° again, 210°.
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(0)->GetText(2), L"210°");
  EXPECT_EQ(EntitiesOf<TDbDimension2>().at(1)->GetText(0), L"360°");
  // Nothing remains of a grid without axes, and numbers stay where a piece of the axis does.
  EXPECT_TRUE(Picture(Straight({0, 3000}) + pick(axes, L"pick 0,2000\npick 3000,2000\nenter")).empty());
  // Two axes with a number at each end make four, and two rows on each side make four more. The
  // erased line overlapped the axis at 0, so a piece of that axis still stands.
  EXPECT_EQ(Picture(L"run LAYER M DOTE .\n" + Line({0, 4000}, {0, 9000}) + Straight({0, 3000}) +
                    pick(axes, L"pick 0,8000\nenter"))
                .size(),
            8u);
}

TEST_F(ChangedGrid, AnotherFirstAxisTakesTheNumberThatBecameFree) {
  const CString grid = Straight({0, 3000, 6000}),
                insert = L"run TInsAxis\ndlg 1155 click 1310 choose 1312 off\n",
                remove = L"run TDelAxis\ndlg 6273 choose 6281 on choose 6274 on\npick 0,2000\nenter\n";
  // Without the axis at 0 the row starts with 2, and the one at -600 goes before it as 1 instead
  // of pushing the others up.
  EXPECT_EQ(Picture(grid + remove + insert + L"pt 3000,2000\npt -600,2000\nesc"),
            Picture(Straight({-600, 3000, 6000})));
  // Only once, and not when the row was numbered anew.
  EXPECT_EQ(Picture(grid + remove + insert + L"pt 3000,2000\npt 0,2000\npt 0,2000\npt -3000,2000\nesc"),
            Picture(Straight({-3000, 0, 3000, 6000})));
  EXPECT_EQ(Picture(grid + remove + L"run TReAxisNo\npt 3000,-3800\ntext 1\n" + insert +
                    L"pt 3000,2000\npt 0,2000\nesc"),
            Picture(grid));
}

TEST_F(ChangedGrid, TheWholeLengthThenEndsAtTheNextPoint) {
  const CString grid = Straight({0, 3000, 6000, 9000}),
                remove = L"run TDelAxis\ndlg 6273 choose 6281 on choose 6274 on\n";
  // In the eaves case, 6000 to 10500 leaves 4500. In the window case the row loses 6000 but not
  // 3000, where the window begins, and 3000, 1200 and 4800 still add up to 9000.
  const struct {
    CString steps;
    std::vector<CString> rows;  // on the lower side
  } cases[] = {
      // Its number is hidden, but it has its point.
      {L"run TShowLabel\ndlg 52020 choose 52021 on click 52022\npt 5500,-5000\npt 6500,-2500\nesc\n" +
           remove + L"pick 9000,2000\nenter",
       {L"3000 3000 ", L"6000 "}},
      {L"run TDelLabel\ndlg 6273 choose 6281 off\npt 8500,-5000\npt 9500,-2500\nenter\n" + remove +
           L"pick 0,2000\nenter",
       {L"3000 3000 ", L"6000 "}},
      // As far as the eaves.
      {L"run TDimMP 0,-1000 10500,-1000 100,-3400 .\n" + remove + L"pick 0,2000\npick 3000,2000\nenter",
       {L"3000 ", L"3000 ", L"4500 "}},
      // Where a window begins at an axis, its row keeps the point.
      {L"run WALL . . . 0,0 9000,0 .\nrun OPENING 1 3600,0 1200 1500 900 0 .\nrun TDimMP 0,-1000 3000,-1000 "
       L"100,-1300 4200,-1000 6000,-1000 9000,-1000 .\n" +
           remove + L"pick 3000,2000\npick 6000,2000\nenter",
       {L"9000 ", L"9000 ", L"3000 1200 4800 "}},
      // A number on the upper side alone has no point here.
      {L"run TInsAxis\ndlg 1155 click 1311 choose 1312 off\npt 9000,5900\npt 8000,5900\nesc\n" + remove +
           L"pick 9000,2000\nenter",
       {L"3000 3000 ", L"6000 "}},
      // The last axis before has its number on the other side only.
      {L"run TInsAxis\ndlg 1155 click 1311 choose 1312 off\npt 9000,5900\npt 9900,5900\ndlg 1155 click 1310\n"
       L"pt 9000,2000\npt 12000,2000\nesc",
       {L"3000 3000 3000 3000 ", L"12000 "}},
  };
  for (const auto& each : cases) {
    Picture(grid + each.steps);
    std::vector<CString> rows;
    for (const auto* row : EntitiesOf<TDbDimension2>()) {
      CString lengths;
      for (int i = 0; i < row->GetSegmentNum(); i++) lengths += row->GetText(i) + L" ";
      const AcGePoint3d end = row->GetDimCurve().StartPoint();
      // The vector is the upward direction of the system turned by 30°, so a negative product
      // means a start below y 0 there, which is the lower side.
      if (AcGeVector3d(end.x, end.y, 0).dotProduct({-0.5, std::sqrt(0.75), 0}) < 0) rows.push_back(lengths);
    }
    EXPECT_EQ(rows, each.rows) << each.steps;
  }
}

TEST_F(ChangedGrid, SubNumbersThatNowLeadCountDown) {
  // The axis at 3000 is renamed 1/1, the first after 1. When 1 goes there is nothing before it to
  // count from, so it counts back from 3 as 1/03.
  Picture(Straight({0, 3000, 6000}) +
          L"edit L\ntext N\npt 3000,-3800\ntext 1/1\nenter\nrun TDelAxis\npick 0,2000\nenter");
  const auto* const set = EntitiesOf<TDbAxisLabelSet>().at(0);
  EXPECT_EQ(set->GetLabel(0), L"1/03");
  EXPECT_EQ(set->GetLabel(1), L"3");
}
