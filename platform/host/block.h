// Blocks and spaces: definitions that hold entities in drawing order.
#pragma once

#include "platform/host/tables.h"

class AcDbEntity;
class AcDbBlockTableRecordIterator;

class AcDbBlockTableRecord : public AcDbSymbolTableRecord {
 public:
  VEK_CLASS(AcDbBlockTableRecord)
  const AcGePoint3d& origin() const { return origin_; }
  Acad::ErrorStatus setOrigin(const AcGePoint3d& origin);

  // Takes the entity over; it stays open for writing until closed. On failure the caller still owns it. What it does
  // not say is filled in: current layer, text and dimension style, colour and line type ByLayer.
  Acad::ErrorStatus appendAcDbEntity(AcDbObjectId& id, AcDbEntity* entity);
  Acad::ErrorStatus appendAcDbEntity(AcDbEntity* entity);
  Acad::ErrorStatus newIterator(AcDbBlockTableRecordIterator*& iterator) const;  // the caller deletes it
  const std::vector<AcDbObjectId>& EntityIds() const { return entities_; }       // drawing order, erased ones included

  bool isLayout() const { return !layout_.isNull(); }           // model space and the layouts
  AcDbObjectId getLayoutId() const { return layout_; }
  bool isAnonymous() const { return name_.GetAt(0) == L'*'; }
  bool hasAttributeDefinitions() const;
  bool isDynamicBlock() const { return dynamic_; }
  bool isFromExternalReference() const { return !path_.IsEmpty(); }  // attached and overlaid ones
  bool isFromOverlayReference() const { return isFromExternalReference() && overlay_; }
  // Of an external reference, with backslashes; may begin with "." = relative to the drawing. Empty for others.
  Acad::ErrorStatus pathName(const wchar_t*& path) const { return path = path_.GetString(), Acad::eOk; }
  const CString& PathName() const { return path_; }
  Acad::ErrorStatus setPathName(const wchar_t* path);

  void FileFields(AcDbDwgFiler& filer) override;

 protected:
  void subErase(bool erasing) override;              // its entities go with it

 private:
  friend class AcDbDatabase;
  friend class DrawingReader;
  friend class DrawingWriter;
  friend class XrefLoader;
  AcGePoint3d origin_;
  CString path_;
  bool overlay_ = false, dynamic_ = false;
  AcDbObjectId layout_;
  std::vector<AcDbObjectId> entities_;
};

// Walks the entities of a block; erasing the current one is allowed.
class AcDbBlockTableRecordIterator {
 public:
  explicit AcDbBlockTableRecordIterator(const AcDbBlockTableRecord& block);
  void start(bool fromBeginning = true, bool skipErased = true);
  bool done() const { return index_ >= entities_.size(); }
  void step(bool forward = true, bool skipErased = true);
  Acad::ErrorStatus seek(AcDbObjectId entity);
  AcDbObjectId EntityId() const { return done() ? AcDbObjectId() : entities_[index_]; }
  Acad::ErrorStatus getEntityId(AcDbObjectId& id) const {
    id = EntityId();
    return done() ? Acad::eInvalidIndex : Acad::eOk;
  }
  template <class Entity>
  Acad::ErrorStatus getEntity(Entity*& entity, AcDb::OpenMode mode = AcDb::kForRead) const {
    return acdbOpenObject(entity, EntityId(), mode);
  }

 private:
  std::vector<AcDbObjectId> entities_;
  size_t index_ = 0;
};

// A record added under the name *U, *D ... gets a name of its own: *U1, *U2 ...
class AcDbBlockTable : public AcDbSymbolTable {
 public:
  VEK_CLASS(AcDbBlockTable)
 protected:
  AcRxClass* RecordClass() const override { return AcDbBlockTableRecord::desc(); }
};
