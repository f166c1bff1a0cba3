// Tables: merged cells through all that happens to rows and columns, looks on their levels, what is drawn.
#include <gtest/gtest.h>

#include <random>

#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/table/cell_block.h"
#include "platform/kernel/entities/table/test_sheet.h"
#include "testing/own_drawing.h"

namespace {

using SheetTest = OwnDrawingTest;

}  // namespace

TEST_F(SheetTest, MergedCellsKeepWhatTheyCover) {
  TDbSheet table;
  Fill(table, 3, 3);
  // The corners (1, 2) and (0, 1) give rows 0 to 1 and columns 1 to 2; b stands at the first row
  // and column and stays in sight.
  table.MergeCells(1, 2, 0, 1);  // any two corners
  EXPECT_EQ(Shown(table), "a,b,.|d,..|g,h,i,|");
  table.MergeCells(1, 1, 2, 1);  // takes in the merged cell that it touches
  EXPECT_EQ(Shown(table), "a,b,.|d,..|g,..|");
  // Merging a single cell inside a merged one changes nothing.
  table.MergeCells(1, 2, 1, 2);
  EXPECT_EQ(Shown(table), "a,b,.|d,..|g,..|");
  // Any covered cell will do to split the whole area. That e, f, h and i return shows that covered
  // texts were kept.
  table.ExplodeCell(2, 2);
  EXPECT_EQ(Shown(table), "a,b,c,|d,e,f,|g,h,i,|");
  // With an empty first cell, the merged cell shows b, the text of a cell that it takes in.
  table(0, 0)->SetText(L"");
  table.MergeCells(0, 0, 1, 1);
  EXPECT_EQ(Shown(table), "b,.c,|..f,|g,h,i,|");
}

TEST_F(SheetTest, RowsAndColumnsComeAndGoThroughMergedCells) {
  TDbSheet table;
  Fill(table, 3, 3);
  table.MergeCells(0, 0, 1, 1);
  // Row 1 and column 1 lie inside the merged cell, so it grows from 2 by 2 to 3 by 3; outside it
  // the new cells are empty.
  table.AddRowAt(1);
  table.AddColumnAt(1);
  EXPECT_EQ(Shown(table), "a,..c,|...,|...f,|g,,h,i,|");
  // The row and the column that go are the first of the merged cell. It shrinks back to 2 by 2 and
  // still shows a.
  table.RemoveRow(0);
  table.RemoveColumn(0);
  EXPECT_EQ(Shown(table), "a,.,|..f,|,h,i,|");
  table.AddRowAt(0);
  EXPECT_EQ(Shown(table), ",,,|a,.,|..f,|,h,i,|");
  // The row added at 0 moved the merged cell down to rows 1 and 2. Now one row and one column of
  // it go, and the single cell left keeps the a.
  table.RemoveRow(1), table.RemoveColumn(0);
  EXPECT_EQ(Shown(table), ",,|a,f,|h,i,|");
}

TEST_F(SheetTest, CopiedRowsBringTheirMergedCells) {
  TDbSheet table;
  Fill(table, 3, 4);
  table.MergeCells(0, 0, 0, 1);
  table.CopyRow(0, 1);
  EXPECT_EQ(Shown(table), "a,.c,d,|a,.c,d,|i,j,k,l,|");
  table.MergeCells(1, 2, 2, 2);
  table.SwapRow(0, 1);  // the cell over two rows stays, and what begins beside it goes
  EXPECT_EQ(Shown(table), "a,.c,d,|a,.c,d,|i,j,.l,|");
  // The cell over rows 1 and 2 stays once more, and with it the c above it in column 2. The merged
  // a moves to row 2, while i, j and l come up.
  table.SwapRow(0, 2);
  EXPECT_EQ(Shown(table), "i,j,c,l,|a,.c,d,|a,..d,|");
  // Column 3 has no merged cell, so the one over two rows in column 2 gives way to two single
  // cells that say d.
  table.CopySheetColumn(3, 2);
  EXPECT_EQ(Shown(table), "i,j,l,l,|a,.d,d,|a,.d,d,|");
}

TEST_F(SheetTest, AppendedTablesKeepTheirMergedCells) {
  TDbSheet table, other;
  Fill(table, 2, 2);
  Fill(other, 2, 3);
  other.MergeCells(0, 1, 1, 2);
  // 1 puts the other table below. The result takes the larger number of columns, 3, and fills up
  // the narrower rows with empty cells.
  table.Merge(other, 1);
  EXPECT_EQ(Shown(table), "a,b,,|c,d,,|a,b,.|d,..|");
  // 0 puts it to the right, in columns 3 to 5 of the first two rows; the rows below get empty
  // cells there.
  table.Merge(other, 0);
  EXPECT_EQ(Shown(table), "a,b,,a,b,.|c,d,,d,..|a,b,.,,,|d,..,,,|");
}

// Whatever is done to a table, merged cells are whole rectangles that lie apart.
TEST_F(SheetTest, NothingTearsMergedCells) {
  // The seed is fixed, so a failure comes back at the same run and step.
  std::mt19937 random(7);
  // Gives 0 to count - 1. The maximum keeps the remainder from a division by zero.
  const auto upTo = [&](int count) { return static_cast<int>(random() % std::max(count, 1)); };
  for (int run = 0; run < 60; run++) {
    TDbSheet table;
    Fill(table, 4, 5);
    for (int step = 0; step < 60; step++) {
      const int rows = table.GetRowNum(), columns = table.GetColumnNum(), action = upTo(11);
      const int r1 = upTo(rows), r2 = upTo(rows), c1 = upTo(columns), c2 = upTo(columns);
      if (action < 3) table.MergeCells(r1, c1, r2, c2);
      if (action == 3) table.ExplodeCell(r1, c1);
      if (action == 4) table.CopyRow(r1, r2);
      if (action == 5) table.SwapRow(r1, r2);
      if (action == 6) table.CopySheetColumn(c1, c2);
      if (action == 7) table.SwapColumn(c1, c2);
      if (action == 8) table.AddRowAt(r1), table.AddColumnAt(c1);
      // Rows and columns are removed only while more than two are left, so the table never runs
      // empty.
      if (action == 9 && rows > 2) table.RemoveRow(r1);
      if (action == 10 && columns > 2) table.RemoveColumn(c1);
      for (int row = 0; row < table.GetRowNum(); row++) {
        for (int column = 0; column < table.GetColumnNum(); column++) {
          const TGridRange* const range = table(row, column)->GetRange();
          if (!range) continue;
          ASSERT_GT(range->Count(0) * range->Count(1), 1);
          ASSERT_TRUE(range->GetCoord(1) <= row && row <= range->GetCoordMax(1));
          ASSERT_TRUE(range->GetCoord(0) <= column && column <= range->GetCoordMax(0));
          // Each cell of a range must hold that same range. Two ranges that crossed would fail
          // here, since a shared cell can hold just one of them.
          for (int r = range->GetCoord(1); r <= range->GetCoordMax(1); r++)
            for (int c = range->GetCoord(0); c <= range->GetCoordMax(0); c++)
              ASSERT_TRUE(table(r, c)->GetRange() && *table(r, c)->GetRange() == *range)
                  << "run " << run << " step " << step << " action " << action;
        }
      }
    }
  }
}

TEST_F(SheetTest, LooksComeFromTheLevelAbove) {
  TDbSheet table;
  Fill(table, 2, 2);
  table.GetGridStyle().SetTextHeight(5);
  // Starts at a value that is neither answer, so a call that leaves it alone does not pass.
  int own = -1;
  EXPECT_EQ(table.GetCellTextHeight(1, 1, kPaper, &own), 5);
  EXPECT_EQ(own, 0);
  TGridStyle& column = table.GetColumn(1)->GetGridStyle();
  // The value counts only with its bit set. The next check gets 400 from 4 because drawn sizes are
  // 100 times those on paper here.
  column.SetTextHeight(4), column.SetFlagBit(TGridStyle::kTextHeight);
  EXPECT_EQ(table.GetCellTextHeight(1, 1, kDrawn), 400);
  TGridStyle& cell = table(1, 1)->GetGridStyle();
  cell.SetTextHeight(3), cell.SetFlagBit(TGridStyle::kTextHeight);
  EXPECT_EQ(table.GetCellTextHeight(1, 1, kPaper, &own), 3);
  EXPECT_EQ(own, 1);
  // A row has no bit for this: any mode but 0 is its own. Row 0 keeps 0 and so shows the table's
  // 2.
  table.GetRow(1)->SetVerMode(3);
  EXPECT_EQ(table.GetCellVerMode(1, 0), 3);
  EXPECT_EQ(table.GetCellVerMode(0, 0), 2);
  // Afterwards the table's own 5 and 2 show again, whatever column, cell and row held before.
  table.DescInheritGridStyle();
  EXPECT_EQ(table.GetCellTextHeight(1, 1, kPaper), 5);
  EXPECT_EQ(table.GetCellVerMode(1, 0), 2);
}

TEST_F(SheetTest, RowsTakeTheHeightOfTheirTexts) {
  TDbSheet table;
  Fill(table, 4, 1);
  for (int style = 0; style < 4; style++) {
    table.GetRow(style)->SetRowHeightStyle(style);
    table(style, 0)->SetText(L"一二三四五六");  // two lines in 18 mm
  }
  table.CalculateRowHeight(0, 3);
  // Two lines, the gap between them and one more text height: 7 + 1.4 + 3.5 = 11.9. Of the styles
  // 0 to 3, the odd ones, kAtLeast and kAutomatic, grow to it; kFixed and kFree stay at 7.
  const double needed = 2 * 3.5 + 0.4 * 3.5 + 3.5;
  for (int row = 0; row < 4; row++)
    EXPECT_DOUBLE_EQ(table.GetRowHeight(row, kPaper), row % 2 ? needed : 7) << row;
  // One line needs 3.5 + 3.5 = 7. The automatic row goes back to that, the other stays at 11.9.
  for (int row : {1, 3}) table(row, 0)->SetText(L"一");
  table.CalculateRowHeight(0, 3);
  EXPECT_DOUBLE_EQ(table.GetRowHeight(1, kPaper), needed);  // only grows
  EXPECT_DOUBLE_EQ(table.GetRowHeight(3, kPaper), 7);
  table.m_nRowHeightStyle = TSheetRow::kFixed;
  table.SetRowHeight(9, kPaper);
  // A row that inherits takes the fixed style and the height of 9 from the table.
  table.GetRow(0)->SetRowHeightStyle(TSheetRow::kInherit);
  EXPECT_EQ(table.GetRowHeight(0, kPaper), 9);
}

TEST_F(SheetTest, TextsFitWhateverChanges) {
  TDbSheet table;
  Fill(table, 3, 2);
  table.m_nRowHeightStyle = TSheetRow::kAutomatic;
  const double two = 2 * 3.5 + 0.4 * 3.5 + 3.5, three = two + 1.4 * 3.5;
  // A cell over several rows makes the last of them higher.
  table.MergeCells(0, 0, 1, 0);
  // Eleven characters of 3.5 fit five to a line. The rows together need 16.8; row 0 stays at 7, so
  // row 1 gets 9.8.
  table.SetSubText(0, L"一二三四五六七八九十一");  // three lines in 18 mm
  EXPECT_DOUBLE_EQ(table.GetRowHeight(0, kPaper), 7);
  EXPECT_DOUBLE_EQ(table.GetRowsHeight(0, 1, kPaper), three);
  // A grip makes the column narrower.
  table.SetSubText(5, L"一二三四");
  EXPECT_DOUBLE_EQ(table.GetRowHeight(2, kPaper), 7);
  AcArray<int> edge;
  edge.append(2);
  // Four characters take 14 mm and fit into 18. With the column 5 mm narrower 13 are left, and the
  // text breaks into two lines.
  table.moveGripPointsAt(edge, {-5 * table.GetPScale(), 0, 0});
  EXPECT_DOUBLE_EQ(table.GetRowHeight(2, kPaper), two);
  // A free row grows for a text that it does not hold, and is otherwise left alone.
  table.m_nRowHeightStyle = TSheetRow::kFree;
  // 5 is less than the 7 an automatic row would take for one line, yet the free row keeps it, as
  // the text itself is 3.5 high.
  table.GetRow(2)->SetHeight(5);
  table.SetSubText(5, L"一");
  EXPECT_EQ(table.GetRowHeight(2, kPaper), 5);
  table.SetSubText(5, L"一二三四五");
  EXPECT_DOUBLE_EQ(table.GetRowHeight(2, kPaper), two);
}

TEST_F(SheetTest, FindsCellsOfATurnedTable) {
  TDbSheet table;
  Fill(table, 3, 3);
  table.SetTitleHeight(7, kPaper);
  table.SetLocation({500, 500});
  table.SetRotation(2);
  table.MergeCells(1, 1, 2, 2);
  // Takes a point as distances right of and below the corner of the unturned table and turns it
  // with the table by 2 radians.
  const auto inside = [&](double right, double down) {
    AcGePoint3d point(500 + right, 500 - down, 0);
    return TADSGePoint3d(point.rotateBy(2, AcGeVector3d::kZAxis, {500, 500, 0}));
  };
  int row = 0, column = 0;
  // Drawn, the title and each row are 700 high and each column is 2000 wide, so the point lies in
  // row 2, column 2. The merged cell answers with its first row and column.
  EXPECT_EQ(table.HitTestOnCell(inside(5900, 2700), row, column), table(1, 1));
  EXPECT_EQ(row, 1);
  EXPECT_EQ(column, 1);
  EXPECT_EQ(table.HitTestOnCell(inside(100, 600), row, column), nullptr);  // the title
  EXPECT_EQ(table.HitTestOnRow(inside(100, 600)), -1);
  // Title and three rows end at 2800. Above the rows the answer is -1, past the end -2.
  EXPECT_EQ(table.HitTestOnRow(inside(100, 2900)), -2);
  // The point is far above the table, but for a column only the distance to the right counts; the
  // columns end at 6000.
  EXPECT_EQ(table.HitTestOnColumn(inside(6100, -9000)), -2);
}

TEST_F(SheetTest, DrawsNoLineThroughMergedCells) {
  TDbSheet table;
  table.InitSheet(3, 3, 7, 20);
  table.MergeCells(0, 0, 1, 1);
  table.GetRow(1)->GetDividerStyle().SetDividerFlag(TDividerStyle::kNone);
  // A multiset, so that a line drawn twice is noticed too.
  std::multiset<std::string> lines;
  for (const auto& piece : Pieces(table)) {
    const auto* const line = AcDbLine::cast(piece.get());
    ASSERT_TRUE(line);
    std::ostringstream ends;
    ends << std::lround(line->startPoint().x) << "," << std::lround(line->startPoint().y) << " "
         << std::lround(line->endPoint().x) << "," << std::lround(line->endPoint().y);
    lines.insert(ends.str());
  }
  // The line below row 0 is left beside the merged cell only, and the one right of column 0 below
  // it only. None runs at -1400, where the divider of row 1 is switched off.
  EXPECT_EQ(lines, (std::multiset<std::string>{"4000,-700 6000,-700", "2000,-1400 2000,-2100",
                                               "4000,0 4000,-2100", "0,0 0,-2100", "0,-2100 6000,-2100",
                                               "6000,-2100 6000,0", "6000,0 0,0"}));
}

TEST_F(SheetTest, LongTitlesStayInTheirRow) {
  TDbSheet table;
  table.InitSheet(1, 1, 7, 20);
  table.SetTitleHeight(7, kPaper);
  table.SetTitleText(L"一层平面图门窗明细表");
  AcDbExtents extents;
  table.getGeomExtents(extents);
  // The width is that of the one column; the bottom lies at 700 for the title and 700 for the row.
  EXPECT_NEAR(extents.maxPoint().x - extents.minPoint().x, 2000, 1);
  EXPECT_NEAR(extents.minPoint().y, -1400, 1);
}

TEST(CellBlock, IsToldByAText) {
  TCellBlockInsert block, read;
  EXPECT_FALSE(read.ParserDesc(L"C1515"));
  // The name and the values hold a bar, a brace, a backslash and an empty text, which must all
  // come back unchanged.
  block.m_sBlockName = L"门|1}";
  block.m_nFlag = 25;
  block.m_dScale[1] = 0.5;
  block.m_attributes = {{L"编号", L"M\\|1"}, {L"备注", L""}};
  ASSERT_TRUE(read.ParserDesc(block.OutputDesc()));
  EXPECT_EQ(read.m_sBlockName, block.m_sBlockName);
  EXPECT_EQ(read.m_nFlag, 25u);
  EXPECT_EQ(read.m_dScale[1], 0.5);
  EXPECT_EQ(read.m_attributes, block.m_attributes);
}
