// Finds symbols in the plan, on the current sheet and in references.
#include "annotate/symbol/standing_symbols.h"

#include <algorithm>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/blocks_with.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/dxf/references.h"
#include "platform/host/entities/block_reference.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/shown_entities.h"

namespace {

using Counts = std::function<bool(const AcDbEntity&)>;

// Shows also what the boundary of the reference cuts off.
std::unique_ptr<AcDbBlockReference> Whole(const AcDbBlockReference& reference) {
  const AcDbObjectId id = reference.blockTableRecord();
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(id));
  // Placed at the block's own origin, the new reference starts with no displacement, so the
  // transform applied next becomes its whole placement. The boundary belongs to the old reference
  // and is not taken along.
  auto whole = std::make_unique<AcDbBlockReference>(block ? block->origin() : AcGePoint3d(), id);
  whole->transformBy(reference.blockTransform());
  whole->setLayer(reference.layerId());
  whole->setVisibility(reference.visibility());
  return whole;
}

// Sorts what it finds into four lists, by whether it stands in the drawing or in a reference and
// whether it shows. LookThrough is called once for each space, in the order the results should
// have, and Found last. counts is held by reference and must outlive the search.
class Search {
 public:
  explicit Search(const Counts& counts) : counts_(counts), holding_(counts) {}

  void LookThrough(AcDbObjectId space, bool isSheet) {
    const auto* const block = AcDbBlockTableRecord::cast(LiveObject(space));
    if (!block) return;
    for (const AcDbObjectId id : block->EntityIds()) {
      const auto* const entity = AcDbEntity::cast(LiveObject(id));
      if (!entity) continue;
      // What counts is taken as it is and not looked into, even if it is a reference itself.
      // Others are opened only if their block holds something that counts, which spares a walk
      // through every block.
      if (counts_(*entity))
        (IsShown(*entity) ? own_ : hidden_).push_back({entity, {}, {}, isSheet, FromMillimetres(1000)});
      else if (const auto reference = ReferenceOf(entity);
               reference && holding_.Has(reference->blockTableRecord()))
        LookInto(*entity, *reference, isSheet);
    }
  }

  // Moves the lists out, so it can be called only once, on a search that is given up.
  std::vector<StandingSymbol> Found() && {
    // One shown symbol of the drawing is enough to leave out all hidden ones. Symbols in
    // references do not count for this: hidden ones still come before them.
    auto found = std::move(own_.empty() ? hidden_ : own_);
    found.insert(found.end(), inReferences_.begin(), inReferences_.end());
    return std::move(found.empty() ? cutOff_ : found);
  }

 private:
  void LookInto(const AcDbEntity& entity, const AcDbBlockReference& reference, bool isSheet) {
    const auto addTo = [&](std::vector<StandingSymbol>& found) {
      return [&](const ShownEntity& part) {
        if (!counts_(part.entity)) return;
        // Reckoned from the drawing the part comes from, whose units may differ from those of this
        // one.
        const double metre = FromMillimetres(1000, SourceDrawing(part.entity)) / part.unitChange;
        found.push_back({&part.entity, entity.objectId(), part.toWorld, isSheet, metre});
      };
    };
    ForEachShown(entity, addTo(inReferences_));
    // This second pass also meets the parts inside the boundary, which does no harm: cutOff_ is
    // used only when the other lists are empty.
    if (!reference.Clips().empty()) ForEachShown(*Whole(reference), addTo(cutOff_));
  }

  const Counts& counts_;
  BlocksWith holding_;
  std::vector<StandingSymbol> own_, inReferences_, cutOff_, hidden_;
};

}  // namespace

std::vector<StandingSymbol> StandingSymbols(const Counts& counts) {
  const AcDbDatabase* const drawing = acdbHostApplicationServices()->workingDatabase();
  if (!drawing) return {};
  Search search(counts);
  search.LookThrough(drawing->ModelSpaceId(), false);
  // Asked only on a sheet; in the plan the current space is model space, which would be searched
  // twice.
  if (VekExport::IsPaperSpace()) search.LookThrough(drawing->CurrentSpaceId(), true);
  return std::move(search).Found();
}

int PickSymbol(const wchar_t* prompt, const wchar_t* type, TEntitySet& symbol, AcGeMatrix3d& toWorld) {
  TADSGePoint3d point;
  TEntitySet picked;
  AcGeMatrix3d placed;
  const int answer =
      SelectNestedEntity(prompt, picked, placed, point, true, TRBList(RTDXF0, WithReferences(type)));
  // The filter lets references through so that the pick can reach inside them, so what was hit may
  // still be of another type.
  if (answer == RTNORM && picked.Is(type)) {
    symbol = picked;
    toWorld = placed;
    return RTNORM;
  }
  // An error counts as a wrong pick only when the pick missed. A cancel or an empty Enter goes
  // back unchanged and without a message, and symbol and toWorld stay untouched in all these
  // cases.
  const bool isOther = answer == RTNORM || (answer == RTERROR && PickMissed());
  if (isOther) acutPrintf(L"\n选择无效!");
  return isOther ? RTERROR : answer;
}
