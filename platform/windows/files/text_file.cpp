// Text streams translate on the way through; everything else here is built on them.
#include "platform/windows/files/text_file.h"

#include <errno.h>
#include <stdlib.h>

#include <QStringDecoder>
#include <cwchar>
#include <memory>
#include <sstream>

#include "platform/windows/base/code_page.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"

namespace {

// The stream below a text stream, which holds the bytes of the file.
FILE* Below(void* cookie) {
  return static_cast<FILE*>(cookie);
}

ssize_t ReadText(void* cookie, char* buffer, size_t size) {
  size_t count = 0;
  while (count < size) {
    const int byte = getc_unlocked(Below(cookie));
    if (byte == EOF) break;
    if (byte == '\r') {
      const int next = getc_unlocked(Below(cookie));
      if (next != EOF) ungetc(next, Below(cookie));
      if (next == '\n') continue;
    }
    buffer[count++] = static_cast<char>(byte);
  }
  return count == 0 && ferror(Below(cookie)) ? -1 : static_cast<ssize_t>(count);
}

ssize_t WriteText(void* cookie, const char* buffer, size_t size) {
  for (size_t i = 0; i < size; ++i) {
    if (buffer[i] == '\n') putc_unlocked('\r', Below(cookie));
    putc_unlocked(buffer[i], Below(cookie));
  }
  return fflush(Below(cookie)) == 0 ? static_cast<ssize_t>(size)
                                    : 0;  // 0 is how a stream learns of a failure
}

int CloseText(void* cookie) {
  return fclose(Below(cookie));
}

}  // namespace

FILE* _wfopen(const wchar_t* path, const wchar_t* mode) {
  std::string plainMode;
  bool isText = true;
  for (; *mode && *mode != L','; ++mode) {
    if (*mode == L'b') isText = false;
    if (std::wcschr(L"rwa+", *mode)) plainMode += static_cast<char>(*mode);
  }
  FILE* file = fopen(HostPath(path).c_str(), (plainMode + "e").c_str());
  if (!file || !isText) return file;
  FILE* text = fopencookie(file, plainMode.c_str(), {ReadText, WriteText, nullptr, CloseText});
  if (!text) fclose(file);
  return text;
}

CStdioFile::CStdioFile(const wchar_t* path, UINT flags) {
  CFileException error;
  if (!Open(path, flags, &error)) throw error;
}

CStdioFile::~CStdioFile() {
  if (stream_) fclose(stream_);
}

BOOL CStdioFile::Open(const wchar_t* path, UINT flags, CFileException* error) {
  if (stream_) fclose(stream_);
  const bool writes = flags & (CFile::modeWrite | CFile::modeReadWrite);
  const bool empties = flags & CFile::modeCreate && !(flags & CFile::modeNoTruncate);
  stream_ = _wfopen(path, empties ? L"w" : writes ? L"r+" : L"r");
  path_ = FullPath(path);
  if (!stream_ && error) *error = CFileException::FromErrno(errno, path);
  return stream_ != nullptr;
}

BOOL CStdioFile::ReadString(CString& line) {
  line.Empty();
  if (!stream_) return FALSE;
  char* buffer = nullptr;
  size_t size = 0;
  const ssize_t length = getline(&buffer, &size, stream_);
  const std::unique_ptr<char, decltype(&free)> guard(buffer, free);
  if (length < 0) return FALSE;
  line = FromCodePage936(std::string(buffer, length > 0 && buffer[length - 1] == '\n' ? length - 1 : length));
  return TRUE;
}

void CStdioFile::WriteString(const wchar_t* text) {
  const std::string bytes = ToCodePage936(text);
  if (!stream_ || fwrite(bytes.data(), 1, bytes.size(), stream_) != bytes.size())
    throw CFileException::FromErrno(stream_ ? errno : EBADF, path_);
}

void CStdioFile::Close() {
  FILE* stream = stream_;
  stream_ = nullptr;
  if (stream && fclose(stream) != 0) throw CFileException::FromErrno(errno, path_);
}

static constexpr std::string_view utf8Mark = "\xEF\xBB\xBF";

CString TextOfFile(const std::string& bytes) {
  if (bytes.starts_with(utf8Mark)) return FromUtf8(bytes.substr(utf8Mark.size()));
  if (!bytes.starts_with("\xFF\xFE") && !bytes.starts_with("\xFE\xFF")) return FromCodePage936(bytes);
  const QString text = QStringDecoder(QStringDecoder::Utf16)(QByteArray::fromStdString(bytes));
  return text.toStdWString();
}

std::string BytesOfText(const CString& text) {
  return FitsCodePage936(text.Std()) ? ToCodePage936(text.Std()) : std::string(utf8Mark) + ToUtf8(text.Std());
}

static std::vector<CString> LinesOf(const std::string& bytes) {
  std::vector<CString> lines;
  std::wistringstream text(TextOfFile(bytes).Std());
  for (std::wstring line; std::getline(text, line);) {
    if (line.ends_with(L'\r') && !text.eof()) line.pop_back();
    lines.push_back(line);
  }
  return lines;
}

std::vector<CString> ReadTextLines(const wchar_t* path) {
  std::string bytes;
  return ReadWholeFile(HostPath(path), bytes) ? LinesOf(bytes) : std::vector<CString>();
}

bool WriteTextLines(const wchar_t* path, const std::vector<CString>& lines) {
  return ChangeTextLines(path, [&](std::vector<CString>& written) { written = lines; });
}

bool ChangeTextLines(const wchar_t* path, const std::function<void(std::vector<CString>&)>& change) {
  return ChangeFile(HostPath(path), [&](std::string& bytes) {
    std::vector<CString> lines = LinesOf(bytes);
    change(lines);
    CString text;
    for (const CString& line : lines) text += line + L"\r\n";
    bytes = BytesOfText(text);
    return true;
  });
}
