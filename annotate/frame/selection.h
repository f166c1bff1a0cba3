// Selecting with one-letter keywords, once or repeatedly with a running count, and by a window whose place
// counts too.
#pragma once

#include "platform/kernel/geometry/polygon.h"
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

// Of what is picked in rounds: one joins the set, highlighted; with Shift it leaves the set. False: it left.
bool TakeRound(TPickEntSet& set, const TPickEntSet& round);

// Repeats a selection and highlights what was picked until Enter (RTNORM with something in the set, else
// RTNONE). Keywords count while nothing is picked. report: the later prompts tell how many were found. Esc in
// a later round empties the set.
int SelectLoopWithCount(const wchar_t* firstPrompt, const wchar_t* laterPrompt, const TRBList& filter,
                        TPickEntSet& set, const wchar_t* letters, wchar_t* letter, int report);

// Upright and closed, in the frame of its two corners.
ZYGePoly2D MakeRectPolygon(const TADSGePoint3d& corner, const TADSGePoint3d& opposite);

// What the user framed by two corners.
struct PickedWindow {
  TADSGePoint3d first, opposite;  // UCS, as picked
  ZYGePoly2D polygon;             // closed, WCS
  TPickEntSet entities;           // what it crosses
  bool isBegun = false;           // the first corner is given
};

// Asks for two corners and chooses what their window crosses. Keywords asked for beforehand count at the
// first corner only. RTNORM: something was found. RTERROR with a polygon: nothing was. Else the answer to the
// corner that was not given; commands begin afresh when isBegun tells that it was the second.
int SelectByWindow(const wchar_t* prompt, const TRBList& filter, PickedWindow& window,
                   const wchar_t* oppositePrompt = L"");

// Those that can be changed. When others stand on locked layers the user is told, once.
TPickEntSet Editable(const TPickEntSet& set);
