// Text files as the system writes them: code page 936, lines that end in CR LF.
#pragma once

#include <cstdio>
#include <functional>
#include <vector>

#include "platform/windows/files/file.h"

// A C stream. Without "b" in the mode it works on text: LF in the program is CR LF in the file. Null when it
// fails.
FILE* _wfopen(const wchar_t* path, const wchar_t* mode);

// A text file that is read and written line by line.
class CStdioFile : public CObject {
 public:
  CStdioFile() = default;
  CStdioFile(const wchar_t* path, UINT flags);  // throws CFileException
  CStdioFile(const CStdioFile&) = delete;
  CStdioFile& operator=(const CStdioFile&) = delete;
  ~CStdioFile() override;

  BOOL Open(const wchar_t* path, UINT flags, CFileException* error = nullptr);  // the flags of CFile
  BOOL ReadString(CString& line);  // without its line end; FALSE at the end of the file
  // As it is: the caller ends the line with "\n"; throws CFileException.
  void WriteString(const wchar_t* text);
  void Close();  // throws CFileException when the last texts cannot be written

 private:
  FILE* stream_ = nullptr;
  CString path_;
};

// What a whole text file says, and the bytes for one. A text with signs that code page 936 lacks stands there
// in UTF-8 with its mark; marked files in UTF-16 are read as well.
CString TextOfFile(const std::string& bytes);
std::string BytesOfText(const CString& text);

// All lines of such a file; none when it is missing.
std::vector<CString> ReadTextLines(const wchar_t* path);
// Replaces the file at once. False: it could not be written and is as it was.
bool WriteTextLines(const wchar_t* path, const std::vector<CString>& lines);
// The same with the lines that stand there at that moment, whoever wrote them.
bool ChangeTextLines(const wchar_t* path, const std::function<void(std::vector<CString>& lines)>& change);
