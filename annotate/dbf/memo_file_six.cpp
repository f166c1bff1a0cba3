// SIx: the bare text, whose length stands in the table. The header has a short table of free runs.
#include <algorithm>
#include <cstring>

#include "annotate/dbf/memo_file.h"

static constexpr size_t mostRuns = 81;
static constexpr int runCountAt = 18, runsAt = 20, runSize = 6;

bool CSMTMemoFile::ReadMemoHeader() {
  DWORD size;
  if (ReadAt(4, &size, sizeof size) != sizeof size) return false;
  blockSize_ =
      size <= UINT16_MAX ? size : 0;  // larger ones only come from damaged files, and would bloat them
  return true;
}

bool CSMTMemoFile::LoadMemo(DWORD block, DWORD& length, std::string& bytes) {
  return length > 0 && ReadBytes(Offset(block), length, bytes);
}

std::vector<CSMTMemoFile::Run> CSMTMemoFile::ReadFreeRuns() {
  std::string header;
  std::vector<Run> runs;
  if (!ReadBytes(0, runsAt + mostRuns * runSize, header)) return runs;
  const uint64_t end = Blocks(GetLength());
  WORD stored;
  std::memcpy(&stored, &header[runCountAt], sizeof stored);
  for (size_t i = 0; i < std::min<size_t>(stored, mostRuns); ++i) {
    WORD count;
    DWORD block;
    std::memcpy(&count, &header[runsAt + i * runSize], sizeof count);
    std::memcpy(&block, &header[runsAt + i * runSize + 2], sizeof block);
    if (block > 0 && count > 0 && uint64_t{block} + count <= end) runs.push_back({block, count});
  }
  return runs;
}

void CSMTMemoFile::WriteFreeRuns(const std::vector<Run>& runs) {
  std::string table(2 + mostRuns * runSize, '\0');
  const auto stored = static_cast<WORD>(runs.size());
  std::memcpy(&table[0], &stored, sizeof stored);
  for (size_t i = 0; i < runs.size(); ++i) {
    const auto count = static_cast<WORD>(runs[i].count);
    std::memcpy(&table[2 + i * runSize], &count, sizeof count);
    std::memcpy(&table[2 + i * runSize + 2], &runs[i].block, sizeof runs[i].block);
  }
  WriteAt(runCountAt, table.data(), static_cast<UINT>(table.size()));
}

// Takes the blocks from the first run that has enough, at its end. 0: none has.
DWORD CSMTMemoFile::AllocateMemoBlocks(DWORD count) {
  std::vector<Run> runs = ReadFreeRuns();
  const auto run = std::find_if(runs.begin(), runs.end(), [&](const Run& r) { return r.count >= count; });
  if (count == 0 || run == runs.end()) return 0;
  run->count -= count;
  const DWORD block = run->block + run->count;
  if (run->count == 0) runs.erase(run);
  WriteFreeRuns(runs);
  return block;
}

void CSMTMemoFile::FreeMemoBlocks(DWORD block, DWORD count) {
  std::vector<Run> runs = ReadFreeRuns();
  const auto next = std::find_if(runs.begin(), runs.end(), [&](const Run& r) { return r.block > block; });
  if (next != runs.end() && next->block == block + count && next->count + count <= UINT16_MAX)
    *next = {block, next->count + count};
  else if (runs.size() < mostRuns && count <= UINT16_MAX)
    runs.insert(next, {block, count});
  else
    return;  // the table has no room: these blocks stay unused
  WriteFreeRuns(runs);
}

DWORD CSMTMemoFile::StoreMemo(DWORD block, DWORD length, const std::string& text) {
  const auto needed = static_cast<DWORD>(Blocks(text.size()));
  const auto old = static_cast<DWORD>(Blocks(length));
  const bool hasOld = block != 0 && old != 0 && uint64_t{block} + old <= Blocks(GetLength());
  DWORD fresh = hasOld && needed == old ? block : AllocateMemoBlocks(needed);
  if (needed != 0) {
    const bool appends = fresh == 0;
    if (appends) fresh = EndBlock();
    WriteAt(Offset(fresh), text.data(), static_cast<UINT>(text.size()));
    const auto end = static_cast<DWORD>(Blocks(GetLength()));
    if (appends) WriteAt(0, &end, sizeof end);
  }
  if (hasOld && fresh != block) FreeMemoBlocks(block, old);  // only now: the new memo stands
  return fresh;
}
