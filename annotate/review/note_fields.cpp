// What the dialogs and commands of review notes share.
#include "annotate/review/note_fields.h"

#include <algorithm>

#include "platform/host/drawing/database.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/shown_entities.h"

// Selects review notes, translates their alignments, sizes and layers them, and puts copies of
// them in the drawing. The alignment functions work on indices into noteAlignments. AddNote and
// StandingNote share AddCopy, so the caller keeps his own note; StandingNote also remembers the id
// of its copy, in order to replace or erase it.
TRBList ReviewNoteFilter() {
  return TRBList(0, L"VEK_MODI");
}

TPickEntSet AllReviewNotes() {
  TPickEntSet notes;
  notes.Get(L"X", {}, {}, ReviewNoteFilter());
  return notes;
}

TPickEntSet ListedReviewNotes() {
  TPickEntSet notes = AllReviewNotes();
  // Backwards, because removing an entry moves up those behind it.
  for (int i = notes.Length() - 1; i >= 0; i--)
    if (const auto* const note = AcDbEntity::cast(LiveObject(notes[i]));
        note && IsHiddenLayer(note->layerId()))
      notes.Remove(i);
  return notes;
}

int IndexOfAlignment(int code, int missing) {
  for (int i = 0; i < static_cast<int>(std::size(noteAlignments)); i++)
    if (noteAlignments[i].code == code) return i;
  return missing;
}

void ExchangeAlignment(const SettingsExchange& stored, const wchar_t* key, int& index) {
  // index must be valid on entry, as its name is the default. A stored name that matches none
  // gives 0.
  CString name = noteAlignments[index].name;
  stored.Value(key, name);
  index = 0;
  for (int i = 0; i < static_cast<int>(std::size(noteAlignments)); i++)
    if (name == noteAlignments[i].name) index = i;
}

double BuildCloudNoteText(const TDbSymbModi& note) {
  TDbMText text;
  text.SetText(note.BlockText());
  text.SetStyleId(note.GetTextStyleId());
  text.SetHeight(note.GetTextHeight(), kPaper);
  const double width = text.GetShowWidth() / text.GetPScale();
  // Goes to the next step of ten above the width: 34 gives 40, 40 gives 50, and 120 is held at
  // 100.
  return std::min(10 * (1 + std::floor(width / 10)), 100.0);
}

void SetReviewNoteLayer(TDbSymbModi& note, const CString& kind) {
  if (!g_bTextDefaultLayer) {
    note.setLayer(acdbHostApplicationServices()->workingDatabase()->clayer());
    return;
  }
  AcDbObjectId layer;
  TDPtrList<CString> names(1);
  // A kind that does not lead to exactly one layer name falls back to the usual layer below.
  if (!kind.IsEmpty() && GetSpecialLayersName(kind, names) == 1) layer = InitLayer(names[0], 0);
  note.setLayer(layer.isNull() ? InitLayer(LAY_MODI_DIM, 1) : layer);
}

static AcDbObjectId AddCopy(const TDbSymbModi& note) {
  auto copy = std::unique_ptr<AcDbEntity>(static_cast<AcDbEntity*>(note.clone()));
  const AcDbObjectId id = VekExport::AddToCurrentSpace(copy.get());
  // Once added, the copy belongs to the database; if adding fails, the pointer still deletes it.
  if (!id.isNull()) copy.release();
  return id;
}

void AddNote(const TDbSymbModi& note) {
  AddCopy(note);
}

void StandingNote::Show(const TDbSymbModi& note) {
  TakeAway();
  id_ = AddCopy(note);
}

void StandingNote::TakeAway() {
  const ObjectGuard<TDbSymbModi> note(id_, AcDb::kForWrite);
  if (note) note->erase();
  // Forgets the id, so that a second call has nothing to erase.
  id_ = AcDbObjectId();
}
