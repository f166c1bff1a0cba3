// TLeader and TLeaderNew: notes with leaders, placed one after the other with the dialog beside them.
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "annotate/symbol/leader/commands.h"
#include "annotate/symbol/leader/leader_dialog.h"
#include "annotate/symbol/leader/leader_jigs.h"
#include "annotate/symbol/leader/short_slash.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/styles.h"

namespace {

constexpr wchar_t kRefresh[] = L"`";  // the dialog has changed, or a pick of it waits

enum class Next { kNote, kEnd };

template <class Dialog>
class LeaderPlacing {
 public:
  explicit LeaderPlacing(int templateId) : dialog_(acedGetAcadFrame()), templateId_(templateId) {}
  ~LeaderPlacing() {
    if (IsOpen()) dialog_.DestroyWindow();
  }

  void Run() {
    if (!OpenDialog()) return;
    PrepareNote();
    do
      if (PlaceNote() == Next::kEnd) return;
    while (dialog_.Settings().continuous && IsOpen());
  }

 private:
  bool IsOpen() const { return dialog_.GetSafeHwnd() != nullptr; }

  bool OpenDialog() {
    if (InitTextStyle(kTextNote).isNull()) return false;
    const ModuleResources resources;
    if (!dialog_.Create(templateId_, acedGetAcadFrame())) return false;
    dialog_.ShowWindow(SW_SHOW);
    acedGetAcadDwgView()->SetFocus();
    return true;
  }

  void PrepareNote() {
    note_.SetLayoutRotation(UcsAngleToWcs(0));
    note_.SetTextLayerId(InitLayer(note_.GetDefaultLayer(), 1));
    note_.SetTextBaseLen(note_.GetDefaultTextBaseLen(1), 1);
    note_.SetSideText(0);
    note_.SetTextColor(g_nSymbTextColor);
    dialog_.m_nCmdWaiting = 1;
  }

  // What the user did in the dialog while a prompt waited.
  void TakeDialog() {
    dialog_.RunPendingPick();
    dialog_.SaveToEntity(&note_);
  }

  Next PlaceNote() {
    if (!AskForFirstPoint()) return Next::kEnd;
    if (!AskForLeaderPoint()) return Next::kEnd;
    if (!HasRoomForLeaders()) {
      acutPrintf(L"\n引线长度为0，无法绘制，请重新给出引线长度");
      return Next::kNote;
    }
    LayShortSlash(note_);
    if (!AskForBaseLine()) return Next::kEnd;
    const AcDbObjectId placed = AddToSpaceOnDefaultLayer(1, static_cast<AcDbEntity*>(note_.clone()));
    const Next next = AskForFurtherPoints(placed);
    if (next == Next::kNote) {
      dialog_.SaveHistories();
      dialog_.m_nCmdWaiting = 0;
    }
    return next;
  }

  bool AskForFirstPoint() {
    for (;;) {
      VekExport::InitGetBegin(0, L"` ");
      const int answer = acedGetPoint(nullptr, L"\n请给出标注第一点<退出>: ", g_ptLeaderFirst);
      VekExport::InitLocalMsg(0);
      if (answer == RTNORM) break;
      if (answer != RTKWORD) return false;
      TakeDialog();
    }
    TADSGePointList vertexes;
    vertexes.Append(UcsToWcs(g_ptLeaderFirst));
    note_.SetLeaderVertexes(vertexes, 1);
    dialog_.SaveToEntity(&note_);
    dialog_.m_nCmdWaiting = 1;
    return true;
  }

  bool AskForLeaderPoint() {
    jig_.m_nStage = TLeaderEdJig::kLeaderPoint;
    jig_.SetPrompt(L"\n输入引线位置<退出>: ");
    jig_.SetKeyword(L"` A");
    jig_.setUserInputControls(AcEdJig::kNullResponseAccepted);
    for (;;) {
      jig_.m_bFixedAngle = dialog_.Settings().fixedAngle;
      int keyword = 0;
      const int answer = jig_.DoIt(&keyword);
      if (answer != RTKWORD) return answer == RTNORM;
      if (keyword == 1)
        note_.SetArrow((note_.GetArrow() + 1) % 5);
      else
        TakeDialog();
    }
  }

  // Parallel leaders need a first one that leaves the base line.
  bool HasRoomForLeaders() const {
    const AcGeVector3d leader = WcsToUcs(note_.GetLeaderPoint()) - g_ptLeaderFirst;
    AcGeTol tolerance;
    tolerance.setEqualVector(0.0001);
    return !note_.IsLeaderParall() || !leader.isParallelTo(AcGeVector3d::kXAxis, tolerance);
  }

  bool AskForBaseLine() {
    jig_.m_nStage = TLeaderEdJig::kBaseLine;
    jig_.SetPrompt(L"\n点取文字基线位置<退出>: ");
    jig_.SetKeyword(kRefresh);
    int answer;
    while ((answer = jig_.DoIt()) == RTKWORD) TakeDialog();
    return answer == RTNORM;
  }

  Next AskForFurtherPoints(AcDbObjectId placed) {
    const TPushAcadVar<int, 0> orthoMode(L"ORTHOMODE");
    const ObjectGuard<TDbSymbMultiLeader> note(placed, AcDb::kForRead);
    if (!note) return Next::kNote;
    for (;;) {
      TLeaderAddOtherPtJig jig(dialog_.Settings(), UcsToWcs(g_ptLeaderFirst), note->GetLeaderPoint(),
                               note->GetLayoutRotation());
      jig.SetPrompt(L"\n输入其他的标注点<结束>: ");
      jig.SetKeyword(kRefresh);
      const int answer = jig.DoIt();
      if (answer == RTKWORD) {
        TakeDialog();
      } else if (answer == RTNORM) {
        dialog_.EnableLeaderOptions(0);
        AddPoint(*note, jig.GetPickPoint());
      } else {
        if (IsOpen()) dialog_.EnableLeaderOptions(1);
        return answer == RTNONE ? Next::kNote : Next::kEnd;
      }
    }
  }

  void AddPoint(TDbSymbMultiLeader& note, const TADSGePoint3d& point) {
    if (note.upgradeOpen() != Acad::eOk) return;
    TADSGePointList vertexes;
    note.GetLeaderVertexes(vertexes);
    vertexes.Append(point);
    dialog_.SaveToEntity(&note);
    note.SetLeaderVertexes(vertexes, 0);
    note.downgradeOpen();
  }

  Dialog dialog_;
  const int templateId_;
  TDbSymbMultiLeader note_;  // each note placed is a copy of it
  TLeaderEdJig jig_{&note_, dialog_.Settings()};
};

}  // namespace

void TLeader() {
  LeaderPlacing<CLeaderDlg>(1022).Run();
}
void TLeaderNew() {
  LeaderPlacing<CLeaderTextNewDlg>(1282).Run();
}
