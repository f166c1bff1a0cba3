// Dictionaries and groups.
#include "platform/host/drawing/dictionary.h"

#include <algorithm>

#include "platform/host/drawing/database.h"
#include "platform/host/drawing/filer.h"

VEK_CLASS_BODY(AcDbDictionary, AcDbObject, L"DICTIONARY")
VEK_CLASS_BODY(AcDbGroup, AcDbObject, L"GROUP")

Acad::ErrorStatus AcDbDictionary::getAt(const wchar_t* name, AcDbObjectId& id) const {
  // Cleared first, so that the id is null whenever the name is not found. Names are compared
  // without regard to case.
  id.setNull();
  // The newest first: an older object of that name was erased.
  for (auto entry = entries_.rbegin(); entry != entries_.rend(); ++entry)
    if (LiveObject(entry->second) && entry->first.CompareNoCase(name) == 0) {
      id = entry->second;
      return Acad::eOk;
    }
  return Acad::eKeyNotFound;
}

bool AcDbDictionary::has(const wchar_t* name) const {
  AcDbObjectId id;
  return getAt(name, id) == Acad::eOk;
}

Acad::ErrorStatus AcDbDictionary::setAt(const wchar_t* name, AcDbObject* object, AcDbObjectId& id) {
  id.setNull();
  CString key(name);
  if (key.IsEmpty()) return Acad::eInvalidKey;
  if (!isWriteEnabled() || objectId().isNull()) return Acad::eNotOpenForWrite;
  // A name that begins with * is replaced by the first free one: with *A1 and *A2 in use it
  // becomes *A3. Numbers of erased objects are used again.
  if (key.GetAt(0) == L'*') {
    int number = 0;
    do key.Format(L"*A%d", ++number);
    while (has(key));
  }
  // Looked up before the new object goes in, but erased only after that has worked, so a failed
  // AddObject leaves the old object in place.
  AcDbObjectId old;
  getAt(key, old);
  const auto status = database()->AddObject(id, object, objectId());
  if (status != Acad::eOk) return status;
  if (!old.isNull()) database()->EraseOwned(old, true);
  // The old entry stays in the list, and the new one must come last because getAt searches from
  // the end. When undo takes the new object away and revives the old one, the same name leads to
  // the old one again.
  entries_.emplace_back(key, id);
  return Acad::eOk;
}

// Erases the object and leaves the entry, so the name works again if the erasing is taken back.
Acad::ErrorStatus AcDbDictionary::remove(const wchar_t* name) {
  AcDbObjectId id;
  const auto status = getAt(name, id);
  if (status == Acad::eOk) database()->EraseOwned(id, true);
  return status;
}

std::vector<std::pair<CString, AcDbObjectId>> AcDbDictionary::Entries() const {
  std::vector<std::pair<CString, AcDbObjectId>> live;
  for (const auto& entry : entries_)
    if (LiveObject(entry.second)) live.push_back(entry);
  std::sort(live.begin(), live.end());
  return live;
}

// The caller owns the iterator and must delete it.
AcDbDictionaryIterator* AcDbDictionary::newIterator() const {
  return new AcDbDictionaryIterator(*this);
}

void AcDbDictionary::FileFields(AcDbDwgFiler& filer) {
  AcDbObject::FileFields(filer);
  if (!filer.IsDrawingFile()) return;  // entries come and go with their objects, also by undo
  filer.Subclass("AcDbDictionary");
  filer.Optional("ownsEntries", 280, ownsEntries_, false);
  filer.Field("cloning", 281, cloning_);
  // A copy, so that entries of erased objects are left out of the file but stay here for undo.
  auto entries = entries_;
  if (!filer.IsReading()) std::erase_if(entries, [](const auto& entry) { return !LiveObject(entry.second); });
  filer.OpenList("entries", 3, entries, [&](auto& entry) {
    filer.Field("name", 3, entry.first);
    if (!filer.IsReading())
      return filer.Field("object", ownsEntries_ || owned_.contains(entry.second) ? 360 : 350, entry.second);
    // An entry comes with code 350 or 360. If 350 gives no id, 360 is tried and the id is
    // remembered in owned_, so that writing uses 360 for it again even when ownsEntries_ is false.
    filer.Field("object", 350, entry.second);
    if (!entry.second.isNull()) return;
    filer.Field("object", 360, entry.second);
    owned_.insert(entry.second);
  });
  if (filer.IsReading()) entries_ = entries;
}

Acad::ErrorStatus AcDbGroup::setSelectable(bool selectable) {
  assertWriteEnabled();
  selectable_ = selectable;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbGroup::append(AcDbObjectId member) {
  if (member.isNull()) return Acad::eNullObjectId;
  assertWriteEnabled();
  members_.push_back(member);
  return Acad::eOk;
}

// Stops at the first id that is refused; those before it remain in the group.
Acad::ErrorStatus AcDbGroup::append(const AcDbObjectIdArray& members) {
  for (const auto member : members)
    if (const auto status = append(member); status != Acad::eOk) return status;
  return Acad::eOk;
}

// Erased members are passed over but keep their place in members_, so they are back once undo
// revives them.
AcDbObjectIdArray AcDbGroup::allEntityIds() const {
  AcDbObjectIdArray live;
  for (const auto member : members_)
    if (LiveObject(member)) live.append(member);
  return live;
}

// Changes the members, not the group. Those that cannot be opened for writing, such as erased ones
// or ones on a locked layer, are skipped, and the result is still eOk.
Acad::ErrorStatus AcDbGroup::setLinetypeScale(double scale) {
  if (scale <= 0) return Acad::eInvalidInput;
  for (const auto member : members_)
    if (ObjectGuard<AcDbEntity> entity(member, AcDb::kForWrite); entity) entity->setLinetypeScale(scale);
  return Acad::eOk;
}

void AcDbGroup::FileFields(AcDbDwgFiler& filer) {
  AcDbObject::FileFields(filer);
  filer.Subclass("AcDbGroup");
  filer.Field("description", 300, description_);
  filer.Field("unnamed", 70, unnamed_);
  filer.Field("selectable", 71, selectable_);
  // Unlike a dictionary's entries, the members also go through copying and undo, with erased ones
  // included. Those are left out just when a drawing file is written, and then the shortened copy
  // must not replace members_.
  auto members = members_;
  const bool toFile = filer.IsDrawingFile() && !filer.IsReading();
  if (toFile) std::erase_if(members, [](AcDbObjectId member) { return !LiveObject(member); });
  filer.OpenList("members", 340, members, [&](AcDbObjectId& member) { filer.Field("member", 340, member); });
  if (!toFile) members_ = members;
}
