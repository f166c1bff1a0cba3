// dBASE IV: a memo follows 8 bytes, a mark and its length with them. Free blocks form a chain of chunks that
// begins in the header and ends behind the file.
#include <algorithm>

#include "annotate/dbf/memo_file.h"

static constexpr DWORD mark = 0x8FFFF;
static constexpr DWORD head = 8;

bool CDBTMemoFile::ReadMemoHeader() {
  WORD size;
  if (ReadAt(20, &size, sizeof size) != sizeof size) return false;
  blockSize_ = size;
  return true;
}

DWORD CDBTMemoFile::TotalLength(DWORD block) {
  DWORD total = 0;
  const bool isWhole = block != 0 && ReadAt(Offset(block) + 4, &total, sizeof total) == sizeof total &&
                       Offset(block) + total <= GetLength();
  return isWhole ? total : 0;
}

bool CDBTMemoFile::LoadMemo(DWORD block, DWORD& length, std::string& bytes) {
  const DWORD total = TotalLength(block);
  if (total <= head) return false;
  length = total - head;
  return ReadBytes(Offset(block) + head, length, bytes);
}

// False at the end of the chain, and for a chunk that cannot be one. A memo begins like a chunk whose next
// one is the mark, and older programs let chains run into memos: such a chunk is never taken for free.
bool CDBTMemoFile::ReadChunk(DWORD block, Chunk& chunk) {
  const uint64_t end = Blocks(GetLength());
  return block != 0 && block < end && ReadAt(Offset(block), &chunk, sizeof chunk) == sizeof chunk &&
         chunk.next != mark && chunk.count > 0 && chunk.count <= end - block;
}

void CDBTMemoFile::Link(DWORD from, DWORD to) {
  WriteAt(from ? Offset(from) : 0, &to, sizeof to);
}

// Visits the chunks until one is wanted (wanted answers true). Returns false at the end of the chain; link is
// then the chunk whose next one is that end, 0 for the header.
template <class Wanted>
bool CDBTMemoFile::FindChunk(DWORD& link, DWORD& at, Chunk& chunk, const Wanted& wanted) {
  link = at = 0;
  ReadAt(0, &at, sizeof at);
  // A chain that runs in a circle has more links than the file has blocks.
  for (uint64_t left = Blocks(GetLength()); left > 0 && ReadChunk(at, chunk); --left) {
    if (wanted()) return true;
    link = at;
    at = chunk.next;
  }
  return false;
}

// Takes the blocks from the first chunk that has enough, at its end. 0: none has.
DWORD CDBTMemoFile::AllocateMemoBlocks(DWORD count) {
  DWORD link, at;
  Chunk chunk;
  if (!FindChunk(link, at, chunk, [&] { return chunk.count >= count; })) return 0;
  if (chunk.count == count) {
    Link(link, chunk.next);
    return at;
  }
  chunk.count -= count;
  WriteAt(Offset(at), &chunk, sizeof chunk);
  return at + chunk.count;
}

DWORD CDBTMemoFile::AppendMemo(const std::string& memo) {
  const DWORD block = EndBlock();
  DWORD link, at;
  Chunk chunk;
  FindChunk(link, at, chunk, [] { return false; });
  const auto end = static_cast<DWORD>(block + Blocks(memo.size()));
  if (at == block) Link(link, end);  // the chain ends behind the file, not in the new memo
  WriteAt(Offset(block), memo.data(), static_cast<UINT>(memo.size()));
  Grow(Offset(end));
  return block;
}

void CDBTMemoFile::FreeMemoBlocks(DWORD block, DWORD count) {
  DWORD link, at;
  Chunk chunk;
  const bool hasNeighbour =
      FindChunk(link, at, chunk, [&] { return at + chunk.count == block || block + count == at; });
  if (hasNeighbour && at < block) {
    chunk.count += count;
    WriteAt(Offset(at), &chunk, sizeof chunk);
    return;
  }
  const Chunk freed = hasNeighbour ? Chunk{chunk.next, count + chunk.count}
                                   : Chunk{static_cast<DWORD>(Blocks(GetLength())), count};
  WriteAt(Offset(block), &freed, sizeof freed);
  Link(link, block);
}

DWORD CDBTMemoFile::StoreMemo(DWORD block, DWORD, const std::string& text) {
  const DWORD fields[] = {mark, static_cast<DWORD>(text.size()) + head};
  const std::string memo = std::string(reinterpret_cast<const char*>(fields), sizeof fields) + text;
  const auto needed = static_cast<DWORD>(Blocks(memo.size()));
  DWORD found = 0;  // a record may name blocks that hold no memo
  if (block != 0) ReadAt(Offset(block), &found, sizeof found);
  const auto old = found == mark ? static_cast<DWORD>(Blocks(TotalLength(block))) : 0;
  if (old != 0 && !text.empty() && old == needed) {
    WriteAt(Offset(block) + 4, memo.data() + 4, static_cast<UINT>(memo.size()) - 4);
    return block;
  }
  DWORD fresh = 0;
  if (block == 0 || !text.empty()) {
    fresh = AllocateMemoBlocks(needed);
    if (fresh != 0)
      WriteAt(Offset(fresh), memo.data(), static_cast<UINT>(memo.size()));
    else
      fresh = AppendMemo(memo);
  }
  if (old != 0) FreeMemoBlocks(block, old);  // only now: the new memo stands
  return fresh;
}
