// Selections by keywords and windows on the host's prompts.
#include "annotate/frame/selection.h"

#include <cwchar>

#include "platform/host/drawing/tables.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/windows/window/messages.h"

// One selection at a time: the host's callback carries no context.
static CString currentLetters;
// Has a meaning only while keywordStatus is RTKWORD.
static wchar_t chosenLetter = 0;
// RTKWORD from when the callback takes a letter until SelectWithKeywords sets it back to 0. If it
// stayed, the next selection would end as a keyword too.
static int keywordStatus = 0;

// Notes a single character that is among the current letters, capitals told from small ones, and
// ends the running selection. SelectWithKeywords reads the notes afterwards; other texts change
// nothing.
static resbuf* SelectKeywordCallback(const wchar_t* text) {
  if (std::wcslen(text) == 1 && currentLetters.Find(text[0]) >= 0) {
    chosenLetter = text[0];
    keywordStatus = RTKWORD;
    // The line feed acts as Enter, so that the selection returns to its caller.
    acDocManager->sendStringToExecute(acDocManager->curDocument(), L"\n", false, false, false);
  }
  return nullptr;
}

int SelectWithKeywords(CString prompt, TPickEntSet& set, const TRBList& filter, const wchar_t* letters,
                       wchar_t* letter) {
  currentLetters = letters;
  // Puts the former callback back on every way out of the function.
  const KeywordCallbackScope scope(SelectKeywordCallback);
  // Local and global keywords are the same: "Q A" becomes "Q A_Q A".
  const CString keywords = Formatted(L"%s_%s", letters, letters);
  acedInitGet(0, letters);
  const wchar_t* const prompts[] = {prompt, L""};
  const int result = set.GetEx(L":S:$:K", prompts, keywords, filter);

  // Comes before the result is looked at, as the Enter sent by the callback would otherwise pass
  // for the user's own.
  if (keywordStatus == RTKWORD) {
    keywordStatus = 0;
    if (letter) *letter = chosenLetter;
    return RTKWORD;
  }
  if (result == RTNORM || result == RTCAN) return result;
  // RTERROR stands for an Enter without a pick as well as for a miss; PickEndedByEnter tells them
  // apart.
  return result == RTERROR && PickEndedByEnter() ? RTNONE : RTERROR;
}

bool TakeRound(TPickEntSet& set, const TPickEntSet& round) {
  // Shift is read after the pick has returned, so it counts only if it is still down then.
  const bool joins = !VekExport::IsKeyPressed(VK_SHIFT);
  joins ? round.Highlight() : round.Unhighlight();
  joins ? set += round : set -= round;
  return joins;
}

// Merges rounds into the set through TakeRound. firstRound really means that nothing is picked: it
// becomes true again when Shift has taken everything out, and the first prompt and the keywords
// return. A set may come with entities in it: Esc in the first round leaves them, later it drops
// them too.
int SelectLoopWithCount(const wchar_t* firstPrompt, const wchar_t* laterPrompt, const TRBList& filter,
                        TPickEntSet& set, const wchar_t* letters, wchar_t* letter, int report) {
  CString prompt = firstPrompt;
  for (bool firstRound = true;;) {
    TPickEntSet round;
    // Null letters become an empty text, and so do all letters once something is picked; the
    // callback then matches nothing.
    const int result =
        SelectWithKeywords(prompt, round, filter, firstRound && letters ? letters : L"", letter);
    if (result == RTKWORD) return RTKWORD;
    if (result == RTCAN || result == RTNONE) {
      if (firstRound) {
        round.Unhighlight();
        return result;
      }
      if (result == RTNONE) return RTNORM;
      set.Unhighlight();
      set.Free();
      return RTCAN;
    }
    // A miss asks again with the same prompt.
    if (result != RTNORM) continue;

    // Must be taken before TakeRound changes the set. With 2 in the set and 2 picked, 4 are
    // expected; a total of 3 means that one was there already.
    const int expected = set.Length() + round.Length();
    const bool joined = TakeRound(set, round);
    const int total = set.Length();
    firstRound = total == 0;
    prompt = firstRound ? firstPrompt : laterPrompt;
    if (!report || firstRound) continue;
    // After a round with Shift the total is below the expected number as well, but not because of
    // duplicates.
    if (joined && expected > total)
      prompt.Format(L"%s找到%ld个(%ld个重复)，总计%ld个", laterPrompt, round.Length(), expected - total,
                    total);
    else
      prompt.Format(L"%s找到%ld个", laterPrompt, total);
  }
}

ZYGePoly2D MakeRectPolygon(const TADSGePoint3d& corner, const TADSGePoint3d& opposite) {
  return ZYGeRectAngle(corner, opposite).AsPoly2D();
}

int SelectByWindow(const wchar_t* prompt, const TRBList& filter, PickedWindow& window,
                   const wchar_t* oppositePrompt) {
  // A window that is used again must not keep the entities or the isBegun of the last time.
  window = PickedWindow();
  if (const int result = acedGetPoint(nullptr, prompt, window.first); result != RTNORM) return result;
  window.isBegun = true;
  if (const int result = VekExport2::GetCornerPoint(window.first, oppositePrompt, window.opposite);
      result != RTNORM)
    return result;
  // Stays in the UCS for the selection, which takes its points there, and is turned into WCS
  // afterwards, even when nothing was found.
  window.polygon = MakeRectPolygon(window.first, window.opposite);
  const int result = window.entities.Get(L"CP", window.polygon.Polygon(30), nullptr, filter);
  window.polygon.TransUCS(1, 0);
  return result;
}

TPickEntSet Editable(const TPickEntSet& set) {
  TPickEntSet editable, locked;
  for (const AcDbObjectId id : set.AsIdArray()) {
    const auto* const entity = LiveObject(id);
    // Ids without a live object go into neither set.
    if (entity) (IsOnLockedLayer(*entity) ? locked : editable).Add(id);
  }
  // One entity stands for all the locked ones, so that the message comes once.
  if (locked.Length() > 0) IsLockedForEdits(locked[0]);  // tells it
  return editable;
}
