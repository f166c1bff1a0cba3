// The bytes of a table file. All numbers are little-endian.
#pragma once

#include "platform/windows/base/types.h"

struct DbfHeader {
  BYTE version = 0;  // chooses the layout of the descriptors and the kind of memo file
  BYTE lastUpdate[3] = {};
  int32_t recordCount = 0;
  WORD headerLength = 0;  // where record 0 begins
  WORD recordLength = 0;  // with the deletion flag, its first byte
  BYTE reserved[16] = {};
  BYTE flags = 0;  // Visual FoxPro: 2 = has a memo file
  BYTE codePage = 0;
  BYTE unused[2] = {};
};
static_assert(sizeof(DbfHeader) == 32);

struct DbfField {
  char name[11] = {};  // ended by a zero byte when shorter
  char type = 0;
  DWORD offset = 0;  // inside the record
  BYTE length = 0;   // low byte; see FieldLength
  BYTE decimals = 0;
  BYTE flags = 0;  // 4 = binary text
  BYTE unused[13] = {};
};
static_assert(sizeof(DbfField) == 32);

// Only numbers have decimals; for all other types that byte makes lengths above 255.
inline int FieldLength(const DbfField& field) {
  switch (field.type) {
    case 'B':
    case 'F':
    case 'I':
    case 'N':
    case 'Y':
      return field.length;
    default:
      return field.length | field.decimals << 8;
  }
}

// The field names blocks of the memo file: text (M), or a picture or other bytes.
inline bool IsMemoField(const DbfField& field) {
  return field.type == 'M' || field.type == 'G' || field.type == 'P' ||
         (field.type == 'B' && field.length != 8);
}

inline constexpr BYTE visualFoxPro = 0x30;
inline constexpr char deletedMark = '*', liveMark = ' ', endMark = 0x1A;
