// Checks the sizes in the header against the file once, so that records and fields can be read without
// further checks.
#include "annotate/dbf/table_definition.h"

#include <algorithm>
#include <cstring>

#include "platform/windows/files/paths.h"

namespace {

// Opens a table file, checks its layout and moves whole records between the file and the caller's
// buffers. Open runs ReadLayout and ReadFields before it looks for the memo file, because that
// choice depends on the version, the flags and the fields. ReadRecord and WriteRecord rely on the
// lengths that ReadLayout accepted, and share lastRead_, which tells whether the block read ahead
// may still be used. Changes to the table and its memo file are kept or taken back together.
constexpr int foxProExtra = 263;  // bytes between the fields and the first record
constexpr char fieldsEnd = 0x0D;
constexpr size_t aheadSize = 1 << 16;

}  // namespace

bool CDBFTableDef::Open(const wchar_t* path, UINT access) {
  if (isOpen_) return false;
  // isOpen_ is set only at the very end, so an attempt that broke off with an exception may have
  // left the file open.
  Close();
  if (!path || !file_.Open(path, access | CFile::typeBinary | CFile::shareDenyNone)) return false;
  try {
    if (!ReadLayout()) {
      Close();
      return false;
    }
  } catch (...) {
    Close();
    throw;
  }
  OpenMemoFile(path, access);
  record_.assign(header_.recordLength, 0);
  isOpen_ = true;
  return true;
}

void CDBFTableDef::Close() {
  memo_.reset();
  // Takes back what was written since the last KeepChanges, so that call must come before closing.
  file_.Close();
  fields_.clear();
  record_.clear();
  ahead_.clear();
  header_ = {};
  lastRead_ = -1;
  isOpen_ = false;
}

bool CDBFTableDef::ReadLayout() {
  try {
    if (file_.ReadAt(0, &header_, sizeof header_) != sizeof header_) return false;
    // A record needs its deletion flag and at least one byte of data. This also keeps the divisor
    // in ReadRecord above zero.
    if (header_.recordLength < 2 || header_.recordCount < 0 || header_.headerLength <= sizeof header_)
      return false;
    const uint64_t length = file_.GetLength(), expected = RecordOffset(header_.recordCount);
    // One byte more is the end mark, which may be absent. A header of 97 bytes and 3 records of 20
    // bytes allow 157 or 158.
    if (length != expected && length != expected + 1) return false;
    ReadFields();
  } catch (const CFileException&) {
    AfxThrowDBFException(headerFailed);
  }
  const auto isInside = [&](const DbfField& field) {
    // The offset is compared first, so that the unsigned subtraction after it cannot wrap around.
    // In a record of 20 bytes, a field at 15 may have up to 5 bytes.
    return field.offset >= 1 && field.offset <= header_.recordLength &&
           FieldLength(field) <= static_cast<int>(header_.recordLength - field.offset);
  };
  return std::all_of(fields_.begin(), fields_.end(), isInside) &&
         (header_.version != visualFoxPro || !fields_.empty());
}

void CDBFTableDef::ReadFields() {
  const bool isFoxPro = header_.version == visualFoxPro;
  // The 1 is the byte that ends the list. A header of 97 bytes leaves 64, enough for 2
  // descriptors; Visual FoxPro needs 360 for the same 2. A negative result gives no fields.
  const int room = header_.headerLength - static_cast<int>(sizeof header_) - 1 - (isFoxPro ? foxProExtra : 0);
  DWORD offset = 1;
  for (int i = 0; i < room / static_cast<int>(sizeof(DbfField)); ++i) {
    DbfField field;
    if (file_.ReadAt(sizeof header_ + i * sizeof field, &field, sizeof field) != sizeof field)
      AfxThrowDBFException(descriptorFailed);
    // Visual FoxPro stores the offsets itself. For other versions they are summed up from 1,
    // behind the deletion flag: fields of 10 and 8 bytes begin at 1 and 11.
    if (!isFoxPro) {
      if (field.name[0] == fieldsEnd) break;
      field.offset = offset;
      offset += FieldLength(field);
    }
    fields_.push_back(field);
  }
}

void CDBFTableDef::OpenMemoFile(CString path, UINT access) {
  const wchar_t* extension = nullptr;
  const int dot = path.ReverseFind(L'.');
  switch (header_.version) {
    case visualFoxPro:
      // Some programs write memo fields without the flag that announces them.
      if (!(header_.flags & 2) && std::none_of(fields_.begin(), fields_.end(), IsMemoField)) return;
      extension = path.Mid(dot + 1).CompareNoCase(L"DBC") == 0 ? L".DCT" : L".FPT";
      memo_ = std::make_unique<CFPTMemoFile>();
      break;
    case 0x7B:
    case 0x8B:
    case 0xCB:
      extension = L".DBT";
      memo_ = std::make_unique<CDBTMemoFile>();
      break;
    case 0x83:
      extension = L".DBT";
      memo_ = std::make_unique<CMemoFile>();
      break;
    case 0xE5:
      extension = L".SMT";
      memo_ = std::make_unique<CSMTMemoFile>();
      break;
    case 0xF5:
      extension = L".FPT";
      memo_ = std::make_unique<CFPTMemoFile>();
      break;
    default:
      return;
  }
  // Its ending is written in the case of the program that made it.
  const CString memo = FindPath((dot < 0 ? path : path.Left(dot)) + extension);
  if (!memo.IsEmpty()) memo_->Open(memo, access);
}

bool CDBFTableDef::ReadHeader() {
  DbfHeader header;
  try {
    if (file_.ReadAt(0, &header, sizeof header) != sizeof header) return false;
  } catch (const CFileException&) {
    AfxThrowDBFException(headerFailed);
  }
  // fields_ and record_ were made for these lengths, so only a header that agrees with them may
  // replace the old one. After an exception header_ still has its former values.
  const bool isSameTable = header.version == header_.version && header.headerLength == header_.headerLength &&
                           header.recordLength == header_.recordLength && header.recordCount >= 0;
  if (!isSameTable) AfxThrowDBFException(headerFailed);
  header_ = header;
  return true;
}

void CDBFTableDef::WriteHeader() {
  try {
    file_.WriteAt(0, &header_, sizeof header_);
  } catch (const CFileException&) {
    AfxThrowDBFException(headerFailed);
  }
}

void CDBFTableDef::ReadRecord(int index, BYTE* buffer) {
  if (!buffer || index < 0 || index > header_.recordCount) return;
  const size_t length = header_.recordLength;
  // Only the step to the next record trusts what was read before: everything else looks at the file again.
  const bool liesAhead =
      lastRead_ >= 0 && index == lastRead_ + 1 && (index - aheadFirst_ + 1) * length <= ahead_.size();
  if (!liesAhead) {
    // Set before reading, so that a failed read does not leave a half-filled block in use.
    lastRead_ = -1;
    try {
      ahead_.resize(std::max(aheadSize / length, size_t{1}) * length);
      ahead_.resize(file_.ReadAt(RecordOffset(index), ahead_.data(), static_cast<UINT>(ahead_.size())));
    } catch (const CFileException&) {
      AfxThrowDBFException(recordReadFailed);
    }
    // Fewer bytes came than one record needs. This also catches an index equal to the record count
    // when nothing but the end mark follows.
    if (ahead_.size() < length) AfxThrowDBFException(recordOutside);
    aheadFirst_ = index;
  }
  std::memcpy(buffer, ahead_.data() + (index - aheadFirst_) * length, length);
  lastRead_ = index;
}

// Appending does not raise the record count: that takes SetRecordCount and WriteHeader as well.
void CDBFTableDef::WriteRecord(int index, const BYTE* buffer) {
  if (!buffer || index < 0 || index > header_.recordCount) return;
  // The block in memory may hold this record's old bytes, and the next step forward would return
  // them.
  lastRead_ = -1;
  try {
    file_.WriteAt(RecordOffset(index), buffer, header_.recordLength);
  } catch (const CFileException&) {
    AfxThrowDBFException(writeFailed);
  }
}

bool CDBFTableDef::ReadMemo(DWORD block, DWORD& length, std::string& bytes) {
  return memo_ && memo_->ReadMemo(block, length, bytes);
}

bool CDBFTableDef::ReadMemoText(DWORD block, DWORD& length, std::string& text) {
  return memo_ && memo_->ReadMemoText(block, length, text);
}

bool CDBFTableDef::WriteMemo(DWORD& block, DWORD& length, const std::string& text) {
  return memo_ && memo_->WriteMemo(block, length, text);
}

void CDBFTableDef::KeepChanges() {
  file_.KeepChanges();
  if (memo_) memo_->KeepChanges();
}

void CDBFTableDef::TakeBackChanges() noexcept {
  file_.TakeBackChanges();
  if (memo_) memo_->TakeBackChanges();
}
