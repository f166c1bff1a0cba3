// Where numbers go, in millimetres on paper.
#include "platform/kernel/entities/dimension/number_places.h"

#include <gtest/gtest.h>

namespace {

// A chain along the x axis over what it measures, with its lines.
struct Chain : ChainOfNumbers {
  std::vector<DrawnBox> drawn;
  explicit Chain(const std::vector<double>& intervals) {
    scale = 1, gap = 1, extensionBeyond = 2.5, rowDistance = 8, length = 0, growsLeft = true;
    for (const double interval : intervals) {
      AddLine({length, -10}, {length, extensionBeyond});
      const double middle = length + interval / 2;
      // Each number starts out 7 wide and 3.5 high, so it counts as narrow in an interval shorter
      // than 7.
      numbers.push_back({{{middle, 0}}, middle, interval, 7, 3.5, 7, true, false, {}});
      length += interval;
    }
    AddLine({length, -10}, {length, extensionBeyond});
    AddLine({0, 0}, {length, 0});
  }
  // What comes back is a reference, so a temporary chain must be copied before its expression
  // ends, as the cases and the lambda below do.
  Chain& AddLine(const TADSGePoint3d& from, const TADSGePoint3d& to, DrawnBox::Kind kind = DrawnBox::Line) {
    const AcGeVector3d way = to - from;
    drawn.push_back({kind, {(from + to) / 2, way.normal(), way.length() / 2, 0}});
    return *this;
  }
};

}  // namespace

TEST(NumberPlaces, EachStandsAtItsOwnInterval) {
  // Centres of the rows: gap 1 and half the height, 1.75, make 2.75; 2.5 + 0.4 + 1.75 make 4.65.
  // Another 3.5 + 0.5, for the numbers passed over, makes 6.75 and 8.65.
  constexpr double kUsual = 2.75, kPastExtension = 4.65, kOverNumbers = 6.75, kOverThat = 8.65;
  // The line at 5 cuts the row at 4.65, which spans 2.9 to 6.4, but only touches the one at 6.75,
  // which begins at 5.
  const auto inARoom = [] { return Chain({4, 20}).AddLine({-30, 5}, {40, 5}); };
  Chain withOneByHand({20, 4, 20}), withoutRow = inARoom(), ring({4, 20}), full({12, 4, 12});
  withOneByHand.numbers[0].stays = true;
  withOneByHand.numbers[0].place = {12, kPastExtension};
  withoutRow.movesInRow = false;
  // With no end to go past, the first number moves by 1.5 instead: its box then spans 0 to 7 and
  // no longer covers the outer extension line at 0.
  ring.isRing = true;
  for (const int i : {0, 2}) full.numbers[i].stays = true, full.numbers[i].place = {0, kUsual};
  const auto addText = [](Chain& chain, const TADSGePoint3d& centre, double halfWidth, double halfHeight) {
    chain.drawn.push_back({DrawnBox::Text, {centre, AcGeVector3d::kXAxis, halfWidth, halfHeight}});
  };
  // Between these texts only -0.5 to 5 stays free, which leaves just the usual row, from 1 to 4.5.
  for (const double y : {-50.5, 55.0}) addText(full, {22, y}, 60, 50);
  // Lines of outer rows run through.
  Chain crossed({20, 5, 20}), betweenLines({30, 4, 30}), besideText({20, 12, 20});
  crossed.numbers[1].width = crossed.numbers[1].widthInMiddle = 5;
  for (const double x : {20.0, 22.5, 25.0}) crossed.AddLine({x, -30}, {x, 30});
  for (const double x : {30.0, 34.0}) betweenLines.AddLine({x, -30}, {x, 30});
  // This shuts the side below, where 4 for the row, 11 for the way and 24 for the next interval
  // would beat 60 for standing on lines.
  addText(betweenLines, {32, -50.5}, 60, 50);
  besideText.AddLine({32, -30}, {32, 30});
  // The text ends at 23.7. Moved by 2, the number spans 24.5 to 31.5: being 0.8 from the text
  // costs 30, touching the line at 32 would cost 60.
  addText(besideText, {18.7, 0}, 5, 30);
  Chain narrower({5, 20});
  narrower.numbers[0].widthInMiddle = 4.4;
  Chain taken = narrower;
  // Outside, the number has its full width of 7 again: at -6 it would end on the extension line at
  // 0, so it takes the next step, -6.5.
  addText(taken, {2.5, 0}, 0.5, 30);
  // Room is left only between the numbers of the chain and another row.
  Chain overRow({20, 4, 20});
  for (const double x : {20.0, 24.0}) overRow.AddLine({x, -30}, {x, 30});
  for (const double x : {2.0, 42.0}) addText(overRow, {x, -1.5}, 15, 0.3);
  addText(overRow, {22, -58.3}, 60, 50);
  // The row at -4.65 clears the texts but ends 1.6 above this line, nearer than 2, so a number in
  // the next interval there costs 100 instead of 24.
  overRow.AddLine({0, -8}, {44, -8}, DrawnBox::DimensionLine);
  // Two walls with a gap between them, beside the row of their axes.
  Chain joint({6, 1, 1, 1, 6});
  for (const int i : {0, 4}) joint.numbers[i].width = joint.numbers[i].widthInMiddle = 6;
  for (ChainNumber& number : joint.numbers) number.isLeft = false;
  for (const double x : {6.0, 9.0}) joint.AddLine({x, -30}, {x, 30});
  // Both kinds are needed: lying on it costs 60 as a line and 100 more as another's row. The row
  // at 6.75, from 5 to 8.5, would do so.
  for (const auto kind : {DrawnBox::Line, DrawnBox::DimensionLine}) joint.AddLine({-30, 8}, {45, 8}, kind);
  for (const double x : {-12.0, 27.0}) addText(joint, {x, 5.25}, 4.5, 1.75);
  // Through three rooms with a window each.
  Chain rooms({4.8, 9, 4.8, 2.4, 3.3, 9, 3.3, 2.4, 4.8, 15, 4.8});
  for (const double wall : {0.0, 18.6, 21.0, 36.6, 39.0, 63.6}) rooms.AddLine({wall, -10}, {wall, 30});
  // Number 5 has room, but its neighbours of 3.3 do not, so it chooses again with them; staying
  // costs it nothing, stepping aside does.
  for (ChainNumber& number : rooms.numbers) number.isLeft = false;
  const struct {
    const char* what;
    Chain chain;
    int number;
    NumberPlace place;
  } cases[] = {
      {"barely wider than its interval", Chain({20, 6.8, 20}), 1, {0, kUsual}},
      {"written narrower", narrower, 0, {0, kUsual}},
      {"with its full width outside, where that place is taken", taken, 0, {-6.5, kUsual}},
      {"where its extension lines have ended", Chain({20, 4, 20}), 1, {0, kPastExtension}},
      {"outside, next to its own interval", Chain({4, 20}), 0, {-6, kUsual}},
      {"a ring has no outside", ring, 0, {1.5, kPastExtension}},
      {"two have room above the line", Chain({7, 4, 7}), 1, {-2.5, kPastExtension}},
      {"a neighbour makes room", Chain({7, 4, 7}), 0, {0, -kUsual}},
      {"beside one that just fills its interval, too", Chain({20, 5.5, 7.3, 7.3, 5.5, 20}), 3, {0, kUsual}},
      {"not along the usual row", withoutRow, 0, {-6, -kUsual}},
      {"not beside the line of another dimension",
       inARoom().AddLine({-30, -0.5}, {-1, -0.5}, DrawnBox::DimensionLine),
       0,
       {0, kOverNumbers}},
      {"unless that runs across",
       Chain({4, 20}).AddLine({-3, 5}, {-3, 30}, DrawnBox::DimensionLine),
       0,
       {-6, kUsual}},
      {"nor where another dimension goes on",
       Chain({4, 20}).AddLine({-30, 0}, {0, 0}, DrawnBox::DimensionLine),
       0,
       {1.5, kPastExtension}},
      {"a wall's number leaves the window beside it alone", rooms, 5, {0, -kUsual}},
      {"with room, rather on a line than in the next interval", crossed, 1, {0, kUsual}},
      {"without, rather on lines than in the usual row there", betweenLines, 1, {0, kUsual}},
      {"nor over the line of another row", overRow, 1, {0, kUsual}},
      {"nor on that line", joint, 2, {0, -kOverNumbers}},
      {"rather near a text than on a line", besideText, 1, {2, kUsual}},
      {"over one that was put there by hand", withOneByHand, 1, {0, kOverThat}},
      {"rather on thin lines than on a text", full, 1, {0, kUsual}},
  };
  for (const auto& c : cases) {
    Chain chain = c.chain;
    chain.Place(chain.drawn);
    // Places lie 0.5 apart along the line, so the tolerance forgives rounding but no neighbouring
    // place.
    EXPECT_NEAR(chain.numbers[c.number].place.along, c.place.along, 1e-9) << c.what;
    EXPECT_NEAR(chain.numbers[c.number].place.across, c.place.across, 1e-9) << c.what;
  }
}
