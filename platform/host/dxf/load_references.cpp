// Loads what references to other drawings show. Each file is read into a drawing of its own; then its
// contents go over into the drawing that shows them:
// - Blocks and entities move, as they are. Their handles grow by the start of a range that is theirs here
//   (ShownDrawings), and are never saved.
// - Layers, line types and styles are cloned into the tables here, as "R|NAME" and with ordinary handles:
//   the drawing saves them, and the user may give such layers another look.
// - References within move too, and are read next; several to one file become one.
// - All ids in them are exchanged by filing their fields through the loader, which is a filer for that.
// The emptied drawing stays: it tells the unit and the settings that its entities were made with.
#include <algorithm>
#include <set>
#include <unordered_set>

#include "platform/host/drawing/database_state.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/dxf/drawing_file.h"
#include "platform/host/dxf/drawing_unit.h"
#include "platform/host/dxf/dxf_text.h"
#include "platform/host/dxf/foreign_objects.h"
#include "platform/host/dxf/references.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/dimensions.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"

class ReferenceLoader : private AcDbDwgFiler {
 public:
  ReferenceLoader(AcDbDatabase& drawing, const CString& path)
      : drawing_(drawing), state_(*drawing.state_), path_(path) {}

  static const CString& FileOf(const AcDbBlockTableRecord& reference) { return reference.file_; }
  static AcDbDatabase* SourceOf(AcDbObjectId id) {
    AcDbDatabase* const drawing = id.database();
    return drawing && id.IsFromReference() ? drawing->state_->shownDrawings.Of(id.Handle()) : drawing;
  }
  static CString NameWhereShown(AcDbObjectId id, const CString& name) {
    return id.IsFromReference() ? NameIn(*SourceOf(id)->state_, name) : name;
  }

  static double ScaleFromUnits(const AcDbBlockTableRecord& reference) {
    const auto* const source = reference.database()->state_->shownDrawings.Of(reference.contents_);
    const double own = MillimetresIn(reference.database()->insunits());
    const double its = source ? MillimetresIn(source->insunits()) : 0;
    return its > 0 ? its / (own > 0 ? own : 1) : 1;
  }

  static void ReleaseName(AcDbBlockTableRecord& block) {
    block.name_ = SourceOf(block.objectId())->state_->shownAs + block.name_;
    block.TellTable();
  }

  std::vector<CString> Load() {
    for (auto* const block : References()) {
      if (block->isDependent() || block->contents_) continue;
      TakeFile(*block, FindXrefFile(block->path_, path_), path_);
      waiting_.push_back(block);
    }
    return ReadWaiting();
  }

  void TakeOverRecords() {
    source_ = &state_;  // no other drawing is being read
    // Layers and dimension styles use the others.
    for (const auto table : {&AcDbDatabase::State::layers, &AcDbDatabase::State::dimStyles,
                             &AcDbDatabase::State::linetypes, &AcDbDatabase::State::textStyles}) {
      auto& records = *static_cast<AcDbSymbolTable*>(state_.Find((state_.*table).Handle()));
      AcDbObjectIdArray left;
      for (const auto id : records.RecordIds()) {
        const CString& name = static_cast<AcDbSymbolTableRecord*>(state_.Find(id.Handle()))->name_;
        const int bar = name.ReverseFind(L'|');
        if (bar >= 0 && !Blocks().has(name.Left(bar))) left.append(id);
      }
      DropUnused(left);
      exchanged_.clear();
      for (const auto id : left) {
        auto& record = *static_cast<AcDbSymbolTableRecord*>(state_.Find(id.Handle()));
        if (record.isErased()) continue;
        record.name_.Replace(L"|", L"$0$");
        if (auto* const known = records.Find(record.name_)) {
          TakeFields(*known, record);
          exchanged_[id] = known->objectId();
          record.erased_ = true;
        } else {
          record.TellTable();
        }
      }
      if (!exchanged_.empty())
        for (const auto& [handle, object] : state_.objects)
          if (!object->isErased()) object->FileFields(*this);
    }
  }

  std::vector<CString> Renew() {
    for (auto* const block : References()) {
      if (block->file_.IsEmpty() && !block->isDependent())
        if (const CString file = FindXrefFile(block->path_, path_); !file.IsEmpty())
          TakeFile(*block, file, path_);
      if (!block->file_.IsEmpty() && FileStamp(HostPath(block->file_)) != block->stamp_)
        waiting_.push_back(block);
    }
    const int undoDepth = std::exchange(state_.undoDepth, 0);  // no part of undo
    auto messages = ReadWaiting();
    state_.undoDepth = undoDepth;
    if (!waiting_.empty()) AcDbDatabase::RenewDefinitions();
    return messages;
  }

 private:
  std::vector<AcDbBlockTableRecord*> References() const {
    std::vector<AcDbBlockTableRecord*> references;
    for (const auto id : Blocks().RecordIds())
      if (auto& block = Block(id); !block.isErased() && block.isFromExternalReference())
        references.push_back(&block);
    return references;
  }

  std::vector<CString> ReadWaiting() {
    if (waiting_.empty()) return {};
    for (const auto& [handle, object] : state_.objects)
      if (const auto* const reference = AcDbBlockReference::cast(object.get());
          reference && !reference->attributes_.empty())  // U may bring erased ones again
        answered_.insert(reference->block_);
    for (size_t i = 0; i < waiting_.size(); i++) {  // it grows by references within references
      auto& block = *waiting_[i];
      if (!block.file_.IsEmpty() && !IsSameFile(block.file_, path_)) Read(block);
    }
    state_.CutRings();
    DropLostLayers();
    return std::move(messages_);
  }

  // Takes away what a reference showed. References within stay: others may show them, too.
  void Empty(AcDbBlockTableRecord& reference) {
    const uint64_t end = state_.shownDrawings.EndOf(reference.contents_);
    std::erase_if(state_.objects, [&](const auto& entry) {
      if (entry.first < reference.contents_ || entry.first >= end) return false;
      auto& object = *entry.second;
      auto* const block = AcDbBlockTableRecord::cast(&object);
      if (block && block->isFromExternalReference()) return false;
      if (!block && !object.isReadEnabled()) return true;
      object.erased_ = true;
      if (block) block->entities_.clear();
      return false;
    });
    reference.entities_.clear();
  }

  AcDbBlockTableRecord& Block(AcDbObjectId id) const {
    return *static_cast<AcDbBlockTableRecord*>(state_.Find(id.Handle()));
  }
  AcDbSymbolTable& Blocks() const {
    return *static_cast<AcDbSymbolTable*>(state_.Find(state_.blocks.Handle()));
  }

  void TakeFile(AcDbBlockTableRecord& block, const CString& file, const CString& drawing) {
    block.file_ = file;
    if (const CString fault = PlaceFault(block, file, drawing); !fault.IsEmpty()) messages_.push_back(fault);
  }

  void Read(AcDbBlockTableRecord& block) {
    block.stamp_ = FileStamp(HostPath(block.file_));
    auto source = std::make_unique<AcDbDatabase>(false);
    try {
      ReadDrawingFile(block.file_, *source);
      if (!state_.shownDrawings.HasRoomFor(source->state_->nextHandle)) throw BadDrawing{L"对象编号过大"};
      SettleUnit(*source);
    } catch (const BadDrawing& bad) {
      messages_.push_back(L"外部参照 " + block.name_ + L" 无法读取: " + ShownPath(block.file_) + L": " +
                          bad.message);
      return;
    }
    if (block.contents_) {
      Empty(block);
      messages_.push_back(L"外部参照 " + block.name_ + L" 已更新");
    }
    source_ = source->state_.get();
    exchanged_.clear();
    source_->shownAs = block.name_ + L"|";
    block.contents_ = offset_ = state_.shownDrawings.Add(std::move(source), source_->nextHandle);
    TakeOrigin(block);
    read_.insert(source_->shownAs.Std());
    TakeRecords();
    TakeBlocks(block);
  }

  // The point of the other drawing that comes to the place of the reference, where it names one.
  void TakeOrigin(AcDbBlockTableRecord& block) const {
    const auto groups =
        static_cast<DrawingHeader*>(source_->Find(source_->header.Handle()))->GroupsOf("$INSBASE");
    for (size_t axis = 0; axis < 3 && axis < groups.size(); axis++)
      ReadReal(groups[axis].value, block.origin_[axis]);
  }

  // What belongs to a reference within already has its name.
  static CString NameIn(const AcDbDatabase::State& source, const CString& name) {
    static constexpr const wchar_t* kCommon[] = {L"0", L"ByLayer", L"ByBlock", L"Continuous"};
    const bool isCommon = std::any_of(std::begin(kCommon), std::end(kCommon),
                                      [&](const wchar_t* common) { return name.CompareNoCase(common) == 0; });
    return isCommon || name.Find(L'|') >= 0 ? name : source.shownAs + name;
  }

  AcDbSymbolTableRecord& AddRecord(AcDbSymbolTable& table, std::unique_ptr<AcDbSymbolTableRecord> record) {
    auto& added = *record;
    state_.Adopt(std::move(record), state_.nextHandle, table.objectId());
    table.Include(added);
    state_.Record(added, false);
    return added;
  }

  // Layers, line types and styles stand in the file of this drawing, which may know them already: then its
  // layers stay as they are, the others are as in their own drawing.
  void TakeRecords() {
    std::vector<AcDbSymbolTableRecord*> changed;
    for (const auto table : {&AcDbDatabase::State::linetypes, &AcDbDatabase::State::layers,
                             &AcDbDatabase::State::textStyles, &AcDbDatabase::State::dimStyles}) {
      auto& own = *static_cast<AcDbSymbolTable*>(state_.Find((state_.*table).Handle()));
      for (const auto id :
           static_cast<AcDbSymbolTable*>(source_->Find((source_->*table).Handle()))->RecordIds()) {
        auto& record = *static_cast<AcDbSymbolTableRecord*>(source_->Find(id.Handle()));
        record.name_ = NameIn(*source_, record.name_);
        auto* known = own.Find(record.name_);
        if (!known) {
          known = &AddRecord(own, std::unique_ptr<AcDbSymbolTableRecord>(
                                      static_cast<AcDbSymbolTableRecord*>(record.clone())));
          changed.push_back(known);
          NameApplications(record);
        } else if (known->isDependent() && !AcDbLayerTableRecord::cast(known)) {
          TakeFields(*known, record);
          changed.push_back(known);
        }
        exchanged_[id] = known->objectId();
      }
    }
    for (const auto& [there, here] : exchanged_) taken_.insert(here);
    auto& styles = *static_cast<AcDbTextStyleTable*>(state_.Find(state_.textStyles.Handle()));
    for (const auto id :
         static_cast<AcDbTextStyleTable*>(source_->Find(source_->textStyles.Handle()))->ShapeFiles())
      exchanged_[id] = styles.AddShapeFile(*AcDbTextStyleTableRecord::cast(source_->Find(id.Handle())));
    for (auto* const record : changed) record->FileFields(*this);
  }

  void TakeFields(AcDbSymbolTableRecord& known, AcDbSymbolTableRecord& from) {
    state_.Record(known, true);
    AcDbDeepCloneFiler fields;
    from.FileAll(fields);
    fields.seek(0, AcDb::kSeekFromStart);
    known.FileAll(fields);
  }

  // Layers that this drawing knows from a reference, which has them no more.
  void DropLostLayers() {
    AcDbObjectIdArray lost;
    for (const auto id : static_cast<AcDbSymbolTable*>(state_.Find(state_.layers.Handle()))->RecordIds()) {
      const CString& name = static_cast<AcDbSymbolTableRecord*>(state_.Find(id.Handle()))->name_;
      if (!taken_.count(id) && read_.count(name.Left(name.ReverseFind(L'|') + 1).Std())) lost.append(id);
    }
    DropUnused(lost);
  }

  void DropUnused(const AcDbObjectIdArray& records) {
    if (records.isEmpty()) return;
    std::vector<unsigned> uses(records.length());
    drawing_.countHardReferences(records, uses.data());
    for (int i = 0; i < records.length(); i++) {
      auto& record = *state_.Find(records[i].Handle());
      if (uses[i] > 0 || record.isErased()) continue;
      state_.Record(record, true);
      record.erased_ = true;
    }
  }

  // Files name every application whose data they hold.
  void NameApplications(const AcDbObject& object) {
    auto& table = *static_cast<AcDbSymbolTable*>(state_.Find(state_.applications.Handle()));
    if (!object.extras_) return;
    for (const auto& items : object.extras_->xdata)
      if (!table.has(items[0].text)) {
        auto name = std::make_unique<AcDbRegAppTableRecord>();
        name->name_ = items[0].text;
        AddRecord(table, std::move(name));
      }
  }

  void TakeBlocks(AcDbBlockTableRecord& reference) {
    const auto& table = *static_cast<AcDbSymbolTable*>(source_->Find(source_->blocks.Handle()));
    for (const auto id : table.RecordIds())
      if (auto& block = *static_cast<AcDbBlockTableRecord*>(source_->Find(id.Handle()));
          block.isFromExternalReference())
        exchanged_[id] = TakeReference(block, reference.file_);
    for (const auto id : table.RecordIds()) {
      auto* const block = static_cast<AcDbBlockTableRecord*>(source_->Find(id.Handle()));
      if (!block || block->isFromExternalReference()) continue;
      if (block->isLayout() && id != source_->modelSpace) continue;
      auto& filled = block->isLayout() ? reference : MoveBlock(*block, source_->shownAs + block->name_);
      const auto entities = block->InDrawingOrder();
      block->entities_.clear();
      block->drawnAs_.clear();
      MoveEntities(entities, filled);
    }
  }

  // A reference within the one that is being loaded. Null: it is not shown here.
  AcDbObjectId TakeReference(AcDbBlockTableRecord& inner, const CString& outerFile) {
    if (inner.overlay_) return {};
    const CString file = FindXrefFile(inner.path_, outerFile);
    if (!file.IsEmpty() && IsSameFile(file, path_)) return {};
    for (const auto id : Blocks().RecordIds()) {
      const auto& known = Block(id);
      if (known.isErased() || !known.isFromExternalReference()) continue;
      if (file.IsEmpty() != known.file_.IsEmpty() || !IsSameFile(known.file_, file)) continue;
      if (!file.IsEmpty() || known.name_.CompareNoCase(inner.name_) == 0) return id;
    }
    TakeFile(inner, file, outerFile);
    if (!file.IsEmpty()) inner.path_ = file;  // it is read from another folder now
    auto& moved = MoveBlock(inner, Blocks().has(inner.name_) ? source_->shownAs + inner.name_ : inner.name_);
    waiting_.push_back(&moved);
    return moved.objectId();
  }

  AcDbBlockTableRecord& MoveBlock(AcDbBlockTableRecord& block, const CString& name) {
    block.name_ = name;
    Move(block, state_.blocks);
    Blocks().Include(block);
    return block;
  }

  void MoveEntities(const std::vector<AcDbObjectId>& entities, AcDbBlockTableRecord& block) {
    // References to a drawing show the tags of its loose definitions, as it does itself.
    const bool showsTags = block.isFromExternalReference() && !answered_.contains(block.objectId());
    for (const auto id : entities) {
      if (showsTags)
        if (const auto* const definition = AcDbAttributeDefinition::cast(source_->Find(id.Handle())))
          source_->Adopt(definition->TagAsText(), id.Handle(), {});
      auto& entity = *static_cast<AcDbEntity*>(source_->Find(id.Handle()));
      auto* const reference = AcDbBlockReference::cast(&entity);
      if (reference && Exchanged(reference->block_).isNull()) continue;
      Move(entity, block.objectId());
      block.entities_.push_back(entity.objectId());
      if (!reference) continue;
      for (auto& attribute : reference->attributes_)
        attribute = Move(*source_->Find(attribute.Handle()), entity.objectId());
    }
  }

  AcDbObjectId Move(AcDbObject& object, AcDbObjectId owner) {
    auto node = source_->objects.extract(object.id_.Handle());
    object.id_ = Exchanged(object.id_);
    object.owner_ = owner;
    node.key() = object.id_.Handle();
    state_.objects.insert(std::move(node));
    state_.Record(object, false);
    if (auto* const foreign = ForeignEntity::cast(&object))
      foreign->AcDbEntity::FileFields(*this);  // its own groups hold no ids
    else
      object.FileFields(*this);
    if (auto* const dimension = AcDbDimension::cast(&object)) {
      for (const auto& piece : dimension->keptLook_) piece->FileFields(*this);
      dimension->keptFor_ = dimension->LookSource();
    }
    return object.id_;
  }

  AcDbObjectId Exchanged(AcDbObjectId id) const {
    if (id.isNull()) return id;
    const auto known = exchanged_.find(id);
    return known == exchanged_.end() ? AcDbObjectId(drawing_.Number(), offset_ + id.Handle()) : known->second;
  }

  bool IsReading() const override { return false; }
  void Real(const char*, int, double&) override {}
  void Integer(const char*, int, long long&) override {}
  // Line types that an entity holds by name are looked up in the drawing that shows it.
  void Text(const char*, int group, CString& value) override {
    constexpr int kLinetype = 6;
    if (group != kLinetype || !drawing_.FindLinetype(value).isNull()) return;
    if (const CString here = source_->shownAs + value; !drawing_.FindLinetype(here).isNull()) value = here;
  }
  void Point(const char*, int, AcGePoint3d&) override {}
  void Reference(const char*, int, AcDbObjectId& value) override { value = Exchanged(value); }

  AcDbDatabase& drawing_;
  AcDbDatabase::State& state_;
  const CString path_;
  std::vector<CString> messages_;
  std::vector<AcDbBlockTableRecord*> waiting_;
  // Earlier versions asked for the attributes of other drawings, and saved the answers with references to
  // these blocks.
  std::unordered_set<AcDbObjectId> answered_;
  // Of the drawing that is being read: its content, and what has another id here than its handle gives.
  AcDbDatabase::State* source_ = nullptr;
  std::unordered_map<AcDbObjectId, AcDbObjectId> exchanged_;
  uint64_t offset_ = 0;
  // Of all that were read: their prefixes, and what they have of tables here.
  std::set<std::wstring> read_;
  std::unordered_set<AcDbObjectId> taken_;
};

CString ShownFile(const AcDbBlockTableRecord& reference) {
  return ReferenceLoader::FileOf(reference);
}

AcDbDatabase* SourceDrawing(const AcDbObject& object) {
  return ReferenceLoader::SourceOf(object.objectId());
}

CString NameWhereShown(const AcDbObject& object, const CString& name) {
  return ReferenceLoader::NameWhereShown(object.objectId(), name);
}

std::vector<CString> LoadReferences(AcDbDatabase& drawing, const CString& path) {
  return ReferenceLoader(drawing, path).Load();
}

double ScaleFromUnits(const AcDbBlockTableRecord& reference) {
  return ReferenceLoader::ScaleFromUnits(reference);
}

void TakeOverRecords(AcDbDatabase& drawing) {
  ReferenceLoader(drawing, {}).TakeOverRecords();
}

std::vector<CString> RenewReferences(AcDbDatabase& drawing, const CString& path) {
  return ReferenceLoader(drawing, path).Renew();
}

void ReleaseName(AcDbObjectId block) {
  if (auto* const record = const_cast<AcDbBlockTableRecord*>(AcDbBlockTableRecord::cast(LiveObject(block))))
    ReferenceLoader::ReleaseName(*record);
}
