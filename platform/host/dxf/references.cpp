// Finds the files of references and loads them.
#include "platform/host/dxf/references.h"

#include "platform/host/drawing/database_state.h"
#include "platform/host/drawing/exchanging_filer.h"
#include "platform/host/dxf/drawing_file.h"
#include "platform/host/dxf/dxf_text.h"
#include "platform/host/entities/block_reference.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"

CString FindXrefFile(const CString& path, const CString& drawing) {
  if (path.IsEmpty()) return path;
  CString wanted = path;
  wanted.Replace(L'/', L'\\');
  const CString home = drawing.Left(drawing.ReverseFind(L'\\') + 1);
  const bool isAbsolute = wanted.Find(L':') == 1 || wanted.GetAt(0) == L'\\';
  if (const CString taken = FullPath(isAbsolute ? wanted : home + wanted); PathFileExistsW(taken))
    return taken;
  if (!isAbsolute) {
    const int slash = wanted.Find(L'\\');
    const CString rest = slash < 0 ? L"\\" + wanted : wanted.Mid(slash);
    for (CString folder = home; folder.ReverseFind(L'\\') >= 0;) {
      folder = folder.Left(folder.ReverseFind(L'\\'));
      if (PathFileExistsW(folder + rest)) return FullPath(folder + rest);
    }
  }
  const CString beside = home + wanted.Mid(wanted.ReverseFind(L'\\') + 1);
  return PathFileExistsW(beside) ? FullPath(beside) : CString();
}

// Moves the contents of one drawing after the other into the drawing that refers to them.
class ReferenceLoader {
 public:
  ReferenceLoader(AcDbDatabase& drawing, const CString& path) : drawing_(drawing), state_(*drawing.state_) {
    for (const auto id : Table(state_, state_.blocks).RecordIds()) {
      const auto* const block = AcDbBlockTableRecord::cast(LiveObject(id));
      if (block && block->isFromExternalReference() && block->EntityIds().empty())
        waiting_.emplace_back(id, path);
    }
  }

  std::vector<CString> Load() {
    if (waiting_.empty()) return {};
    for (size_t i = 0; i < waiting_.size(); i++) {  // references within references join at the end
      const auto [id, home] = waiting_[i];
      auto& block = *static_cast<AcDbBlockTableRecord*>(drawing_.FindObject(id));
      const CString file = FindXrefFile(block.PathName(), home);
      if (file.IsEmpty()) {
        faults_.push_back(L"找不到外部参照 " + block.Name() + L": " + block.PathName());
        continue;
      }
      AcDbDatabase source(false);
      try {
        ReadDrawingFile(file, source);
      } catch (const BadDrawing& bad) {
        faults_.push_back(L"外部参照 " + block.Name() + L" 无法读取: " + bad.message);
        continue;
      }
      Take(source, file, block);
    }
    state_.CutRings();
    return std::move(faults_);
  }

 private:
  using State = AcDbDatabase::State;
  static AcDbSymbolTable& Table(State& state, AcDbObjectId id) {
    return *static_cast<AcDbSymbolTable*>(state.Find(id.Handle()));
  }

  void Take(AcDbDatabase& source, const CString& file, AcDbBlockTableRecord& shown) {
    auto& from = *source.state_;
    ids_.clear();
    moving_.clear();
    prefix_ = shown.Name() + L"|";
    for (const auto table : {&State::linetypes, &State::layers, &State::textStyles, &State::dimStyles})
      for (const auto id : Table(from, from.*table).RecordIds())
        TakeRecord(*static_cast<AcDbSymbolTableRecord*>(from.Find(id.Handle())), state_.*table);
    ids_[from.modelSpace] = shown.objectId();
    shown.origin_ = InsertionBase(from);
    for (const auto id : Table(from, from.blocks).RecordIds())
      TakeBlock(*static_cast<AcDbBlockTableRecord*>(from.Find(id.Handle())), file);
    // Entities follow when every record has its place.
    for (const auto id : Table(from, from.blocks).RecordIds()) {
      auto& block = *static_cast<AcDbBlockTableRecord*>(from.Find(id.Handle()));
      const auto owner = ids_.find(id);
      if (owner == ids_.end() || block.isFromExternalReference()) continue;
      for (auto& entity : block.entities_) entity = TakePart(from, entity, owner->second);
      if (id == from.modelSpace) shown.entities_ = std::move(block.entities_);
    }
    for (const auto& [id, owner] : moving_) Move(from, id, owner);
  }

  // Where a drawing is held when it is put into another one.
  static AcGePoint3d InsertionBase(State& from) {
    AcGePoint3d base;
    for (const auto& variable : static_cast<DrawingHeader*>(from.Find(from.header.Handle()))->others)
      if (variable.name == "$INSBASE")
        for (const auto& group : variable.groups)
          if (group.group >= 10 && group.group <= 30) ReadReal(group.value, base[group.group / 10 - 1]);
    return base;
  }

  void TakeRecord(AcDbSymbolTableRecord& record, AcDbObjectId table) {
    CString name = record.Name();
    const bool isLayer = record.isKindOf(AcDbLayerTableRecord::desc());
    const bool isCommon =
        isLayer ? name == L"0"
                : record.isKindOf(AcDbLinetypeTableRecord::desc()) &&
                      (name.CompareNoCase(L"Continuous") == 0 || name.CompareNoCase(L"ByLayer") == 0 ||
                       name.CompareNoCase(L"ByBlock") == 0);
    if (!isCommon && !record.isDependent()) name = prefix_ + name;
    AcDbObjectId known;
    Table(state_, table).getAt(name, known);
    ids_[record.objectId()] = known;
    // Layers look as they were set here; all else as its drawing has it now.
    if (!known.isNull() && (isLayer || isCommon)) return;
    record.name_ = name;
    if (known.isNull()) ids_[record.objectId()] = known = {drawing_.Number(), state_.nextHandle++};
    moving_.emplace_back(record.objectId(), table);
  }

  void TakeBlock(AcDbBlockTableRecord& block, const CString& file) {
    if (block.isLayout() || block.isDependent()) return;
    auto& blocks = Table(state_, state_.blocks);
    if (block.isFromExternalReference()) {
      if (block.isFromOverlayReference()) return;  // seen in its own drawing only
      AcDbObjectId known;
      blocks.getAt(block.Name(), known);
      const auto* const other = AcDbBlockTableRecord::cast(LiveObject(known));
      if (other && other->isFromExternalReference()) {
        ids_[block.objectId()] = known;
        return;
      }
      if (other) block.name_ = prefix_ + block.Name();
      block.nested_ = true;
    } else {
      block.name_ = prefix_ + block.Name();
    }
    // A file may name such a block, but it has no contents there.
    AcDbObjectId id;
    if (blocks.getAt(block.Name(), id) != Acad::eOk)
      id = {drawing_.Number(), block.nested_ ? state_.nextHandle++ : state_.nextShownHandle++};
    ids_[block.objectId()] = id;
    moving_.emplace_back(block.objectId(), state_.blocks);
    if (block.isFromExternalReference()) waiting_.emplace_back(id, file);
  }

  AcDbObjectId TakePart(State& from, AcDbObjectId id, AcDbObjectId owner) {
    const AcDbObjectId taken = ids_[id] = {drawing_.Number(), state_.nextShownHandle++};
    moving_.emplace_back(id, owner);
    if (auto* const reference = AcDbBlockReference::cast(from.Find(id.Handle())))
      for (auto& attribute : reference->attributes_) attribute = TakePart(from, attribute, taken);
    return taken;
  }

  void Move(State& from, AcDbObjectId id, AcDbObjectId owner) {
    auto entry = from.objects.extract(id.Handle());
    auto& object = *entry.mapped();
    object.id_.setNull();
    object.owner_.setNull();
    MovingFiler(*this).Copy(object, object);
    const auto taken = ids_[id];
    auto* const record = AcDbSymbolTableRecord::cast(&object);
    const bool isNew = record && !state_.Find(taken.Handle());
    state_.Adopt(std::move(entry.mapped()), taken.Handle(), owner);
    if (!isNew) return;
    Table(state_, owner).Include(*record);
    if (taken.Handle() <= kLastHandle) state_.Record(object, false);
  }

  AcDbObjectId Here(AcDbObjectId id) const {
    const auto found = ids_.find(id);
    return found == ids_.end() ? AcDbObjectId() : found->second;
  }

  // Line types that an entity holds by name are looked up in the drawing that shows it.
  class MovingFiler : public ExchangingFiler {
   public:
    explicit MovingFiler(const ReferenceLoader& loader)
        : ExchangingFiler([&loader](AcDbObjectId id) { return loader.Here(id); }), loader_(loader) {}

   protected:
    void Text(const char* name, int group, CString& value) override {
      ExchangingFiler::Text(name, group, value);
      constexpr int kLinetype = 6;
      if (!IsReading() || group != kLinetype || !loader_.drawing_.FindLinetype(value).isNull()) return;
      if (!loader_.drawing_.FindLinetype(loader_.prefix_ + value).isNull()) value = loader_.prefix_ + value;
    }

   private:
    const ReferenceLoader& loader_;
  };

  AcDbDatabase& drawing_;
  State& state_;
  CString prefix_;                                         // of the names that come from the present source
  std::vector<std::pair<AcDbObjectId, CString>> waiting_;  // blocks, and the drawing that names their files
  std::vector<CString> faults_;
  std::unordered_map<AcDbObjectId, AcDbObjectId> ids_;         // of the source, and their place here
  std::vector<std::pair<AcDbObjectId, AcDbObjectId>> moving_;  // of the source, and their owner here
};

std::vector<CString> LoadReferences(AcDbDatabase& drawing, const CString& path) {
  return ReferenceLoader(drawing, path).Load();
}
