// Selects what is counted, and walks through blocks.
#include "annotate/statistics/counted_objects.h"

#include <algorithm>
#include <set>

#include "annotate/frame/point_relations.h"
#include "annotate/frame/selection.h"
#include "platform/host/drawing/block.h"
#include "platform/host/dxf/references.h"
#include "platform/host/entities/block_reference.h"
#include "platform/kernel/entities/building/block_insert.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/services/scale.h"

static bool IsCounted(const AcDbEntity& entity, const CString& types) {
  return (L"," + types + L",").Find(L"," + CString(entity.DxfName()) + L",") >= 0;
}

static bool Passes(const AcDbEntity& entity, HoleFilter holes) {
  const auto* const opening = TDbOpening::cast(&entity);
  return holes == HoleFilter::kAll || !opening ||
         (opening->GetOpeningData().kind == TOpeningData::kHole) == (holes == HoleFilter::kOnly);
}

CString CountedTypes(int what, bool holesOnly) {
  const CString openings = holesOnly ? L"VEK_OPENING" : L"VEK_OPENING,VEK_CORNER_WINDOW,VEK_DORMER";
  const CString texts = L"VEK_TEXT,TEXT";
  return what == 0 ? openings : what == 1 ? texts : openings + L"," + texts;
}

CString WithBlocks(const CString& types) {
  return types + L",VEK_INSERT,INSERT,VEK_BLOCK_INSERT,VEK_MVINSERT";
}

// What shows a block, as a reference; null: it shows none.
static std::shared_ptr<const AcDbBlockReference> ReferenceOf(const AcDbEntity* entity) {
  if (const auto* const insert = TDbMultiViewInsert::cast(entity)) return insert->AsReference();
  return {std::shared_ptr<void>(), AcDbBlockReference::cast(entity)};
}

// seen: definitions that are known to hold nothing.
static bool BlockHoldsMatch(AcDbObjectId definition, const CString& types, HoleFilter holes,
                            std::set<AcDbObjectId>& seen) {
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(definition));
  if (!block || !seen.insert(definition).second) return false;
  const auto& entities = block->EntityIds();
  return std::any_of(entities.begin(), entities.end(), [&](AcDbObjectId id) {
    const auto* const entity = AcDbEntity::cast(LiveObject(id));
    if (!entity) return false;
    if (const auto reference = ReferenceOf(entity))
      return BlockHoldsMatch(reference->blockTableRecord(), types, holes, seen);
    return IsCounted(*entity, types) && Passes(*entity, holes);
  });
}

int SelectOpenings(const wchar_t* prompt, TPickEntSet& picked, const CString& types, bool withBlocks,
                   HoleFilter holes, const wchar_t* letters, wchar_t& letter) {
  const TRBList filter(RTDXF0, withBlocks ? WithBlocks(types) : types);
  const int answer = SelectWithKeywords(prompt, picked, filter, letters, &letter);
  std::set<AcDbObjectId> seen;
  for (int i = picked.Length() - 1; i >= 0; i--) {
    const auto* const entity = AcDbEntity::cast(LiveObject(picked[i].Id()));
    if (!entity) continue;
    const auto reference = ReferenceOf(entity);
    seen.clear();
    if (reference ? !BlockHoldsMatch(reference->blockTableRecord(), types, holes, seen)
                  : !Passes(*entity, holes))
      picked.Remove(i);
  }
  return answer;
}

namespace {

using Boundaries = std::vector<ZYGePoly2D>;

// toWorld: from the block that the reference shows.
void AddClips(const AcDbBlockReference& reference, const AcGeMatrix3d& toWorld, Boundaries& boundaries) {
  for (const auto& corners : reference.ClipCorners(toWorld)) {
    ZYGePoly2D polygon;
    for (const AcGePoint3d& corner : corners) polygon.AppendNode(corner);
    polygon.SetClosed(1);
    boundaries.push_back(polygon);
  }
}

// With all its grips: an opening from jamb to jamb, a text where it stands. Of a column the centre counts.
bool IsInside(const AcDbEntity& entity, const AcGeMatrix3d& toWorld, const Boundaries& boundaries) {
  if (boundaries.empty()) return true;
  AcGePoint3dArray grips;
  entity.getGripPoints(grips);
  if (TDbColumn::cast(&entity)) grips.resize(1);
  return std::all_of(grips.begin(), grips.end(), [&](AcGePoint3d grip) {
    const TADSGePoint3d point = grip.transformBy(toWorld);
    return std::all_of(boundaries.begin(), boundaries.end(), [&](const ZYGePoly2D& polygon) {
      const PointRelation relation = GetPtPolyRelation(point, polygon);
      return relation == kInside || relation == kOnEdge;
    });
  });
}

// Of the drawing that it was made in.
double UnitOf(const AcDbEntity& entity) {
  return FromMillimetres(1, SourceDrawing(entity));
}

bool IsFrozen(const AcDbEntity& entity) {
  const auto* const layer = AcDbLayerTableRecord::cast(LiveObject(entity.layerId()));
  return layer && layer->isFrozen();
}

// change: by how much the references around it change the unit of the drawing that they lie in.
void CollectNestedEntities(const AcDbBlockReference& reference, const AcGeMatrix3d& outer, double change,
                           const CString& types, Boundaries boundaries, std::vector<CountedObject>& found) {
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(reference.blockTableRecord()));
  if (!block || IsFrozen(reference)) return;
  change = UnitChangeIn(reference, change);
  AddClips(reference, outer * reference.blockTransform(), boundaries);
  for (const AcGeVector3d& place : reference.Places()) {
    const AcGeMatrix3d toWorld = outer * AcGeMatrix3d::translation(place) * reference.blockTransform();
    for (const AcDbObjectId id : block->EntityIds()) {
      const auto* const entity = AcDbEntity::cast(LiveObject(id));
      if (!entity || entity->visibility() == AcDb::kInvisible) continue;
      if (const auto inner = ReferenceOf(entity))
        CollectNestedEntities(*inner, toWorld, change, types, boundaries, found);
      else if (IsCounted(*entity, types) && IsInside(*entity, toWorld, boundaries))
        found.push_back({id, UnitOf(*entity) / change});
    }
  }
}

}  // namespace

std::vector<CountedObject> FindCounted(const std::vector<AcDbObjectId>& picked, const CString& types,
                                       const std::vector<ZYGePoly2D>& frames) {
  std::vector<CountedObject> found;
  for (const AcDbObjectId id : picked) {
    const auto* const entity = AcDbEntity::cast(LiveObject(id));
    if (const auto reference = ReferenceOf(entity))
      CollectNestedEntities(*reference, {}, 1, types, frames, found);
    else if (entity && IsInside(*entity, {}, frames))
      found.push_back({id, UnitOf(*entity)});
  }
  return found;
}
