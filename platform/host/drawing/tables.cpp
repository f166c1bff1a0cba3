// Symbol tables and their records.
#include "platform/host/drawing/tables.h"

#include <algorithm>

#include "platform/host/drawing/database.h"
#include "platform/host/drawing/filer.h"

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
  AcDbSymbolTableRecord::FileFields(filer);
  if (!filer.IsDrawingFile()) return;
  int flags = DependentFlag();
  filer.Subclass("AcDbRegAppTableRecord");
  filer.Field("name", 2, name_);
  filer.Field("flags", 70, flags);
}

static std::wstring Key(const wchar_t* name) {
  return CString(name).MakeLower().Std();
}

// Names.

bool AcDbSymbolTableRecord::IsAllowedName(const CString& name) const {
  return !name.IsEmpty() && name.FindOneOf(L"<>/\\\":;?*|,=`") < 0;
}

Acad::ErrorStatus AcDbSymbolTableRecord::setName(const wchar_t* name) {
  const CString wanted(name);
  if (isDependent()) return Acad::eFromExternalReference;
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
  if (filer.IsDrawingFile()) return filer.Subclass("AcDbSymbolTableRecord");  // the name stands further on
  const CString old = name_;
  filer.Field("name", 2, name_);
  if (filer.IsReading() && name_ != old) TellTable();
}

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
  CompleteName(*record);
  if (has(record->Name())) return Acad::eDuplicateKey;
  const auto status = database()->AddObject(id, record, objectId());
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
  trueColour_ = -1;
  return Acad::eOk;
}
int AcDbLayerTableRecord::DrawnColour() const {
  return trueColour_ < 0 ? colour_ : 0x1000000 + trueColour_;
}

// Nothing stands above a layer from which it could take its line type.
static bool IsForLayers(AcDbObjectId linetype) {
  const auto* const record = AcDbLinetypeTableRecord::cast(LiveObject(linetype));
  return record && record->Name().CompareNoCase(L"ByLayer") != 0 &&
         record->Name().CompareNoCase(L"ByBlock") != 0;
}
AcDbObjectId AcDbLayerTableRecord::linetypeObjectId() const {
  const auto* const drawing = database();
  return linetype_.isNull() && drawing ? drawing->FindLinetype(L"Continuous") : linetype_;
}
Acad::ErrorStatus AcDbLayerTableRecord::setLinetypeObjectId(AcDbObjectId linetype) {
  if (!IsForLayers(linetype)) return Acad::eInvalidInput;
  assertWriteEnabled();
  linetype_ = linetype;
  return Acad::eOk;
}

void AcDbLayerTableRecord::FileFields(AcDbDwgFiler& filer) {
  AcDbSymbolTableRecord::FileFields(filer);
  filer.Subclass("AcDbLayerTableRecord");
  if (filer.IsDrawingFile()) filer.Field("name", 2, name_);
  int flags = frozen_ | locked_ << 2 | DependentFlag();
  filer.Field("flags", 70, flags);
  frozen_ = flags & 1;
  locked_ = flags & 4;
  // A layer that is off has the negative colour in the file.
  int signedColour = off_ ? -colour_ : colour_;
  filer.Field("colour", 62, signedColour);
  off_ = signedColour < 0;
  const bool known = signedColour >= -255 && signedColour <= 255 && signedColour != 0;
  colour_ = known ? std::abs(signedColour) : 7;
  filer.Optional("trueColour", 420, trueColour_, -1);
  filer.Field("linetype", 6, linetype_);
  const bool fromFile = filer.IsReading() && filer.IsDrawingFile();
  if (fromFile && !IsForLayers(linetype_)) linetype_.setNull();
  filer.Optional("plottable", 290, plottable_, true);
  // The points that dimensions measure; old files do not say that nobody plots them.
  if (fromFile && name_.CompareNoCase(L"DEFPOINTS") == 0) plottable_ = false;
}

// Text styles.

template <class T>
static Acad::ErrorStatus Set(AcDbObject& object, T& member, const T& value) {
  object.assertWriteEnabled();
  member = value;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbTextStyleTableRecord::setTextSize(double size) {
  return size < 0 ? Acad::eInvalidInput : Set(*this, textSize_, size);
}
Acad::ErrorStatus AcDbTextStyleTableRecord::setXScale(double scale) {
  return scale <= 0 ? Acad::eInvalidInput : Set(*this, xScale_, scale);
}
Acad::ErrorStatus AcDbTextStyleTableRecord::setObliquingAngle(double angle) {
  return Set(*this, oblique_, angle);
}
Acad::ErrorStatus AcDbTextStyleTableRecord::setFileName(const wchar_t* name) {
  assertWriteEnabled();
  fileName_ = name;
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
  int flags = DependentFlag();
  if (filer.IsDrawingFile()) filer.Field("flags", 70, flags);
  filer.Field("textSize", 40, textSize_);
  filer.Field("xScale", 41, xScale_);
  filer.Angle("oblique", 50, oblique_);
  int generation = 0;
  if (filer.IsDrawingFile()) filer.Field("generation", 71, generation);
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

// Line types.

Acad::ErrorStatus AcDbLinetypeTableRecord::SetPattern(const wchar_t* description,
                                                      const std::vector<double>& pattern) {
  assertWriteEnabled();
  description_ = description;
  pattern_ = pattern;
  return Acad::eOk;
}

void AcDbLinetypeTableRecord::FileFields(AcDbDwgFiler& filer) {
  AcDbSymbolTableRecord::FileFields(filer);
  filer.Subclass("AcDbLinetypeTableRecord");
  if (filer.IsDrawingFile()) filer.Field("name", 2, name_);
  int flags = DependentFlag(), alignment = 'A';
  if (filer.IsDrawingFile()) filer.Field("flags", 70, flags);
  filer.Field("description", 3, description_);
  if (filer.IsDrawingFile()) filer.Field("alignment", 72, alignment);
  // The length of the pattern stands between the number of dashes and the dashes.
  double length = 0;
  for (const double dash : pattern_) length += std::fabs(dash);
  const bool fromFile = filer.IsDrawingFile() && filer.IsReading();
  if (fromFile) filer.Field("length", 40, length);
  filer.ListField("dashes", 73, pattern_, [&](double& dash) {
    int type = 0;
    if (filer.IsDrawingFile() && !fromFile && &dash == &pattern_.front()) filer.Field("length", 40, length);
    filer.Field("dash", 49, dash);
    if (filer.IsDrawingFile()) filer.Field("type", 74, type);
  });
  if (filer.IsDrawingFile() && !fromFile && pattern_.empty()) filer.Field("length", 40, length);
}

// Dimension styles.

void AcDbDimStyleTableRecord::FileFields(AcDbDwgFiler& filer) {
  AcDbSymbolTableRecord::FileFields(filer);
  filer.Subclass("AcDbDimStyleTableRecord");
  if (filer.IsDrawingFile()) filer.Field("name", 2, name_);
  int flags = DependentFlag();
  if (filer.IsDrawingFile()) filer.Field("flags", 70, flags);
  const bool fromFile = filer.IsDrawingFile() && filer.IsReading();
#define VEK_VARIABLE(name, Type, group, initial, absent) \
  if (fromFile) name##_ = Type{absent};                  \
  filer.Field("dim" #name, group, name##_);
  VEK_DIMENSION_VARIABLES(VEK_VARIABLE)
#undef VEK_VARIABLE
  if (!fromFile || !database()) return;
  // Older files call the arrows' blocks by name, of which some programs leave out the first sign.
  AcDbObjectId* const arrows[] = {&blk_, &blk1_, &blk2_};
  for (int i = 0; i < 3; i++) {
    CString name;
    filer.Field("arrow", 5 + i, name);
    if (name.IsEmpty()) continue;
    *arrows[i] = database()->FindBlock(name);
    if (arrows[i]->isNull()) *arrows[i] = database()->FindBlock(L"_" + name);
  }
}
