// Adds points to a chain in the drawing, and removes them.
#include "annotate/dimension/crossed/placed_chain.h"

#include <algorithm>

#include "annotate/frame/point_editing.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/entity_sets.h"

// Edits a chain by whole objects and keeps its copy in the drawing, its ends and its overall
// dimension in agreement. Add starts a new chain and forgets the shared points of the one before;
// Toggle then works out which points to change, tries a removal on a clone and edits the chain
// after that. The display is flushed after each change so that it shows while the command still
// waits for input.
static void ShowChanges() {
  acDocManager->curDocument()->transactionManager()->flushGraphics();
  acedUpdateDisplay();
}

void PlacedChain::Add(const TDbDimension2& chain, const TDbDimension2* total) {
  chain_ = AddDimCopy(chain);
  total_ = total ? AddDimCopy(*total) : AcDbObjectId();
  shared_.clear();
  // A chain that continues another has its extension lines where the last number of that one may stand.
  added_.insert(added_.end(), {chain_, total_});
  AdjustTexts(added_);
  TakeEnds(chain);
  ShowChanges();
}

void PlacedChain::TakeEnds(const TDbDimension2& chain) {
  AcGePoint3d from, to;
  chain.getStartPoint(from);
  chain.getEndPoint(to);
  start = from;
  end = to;
}

bool PlacedChain::Toggle(const std::vector<TADSGePoint3d>& points, bool withTotal, int least) {
  const ObjectGuard<TDbDimension2> chain(chain_, AcDb::kForWrite);
  if (!chain) return true;
  const bool hasAll = std::all_of(points.begin(), points.end(),
                                  [&](const TADSGePoint3d& point) { return chain->FindPoint(point) != 0; });
  // Worked on as a copy, so that a refusal below leaves shared_ as it was. Take a chain at 0, 100,
  // 200 and an object at 100 and 150: 100 is noted as shared and 150 added. The next click finds
  // both, drops the note on 100 and removes 150.
  auto shared = shared_;
  std::vector<TADSGePoint3d> changing;
  for (TADSGePoint3d point : points) {
    const bool isThere = chain->HitTestOnPoint(point) >= 0;
    const auto known = std::find(shared.begin(), shared.end(), point);
    if (!hasAll)
      (isThere ? shared : changing).push_back(point);
    else if (known == shared.end())
      changing.push_back(point);
    else
      shared.erase(known);
  }
  if (hasAll) {
    const auto without = CloneDim(*chain);
    for (const auto& point : changing) without->FindAndRemoveSegment(point);
    if (without->GetSegmentNum() < least) return false;
  }
  shared_ = shared;
  for (const auto& point : changing)
    if (hasAll)
      chain->FindAndRemoveSegment(point);
    else
      chain->AddSegment(point);
  AdjustTexts(*chain);
  chain->recordGraphicsModified(true);
  TakeEnds(*chain);
  // The total reads start and end, so TakeEnds has to come first.
  if (withTotal) FollowWithTotal();
  ShowChanges();
  return true;
}

void PlacedChain::EraseEmptied() const {
  {
    const ObjectGuard<TDbDimension2> chain(chain_, AcDb::kForRead);
    if (!chain || chain->GetSegmentNum() > 0) return;
  }
  TEntitySet(chain_).Erase();
  TEntitySet(total_).Erase();
}

// The overall dimension spans the chain again, at whichever end it has changed.
void PlacedChain::FollowWithTotal() const {
  const ObjectGuard<TDbDimension2> total(total_, AcDb::kForWrite);
  if (!total) return;
  // Taken before either end moves, so both old ends come from the unchanged line.
  const auto before = total->GetDimCurve();
  const std::pair<TADSGePoint3d, TADSGePoint3d> ends[] = {{before.StartPoint(), start},
                                                          {before.EndPoint(), end}};
  for (const auto& [old, wanted] : ends) {
    TADSGePoint3d foot = old;
    before.ProjectToMe(wanted, foot);
    // The new end goes in before the old one leaves: from 0 to 300 with the chain now ending at
    // 450, the total passes through 0, 300, 450 to 0, 450.
    if (total->AddSegment(foot)) total->FindAndRemoveSegment(old);
  }
  AdjustTexts(*total);
}
