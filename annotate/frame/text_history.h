// What was typed into a text field before, kept in a file of the temporary folder: an entry a line, the
// latest first.
#pragma once

#include <vector>

#include "platform/windows/base/text.h"

class TextHistory {
 public:
  explicit TextHistory(const wchar_t* fileName) : fileName_(fileName) {}
  // Reads the file, up to the first overlong line.
  const std::vector<CString>& Load();
  // Puts the text in front, once, and keeps nine others. An empty or overlong text changes nothing.
  void Save(const CString& text);

 private:
  CString Path() const;
  CString fileName_;
  std::vector<CString> entries_;
};
