// User edits of leader notes: their texts and look in the dialog, more leaders, fewer leaders.
#include <optional>

#include "annotate/frame/coordinates.h"
#include "annotate/symbol/leader/commands.h"
#include "annotate/symbol/leader/edit_callback.h"
#include "annotate/symbol/leader/leader_dialog.h"
#include "annotate/symbol/leader/leader_jigs.h"
#include "annotate/symbol/leader/short_slash.h"
#include "platform/kernel/services/prompts.h"

static void AddPoints(const LeaderSettings& settings, TDbSymbMultiLeader& note) {
  const FurtherLeader rules{settings.parallel != 0, settings.collinear != 0, settings.equalLength != 0};
  for (;;) {
    TLeaderAddOtherPtJig jig(rules, note.GetLeaderDirection(), note.GetLeaderPoint(),
                             note.GetLayoutRotation());
    jig.SetPrompt(L"\n请点取要增加的标注点<退出>: ");
    if (jig.DoIt() != RTNORM) return;
    if (note.upgradeOpen() != Acad::eOk) continue;
    TADSGePointList vertexes;
    note.GetLeaderVertexes(vertexes);
    vertexes.Append(jig.GetPickPoint());
    note.SetLeaderVertexes(vertexes, 0);
    note.downgradeOpen();
  }
}

// Takes away the leaders that begin inside the rectangle, unless all do. Corners UCS.
static void DeletePoints(TDbSymbMultiLeader& note, const TADSGePoint3d& corner,
                         const TADSGePoint3d& opposite) {
  const auto isInside = [&](const TADSGePoint3d& vertex) { return IsInWindow(vertex, corner, opposite); };
  TADSGePointList vertexes, kept;
  note.GetLeaderVertexes(vertexes);
  for (const TADSGePoint3d& vertex : vertexes)
    if (!isInside(vertex)) kept.Append(vertex);
  if (kept.IsEmpty()) {
    acutPrintf(L"\n引出标注的标注点不能全部删除，请重新选择！");
    return;
  }
  note.SetLeaderVertexes(kept, !note.IsLeaderParall());  // the first leader may be gone
  LayShortSlash(note);
}

static int DeletePointsByRectangles(TDbSymbMultiLeader& note) {
  for (;;) {
    TADSGePoint3d corner, opposite;
    if (acedGetPoint(nullptr, L"\n请选取要删除的标注点<退出>:", corner) != RTNORM) return RTFAIL;
    if (VekExport2::GetCornerPoint(corner, L"", opposite) != RTNORM) return 0;
    if (note.upgradeOpen() != Acad::eOk) continue;
    DeletePoints(note, corner, opposite);
    note.downgradeOpen();
  }
}

int EditSymbMultiLeader(AcDbObjectId id) {
  if (!ObjectGuard<TDbSymbMultiLeader>(id, AcDb::kForRead)) return RTERROR;
  if (PostSymbolEditCommand(id, L"ZYLeader\n") > 0) return 1;
  const ObjectGuard<TDbSymbMultiLeader> note(id, AcDb::kForRead);
  CEditLeaderDlg dialog(MainFrame());
  dialog.LoadFromEntity(note.Get());
  const ModuleResources resources;
  const auto end = dialog.DoModal();
  if (end == IDCANCEL) return RTCAN;
  if (note->upgradeOpen() == Acad::eOk) {
    dialog.SaveToEntity(note.Get());
    note->downgradeOpen();
  }
  if (end == CEditLeaderDlg::kDeletePoints) return DeletePointsByRectangles(*note);
  if (end == CEditLeaderDlg::kAddPoints) AddPoints(dialog.Settings(), *note);
  return RTNORM;
}
