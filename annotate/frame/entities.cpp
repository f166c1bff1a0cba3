// Adding entities on their default layer, copying their fields, exploding them to their leaves.
#include "annotate/frame/entities.h"

#include "platform/host/drawing/filer.h"
#include "platform/host/drawing/tables.h"
#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/shown_entities.h"

AcDbObjectId AddToSpaceOnDefaultLayer(std::unique_ptr<AcDbEntity> entity) {
  const auto* const base = TEntityBase::Cast(entity.get());
  const wchar_t* const layer = base && g_bTextDefaultLayer ? base->GetDefaultLayer() : nullptr;
  if (layer)
    if (const auto id = InitLayer(layer, 1); id.isValid()) entity->setLayer(id, true, false);
  const auto id = VekExport::AddToCurrentSpace(entity.get());
  if (!id.isNull()) entity.release();
  return id;
}

std::vector<std::unique_ptr<AcDbEntity>> CollectBlockRefEntities(const AcDbEntity& reference) {
  std::vector<std::unique_ptr<AcDbEntity>> entities;
  ForEachShown(reference, [&](const ShownEntity& shown) {
    for (auto& copy : shown.Copies()) entities.push_back(std::move(copy));
  });
  return entities;
}

void ExplodeToLeafEntities(std::unique_ptr<AcDbEntity> entity,
                           std::vector<std::unique_ptr<AcDbEntity>>& leaves) {
  const bool isReference = ReferenceOf(entity.get()) != nullptr;
  auto pieces = isReference ? CollectBlockRefEntities(*entity) : ExplodedPieces(*entity);
  if (pieces.empty() && !isReference) leaves.push_back(std::move(entity));
  for (auto& piece : pieces) ExplodeToLeafEntities(std::move(piece), leaves);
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
