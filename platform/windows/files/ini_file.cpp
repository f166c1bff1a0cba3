// Works on the lines of the file as they are stored, so that a change leaves every other line byte for byte;
// only a sign that code page 936 lacks has all of them written anew.
#include "platform/windows/files/ini_file.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "platform/windows/base/code_page.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"
#include "platform/windows/window/drawing_link.h"

namespace {

// Cuts the bytes of an ini file into lines, each kept encoded with its line end, and decodes a
// line only to look at it. The constructor settles the encoding; Value, Set and Remove work on
// line numbers from FindSection and FindKey, where the number of lines means that nothing was
// found; Bytes joins mark and lines again. The reading functions below end in Value on a freshly
// read file. WritePrivateProfileStringW works inside ChangeFile, so that reading, changing and
// replacing happen under one lock.
class IniLines {
 public:
  explicit IniLines(const std::string& bytes) {
    // Empty bytes take this branch too, which makes a new file UTF-16LE. Without either mark,
    // mark_ stays empty and unit_ 1, and that stands for code page 936.
    if (bytes.empty() || bytes.compare(0, 2, "\xFF\xFE") == 0) {
      mark_ = "\xFF\xFE";
      unit_ = 2;
    } else if (bytes.compare(0, 3, "\xEF\xBB\xBF") == 0) {
      mark_ = "\xEF\xBB\xBF";
    }
    std::string line;
    for (size_t i = std::min(mark_.size(), bytes.size()); i < bytes.size(); i += unit_) {
      const std::string one = bytes.substr(i, unit_);
      if (one.size() < unit_) break;  // half a character at the end of a damaged file
      line += one;
      // Compares a whole unit: in UTF-16LE a line break is 0A 00, while U+010A is stored as 0A 01
      // and must not end the line.
      if (one != Encoded(L"\n")) continue;
      lines_.push_back(std::move(line));
      line.clear();
    }
    if (!line.empty()) lines_.push_back(line);
  }

  std::optional<CString> Value(const wchar_t* section, const wchar_t* key) const {
    const size_t line = FindKey(FindSection(section), key);
    if (line == lines_.size()) return std::nullopt;
    const CString text = Decoded(line);
    CString value = text.Mid(text.Find(L'=') + 1);
    value.Trim();
    const int length = value.GetLength();
    // The length check keeps a lone quote from counting as both ends. Blanks inside the quotes
    // survive, since the trimming came before.
    if (length >= 2 && (value[0] == L'"' || value[0] == L'\'') && value[length - 1] == value[0])
      value = value.Mid(1, length - 2);
    return value;
  }

  void Set(const wchar_t* section, const wchar_t* key, const wchar_t* value) {
    // Has to come before the first Encoded: mark_ and unit_ decide how the new line and header are
    // stored.
    if (IsCodePage936() && !FitsCodePage936(std::wstring(section) + key + value)) TurnIntoUtf16();
    const std::string line = Encoded(std::wstring(key) + L"=" + value + L"\r\n");
    size_t header = FindSection(section);
    if (header == lines_.size()) {
      EndLastLine();
      header = lines_.size();
      lines_.push_back(Encoded(L"[" + std::wstring(section) + L"]\r\n"));
    }
    const size_t old = FindKey(header, key);
    if (old < lines_.size()) {
      lines_[old] = line;
      return;
    }
    size_t end = EndOfSection(header);
    while (end > header + 1 && Decoded(end - 1).IsEmpty())
      --end;  // before the blank lines that part two sections
    if (end == lines_.size()) EndLastLine();
    lines_.insert(lines_.begin() + end, line);
  }

  void Remove(const wchar_t* section, const wchar_t* key) {
    const size_t header = FindSection(section);
    if (header == lines_.size()) return;
    // A null key takes the lines from the header up to the next one, comments included. For a key
    // that is not there, first and end are both the number of lines, and erase gets an empty
    // range.
    const size_t first = key ? FindKey(header, key) : header;
    const size_t end = key ? std::min(first + 1, lines_.size()) : EndOfSection(header);
    lines_.erase(lines_.begin() + first, lines_.begin() + end);
  }

  std::string Bytes() const {
    // No lines, no mark: deleting from a missing file leaves the bytes empty as they were, so
    // ChangeFile creates nothing.
    std::string bytes = lines_.empty() ? "" : mark_;
    for (const std::string& line : lines_) bytes += line;
    return bytes;
  }

 private:
  bool IsCodePage936() const { return mark_.empty(); }

  // As new files are. One with damaged characters stays as it is: they would be lost.
  void TurnIntoUtf16() {
    IniLines turned("");
    for (const std::string& line : lines_) {
      const std::wstring text = FromCodePage936(line);
      // *this is replaced only after the loop, so leaving here in the middle changes no line.
      if (ToCodePage936(text) != line) return;
      turned.lines_.push_back(turned.Encoded(text));
    }
    *this = std::move(turned);
  }

  std::string Encoded(const std::wstring& text) const {
    if (unit_ == 1) return IsCodePage936() ? ToCodePage936(text) : ToUtf8(text);
    std::string bytes;
    const auto add = [&](uint32_t unit) {
      bytes += static_cast<char>(unit);
      bytes += static_cast<char>(unit >> 8);
    };
    for (const wchar_t character : text) {
      const auto value = static_cast<uint32_t>(character);
      // Beyond FFFF a sign takes two units: U+1F600 less 10000 is F600, whose upper bits 3D give
      // D83D and whose lower ten, 200, give DE00.
      if (value >= 0x10000) add(0xD800 + ((value - 0x10000) >> 10 & 0x3FF));
      add(value >= 0x10000 ? 0xDC00 + (value & 0x3FF) : value);
    }
    return bytes;
  }

  // The text of a line without the blanks at its ends.
  CString Decoded(size_t index) const {
    const std::string& line = lines_[index];
    std::wstring text;
    if (unit_ == 1) {
      text = IsCodePage936() ? FromCodePage936(line) : FromUtf8(line);
    } else {
      for (size_t i = 0; i + 1 < line.size(); i += 2) {
        const uint32_t unit = static_cast<unsigned char>(line[i]) | static_cast<unsigned char>(line[i + 1])
                                                                        << 8;
        const uint32_t before = text.empty() ? 0 : static_cast<uint32_t>(text.back());
        // Joins such a pair again: D83D and DE00 give 10000 + F400 + 200 = 1F600. A half without
        // its partner stays a character of its own.
        if (unit >= 0xDC00 && unit < 0xE000 && before >= 0xD800 && before < 0xDC00)
          text.back() = static_cast<wchar_t>(0x10000 + ((before - 0xD800) << 10) + (unit - 0xDC00));
        else
          text += static_cast<wchar_t>(unit);
      }
    }
    return CString(text).Trim();
  }

  bool IsHeader(const CString& line) const { return line[0] == L'['; }

  size_t FindSection(const wchar_t* section) const {
    size_t i = 0;
    for (; i < lines_.size(); ++i) {
      const CString line = Decoded(i);
      if (!IsHeader(line)) continue;
      const int end = line.ReverseFind(L']');
      // In "[Main] ; note" the last ] is at 5, so the four characters from 1 on are the name. Of
      // two sections with one name the first counts.
      if (line.Mid(1, end < 0 ? -1 : end - 1).Trim().CompareNoCase(CString(section).Trim()) == 0) break;
    }
    return i;
  }

  size_t EndOfSection(size_t header) const {
    size_t i = std::min(header + 1, lines_.size());
    while (i < lines_.size() && !IsHeader(Decoded(i))) ++i;
    return i;
  }

  // The line of the key; the number of lines when there is none.
  size_t FindKey(size_t header, const wchar_t* key) const {
    const CString wanted = CString(key).Trim();
    const size_t end = EndOfSection(header);
    for (size_t i = header + 1; i < end; ++i) {
      const CString line = Decoded(i);
      const int equals = line.Find(L'=');
      // A line that starts with ; is a comment even when it has an =. The first match wins, so a
      // repeated key further down is neither read nor changed.
      if (equals >= 0 && line[0] != L';' && line.Left(equals).Trim().CompareNoCase(wanted) == 0) return i;
    }
    return lines_.size();
  }

  void EndLastLine() {
    const std::string lineEnd = Encoded(L"\n");
    if (lines_.empty() || lines_.back().size() < lineEnd.size()) return;
    std::string& last = lines_.back();
    if (last.compare(last.size() - lineEnd.size(), lineEnd.size(), lineEnd) != 0) last += Encoded(L"\r\n");
  }

  std::string mark_;
  size_t unit_ = 1;
  std::vector<std::string> lines_;  // encoded, each with its line end
};

// A line break inside a name or value would begin a line, perhaps a section, of its own.
CString OneLine(CString text) {
  // The pair goes first, or it would become two blanks.
  text.Replace(L"\r\n", L" ");
  text.Replace(L'\n', L' ');
  text.Replace(L'\r', L' ');
  return text;
}

}  // namespace

CString GetPrivateProfileText(const wchar_t* section, const wchar_t* key, const wchar_t* missing,
                              const wchar_t* path) {
  std::string bytes;
  if (!section || !key || !ReadWholeFile(HostPath(path), bytes)) return missing;
  return IniLines(bytes).Value(section, key).value_or(missing);
}

DWORD GetPrivateProfileStringW(const wchar_t* section, const wchar_t* key, const wchar_t* missing,
                               wchar_t* buffer, DWORD size, const wchar_t* path) {
  const int length = swprintf_s(buffer, size, L"%s", GetPrivateProfileText(section, key, missing, path));
  return std::max(length, 0);
}

int GetPrivateProfileIntW(const wchar_t* section, const wchar_t* key, int missing, const wchar_t* path) {
  const CString text = Formatted(L"%d", missing);
  return _wtoi(GetPrivateProfileText(section, key, text, path));
}

BOOL WritePrivateProfileStringW(const wchar_t* section, const wchar_t* key, const wchar_t* value,
                                const wchar_t* path) {
  if (!section) return FALSE;
  const bool isWritten = ChangeFile(HostPath(path), [&](std::string& bytes) {
    IniLines lines(bytes);
    if (key && value) {
      lines.Set(OneLine(section), OneLine(key), OneLine(value));
    } else {
      lines.Remove(section, key);
    }
    bytes = lines.Bytes();
    return true;
  });
  // Shared by all ini files. It stays false while there is no drawing link, so the message waits
  // for the first failure that can be shown.
  static bool isTold = false;  // once is enough
  DrawingLink* const link = GetDrawingLink();
  if (!isWritten && link && !std::exchange(isTold, true))
    link->Print(L"\n设置无法保存: " + ShownPath(FullPath(path)));
  return isWritten;
}
