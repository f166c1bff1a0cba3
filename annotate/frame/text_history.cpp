// History files of text fields.
#include "annotate/frame/text_history.h"

#include <algorithm>

#include "platform/windows/base/code_page.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/text_file.h"

static constexpr size_t kLongestLine = 254;  // bytes in the file
static constexpr size_t kOthers = 9;

static bool IsOverlong(const CString& line) {
  return ToCodePage936(line.Std()).size() > kLongestLine;
}

CString TextHistory::Path() const {
  return TempFolder() + fileName_;
}

const std::vector<CString>& TextHistory::Load() {
  entries_ = ReadTextLines(Path());
  entries_.erase(std::find_if(entries_.begin(), entries_.end(), IsOverlong), entries_.end());
  return entries_;
}

void TextHistory::Save(const CString& text) {
  std::vector<CString> lines = entries_;
  // An overlong line would hide all others from the next reading.
  if (!text.IsEmpty() && !IsOverlong(text)) {
    std::erase(entries_, text);
    lines.assign(1, text);
    lines.insert(lines.end(), entries_.begin(), entries_.begin() + std::min(entries_.size(), kOthers));
  }
  WriteTextLines(Path(), lines);
}
