// Selects what is counted, and walks through blocks.
#include "annotate/statistics/counted_objects.h"

#include <algorithm>

#include "annotate/frame/point_relations.h"
#include "annotate/frame/selection.h"
#include "platform/host/dxf/references.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/shown_entities.h"

// Finds the objects that a table counts, both those standing free in the plan and those inside
// blocks. SelectOpenings narrows what the user picks to objects or references with something to
// count; FindCounted then walks through the picked ids and gives each object found its unit, place
// and transformation. Both look into blocks with hidden parts included, so that such parts can be
// reported and not silently lost. Types are passed as comma-separated DXF names.
static bool IsCounted(const AcDbEntity& entity, const CString& types) {
  // The commas round both sides make whole names match: TEXT is not found in a list that has just
  // VEK_TEXT.
  return (L"," + types + L",").Find(L"," + CString(entity.DxfName()) + L",") >= 0;
}

static bool Passes(const AcDbEntity& entity, HoleFilter holes) {
  // Objects that are not a TDbOpening, such as texts, pass whatever the filter is.
  const auto* const opening = TDbOpening::cast(&entity);
  return holes == HoleFilter::kAll || !opening ||
         (opening->GetOpeningData().kind == TOpeningData::kHole) == (holes == HoleFilter::kOnly);
}

CString CountedTypes(int what, bool holesOnly) {
  const CString openings = holesOnly ? L"VEK_OPENING" : L"VEK_OPENING,VEK_CORNER_WINDOW,VEK_DORMER";
  const CString texts = L"VEK_TEXT,TEXT";
  // 0 gives openings, 1 texts, and other values both.
  return what == 0 ? openings : what == 1 ? texts : openings + L"," + texts;
}

static bool HoldsMatch(const AcDbEntity& reference, const CString& types, HoleFilter holes) {
  bool holds = false;
  ForEachShown(
      reference,
      [&](const ShownEntity& shown) {
        // One match is enough for the reference to stay selected; its other contents are sorted
        // out by FindCounted.
        holds |= IsCounted(shown.entity, types) && Passes(shown.entity, holes);
      },
      HiddenParts::kTaken);
  return holds;
}

int SelectOpenings(const wchar_t* prompt, TPickEntSet& picked, const CString& types, bool withBlocks,
                   HoleFilter holes, const wchar_t* letters, wchar_t& letter) {
  const TRBList filter(RTDXF0, withBlocks ? WithReferences(types) : types);
  const int answer = SelectWithKeywords(prompt, picked, filter, letters, &letter);
  // Backwards, because removing an entry moves up those behind it.
  for (int i = picked.Length() - 1; i >= 0; i--) {
    const auto* const entity = AcDbEntity::cast(LiveObject(picked[i].Id()));
    // An id without a live object stays in the selection; FindCounted passes over it.
    if (entity && !(ReferenceOf(entity) ? HoldsMatch(*entity, types, holes) : Passes(*entity, holes)))
      picked.Remove(i);
  }
  return answer;
}

namespace {

using Boundaries = std::vector<ZYGePoly2D>;

Boundaries BoundariesOf(const std::vector<std::vector<AcGePoint3d>>& clips) {
  Boundaries boundaries;
  for (const auto& corners : clips) {
    ZYGePoly2D& polygon = boundaries.emplace_back();
    for (const AcGePoint3d& corner : corners) polygon.AppendNode(corner);
    polygon.SetClosed(1);
  }
  return boundaries;
}

// With all its grips: an opening from jamb to jamb, a text where it stands. Of a column the centre counts.
bool IsInside(const AcDbEntity& entity, const AcGeMatrix3d& toWorld, const Boundaries& boundaries) {
  // Without frames or clips there is no limit.
  if (boundaries.empty()) return true;
  AcGePoint3dArray grips;
  entity.getGripPoints(grips);
  // The code relies on the first grip of a column being its centre.
  if (TDbColumn::cast(&entity)) grips.resize(1);
  return std::all_of(grips.begin(), grips.end(), [&](AcGePoint3d grip) {
    const TADSGePoint3d point = grip.transformBy(toWorld);
    // The point must lie in all polygons, not just one: clips of nested blocks each cut away their
    // part. A point on the edge counts as inside.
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

}  // namespace

std::vector<CountedObject> FindCounted(const std::vector<AcDbObjectId>& picked, const CString& types,
                                       const std::vector<ZYGePoly2D>& frames) {
  std::vector<CountedObject> found;
  int hidden = 0, cut = 0, places = 0;
  for (const AcDbObjectId id : picked) {
    const auto* const entity = AcDbEntity::cast(LiveObject(id));
    if (!entity || entity->visibility() == AcDb::kInvisible) continue;
    if (!ReferenceOf(entity)) {
      // Outside the frames is not asked for, so it is left out without entering either message.
      if (!IsInside(*entity, {}, frames)) continue;
      if (IsHiddenLayer(entity->layerId()))
        hidden++;
      else
        found.push_back({id, UnitOf(*entity)});
      continue;
    }
    const int before = places;
    ForEachShown(
        *entity,
        [&](const ShownEntity& shown) {
          // Numbers go on from one reference to the next. If the first one used the places 0 to 2,
          // they become 1 to 3, and place 0 of the second becomes 4.
          const int place = before + shown.place + 1;
          // Done before the checks, so an object that is not counted still uses up its place and
          // numbers are not given twice.
          places = std::max(places, place);
          if (!IsCounted(shown.entity, types) || !IsInside(shown.entity, shown.toWorld, frames)) return;
          // A hidden object is not tested against the clips, so it appears in one of the two
          // messages at most.
          if (shown.isHidden)
            hidden++;
          else if (!IsInside(shown.entity, shown.toWorld, BoundariesOf(shown.clips)))
            cut++;
          else
            found.push_back(
                {shown.entity.objectId(), UnitOf(shown.entity) / shown.unitChange, place, shown.toWorld});
        },
        HiddenParts::kTaken);
  }
  if (hidden > 0) acutPrintf(L"\n有%d个对象在关闭或冻结的图层上, 未统计!", hidden);
  if (cut > 0) acutPrintf(L"\n有%d个对象被裁剪边界切断, 未统计!", cut);
  return found;
}
