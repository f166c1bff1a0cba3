// Copies block definitions between drawings.
#include "platform/host/drawing/copy_block.h"

#include <functional>
#include <memory>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/dxf/references.h"
#include "platform/host/entities/block_reference.h"

// Copies the fields of an object and exchanges the objects that they name.
class ReferenceFiler : public AcDbDeepCloneFiler {
 public:
  // The exchange is called for each reference while the target reads its fields, and may itself
  // copy further records before it returns.
  explicit ReferenceFiler(std::function<AcDbObjectId(AcDbObjectId)> exchange)
      : exchange_(std::move(exchange)) {}
  // Both objects must file the same fields in the same order. They may be one and the same object,
  // since all values are in the filer before the first is read back.
  void Copy(const AcDbObject& from, AcDbObject& to) {
    from.dwgOutFields(this);
    seek(0, AcDb::kSeekFromStart);
    to.dwgInFields(this);
  }

 protected:
  void Reference(const char* name, int group, AcDbObjectId& value) override {
    AcDbDeepCloneFiler::Reference(name, group, value);
    // Only on reading: while writing, value is a field of the source, and an exchange would change
    // the source itself.
    if (IsReading()) value = exchange_(value);
  }

 private:
  std::function<AcDbObjectId(AcDbObjectId)> exchange_;
};

// Copies records by recursion: reading a record's fields asks Exchange for each object that they
// name, which copies that one first if it is not yet known. The map of copies is what ends the
// recursion.
class BlockCopier {
 public:
  BlockCopier(AcDbDatabase& target, SameName same, std::map<AcDbObjectId, AcDbObjectId>& copies)
      : target_(target), same_(same), copies_(copies) {}

  // The target's record for one of the source.
  AcDbObjectId Exchange(AcDbObjectId id, const wchar_t* name = nullptr) {
    // A known record is returned as it is, and a name given for it has no effect. Since records
    // enter the map before their contents are copied, a definition that leads back to itself finds
    // its own copy here.
    const auto known = copies_.find(id);
    if (known != copies_.end()) return known->second;
    const AcDbObject* const source = LiveObject(id);
    if (const auto* const block = AcDbBlockTableRecord::cast(source)) return Block(*block, name);
    if (AcDbLayerTableRecord::cast(source)) return Record<AcDbLayerTable>(*source);
    // Styles without a name stand for shape files; they cannot be found by name and go their own
    // way.
    if (const auto* const style = AcDbTextStyleTableRecord::cast(source))
      return style->Name().IsEmpty() ? ShapeFile(*style) : Record<AcDbTextStyleTable>(*source);
    if (AcDbLinetypeTableRecord::cast(source)) return Record<AcDbLinetypeTable>(*source);
    if (AcDbDimStyleTableRecord::cast(source)) return Record<AcDbDimStyleTable>(*source);
    // Whatever is no such record, or is erased, becomes a null reference in the copy, unless the
    // map already held it.
    return {};
  }

 private:
  // Finds the record by its name, or makes a new one. isNew: it is open for writing.
  template <class Table, class Made>
  AcDbObjectId FindOrAdd(const CString& name, Made make, bool& isNew) {
    AcDbObjectId id;
    Table* table = nullptr;
    isNew = false;
    if (target_.getSymbolTable(table, AcDb::kForWrite) != Acad::eOk) return id;
    // A name with an asterisk is not looked up: an anonymous block of the target with the same
    // name is a different block.
    if (name[0] == L'*' || table->getAt(name, id) != Acad::eOk) {
      std::unique_ptr<AcDbSymbolTableRecord> record(make());
      isNew = record && table->add(id, record.get()) == Acad::eOk;
      // From here on the table owns the record. If adding failed, the pointer keeps it and deletes
      // it.
      if (isNew) record.release();
    }
    // Closed before any contents are copied, because nested records need the same table open for
    // writing again.
    table->close();
    return id;
  }

  // Makes the record as a clone if the name is missing, then passes the fields through the filer,
  // since a clone still names objects of the source drawing.
  template <class Table>
  AcDbObjectId Record(const AcDbObject& source) {
    const CString name = static_cast<const AcDbSymbolTableRecord&>(source).Name();
    bool isNew = false;
    const auto make = [&] { return static_cast<AcDbSymbolTableRecord*>(source.clone()); };
    const AcDbObjectId id = copies_[source.objectId()] = FindOrAdd<Table>(name, make, isNew);
    // A new record comes back open for writing, and the guard below could not open it a second
    // time.
    if (isNew) LiveRecord(id)->close();
    // With Keep, a record that was there already is only entered in the map; its values stay and
    // nothing that the source names is copied for it.
    if (isNew || same_ == SameName::Replace) {
      const ObjectGuard<AcDbSymbolTableRecord> record(id, AcDb::kForWrite),
          original(source.objectId(), AcDb::kForRead);
      if (record && original) Fields(*original, *record);
    }
    return id;
  }

  AcDbObjectId ShapeFile(const AcDbTextStyleTableRecord& source) {
    AcDbTextStyleTable* table = nullptr;
    if (target_.getSymbolTable(table, AcDb::kForWrite) != Acad::eOk) return {};
    // The table itself decides whether it has the file already; Keep or Replace makes no
    // difference here.
    const AcDbObjectId id = copies_[source.objectId()] = table->AddShapeFile(source);
    table->close();
    return id;
  }

  AcDbObjectId Block(const AcDbBlockTableRecord& source, const wchar_t* newName) {
    // An anonymous block gets a name of its own again.
    const CString name = newName                ? CString(newName)
                         : source.isAnonymous() ? source.Name().Left(2)
                                                : source.Name();
    bool isNew = false;
    const auto make = [&] {
      auto* const record = new AcDbBlockTableRecord;
      record->setName(name);
      return record;
    };
    // Entered before the entities follow, so that a reference to this block from within its own
    // contents ends at this id.
    const AcDbObjectId id = copies_[source.objectId()] = FindOrAdd<AcDbBlockTable>(name, make, isNew);
    if (isNew) LiveRecord(id)->close();
    ObjectGuard<AcDbBlockTableRecord> block(id, AcDb::kForWrite);
    // A kept definition ends here, so its nested blocks and layers are not copied either.
    if (!block || (!isNew && same_ == SameName::Keep)) return id;
    if (source.isFromExternalReference()) {  // its contents come from their own file again
      const CString file = ShownFile(source);
      block->setPathName(file.IsEmpty() ? source.PathName() : file);
      block->SetOverlay(source.isFromOverlayReference());
      return id;
    }
    // Goes over a copy of the ids, so that erasing cannot disturb the loop.
    for (const auto old : std::vector(block->EntityIds())) {
      ObjectGuard<AcDbEntity> entity(old, AcDb::kForWrite);
      if (entity) entity->erase();
    }
    block->TakeDefinition(source);
    // Appending in drawing order lets what lay on top in the source lie on top again. Erased
    // entities are passed over.
    for (const auto from : source.InDrawingOrder())
      if (const auto* const entity = AcDbEntity::cast(LiveObject(from))) Entity(*entity, *block);
    return id;
  }

  void Entity(const AcDbEntity& source, AcDbBlockTableRecord& block) {
    std::unique_ptr<AcDbEntity> copy(static_cast<AcDbEntity*>(source.clone()));
    if (!copy) return;
    // Exchanged while the copy is still outside any drawing, so that it names only records of the
    // target when it is appended.
    Fields(*copy, *copy);
    if (block.appendAcDbEntity(copy.get()) != Acad::eOk) return;
    AcDbEntity* const resident = copy.release();
    const auto* const reference = AcDbBlockReference::cast(resident);
    resident->close();
    if (!reference) return;
    // Attributes are objects of their own, which the exchange of the reference's fields did not
    // reach.
    for (const auto id : reference->AttributeIds()) {
      ObjectGuard<AcDbEntity> attribute(id, AcDb::kForWrite);
      if (attribute) Fields(*attribute, *attribute);
    }
  }

  // Each object gets a filer of its own, because an exchange in the middle of reading can start
  // the copying of another object.
  void Fields(const AcDbObject& from, AcDbObject& to) {
    ReferenceFiler([this](AcDbObjectId id) { return id.isNull() ? id : Exchange(id); }).Copy(from, to);
  }

  static AcDbObject* LiveRecord(AcDbObjectId id) { return const_cast<AcDbObject*>(LiveObject(id)); }

  AcDbDatabase& target_;
  SameName same_;
  std::map<AcDbObjectId, AcDbObjectId>& copies_;
};

AcDbObjectId CopyBlock(AcDbObjectId block, AcDbDatabase& target, SameName same, const wchar_t* name,
                       std::map<AcDbObjectId, AcDbObjectId>* copies) {
  std::map<AcDbObjectId, AcDbObjectId> own;
  const auto copy = BlockCopier(target, same, copies ? *copies : own).Exchange(block, name);
  // Copied external references have only their path so far. They are loaded once, after all
  // copying is done.
  LoadReferences(target, {});
  return copy;
}
