// Opening and storing for all kinds, and the layout of dBASE III: the bare text, ended by a mark.
#include "annotate/dbf/memo_file.h"

#include <algorithm>
#include <cstring>

#include "annotate/dbf/errors.h"
#include "annotate/dbf/table_format.h"

// Keeps memos in numbered blocks. The public calls hand the work to LoadMemo and StoreMemo, which
// other layouts replace, and turn file errors into CDBFException. Opening comes first, because
// ReadMemoHeader sets the block size from which places in the file are reckoned. WriteMemo notes
// the number of changes before it stores, so a failure halfway is taken back to that point.
BOOL CMemoFile::Open(const wchar_t* path, UINT access, CFileException* error) {
  if (!path || IsOpen() || !UndoFile::Open(path, access, error)) return FALSE;
  try {
    if (ReadMemoHeader() && blockSize_ > 0) return TRUE;
  } catch (const CFileException&) {
    // as good as a header that says nothing
  }
  Close();
  return FALSE;
}

bool CMemoFile::ReadMemo(DWORD block, DWORD& length, std::string& bytes) {
  try {
    return IsOpen() && LoadMemo(block, length, bytes);
  } catch (const CFileException&) {
    AfxThrowDBFException(memoReadFailed);
  }
}

bool CMemoFile::ReadMemoText(DWORD block, DWORD& length, std::string& text) {
  if (!ReadMemo(block, length, text)) return false;
  text.resize(strnlen(text.data(), text.size()));
  return true;
}

bool CMemoFile::WriteMemo(DWORD& block, DWORD& length, const std::string& text) {
  if (!IsOpen()) return false;
  const size_t before = CountChanges();
  try {
    block = StoreMemo(block, length, text);
  } catch (const CFileException&) {
    TakeBackChanges(before);
    AfxThrowDBFException(writeFailed);
  }
  length = static_cast<DWORD>(text.size());
  return true;
}

DWORD CMemoFile::EndBlock() const {
  constexpr uint64_t headerSize = 512;  // what all these programs keep free, whatever the blocks' size
  // At least the header counts as used: an empty file gives block 1 with blocks of 512 bytes, one
  // of 1300 bytes gives block 3.
  const uint64_t block = Blocks(std::max(GetLength(), headerSize));
  if (block > INT32_MAX) throw CFileException(CFileException::diskFull, GetFilePath());
  return static_cast<DWORD>(block);
}

bool CMemoFile::ReadBytes(uint64_t offset, uint64_t count, std::string& bytes) {
  const uint64_t length = GetLength();
  // Subtracting avoids a sum that could overflow. The test precedes resize, so a false length in a
  // small file allocates nothing.
  if (offset > length || count > length - offset) return false;
  bytes.resize(count);
  return ReadAt(offset, bytes.data(), static_cast<UINT>(count)) == count;
}

bool CMemoFile::ReadMemoHeader() {
  WORD size;
  if (ReadAt(20, &size, sizeof size) != sizeof size) return false;
  // 0 and values from 0x8000 up, negative as int16_t, fall back to 512.
  blockSize_ = static_cast<int16_t>(size) < 1 ? 512 : size;
  return true;
}

bool CMemoFile::LoadMemo(DWORD block, DWORD& length, std::string& bytes) {
  bytes.clear();
  char part[4096];
  for (uint64_t offset = Offset(block);; offset += sizeof part) {
    const UINT count = ReadAt(offset, part, sizeof part);
    const char* end = std::find(part, part + count, endMark);
    bytes.append(part, end - part);
    // The zero stands for the mark; a memo that ends with the file gets none.
    if (end < part + count) bytes += '\0';
    if (end < part + count || count < sizeof part) break;
  }
  length = static_cast<DWORD>(bytes.size());
  return true;
}

DWORD CMemoFile::StoreMemo(DWORD block, DWORD, const std::string& text) {
  if (text.empty()) return 0;
  const std::string memo = text + endMark;
  if (block != 0) {
    DWORD length;
    std::string old;
    // The old text and its mark decide the room: 500 bytes fill one block of 512, so up to 511 new
    // ones stay in place.
    const bool fits = Offset(block) < GetLength() && LoadMemo(block, length, old) &&
                      memo.size() <= Offset(Blocks(strnlen(old.data(), old.size()) + 1));
    if (!fits) block = 0;
  }
  if (block == 0) {
    block = EndBlock();
    const auto nextFree = static_cast<DWORD>(block + Blocks(memo.size()));
    WriteAt(0, &nextFree, sizeof nextFree);
  }
  WriteAt(Offset(block), memo.data(), static_cast<UINT>(memo.size()));
  return block;
}
