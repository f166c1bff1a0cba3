// TLeader and TLeaderNew: notes with leaders, placed one after the other with the dialog beside them.
#include <cmath>

#include "annotate/symbol/leader/commands.h"
#include "annotate/symbol/leader/leader_dialog.h"
#include "annotate/symbol/leader/leader_jigs.h"
#include "annotate/symbol/placing.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"

namespace {

enum class Next { kNote, kEnd };

template <class Dialog>
class LeaderPlacing : SymbolPlacing<Dialog, TDbSymbMultiLeader> {
 public:
  void Run(int templateId) {
    if (!this->Begin(templateId)) return;
    note_.SetTextBaseLen(note_.GetDefaultTextBaseLen(kPaper), kPaper);
    note_.SetSideText(0);
    note_.SetTextColor(g_nSymbTextColor);
    do
      if (PlaceNote() == Next::kEnd) return;
    while (dialog_.Settings().continuous && this->IsOpen());
  }

 private:
  using SymbolPlacing<Dialog, TDbSymbMultiLeader>::dialog_;
  using SymbolPlacing<Dialog, TDbSymbMultiLeader>::TakeDialog;
  static constexpr int kArrowOfDialog = -1;
  TDbSymbMultiLeader& note_ = this->symbol_;

  Next PlaceNote() {
    if (!this->AskForFirstPoint(g_ptLeaderFirst)) return Next::kEnd;
    StartNote();
    if (!AskForLeaderPoint()) return Next::kEnd;
    if (!HasRoomForLeaders()) {
      acutPrintf(L"\n引线长度为0，无法绘制，请重新给出引线长度");
      return Next::kNote;
    }
    jig_.m_nStage = TLeaderEdJig::kBaseLine;
    if (this->Drag(jig_, L"\n点取文字基线位置<退出>: ") != RTNORM) return Next::kEnd;
    const AcDbObjectId placed = this->AddCopy();
    LayOnChosenLayer(placed);
    const Next next = AskForFurtherPoints(placed);
    dialog_.texts.Save();
    dialog_.m_nCmdWaiting = 0;
    return next;
  }

  void StartNote() {
    TADSGePointList vertexes;
    vertexes.Append(UcsToWcs(g_ptLeaderFirst));
    note_.SetLeaderVertexes(vertexes, 1);
    replacedArrow_ = kArrowOfDialog;
    WriteDialog(note_);
    dialog_.m_nCmdWaiting = 1;
  }

  // New notes come to the layer of their kind.
  void LayOnChosenLayer(AcDbObjectId placed) const {
    const CString layer = dialog_.SpecialLayer();
    const ObjectGuard<TDbSymbMultiLeader> note(layer.IsEmpty() ? AcDbObjectId() : placed, AcDb::kForWrite);
    if (note) note->setLayer(InitLayer(layer, 1));
  }

  // An arrow chosen by the keyword stays until the dialog names another one.
  void WriteDialog(TDbSymbMultiLeader& note) override {
    const int arrow = note.GetArrow();
    dialog_.SaveToEntity(&note);
    if (replacedArrow_ == dialog_.Settings().arrowIndex)
      note.SetArrow(arrow);
    else
      replacedArrow_ = kArrowOfDialog;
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
      if (keyword == 1) {
        note_.SetArrow((note_.GetArrow() + 1) % 5);
        replacedArrow_ = dialog_.Settings().arrowIndex;
      } else {
        TakeDialog();
      }
    }
  }

  // Parallel leaders need a first one that leaves the base line.
  bool HasRoomForLeaders() const {
    const AcGeVector3d leader = WcsToUcs(note_.GetLeaderPoint()) - g_ptLeaderFirst;
    return !note_.IsLeaderParall() || std::fabs(leader.normal().y) > 0.0001;
  }

  Next AskForFurtherPoints(AcDbObjectId placed) {
    const ScopedVariable orthoMode(L"ORTHOMODE", 0);
    const ObjectGuard<TDbSymbMultiLeader> note(placed, AcDb::kForRead);
    if (!note) return Next::kNote;
    for (;;) {
      TLeaderAddOtherPtJig jig(dialog_.Settings(), UcsToWcs(g_ptLeaderFirst), note->GetLeaderPoint(),
                               note->GetLayoutRotation());
      jig.SetPrompt(L"\n输入其他的标注点<结束>: ");
      jig.SetKeyword(L"`");
      const int answer = jig.DoIt();
      if (answer == RTKWORD) {
        TakeDialog();
      } else if (answer == RTNORM) {
        dialog_.EnableLeaderOptions(0);
        AddPoint(*note, jig.GetPickPoint());
      } else {
        if (this->IsOpen()) dialog_.EnableLeaderOptions(1);
        return answer == RTNONE ? Next::kNote : Next::kEnd;
      }
    }
  }

  void AddPoint(TDbSymbMultiLeader& note, const TADSGePoint3d& point) {
    if (note.upgradeOpen() != Acad::eOk) return;
    TADSGePointList vertexes;
    note.GetLeaderVertexes(vertexes);
    vertexes.Append(point);
    WriteDialog(note);
    note.SetLeaderVertexes(vertexes, 0);
    note.downgradeOpen();
  }

  TLeaderEdJig jig_{&note_, dialog_.Settings()};
  int replacedArrow_ = kArrowOfDialog;  // that of the dialog when the keyword chose another one
};

}  // namespace

void TLeader() {
  LeaderPlacing<CLeaderDlg>().Run(1022);
}
void TLeaderNew() {
  LeaderPlacing<CLeaderTextNewDlg>().Run(1282);
}
