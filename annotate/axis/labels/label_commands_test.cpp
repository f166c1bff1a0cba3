// Changing the numbers of a finished grid, as a user does it. All of it in a UCS turned by 30°.
#include <gmock/gmock.h>

#include "annotate/axis/labels/commands.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/system_variables.h"
#include "platform/kernel/entities/axis/axis_label_set.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/windows/files/file_calls.h"
#include "testing/module_test.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

class LabelCommands : public ModuleTest {
 protected:
  static constexpr wchar_t kGrid[] = L"run UCS Z 30\nrun LAYER M DOTE .\n";

  // The pieces of a script end in a line break, so they can be joined with + in the order in which
  // the command asks for them.
  static CString Line(double x1, double y1, double x2, double y2) {
    return Formatted(L"run LINE %.10g,%.10g %.10g,%.10g .\n", x1, y1, x2, y2);
  }
  // Upright axes 3 m apart, numbered from 1 on. Their circles stand at y = -3800 and 8800.
  static void NumberGrid(int count, int from = 0) {
    // The cross lines reach to x = 34000, enough for the twelve axes of the largest grid here,
    // whose last one stands at 33000.
    Run(kGrid + Line(-1000, 0, 34000, 0) + Line(-1000, 5000, 34000, 5000));
    for (int i = 0; i < count; i++) Run(Line(3000 * i, -1000, 3000 * i, 6000));
    // The point lies between the two cross lines on the axis at x = from. Picking 9000 in a grid
    // of four makes the numbers count from the right.
    Run(Formatted(L"run TAxisDim\npt %d,2000\ndlg 1017 type 1032 \"1\" click 1", from));
  }
  // The numbers of a set, hidden ones in brackets: "[1" at the start, "1]" at the end.
  static std::vector<std::string> Numbers(int index = 0) {
    std::vector<std::string> numbers;
    const auto* const set = EntitiesOf<TDbAxisLabelSet>().at(index);
    for (int i = 0; i < set->GetAxisNum(); i++) {
      // An end shows its number only if the set and the axis both have its bit: 1 for the start, 2
      // for the end. A set with 3 and an axis with 2 give 2, written "[1".
      const int shown = set->GetVisSides() & set->GetAxisVisSides(i);
      numbers.push_back((shown & 1 ? "" : "[") + ToUtf8(set->GetLabel(i).Std()) + (shown & 2 ? "" : "]"));
    }
    // Each reading of the numbers also checks that the commands before it left this counter at
    // zero.
    EXPECT_EQ(set->m_nEditing, 0);
    return numbers;
  }
  // A window over the circles at the start of some axes.
  static CString Frame(int from, int to, int y = -3800) {
    // Frame(1, 2) spans x from 2100 to 6900 and y from -4700 to -2900. The neighbouring circles
    // have their centres 2100 outside it.
    return Formatted(L"pt %d,%d\npt %d,%d\n", 3000 * from - 900, y - 900, 3000 * to + 900, y + 900);
  }
};

TEST_F(LabelCommands, NumbersAreTypedAnew) {
  NumberGrid(4);
  // The axes behind the picked one count on from the typed number, while the 1 before it stays.
  Run(L"run TReAxisNo\npt 3000,-3800\ntext 7");
  EXPECT_THAT(Numbers(), ElementsAre("1", "7", "8", "9"));
  // The last step types A1 but leaves the question after it with Esc, so the 5 typed before stays,
  // and the 6 that followed from it.
  Run(L"run TReAxisNo\npt 3000,-3800\ntext A-1\ntext f\nrun TReAxisNo\npt 6000,-3800\ntext 5\nrun "
      L"TReAxisNo\npt "
      L"6000,-3800\ntext A1\nesc");
  EXPECT_THAT(Numbers(), ElementsAre("1", "A-1", "5", "6"));
  // TAxisNo changes one number at a time: the full stop empties it, Enter keeps the 5, and 99 has
  // no effect on its neighbours.
  Run(L"run TAxisNo\npt 0,-3800\ntext .\npt 6000,-3800\nenter\npt 9000,-3800\ntext 99\nesc");
  EXPECT_THAT(Numbers(), ElementsAre("", "A-1", "5", "99"));
  // Full-width digits are taken as plain ones, and the count goes on from them to 13.
  Run(L"run TReAxisNo\npt 6000,-3800\ntext １２");
  EXPECT_THAT(Numbers(), ElementsAre("", "A-1", "12", "13"));
  // The number on the left begins a row that was mirrored or turned round, but not one that was numbered from
  // the right.
  const auto mirror = [](const wchar_t* block) {
    // The base point x = 4500 is the middle of the four axes, so the mirrored grid lands on its
    // old places and the pick at 0,-3800 still meets a circle. Mirroring twice needs two block
    // names.
    return Formatted(
        L"run BLOCK %s 4500,0 ALL .\nrun INSERT %s 4500,0 1 0\nrun SETFIELD L scaleX=-1 .\n"
        L"run EXPLODE L .\n",
        block, block);
  };
  // The centre 4500,2500 lies midway between the circles at -3800 and 8800, so half a turn puts
  // each circle where another one stood.
  const CString turn = L"run ROTATE ALL . 4500,2500 180\n";
  // Eighteen turns of 10° make up the same 180°.
  CString turnBitByBit;
  for (int i = 0; i < 18; i++) turnBitByBit += L"run ROTATE ALL . 4500,2500 10\n";
  // When the picked axis is the first of its set, 7 runs on to 10. When it is the last one,
  // nothing follows it and only the 4 becomes 7.
  const std::vector<std::string> anew = {"7", "8", "9", "10"}, lastAlone = {"1", "2", "3", "7"};
  const struct {
    int first;
    CString steps;
    std::vector<std::string> numbers;
  } rows[] = {{0, mirror(L"A"), anew},
              {0, turnBitByBit + L"run TResetDimP ALL .\n", anew},
              {9000, L"", lastAlone},
              {9000, turn + turn, lastAlone},
              {9000, mirror(L"A") + turn, lastAlone},
              {9000, mirror(L"A") + mirror(L"B"), lastAlone}};
  for (const auto& row : rows) {
    acDocManager->New();
    NumberGrid(4, row.first);
    Run(row.steps + L"run TReAxisNo\npt 0,-3800\ntext 7");
    EXPECT_EQ(Numbers(), row.numbers) << row.first << row.steps;
  }
}

TEST_F(LabelCommands, OtherZonesKeepTheirNumbers) {
  const CString insert = L"run TInsAxis\ndlg 1155 choose 1312 off choose 1313 on\n",
                remove = L"run TDelAxis\ndlg 6273 choose 6274 on\n",
                toSub = L"run DEzAxisNo\ndlg 52025 choose 52030 on click 52026\n";
  // In the case with the sub number, 2-2 first becomes a sub number behind 2-1. Once the axis 2-1
  // is deleted, the axis before it is 1-3, so it turns into 1/1-3, while the 2-2 after it stays.
  const struct {
    CString steps;
    std::vector<std::string> numbers;
  } cases[] = {
      {insert + L"pt 3000,3000\npt 4500,3000\nesc", {"1-1", "1-2", "1-3", "1-4", "2-1", "2-2", "2-3"}},
      {remove + L"pt 3000,3000\nenter", {"1-1", "1-2", "2-1", "2-2", "2-3"}},
      {toSub + Frame(1, 1) + L"esc", {"1-1", "1/1-1", "1-2", "2-1", "2-2", "2-3"}},
      // Sub numbers count from the axis before them.
      {toSub + Frame(4, 4) + L"esc\n" + remove + L"pt 9000,3000\nenter",
       {"1-1", "1-2", "1-3", "1/1-3", "2-2"}},
      // The count goes on behind another zone.
      {L"run TAxisNo\npt 3000,-3800\ntext 9-9\nesc\n" + insert + L"pt 0,3000\npt 1500,3000\nesc",
       {"1-1", "1-2", "9-9", "1-3", "2-1", "2-2", "2-3"}},
      {L"run TReAxisNo\npt 0,-3800\ntext 1", {"1", "2", "3", "4", "5", "6"}},
  };
  for (const auto& each : cases) {
    acDocManager->New();
    NumberGrid(6);
    // Two zones on six axes: 1-1 to 1-3, then 2-1 to 2-3. Each case starts from these.
    Run(L"run TReAxisNo\npt 0,-3800\ntext 1-1\ntext b\nrun TReAxisNo\npt 9000,-3800\ntext 2-1\ntext b\n" +
        each.steps);
    EXPECT_EQ(Numbers(), each.numbers) << each.steps;
  }
}

TEST_F(LabelCommands, MainNumbersBecomeSubNumbersAndBack) {
  // With 52030 on, the numbers behind close up: 1, 2, 1/2, 3, 4. With it off they keep their
  // values: 1, 2, 1/2, 4, 5.
  const CString toSub = L"dlg 52025 choose 52030 on click 52026\n",
                toSubAlone = L"dlg 52025 choose 52030 off click 52026\n",
                toMain = L"dlg 52025 choose 52030 on click 52028\n",
                toOther = L"dlg 52025 choose 52030 on click 52029\n",
                beginWithSub = L"esc\nrun TReAxisNo\npt 0,-3800\ntext 1/3\nrun DEzAxisNo\n";
  // Sub numbers at the front have no main number before them, so they count down to the first one:
  // 2/01, 1/01, 1. Framing the two axes together, or one by one in either order, has to give the
  // same.
  const struct {
    CString steps;
    std::vector<std::string> numbers;
  } cases[] = {
      {toSub + Frame(2, 2), {"1", "2", "1/2", "3", "4"}},
      {toSub + Frame(1, 2, 8800), {"1", "1/1", "2/1", "2", "3"}},
      {toSub + Frame(0, 1), {"2/01", "1/01", "1", "2", "3"}},
      {toSub + Frame(0, 0) + Frame(1, 1), {"2/01", "1/01", "1", "2", "3"}},
      {toSub + Frame(1, 1) + Frame(0, 0), {"2/01", "1/01", "1", "2", "3"}},
      {toSub + Frame(0, 1) + Frame(0, 0), {"2/01", "1/01", "1", "2", "3"}},
      {toSub + Frame(0, 1) + toMain + Frame(1, 1), {"1/01", "1", "2", "3", "4"}},
      {beginWithSub + toSub + Frame(0, 0) + Frame(2, 2), {"1/3", "4", "1/4", "5", "6"}},
      // Only a run from the first axis on counts down.
      {toSub + L"pt -900,-9000\npt 900,-2000\n" + Frame(2, 2), {"1/01", "1", "1/1", "2", "3"}},
      {toSubAlone + Frame(2, 2), {"1", "2", "1/2", "4", "5"}},
      {toSubAlone + Frame(0, 1), {"1/1", "1/2", "3", "4", "5"}},
      {toSub + Frame(0, 1) + toMain + Frame(0, 1), {"1", "2", "3", "4", "5"}},
      {toSub + Frame(1, 3) + toMain + Frame(0, 4), {"1", "2", "3", "4", "5"}},
      {toSub + Frame(3, 4) + toOther + Frame(1, 4), {"1", "1/1", "2/1", "2", "3"}},
      // An axis caught at both ends counts once.
      {toOther + L"pt 5500,-9000\npt 6500,12000\n", {"1", "2", "1/2", "3", "4"}},
  };
  for (const auto& each : cases) {
    acDocManager->New();
    NumberGrid(5);
    Run(L"run DEzAxisNo\n" + each.steps + L"esc");
    EXPECT_EQ(Numbers(), each.numbers) << each.steps;
  }
  // Eleven goes back to eleven.
  acDocManager->New();
  // Twelve axes, so that index 10 carries the two-digit 11 and has a neighbour on each side.
  NumberGrid(12);
  Run(L"run DEzAxisNo\n" + toSubAlone + Frame(10, 10) + toMain + Frame(10, 10) + L"esc");
  EXPECT_EQ(Numbers().at(10), "11");
}

TEST_F(LabelCommands, NumbersAreHiddenAndShown) {
  // With 52021 off a command changes only the end that was framed, with it on both ends of the
  // axis.
  const CString hide = L"dlg 52020 choose 52021 off click 52022\n", show = L"dlg 52020 click 52023\n",
                toggle = L"dlg 52020 click 52024\n", both = L"dlg 52020 choose 52021 on\n";
  // Toggling works on each end by itself. In the fifth case the first axis shows only its end, and
  // toggling both ends turns "[1" into "1]".
  const struct {
    CString steps;
    std::vector<std::string> numbers;
  } cases[] = {
      {hide + Frame(0, 1), {"[1", "[2", "3"}},
      {hide + Frame(0, 1) + show + Frame(1, 2), {"[1", "2", "3"}},
      {hide + Frame(0, 0) + toggle + Frame(0, 1), {"1", "[2", "3"}},
      {hide + both + Frame(0, 0), {"[1]", "2", "3"}},
      {hide + Frame(0, 0) + both + toggle + Frame(0, 0), {"1]", "2", "3"}},
      {hide + Frame(0, 2) + Frame(0, 2, 8800) + show + Frame(1, 1), {"[1]", "2]", "[3]"}},
      // The button of the mode that is on already asks again too.
      {hide + hide + L"expect 隐藏的轴号\n" + Frame(2, 2), {"1", "2", "[3"}},
      // So does Esc at the opposite corner.
      {hide + L"pt 0,0\nesc\n" + Frame(2, 2), {"1", "2", "[3"}},
  };
  for (const auto& each : cases) {
    acDocManager->New();
    NumberGrid(3);
    Run(L"run TShowLabel\n" + each.steps + L"esc");
    EXPECT_EQ(Numbers(), each.numbers) << each.steps;
  }
  // A hidden number that is added again shows, and no other one comes.
  acDocManager->New();
  NumberGrid(3);
  // The 2 is first hidden at both ends and then added at the start alone, hence "2]". The list
  // would be longer than three if adding made a new axis.
  Run(L"run TShowLabel\n" + hide + both + Frame(1, 1) +
      L"esc\nrun TAddLabel\ndlg 1156 click 1315 choose 1313 on\npt 0,-3800\npt 3000,1000\nesc\n"
      L"run TAddLabel\ndlg 1156 click 1314\nesc");
  EXPECT_THAT(Numbers(), ElementsAre("1", "2]", "3"));
  // On a side that is hidden as a whole the others stay hidden.
  acDocManager->New();
  NumberGrid(3);
  // After the edit the set as a whole lacks its end side. Showing the 2 there needs that side back
  // in the set, so 1 and 3 must now be hidden by their own axes.
  Run(L"edit L\ntext M\nenter\nrun TShowLabel\n" + show + Frame(1, 1, 8800) + L"dlg 52020 close");
  EXPECT_THAT(Numbers(), ElementsAre("1]", "2", "3]"));
}

TEST_F(LabelCommands, HiddenNumbersOfOtherSetsStayOutOfIt) {
  // An axis with a number at each end, each in a set of its own that hides the other end.
  const CString bothEnds = kGrid + Line(0, 0, 0, 6000) +
                           L"run TAxisDimp\ndlg 6016 click 1149 type 1152 \"A\"\npt 0,0\npt 0,6000\nesc\n";
  // The window covers only the circle below the start of the axis, though the set numbered from
  // the other end also has a hidden place there.
  const CString window = L"pt -500,-2500\npt 500,-100\n";
  Run(bothEnds + L"run TDelLabel\n" + window + L"enter");
  EXPECT_THAT(Numbers(), ElementsAre("A]"));
  ASSERT_EQ(EntitiesOf<TDbAxisLabelSet>().size(), 1u);
  // A set counts its start from its own end of the axis. The number that is left stands beyond y =
  // 6000, so the one in the window was deleted.
  EXPECT_GT(WcsToUcs(EntitiesOf<TDbAxisLabelSet>()[0]->GetLabelCenter(0, 0)).y, 6000);
  acDocManager->New();
  // Only the number that shows in the window is switched off. The hidden one of the second set at
  // the same place must not appear in its stead.
  Run(bothEnds + L"run TShowLabel\ndlg 52020 choose 52021 off click 52024\n" + window + L"esc");
  EXPECT_THAT(Numbers(0), ElementsAre("[A]"));
  EXPECT_THAT(Numbers(1), ElementsAre("A]"));
  // No dialog steps this time: the command still toggles one end, which brings the number back.
  Run(L"run TShowLabel\n" + window + L"esc");
  EXPECT_THAT(Numbers(0), ElementsAre("A]"));
}

TEST_F(LabelCommands, AnAxisStaysInTheRowsWithItsLastNumber) {
  NumberGrid(4);
  // The window at -4900 reaches from -5800 to -4000. It catches the second row of numbers and
  // leaves out the first one at -3800.
  Run(L"run TMutiLabel\ndlg 52036 click 52037 click 52038 choose 52042 \"1\"\n" + Frame(0, 0) +
      L"enter\nrun TDelLabel\ndlg 6273 choose 6281 on choose 6274 off\n" + Frame(1, 1, -4900) + L"enter");
  const auto rows = EntitiesOf<TDbDimension2>();
  EXPECT_THAT(Numbers(1), ElementsAre("1]", "3]", "4]"));
  // Axis 2 still has its number in the first set, so four axes keep three segments. They drop to
  // two when that number goes as well.
  EXPECT_EQ(rows.at(0)->GetSegmentNum(), 3);
  EXPECT_EQ(rows.at(2)->GetSegmentNum(), 3);
  Run(L"run TDelLabel\n" + Frame(1, 1) + L"enter");
  EXPECT_EQ(rows.at(0)->GetSegmentNum(), 2);
}

TEST_F(LabelCommands, SetsOfOneFamilyAreJoined) {
  // The second set numbers the same grid from its other end; the third one goes on from it.
  Run(kGrid + Line(-1000, 0, 20000, 0));
  for (const int x : {0, 3000, 6000, 9000, 12000}) Run(Line(x, -1000, x, 6000));
  // The set begun with X is broken off by Esc and must leave nothing behind, so three sets are
  // expected.
  Run(L"run TAxisDim2p\ndlg 6100 click 1089\npt 0,-1000\npt 6000,-1000\nenter\ndlg 6100 type 1086 \"1\"\npt "
      L"0,6000\npt 6000,6000\nenter\ndlg 6100 click 1074 type 1086 \"A\"\npt 9000,-1000\npt "
      L"12000,-1000\nenter\n"
      L"dlg 6100 type 1086 \"X\"\npt -1000,0\npt 0,2000\nesc");
  ASSERT_EQ(EntitiesOf<TDbAxisLabelSet>().size(), 3u);
  // Esc at the second prompt ends the command before any set is opened. The same picks ended with
  // Enter join them.
  Run(L"run TLabelMerge\npt 0,-3800\npt 0,8800\npt 9000,8800\nesc");
  EXPECT_EQ(EntitiesOf<TDbAxisLabelSet>().size(), 3u);
  Run(L"run TLabelMerge\npt 0,-3800\npt 0,8800\npt 9000,8800\nenter");
  ASSERT_EQ(EntitiesOf<TDbAxisLabelSet>().size(), 1u);
  // The second set lies on axes the base already has, so it adds none and the base keeps its own
  // 1, 2, 3. The third set adds A and B.
  EXPECT_THAT(Numbers(), ElementsAre("1", "2", "3", "A", "B"));
}

TEST_F(LabelCommands, RaysAreJoinedByTheirCentre) {
  Run(kGrid);
  for (const int centre : {0, 40000})
    for (const double degrees : {0, 30, 60, 90}) {
      // Four rays around each centre, 30° apart, each running from radius 7000 to 9000.
      const double x = std::cos(degrees * M_PI / 180), y = std::sin(degrees * M_PI / 180);
      Run(Line(centre + 7000 * x, 7000 * y, centre + 9000 * x, 9000 * y));
    }
  // The rays at 0° and 30° form the base, those at 60° and 90° the set from 8 on. The third set
  // has its centre at x = 40000.
  Run(L"run TAxisDim2p\ndlg 6100 click 1074\npt 9000,0\npt 7794.2286,4500\nenter\nenter\ndlg 6100 type 1086 "
      L"\"8\"\npt 4500,7794.2286\npt 0,9000\nenter\nenter\npt 49000,0\npt 40000,9000\nenter\nenter\nesc\n"
      L"run TLabelMerge\npt 9500,0\npt 0,9500\npt 49500,0\nenter");
  // The set around the other centre stays by itself. The base now has 2 + 2 axes, the last
  // numbered 9.
  ASSERT_EQ(EntitiesOf<TDbAxisLabelSet>().size(), 2u);
  EXPECT_EQ(Numbers().size(), 4u);
  EXPECT_EQ(Numbers().back(), "9");
  // The ray that was taken over keeps its length of 9000 - 7000, although it joined another set.
  EXPECT_NEAR(EntitiesOf<TDbAxisLabelSet>().at(0)->GetAxis(3).GetLength(), 2000, 1e-3);
}

TEST_F(LabelCommands, AxesGetFurtherRowsOfNumbers) {
  NumberGrid(4);
  // Compared at the end, after runs that finish and runs that are broken off, so that the command
  // must put the object snaps back each time.
  const int snaps = GetShortVariable(L"OSMODE");
  const CString begin = L"run TMutiLabel\ndlg 52036 choose 52040 off choose 52042 \"1\" ";
  // A count of 0 brings a message box and 1000000000 is cut to 100. The 2 chosen last is what
  // counts: two new sets besides the first.
  Run(begin +
      L"click 52037 click 52041 type 52042 \"0\" press 52037\nbox 1\ndlg 52036 type 52042 \"8\" press "
      L"52037 type 52042 \"1000000000\" press 52037 expect 52042 \"100\" choose 52042 \"2\"\n" +
      Frame(0, 0) + L"enter");
  ASSERT_EQ(EntitiesOf<TDbAxisLabelSet>().size(), 3u);
  EXPECT_THAT(Numbers(2), ElementsAre("1", "2", "3", "4"));
  // The second new row stands two steps of 800 beyond the first circles, at either end of the
  // axis.
  EXPECT_NEAR(WcsToUcs(EntitiesOf<TDbAxisLabelSet>()[2]->GetLabelCenter(3, 0)).y, -3800 - 1600, 1e-3);
  EXPECT_NEAR(WcsToUcs(EntitiesOf<TDbAxisLabelSet>()[2]->GetLabelCenter(3, 1)).y, 8800 + 1600, 1e-3);
  // The framed ones alone, at the end where they were framed.
  Run(begin + L"click 52039 click 52038\n" + Frame(1, 2, 8800 + 2200) + L"enter");
  EXPECT_THAT(Numbers(3), ElementsAre("[2", "[3"));
  // Sub numbers can be left out. Nothing stays after Esc.
  Run(L"run TAxisNo\npt 3000,-3800\ntext 1/1\nesc\n" + begin + L"click 52037 click 52041 choose 52040 on\n" +
      Frame(1, 1) + L"enter");
  EXPECT_THAT(Numbers(4), ElementsAre("1", "3", "4"));
  const size_t sets = EntitiesOf<TDbAxisLabelSet>().size();
  // Breaks off once with Esc and once by closing the dialog, each time after axes were framed.
  Run(begin + L"\n" + Frame(1, 1) + L"esc\n" + begin + L"\n" + Frame(1, 1) + L"dlg 52036 close");
  EXPECT_EQ(EntitiesOf<TDbAxisLabelSet>().size(), sets);
  EXPECT_EQ(GetShortVariable(L"OSMODE"), snaps);
}

// Looks at the drawing while a prompt waits, then goes on.
class Looking : public Script {
 public:
  Looking(std::function<void()> look, const wchar_t* goOn)
      : Script(L"looking", L""), look_(look), goOn_(goOn) {}

 protected:
  CString FurtherSteps(Asker) override {
    // Further steps can be asked for more than once. The first time it looks and hands over goOn,
    // after that it gives nothing.
    hasLooked_ ? void() : look_();
    return std::exchange(hasLooked_, true) ? CString() : CString(goOn_);
  }

 private:
  std::function<void()> look_;
  const wchar_t* goOn_;
  bool hasLooked_ = false;
};

class DriftingNumbers : public LabelCommands {
 protected:
  // The numbers that show while the command waits. Each must stand inside the view.
  static std::vector<std::string> Shown(const wchar_t* goOn) {
    // Whatever exceeds this count while the prompt waits was put there by the command.
    const size_t before = Entities().size();
    std::vector<std::string> shown;
    const auto look = [&] {
      TADSGePoint3d low, high;
      VekExport::GetScreenCorner(low, high);
      const auto sets = EntitiesOf<TDbAxisLabelSet>();
      // The new sets are the last in the list. With one set before and two added, it starts at 3 -
      // 2 = 1.
      for (size_t i = sets.size() - (Entities().size() - before); i < sets.size(); i++) {
        const auto at = sets[i]->GetLabelCenter(0, sets[i]->GetVisSides() == 1 ? 0 : 1);
        const double reach = 0.999 * sets[i]->GetCirRadius(kDrawn);
        // The smallest distance to the four edges of the view must be at least the radius, so the
        // whole circle is in sight. The factor 0.999 allows for rounding.
        EXPECT_GE(std::min({at.x - low.x, high.x - at.x, at.y - low.y, high.y - at.y}), reach);
        shown.push_back(ToUtf8(sets[i]->GetLabel(0).Std()));
      }
    };
    // The script has to be in place before the call, which returns only when its prompt is
    // answered. If no prompt comes, nobody looks and the result is empty.
    TheEditor().AddScript(std::make_shared<Looking>(look, goOn));
    TDriftLabel();
    // However the prompt was answered, the drawing holds as many entities as before.
    EXPECT_EQ(Entities().size(), before);
    return shown;
  }
  static void LookAt(double x, double y, double height) {
    VekExport::ArxZoomTo(UcsToWcs({x, y}), height / 10, height);
  }
};

TEST_F(DriftingNumbers, ShowWhereTheirAxesComeIntoTheView) {
  NumberGrid(4);
  // This view spans y from -17500 to 22500, so the circles at both ends are in sight and no
  // numbers are added.
  LookAt(3000, 2500, 40000);
  EXPECT_THAT(Shown(L""), IsEmpty());
  // Now only y from 1500 to 3500 is in view, and axis 2 leaves it above and below: one number for
  // each end.
  LookAt(3000, 2500, 2000);
  EXPECT_THAT(Shown(L"enter"), ElementsAre("2", "2"));
  // Only numbers that show count,
  Run(L"run TShowLabel\ndlg 52020 choose 52021 off click 52022\n" + Frame(1, 1) + L"esc");
  EXPECT_THAT(Shown(L"pt 0,0"), ElementsAre("2"));
  // and of several rows the nearest one.
  Run(L"run TMutiLabel\ndlg 52036 click 52037 click 52041 choose 52040 off choose 52042 \"2\"\n" +
      Frame(0, 0) + L"enter\nrun TAxisNo\npt 3000,9600\ntext 77\nesc");
  // Axis 2 carries 2 at y = 8800 and 77 at 9600. The 2 is nearer to the view.
  LookAt(3000, 2500, 2000);
  EXPECT_THAT(Shown(L"esc"), ElementsAre("2"));
}

TEST_F(DriftingNumbers, ThoseInSightStayAlone) {
  NumberGrid(1);
  // The view reaches down to y = -4500 and shows the circle at -3800, so only the far end gets a
  // number.
  LookAt(0, -2500, 4000);
  EXPECT_THAT(Shown(L"wheel"), ElementsAre("1"));
}

TEST_F(DriftingNumbers, StandApartWhereTheirCirclesDo) {
  Run(kGrid + Line(-1000, 0, 20000, 0));
  // The axes are only 300 apart and so long that their ends are far outside the view.
  for (const int x : {0, 300, 600}) Run(Line(x, -1000, x, 40000));
  Run(L"run TAxisDim\npt 0,2000\ndlg 1017 type 1032 \"1\" click 1");
  LookAt(300, 20000, 10000);
  std::vector<TADSGePoint3d> places;
  double radius = 0;
  TheEditor().AddScript(std::make_shared<Looking>(
      [&] {
        // The grid's own set has three axes. A set with a single axis that shows only its start is
        // one the command added.
        for (const auto* set : EntitiesOf<TDbAxisLabelSet>())
          if (set->GetAxisNum() == 1 && set->GetVisSides() == 1) {
            places.push_back(set->GetLabelCenter(0, 0));
            radius = set->GetCirRadius(kDrawn);
          }
      },
      L"enter"));
  TDriftLabel();
  ASSERT_EQ(places.size(), 3u);
  // Two circles are clear of each other when their centres are at least two radii apart, which the
  // spacing of the axes does not give by itself.
  EXPECT_GE(places[0].Distance2d(places[1]), 2 * radius);
  EXPECT_GE(places[1].Distance2d(places[2]), 2 * radius);
}

TEST_F(DriftingNumbers, FollowArcsAndComeOutOfBlocks) {
  Run(CString(kGrid) +
      L"run ARC 20000,0 14142.135624,14142.135624 0,20000\nrun ARC 18000,0 "
      L"12727.922061,12727.922061 0,18000\n" +
      Line(17000, 0, 21000, 0) +
      L"run TAxisDim\npt 14142.135624,14142.135624\ndlg 1017 type 1032 \"1\" click 1");
  // The view is centred on the outer arc at 45°: 20000 · cos 45° = 14142.
  LookAt(14142, 14142, 1500);
  EXPECT_THAT(Shown(L"enter"), ElementsAre("1", "1"));
  Run(L"run BLOCK NUMBERS 0,0 L .\nrun INSERT NUMBERS 0,0 . .");
  LookAt(14142, 14142, 1500);
  // With the grid inside a block nothing is shown, until g_nRefState is 2.
  EXPECT_THAT(Shown(L"enter"), IsEmpty());
  const ScopedIntOverride references(g_nRefState, 2);
  EXPECT_THAT(Shown(L"enter"), ElementsAre("1", "1"));
  // Out of other drawings, too.
  const CString plan = TempFolder() + L"axes.dxf";
  // The grid is now an attached drawing in a new one, so the view has to be set again. The
  // override still holds until the test ends.
  Run(L"run SAVEAS \"" + plan + L"\"\nrun NEW\nrun ATTACH \"" + plan + L"\" . 0,0 . .");
  LookAt(14142, 14142, 1500);
  EXPECT_THAT(Shown(L"enter"), ElementsAre("1", "1"));
}
