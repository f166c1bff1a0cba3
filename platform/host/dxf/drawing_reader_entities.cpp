// Blocks and entities of drawing files.
#include <algorithm>

#include "platform/host/dxf/drawing_reader.h"
#include "platform/host/dxf/foreign_pictures.h"
#include "platform/host/entities/block_array.h"
#include "platform/host/entities/dimensions.h"

// Turns the records of blocks and entities into objects that belong to the drawing. A block finds
// its table record by name, so the tables have to be read before. ReadEntities goes from record to
// record, lets ReadEntity make the object, and then adopts it. What NewEntity refuses becomes a
// foreign entity that keeps its raw groups. Vertices, attributes and other parts follow their
// entity as records of their own, so the functions that take them return the place behind the last
// one, and the loops go on from there.
void DrawingReader::ReadBlocks() {
  const auto section = sections_["BLOCKS"];
  for (size_t at = section.first; at < section.last;) {
    const auto begin = RecordAt(at);
    // Moves from one group 0 to the next until ENDBLK. Where that is missing, the block reaches to
    // the end of the section.
    size_t end = begin.last;
    while (end < section.last && groups_[end].value != "ENDBLK") end = RecordAt(end).last;
    const auto next = end < section.last ? RecordAt(end).last : section.last;
    at = next;
    const auto name = ValueOf(begin, 2);
    if (begin.type != "BLOCK" || skippedBlocks_.count(name)) continue;
    CString decoded = text_.Decode(name);
    // The star is only tried when no block has the name as it stands: $MODEL_SPACE finds
    // *Model_Space, but a block that is really called $A keeps its name.
    if (decoded.GetAt(0) == L'$' && drawing_.FindBlock(decoded).isNull()) decoded.SetAt(0, L'*');
    auto* const block = AcDbBlockTableRecord::cast(drawing_.FindObject(drawing_.FindBlock(decoded)));
    // Without a table record there is nothing to fill, and the contents are passed over as well,
    // since the place has already moved behind ENDBLK.
    if (!block) continue;
    long long flags = 0;
    ReadInteger(ValueOf(begin, 70), flags);
    block->description_ = text_.Decode(ValueOf(begin, 4));
    // The first group 10 begins the base point. Its other axes are taken from the two groups right
    // behind it if those are 20 and 30; an axis that is left out keeps the value it had.
    for (size_t i = begin.first; i + 1 < begin.last; i++)
      if (groups_[i].code == 10) {
        for (int axis = 0; axis < 3 && i + axis < begin.last; axis++)
          if (groups_[i + axis].code == 10 + 10 * axis)
            ReadReal(groups_[i + axis].value, block->origin_[axis]);
        break;
      }
    // Bit 4 marks an external reference and bit 8 one that is an overlay, so 12 is an overlay and
    // 4 an attached file. The writer puts the same bits back.
    if (flags & 4) {
      block->path_ = text_.Decode(ValueOf(begin, 1));
      block->overlay_ = flags & 8;
    }
    ReadEntities({begin.last, end}, block);
  }
}

// Drawings may lack the record of a space that their entities name. It is added then, under a
// handle that NextHandle gives out.
AcDbBlockTableRecord& DrawingReader::Space(bool paper) {
  const auto* const name = paper ? L"*Paper_Space" : L"*Model_Space";
  const auto id = drawing_.FindBlock(name);
  if (!id.isNull()) return *static_cast<AcDbBlockTableRecord*>(drawing_.FindObject(id));
  return *static_cast<AcDbBlockTableRecord*>(AddRecord(kTables[Blocks], name, NextHandle()));
}

// Comes back with null for what the classes here cannot hold completely. ReadEntity then keeps the
// record as a foreign entity, so a new case that is only half understood should return null, too.
std::unique_ptr<AcDbEntity> DrawingReader::NewEntity(const Record& record) {
  if (record.type.ends_with("DIMENSION")) {
    long long kind = 0;
    ReadInteger(ValueOf(record, 70), kind);
    // The low four bits are the kind, the higher ones are flags: 162 is 128 + 32 + 2, and so kind
    // 2.
    return NewDimension(record.type, static_cast<int>(kind) & 15);
  }
  if (record.type == "POLYLINE") {
    long long flags = 0;
    ReadInteger(ValueOf(record, 70), flags);
    // Bit 1, a closed outline, is not among these: flags of 1 go on to the ordinary class, while
    // 9, which is 8 + 1, comes back with null.
    if (flags & (2 | 4 | 8 | 16 | 64)) return nullptr;  // smoothed, in space, or a mesh
  }
  if (record.type == "INSERT") {
    if (Find(2, ValueOf(record, 2)).isNull()) return nullptr;  // it waits for its block
    // One column and one row are a plain insert, which goes on to the lookup by name below. More
    // of either make an array.
    long long columns = 1, rows = 1;
    ReadInteger(ValueOf(record, 70), columns);
    ReadInteger(ValueOf(record, 71), rows);
    if (columns > 1 || rows > 1) return std::make_unique<AcDbMInsertBlock>();
  }
  if (record.type == "HATCH") {
    // Ellipses or splines among its edges, or colours that run into each other.
    for (size_t i = record.first; i < record.last; i++) {
      long long value = 0;
      const auto code = groups_[i].code;
      // In group 72 an edge is a line with 1, an arc with 2, an ellipse with 3 and a spline with
      // 4. For outlines made of vertices it is a flag of 0 or 1, which passes as well.
      if ((code == 72 || code == 450) && ReadInteger(groups_[i].value, value) && value > (code == 72 ? 2 : 0))
        return nullptr;
    }
  }
  // The answer is kept by type, also when it is null, so an unknown type is looked up once and not
  // again for each of its records.
  auto known = classes_.find(record.type);
  if (known == classes_.end()) {
    auto* found = FindClassByDxfName(text_.Decode(record.type));
    // What create() makes is cast below without a test, so a class that is no entity must not get
    // through here.
    if (found && !found->isDerivedFrom(AcDbEntity::desc())) found = nullptr;
    known = classes_.emplace(record.type, found).first;
  }
  // Classes that share their name in files are told apart by the one that stands above their fields.
  if (known->second && known->second->HasNamesakes())
    for (size_t i = record.first; i < record.last; i++) {
      if (groups_[i].code != 100) continue;
      const auto* const exact = FindClass(text_.Decode(groups_[i].value));
      // The derived test passes over the names of base classes, which stand in the record as well.
      // The file name must agree, too, or a class that is stored under another type could be
      // taken.
      if (exact && exact != known->second && exact->isDerivedFrom(known->second) && exact->dxfName() &&
          text_.Decode(record.type) == exact->dxfName())
        return std::unique_ptr<AcDbEntity>(static_cast<AcDbEntity*>(exact->create()));
    }
  return std::unique_ptr<AcDbEntity>(known->second ? static_cast<AcDbEntity*>(known->second->create())
                                                   : nullptr);
}

// Called for what NewEntity refused. The type, and for polylines the flags, choose the class;
// ReadForeign fills in the groups later.
std::unique_ptr<AcDbEntity> DrawingReader::NewForeign(const Record& record) {
  if (record.type == "HATCH") return std::make_unique<ForeignHatch>();
  if (record.type == "LEADER") return std::make_unique<ForeignLeader>();
  if (record.type == "MULTILEADER") return std::make_unique<ForeignNote>();
  if (record.type == "ACAD_TABLE") return std::make_unique<ForeignTable>();
  long long flags = 0;
  ReadInteger(ValueOf(record, 70), flags);
  if (record.type == "ELLIPSE" || record.type == "SPLINE" || (record.type == "POLYLINE" && flags & 8))
    return std::make_unique<ForeignCurve>();
  // Here bit 8 is already dealt with and meshes are left out, so it gets the smoothed ones: flags
  // of 4 come here, 9 became a curve above, and 16 or 64 end as plain foreign entities.
  if (record.type == "POLYLINE" && !(flags & (16 | 64))) return std::make_unique<ForeignPolyline>();
  return std::make_unique<ForeignEntity>();
}

// What files leave out or know better: a text without style has the standard one; and as other programs have
// other glyphs, the point that the justification names is what counts.
void DrawingReader::CompleteText(AcDbEntity& entity) {
  if (auto* const paragraph = AcDbMText::cast(&entity)) {
    if (paragraph->textStyle().isNull()) paragraph->setTextStyle(Find(7, "STANDARD"));
    // Who writes this comment never wraps: the width is what the text takes in narrower letters.
    if (groups_[0].code == 999 && groups_[0].value.starts_with("dxfrw")) paragraph->setWidth(0);
  }
  auto* const text = AcDbText::cast(&entity);
  if (!text) return;
  if (text->textStyle().isNull()) text->setTextStyle(Find(7, "STANDARD"));
  const int mode = text->horizontalMode();
  // Aligned and fitted texts depend on both of their points, and a left one on the baseline starts
  // at its position. For the others adjustAlignment finds the position from the alignment point.
  const bool stretched = mode == AcDb::kTextAlign || mode == AcDb::kTextFit;
  const bool left = mode == AcDb::kTextLeft && text->verticalMode() == AcDb::kTextBase;
  const auto* const attribute = AttributeText::cast(text);
  if (!stretched && !left && !(attribute && attribute->Paragraph())) text->adjustAlignment();
}

// With a block all entities go into it. With null, group 67 of each one decides between the model
// and the paper.
void DrawingReader::ReadEntities(Span span, AcDbBlockTableRecord* block) {
  for (size_t at = span.first; at < span.last;) {
    const auto record = RecordAt(at);
    size_t next = record.last;
    at = next;
    // Parts are normally taken together with their entity. One that turns up here has none before
    // it that took it, and is passed over.
    if (record.type == "SEQEND" || record.type == "VERTEX" || record.type == "ATTRIB" || record.type.empty())
      continue;
    const bool paper = [&] {
      // The search ends where XData begins, at 1000, and looks for the digit within the value, so
      // that one padded with blanks counts, too.
      for (size_t i = record.first; i < record.last && groups_[i].code < 1000; i++)
        if (groups_[i].code == 67) return groups_[i].value.find('1') != std::string_view::npos;
      return false;
    }();
    auto& owner = block ? *block : Space(paper);
    const auto handle = HandleOf(record);
    // The place is handed over by reference and moves behind the vertices or foreign parts that
    // were read.
    auto entity = ReadEntity(record, at, span.last);
    if (auto* const dimension = AcDbDimension::cast(entity.get())) ReadLook(*dimension, record);
    // The pointer is taken before the move, which leaves the unique one empty. From then on the
    // state owns the entity, and its id is asked for only after it was adopted.
    auto* const read = entity.get();
    state_.Adopt(std::move(entity), handle, owner.objectId());
    owner.entities_.push_back(read->objectId());
    if (auto* const reference = AcDbBlockReference::cast(read)) {
      // Attributes name the reference as their owner, so they can only be read once it has its id.
      at = ReadAttributes(*reference, at, span.last);
      // Objects are read after all entities, so a reference with kept groups is just noted here.
      if (reference->extras_ && !reference->extras_->rest.empty()) clipped_.push_back(reference);
    }
  }
}

// The caller must have set next behind the record already: for an entity without parts it is not
// touched.
std::unique_ptr<AcDbEntity> DrawingReader::ReadEntity(const Record& record, size_t& next, size_t last) {
  auto entity = NewEntity(record);
  const bool isKnown = entity != nullptr;
  if (!isKnown) entity = NewForeign(record);
  // Of a foreign entity only the common fields are read. This comes before ReadForeign, because
  // OwnGroups asks the field reader which groups it has taken.
  ReadFields(*entity, record, !isKnown);
  CompleteText(*entity);
  // The cast to a reference throws when it fails, so each class that NewForeign makes has to
  // derive from ForeignData.
  if (!isKnown) next = ReadForeign(dynamic_cast<ForeignData&>(*entity), record, last);
  if (auto* const polyline = AcDb2dPolyline::cast(entity.get())) next = ReadVertices(*polyline, record, last);
  return entity;
}

void DrawingReader::ReadLook(AcDbDimension& dimension, const Record& record) {
  const auto shown = skippedBlocks_.find(ValueOf(record, 2));
  if (shown == skippedBlocks_.end()) return;
  AcGeVector3d shift;  // dimensions may share a block, which each moves to its own place
  // The test also makes sure that there is a first point to take. Group 12 is given in the plane
  // of the dimension, hence the turn into the world by its normal.
  if (!ValueOf(record, 12).empty()) {
    const auto groups = RawGroups(record.first, record.last);
    shift = PlaneToWorld(NormalOf(groups)) * PointsOf(groups, 12)[0].asVector();
  }
  // The records are read anew for each dimension, so that those sharing a block have pieces of
  // their own, which can be moved apart.
  std::vector<std::unique_ptr<AcDbEntity>> pieces;
  const auto [first, last] = shown->second;
  for (size_t at = first; at < last;) {
    const auto part = RecordAt(at);
    at = part.last;
    // A copy leaves behind what leads to the piece in the file.
    pieces.emplace_back(AcDbEntity::cast(ReadEntity(part, at, last)->clone()));
    if (!shift.isZeroLength()) pieces.back()->transformBy(AcGeMatrix3d::translation(shift));
  }
  dimension.KeepLook(std::move(pieces));
}

// The names below which newer files hold the groups of an entity that older ones write without any.
static std::vector<std::string> NewerNames(std::string_view type, long long polylineFlags) {
  if (type == "POLYLINE")
    return {polylineFlags & 8    ? "AcDb3dPolyline"
            : polylineFlags & 16 ? "AcDbPolygonMesh"
            : polylineFlags & 64 ? "AcDbPolyFaceMesh"
                                 : "AcDb2dPolyline"};
  // The flags are those of the polyline and not of the vertex: with 9 at the head, each vertex
  // gets AcDbVertex and AcDb3dPolylineVertex.
  if (type == "VERTEX") {
    return {"AcDbVertex", polylineFlags & 8    ? "AcDb3dPolylineVertex"
                          : polylineFlags & 16 ? "AcDbPolygonMeshVertex"
                          : polylineFlags & 64 ? "AcDbPolyFaceMeshVertex"
                                               : "AcDb2dVertex"};
  }
  if (type == "3DFACE") return {"AcDbFace"};
  if (type == "TRACE") return {"AcDbTrace"};
  if (type == "SHAPE") return {"AcDbShape"};
  if (type == "INSERT") return {"AcDbBlockReference"};
  return {};
}

// The groups behind the common ones of an entity.
std::vector<FileGroup> DrawingReader::OwnGroups(const Record& record, long long polylineFlags) const {
  // XData begins at the first 1001 and is left out here; ReadForeign puts that of older parts back
  // itself.
  size_t last = record.first;
  while (last < record.last && groups_[last].code != 1001) last++;
  size_t first = record.first;
  while (first < last && !(groups_[first].code == 100 && groups_[first].value != "AcDbEntity")) first++;
  std::vector<FileGroup> own;
  // A record without any group 100 is an older one. It is taken from its start, below the newer
  // names, and all its common groups are dropped. In a newer one a common group is dropped only if
  // the field reader took it from this very place.
  const bool isOlder = ValueOf(record, 100).empty();
  if (isOlder) {
    first = record.first;
    for (auto& name : NewerNames(record.type, polylineFlags)) own.push_back({100, std::move(name)});
  }
  // Some files hold the common ones below the first name, too.
  for (; first < last; first++)
    if (const int code = groups_[first].code; !IsCommon(code) || !(isOlder || fields_.HasTaken(first)))
      own.push_back({code, text_.Utf8(groups_[first].value)});
  return own;
}

// What is not understood stays as it came, with the parts that follow.
size_t DrawingReader::ReadForeign(ForeignData& entity, const Record& record, size_t last) {
  long long flags = 0;
  ReadInteger(ValueOf(record, 70), flags);
  entity.name_ = text_.Decode(record.type);
  auto& raw = entity.groups_ = OwnGroups(record, flags);
  size_t next = record.last;
  // Group 66 announces parts, but a polyline has them in any case.
  if (ValueOf(record, 66) != "1" && record.type != "POLYLINE") return next;
  for (bool ended = false; next < last && !ended;) {
    const auto part = RecordAt(next);
    // Where SEQEND is missing, the first record of another type ends the parts and is left for the
    // caller.
    if (part.type != "VERTEX" && part.type != "ATTRIB" && part.type != "SEQEND") break;
    const uint64_t handle = HandleOf(part);
    // The handle of the first part stands for all of them. If another entity had it before, insert
    // fails, and the writer gives these parts new handles.
    if (next == record.last) entity.ownsParts_ = foreignParts_.insert(handle).second;
    next = part.last;
    ended = part.type == "SEQEND";
    // A record does not include its own group 0, so it is put back. The writer also finds the
    // beginning of the parts by the first one.
    raw.push_back({0, std::string(part.type)});
    auto groups = RawGroups(part.first, part.last);
    if (ValueOf(part, 100).empty()) {  // as older files have it
      raw.insert(raw.end(), {{5, HandleText(handle)}, {100, "AcDbEntity"}});
      raw.push_back({8, text_.Utf8(ValueOf(part, 8))});
      const auto xdata = std::find_if(groups.begin(), groups.end(),
                                      [](const FileGroup& group) { return group.group == 1001; });
      const std::vector<FileGroup> behind(xdata, groups.end());
      groups = OwnGroups(part, flags);
      groups.insert(groups.end(), behind.begin(), behind.end());
    }
    for (auto& group : groups) raw.push_back(std::move(group));
  }
  return next;
}

size_t DrawingReader::ReadVertices(AcDb2dPolyline& polyline, const Record& head, size_t last) {
  // The widths of the head hold for vertices that name none: with 40 = 2 at the head, a vertex
  // that only has 41 = 0 narrows from 2 to 0.
  PolylineVertex usual;
  ReadReal(ValueOf(head, 40), usual.startWidth);
  ReadReal(ValueOf(head, 41), usual.endWidth);
  size_t next = head.last;
  while (next < last) {
    const auto record = RecordAt(next);
    if (record.type != "VERTEX" && record.type != "SEQEND") break;
    next = record.last;
    if (record.type == "SEQEND") break;
    PolylineVertex vertex = usual;
    long long flags = 0;
    AcGePoint3d point;
    // Group 30 is passed over: the vertices are flat, and their height is the elevation of the
    // polyline.
    for (size_t i = record.first; i < record.last; i++) {
      const auto& [code, value] = groups_[i];
      if (code == 10) ReadReal(value, vertex.point.x);
      if (code == 20) ReadReal(value, vertex.point.y);
      if (code == 40) ReadReal(value, vertex.startWidth);
      if (code == 41) ReadReal(value, vertex.endWidth);
      if (code == 42) ReadReal(value, vertex.bulge);
      if (code == 70) ReadInteger(value, flags);
    }
    if (!(flags & 16)) polyline.vertices_.push_back(vertex);  // control points are not on the line
  }
  polyline.FaceUp();
  return next;
}

// The reference must be adopted before, as its id becomes the owner. If neither an attribute nor
// SEQEND follows, the place comes back unchanged.
size_t DrawingReader::ReadAttributes(AcDbBlockReference& reference, size_t next, size_t last) {
  while (next < last) {
    const auto record = RecordAt(next);
    if (record.type != "ATTRIB" && record.type != "SEQEND") break;
    next = record.last;
    if (record.type == "SEQEND") break;
    const auto handle = HandleOf(record);
    auto attribute = std::make_unique<AcDbAttribute>();
    ReadFields(*attribute, record);
    CompleteText(*attribute);
    reference.attributes_.push_back(state_.Adopt(std::move(attribute), handle, reference.objectId()));
  }
  return next;
}
