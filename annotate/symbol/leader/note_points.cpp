// More points for notes, and fewer.
#include "annotate/symbol/leader/note_points.h"

#include <algorithm>

#include "annotate/frame/coordinates.h"
#include "annotate/symbol/leader/short_slash.h"

// Adds points to notes and takes them away while the notes are open for read. Each change raises
// the note to write, alters it and lowers it again, so the next drag starts from a note open for
// read. The loops build a new jig for each point, because the geometry it is given may have
// changed with the last one.
void AddLeaders(TDbSymbMultiLeader& note, const FurtherLeader& rules) {
  for (;;) {
    TLeaderAddOtherPtJig jig(rules, note.GetLeaderDirection(), note.GetLeaderPoint(),
                             note.GetLayoutRotation());
    jig.SetPrompt(L"\n请点取要增加的标注点<退出>: ");
    if (jig.DoIt() != RTNORM) return;
    if (note.upgradeOpen() != Acad::eOk) continue;
    TADSGePointList vertexes;
    note.GetLeaderVertexes(vertexes);
    // Appended at the end, so the first leader, which sets the direction and carries the tick,
    // stays the first.
    vertexes.Append(jig.GetPickPoint());
    note.SetLeaderVertexes(vertexes, 0);
    note.downgradeOpen();
  }
}

void AddDots(TDbSymbComposing& note) {
  for (;;) {
    FurtherLeader onLeader;
    onLeader.collinear = true;
    TLeaderAddOtherPtJig jig(onLeader, note.GetStartPoint(), note.GetTurnPoint(), note.GetLayoutRotation());
    jig.SetPrompt(L"\n请点取要增加的标注点<退出>:");
    if (jig.DoIt() != RTNORM) return;
    if (note.upgradeOpen() != Acad::eOk) continue;
    AddDot(note, jig.GetPickPoint());
    note.downgradeOpen();
  }
}

void AddDot(TDbSymbComposing& note, const TADSGePoint3d& point) {
  const TADSGePoint3d start = note.GetStartPoint(), turn = note.GetTurnPoint();
  // With the turn point at 0 and the start at 10, a point at -2 adds nothing, 4 gets a dot, and 15
  // becomes the start with a dot left at 10.
  if (AcGeVector3d(point - turn).dotProduct(start - turn) <= 0) return;
  const bool isBeyond = turn.Distance(point) > turn.Distance(start);
  if (isBeyond) note.SetStartPoint(point);
  note.AddDotLoc(isBeyond ? start : point);
}

void DeletePointsIn(TDbSymbMultiLeader& note, const TADSGePoint3d& corner, const TADSGePoint3d& opposite) {
  TADSGePointList vertexes, kept;
  note.GetLeaderVertexes(vertexes);
  for (const TADSGePoint3d& vertex : vertexes)
    if (!IsInWindow(vertex, corner, opposite)) kept.Append(vertex);
  if (kept.IsEmpty()) {
    acutPrintf(L"\n引出标注的标注点不能全部删除，请重新选择！");
    return;
  }
  // When the rectangle holds no vertex, the note is not opened for write at all.
  if (kept.Length() == vertexes.Length() || note.upgradeOpen() != Acad::eOk) return;
  note.SetLeaderVertexes(kept, !note.IsLeaderParall());  // the first leader may be gone
  LayShortSlash(note);
  note.downgradeOpen();
}

void DeletePointsIn(TDbSymbComposing& note, const TADSGePoint3d& corner, const TADSGePoint3d& opposite) {
  if (note.upgradeOpen() != Acad::eOk) return;
  AcGePoint3dArray dots;
  note.GetAllDots(dots);
  // Goes from the last dot to the first, since deleting one shifts those behind it and the copied
  // list would no longer match their numbers.
  for (int i = static_cast<int>(dots.size()) - 1; i >= 0; i--)
    if (IsInWindow(dots[i], corner, opposite)) note.DelDotLoc(i);
  note.GetAllDots(dots);
  const AcGePoint3d start = note.GetStartPoint();
  // The dots were read again above, so the new start is one that survived. If none did, the start
  // stays, even inside the rectangle.
  if (!dots.empty() && IsInWindow(start, corner, opposite))
    note.SetStartPoint(*std::min_element(dots.begin(), dots.end(), [&](const auto& a, const auto& b) {
      return a.distanceTo(start) < b.distanceTo(start);
    }));
  note.downgradeOpen();
}
