// Points of leader notes and construction notes, added and taken away in the drawing. The notes are open for
// read; one that cannot be written stays as it is.
#pragma once

#include "annotate/symbol/leader/leader_jigs.h"
#include "platform/host/drawing/ads.h"
#include "platform/kernel/entities/symbol/composing.h"
#include "platform/kernel/services/prompts.h"

// Each until the user gives no further point.
void AddLeaders(TDbSymbMultiLeader& note, const FurtherLeader& rules);
void AddDots(TDbSymbComposing& note);  // on the leader

// One more point on the leader of a construction note, which is free or open for write. Beyond its start the
// leader grows and leaves a dot there; beyond its turn point nothing is added.
void AddDot(TDbSymbComposing& note, const TADSGePoint3d& point);

// By the rectangle of two corners, UCS. A leader note keeps at least one leader: the user is told. A
// construction note whose start goes begins at the dot that was nearest to it.
void DeletePointsIn(TDbSymbMultiLeader& note, const TADSGePoint3d& corner, const TADSGePoint3d& opposite);
void DeletePointsIn(TDbSymbComposing& note, const TADSGePoint3d& corner, const TADSGePoint3d& opposite);

// By rectangles until the user gives none. Result: RTFAIL when it ended at a first corner, 0 at a second one.
template <class Note>
int DeletePointsByRectangles(Note& note) {
  for (;;) {
    TADSGePoint3d corner, opposite;
    if (acedGetPoint(nullptr, L"\n请选取要删除的标注点<退出>:", corner) != RTNORM) return RTFAIL;
    if (VekExport2::GetCornerPoint(corner, L"", opposite) != RTNORM) return 0;
    DeletePointsIn(note, corner, opposite);
  }
}
