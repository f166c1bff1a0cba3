// Calls on files and folders by their backslash paths.
#pragma once

#include <vector>

#include "platform/windows/base/text.h"

// The folder for temporary files with its final backslash, under 100 characters; it exists. Returns the
// length, or the size that is needed when the buffer is too small.
DWORD GetTempPathW(DWORD size, wchar_t* buffer);
CString TempFolder();
// Where what a user typed last waits for the next time: his own, and it stays when the machine starts anew.
// It exists, and ends in a backslash.
CString HistoryFolder();

BOOL CreateDirectoryW(const wchar_t* path, const void* security = nullptr);  // FALSE when it exists already
BOOL PathFileExistsW(const wchar_t* path);                                   // file or folder
BOOL CopyFileW(const wchar_t* from, const wchar_t* to, BOOL failIfExists);
BOOL DeleteFileW(const wchar_t* path);
int _waccess(const wchar_t* path, int mode);  // 0 exists, 2 writable, 4 readable, 6 both; returns 0 or -1
inline void SetFileApisToOEM() {}             // both code pages are the same

// Names in a folder that match a pattern like "V:\vek\bin\*.SHX", without case, in alphabetical order.
std::vector<CString> FindFiles(const wchar_t* pattern);

class CFileFind {
 public:
  BOOL FindFile(const wchar_t* pattern);  // TRUE: something matches; FindNextFile makes the first one current
  BOOL FindNextFile();                    // FALSE: the one made current is the last
  CString GetFileName() const;
  CString GetFilePath() const;
  BOOL IsDirectory() const;
  void Close() { names_.clear(); }

 private:
  CString folder_;
  std::vector<CString> names_;
  size_t next_ = 0;
};

struct _wfinddata_t {
  unsigned attrib;  // 0x10: folder
  wchar_t name[260];
};
intptr_t _wfindfirst(const wchar_t* pattern, _wfinddata_t* found);  // -1: nothing matches
int _wfindnext(intptr_t search, _wfinddata_t* found);               // 0, or -1 at the end
int _findclose(intptr_t search);
