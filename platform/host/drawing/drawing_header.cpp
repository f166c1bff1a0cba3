// Header values, and what a new drawing contains.
#include "platform/host/drawing/drawing_header.h"

#include <algorithm>

#include "platform/host/drawing/database_state.h"
#include "platform/host/drawing/layout.h"

// Serves a drawing's settings, its spaces and its tables. Most settings live in one header object
// that is found by its id: getters read it directly, while SetValue opens it for writing and
// SetRecord first checks that an id names a record of the right kind in the same drawing. Tilemode
// and the floating model flag together decide which user coordinate system and which space are in
// force. Tables and dictionaries are opened through OpenTable, and records are found by name
// through FindIn, both starting from ids kept in the drawing's state.
void DrawingHeader::FileFields(AcDbDwgFiler& filer) {
  AcDbObject::FileFields(filer);
  filer.Field("layer", 0, currentLayer);
  filer.Field("textStyle", 0, currentTextStyle);
  filer.Field("dimStyle", 0, currentDimStyle);
  filer.Field("linetype", 0, currentLinetype);
  for (auto* const ucs : {&modelUcs, &sheetUcs}) {
    filer.Field("ucsOrigin", 0, ucs->origin);
    filer.Field("ucsX", 0, ucs->x);
    filer.Field("ucsY", 0, ucs->y);
  }
  filer.Field("tilemode", 0, tilemode);
  filer.Field("linetypeScale", 0, linetypeScale);
  filer.Field("linetypesOnPaper", 0, linetypesOnPaper);
}

std::vector<FileGroup> DrawingHeader::GroupsOf(const char* other) const {
  // The whole name must match, with its case and its dollar sign: "$INSUNITS" is found where
  // "INSUNITS" is not.
  const auto found = std::find_if(others.begin(), others.end(),
                                  [other](const Variable& variable) { return variable.name == other; });
  return found == others.end() ? std::vector<FileGroup>() : found->groups;
}

static const DrawingHeader& HeaderOf(const AcDbDatabase& drawing) {
  // Nothing is checked here, so the header must exist before any getter runs.
  return *static_cast<const DrawingHeader*>(drawing.FindObject(drawing.HeaderId()));
}

// The member pointer picks the field, so one function serves ids, switches, numbers and whole
// coordinate systems.
template <class T>
static Acad::ErrorStatus SetValue(const AcDbDatabase& drawing, T DrawingHeader::*member, const T& value) {
  ObjectGuard<DrawingHeader> header(drawing.HeaderId(), AcDb::kForWrite);
  // Whatever kept the header from being opened, callers get this one status, and the value stays
  // as it was.
  if (!header) return Acad::eWasOpenForWrite;
  // Must come before the assignment, because undo needs the state from before the change.
  header->assertWriteEnabled();
  header.Get()->*member = value;
  return Acad::eOk;
}

template <class Record>
static Acad::ErrorStatus SetRecord(const AcDbDatabase& drawing, AcDbObjectId DrawingHeader::*member,
                                   AcDbObjectId id) {
  // An id from another drawing is refused even if it names a layer there, and so is a text style
  // that is given as a layer.
  if (id.database() != &drawing || !Record::cast(LiveObject(id))) return Acad::eInvalidInput;
  // Choosing the record that is current already succeeds without opening the header, so it records
  // no change.
  return HeaderOf(drawing).*member == id ? Acad::eOk : SetValue(drawing, member, id);
}

AcDbObjectId AcDbDatabase::HeaderId() const {
  return state_->header;
}
AcDbObjectId AcDbDatabase::clayer() const {
  return HeaderOf(*this).currentLayer;
}
AcDbObjectId AcDbDatabase::textstyle() const {
  return HeaderOf(*this).currentTextStyle;
}
AcDbObjectId AcDbDatabase::dimstyle() const {
  return HeaderOf(*this).currentDimStyle;
}
// Gives a member pointer, so that the getters and SetUcs agree on the system. Tilemode on gives
// the model's; tilemode off gives the sheet's, unless a floating model is active, which gives the
// model's again.
static UserSystem DrawingHeader::*SystemInForce(const AcDbDatabase& drawing) {
  return drawing.tilemode() || drawing.FloatingModel() ? &DrawingHeader::modelUcs : &DrawingHeader::sheetUcs;
}
AcGePoint3d AcDbDatabase::ucsorg() const {
  return (HeaderOf(*this).*SystemInForce(*this)).origin;
}
AcGeVector3d AcDbDatabase::ucsxdir() const {
  return (HeaderOf(*this).*SystemInForce(*this)).x;
}
AcGeVector3d AcDbDatabase::ucsydir() const {
  return (HeaderOf(*this).*SystemInForce(*this)).y;
}
AcGeMatrix3d AcDbDatabase::ModelUcs() const {
  const auto& [origin, x, y] = HeaderOf(*this).modelUcs;
  // The third axis is derived, not stored: x (1,0,0) and y (0,1,0) give z (0,0,1). It has unit
  // length as long as x and y are perpendicular unit vectors, as SetUcs stores them.
  return AcGeMatrix3d().setCoordSystem(origin, x, y, x.crossProduct(y));
}
bool AcDbDatabase::tilemode() const {
  return HeaderOf(*this).tilemode;
}
double AcDbDatabase::ltscale() const {
  return HeaderOf(*this).linetypeScale;
}
bool AcDbDatabase::psltscale() const {
  return HeaderOf(*this).linetypesOnPaper;
}
int AcDbDatabase::insunits() const {
  return HeaderOf(*this).units;
}
void AcDbDatabase::setInsunits(int units) {
  static_cast<DrawingHeader*>(FindObject(HeaderId()))->units = units;
}
bool AcDbDatabase::FloatingModel() const {
  return state_->floatingModel;
}
void AcDbDatabase::SetFloatingModel(bool active) {
  // Kept in the state and not in the header, so it is not among the header's fields for a filer.
  state_->floatingModel = active;
}

Acad::ErrorStatus AcDbDatabase::setClayer(AcDbObjectId layer) {
  return SetRecord<AcDbLayerTableRecord>(*this, &DrawingHeader::currentLayer, layer);
}
Acad::ErrorStatus AcDbDatabase::setTextstyle(AcDbObjectId style) {
  return SetRecord<AcDbTextStyleTableRecord>(*this, &DrawingHeader::currentTextStyle, style);
}
Acad::ErrorStatus AcDbDatabase::setTilemode(bool modelSpace) {
  auto* const step = InUndoGroup() ? &state_->steps.back() : nullptr;
  // Must be worked out before SetValue, as the change itself may fill the step. In an empty step a
  // first switch sets the mark; a second finds the step filled but marked, and still counts as
  // alone. After a layer change in the same step it does not.
  const bool isAlone = step && (step->empty() || step->onlySwitchesSpace);
  const auto status = SetValue(*this, &DrawingHeader::tilemode, modelSpace);
  if (isAlone) step->onlySwitchesSpace = true;
  return status;
}
Acad::ErrorStatus AcDbDatabase::setLtscale(double scale) {
  // Zero and negative scales are refused, and so is NaN, for which the comparison is false.
  return scale > 0 ? SetValue(*this, &DrawingHeader::linetypeScale, scale) : Acad::eInvalidInput;
}
Acad::ErrorStatus AcDbDatabase::setPsltscale(bool onPaper) {
  return SetValue(*this, &DrawingHeader::linetypesOnPaper, onPaper);
}

Acad::ErrorStatus AcDbDatabase::SetUcs(const AcGePoint3d& origin, const AcGeVector3d& x,
                                       const AcGeVector3d& y) {
  // Lengths do not matter, only directions: (2,0,0) and (0,5,0) are stored as (1,0,0) and (0,1,0).
  const auto unitX = x.normal(), unitY = y.normal();
  // Skewed axes such as (1,0,0) with (1,1,0) are refused, since ModelUcs takes its z from their
  // cross product.
  if (unitX.isZeroLength() || !unitX.isPerpendicularTo(unitY) || unitY.isZeroLength())
    return Acad::eInvalidInput;
  return SetValue(*this, SystemInForce(*this), UserSystem{origin, unitX, unitY});
}

AcDbObjectId AcDbDatabase::ModelSpaceId() const {
  return state_->modelSpace;
}
AcDbObjectId AcDbDatabase::PaperSpaceId() const {
  // Looked up by name at each call, so the answer is the block that bears this name now; model
  // space has a fixed id instead.
  return FindBlock(L"*Paper_Space");
}
AcDbObjectId AcDbDatabase::CurrentSpaceId() const {
  // The same condition as in SystemInForce. Change both together, or points would be read in the
  // coordinate system of the other space.
  return tilemode() || state_->floatingModel ? ModelSpaceId() : PaperSpaceId();
}

template <class Table>
static Acad::ErrorStatus OpenTable(AcDbObjectId id, Table*& table, AcDb::OpenMode mode) {
  // Cleared first, so that a caller's old pointer does not survive the return for a null id.
  table = nullptr;
  return id.isNull() ? Acad::eNoDatabase : acdbOpenObject(table, id, mode);
}
Acad::ErrorStatus AcDbDatabase::getSymbolTable(AcDbLayerTable*& table, AcDb::OpenMode mode) {
  return OpenTable(state_->layers, table, mode);
}
Acad::ErrorStatus AcDbDatabase::getSymbolTable(AcDbTextStyleTable*& table, AcDb::OpenMode mode) {
  return OpenTable(state_->textStyles, table, mode);
}
Acad::ErrorStatus AcDbDatabase::getSymbolTable(AcDbLinetypeTable*& table, AcDb::OpenMode mode) {
  return OpenTable(state_->linetypes, table, mode);
}
Acad::ErrorStatus AcDbDatabase::getSymbolTable(AcDbDimStyleTable*& table, AcDb::OpenMode mode) {
  return OpenTable(state_->dimStyles, table, mode);
}
Acad::ErrorStatus AcDbDatabase::getSymbolTable(AcDbBlockTable*& table, AcDb::OpenMode mode) {
  return OpenTable(state_->blocks, table, mode);
}
Acad::ErrorStatus AcDbDatabase::getSymbolTable(AcDbRegAppTable*& table, AcDb::OpenMode mode) {
  return OpenTable(state_->applications, table, mode);
}
Acad::ErrorStatus AcDbDatabase::getGroupDictionary(AcDbDictionary*& dictionary, AcDb::OpenMode mode) {
  return OpenTable(state_->groups, dictionary, mode);
}
Acad::ErrorStatus AcDbDatabase::getLayoutDictionary(AcDbDictionary*& dictionary, AcDb::OpenMode mode) {
  return OpenTable(state_->layouts, dictionary, mode);
}
Acad::ErrorStatus AcDbDatabase::getNamedObjectsDictionary(AcDbDictionary*& dictionary, AcDb::OpenMode mode) {
  return OpenTable(state_->names, dictionary, mode);
}

static AcDbObjectId FindIn(const AcDbDatabase& drawing, AcDbObjectId tableId, const wchar_t* name) {
  AcDbObjectId id;
  const auto* const table = AcDbSymbolTable::cast(drawing.FindObject(tableId));
  // The status is dropped because callers tell failure by the null id, whether the table or the
  // name is missing.
  if (table) table->getAt(name, id);
  return id;
}
AcDbObjectId AcDbDatabase::FindLayer(const wchar_t* name) const {
  return FindIn(*this, state_->layers, name);
}
AcDbObjectId AcDbDatabase::FindTextStyle(const wchar_t* name) const {
  return FindIn(*this, state_->textStyles, name);
}
AcDbObjectId AcDbDatabase::FindLinetype(const wchar_t* name) const {
  return FindIn(*this, state_->linetypes, name);
}
AcDbObjectId AcDbDatabase::FindDimStyle(const wchar_t* name) const {
  return FindIn(*this, state_->dimStyles, name);
}
AcDbObjectId AcDbDatabase::FindBlock(const wchar_t* name) const {
  return FindIn(*this, state_->blocks, name);
}
