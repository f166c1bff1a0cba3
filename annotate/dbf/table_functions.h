// Plain functions around the cursor: open a table, walk its live records, read fields as text.
//
//   DbfHandle handle;
//   if (DbfTable* table = DbfOpen(handle, path)) {
//     for (DbfMoveFirst(table, true); !DbfIsEOF(table); DbfMoveNext(table, true))
//       if (DbfReadFieldText(table, 0)) Use(DbfGetLastText());
//     DbfClose(handle);
//   }
#pragma once

#include "annotate/dbf/record_cursor.h"

struct DbfHandle {
  DbfTable* table = nullptr;  // owned; DbfClose deletes it
  int mode = 0;               // 1 reads only, every other value also writes
};

// The file must be readable and writable, whatever the mode. Null when it is not, or no valid table.
DbfTable* DbfOpen(DbfHandle& handle, const wchar_t* path);
void DbfClose(DbfHandle& handle);
void DbfCloseTable(DbfTable* table);  // without deleting it

int DbfGetFieldCount(DbfTable* table);
bool DbfIsEOF(DbfTable* table);
bool DbfIsDeleted(DbfTable* table);
bool DbfMoveFirst(DbfTable* table, bool skipDeleted);  // true also for an empty table: ask DbfIsEOF
bool DbfMoveNext(DbfTable* table, bool skipDeleted);   // true when a record is current
// Counting live records moves the cursor to the end.
int DbfGetRecordCount(DbfTable* table, bool skipDeleted);

// Reads a field of the current record into the last text, which the whole module shares. Null, and an empty
// text, for an index outside. Numbers have up to 6 digits; dates, logicals and currency give an empty text.
const DbfField* DbfReadFieldText(DbfTable* table, int index);
const wchar_t* DbfGetLastText();  // valid until it is written again
void DbfSetLastText(const wchar_t* text);

// An array with one entry for each field; DbfFreeFieldInfo deletes it.
DbfFieldInfo* DbfGetFieldInfoList(DbfTable* table);
void DbfFreeFieldInfo(DbfFieldInfo* fields);
