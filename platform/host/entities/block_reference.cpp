// INSERT.
#include "platform/host/entities/block_reference.h"

#include <algorithm>

#include "platform/host/drawing/ads.h"
#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/entities/shown_copies.h"

// Places a block by position, rotation, scales and normal, and draws, explodes, clips and
// transforms it through the one matrix that blockTransform builds. Its attributes live in world
// coordinates beside the block: as ids once the reference is in a drawing, as owned objects while
// it is free, and subComplete moves them from the second store to the first. Clip boundaries are
// kept relative to the block, so they follow the reference without being touched. A transformation
// also carries along the change of unit, in extended data where the scale no longer tells it.
VEK_CLASS_BODY(AcDbBlockReference, AcDbEntity, L"INSERT")

static const AcDbBlockTableRecord* Definition(AcDbObjectId block) {
  return AcDbBlockTableRecord::cast(LiveObject(block));
}

Acad::ErrorStatus AcDbBlockReference::setBlockTableRecord(AcDbObjectId block) {
  // An id that leads to no live block is refused before anything is opened for writing, so the old
  // block stays.
  if (!Definition(block)) return Acad::eInvalidInput;
  assertWriteEnabled();
  block_ = block;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbBlockReference::setPosition(const AcGePoint3d& position) {
  assertWriteEnabled();
  position_ = position;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbBlockReference::setRotation(double rotation) {
  assertWriteEnabled();
  rotation_ = rotation;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbBlockReference::setScaleFactors(const AcGeVector3d& scale) {
  // A scale of 0 would leave blockTransform without an inverse, which Clip and SingleAt need.
  if (scale.x == 0 || scale.y == 0 || scale.z == 0) return Acad::eInvalidInput;
  assertWriteEnabled();
  scale_ = scale;
  return Acad::eOk;
}

AcGeMatrix3d AcDbBlockReference::AxesToWorld() const {
  return PlaneToWorld(normal_) * AcGeMatrix3d::rotation(rotation_, AcGeVector3d::kZAxis);
}

AcGeMatrix3d AcDbBlockReference::blockTransform() const {
  AcGeMatrix3d scaling;
  scaling(0, 0) = scale_.x, scaling(1, 1) = scale_.y, scaling(2, 2) = scale_.z;
  const auto* const definition = Definition(block_);
  const auto origin = definition ? definition->origin() : AcGePoint3d::kOrigin;
  // Read from the right: the block's origin goes to zero, then scaling, turning, moving. With
  // origin 10,0, scale 2, no rotation and position 100,0, the block's point 15,0 becomes 5, then
  // 10, and ends at 110,0.
  return AcGeMatrix3d::translation(position_.asVector()) * AxesToWorld() * scaling *
         AcGeMatrix3d::translation(-origin.asVector());
}

Acad::ErrorStatus AcDbBlockReference::Clip(const AcGePoint2dArray& points) {
  if (points.size() < 2) return Acad::eInvalidInput;
  assertWriteEnabled();
  ClipBoundary clip;
  clip.points = points;
  // The inverse of this moment ties the points to the block; later moves of the reference change
  // only blockTransform, and the boundary goes along.
  clip.inverseBlockTransform = blockTransform().inverse();
  clips_ = {clip};
  return Acad::eOk;
}

Acad::ErrorStatus AcDbBlockReference::appendAttribute(AcDbObjectId& id, AcDbAttribute* attribute) {
  id.setNull();
  if (!attribute) return Acad::eNullObjectPointer;
  // With an error up to here the attribute still belongs to the caller, and the id is null.
  if (!attribute->objectId().isNull()) return Acad::eAlreadyInDb;
  assertWriteEnabled();
  if (objectId().isNull()) {
    freeAttributes_.emplace_back(attribute);
    return Acad::eOk;
  }
  attribute->setDatabaseDefaults(database());
  const auto status = database()->AddObject(id, attribute, objectId());
  if (status == Acad::eOk) attributes_.push_back(id);
  return status;
}
Acad::ErrorStatus AcDbBlockReference::appendAttribute(AcDbAttribute* attribute) {
  AcDbObjectId id;
  return appendAttribute(id, attribute);
}

std::vector<AcDbObjectId> AcDbBlockReference::AttributeIds() const {
  std::vector<AcDbObjectId> live;
  // Ids of erased attributes stay in the list, so that subErase can bring them back; readers have
  // to filter them.
  for (const auto id : attributes_)
    if (LiveObject(id)) live.push_back(id);
  return live;
}
std::vector<const AcDbAttribute*> AcDbBlockReference::Attributes() const {
  std::vector<const AcDbAttribute*> attributes;
  for (const auto id : attributes_)
    if (const auto* const attribute = AcDbAttribute::cast(LiveObject(id))) attributes.push_back(attribute);
  for (const auto& attribute : freeAttributes_) attributes.push_back(attribute.get());
  return attributes;
}

AcRxObject* AcDbBlockReference::clone() const {
  auto* const copy = static_cast<AcDbBlockReference*>(AcDbEntity::clone());
  // Attributes of either store are copied, and the copies are free ones, whatever the original
  // was.
  for (const auto* const attribute : Attributes())
    copy->freeAttributes_.emplace_back(AcDbAttribute::cast(attribute->clone()));
  return copy;
}

void AcDbBlockReference::subComplete() {
  // The list is emptied first, because appendAttribute may add to the same member while this loop
  // runs. Ownership is released before the call, which takes it over.
  for (auto& attribute : std::exchange(freeAttributes_, {})) {
    auto* const joining = attribute.release();
    appendAttribute(joining);
    joining->close();
  }
}

AcDbObjectIterator* AcDbBlockReference::attributeIterator() const {
  return new AcDbObjectIterator(attributes_);
}

void AcDbBlockReference::subErase(bool erasing) {
  // Walks the stored ids and not AttributeIds, which would leave out just those that are to be
  // restored.
  for (const auto id : attributes_) database()->EraseOwned(id, erasing);
}

void AcDbBlockReference::FileFields(AcDbDwgFiler& filer) {
  AcDbEntity::FileFields(filer);
  filer.Subclass(FileClass());
  FilePlacing(filer);
  if (filer.IsDrawingFile()) return;  // there the clip boundary is an object of its own
  filer.ListField("clips", 0, clips_, [&](ClipBoundary& clip) { clip.FileFields(filer); });
}

void AcDbBlockReference::FilePlacing(AcDbDwgFiler& filer) {
  if (filer.IsDrawingFile()) {
    // Worked out for writing only. In reading, the value goes into this local and is dropped.
    int attributesFollow = !filer.IsReading() && !AttributeIds().empty();
    filer.Optional("attributesFollow", 66, attributesFollow, 0);
  }
  filer.Field("block", 2, block_);
  // The normal has to be filed before the position, whose plane it gives.
  filer.Optional("normal", 210, normal_, AcGeVector3d::kZAxis);
  filer.PlanePoint("position", 10, position_, normal_);
  filer.Optional("scaleX", 41, scale_.x, 1.0);
  filer.Optional("scaleY", 42, scale_.y, 1.0);
  filer.Optional("scaleZ", 43, scale_.z, 1.0);
  filer.OptionalAngle("rotation", 50, rotation_);
}

std::vector<std::vector<AcGePoint3d>> AcDbBlockReference::ClipCorners(const AcGeMatrix3d& fromBlock) const {
  std::vector<std::vector<AcGePoint3d>> polygons;
  for (const auto& clip : clips_) {
    auto corners = clip.InBlock();
    // Boundaries that cut nothing are left out, so there can be fewer polygons than clips; whoever
    // pushes them must pop by the number of polygons.
    if (corners.empty()) continue;
    for (auto& corner : corners) corner = fromBlock * corner;
    polygons.push_back(std::move(corners));
  }
  return polygons;
}

bool AcDbBlockReference::subWorldDraw(AcGiWorldDraw* draw) const {
  const auto* const definition = Definition(block_);
  if (!definition) return true;
  definition->MarkDrawn();
  auto& geometry = draw->geometry();
  const auto toWorld = blockTransform();
  const auto clips = ClipCorners(toWorld);
  // The polygons are in world coordinates and are pushed once, outside the transforms of the
  // places. They are popped before the attributes are drawn, which are therefore not cut.
  for (const auto& corners : clips) geometry.PushClip(corners);
  const auto places = Places();
  const auto entities = definition->InDrawingOrder();
  for (const auto& place : places) {
    geometry.PushTransform(AcGeMatrix3d::translation(place) * toWorld);
    for (const auto id : entities) {
      const auto* const entity = AcDbEntity::cast(LiveObject(id));
      const auto* const attribute = AcDbAttributeDefinition::cast(entity);
      // Definitions that are not constant are passed over: the reference's own attributes show
      // their values.
      if (entity && (!attribute || attribute->isConstant())) geometry.draw(entity);
    }
    geometry.PopTransform();
  }
  for (size_t i = 0; i < clips.size(); i++) geometry.PopClip();
  for (const auto* const attribute : Attributes()) {
    geometry.draw(attribute);
    // Starts at 1, since the attribute itself already stands at the first place.
    for (size_t i = 1; i < places.size(); i++) {
      AcDbEntity* copy = nullptr;
      if (attribute->getTransformedCopy(AcGeMatrix3d::translation(places[i]), copy) == Acad::eOk)
        geometry.draw(std::unique_ptr<AcDbEntity>(copy).get());
    }
  }
  return true;
}

std::unique_ptr<AcDbBlockReference> AcDbBlockReference::SingleAt(const AcGeVector3d& place) const {
  auto single = std::make_unique<AcDbBlockReference>(position_, block_);
  single->setPropertiesFrom(this);
  single->rotation_ = rotation_, single->scale_ = scale_, single->normal_ = normal_;
  // The attributes have to be there before the move below, which takes them along.
  for (const auto* const attribute : Attributes())
    single->freeAttributes_.emplace_back(AcDbAttribute::cast(attribute->clone()));
  single->subTransformBy(AcGeMatrix3d::translation(place));
  // The boundary lies round all of them together.
  single->clips_ = clips_;
  // Cancels the move for the boundary, so that it stays where it lies in the world. For a place 10
  // to the right, the corners shift by -10 in the single's block, and its blockTransform adds the
  // 10 again.
  const auto back = single->blockTransform().inverse() * blockTransform();
  for (auto& clip : single->clips_) clip.inverseBlockTransform = back * clip.inverseBlockTransform;
  return single;
}

Acad::ErrorStatus AcDbBlockReference::subExplode(AcArray<void*>& pieces) const {
  const auto* const definition = Definition(block_);
  if (!definition) return Acad::eCannotExplodeEntity;
  const auto toWorld = blockTransform();
  for (const auto id : definition->InDrawingOrder())
    if (const auto* const entity = AcDbEntity::cast(LiveObject(id)))
      for (auto& piece : CopiesThrough(*entity, toWorld, UnitChange())) pieces.append(piece.release());
  return Acad::eOk;
}

Acad::ErrorStatus AcDbBlockReference::subTransformBy(const AcGeMatrix3d& m) {
  // The transformed axes give scales and rotation; a mirrored reference has a negative scale.
  const auto normal = TransformedNormal(normal_, m);
  // Where the reference's turned unit axes end up, seen in the new plane: their lengths are the
  // factors for the scales, the direction of x is the new rotation.
  const auto toNewPlane = PlaneToWorld(normal).inverse() * m * AxesToWorld();
  const auto x = toNewPlane * AcGeVector3d::kXAxis, y = toNewPlane * AcGeVector3d::kYAxis;
  // Axes that are no longer perpendicular mean a skew, which rotation and scales cannot express.
  // Both refusals come before the first assignment, so a failed call leaves the reference
  // unchanged; arrays rely on that for their spacings.
  if (std::fabs(x.dotProduct(y)) > 1e-6 * x.length() * y.length()) return Acad::eCannotScaleNonUniformly;
  const double height = (toNewPlane * AcGeVector3d::kZAxis).length();
  if (x.isZeroLength() || y.isZeroLength() || height == 0) return Acad::eCannotScaleNonUniformly;
  // Must read the old scale, so it comes before the assignments. Mirroring x to -x in an unchanged
  // plane gives x = -1,0 and y = 0,1: the cross product is negative, so rotation becomes 180
  // degrees and the y scale changes sign.
  const double side = x.crossProduct(y).z < 0 ? -1 : 1, unitChange = UnitChange() * ChangeOfUnit(x.length());
  position_ = m * position_;
  rotation_ = AcGeVector2d(x.x, x.y).angle();
  scale_ = {scale_.x * x.length(), scale_.y * y.length() * side, scale_.z * height};
  normal_ = normal;
  // Compares with the new scale, so it has to follow its assignment.
  KeepUnitChange(unitChange);
  for (const auto id : attributes_)
    if (ObjectGuard<AcDbAttribute> attribute(id, AcDb::kForWrite); attribute) attribute->transformBy(m);
  for (const auto& attribute : freeAttributes_) attribute->transformBy(m);
  return Acad::eOk;
}

Acad::ErrorStatus AcDbBlockReference::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(position_);
  return Acad::eOk;
}
Acad::ErrorStatus AcDbBlockReference::subMoveGripPointsAt(const AcArray<int>& indices,
                                                          const AcGeVector3d& offset) {
  // There is one grip, the position, so any index moves the whole reference with its attributes.
  return indices.isEmpty() ? Acad::eOk : subTransformBy(AcGeMatrix3d::translation(offset));
}

double ChangeOfUnit(double scale) {
  for (const double change : {0.001, 1000.0})
    if (std::abs(scale / change - 1) < 1e-6) return change;
  return 1;
}

static constexpr wchar_t kUnitChange[] = L"VEK_UNITCHANGE";  // names the data that keep it

static std::unique_ptr<resbuf, decltype(&acutRelRb)> KeptUnitChange(const AcDbBlockReference& reference) {
  // The caller owns the chain that xData returns; the deleter frees it.
  return {reference.xData(kUnitChange), acutRelRb};
}

double AcDbBlockReference::UnitChange() const {
  const auto kept = KeptUnitChange(*this);
  // The first node holds the application's name, the value follows it. If it is missing, of
  // another type or not positive, the x scale decides.
  const resbuf* const value = kept ? kept->rbnext : nullptr;
  const bool isGood = value && value->restype == 1040 && value->resval.rreal > 0;
  return isGood ? value->resval.rreal : ChangeOfUnit(std::abs(scale_.x));
}

// Only where its scale does not tell it.
void AcDbBlockReference::KeepUnitChange(double change) {
  // A reference of scale 0.001 enlarged five times still changes the unit by 0.001, but its scale
  // of 0.005 does not tell that, so the change is stored.
  const bool isTold = change == 1 || change == ChangeOfUnit(std::abs(scale_.x));
  if (isTold && !KeptUnitChange(*this)) return;
  // Extended data is accepted only under a registered name.
  if (!isTold) acdbRegApp(kUnitChange);
  const std::unique_ptr<resbuf, decltype(&acutRelRb)> data(
      isTold ? acutBuildList(1001, kUnitChange, 0) : acutBuildList(1001, kUnitChange, 1040, change, 0),
      acutRelRb);
  setXData(data.get());
}

double UnitChangeIn(const AcDbBlockReference& reference, double outer) {
  const auto* const block = Definition(reference.blockTableRecord());
  // An external reference starts again at 1 and drops the outer change too.
  return block && block->isFromExternalReference() ? 1 : outer * reference.UnitChange();
}

bool AcDbDynBlockReference::isDynamicBlock() const {
  const auto* const definition = reference_ ? Definition(reference_->blockTableRecord()) : nullptr;
  return definition && definition->isDynamicBlock();
}
