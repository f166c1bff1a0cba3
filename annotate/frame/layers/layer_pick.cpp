// Picks objects and collects their layers.
#include "annotate/frame/layers/layer_pick.h"

#include <algorithm>
#include <map>
#include <memory>
#include <vector>

#include "annotate/frame/selection.h"
#include "platform/host/drawing/block.h"
#include "platform/host/entities/block_reference.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/shown_entities.h"

namespace {
// Highlighted copies, in the drawing, of what was picked inside blocks. They go with this object.
class Markers {
 public:
  Markers() = default;
  // A copied object would erase the same markers a second time when it is destroyed.
  Markers(const Markers&) = delete;
  ~Markers() {
    for (const auto& [marker, original] : originals_) {
      TEntitySet(marker).Unhighlight();
      TEntitySet(marker).Erase();
    }
  }

  void Add(const AcDbEntity& entity, const AcGeMatrix3d& toWorld) {
    // The clone belongs to the caller, so the unique_ptr frees it on both early returns below.
    std::unique_ptr<AcDbEntity> copy(static_cast<AcDbEntity*>(entity.clone()));
    // The entity is stored in the coordinates of its block; the matrix moves the copy to where the
    // user sees the original.
    if (!copy || copy->transformBy(toWorld) != Acad::eOk) return;
    const AcDbObjectId marker = VekExport::AddToCurrentSpace(copy.get());
    if (marker.isNull()) return;
    // The drawing owns the copy from here on; keeping the pointer would delete an object of the
    // database.
    copy.release();
    originals_[marker] = entity.objectId();
    TEntitySet(marker).Highlight();
  }

  // A marker lies over what it marks, so it is what a second pick there meets.
  bool Has(AcDbObjectId picked) const { return originals_.count(picked) != 0; }
  AcDbObjectId OriginalOf(AcDbObjectId picked) const { return Has(picked) ? originals_.at(picked) : picked; }

 private:
  // From the id of a marker to the id of the entity inside the block that it covers.
  std::map<AcDbObjectId, AcDbObjectId> originals_;
};
}  // namespace

static CString LayerOf(AcDbObjectId id) {
  // An entity that cannot be opened gives an empty name, which ForLayersOf skips.
  const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
  return entity ? entity->layer() : CString();
}

template <class Take>
static void ForLayersOf(const TPickEntSet& entities, Take take) {
  for (const auto id : entities)
    if (const CString layer = LayerOf(id); !layer.IsEmpty()) take(layer);
}

bool PickLayers(CStringArray& layers) {
  TPickEntSet picked;
  if (SelectEntities(L"\n请选择对象<返回>: ", picked, TRBList()) != RTNORM) return false;
  ForLayersOf(picked, [&](const CString& layer) { AddLayer(layers, layer); });
  return true;
}

// Whether a reference under the point holds the entity directly; null: whether one holds anything.
static bool IsInReferenceAt(const TADSGePoint3d& point, AcDbObjectId entity) {
  TPickEntSet references;
  // The point is searched again for references, since the id of the nested entity alone does not
  // tell which reference was hit.
  references.Get(nullptr, point, {}, TRBList(RTDXF0, kReferences));
  return std::any_of(references.begin(), references.end(), [&](AcDbObjectId id) {
    const auto reference = ReferenceOf(AcDbEntity::cast(LiveObject(id)));
    if (!reference) return false;
    const ObjectGuard<AcDbBlockTableRecord> block(reference->blockTableRecord(), AcDb::kForRead);
    if (!block) return false;
    const auto& entities = block->EntityIds();
    return entity.isNull() ? !entities.empty()
                           : std::find(entities.begin(), entities.end(), entity) != entities.end();
  });
}

// Adds an entity to those found and tells the user how many there are.
static void Count(std::vector<AcDbObjectId>& found, AcDbObjectId entity) {
  // A repeated pick is reported but does not raise the total: picking A, B and A again prints
  // totals of 1, 2 and 2.
  const bool repeated = std::find(found.begin(), found.end(), entity) != found.end();
  if (!repeated) found.push_back(entity);
  const int total = static_cast<int>(found.size());
  if (repeated)
    acutPrintf(L"\n找到 1 个(1 个重复)，总计 %d 个", total);
  else if (total == 1)
    acutPrintf(L"\n找到 1 个");
  else
    acutPrintf(L"\n找到 1 个，总计 %d 个", total);
}

bool PickBlockLayers(CStringArray& layers, BlockPick kind) {
  const int before = layers.GetCount();
  Markers markers;
  std::vector<AcDbObjectId> found;
  for (;;) {
    TEntitySet picked;
    AcGeMatrix3d toWorld;
    TADSGePoint3d point;
    // Each result but RTNORM ends the loop; the layers found so far stay in the list.
    if (SelectNestedEntity(L"\n请选择对象<返回>: ", picked, toWorld, point) != RTNORM) break;
    const AcDbObjectId id = markers.OriginalOf(picked);
    // Filter looks for this very entity in the block, so one that is nested deeper is refused.
    // Mask passes a null id and is content with a reference whose block is not empty. A refusal
    // ends the picking, not just this pick.
    if (!IsInReferenceAt(point, kind == BlockPick::Filter ? id : AcDbObjectId())) {
      acutPrintf(L"\n请选择块内实体！");
      acedPostCommandPrompt();
      break;
    }
    const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
    if (!entity) continue;
    const CString layer = WithoutReference(entity->layer());
    // Skipped before Count, so a layer that the drawing lacks is neither added nor included in the
    // printed total.
    if (kind == BlockPick::Filter && VekExport::GetLayerIdFromString(layer).isNull()) continue;
    AddLayer(layers, layer);
    // A pick that met a marker gets no second one on top; id already stands for the original, so
    // Count reports it as repeated.
    if (kind == BlockPick::Mask && !markers.Has(picked)) markers.Add(*entity, toWorld);
    Count(found, id);
  }
  return layers.GetCount() > before;
}

static constexpr const wchar_t *firstPrompt = L"\n选择对象<退出>:", *laterPrompt = L"\n选择对象:";

static int PickSelectedSet(std::set<CString>& layers) {
  TPickEntSet picked;
  const int result = SelectLoopWithCount(firstPrompt, laterPrompt, TRBList(), picked, nullptr, nullptr, 0);
  ForLayersOf(picked, [&](const CString& layer) { layers.insert(layer); });  // none after RTCAN
  // Done for each result, so that no object stays highlighted after a cancel.
  picked.Unhighlight();
  return result;
}

// What lies on layer 0 takes the layer of the reference around it.
static CString SeenLayer(const AcDbEntity& entity, const resbuf* containers) {
  CString layer = entity.layer();
  // The chain runs from the innermost reference outwards, and the first layer other than 0 ends
  // the walk. An entity on 0 in a reference on 0 that stands in one on WALL gives WALL; if all are
  // on 0, the result is 0.
  for (; layer == L"0" && containers; containers = containers->rbnext) {
    AcDbObjectId reference;
    acdbGetObjectId(reference, containers->resval.rlname);
    layer = LayerOf(reference);
  }
  return WithoutReference(layer);
}

static int PickNestedSet(std::set<CString>& layers) {
  Markers markers;
  TPickEntSet highlighted;
  const wchar_t* prompt = firstPrompt;
  int result = RTNORM;
  for (;;) {
    ads_name name;
    ads_point point;
    ads_matrix matrix;
    resbuf* chain = nullptr;
    // The 0 makes the function ask for a point itself instead of using the one passed in.
    result = acedNEntSelP(prompt, name, point, 0, matrix, &chain);
    // The chain was allocated for the caller; the guard releases it on every continue and break of
    // this loop.
    const std::unique_ptr<resbuf, void (*)(resbuf*)> containers(chain, acutRelRb);
    // RTERROR stands both for a pick that hit nothing and for Enter. Only Enter ends the loop, and
    // its RTERROR is then the result, which callers must not take for a cancel.
    if (result == RTERROR && !PickEndedByEnter()) continue;
    if (result != RTNORM) break;
    prompt = laterPrompt;
    const TEntitySet picked(name);
    // The original was dealt with when its marker was made.
    if (markers.Has(picked)) continue;
    const ObjectGuard<AcDbEntity> entity(picked, AcDb::kForRead);
    if (!entity) continue;
    if (containers) {
      AcGeMatrix3d toWorld;
      // Both matrices are 4 by 4 with the translation in the last column, so the rows can be
      // copied as they are.
      for (int row = 0; row < 4; row++) std::copy_n(matrix[row], 4, toWorld.entry[row]);
      markers.Add(*entity, toWorld);
      layers.insert(SeenLayer(*entity, containers.get()));
    } else {
      // Without a chain the entity stands in the drawing itself and can be highlighted directly;
      // it is remembered so that the highlight can be taken off at the end.
      picked.Highlight();
      highlighted.Add(picked);
      layers.insert(entity->layer());
    }
  }
  highlighted.Unhighlight();
  return result;
}

int PickLayerSet(std::set<CString>& layers, bool insideBlocks) {
  return insideBlocks ? PickNestedSet(layers) : PickSelectedSet(layers);
}
