// User edits of leader notes: their texts and look in the dialog, more leaders, fewer leaders.
#include "annotate/frame/system_variables.h"
#include "annotate/symbol/edit_callback.h"
#include "annotate/symbol/leader/commands.h"
#include "annotate/symbol/leader/leader_dialog.h"
#include "annotate/symbol/leader/note_points.h"

int EditSymbMultiLeader(AcDbObjectId id) {
  const ScopedOverride forNewNotes(g_leader);
  const NextTextLook look;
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
  const LeaderSettings& settings = dialog.Settings();
  if (end == CEditLeaderDlg::kAddPoints)
    AddLeaders(*note, {settings.parallel != 0, settings.collinear != 0, settings.equalLength != 0});
  return RTNORM;
}
