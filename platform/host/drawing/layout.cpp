// Layouts, and what a new drawing contains.
#include "platform/host/drawing/layout.h"

#include <algorithm>

#include "platform/host/drawing/database_state.h"
#include "platform/host/dxf/dxf_text.h"

// Keeps layouts in step with their blocks: a layout is an entry of the layout dictionary, and
// layout and block hold each other's id. Lookups by name go through LayoutsOf, which gathers the
// live layouts by tab order. Which layout is current is not stored in the layouts: it follows from
// tilemode and the block in paper space, so switching to another sheet exchanges block names.
// Complete fills in the tables, dictionaries, records and spaces that a drawing lacks and keeps
// those it has.
VEK_CLASS_BODY(AcDbLayout, AcDbObject, L"LAYOUT")

Acad::ErrorStatus AcDbLayout::SetPaperSize(double width, double height) {
  // Checked before anything is assigned, so a refused size leaves both old values in place.
  if (width <= 0 || height <= 0) return Acad::eInvalidInput;
  assertWriteEnabled();
  paperWidth_ = width, paperHeight_ = height;
  return Acad::eOk;
}

void AcDbLayout::FileFields(AcDbDwgFiler& filer) {
  AcDbObject::FileFields(filer);
  // The order of these calls is also the order in memory copies. The subclass names matter to
  // drawing files, where the groups that follow stand below them.
  filer.Subclass("AcDbPlotSettings");
  filer.Field("paperWidth", 44, paperWidth_);
  filer.Field("paperHeight", 45, paperHeight_);
  filer.Field("paperUnit", 72, paperUnit_);
  filer.Subclass("AcDbLayout");
  filer.Field("name", 1, name_);
  filer.Field("tabOrder", 71, tabOrder_);
  filer.Field("block", 330, block_);
}

static const AcDbLayout* Layout(AcDbObjectId id) {
  return AcDbLayout::cast(LiveObject(id));
}

std::vector<AcDbObjectId> LayoutsOf(const AcDbDatabase& database) {
  std::vector<AcDbObjectId> layouts;
  AcDbDictionary* dictionary = nullptr;
  if (const_cast<AcDbDatabase&>(database).getLayoutDictionary(dictionary, AcDb::kForRead) != Acad::eOk)
    return layouts;
  for (const auto& [name, id] : dictionary->Entries())
    if (Layout(id)) layouts.push_back(id);
  dictionary->close();
  // Layout(a) and Layout(b) cannot be null here, as only ids that passed the cast were collected.
  // Layouts with equal tab orders keep the order of the dictionary.
  std::stable_sort(layouts.begin(), layouts.end(), [](AcDbObjectId a, AcDbObjectId b) {
    return Layout(a)->getTabOrder() < Layout(b)->getTabOrder();
  });
  return layouts;
}

AcDbObjectId FindLayout(const AcDbDatabase& database, const wchar_t* name) {
  // Case does not count, so "model" finds "Model", and AddLayout refuses a name that differs from
  // an existing one in case alone.
  for (const auto id : LayoutsOf(database))
    if (Layout(id)->Name().CompareNoCase(name) == 0) return id;
  return {};
}

AcDbObjectId CurrentLayout(const AcDbDatabase& database) {
  const auto space = database.tilemode() ? database.ModelSpaceId() : database.PaperSpaceId();
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(space));
  // The block knows its layout, so no search through the dictionary is needed. A space without a
  // live block gives a null id.
  return block ? block->getLayoutId() : AcDbObjectId();
}

// What other programs want to find in a layout: no printer, everything at 1:1.
static std::vector<FileGroup> PlotSettings() {
  std::vector<FileGroup> settings{{kKnownSubclass, "AcDbPlotSettings"}, {1, ""}, {4, ""}, {6, ""}};
  for (const int group : {40, 41, 42, 43, 46, 47, 48, 49, 140, 141}) settings.push_back({group, "0.0"});
  for (const int group : {142, 143, 147}) settings.push_back({group, "1.0"});
  settings.insert(settings.end(), {{70, "688"}, {73, "0"}, {74, "5"}, {7, ""}, {75, "16"}});
  return settings;
}

// Adds a layout for the block, which is made when there is none of that name.
AcDbObjectId AcDbDatabase::AddLayoutWithBlock(const wchar_t* blockName, const wchar_t* layoutName,
                                              int tabOrder) {
  auto* const layout = new AcDbLayout;
  AcDbBlockTable* table = nullptr;
  AcDbDictionary* dictionary = nullptr;
  getSymbolTable(table, AcDb::kForWrite);
  getLayoutDictionary(dictionary, AcDb::kForWrite);
  AcDbObjectId layoutId;
  AcDbBlockTableRecord* block = nullptr;
  if (table->getAt(blockName, block, AcDb::kForWrite) != Acad::eOk) {
    block = new AcDbBlockTableRecord;
    block->setName(blockName);
    table->add(block);
  }
  // Layout and block can name each other only once both have ids. The block has its id from the
  // table by now; the layout gets its own from this call.
  dictionary->setAt(layoutName, layout, layoutId);
  block->assertWriteEnabled();
  block->layout_ = layoutId;
  layout->name_ = layoutName, layout->tabOrder_ = tabOrder, layout->block_ = block->objectId();
  layout->extras_ = std::make_unique<ObjectExtras>();
  layout->extras_->rest = PlotSettings();
  // The groups are marked with the number of this drawing, as the drawing that they belong to.
  layout->extras_->restDrawing = number_;
  // All four were open for writing up to here, and the new layout and block are closed before the
  // tables that took them in.
  for (AcDbObject* const object : std::initializer_list<AcDbObject*>{layout, block, dictionary, table})
    object->close();
  return layoutId;
}

Acad::ErrorStatus AddLayout(AcDbDatabase& database, const wchar_t* name, AcDbObjectId& layout) {
  // Cleared first, so that a caller never keeps an old id after a refusal.
  layout.setNull();
  if (CString(name).IsEmpty() || CString(name).FindOneOf(L"<>/\\\":;?*|,=`") >= 0) return Acad::eInvalidInput;
  if (!FindLayout(database, name).isNull()) return Acad::eDuplicateKey;
  CString block;
  int number = 0;
  // Takes the first free number: with *Paper_Space0 and *Paper_Space1 present, the third round
  // stops at *Paper_Space2.
  do block.Format(L"*Paper_Space%d", number++);
  while (!database.FindBlock(block).isNull());
  // Without a paper space the new block takes that role itself, and the numbered name is dropped.
  if (database.PaperSpaceId().isNull()) block = L"*Paper_Space";
  const auto layouts = LayoutsOf(database);
  // The list is sorted, so its last layout has the highest tab order. Tabs 0, 1 and 4 give the new
  // layout 5; an empty list gives 1.
  const int last = layouts.empty() ? 0 : Layout(layouts.back())->getTabOrder();
  layout = database.AddLayoutWithBlock(block, name, last + 1);
  return Acad::eOk;
}

Acad::ErrorStatus EraseLayout(AcDbDatabase& database, const wchar_t* name) {
  const auto id = FindLayout(database, name);
  if (id.isNull()) return Acad::eKeyNotFound;
  const auto block = Layout(id)->getBlockTableRecordId();
  // The block in paper space is refused even while model space is current, because tilemode is not
  // asked here.
  if (block == database.ModelSpaceId() || block == database.PaperSpaceId()) return Acad::eNotApplicable;
  ObjectGuard<AcDbBlockTableRecord> contents(block, AcDb::kForWrite);
  AcDbDictionary* layouts = nullptr;
  // Both the block and the dictionary must be open for writing before the first change, so a
  // failure here leaves the layout whole.
  if (!contents || database.getLayoutDictionary(layouts, AcDb::kForWrite) != Acad::eOk)
    return Acad::eWasOpenForWrite;
  contents->erase();
  const auto status = layouts->remove(Layout(id)->Name());
  layouts->close();
  return status;
}

Acad::ErrorStatus SetCurrentLayout(AcDbDatabase& database, const wchar_t* name) {
  const auto id = FindLayout(database, name);
  if (id.isNull()) return Acad::eKeyNotFound;
  const auto block = Layout(id)->getBlockTableRecordId();
  database.SetFloatingModel(false);
  // Model space needs no exchange of names; the block in paper space stays as it is for the next
  // switch.
  if (block == database.ModelSpaceId()) return database.setTilemode(true);
  const auto old = database.PaperSpaceId();
  if (old != block) {
    // The current layout's block is always *Paper_Space: the two change names.
    ObjectGuard<AcDbBlockTableRecord> next(block, AcDb::kForWrite), last(old, AcDb::kForWrite);
    // A drawing without a paper space has a null old id. That is no failure: only the next block
    // is renamed then.
    if (!next || (!last && !old.isNull())) return Acad::eWasOpenForWrite;
    const CString nextName = next->Name();
    // The interim name keeps the two blocks from bearing one name at the same time. With next as
    // *Paper_Space0, next becomes *Paper_Space_, last becomes *Paper_Space0, and then next becomes
    // *Paper_Space.
    next->setName(L"*Paper_Space_");
    if (last) last->setName(nextName);
    next->setName(L"*Paper_Space");
  }
  return database.setTilemode(false);
}

// A table that other programs want to find, with the part of the plan that they show at first.
static std::vector<FileGroup> OtherTable(const std::string& name, uint64_t& nextHandle) {
  // The counter is the drawing's own, passed by reference, so handles are not given twice. VPORT
  // uses two, one for the table and one for its record; VIEW and UCS use one each.
  const auto table = HandleText(nextHandle++);
  std::vector<FileGroup> groups{{0, "TABLE"}, {2, name}, {5, table}, {330, "0"}, {100, "AcDbSymbolTable"}};
  groups.push_back({70, name == "VPORT" ? "1" : "0"});
  if (name == "VPORT") {
    groups.insert(groups.end(), {{0, "VPORT"},
                                 {5, HandleText(nextHandle++)},
                                 {330, table},
                                 {100, "AcDbSymbolTableRecord"},
                                 {100, "AcDbViewportTableRecord"},
                                 {2, "*Active"},
                                 {70, "0"}});
    for (const auto& [code, value] : {std::pair(10, "0.0"),
                                      {20, "0.0"},
                                      {11, "1.0"},
                                      {21, "1.0"},
                                      {12, "0.0"},
                                      {22, "0.0"},
                                      {16, "0.0"},
                                      {26, "0.0"},
                                      {36, "1.0"},
                                      {17, "0.0"},
                                      {27, "0.0"},
                                      {37, "0.0"},
                                      {40, "30000.0"},
                                      {41, "1.5"},
                                      {42, "50.0"}})
      groups.push_back({code, value});
  }
  groups.push_back({0, "ENDTAB"});
  return groups;
}

// Fills only what is null or absent. The order matters: the named dictionaries need their parent,
// the records need their tables, and the spaces at the end need the block table and the layout
// dictionary.
void AcDbDatabase::State::Complete() {
  const auto adopt = [this](AcDbObject* object, AcDbObjectId owner = {}) {
    return Adopt(std::unique_ptr<AcDbObject>(object), nextHandle, owner);
  };
  if (blocks.isNull()) blocks = adopt(new AcDbBlockTable);
  if (layers.isNull()) layers = adopt(new AcDbLayerTable);
  if (textStyles.isNull()) textStyles = adopt(new AcDbTextStyleTable);
  if (linetypes.isNull()) linetypes = adopt(new AcDbLinetypeTable);
  if (applications.isNull()) applications = adopt(new AcDbRegAppTable);
  if (dimStyles.isNull()) dimStyles = adopt(new AcDbDimStyleTable);
  if (names.isNull()) names = adopt(new AcDbDictionary);
  const auto dictionary = [&](AcDbObjectId& id, const wchar_t* name) {
    if (!id.isNull()) return;
    id = adopt(new AcDbDictionary, names);
    // The entry is added directly to the parent, which gets no open and close here.
    static_cast<AcDbDictionary*>(Find(names.Handle()))->entries_.emplace_back(name, id);
  };
  dictionary(groups, L"ACAD_GROUP");
  dictionary(layouts, L"ACAD_LAYOUT");

  // The pointer parameter is never read: callers pass a typed null to choose the class of record
  // to make.
  const auto record = [&]<class Record>(AcDbObjectId tableId, Record*, const wchar_t* name) {
    auto& table = *static_cast<AcDbSymbolTable*>(Find(tableId.Handle()));
    AcDbObjectId id;
    // A record that is already there wins and keeps its properties.
    if (table.getAt(name, id) == Acad::eOk) return id;
    auto* const made = new Record;
    made->setName(name);
    id = adopt(made, tableId);
    table.Include(*made);
    return id;
  };
  for (const auto* const name : {L"ByBlock", L"ByLayer", L"Continuous"})
    record(linetypes, static_cast<AcDbLinetypeTableRecord*>(nullptr), name);
  auto& values = *static_cast<DrawingHeader*>(Find(header.Handle()));
  const auto current = [&]<class Record>(AcDbObjectId& value, AcDbObjectId table, Record* kind,
                                         const wchar_t* name) {
    const auto standard = record(table, kind, name);
    // The standard record is made in either case, but a current value that leads to a live object
    // stays.
    if (!LiveObject(value)) value = standard;
  };
  current(values.currentLayer, layers, static_cast<AcDbLayerTableRecord*>(nullptr), L"0");
  current(values.currentTextStyle, textStyles, static_cast<AcDbTextStyleTableRecord*>(nullptr), L"STANDARD");
  current(values.currentDimStyle, dimStyles, static_cast<AcDbDimStyleTableRecord*>(nullptr), L"STANDARD");

  for (const auto* const table : {"VPORT", "VIEW", "UCS"})
    if (auto& groups = otherTables[table]; groups.empty()) groups = OtherTable(table, nextHandle);

  const auto space = [&](const wchar_t* block, const wchar_t* layout, int tabOrder) {
    const auto* const found = AcDbBlockTableRecord::cast(LiveObject(drawing->FindBlock(block)));
    // A block without a live layout gets a new one and keeps its contents, since
    // AddLayoutWithBlock opens an existing block instead of making another.
    if (!found || !Layout(found->getLayoutId())) drawing->AddLayoutWithBlock(block, layout, tabOrder);
    return drawing->FindBlock(block);
  };
  modelSpace = space(L"*Model_Space", L"Model", 0);
  space(L"*Paper_Space", L"布局1", 1);
}
