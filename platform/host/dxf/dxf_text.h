// The text of a drawing file: groups of a code and a value, each on a line of its own.
#pragma once

#include <charconv>
#include <string>
#include <string_view>
#include <vector>

#include "platform/windows/base/code_page.h"
#include "platform/windows/base/text.h"

// Why a drawing cannot be read, for the user.
struct BadDrawing {
  CString message;
};

struct DxfGroup {
  int code;
  std::string_view value;  // as it stands in the file
};

// Groups that name the subclass whose fields follow.
inline bool NamesSubclass(int code) {
  return code == 100 || code == 101;
}

// A file in memory, cut into groups.
class DxfText {
 public:
  // Throws BadDrawing when the file is missing, no drawing, damaged or cut off.
  explicit DxfText(const wchar_t* path);
  explicit DxfText(std::string bytes, const CString& name = {});  // name: for the user
  DxfText(const DxfText&) = delete;
  size_t Hash() const { return std::hash<std::string>()(bytes_); }
  const std::vector<DxfGroup>& Groups() const { return groups_; }
  int LineOf(size_t group) const { return static_cast<int>(group) * 2 + 2; }  // that of the value
  // All that is no ASCII is UTF-8. Texts in a code page can look so, too, when they hold few characters:
  // pairs of bytes are a proof only as far as they begin with one up to lastLead.
  bool IsUtf8(unsigned char lastLead) const;
  void SetCodePage(int page) { page_ = page; }  // at first UTF-8
  CString Decode(std::string_view value) const;
  std::string Utf8(std::string_view value) const;  // as it is written back

 private:
  std::string bytes_;
  std::vector<DxfGroup> groups_;
  int page_ = CP_UTF8;
};

// Values as they are written. Reals keep every digit.
void AppendGroup(std::string& out, int code, std::string_view value);
void AppendGroup(std::string& out, int code, double value);
void AppendGroup(std::string& out, int code, long long value);
std::string HandleText(uint64_t handle);
void AppendHandle(std::string& out, int code, uint64_t handle);
void AppendReal(std::string& out, double value);
// UTF-8 on one line: line ends, tabs and carets become codes, which DecodeDxfText takes back.
std::string EncodeDxfText(const CString& text);
CString DecodeDxfText(const std::string& text);

// Numbers in values; false when there is none.
bool ReadReal(std::string_view text, double& value);
bool ReadInteger(std::string_view text, long long& value);
bool ReadHandle(std::string_view text, uint64_t& value);
