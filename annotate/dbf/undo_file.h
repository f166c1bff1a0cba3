// A binary file whose latest changes can be taken back: when a later step of the same change fails, or when
// the user gives it up.
#pragma once

#include <string>
#include <vector>

#include "platform/windows/files/file.h"

class UndoFile : public CFile {
 public:
  ~UndoFile() override { Close(); }
  void Close() override;  // takes back what was not kept

  // Bytes from there on, fewer at the end of the file.
  UINT ReadAt(uint64_t offset, void* buffer, UINT count);
  void WriteAt(uint64_t offset, const void* bytes, UINT count);
  void Grow(uint64_t length);  // with zero bytes; a longer file stays

  size_t CountChanges() const { return changes_.size(); }
  void KeepChanges() { changes_.clear(); }
  void TakeBackChanges(size_t keep = 0) noexcept;  // all but the first ones

 private:
  struct Change {
    uint64_t offset;
    std::string before;
    uint64_t lengthBefore;  // of the whole file
  };
  void Remember(uint64_t offset, uint64_t end);

  std::vector<Change> changes_;
  uint64_t ownLength_ = 0;  // a file longer than this was written to by somebody else
};
