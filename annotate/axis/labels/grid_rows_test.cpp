// Rows of dimensions follow the axes of their own grid, whatever else stands there.
#include <gmock/gmock.h>

#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/axis/axis_label_set.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "testing/module_test.h"

// The tests write a script of commands, picks and typed texts, let Run play it in a drawing, and
// compare what stands there afterwards. The helpers return pieces of such scripts, which end with
// a line break so that they can be joined; Rows() turns the dimensions into one string to compare.
class GridRows : public ModuleTest {
 protected:
  // The settings of other tests outlive them.
  void SetUp() override {
    ModuleTest::SetUp();
    // Opens both commands only to set the options of their dialogs, and leaves them with esc.
    // Without this a result would depend on which test ran before.
    Run(L"run TInsAxis\ndlg 1155 click 1310 choose 1312 off choose 1313 on\nesc\n"
        L"run TDelAxis\ndlg 6273 choose 6274 on choose 6281 on\nesc");
  }
  // Bays upwards from the x axis and along it, in millimetres.
  static CString Grid(const wchar_t* along, const wchar_t* upwards, const wchar_t* at = L"0,0") {
    // Axes go 1000 beyond the outermost crossings. "2*3900" along and "6000" upwards give three
    // upright axes from -1000 to 7000 and two across from -1000 to 8800. That is why picks such as
    // 0,-500 hit the first upright axis.
    return CString(L"run TAxisGrid\ndlg 1069 type 1093 \"") + along +
           L" \"\ndlg 1069 click 1108 type 1093 \"" + upwards + L" \"\ndlg 1071 click 1\npt " + at + L"\n";
  }
  // Numbers and rows on one side.
  static CString Number(const wchar_t* pick) {
    // The pick must lie on an axis at the end where the numbers go: 0,-500 is on the first upright
    // axis, below the lowest one across.
    return CString(L"run TAxisDim\npt ") + pick + L"\ndlg 1017 click 1034 click 1037 click 1\n";
  }
  // Turned beside a grid of two bays of 3900 and one of 6000; points are then its own.
  static CString Wing(const wchar_t* at) {
    // The coordinate system stays moved and turned by -30 degrees after this. Steps that follow
    // give their points in the wing's own system, unless they go back with UCS W first.
    return Grid(L"2*3900", L"6000") + Number(L"0,-500") + L"run UCS M " + at + L"\nrun UCS Z -30\n" +
           Grid(L"2*3000", L"5000") + Number(L"0,-500");
  }
  // Two wings; the high one has numbers and rows of its own at its far end.
  static CString Angle() {
    // The axes at 0 and 6000 reach up to 13000, those at 3000 and 12000 only to 7000. Below, the
    // rows show 3000 3000 6000 and 12000; above the high wing they show 3000 3000 and 6000, with
    // the short axis at 3000 among them.
    return L"run LAYER M DOTE .\nrun LINE 0,-1000 0,13000 .\nrun LINE 3000,-1000 3000,7000 .\nrun LINE "
           L"6000,-1000 6000,13000 .\nrun LINE 12000,-1000 12000,7000 .\nrun LINE -1000,0 13000,0 .\nrun "
           L"LINE -1000,6000 13000,6000 .\nrun LINE -1000,12000 7000,12000 .\n" +
           Number(L"0,-500") +
           L"run TAxisDim2p\ndlg 6100 click 1089 choose 1088 off\npt 0,12500\npt 6000,12500\nenter\nesc\n";
  }
  // On both sides of a corridor. One axis goes on behind it.
  static CString Rooms() {
    // The corridor lies between 5000 and 7000. The axes at 0 and 10000 run through it, the one at
    // 3000 is broken from 5600 to 6400, and the one at 7000 exists above it only.
    return L"run LAYER M DOTE .\nrun LINE 0,-1000 0,13000 .\nrun LINE 3000,-1000 3000,5600 .\nrun LINE "
           L"3000,6400 3000,13000 .\nrun LINE 7000,6400 7000,13000 .\nrun LINE 10000,-1000 10000,13000 .\n"
           L"run LINE -1000,0 11000,0 .\nrun LINE -1000,5000 11000,5000 .\nrun LINE -1000,7000 11000,7000 .\n"
           L"run LINE -1000,12000 11000,12000 .\n";
  }
  // What the rows show, each in brackets, the longest first.
  static std::string Rows() {
    // The length is negated, so that an ascending sort puts the longest row first, and rounded, so
    // that tiny differences in the sum do not decide the order of equal rows.
    std::vector<std::pair<double, CString>> rows;
    for (const auto* row : EntitiesOf<TDbDimension2>()) {
      CString texts;
      // Two intervals of 3000 and 1500 become "(3000 1500) ". The blank after the bracket belongs
      // to it, so expected strings end with one, too.
      for (int i = 0; i < row->GetSegmentNum(); i++) texts += (i ? L" " : L"(") + row->GetText(i);
      rows.emplace_back(-std::round(row->GetTotalSegValue()), texts + L") ");
    }
    // Rows of equal length are ordered by their texts: "(3000 1500 1500) " stands before "(6000)
    // ", but "(900 2100 1500 1500) " after it. Without this second key the result would hang on
    // the order in the drawing.
    std::sort(rows.begin(), rows.end(), [](const auto& a, const auto& b) {
      return std::pair(a.first, ToUtf8(a.second.Std())) < std::pair(b.first, ToUtf8(b.second.Std()));
    });
    CString all;
    for (const auto& [length, texts] : rows) all += texts;
    return ToUtf8(all.Std());
  }
};

TEST_F(GridRows, FollowTheirOwnAxes) {
  // Starting points that several cases share. four is 15600 long; outside puts walls around it and
  // takes the outer faces into its rows, 120 beyond the axes at either end. equal merges the first
  // three bays into one number, 3600X3=10800. parts numbers one grid in three sets that meet at
  // 6000 and 9000. windows has a window from 1050 to 2550 in its first bay, with a row for it.
  const CString four = Grid(L"4*3900", L"6000") + Number(L"0,-500"),
                outside =
                    L"run WALL . . . 0,0 0,6000 15600,6000 15600,0 0,0 .\nrun TOuterDim\nwindow -200,-200 "
                    L"15800,6200\nenter\npick 5000,-1800\npick 5000,-2600\nenter\n",
                equal = Grid(L"3*3600 3900", L"6000") + Number(L"0,-500") +
                        L"run TConbineDim\npt 3400,-1900\npt 7400,-1700\nesc\nrun TDivideDim\npick "
                        L"5000,-1800\ntext 3\nesc\n",
                parts =
                    Grid(L"4*3000", L"6000") +
                    L"run TAxisDim2p\ndlg 6100 click 1074 choose 1088 off\npt 0,-500\npt 6000,-500\nenter\n"
                    L"dlg 6100 choose 1088 on\npt 6000,-500\npt 9000,-500\nenter\npt 9000,-500\npt "
                    L"12000,-500\nenter\nesc\n",
                windows =
                    Grid(L"3600 3300", L"4800") + Number(L"0,-500") +
                    L"run WALL . . . 6900,0 0,0 .\nrun OPENING 1 1800,0 1500 1500 900 0 .\nrun TDim3New "
                    L"500,-4500 500,300 .\n";
  // The picks above and below the corridor leave out axes of the other side. So the lower rows
  // show 3000 7000 and the upper ones 3000 4000 3000, though the axis at 3000 stands on both
  // sides.
  const CString angle = Angle(),
                corridor = Rooms() +
                           L"run TAxisDim2p\ndlg 6100 click 1089 choose 1088 off\npt 0,-500\npt "
                           L"10000,-500\npick 3000,9000\npick 7000,9000\nenter\npt 0,12500\npt "
                           L"10000,12500\npick 3000,2000\nenter\nesc\n";
  // Most cases insert or delete an axis in a grid that has rows, next to something that could be
  // mistaken for a part of it: a wing, a house behind, rows of openings, or faces of walls.
  const struct {
    // Shown when the case fails, as the steps alone hardly tell what was meant.
    const char* what;
    // In the case with the bay more after the outer faces, the old end had a point 120 beyond
    // 15600. The new axis at 19500 takes its place, so the last interval of 120 is gone and the
    // whole is 120 + 19500 = 19620.
    CString steps;
    // As Rows() returns it. When the axis at 3900 goes from three equal bays under one number, the
    // number cannot stay 3900X3=11700, as the bays are no longer equal: the row then reads 11700
    // 3900. When a bay of 3000 is added before a column with faces at -200 and 200, both faces
    // stay, and the first interval is 3000 - 200 = 2800.
    const char* rows;
  } cases[] = {
      {"A wing set back begins where numbers of this one would stand",
       Grid(L"3900", L"6000 2100") + Number(L"-500,0") +
           L"run TAxisGrid\ndlg 1069 click 1109 type 1093 \"3900 4500 \"\ndlg 1069 click 1108 type 1093 "
           L"\"6000 "
           L"\"\ndlg 1071 click 1\npt 5900,9600\n" +
           Number(L"5900,9100") + L"run TInsAxis\npt 2000,6000\npt 2000,7000\nesc",
       "(3900 4500) (8400) (6000 1000 1100) (8100) "},
      {"The rows of the house behind lead away from this one",
       Grid(L"2*3900", L"6000") + Number(L"0,-500") + Grid(L"2*3900", L"6000", L"0,11500") +
           Number(L"0,11000") + L"run TDelAxis\npick 3900,2000\nenter",
       "(3900 3900) (7800) (7800) (7800) "},
      {"After the outer faces were dimensioned, a bay more",
       four + outside + L"run TInsAxis\npt 15600,3000\npt 19500,3000\nesc",
       "(120 3900 3900 3900 3900 3900) (19620) "},
      {"The bay begins with a door at the outer face that was, and has a window across its other front",
       four + outside +
           L"run WALL . . . 15600,6000 19500,6000 19500,0 15600,0 .\nrun OPENING 0 16170,0 900 2100 0 0 .\n"
           L"run OPENING 1 17550,6000 3900 1500 900 0 .\nrun TInsAxis\npt 15600,3000\npt 19500,3000\nesc",
       "(120 3900 3900 3900 3900 3900) (19620) "},
      {"The last bay becomes shorter below a row that goes on to the outer face",
       Grid(L"2*3600", L"6000") + Number(L"0,-500") +
           L"run TDimMP 0,0 7320,0 100,-1000 1000,0 3600,0 7200,0 .\nrun TDelAxis\npick "
           L"7200,2000\nenter\nrun TInsAxis\npt 3600,2000\npt 6900,2000\nesc",
       "(1000 2600 3300 420) (3600 3300) (6900) "},
      {"A window that begins at the last axis but one keeps its other jamb",
       Grid(L"2*3600", L"6000") + Number(L"0,-500") +
           L"run WALL . . . 7200,0 0,0 .\nrun OPENING 1 4500,0 1800 1500 900 0 .\nrun TDimMP 0,0 7200,0 "
           L"100,-1000 3600,0 5400,0 .\nrun TDelAxis\npick 7200,2000\nenter\nrun TInsAxis\npt "
           L"3600,2000\npt 6900,2000\nesc",
       "(3600 1800 1500) (3600 3300) (6900) "},
      {"The wing has rows of its own",
       Wing(L"8000,0") + L"run UCS W\nrun TInsAxis\npt 7800,5900\npt 11700,5900\nesc",
       "(11700) (3900 3900 3900) (3000 3000) (6000) "},
      {"The whole length of a slanted front shows none of the axes",
       L"run LAYER M DOTE .\nrun LINE 0,0 0,6000 .\nrun LINE 2400,0 2400,6700 .\nrun LINE 4800,0 4800,7400 "
       L".\nrun LINE 0,1000 4800,1000 .\n" +
           Number(L"0,500") +
           L"run TDimMP -240,5930 0,6000 -280,6960 2400,6700 4800,7400 5040,7470 .\nrun TDimMP -240,5930 "
           L"5040,7470 -560,7920 .\nrun TInsAxis\npt 4800,3000\npt 7200,3000\nesc",
       "(250 2500 2500 2304) (7554) (2400 2400 2400) (7200) "},
      {"A column that stood at the corner keeps both faces",
       four + L"run TDimMP -200,0 15600,0 100,-1200 0,0 200,0 .\nrun TInsAxis\npt 0,3000\npt -3000,3000\nesc",
       "(18600) (2800 200 200 15400) (3000 3900 3900 3900 3900) "},
      {"A number that was deleted alone keeps its point",
       four + L"run TDelLabel\ndlg 6273 choose 6281 off\npt 15000,-9000\npt 16000,-2000\nenter\nrun "
              L"TInsAxis\npt "
              L"11700,3000\npt 19500,3000\nesc",
       "(19500) (3900 3900 3900 3900 3900) "},
      {"A door in the wall on the axis is no reason to keep its point",
       four + outside +
           L"run WALL . . . 3900,0 3900,6000 .\nrun OPENING 0 3900,4000 900 2100 0 0 .\nrun TDelAxis\n"
           L"pt 3900,2000\nenter",
       "(120 7800 3900 3900 120) (15840) "},
      {"Rows of windows and of holes before that of the bays",
       Grid(L"3*3900", L"6000") + Number(L"0,-500") +
           L"run TDimMP 0,0 1600,0 100,-1000 2400,0 3900,0 7800,0 11700,0 .\nrun TDimMP 0,0 1600,0 100,-1400 "
           L"2400,0 3900,0 7800,0 11700,0 .\nrun TInsAxis\npt 3900,3000\npt 6000,3000\nesc",
       "(11700) (1600 800 1500 2100 1800 3900) (1600 800 1500 2100 1800 3900) (3900 2100 1800 3900) "},
      {"The row of windows stands nearer to the house than the axes end",
       windows +
           L"run MOVE\npick 300,-1000\nenter\npt 0,0\npt 0,400\nrun TDelAxis\npick 3600,2000\nenter\nrun "
           L"TInsAxis\npt 0,2000\npt 3900,2000\nesc",
       "(1050 1500 1350 3000) (3900 3000) (6900) "},
      {"A bay more in the low wing of an L; its high one has a short axis, too",
       angle + L"run TInsAxis\npt 12000,3000\npt 18000,3000\nesc",
       "(18000) (3000 3000 6000 6000) (3000 3000) (6000) "},
      {"The high wing becomes wider", angle + L"run TInsAxis\npt 6000,3000\npt 11400,3000\nesc",
       "(12000) (3000 3000 5400 600) (11400) (3000 3000 5400) "},
      {"Equal bays under one number, one of which goes",
       four + L"run TConbineDim\npt 3700,-1900\npt 8000,-1700\nesc\nrun TDivideDim\npick 6000,-1800\ntext "
              L"3\nesc\nrun TDelAxis\npick 3900,2000\nenter",
       "(11700 3900) (15600) "},
      {"The end axis goes one bay on beside equal bays, behind a row of openings",
       equal + L"run TDimMP 0,0 900,0 100,-1000 3600,0 7200,0 10800,0 14700,0 .\nrun TDelAxis\npick "
               L"14700,2000\nenter\nrun TInsAxis\npt 10800,2000\npt 18600,2000\nesc",
       "(18600) (3600X3=10800 7800) (900 2700 3600 3600 7800) "},
      {"One of the equal bays goes; the partition in it has a number of its own",
       equal + L"run LAYER S DOTE .\nrun LINE 1800,-1000 1800,7000 .\nrun TAxisDimp\ndlg 6016 click 1149 "
               L"type 1152 \"1/1\"\npt 1800,-500\nesc\nrun TDelAxis\npick 0,2000\nenter",
       "(11100) (7200 3900) "},
      {"Equal bays under the whole length, one of which is divided",
       four + L"run TDivideDim\npick 5000,-2600\ntext 4\nesc\nrun TInsAxis\npt 3900,2000\npt 5000,2000\nesc",
       "(15600) (3900 1100 2800 3900 3900) "},
      {"Equal bays below, while an axis comes and goes above",
       four + L"run TDivideDim\npick 5000,-2600\ntext 4\nesc\nrun TInsAxis\ndlg 1155 click 1311\npt "
              L"3900,6500\npt 5000,6500\ndlg 1155 click 1310\nesc\nrun TDelAxis\npick 5000,2000\nenter",
       "(3900 3900 3900 3900) (3900X4=15600) "},
      {"A flight beside the axis that goes has as many treads as before",
       Grid(L"2500", L"1100 3400") + Number(L"-500,0") +
           L"run STAIR RECT 0,0 . . . \"9,9\" . . 0 1 5\nrun TDimStair\npick 600,280\npt "
           L"-700,1000\nenter\nenter\nrun TDelAxis\npick 2000,1100\nenter",
       "(4500) (4500) (280×8=2240 1200) "},
      {"The last two axes go one bay on, first their lower ends",
       four + L"window 30000,20000 -20000,-20000\nrun GRIP 15600,-1000 19500,-1000\nrun GRIP 11700,-1000 "
              L"15600,-1000\nrun GRIP 15600,7000 19500,7000\nrun GRIP 11700,7000 15600,7000\nesc\n"
              L"run TDelAxis\npick 15600,2000\nenter",
       "(19500) (3900 3900 11700) "},
      {"An axis was made longer and dragged aside by one end after the other",
       L"run LAYER M DOTE .\nrun LINE 0,-1000 0,7000 .\nrun LINE 3000,-1000 3000,7000 .\n"
       L"run LINE 7000,-1000 7000,7000 .\nrun LINE -1000,0 8000,0 .\nrun LINE -1000,6000 8000,6000 .\n" +
           Number(L"0,-500") +
           L"window 20000,20000 -20000,-20000\nrun GRIP 3000,7000 3000,7600\nrun GRIP 3000,7600 3060,7600\n"
           L"run GRIP 3000,-1000 3060,-1000\nesc\nrun TInsAxis\npt 3060,2000\npt 5000,2000\nesc\n"
           L"run TDelAxis\npick 3060,2000\nenter",
       "(5000 2000) (7000) "},
      {"Another room below the corridor", corridor + L"run TInsAxis\npt 3000,2000\npt 1800,2000\nesc",
       "(10000) (10000) (1800 1200 7000) (3000 4000 3000) "},
      {"From front to front", corridor + L"run TInsAxis\npt 10000,2000\npt 5000,2000\nesc",
       "(10000) (10000) (3000 2000 2000 3000) (3000 2000 5000) "},
      {"An axis numbered above the corridor has its number below, too",
       Rooms() + L"run TAxisDim\npt 0,-500\ndlg 1017 click 1036 click 1039 click 1\nrun TInsAxis\ndlg 1155 "
                 L"click 1311\npt 7000,12500\npt 5000,12500\ndlg 1155 click 1310\nesc\nrun TAddLabel\ndlg "
                 L"1156 click 1314\npt 0,-2500\npt 5000,-2500\nesc",
       "(10000) (10000) (3000 2000 2000 3000) (3000 2000 2000 3000) "},
      {"The same beside the number of its high wing",
       angle + L"run TAddLabel\npt 0,-2500\npt 18000,-2000\nesc",
       "(18000) (3000 3000 6000 6000) (3000 3000) (6000) "},
      {"The same while the numbers are edited",
       angle + L"edit 12000,-2500\ntext A\npt 18000,-2000\nenter\nenter\nesc",
       "(18000) (3000 3000 6000 6000) (3000 3000) (6000) "},
      {"An axis of the low wing was drawn by hand, and has its number beside that of a long one",
       angle + L"run LAYER S DOTE .\nrun LINE 9000,7000 9000,-1000 .\nrun TAddLabel\ndlg 1156 click 1314\n"
               L"pt 6000,-2500\npt 9000,-2500\nesc",
       "(12000) (3000 3000 3000 3000) (3000 3000) (6000) "},
      {"All are drawn from crossing to crossing, and a short one of the low wing crosses one only",
       L"run LAYER M DOTE .\nrun LINE 0,0 0,11400 .\nrun LINE 9600,0 9600,11400 .\nrun LINE 21600,0 "
       L"21600,7200 .\nrun LINE 27600,0 27600,7200 .\nrun LINE 0,0 27600,0 .\nrun LINE 0,7200 27600,7200 "
       L".\nrun LINE 0,11400 9600,11400 .\n" +
           Number(L"0,500") +
           L"run TAxisDim2p\ndlg 6100 click 1089 choose 1088 off\npt 0,10900\npt 9600,10900\nenter\npt "
           L"21600,6700\npt 27600,6700\nenter\nesc\nrun LINE 15600,5700 15600,7200 .\nrun TAddLabel\ndlg "
           L"1156 click 1314\npt 9600,-900\npt 15600,-900\nesc",
       "(27600) (9600 6000 6000 6000) (12000) (6000 6000) (9600) (9600) "},
      {"Two are numbered one after the other across the step of the front",
       L"run LAYER M DOTE .\nrun LINE 0,-1000 0,13000 .\nrun LINE 3000,-1000 3000,13000 .\nrun LINE "
       L"12000,-1000 12000,7000 .\nrun LINE 15000,-1000 15000,7000 .\nrun LINE -1000,0 16000,0 .\nrun LINE "
       L"-1000,6000 16000,6000 .\nrun LINE -1000,12000 7000,12000 .\n" +
           Number(L"0,-500") +
           L"run TAxisDim2p\ndlg 6100 click 1089 choose 1088 off\npt 0,12500\npt 3000,12500\nenter\npt "
           L"12000,6500\npt 15000,6500\nenter\nesc\nrun LINE 6000,-1000 6000,13000 .\nrun LINE 9000,-1000 "
           L"9000,7000 .\nrun TAddLabel\ndlg 1156 click 1314\npt 3000,-1900\npt 6000,-1900\nesc\nrun "
           L"TAddLabel\npt 6000,-1900\npt 9000,-1900\nesc",
       "(15000) (3000 3000 3000 3000 3000) (3000 3000) (3000 3000) (6000) (6000) "},
      {"Numbers of the low wing are hidden, and only the high one has rows",
       L"run LAYER M DOTE .\nrun LINE 0,-1000 0,13000 .\nrun LINE 3000,-1000 3000,13000 .\nrun LINE "
       L"6000,-1000 6000,7000 .\nrun LINE 9000,-1000 9000,7000 .\nrun LINE -1000,0 10000,0 .\nrun LINE "
       L"-1000,6000 10000,6000 .\nrun LINE -1000,12000 4000,12000 .\nrun TAxisDim\npt 0,-500\ndlg 1017 "
       L"click 1036 click 1037 click 1\nrun TShowLabel\ndlg 52020 choose 52021 off click 52022\npt "
       L"5500,14000\npt 9500,20000\nesc\nrun TDimMP 0,12500 3000,12500 0,14500 .\nrun TDimMP 0,12500 "
       L"3000,12500 0,15300 .\nrun TInsAxis\npt 9000,3000\npt 12000,3000\nesc",
       "(12000) (3000 3000 3000 3000) (3000) (3000) "},
      {"Above some of the axes there are rows, and the new one lies beside them",
       Grid(L"5*3000", L"6000") + Number(L"0,-500") +
           L"run TAxisDim2p\ndlg 6100 click 1089 choose 1088 off\npt 9000,6500\npt "
           L"15000,6500\nenter\nesc\nrun TInsAxis\npt 3000,3000\npt 1800,3000\nesc",
       "(15000) (1800 1200 3000 3000 3000 3000) (3000 3000) (6000) "},
      {"The grid is a hair out of true, and has grown before an axis goes",
       L"run LAYER M DOTE .\nrun LINE 0,-1000 0,7000 .\nrun LINE 3900,-1000 3900,7000 .\nrun LINE 7800,-1000 "
       L"7800.2,7000 .\nrun LINE -1000,0 8800,0 .\nrun LINE -1000,6000 8800,6000 .\n" +
           Number(L"0,-500") +
           L"run TInsAxis\npt 2000,0\npt 2000,-3000\nesc\nrun TDelAxis\npick 7800,-500\nenter",
       "(3900) (3900) "},
      {"Both ends of a part go", parts + L"run TDelAxis\npt 6000,2000\npt 9000,2000\nenter",
       "(12000) (12000) (3000 9000) (3000 9000) "},
      {"Both ends of half a circle lie on the endless dimension line",
       L"run LAYER M DOTE .\nrun ARC 8000,0 0,8000 -8000,0\nrun ARC 12500,0 0,12500 -12500,0\nrun ARC "
       L"14900,0 0,14900 -14900,0\nrun LINE 7000,0 16000,0 .\nrun LINE -7000,0 -16000,0 .\nrun TAxisDim\npt "
       L"0,8000\ndlg 1017 click 1\nrun TDelAxis\npt 0,12500\nenter",
       "(6900) (6900) (6900) (6900) "},
      {"Rows of one room stand beside those of the next",
       Grid(L"3900 3900 4500", L"6000") + Number(L"0,-500") +
           L"run TDimMP 0,6000 3840,6000 100,8500 1200,6000 2700,6000 .\nrun TDimMP 3960,6000 7740,6000 "
           L"5000,8500 .\nrun TInsAxis\npt 3900,3294\npt 5300,3294\nesc",
       "(12300) (3900 1400 2500 4500) (1200 1500 1140) (3780) "},
  };
  // Each case starts in a new drawing, so that Rows() does not count what an earlier one has left.
  for (const auto& each : cases) {
    acDocManager->New();
    Run(each.steps);
    // A failure here does not end the loop, so one run shows all the cases that are wrong.
    EXPECT_EQ(Rows(), each.rows) << each.what;
  }
}

// The coordinates are in metres, while the rows still show millimetres: 3.6 reads 3600. At first
// the lower row has 3600 5400 3000; above, the pair at 0 and 3.6 and the pair at 9 and 12 have
// numbers of their own.
TEST_F(GridRows, TakeAxesHoweverFarPeopleDrawThem) {
  // In metres. The new axis comes between two that go on to the third one across them, and two that do not.
  const CString grid =
      L"set METRES 1\nrun LAYER M DOTE .\nrun LINE 0,-1 0,8.5 .\nrun LINE 3.6,-1 3.6,8.5 .\nrun LINE "
      L"9,-1 9,7 .\nrun LINE 12,-1 12,7 .\nrun LINE -1,0 13,0 .\nrun LINE -1,6 13,6 .\n" +
      Number(L"0,-0.5") +
      L"run TAxisDim2p\ndlg 6100 click 1089 choose 1088 off\npt 0,8\npt 3.6,8\nenter\npt "
      L"9,6.5\npt 12,6.5\nenter\nesc\n";
  // The new axis at 6 splits the 5400 below in both results. high: it joins the left pair above,
  // which then shows 3600 2400 and 6000. low: it joins the right pair, which shows 3000 3000 and
  // 6000. The pair that is left alone has one bay, so its bay row and its overall row read the
  // same.
  const char *const high = "(12000) (3600 2400 3000 3000) (3600 2400) (6000) (3000) (3000) ",
                    *const low = "(12000) (3600 2400 3000 3000) (3000 3000) (6000) (3600) (3600) ";
  const struct {
    const char* what;
    // The text is put behind "run LINE ", and the loop ends it with a dot. It therefore holds the
    // points of the first line, the end of that command, and a second LINE without its end.
    const wchar_t* lines;  // the new axis, and the third one across
    const char* rows;
  } cases[] = {{"From crossing to crossing", L"6,0 6,7.5 .\nrun LINE -1,7.5 6.5,7.5", high},
               {"Almost", L"6,0.2 6,7.3 .\nrun LINE -1,7.5 6.5,7.5", high},
               {"Up to the circles", L"6,-3.4 6,10.9 .\nrun LINE -1,7.5 6.5,7.5", high},
               {"A copy that the third one does not reach", L"6,-1 6,8.5 .\nrun LINE -1,7.5 5,7.5", high},
               {"Not up to the third one", L"6,0 6,6 .\nrun LINE -1,7.5 6.5,7.5", low}};
  for (const auto& each : cases) {
    acDocManager->New();
    // The label is added from the axis at 3.6, which belongs to the left pair, even in the case
    // where the new axis must go to the right one.
    Run(grid + L"run LINE " + each.lines +
        L" .\nrun TAddLabel\ndlg 1156 click 1314\npt 3.6,-2\npt 6,-2\nesc");
    EXPECT_EQ(Rows(), each.rows) << each.what;
  }
}

TEST_F(GridRows, AndAxesOfOthersStayWhenAGridGrows) {
  // Rounded to whole units, since a turned line hardly has an exact length.
  const auto lengths = [] {
    std::vector<int> lengths;
    for (const auto* axis : EntitiesOf<AcDbLine>())
      lengths.push_back(std::lround(axis->startPoint().distanceTo(axis->endPoint())));
    return lengths;
  };
  // The drawing is still in the wing's turned system, so the new axis goes 1800 before the first
  // axis of the wing, not of the grid beside it.
  Run(Wing(L"8000,2000") + L"run TInsAxis\npt 0,4000\npt -1800,4000\nesc");
  // The first five belong to the grid beside the wing: 7800 + 2000 across and 6000 + 2000 upright,
  // as before. In the wing the two across grow from 8000 to 9800, and a fourth upright one of 7000
  // is added.
  EXPECT_THAT(lengths(),
              testing::ElementsAre(9800, 9800, 8000, 8000, 8000, 9800, 9800, 7000, 7000, 7000, 7000));
  // A slanted front belongs to the grid, with a wall square to it, too.
  acDocManager->New();
  // The slanted line rises 6000 over 8000 and is 10000 long. The short line is square to it: -1200
  // * 8000 + 1600 * 6000 = 0.
  Run(Grid(L"2*4000", L"5000") +
      L"run LAYER S DOTE .\nrun LINE 0,-500 8000,5500 .\nrun LINE 4600,1700 3400,3300 .\nrun "
      L"TInsAxis\npt 8000,1000\npt 12000,1000\nesc");
  // The grid grows by 4000 along. On the slanted line that is 3000 more upwards, a piece of 5000,
  // so 10000 becomes 15000.
  EXPECT_THAT(lengths(), testing::Contains(15000));
}

TEST_F(GridRows, GoStraightOutWhenAGridGrows) {
  // Numbers of a slanted axis are older.
  Run(L"run LAYER M DOTE .\nrun LINE 0,-1000 0,5000 .\nrun LINE 3900,-1000 3900,5000 .\nrun LINE 10000,-1000 "
      L"7000,5000 .\nrun LINE 0,0 10000,0 .\nrun LINE 0,4000 10000,4000 .\nrun TAxisDimp\npt "
      L"9750,-500\nesc\n" +
      Number(L"0,2000") +
      L"run TDimMP 0,-1000 3900,-1000 0,-1600 10000,-1000 .\nrun TInsAxis\npt "
      L"2000,0\npt 2000,-3000\nesc");
  // The row that the script draws itself, after those of the numbers.
  const auto* const row = EntitiesOf<TDbDimension2>().back();
  // The slanted axis runs 3000 sideways over 6000, so going out 3000 along it would shift the row
  // by 1500. It must keep its x.
  EXPECT_NEAR(row->GetLocation().x, 0, 1e-6);
  // The grid grows downwards by 3000, and the row goes from the old axis ends at -1000 to the new
  // ones at -4000.
  EXPECT_NEAR(row->GetLocation().y, -4000, 1e-6);
  // A detail where the numbers go.
  acDocManager->New();
  // The detail measures 3000 to 4800 at a height of -5000, which is no end of an axis, though it
  // stands in the way of the numbers that move down.
  Run(Grid(L"2*3900", L"6000") + Number(L"0,-500") +
      L"run TDimMP 3000,-5000 4800,-5000 100,-5600 .\nrun TInsAxis\npt 2000,0\npt 2000,-3000\nesc");
  // The first row of the grid goes down with the axis ends, from -1000 to -4000.
  EXPECT_NEAR(EntitiesOf<TDbDimension2>().at(0)->GetLocation().y, -4000, 1e-6);
  // The detail comes after the two rows of the grid, and must stay where it was drawn.
  EXPECT_NEAR(EntitiesOf<TDbDimension2>().at(2)->GetLocation().y, -5000, 1e-6);
}

TEST_F(GridRows, FollowWhileTheyOrTheNumbersAreHidden) {
  // remove takes the only inner axis, so that 3600 3300 becomes a single bay of 6900. insert stops
  // after the axis to measure from; the caller adds the point of the new one.
  const CString grid = Grid(L"3600 3300", L"4800") + Number(L"0,-500"),
                remove = L"run TDelAxis\npick 3600,2000\nenter\n", insert = L"run TInsAxis\npt 0,2000\n";
  // Turned off, frozen, and with the numbers frozen instead of the rows: a hidden row must be
  // changed just like a visible one.
  for (const auto* const hide : {L"OFF AXIS_DIM", L"F AXIS_DIM", L"F AXIS_TEXT"}) {
    acDocManager->New();
    Run(grid + L"run LAYER " + hide + L" .\n" + remove + insert + L"pt 3900,2000\nesc");
    // The new axis stands at 3900, which leaves 6900 - 3900 = 3000 for the second bay.
    EXPECT_EQ(Rows(), "(3900 3000) (6900) ") << hide;
    // An inner axis, where the overall length has no point.
    acDocManager->New();
    // Without the axis at 7200 there is a bay of 7200 from 3600 on. The new one at 7500 divides it
    // into 3900 and 3300.
    Run(Grid(L"4*3600", L"4800") + Number(L"0,-500") + L"run LAYER " + hide +
        L" .\nrun TDelAxis\npick 7200,2000\nenter\nrun TInsAxis\npt 3600,2000\npt 7500,2000\nesc");
    EXPECT_EQ(Rows(), "(14400) (3600 3900 3300 3600) ") << hide;
  }
  // That of another's plan in the same place stays.
  acDocManager->New();
  // The hidden row on the layer OLD goes from 0 to 14400 at the height of the grid's overall row,
  // while the grid itself ends at 10800 before the new bay.
  Run(Grid(L"3*3600", L"4800") + Number(L"0,-500") +
      L"run LAYER M OLD .\nrun TDimMP 0,0 14400,0 100,-2600 .\nrun SETFIELD L layer=OLD .\nrun LAYER OFF OLD "
      L".\nrun TInsAxis\npt 10800,2000\npt 14400,2000\nesc");
  // One 14400 is the overall row of the grid, grown from 10800; the other is the hidden row, which
  // was that long before and has got no point at 10800.
  EXPECT_EQ(Rows(), "(14400) (14400) (3600 3600 3600 3600) ");
  // What is locked is told, and with the numbers the axes stay.
  acDocManager->New();
  // Locked rows do not stop the command, but the user must be told that they no longer fit the
  // axes.
  Run(grid + L"run LAYER LO AXIS_DIM .\n" + remove);
  EXPECT_TRUE(HasPrinted(L"尺寸所在图层已锁定, 未更新!"));
  // Here the command must refuse altogether: with locked numbers when an axis goes or comes, and
  // with locked axes when one comes. Otherwise lines and numbers would no longer match.
  for (const auto* const steps :
       {L"LO AXIS_TEXT .\nrun TDelAxis\npick 3600,2000\nenter", L"LO AXIS_TEXT .\nrun TInsAxis\npt 0,2000",
        L"LO DOTE .\nrun TInsAxis\npt 0,2000\npt 9900,2000"}) {
    acDocManager->New();
    Run(grid);
    // Counted in the same drawing after the grid is there and before the layer is locked, so the
    // check below sees any line that came or went.
    const auto axes = EntitiesOf<AcDbLine>().size();
    Run(CString(L"run LAYER ") + steps);
    EXPECT_TRUE(HasPrinted(L"该对象所在的图层已锁定，不能编辑。")) << steps;
    EXPECT_EQ(EntitiesOf<AcDbLine>().size(), axes) << steps;
    EXPECT_EQ(Rows(), "(3600 3300) (6900) ") << steps;
  }
}

TEST_F(GridRows, OfNumbersStayStraight) {
  // The new axis lies on the first one.
  Run(Grid(L"4*3000", L"6000") + Number(L"0,-500") + L"run TInsAxis\npt 3000,2000\npt 0,2000\nesc");
  const auto* const set = EntitiesOf<TDbAxisLabelSet>().at(0);
  // Stops the test when the count is wrong, as the loop below asks for the axes up to index 4.
  // Four bays have five axes, and the new one at 0 must not add a sixth.
  ASSERT_EQ(set->GetAxisNum(), 5);
  // If the circles had been moved apart for a second axis at the same place, they would no longer
  // stand at one height.
  for (int i = 1; i < 5; i++) EXPECT_NEAR(set->GetLabelCenter(i, 0).y, set->GetLabelCenter(0, 0).y, 1e-6);
}

TEST_F(GridRows, OfNumbersGoAsideWithAnAxisThatEndsInItsCircle) {
  // First the lower end is pulled out to -3800, then it is dragged 300 aside.
  Run(Grid(L"2*4500", L"6000") + Number(L"0,-500") +
      L"window 20000,20000 -20000,-20000\nrun GRIP 4500,-1000 4500,-3800\nrun GRIP 4500,-3800 "
      L"4800,-3800\nesc");
  const auto* const set = EntitiesOf<TDbAxisLabelSet>().at(0);
  // The circle follows the end of its axis from 4500 to 4800, although the end lies so near to it.
  EXPECT_NEAR(set->GetLabelCenter(1, 0).x, 4800, 1e-6);
}

TEST_F(GridRows, GoWithAnAxisThatIsMovedByItsMiddle) {
  // Where it crosses another one in the middle of both.
  for (const wchar_t* const upwards : {L"6000", L"2*3000"}) {
    acDocManager->New();
    // With "2*3000" the axis across at 3000 has its middle at 3600, too, exactly where the upright
    // one has its own; the drag must still take the upright one. The second drag would carry it
    // past its neighbour at 7200, and has to be refused with that message.
    Run(Grid(L"2*3600", upwards) + Number(L"0,-500") +
        L"window 20000,20000 -20000,-20000\nrun GRIP 3600,3000 3900,3000\n"
        L"run GRIP 3900,3000 7500,3000\nrefused 不能移到那里");
    // What the first drag made of 3600 3600. The refused one must leave no trace, in the rows or
    // in the circle below.
    EXPECT_EQ(Rows(), "(3900 3300) (7200) ") << CString(upwards);
    EXPECT_NEAR(EntitiesOf<TDbAxisLabelSet>().at(0)->GetLabelCenter(1, 0).x, 3900, 1e-6) << CString(upwards);
  }
}

TEST_F(GridRows, GoAsideWithAnAxisWhoseMiddleIsInADoor) {
  // A wall on the middle axis itself, from 0 to 4200. The axis runs from -1000 to 7000, so its
  // middle at 3000 can fall into a door of that wall.
  const wchar_t* const along = L"3600,0 3600,4200";
  const struct {
    // The doors are 900 wide: one at 2550 ends right at the middle of the axis, one at 3000 lies
    // around it.
    const wchar_t *wall, *door, *drag;
    const char* rows;
    // A drag across the wall on the axis moves the axis and leaves the door. A drag mostly along
    // that wall, 300 down and 40 aside, moves the door to 2700 and leaves the axis. In a wall
    // across the axis, the door goes with it from 3600 to 3300.
    AcGePoint3d doorAfter;
  } cases[] = {
      {along, L"3600,2550", L"run GRIP 3600,3000 3300,3000", "(3300 3900) (7200) ", {3600, 2550}},
      {along, L"3600,3000", L"run GRIP 3600,3000 3300,3000", "(3300 3900) (7200) ", {3600, 3000}},
      {along,
       L"3600,3000",
       L"click 3600,3000\nmove 3000,3010\ntext 300",
       "(3300 3900) (7200) ",
       {3600, 3000}},
      {along, L"3600,3000", L"run GRIP 3600,3000 3640,2700", "(3600 3600) (7200) ", {3600, 2700}},
      {L"0,3000 6000,3000",
       L"3600,3000",
       L"run GRIP 3600,3000 3300,3040",
       "(3300 3900) (7200) ",
       {3300, 3000}},
  };
  for (const auto& [wall, door, drag, rows, doorAfter] : cases) {
    acDocManager->New();
    // Object snaps are off, so that a drag to a point such as 3640,2700 is not caught by something
    // near it.
    Run(L"set OSMODE 0\n" + Grid(L"2*3600", L"6000") + Number(L"0,-500") + L"run WALL . . . " + wall +
        L" .\nrun OPENING 0 " + door + L" 900 2100 0 0 .\nwindow 20000,20000 -20000,-20000\n" + drag);
    EXPECT_EQ(Rows(), rows) << CString(door) << CString(drag);
    EXPECT_EQ(AcGePoint3d(EntitiesOf<TDbOpening>().at(0)->GetOpeningData().insertion), doorAfter)
        << CString(door) << CString(drag);
  }
}

TEST_F(GridRows, HaveNumbersWhereAnAxisStoodBefore) {
  // Bays, drag, index of a number in the row, and the x where it must stand. In the first case the
  // bays 2400 4800 become 4800 2400, and the middle of the first is 2400, where the axis stood. In
  // the second the last bay goes from 3600 to 10800, with its middle at 7200.
  const std::tuple<const wchar_t*, const wchar_t*, int, double> cases[] = {
      {L"2400 4800", L"2400,3000 4800,3000", 0, 2400},
      {L"2*3600", L"7200,3000 10800,3000", 1, 7200},  // the overall row stood there, too
  };
  for (const auto& [bays, drag, number, middle] : cases) {
    acDocManager->New();
    Run(Grid(bays, L"6000") + Number(L"0,-500") + L"window 20000,20000 -20000,-20000\nrun GRIP " + drag);
    // The overall row has one interval and is passed over; only the row of the bays is looked at.
    for (const auto* const row : EntitiesOf<TDbDimension2>())
      if (row->GetSegmentNum() == 2) {
        EXPECT_NEAR(row->GetTextPos(number).x, middle, 1e-6);
        // Neither number may have been moved up or down to make room for a point that is no longer
        // there.
        EXPECT_NEAR(row->GetTextPos(0).y, row->GetTextPos(1).y, 1e-6);
      }
  }
}

TEST_F(GridRows, HaveOneNumberForEachAxis) {
  // Gives the number of axes in each label set, so a second number for one axis shows as a count
  // that is too high, or as one set more.
  const auto counts = [](const CString& steps) {
    acDocManager->New();
    Run(steps + L"\nesc");
    std::vector<int> axes;
    for (const auto* set : EntitiesOf<TDbAxisLabelSet>()) axes.push_back(set->GetAxisNum());
    return axes;
  };
  // At both ends, where each has a set of its own.
  EXPECT_EQ(counts(Angle() + L"run TInsAxis\npt 6000,3000\npt 9600,3000"), std::vector({5, 4}));
  // The rooms across the corridor have it already.
  const CString rooms = Rooms() + Number(L"0,-500");
  // The set has the axes at 0, 3000, 7000 and 10000. The one at 7000 exists above the corridor
  // only, but a label asked for below it is still the same one, so the count stays at 4.
  EXPECT_EQ(counts(rooms + L"run TAddLabel\npt 3000,-1500\npt 7000,2000"), std::vector({4}));
  // The same with a new line: it continues the axis from the other side of the corridor and must
  // not get a number of its own.
  EXPECT_EQ(counts(rooms + L"run TInsAxis\npt 3000,2000\npt 7000,2000"), std::vector({4}));
  // The axis now runs from -1000 to 13000, across the gap of the corridor. The piece above it
  // alone would be 6600 long.
  EXPECT_NEAR(EntitiesOf<TDbAxisLabelSet>().at(0)->GetAxis(2).GetLength(), 14000, 1e-6);
  // Beyond the centre begins another ray.
  EXPECT_EQ(counts(L"run LAYER M DOTE .\nrun ARC 8000,0 0,8000 -8000,0\nrun LINE 7000,0 9000,0 .\nrun "
                   L"TAxisAng\npt 8500,0\ndlg 1017 click 1\nrun TInsAxis\npt 8500,0\ntext 180"),
            std::vector({2}));
}

TEST_F(GridRows, GetNoSecondLineOverAnAxis) {
  // The grid has three upright axes and two across, five lines in all. insert measures from the
  // middle axis, and each case adds the point.
  const CString grid = Grid(L"2*3000", L"6000") + Number(L"0,-500") + L"run LAYER S DOTE .\n",
                insert = L"run TInsAxis\npt 3000,2000\n";
  const struct {
    CString steps;
    // Five when the new axis falls on one of the grid. Six when a line drawn by hand already fills
    // the place and just gets a number. Seven when that line is too short and a new one is drawn
    // as well.
    size_t lines;
    const char* rows;
    // Whether the user is told that there is an axis already. He is also told when the line there
    // had no number and gets one now.
    bool isThere;
  } cases[] = {
      {grid + insert + L"pt 6000,2000\nesc", 5, "(3000 3000) (6000) ", true},
      // It had no number.
      {grid + L"run LINE 4500,7000 4500,-1000 .\n" + insert + L"pt 4500,2000\nesc", 6,
       "(3000 1500 1500) (6000) ", true},
      // What stands there is shorter.
      {grid + L"run LINE 4500,-1000 4500,4000 .\n" + insert + L"pt 4500,2000\nesc", 7,
       "(3000 1500 1500) (6000) ", false},
  };
  for (const auto& each : cases) {
    acDocManager->New();
    // Otherwise the message of an earlier case would still be found, and the last case, which
    // expects none, would fail.
    ClearTranscript();
    Run(each.steps);
    EXPECT_EQ(EntitiesOf<AcDbLine>().size(), each.lines) << each.steps;
    EXPECT_EQ(Rows(), each.rows) << each.steps;
    EXPECT_EQ(HasPrinted(L"该处已有轴线!"), each.isThere) << each.steps;
  }
  // Circles have no ends.
  acDocManager->New();
  Run(L"run LAYER M DOTE .\nrun LINE -9000,0 9000,0 .\nrun CIRCLE 0,0 4000\nrun ARC 6000,0 0,6000 -6000,0\n"
      L"run TInsAxis\npt 0,4000\ntext 6000\nrun TInsAxis\npt 0,4000\ntext 6000");
  // The circle that was drawn and the one from the first insertion. The second insertion has the
  // same input and must not add a third.
  EXPECT_EQ(EntitiesOf<AcDbCircle>().size(), 2u);
}

TEST_F(GridRows, CountAnAxisThatWasDrawnTwiceOnce) {
  CString steps = L"run LAYER M DOTE .\nrun LINE -500,3000 9000,3000 .\n";
  // The lines at 3600 and 3600.3 are the pair drawn twice, a little apart.
  for (const auto* const x : {L"0", L"3600", L"3600.3", L"7200"})
    steps += CString(L"run LINE ") + x + L",0 " + x + L",6000 .\n";
  Run(steps + Number(L"0,100"));
  // Four upright lines, but three axes. Counted separately, the pair would also give the row below
  // an interval of next to nothing.
  EXPECT_EQ(EntitiesOf<TDbAxisLabelSet>().at(0)->GetAxisNum(), 3);
  EXPECT_EQ(Rows(), "(3600 3600) (7200) ");
}

TEST_F(GridRows, TakeALabelBesideItsAxisOnly) {
  // With ORTHOMODE on, the second click lies 1500 aside but 3000 up from the first, so a plain
  // ortho lock would hold it in line with the axis at 3000. The label has to go beside the axis
  // all the same.
  Run(Grid(L"2*3000", L"6000") + Number(L"0,-500") +
      L"run ZOOM A\nset ORTHOMODE 1\nrun TAddLabel\nclick 3000,-2000\nclick 4500,1000\nesc");
  EXPECT_EQ(Rows(), "(3000 1500 1500) (6000) ");
  // The pointer shows the direction, and the typed text the distance from the axis at 0: the new
  // one stands at 900, not at 1200. The drawing goes on from the step before.
  Run(L"run TAddLabel\npt 0,-2000\nmove 1200,1000\ntext 900\nesc");
  EXPECT_EQ(Rows(), "(6000) (900 2100 1500 1500) ");
  // There is an axis with a number at 3000 already, so this adds nothing. ORTHOMODE is put back
  // for whatever follows.
  Run(L"run TAddLabel\npt 0,-2000\npt 3000,1000\nesc\nset ORTHOMODE 0");
  EXPECT_TRUE(HasPrinted(L"该处已有轴号!"));
  // The axes at 0, 900, 3000, 4500 and 6000.
  EXPECT_EQ(EntitiesOf<TDbAxisLabelSet>().at(0)->GetAxisNum(), 5);
}

TEST_F(GridRows, OfRaysHaveNothingToDoWithStraightOnes) {
  // The last upright axis is the first ray of a fan.
  Run(L"run LAYER M DOTE .\nrun LINE 0,-1000 0,7000 .\nrun LINE 4000,-1000 4000,7000 .\nrun LINE 8000,-1000 "
      L"8000,7000 .\nrun LINE 12000,-1000 12000,7000 .\nrun LINE 17000,-2339.746 21000,4588.457 .\nrun LINE "
      L"20660.254,-6000 27588.457,-2000 .\nrun LINE 0,0 12000,0 .\nrun ARC 12000,0 17500,-1473.720559 "
      L"21526.279442,-5500\nrun TAxisDim2p\ndlg 6100 click 1074 choose 1088 off\npt 0,6800\npt "
      L"12000,6800\nenter\ndlg 6100 choose 1088 on\npt 12000,6800\npt 27415.252,-2100\ntext "
      L"N\nenter\nesc\nrun "
      L"TDelAxis\npt 12000,3000\nenter");
  // The shared axis at 12000 is gone. The straight part loses its last bay and keeps 4000 4000 and
  // 8000 on both sides; the fan loses the first of its two bays, so its bay row and its overall
  // row show 30 degrees each. They are sorted by their total value and not by the angle shown,
  // which is why two of them stand before the 8000 and two after it.
  EXPECT_EQ(Rows(), "(30°) (30°) (4000 4000) (4000 4000) (8000) (8000) (30°) (30°) ");
}
