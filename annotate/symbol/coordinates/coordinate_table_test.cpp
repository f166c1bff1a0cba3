// Tables of coordinate marks, in the drawing and as text files.
#include <gmock/gmock.h>

#include <filesystem>

#include "annotate/symbol/coordinates/coordinate_records.h"
#include "platform/kernel/entities/table/sheet.h"
#include "platform/windows/base/code_page.h"
#include "platform/windows/files/replace_file.h"
#include "testing/module_test.h"

using testing::ElementsAre;

// Drives the commands by scripts and reads the first table back. Rows joins the cells of a row
// with bars, so that one comparison covers a whole table; it is empty when no table stands.
class CoordinateTables : public ModuleTest {
 protected:
  static std::vector<CString> Rows() {
    std::vector<CString> rows;
    const auto tables = EntitiesOf<TDbSheet>();
    for (int row = 0; !tables.empty() && row < tables[0]->GetRowNum(); row++) {
      rows.emplace_back();
      for (int column = 0; column < tables[0]->GetColumnNum(); column++)
        rows.back() += (column ? L"|" : L"") + (*tables[0])(row, column)->GetText();
    }
    return rows;
  }
  // Values are east, then north, while the table shows north as X: 5,1234.5678 with two decimals
  // reads 1234.57 and 5.00. The numbers stand out of order on purpose.
  static constexpr const wchar_t* kMarks =
      LR"(
    run SYMBOL VEK_COORD value=5,1234.5678 precNum=2 textNumber=10 .
    run SYMBOL VEK_COORD value=1,2 precNum=0 .
    run SYMBOL VEK_COORD value=3,4 precNum=0 textNumber=A .
    run SYMBOL VEK_COORD value=5,6 precNum=0 textNumber=2 .
  )";
};

// Trailing digits sort by value: 1, 1, 1, 2, 9, then one too large for 64 bits. B1 stays before
// A1, as equal ends keep their order. Single letters follow regardless of case, then the sign and
// the empty number.
TEST(CoordinateRecords, GoByTheEndOfTheirNumbers) {
  std::vector<CoordinateRecord> records;
  for (const wchar_t* const number :
       {L"Z", L"", L"B1", L"-", L"A1", L"b", L"A2", L"a", L"100000000000000000000", L"B09", L"A1"})
    records.emplace_back(number, L"", L"");
  OrderCoordRecords(records);
  std::vector<CString> numbers;
  for (const auto& record : records) numbers.push_back(record.number);
  EXPECT_THAT(numbers, ElementsAre(L"B1", L"A1", L"A1", L"A2", L"B09", L"100000000000000000000", L"a", L"b",
                                   L"Z", L"-", L""));
  EXPECT_THAT(RepeatedNumbers(records), ElementsAre(L"A1"));
}

TEST_F(CoordinateTables, StandInTheDrawing) {
  // The style dialog is cancelled, so the table comes back in the same style and is then placed.
  Run(CString(kMarks) + L"run TCoordSheet ALL .\ntext S\ndlg 6247 click 2\npt 0,9000");
  EXPECT_THAT(Rows(), ElementsAre(L"点号|X坐标|Y坐标", L"2|6|5", L"10|1234.57|5.00", L"A|4|3", L"|2|1"));
  // The first run ends with N at the question, the second with Esc while placing, so one table
  // remains.
  Run(L"run SYMBOL VEK_COORD textNumber=2 .\nrun TCoordSheet ALL .\nexpect 编号2的坐标重复\ntext N\nrun "
      L"TCoordSheet ALL .\nenter\nesc");
  EXPECT_THAT(EntitiesOf<TDbSheet>(), testing::SizeIs(1));
}

TEST_F(CoordinateTables, SayWhichAxesTheyTell) {
  // One kind of axes goes into the heading. Once both kinds are mixed, the cells carry the
  // letters; -0.4 without decimals reads 0, not -0.
  Run(L"run SYMBOL VEK_COORD value=5,8.9 precNum=1 ab=1 .\nrun TCoordSheet ALL .\npt 0,9000");
  EXPECT_THAT(Rows(), ElementsAre(L"点号|A坐标|B坐标", L"|8.9|5.0"));
  Run(L"run ERASE L .\nrun SYMBOL VEK_COORD value=-0.4,30 precNum=0 .\nrun TCoordSheet ALL .\npt 0,9000");
  EXPECT_THAT(Rows(), ElementsAre(L"点号|X坐标|Y坐标", L"|A=8.9|B=5.0", L"|X=30|Y=0"));
}

TEST_F(CoordinateTables, AreWrittenAsFiles) {
  const std::string path = testing::TempDir() + "coordinates.txt";
  Run(CString(kMarks) + L"run TCoordSheet ALL .\ntext E\nfile " + FromUtf8(path).c_str());
  std::string bytes;
  ASSERT_TRUE(ReadWholeFile(path, bytes));
  // Fields are parted by two tabs, so the mark without a number begins with both.
  EXPECT_EQ(
      CString(FromCodePage936(bytes)),
      L"编号\t\tX坐标\t\tY坐标\r\n2\t\t6\t\t5\r\n10\t\t1234.57\t\t5.00\r\nA\t\t4\t\t3\r\n\t\t2\t\t1\r\n");
  std::filesystem::remove(path);
  EXPECT_THAT(EntitiesOf<TDbSheet>(), testing::IsEmpty());
  // Documents and workbooks by the extension: both are archives.
  for (const char* const extension : {"xlsx", "xls", "docx", "doc"}) {
    const std::string office = testing::TempDir() + "coordinates." + extension;
    Run(L"run TCoordSheet ALL .\ntext E\nfile " + CString(FromUtf8(office).c_str()));
    ASSERT_TRUE(ReadWholeFile(office, bytes));
    EXPECT_EQ(bytes.substr(0, 2), "PK");
    std::filesystem::remove(office);
  }
  // A file that can't be written has to end in a message box.
  Run(L"run TCoordSheet ALL .\ntext E\nfile /nowhere/a.docx\nbox 1");
}
