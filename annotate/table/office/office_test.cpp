// Tables on their way to office programs.
#include <gmock/gmock.h>

#include "annotate/table/office/office_sheet.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"
#include "testing/module_test.h"

using testing::ElementsAre;

class OfficeTables : public ModuleTest {};

TEST_F(OfficeTables, KeepTheirCellsAndNumbers) {
  Run(L"run TNewSheet\ndlg 1007 type 1029 3 type 1030 2 type 1043 \"材料表\" click 1\npt 0,0\nrun SETFIELD L "
      L"\"cell[0]=合计\" \"cell[2]=12.50\" \"cell[3]=007\" \"cell[4]=-3\" \"cell[5]=1-2\" .\nrun "
      L"TCellMerge\npt "
      L"200,-800\npt 6000,-800\nesc");
  const OfficeTable workbook = WorkbookOf(*EntitiesOf<TDbSheet>()[0]);
  std::vector<CString> cells;
  for (const OfficeCell& cell : workbook.cells) {
    CString text;
    text.Format(L"%d,%d %dx%d %s%s", cell.row, cell.column, cell.rows, cell.columns, cell.text,
                cell.isNumber ? L" #" : L"");
    cells.push_back(text);
  }
  EXPECT_THAT(cells, ElementsAre(L"0,0 1x2 材料表", L"1,0 1x2 合计", L"2,0 1x1 12.50 #", L"2,1 1x1 007",
                                 L"3,0 1x1 -3 #", L"3,1 1x1 1-2"));
  // Written whole, or not at all.
  OfficeDocument document;
  AppendTo(document, *EntitiesOf<TDbSheet>()[0]);
  const CString path = TemporaryOfficeFile(L".docx");
  std::string bytes;
  EXPECT_TRUE(WriteTextDocument(path, document) && ReadWholeFile(HostPath(path), bytes) &&
              bytes.starts_with("PK"));
  std::remove(HostPath(path).c_str());
  EXPECT_FALSE(WriteTextDocument(L"Z:\\no\\such\\folder\\a.docx", document));
  EXPECT_FALSE(WriteWorkbook(L"Z:\\no\\such\\folder\\a.xlsx", workbook));
  EXPECT_EQ(ExportCellText(L"%%130-%%1520%%138"),
            L"\xE000-\xE002"
            L"0%%138");
}
