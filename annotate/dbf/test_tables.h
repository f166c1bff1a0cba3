// Small tables that tests make themselves.
#pragma once

#include <cstring>
#include <string>
#include <vector>

#include "annotate/dbf/table_format.h"
#include "platform/windows/files/file.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"

// Makes table files for tests and reads files back. TableBytes builds the bytes of a table from
// its fields and records, Put writes bytes to the temporary folder, replacing a file of that name,
// and Bytes returns the content of a file for comparison.
inline CString Put(const wchar_t* name, const std::string& bytes) {
  const CString path = TempFolder() + name;
  CFile file(path, CFile::modeCreate | CFile::modeWrite);
  file.Write(bytes.data(), static_cast<UINT>(bytes.size()));
  return path;
}

inline std::string Bytes(const wchar_t* path) {
  std::string bytes;
  ReadWholeFile(HostPath(path), bytes);
  return bytes;
}

struct FieldRow {
  const char* name;
  char type;
  int length;
  int decimals = 0;
};

// A table with records given as their bytes, each with its deletion flag.
inline std::string TableBytes(BYTE version, const std::vector<FieldRow>& rows,
                              const std::vector<std::string>& records) {
  DbfHeader header;
  std::string fields;
  header.version = version;
  header.recordCount = static_cast<int>(records.size());
  // Begins with the deletion flag and grows with each field, so it doubles as the next offset.
  header.recordLength = 1;
  for (const FieldRow& row : rows) {
    DbfField field;
    // At most 10 characters, so the eleventh byte stays zero and ends the name.
    std::strncpy(field.name, row.name, 10);
    field.type = row.type;
    field.offset = header.recordLength;
    field.length = static_cast<BYTE>(row.length);
    // Splits long lengths the way FieldLength joins them: 300 becomes length 44 and decimals 1.
    field.decimals = static_cast<BYTE>(row.length > 255 ? row.length >> 8 : row.decimals);
    header.recordLength += static_cast<WORD>(row.length);
    fields.append(reinterpret_cast<const char*>(&field), sizeof field);
  }
  fields += '\x0D';
  if (version == visualFoxPro) fields.append(263, '\0');
  header.headerLength = static_cast<WORD>(sizeof header + fields.size());
  std::string bytes(reinterpret_cast<const char*>(&header), sizeof header);
  bytes += fields;
  // Each record must have exactly recordLength bytes, or the file length will not match the
  // header.
  for (const std::string& record : records) bytes += record;
  return bytes;
}
