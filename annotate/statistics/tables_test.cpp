// Tables that are counted from plans.
#include <gmock/gmock.h>

#include <filesystem>

#include "annotate/statistics/info_window.h"
#include "annotate/statistics/openings/opening_rows.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/view/drawing_view.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/entities/table/sheet.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"
#include "testing/module_test.h"

using testing::ElementsAre;

// Tests drive the commands with scripts as a user would, answering prompts and dialogs line by
// line, and then read the tables from the drawing as text. Commands work on the current document,
// and each new table is added to those already there, so later steps of a test build on earlier
// ones. Dialog and control numbers in the scripts have to match those of the dialogs: 1517 is the
// number of rows, 1519 the splitting, 1520 the legs of corner windows.
class CountedTables : public ModuleTest {
 protected:
  // Cells are joined by bars, and a covered cell is written as a dot: a second window below a
  // merged kind cell reads .|D2|1200X1500|1.
  static CString Row(const TDbSheet& table, int row) {
    CString text;
    for (int column = 0; column < table.GetColumnNum(); column++)
      text += (column ? L"|" : L"") + (table.IsCovered(row, column) ? L"." : table(row, column)->GetText());
    return text;
  }
  // Below the heads.
  static std::vector<CString> Rows(const TDbSheet& table, int heads = 1) {
    std::vector<CString> rows;
    for (int row = heads; row < table.GetRowNum(); row++) rows.push_back(Row(table, row));
    return rows;
  }
  // Needs at least one table in the drawing. When a command makes none, this still gives the one
  // before it, so tests of refused commands count the tables instead.
  static const TDbSheet& Last() { return *EntitiesOf<TDbSheet>().back(); }
  // One wall of 9 m with a door, two windows and a hole. The windows are numbered C1 and c1 on
  // purpose: they must share a row with count 2. The text ends with a line break, so commands can
  // be appended directly.
  static constexpr wchar_t kPlan[] =
      L"run WALL . . . 0,0 9000,0 .\nrun OPENING 0 1000,0 900 2100 0 0 C2 .\nrun OPENING 1 3000,0 1500 1800 "
      L"900 0 "
      L"C1 .\nrun OPENING 1 5000,0 1500 1800 900 0 c1 .\nrun OPENING 2 7000,0 600 400 300 0 D1 .\n";
};

TEST(OpeningNumbers, TellKindAndSize) {
  // A null row means that the text must not be taken as a number at all. C0015 and C151 are taken
  // but give no size, as the width would be 0 or a digit is missing; 1518 has no letters and so
  // tells neither kind nor size. Layer names with plan| or plan$0$ before them are those of
  // attached and bound drawings.
  const struct {
    const wchar_t *text, *layer, *row;
  } cases[] = {{L"C1518", L"WINDOW_TEXT", L"窗 1500X1800"},
               {L"FM-1021", L"plan|window_text", L"防火门 1000X2100"},
               {L"FM甲1021", L"WINDOW_TEXT", L"防火门 1000X2100"},
               {L"M1021-1", L"plan$0$WINDOW_TEXT", L"门 1000X2100"},
               {L"C1-1515", L"WINDOW_TEXT", L"窗 1500X1500"},
               {L"C0015", L"WINDOW_TEXT", L"窗 "},
               {L"C151", L"WINDOW_TEXT", L"窗 "},
               {L"ZJC2315 ", L"WINDOW_TEXT", L"转角窗 2300X1500"},
               {L"1518", L"WINDOW_TEXT", L" "},
               {L"C1518", L"WALL", nullptr},
               {L"", L"WINDOW_TEXT", nullptr}};
  for (const auto& [text, layer, expected] : cases) {
    const auto row = ParseOpeningNumberText(text, layer);
    // Has to stop the test on a mismatch, since the row is read below.
    ASSERT_EQ(row.has_value(), expected != nullptr) << ToUtf8(text);
    if (!row) continue;
    EXPECT_EQ(row->kindName + L" " + row->size, expected);
  }
  // The part behind the dash is dropped only together with a letter: M1021-1b splits into M1021
  // and b, while M1021-1 stays whole.
  CString main, suffix;
  for (const auto& [number, expected] : {std::pair{L"C1515a", L"C1515 a"},
                                         {L"M1021-1b", L"M1021 b"},
                                         {L"M1021-1", L"M1021-1 "},
                                         {L"abc", L"abc "}}) {
    SplitDesignNumber(number, main, suffix);
    EXPECT_EQ(main + L" " + suffix, expected);
  }
}

TEST_F(CountedTables, DoorsAndWindows) {
  // A block with all of it counts as well, but for what its clip cuts off.
  Run(CString(kPlan) + L"run TStatOp ALL .\npt 0,-2000");
  // The hole D1 is left out, and the two windows make one row.
  EXPECT_THAT(Rows(Last()), ElementsAre(L"门|C2|900X2100|1", L"窗|C1|1500X1800|2"));
  Run(L"run BLOCK plan 0,0 ALL .\nrun INSERT plan 0,0 . .\nrun TStatOp\ntext S\ndlg 1056 click 1519 type "
      L"1517 1 "
      L"click 1\ntext ALL\nenter\npt 0,-2000");
  // With pieces of one row the two rows become two tables, so the last two of the drawing are
  // compared.
  const auto tables = EntitiesOf<TDbSheet>();
  EXPECT_THAT(Rows(*tables[tables.size() - 2]), ElementsAre(L"门|C2|900X2100|1"));
  EXPECT_THAT(Rows(Last()), ElementsAre(L"窗|C1|1500X1800|2"));
  // Esc at the point of insertion and Enter without a selection both end the command without a
  // table.
  Run(L"run TStatOp ALL .\nesc\nrun TStatOp\nenter");
  EXPECT_EQ(EntitiesOf<TDbSheet>().size(), tables.size());
  Run(L"run CLIP 100,120 0,-500 4000,500 .\nrun TStatOp ALL .\npt 0,-2000");
  EXPECT_THAT(Rows(Last()), ElementsAre(L"窗|C1|1500X1800|1"));
}

TEST_F(CountedTables, ReferencedDrawings) {
  const CString folder = TempFolder();
  Run(CString(kPlan) + L"run SAVEAS \"" + folder + L"plan.dxf\"\nrun NEW\nrun ATTACH \"" + folder +
      L"plan.dxf\" . 0,0 . .\nrun TStatOp ALL .\npt 0,-2000");
  EXPECT_THAT(Rows(Last()), ElementsAre(L"门|C2|900X2100|1", L"窗|C1|1500X1800|2"));

  // They go into the archive, and are found beside the drawing when it is unpacked.
  Run(L"run SAVEAS \"" + folder + L"sheet.dxf\"\nrun TDwgPack\nfile " + folder + L"sheet.dxf\nfile " +
      folder + L"sheets.zip");
  EXPECT_TRUE(HasPrinted(L"压缩成功!"));
  std::string bytes;
  // An archive keeps the names of its files uncompressed, so they can be searched for in its
  // bytes.
  ASSERT_TRUE(ReadWholeFile(HostPath(folder + L"sheets.zip"), bytes));
  for (const char* name : {"sheet.dxf", "plan.dxf"}) EXPECT_NE(bytes.find(name), std::string::npos) << name;
}

TEST_F(CountedTables, ReferencesInAnotherUnit) {
  const CString folder = TempFolder(), house = folder + L"house.dxf", site = folder + L"site.dxf";
  // The site is in metres and the house in millimetres, hence the scale of 0.001. The window of
  // 1.5 by 1.8 in the site must fall into the row of the house's two windows, which makes three.
  Run(CString(kPlan) + L"run SAVEAS \"" + house + L"\"\nrun NEW\nset METRES 1\nrun ATTACH \"" + house +
      L"\" . 0,0 0.001 0\nrun WALL . . . 0,20 9,20 .\nrun OPENING 1 3,20 1.5 1.8 0.9 0 C1 .\nrun SAVEAS \"" +
      site + L"\"\nrun TStatOp ALL .\npt 0,-2\nrun TStaticHole ALL .\npt 0,-5");
  const auto tables = EntitiesOf<TDbSheet>();
  EXPECT_THAT(Rows(*tables[0]), ElementsAre(L"门|C2|900X2100|1", L"窗|C1|1500X1800|3"));
  EXPECT_THAT(Rows(*tables[1]), ElementsAre(L"洞口|D1|600|400|贯穿|洞底标高0.300M|1"));
  // The house within the site plan keeps its own unit there.
  Run(L"run NEW\nrun ATTACH \"" + site + L"\" . 0,0 1000 0\nrun TStatOp ALL .\npt 0,-2000");
  EXPECT_THAT(Rows(Last()), ElementsAre(L"门|C2|900X2100|1", L"窗|C1|1500X1800|3"));
}

TEST_F(CountedTables, SettingsCountWhenConfirmed) {
  Run(CString(kPlan) +
      L"run TStatOp\ntext S\ndlg 1056 click 5075\ndlg 254 choose 10 \"墙洞表\" click 1\n"
      L"dlg 1056 click 2\ntext ALL\nenter\npt 0,-2000");
  // The template was chosen and confirmed in dialog 254, but dialog 1056 was then cancelled, so
  // the table still has the former one.
  EXPECT_EQ(Last().GetTitleText(), L"门窗表");
  // No piece has 0 rows.
  Run(L"run TStatOp\ntext S\ndlg 1056 choose 1519 on type 1517 0 key 13\nbox 1\n"
      L"dlg 1056 expect 1517 \"40\" choose 1519 off click 1\nesc");
}

TEST_F(CountedTables, RowsOfTheInfoWindowLightUpTheirEntity) {
  // Four walls: the first row stands for all of them, the ones below for one each.
  Run(L"run WALL . . . 0,0 10000,0 10000,5000 0,5000 .\nrun TDrawingNameEx\npt -1000,-1000\npt 11500,-1000\n"
      L"pt 11500,11000\npt -1000,11000\nenter\ndlg 1024 type 1095 plan\npt 5000,-4500\nesc\nesc\nesc\nedit "
      L"L");
  // Taken once at the start, so the numbers that lit returns are positions in this list.
  const auto walls = EntitiesOf<TDbWall>();
  const auto lit = [&] {
    std::vector<int> found;
    for (size_t i = 0; i < walls.size(); i++)
      if (CurrentView().IsHighlighted(walls[i]->objectId())) found.push_back(static_cast<int>(i));
    return found;
  };
  Run(L"dlg 1143 click 1308 100,50");
  EXPECT_THAT(lit(), ElementsAre(0));
  // The first row stands for four walls here, so it lights none and puts out the one lit before.
  Run(L"dlg 1143 click 1308 100,30");
  EXPECT_THAT(lit(), ElementsAre());
  Run(L"dlg 1143 click 1308 100,70");
  EXPECT_THAT(lit(), ElementsAre(1));
  Run(L"edit L");
  EXPECT_THAT(lit(), ElementsAre());
  // Now a single wall was selected before the command, so the same row stands for that wall and
  // lights it.
  Run(L"click 5000,120\nrun sjtj\ndlg 1143 click 1308 100,30");  // what was selected before
  EXPECT_THAT(lit(), ElementsAre(0));
  // The window stays open beside the commands, and is closed here so that it does not reach into
  // the next test.
  DestroyDataInfoDlg();
}

TEST_F(CountedTables, Dormers) {
  // The dormers differ in place and rotation only, which must not part them into two rows.
  Run(L"run DORMER 0,0 30 1200 900 L1\nrun DORMER 4000,0 0 1200 900 L1\nrun TStatOp ALL .\npt 0,-2000");
  EXPECT_THAT(Rows(Last()), ElementsAre(L"老虎窗|L1|1200X900|2"));
}

TEST_F(CountedTables, CornerWindows) {
  const CString count = L"run TStatOp ALL .\npt 0,-2000";
  // The walls are 200 and 300 thick. To their middle the legs measure 900+150=1050 and
  // 1200+100=1300, together the 2350 of the table.
  Run(L"run WALL 100 100 . 0,0 6000,0 .\nrun WALL 150 150 . 6000,0 6000,4000 .\n"
      L"run CORNERWINDOW 6000,0 900 1200 1500 C1\n" +
      count);
  EXPECT_THAT(Rows(Last()), ElementsAre(L"转角窗|C1|2350X1500|1"));
  // Leg by leg, each to the inside, the middle or the outside of the other wall.
  Run(L"run TStatOp\ntext S\ndlg 1056 choose 1520 on click 1\nesc");
  // Indexed by CalWidthRule: 0 measures to the inside, 1 to the middle, 2 to the outside. To the
  // outside each leg gains the whole thickness of the other wall: 900+300 and 1200+200.
  const wchar_t* const widths[] = {L"(900+1200)", L"(1050+1300)", L"(1200+1400)"};
  // The rule 1 comes last because it is the one that the first table relied on, and later tests
  // should find it again.
  for (const int rule : {0, 2, 1}) {
    Run(Formatted(L"set CalWidthRule %d\n", rule) + count);
    EXPECT_THAT(Rows(Last()), ElementsAre(L"转角窗|C1|" + CString(widths[rule]) + L"X1500|1"));
  }
}

TEST_F(CountedTables, BandWindows) {
  // The second wall runs against the window.
  Run(L"run WALL . . . 0,0 5000,0 .\nrun WALL . . . 5000,4000 5000,0 .\nrun WALL . . . 5000,4000 0,4000 .\n"
      L"run BANDWINDOW 2600,0 2900,4000 1500 D1\nrun BANDWINDOW 500,0 1700,0 . D2\nrun TStatOp ALL .\n"
      L"pt 0,-2000");
  // D1 runs 2400 along the first wall, 4000 along the second and 2100 along the third, in all
  // 8500. D2 lies on one wall, from 500 to 1700.
  EXPECT_THAT(Rows(Last()), ElementsAre(L"带形窗|D1|8500X1500|1", L".|D2|1200X1500|1"));
  // To the outside, each of the two corners adds 120 to both legs that meet there:
  // 8500+4*120=8980. The rule is put back to 1 at the end.
  Run(L"set CalWidthRule 2\nrun TStatOp ALL .\npt 0,-2000\nset CalWidthRule 1");
  EXPECT_EQ(Row(Last(), 1), L"带形窗|D1|8980X1500|1");
}

TEST_F(CountedTables, Holes) {
  // The second hole is made round with a depth of 150 by setting its fields. Its diameter stands
  // in both the width and the height column, and the two decimals chosen in the dialog turn 300 mm
  // into 0.30M.
  Run(CString(kPlan) +
      L"run OPENING 2 8500,0 300 300 2100 0 D2 .\nrun SETFIELD L data.holeType=1 flags=2 depth=150 .\n"
      L"run TStaticHole\ntext S\ndlg 204 choose 1334 \"0.00\" click 1\ntext ALL\nenter\npt 0,-2000");
  EXPECT_THAT(Rows(Last()), ElementsAre(L"洞口|D1|600|400|贯穿|洞底标高0.30M|1",
                                        L"圆洞|D2|%%c300|%%c300|150|洞底标高2.10M|1"));
}

TEST_F(CountedTables, WholeBuildings) {
  const CString folder = TempFolder();
  // A project file left by an earlier run would bring its floors along.
  DeleteFileW(folder + L"house.prj");
  // C3 is in the saved top.dxf but erased from the open drawing, which tells whether the open
  // floor is read from memory or from its file. Cancelling the settings leads back to the point of
  // insertion after a new count.
  Run(CString(kPlan) + L"run SAVEAS \"" + folder + L"floor.dxf\"\nrun OPENING 1 4000,0 900 900 900 0 C3 .\n" +
      L"run SAVEAS \"" + folder + L"top.dxf\"\nrun PROJECT OPEN \"" + folder +
      L"house.prj\"\nrun PROJECT FLOOR a floor.dxf 1-3 .\nrun PROJECT FLOOR b top.dxf 4 .\nrun ERASE L .\n"
      L"run TPrjOp\ntext S\ndlg 1056 click 2\npt 0,-2000");
  EXPECT_EQ(Row(Last(), 0), L"类别|设计编号|洞口尺寸(mm)|1-3|4|总计");
  // The last window is gone from the open drawing, though not from its file.
  EXPECT_THAT(Rows(Last()), ElementsAre(L"门|C2|900X2100|1X3=3|1|4", L"窗|C1|1500X1800|2X3=6|2|8"));

  // A list of coordinates has no room for openings.
  const CString choose = L"dlg 1056 click 5075\ndlg 254 choose 10 \"%s\" click 1\ndlg 1056 click 1\n";
  // The template for coordinates is refused, and the second command meets it again because it was
  // confirmed. Choosing a total table there lets the command go on.
  Run(L"run TPrjOp\ntext S\n" + Formatted(choose, L"坐标表") +
      L"box 1\ndlg 1056 click 2\nrun TPrjOp\nbox 1\n" + Formatted(choose, L"门窗总表") + L"pt 0,-9000");
  // The refused attempts left no table: there is the first one and the one made at last.
  EXPECT_EQ(EntitiesOf<TDbSheet>().size(), 2u);

  Run(L"run COLUMN . 0,9000 400 400 .\nrun TPrjVolume\ndlg 1054 click 1\npt 0,0");
  EXPECT_EQ(Row(Last(), 1), L".|.|.|1-3层|4层|.|.");
  // One wall on each of three floors and one on the top make four.
  EXPECT_EQ(Row(Last(), 2).Left(7), L"墙|砖墙|4|");
  EXPECT_EQ(Last().GetTitle().GetCell().GetGridStyle().GetTextStyleId(),
            acDocManager->curDocument()->database()->FindTextStyle(L"_VEK_TITLE"));
  // Three floors without a column.
  EXPECT_GE(Row(Last(), 3).Find(L"|1|0.000|0."), 0) << Row(Last(), 3);
  // A floor whose file cannot be read stops the count. Once the project is closed, the next
  // command has no floors and answers with a message.
  Run(L"run PROJECT FLOOR b none.dxf 4 .\nrun TPrjOp\nrun PROJECT CLOSE\nrun TPrjVolume\nbox 1\nesc");
  EXPECT_TRUE(HasPrinted(L"中断统计"));
}

// A house of 6 m by 4 m, drawn in three ways; only what stands in its frame is counted.
TEST_F(CountedTables, AFramedFloorHasWhatStandsInIt) {
  const CString folder = TempFolder(), project = L"\"" + folder + L"phase 2.prj\"\n";
  // The second wall with its window of 900 by 900 begins at x 9000, outside the frame, which ends
  // at 6120. If it were counted, the table would have one more window row and the volume a fifth
  // wall.
  const CString house =
      L"run WALL . . . 0,0 0,4000 6000,4000 6000,0 0,0 .\nrun OPENING 1 3000,0 1500 1500 900 0 .\n"
      L"run OPENING 0 6000,2000 1000 2100 0 0 .\nrun COLUMN . 0,0 400 400 .\n"
      L"run WALL . . . 9000,0 15000,0 .\nrun OPENING 1 12000,0 900 900 900 0 .\n";
  // The same house as drawn, in a turned coordinate system, and attached from another drawing.
  const CString plans[] = {house, L"run UCS Z 30\n" + house,
                           house + L"run SAVEAS \"" + folder + L"core.dxf\"\nrun NEW\nrun ATTACH \"" +
                               folder + L"core.dxf\" . 0,0 . .\n"};
  for (const CString& plan : plans) {
    acDocManager->New();
    DeleteFileW(folder + L"phase 2.prj");
    // The position in the array gives each way a file name of its own.
    const CString file = Formatted(L"floor %d.dxf", static_cast<int>(&plan - plans));
    // The project is opened a second time after the frame was picked, so the frame has to come
    // back from the project file.
    Run(plan + L"run SAVEAS \"" + folder + file + L"\"\nrun PROJECT OPEN " + project +
        L"set ORTHOMODE 1\nrun PROJECT FLOOR a \"" + file +
        L"\" 1\nclick -120,-120\nclick 6120,4120\nrun PROJECT OPEN " + project + L"run TPrjOp\npt 0,-2000");
    // The openings were drawn without numbers; these come from the sizes, 1000 by 2100 giving
    // M1021.
    EXPECT_THAT(Rows(Last()), ElementsAre(L"门|M1021|1000X2100|1|1", L"窗|C1515|1500X1500|1|1"));
    Run(L"run TPrjVolume\ndlg 1054 click 1\npt 0,0");
    EXPECT_EQ(Row(Last(), 2).Left(7), L"墙|砖墙|4|");
    // A column of 0.4 by 0.4 and 3 m height has 0.480.
    EXPECT_EQ(Row(Last(), 3), L"柱|钢筋混凝土|1|0.480|0.480|");
  }
  // The project stays open across documents, so it is closed for the tests that follow.
  Run(L"run PROJECT CLOSE");
}

TEST_F(CountedTables, TheUserHearsWhatABuildingLacksOrHasTwice) {
  const CString folder = TempFolder();
  DeleteFileW(folder + L"gone.prj");
  // The floor f1 refers to stairs.dxf, which is deleted afterwards, so the reference is broken by
  // the time the building is counted.
  Run(kPlan + CString(L"run SAVEAS \"") + folder + L"stairs.dxf\"\nrun NEW\nrun SAVEAS \"" + folder +
      L"f1.dxf\"\nrun ATTACH stairs.dxf . 0,0 . .\nrun SAVEAS \"" + folder + L"f1.dxf\"\nrun NEW");
  DeleteFileW(folder + L"stairs.dxf");
  Run(L"run PROJECT OPEN \"" + folder +
      L"gone.prj\"\nrun PROJECT FLOOR a f1.dxf 1-3 .\n"
      L"run PROJECT FLOOR b f1.dxf 3 .");
  EXPECT_TRUE(HasPrinted(L"自然层 3 已在楼层 a 中"));
  Run(L"run TPrjOp\npt 0,-2000\nrun PROJECT CLOSE");
  EXPECT_TRUE(HasPrinted(L"找不到外部参照 stairs"));
}

TEST_F(CountedTables, WingsAndFloorsBelowCountOnce) {
  const CString folder = TempFolder();
  DeleteFileW(folder + L"wings.prj");
  // East and west are two files that share floor 1, which is allowed. The upper floor has the east
  // wing attached as an overlay, to draw over it.
  Run(CString(kPlan) + L"run SAVEAS \"" + folder + L"east.dxf\"\nrun SAVEAS \"" + folder +
      L"west.dxf\"\nrun SAVEAS \"" + folder + L"upper.dxf\"\nrun ATTACH \"" + folder +
      L"east.dxf\" O 0,0 . .\nrun SAVEAS \"" + folder + L"upper.dxf\"\nrun PROJECT OPEN \"" + folder +
      L"wings.prj\"\nrun PROJECT FLOOR \"1F E\" east.dxf 1 .\nrun PROJECT FLOOR \"1F W\" west.dxf 1 .\n"
      L"run PROJECT FLOOR 2F upper.dxf 2 .");
  EXPECT_FALSE(HasPrinted(L"会重复统计"));
  // The next revision is another file, and no floor.
  Run(L"run SAVEAS \"" + folder + L"revised.dxf\"\nrun TPrjOp\npt 0,-2000\nrun PROJECT CLOSE");
  // Three columns with one door each, three in all. Were the overlay counted, the last would show
  // two doors and four windows.
  EXPECT_THAT(Rows(Last()), ElementsAre(L"门|C2|900X2100|1|1|1|3", L"窗|C1|1500X1800|2|2|2|6"));
  // The drawing was saved under a new name before the command, so the open file is no longer one
  // of the floors.
  EXPECT_TRUE(HasPrinted(L"当前图形不是此工程的楼层, 未统计!"));
}

TEST_F(CountedTables, NothingCountsTwiceOrWhileItIsFrozen) {
  // The two selection windows overlap, and the window opening at 5000 lies in both, but it must be
  // counted once.
  Run(CString(kPlan) +
      L"run TStatOp\nwindow 6000,900 -900,-900\nwindow 9900,900 2900,-900\nenter\npt 0,-2000");
  EXPECT_THAT(Rows(Last()), ElementsAre(L"门|C2|900X2100|1", L"窗|C1|1500X1800|2"));
  // Two variants within a block, one of them frozen.
  Run(L"run BLOCK plan 0,0\nwindow 9900,900 -900,-900\nenter\nrun LAYER M ALT .\nrun INSERT plan 0,0 . .\n"
      L"run LAYER S 0 .\nrun INSERT plan 0,9000 . .\nrun BLOCK both 0,0\nwindow 9900,9900 -900,-900\nenter\n"
      L"run LAYER F ALT .\nrun INSERT both 0,0 . .\nrun TStatOp\npick 100,9120\nenter\npt 0,-2000");
  EXPECT_THAT(Rows(Last()), ElementsAre(L"门|C2|900X2100|1", L"窗|C1|1500X1800|2"));
}

// The engineer has drawn into a copy of the plan; whoever attaches it hides its walls and windows.
TEST_F(CountedTables, WhatDoesNotShowIsNotOrdered) {
  const CString folder = TempFolder();
  DeleteFileW(folder + L"hidden.prj");
  // The drawing is attached to its own copy, with the walls of the copy frozen and its openings
  // switched off. Both ways of hiding must keep them out of the count.
  Run(CString(kPlan) + L"run SAVEAS \"" + folder + L"plan.dxf\"\nrun SAVEAS \"" + folder +
      L"hvac.dxf\"\nrun OPEN \"" + folder + L"plan.dxf\"\nrun ATTACH \"" + folder +
      L"hvac.dxf\" . 0,0 . .\nrun LAYER F hvac|WALL OFF hvac|WINDOW .\nrun TStatOp ALL .\npt 0,-2000");
  EXPECT_THAT(Rows(Last()), ElementsAre(L"门|C2|900X2100|1", L"窗|C1|1500X1800|2"));
  // The copy's door, its two windows and its hole make the four.
  EXPECT_TRUE(HasPrinted(L"有4个对象在关闭或冻结的图层上, 未统计!"));
  Run(L"run TStatVolume ALL .\ndlg 1054 click 1\npt 0,-9000");
  // The wall has 9*0.24*3=6.480; the door takes 0.454, the windows 1.296 and the hole 0.058, which
  // leaves 4.673. The hidden wall adds nothing.
  EXPECT_EQ(Row(Last(), 1), L"墙|砖墙|1|4.673|");
  // Nor from a floor's own file.
  Run(L"run LAYER F WINDOW .\nrun SAVEAS \"" + folder + L"plan.dxf\"\nrun NEW\nrun PROJECT OPEN \"" + folder +
      L"hidden.prj\"\nrun PROJECT FLOOR a plan.dxf 1 .\nrun TPrjOp\npt 0,-2000\nrun PROJECT CLOSE");
  // Only the head is left: a floor without visible openings still gives a table.
  EXPECT_EQ(Last().GetRowNum(), 1);
  EXPECT_TRUE(HasPrinted(L"此楼层没有可统计的对象!"));
}

TEST_F(CountedTables, OpeningsGoWithTheirWall) {
  const CString count = L"run TStatOp ALL .\npt 0,-2000";
  // The pick erases the first wall. Its window and the corner window go with it although their
  // layer is locked; the window in the second wall stays.
  Run(L"run WALL . . . 0,0 6000,0 6000,4000 .\nrun OPENING 1 3000,0 1500 1500 900 0 .\n"
      L"run CORNERWINDOW 6000,0 900 900 1500 C2\nrun OPENING 1 6000,3000 900 1500 900 0 .\n"
      L"run LAYER LO WINDOW .\nrun ERASE\npick 500,120\nenter\n" +
      count);
  EXPECT_THAT(Rows(Last()), ElementsAre(L"窗|C0915|900X1500|1"));
  // The first U takes back the table, the second the erasing, so all three openings are there
  // again.
  Run(L"run U\nrun U\n" + count);
  EXPECT_EQ(Rows(Last()).size(), 3u);
  // A wall that was drawn twice holds them still; so do the lines of one that is taken apart.
  Run(L"run WALL . . . 0,0 6000,0 .\nrun ERASE L .\nrun EXPLODE\npick 500,120\nenter\n" + count);
  EXPECT_EQ(Rows(Last()).size(), 3u);
}

TEST_F(CountedTables, ABlockMayTurnThePlanIntoMetres) {
  Run(CString(kPlan) +
      L"run BLOCK plan 0,0 ALL .\nset METRES 1\nrun INSERT plan 0,0 0.001 0\nrun TStatOp ALL .\npt 0,-2\n"
      L"run TStaticHole ALL .\npt 0,-5\nrun TStatVolume ALL .\ndlg 1054 click 1\npt 0,-9");
  const auto tables = EntitiesOf<TDbSheet>();
  // The tables give the sizes of the plan in millimetres although the block was scaled by 0.001,
  // and the volume is the same 4.673 as for the unscaled plan.
  EXPECT_THAT(Rows(*tables[0]), ElementsAre(L"门|C2|900X2100|1", L"窗|C1|1500X1800|2"));
  EXPECT_THAT(Rows(*tables[1]), ElementsAre(L"洞口|D1|600|400|贯穿|洞底标高0.300M|1"));
  EXPECT_EQ(Row(*tables[2], 1), L"墙|砖墙|1|4.673|");
}

// One plan has one volume.
TEST_F(CountedTables, WallsAndColumnsShareNothing) {
  // Walls are 0.24 thick and 3 m high unless the plan says otherwise. Two crossing walls of 6 m
  // give (12-0.24)*0.24*3=8.467, whether or not they have a joint at the crossing. A column takes
  // its part out of the wall: 5.6*0.24*3=4.032. A recess of 1.0 by 1.6 and depth 0.12 takes 0.192
  // from 4.320. Copies that lie on their originals add nothing.
  const struct {
    const wchar_t *plan, *volume;
  } cases[] = {
      {L"run WALL . . . 0,0 3000,0 6000,0 .\nrun WALL . . . 3000,-3000 3000,0 3000,3000 .", L"8.467"},
      {L"run WALL . . . 0,0 6000,0 .\nrun WALL . . . 3000,-3000 3000,3000 .", L"8.467"},
      {L"run WALL . . . 0,0 3000,0 6000,0 .\nrun WALL . . . 3000,0 3000,4000 .", L"7.114"},
      {L"run WALL . . . 0,0 6000,0 .\nrun WALL . . . 3000,0 3000,4000 .", L"7.114"},
      {L"run WALL . . . 0,4000 0,0 6000,0 .\nrun CORNERWINDOW 0,0 900 1200 1500 .", L"6.358"},
      {L"run WALL . . . 0,0 6000,0 .\nrun COLUMN . 0,0 400 400 .\nrun COLUMN . 6000,0 400 400 .", L"4.032"},
      {L"run WALL . . . 0,0 6000,0 .\nrun OPENING 2 3000,0 1000 1600 300 0 .\nrun SETFIELD L depth=120 "
       L"flags=2 .",
       L"4.128"},
      {L"run COLUMN . 0,0 400 400 .\nrun COLUMN . 3000,0 400 400 .\nrun COPY ALL . 0,0 3000,0", L"1.440"},
      {L"run WALL 150 150 3300 -10000,0 A 0,10000 10000,0 .", L"31.102"},
      {L"run WALL 150 150 3300 -10000,0 A 0,10000 10000,0 .\nrun COPY ALL . 0,0 0,0", L"31.102"},
      // Flats and structures in drawings of their own.
      {L"run WALL . . . 0,0 0,4000 3000,4000 3000,0 0,0 .\nrun BLOCK R 0,0 ALL .\nrun INSERT R 0,0 1 0 .\n"
       L"run INSERT R 3000,0 1 0 .",
       L"17.107"},
      {L"run WALL . . . 0,0 6000,0 .\nrun BLOCK W 0,0 ALL .\nrun COLUMN . 2000,0 400 400 .\n"
       L"run INSERT W 0,0 1 0 .",
       L"4.032"},
      // In turned plans and at walls that slant edges lie on each other only nearly.
      {L"run UCS 0,0 -2000,-3000\nrun WALL 60 60 . 7000,5000 7000,0 0,0 0,5000 7000,5000 .\n"
       L"run WALL 120 250 . 3000,0 3000,5000 .\nrun WALL 185 185 . 3000,2500 7000,2500 .",
       L"18.153"},
      {L"run WALL . . . 0,0 9000,0 .\nrun WALL . . . 0,4800 9000,4800 .\nrun WALL . . . 3600,0 4800,4800 .",
       L"16.344"}};
  for (const auto& [plan, volume] : cases) {
    // Each case needs an empty drawing, as ALL would otherwise take in the plans before it.
    acDocManager->New();
    Run(plan + CString(L"\nrun TStatVolume ALL .\ndlg 1054 click 1\npt 0,-9000"));
    EXPECT_EQ(Last()(1, 3)->GetText(), volume) << plan;
  }
}

TEST_F(CountedTables, DrawingsAndTheirFontsGoIntoOneArchive) {
  const CString folder = TempFolder();
  Run(CString(kPlan) + L"run SAVEAS \"" + folder + L"first.dxf\"\nrun SAVEAS \"" + folder +
      L"second.dxf\"\nrun ERASE L .");
  // One style gets a font that must be packed, hztxt.shx, and a new style gets one that cannot be
  // found. The missing font is reported, but the pack still succeeds.
  const AcDbObjectId standard = acDocManager->curDocument()->database()->textstyle();
  ObjectGuard<AcDbTextStyleTableRecord>(standard, AcDb::kForWrite)->setFileName(L"hztxt");
  AcDbTextStyleTable* styles = nullptr;
  acDocManager->curDocument()->database()->getSymbolTable(styles, AcDb::kForWrite);
  auto* const foreign = new AcDbTextStyleTableRecord;
  foreign->setName(L"FOREIGN");
  foreign->setFileName(L"nowhere.ttf");
  styles->add(foreign);
  // Record and table are closed before the command runs, since it could not open them while they
  // are held for writing.
  foreign->close();
  styles->close();
  Run(L"run TDwgPack\nfile " + folder + L"second.dxf|" + folder + L"first.dxf\nfile " + folder + L"all.zip");
  EXPECT_TRUE(HasPrinted(L"压缩成功!"));
  EXPECT_TRUE(HasPrinted(L"找不到字体 nowhere.ttf"));
  std::string bytes;
  ASSERT_TRUE(ReadWholeFile(HostPath(folder + L"all.zip"), bytes));
  for (const char* name : {"first.dxf", "second.dxf", "hztxt.shx"})
    EXPECT_NE(bytes.find(name), std::string::npos) << name;
  // No intermediate copy may be left beside the drawings.
  EXPECT_FALSE(PathFileExistsW(folder + L"second_compressed.dxf"));
  // Those of every drawing that was chosen; files of one name are told apart, also where they are referred
  // to.
  for (const CString& tower : {folder + L"a\\", folder + L"b\\"}) {
    // Both folders get a plan.dxf that refers to a core.dxf beside it, so two pairs of equal names
    // meet in one archive and the second pair is renamed.
    CreateDirectoryW(tower);
    Run(CString(L"run NEW\n") + kPlan + L"run SAVEAS \"" + tower + L"core.dxf\"\nrun NEW\nrun SAVEAS \"" +
        tower + L"plan.dxf\"\nrun ATTACH core.dxf . 0,0 . .\nrun SAVEAS \"" + tower +
        L"plan.dxf\"\nrun CLOSE");
  }
  Run(L"run TDwgPack\nfile " + folder + L"first.dxf|" + folder + L"a\\plan.dxf|" + folder +
      L"b\\plan.dxf\nfile " + folder + L"towers.zip");
  ASSERT_TRUE(ReadWholeFile(HostPath(folder + L"towers.zip"), bytes));
  for (const char* name : {"plan.dxf", "plan2.dxf", "core.dxf", "core2.dxf"})
    EXPECT_NE(bytes.find(name), std::string::npos) << name;
  // The folder of the archive does not exist, so writing it has to fail with a message.
  Run(L"run TDwgPack\nfile " + folder + L"first.dxf\nfile " + folder + L"nowhere\\all.zip");
  EXPECT_TRUE(HasPrinted(L"压缩失败!"));
  // That the current drawing cannot be saved matters only to packs that hold it.
  std::filesystem::create_directory(HostPath(folder + L"gone"));
  Run(L"run SAVEAS \"" + folder + L"gone\\third.dxf\"");
  std::filesystem::remove_all(HostPath(folder + L"gone"));
  // The earlier packs have printed the same message of success, which would satisfy the check
  // below.
  ClearTranscript();
  Run(L"run TDwgPack\nfile " + folder + L"first.dxf\nfile " + folder + L"first.zip");
  EXPECT_TRUE(HasPrinted(L"压缩成功!"));
}
