// Sections, tables, header and objects of drawing files.
#include "platform/host/dxf/drawing_reader.h"

#include <algorithm>

#include "platform/host/drawing/layout.h"
#include "platform/host/dxf/drawing_file.h"
#include "platform/host/dxf/extensions.h"

// Plain functions rather than lambdas, so that a row of kTables can hold them as pointers. The
// object comes back as a bare pointer, and the caller must take it over: PrepareTables wraps it in
// a unique_ptr at once.
template <class T>
static AcDbSymbolTable* NewTable() {
  return new T;
}
// Same arrangement for one entry of a table. AddRecord hands the result to state_.Adopt, which
// then owns it.
template <class T>
static AcDbSymbolTableRecord* NewRecord() {
  return new T;
}

// Text styles and line types come first: others refer to them by handle or name.
const DrawingReader::Table DrawingReader::kTables[] = {
    {"LTYPE", &AcDbDatabase::State::linetypes, NewTable<AcDbLinetypeTable>,
     NewRecord<AcDbLinetypeTableRecord>},
    {"LAYER", &AcDbDatabase::State::layers, NewTable<AcDbLayerTable>, NewRecord<AcDbLayerTableRecord>},
    {"STYLE", &AcDbDatabase::State::textStyles, NewTable<AcDbTextStyleTable>,
     NewRecord<AcDbTextStyleTableRecord>},
    {"APPID", &AcDbDatabase::State::applications, NewTable<AcDbRegAppTable>,
     NewRecord<AcDbRegAppTableRecord>},
    {"DIMSTYLE", &AcDbDatabase::State::dimStyles, NewTable<AcDbDimStyleTable>,
     NewRecord<AcDbDimStyleTableRecord>},
    {"BLOCK_RECORD", &AcDbDatabase::State::blocks, NewTable<AcDbBlockTable>, NewRecord<AcDbBlockTableRecord>},
};

// Records.

DrawingReader::Record DrawingReader::RecordAt(size_t group) const {
  // The group must be one of code 0, as its value becomes the type. The record runs up to the next
  // code 0 or the end of the file: with code 0 at groups 10 and 14, the record at 10 has first 11
  // and last 14.
  size_t last = group + 1;
  while (last < groups_.size() && groups_[last].code != 0) last++;
  return {groups_[group].value, group + 1, last};
}

// Each record starts where the one before ended, so the span must begin at a group of code 0. An
// empty span gives an empty list. RecordAt does not look at span.last; a section still ends in the
// right place because ENDSEC has code 0 itself.
std::vector<DrawingReader::Record> DrawingReader::RecordsIn(Span span) const {
  std::vector<Record> records;
  for (size_t at = span.first; at < span.last; at = records.back().last) records.push_back(RecordAt(at));
  return records;
}

// The first group with the code wins, and later ones with the same code are not seen. A missing
// group and an empty value look the same to the caller.
std::string_view DrawingReader::ValueOf(const Record& record, int code) const {
  for (size_t i = record.first; i < record.last; i++)
    if (groups_[i].code == code) return groups_[i].value;
  return {};
}

// Keeps the handle of the file if it can be read, is not 0, lies within kLastHandle and is still
// free in this drawing; otherwise the record gets a new one. Call it before the object is adopted:
// afterwards its own handle counts as taken and another one comes back.
uint64_t DrawingReader::HandleOf(const Record& record) {
  uint64_t handle = 0;
  // Dimension styles carry their handle under code 105 instead of 5.
  const int code = record.type == "DIMSTYLE" ? 105 : 5;
  if (!ReadHandle(ValueOf(record, code), handle) || handle == 0 || handle > kLastHandle ||
      state_.Find(handle))
    handle = NextHandle();
  lastHandle_ = std::max(lastHandle_, handle);
  return handle;
}

// The owner is the first 330 before the first subclass marker (code 100). Groups of code 102 open
// and close lists, such as those of reactors, whose 330 groups name other objects, so inList flips
// at each 102 and these are passed over. Without an owner the id is null.
AcDbObjectId DrawingReader::OwnerOf(const Record& record) const {
  bool inList = false;
  for (size_t i = record.first; i < record.last && groups_[i].code != 100; i++) {
    if (groups_[i].code == 102) inList = !inList;
    uint64_t handle = 0;
    if (!inList && groups_[i].code == 330 && ReadHandle(groups_[i].value, handle) && handle)
      return {drawing_.Number(), handle};
  }
  return {};
}

std::vector<FileGroup> DrawingReader::RawGroups(size_t first, size_t last) const {
  std::vector<FileGroup> raw;
  for (size_t i = first; i < last; i++) {
    raw.push_back({groups_[i].code, text_.Utf8(groups_[i].value)});
  }
  return raw;
}

// XData stands at the end of a record; last moves to where it begins.
void DrawingReader::ReadXData(AcDbObject& object, size_t& last, size_t first) const {
  // XData begins at the first 1001, which names an application. Without one, neither last nor the
  // extras of the object change.
  size_t begin = first;
  while (begin < last && groups_[begin].code != 1001) begin++;
  if (begin == last) return;
  auto extras = std::make_unique<ObjectExtras>();
  for (size_t i = begin; i < last; i++) {
    XDataItem item;
    item.group = groups_[i].code;
    const auto value = groups_[i].value;
    // Every 1001 opens a new list. The loop starts at a 1001, so there is a list by the time
    // back() is used below. The 1001 item itself is stored too, as the first of its list, and
    // TakeFont finds the application by it.
    if (item.group == 1001) extras->xdata.emplace_back();
    if (item.group >= 1000 && item.group < 1010) {
      item.text = text_.Decode(value);
    } else if (item.group >= 1010 && item.group < 1020) {
      // A point takes three groups in a row, read by position and not by code. The index then
      // moves on by two, and the loop adds the third; at the end of the record it stays below
      // last.
      for (int axis = 0; axis < 3 && i + axis < last; axis++)
        ReadReal(groups_[i + axis].value, item.point[axis]);
      i = std::min(i + 2, last - 1);
    } else if (item.group >= 1040 && item.group < 1050) {
      ReadReal(value, item.point.x);
    } else if (item.group == 1070 || item.group == 1071) {
      ReadInteger(value, item.integer);
    } else {
      // Items with other codes are left out of the lists.
      continue;
    }
    extras->xdata.back().push_back(item);
  }
  // The caller goes on with the shortened record, so the fields of the object do not include its
  // XData. The extras are replaced as a whole, which is why this has to come before the rest of
  // the groups is stored in them.
  last = begin;
  object.extras_ = std::move(extras);
}

// XData is cut off first, then the object takes its fields from what remains, and whatever Rest
// returns afterwards is kept with the object. fields_ is shared by all calls and set anew by
// Start, so one record must be finished before the next begins.
void DrawingReader::ReadFields(AcDbObject& object, const Record& record, bool onlyCommon) {
  size_t last = record.last;
  ReadXData(object, last, record.first);
  fields_.Start(record.first, last);
  object.FileFields(fields_);
  auto rest = fields_.Rest(onlyCommon);
  if (rest.empty()) return;
  if (!object.extras_) object.extras_ = std::make_unique<ObjectExtras>();
  object.extras_->rest = std::move(rest);
  // The number of the drawing is noted beside the raw groups, as handles among them have a meaning
  // only within one drawing.
  object.extras_->restDrawing = drawing_.Number();
}

// Sections and header.

void DrawingReader::FindSections() {
  // An entity may be called so, too.
  const auto begins = [this](size_t at) {
    return groups_[at].code == 0 && groups_[at].value == "SECTION" && groups_[at + 1].code == 2;
  };
  for (size_t at = 0; at < groups_.size(); at++) {
    if (groups_[at].code != 0 || groups_[at].value != "SECTION") continue;
    const auto name = at + 1 < groups_.size() ? groups_[at + 1].value : std::string_view();
    // The span leaves out the SECTION group, the name and ENDSEC. With SECTION at group 0, its
    // name at 1 and ENDSEC at 50 it is {2, 50}, and the search goes on at 51.
    Span span{at + 2, at + 2};
    while (span.last < groups_.size() && !begins(span.last) &&
           !(groups_[span.last].code == 0 && groups_[span.last].value == "ENDSEC"))
      span.last++;
    // Reaching the end of the file or the start of another section before ENDSEC means that part
    // of the drawing is lost, so reading stops here rather than giving half a drawing.
    if (span.last == groups_.size() || begins(span.last)) throw BadDrawing{L"图形文件不完整: 有一段没有结束"};
    if (!sections_.emplace(name, span).second)
      throw BadDrawing{L"图形文件已损坏: " + text_.Decode(name) + L" 段重复"};
    at = span.last;
  }
  if (sections_.empty()) throw BadDrawing{L"文件里没有图形"};
}

// The number of a code page by its name in files, such as "ANSI_1251"; 0: none is told.
static int PageOf(std::string_view name) {
  // These names have to be tried before the digits at the end are taken: "gb2312" would otherwise
  // give 2312 instead of 936, and "big5" would give 5.
  static constexpr std::pair<std::string_view, int> kNamed[] = {
      {"ascii", 1252}, {"gb2312", 936}, {"big5", 950}, {"ksc5601", 949}, {"johab", 1361}};
  for (const auto& [known, page] : kNamed)
    if (name == known) return page;
  // Cuts off everything up to the last character that is no digit: in "ANSI_1251" that is the
  // underscore at 4, so the number starts at 5. For a name of digits alone, npos + 1 wraps to 0
  // and the whole name is the number.
  const size_t digits = std::min(name.find_last_not_of("0123456789") + 1, name.size());
  long long page = 0;
  ReadInteger(name.substr(digits), page);
  return static_cast<int>(page);
}

// Each variable starts with a group of code 9 that holds its name, and its values follow up to the
// next 9. They are stored as records, so that ValueOf works on them as on any other record.
void DrawingReader::ReadHeader() {
  const auto header = sections_["HEADER"];
  for (size_t at = header.first; at < header.last;) {
    size_t last = at + 1;
    while (last < header.last && groups_[last].code != 9) last++;
    if (groups_[at].code == 9) variables_[groups_[at].value] = {groups_[at].value, at + 1, last};
    at = last;
  }
  const auto version = variables_.count("$ACADVER") ? ValueOf(variables_["$ACADVER"], 1) : std::string_view();
  const int page = variables_.count("$DWGCODEPAGE") ? PageOf(ValueOf(variables_["$DWGCODEPAGE"], 3)) : 0;
  // Versions are compared as text, which works because they have the same length and form:
  // "AC1015" sorts before "AC1021". Files from AC1021 on are written in UTF-8.
  const bool isNew = version >= "AC1021";
  // Only in pages of pairs can a few characters look like UTF-8; accents and degrees are no Chinese.
  const bool hasPairs = page == 932 || page == 936 || page == 949 || page == 950 || page == 1361;
  // A new file or one with a page of single bytes passes 0xDF, a file that tells no page 0xC3, and
  // a page of pairs 0. So AC1015 with ANSI_1251 passes 0xDF, and with ANSI_936 it passes 0. If the
  // text is not taken for UTF-8, the page told by the file is used, or 936 where the file is new
  // or tells none.
  if (text_.IsUtf8(isNew || (page != 0 && !hasPairs) ? 0xDF : page == 0 ? 0xC3 : 0)) return;
  text_.SetCodePage(isNew || page == 0 ? 936 : page);
}

// Objects without a handle get one beyond all others. Blocks that only dimensions show belong to these; those
// of other drawings come from there.
void DrawingReader::FindFreeHandles() {
  std::set<std::string_view> inserted, dependent;
  std::string_view type, name;
  // One pass over the groups of the whole file; type and name hold the latest values of code 0 and
  // code 2. The test of the flags thus relies on the name of a block standing before its code 70.
  for (const auto& [code, value] : groups_) {
    if (code == 0) type = value;
    uint64_t handle = 0;
    if ((code == 5 || code == 105) && ReadHandle(value, handle) && handle <= kLastHandle)
      spareHandle_ = std::max(spareHandle_, handle);
    if (code == 2) name = value;
    // Bit 16 marks a block that depends on another drawing: flags of 20 (16 + 4) have it, flags of
    // 4 do not.
    if (long long flags = 0; code == 70 && type == "BLOCK" && ReadInteger(value, flags) && flags & 16)
      skippedBlocks_[name] = {};
    if (code == 2 && type.starts_with("BLOCK") && value.find('|') != value.npos) dependent.insert(value);
    if (code == 2 && type == "INSERT") inserted.insert(value);
    if (code == 2 && type.ends_with("DIMENSION") && value.starts_with("*D")) skippedBlocks_[value] = {};
  }
  // The order of these two loops matters. A block such as *D5 that a dimension shows is kept if an
  // INSERT shows it as well, but a block with a name like "Site|Door" is skipped even when it is
  // inserted, so those are put in last.
  for (const auto shown : inserted) skippedBlocks_.erase(shown);
  for (const auto shown : dependent) skippedBlocks_[shown] = {};
}

// Tables.

AcDbSymbolTableRecord* DrawingReader::AddRecord(const Table& table, const CString& name, uint64_t handle) {
  // The table must have been adopted before, as it is looked up by its id. The new record belongs
  // to state_ after Adopt, so the returned pointer is only lent. Nothing here checks for an
  // existing record of that name; callers do so first.
  auto* const owner = static_cast<AcDbSymbolTable*>(state_.Find((state_.*table.id).Handle()));
  auto* const record = table.makeRecord();
  record->name_ = name;
  state_.Adopt(std::unique_ptr<AcDbObject>(record), handle, state_.*table.id);
  owner->Include(*record);
  return record;
}

// Makes the tables and their named records, still without fields, and ReadRecords fills them
// later. That way a record can refer to another one that stands further on in the file.
void DrawingReader::PrepareTables() {
  const auto records = RecordsIn(sections_["TABLES"]);
  for (const auto& table : kTables) {
    std::unique_ptr<AcDbObject> made(table.make());
    uint64_t handle = 0;
    for (const auto& record : records)
      if (record.type == "TABLE" && ValueOf(record, 2) == table.name) {
        handle = HandleOf(record);
        ReadFields(*made, record);
      }
    // A table that the file lacks is made all the same, with a new handle, so later code can look
    // up each table of kTables without a test.
    state_.*table.id = state_.Adopt(std::move(made), handle ? handle : NextHandle(), {});
    for (const auto& record : records) {
      const auto name = ValueOf(record, 2);
      if (record.type != table.name || name.empty() || skippedBlocks_.count(name)) continue;
      if (name == "ACAD" && record.type == "APPID") continue;  // every file has it, no drawing
      // Of several records with the same name the first one gives the object and its handle. A
      // repeated one does not get as far as HandleOf and uses up no handle.
      const CString decoded = text_.Decode(name);
      const auto* const owner = static_cast<AcDbSymbolTable*>(state_.Find((state_.*table.id).Handle()));
      if (!owner->has(decoded)) AddRecord(table, decoded, HandleOf(record));
    }
  }
  // Older files do not list the line types that every drawing has, and name them all the same.
  const auto& linetypes = kTables[Linetypes];
  for (const auto* const name : {L"ByBlock", L"ByLayer", L"Continuous"})
    if (!static_cast<AcDbSymbolTable*>(state_.Find((state_.*linetypes.id).Handle()))->has(name))
      AddRecord(linetypes, name, NextHandle());
  // Nor do they list blocks before they define them.
  Span* look = nullptr;
  for (const auto& record : RecordsIn(sections_["BLOCKS"])) {
    // While a skipped block is open, its span grows by each record up to ENDBLK. If its BLOCK
    // record ends at 120 and its entities at 150, the span goes from {120, 120} to {120, 150}, so
    // the contents can still be found though the block gets no record.
    if (look && record.type != "ENDBLK") look->last = record.last;
    const auto name = ValueOf(record, 2);
    if (record.type == "ENDBLK") look = nullptr;
    if (record.type != "BLOCK" || name.empty()) continue;
    if (const auto skipped = skippedBlocks_.find(name); skipped != skippedBlocks_.end()) {
      look = &skipped->second;
      *look = {record.last, record.last};
      continue;
    }
    CString decoded = text_.Decode(name);
    // Older files call the two spaces by names with a dollar sign. They are changed here so that
    // the block found or made is the one with the usual name.
    if (decoded.CompareNoCase(L"$MODEL_SPACE") == 0) decoded = L"*Model_Space";
    if (decoded.CompareNoCase(L"$PAPER_SPACE") == 0) decoded = L"*Paper_Space";
    if (drawing_.FindBlock(decoded).isNull()) AddRecord(kTables[Blocks], decoded, NextHandle());
  }
}

// Goes from one TABLE to the next, each with its records up to and including ENDTAB. Tables in
// kTables go to ReadRecords, which needs the records that PrepareTables has made.
void DrawingReader::ReadTables() {
  const auto section = sections_["TABLES"];
  for (size_t at = section.first; at < section.last;) {
    const auto head = RecordAt(at);
    size_t end = head.last;
    while (end < section.last && groups_[end].value != "ENDTAB") end = RecordAt(end).last;
    if (end < section.last) end = RecordAt(end).last;
    const auto name = ValueOf(head, 2);
    const auto* const table = std::find_if(std::begin(kTables), std::end(kTables),
                                           [&](const Table& known) { return name == known.name; });
    if (table != std::end(kTables)) {
      ReadRecords(*table, {head.last, end});
    } else if (!ValueOf(head, 5).empty() && !ValueOf(head, 100).empty()) {
      // Kept as it stands. Older files lack what newer ones must have: there it is made anew.
      for (const auto& record : RecordsIn({at, end}))
        if (!ValueOf(record, 5).empty()) HandleOf(record);
      // The results of HandleOf above are dropped: it is called to raise lastHandle_ over the
      // handles in this table. The raw groups include TABLE and ENDTAB.
      state_.otherTables[std::string(name)] = RawGroups(at, end);
    }
    at = end;
  }
}

void DrawingReader::ReadRecords(const Table& table, Span span) {
  auto& owner = *static_cast<AcDbSymbolTable*>(state_.Find((state_.*table.id).Handle()));
  for (const auto& record : RecordsIn(span)) {
    if (record.type != table.name) continue;
    const CString name = text_.Decode(ValueOf(record, 2));
    // A text style without a name stands for a shape file. PrepareTables passes over empty names,
    // so it is made and gets its handle here, and it is listed apart since it cannot be found by
    // name.
    if (auto* const styles = dynamic_cast<AcDbTextStyleTable*>(&owner); styles && name.IsEmpty()) {
      auto style = std::make_unique<AcDbTextStyleTableRecord>();
      ReadFields(*style, record);
      styles->shapeFiles_.push_back(state_.Adopt(std::move(style), HandleOf(record), owner.objectId()));
      continue;
    }
    // Names that PrepareTables left out, such as skipped blocks and the application ACAD, are not
    // found and end here. A repeated name finds the object of the first record, and its fields are
    // read into that same object.
    AcDbObjectId id;
    if (owner.getAt(name, id) != Acad::eOk) continue;
    auto& object = *static_cast<AcDbSymbolTableRecord*>(state_.Find(id.Handle()));
    ReadFields(object, record);
    object.name_ = name;
    // Has to follow ReadFields, which fills the XData that the font is taken from.
    if (auto* const style = AcDbTextStyleTableRecord::cast(&object)) TakeFont(*style);
  }
}

// A Windows font stands in XData: its face, and its other data in one number.
void DrawingReader::TakeFont(AcDbTextStyleTableRecord& style) {
  if (!style.extras_) return;
  auto& xdata = style.extras_->xdata;
  const auto font =
      std::find_if(xdata.begin(), xdata.end(), [](const auto& items) { return items[0].text == L"ACAD"; });
  if (font == xdata.end()) return;
  for (const auto& item : *font) {
    if (item.group == 1000) style.typeface_ = item.text;
    if (item.group != 1071) continue;
    // The lowest byte is pitch and family, the next one the character set, and bits 24 and 25 are
    // italic and bold. 0x03008622 gives 0x22, 0x86, italic and bold.
    style.pitchAndFamily_ = item.integer & 255;
    style.charset_ = item.integer >> 8 & 255;
    style.italic_ = item.integer & 0x1000000;
    style.bold_ = item.integer & 0x2000000;
  }
  // From here on the font lives in the members of the style alone; a copy left in the XData could
  // come to disagree with them.
  xdata.erase(font);
}

// Looks a name up in the table that the group code stands for and remembers the result, null ids
// included. A name asked for too early would therefore stay unknown, so the tables must be
// prepared before the first call.
AcDbObjectId DrawingReader::Find(int group, std::string_view name) {
  const auto known = names_[group].find(name);
  if (known != names_[group].end()) return known->second;
  const CString decoded = text_.Decode(name);
  AcDbObjectId id;
  switch (group) {
    case 2:
      id = drawing_.FindBlock(decoded);
      break;
    case 3:
      id = drawing_.FindDimStyle(decoded);
      break;
    case 6:
      // ByLayer gives a null id, the same as a line type that is not found.
      if (decoded.CompareNoCase(L"ByLayer") != 0) id = drawing_.FindLinetype(decoded);
      break;
    case 7:
      id = drawing_.FindTextStyle(decoded);
      break;
    case 8:
      // An entity may name a layer that the table does not list. Such a layer is made on the spot,
      // so that the entity does not end up without one; an empty name still gives a null id.
      id = drawing_.FindLayer(decoded);
      if (id.isNull() && !decoded.IsEmpty())
        id = AddRecord(kTables[Layers], decoded, NextHandle())->objectId();
      break;
  }
  return names_[group][name] = id;
}

// Objects without a picture.

void DrawingReader::ReadObjects() {
  // The first DICTIONARY of the section is taken as the root that names the others.
  bool isRoot = true;
  for (const auto& record : RecordsIn(sections_["OBJECTS"])) {
    const auto handle = HandleOf(record);
    AcRxClass* found = FindClassByDxfName(text_.Decode(record.type));
    // Entities do not belong in this section, so a record with the type of one is kept as raw
    // groups, like a type that no class is known for.
    if (found && found->isDerivedFrom(AcDbEntity::desc())) found = nullptr;
    std::unique_ptr<AcDbObject> object(found ? static_cast<AcDbObject*>(found->create()) : nullptr);
    const auto owner = OwnerOf(record);
    if (object) {
      ReadFields(*object, record);
    } else {
      auto foreign = std::make_unique<ForeignObject>();
      foreign->name_ = record.type;
      foreign->groups_ = RawGroups(record.first, record.last);
      auto& groups = foreign->groups_;  // without its own handle
      const auto own =
          std::find_if(groups.begin(), groups.end(), [](const FileGroup& group) { return group.group == 5; });
      // Adopt gives the object its handle, so a copy among the groups could come to differ from
      // it. Just the first code 5 goes: later ones are data, as in the pairs that DrawingOrderIn
      // reads.
      if (own != groups.end()) groups.erase(own);
      object = std::move(foreign);
    }
    const auto id = state_.Adopt(std::move(object), handle, owner);
    if (isRoot && record.type == "DICTIONARY") {
      state_.names = id;
      isRoot = false;
    }
  }
  const auto* const root = AcDbDictionary::cast(LiveObject(state_.names));
  if (!root) return;
  for (const auto& [name, dictionary] :
       {std::pair(L"ACAD_GROUP", &state_.groups), std::pair(L"ACAD_LAYOUT", &state_.layouts)}) {
    AcDbObjectId id;
    root->getAt(name, id);
    // An entry that is missing or is no dictionary leaves the member as it was.
    if (AcDbDictionary::cast(LiveObject(id))) *dictionary = id;
  }
  // A layout names its block, and here the block learns its layout in return. This waits until the
  // section has been read, when the layouts have their fields.
  for (const auto& [handle, object] : state_.objects)
    if (const auto* const layout = AcDbLayout::cast(object.get()))
      if (auto* const block =
              AcDbBlockTableRecord::cast(drawing_.FindObject(layout->getBlockTableRecordId())))
        block->layout_ = layout->objectId();
}

void DrawingReader::TakeHeaderValues() {
  auto& header = *static_cast<DrawingHeader*>(drawing_.FindObject(state_.header));
  const auto take = [&](std::string_view name, int code) {
    const auto found = variables_.find(name);
    return found == variables_.end() ? std::string_view() : ValueOf(found->second, code);
  };
  // A variable that is missing or empty leaves the value of the header as it is.
  const auto takeName = [&](const char* name, int code, int group, AcDbObjectId& value) {
    if (const auto found = take(name, code); !found.empty()) value = Find(group, found);
  };
  // The first number is the code in the file, the second the kind for Find. They differ for the
  // dimension style: its name stands under code 2, which means a block to Find, while 3 means a
  // dimension style.
  takeName("$CLAYER", 8, 8, header.currentLayer);
  takeName("$TEXTSTYLE", 7, 7, header.currentTextStyle);
  takeName("$DIMSTYLE", 2, 3, header.currentDimStyle);
  takeName("$CELTYPE", 6, 6, header.currentLinetype);
  ReadReal(take("$LTSCALE", 40), header.linetypeScale);
  long long tilemode = 1, linetypesOnPaper = 0, units = 0;
  ReadInteger(take("$INSUNITS", 70), units);
  header.units = static_cast<int>(units);
  ReadInteger(take("$TILEMODE", 70), tilemode);
  header.tilemode = tilemode != 0;
  ReadInteger(take("$PSLTSCALE", 70), linetypesOnPaper);
  header.linetypesOnPaper = linetypesOnPaper != 0;
  const auto takePoint = [&](const char* name, auto& point) {
    ReadReal(take(name, 10), point.x), ReadReal(take(name, 20), point.y), ReadReal(take(name, 30), point.z);
  };
  auto& [origin, x, y] = header.modelUcs;
  takePoint("$UCSORG", origin), takePoint("$UCSXDIR", x), takePoint("$UCSYDIR", y);
  auto& [sheetOrigin, sheetX, sheetY] = header.sheetUcs;
  takePoint("$PUCSORG", sheetOrigin), takePoint("$PUCSXDIR", sheetX), takePoint("$PUCSYDIR", sheetY);
  // This holds the variables read above as well, in the form the file gave them.
  for (const auto& [name, variable] : variables_)
    header.others.push_back({std::string(name), RawGroups(variable.first, variable.last)});
  for (const auto& [name, span] : sections_) {
    constexpr std::string_view known[] = {"HEADER", "CLASSES", "TABLES", "BLOCKS", "ENTITIES", "OBJECTS"};
    if (std::find(std::begin(known), std::end(known), name) == std::end(known))
      state_.otherSections[std::string(name)] = RawGroups(span.first, span.last);
  }
  const auto classes = sections_["CLASSES"];
  for (const auto& record : RecordsIn(classes)) {
    // A record does not include its own group of code 0, so that one is put back before its other
    // groups. The list then reads as the section does in the file.
    state_.classes.push_back({0, std::string(record.type)});
    for (auto& group : RawGroups(record.first, record.last)) state_.classes.push_back(std::move(group));
  }
}

// Pairs of an entity and the handle in whose place it is drawn.
std::unordered_map<AcDbObjectId, AcDbObjectId> DrawingReader::DrawingOrderIn(
    const ForeignObject& table) const {
  // Code 331 gives the entity and the code 5 after it completes the pair: 331 with 2A, then 5 with
  // 1F, means that 2A is drawn in the place of 1F. The table's own handle, also a code 5, must be
  // gone by now, as ReadObjects sees to, or it would make a pair with entity 0.
  std::unordered_map<AcDbObjectId, AcDbObjectId> drawnAs;
  uint64_t entity = 0, place = 0;
  for (const auto& [group, value] : table.Groups()) {
    if (group == 331) ReadHandle(value, entity);
    if (group == 5 && ReadHandle(value, place))
      drawnAs[{drawing_.Number(), entity}] = {drawing_.Number(), place};
  }
  return drawnAs;
}

// Runs after the objects are read, since clips, dynamic blocks and drawing orders are found
// through the extensions of references and blocks, which stand in that section.
void DrawingReader::LinkExtensions() {
  const auto extension = [this](const AcDbObject& object) {
    return ExtensionOf(object.extras_.get(), drawing_.Number());
  };
  for (auto* const reference : clipped_)
    if (const auto* const clip = ClipIn(extension(*reference))) reference->clips_ = {clip->Boundary()};
  for (const auto id : static_cast<AcDbSymbolTable*>(drawing_.FindObject(state_.blocks))->RecordIds()) {
    auto& block = *static_cast<AcDbBlockTableRecord*>(drawing_.FindObject(id));
    block.dynamic_ = EntryOf(extension(block), L"ACAD_ENHANCEDBLOCK") != nullptr;
    // The table of the drawing order is kept as a ForeignObject with its raw groups. For a block
    // without one the cast gives null, and drawnAs_ stays as it is.
    if (const auto* const order = ForeignObject::cast(EntryOf(extension(block), L"ACAD_SORTENTS")))
      block.drawnAs_ = DrawingOrderIn(*order);
  }
}

// The database should be empty, as HandleOf gives a new handle to each record whose own is already
// taken there.
void ReadDrawingFile(const wchar_t* path, AcDbDatabase& empty) {
  DxfText text(path);
  DrawingReader(text, empty).Read();
}

// Copies by writing the drawing as text and reading that back, so a copy goes through the same
// steps as a file. What the text does not carry is not in the copy.
void CopyDrawing(const AcDbDatabase& drawing, AcDbDatabase& empty) {
  DxfText text(DrawingText(drawing));
  DrawingReader(text, empty).Read();
}
