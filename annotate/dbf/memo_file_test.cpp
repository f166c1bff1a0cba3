#include "annotate/dbf/memo_file.h"

#include <gtest/gtest.h>

#include "annotate/dbf/errors.h"
#include "annotate/dbf/test_tables.h"
#include "testing/full_disk.h"

// A memo file of one header block, whose first free block is 1.
static std::string EmptyMemoFile(MemoType type, int blockSize) {
  std::string bytes(512, '\0');
  const char low = static_cast<char>(blockSize), high = static_cast<char>(blockSize >> 8);
  if (type == foxProMemo) {
    bytes[3] = static_cast<char>(512 / blockSize);
    bytes[6] = high;
    bytes[7] = low;
  } else {
    const int sizeAt = type == sixMemo ? 4 : 20;
    bytes[0] = 1;
    bytes[sizeAt] = low;
    bytes[sizeAt + 1] = high;
  }
  return bytes;
}

template <class MemoFile>
struct OpenMemo : MemoFile {
  explicit OpenMemo(int blockSize) {
    const CString path = Put(L"a.memo", EmptyMemoFile(this->GetMemoType(), blockSize));
    EXPECT_TRUE(this->Open(path, CFile::modeReadWrite));
  }
  // Stores a text for a field and returns the block that the field gets.
  DWORD Set(DWORD block, const std::string& text, DWORD oldLength = 0) {
    DWORD length = oldLength;
    EXPECT_TRUE(this->WriteMemo(block, length, text));
    this->KeepChanges();
    return block;
  }
  std::string Get(DWORD block, DWORD length = 0) {
    std::string text;
    return this->ReadMemoText(block, length, text) ? text : "nothing";
  }
};

TEST(MemoFile, Dbase3StaysWhereItFits) {
  OpenMemo<CMemoFile> memo(0);  // 512
  const DWORD first = memo.Set(0, std::string(511, 'a'));
  EXPECT_EQ(memo.Set(0, "second"), first + 1);
  EXPECT_EQ(memo.Set(first, std::string(511, 'b')), first);
  EXPECT_EQ(memo.Get(first), std::string(511, 'b'));
  EXPECT_EQ(memo.Set(first, std::string(512, 'c')), first + 2);
  EXPECT_EQ(memo.Set(0, "after two blocks"), first + 4);
  EXPECT_EQ(memo.Set(first, ""), 0u);
  DWORD length;
  std::string bytes;
  memo.ReadMemo(first + 1, length, bytes);
  EXPECT_EQ(length, 7u);  // with the end mark as a zero byte
}

TEST(MemoFile, FoxProStaysWhereItFits) {
  OpenMemo<CFPTMemoFile> memo(64);
  const DWORD first = memo.Set(0, std::string(56, 'a'));
  EXPECT_EQ(first, 8u);
  EXPECT_EQ(memo.Set(0, std::string(57, 'b')), first + 1);
  EXPECT_EQ(memo.Set(0, "c"), first + 3);
  EXPECT_EQ(memo.Set(first, "shorter"), first);
  EXPECT_EQ(memo.Get(first), "shorter");
  EXPECT_EQ(memo.Set(first, std::string(56, 'd')), first);
  EXPECT_EQ(memo.Set(first, std::string(57, 'e')), first + 4);
}

TEST(MemoFile, Dbase4ReusesFreeBlocks) {
  OpenMemo<CDBTMemoFile> memo(512);
  const DWORD first = memo.Set(0, std::string(504, 'a'));
  const DWORD second = memo.Set(0, std::string(505, 'b'));
  const DWORD third = memo.Set(0, "c"), last = memo.Set(0, "d");
  EXPECT_EQ(second, first + 1);
  EXPECT_EQ(third, first + 3);
  EXPECT_EQ(memo.Set(first, ""), 0u);
  EXPECT_EQ(memo.Set(second, ""), 0u);                           // makes the free chunk before it longer
  EXPECT_EQ(memo.Set(0, std::string(600, 'e')), second);         // its tail
  EXPECT_EQ(memo.Set(third, std::string(3000, 'f')), last + 1);  // no room: behind the file
  EXPECT_EQ(memo.Set(0, "g"), first);                            // the chain still holds both free places
  EXPECT_EQ(memo.Set(0, "h"), third);
  EXPECT_EQ(memo.Set(0, "i"), last + 7);
  EXPECT_EQ(memo.Get(second) + memo.Get(last) + memo.Get(last + 1),
            std::string(600, 'e') + "d" + std::string(3000, 'f'));
}

TEST(MemoFile, SixKeepsATableOfFreeRuns) {
  OpenMemo<CSMTMemoFile> memo(64);
  const DWORD first = memo.Set(0, std::string(128, 'a'));
  const DWORD second = memo.Set(0, std::string(10, 'b')), third = memo.Set(0, "c");
  EXPECT_EQ(memo.Get(second, 10), std::string(10, 'b'));
  memo.Set(second, "", 10);
  memo.Set(first, "", 128);  // joins the run behind it
  EXPECT_EQ(memo.Set(0, "d"), second);
  EXPECT_EQ(memo.Set(0, std::string(128, 'e')), first);
  EXPECT_EQ(memo.Set(0, "f"), third + 1);
  EXPECT_EQ(memo.Get(third, 1), "c");

  std::vector<DWORD> blocks;
  for (int i = 0; i < 2 * 82; ++i) blocks.push_back(memo.Set(0, "x"));
  for (int i = 0; i < 2 * 82; i += 2) memo.Set(blocks[i], "", 1);
  const std::string bytes = Bytes(memo.GetFilePath());
  EXPECT_EQ(bytes[18], 81);  // a further run is dropped
}

template <class MemoFile>
static void ExpectFailedWriteToChangeNothing() {
  OpenMemo<MemoFile> memo(512);
  const std::string old(700, 'a');
  DWORD block = memo.Set(0, old), length = static_cast<DWORD>(old.size());
  const DWORD before = block;
  const std::string bytes = Bytes(memo.GetFilePath());
  {
    const FullDisk full(bytes.size() + 600);  // room for a part of the new memo
    EXPECT_THROW(memo.WriteMemo(block, length, std::string(5000, 'b')), CDBFException);
  }
  EXPECT_EQ(block, before);
  EXPECT_EQ(Bytes(memo.GetFilePath()), bytes);
  EXPECT_EQ(memo.Get(block, length), old);
}

TEST(MemoFile, AFailedWriteLeavesTheOldMemo) {
  ExpectFailedWriteToChangeNothing<CMemoFile>();
  ExpectFailedWriteToChangeNothing<CDBTMemoFile>();
  ExpectFailedWriteToChangeNothing<CSMTMemoFile>();
  ExpectFailedWriteToChangeNothing<CFPTMemoFile>();
}

TEST(MemoFile, TrustsNoNumberOfTheFile) {
  std::string bytes = EmptyMemoFile(dbase4Memo, 512);
  EXPECT_FALSE(CDBTMemoFile().Open(Put(L"a.dbt", EmptyMemoFile(dbase4Memo, 0)), CFile::modeRead));
  const DWORD head[] = {0x8FFFF, 0x7FFFFFFF};
  bytes.append(reinterpret_cast<const char*>(head), 8);  // a memo of two gigabytes
  const DWORD circle[] = {2, 1};
  bytes.resize(1024);
  bytes.append(reinterpret_cast<const char*>(circle), 8);  // a free chunk that follows itself
  bytes.resize(1536);
  bytes[0] = 2;
  CDBTMemoFile memo;
  ASSERT_TRUE(memo.Open(Put(L"a.dbt", bytes), CFile::modeReadWrite));
  DWORD length = 0, block = 0;
  std::string text;
  EXPECT_FALSE(memo.ReadMemo(1, length, text));
  EXPECT_FALSE(memo.ReadMemo(0x7FFFFFFF, length, text));
  EXPECT_TRUE(memo.WriteMemo(block, length, std::string(600, 'a')));
  EXPECT_EQ(block, 3u);
}
