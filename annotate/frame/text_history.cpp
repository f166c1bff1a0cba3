// History files of text fields.
#include "annotate/frame/text_history.h"

#include <algorithm>

#include "platform/windows/base/code_page.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/text_file.h"

// Keeps typed texts in a file, the latest first, and merges on saving instead of overwriting. Load
// remembers the lines it read in entries_. Save rereads the file inside ChangeTextLines and uses
// entries_ to tell the lines this object knew from those added since, which don't count towards
// older_.
static constexpr size_t kLongestLine = 254;  // bytes in the file

static bool IsOverlong(const CString& line) {
  // Counted in bytes of code page 936, where a Chinese character takes two: 127 of them just fit.
  return ToCodePage936(line.Std()).size() > kLongestLine;
}

static bool Fits(const CString& text) {
  return !text.IsEmpty() && !IsOverlong(text) && text.FindOneOf(L"\r\n") < 0;
}

static bool Has(const std::vector<CString>& lines, const CString& line) {
  return std::find(lines.begin(), lines.end(), line) != lines.end();
}

CString TextHistory::Path() const {
  return HistoryFolder() + fileName_;
}

static void DropOverlong(std::vector<CString>& lines) {
  // Everything from the first overlong line on goes, not that line alone.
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
    if (Fits(text) && !Has(latest, text)) latest.push_back(text);
  if (latest.empty()) return;
  ChangeTextLines(Path(), [&](std::vector<CString>& lines) {
    DropOverlong(lines);
    size_t older = 0;
    std::erase_if(lines, [&](const CString& line) {
      // Known lines are counted from the top, and a text being saved again is not counted. In the
      // test older_ is 1 and the file holds m², a, b, c: saving b keeps m² as unknown and a as the
      // first known, drops b and c, then puts b in front.
      return Has(latest, line) || (Has(entries_, line) && ++older > older_);
    });
    lines.insert(lines.begin(), latest.begin(), latest.end());
    // From now on the lines of other windows count as known too.
    entries_ = lines;
  });
}
