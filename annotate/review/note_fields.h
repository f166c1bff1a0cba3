// What the dialogs and commands of review notes share.
#pragma once

#include "annotate/frame/settings_file.h"
#include "platform/kernel/entities/symbol/review_note.h"
#include "platform/kernel/services/entity_sets.h"

TRBList ReviewNoteFilter();
TPickEntSet AllReviewNotes();     // of the current drawing, hidden ones too
TPickEntSet ListedReviewNotes();  // those on layers that show

// How the lines of a text block stand; the last one is not offered for clouds.
inline constexpr struct {
  const wchar_t* name;
  int code;  // TDbSymbModi::SetAlignment
} noteAlignments[] = {{L"左对齐", 10}, {L"右对齐", 12}, {L"中心对齐", 11}, {L"两端对齐", 13}};
int IndexOfAlignment(int code, int missing);
void ExchangeAlignment(const SettingsExchange& stored, const wchar_t* key, int& index);  // kept by its name

// The page width that fits the texts of a cloud's note, in paper millimetres: 10 to 100.
double BuildCloudNoteText(const TDbSymbModi& note);
// kind: of a layer, "" for the usual one of review notes.
void SetReviewNoteLayer(TDbSymbModi& note, const CString& kind);

// Notes stand in the drawing while the user goes on with them, so that he sees what is finished.
class StandingNote {
 public:
  void Show(const TDbSymbModi& note);  // in place of the one that stood there
  void TakeAway();

 private:
  AcDbObjectId id_;
};
void AddNote(const TDbSymbModi& note);  // a copy of it, to the current space
