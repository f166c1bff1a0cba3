// Blocks and spaces: definitions that hold entities in drawing order.
#pragma once

#include <unordered_map>
#include <unordered_set>
#include <utility>

#include "platform/host/drawing/tables.h"
#include "platform/host/geometry/geometry_values.h"

class AcDbEntity;
class AcDbBlockTableRecordIterator;

class AcDbBlockTableRecord : public AcDbSymbolTableRecord {
 public:
  VEK_CLASS(AcDbBlockTableRecord)
  const AcGePoint3d& origin() const { return origin_; }
  Acad::ErrorStatus setOrigin(const AcGePoint3d& origin);
  void TakeDefinition(const AcDbBlockTableRecord& from);  // all but its name, its entities and its file

  // True when the contents show that block, directly or within others.
  bool Shows(AcDbObjectId block) const;
  // Takes the entity over; it stays open for writing until closed. On failure the caller still owns it: a
  // block cannot show itself. What it does not say is filled in: current layer, text and dimension style,
  // colour and line type ByLayer.
  Acad::ErrorStatus appendAcDbEntity(AcDbObjectId& id, AcDbEntity* entity);
  Acad::ErrorStatus appendAcDbEntity(AcDbEntity* entity);
  Acad::ErrorStatus newIterator(AcDbBlockTableRecordIterator*& iterator) const;  // the caller deletes it
  // In the order in which they were appended, erased ones included.
  const std::vector<AcDbObjectId>& EntityIds() const { return entities_; }
  // What comes first is drawn first. That is the order of appending, in which they must be given, unless the
  // file or the entities say otherwise.
  void SortForDrawing(std::vector<AcDbObjectId>& entities) const;
  std::vector<AcDbObjectId> InDrawingOrder() const;
  void SetDrawingOrder(std::vector<AcDbObjectId> entities);  // all that it holds

  bool isLayout() const { return !layout_.isNull(); }  // model space and the layouts
  AcDbObjectId getLayoutId() const { return layout_; }
  bool isAnonymous() const { return name_.GetAt(0) == L'*'; }
  bool hasAttributeDefinitions() const;
  bool isDynamicBlock() const { return dynamic_; }
  bool isFromExternalReference() const { return !path_.IsEmpty(); }  // attached and overlaid ones
  bool isFromOverlayReference() const { return isFromExternalReference() && overlay_; }
  // Of an external reference, with backslashes; may begin with "." = relative to the drawing. Empty for
  // others.
  Acad::ErrorStatus pathName(const wchar_t*& path) const { return path = path_.GetString(), Acad::eOk; }
  const CString& PathName() const { return path_; }
  Acad::ErrorStatus setPathName(const wchar_t* path);
  void SetOverlay(bool overlay);  // drawings that refer to this one do not show it

  void FileFields(AcDbDwgFiler& filer) override;
  // What shows a dimension is made anew; what belongs to another drawing is saved there.
  bool IsSaved() const override { return !isErased() && !dimensionLook_ && !isDependent(); }

  // References that draw the contents say so; the next change of the contents takes the mark back and renews
  // them all.
  void MarkDrawn() const { drawn_ = true; }
  bool TakeDrawn() const { return std::exchange(drawn_, false); }

  // Shows a dimension, from which it can be made again at any time.
  bool IsDimensionLook() const { return dimensionLook_; }
  void Forget(const std::unordered_set<AcDbObjectId>& gone);  // its entities that are gone for good

 protected:
  bool IsAllowedName(const CString& name) const override;
  void subErase(bool erasing) override;  // its entities go with it

 private:
  friend class AcDbDatabase;
  friend class DrawingReader;
  friend class ReferenceLoader;
  AcDbObjectId DrawnAs(AcDbObjectId entity) const;
  friend class DrawingWriter;
  friend class AcDbDimension;
  AcGePoint3d origin_;
  CString path_;
  // Of an external reference: the file whose contents it shows, as it was when they were read, and the first
  // handle that they have here; 0: not read.
  CString file_;
  std::string stamp_;
  uint64_t contents_ = 0;
  bool overlay_ = false, dynamic_ = false;
  CString description_;
  int explodable_ = 1, scaling_ = 0;  // as files say it; 1: equally in all directions only
  AcDbObjectId layout_;
  std::vector<AcDbObjectId> entities_;
  // Entities that were sent behind others or before them, with the ids in whose places they are drawn.
  std::unordered_map<AcDbObjectId, AcDbObjectId> drawnAs_;
  bool dimensionLook_ = false;
  mutable bool drawn_ = false;
};

class AcDbBlockTableRecordIterator : public IdWalk {
 public:
  explicit AcDbBlockTableRecordIterator(const AcDbBlockTableRecord& block) : IdWalk(block.EntityIds()) {}
  Acad::ErrorStatus seek(AcDbObjectId entity) { return Seek(entity); }
  Acad::ErrorStatus getEntityId(AcDbObjectId& id) const { return GetId(id); }
  template <class Entity>
  Acad::ErrorStatus getEntity(Entity*& entity, AcDb::OpenMode mode = AcDb::kForRead) const {
    return acdbOpenObject(entity, Id(), mode);
  }
};

// A record added under the name *U, *D ... gets a name of its own: *U1, *U2 ...
class AcDbBlockTable : public AcDbSymbolTable {
 public:
  VEK_CLASS(AcDbBlockTable)
 protected:
  AcRxClass* RecordClass() const override { return AcDbBlockTableRecord::desc(); }
  void CompleteName(AcDbSymbolTableRecord& record) const override;

 private:
  friend class AcDbDatabase;
  mutable int lastNumber_ = 0;
};
