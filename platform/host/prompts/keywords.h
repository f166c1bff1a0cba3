// Keyword lists of prompts, selections and drags.
#pragma once

#include <vector>

#include "platform/windows/base/text.h"

// A list is blank separated and may end in a blank: "U R", "` ". "Q A_Q A" and "A_A" give the words that are
// typed and, behind the underscore, those that are reported.
class KeywordList {
 public:
  KeywordList() = default;
  explicit KeywordList(const CString& list);

  bool IsEmpty() const { return typed_.empty(); }
  // The keyword that the text begins, without regard to case and covering its capitals; -1: none.
  int Find(const CString& text) const;
  const CString& Reported(int index) const { return reported_[index]; }
  // A word of several capitals also stands for each of them: with "SQ", "s" gives "S". Empty: none.
  CString FindLetter(const CString& text) const;

 private:
  std::vector<CString> typed_, reported_;
};
