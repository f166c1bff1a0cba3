// The files beside a table that hold its long texts and pictures, in blocks that the table's fields name by
// number. Four programs, four layouts. Sizes and numbers in a file are never trusted: a memo that would reach
// beyond the end of the file reads as nothing, and new memos never cover bytes that the file already has.
#pragma once

#include <memory>

#include "annotate/dbf/undo_file.h"

enum MemoType { dbase3Memo = 1, dbase4Memo = 3, foxProMemo = 4, sixMemo = 16 };

// dBASE III, and what all kinds share. Everything answers false while the file is not open.
class CMemoFile : public UndoFile {
 public:
  BOOL Open(const wchar_t* path, UINT access, CFileException* error = nullptr) override;
  virtual MemoType GetMemoType() const { return dbase3Memo; }

  // The bytes of a memo and their number; false when there is none. SIx: length comes from the table's field.
  // dBASE III: the end mark counts as a zero byte.
  bool ReadMemo(DWORD block, DWORD& length, std::string& bytes);
  bool ReadMemoText(DWORD block, DWORD& length, std::string& text);  // without that zero byte

  // Stores a text for the field that holds this block now, 0 for none, and sets what the field must hold from
  // now on. An error throws CDBFException and leaves the file as it was. Until KeepChanges the old memo can
  // come back.
  bool WriteMemo(DWORD& block, DWORD& length, const std::string& text);

 protected:
  virtual bool LoadMemo(DWORD block, DWORD& length, std::string& bytes);
  virtual bool ReadMemoHeader();  // sets blockSize_; false: no memo file
  // The place for the new text, which the virtual has written. It may be the old one.
  virtual DWORD StoreMemo(DWORD block, DWORD length, const std::string& text);

  uint64_t Blocks(uint64_t bytes) const { return (bytes + blockSize_ - 1) / blockSize_; }
  uint64_t Offset(uint64_t block) const { return block * blockSize_; }
  DWORD EndBlock() const;  // the first block behind the file; throws when the kind can count no further
  bool ReadBytes(uint64_t offset, uint64_t count, std::string& bytes);  // all of them, or false

  uint64_t blockSize_ = 512;
};

class CDBTMemoFile : public CMemoFile {  // dBASE IV
 public:
  MemoType GetMemoType() const override { return dbase4Memo; }

 protected:
  bool LoadMemo(DWORD block, DWORD& length, std::string& bytes) override;
  bool ReadMemoHeader() override;
  DWORD StoreMemo(DWORD block, DWORD length, const std::string& text) override;

 private:
  struct Chunk {  // a run of free blocks, as it is written into its first block
    DWORD next, count;
  };
  bool ReadChunk(DWORD block, Chunk& chunk);
  DWORD TotalLength(DWORD block);
  template <class Wanted>
  bool FindChunk(DWORD& link, DWORD& at, Chunk& chunk, const Wanted& wanted);
  void Link(DWORD from, DWORD to);  // from 0: the header
  DWORD AllocateMemoBlocks(DWORD count);
  DWORD AppendMemo(const std::string& memo);
  void FreeMemoBlocks(DWORD block, DWORD count);
};

class CSMTMemoFile : public CMemoFile {  // SIx
 public:
  MemoType GetMemoType() const override { return sixMemo; }

 protected:
  bool LoadMemo(DWORD block, DWORD& length, std::string& bytes) override;
  bool ReadMemoHeader() override;
  DWORD StoreMemo(DWORD block, DWORD length, const std::string& text) override;

 private:
  struct Run {
    DWORD block, count;
  };
  std::vector<Run> ReadFreeRuns();
  void WriteFreeRuns(const std::vector<Run>& runs);
  DWORD AllocateMemoBlocks(DWORD count);
  void FreeMemoBlocks(DWORD block, DWORD count);
};

class CFPTMemoFile : public CMemoFile {  // FoxPro
 public:
  MemoType GetMemoType() const override { return foxProMemo; }

 protected:
  bool LoadMemo(DWORD block, DWORD& length, std::string& bytes) override;
  bool ReadMemoHeader() override;
  DWORD StoreMemo(DWORD block, DWORD length, const std::string& text) override;
};
