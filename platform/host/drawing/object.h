// Objects of a drawing: their ids, how they are opened, filed, copied and closed.
#pragma once

#include <compare>
#include <cstdint>
#include <memory>

#include "platform/host/drawing/runtime_class.h"
#include "platform/host/geometry/array.h"

class AcDbDatabase;
class AcDbObject;
class AcDbDwgFiler;
struct ObjectExtras;
struct resbuf;

namespace AcDb {
enum OpenMode { kForRead = 0, kForWrite = 1, kForNotify = 2 };
enum FilerSeekType { kSeekFromCurrent = 0, kSeekFromStart = 1, kSeekFromEnd = 2 };
enum Visibility { kVisible = 0, kInvisible = 1 };
enum Intersect { kOnBothOperands = 0, kExtendThis = 1, kExtendArg = 2, kExtendBoth = 3 };
}  // namespace AcDb

// Names an object of a drawing for good: after the object is erased or its drawing closed, it simply does not
// open. Ascending ids are the order of creation, also after the drawing was saved and read.
class AcDbObjectId {
 public:
  constexpr AcDbObjectId() = default;
  constexpr AcDbObjectId(uint32_t drawing, uint64_t handle) : value_(uint64_t{drawing} << 40 | handle) {}
  static const AcDbObjectId kNull;

  bool isNull() const { return value_ == 0; }
  bool isValid() const;  // there is such an object, erased or not
  void setNull() { value_ = 0; }
  uint64_t Handle() const { return value_ & ((uint64_t{1} << 40) - 1); }
  AcDbDatabase* database() const;  // null when its drawing is gone
  AcRxClass* objectClass() const;  // null likewise
  friend auto operator<=>(AcDbObjectId, AcDbObjectId) = default;
  uint64_t Value() const { return value_; }
  // Shown by a reference to another drawing: can be read, and stays in the file of that drawing. The handles
  // lie beyond all that files have.
  bool IsFromReference() const { return Handle() >= kFirstFromReference; }
  static constexpr uint64_t kFirstFromReference = uint64_t{3} << 38, kHandles = uint64_t{1} << 40;

 private:
  uint64_t value_ = 0;
};
template <>
struct std::hash<AcDbObjectId> {
  size_t operator()(AcDbObjectId id) const { return std::hash<uint64_t>()(id.Value()); }
};

// What happened to an object of a drawing; told after the last writer closed it.
enum class ObjectChange { Appended, Modified, Erased, Restored };

class AcDbObject : public AcRxObject {
 public:
  VEK_CLASS(AcDbObject)
  AcDbObject();
  AcDbObject(const AcDbObject&) = delete;
  ~AcDbObject() override;

  AcDbObjectId objectId() const { return id_; }  // null while the object is free: in no drawing
  AcDbObjectId id() const { return id_; }
  AcDbObjectId ownerId() const { return owner_; }
  AcDbDatabase* database() const { return id_.database(); }
  bool isErased() const;
  bool isReadEnabled() const;  // both are true for free objects
  bool isWriteEnabled() const;
  void assertReadEnabled() const;
  // Every setter calls it first: stores the old fields for undo, marks the object for redraw. Fails loudly on
  // a resident object that is not open for writing.
  void assertWriteEnabled();

  Acad::ErrorStatus erase(bool erasing = true);  // needs write access
  Acad::ErrorStatus close();                     // deletes a free object
  Acad::ErrorStatus upgradeOpen();
  Acad::ErrorStatus downgradeOpen();

  // A free, complete, independent copy. The caller owns it.
  AcRxObject* clone() const override;
  // Hands every data field to the filer, or takes it from there: id, owner and open state are no fields.
  Acad::ErrorStatus dwgOutFields(AcDbDwgFiler* filer) const;
  Acad::ErrorStatus dwgInFields(AcDbDwgFiler* filer);

  // XData of one application: chain beginning with 1001. The caller frees what xData returns.
  resbuf* xData(const wchar_t* application) const;
  Acad::ErrorStatus setXData(const resbuf* chain);

  // Grows with every change: what was computed from the object may be kept while it stays the same.
  uint32_t ChangeCount() const { return changes_; }

  // The one routine through which clone, copy, undo and drawing files go: names every field once, in a fixed
  // order, in both directions (platform/host/drawing/filer.h). Call the base first.
  virtual void FileFields(AcDbDwgFiler& filer);
  // Files an object that belongs to another one: with what other programs said of it, but for other objects.
  void FilePart(AcDbDwgFiler& filer);
  // Called by the drawing after a change is complete, with the object open for reading; may open and change
  // others, in the same undo step. Changes made in here call no further hooks.
  virtual void Changed(ObjectChange change) { (void)change; }

 protected:
  // Parts of the object go with it: contents of a block, attributes of a reference.
  virtual void subErase(bool erasing) { (void)erasing; }
  // What copies and undo take along beside the fields, which nobody edits.
  virtual void FileBeside(AcDbDwgFiler& filer) { (void)filer; }
  // Puts dependent values right: when the object joins a drawing, and when its writer closes it.
  virtual void subComplete() {}

 private:
  friend class AcDbDatabase;
  friend class AcDbBlockTableRecord;
  friend class DrawingReader;
  friend class ReferenceLoader;
  friend class DrawingWriter;
  void FileAll(AcDbDwgFiler& filer);  // fields, what goes beside them, and XData
  AcDbObjectId id_, owner_;
  int readers_ = 0;
  bool writing_ = false, modified_ = false, erased_ = false, appended_ = false;
  uint32_t undoStep_ = 0;                 // the step that holds its old state
  std::unique_ptr<ObjectExtras> extras_;  // XData and groups of other programs; most objects have none

 protected:
  mutable uint32_t changes_ = 0;
};

// Opens an object; every successful open needs its own close(). A refusal is quiet: null and a status.
Acad::ErrorStatus acdbOpenAcDbObject(AcDbObject*& object, AcDbObjectId id, AcDb::OpenMode mode,
                                     bool erasedToo = false);
template <class T>
Acad::ErrorStatus acdbOpenObject(T*& object, AcDbObjectId id, AcDb::OpenMode mode, bool erasedToo = false) {
  AcDbObject* opened = nullptr;
  object = nullptr;
  const auto status = acdbOpenAcDbObject(opened, id, mode, erasedToo);
  if (status != Acad::eOk) return status;
  object = T::cast(opened);
  if (object) return Acad::eOk;
  opened->close();
  return Acad::eWrongObjectType;
}

// Looks at an object without opening it: drawing, picking and snapping read the live object whoever holds it.
// null when it is erased or gone. Never write through it.
const AcDbObject* LiveObject(AcDbObjectId id);

// Guard: opens in its constructor, closes at scope end, harmless when the object was erased, closed or is
// gone.
template <class T = AcDbObject>
class ObjectGuard {
 public:
  ObjectGuard(AcDbObjectId id, AcDb::OpenMode mode, bool erasedToo = false) : id_(id) {
    acdbOpenObject(object_, id, mode, erasedToo);
  }
  ObjectGuard(const ObjectGuard&) = delete;
  ~ObjectGuard() { Close(); }
  void Close() {
    if (object_ && id_.isValid() && (object_->isReadEnabled() || object_->isWriteEnabled())) object_->close();
    object_ = nullptr;
  }
  T* operator->() const { return object_; }
  T& operator*() const { return *object_; }
  T* Get() const { return object_; }
  operator T*() const { return object_; }

 private:
  AcDbObjectId id_;
  T* object_ = nullptr;
};
