// TSHAnnot, TCloudLineSH, TAnnotateSH: review notes, or only their texts, hidden and shown again.
#include "annotate/frame/selection.h"
#include "annotate/review/commands.h"
#include "annotate/review/note_fields.h"
#include "platform/kernel/services/picks.h"

// Three commands that pick review notes, or take all of them, and change one property. TSHAnnot
// and TCloudLineSH set the visibility of the whole note, while TAnnotateSH switches its text and
// leaves the cloud as it is. Both changes go through ForNotes, and the mode below outlives the
// command, so the next run starts with the prompt used last.
static int g_nAnnotateSHMode = 0;  // picked notes get their texts 0 hidden, 1 shown

template <class Change>
static void ForNotes(const TPickEntSet& notes, const Change& change) {
  for (const AcDbObjectId id : notes.AsIdArray())
    if (const ObjectGuard<TDbSymbModi> note(id, AcDb::kForWrite); note) change(*note);
}

static void SetVisible(const TPickEntSet& notes, bool visible) {
  ForNotes(notes,
           [=](TDbSymbModi& note) { note.setVisibility(visible ? AcDb::kVisible : AcDb::kInvisible); });
}

static void ShowTexts(const TPickEntSet& notes, int show) {
  ForNotes(notes, [=](TDbSymbModi& note) { note.SetIsShowEdition(show); });
}

void TSHAnnot() {
  TPickEntSet notes;
  wchar_t letter = 0;
  switch (SelectEntities(L"选择要隐藏的批注[全部(S)]<全部显示>：", notes, ReviewNoteFilter(), L"S", letter)) {
    case RTNORM:
      return SetVisible(notes, false);
    case RTKWORD:
      return SetVisible(AllReviewNotes(), false);
    // The choice in angle brackets. Answers without a case, such as a cancel, change nothing.
    case RTERROR:
      return SetVisible(AllReviewNotes(), true);
  }
}

void TCloudLineSH() {
  TPickEntSet notes;
  wchar_t letter = 0;
  switch (SelectLoopWithCount(L"\n请选择要隐藏的云线或[全图隐藏(A)]<全图显示>：", L"\n请选择要隐藏的云线：",
                              ReviewNoteFilter(), notes, L"A", &letter, 0)) {
    case RTNORM:
      // The highlight of the selection is removed before the notes are hidden.
      notes.Unhighlight();
      return SetVisible(notes, false);
    case RTKWORD:
      return SetVisible(AllReviewNotes(), false);
    case RTNONE:
      return SetVisible(AllReviewNotes(), true);
  }
}

void TAnnotateSH() {
  static constexpr struct {
    const wchar_t *first, *later;
  } prompts[] = {
      {L"\n请选择要隐藏批注的云线或[选择显示(Q)/全图隐藏(A)]<全图显示>：", L"\n请选择要隐藏批注的云线："},
      {L"\n请选择要显示批注的云线或[选择隐藏(Q)/全图隐藏(A)]<全图显示>：", L"\n请选择要显示批注的云线："}};
  for (;;) {
    TPickEntSet notes;
    wchar_t letter = 0;
    // The mode is both the index of the prompt and the value given to ShowTexts, so the order of
    // the prompts must agree with it.
    const auto& prompt = prompts[g_nAnnotateSHMode];
    switch (SelectLoopWithCount(prompt.first, prompt.later, ReviewNoteFilter(), notes, L"Q A", &letter, 0)) {
      case RTNORM:
        notes.Unhighlight();
        return ShowTexts(notes, g_nAnnotateSHMode);
      // Enter shows and the letter A hides the texts of all notes, whatever the mode is.
      case RTNONE:
        return ShowTexts(AllReviewNotes(), 1);
      case RTKWORD:
        if (letter == L'A') return ShowTexts(AllReviewNotes(), 0);
        // Q changes between 0 and 1 and asks again with the other prompt and a new, empty
        // selection.
        g_nAnnotateSHMode = !g_nAnnotateSHMode;
        break;
      case RTCAN:
        return;
    }
  }
}
