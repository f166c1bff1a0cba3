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
  return !text.IsEmpty() && !IsOverlong(text) && text.FindOneOf(L"\r\n") < 0;
}

CString TextHistory::Path() const {
  return TempFolder() + fileName_;
}

static void DropOverlong(std::vector<CString>& lines) {
  lines.erase(std::find_if(lines.begin(), lines.end(), IsOverlong), lines.end());
}

const std::vector<CString>& TextHistory::Load() {
  entries_ = ReadTextLines(Path());
  DropOverlong(entries_);
  return entries_;
}

void TextHistory::Save(const std::vector<CString>& texts) {
  std::vector<CString> latest;
  for (const CString& text : texts)
    if (Fits(text) && std::find(latest.begin(), latest.end(), text) == latest.end()) latest.push_back(text);
  if (latest.empty()) return;
  ChangeTextLines(Path(), [&](std::vector<CString>& lines) {
    DropOverlong(lines);
    for (const CString& text : latest) std::erase(lines, text);
    lines.resize(std::min(lines.size(), older_));
    lines.insert(lines.begin(), latest.begin(), latest.end());
    entries_ = lines;
  });
}
