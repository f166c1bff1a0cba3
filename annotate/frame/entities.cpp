// Adding entities on their default layer, copying their fields, exploding them to their leaves.
#include "annotate/frame/entities.h"

#include "platform/host/drawing/filer.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/block_reference.h"
#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"

AcDbObjectId AddToSpaceOnDefaultLayer(std::unique_ptr<AcDbEntity> entity) {
  const auto* const base = TEntityBase::Cast(entity.get());
  const wchar_t* const layer = base && g_bTextDefaultLayer ? base->GetDefaultLayer() : nullptr;
  if (layer)
    if (const auto id = InitLayer(layer, 1); id.isValid()) entity->setLayer(id, true, false);
  const auto id = VekExport::AddToCurrentSpace(entity.get());
  if (!id.isNull()) entity.release();
  return id;
}

void ExplodeToLeafEntities(AcDbEntity* entity, AcArray<void*>& leaves) {
  AcArray<void*> pieces(0, 8);
  if (entity->explode(pieces) != Acad::eOk) {
    leaves.append(entity);
    return;
  }
  delete entity;
  for (void* const piece : pieces) ExplodeToLeafEntities(static_cast<AcDbEntity*>(piece), leaves);
}

void CollectBlockRefEntities(const AcDbEntity* entity, std::vector<AcDbEntity*>& leaves) {
  const auto* const reference = AcDbBlockReference::cast(entity);
  if (!reference) return;
  for (auto& piece : ExplodedPieces(*reference)) {
    const auto* const definition = AcDbAttributeDefinition::cast(piece.get());
    if (piece->isKindOf(AcDbBlockReference::desc()))
      CollectBlockRefEntities(piece.get(), leaves);
    else if (!definition || (definition->isConstant() && !definition->isInvisible()))
      leaves.push_back(piece.release());
  }
  for (const auto* const attribute : reference->Attributes())
    if (!attribute->isInvisible()) leaves.push_back(AcDbEntity::cast(attribute->clone()));
}

int CopyObjectFields(const AcDbObject* source, AcDbObject* target) {
  AcDbDeepCloneFiler filer;
  if (source->dwgOutFields(&filer) != Acad::eOk) return 0;
  filer.seek(0, AcDb::kSeekFromStart);
  return target->dwgInFields(&filer) == Acad::eOk;
}

CString GetDimStyleText(AcDbObjectId dimensionStyle) {
  const ObjectGuard<AcDbDimStyleTableRecord> style(dimensionStyle, AcDb::kForRead);
  return style ? CString(style->dimpost()) : CString();
}

TemporaryEntity::TemporaryEntity(AcDbObjectId space, std::unique_ptr<AcDbEntity> entity)
    : id_(AddToBlock(space, std::move(entity))) {}

TemporaryEntity::~TemporaryEntity() {
  const ObjectGuard<AcDbEntity> entity(id_, AcDb::kForWrite);
  if (entity) entity->erase();
}
