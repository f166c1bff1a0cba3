// Simplified and traditional characters.
#pragma once

#include <string>

#include "platform/windows/base/text.h"

enum class Characters { kTraditional, kSimplified };

// Replaces each character that a code table of the package has a form for; the others stay. Signs of both
// kinds may stand in one text.
class CharacterForms {
 public:
  // Says on the command line why there is no table, and is empty then.
  explicit CharacterForms(Characters wanted);
  explicit operator bool() const { return !table_.empty(); }
  CString Convert(const CString& text) const;

 private:
  wchar_t FormOf(wchar_t character) const;
  Characters wanted_;
  std::string table_;
};
