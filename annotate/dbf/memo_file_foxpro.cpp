// FoxPro: numbers have their high byte first; a memo follows 8 bytes with its type and length.
#include <endian.h>

#include <algorithm>

#include "annotate/dbf/memo_file.h"

// Rewrites a memo in place while its blocks have room and otherwise appends it behind the file.
// Bounds, block arithmetic and the undoing of failed writes come from the base class.
static constexpr DWORD head = 8;

bool CFPTMemoFile::ReadMemoHeader() {
  WORD size;
  if (ReadAt(6, &size, sizeof size) != sizeof size) return false;
  // A size of 0 is passed on, and Open then refuses the file.
  blockSize_ = be16toh(size);
  return true;
}

bool CFPTMemoFile::LoadMemo(DWORD block, DWORD& length, std::string& bytes) {
  DWORD stored;
  if (ReadAt(Offset(block) + 4, &stored, sizeof stored) != sizeof stored) return false;
  length = be32toh(stored);
  return length > 0 && ReadBytes(Offset(block) + head, length, bytes);
}

DWORD CFPTMemoFile::StoreMemo(DWORD block, DWORD, const std::string& text) {
  if (text.empty()) return 0;
  const auto size = static_cast<DWORD>(text.size());
  if (block != 0) {
    DWORD length;
    std::string old;
    // With blocks of 64 bytes, an old text of 50 leaves room for 56. The 64-bit head keeps the sum
    // from wrapping.
    if (!LoadMemo(block, length, old) || size + head > Offset(Blocks(length + uint64_t{head}))) block = 0;
  }
  const bool isNew = block == 0;
  if (isNew) {
    block = EndBlock();
    const DWORD nextFree = htobe32(static_cast<DWORD>(block + Blocks(size + uint64_t{head})));
    const DWORD textType = htobe32(1);
    WriteAt(0, &nextFree, sizeof nextFree);
    WriteAt(Offset(block), &textType, sizeof textType);
  }
  const DWORD stored = htobe32(size);
  WriteAt(Offset(block) + 4, &stored, sizeof stored);
  WriteAt(Offset(block) + head, text.data(), size);
  return block;
}
