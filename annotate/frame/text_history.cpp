// History files of text fields.
#include "annotate/frame/text_history.h"

#include <algorithm>

#include "platform/windows/code_page.h"
#include "platform/windows/file_calls.h"
#include "platform/windows/text_file.h"

static constexpr size_t kLongestLine = 254;  // bytes in the file
static constexpr size_t kOthers = 9;

CString TextHistory::Path() const {
  return TempFolder() + fileName_;
}

const std::vector<CString>& TextHistory::Load() {
  entries_ = ReadTextLines(Path());
  const auto overlong = std::find_if(entries_.begin(), entries_.end(), [](const CString& line) {
    return ToCodePage936(line.Std()).size() > kLongestLine;
  });
  entries_.erase(overlong, entries_.end());
  return entries_;
}

void TextHistory::Save(const CString& text) {
  std::vector<CString> lines = entries_;
  if (!text.IsEmpty()) {
    std::erase(entries_, text);
    lines.assign(1, text);
    lines.insert(lines.end(), entries_.begin(), entries_.begin() + std::min(entries_.size(), kOthers));
  }
  WriteTextLines(Path(), lines);
}
