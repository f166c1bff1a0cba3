// Layouts, and what a new drawing contains.
#include "platform/host/layout.h"

#include <algorithm>

#include "platform/host/database_state.h"

// Keeps the layouts of a drawing, each tied to the block record that holds its contents, and
// builds the tables, dictionaries and records a new drawing starts with. Layouts are found through
// the layout dictionary, ordered by tab and compared by name without regard to case. Which one is
// current follows from tilemode and from the block that is the paper space, so switching between
// paper layouts renames blocks. BuildDefaults has to create the block table and the layout
// dictionary before it adds layouts, because AddLayoutWithBlock opens both.
VEK_CLASS_BODY(AcDbLayout, AcDbObject, L"LAYOUT")

Acad::ErrorStatus AcDbLayout::SetPaperSize(double width, double height) {
  // Checked before anything is written, so a refused size leaves the old one in place.
  if (width <= 0 || height <= 0) return Acad::eInvalidInput;
  assertWriteEnabled();
  paperWidth_ = width, paperHeight_ = height;
  return Acad::eOk;
}

// The sizes belong under the plot settings marker, the rest under the layout marker; moving a
// field across a marker changes the subclass it is filed under.
void AcDbLayout::FileFields(AcDbDwgFiler& filer) {
  AcDbObject::FileFields(filer);
  filer.Subclass("AcDbPlotSettings");
  filer.Field("paperWidth", 44, paperWidth_);
  filer.Field("paperHeight", 45, paperHeight_);
  filer.Subclass("AcDbLayout");
  filer.Field("name", 1, name_);
  filer.Field("tabOrder", 71, tabOrder_);
  filer.Field("block", 330, block_);
}

// Null when the id leads to no live object or to one of another class. LayoutsOf filters by this,
// so ids taken from its result can be used without another check.
static const AcDbLayout* Layout(AcDbObjectId id) {
  return AcDbLayout::cast(LiveObject(id));
}

std::vector<AcDbObjectId> LayoutsOf(const AcDbDatabase& database) {
  std::vector<AcDbObjectId> layouts;
  AcDbDictionary* dictionary = nullptr;
  // The cast is needed only because the getter is not const; the dictionary is opened for reading
  // and closed again below. If it cannot be opened, the list is empty.
  if (const_cast<AcDbDatabase&>(database).getLayoutDictionary(dictionary, AcDb::kForRead) != Acad::eOk)
    return layouts;
  for (const auto& [name, id] : dictionary->Entries())
    if (Layout(id)) layouts.push_back(id);
  dictionary->close();
  // Stable, so layouts with equal tab order stay in the order of the dictionary.
  std::stable_sort(layouts.begin(), layouts.end(), [](AcDbObjectId a, AcDbObjectId b) {
    return Layout(a)->getTabOrder() < Layout(b)->getTabOrder();
  });
  return layouts;
}

AcDbObjectId FindLayout(const AcDbDatabase& database, const wchar_t* name) {
  for (const auto id : LayoutsOf(database))
    if (Layout(id)->Name().CompareNoCase(name) == 0) return id;
  return {};
}

AcDbObjectId CurrentLayout(const AcDbDatabase& database) {
  // With tilemode on, the model block decides, otherwise the current paper block; a space without
  // a block record gives a null id.
  const auto space = database.tilemode() ? database.ModelSpaceId() : database.PaperSpaceId();
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(space));
  return block ? block->getLayoutId() : AcDbObjectId();
}

// A layout with the block that holds its contents.
AcDbObjectId AcDbDatabase::AddLayoutWithBlock(const wchar_t* blockName, const wchar_t* layoutName,
                                              int tabOrder) {
  auto* const block = new AcDbBlockTableRecord;
  auto* const layout = new AcDbLayout;
  AcDbBlockTable* table = nullptr;
  AcDbDictionary* dictionary = nullptr;
  // The results of opening and adding are not looked at here, so the names have to be free
  // beforehand; AddLayout sees to that for both the block and the layout.
  getSymbolTable(table, AcDb::kForWrite);
  getLayoutDictionary(dictionary, AcDb::kForWrite);
  AcDbObjectId blockId, layoutId;
  block->setName(blockName);
  table->add(blockId, block);
  dictionary->setAt(layoutName, layout, layoutId);
  block->assertWriteEnabled();
  // Block and layout point at each other. Their ids are known only after add and setAt, so the
  // links are set last, while both are still open.
  block->layout_ = layoutId;
  layout->name_ = layoutName, layout->tabOrder_ = tabOrder, layout->block_ = blockId;
  for (AcDbObject* const object : std::initializer_list<AcDbObject*>{layout, block, dictionary, table})
    object->close();
  return layoutId;
}

Acad::ErrorStatus AddLayout(AcDbDatabase& database, const wchar_t* name, AcDbObjectId& layout) {
  layout.setNull();
  if (CString(name).IsEmpty() || CString(name).FindOneOf(L"<>/\\\":;?*|,=`") >= 0) return Acad::eInvalidInput;
  if (!FindLayout(database, name).isNull()) return Acad::eDuplicateKey;
  CString block;
  int number = 0;
  // Takes the first free number: with *Paper_Space0 and *Paper_Space1 present, the new block is
  // *Paper_Space2.
  do block.Format(L"*Paper_Space%d", number++);
  while (!database.FindBlock(block).isNull());
  // Without any paper space the new block takes the plain name and thereby becomes the current
  // one.
  if (database.PaperSpaceId().isNull()) block = L"*Paper_Space";
  const auto layouts = LayoutsOf(database);
  // LayoutsOf sorts by tab, so the last has the highest: after tabs 0 and 1 the new layout gets 2.
  // An empty drawing starts at 1, as 0 is the tab BuildDefaults gives to Model.
  const int last = layouts.empty() ? 0 : Layout(layouts.back())->getTabOrder();
  layout = database.AddLayoutWithBlock(block, name, last + 1);
  return Acad::eOk;
}

Acad::ErrorStatus SetCurrentLayout(AcDbDatabase& database, const wchar_t* name) {
  const auto id = FindLayout(database, name);
  if (id.isNull()) return Acad::eKeyNotFound;
  const auto block = Layout(id)->getBlockTableRecordId();
  // Done only once the name is known to exist, so an unknown name changes nothing.
  database.SetFloatingModel(false);
  if (block == database.ModelSpaceId()) return database.setTilemode(true);
  const auto old = database.PaperSpaceId();
  if (old != block) {
    // The current layout's block is always *Paper_Space: the two change names.
    ObjectGuard<AcDbBlockTableRecord> next(block, AcDb::kForWrite), last(old, AcDb::kForWrite);
    // Both records must be open before the first rename, or a swap could stop halfway. A missing
    // old paper space is no obstacle: then only next is renamed.
    if (!next || (!last && !old.isNull())) return Acad::eWasOpenForWrite;
    const CString nextName = next->Name();
    // A passing name keeps the two from bearing the same one at any moment. If next is
    // *Paper_Space0, it ends as *Paper_Space and the old block as *Paper_Space0.
    next->setName(L"*Paper_Space_");
    if (last) last->setName(nextName);
    next->setName(L"*Paper_Space");
  }
  return database.setTilemode(false);
}

void AcDbDatabase::State::BuildDefaults() {
  // Takes over the raw pointer: the state owns the object from here on, and callers go on with its
  // id.
  const auto adopt = [this](AcDbObject* object, AcDbObjectId owner = {}) {
    return Adopt(std::unique_ptr<AcDbObject>(object), nextHandle, owner);
  };
  blocks = adopt(new AcDbBlockTable);
  layers = adopt(new AcDbLayerTable);
  textStyles = adopt(new AcDbTextStyleTable);
  linetypes = adopt(new AcDbLinetypeTable);
  applications = adopt(new AcDbRegAppTable);
  dimStyles = adopt(new AcDbDimStyleTable);
  names = adopt(new AcDbDictionary);
  const auto addDictionary = [&](const wchar_t* name) {
    const auto id = adopt(new AcDbDictionary, names);
    static_cast<AcDbDictionary*>(Find(names.Handle()))->entries_.emplace_back(name, id);
    return id;
  };
  groups = addDictionary(L"ACAD_GROUP");
  layouts = addDictionary(L"ACAD_LAYOUT");

  const auto addRecord = [&](AcDbObjectId table, AcDbSymbolTableRecord* record, const wchar_t* name) {
    // Named before it is included, so that the table never takes in a record without a name.
    record->setName(name);
    const auto id = adopt(record, table);
    static_cast<AcDbSymbolTable*>(Find(table.Handle()))->Include(*record);
    return id;
  };
  for (const auto* const name : {L"ByBlock", L"ByLayer", L"Continuous"})
    addRecord(linetypes, new AcDbLinetypeTableRecord, name);
  auto& values = *static_cast<DrawingHeader*>(Find(header.Handle()));
  values.currentLayer = addRecord(layers, new AcDbLayerTableRecord, L"0");
  values.currentTextStyle = addRecord(textStyles, new AcDbTextStyleTableRecord, L"STANDARD");
  auto* const dimStyle = new AcDbDimStyleTableRecord;
  // The dimension style refers to the text style, which therefore has to be made first.
  dimStyle->setDimtxsty(values.currentTextStyle);
  values.currentDimStyle = addRecord(dimStyles, dimStyle, L"STANDARD");
  const auto model = drawing->AddLayoutWithBlock(L"*Model_Space", L"Model", 0);
  // The model block is created inside AddLayoutWithBlock, so its id is fetched back through the
  // layout.
  modelSpace = Layout(model)->getBlockTableRecordId();
  drawing->AddLayoutWithBlock(L"*Paper_Space", L"布局1", 1);
}
