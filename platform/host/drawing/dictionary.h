// Dictionaries: objects under names that are no table records, such as groups, layouts and the settings of
// other makers.
#pragma once

#include <map>
#include <set>

#include "platform/host/drawing/object.h"

class AcDbDictionaryIterator;

class AcDbDictionary : public AcDbObject {
 public:
  VEK_CLASS(AcDbDictionary)
  Acad::ErrorStatus getAt(const wchar_t* name, AcDbObjectId& id) const;
  template <class Object>
  Acad::ErrorStatus getAt(const wchar_t* name, Object*& object, AcDb::OpenMode mode) const {
    AcDbObjectId id;
    object = nullptr;
    const auto status = getAt(name, id);
    return status == Acad::eOk ? acdbOpenObject(object, id, mode) : status;
  }
  bool has(const wchar_t* name) const;
  // Takes the object over; it stays open for writing until closed. The name *U (or any *X) becomes a new one:
  // *A1, *A2. An object that stands there already is erased.
  Acad::ErrorStatus setAt(const wchar_t* name, AcDbObject* object, AcDbObjectId& id);
  Acad::ErrorStatus remove(const wchar_t* name);  // the object is erased
  AcDbDictionaryIterator* newIterator() const;  // names and ids in the order of names; the caller deletes it
  std::vector<std::pair<CString, AcDbObjectId>> Entries() const;  // without erased ones
  void FileFields(AcDbDwgFiler& filer) override;

 private:
  friend class AcDbDatabase;
  friend class DrawingReader;
  friend class DrawingWriter;
  std::vector<std::pair<CString, AcDbObjectId>> entries_;
  bool ownsEntries_ = false;      // they go with the dictionary when another program erases it
  std::set<AcDbObjectId> owned_;  // as some entries of others do
  int cloning_ = 1;               // what other programs do when names meet
};

class AcDbDictionaryIterator {
 public:
  explicit AcDbDictionaryIterator(const AcDbDictionary& dictionary) : entries_(dictionary.Entries()) {}
  bool done() const { return index_ >= entries_.size(); }
  bool next() { return ++index_, !done(); }
  const wchar_t* name() const { return entries_[index_].first; }
  AcDbObjectId objectId() const { return entries_[index_].second; }

 private:
  std::vector<std::pair<CString, AcDbObjectId>> entries_;
  size_t index_ = 0;
};

// Entities that are picked together. Groups may nest.
class AcDbGroup : public AcDbObject {
 public:
  VEK_CLASS(AcDbGroup)
  explicit AcDbGroup(const wchar_t* description = L"") : description_(description) {}
  bool isSelectable() const { return selectable_; }
  Acad::ErrorStatus setSelectable(bool selectable);
  Acad::ErrorStatus append(AcDbObjectId member);
  Acad::ErrorStatus append(const AcDbObjectIdArray& members);
  AcDbObjectIdArray allEntityIds() const;            // members that still exist
  Acad::ErrorStatus setLinetypeScale(double scale);  // of all members
  void FileFields(AcDbDwgFiler& filer) override;

 private:
  CString description_;
  bool selectable_ = true, unnamed_ = false;
  std::vector<AcDbObjectId> members_;
};
