// Tables of other programs. The samples hold the same two records, written by an office program, shapelib and
// two libraries for dBASE IV and FoxPro.
#include <gtest/gtest.h>
#include <shapefil.h>

#include "annotate/dbf/record_cursor.h"
#include "annotate/dbf/test_tables.h"
#include "platform/windows/base/code_page.h"
#include "testing/source_folder.h"

// Copies a sample with its memo file, so that it can be written to.
static CString Sample(const wchar_t* name) {
  const CString folder = SystemPath(SourceFolder() + "/annotate/dbf/samples") + L"\\";
  // The pattern takes the table and its memo file together, whatever extension the latter has.
  for (const CString& file : FindFiles(folder + name + L".*"))
    CopyFileW(folder + file, TempFolder() + file, TRUE);
  return TempFolder() + name + L".dbf";
}

// Compares all kinds of fields as text, so one helper serves numbers, dates, truth values and
// memos.
static CString Shown(CDBFRecordset& table, const wchar_t* field) {
  VARIANT value = table.GetFieldValue(field);
  value.ChangeType(VT_BSTR);
  return value.bstrVal;
}

// 143 characters, but 283 bytes in code page 936, so a mix-up of the two lengths would show.
static const CString longNote = [] {
  CString text;
  for (int i = 0; i < 70; ++i) text += L"标注";
  return text + L"end";
}();

class ForeignTable : public testing::TestWithParam<const wchar_t*> {};

TEST_P(ForeignTable, IsRead) {
  CDBFRecordset table;
  ASSERT_TRUE(table.Open(Sample(GetParam()), CFile::modeRead));
  ASSERT_EQ(table.GetRecordCount(), 2);
  // The lower-case name is deliberate: fields must be found whatever the case.
  EXPECT_EQ(Shown(table, L"name"), L"门");
  EXPECT_EQ(Shown(table, L"COUNT"), L"42");
  EXPECT_EQ(Shown(table, L"PRICE"), L"1234.5");
  // Samples with only three fields lack the date, the truth value and the memo.
  const bool hasMore = table.GetFieldCount() > 3;
  if (hasMore) {
    EXPECT_EQ(Shown(table, L"BUILT"), L"2024/2/29");
    // VARIANT_TRUE is -1, and its text is too.
    EXPECT_EQ(Shown(table, L"GOOD"), L"-1");
    EXPECT_EQ(Shown(table, L"NOTE"), longNote);
  }
  table.MoveNext();
  EXPECT_EQ(Shown(table, L"NAME"), L"window");
  EXPECT_EQ(Shown(table, L"COUNT"), L"-7");
  EXPECT_EQ(Shown(table, L"PRICE"), L"0.25");
  if (hasMore) {
    // A blank date gives the empty value, whose text is empty.
    EXPECT_EQ(Shown(table, L"BUILT"), L"");
    EXPECT_EQ(Shown(table, L"GOOD"), L"0");
    EXPECT_EQ(Shown(table, L"NOTE"), L"short");
  }
  table.MoveNext();
  EXPECT_TRUE(table.IsEOF());
}

TEST_P(ForeignTable, TakesNewRecords) {
  const CString path = Sample(GetParam());
  {
    // The inner block closes the table, so the checks below read what reached the file.
    CDBFRecordset table;
    ASSERT_TRUE(table.Open(path, CFile::modeReadWrite));
    table.Edit();
    // 591 bytes, more than one block of 512 holds, where the old note needed only 283. Tables
    // without this field go through the same calls, so setting a missing field must not throw.
    table.SetFieldValue(L"NOTE", L"moved to a longer place: " + longNote + longNote);
    table.Update();
    table.AddNew();
    table.SetFieldValue(L"NAME", L"窗");
    table.SetFieldValue(L"COUNT", 3);
    table.SetFieldValue(L"BUILT", L"2020-01-31");
    table.SetFieldValue(L"NOTE", L"新");
    table.Update();
  }
  CDBFRecordset table;
  ASSERT_TRUE(table.Open(path, CFile::modeRead));
  const bool hasNotes = table.GetFieldCount() > 3;
  if (hasNotes) {
    EXPECT_EQ(Shown(table, L"NOTE"), L"moved to a longer place: " + longNote + longNote);
  }
  table.MoveNext();
  if (hasNotes) {
    // The neighbour's memo shows that the longer text did not run over it.
    EXPECT_EQ(Shown(table, L"NOTE"), L"short");
  }
  table.MoveNext();
  EXPECT_EQ(Shown(table, L"NAME") + Shown(table, L"COUNT"), L"窗3");
  if (hasNotes) {
    EXPECT_EQ(Shown(table, L"BUILT") + Shown(table, L"NOTE"), L"2020/1/31新");
  }
}

// The sample's name becomes part of the test's name, so it may hold only letters, digits and
// underscores.
INSTANTIATE_TEST_SUITE_P(Samples, ForeignTable,
                         testing::Values(L"office", L"shapelib", L"dbase4", L"foxpro2", L"visual_foxpro"),
                         [](const auto& info) { return ToUtf8(info.param); });

TEST(ForeignTables, VisualFoxProHasTimesDoublesAndPictures) {
  CDBFRecordset table;
  ASSERT_TRUE(table.Open(Sample(L"visual_foxpro"), CFile::modeRead));
  EXPECT_EQ(Shown(table, L"MADE"), L"2024/2/29 7:08:09");
  EXPECT_EQ(Shown(table, L"RATIO"), L"0.125");
  VARIANT picture;
  ASSERT_EQ(table.GetFieldValue("PICTURE", picture), 9);
  // The explicit 9 is needed because the data begins with a zero byte, at which a plain C string
  // would end.
  EXPECT_EQ(std::string(reinterpret_cast<const char*>(picture.pbVal), 9), std::string("\0\1picture", 9));
}

TEST(ForeignTables, ShapelibReadsWhatIsWrittenHere) {
  const CString path = Sample(L"shapelib");
  {
    CDBFRecordset table;
    ASSERT_TRUE(table.Open(path, CFile::modeReadWrite));
    table.AddNew();
    table.SetFieldValue(L"NAME", L"一二三四五六七");  // two bytes more than the field has
    // Two decimals are kept, so -99999.99 is expected below.
    table.SetFieldValue(L"PRICE", -99999.994);
    table.Update();
    table.MoveFirst();
    // Deleting only marks the record: the count below is still 3, two old records and the new one.
    table.Delete();
  }
  const DBFHandle table = DBFOpen(HostPath(path).c_str(), "rb");
  ASSERT_TRUE(table);
  EXPECT_EQ(DBFGetRecordCount(table), 3);
  EXPECT_TRUE(DBFIsRecordDeleted(table, 0));
  // Seven characters need 14 bytes; the seventh is dropped whole, not cut in half.
  EXPECT_EQ(FromCodePage936(DBFReadStringAttribute(table, 2, 0)), L"一二三四五六");
  // COUNT was never set in the new record and must read as 0.
  EXPECT_EQ(DBFReadIntegerAttribute(table, 2, 1), 0);
  EXPECT_EQ(DBFReadDoubleAttribute(table, 2, 2), -99999.99);
  DBFClose(table);
}
