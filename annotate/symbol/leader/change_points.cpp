// TAddLeaderPt and TDelLeaderPt: points of leader notes and construction notes, added and taken away.
#include "annotate/frame/selection.h"
#include "annotate/symbol/leader/commands.h"
#include "annotate/symbol/leader/note_points.h"
#include "platform/host/editor/commands.h"
#include "platform/kernel/services/picks.h"

static TRBList NoteFilter() {
  return {RTDXF0, L"VEK_MULTILEADER,VEK_COMPOSING"};
}

// The note chosen beforehand, or one that the user picks. false: none.
static bool PickNote(TEntitySet& note) {
  const TRBList filter = NoteFilter();
  for (;;) {
    const int answer = SelectEntity(L"\n请选取需增加标注点的引出标注、做法标注<退出>:", note, filter);
    if (answer == RTNORM) return true;
    if (answer != RTERROR || !PickMissed()) return false;
  }
}

void TAddLeaderPt() {
  TEntitySet picked;
  if (!PickNote(picked)) return;
  if (IsLockedForEdits(picked)) return;
  const ObjectGuard<AcDbEntity> entity(picked, AcDb::kForRead);
  if (auto* const composing = TDbSymbComposing::cast(entity.Get())) return AddDots(*composing);
  auto* const leader = TDbSymbMultiLeader::cast(entity.Get());
  if (!leader) return;
  FurtherLeader rules;
  rules.parallel = leader->IsLeaderParall() != 0;
  AddLeaders(*leader, rules);
}

void TDelLeaderPt() {
  const TRBList filter = NoteFilter();
  for (;;) {
    PickedWindow window;
    const int answer = SelectByWindow(L"\n请选取要删除的标注点<退出>:", filter, window);
    if (answer != RTNORM && window.polygon.IsEmpty()) return;
    for (const AcDbObjectId id : window.entities) {
      if (const ObjectGuard<TDbSymbComposing> note(id, AcDb::kForRead); note)
        DeletePointsIn(*note, window.first, window.opposite);
      else if (const ObjectGuard<TDbSymbMultiLeader> leader(id, AcDb::kForRead); leader)
        DeletePointsIn(*leader, window.first, window.opposite);
    }
  }
}
