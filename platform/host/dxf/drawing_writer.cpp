// Writes drawing files. The body comes first, for the header must name the first free handle.
#include <algorithm>
#include <set>

#include "platform/host/drawing/database_state.h"
#include "platform/host/dxf/drawing_file.h"
#include "platform/host/dxf/dxf_fields.h"
#include "platform/host/dxf/extensions.h"
#include "platform/host/dxf/foreign_objects.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/polyline.h"

// Builds the text of a drawing file by appending groups to one string. The order of the steps
// matters, as earlier ones collect what later ones need: the blocks of dimensions are named first,
// references note their clips while blocks and entities are written, and the objects section then
// writes the filters for them. Writing fields also counts the classes that CLASSES has to list,
// and each new part or record takes a handle. So the header and classes are made last and put in
// front of the body.
class DrawingWriter {
 public:
  // New handles start at the first free one of the drawing, but are counted in a copy. They belong
  // to the file alone, and the drawing does not change by them.
  explicit DrawingWriter(const AcDbDatabase& drawing)
      : drawing_(drawing), state_(*drawing.state_), fields_(out_), spareHandle_(state_.nextHandle) {}

  std::string Write() {
    // The names found here are needed in the table of block records, in the blocks and in the
    // fields of each dimension, so this precedes all sections.
    FindDimensions();
    Section("TABLES", [this] { WriteTables(); });
    Section("BLOCKS", [this] { WriteBlocks(); });
    Section("ENTITIES", [this] {
      for (const auto* const name : {L"*Model_Space", L"*Paper_Space"})
        if (const auto* const space = Block(drawing_.FindBlock(name))) WriteContents(*space);
    });
    Section("OBJECTS", [this] { WriteObjects(); });
    for (const auto& [name, groups] : state_.otherSections) Section(name, [&] { WriteRaw(groups); });
    AppendGroup(out_, 0, "EOF");
    // Takes the body out and leaves the string empty, so that the two sections below are written
    // from its start.
    std::string body = std::exchange(out_, {});
    Section("HEADER", [this] { WriteHeader(); });
    Section("CLASSES", [this] { WriteClasses(); });
    // insert returns a reference to the body; without the move the whole text would be copied once
    // more.
    return std::move(body.insert(0, out_));
  }

 private:
  template <class Contents>
  void Section(std::string_view name, Contents contents) {
    AppendGroup(out_, 0, "SECTION");
    AppendGroup(out_, 2, name);
    contents();
    AppendGroup(out_, 0, "ENDSEC");
  }
  static const AcDbBlockTableRecord* Block(AcDbObjectId id) {
    return AcDbBlockTableRecord::cast(LiveObject(id));
  }
  std::vector<const AcDbBlockTableRecord*> Blocks() const;

  void FindDimensions();
  void WriteHeader();
  void WriteClasses();
  void WriteTables();
  void WriteTable(std::string_view name, AcDbObjectId table);
  void WriteBlocks();
  template <class Contents>
  void WriteBlock(const AcDbBlockTableRecord& block, int flags, uint64_t record, bool paper,
                  Contents contents);
  void WriteContents(const AcDbBlockTableRecord& block);
  void WriteEntity(AcDbEntity& entity, uint64_t owner, bool paper, uint64_t handle);
  void WriteCopiedParts(const std::vector<FileGroup>& groups, uint64_t owner);
  void WriteVertices(const AcDb2dPolyline& polyline, uint64_t handle, bool paper);
  bool BelongsToErased(const AcDbObject& object) const;
  void WriteObjects();
  void PlaceClip(const AcDbBlockReference& reference);
  void WriteClips();
  static bool HasExtension(const AcDbObject& object);
  void WriteFrame(std::string_view type, const AcDbObject& object, uint64_t handle, uint64_t owner);
  void WriteIdentity(const AcDbObject& object, uint64_t handle, uint64_t owner, int handleGroup = 5);
  void WriteFields(AcDbObject& object, bool paper);
  void WriteXData(const AcDbObject& object);
  void WriteRaw(const std::vector<FileGroup>& groups) {
    for (const auto& [code, value] : groups) AppendGroup(out_, code, value);
  }
  void WriteFont(const AcDbTextStyleTableRecord& style);
  // A part of an entity that is no object here.
  void WritePart(std::string_view type, uint64_t owner, bool paper);
  // Gives the present value and then counts on, so the member is the first free handle at any
  // time. That is what $HANDSEED needs at the end.
  uint64_t NextHandle() { return spareHandle_++; }

  const AcDbDatabase& drawing_;
  AcDbDatabase::State& state_;
  std::string out_;
  DxfFieldWriter fields_;
  uint64_t spareHandle_;

  // Dimensions show their pieces in blocks that stand in the file only.
  struct DimensionBlock {
    // The handle is that of the block record. It owns the BLOCK and ENDBLK parts as well as the
    // pieces between them.
    const AcDbDimension* dimension;
    CString name;
    uint64_t record;
  };
  std::vector<DimensionBlock> dimensions_;
  // Holds places in the list and not pointers, since the list moves its elements while it grows.
  std::unordered_map<const AcDbObject*, size_t> dimensionOf_;
  std::map<const AcRxClass*, int>
      classes_;  // those whose fields stand by name, and how many objects there are
  // Clip boundaries that no file held yet. extension: the dictionary that belongs to the reference.
  struct NewClip {
    // The filter dictionary hangs in the extension under ACAD_FILTER and holds the clip itself
    // under SPATIAL. Its handle is drawn early, because the extension may be written before it.
    const AcDbBlockReference* reference;
    uint64_t extension, filters;
    bool isExtensionNew;
  };
  std::vector<NewClip> newClips_;
  std::unordered_map<const AcDbObject*, uint64_t> newFiltersIn_;  // those dictionaries, if they are old
  std::unordered_map<const AcDbObject*, const ClipBoundary*> boundaryOf_;  // of the other clips: as it is now
};

// The contents of these two stand in a section of their own.
static bool IsSpaceInEntities(const CString& name) {
  // Only these two names count, in any case of letters. A further sheet such as *Paper_Space0 has
  // its contents in its block.
  return name.CompareNoCase(L"*Model_Space") == 0 || name.CompareNoCase(L"*Paper_Space") == 0;
}

// Leaves out the records that are not saved, by the same test as WriteTable, so that each block
// written has its record in the table.
std::vector<const AcDbBlockTableRecord*> DrawingWriter::Blocks() const {
  std::vector<const AcDbBlockTableRecord*> blocks;
  for (const auto id : static_cast<const AcDbSymbolTable*>(state_.Find(state_.blocks.Handle()))->RecordIds())
    if (const auto* const block = Block(id); block && block->IsSaved()) blocks.push_back(block);
  return blocks;
}

void DrawingWriter::FindDimensions() {
  int number = 0;
  for (const auto* const block : Blocks()) {
    // The contents of external references are not written, so their dimensions need no block.
    if (block->isFromExternalReference()) continue;
    for (const auto id : block->EntityIds()) {
      const auto* const dimension = AcDbDimension::cast(LiveObject(id));
      if (!dimension) continue;
      CString name;
      const AcDbBlockTableRecord* taken;
      // Goes on to the next number while an ordinary block has the name. One that is itself the
      // look of a dimension does not count: if *D1 is an ordinary block, the first dimension gets
      // *D2.
      do {
        name.Format(L"*D%d", ++number);
        taken = Block(drawing_.FindBlock(name));
      } while (taken && !taken->IsDimensionLook());
      // The size before the element is added is the place it will have.
      dimensionOf_[dimension] = dimensions_.size();
      dimensions_.push_back({dimension, name, NextHandle()});
    }
  }
}

// Objects.

bool DrawingWriter::HasExtension(const AcDbObject& object) {
  return object.extras_ &&
         std::any_of(object.extras_->rest.begin(), object.extras_->rest.end(),
                     [](const FileGroup& group) { return group.value == "{ACAD_XDICTIONARY"; });
}

// There are three cases. If the file already had a clip, its object stays and gets the present
// boundary. If there is just an extension dictionary, a filter dictionary is added to it. If there
// is none, both are new, and the reference has to name the extension right here. Only the first
// boundary of a reference is written.
void DrawingWriter::PlaceClip(const AcDbBlockReference& reference) {
  const auto* const extension = ExtensionOf(reference.extras_.get(), drawing_.Number());
  if (const auto* const clip = ClipIn(extension)) {
    boundaryOf_[clip] = &reference.Clips().front();
  } else if (extension) {
    newClips_.push_back({&reference, extension->objectId().Handle(), NextHandle(), false});
    // WriteFields adds the entry when this dictionary is written, which is later, among the
    // objects.
    newFiltersIn_[extension] = newClips_.back().filters;
  } else if (!HasExtension(reference)) {
    // The group names a dictionary that does not stand in the file yet; WriteClips writes it under
    // this handle. Values in braces are made from left to right, so the extension gets the lower
    // one.
    newClips_.push_back({&reference, NextHandle(), NextHandle(), true});
    AppendGroup(out_, 102, "{ACAD_XDICTIONARY");
    AppendHandle(out_, 360, newClips_.back().extension);
    AppendGroup(out_, 102, "}");
  }
}

void DrawingWriter::WriteFrame(std::string_view type, const AcDbObject& object, uint64_t handle,
                               uint64_t owner) {
  AppendGroup(out_, 0, type);
  // In a dimension style group 5 has an older meaning, so its handle stands in 105.
  WriteIdentity(object, handle, owner, type == "DIMSTYLE" ? 105 : 5);
}

// The order is fixed: first the handle, then lists in braces, then the owner. PlaceClip may add
// such a list and is therefore called between them.
void DrawingWriter::WriteIdentity(const AcDbObject& object, uint64_t handle, uint64_t owner,
                                  int handleGroup) {
  AppendHandle(out_, handleGroup, handle);
  const auto* const reference = AcDbBlockReference::cast(&object);
  if (reference && !reference->Clips().empty()) PlaceClip(*reference);
  // Lists of other programs, such as the dictionary that belongs to the object.
  if (object.extras_) {
    const auto& rest = object.extras_->rest;
    const auto isName = [](const FileGroup& group) {
      return group.group == kKnownSubclass || NamesSubclass(group.group);
    };
    // Takes the kept groups up to the first one that names a subclass. Those behind it belong
    // below that name and must not stand here.
    AppendKept(out_, {rest.begin(), std::find_if(rest.begin(), rest.end(), isName)},
               object.extras_->restDrawing);
  }
  AppendHandle(out_, 330, owner);
}

void DrawingWriter::WriteFields(AcDbObject& object, bool paper) {
  // Dimensions name the block with their pieces. Other objects are not in the map and pass an
  // empty name.
  const auto found = dimensionOf_.find(&object);
  fields_.Start(object.isA()->name(), object.extras_.get(), paper,
                found == dimensionOf_.end() ? CString() : dimensions_[found->second].name);
  object.FileFields(fields_);
  fields_.Finish();
  // Counted after Finish, for the list of classes in front of the body.
  if (fields_.WroteNames()) classes_[object.isA()]++;
  // An old extension dictionary gets its additional entry behind its own ones, but before XData,
  // which must stand at the end of an object.
  if (const auto filters = newFiltersIn_.find(&object); filters != newFiltersIn_.end()) {
    AppendGroup(out_, 3, "ACAD_FILTER");
    AppendHandle(out_, 360, filters->second);
  }
  WriteXData(object);
}

void DrawingWriter::WriteXData(const AcDbObject& object) {
  if (!object.extras_) return;
  for (const auto& items : object.extras_->xdata)
    for (const auto& item : items) {
      // The group tells the kind of value: below 1010 a text, below 1040 a point, below 1070 a
      // real number, which is kept in x, and from there on an integer. A point of 1011 is written
      // as 1011, 1021 and 1031.
      if (item.group < 1010)
        AppendGroup(out_, item.group, EncodeDxfText(item.text));
      else if (item.group < 1040)
        for (int axis = 0; axis < 3; axis++) AppendGroup(out_, item.group + 10 * axis, item.point[axis]);
      else if (item.group < 1070)
        AppendGroup(out_, item.group, item.point.x);
      else
        AppendGroup(out_, item.group, item.integer);
    }
}

// Each part gets a new handle and layer 0. The caller appends the subclass and its groups.
void DrawingWriter::WritePart(std::string_view type, uint64_t owner, bool paper) {
  AppendGroup(out_, 0, type);
  AppendHandle(out_, 5, NextHandle());
  AppendHandle(out_, 330, owner);
  AppendGroup(out_, 100, "AcDbEntity");
  if (paper) AppendGroup(out_, 67, 1LL);
  AppendGroup(out_, 8, "0");
}

// Tables.

void DrawingWriter::WriteTable(std::string_view name, AcDbObjectId tableId) {
  auto& table = *static_cast<AcDbSymbolTable*>(state_.Find(tableId.Handle()));
  std::vector<AcDbSymbolTableRecord*> records;
  auto ids = table.RecordIds();
  if (const auto* const styles = dynamic_cast<const AcDbTextStyleTable*>(&table))
    ids.insert(ids.end(), styles->ShapeFiles().begin(), styles->ShapeFiles().end());
  for (const auto id : ids) {
    auto* const record = static_cast<AcDbSymbolTableRecord*>(state_.Find(id.Handle()));
    // Records that are not saved are left out before anything is written.
    if (record->IsSaved()) records.push_back(record);
  }
  AppendGroup(out_, 0, "TABLE");
  AppendGroup(out_, 2, name);
  // A table belongs to no object, so its owner is 0.
  WriteIdentity(table, tableId.Handle(), 0);
  WriteFields(table, false);
  for (auto* const record : records) {
    WriteFrame(name, *record, record->objectId().Handle(), tableId.Handle());
    WriteFields(*record, false);
    // The font is XData and so has to come after all fields of the style.
    if (const auto* const style = AcDbTextStyleTableRecord::cast(record)) WriteFont(*style);
  }
  // For records that stand in the file without an object in the drawing. The handle comes from the
  // caller, as others may refer to it.
  const auto addRecord = [&](std::string_view recordClass, const CString& recordName, uint64_t handle) {
    AppendGroup(out_, 0, name);
    AppendHandle(out_, 5, handle);
    AppendHandle(out_, 330, tableId.Handle());
    AppendGroup(out_, 100, "AcDbSymbolTableRecord");
    AppendGroup(out_, 100, recordClass);
    AppendGroup(out_, 2, EncodeDxfText(recordName));
  };
  // WriteFont puts its data below this name, and an application has to be registered before XData
  // may use it.
  if (name == "APPID" && !table.has(L"ACAD")) {  // the name under which drawing files keep fonts
    addRecord("AcDbRegAppTableRecord", L"ACAD", NextHandle());
    AppendGroup(out_, 70, 0LL);
  }
  // Each dimension gets the record whose handle was drawn in FindDimensions; WriteBlocks writes
  // the block that belongs to it. No layout goes with it, hence the 0 in group 340.
  if (name == "BLOCK_RECORD")
    for (const auto& look : dimensions_) {
      addRecord("AcDbBlockTableRecord", look.name, look.record);
      AppendHandle(out_, 340, 0);
    }
  AppendGroup(out_, 0, "ENDTAB");
}

void DrawingWriter::WriteTables() {
  // These tables are not turned into objects. Their groups go out as they are kept.
  const auto writeOther = [this](const std::string& name) { WriteRaw(state_.otherTables[name]); };
  writeOther("VPORT");
  WriteTable("LTYPE", state_.linetypes);
  WriteTable("LAYER", state_.layers);
  WriteTable("STYLE", state_.textStyles);
  writeOther("VIEW");
  writeOther("UCS");
  WriteTable("APPID", state_.applications);
  WriteTable("DIMSTYLE", state_.dimStyles);
  WriteTable("BLOCK_RECORD", state_.blocks);
}

// A Windows font stands in XData: its face, and its other data in one number.
void DrawingWriter::WriteFont(const AcDbTextStyleTableRecord& style) {
  // Without a typeface the style has no Windows font, and no XData is written for one.
  if (style.Typeface().IsEmpty()) return;
  CString typeface;
  bool bold = false, italic = false;
  int charset = 0, pitchAndFamily = 0;
  style.font(typeface, bold, italic, charset, pitchAndFamily);
  AppendGroup(out_, 1001, "ACAD");
  AppendGroup(out_, 1000, EncodeDxfText(typeface));
  // The lowest byte is pitch and family, the next one the character set; bit 24 is italic and bit
  // 25 bold. With 34, 134 and bold this gives 34 + 34304 + 33554432 = 33588770.
  AppendGroup(out_, 1071,
              static_cast<long long>(pitchAndFamily & 255) | (charset & 255) << 8 |
                  (italic ? 0x1000000LL : 0) | (bold ? 0x2000000LL : 0));
}

// Blocks and entities.

template <class Contents>
void DrawingWriter::WriteBlock(const AcDbBlockTableRecord& block, int flags, uint64_t record, bool paper,
                               Contents contents) {
  // The name is written twice, in groups 2 and 3, and must be the same in both.
  const auto encoded = EncodeDxfText(block.name_);
  WritePart("BLOCK", record, paper);
  AppendGroup(out_, 100, "AcDbBlockBegin");
  AppendGroup(out_, 2, encoded);
  AppendGroup(out_, 70, static_cast<long long>(flags));
  for (int axis = 0; axis < 3; axis++) AppendGroup(out_, 10 + 10 * axis, block.origin_[axis]);
  AppendGroup(out_, 3, encoded);
  AppendGroup(out_, 1, EncodeDxfText(block.path_));
  if (!block.description_.IsEmpty()) AppendGroup(out_, 4, EncodeDxfText(block.description_));
  // The entities of the block go between its two parts, and the caller decides which ones.
  contents();
  WritePart("ENDBLK", record, paper);
  AppendGroup(out_, 100, "AcDbBlockEnd");
}

void DrawingWriter::WriteBlocks() {
  for (const auto* const block : Blocks()) {
    // The bits are 1 for anonymous, 2 for attribute definitions, 4 for an external reference and 8
    // for an overlay: an anonymous block with attribute definitions has 3. Layouts have names with
    // a star, too, but do not count as anonymous.
    const int flags = (block->isAnonymous() && !block->isLayout()) | block->hasAttributeDefinitions() << 1 |
                      block->isFromExternalReference() << 2 | block->isFromOverlayReference() << 3;
    const bool isCurrentPaper = block->Name().CompareNoCase(L"*Paper_Space") == 0;
    WriteBlock(*block, flags, block->objectId().Handle(), isCurrentPaper, [&] {
      // The blocks of both main spaces stay empty here, since ENTITIES has their contents. An
      // external reference is empty because its contents are in its own file.
      if (!IsSpaceInEntities(block->Name()) && !block->isFromExternalReference()) WriteContents(*block);
    });
  }
  for (const auto& [dimension, name, record] : dimensions_) {
    // A record that only lives for this step and lends its name; it is not put into the drawing.
    // The pieces have no handles of their own in the file, so each one gets a new one.
    AcDbBlockTableRecord look;
    look.name_ = name;
    WriteBlock(look, 1, record, false, [&, record = record] {
      for (const auto& piece : dimension->Pieces()) WriteEntity(*piece, record, false, NextHandle());
    });
  }
}

void DrawingWriter::WriteContents(const AcDbBlockTableRecord& block) {
  // True for all sheets and not just the current one: a layout that is not the model space is
  // paper.
  const bool paper = block.isLayout() && block.objectId() != state_.modelSpace;
  for (const auto id : block.EntityIds()) {
    auto* const object = state_.Find(id.Handle());
    if (object && !object->isErased())
      WriteEntity(*static_cast<AcDbEntity*>(object), block.objectId().Handle(), paper, id.Handle());
  }
}

// The handle is passed in, since a piece of a dimension is written under one that is not its own.
void DrawingWriter::WriteEntity(AcDbEntity& entity, uint64_t owner, bool paper, uint64_t handle) {
  const auto* const reference = AcDbBlockReference::cast(&entity);
  if (reference && !Block(reference->blockTableRecord()))
    return;  // its definition was erased: it shows nothing
  const auto* const dimension = AcDbDimension::cast(&entity);
  WriteFrame(dimension ? dimension->FileName() : ToUtf8(entity.DxfName()), entity, handle, owner);
  if (const auto* const foreign = ForeignData::Of(entity)) {
    // Its XData and parts stand behind the groups that were not understood.
    fields_.Start(L"", entity.extras_.get(), paper, {});
    entity.FileFields(fields_);
    fields_.Finish();
    // Up to the first group 0 the groups are those of the entity itself, and from there on those
    // of its parts. XData has to go between them, or it would belong to the last part.
    const auto& groups = foreign->Groups();
    const auto parts =
        std::find_if(groups.begin(), groups.end(), [](const FileGroup& group) { return group.group == 0; });
    WriteRaw({groups.begin(), parts});
    WriteXData(entity);
    // Parts that came with the handles of another entity get new ones, as a handle may stand in a
    // file just once.
    if (foreign->HasOwnParts())
      WriteRaw({parts, groups.end()});
    else
      WriteCopiedParts({parts, groups.end()}, handle);
    return;
  }
  WriteFields(entity, paper);
  if (const auto* const polyline = AcDb2dPolyline::cast(&entity)) WriteVertices(*polyline, handle, paper);
  if (!reference) return;
  const auto attributes = reference->AttributeIds();
  for (const auto id : attributes) {
    auto& attribute = *static_cast<AcDbAttribute*>(state_.Find(id.Handle()));
    // The owner of an attribute is its reference and not the block around it.
    WriteFrame("ATTRIB", attribute, id.Handle(), handle);
    WriteFields(attribute, paper);
  }
  // SEQEND closes the list of attributes, so a reference without any does not get one.
  if (!attributes.empty()) WritePart("SEQEND", handle, paper);
}

// What stands above the first subclass of a part tells whose it was.
void DrawingWriter::WriteCopiedParts(const std::vector<FileGroup>& groups, uint64_t owner) {
  // True from a group 0 to the first group 100. Old handles and owners stand there and are
  // dropped: from 0, 5, 330, 100, 8 the groups 0, 100 and 8 are kept, with a new 5 and 330 behind
  // the 0.
  bool isAbove = false;
  for (const auto& [code, value] : groups) {
    if (code == 0 || code == 100) isAbove = false;
    if (!isAbove) AppendGroup(out_, code, value);
    if (code != 0) continue;
    AppendHandle(out_, 5, NextHandle());
    AppendHandle(out_, 330, owner);
    isAbove = true;
  }
}

void DrawingWriter::WriteVertices(const AcDb2dPolyline& polyline, uint64_t handle, bool paper) {
  // All vertices have the height of the polyline. Both widths are written with each one, so
  // nothing depends on defaults at the head.
  for (const auto& vertex : polyline.Vertices()) {
    WritePart("VERTEX", handle, paper);
    AppendGroup(out_, 100, "AcDbVertex");
    AppendGroup(out_, 100, "AcDb2dVertex");
    AppendGroup(out_, 10, vertex.point.x);
    AppendGroup(out_, 20, vertex.point.y);
    AppendGroup(out_, 30, polyline.elevation());
    AppendGroup(out_, 40, vertex.startWidth);
    AppendGroup(out_, 41, vertex.endWidth);
    AppendGroup(out_, 42, vertex.bulge);
    AppendGroup(out_, 70, 0LL);
  }
  // Also written when there are no vertices, since a polyline is read up to its SEQEND.
  WritePart("SEQEND", handle, paper);
}

// Objects without a picture.

// What belongs to an erased object goes with it, also through dictionaries between. Damaged files may have
// rings of owners.
bool DrawingWriter::BelongsToErased(const AcDbObject& object) const {
  // In a ring without an erased object the search would not end by itself. After this many owners
  // it gives up, and the object is written.
  constexpr int kDeepest = 100;
  const auto* owner = drawing_.FindObject(object.ownerId());
  for (int depth = 0; owner && depth < kDeepest; depth++) {
    if (owner->isErased()) return true;
    owner = drawing_.FindObject(owner->ownerId());
  }
  return false;
}

void DrawingWriter::WriteObjects() {
  std::vector<AcDbObject*> objects;
  for (const auto& [handle, object] : state_.objects) {
    // These kinds stand in the tables, blocks, entities or header, and would be there twice if
    // they were written here as well.
    const bool elsewhere =
        object->isKindOf(AcDbEntity::desc()) || object->isKindOf(AcDbSymbolTable::desc()) ||
        object->isKindOf(AcDbSymbolTableRecord::desc()) || object->isKindOf(DrawingHeader::desc());
    if (!elsewhere && !object->isErased() && !BelongsToErased(*object)) objects.push_back(object.get());
  }
  std::sort(objects.begin(), objects.end(), [this](const AcDbObject* a, const AcDbObject* b) {
    // The dictionary of names comes first.
    if (a->objectId() == state_.names || b->objectId() == state_.names) return a->objectId() == state_.names;
    // Sorting by handle gives the same order for the same drawing, whatever order the state keeps
    // its objects in.
    return a->objectId() < b->objectId();
  });
  for (auto* const object : objects) {
    const auto handle = object->objectId().Handle();
    if (const auto* const foreign = ForeignObject::cast(object)) {
      AppendGroup(out_, 0, foreign->TypeName());
      AppendHandle(out_, 5, handle);
      // Only the type and handle are written separately; the rest goes out as it was read.
      WriteRaw(foreign->Groups());
      continue;
    }
    WriteFrame(ToUtf8(object->isA()->dxfName()), *object, handle, object->ownerId().Handle());
    // The filter of the file keeps its handle and place in the dictionary, but its fields come
    // from a temporary one with the present boundary. The object in the drawing stays as it is.
    if (const auto boundary = boundaryOf_.find(object); boundary != boundaryOf_.end()) {
      AcDbSpatialFilter clip(*boundary->second);
      WriteFields(clip, false);
    } else {
      WriteFields(*object, false);
    }
  }
  // Comes last, when all references have noted their clips and old dictionaries already point to
  // the handles used here.
  WriteClips();
}

void DrawingWriter::WriteClips() {
  for (const auto& [reference, extension, filters, isExtensionNew] : newClips_) {
    const auto clip = NextHandle();
    // A dictionary with a single entry, which it owns: 280 says so, and 360 is the handle of an
    // owned object. With 281 = 1 an existing entry is kept when drawings are merged.
    const auto writeDictionary = [&](uint64_t handle, uint64_t owner, std::string_view name, uint64_t entry) {
      AppendGroup(out_, 0, "DICTIONARY");
      AppendHandle(out_, 5, handle);
      AppendHandle(out_, 330, owner);
      AppendGroup(out_, 100, "AcDbDictionary");
      AppendGroup(out_, 280, 1LL);
      AppendGroup(out_, 281, 1LL);
      AppendGroup(out_, 3, name);
      AppendHandle(out_, 360, entry);
    };
    // An old extension was already written among the objects, with its new entry. Here just a new
    // one is needed, owned by the reference itself.
    if (isExtensionNew) writeDictionary(extension, reference->objectId().Handle(), "ACAD_FILTER", filters);
    writeDictionary(filters, extension, "SPATIAL", clip);
    AcDbSpatialFilter filter(reference->Clips().front());
    WriteFrame("SPATIAL_FILTER", filter, clip, filters);
    // Goes through WriteFields like any object, so that a class listed by name counts these
    // filters as well.
    WriteFields(filter, false);
  }
}

// Header and classes.

void DrawingWriter::WriteHeader() {
  const auto& values = *static_cast<const DrawingHeader*>(state_.Find(state_.header.Handle()));
  const auto variable = [this](std::string_view name) { AppendGroup(out_, 9, name); };
  // A current layer or style that is gone must not be named. The name passed in takes its place,
  // such as layer 0.
  const auto recordName = [this](AcDbObjectId id, const wchar_t* missing) {
    const auto* const record = AcDbSymbolTableRecord::cast(LiveObject(id));
    return EncodeDxfText(record ? record->Name() : CString(missing));
  };
  const auto point = [&](std::string_view name, const auto& p) {
    variable(name);
    AppendGroup(out_, 10, p.x), AppendGroup(out_, 20, p.y), AppendGroup(out_, 30, p.z);
  };
  variable("$ACADVER"), AppendGroup(out_, 1, "AC1032");
  variable("$DWGCODEPAGE"), AppendGroup(out_, 3, "ANSI_936");
  // Right only because the whole body is done: each handle drawn there is below this one. Nothing
  // that comes later may draw another.
  variable("$HANDSEED"), AppendHandle(out_, 5, spareHandle_);
  variable("$CLAYER"), AppendGroup(out_, 8, recordName(values.currentLayer, L"0"));
  variable("$TEXTSTYLE"), AppendGroup(out_, 7, recordName(values.currentTextStyle, L"STANDARD"));
  variable("$DIMSTYLE"), AppendGroup(out_, 2, recordName(values.currentDimStyle, L"STANDARD"));
  variable("$CELTYPE"), AppendGroup(out_, 6, recordName(values.currentLinetype, L"ByLayer"));
  variable("$LTSCALE"), AppendGroup(out_, 40, values.linetypeScale);
  variable("$PSLTSCALE"), AppendGroup(out_, 70, static_cast<long long>(values.linetypesOnPaper));
  variable("$INSUNITS"), AppendGroup(out_, 70, static_cast<long long>(values.units));
  variable("$TILEMODE"), AppendGroup(out_, 70, static_cast<long long>(values.tilemode));
  const auto& [origin, x, y] = values.modelUcs;
  point("$UCSORG", origin), point("$UCSXDIR", x), point("$UCSYDIR", y);
  const auto& [sheetOrigin, sheetX, sheetY] = values.sheetUcs;
  point("$PUCSORG", sheetOrigin), point("$PUCSXDIR", sheetX), point("$PUCSYDIR", sheetY);
  // The limits of what was drawn then are no longer known; other programs find them again.
  static const std::set<std::string> written{
      "$ACADVER", "$DWGCODEPAGE", "$HANDSEED", "$CLAYER",   "$TEXTSTYLE", "$DIMSTYLE", "$CELTYPE",
      "$LTSCALE", "$PSLTSCALE",   "$INSUNITS", "$TILEMODE", "$UCSORG",    "$UCSXDIR",  "$UCSYDIR",
      "$PUCSORG", "$PUCSXDIR",    "$PUCSYDIR", "$EXTMIN",   "$EXTMAX"};
  // The other variables go out as they came, such as the $LASTSAVEDBY that KeepUnit sets. Those in
  // the list are skipped, or they would stand there twice.
  for (const auto& other : values.others)
    if (!written.count(other.name)) {
      variable(other.name);
      WriteRaw(other.groups);
    }
}

void DrawingWriter::WriteClasses() {
  // Classes of the file it came from, but for this program's own: those that are needed are written anew.
  const auto& kept = state_.classes;
  for (size_t at = 0; at < kept.size();) {
    // One class reaches from its group 0 to the next, or to the end of the list.
    size_t next = at + 1;
    while (next < kept.size() && kept[next].group != 0) next++;
    const std::vector<FileGroup> record(kept.begin() + at, kept.begin() + next);
    // Group 1 is the name of the class in files, and the prefix there marks this program's own.
    const bool isOwn = std::any_of(record.begin(), record.end(), [](const FileGroup& group) {
      return group.group == 1 && group.value.starts_with("VEK_");
    });
    if (!isOwn) WriteRaw(record);
    at = next;
  }
  // The map of classes is ordered by pointers, which may differ from run to run. Sorted by name,
  // the same drawing gives the same text.
  std::map<std::string, std::pair<const AcRxClass*, int>> sorted;
  for (const auto& [kind, count] : classes_) sorted[ToUtf8(kind->name())] = {kind, count};
  for (const auto& [name, entry] : sorted) {
    const auto& [kind, count] = entry;
    AppendGroup(out_, 0, "CLASS");
    AppendGroup(out_, 1, ToUtf8(kind->dxfName()));
    AppendGroup(out_, 2, name);
    AppendGroup(out_, 3, EncodeDxfText(kind->ApplicationText()));
    AppendGroup(out_, 90, 0LL);
    // Group 91 is the number of objects of the class in the file, and 281 tells whether they are
    // entities.
    AppendGroup(out_, 91, static_cast<long long>(count));
    AppendGroup(out_, 280, 0LL);
    AppendGroup(out_, 281, static_cast<long long>(kind->isDerivedFrom(AcDbEntity::desc())));
  }
}

// Each call needs a new writer, because its lists of dimensions, clips and classes are filled once
// and not cleared.
std::string DrawingText(const AcDbDatabase& drawing) {
  return DrawingWriter(drawing).Write();
}
