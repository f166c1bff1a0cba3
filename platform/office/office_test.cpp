// Workbooks and documents: what their parts hold.
#include "platform/office/office_document.h"

#include <gtest/gtest.h>
#include <minizip/unzip.h>

#include <filesystem>

#include "platform/windows/files/paths.h"

// A part of the archive; empty when it is not there.
static std::string Part(const std::string& file, const char* name) {
  const unzFile archive = unzOpen64(file.c_str());
  // Room for 64 KiB; a longer part would be cut there.
  std::string bytes(1 << 16, '\0');
  int length = 0;
  if (archive && unzLocateFile(archive, name, 1) == UNZ_OK && unzOpenCurrentFile(archive) == UNZ_OK)
    length = unzReadCurrentFile(archive, bytes.data(), static_cast<unsigned>(bytes.size()));
  if (archive) unzClose(archive);
  // Reading reports an error as a negative number, which becomes an empty text here.
  bytes.resize(static_cast<size_t>(std::max(length, 0)));
  return bytes;
}

// Gives the tests a table of three rows and two columns and a file that is removed after each
// test. Tests change cells by index, in the order they are added: 0 is the head, 1 the cell over
// two rows, 2 and 3 the cells to its right.
class OfficeFiles : public testing::Test {
 protected:
  // A wide head over two columns, a cell over two rows.
  OfficeFiles() {
    table_.rows = 3;
    table_.columns = 2;
    table_.widths = {60, 40};
    // The signs have to be escaped in XML. "007" below shows whether a text of digits keeps its
    // zeros.
    Add(L"坐标 <&>", 0, 0, 1, 2);
    Add(L"007", 1, 0, 2, 1);
    Add(L"1", 1, 1, 1, 1);
    Add(L"2", 2, 1, 1, 1);
  }
  void Add(const wchar_t* text, int row, int column, int rows, int columns) {
    OfficeCell cell;
    cell.text = text, cell.row = row, cell.column = column, cell.rows = rows, cell.columns = columns;
    table_.cells.push_back(cell);
  }
  ~OfficeFiles() override { std::filesystem::remove(file_); }
  const std::string file_ = testing::TempDir() + "office_file";
  OfficeTable table_;
};

TEST_F(OfficeFiles, WorkbooksKeepTextsAndMergedCells) {
  const std::string neighbour = file_ + ".new";
  std::filesystem::create_directory(neighbour);
  ASSERT_TRUE(WriteWorkbook(SystemPath(file_), table_));
  // remove returns true only for something that was there, so the directory has survived the
  // writing of the workbook next to it.
  EXPECT_TRUE(std::filesystem::remove(neighbour));  // it is somebody else's
  const std::string sheet = Part(file_, "xl/worksheets/sheet1.xml"),
                    texts = Part(file_, "xl/sharedStrings.xml");
  // The head covers A1 and B1, the cell below it A2 and A3.
  for (const char* const range : {"ref=\"A1:B1\"", "ref=\"A2:A3\""})
    EXPECT_NE(sheet.find(range), std::string::npos);
  for (const char* const text : {"坐标 &lt;&amp;&gt;", ">007<"})
    EXPECT_NE(texts.find(text), std::string::npos);
}

// A number that follows a mark in the sheet; 0: it is not there.
static double NumberAfter(const std::string& sheet, const std::string& mark) {
  const size_t at = sheet.find(mark);
  // strtod stops at the closing quote. A mark that is missing and a value of 0 look the same to
  // the caller.
  return at == std::string::npos ? 0 : std::strtod(sheet.c_str() + at + mark.size(), nullptr);
}

TEST_F(OfficeFiles, WorkbooksHaveRoomForLongTexts) {
  const CString sentence = L"木门，参见图集第23页，表面刷调和漆两遍。";
  // Cells 2 and 3 are in the second column, in sheet rows 2 and 3.
  table_.cells[2].text = sentence;
  table_.cells[3].text = sentence + sentence + sentence + sentence + L"\n完";
  ASSERT_TRUE(WriteWorkbook(SystemPath(file_), table_));
  const std::string sheet = Part(file_, "xl/worksheets/sheet1.xml");
  constexpr double kLine = 15;  // points
  // A Chinese character takes about the width of two digits, so a column that holds the sentence
  // is wider than twice its length.
  EXPECT_GT(NumberAfter(sheet, "<col min=\"2\" max=\"2\" width=\""), 2 * sentence.GetLength());
  // The row whose text fits on one line has no height of its own. Row 3 has four sentences and a
  // further line, which need more than two lines.
  EXPECT_EQ(NumberAfter(sheet, "<row r=\"2\" spans=\"1:2\" ht=\""), 0);
  EXPECT_GT(NumberAfter(sheet, "<row r=\"3\" spans=\"1:2\" ht=\""), 2 * kLine);
}

TEST_F(OfficeFiles, WorkbooksAddUpWhatTheyShow) {
  table_.cells[2].text = L"1,250.00";
  table_.cells[2].isNumber = true;
  ASSERT_TRUE(WriteWorkbook(SystemPath(file_), table_));
  // The value is stored without separators so that it can be added up, and the number format
  // brings back the look of "1,250.00".
  EXPECT_NE(Part(file_, "xl/worksheets/sheet1.xml").find("<v>1250</v>"), std::string::npos);
  EXPECT_NE(Part(file_, "xl/styles.xml").find("#,##0.00"), std::string::npos);
}

TEST_F(OfficeFiles, DocumentsKeepTextsAndMergedCells) {
  // The first block has no rows and so counts as a paragraph, the second as a table.
  OfficeDocument document(2);
  document[0].paragraph.text = L"标题\n下";
  // Red as a COLORREF, with red in the lowest byte; in the document it has to appear as FF0000.
  document[0].paragraph.colour = 0x0000FF;
  document[1].table = table_;
  ASSERT_TRUE(WriteTextDocument(SystemPath(file_), document));
  const std::string body = Part(file_, "word/document.xml");
  // A vMerge without a value continues the cell above, so the pair of marks stands for the cell
  // over two rows.
  for (const char* const part : {"标题", "<w:br/>", "w:val=\"FF0000\"", "<w:gridSpan w:val=\"2\"/>",
                                 "<w:vMerge w:val=\"restart\"/>", "<w:vMerge/>", "坐标 &lt;&amp;&gt;"})
    EXPECT_NE(body.find(part), std::string::npos) << part;
}
