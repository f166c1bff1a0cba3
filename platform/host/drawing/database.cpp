// The store of a drawing's objects: ids, opening and closing, notices.
#include "platform/host/drawing/database.h"

#include <algorithm>
#include <stdexcept>
#include <unordered_set>

#include "platform/host/drawing/database_state.h"
#include "platform/host/drawing/refused_changes.h"
#include "platform/host/entities/block_reference.h"

// Keeps each drawing's objects under their handles and controls who may read or change them. An id
// carries the number of its drawing and a handle, and every lookup goes through the list of
// drawings to the object. An object may have many readers but only one writer, and changes are
// recorded before they happen. When writing ends, the object's hook runs first, then the listeners
// hear of the change, and a reference changes along with its attributes. A version counter shared
// by all drawings tells when definitions must be drawn afresh.
VEK_CLASS_BODY(DrawingHeader, AcDbObject, nullptr)

namespace {

// By number; a place is never used again, so that ids of a closed drawing stay unknown.
std::vector<AcDbDatabase*>& Drawings() {
  // Place 0 stays empty, so that a null id finds no drawing.
  static std::vector<AcDbDatabase*> drawings(1);
  return drawings;
}
AcDbDatabase* DrawingOf(AcDbObjectId id) {
  // The bits from 40 up hold the number: a value of 2 * 2^40 + 5 belongs to drawing 2.
  const auto number = id.Value() >> 40;
  return number < Drawings().size() ? Drawings()[number] : nullptr;
}

uint64_t theDefinitionsVersion = 1;
// A set, so that an object refused several times counts once.
std::unordered_set<AcDbObjectId> refusedChanges;

// Attributes go with a reference that is being changed, whatever layer they are on.
bool GoesWithReference(const AcDbObject& object) {
  const auto* const reference = AcDbBlockReference::cast(LiveObject(object.ownerId()));
  return reference && reference->isWriteEnabled();
}

// Styles and definitions are drawn by others, which must then be drawn afresh.
void NoteDefinitionChange(const AcDbObject& object) {
  if (object.isKindOf(AcDbEntity::desc())) {
    const auto* const block = AcDbBlockTableRecord::cast(LiveObject(object.ownerId()));
    // An entity matters only inside a block, and only if TakeDrawn says so; other entities leave
    // the version alone.
    if (block && block->TakeDrawn()) theDefinitionsVersion++;
  } else if (object.isKindOf(AcDbSymbolTableRecord::desc()) &&
             !object.isKindOf(AcDbLayerTableRecord::desc())) {
    theDefinitionsVersion++;
  }
}

}  // namespace

// Only entities can be on a locked layer; records and other objects always give false.
bool IsOnLockedLayer(const AcDbObject& object) {
  const auto* const entity = AcDbEntity::cast(&object);
  if (!entity) return false;
  const auto* const layer = AcDbLayerTableRecord::cast(LiveObject(entity->layerId()));
  return layer && layer->isLocked();
}

int TakeRefusedChanges() {
  // Taking also empties the set, so the next call counts only what was refused since.
  return static_cast<int>(std::exchange(refusedChanges, {}).size());
}

AcDbDatabase* AcDbObjectId::database() const {
  return DrawingOf(*this);
}

bool AcDbObjectId::isValid() const {
  const auto* const drawing = DrawingOf(*this);
  // An erased object still counts as valid, since it can be restored. LiveObject is the stricter
  // question.
  return drawing && drawing->FindObject(*this);
}

AcRxClass* AcDbObjectId::objectClass() const {
  const auto* const drawing = DrawingOf(*this);
  const auto* const object = drawing ? drawing->FindObject(*this) : nullptr;
  return object ? object->isA() : nullptr;
}

// Looks without opening: no reader is counted, so nothing keeps the object from being changed or
// erased while the pointer is in use.
const AcDbObject* LiveObject(AcDbObjectId id) {
  const auto* const drawing = DrawingOf(id);
  const auto* const object = drawing ? drawing->FindObject(id) : nullptr;
  return object && !object->isErased() ? object : nullptr;
}

AcDbObject* AcDbDatabase::FindObject(AcDbObjectId id) const {
  return state_->Find(id.Handle());
}

// The number is taken before the list grows, so it is the index of the place added next.
AcDbDatabase::AcDbDatabase(bool buildDefault, bool) : number_(Drawings().size()), state_(new State) {
  Drawings().emplace_back();
  Register();
  // The header stands in no table and in no file: its handle is beyond all that do.
  constexpr uint64_t kHeaderHandle = AcDbObjectId::kFirstFromReference - 1;
  state_->header = state_->Adopt(std::make_unique<DrawingHeader>(), kHeaderHandle, {});
  // Adopting the header has pushed the next handle beyond its own high one; ordinary objects start
  // at 1 again.
  state_->nextHandle = 1;
  if (!buildDefault) return;
  state_->Complete();
  setInsunits(kMillimetres);
}

// Links both directions. It must come before the first Adopt, which takes the number from the
// state's drawing.
void AcDbDatabase::Register() {
  Drawings()[number_] = this;
  state_->drawing = this;
}

AcDbDatabase::~AcDbDatabase() {
  // Listeners hear of it while all ids still lead to their objects. The loop runs over a copy
  // because a listener may remove itself in the call.
  for (auto* const listener : std::vector(state_->listeners)) listener->DatabaseClosing(this);
  auto* const services = acdbHostApplicationServices();
  if (services->workingDatabase() == this) services->setWorkingDatabase(nullptr);
  Drawings()[number_] = nullptr;
}

AcDbHostApplicationServices* acdbHostApplicationServices() {
  static AcDbHostApplicationServices services;
  return &services;
}

AcDbObjectId AcDbDatabase::State::Adopt(std::unique_ptr<AcDbObject> object, uint64_t handle,
                                        AcDbObjectId owner) {
  object->id_ = {drawing->number_, handle};
  object->owner_ = owner;
  // Handles in the remaining groups mean something only in the drawing they came from; elsewhere
  // the same number could name an unrelated object.
  if (object->extras_ && object->extras_->restDrawing != drawing->number_)
    std::erase_if(object->extras_->rest, [](const FileGroup& group) { return IsHandleGroup(group.group); });
  const auto id = object->id_;
  objects[handle] = std::move(object);
  // Objects may come with handles of their own: with 10 next, handle 80 makes it 81, and a later
  // handle 20 leaves it at 81.
  nextHandle = std::max(nextHandle, handle + 1);
  return id;
}

// The drawing owns the object only on success; after an error it still belongs to the caller. A
// new object stays open for writing until it is closed.
Acad::ErrorStatus AcDbDatabase::AddObject(AcDbObjectId& id, AcDbObject* object, AcDbObjectId owner) {
  id.setNull();
  if (!object) return Acad::eNullObjectPointer;
  if (!object->objectId().isNull()) return Acad::eAlreadyInDb;
  id = state_->Adopt(std::unique_ptr<AcDbObject>(object), state_->nextHandle, owner);
  // Marked as modified from the start, so that closing it reports an appended object even if no
  // field is set afterwards.
  object->writing_ = object->modified_ = object->appended_ = true;
  state_->writing.push_back(id);
  state_->Record(*object, false);
  state_->NoteOwn(id);
  return Acad::eOk;
}

Acad::ErrorStatus acdbOpenAcDbObject(AcDbObject*& object, AcDbObjectId id, AcDb::OpenMode mode,
                                     bool erasedToo) {
  object = nullptr;
  if (id.isNull()) return Acad::eNullObjectId;
  auto* const drawing = DrawingOf(id);
  return drawing ? drawing->Open(object, id, mode, erasedToo) : Acad::eUnknownHandle;
}

Acad::ErrorStatus AcDbDatabase::Open(AcDbObject*& object, AcDbObjectId id, AcDb::OpenMode mode,
                                     bool erasedToo) {
  auto* const found = FindObject(id);
  if (!found) return Acad::eUnknownHandle;
  if (found->erased_ && !erasedToo) return Acad::eWasErased;
  // Reading is possible at any time, even while another writes and for objects of external
  // references.
  if (mode != AcDb::kForWrite) {
    found->readers_++;
    object = found;
    return Acad::eOk;
  }
  if (id.IsFromReference()) return Acad::eFromExternalReference;
  if (found->writing_) return Acad::eWasOpenForWrite;
  // Not even the caller's own reading access may be open here; upgradeOpen exists for that.
  if (found->readers_ > 0) return Acad::eWasOpenForRead;
  // A command goes on working on what it has made itself: a preview must go again, a dragged entity get to
  // its place. And what hooks put right the user has not touched.
  const bool isOwn = state_->inHook || state_->own.count(id.Handle());
  if (!isOwn && IsOnLockedLayer(*found) && !GoesWithReference(*found)) {
    // Remembered, so that the number of refused objects can be told afterwards.
    refusedChanges.insert(id);
    return Acad::eOnLockedLayer;
  }
  found->writing_ = true;
  state_->writing.push_back(id);
  state_->NoteOwn(id);
  object = found;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbObject::upgradeOpen() {
  if (id_.isNull() || writing_) return Acad::eOk;
  // The one reader must be the caller itself. With two, the other would see the object change
  // under its eyes.
  if (readers_ != 1) return readers_ ? Acad::eWasOpenForRead : Acad::eNotOpenForRead;
  // Open refuses writing as long as a reader is counted, so the own access is given up first and
  // put back if opening fails.
  readers_ = 0;
  AcDbObject* same = nullptr;
  const auto status = database()->Open(same, id_, AcDb::kForWrite, true);
  if (status != Acad::eOk) readers_ = 1;
  return status;
}

Acad::ErrorStatus AcDbObject::downgradeOpen() {
  if (id_.isNull()) return Acad::eOk;
  if (!writing_) return readers_ ? Acad::eOk : Acad::eNotOpenForWrite;
  // Counted as a reader before writing ends, so that no hook or listener can open the object for
  // writing in between.
  readers_++;
  database()->state_->EndWriting(*this);
  return Acad::eOk;
}

Acad::ErrorStatus AcDbObject::close() {
  if (id_.isNull()) {
    // An object outside any drawing belongs to whoever made it and is deleted here; the pointer
    // must not be used afterwards.
    delete this;
    return Acad::eOk;
  }
  // Whoever reads what another writes closes first: the writer's access stays.
  if (readers_ > 0) {
    readers_--;
    return Acad::eOk;
  }
  if (!writing_) return Acad::eNotOpenForRead;
  database()->state_->EndWriting(*this);
  return Acad::eOk;
}

// Must be called before a field changes, since what is recorded is the state at this moment.
// Objects outside a drawing only count the change.
void AcDbObject::assertWriteEnabled() {
  changes_++;
  if (id_.isNull()) return;
  if (!writing_)
    throw std::logic_error(ToUtf8(isA()->name()) + " is changed while it is not open for writing");
  database()->state_->Record(*this, true);
  // Once for each opening: the mark stays until writing ends. New objects carry it already and so
  // do not pass here.
  if (!modified_) NoteDefinitionChange(*this);
  modified_ = true;
}

Acad::ErrorStatus AcDbObject::erase(bool erasing) {
  if (id_.isNull()) return Acad::eNotInDatabase;
  if (!writing_) return Acad::eNotOpenForWrite;
  // Erasing twice is an error, restoring what is not erased is not.
  if (erased_ == erasing) return erasing ? Acad::eWasErased : Acad::eOk;
  if (const auto* const record = AcDbSymbolTableRecord::cast(this); record && record->isDependent())
    return Acad::eFromExternalReference;
  // Comes before the mark is set, so that the record still shows the object as it was.
  assertWriteEnabled();
  erased_ = erasing;
  subErase(erasing);
  return Acad::eOk;
}

// Parts go with their whole, whoever reads them and whatever layer they are on.
void AcDbDatabase::EraseOwned(AcDbObjectId id, bool erasing) {
  auto* const object = FindObject(id);
  if (!object || object->erased_ == erasing) return;
  // Recorded here directly, because the part need not be open for writing, which
  // assertWriteEnabled demands.
  state_->Record(*object, true);
  object->changes_++;
  object->erased_ = erasing;
  object->subErase(erasing);
  if (!object->writing_) state_->Tell(*object, erasing ? ObjectChange::Erased : ObjectChange::Restored);
}

void AcDbDatabase::State::EndWriting(AcDbObject& object) {
  // The object may still change its own fields here, as it counts as open for writing until the
  // next line.
  if (object.modified_ && !object.erased_) object.subComplete();
  object.writing_ = false;
  // Searched from the back, where the latest openings stand. The base of a reverse iterator lies
  // one place behind its element, hence the step on before erasing.
  const auto open = std::find(writing.rbegin(), writing.rend(), object.id_);
  if (open != writing.rend()) writing.erase(std::next(open).base());
  // Both marks are cleared before anyone is told, so a hook or listener that opens the object
  // again starts with fresh ones.
  const bool appended = std::exchange(object.appended_, false),
             modified = std::exchange(object.modified_, false);
  // Opening without a change stays silent, and so does an object that was made and erased within
  // one opening.
  if (!modified || (appended && object.erased_)) return;
  const auto change = appended         ? ObjectChange::Appended
                      : object.erased_ ? ObjectChange::Erased
                                       : ObjectChange::Modified;
  CallHook(object, change);
  Tell(object, change);
}

void AcDbDatabase::State::CallHook(AcDbObject& object, ObjectChange change) {
  // What a hook changes calls no further hooks, which could otherwise set each other off without
  // end. Listeners still hear of it.
  if (inHook) return;
  struct Scope {  // a hook may throw when its command is aborted
    AcDbDatabase::State& state;
    AcDbObject& object;
    Scope(AcDbDatabase::State& state, AcDbObject& object) : state(state), object(object) {
      state.inHook = true;
      // The extra reader keeps the object from being opened for writing while its own hook runs.
      object.readers_++;
    }
    ~Scope() {
      object.readers_--;
      state.inHook = false;
    }
  } scope(*this, object);
  object.Changed(change);
}

void AcDbDatabase::State::Tell(AcDbObject& object, ObjectChange change) {
  // Nothing shows a new record yet.
  if (change != ObjectChange::Appended || object.isKindOf(AcDbEntity::desc())) NoteDefinitionChange(object);
  // A copy again, as listeners may come or go during the call.
  for (auto* const listener : std::vector(listeners)) listener->ObjectChanged(object.id_, change);
  // A reference draws its attributes: it changes with them.
  auto* const reference = AcDbBlockReference::cast(drawing->FindObject(object.owner_));
  if (!reference) return;
  reference->changes_++;
  // A reference that is being written is left out here; only its count of changes goes up.
  if (!reference->writing_ && !reference->erased_) Tell(*reference, ObjectChange::Modified);
}

void AcDbDatabase::AddListener(DatabaseListener* listener) {
  // The list holds bare pointers, so a listener must be removed before it is destroyed.
  state_->listeners.push_back(listener);
}
void AcDbDatabase::RemoveListener(DatabaseListener* listener) {
  std::erase(state_->listeners, listener);
}
const std::vector<AcDbObjectId>& AcDbDatabase::OpenForWriting() const {
  // This is the living list: it changes with each opening and closing, so whoever closes objects
  // while going through it needs a copy.
  return state_->writing;
}

void AcDbDatabase::TellAppended(AcDbObjectId entity) {
  for (auto* const listener : std::vector(state_->listeners)) listener->EntityAppended(entity);
}

int AcDbDatabase::CloseAll() {
  int count = 0;
  for (auto& [handle, object] : state_->objects) {
    // Counts objects, not accesses: one with three readers adds 1.
    count += object->readers_ > 0 || object->writing_;
    object->readers_ = 0;
  }
  while (!state_->writing.empty()) state_->EndWriting(*FindObject(state_->writing.back()));
  return count;
}

uint64_t AcDbDatabase::DefinitionsVersion() {
  return theDefinitionsVersion;
}
void AcDbDatabase::RenewDefinitions() {
  theDefinitionsVersion++;
}

namespace {

// Asks objects for the ids they refer to.
class ReferenceCollector : public AcDbDwgFiler {
 public:
  // Only ids entered here beforehand are counted; all other references are passed over.
  std::unordered_map<AcDbObjectId, unsigned> counts;
  // Objects file themselves as if for writing, so their fields are only looked at.
  bool IsReading() const override { return false; }

 protected:
  void Real(const char*, int, double&) override {}
  void Integer(const char*, int, long long&) override {}
  void Text(const char*, int, CString&) override {}
  void Point(const char*, int, AcGePoint3d&) override {}
  void Reference(const char*, int, AcDbObjectId& value) override {
    const auto found = counts.find(value);
    if (found != counts.end()) found->second++;
  }
};

}  // namespace

Acad::ErrorStatus AcDbDatabase::countHardReferences(const AcDbObjectIdArray& ids, unsigned* counts) const {
  ReferenceCollector collector;
  for (const auto id : ids) collector.counts[id] = 0;
  // One pass over the whole drawing serves all ids. Erased objects do not count as users.
  for (const auto& [handle, object] : state_->objects)
    if (!object->isErased()) object->FileAll(collector);
  // The caller provides room for as many numbers as there are ids. An id that stands twice gets
  // the same count in both places.
  for (int i = 0; i < ids.length(); i++) counts[i] = collector.counts[ids[i]];
  return Acad::eOk;
}

int acdbRegApp(const wchar_t* application) {
  auto* const drawing = acdbHostApplicationServices()->workingDatabase();
  AcDbRegAppTable* table = nullptr;
  if (!drawing || drawing->getSymbolTable(table, AcDb::kForWrite) != Acad::eOk) return RTERROR;
  Acad::ErrorStatus status = Acad::eOk;
  // A name that is registered already counts as success.
  if (!table->has(application)) {
    auto* const record = new AcDbRegAppTableRecord;
    status = record->setName(application);
    if (status == Acad::eOk) status = table->add(record);
    if (status == Acad::eOk) drawing->KeepAtUndo(record->id());
    // If naming or adding failed, the record is in no drawing and close deletes it; otherwise this
    // ends its writing.
    record->close();
  }
  table->close();
  return status == Acad::eOk ? RTNORM : RTERROR;
}
