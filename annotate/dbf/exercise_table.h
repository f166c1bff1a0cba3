// Does with a table whatever the library can do, for files that may hold anything. The fuzzer and the test of
// the files it has found share it.
#pragma once

#include <stdexcept>

#include "annotate/dbf/table_functions.h"
#include "annotate/dbf/test_tables.h"

inline void ReadFields(CDBFRecordset& table) {
  for (int i = 0; i < table.GetFieldCount(); ++i) {
    VARIANT value;
    std::string text;
    const int length = table.GetFieldValue(i, value);
    if (value.vt == VT_BYTE_REFERENCE) text.assign(reinterpret_cast<const char*>(value.pbVal), length);
    VariantChangeType(&value, &value, 0, VT_BSTR);
    table.GetFieldValue(i, text);
    table.GetFieldInfo(i);
  }
}

inline void WriteFields(CDBFRecordset& table, const VARIANT& value) {
  for (int i = 0; i < table.GetFieldCount(); ++i) {
    try {
      table.SetFieldValue(i, value);
    } catch (const COleException&) {
      // the field cannot hold it
    }
  }
}

// bytes: the length of the table file in two bytes, the table file, the memo file.
inline void ExerciseTable(const std::string& bytes) {
  if (bytes.size() < 2) return;
  const size_t length = static_cast<BYTE>(bytes[0]) | static_cast<BYTE>(bytes[1]) << 8;
  std::string table = bytes.substr(2, length);
  const std::string memo = bytes.substr(std::min(2 + length, bytes.size()));
  DbfHeader header;
  if (table.size() < sizeof header) return;
  std::memcpy(&header, table.data(), sizeof header);
  // A table of the wrong size is not opened, so nearly all changes of a fuzzer would end there.
  const int64_t right = header.headerLength + int64_t{header.recordLength} * header.recordCount;
  if (right >= 0 && right <= UINT16_MAX) table.resize(right);
  const CString path = Put(L"a.dbf", table);
  const wchar_t* memos[] = {L"a.dbt", L"a.fpt", L"a.smt"};
  for (const wchar_t* name : memos) Put(name, memo);

  CDBFRecordset cursor;
  try {
    if (!cursor.Open(path, CFile::modeReadWrite)) return;
    constexpr int enough = 50;
    for (int i = 0; i < enough && !cursor.IsEOF(); ++i, cursor.MoveNext()) {
      ReadFields(cursor);
      cursor.Edit();
      WriteFields(cursor, i % 3 ? VARIANT(std::wstring(i * 40, L'长').c_str()) : VARIANT(i * 0.5));
      i % 4 ? cursor.Update() : cursor.CancelUpdate();
    }
    cursor.AddNew();
    WriteFields(cursor, L"2024-02-29");
    cursor.Update();
    ReadFields(cursor);
    cursor.Delete();
  } catch (const CDBFException&) {
  }
  cursor.Close();
  constexpr uint64_t most = 64 << 20;  // blocks of 64 KB, and every one of them used
  for (const wchar_t* name : memos) {
    CFileStatus status;
    if (CFile::GetStatus(TempFolder() + name, status) && status.m_size > most)
      throw std::runtime_error("a small file has grown to " + std::to_string(status.m_size) + " bytes");
  }
}
