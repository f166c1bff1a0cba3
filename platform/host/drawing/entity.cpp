// Properties and the common operations of entities.
#include "platform/host/drawing/entity.h"

#include "platform/host/drawing/colours.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/view/drawing_view.h"

// Keeps the properties that entities share and runs the operations common to them. Setters check
// their input, announce the change, store it and, if asked, pass it on to the parts through
// ForParts. Operations such as transformBy announce the change and then call the sub... method
// that a class overrides; the defaults for those stand here, too. GetPicture keeps a recorded
// picture and uses the change count to tell when it is out of date. FileFields passes the
// properties to a filer and mends values that are out of range.
VEK_ABSTRACT_CLASS_BODY(AcDbEntity, AcDbObject)

// Applies a change to the parts that go with an entity; those that somebody else uses stay as they are.
template <class Apply>
static Acad::ErrorStatus ForParts(const std::vector<AcDbObjectId>& parts, bool wanted, Apply apply) {
  // The guard is empty for a part that cannot be opened for writing, and that part is skipped.
  if (wanted)
    for (const auto id : parts)
      if (ObjectGuard<AcDbEntity> part(id, AcDb::kForWrite); part) apply(*part);
  // Skipped parts do not show in the status; it speaks for the entity itself.
  return Acad::eOk;
}

static AcDbDatabase* DrawingFor(const AcDbEntity& entity) {
  auto* const own = entity.database();
  // A free entity has no drawing, so names are looked up in the working one. That may be null,
  // too, which callers have to check.
  return own ? own : acdbHostApplicationServices()->workingDatabase();
}

static CString NameOf(AcDbObjectId record, const wchar_t* fallback) {
  const auto* const found = AcDbSymbolTableRecord::cast(LiveObject(record));
  // The fallback serves for a null id as well as for a record that is gone: an entity without a
  // layer says "0".
  return found ? found->Name() : CString(fallback);
}

AcDbObjectId AcDbEntity::blockId() const {
  // An attribute is owned by its reference, which is an entity itself, so the space is the owner's
  // owner. For other entities the owner is the block or space already.
  const auto* const whole = AcDbEntity::cast(LiveObject(ownerId()));
  return whole ? whole->ownerId() : ownerId();
}

CString AcDbEntity::layer() const {
  return NameOf(layer_, L"0");
}

Acad::ErrorStatus AcDbEntity::setLayer(AcDbObjectId id, bool subentities, bool) {
  // Checked before assertWriteEnabled, so that a refused call changes nothing and announces
  // nothing.
  if (!AcDbLayerTableRecord::cast(LiveObject(id))) return Acad::eInvalidInput;
  assertWriteEnabled();
  layer_ = id;
  return ForParts(subEntities(), subentities, [id](AcDbEntity& part) { part.setLayer(id); });
}

Acad::ErrorStatus AcDbEntity::setLayer(const wchar_t* name, bool subentities, bool allowHidden) {
  const auto* const drawing = DrawingFor(*this);
  if (!drawing) return Acad::eNoDatabase;
  const auto id = drawing->FindLayer(name);
  return id.isNull() ? Acad::eKeyNotFound : setLayer(id, subentities, allowHidden);
}

Acad::ErrorStatus AcDbEntity::setColorIndex(int index, bool subentities) {
  // 256 is ByLayer and also the default of a new entity; 0 is ByBlock.
  if (index < 0 || index > 256) return Acad::eInvalidInput;
  assertWriteEnabled();
  colour_ = index;
  // DrawnColour prefers the true colour whenever there is one, so without this the new index would
  // not show.
  trueColour_ = -1;
  return ForParts(subEntities(), subentities, [index](AcDbEntity& part) { part.setColorIndex(index); });
}

void AcDbEntity::SetDrawnColour(int colour) {
  // True colours carry 0x1000000 on top of their RGB value: 0x1FF8000 is the true colour 0xFF8000,
  // while 7 is plain index 7.
  const bool isTrue = colour >= 0x1000000;
  setColorIndex(isTrue ? IndexOfColour(colour & 0xFFFFFF) : colour);
  // Has to follow setColorIndex, which resets the true colour to -1. The nearest index stays
  // beside it in colour_.
  if (isTrue) trueColour_ = colour & 0xFFFFFF;
}

CString AcDbEntity::linetype() const {
  return NameOf(linetype_, L"ByLayer");
}

Acad::ErrorStatus AcDbEntity::setLinetype(AcDbObjectId id, bool subentities) {
  const auto* const record = AcDbLinetypeTableRecord::cast(LiveObject(id));
  if (!record) return Acad::eInvalidInput;
  // ByLayer is stored as a null id, which linetype() turns back into the name and FileFields
  // treats as the default.
  if (record->Name().CompareNoCase(L"ByLayer") == 0) id.setNull();
  assertWriteEnabled();
  linetype_ = id;
  // Parts get the field directly, because for ByLayer the id is null by now and setLinetype would
  // refuse it.
  return ForParts(subEntities(), subentities, [this](AcDbEntity& part) {
    part.assertWriteEnabled();
    part.linetype_ = linetype_;
  });
}

Acad::ErrorStatus AcDbEntity::setLinetype(const wchar_t* name, bool subentities) {
  const auto* const drawing = DrawingFor(*this);
  if (!drawing) return Acad::eNoDatabase;
  const auto id = drawing->FindLinetype(name);
  return id.isNull() ? Acad::eKeyNotFound : setLinetype(id, subentities);
}

Acad::ErrorStatus AcDbEntity::setLinetypeScale(double scale, bool subentities) {
  // Written this way round to refuse NaN as well, which a test for scale <= 0 would let through.
  if (!(scale > 0)) return Acad::eInvalidInput;
  assertWriteEnabled();
  linetypeScale_ = scale;
  return ForParts(subEntities(), subentities, [scale](AcDbEntity& part) { part.setLinetypeScale(scale); });
}

void AcDbEntity::setLineweight(int weight) {
  assertWriteEnabled();
  lineweight_ = weight;
}

Acad::ErrorStatus AcDbEntity::setVisibility(AcDb::Visibility visibility, bool subentities) {
  assertWriteEnabled();
  visibility_ = visibility;
  return ForParts(subEntities(), subentities,
                  [visibility](AcDbEntity& part) { part.setVisibility(visibility); });
}

Acad::ErrorStatus AcDbEntity::setTransparency(const AcCmTransparency& transparency, bool subentities) {
  assertWriteEnabled();
  transparency_ = transparency;
  return ForParts(subEntities(), subentities, [&](AcDbEntity& part) { part.setTransparency(transparency); });
}

Acad::ErrorStatus AcDbEntity::setPropertiesFrom(const AcDbEntity* entity, bool subentities) {
  if (!entity) return Acad::eNullObjectPointer;
  assertWriteEnabled();
  // Copied field by field and not through the setters, which would refuse a null line type, that
  // is, ByLayer.
  layer_ = entity->layer_, linetype_ = entity->linetype_;
  colour_ = entity->colour_, trueColour_ = entity->trueColour_;
  linetypeScale_ = entity->linetypeScale_, lineweight_ = entity->lineweight_;
  visibility_ = entity->visibility_, transparency_ = entity->transparency_;
  return ForParts(subEntities(), subentities, [entity](AcDbEntity& part) { part.setPropertiesFrom(entity); });
}

void AcDbEntity::setDatabaseDefaults(AcDbDatabase* database) {
  if (!database) database = DrawingFor(*this);
  if (!database) return;
  assertWriteEnabled();
  // Only a missing layer is filled in; one that was chosen before stays.
  if (layer_.isNull()) layer_ = database->clayer();
  subSetDefaults(*database);
}

const Picture& AcDbEntity::GetPicture() const {
  // Who writes an object may store fields without a word between two looks.
  const bool stays = !isWriteEnabled();
  // Pictures that no definition has a part in use a constant 0, so a new version does not make
  // them stale.
  const auto definitions = DrawsDefinitions() ? AcDbDatabase::DefinitionsVersion() : 0;
  if (!picture_ || !stays || pictureChange_ != changes_ || pictureDefinitions_ != definitions) {
    // Replaces the old picture, so a reference from an earlier call must not be kept across a new
    // one.
    picture_ = std::make_unique<Picture>(RecordPicture(*this));
    // While the entity is being written, a count that cannot match is stored: with changes_ at 5
    // it is 4, so the first look after closing records afresh.
    pictureChange_ = stays ? changes_ : changes_ - 1;
    pictureDefinitions_ = definitions;
  }
  return *picture_;
}

void AcDbEntity::draw() const {
  CurrentView().Changed(true);
}
Acad::ErrorStatus AcDbEntity::highlight() const {
  return CurrentView().Highlight(objectId(), true), Acad::eOk;
}
Acad::ErrorStatus AcDbEntity::unhighlight() const {
  return CurrentView().Highlight(objectId(), false), Acad::eOk;
}

void AcDbEntity::recordGraphicsModified(bool modified) const {
  if (!modified) return;
  // GetPicture compares this count with the one it stored, so raising it makes the kept picture
  // stale.
  changes_++;
  if (DrawsDefinitions()) AcDbDatabase::RenewDefinitions();
}

Acad::ErrorStatus AcDbEntity::transformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  return subTransformBy(m);
}

Acad::ErrorStatus AcDbEntity::getTransformedCopy(const AcGeMatrix3d& m, AcDbEntity*& copy) const {
  std::unique_ptr<AcDbEntity> made(cast(clone()));
  // Cleared before the first return, so the caller finds null after a failure.
  copy = nullptr;
  if (!made) return Acad::eNotApplicable;
  const auto status = made->transformBy(m);
  // Ownership passes to the caller only on success; otherwise the copy is deleted on return.
  if (status == Acad::eOk) copy = made.release();
  return status;
}

Acad::ErrorStatus AcDbEntity::moveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  assertWriteEnabled();
  return subMoveGripPointsAt(indices, offset);
}

Acad::ErrorStatus AcDbEntity::subGetGeomExtents(AcDbExtents& extents) const {
  Picture room;
  const auto drawn = ShownPart(*this, room).Extents();
  // An entity that draws nothing has no extents, and the caller's value stays untouched.
  if (drawn.IsEmpty()) return Acad::eInvalidExtents;
  extents = drawn;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbEntity::subExplode(AcArray<void*>&) const {
  return Acad::eCannotExplodeEntity;
}
Acad::ErrorStatus AcDbEntity::subGetGripPoints(AcGePoint3dArray&) const {
  return Acad::eOk;
}
Acad::ErrorStatus AcDbEntity::subMoveGripPointsAt(const AcArray<int>&, const AcGeVector3d&) {
  return Acad::eOk;
}
Acad::ErrorStatus AcDbEntity::subGetStretchPoints(AcGePoint3dArray& points) const {
  // A class that overrides only the grip points gets matching stretch points through this call.
  return subGetGripPoints(points);
}

void AcDbEntity::FileFields(AcDbDwgFiler& filer) {
  AcDbObject::FileFields(filer);
  filer.Subclass("AcDbEntity");
  filer.Field("layer", 8, layer_);
  filer.Optional("linetype", 6, linetype_, AcDbObjectId());
  filer.Optional("colour", 62, colour_, 256);
  filer.Optional("lineweight", 370, lineweight_, -1);
  filer.Optional("trueColour", 420, trueColour_, -1);
  filer.Optional("linetypeScale", 48, linetypeScale_, 1.0);
  bool hidden = visibility_ == AcDb::kInvisible;
  filer.Optional("hidden", 60, hidden, false);
  // The filer may have changed the local flag, so it is turned back into the property afterwards.
  visibility_ = hidden ? AcDb::kInvisible : AcDb::kVisible;
  // Values may come from a file, so those the setters would refuse are replaced by the defaults:
  // colour 300 becomes 256.
  if (colour_ < 0 || colour_ > 256) colour_ = 256;
  if (!(linetypeScale_ > 0)) linetypeScale_ = 1;
  // Files hold the opacity in the last byte, below a mark that says so; without a value it is that of the
  // layer.
  int alpha = filer.IsDrawingFile() ? transparency_.alpha | 0x2000000 : transparency_.alpha;
  filer.Optional("alpha", 440, alpha, filer.IsDrawingFile() ? 255 | 0x2000000 : 255);
  // In a drawing file an alpha of 128 stands as 0x2000080, and the last byte gives 128 again. A
  // value without the mark counts as 255, fully opaque. Other filers hold the plain number.
  transparency_.alpha = filer.IsDrawingFile() && !(alpha & 0x2000000) ? 255 : alpha & 255;
  filer.OwnFields();
}
