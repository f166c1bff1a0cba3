// Tables on their way to office programs.
#include <gmock/gmock.h>

#include "annotate/dbf/test_tables.h"
#include "annotate/table/office/office_sheet.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"
#include "testing/module_test.h"
#include "testing/source_folder.h"

using testing::ElementsAre;

// Runs scripts of commands and dialog answers against a drawing, then reads the tables back and
// compares them. The first tests send tables out, as workbook cells and as document items, partly
// down to the written file. The CopiedCells tests go the other way: HTML is written to a temporary
// file, its path is handed over as the value copied, and Excel2Sheet, Word2Sheet or WPS2Sheet
// turns it into a table. In those scripts box 6 (Yes) leads to a new table at a point, box 7 (No)
// to filling a picked one, and box 1 closes a message. Database files are read from their own
// path.
class OfficeTables : public ModuleTest {};

TEST_F(OfficeTables, KeepTheirCellsAndNumbers) {
  // Four rows of two columns, so cell[n] stands in row n / 2, column n % 2. The merge joins cells
  // 0 and 1, which is why cell[1] gets no text.
  Run(L"run TNewSheet\ndlg 1007 type 1029 4 type 1030 2 type 1043 \"材料表\" click 1\npt 0,0\nrun SETFIELD L "
      L"\"cell[0]=合计\" \"cell[2]=12.50\" \"cell[3]=007\" \"cell[4]=-3\" \"cell[5]=1-2\" "
      L"\"cell[6]=12,400.50\" \"cell[7]=1,2\" .\nrun "
      L"TCellMerge\npt "
      L"200,-800\npt 6000,-800\nesc");
  const OfficeTable workbook = WorkbookOf(*EntitiesOf<TDbSheet>()[0]);
  std::vector<CString> cells;
  for (const OfficeCell& cell : workbook.cells) {
    // Place, span and text in one string, with # after what counts as a number: "2,0 1x1 12.50 #".
    const CString text = Formatted(L"%d,%d %dx%d %s%s", cell.row, cell.column, cell.rows, cell.columns,
                                   cell.text, cell.isNumber ? L" #" : L"");
    cells.push_back(text);
  }
  // The title takes row 0 and moves the rest down by one, so cell[6] is found at 4,0. Leading
  // zeros (007), a dash inside (1-2) and a comma that does not part thousands (1,2) make a text; a
  // sign and 12,400.50 still make a number.
  EXPECT_THAT(cells, ElementsAre(L"0,0 1x2 材料表", L"1,0 1x2 合计", L"2,0 1x1 12.50 #", L"2,1 1x1 007",
                                 L"3,0 1x1 -3 #", L"3,1 1x1 1-2", L"4,0 1x1 12,400.50 #", L"4,1 1x1 1,2"));
  // Written whole, or not at all.
  OfficeDocument document;
  AppendTo(document, *EntitiesOf<TDbSheet>()[0]);
  const CString path = TemporaryOfficeFile(L".docx");
  std::string bytes;
  // A .docx is a zip package, and those begin with the letters PK.
  EXPECT_TRUE(WriteTextDocument(path, document) && ReadWholeFile(HostPath(path), bytes) &&
              bytes.starts_with("PK"));
  std::remove(HostPath(path).c_str());
  EXPECT_FALSE(WriteTextDocument(L"Z:\\no\\such\\folder\\a.docx", document));
  EXPECT_FALSE(WriteWorkbook(L"Z:\\no\\such\\folder\\a.xlsx", workbook));
}

TEST_F(OfficeTables, SteelGradesBecomeSignsInDocuments) {
  // Exactly three digits belong to a %% code: %%1520 is code 152 and then a plain 0. Two spellings
  // can give one sign, as ^1 and %%130 do, and a code without a sign, %%138, passes through as it
  // stands.
  EXPECT_EQ(ExportCellText(L"^1%%130-%%1520^4%%134%%137%%138%%139"),
            L"\xE000\xE000-\xE002"
            L"0\xE003\xE004\xE007%%138\xE008");
  TDbSheet table;
  table.InitSheet(1, 1, 7, 20);
  table(0, 0)->SetText(L"^2");
  table.SetTitleText(L"^2");
  // Colour index 1 is red, expected below as 0x0000FF with red in the low byte.
  table.GetTitle().GetCell().GetGridStyle().SetTextColor(1);
  for (const bool withSigns : {true, false}) {
    OfficeDocument document;
    AppendTo(document, table, withSigns);
    // The title is item 0 and the table item 2 of the document. Both references point into the
    // document of this round and end with it.
    const OfficeText &title = document.at(0).paragraph, &cell = document.at(2).table.cells.at(0);
    EXPECT_EQ(title.colour, 0x0000FFu);
    for (const OfficeText* const text : {&title, &cell}) {
      // Text and font must change together: the sign E001 means something in the font zygj only,
      // while ^2 stays readable in the ordinary one.
      EXPECT_EQ(text->text, withSigns ? L"\xE001" : L"^2");
      EXPECT_EQ(text->font, withSigns ? L"zygj" : L"宋体");
    }
  }
}

class CopiedCells : public ModuleTest {
 protected:
  // Boxes of earlier tests are forgotten, because ShownBoxes is counted from the start of a test.
  void SetUp() override {
    ModuleTest::SetUp();
    ForgetShownBoxes();
    path_ = TempFolder() + L"copied.html";
  }
  // Replaces the file at the same path, so a test can copy several times. ASSERT_TRUE leaves only
  // this function when the write fails, not the test that called it.
  void Copy(const char* html) {
    ASSERT_TRUE(WriteWholeFile(HostPath(path_), html));
    Run(L"set copied " + path_);
  }
  // Texts with the cells that they cover; a dot for an empty one.
  static std::vector<CString> Cells(const TDbSheet& table) {
    std::vector<CString> cells;
    for (int row = 0; row < table.GetRowNum(); row++)
      for (int column = 0; column < table.GetColumnNum(); column++) {
        // Cells under a merged one are left out, so a merged cell is listed once, with its span.
        if (table.IsCovered(row, column)) continue;
        CString text = table(row, column)->GetText(), span;
        // Line ends inside a cell become a slash: two lines a and b read "a/b".
        text.Replace(L"\r\n", L"/");
        // A cell that is not merged has no range, and its text then stands without a span.
        if (const TGridRange* const range = table(row, column)->GetRange())
          span.Format(L" %dx%d", range->Count(TGridRange::kRow), range->Count(TGridRange::kColumn));
        cells.push_back((text.IsEmpty() ? L"." : text) + span);
      }
    return cells;
  }
  CString path_;
};

// As two makers write them: a comment round the styles, marks in the table, merged cells beyond what was
// copied.
TEST_F(CopiedCells, OfSpreadsheetsBecomeATable) {
  Copy(
      "<style><!--\ntd{text-align:general}\n.b{text-align:left;vertical-align:top}\n--></style><table>"
      "<!--StartFragment-->"
      "<col width=72 span=2 style='width:54pt'><tr><td colspan=4 class=b>标题</td></tr>"
      "<tr><td>a<br>b</td><td align=right>&nbsp;1,234.50 </td></tr><!--EndFragment--></table>");
  // Yes in the first box makes a new table, which the last step places at 0,0.
  Run(L"run Excel2Sheet\nbox 6\ntext S\ndlg 1443 click 1341 click 1339 click 1\npt 0,0");
  const TDbSheet& table = *EntitiesOf<TDbSheet>().at(0);
  // The title claims four columns but only two have cells, so its span shrinks to 1x2. The blank
  // from &nbsp; in front of the price stays and the one behind it goes.
  EXPECT_THAT(Cells(table), ElementsAre(L"标题 1x2", L"a/b", L" 1,234.50"));
  // The leading blank does not keep the price from being a number on its way out again.
  const OfficeCell price = WorkbookOf(table).cells.back();
  EXPECT_TRUE(price.isNumber && price.text == L"1,234.50");
  // Two modes in one number: 3 is horizontal 0 and vertical 3, the left and top of class b.
  EXPECT_EQ(table.GetCellHorMode(0, 0) * 10 + table.GetCellVerMode(0, 0), 3);
  EXPECT_EQ(table.GetCellHorMode(1, 0), 1);  // none of its own
  EXPECT_EQ(table.GetCellHorMode(1, 1), 2);
  // The line break in "a<br>b" gives row 1 two lines of text.
  EXPECT_GT(table.GetRowHeight(1, kPaper), table.GetRowHeight(0, kPaper));
  // Both columns are 54pt wide in the markup, so it is the longer text that widens the second.
  EXPECT_GT(table.GetColumnWidth(1, kPaper), table.GetColumnWidth(0, kPaper));

  // The same size: the cells are merged anew.
  Copy("<table><tr><td rowspan=2>x</td><td>1</td></tr><tr><td></td></tr></table>");
  // Two rows of two columns again, so the picked table takes the cells: the old 1x2 merge goes and
  // x covers 2x1.
  Run(L"run Excel2Sheet\nbox 7\npick L");
  EXPECT_THAT(Cells(table), ElementsAre(L"x 2x1", L"1", L"."));
  Copy("<table><tr><td>x</td></tr></table>");
  // One cell does not fit a table of two by two. The extra box 1 answers the message, and the
  // table stays as it was.
  Run(L"run WPS2Sheet\nbox 7\npick L\nbox 1");
  // With no copied file set, each of the three commands ends in a message.
  Run(L"set copied\nrun Excel2Sheet\nbox 1\nrun Word2Sheet\nbox 1\nrun WPS2Sheet\nbox 1");
  // One box for the new table, one for the first refill, two for the refused one and three for the
  // empty runs: 1 + 1 + 2 + 3 = 7.
  EXPECT_THAT(ShownBoxes(), testing::SizeIs(7));
  EXPECT_THAT(Cells(table), ElementsAre(L"x 2x1", L"1", L"."));
}

TEST_F(CopiedCells, OfDocumentsBringTheTextsAround) {
  Copy(
      "<p style='text-indent:21pt'>前</p><table><tr><td><p>1</p></td></tr><tr><td><p>2</p></td></tr>"
      "<tr><td><p>3</p></td></tr><tr><td><p></p></td></tr></table><p>后</p>");
  // The four rows are cut with one header row and two further rows to a piece: the first table
  // holds 1, 2, 3, the second repeats 1 above the empty fourth row.
  Run(L"run Word2Sheet\nbox 6\ntext S\ndlg 1443 click 1504 type 1471 2 type 6287 1 click 1\ntext R\npt "
      L"5,5\npt "
      L"0,0");
  std::vector<CString> texts;
  for (const auto* text : EntitiesOf<TDbMText>()) texts.push_back(text->GetText());
  // The indent of 21pt comes back as two blanks.
  EXPECT_THAT(texts, ElementsAre(L"  前", L"后"));
  const auto tables = EntitiesOf<TDbSheet>();
  ASSERT_EQ(tables.size(), 2u);
  EXPECT_THAT(Cells(*tables[0]), ElementsAre(L"1", L"2", L"3"));
  EXPECT_THAT(Cells(*tables[1]), ElementsAre(L"1", L"."));
  // Only a table with the same cells is filled; what the document leaves empty stays.
  Copy("<table><tr><td><p>7</p></td></tr><tr><td><p></p></td></tr></table>");
  // L is the last entity. At first that is none that fits, hence box 1; after two erasures it is
  // the second table, whose 1 becomes 7.
  Run(L"run Word2Sheet\nbox 7\npick L\nbox 1\nrun ERASE L .\nrun ERASE L .\nrun Word2Sheet\nbox 7\npick L");
  EXPECT_THAT(Cells(*tables[1]), ElementsAre(L"7", L"."));
}

// Line ends between the tags, indents in inches, several paragraphs above and below the table.
TEST_F(CopiedCells, OfDocumentsKeepTheirParagraphs) {
  Copy(
      "<p style='text-indent: "
      "0.29in'>A</p>\n<p>B</p>\n<table>\n<tr>\n<td><p>木门</p>\n<p>油漆<br>\n两遍</p>\n"
      "</td>\n</tr>\n</table>\n<p>C</p>\n<p>D</p>");
  // 0.29in is 20.88pt, close to the 21pt of the test above, and gives two blanks as well.
  Run(L"run Word2Sheet\nbox 6\npt 0,0");
  const TDbSheet& table = *EntitiesOf<TDbSheet>().at(0);
  // A new paragraph and a <br> each make one line end; the raw line ends beside the tags add none.
  EXPECT_THAT(Cells(table), ElementsAre(L"木门/油漆/两遍"));
  const auto texts = EntitiesOf<TDbMText>();
  ASSERT_THAT(texts, testing::SizeIs(2));
  EXPECT_EQ(texts[0]->GetText(), L"  A\r\nB");
  // The table hangs down from 0,0, so the text before it lies above y = 0 and the text after it
  // below minus the sheet's height.
  EXPECT_GT(texts[0]->GetBox()[0].y, 0);
  EXPECT_LT(texts[1]->GetBox()[2].y, -table.GetSheetHeight(1, kDrawn));
}

// Powers, wide blanks, numbers of lists, and what stands in further tables.
TEST_F(CopiedCells, OfDocumentsComeWhole) {
  Copy(
      "<meta charset=utf-8><p>10<sup>5</sup>N/mm<sup>2</sup></p><ul><li>a</li></ul><table><tr><td>"
      "<p>备　　注</p></td><td><ol><li><p>防水层</p></li><li><p>找平层</p></li></ol></td></tr></table>"
      "<ol start=3><li>H<sub>2</sub>O</li></ol><ol type=a "
      "start=3><li>丙</li><li>丁</li></ol><ol type=I "
      "start=1014><li>戊</li></ol><table><tr><td>屋1</td><td>b<br>c</td></tr><tr><td></td>"
      "<td>d</td></tr></table>");
  Run(L"run Word2Sheet\nbox 6\npt 0,0");
  // Only the first table becomes an entity. The numbers of a list in a cell are written out as
  // text, one line for each item.
  EXPECT_THAT(Cells(*EntitiesOf<TDbSheet>().at(0)), ElementsAre(L"备　　注", L"1.防水层/2.找平层"));
  const auto texts = EntitiesOf<TDbMText>();
  // Everything before the table makes one text and everything after it another, the second table
  // included.
  ASSERT_THAT(texts, testing::SizeIs(2));
  // Raised text is put between two ^U and lowered text between two ^L. An item of an unnumbered
  // list comes without a mark.
  EXPECT_EQ(texts[0]->GetText(), L"10^U5^UN/mm^U2^U\r\na");
  EXPECT_EQ(texts[1]->GetText(), L"3.H^L2^LO\r\nc.丙\r\nd.丁\r\nMXIV.戊\r\n屋1  b c\r\nd");
}

// Other programs type them with the code of a steel grade.
TEST_F(CopiedCells, PowersAreToldFromSteelGrades) {
  Copy(
      "<meta charset=utf-8><p>3x10^6N/mm^2 4^225</p><table><tr><td>10^3m^3</td><td>(a+b)^2</td><td>σ^2</td>"
      "<td>HRB400E^3</td><td>（HPB300）^1</td><td>钢筋^2</td></tr></table>");
  Run(L"run Word2Sheet\nbox 6\npt 0,0");
  // After a digit, a unit, a Greek letter or a bracketed sum, ^2 is a power. After the name of a
  // steel, in brackets or not, it stays the code of a grade.
  EXPECT_THAT(Cells(*EntitiesOf<TDbSheet>().at(0)), ElementsAre(L"10^U3^Um^U3^U", L"(a+b)^U2^U", L"σ^U2^U",
                                                                L"HRB400E^3", L"（HPB300）^1", L"钢筋^2"));
  // In 4^225 the code is ^2 with 25 behind it, so it stays, though a digit stands before it.
  EXPECT_EQ(EntitiesOf<TDbMText>().at(0)->GetText(), L"3x10^U6^UN/mm^U2^U 4^225");
}

// Spreadsheets have the title as a row of its own.
TEST_F(CopiedCells, ComeBackUnderTheirTitle) {
  Run(L"run TNewSheet\ndlg 1007 type 1029 2 type 1030 2 type 1043 \"面  积m^U2^U\" click 1\npt 0,0");
  const TDbSheet& table = *EntitiesOf<TDbSheet>().at(0);
  const std::string rows = "<tr><td>a</td><td>b</td></tr><tr><td>c</td><td>d</td></tr></table>";
  Copy(("<table><tr><td colspan=2>面 积m²</td></tr>" + rows).c_str());
  // Three copied rows fit a table of two because the first one is its title. The comparison
  // overlooks the number of blanks and takes ² for ^U2^U.
  Run(L"run Excel2Sheet\nbox 7\npick L");
  EXPECT_THAT(Cells(table), ElementsAre(L"a", L"b", L"c", L"d"));
  // The title keeps its own spelling; the copied one is only compared.
  EXPECT_EQ(table.GetTitleText(), L"面  积m^U2^U");
  Copy(("<table><tr><td colspan=2>另一张表</td></tr>" + rows).c_str());
  // Under another title the first row counts as a row, three do not fit two, and box 1 closes the
  // message.
  Run(L"run Excel2Sheet\nbox 7\npick L\nbox 1");
}

TEST_F(CopiedCells, LeaveBlocksWhereDocumentsHaveNone) {
  // One row of two columns; the block goes into the second cell, where 6000,-1000 lies.
  Run(L"run TNewSheet\ndlg 1007 type 1029 1 type 1030 2 click 1\npt 0,0\nrun TCellInsertBlock\ndlg 1057 "
      L"click 1094\n"
      L"dlg 254 choose 10 \"编号圈\" click 1\nclick 6000,-1000\nesc");
  const TDbSheet& table = *EntitiesOf<TDbSheet>().at(0);
  EXPECT_EQ(WorkbookOf(table).cells.back().text, L"");
  // Two ways in which a spreadsheet shows nothing in the second cell: an empty cell, or a text
  // running over it. Neither may remove the block.
  for (const char* const row :
       {"<td>木地板</td><td></td>", "<td colspan=2 style='mso-ignore:colspan'>木地板</td>"}) {
    Copy(("<table><tr>" + std::string(row) + "</tr></table>").c_str());
    Run(L"run Excel2Sheet\nbox 7\npick L");
    EXPECT_EQ(table(0, 0)->GetText(), L"木地板");
    EXPECT_TRUE(table(0, 1)->IsBlock()) << row;
  }
}

// Hidden columns count; rows, cells and signs that nobody sees do not. Broken markup must not hang.
TEST_F(CopiedCells, AreThoseOfTheSpreadsheet) {
  // Both begin with one good row and go on with 20000 openings that are not closed: conditions in
  // nested, comments cut off in the middle in endless.
  std::string nested = "<tr><td>a</td></tr>", endless = nested;
  for (int i = 0; i < 20000; i++) {
    nested += "<![if !supportMisalignedColumns]>";
    endless += "<comment><!--[if supportMisaligned";
  }
  // Each case pairs the rows of a table with the cells expected from them, written as Cells writes
  // them. A colspan marked mso-ignore:colspan is a text running over its neighbours, so the cells
  // stay apart, unless it is alone in its row like the note d. Spans are cut back to columns that
  // hold cells: 999999999 over two columns gives 1x2, and 16383 for the last column gives a plain
  // b.
  const struct {
    std::string rows;
    std::vector<CString> cells;
  } cases[] = {
      {"<col width=64><COL WIDTH=0 SPAN=2 STYLE='DISPLAY:NONE'><col width=64>"
       "<tr><td colspan=2>a</td><td>b</td><td>c</td></tr>",
       {L"a 1x2", L"b", L"c"}},
      {"<tr><td>a</td><td>b</td><![if !supportMisalignedRows]><td width=0></td><![endif]></tr>"
       "<!--[IF supportMisalignedColumns]--><tr><td></td></tr><!--[ENDIF]-->",
       {L"a", L"b"}},
      {"<tr><td colspan=2 style='height:14pt;mso-ignore:colspan'>a</td><td>b</td></tr><tr><td>c</td>"
       "<td colspan=2 style='mso-ignore:colspan'></td></tr>",
       {L"a", L".", L"b", L"c", L".", L"."}},
      // A note below a table is alone in its row; blanks in framed cells are no texts.
      {"<tr><td>a</td><td>b</td><td>c</td></tr><tr><td colspan=2 style='mso-ignore:colspan'>d</td><td>\u3000"
       "</td></tr>",
       {L"a", L"b", L"c", L"d 1x2", L"."}},
      {"<tr><td><img src=x><table><tr><td>a</td></tr></table></td><td>b<img src=x>c</td></tr>",
       {L"a", L"bc"}},
      // Comments, as two makers write them.
      {"<tr><td><a class='comment-indicator'></a><comment>1000<br></comment>900</td></tr>", {L"900"}},
      {"<tr><td>900<![if !supportAnnotations]><a href='#_1'>[1]</a><![endif]></td></tr></table>"
       "<div style='mso-element:comment-list'><div><table><tr><td>1000</td></tr></table></div></div>",
       {L"900"}},
      {nested + "<tr><td>b</td></tr><![endif]>", {L"a"}},
      {endless, {L"a"}},
      {"<colgroup><col style='width:60px'><col><col span=16382></colgroup><tr><td colspan=999999999>a</td>"
       "</tr><tr><td>b</td><td>c</td><td colspan=16382 style='mso-ignore:colspan'></td></tr>",
       {L"a 1x2", L"b", L"c"}},
      {"<tr><td>a</td><td colspan=16383>b</td></tr>", {L"a", L"b"}},
      {"<col width=64 span='2'><tr><td>a</td><td>b</td><td colspan=2>c</td></tr>", {L"a", L"b", L"c"}},
  };
  for (const auto& each : cases) {
    Copy(("<table>" + each.rows + "</table>").c_str());
    // NEW empties the drawing, so the table at 0 is the one of this case.
    Run(L"run NEW\nrun Excel2Sheet\nbox 6\npt 0,0");
    // The message shows the first 200 characters only, since nested alone has over 600000.
    EXPECT_EQ(Cells(*EntitiesOf<TDbSheet>().at(0)), each.cells) << each.rows.substr(0, 200);
  }
}

TEST_F(CopiedCells, TakeTheRoomThatTheyNeed) {
  Copy("<table><tr><td>建筑设计说明（一）（修改版第1次，含节能设计变更内容）</td><td>1</td></tr></table>");
  Run(L"run Excel2Sheet\nbox 6\npt 0,0");
  const TDbSheet& table = *EntitiesOf<TDbSheet>().at(0);
  // The long text widens its column beyond 80 on paper, while the column with the single digit
  // stays below 20.
  EXPECT_GT(table.GetColumnWidth(0, kPaper), 80);
  EXPECT_LT(table.GetColumnWidth(1, kPaper), 20);

  // Word processors name shares of a page, for columns or in cells.
  std::string text;
  for (int i = 0; i < 100; i++) text += "洞";
  // 64* and 192* are shares of 256, so the second column gets 192 / 256 = 75%, the same as the
  // percentages in the other row.
  for (const std::string row : {"<col width='64*'><col width='192*'><tr><td>1</td><td>",
                                "<tr><td width='25%'>1</td><td width='75%'>"}) {
    Copy(("<table>" + row + text + "</td></tr></table>").c_str());
    Run(L"run NEW\nrun Word2Sheet\nbox 6\npt 0,0");
    const double width = EntitiesOf<TDbSheet>().at(0)->GetColumnWidth(1, kPaper);
    // A hundred characters would need more than the page has; the share holds the column between
    // 100 and 160.
    EXPECT_TRUE(width > 100 && width < 160) << row << width;
  }
}

// Rows that the user sizes grow with new texts only, whether copied or typed into the grid.
TEST_F(CopiedCells, FreeRowsMakeRoomForThem) {
  // Three rows of height 7 and one column of width 20, too narrow for the text below in one line.
  Run(L"run TNewSheet\ndlg 1007 type 1029 3 type 1030 1 type 1031 \"7\" type 1032 \"20\" click 1\npt 0,0");
  const TDbSheet& table = *EntitiesOf<TDbSheet>().at(0);
  {
    // The inner block ends the write access before the next command needs the table. Setting the
    // text directly leaves the row at height 7.
    const ObjectGuard<TDbSheet> changed(table.objectId(), AcDb::kForWrite);
    changed->assertWriteEnabled();
    (*changed)(0, 0)->SetText(L"木门刷调和漆两遍");
  }
  // Row 0 gets the text it has already, row 1 a new one and row 2 none. End tags of cells and rows
  // may be left out in HTML.
  Copy("<table><tr><td>木门刷调和漆两遍<tr><td>木门刷调和漆两遍<tr><td></table>");
  Run(L"run Excel2Sheet\nbox 7\npick L");
  EXPECT_GT(table.GetRowHeight(1, kPaper), 11);
  EXPECT_EQ(table.GetRowHeight(2, kPaper), 7);
  Run(L"run TSheetEdit\npick L\ndlg 1054 double 1059 30,70 keys \"木门刷调和漆两遍\" key 13 click 1");
  EXPECT_GT(table.GetRowHeight(2, kPaper), 11);
  // Row 0 still has its first height after both commands, because its text never changed.
  EXPECT_EQ(table.GetRowHeight(0, kPaper), 7);
}

TEST_F(CopiedCells, DatabaseFilesBecomeTables) {
  const CString path = TempFolder() + L"sample.dbf";
  const CString sample = SystemPath(SourceFolder() + "/annotate/dbf/samples/shapelib.dbf");
  // FALSE lets the copy replace a file that is already there.
  ASSERT_TRUE(CopyFileW(sample, path, FALSE));
  Run(L"run TDbf2Sheet\nfile " + path + L"\npt 0,0");
  const TDbSheet& table = *EntitiesOf<TDbSheet>().at(0);
  EXPECT_EQ(table.GetTitleText(), ShownPath(path));
  EXPECT_THAT(Cells(table), testing::Contains(L"1234.5"));
  // The names of the fields take row 0, which leaves two rows for records.
  EXPECT_EQ(table.GetRowNum(), 3);
  EXPECT_EQ(table(0, 0)->GetText().CompareNoCase(L"name"), 0);
  ASSERT_TRUE(WriteWholeFile(HostPath(path), "no table"));
  Run(L"run TDbf2Sheet\nfile " + path);
  // A file that is no database adds nothing; the count is still that of the first run.
  EXPECT_THAT(EntitiesOf<TDbSheet>(), testing::SizeIs(1));
}

TEST_F(CopiedCells, DatabaseFilesAreToldInFull) {
  // Records are of fixed width: one character for the deletion mark, then 8, 12, 8, 1, 5 and 8 for
  // the fields, 43 in all. The blanks pad the values to these widths, so changing a value means
  // keeping its length.
  const CString path = Put(L"list.dbf", TableBytes(3,
                                                   {{"NO", 'N', 8},
                                                    {"PRICE", 'N', 12, 2},
                                                    {"DATE", 'D', 8},
                                                    {"FIXED", 'L', 1},
                                                    {"POWER", 'N', 5, 1},
                                                    {"AREA", 'C', 8}},
                                                   {" 10023456    98765.4320250301T 45.528.5m^2 ",
                                                    " 10023457  1234567.89        ?             "}));
  // The turned coordinate system must turn the table with it, by 90 degrees or half of pi.
  Run(L"run UCS Z 90\nrun TDbf2Sheet\nfile " + path + L"\npt 0,0");
  const TDbSheet& table = *EntitiesOf<TDbSheet>().at(0);
  // The bar after each text makes empty cells visible in the comparison.
  const auto row = [&](int row) {
    CString texts;
    for (int column = 0; column < table.GetColumnNum(); column++)
      texts += table(row, column)->GetText() + L"|";
    return texts;
  };
  EXPECT_EQ(row(1), L"10023456|98765.43|2025-03-01|是|45.5|28.5m^U2^U|");
  // Blank fields and the unknown logical value ? give empty cells, hence five bars at the end.
  EXPECT_EQ(row(2), L"10023457|1234567.89|||||");
  EXPECT_NEAR(table.GetRotation(), M_PI / 2, 1e-9);
}
