// The walk: an entity's own texts; of a reference those of its block, nested references in their place,
// attributes in that of their definition, the others last.
#include "annotate/text/tools/find/text_search.h"

#include <algorithm>

#include "annotate/text/tools/find/text_kinds.h"
#include "platform/host/drawing/ads.h"
#include "platform/host/drawing/block.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/attributes.h"
#include "platform/host/entities/block_reference.h"
#include "platform/kernel/entities/building/opening.h"

void TextSearch::Start(const TPickEntSet& entities, const CString& find, const TextScope& scope) {
  entities_.clear();
  for (const auto& entity : entities) entities_.push_back(entity);
  find_ = find;
  scope_ = scope;
  entity_ = place_ = 0;
  places_.clear();
  start_ = TTextPosition();
  without_.clear();
  onceEach_ = false;
}

bool TextSearch::IsHidden(const AcDbEntity& entity) {
  if (!scope_.ignoresHidden) return false;
  const auto isHidden = [&](AcDbObjectId id) {
    const auto [entry, isNew] = hiddenLayers_.try_emplace(id, false);
    const auto* const layer = isNew ? AcDbLayerTableRecord::cast(LiveObject(id)) : nullptr;
    if (layer) entry->second = layer->isOff() || layer->isFrozen();
    return entry->second;
  };
  const auto* const opening = TDbOpening::cast(&entity);
  return isHidden(entity.layerId()) || (opening && isHidden(opening->GetTextLayerId()));
}

void TextSearch::AddAttribute(AcDbObjectId id, const AcGeMatrix3d& toWorld, int level) {
  const auto* const attribute = AcDbAttribute::cast(LiveObject(id));
  if (!attribute || IsHidden(*attribute) || (scope_.ignoresHidden && attribute->isInvisible())) return;
  places_.push_back({id, toWorld, level > 0});
}

void TextSearch::AddReference(const AcDbBlockReference& reference, const AcGeMatrix3d& toWorld, int level) {
  const AcDbObjectId blockId = reference.blockTableRecord();
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(blockId));
  if (!block || std::find(open_.begin(), open_.end(), blockId) != open_.end()) return;
  const bool isOutermost = level == 0;
  const bool isWanted =
      !isOutermost || (block->isFromExternalReference() ? scope_.references : scope_.blocks);
  const bool withAttributes = !isOutermost || scope_.attributes;
  const AcGeMatrix3d inBlock = toWorld * reference.blockTransform();
  const auto isKind = [&](const wchar_t* type) {
    return !isOutermost || scope_.kinds.IsEmpty() || acutWcMatch(type, scope_.kinds) == RTNORM;
  };
  auto attributes = withAttributes ? reference.AttributeIds() : std::vector<AcDbObjectId>();
  open_.push_back(blockId);
  for (const auto id : block->EntityIds()) {
    const auto* const entity = AcDbEntity::cast(LiveObject(id));
    if (!entity || (scope_.ignoresHidden && entity->visibility() == AcDb::kInvisible)) continue;
    if (const auto* const definition = AcDbAttributeDefinition::cast(entity)) {
      const auto own = std::find_if(attributes.begin(), attributes.end(), [&](AcDbObjectId candidate) {
        const auto* const attribute = AcDbAttribute::cast(LiveObject(candidate));
        return attribute && CString(attribute->tag()).CompareNoCase(definition->tag()) == 0;
      });
      if (own == attributes.end()) continue;
      if (isKind(L"INSERT")) AddAttribute(*own, toWorld, level);
      attributes.erase(own);
    } else if (isWanted && isKind(entity->DxfName()) && !IsHidden(*entity)) {
      if (const auto* const nested = AcDbBlockReference::cast(entity))
        AddReference(*nested, inBlock, level + 1);
      else if (!TextKindName(*entity).IsEmpty())
        places_.push_back({id, inBlock, true});
    }
  }
  open_.pop_back();
  for (const auto id : attributes) AddAttribute(id, toWorld, level);
}

void TextSearch::FindPlaces(AcDbObjectId id) {
  places_.clear();
  const auto* const entity = AcDbEntity::cast(LiveObject(id));
  if (!entity || IsHidden(*entity)) return;
  if (const auto* const reference = AcDbBlockReference::cast(entity))
    AddReference(*reference, AcGeMatrix3d(), 0);
  else
    places_.push_back({id, AcGeMatrix3d()});
}

void TextSearch::Leave(bool withHit) {
  const Place& place = places_[place_++];
  if (place.isShared && (!withHit || onceEach_)) without_.insert(place.holder);
  start_ = TTextPosition();
}

std::optional<FoundText> TextSearch::Next() {
  for (; entity_ < entities_.size(); entity_++, place_ = 0, places_.clear()) {
    if (places_.empty()) FindPlaces(entities_[entity_]);
    while (place_ < places_.size()) {
      const Place& place = places_[place_];
      const auto* const holder = AcDbEntity::cast(LiveObject(place.holder));
      const bool isBegun = start_.character >= 0 || start_.subText > 0;
      FoundText found;
      if (holder && (isBegun || !without_.count(place.holder)))
        found.position = FindInEntity(*holder, find_, start_, found.outline);
      if (!found.position) {
        Leave(isBegun);
        continue;
      }
      for (ZYGePoly2D& area : found.outline) area.TransformBy(place.toWorld);
      found.entity = entities_[entity_];
      found.holder = place.holder;
      found.kind = TextKindName(*holder);
      found.whole = g_FindParser.GetDestString();
      found.text = g_FindParser.GetResult();
      return found;
    }
  }
  return std::nullopt;
}

void TextSearch::GoTo(const Mark& mark) {
  entity_ = mark.entity;
  places_.clear();
  if (entity_ < entities_.size()) FindPlaces(entities_[entity_]);
  place_ = mark.place;
  start_ = mark.start;
}

bool TextSearch::Replace(const FoundText& found, const CString& by) {
  const ObjectGuard<AcDbEntity> holder(found.holder, AcDb::kForWrite);
  TTextPosition next;
  if (!holder || !ReplaceInEntity(*holder, found.position, by, next)) return false;
  const bool isThere = place_ < places_.size() && places_[place_].holder == found.holder;
  if (!isThere) return true;
  start_ = next;
  if (!next) Leave(true);
  return true;
}

TextSearch::Counts TextSearch::ReplaceAll(std::optional<FoundText> found,
                                          const std::function<std::optional<CString>(const FoundText&)>& by) {
  Counts counts;
  onceEach_ = true;
  if (!found) found = Next();
  for (; found; found = Next()) {
    counts.found++;
    const auto text = by(*found);
    counts.replaced += text && Replace(*found, *text);
  }
  onceEach_ = false;
  return counts;
}
