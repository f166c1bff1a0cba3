// CFile: a binary file, open beside other readers and writers.
#pragma once

#include "platform/windows/base/exception.h"

class CFileException : public CException {
  DECLARE_DYNAMIC(CFileException)

  enum Cause {
    none = 0,
    genericException = 1,
    fileNotFound = 2,
    badPath = 3,
    tooManyOpenFiles = 4,
    accessDenied = 5,
    invalidFile = 6,
    badSeek = 9,
    hardIO = 10,
    diskFull = 13,
    endOfFile = 14
  };
  explicit CFileException(int cause = none, const wchar_t* path = L"")
      : m_cause(cause), m_strFileName(path) {}
  static CFileException FromErrno(int error, const wchar_t* path);

  int m_cause;
  CString m_strFileName;

 protected:
  CString Text() const override;
};

struct CFileStatus {
  int64_t m_mtime = 0;  // last change, seconds since 1970
  uint64_t m_size = 0;
  bool isFolder = false;
  CString m_szFullName;
};

class CFile : public CObject {
 public:
  enum OpenFlags : UINT {
    modeRead = 0,
    modeWrite = 1,
    modeReadWrite = 2,
    shareDenyNone = 0x40,
    modeCreate = 0x1000,
    modeNoTruncate = 0x2000,
    typeText = 0x4000,
    typeBinary = 0x8000
  };
  enum SeekPosition { begin, current, end };

  CFile() = default;
  CFile(const wchar_t* path, UINT flags);  // throws CFileException
  CFile(const CFile&) = delete;
  CFile& operator=(const CFile&) = delete;
  ~CFile() override { CFile::Close(); }

  virtual BOOL Open(const wchar_t* path, UINT flags, CFileException* error = nullptr);
  virtual void Close();
  bool IsOpen() const { return file_ >= 0; }
  const CString& GetFilePath() const { return path_; }

  // These throw CFileException. Reading stops at the end of the file and returns the count that was read;
  // writing writes all or throws.
  UINT Read(void* buffer, UINT count);
  void Write(const void* buffer, UINT count);
  uint64_t Seek(int64_t offset, SeekPosition from);  // returns the new position
  uint64_t GetPosition() { return Seek(0, current); }
  uint64_t GetLength() const;
  void SetLength(uint64_t length);

  static BOOL GetStatus(const wchar_t* path, CFileStatus& status);  // FALSE: there is no such file

 private:
  [[noreturn]] void Fail() const;

  int file_ = -1;
  CString path_;
};
