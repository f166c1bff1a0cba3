// Symbol tables and their records.
#include "platform/host/drawing/tables.h"

#include <algorithm>

#include "platform/host/drawing/database.h"
#include "platform/host/drawing/filer.h"

// Keeps a drawing's named records, finds them by name without regard to case, and reads or writes
// their fields. A record enters through the table's add, which gives it to the database and then
// lists its id and lower-case name; a later rename adds a second key, so a lookup compares each
// hit with the record's present name. Every FileFields serves both directions, since the filer
// either fills the members or takes them, and the order of calls is the order of the data. Drawing
// files and the program's own field data differ: names, markers and some groups depend on
// IsDrawingFile().
VEK_ABSTRACT_CLASS_BODY(AcDbSymbolTableRecord, AcDbObject)
VEK_ABSTRACT_CLASS_BODY(AcDbSymbolTable, AcDbObject)
VEK_CLASS_BODY(AcDbLayerTable, AcDbSymbolTable, nullptr)
VEK_CLASS_BODY(AcDbTextStyleTable, AcDbSymbolTable, nullptr)
VEK_CLASS_BODY(AcDbLinetypeTable, AcDbSymbolTable, nullptr)
VEK_CLASS_BODY(AcDbDimStyleTable, AcDbSymbolTable, nullptr)
VEK_CLASS_BODY(AcDbRegAppTable, AcDbSymbolTable, nullptr)
VEK_CLASS_BODY(AcDbLayerTableRecord, AcDbSymbolTableRecord, L"LAYER")
VEK_CLASS_BODY(AcDbTextStyleTableRecord, AcDbSymbolTableRecord, L"STYLE")
VEK_CLASS_BODY(AcDbLinetypeTableRecord, AcDbSymbolTableRecord, L"LTYPE")
VEK_CLASS_BODY(AcDbDimStyleTableRecord, AcDbSymbolTableRecord, L"DIMSTYLE")
VEK_CLASS_BODY(AcDbRegAppTableRecord, AcDbSymbolTableRecord, L"APPID")

void AcDbRegAppTableRecord::FileFields(AcDbDwgFiler& filer) {
  // Outside drawing files the base has filed the name already, so this adds nothing there.
  AcDbSymbolTableRecord::FileFields(filer);
  if (!filer.IsDrawingFile()) return;
  filer.Subclass("AcDbRegAppTableRecord");
  filer.Field("name", 2, name_);
  FileFlags(filer);
}

// Both the stored keys and the names looked up must pass through here, or equal names in different
// case would miss each other.
static std::wstring Key(const wchar_t* name) {
  return CString(name).MakeLower().Std();
}

// Names.

bool AcDbSymbolTableRecord::IsAllowedName(const CString& name) const {
  // The bar is among the refused signs, so a rename cannot make a name that isDependent() would
  // take for one from a reference.
  return !name.IsEmpty() && name.FindOneOf(L"<>/\\\":;?*|,=`") < 0;
}

// All checks come before assertWriteEnabled(), so a refused name leaves the record untouched. The
// record itself does not count as a duplicate: "Walls" may become "WALLS", although both have the
// key "walls".
Acad::ErrorStatus AcDbSymbolTableRecord::setName(const wchar_t* name) {
  const CString wanted(name);
  if (!objectId().isNull() && isDependent()) return Acad::eFromExternalReference;
  if (!IsAllowedName(wanted)) return Acad::eInvalidInput;
  if (const auto* const table = AcDbSymbolTable::cast(LiveObject(ownerId()))) {
    const auto* const other = table->Find(name);
    if (other && other != this) return Acad::eDuplicateKey;
  }
  assertWriteEnabled();
  name_ = wanted;
  TellTable();
  return Acad::eOk;
}

// The old key stays in the table's map, and Find() skips it because the record's name no longer
// matches. A record without an id is not listed yet; add() enters its name later.
void AcDbSymbolTableRecord::TellTable() const {
  if (objectId().isNull()) return;
  auto* const table = AcDbSymbolTable::cast(database()->FindObject(ownerId()));
  if (table) table->names_.emplace(Key(name_), objectId());
}

bool AcDbSymbolTableRecord::isDependent() const {
  return name_.Find(L'|') >= 0 || objectId().IsFromReference();
}

void AcDbSymbolTableRecord::FileFields(AcDbDwgFiler& filer) {
  AcDbObject::FileFields(filer);
  // In a drawing file each kind of record files its name after its own subclass marker, so the
  // derived FileFields must do it.
  if (filer.IsDrawingFile()) return filer.Subclass("AcDbSymbolTableRecord");  // the name stands further on
  const CString old = name_;
  filer.Field("name", 2, name_);
  // Reading can bring back another name than the record has now, and without a key for it the
  // table would not find the record.
  if (filer.IsReading() && name_ != old) TellTable();
}

// Bits in known belong to the caller, who takes them from the result; 16 is worked out afresh from
// isDependent(), and 32 is not kept. The rest survives for the next writing. For a layer with
// known = 5, a value of 69 read from a file returns 69, which means frozen and locked, and keeps
// 64 in otherFlags_.
int AcDbSymbolTableRecord::FileFlags(AcDbDwgFiler& filer, int own, int known) {
  constexpr int kDependent = 16, kResolved = 32;
  int flags = own | otherFlags_ | (isDependent() ? kDependent : 0);
  filer.Field("flags", 70, flags);
  otherFlags_ = flags & ~(known | kDependent | kResolved);
  return flags;
}

void AcDbSymbolTable::FileFields(AcDbDwgFiler& filer) {
  AcDbObject::FileFields(filer);
  if (!filer.IsDrawingFile()) return;
  // Erased records stay in records_, so its size would be too large here. The count is a local
  // value: reading one does not change the list.
  auto count = std::count_if(records_.begin(), records_.end(), [](AcDbObjectId id) {
    const auto* const record = AcDbSymbolTableRecord::cast(LiveObject(id));
    return record && record->IsSaved();
  });
  filer.Subclass("AcDbSymbolTable");
  filer.Field("count", 70, count);
}

// One key can lead to several records. If "A" is renamed "B" and a new "A" is added, "a" has two
// entries; the first is passed over because its record's key is now "b". Erased records are passed
// over too, which frees their names at once.
AcDbSymbolTableRecord* AcDbSymbolTable::Find(const wchar_t* name) const {
  const auto [first, last] = names_.equal_range(Key(name));
  for (auto entry = first; entry != last; ++entry) {
    auto* const record = static_cast<AcDbSymbolTableRecord*>(database()->FindObject(entry->second));
    if (record && !record->isErased() && Key(record->Name()) == entry->first) return record;
  }
  return nullptr;
}

Acad::ErrorStatus AcDbSymbolTable::getAt(const wchar_t* name, AcDbObjectId& id) const {
  const auto* const record = Find(name);
  id = record ? record->objectId() : AcDbObjectId();
  return record ? Acad::eOk : Acad::eKeyNotFound;
}

bool AcDbSymbolTable::has(const wchar_t* name) const {
  return Find(name) != nullptr;
}
// The owner is compared, not the list, so this also holds for shape files, which records_ does not
// contain.
bool AcDbSymbolTable::has(AcDbObjectId id) const {
  const auto* const record = LiveObject(id);
  return record && record->ownerId() == objectId();
}

void AcDbSymbolTable::Include(const AcDbSymbolTableRecord& record) {
  records_.push_back(record.objectId());
  names_.emplace(Key(record.Name()), record.objectId());
}

Acad::ErrorStatus AcDbSymbolTable::add(AcDbObjectId& id, AcDbSymbolTableRecord* record) {
  id.setNull();
  if (!record) return Acad::eNullObjectPointer;
  if (!isWriteEnabled()) return Acad::eNotOpenForWrite;
  if (!record->isKindOf(RecordClass())) return Acad::eWrongObjectType;
  if (record->Name().IsEmpty()) return Acad::eInvalidKey;
  // CompleteName() may be overridden to change the name, so it must run before the search for
  // duplicates.
  CompleteName(*record);
  if (has(record->Name())) return Acad::eDuplicateKey;
  const auto status = database()->AddObject(id, record, objectId());
  // The record has its id only after AddObject() has succeeded, and Include() stores that id in
  // both the list and the map.
  if (status == Acad::eOk) Include(*record);
  return status;
}

Acad::ErrorStatus AcDbSymbolTable::add(AcDbSymbolTableRecord* record) {
  AcDbObjectId id;
  return add(id, record);
}

Acad::ErrorStatus AcDbSymbolTable::newIterator(AcDbSymbolTableIterator*& iterator) const {
  iterator = new AcDbSymbolTableIterator(*this);
  return Acad::eOk;
}

// Layers.

void AcDbLayerTableRecord::setIsOff(bool off) {
  assertWriteEnabled();
  off_ = off;
}
Acad::ErrorStatus AcDbLayerTableRecord::setIsFrozen(bool frozen) {
  // The current layer cannot be frozen, but thawing is not refused for any layer.
  if (frozen && !objectId().isNull() && database()->clayer() == objectId()) return Acad::eInvalidInput;
  assertWriteEnabled();
  frozen_ = frozen;
  return Acad::eOk;
}
void AcDbLayerTableRecord::setIsLocked(bool locked) {
  assertWriteEnabled();
  locked_ = locked;
}
void AcDbLayerTableRecord::setIsPlottable(bool plottable) {
  assertWriteEnabled();
  plottable_ = plottable;
}
Acad::ErrorStatus AcDbLayerTableRecord::setColorIndex(int index) {
  if (index < 1 || index > 255) return Acad::eInvalidInput;
  assertWriteEnabled();
  colour_ = index;
  // A true colour left standing would win over the new index in DrawnColour().
  trueColour_ = -1;
  return Acad::eOk;
}
int AcDbLayerTableRecord::DrawnColour() const {
  // The added 0x1000000 keeps true colours apart from indices: RGB 0x000005 gives 0x1000005, not
  // index 5, and black gives 0x1000000.
  return trueColour_ < 0 ? colour_ : 0x1000000 + trueColour_;
}
int AcDbLayerTableRecord::PenColour() const {
  return colour_ == 7 && (trueColour_ == 0 || trueColour_ == 0xFFFFFF) ? 7 : DrawnColour();
}

// Nothing stands above a layer from which it could take its line type.
static bool IsForLayers(AcDbObjectId linetype) {
  const auto* const record = AcDbLinetypeTableRecord::cast(LiveObject(linetype));
  // An id that leads to no live line type record is refused as well.
  return record && record->Name().CompareNoCase(L"ByLayer") != 0 &&
         record->Name().CompareNoCase(L"ByBlock") != 0;
}
AcDbObjectId AcDbLayerTableRecord::linetypeObjectId() const {
  const auto* const drawing = database();
  // A layer outside any drawing has nowhere to look for Continuous and returns the null id.
  return linetype_.isNull() && drawing ? drawing->FindLinetype(L"Continuous") : linetype_;
}
Acad::ErrorStatus AcDbLayerTableRecord::setLinetypeObjectId(AcDbObjectId linetype) {
  if (!IsForLayers(linetype)) return Acad::eInvalidInput;
  assertWriteEnabled();
  linetype_ = linetype;
  return Acad::eOk;
}

void AcDbLayerTableRecord::setLineweight(int weight) {
  assertWriteEnabled();
  lineweight_ = weight;
}

void AcDbLayerTableRecord::FileFields(AcDbDwgFiler& filer) {
  AcDbSymbolTableRecord::FileFields(filer);
  filer.Subclass("AcDbLayerTableRecord");
  if (filer.IsDrawingFile()) filer.Field("name", 2, name_);
  // The shift binds before the bar, so frozen is bit 1 and locked is bit 4. When writing, the same
  // bits come back and the two assignments below change nothing.
  const int flags = FileFlags(filer, frozen_ | locked_ << 2, 1 | 4);
  frozen_ = flags & 1;
  locked_ = flags & 4;
  // A layer that is off has the negative colour in the file.
  int signedColour = off_ ? -colour_ : colour_;
  filer.Field("colour", 62, signedColour);
  off_ = signedColour < 0;
  // The sign is taken before the range is checked. -5 gives colour 5 and off; -300 gives colour 7
  // and still off; 0 gives colour 7 and on.
  const bool known = signedColour >= -255 && signedColour <= 255 && signedColour != 0;
  colour_ = known ? std::abs(signedColour) : 7;
  filer.Optional("trueColour", 420, trueColour_, -1);
  filer.Field("linetype", 6, linetype_);
  const bool fromFile = filer.IsReading() && filer.IsDrawingFile();
  // Null makes linetypeObjectId() answer with Continuous.
  if (fromFile && !IsForLayers(linetype_)) linetype_.setNull();
  filer.Optional("plottable", 290, plottable_, true);
  filer.Optional("lineweight", 370, lineweight_, -3);
  // The points that dimensions measure; old files do not say that nobody plots them.
  if (fromFile && name_.CompareNoCase(L"DEFPOINTS") == 0) plottable_ = false;
}

// Text styles.

template <class T>
static Acad::ErrorStatus Set(AcDbObject& object, T& member, const T& value) {
  // The check for write access must come before the member changes.
  object.assertWriteEnabled();
  member = value;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbTextStyleTableRecord::setTextSize(double size) {
  // 0 is allowed and means that the height is not fixed; a width factor of 0 is refused below.
  return size < 0 ? Acad::eInvalidInput : Set(*this, textSize_, size);
}
Acad::ErrorStatus AcDbTextStyleTableRecord::setXScale(double scale) {
  return scale <= 0 ? Acad::eInvalidInput : Set(*this, xScale_, scale);
}
Acad::ErrorStatus AcDbTextStyleTableRecord::setFileName(const wchar_t* name) {
  assertWriteEnabled();
  fileName_ = name;
  // A non-empty typeface would mark the style as using a Windows font and so contradict the file
  // name.
  typeface_.Empty();
  return Acad::eOk;
}
Acad::ErrorStatus AcDbTextStyleTableRecord::setBigFontFileName(const wchar_t* name) {
  return Set(*this, bigFont_, CString(name));
}

Acad::ErrorStatus AcDbTextStyleTableRecord::font(CString& typeface, bool& bold, bool& italic, int& charset,
                                                 int& pitchAndFamily) const {
  typeface = typeface_, bold = bold_, italic = italic_, charset = charset_, pitchAndFamily = pitchAndFamily_;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbTextStyleTableRecord::setFont(const wchar_t* typeface, bool bold, bool italic,
                                                    int charset, int pitchAndFamily) {
  assertWriteEnabled();
  typeface_ = typeface, bold_ = bold, italic_ = italic, charset_ = charset, pitchAndFamily_ = pitchAndFamily;
  // An empty typeface leaves the font files in place, so the style goes on using them.
  if (!typeface_.IsEmpty()) {
    fileName_.Empty();
    bigFont_.Empty();
  }
  return Acad::eOk;
}

void AcDbTextStyleTableRecord::FileFields(AcDbDwgFiler& filer) {
  AcDbSymbolTableRecord::FileFields(filer);
  filer.Subclass("AcDbTextStyleTableRecord");
  if (filer.IsDrawingFile()) filer.Field("name", 2, name_);
  FileFlags(filer);
  filer.Field("textSize", 40, textSize_);
  filer.Field("xScale", 41, xScale_);
  filer.Angle("oblique", 50, oblique_);
  filer.Field("generation", 71, generation_);
  filer.Field("lastHeight", 42, lastHeight_);
  filer.Field("fileName", 3, fileName_);
  filer.Field("bigFont", 4, bigFont_);
  if (filer.IsDrawingFile()) return;  // there the Windows font stands in XData
  filer.Field("typeface", 0, typeface_);
  filer.Field("bold", 0, bold_);
  filer.Field("italic", 0, italic_);
  filer.Field("charset", 0, charset_);
  filer.Field("pitchAndFamily", 0, pitchAndFamily_);
}

// Looks for a live entry with the same file name, without regard to case, before it adds a copy of
// the given style. The copy is owned by this table but does not pass through add() or Include(),
// so neither names nor iteration lead to it. It has to be closed here, as the caller receives just
// its id.
AcDbObjectId AcDbTextStyleTable::AddShapeFile(const AcDbTextStyleTableRecord& like) {
  for (const AcDbObjectId id : shapeFiles_)
    if (const auto* const known = AcDbTextStyleTableRecord::cast(LiveObject(id));
        known && known->FileName().CompareNoCase(like.FileName()) == 0)
      return id;
  AcDbObjectId id;
  auto* const added = static_cast<AcDbObject*>(like.clone());
  database()->AddObject(id, added, objectId());
  added->close();
  shapeFiles_.push_back(id);
  return id;
}

// Line types.

Acad::ErrorStatus AcDbLinetypeTableRecord::SetPattern(const wchar_t* description,
                                                      const std::vector<double>& pattern) {
  assertWriteEnabled();
  description_ = description;
  dashes_.clear();
  // Each new dash has type 0, so texts and shapes of the former pattern are gone.
  for (const double length : pattern) dashes_.emplace_back().length = length;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbLinetypeTableRecord::SetDashes(const wchar_t* description,
                                                     const std::vector<Dash>& dashes) {
  assertWriteEnabled();
  description_ = description;
  dashes_ = dashes;
  return Acad::eOk;
}

double AcDbLinetypeTableRecord::Dash::Height() const {
  const auto* const record = AcDbTextStyleTableRecord::cast(LiveObject(style));
  // A style with no fixed height counts as 1. With scale 0.1, a text size of 2.5 gives 0.25, and a
  // size of 0 gives 0.1.
  return scale * (record && record->textSize() > 0 ? record->textSize() : 1);
}

std::vector<double> AcDbLinetypeTableRecord::Pattern() const {
  std::vector<double> pattern;
  for (const Dash& dash : dashes_) pattern.push_back(dash.length);
  return pattern;
}

void AcDbLinetypeTableRecord::FileFields(AcDbDwgFiler& filer) {
  AcDbSymbolTableRecord::FileFields(filer);
  filer.Subclass("AcDbLinetypeTableRecord");
  if (filer.IsDrawingFile()) filer.Field("name", 2, name_);
  FileFlags(filer);
  int alignment = 'A';
  filer.Field("description", 3, description_);
  if (filer.IsDrawingFile()) filer.Field("alignment", 72, alignment);
  // The length of the pattern stands between the number of dashes and the dashes.
  double length = 0;
  // Gaps are negative, so absolute values are summed: 0.5, -0.25, 0, -0.25 make 1. A length read
  // from a file goes into this local value and is not kept.
  for (const Dash& dash : dashes_) length += std::fabs(dash.length);
  const bool fromFile = filer.IsDrawingFile() && filer.IsReading();
  if (fromFile) filer.Field("length", 40, length);
  filer.ListField("dashes", 73, dashes_, [&](Dash& dash) {
    // ListField() files the number of dashes itself, so the length can follow it only from within
    // the callback for the first dash. The address tells which one that is. With no dashes the
    // callback does not run, and the last line of this method files the length instead.
    if (filer.IsDrawingFile() && !fromFile && &dash == &dashes_.front()) filer.Field("length", 40, length);
    filer.Field("dash", 49, dash.length);
    filer.Field("type", 74, dash.type);
    // A plain dash ends here; the groups below belong to texts and shapes.
    if (dash.type == 0) return;
    filer.Field("shape", 75, dash.shape);
    filer.Field("style", 340, dash.style);
    filer.Field("scale", 46, dash.scale);
    filer.Angle("rotation", 50, dash.rotation);
    filer.Field("offsetX", 44, dash.offset.x);
    filer.Field("offsetY", 45, dash.offset.y);
    // Type 3, an upright text, has the text bit and files its text; type 4, a shape, is given by
    // its number.
    if (dash.type & Dash::Text) filer.Field("text", 9, dash.text);
  });
  if (filer.IsDrawingFile() && !fromFile && dashes_.empty()) filer.Field("length", 40, length);
}

// Dimension styles.

void AcDbDimStyleTable::FileFields(AcDbDwgFiler& filer) {
  AcDbSymbolTable::FileFields(filer);
  if (!filer.IsDrawingFile()) return;
  // Erased styles are left out, and the list is a copy: reading does not alter the table's own
  // records.
  std::vector<AcDbObjectId> styles;
  for (const AcDbObjectId id : RecordIds())
    if (LiveObject(id)) styles.push_back(id);
  filer.Subclass("AcDbDimStyleTable");
  filer.ListField("styles", 71, styles, [&](AcDbObjectId& style) { filer.Field("style", 340, style); });
}

void AcDbDimStyleTableRecord::FileFields(AcDbDwgFiler& filer) {
  AcDbSymbolTableRecord::FileFields(filer);
  filer.Subclass("AcDbDimStyleTableRecord");
  if (filer.IsDrawingFile()) filer.Field("name", 2, name_);
  FileFlags(filer);
  const bool fromFile = filer.IsDrawingFile() && filer.IsReading();
#define VEK_VARIABLE(name, Type, group, initial, absent) \
  if (fromFile) name##_ = Type{absent};                  \
  filer.Field("dim" #name, group, name##_);
  // From a drawing file each variable is first set to its absent value, then read. An arrow size
  // left out thus becomes 0.18, not the 2.5 of a new style. Other data are read without this
  // reset.
  VEK_DIMENSION_VARIABLES(VEK_VARIABLE)
#undef VEK_VARIABLE
  if (!fromFile || !database()) return;
  // Older files call the arrows' blocks by name, of which some programs leave out the first sign.
  AcDbObjectId* const arrows[] = {&blk_, &blk1_, &blk2_};
  // Groups 5, 6 and 7 name the blocks of blk, blk1 and blk2 in turn. An empty name keeps the id
  // that the variables above have brought.
  for (int i = 0; i < 3; i++) {
    CString name;
    filer.Field("arrow", 5 + i, name);
    if (name.IsEmpty()) continue;
    *arrows[i] = database()->FindBlock(name);
    // The name as written has precedence: "DOT" is looked up first, and "_DOT" when no such block
    // exists. If both fail, the id stays null.
    if (arrows[i]->isNull()) *arrows[i] = database()->FindBlock(L"_" + name);
  }
}
