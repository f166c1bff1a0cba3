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
#include "platform/kernel/services/shown_entities.h"

// Walks the chosen entities in order and hands out one hit at a time. The present position has
// three parts: entity_, place_ in the list that FindPlaces builds for that entity, and start_ in
// the text of that place. Next reads on from there, Replace sets start_ behind what it wrote, and
// GoTo returns to a mark. PlacesIn and PlacesInBlock call each other down through nested blocks.
// Their caches depend on the search text, the scope and the options in g_FindParser, so a change
// to one of these needs a new Start.
void TextSearch::Start(const TPickEntSet& entities, const CString& find, const TextScope& scope) {
  entities_.clear();
  for (const auto& entity : entities) entities_.push_back(entity);
  find_ = find;
  scope_ = scope;
  // acutWcMatch tells capitals from small letters, and the type names it is given are in capitals.
  scope_.kinds.MakeUpper();
  entity_ = place_ = 0;
  places_.clear();
  start_ = TTextPosition();
  outermost_.clear();
  nested_.clear();
  hidingLayers_.clear();
}

TextSearch::Hiding TextSearch::HidingBy(AcDbObjectId id) {
  if (!scope_.ignoresHidden) return {};
  // An id that leads to no layer keeps the default entry and hides nothing.
  const auto [entry, isNew] = hidingLayers_.try_emplace(id);
  const auto* const layer = isNew ? AcDbLayerTableRecord::cast(LiveObject(id)) : nullptr;
  if (layer) entry->second = {layer->isOff() || layer->isFrozen(), layer->isFrozen()};
  return entry->second;
}

bool TextSearch::IsHidden(const AcDbEntity& entity, AcDbObjectId layer) {
  if (AcDbBlockReference::cast(&entity)) return HidingBy(layer).references;
  const auto* const opening = TDbOpening::cast(&entity);
  return HidingBy(layer).own || (opening && HidingBy(opening->GetTextLayerId()).own);
}

bool TextSearch::HoldsHit(const AcDbEntity& entity) const {
  TTextPosition start;
  TTextRange outline;
  return !!FindInEntity(entity, find_, start, outline);
}

// A block is searched once, however often it shows.
const std::vector<TextSearch::Place>& TextSearch::PlacesInBlock(AcDbObjectId id, AcDbObjectId layer,
                                                                bool isOutermost) {
  const auto [known, isNew] =
      (isOutermost ? outermost_ : nested_).try_emplace(std::pair(id, HidingBy(layer).own));
  // The recursion below adds entries to nested_ while this reference is in use. That works because
  // a map leaves its elements where they are.
  std::vector<Place>& places = known->second;
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(id));
  if (!isNew || !block) return places;
  const bool isWanted =
      !isOutermost || (block->isFromExternalReference() ? scope_.references : scope_.blocks);
  const auto isKind = [&](const wchar_t* type) {
    return !isOutermost || scope_.kinds.IsEmpty() || acutWcMatch(type, scope_.kinds) == RTNORM;
  };
  for (const auto part : block->EntityIds()) {
    const auto* const entity = AcDbEntity::cast(LiveObject(part));
    if (!entity || (scope_.ignoresHidden && entity->visibility() == AcDb::kInvisible)) continue;
    // Definitions are kept even where the texts of the block are not wanted: PlacesIn needs them
    // to put the attributes in order.
    if (entity->isKindOf(AcDbAttributeDefinition::desc())) {
      if (isKind(L"INSERT")) places.push_back({part, {}});
      continue;
    }
    const AcDbObjectId own = LayerWithin(*entity, layer);
    if (isWanted && isKind(entity->DxfName()) && !IsHidden(*entity, own)) {
      if (const auto reference = ReferenceOf(entity)) {
        const auto inner = PlacesIn(*reference, own, false);
        places.insert(places.end(), inner.begin(), inner.end());
      } else if (!TextKindName(*entity).IsEmpty() && HoldsHit(*entity)) {
        places.push_back({part, AcGeMatrix3d(), true});
      }
    }
  }
  return places;
}

// In the coordinates around the reference.
std::vector<TextSearch::Place> TextSearch::PlacesIn(const AcDbBlockReference& reference, AcDbObjectId layer,
                                                    bool isOutermost) {
  std::vector<Place> places;
  const auto add = [&](AcDbObjectId id) {
    const auto* const attribute = AcDbAttribute::cast(LiveObject(id));
    if (!attribute || (scope_.ignoresHidden && attribute->isInvisible()) ||
        IsHidden(*attribute, LayerWithin(*attribute, isOutermost ? AcDbObjectId() : layer)))
      return;
    if (isOutermost || HoldsHit(*attribute)) places.push_back({id, AcGeMatrix3d(), !isOutermost});
  };
  auto attributes =
      !isOutermost || scope_.attributes ? reference.AttributeIds() : std::vector<AcDbObjectId>();
  const AcGeMatrix3d outwards = reference.blockTransform();
  static const std::vector<Place> none;
  const AcDbObjectId block = reference.blockTableRecord();
  // While all are replaced, the first reference walks the block and later ones add just their
  // attributes. A reference on a hidden layer does not mark the block, since its walk leaves out
  // parts on layer 0 that another reference may show.
  const bool isThrough = isOutermost && done_ && !HidingBy(layer).own && !done_->insert(block).second;
  for (const Place& place : isThrough ? none : PlacesInBlock(block, layer, isOutermost)) {
    const auto* const definition = AcDbAttributeDefinition::cast(LiveObject(place.holder));
    if (!definition) {
      // The inner transform applies first: a move of 5 inside a block that is moved by 100 gives
      // 105.
      places.push_back({place.holder, outwards * place.toWorld, true});
      continue;
    }
    const auto own = std::find_if(attributes.begin(), attributes.end(), [&](AcDbObjectId candidate) {
      const auto* const attribute = AcDbAttribute::cast(LiveObject(candidate));
      return attribute && CString(attribute->tag()).CompareNoCase(definition->tag()) == 0;
    });
    if (own == attributes.end()) continue;
    add(*own);
    // Taken out, so that a second definition with the same tag gets the next attribute and the
    // loop below adds none twice.
    attributes.erase(own);
  }
  for (const auto id : attributes) add(id);
  return places;
}

void TextSearch::FindPlaces(AcDbObjectId id) {
  places_.clear();
  const auto* const entity = AcDbEntity::cast(LiveObject(id));
  if (!entity || IsHidden(*entity, entity->layerId())) return;
  if (const auto reference = ReferenceOf(entity))
    places_ = PlacesIn(*reference, entity->layerId(), true);
  else
    places_.push_back({id, {}});
}

void TextSearch::Leave() {
  const Place& place = places_[place_++];
  // Other references to the block lead to this same text, which Next then skips.
  if (done_ && place.isShared) done_->insert(place.holder);
  start_ = TTextPosition();
}

std::optional<FoundText> TextSearch::Next() {
  for (; entity_ < entities_.size(); entity_++, place_ = 0, places_.clear()) {
    // An entity without any places falls through the inner loop to the next one.
    if (places_.empty()) FindPlaces(entities_[entity_]);
    while (place_ < places_.size()) {
      const Place& place = places_[place_];
      const auto* const holder = AcDbEntity::cast(LiveObject(place.holder));
      FoundText found;
      if (holder && !(done_ && done_->count(place.holder)))
        found.position = FindInEntity(*holder, find_, start_, found.outline);
      if (!found.position) {
        Leave();
        continue;
      }
      for (ZYGePoly2D& area : found.outline) area.TransformBy(place.toWorld);
      found.entity = entities_[entity_];
      found.holder = place.holder;
      found.kind = TextKindName(*holder);
      // Read before the next search, which overwrites what the parser holds.
      found.whole = g_FindParser.GetDestString();
      found.text = g_FindParser.GetResult();
      return found;
    }
  }
  return std::nullopt;
}

void TextSearch::GoTo(const Mark& mark) {
  entity_ = mark.entity;
  // A mark holds just an index, so the list it points into must be built again first.
  places_.clear();
  if (entity_ < entities_.size()) FindPlaces(entities_[entity_]);
  place_ = mark.place;
  start_ = mark.start;
}

bool TextSearch::StillHolds(const FoundText& found) {
  // The holder may lie in a block and outlive the reference it was found through, so both are
  // checked.
  const auto* const holder = LiveObject(found.entity) ? AcDbEntity::cast(LiveObject(found.holder)) : nullptr;
  // A copy, because the search moves its start and start_ must stay.
  TTextPosition start = found.position;
  TTextRange outline;
  const TTextPosition hit = holder ? FindInEntity(*holder, find_, start, outline) : TTextPosition();
  if (hit.subText == found.position.subText && hit.character == found.position.character &&
      g_FindParser.GetResult() == found.text)
    return true;
  GoTo({entity_, place_, {}});
  return false;
}

bool TextSearch::Replace(const FoundText& found, const CString& by) {
  const ObjectGuard<AcDbEntity> holder(found.holder, AcDb::kForWrite);
  TTextPosition next;
  if (!holder) return false;
  const bool isReplaced = ReplaceInEntity(*holder, found.position, by, next);
  // If the search stands at another text by now, its position is left alone.
  const bool isThere = place_ < places_.size() && places_[place_].holder == found.holder;
  if (!isThere) return isReplaced;
  // When 1 at the beginning of a host text becomes 11, next is 2. The old start_ of 1 would hit
  // the new sign again, without end.
  start_ = next;
  if (!next) Leave();
  return isReplaced;
}

TextSearch::Counts TextSearch::ReplaceAll(std::optional<FoundText> found,
                                          const std::function<std::optional<CString>(const FoundText&)>& by) {
  Counts counts;
  // That done_ has a value is what switches on the skipping in PlacesIn, Leave and Next; it must
  // be reset at the end, or later searches would miss texts.
  done_.emplace();
  if (!found) found = Next();
  for (; found; found = Next()) {
    counts.found++;
    const auto text = by(*found);
    // A hit without a replacement counts as found only. The search still moves on, as Next has
    // already set start_ behind it.
    counts.replaced += text && Replace(*found, *text);
  }
  done_.reset();
  return counts;
}
