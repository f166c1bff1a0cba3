// Remembers what every write covers.
#include "annotate/dbf/undo_file.h"

#include <algorithm>

// Makes writes that can be undone. WriteAt and Grow first call Remember, which stores the covered
// bytes and the file length as one change; TakeBackChanges restores them, and Close does so for
// all that was not kept.
void UndoFile::Close() {
  if (IsOpen()) TakeBackChanges();
  CFile::Close();
}

UINT UndoFile::ReadAt(uint64_t offset, void* buffer, UINT count) {
  Seek(static_cast<int64_t>(offset), begin);
  return Read(buffer, count);
}

void UndoFile::Remember(uint64_t offset, uint64_t end) {
  const uint64_t length = GetLength();
  // Only bytes that already exist are stored: in a file of 100 bytes, a write from 90 to 120
  // remembers 10.
  std::string before(std::min(end, length) - std::min(offset, length), '\0');
  before.resize(ReadAt(offset, before.data(), static_cast<UINT>(before.size())));
  ownLength_ = std::max({end, length, changes_.empty() ? 0 : ownLength_});
  changes_.push_back({offset, std::move(before), length});
}

void UndoFile::WriteAt(uint64_t offset, const void* bytes, UINT count) {
  Remember(offset, offset + count);
  Seek(static_cast<int64_t>(offset), begin);
  Write(bytes, count);
}

void UndoFile::Grow(uint64_t length) {
  if (length <= GetLength()) return;
  Remember(length, length);
  SetLength(length);
}

void UndoFile::TakeBackChanges(size_t keep) noexcept {
  // Newest first, so that where writes overlap the oldest bytes win.
  while (changes_.size() > keep) {
    const Change& change = changes_.back();
    try {
      if (!change.before.empty()) {
        Seek(static_cast<int64_t>(change.offset), begin);
        Write(change.before.data(), static_cast<UINT>(change.before.size()));
      }
      // A file beyond ownLength_ is not cut, since that would remove what somebody else appended.
      if (GetLength() > change.lengthBefore && GetLength() <= ownLength_) SetLength(change.lengthBefore);
    } catch (const CFileException&) {
      // The disk refuses even what it held before: nothing better can be done for these bytes.
    }
    changes_.pop_back();
  }
}
