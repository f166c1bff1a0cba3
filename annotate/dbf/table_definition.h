// The lowest layer: one table file with its header, fields and records, and the memo file beside it.
#pragma once

#include <memory>
#include <vector>

#include "annotate/dbf/errors.h"
#include "annotate/dbf/memo_file.h"
#include "annotate/dbf/table_format.h"
#include "platform/windows/base/variant.h"

class CDBFTableDef : public CObject {
 public:
  // access: CFile::modeRead or modeReadWrite; others may read and write meanwhile. False when a table is open
  // already, the file cannot be opened, or its sizes contradict each other. A missing memo file is no
  // failure.
  bool Open(const wchar_t* path, UINT access);
  void Close();
  bool IsOpen() const { return isOpen_; }

  int GetRecordCount() const { return header_.recordCount; }
  int GetRecordLength() const { return header_.recordLength; }
  const std::vector<DbfField>& GetFields() const { return fields_; }
  BYTE* GetRecordBuffer() { return record_.data(); }

  // The header may have changed in the file. Throws when it no longer belongs to the table that was opened.
  bool ReadHeader();
  void WriteHeader();
  void SetRecordCount(int count) { header_.recordCount = count; }

  // The index may equal the record count when writing: that appends. Other indexes outside and absent buffers
  // do nothing. Reading ahead is done here: the next record mostly lies in memory.
  void ReadRecord(int index, BYTE* buffer);
  void WriteRecord(int index, const BYTE* buffer);

  // One field of a record, from its stored bytes to a value. Memo fields give the block number (VT_UI4) or,
  // in SIx tables, the place of the memo (VT_DECIMAL). A blank or wrong date gives the empty value. Returns
  // the length of the field.
  static int GetFieldValue(const BYTE* record, const DbfField& field, VARIANT& value);
  // The way back. The empty value gives blanks, zeros or "F", whatever the type has for it. Throws
  // COleException when the value cannot become what the field holds, or a number has more digits than fit
  // before its decimal point; the field then stays as it was. Fields of pictures and unknown types are never
  // written.
  static void SetFieldValue(BYTE* record, const DbfField& field, const VARIANT& value);

  // The same operations of the memo file; false without one.
  bool ReadMemo(DWORD block, DWORD& length, std::string& bytes);
  bool ReadMemoText(DWORD block, DWORD& length, std::string& text);
  bool WriteMemo(DWORD& block, DWORD& length, const std::string& text);
  bool HasSixMemos() const { return memo_ && memo_->GetMemoType() == sixMemo; }

  // What was written to the table and its memo file since the last of these calls.
  void KeepChanges();
  void TakeBackChanges() noexcept;

 private:
  uint64_t RecordOffset(int index) const {
    return header_.headerLength + uint64_t{header_.recordLength} * index;
  }
  bool ReadLayout();
  void ReadFields();
  void OpenMemoFile(CString path, UINT access);

  UndoFile file_;
  std::unique_ptr<CMemoFile> memo_;
  DbfHeader header_;
  std::vector<DbfField> fields_;
  std::vector<BYTE> record_;
  bool isOpen_ = false;

  std::vector<BYTE> ahead_;  // records from aheadFirst_ on
  int aheadFirst_ = 0;
  int lastRead_ = -1;
};
