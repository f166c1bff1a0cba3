// Undo and redo: a step holds what each object was before its first change in that step.
#include <algorithm>

#include "platform/host/drawing/database_state.h"
#include "platform/host/drawing/step_watchers.h"

// Groups changes into steps that can be undone and redone. The outermost undoBegin opens a step,
// Record stores each object before its first change there, and the matching undoEnd tells the
// watchers and drops what left no change. Undo and redo are the same move between two stacks:
// MoveStep swaps the recorded state with the present one, so the step is ready for the way back.
// Record must therefore run before the object changes.
void AcDbDatabase::State::Record(AcDbObject& object, bool existed) {
  if (undoDepth == 0) return;
  steps.back().onlySwitchesSpace = false;
  if (object.undoStep_ == stepNumber) return;
  object.undoStep_ = stepNumber;
  // An object just made counts as erased before, without fields, so undoing its step erases it.
  UndoRecord record{object.id_, existed, !existed || object.erased_, nullptr};
  if (existed) {
    record.fields = std::make_unique<AcDbDeepCloneFiler>();
    object.FileAll(*record.fields);
  }
  steps.back().push_back(std::move(record));
}

void AcDbDatabase::State::NoteOwn(AcDbObjectId id) {
  if (undoDepth > 0 && !inHook) own.insert(id.Handle());
}

// Takes out only entities that nobody has open. They are grouped by owner so that each block
// forgets its own in one go, before they leave the table of objects.
void AcDbDatabase::State::Purge(const std::vector<AcDbObject*>& made) {
  std::unordered_map<AcDbObjectId, std::unordered_set<AcDbObjectId>> gone;  // by what holds them
  for (const auto* const object : made)
    if (!object->isReadEnabled() && object->isKindOf(AcDbEntity::desc()))
      gone[object->owner_].insert(object->id_);
  for (const auto& [owner, entities] : gone) {
    if (auto* const block = AcDbBlockTableRecord::cast(Find(owner.Handle()))) block->Forget(entities);
    for (const auto id : entities) objects.erase(id.Handle());
  }
}

bool AcDbDatabase::InUndoGroup() const {
  return state_->undoDepth > 0;
}

uint64_t AcDbDatabase::UndoStep() const {
  return state_->stepNumber;
}

// Only the outermost call opens a step, so the commands of nested calls are ignored.
void AcDbDatabase::undoBegin(const CString& command) {
  if (state_->undoDepth++ > 0) return;
  state_->stepNumber++;
  state_->steps.emplace_back().command = command;
}

CString AcDbDatabase::LatestStep() const {
  return state_->steps.empty() ? CString() : state_->steps.back().command;
}

void AcDbDatabase::State::TellStepEnds() {
  std::vector<ChangedObject> changed;
  for (const auto& record : steps.back()) {
    const auto* const object = drawing->FindObject(record.id);
    // What was made and erased within the step is left out. For a made object the watcher gets
    // null as its old fields.
    if (object && (!object->erased_ || record.fields)) changed.push_back({*object, record.fields.get()});
  }
  for (const auto watcher : StepWatchers()) watcher(*drawing, changed);
}

void AcDbDatabase::undoEnd() {
  // Both run while the group is still open, so what they change is recorded in this same step.
  // Fields come last, so texts that watchers changed count too.
  if (state_->undoDepth == 1) state_->TellStepEnds(), state_->DropOldFields();
  if (state_->undoDepth == 0 || --state_->undoDepth > 0) return;
  state_->own.clear();
  auto& step = state_->steps.back();
  // Entities that came and went within the step leave no trace.
  std::vector<AcDbObject*> gone;
  std::erase_if(step, [&](const State::UndoRecord& record) {
    if (record.existed) return false;
    auto* const object = FindObject(record.id);
    if (!object || !object->erased_) return false;
    gone.push_back(object);
    return true;
  });
  state_->Purge(gone);
  // An object recorded but left with the same fields is no change; a step of such records is
  // removed below.
  const bool hasChanges = std::any_of(step.begin(), step.end(), [this](const State::UndoRecord& record) {
    auto* const object = FindObject(record.id);
    if (!object) return false;
    if (!record.existed || object->erased_ != record.erased) return true;
    AcDbDeepCloneFiler fields;
    object->FileAll(fields);
    return !fields.HoldsSameAs(*record.fields);
  });
  if ((hasChanges && !step.onlySwitchesSpace) || step.keeps)
    state_->ForgetUndone();  // what stays may have the name of something undone
  if (!hasChanges) state_->steps.pop_back();
}

void AcDbDatabase::KeepAtUndo(AcDbObjectId made) {
  if (state_->undoDepth == 0) return;
  auto& step = state_->steps.back();
  const auto record =
      std::find_if(step.rbegin(), step.rend(), [&](const auto& entry) { return entry.id == made; });
  if (record == step.rend() || record->existed) return;
  step.erase(std::next(record).base());
  // It looks unrecorded again, so a later change in this step gets a record of its own.
  FindObject(made)->undoStep_ = 0;
  step.keeps = true;
}

bool AcDbDatabase::undoBack() {
  return state_->MoveStep(state_->steps, state_->undone);
}

bool AcDbDatabase::redo() {
  return state_->MoveStep(state_->undone, state_->steps);
}

// For an object made in the step, undo swaps in erased and tells Erased; redo swaps it back and
// tells Restored.
bool AcDbDatabase::State::MoveStep(std::vector<UndoStep>& from, std::vector<UndoStep>& to) {
  if (undoDepth > 0 || from.empty()) return false;
  auto& step = to.emplace_back(std::move(from.back()));
  from.pop_back();
  std::reverse(step.begin(), step.end());  // what changed last is put back first
  std::vector<std::pair<AcDbObject*, ObjectChange>> changes;
  for (auto& record : step) {
    auto* const object = Find(record.id.Handle());
    if (!object) continue;
    std::swap(object->erased_, record.erased);
    object->changes_++;
    if (record.fields) {
      // The present fields must be saved before the old ones are read in over them.
      auto now = std::make_unique<AcDbDeepCloneFiler>();
      object->FileAll(*now);
      record.fields->seek(0, AcDb::kSeekFromStart);
      object->FileAll(*record.fields);
      record.fields = std::move(now);
    }
    // Erased before and after: for listeners nothing happened.
    if (record.erased && object->erased_) continue;
    changes.emplace_back(object, object->erased_ ? ObjectChange::Erased
                                 : record.erased ? ObjectChange::Restored
                                                 : ObjectChange::Modified);
  }
  // Only now everything is as it was: hooks would change it again, listeners may look.
  for (const auto& [object, change] : changes) Tell(*object, change);
  return true;
}

// What these steps had made cannot come back any more.
void AcDbDatabase::State::ForgetUndone() {
  std::vector<AcDbObject*> gone;
  for (const auto& step : undone)
    for (const auto& record : step)
      if (auto* const object = Find(record.id.Handle()); object && !record.existed && object->erased_)
        gone.push_back(object);
  // Purge comes first, while the undone steps still say which objects they had made.
  Purge(gone);
  undone.clear();
}
