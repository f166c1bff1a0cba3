// The list of the office stands in WriteIllus.ini, typed titles in a history file.
#include "annotate/wordlib/notes/titles.h"

#include <algorithm>

#include "annotate/frame/settings_file.h"
#include "annotate/frame/split_text.h"
#include "annotate/wordlib/notes/note_lines.h"

// Offered when the office has no list of its own in the settings. Load puts the typed titles
// behind that list, in reverse order of the history. Save writes the list from Load back, so Load
// has to come first on the same object; that also leaves the standard titles in the file for the
// office to edit.
static constexpr const wchar_t* kTitles[] = {L"说明：",     L"附注：",   L"结构说明：", L"基础说明：",
                                             L"梁说明：",   L"板说明：", L"墙柱说明：", L"楼梯说明：",
                                             L"节点说明：", kNoTitle};
static constexpr wchar_t kKey[] = L"FirTextList";

static SettingsSection Stored() {
  return SettingsSection(L"WriteIllus", FindSysFile(L"WriteIllus.ini"));
}

std::vector<CString> NoteTitles::Load() {
  own_ = SplitEntries(Stored().Text(kKey));
  if (own_.empty()) own_.assign(std::begin(kTitles), std::end(kTitles));
  auto titles = own_;
  const auto& typed = typed_.Load();
  titles.insert(titles.end(), typed.rbegin(), typed.rend());
  return titles;
}

void NoteTitles::Save(const CString& title) {
  CString list;
  for (const auto& own : own_) list += own + L"|";
  Stored().Write(kKey, list);
  // The standard titles are checked as well: one that the office dropped from its list doesn't
  // enter the history when it is typed.
  const bool isOffered = std::find(own_.begin(), own_.end(), title) != own_.end() ||
                         std::find(std::begin(kTitles), std::end(kTitles), title) != std::end(kTitles);
  if (!isOffered) typed_.Save(title);
}
