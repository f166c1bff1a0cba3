// What was typed into a text field before, kept in a file of the user: an entry a line, the
// latest first.
#pragma once

#include <vector>

#include "platform/windows/base/text.h"

class TextHistory {
 public:
  // older: how many of the loaded entries stay behind new ones; those that another window saved meanwhile all
  // do.
  explicit TextHistory(const wchar_t* fileName, size_t older = 9) : fileName_(fileName), older_(older) {}
  // Reads the file, up to the first overlong line.
  const std::vector<CString>& Load();
  // Puts the texts in front of what the file holds by now, each once. One that would not come back from it as
  // it is, is left out: an empty or overlong one, one with line breaks.
  void Save(const std::vector<CString>& texts);
  void Save(const CString& text) { Save(std::vector<CString>{text}); }

 private:
  CString Path() const;
  CString fileName_;
  size_t older_;
  std::vector<CString> entries_;
};
