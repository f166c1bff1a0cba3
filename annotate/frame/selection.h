// Selecting with one-letter keywords, once or repeatedly with a running count.
#pragma once

#include "platform/kernel/services/entity_sets.h"

// Answers the keywords of selections by a callback for the scope.
class KeywordCallbackScope {
 public:
  explicit KeywordCallbackScope(KeywordCallback callback) {
    acedSSGetKwordCallbackPtr(&previous_);
    acedSSSetKwordCallbackPtr(callback);
  }
  ~KeywordCallbackScope() { acedSSSetKwordCallbackPtr(previous_); }
  KeywordCallbackScope(const KeywordCallbackScope&) = delete;

 private:
  KeywordCallback previous_ = nullptr;
};

// One pick or window. RTNORM, RTKWORD (letter = the keyword), RTNONE for Enter, RTCAN, RTERROR for anything
// else.
int SelectWithKeywords(CString prompt, TPickEntSet& set, const TRBList& filter, const wchar_t* letters,
                       wchar_t* letter = nullptr);

// Repeats a selection and highlights what was picked until Enter (RTNORM with something in the set, else
// RTNONE). Keywords count in the first round only. report: the later prompts tell how many were found. Esc in
// a later round empties the set.
int SelectLoopWithCount(const wchar_t* firstPrompt, const wchar_t* laterPrompt, const TRBList& filter,
                        TPickEntSet& set, const wchar_t* letters, wchar_t* letter, int report);
