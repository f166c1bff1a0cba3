#include "annotate/dbf/record_cursor.h"

#include <gtest/gtest.h>

#include "annotate/dbf/table_functions.h"
#include "annotate/dbf/test_tables.h"
#include "testing/full_disk.h"

static const std::vector<FieldRow> everyType = {
    {"TEXT", 'C', 6}, {"NUMBER", 'N', 8, 2}, {"FLOAT", 'F', 5, 1}, {"DAY", 'D', 8},
    {"FLAG", 'L', 1}, {"WHOLE", 'I', 4},     {"MONEY", 'Y', 8},    {"REAL", 'B', 8},
    {"TIME", 'T', 8}, {"NULLS", '0', 1},     {"MEMO", 'M', 4},     {"PICTURE", 'G', 4}};

static CString EmptyTable() {
  return Put(L"a.dbf", TableBytes(visualFoxPro, everyType, {}));
}

TEST(RecordCursor, StoresEachTypeInItsForm) {
  const CString path = EmptyTable();
  CDBFRecordset table;
  ASSERT_TRUE(table.Open(path, CFile::modeReadWrite));
  EXPECT_TRUE(table.IsEOF());
  table.AddNew();
  table.Update();
  const auto record = [&] { return Bytes(path).substr(Bytes(path).size() - 66); };
  using std::string;
  EXPECT_EQ(record(), string("       ") + "    0.00" + "  0.0" + "        " + "F" + string(20, '\0') +
                          "        " + string(9, '\0'));
  const struct {
    const wchar_t* field;
    VARIANT value;
    string stored;
  } cases[] = {
      {L"TEXT", L"门窗a标",
       "\xC3\xC5\xB4\xB0"
       "a "},
      {L"TEXT", 12.5, "12.5  "},
      {L"NUMBER", 3.14159, "    3.14"},
      {L"NUMBER", L"-12345.678", "-12345.6"},
      {L"NUMBER", 1234567.891, " 1234567"},
      {L"FLOAT", 262.25, "262.3"},
      {L"DAY", L"2024/2/9", "20240209"},
      {L"DAY", L"2023-02-30", "        "},
      {L"FLAG", true, "T"},
      {L"FLAG", NullVariant(), " "},
      {L"WHOLE", L"258", string("\2\1\0\0", 4)},
      {L"MONEY", 0.0258, string("\2\1\0\0\0\0\0\0", 8)},
      {L"REAL", 2, string("\0\0\0\0\0\0\0\x40", 8)},
      {L"TIME", DateVariant(0.5), string("\xAB\xD9\x24\0\0\x2E\x93\2", 8)},
      {L"PICTURE", L"never", string(4, '\0')},
  };
  for (const auto& c : cases) {
    table.Edit();
    int index = 0;
    while (table.GetFieldInfo(index).name != ToUtf8(c.field)) ++index;
    table.SetFieldValue(index, c.value);
    table.Update();
    const DbfField& field = table.GetFields()[index];
    EXPECT_EQ(record().substr(field.offset, FieldLength(field)), c.stored) << ToUtf8(c.field);
  }
}

TEST(RecordCursor, RefusedValuesLeaveTheFieldAlone) {
  CDBFRecordset table;
  ASSERT_TRUE(table.Open(EmptyTable(), CFile::modeReadWrite));
  table.AddNew();
  table.SetFieldValue(L"NUMBER", 5);
  EXPECT_THROW(table.SetFieldValue(L"NUMBER", 123456789), COleException);  // would lose its last digit
  EXPECT_THROW(table.SetFieldValue(L"NUMBER", L"many"), COleException);
  table.SetFieldValue(L"nobody", 1);
  table.Update();
  double number = 0;
  EXPECT_EQ(table.GetFieldValue(L"Number", number), 8);
  EXPECT_EQ(number, 5);
}

TEST(RecordCursor, ReadsOddFields) {
  const std::vector<FieldRow> rows = {
      {"N", 'N', 10}, {"D", 'D', 8}, {"L", 'L', 1}, {"M", 'M', 10}, {"LONG", 'C', 300}};
  CDBFRecordset table;
  const std::string record =
      "* 1234567.5 " + std::string("0240230") + "?" + std::string(10, ' ') + std::string(298, 'x') + " \t";
  ASSERT_TRUE(table.Open(Put(L"a.dbf", TableBytes(3, rows, {record}) + "\x1A"), CFile::modeRead));
  EXPECT_TRUE(table.IsDeleted());
  EXPECT_EQ(table.GetFieldValue(0).dblVal, 1234567.5);
  double sixDigits;
  table.GetFieldValue(0, sixDigits);
  EXPECT_EQ(sixDigits, 1234570);
  int whole;
  table.GetFieldValue(0, whole);
  EXPECT_EQ(whole, 1234570);
  EXPECT_EQ(table.GetFieldValue(1).vt, VT_EMPTY);
  EXPECT_EQ(table.GetFieldValue(2).boolVal, VARIANT_FALSE);
  VARIANT value;
  EXPECT_EQ(table.GetFieldValue(3, value), 0);
  EXPECT_EQ(table.GetFieldValue(4, value), 300);
  EXPECT_EQ(value.bstrVal.GetLength(), 298);
  EXPECT_EQ(table.GetFieldValue(5, value), 0);
  EXPECT_EQ(value.bstrVal.GetLength(), 298);  // an unknown field changes nothing
}

TEST(RecordCursor, RefusesTablesWhoseSizesLie) {
  const std::vector<FieldRow> rows = {{"A", 'C', 3}};
  const std::string good = TableBytes(3, rows, {" abc", " def"});
  const auto opens = [](const std::string& bytes) {
    return CDBFRecordset().Open(Put(L"a.dbf", bytes), CFile::modeRead);
  };
  EXPECT_TRUE(opens(good));
  EXPECT_TRUE(opens(good + "\x1A"));
  EXPECT_FALSE(opens(good + "\x1A\x1A"));
  EXPECT_FALSE(opens(good.substr(0, good.size() - 1)));
  EXPECT_FALSE(opens(good.substr(0, 20)));
  const auto changed = [&](int at, char byte) {
    std::string bytes = good;
    bytes[at] = byte;
    return bytes;
  };
  EXPECT_FALSE(opens(changed(7, '\xFF')));   // a negative count
  EXPECT_FALSE(opens(changed(32 + 16, 4)));  // a field longer than the record
  EXPECT_FALSE(CDBFRecordset().Open(L"a:b", CFile::modeRead));
}

TEST(RecordCursor, GivesUpWhatIsNotStored) {
  const std::vector<FieldRow> rows = {{"A", 'C', 3}, {"M", 'M', 10}};
  std::string memo(512, '\0');
  memo[0] = 2;
  memo += "old memo\x1A";
  const CString memoPath = Put(L"a.dbt", memo);
  const std::string before = TableBytes(0x83, rows, {" abc         1"});
  const CString path = Put(L"a.dbf", before);
  CDBFRecordset table;
  ASSERT_TRUE(table.Open(path, CFile::modeReadWrite));

  table.Edit();
  table.SetFieldValue(L"M", L"new memo");
  EXPECT_EQ(table.GetFieldValue(L"M").bstrVal, L"new memo");
  table.CancelUpdate();
  EXPECT_EQ(table.GetFieldValue(L"M").bstrVal, L"old memo");

  {
    const FullDisk full(before.size() + 5);  // half of a new record, no new memo
    table.Edit();
    EXPECT_THROW(table.SetFieldValue(L"M", std::wstring(600, L'x').c_str()), CDBFException);
    table.AddNew();
    EXPECT_THROW(table.Update(), CDBFException);
  }
  EXPECT_EQ(Bytes(path), before);
  EXPECT_EQ(Bytes(memoPath), memo);
  EXPECT_EQ(table.GetRecordCount(), 1);
  EXPECT_EQ(table.GetFieldValue(L"A").bstrVal, L"abc");
}

TEST(RecordCursor, SixTablesHoldLengthAndBlockOfAMemo) {
  std::string memo(512, '\0');
  memo[0] = 8;
  memo[4] = 64;
  const CString memoPath = Put(L"a.smt", memo);
  const CString path = Put(L"a.dbf", TableBytes(0xE5, {{"M", 'M', 10}}, {}));
  CDBFRecordset table;
  ASSERT_TRUE(table.Open(path, CFile::modeReadWrite));
  table.AddNew();
  table.SetFieldValue(L"M", L"a memo");
  table.Update();
  const std::string record = Bytes(path).substr(Bytes(path).size() - 11);
  EXPECT_EQ(record, std::string(" \x08\0\6\0\0\0\x08\0\0\0", 11));
  EXPECT_EQ(Bytes(memoPath).substr(512), "a memo");
  EXPECT_EQ(table.GetFieldValue(L"M").bstrVal, L"a memo");
  table.Edit();
  table.SetFieldValue(L"M", L"");
  table.Update();
  EXPECT_EQ(Bytes(path).substr(Bytes(path).size() - 10), std::string(10, '\0'));
  table.Close();

  Put(L"a.dbf", TableBytes(0xE5, {{"M", 'M', 10}}, {std::string(11, ' ')}));  // others leave it blank
  ASSERT_TRUE(table.Open(path, CFile::modeReadWrite));
  table.Edit();
  table.SetFieldValue(L"M", L"another");
  table.Update();
  EXPECT_EQ(table.GetFieldValue(L"M").bstrVal, L"another");
}

TEST(RecordCursor, TellsErrorsByNumber) {
  wchar_t text[40];
  UINT help = 5;
  EXPECT_TRUE(CDBFException(writeFailed).GetErrorMessage(text, 40, &help));
  EXPECT_STREQ(text, L"Error number 0x00000BCB.");
  EXPECT_EQ(help, 0u);
  CDBFException(writeFailed).GetErrorMessage(text, 7);
  EXPECT_STREQ(text, L"Error");
}

TEST(TableFunctions, WalkLiveRecords) {
  const std::vector<FieldRow> rows = {{"A", 'C', 3}, {"D", 'D', 8}};
  const std::string day = "20240101";
  const CString path = Put(
      L"a.dbf", TableBytes(3, rows, {"*a  " + day, "*b  " + day, " c  " + day, "*d  " + day, " e  " + day}));
  DbfHandle handle;
  DbfClose(handle);
  DbfTable* table = DbfOpen(handle, path);
  ASSERT_TRUE(table);
  EXPECT_EQ(DbfGetRecordCount(table, false), 5);
  EXPECT_EQ(DbfGetRecordCount(table, true), 2);
  EXPECT_TRUE(DbfIsEOF(table));
  CString all;
  for (DbfMoveFirst(table, true); !DbfIsEOF(table); DbfMoveNext(table, true)) {
    EXPECT_STREQ(DbfReadFieldText(table, 0)->name, "A");
    all += DbfGetLastText();
    EXPECT_TRUE(DbfReadFieldText(table, 1));
    EXPECT_STREQ(DbfGetLastText(), L"");
  }
  EXPECT_EQ(all, L"ce");
  EXPECT_FALSE(DbfReadFieldText(table, 2));
  DbfFieldInfo* fields = DbfGetFieldInfoList(table);
  EXPECT_EQ(fields[1].name + fields[1].type, "DD");
  EXPECT_EQ(fields[0].length, 3);
  DbfFreeFieldInfo(fields);
  DbfClose(handle);
  EXPECT_FALSE(DbfOpen(handle, TempFolder() + L"none.dbf"));
}
