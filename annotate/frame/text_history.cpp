// History files of text fields.
#include "annotate/frame/text_history.h"

#include <algorithm>

#include "platform/windows/base/code_page.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/text_file.h"

static constexpr size_t kLongestLine = 254;  // bytes in the file

static bool IsOverlong(const CString& line) {
  return ToCodePage936(line.Std()).size() > kLongestLine;
}

static bool Fits(const CString& text) {
  return !text.IsEmpty() && !IsOverlong(text) && text.FindOneOf(L"\r\n") < 0 &&
         FromCodePage936(ToCodePage936(text.Std())) == text.Std();
}

CString TextHistory::Path() const {
  return TempFolder() + fileName_;
}

const std::vector<CString>& TextHistory::Load() {
  entries_ = ReadTextLines(Path());
  entries_.erase(std::find_if(entries_.begin(), entries_.end(), IsOverlong), entries_.end());
  return entries_;
}

void TextHistory::Save(const std::vector<CString>& texts) {
  std::vector<CString> lines;
  for (const CString& text : texts)
    if (Fits(text) && std::find(lines.begin(), lines.end(), text) == lines.end()) lines.push_back(text);
  if (lines.empty()) return;
  for (const CString& text : lines) std::erase(entries_, text);
  lines.insert(lines.end(), entries_.begin(), entries_.begin() + std::min(entries_.size(), older_));
  WriteTextLines(Path(), lines);
  entries_ = std::move(lines);
}
