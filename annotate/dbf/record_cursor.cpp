// Moving, editing and storing records; fields by index and name.
#include "annotate/dbf/record_cursor.h"

#include <strings.h>

#include <algorithm>
#include <climits>
#include <cstring>

#include "platform/windows/base/code_page.h"
#include "platform/windows/base/crt.h"

bool CDBFRecordset::Open(const wchar_t* path, UINT access) {
  const CString chosen = path ? CString(path) : GetDefaultPath();
  if (chosen.GetLength() < 4 || IsOpen() || !table_.Open(chosen, access)) return false;
  record_ = table_.GetRecordBuffer();
  current_ = 0;
  MoveFirst();
  return true;
}

void CDBFRecordset::Close() {
  table_.Close();
  record_ = nullptr;
  picture_.clear();
  current_ = -1;
  mode_ = none;
  isEof_ = true;
}

// Reads a record into the buffer. What was changed there and not stored is given up, with its memos.
void CDBFRecordset::ReadCurrent(int index) {
  mode_ = none;
  table_.TakeBackChanges();
  table_.ReadRecord(index, record_);
  current_ = index;
  isEof_ = false;
}

void CDBFRecordset::MoveFirst() {
  if (GetRecordCount() > 0) ReadCurrent(0);
}

void CDBFRecordset::MoveNext() {
  if (isEof_) return;
  if (current_ + 1 < GetRecordCount()) {
    ReadCurrent(current_ + 1);
    return;
  }
  mode_ = none;
  table_.TakeBackChanges();
  isEof_ = true;
}

const DbfFieldInfo& CDBFRecordset::GetFieldInfo(int index) {
  const DbfField& field = table_.GetFields().at(index);
  const bool isNumber = std::strchr("BFNY", field.type) && field.type;
  fieldInfo_.name.assign(field.name, strnlen(field.name, sizeof field.name));
  fieldInfo_.type = field.type;
  fieldInfo_.length = static_cast<WORD>(FieldLength(field));
  fieldInfo_.decimals = isNumber ? field.decimals : 0;
  return fieldInfo_;
}

void CDBFRecordset::AddNew() {
  if (!IsOpen()) return;
  table_.TakeBackChanges();
  mode_ = adding;
  std::memset(record_, 0, table_.GetRecordLength());
  // Zero bytes in a memo field mean "none" in SIx tables only.
  for (const DbfField& field : table_.GetFields())
    CDBFTableDef::SetFieldValue(record_, field,
                                field.type == 'M' && !table_.HasSixMemos() ? VARIANT(DWORD{0}) : VARIANT());
  record_[0] = liveMark;
}

void CDBFRecordset::Edit() {
  if (!isEof_) mode_ = editing;
}

void CDBFRecordset::Update() {
  if (mode_ == none) return;
  try {
    if (!table_.ReadHeader()) ThrowError(headerFailed);
    if (mode_ == adding) {
      const int added = GetRecordCount();
      table_.WriteRecord(added, record_);
      table_.SetRecordCount(added + 1);
      table_.WriteHeader();
      current_ = added;
      isEof_ = false;
    } else {
      table_.WriteRecord(current_, record_);
    }
  } catch (const CDBFException&) {
    GiveUpChanges();
    throw;
  }
  table_.KeepChanges();
  mode_ = none;
}

void CDBFRecordset::CancelUpdate() {
  if (mode_ != none) GiveUpChanges();
}

// Back to what the file holds; the end of the table stays the end.
void CDBFRecordset::GiveUpChanges() noexcept {
  const bool wasEof = isEof_;
  mode_ = none;
  table_.TakeBackChanges();
  try {
    table_.ReadHeader();
    if (current_ < GetRecordCount()) ReadCurrent(current_);
    isEof_ = wasEof;
  } catch (const CDBFException&) {
    isEof_ = true;  // the file answers no more
  }
}

void CDBFRecordset::Delete() {
  Mark(deletedMark);
}
void CDBFRecordset::Undelete() {
  Mark(liveMark);
}

void CDBFRecordset::Mark(char mark) {
  if (mode_ != none || isEof_) return;
  record_[0] = mark;
  mode_ = editing;
  Update();
}

int CDBFRecordset::FindField(const char* name) const {
  const auto& fields = table_.GetFields();
  const auto found = std::find_if(fields.begin(), fields.end(), [&](const DbfField& field) {
    const size_t length = strnlen(field.name, sizeof field.name);
    return std::strlen(name) == length && strncasecmp(field.name, name, length) == 0;
  });
  return found == fields.end() ? -1 : static_cast<int>(found - fields.begin());
}

int CDBFRecordset::FindField(const wchar_t* name) const {
  return FindField(ToCodePage936(name).c_str());
}

bool CDBFRecordset::IsBlank(int index) const {
  const DbfField& field = table_.GetFields()[index];
  const BYTE* const bytes = record_ + field.offset;
  return std::strchr("NFLD", field.type) &&
         std::all_of(bytes, bytes + FieldLength(field), [](BYTE sign) { return std::strchr(" ?", sign); });
}

int CDBFRecordset::GetFieldValue(int index, VARIANT& value) {
  const auto& fields = table_.GetFields();
  if (index < 0 || index >= static_cast<int>(fields.size())) return 0;
  const DbfField& field = fields[index];
  const int length = CDBFTableDef::GetFieldValue(record_, field, value);
  return IsMemoField(field) ? ReadMemo(field, value) : length;
}

// Replaces the place of a memo by what lies there.
int CDBFRecordset::ReadMemo(const DbfField& field, VARIANT& value) {
  const bool isSix = value.vt == VT_DECIMAL;
  const DWORD block = isSix ? value.memo.block : value.ulVal;
  DWORD length = isSix ? value.memo.length : 0;
  value.Clear();
  if (block == 0 || block > INT32_MAX) return 0;
  if (field.type == 'M') {
    std::string text;
    const bool isRead = table_.ReadMemoText(block, length, text);
    value = FromCodePage936(text).c_str();
    return isRead ? static_cast<int>(length) : 0;
  }
  picture_.clear();
  if (!table_.ReadMemo(block, length, picture_)) return 0;
  value.pbVal = reinterpret_cast<const BYTE*>(picture_.data());
  value.vt = VT_BYTE_REFERENCE;
  return static_cast<int>(length);
}

int CDBFRecordset::GetFieldValue(const char* name, VARIANT& value) {
  return GetFieldValue(FindField(name), value);
}

int CDBFRecordset::GetFieldValue(int index, std::string& text) {
  VARIANT value;
  const int length = GetFieldValue(index, value);
  VariantToString(value, text);
  return length;
}

int CDBFRecordset::GetFieldValue(int index, double& value) {
  std::string text;
  const int length = GetFieldValue(index, text);
  value = _wtof(FromCodePage936(text).c_str());
  return length;
}

// By way of the double: large numbers have an exponent in their text.
int CDBFRecordset::GetFieldValue(int index, int& value) {
  double number;
  const int length = GetFieldValue(index, number);
  value = static_cast<int>(std::clamp<double>(number, INT_MIN, INT_MAX));
  return length;
}

int CDBFRecordset::GetFieldValue(const wchar_t* name, int& value) {
  return GetFieldValue(FindField(name), value);
}
int CDBFRecordset::GetFieldValue(const wchar_t* name, double& value) {
  return GetFieldValue(FindField(name), value);
}

int CDBFRecordset::GetFieldValue(const wchar_t* name, float& value) {
  double number;
  const int length = GetFieldValue(name, number);
  value = static_cast<float>(number);
  return length;
}

int CDBFRecordset::GetFieldValue(const wchar_t* name, CString& value) {
  std::string text;
  const int length = GetFieldValue(FindField(name), text);
  value = FromCodePage936(text);
  return length;
}

VARIANT CDBFRecordset::GetFieldValue(int index) {
  VARIANT value;
  GetFieldValue(index, value);
  return value;
}

VARIANT CDBFRecordset::GetFieldValue(const wchar_t* name) {
  return GetFieldValue(FindField(name));
}

void CDBFRecordset::SetFieldValue(int index, const VARIANT& value) {
  const auto& fields = table_.GetFields();
  if (index < 0 || index >= static_cast<int>(fields.size())) return;
  if (fields[index].type == 'M')
    WriteMemo(fields[index], value);
  else
    CDBFTableDef::SetFieldValue(record_, fields[index], value);
}

void CDBFRecordset::WriteMemo(const DbfField& field, const VARIANT& value) {
  if (value.vt != VT_BSTR) return;
  const std::string text = ToCodePage936(value.bstrVal.Std());
  VARIANT place;
  CDBFTableDef::GetFieldValue(record_, field, place);
  // Ten zero bytes look like the place of a SIx memo in every table, ten blanks like no such place in SIx
  // ones.
  const bool namesPlace = place.vt == VT_DECIMAL;
  const bool isSix = table_.HasSixMemos() || (namesPlace && place.memo.block != 0);
  DWORD block = namesPlace ? place.memo.block : isSix ? 0 : place.ulVal;
  DWORD length = namesPlace ? place.memo.length : 0;
  if (length == 0) length = static_cast<DWORD>(text.size());
  if (!table_.WriteMemo(block, length, text)) return;
  place = VARIANT(block);
  if (isSix) {
    place.vt = VT_DECIMAL;
    place.memo = {length, block};
  }
  CDBFTableDef::SetFieldValue(record_, field, place);
}

void CDBFRecordset::SetFieldValue(const char* name, const VARIANT& value) {
  SetFieldValue(FindField(name), value);
}
void CDBFRecordset::SetFieldValue(int index, int value) {
  SetFieldValue(index, VARIANT(value));
}
void CDBFRecordset::SetFieldValue(int index, double value) {
  SetFieldValue(index, VARIANT(value));
}
void CDBFRecordset::SetFieldValue(int index, const char* value) {
  if (value) SetFieldValue(index, VARIANT(FromCodePage936(value).c_str()));
}
void CDBFRecordset::SetFieldValue(const wchar_t* name, int value) {
  SetFieldValue(FindField(name), VARIANT(value));
}
void CDBFRecordset::SetFieldValue(const wchar_t* name, double value) {
  SetFieldValue(FindField(name), VARIANT(value));
}
void CDBFRecordset::SetFieldValue(const wchar_t* name, const wchar_t* value) {
  if (value) SetFieldValue(FindField(name), VARIANT(value));
}

bool CDBFRecordset::VariantToString(const VARIANT& value, std::string& text) {
  const auto format = [](const wchar_t* how, FormatValue number) {
    return ToCodePage936(FormatText(how, {number}));
  };
  switch (value.vt) {
    case VT_I2:
      text = format(L"%d", value.iVal);
      break;
    case VT_UI1:
      text = format(L"%d", value.bVal);
      break;
    case VT_UI2:
      text = format(L"%d", value.uiVal);
      break;
    case VT_I4:
    case VT_INT:
    case VT_UI4:
    case VT_UINT:
      text = format(L"%d", value.lVal);
      break;
    case VT_R4:
      text = format(L"%f", value.fltVal);
      break;
    case VT_R8:
      text = format(L"%g", value.dblVal);
      break;
    case VT_BSTR:
      text = ToCodePage936(value.bstrVal.Std());
      break;
    default:
      text.clear();
  }
  return !text.empty();
}
