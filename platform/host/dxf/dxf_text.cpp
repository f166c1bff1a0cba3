// Cuts drawing files into groups and puts texts into them.
#include "platform/host/dxf/dxf_text.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <filesystem>

#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"

static std::string_view Trimmed(std::string_view text) {
  while (!text.empty() && (text.front() == ' ' || text.front() == '\t')) text.remove_prefix(1);
  while (!text.empty() && (text.back() == ' ' || text.back() == '\t')) text.remove_suffix(1);
  return text;
}

// Succeeds only when the whole trimmed text is one number. A plus sign is taken off here because
// from_chars accepts none.
template <class Number, class... Format>
static bool ReadNumber(std::string_view text, Number& value, Format... format) {
  text = Trimmed(text);
  if (text.starts_with('+')) text.remove_prefix(1);
  const auto result = std::from_chars(text.data(), text.data() + text.size(), value, format...);
  // "12abc" is refused, though from_chars has stored 12 in value by then. ReadReal therefore reads
  // into a local variable, so that its caller's value survives a failure.
  return result.ec == std::errc() && result.ptr == text.data() + text.size();
}

bool ReadReal(std::string_view text, double& value) {
  double read = 0;
  if (!ReadNumber(text, read) || !std::isfinite(read)) return false;
  value = read;
  return true;
}
bool ReadInteger(std::string_view text, long long& value) {
  if (ReadNumber(text, value)) return true;
  double real = 0;  // some programs write whole numbers as reals
  // Up to 1e15 a double still holds each whole number exactly and the cast fits a long long. "3.0"
  // gives 3, and a fraction is cut off: "12.7" gives 12.
  if (!ReadReal(text, real) || std::fabs(real) > 1e15) return false;
  value = static_cast<long long>(real);
  return true;
}
// Hexadecimal digits without a prefix: "1F" gives 31. HandleText writes the same form.
bool ReadHandle(std::string_view text, uint64_t& value) {
  return ReadNumber(text, value, 16);
}

// The groups are views into bytes_, so bytes_ must not change once they are cut. The constructor
// either reaches the end mark or throws.
DxfText::DxfText(const wchar_t* path) {
  const CString name = ShownPath(path);
  CString message;
  const auto place = HostPath(path);
  if (!ReadWholeFile(place, bytes_)) {
    // With an error code exists() does not throw, so the user still gets the message chosen here.
    std::error_code ignored;
    message.Format(std::filesystem::exists(place, ignored) ? L"无法读取图形文件 %s" : L"找不到图形文件 %s",
                   name);
    throw BadDrawing{message};
  }

  // Must come before the cutting into lines, which would only report that the file is no drawing.
  if (bytes_.substr(0, 32).find("Binary DXF\r\n\x1a") != std::string::npos)
    throw BadDrawing{name + L" 是二进制图形文件，这里只能读取文本格式"};
  std::string_view rest(bytes_);
  // The mark would make the first group code unreadable. Only the view skips it; bytes_ keeps it.
  if (rest.starts_with("\xEF\xBB\xBF")) rest.remove_prefix(3);
  // The last line counts even without a line end, and a line end at the very end adds no empty
  // line.
  const auto nextLine = [&rest](std::string_view& line) {
    if (rest.empty()) return false;
    const size_t end = std::min(rest.find('\n'), rest.size());
    line = rest.substr(0, end);
    rest.remove_prefix(std::min(end + 1, rest.size()));
    if (line.ends_with('\r')) line.remove_suffix(1);
    return true;
  };
  // A guess of 12 bytes for each group, which only saves moving the vector while it grows.
  groups_.reserve(bytes_.size() / 12);
  std::string_view code, value;
  while (nextLine(code)) {
    int number = 0;
    if (!ReadNumber(code, number)) {
      if (groups_.empty())
        message.Format(bytes_.starts_with("AC10") ? L"%s: 只支持DXF" : L"%s 不是图形文件", name);
      else
        message.Format(L"图形文件 %s 已损坏: 第 %d 行不是组码", name, LineOf(groups_.size()) - 1);
      throw BadDrawing{message};
    }
    // A code without a value counts as a file cut off.
    if (!nextLine(value)) break;
    groups_.push_back({number, value});
    // The end mark stays in the groups as the last one. What follows it is not read.
    if (number == 0 && Trimmed(value) == "EOF") return;
  }
  message.Format(L"图形文件 %s 不完整: 没有结束标记", name);
  throw BadDrawing{message};
}

// Puts one character, given in hexadecimal digits, into the text.
static bool TakeCode(std::string_view digits, std::wstring& text) {
  unsigned code = 0;
  // On false nothing has been added, so WithoutCodes can keep the signs as they stand.
  if (digits.size() != 4 || !ReadNumber(digits, code, 16)) return false;
  text += static_cast<wchar_t>(code);
  return true;
}

// "\M+5xxxx": two bytes of code page 936; other numbers stand for others.
static bool TakePageCode(std::string_view digits, std::wstring& text) {
  constexpr int kPages[] = {932, 950, 949, 1361, 936};
  unsigned code = 0;
  // The first digit picks the page, the other four are the two bytes: "5D6D0" takes kPages[4],
  // 936, and the bytes D6 and D0.
  if (digits.size() != 5 || digits[0] < '1' || digits[0] > '5' || !ReadNumber(digits.substr(1), code, 16))
    return false;
  text += FromCodePage(kPages[digits[0] - '1'], {static_cast<char>(code >> 8), static_cast<char>(code)});
  return true;
}

// Any malformed sequence ends this with false. Otherwise one character of three or four bytes is
// proof enough; without one, each pair must begin with a byte up to lastLead. A file of ASCII
// alone passes.
bool DxfText::IsUtf8(unsigned char lastLead) const {
  bool hasLonger = false, onlyProofs = true;
  const auto isPlain = [this](size_t at) {  // eight signs at once
    uint64_t signs = 0;
    std::memcpy(&signs, bytes_.data() + at, sizeof signs);
    // Tests the top bit of all eight bytes, in whatever order the machine stores them. memcpy
    // allows for any alignment.
    return (signs & 0x8080808080808080) == 0;
  };
  const auto nextValue = [this](size_t at) {  // from the end of the one before it
    // The first round passes the end of the broken value, the second the line of the next group
    // code. At the end of the file this stops at its size.
    for (int line = 0; line < 2; line++) at = std::min(bytes_.find('\n', at), bytes_.size() - 1) + 1;
    return at;
  };
  for (size_t at = 0; at < bytes_.size();) {
    if (at + 8 <= bytes_.size() && isPlain(at)) {
      at += 8;
      continue;
    }
    const auto lead = static_cast<unsigned char>(bytes_[at++]);
    if (lead < 0x80) continue;
    // Counts the bytes that must follow. Bytes 80 to C1 and from F5 on cannot begin a character
    // and give 0.
    const int following = lead >= 0xF5 ? 0 : lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : lead >= 0xC2 ? 1 : 0;
    if (following == 0) return false;
    for (int i = 0; i < following; i++, at++) {
      if (at < bytes_.size() && (bytes_[at] == '\n' || bytes_[at] == '\r'))
        at = nextValue(at);  // long texts may go on there within a character
      if (at >= bytes_.size() || (bytes_[at] & 0xC0) != 0x80) return false;
    }
    hasLonger |= following > 1;
    onlyProofs &= following > 1 || lead <= lastLead;
  }
  return hasLonger || onlyProofs;
}

// Takes back the codes by which files write characters.
static CString WithoutCodes(const std::wstring& wide) {
  // The result is never read again, so a caret taken back cannot begin a new code: "^ J" becomes
  // the two signs "^J", no line end.
  std::wstring text;
  for (size_t i = 0; i < wide.size(); i++) {
    const wchar_t sign = wide[i], next = i + 1 < wide.size() ? wide[i + 1] : 0;
    if (sign == L'^' && (next == L' ' || next == L'J' || next == L'M' || next == L'I')) {
      text += next == L' ' ? L'^' : next == L'J' ? L'\n' : next == L'M' ? L'\r' : L'\t';
      i++;
      continue;
    }
    if (sign == L'\\' && (next == L'U' || next == L'M') && wide.compare(i + 2, 1, L"+") == 0) {
      const size_t length = next == L'U' ? 4 : 5;
      std::string digits;
      for (const wchar_t digit : wide.substr(i + 3, length)) digits += static_cast<char>(digit);
      if (next == L'U' ? TakeCode(digits, text) : TakePageCode(digits, text)) {
        // With the step of the loop this passes the whole code: "\U+4E2D" has 7 signs, 2 + 4 + 1.
        // A code that cannot be read falls through, and its backslash stays as text.
        i += 2 + length;
        continue;
      }
    }
    text += sign;
  }
  return text;
}

// Converts first and looks for codes afterwards, since in some code pages the second byte of a
// character can equal a backslash or caret. ASCII is the same in these pages and needs no
// conversion.
CString DxfText::Decode(std::string_view value) const {
  std::wstring wide;
  bool plain = true, special = false;
  for (const char sign : value) {
    plain &= static_cast<unsigned char>(sign) < 0x80;
    special |= sign == '^' || sign == '\\';
  }
  if (plain)
    wide.assign(value.begin(), value.end());
  else
    wide = page_ == CP_UTF8 ? FromUtf8(std::string(value)) : FromCodePage(page_, std::string(value));
  return special ? WithoutCodes(wide) : CString(wide);
}

// For text that is UTF-8 already, whatever page its file had.
CString DecodeDxfText(const std::string& text) {
  return WithoutCodes(FromUtf8(text));
}

std::string DxfText::Utf8(std::string_view value) const {
  const bool plain = std::all_of(value.begin(), value.end(), [](char sign) { return !(sign & 0x80); });
  // Unchanged values keep their codes as written. Those from a code page are decoded and encoded
  // anew, so that codes for characters become the characters themselves.
  return plain || page_ == CP_UTF8 ? std::string(value) : EncodeDxfText(Decode(value));
}

std::string EncodeDxfText(const CString& text) {
  std::wstring encoded;
  const auto& from = text.Std();
  if (from.find_first_of(L"^\\\n\r\t") == std::wstring::npos) return ToUtf8(from);
  for (size_t i = 0; i < from.size(); i++) {
    const wchar_t sign = from[i];
    if (sign == L'^')
      encoded += L"^ ";
    else if (sign == L'\n' || sign == L'\r' || sign == L'\t')
      encoded += sign == L'\n' ? L"^J" : sign == L'\r' ? L"^M" : L"^I";
    else if (sign == L'\\' && (from.compare(i + 1, 2, L"U+") == 0 || from.compare(i + 1, 2, L"M+") == 0))
      encoded += L"\\U+005C";  // the text itself names a code
    else
      encoded += sign;
  }
  return ToUtf8(encoded);
}

static void AppendCode(std::string& out, int code) {
  char digits[12];
  const auto end = std::to_chars(digits, digits + sizeof digits, code).ptr;
  out.append(digits, end);
  out += '\n';
}

// The value must hold no line end, or all groups after it would be read out of step. EncodeDxfText
// sees to that for texts.
void AppendGroup(std::string& out, int code, std::string_view value) {
  AppendCode(out, code);
  out += value;
  out += '\n';
}

// to_chars gives the shortest digits that read back as the same double. Infinity and NaN are
// written as 0.0, since ReadReal would refuse them.
void AppendReal(std::string& out, double value) {
  char digits[32];
  const auto end = std::to_chars(digits, digits + sizeof digits, std::isfinite(value) ? value : 0.0).ptr;
  out.append(digits, end);
  // Programs that tell reals by their point read 5.0, not 5.
  if (std::string_view(digits, end - digits).find_first_of(".e") == std::string_view::npos) out += ".0";
}

void AppendGroup(std::string& out, int code, double value) {
  AppendCode(out, code);
  AppendReal(out, value);
  out += '\n';
}

void AppendGroup(std::string& out, int code, long long value) {
  AppendCode(out, code);
  char digits[24];
  out.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
  out += '\n';
}

std::string HandleText(uint64_t handle) {
  char digits[20];
  return {digits, static_cast<size_t>(
                      std::snprintf(digits, sizeof digits, "%llX", static_cast<unsigned long long>(handle)))};
}

void AppendHandle(std::string& out, int code, uint64_t handle) {
  AppendGroup(out, code, HandleText(handle));
}
