// Commands on rows, columns and cells, worked as their user does.
#include <gmock/gmock.h>

#include <cmath>
#include <random>
#include <set>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "platform/kernel/entities/table/cell_block.h"
#include "platform/kernel/entities/table/test_sheet.h"
#include "platform/windows/window/window.h"
#include "testing/module_test.h"

namespace {

using testing::SizeIs;

// Drives the table commands with scripted picks, keys and dialog entries, then checks the tables
// left in the drawing. Make places a table filled with letters at the UCS origin, At gives the
// points to pick in it, and Run plays the steps. In the strings from Shown a comma ends a cell, a
// bar ends a row and a dot is a cell covered by a merged one: "a,.c,|" has b's place taken by a.
// Commands remember settings between runs, so within a test the order of the runs matters.
class TableCommands : public ModuleTest {
 protected:
  // Its corner is the origin of the UCS.
  static void Make(int rows, int columns) {
    // The table is placed through the current UCS, so picks given in UCS coordinates fit it after
    // the UCS is turned as well.
    auto table = std::make_unique<TDbSheet>();
    Fill(*table, rows, columns);
    table->SetRotation(UcsAngleToWcs(0));
    table->SetLocation(UcsToWcs({}));
    AddToSpaceOnDefaultLayer(std::move(table));
  }
  static std::vector<const TDbSheet*> Tables() { return EntitiesOf<TDbSheet>(); }
  // The newest table. It is looked up at each call, as commands add and delete tables.
  static std::string Last() { return Shown(*Tables().back()); }
  // The texts that a table draws, each with its colour.
  static std::vector<CString> Drawn(const TDbSheet& table) {
    std::vector<CString> texts;
    for (const DrawnShape& shape : table.GetPicture().shapes)
      if (const auto* const text = std::get_if<DrawnText>(&shape.shape))
        texts.push_back(text->text + Formatted(L" %d", shape.colour));
    return texts;
  }
  // The middle of a cell, as steps write it.
  static CString At(int row, int column) {
    // Cells are 2000 wide and 700 high at scale 100, so row 1, column 2 gives 5000,-1050. Once
    // rows or columns have been resized, or under a title, the tests write the coordinates out.
    return Formatted(L"%d,%d", 1000 + 2000 * column, -350 - 700 * row);
  }
};

}  // namespace

TEST_F(TableCommands, MakeTables) {
  // The width 0 brings up a message and the field shows 200.0 again. The total width of 150 is
  // then shared by five columns, 30 each.
  Run(L"run TNewSheet\ndlg 1007 type 1029 3 type 1030 5 click 6263 type 6264 \"0\" click 1029\nbox 1\n"
      L"dlg 1007 expect 6264 \"200.0\" type 6264 \"150\" type 1043 \"表\" click 1\npt 100,200");
  const TDbSheet& table = *Tables().back();
  EXPECT_EQ(table.GetRowNum(), 3);
  EXPECT_EQ(table.GetColumnWidth(4, kPaper), 30);
  EXPECT_EQ(table.GetTitleText(), L"表");
  EXPECT_EQ(table.GetLocation().x + table.GetLocation().y, 300);

  // The width of 150 is remembered from the run before. With a table from the library chosen, the
  // number of columns can no longer be typed.
  Run(L"run TNewSheet\ndlg 1007 expect 6264 \"150\" click 1333\ndlg 254 choose 10 \"坐标表\" click 1\n"
      L"dlg 1007 expect 1030 disabled expect 1032 \"*多种*\" type 1029 2 click 1\npt 0,0");
  EXPECT_EQ(Last(), "点号,X坐标,Y坐标,|,,,|,,,|,,,|");
  Run(L"run TNewSheet\ndlg 1007 click 1\nesc");
  // Esc at the placing prompt adds no third table.
  EXPECT_THAT(Tables(), SizeIs(2));
}

TEST_F(TableCommands, EditRowsAndColumns) {
  Make(3, 3);
  // Rows 0 and 2 change places, then row 2 is written over row 1. Two empty rows go in ahead of
  // row 1 and one more at the end of the table.
  Run(L"run TRowEdit\ntext X\nclick " + At(0, 1) + L"\nclick " + At(2, 1) + L"\ntext C\nclick " + At(2, 0) +
      L"\nclick " + At(1, 0) + L"\ntext A\nclick " + At(1, 1) +
      L"\ntext 2\ntext N\ntext T\npick L\nenter\nesc");
  EXPECT_EQ(Last(), "g,h,i,|,,,|,,,|a,b,c,|a,b,c,|,,,|");
  // The new column takes place 1 and pushes h to place 2. Deleting columns 1 to 2 then removes
  // both, which leaves g and i.
  Run(L"run TColEdit\ntext A\nclick " + At(0, 1) + L"\nenter\ntext E\npt " + At(0, 1) + L"\nclick " +
      At(0, 2) + L"\nesc");
  EXPECT_EQ(Last(), "g,i,|,,|,,|a,c,|a,c,|,,|");
  // The second point lies above the table, and the range still reaches row 0: rows 2, 1 and 0 go.
  Run(L"run TRowEdit\ntext E\npt " + At(2, 0) + L"\nmove " + At(0, 0) + L"\nclick 100,3000\nesc");
  EXPECT_EQ(Last(), "a,c,|a,c,|,,|");
  // A first point beside the table is refused and asked for again. Deleting both remaining columns
  // deletes the table itself.
  Run(L"run TColEdit\ntext E\npt 9000,0\nexpect 第一点\npt " + At(0, 0) + L"\nclick " + At(0, 1) + L"\nesc");
  EXPECT_TRUE(HasPrinted(L"请正确点取"));
  EXPECT_THAT(Tables(), SizeIs(0));
}

TEST_F(TableCommands, RowsHaveTheirProperties) {
  Make(2, 2);
  Run(L"run TRowEdit\ntext M\npt " + At(0, 0) + L"\nclick " + At(1, 0) +
      L"\ndlg 1015 expect 1021 disabled choose 1033 off choose 1030 on choose 1032 \"固定\" type 1031 \"12\" "
      L"choose 1044 \"靠上\" click 1\nesc");
  const TDbSheet& table = *Tables().back();
  // Both rows were in the range, so 12 each.
  EXPECT_EQ(table.GetSheetHeight(0, kPaper), 24);
  EXPECT_EQ(table.GetCellVerMode(1, 1), 3);
  EXPECT_EQ(table.GetRow(0)->GetDividerStyle().GetDividerFlag(), TDividerStyle::kNone);
  // Rows that follow the table take a height too, unless that is the table's.
  Run(L"run TRowEdit " + At(0, 0) +
      L"\ndlg 1015 choose 1032 \"至少(继承)\" type 1031 \"14\" click 1\nesc\nrun TRowEdit " + At(0, 0) +
      L"\ndlg 1015 expect 1031 \"14.0\" choose 1044 \"靠下\" click 1\nesc");
  // Row 0 alone got 14; row 1 keeps its 12. The second visit changes the alignment and must leave
  // the height as it is.
  EXPECT_EQ(table.GetSheetHeight(0, kPaper), 26);
  Run(L"run TColEdit " + At(0, 1) +
      L"\ndlg 1013 expect 1019 \"左对齐(继承)\" choose 1019 \"居中\" type 1024 \"0\" click 1\n"
      L"dlg 1013 type 1024 \"5.0\" type 1032 \"30\" click 1\nesc");
  int own = 0;
  // The text height 0 does not close the dialog, which comes up again; the centring chosen before
  // that still arrives.
  EXPECT_EQ(table.GetCellHorMode(0, 1, &own), 1);
  EXPECT_EQ(table.GetCellTextHeight(0, 1, kPaper), 5);
  // Setting the horizontal alignment must not mark the vertical one as the column's own.
  EXPECT_FALSE(table.GetColumn(1)->GetGridStyle().TestFlagBit(TGridStyle::kVerMode));
  // 20 for the untouched column and 30 for the edited one.
  EXPECT_EQ(table.GetSheetWidth(kPaper), 50);
}

TEST_F(TableCommands, SeveralTakeOverWhatIsChangedAlone) {
  Make(2, 3);
  // One column is narrowed by its grip and one cell made red. Changes to several columns and cells
  // follow, touching other properties.
  Run(L"pick L\nrun GRIP 2000,0 1500,0\nesc\nrun TCellEdit\nclick " + At(1, 2) +
      L"\ndlg 1002 choose 1018 \"红\" click 1\nesc\nrun TColEdit\ntext M\npt " + At(0, 0) + L"\nclick " +
      At(0, 2) + L"\ndlg 1013 choose 1019 \"居中\" click 1\nesc\nrun TCellEdit\ntext M\npt " + At(0, 0) +
      L"\nclick " + At(1, 2) + L"\ndlg 1016 choose 1020 \"靠上\" click 1\nesc");
  const TDbSheet& table = *Tables()[0];
  for (int column = 0; column < 3; column++) {
    // 15 is the column narrowed by the grip. Centring all three must not level their widths.
    EXPECT_EQ(table.GetColumnWidth(column, kPaper), column ? 20 : 15);
    EXPECT_EQ(table.GetCellHorMode(1, column), 1);
    EXPECT_EQ(table.GetCellVerMode(1, column), 3);
  }
  // 1 is red, set on this cell alone before the change to all cells.
  EXPECT_EQ(table.GetCellTextColor(1, 2), 1);
  // The copied cell keeps its colour.
  Run(L"run TCopyCell\nclick " + At(1, 2) + L"\nclick " + At(0, 0) + L"\nesc");
  EXPECT_EQ(table.GetCellTextColor(1, 2), 1);
}

TEST_F(TableCommands, SeveralTakeOverWhatTheFirstHasAlready) {
  Make(3, 2);
  // Points go with the rows and columns as they grow.
  const CString all = L"\ntext M\npt " + At(0, 0) + L"\nclick ";
  // Row 0 is 1400 high by now, so row 2 runs from -2100 to -2800 and -2500 hits it. The heights
  // differ, so the field is empty; typing 14, which row 0 has already, must still reach the
  // others.
  Run(L"run TRowEdit\nclick " + At(0, 0) + L"\ndlg 1015 type 1031 14 choose 1044 \"靠下\" click 1" + all +
      L"1000,-2500\ndlg 1015 expect 1031 \"\" expect 1044 \"\" type 1031 14 click 1\nesc");
  // Column 0 is now 3000 wide, so 4000 lies in column 1.
  Run(L"run TColEdit\nclick " + At(0, 0) + L"\ndlg 1013 type 1032 30 click 1" + all +
      L"4000,-700\ndlg 1013 type 1032 30 click 1\nesc");
  // With rows of 1400 and columns of 3000, this second point lies in row 1, column 1.
  Run(L"run TCellEdit\nclick " + At(0, 0) + L"\ndlg 1002 choose 1019 \"居中\" click 1" + all +
      L"4000,-2000\ndlg 1016 expect 1019 \"\" choose 1019 \"居中\" click 1\nesc");
  const TDbSheet& table = *Tables()[0];
  // Three rows of 14.
  EXPECT_EQ(table.GetSheetHeight(0, kPaper), 42);
  EXPECT_EQ(table.GetSheetWidth(kPaper), 60);
  EXPECT_EQ(table.GetCellHorMode(1, 1), 1);
  // What stays empty changes nothing.
  EXPECT_EQ(table.GetRow(0)->GetVerMode(), 1);
  // Row 0 was aligned alone before. The alignment field stayed empty for the range, so row 2 does
  // not take it over.
  EXPECT_EQ(table.GetRow(2)->GetVerMode(), 0);
}

TEST_F(TableCommands, TablesOnLockedLayersSaySo) {
  Make(2, 2);
  // Locks the layer that the table lies on.
  Run(L"run LAYER LO ANNO_TABLE .");
  const CString cell = At(0, 0);
  for (const CString& steps :
       {L"TInputSheet " + cell, L"TRowEdit\nclick " + cell, L"TCellEdit\nclick " + cell,
        L"TSplitCell\nclick " + cell, L"TClearCells " + cell, L"TSumCellDigit " + cell,
        CString(L"TSheetEdit\npick L")}) {
    // Otherwise the message of the previous command would satisfy the check.
    ClearTranscript();
    Run(L"run " + steps + L"\nesc");
    EXPECT_TRUE(HasPrinted(L"该对象所在的图层已锁定，不能编辑。")) << steps;
  }
  EXPECT_EQ(Last(), "a,b,|c,d,|");
}

TEST_F(TableCommands, InsertedRowsTakeMergedCellsOver) {
  Make(3, 3);
  // Two merged cells: one over a and b in row 0, one over e and f in row 1.
  Run(L"run TCellMerge " + At(0, 0) + L" " + At(0, 1) + L"\nrun TCellMerge " + At(1, 1) + L" " + At(1, 2));
  Run(L"run TSheetInsertRow\nmove " + At(2, 0) + L"\nclick " + At(2, 0) + L"\nmove " + At(1, 0) +
      L"\ntext S\nesc");
  // The click put an empty row ahead of g, merged like the row above it. S then doubled row 1
  // together with its texts and its merged cell.
  EXPECT_EQ(Last(), "a,.c,|d,e,.|d,e,.|,,.|g,h,i,|");
  // The second click on the same spot hits the row that has moved up.
  Run(L"run TSheetDelRow\nclick " + At(1, 0) + L"\nclick " + At(1, 0) + L"\nesc");
  EXPECT_EQ(Last(), "a,.c,|,,.|g,h,i,|");
}

TEST_F(TableCommands, MergeFillAndClearCells) {
  Make(3, 4);
  // The second merge covers a single cell and must change nothing.
  Run(L"run TCellMerge " + At(1, 1) + L" " + At(2, 2) + L"\nrun TCellMerge " + At(0, 0) + L" " + At(0, 0));
  EXPECT_EQ(Last(), "a,b,c,d,|e,f,.h,|i,..l,|");
  Run(L"run TCopyAndPlus " + At(1, 0) + L" " + At(2, 3));  // one column beside: down the first one
  EXPECT_EQ(Last(), "a,b,c,d,|e,f,.h,|f,..l,|");
  // Starting from h, the merged cell gets i and the first cell j. Were its two columns counted,
  // the first cell would get k.
  Run(L"run TCopyAndPlus " + At(1, 3) + L" " + At(1, 0));  // leftwards, a merged cell counts once
  EXPECT_EQ(Last(), "a,b,c,d,|j,i,.h,|f,..l,|");
  // The range from b down to the merged cell widens to that cell's two columns, so c is cleared
  // too.
  Run(L"run TClearCells\npt " + At(0, 1) + L"\nclick " + At(1, 1) + L"\nesc");
  EXPECT_EQ(Last(), "a,,,d,|j,,.h,|f,..l,|");
  // The point lies on a covered cell, not on the first one of the merged cell.
  Run(L"run TDelMerge " + At(2, 2));
  EXPECT_EQ(Last(), "a,,,d,|j,,,h,|f,,,l,|");
  // Nothing is merged there any more, so the command says so.
  Run(L"run TDelMerge " + At(2, 2));
  EXPECT_TRUE(HasPrinted(L"无法撤销合并"));
}

TEST_F(TableCommands, AddNumbersUp) {
  Make(2, 3);
  {
    const ObjectGuard<TDbSheet> table(Tables().back()->objectId(), AcDb::kForWrite);
    table->assertWriteEnabled();
    const wchar_t* const texts[] = {L"12", L"3.5m", L"a=4 ", L"x=3y", L"", L"-0.5"};
    for (int i = 0; i < 6; i++) (*table)(i / 3, i % 3)->SetText(texts[i]);
  }
  // 12 + 3.5 + 4 + 3 - 0.5 = 22. The empty cell in the range adds nothing, and the third point is
  // where the result goes.
  Run(L"run TSumCellDigit " + At(0, 0) + L" " + At(1, 2) + L" " + At(1, 1));
  EXPECT_TRUE(HasPrinted(L"单元累加结果是:22\n"));
  EXPECT_EQ(Last(), "12,3.5m,a=4 ,|x=3y,22,-0.5,|");
  // With Ctrl the cells are added singly: 12, picked twice but counted once, and -0.5. Without it,
  // two corners add 4 and 3.5. The total is 19.
  Run(L"run TTotalCellDigit\nmod ctrl on\npt " + At(0, 0) + L"\nclick " + At(0, 0) + L"\nclick " + At(1, 2) +
      L"\nmod ctrl off\nclick " + At(0, 2) + L"\nclick " + At(0, 1) + L"\nenter\nclick " + At(1, 1));
  EXPECT_EQ(Last(), "12,3.5m,a=4 ,|x=3y,19,-0.5,|");
  // Q switches to multiplying: 12 × 3 = 36.
  Run(L"run TTotalCellDigit\ntext Q\npt " + At(0, 0) + L"\nclick " + At(1, 0) + L"\nenter\nesc");
  EXPECT_TRUE(HasPrinted(L"单元相乘结果是:36"));
  // The switch outlasts the command, so the product prompt comes up at once. Q turns it back to
  // sums.
  Run(L"run TTotalCellDigit\nexpect 求积\ntext Q\nesc");

  // What a single cell adds to a sum. "0" stands for texts that show no usable number, such as the
  // size 900X2100, whereas 6.5X3 counts as 19.5.
  const struct {
    const wchar_t *text, *number;
  } cases[] = {{L"1,204.50", L"1204.5"}, {L"2X3=6", L"6"},
               {L"6.5X3", L"19.5"},      {L"900X2100", L"0"},
               {L"12.50m²", L"12.5"},    {L"8.3m^U2^U", L"8.3"},
               {L"2层=350m²", L"350"},   {L"3 x 2", L"0"},
               {L"1.说明", L"0"},        {L"1,2", L"0"},
               {L"GZ1", L"0"},           {L"{BLOCK=灯-12|1|1|1|1}", L"0"},
               {L"１２", L"12"},         {L"−5", L"-5"},
               {L"１，２００", L"1200"}, {L"12.50m2", L"12.5"},
               {L"3套（见J-02）", L"3"}, {L"3樘(b=900) ", L"3"},
               {L"1200 (900)", L"0"},    {L"20厚1:3砂浆", L"0"},
               {L"24=2X(5+7)", L"24"},   {L"24=2X((5+1)+6)", L"24"},
               {L"3×(2+4)", L"0"},       {L"1.(说明)", L"0"},
               {L"300lx(0.75m)", L"300"}};
  // The second cell is rewritten each time, so by default it is empty and the sum is that of the
  // text alone. Esc declines to store the result.
  const auto expectSum = [](const wchar_t* text, const wchar_t* sum, const wchar_t* beside = L"") {
    {
      const ObjectGuard<TDbSheet> table(Tables().back()->objectId(), AcDb::kForWrite);
      table->assertWriteEnabled();
      (*table)(0, 0)->SetText(text), (*table)(0, 1)->SetText(beside);
    }
    ClearTranscript();
    Run(L"run TSumCellDigit " + At(0, 0) + L" " + At(0, 1) + L"\nesc");
    // The line break closes the number: without it an expected 12 would also match 12.5.
    EXPECT_TRUE(HasPrinted(L"单元累加结果是:" + CString(sum) + L"\n")) << ToUtf8(text);
  };
  for (const auto& each : cases) expectSum(each.text, each.number);
  // In binary floating point the difference is not exactly 0.3; rounding to eight places makes it
  // so.
  expectSum(L"12.35", L"0.3", L"-12.05");
  // Nine digits before the point leave five of the fourteen for decimals, enough for .35.
  expectSum(L"123456789.35", L"123456789.35");
  // Remarks in brackets, calculations and further quantities must not displace the value. In
  // "Pe=4kW×3=12kW" a factor stands before the last sign, so what follows it is the result. In
  // "Pe=12kW,Kx=0.8" the comma starts another quantity, so the first value counts.
  for (const wchar_t* const text : {L"12(含备用2)",
                                    L"12（2用1备）",
                                    L"12(5+7)",
                                    L"12=2(2+4)",
                                    L"12=6(2层)",
                                    L"2层=12(不含2个阳台)",
                                    L"S=3×4=12m²(扣2个洞)",
                                    L"S=a×b=3m×4m=12",
                                    L"Pe=12kW,Kx=0.8",
                                    L"N=12kW n=1450r/min",
                                    L"Pe=4kW×3=12kW",
                                    L"S=2m×2m×3樘=12m²",
                                    L"N=12kW×2【1用1备】n=2900r/min",
                                    L"P=12kW×2台;n=2",
                                    L"N=12kW×2 n=1450",
                                    L"N=12kW/380V/n=1450r/min",
                                    L"N=12kW×2 / n=1450r/min",
                                    L"Pe=4kW × 3 = 12kW",
                                    L"S=60m²/5户 = 12m²",
                                    L"停车数=360m²/30m²/辆=12辆",
                                    L"N=12kW/380V/转速 = 1450r/min"})
    expectSum(text, L"12");
  // The bracket belongs to the cable size before it, so it is not dropped as a remark, and the
  // text gives no number.
  expectSum(L"3X2.5(SC20)", L"0");
  // Texts of other programs may be padded.
  expectSum(L"Pe=4kW×3" + CString(L' ', 32000) + L"=12kW", L"12");
  // Of a long bill no traces are left.
  Run(L"run NEW");
  Make(30, 1);
  {
    const ObjectGuard<TDbSheet> table(Tables().back()->objectId(), AcDb::kForWrite);
    table->assertWriteEnabled();
    for (int row = 0; row < 30; row++) (*table)(row, 0)->SetText(L"311111.1");
  }
  Run(L"run TSumCellDigit " + At(0, 0) + L" " + At(29, 0) + L"\nesc");
  // 30 × 311111.1. Seven digits before the point leave seven places, too few for the traces of
  // thirty additions to show.
  EXPECT_TRUE(HasPrinted(L"单元累加结果是:9333333\n"));
}

// The same in a turned coordinate system, at another scale and on a layout.
TEST_F(TableCommands, WorkWhereverTheTableLies) {
  // Nothing is reset between the rounds: the scale of 50 is set while the UCS is still turned, and
  // it stays in force when the UCS goes back.
  for (const wchar_t* const place :
       {L"run UCS Z 30", L"set PRINTSCALE 50", L"run UCS W", L"run LAYOUT N A"}) {
    Run(place);
    Make(2, 2);
    // 1 at the scale of 100; at 50 the cells are half as large and the point 1000,-350 becomes
    // 500,-175.
    const double scale = Tables().back()->GetPScale() / 100;
    const CString steps =
        Formatted(L"run TCellMerge %g,%g %g,%g", 1000 * scale, -350 * scale, 3000 * scale, -350 * scale);
    Run(steps);
    EXPECT_EQ(Last(), "a,.|c,d,|") << ToUtf8(place);
    // Removed so that the next round starts without this table.
    Run(L"run ERASE\npick L\nenter");
  }
}

TEST_F(TableCommands, LongTablesAreCut) {
  // A fresh drawing with a titled table of six rows, whose first column has rows 2 and 3 merged.
  const auto titled = [] {
    Run(L"run NEW");
    Make(6, 2);
    const ObjectGuard<TDbSheet> table(Tables().back()->objectId(), AcDb::kForWrite);
    table->SetTitleHeight(7, kPaper);
    table->SetTitleText(L"title");
    table->MergeCells(2, 0, 3, 0);
  };
  titled();
  // The count 0 is refused as the click on 1081 takes the focus, and the field returns to 20. The
  // click is repeated after the message, and it ticks the title box.
  Run(L"run TSplitSheet\ndlg 1042 type 1092 0 click 1081\nbox 1\n"
      L"dlg 1042 expect 1092 \"20\" click 1081 type 1092 2 click 1\npick L");
  ASSERT_THAT(Tables(), SizeIs(3));
  EXPECT_EQ(Shown(*Tables()[0]), "a,b,|c,d,|e,f,|");
  // The cut runs through the merged cell, so its text e stands on both pieces.
  EXPECT_EQ(Shown(*Tables()[1]), "a,b,|e,h,|i,j,|");
  EXPECT_EQ(Last(), "a,b,|k,l,|");
  // Each piece stands 5000 further on: a table width of 4000 and a gap of 1000.
  EXPECT_EQ(Tables()[2]->GetLocation().x, 10000);
  EXPECT_EQ(Tables()[2]->GetTitleText(), L"title");

  titled();
  Run(L"run TSplitSheet\ndlg 1042 click 1085 click 1081 expect 1 \"拆分<\" click 1\nclick "
      L"1000,-2000\nesc\nesc");
  // Esc during the drag removes the second part and gives the table its rows back, with the merged
  // cell whole.
  EXPECT_THAT(Tables(), SizeIs(1));
  EXPECT_EQ(Last(), "a,b,|c,d,|e,f,|.h,|i,j,|k,l,|");
  // Both parts stand in line.
  Run(L"set ORTHOMODE 1\nrun TSplitSheet\ndlg 1042 click 1\nclick 1000,-1000\nclick 1000,-2000\nclick "
      L"9000,-2200\nesc\nset ORTHOMODE 0");
  ASSERT_THAT(Tables(), SizeIs(2));
  // Ortho keeps the drag level, so the -2200 of the last point has no effect.
  EXPECT_EQ(Tables()[1]->GetLocation().y, 0);
  // The title takes up the top 700. The click at -1000 therefore hits row 0, which cannot start a
  // second part, and the one at -2000 hits row 1.
  EXPECT_EQ(Shown(*Tables()[0]), "a,b,|");
  EXPECT_EQ(Last(), "a,b,|c,d,|e,f,|.h,|i,j,|k,l,|");
  // The title box was cleared in the run before, and that is remembered although its split was
  // given up.
  EXPECT_EQ(Tables()[1]->GetTitleText(), L"");
}

TEST_F(TableCommands, TablesAreJoined) {
  Make(1, 2);
  Run(L"run MOVE\npick L\nenter\npt 0,0\npt 0,5000");
  Make(2, 1);
  // Picking the first table again is refused and the prompt returns. The last pick is the table to
  // join.
  Run(L"run TMergeSheet\npick 0,5000\npick 0,5000\npick L\nenter");
  EXPECT_TRUE(HasPrinted(L"不是表格实体"));
  // The column counts differ, so no head is looked for. The narrower table's rows are filled up
  // with an empty cell.
  EXPECT_EQ(Last(), "a,b,|a,,|b,,|");
  // The head of a list is not repeated.
  acDocManager->New();
  Make(2, 2);
  Run(L"run MOVE\npick L\nenter\npt 0,0\npt 0,5000");
  Make(3, 2);
  Run(L"run TMergeSheet\npick 0,5000\npick L\nenter");
  // The shorter table has two rows, so at most one can count as head. The repeated c,d therefore
  // stays.
  EXPECT_EQ(Last(), "a,b,|c,d,|c,d,|e,f,|");
  EXPECT_TRUE(HasPrinted(L"已省去重复的表头"));
  // Traced with one header row. Under the title 门窗表 the names in row 1 complete the head, so two
  // rows are left out. An unnamed third column still leaves two names, so row 0 suffices. 30.00 is
  // a number, so that row is no head at all.
  const struct {
    const wchar_t *what, *cells;
    int rows, columns;
    const char* joined;
  } lists[] = {
      {L"under a title it has two rows; behind them rows may begin alike",
       L"\"cell[0]=门窗表\" cell[1]= \"cell[2]=编号\" \"cell[3]=备注\"", 4, 2,
       "门窗表,,|编号,备注,|e,f,|g,h,|e,f,|g,h,|"},
      {L"a column without a name takes no row of the list along", L"cell[2]=", 3, 3,
       "a,b,,|d,e,f,|g,h,i,|d,e,f,|g,h,i,|"},
      {L"a list without one may begin alike", L"\"cell[1]=30.00\"", 2, 2, "a,30.00,|c,d,|a,30.00,|c,d,|"},
  };
  for (const auto& list : lists) {
    acDocManager->New();
    // Overwrites some of the letters. It runs for both tables, so their first rows are equal.
    const CString fill = CString(L"\nrun SETFIELD L ") + list.cells + L" .\n";
    Make(list.rows, list.columns);
    Run(fill + L"run MOVE\npick L\nenter\npt 0,0\npt 0,5000");
    Make(list.rows, list.columns);
    Run(fill + L"run TMergeSheet\npick 0,5000\npick L\nenter");
    EXPECT_EQ(Last(), list.joined) << CString(list.what);
  }
}

// Rows are 20 pixels high below a heading of as much; each column is 60 wide, behind a head of 18.
TEST_F(TableCommands, EditTextsInTheGrid) {
  Make(3, 3);
  // With the sizes above, 100,30 lies in row 0, column 1, and 30,30 in the merged cell. A y below
  // 20 hits a column's heading and an x below 18 a row's head.
  Run(L"run TCellMerge " + At(0, 0) + L" " + At(1, 0));
  const CString begin =
      L"run TSheetEdit\npick L\ndlg 1054 double 1059 100,30 keys \"new\" key 13 right 1059 30,30\n"
      L"dlg menu choose \"删除行(Del)\"\ndlg 1054 ";
  // Button 2 gives up the dialog, and with it both the typed text and the deleted row.
  Run(begin + L"click 2");
  EXPECT_EQ(Last(), "a,b,c,|.e,f,|g,h,i,|");
  Run(begin + L"click 1");
  // The merged cell loses its first row but keeps its text a in the remaining one.
  EXPECT_EQ(Last(), "a,e,f,|g,h,i,|");

  Run(L"run TCellMerge " + At(0, 1) + L" " + At(0, 2));
  Run(L"run TSheetEdit\npick L\ndlg 1054 double 1059 160,30 keys \"x\" right 1059 100,10\n"
      L"dlg menu choose \"剪切(X)\"\ndlg 1054 right 1059 30,10\n"
      L"dlg menu choose \"粘贴(V)\"\ndlg 1054 click 1");
  // Cutting column 1 shrinks the merged cell to one column, which keeps e. The cut column goes in
  // ahead of column 0, and the x typed before shows nowhere.
  EXPECT_EQ(Last(), "e,a,e,|h,g,i,|");
  // 5,50 selects row 1 by its head; keys 67 and 86 with Ctrl copy and paste it as a new row.
  Run(L"run TSheetEdit\npick L\ndlg 1054 click 1059 5,50 key 67 ctrl key 86 ctrl click 1");
  EXPECT_EQ(Last(), "e,a,e,|h,g,i,|h,g,i,|");
  // What describes a block cannot be typed into, and goes along with its row.
  Make(1, 1);
  {
    const ObjectGuard<TDbSheet> table(Tables().back()->objectId(), AcDb::kForWrite);
    table->assertWriteEnabled();
    (*table)(0, 0)->SetText(TCellBlockInsert().OutputDesc());
  }
  Run(L"run TSheetEdit\npick L\ndlg 1054 double 1059 30,30 keys \"new\" click 1059 5,30 key 67 ctrl key 86 "
      L"ctrl click 1");
  EXPECT_TRUE((*Tables().back())(1, 0)->IsBlock());
  // Had the keys been taken, this cell would hold the text "new" instead of the block.
  EXPECT_TRUE((*Tables().back())(0, 0)->IsBlock());
}

TEST_F(TableCommands, KeysCopyTheTextOfACellOrWholeRows) {
  // 67, 86 and 88 are C, V and X. A click inside a cell copies its text, one on a row's head the
  // whole row, and the latest copy is what gets pasted: after a row and then e, the paste gives e.
  // Holding Ctrl during the clicks must make no difference.
  const struct {
    const wchar_t* keys;
    const char* texts;
    const wchar_t* ctrl = L"off";  // held all the time
  } cases[] = {
      {L"click 1059 90,30 key 67 ctrl click 1059 90,50 key 86 ctrl", "a,b,c,|d,b,f,|"},
      {L"click 1059 90,30 key 67 ctrl click 1059 90,50 key 86 ctrl", "a,b,c,|d,b,f,|", L"on"},
      {L"click 1059 90,50 key 88 ctrl key up key 86 ctrl", "a,e,c,|d,,f,|"},
      {L"click 1059 90,50 key delete key 67 ctrl key up key 86 ctrl", "a,b,c,|d,,f,|"},
      {L"click 1059 5,50 key 67 ctrl click 1059 30,50 key 86 ctrl", "a,b,c,|d,e,f,|d,e,f,|"},
      {L"click 1059 5,30 key 67 ctrl click 1059 90,50 key 67 ctrl key left key 86 ctrl", "a,b,c,|e,e,f,|"},
      {L"click 1059 5,30 key delete", "d,e,f,|"},
      {L"click 1059 90,5 key delete", "a,c,|d,f,|"},
  };
  for (const auto& each : cases) {
    acDocManager->New();
    Make(2, 3);
    // Ctrl goes down before the table is picked and is released after the dialog closes, so it
    // spans all the steps of a case.
    Run(L"run TSheetEdit\nmod ctrl " + CString(each.ctrl) + L"\npick L\ndlg 1054 " + each.keys +
        L" click 1\nmod ctrl off");
    EXPECT_EQ(Last(), each.texts) << CString(each.keys);
  }
}

TEST_F(TableCommands, TextsAreTypedIntoTheCells) {
  Make(2, 3);
  Run(L"run TCellMerge " + At(0, 1) + L" " + At(1, 1));
  // To the right and on to the next row, where its text stays.
  Run(L"run TInputSheet " + At(0, 0) + L"\nkey 39\ntext x\nrun TInputSheet " + At(0, 2) +
      L"\nkey 39\nkey 39\ntext y\nrun TInputSheet " + At(0, 0) + L"\nkey 27");
  // From c the first arrow leads to d in the next row. The second passes over the covered cell and
  // reaches the last one, which gets y.
  EXPECT_EQ(Last(), "a,x,c,|d,.y,|");
  // The arrows lead out of it at once, downwards out of the table.
  Run(L"run TInputSheet " + At(0, 1) + L"\nkey 40\nrun TInputSheet " + At(0, 1) + L"\nkey 39\ntext g");
  // Key 40 leaves the merged cell through the bottom of the table and ends the command. Key 39
  // leads from it to c, which becomes g.
  EXPECT_EQ(Last(), "a,x,g,|d,.y,|");
  Run(L"run TInputSheet " + At(0, 2) + L"\ntext c");
  // Taken with the colours, since a cell marked as the source differs in colour and not in text.
  const std::vector<CString> before = Drawn(*Tables()[0]);
  Run(L"run TCopyCell\nclick " + At(0, 2) + L"\nmove " + At(1, 0) + L"\nesc");
  EXPECT_EQ(Drawn(*Tables()[0]), before);  // the mark is gone
  Run(L"run TCopyCell\nclick " + At(0, 2) + L"\nclick " + At(1, 0) + L"\nmod ctrl on\nclick " + At(0, 0) +
      L"\nmod ctrl off\nclick " + At(1, 2) + L"\nesc");
  // The click with Ctrl makes a the new source, so the last cell gets a and not c.
  EXPECT_EQ(Last(), "a,x,c,|c,.a,|");
  EXPECT_EQ(Tables()[0]->GetCellTextColor(0, 2), Tables()[0]->GetGridStyle().GetTextColor());
  // With a whole plan in view the corners of cells are within reach of the snaps.
  Run(L"set OSMODE 1\nrun ZOOM -60000,-40000 60000,40000\nrun TInputSheet\nclick 1900,-300\ntext z");
  // 1900,-300 lies in the first cell, near its corner at 2000,0. A snap to that corner could have
  // led to another cell.
  EXPECT_EQ(Last(), "z,x,c,|c,.a,|");
  // A click on a cell leads there, one beside the table nowhere.
  Run(L"run TInputSheet\nclick " + At(0, 0) + L"\nclick " + At(0, 2) + L"\nclick -9000,9000\ntext 5");
  // The click outside moves nothing, so 5 goes to the cell clicked before it.
  EXPECT_EQ(Last(), "z,x,5,|c,.a,|");
}

TEST_F(TableCommands, CellsOfTurnedTablesAreTypedInBoxesOfTheirSize) {
  // Static, because the filter captures nothing and so can be registered as a plain function.
  static std::vector<CSize> sizes;
  const MessageFilter filter = [](MSG* message) -> BOOL {
    CRect box;
    // Esc is seen here before the edit box handles it, so the box is still open and has the focus.
    // FALSE lets the key go on.
    if (message->message != WM_KEYDOWN || message->wParam != VK_ESCAPE) return FALSE;
    CWnd::GetFocus()->GetWindowRect(&box);
    sizes.push_back(box.Size());
    return FALSE;
  };
  Make(2, 3);
  acedRegisterFilterWinMsg(filter);
  // A turn by 90 degrees takes x,y to -y,x: the first cell's middle 1000,-350 comes to lie at
  // 350,1000.
  Run(L"run ZOOM -9000,-9000 9000,9000\nrun TInputSheet " + At(0, 1) +
      L"\nkey 27\nrun ROTATE ALL . 0,0 90\nrun TInputSheet 350,1000\nkey 27");
  // Removed before the checks, since a failing ASSERT leaves the test at once.
  acedRemoveFilterWinMsg(filter);
  ASSERT_THAT(sizes, SizeIs(2));
  EXPECT_NEAR(sizes[1].cx, sizes[0].cx, 1);
  EXPECT_NEAR(sizes[1].cy, sizes[0].cy, 1);
  // A cell is nearly three times as wide as high, so swapped sides in the turned table would show
  // above.
  EXPECT_GT(sizes[0].cx, 2 * sizes[0].cy);
}

// Whatever is merged around it: the parts are of one size, and nothing else moves.
TEST_F(TableCommands, CellsAreSplitInPlace) {
  struct Cell {
    int x, y, width, height;
    CString text;
    // The text is left out of the order, so a set cannot hold two cells of the same place and
    // size. Comparing two sets uses ==, which does look at the text.
    auto operator<=>(const Cell& other) const {
      return std::tie(x, y, width, height) <=> std::tie(other.x, other.y, other.width, other.height);
    }
    bool operator==(const Cell& other) const { return (*this <=> other) == 0 && text == other.text; }
  };
  const auto cells = [](const TDbSheet& table) {
    std::set<Cell> all;
    for (int row = 0; row < table.GetRowNum(); row++)
      for (int column = 0; column < table.GetColumnNum(); column++)
        if (!table.IsCovered(row, column)) {
          // Rounded to whole units for exact comparison; y is negated to count downwards.
          const auto at = table.GetCellPoint(row, column), size = table.GetCellSize(row, column, kDrawn);
          all.insert({int(std::lround(at.x)), int(std::lround(-at.y)), int(std::lround(size.x)),
                      int(std::lround(size.y)), table(row, column)->GetText()});
        }
    return all;
  };
  // A fixed seed, so that a failing round comes up again in the next run.
  std::mt19937 random(7);
  const auto below = [&](int end) { return static_cast<int>(random() % end); };
  for (int round = 0; round < 60; round++) {
    Run(L"run NEW");
    Make(4, 4);
    {
      const ObjectGuard<TDbSheet> table(Tables().back()->objectId(), AcDb::kForWrite);
      for (int i = 0; i < 3; i++) {
        // Starts are at most 2 and each range reaches at most one cell further, which stays within
        // the four rows and columns.
        const int row = below(3), column = below(3);
        table->MergeCells(row, column, row + below(2), column + below(2));
      }
    }
    const TDbSheet& table = *Tables().back();
    int row = below(4), column = below(4);
    while (table.IsCovered(row, column)) row = below(4), column = below(4);
    const TGridRange* const range = table(row, column)->GetRange();
    const int height = range ? range->Count(TGridRange::kRow) : 1;
    // A cell merged over several rows is split into just as many, a count the dialog accepts. One
    // of a single row is split into 1 to 3.
    const int rows = height == 1 ? 1 + below(3) : height, columns = 1 + below(4);
    // Taken before the command runs, because table refers to the live object and changes with it.
    std::set<Cell> expected = cells(table);
    const auto at = table.GetCellPoint(row, column), size = table.GetCellSize(row, column, kDrawn);
    const auto split = std::find_if(expected.begin(), expected.end(), [&](const Cell& cell) {
      return cell.x == std::lround(at.x) && cell.y == std::lround(-at.y);
    });
    // Copied first, as erasing destroys the cell it is read from.
    const CString text = split->text;
    expected.erase(split);
    // A cell of 2000 by 700 in two rows and four columns gives parts of 500 by 350. The first
    // keeps the text and the others are empty.
    for (int i = 0; i < rows; i++)
      for (int j = 0; j < columns; j++)
        expected.insert({int(std::lround(at.x + j * size.x / columns)),
                         int(std::lround(-at.y + i * size.y / rows)), int(std::lround(size.x / columns)),
                         int(std::lround(size.y / rows)), i + j == 0 ? text : CString()});
    const CString steps =
        Formatted(L"run TSplitCell\nclick %s\ndlg 1507 type 1514 %d type 1508 %d click 1509",
                  At(row, column).GetString(), columns, rows);
    Run(steps);
    ASSERT_TRUE(cells(table) == expected) << round << ": " << Last();
  }
  // The refused 0 leaves the dialog open after its message, so it still has to be cancelled.
  Run(L"run TSplitCell\nclick " + At(0, 0) +
      L"\ndlg 1507 type 1508 \"0\" click 1509\nbox 1\ndlg 1507 click 1510");
}

TEST_F(TableCommands, ADoubleClickOpensTheProperties) {
  Make(2, 2);
  Run(L"edit L\ndlg 106 choose 12320 \"横线参数\"\n"
      L"dlg 1008 expect 1026 \"Continuous\" choose 12320 \"文字参数\"\ndlg 106 choose 1019 \"右对齐\" click "
      L"1025 click 32782\nclick " +
      At(0, 0) + L"\ndlg 1002 keys \"new\" choose 1019 \"居中\" click 1\ntext M\npt " + At(0, 1) +
      L"\nclick " + At(1, 1) + L"\ndlg 1016 choose 1020 \"靠上\" click 1\nesc");
  const TDbSheet& table = *Tables()[0];
  EXPECT_EQ(Last(), "new,b,|c,d,|");
  EXPECT_EQ(table.GetCellHorMode(0, 0), 1);
  // This cell was not centred itself, so it shows the right alignment given to the whole table.
  EXPECT_EQ(table.GetCellHorMode(1, 1), 2);
  EXPECT_EQ(table.GetCellVerMode(1, 1), 3);
  Run(L"run CIRCLE 50000,0 100\nrun BLOCK mark 50000,0 L .\nrun INSERT mark 50000,0 . .\nrun "
      L"TCellInsertBlock\ntext B\npick "
      L"L\nclick " +
      At(0, 1) + L"\nesc");
  TCellBlockInsert block;
  // A cell holds its block as a text description, which is parsed back here to find the block's
  // name.
  EXPECT_TRUE(block.ParserDesc(table(0, 1)->GetText()));
  EXPECT_EQ(block.m_sBlockName, L"mark");
  const CString before = table(0, 1)->GetText();
  Run(L"run TCellEdit\nclick " + At(0, 1) + L"\ndlg 1057 click 1091 click 2\nesc");
  // Button 2 gives up the dialog, so the click before it must leave the description untouched.
  EXPECT_EQ(table(0, 1)->GetText(), before);
}

TEST_F(TableCommands, BlocksInCellsShowTheirValues) {
  Make(1, 1);
  for (const wchar_t* const values : {L"off", L"on"}) {
    Run(CString(L"run TCellInsertBlock\ndlg 1057 choose 1090 ") + values +
        L" click 1094\ndlg 254 choose 10 \"编号圈\" click 1\nclick " + At(0, 0) + L"\nesc");
    Run(L"run TBIG5_GB\ndlg 1052 click 1093 click 1095 click 1");
    // Compared as a CString, since two literals would compare by address. The size is 1 for "on"
    // and 0 for "off": a hidden value must stay hidden after the texts are converted.
    EXPECT_THAT(Drawn(*Tables()[0]), SizeIs(values == CString(L"on"))) << ToUtf8(values);
  }
}
