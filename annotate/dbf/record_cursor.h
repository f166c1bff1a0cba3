// The record cursor: through it the rest of the system reads and writes a table.
#pragma once

#include "annotate/dbf/table_definition.h"

// What a table says of one field.
struct DbfFieldInfo {
  std::string name;
  char type = 0;
  WORD length = 0;
  BYTE decimals = 0;  // numbers only
};

// A record is changed in memory first (AddNew or Edit, SetFieldValue) and stored by Update. Memos are written
// at once, but the old ones come back when the record is not stored: after CancelUpdate, a move, closing, or
// a failed write. File errors throw CDBFException; the table is then as before, and nothing is being edited.
class CDBFRecordset : public CObject {
 public:
  ~CDBFRecordset() override { Close(); }

  // access: CFile::modeRead or modeReadWrite. False for a path under 4 characters, an open cursor, or no
  // valid table.
  bool Open(const wchar_t* path, UINT access);
  void Close();
  bool IsOpen() const { return table_.IsOpen(); }

  bool IsEOF() const { return isEof_; }  // there is no current record
  bool IsDeleted() const { return IsOpen() && record_[0] == deletedMark; }
  void MoveFirst();  // no records: nothing changes
  void MoveNext();
  int GetRecordCount() const { return table_.GetRecordCount(); }
  WORD GetFieldCount() const { return static_cast<WORD>(table_.GetFields().size()); }
  const DbfFieldInfo& GetFieldInfo(int index);  // valid until the next call
  const std::vector<DbfField>& GetFields() const { return table_.GetFields(); }
  bool IsBlank(int index) const;  // the current record has no number, logical or date there; values say 0

  virtual void AddNew();  // a blank record
  virtual void Edit();
  virtual void Update();
  virtual void CancelUpdate();
  virtual void Delete();  // marks the current record at once; not while it is edited
  virtual void Undelete();

  // The length of the field or memo, 0 when there is none. Names ignore case. An unknown field leaves the
  // value as it is; the forms that give a value or text then give an empty one. Memos give their text;
  // pictures give a reference to bytes that stay valid until the next picture is read.
  virtual int GetFieldValue(int index, VARIANT& value);
  virtual int GetFieldValue(const char* name, VARIANT& value);
  // Through the text that VariantToString gives, so numbers keep six digits, and dates and logicals are 0 or
  // "".
  virtual int GetFieldValue(int index, int& value);
  virtual int GetFieldValue(int index, double& value);
  virtual int GetFieldValue(int index, std::string& value);
  virtual int GetFieldValue(const wchar_t* name, int& value);
  virtual int GetFieldValue(const wchar_t* name, float& value);
  virtual int GetFieldValue(const wchar_t* name, double& value);
  virtual int GetFieldValue(const wchar_t* name, CString& value);
  virtual VARIANT GetFieldValue(int index);
  virtual VARIANT GetFieldValue(const wchar_t* name);
  int GetFieldText(const wchar_t* name, CString& text) { return GetFieldValue(name, text); }

  // Unknown fields and pictures are left alone. A value that the field cannot hold throws COleException.
  virtual void SetFieldValue(int index, int value);
  virtual void SetFieldValue(int index, double value);
  virtual void SetFieldValue(int index, const char* value);
  virtual void SetFieldValue(const wchar_t* name, int value);
  virtual void SetFieldValue(const wchar_t* name, double value);
  virtual void SetFieldValue(const wchar_t* name, const wchar_t* value);
  virtual void SetFieldValue(int index, const VARIANT& value);
  virtual void SetFieldValue(const char* name, const VARIANT& value);

  virtual CString GetDefaultPath() { return CString(); }  // opened when no path is given
  virtual void ThrowError(DWORD number) { AfxThrowDBFException(number); }

  static bool VariantToString(const VARIANT& value, std::string& text);  // false: the text is empty

 private:
  enum EditMode { none, editing, adding };

  int FindField(const char* name) const;  // -1: none
  int FindField(const wchar_t* name) const;
  int ReadMemo(const DbfField& field, VARIANT& value);
  void WriteMemo(const DbfField& field, const VARIANT& value);
  void ReadCurrent(int index);
  void GiveUpChanges() noexcept;
  void Mark(char mark);

  CDBFTableDef table_;
  BYTE* record_ = nullptr;  // the table's record buffer
  DbfFieldInfo fieldInfo_;
  std::string picture_;
  int current_ = -1;
  EditMode mode_ = none;
  bool isEof_ = true;
};

// The program's own cursor.
class DbfTable : public CDBFRecordset {};
