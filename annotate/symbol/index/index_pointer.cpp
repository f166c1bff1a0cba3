// Index symbols of details and of cuts, placed one after the other with the dialog beside them: TIndexPtr for
// both kinds, TSectIndex and TPointIndex for one each, and the newer dialogs of these two.
#include <cmath>

#include "annotate/symbol/index/commands.h"
#include "annotate/symbol/index/point_index_dialog.h"
#include "annotate/symbol/index/section_index_dialog.h"
#include "annotate/symbol/placing.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/options.h"
#include "platform/windows/base/crt.h"

namespace {

// Places symbols in a loop: a point, then PlaceIndex with a drag for each part, then a copy of
// symbol_ goes into the drawing and symbol_ serves for the next one. The dialog stays open
// meanwhile, and its changes reach the symbol through StartIndex and the jig. It can also cancel
// the running input to begin anew; IsRestarted tells this from the user's own Escape, which ends
// the command. The dialog class settles which kinds can be placed.
template <class Dialog>
class IndexPlacing : SymbolPlacing<Dialog, TDbSymbIndexPointer> {
 public:
  void Run(int templateId) {
    if (InitTextStyle(kTextSymbol).isNull() || InitTextStyle(kTextIndexNote).isNull()) return;
    if (!this->Begin(templateId)) return;
    symbol_.SetTextBaseLen(symbol_.GetDefaultTextBaseLen(kPaper), kPaper);
    if (!dialog_.HasBothKinds()) symbol_.SetTextColor(g_nSymbTextColor);
    for (;;) {
      // A flag left from an earlier restart would make the user's Escape look like another one,
      // and the loop would not end.
      dialog_.restart.Clear();
      const int answer = this->AskForPoint(dialog_.FirstPrompt(), g_ptIndexFirstPoint);
      if (answer != RTNORM && !IsRestarted(answer)) break;
      if (answer != RTNORM) continue;
      StartIndex();
      if (!PlaceIndex()) {
        // PlaceIndex reports just true or false, so RTCAN is assumed here and the dialog's flag
        // decides.
        if (IsRestarted(RTCAN)) continue;
        return;
      }
      this->AddCopy();
      dialog_.texts.Save();
      dialog_.texts.Offer();
      if (!dialog_.Settings().continuous || !this->IsOpen()) break;
      dialog_.SettleKind(false);
      dialog_.m_nCmdWaiting = 0;
    }
    if (this->IsOpen()) dialog_.KeepFixedAngle();
  }

 private:
  using SymbolPlacing<Dialog, TDbSymbIndexPointer>::dialog_;
  using SymbolPlacing<Dialog, TDbSymbIndexPointer>::symbol_;

  // The dialog cancelled the input to begin the symbol anew.
  bool IsRestarted(int answer) const { return answer == RTCAN && dialog_.restart.IsSet() && this->IsOpen(); }

  // From now on the symbol keeps its kind.
  void StartIndex() {
    symbol_.SetStartPoint(UcsToWcs(g_ptIndexFirstPoint));
    // symbol_ still carries the lines and the added point of the symbol before.
    symbol_.ClearCutLine();
    symbol_.ClearAddedPoint();
    dialog_.SaveToEntity(&symbol_);
    dialog_.m_nCmdWaiting = 1;
    dialog_.SettleKind(true);
  }

  // false: the user gave the symbol up, and the command with it unless he begins anew.
  bool PlaceIndex() {
    TIndexPointerEdJig jig(&symbol_);
    jig.m_pDlg = &dialog_;
    const bool isSection = !symbol_.IsIndexPointer();
    ClearRange(symbol_);
    // ClearRange leaves this extent of a section alone; the positive value also takes back the
    // viewing side of the symbol before.
    if (isSection) symbol_.SetSourceExtent(g_dSectionBaseLen);
    if (!isSection && dialog_.RangeStyle() != TDbSymbIndexPointer::kNoRange && !DragRange(jig)) return false;
    dialog_.SettleRange();
    if (isSection && dialog_.Settings().extraTurn) symbol_.SetAddedPoint(symbol_.GetStartPoint());
    // Folds the leader up at the start point, so the drag does not begin with the previous one.
    symbol_.SetTurnPoint(symbol_.GetStartPoint());
    if (symbol_.HasAddedPoint()) {
      jig.m_nStage = TIndexPointerEdJig::kExtraTurnPoint;
      if (this->Drag(jig, L"\n请给出转折点位置<退出>:") != RTNORM) return false;
    }
    if (!DragTurnPoint(jig)) return false;
    jig.m_nStage = TIndexPointerEdJig::kTextPosition;
    if (this->Drag(jig, L"\n请给出文字索引号位置<退出>:") != RTNORM) return false;
    return !isSection || (DragViewDirection(jig) && DragSectionLines(jig));
  }

  bool DragRange(TIndexPointerEdJig& jig) {
    dialog_.SettleRange();
    // Ortho would hold the second corner level with the first or straight above or below it, and
    // the rectangle would have no area.
    const ScopedVariable orthoMode(L"ORTHOMODE", 0);
    const bool isRectangle = dialog_.RangeStyle() != TDbSymbIndexPointer::kCircleRange;
    jig.m_nStage = TIndexPointerEdJig::kRange;
    const int answer = this->Drag(
        jig, isRectangle ? L"\n请点取索引范围的另一个角点<退出>: " : L"\n请给出索引节点的范围<0.0>: ");
    // Enter counts too: the jig has then removed the range and the symbol goes on without one.
    return answer == RTNORM || answer == RTNONE;
  }

  bool DragTurnPoint(TIndexPointerEdJig& jig) {
    jig.m_nStage = TIndexPointerEdJig::kTurnPoint;
    jig.SetPrompt(L"\n请给出转折点位置<退出>:");
    jig.SetKeyword(L"`");
    for (;;) {
      // Read again after each keyword, as the angle may have been changed in the dialog by then.
      jig.m_bFixedAngle = symbol_.IsIndexPointer() && dialog_.HasFixedAngle();
      if (jig.m_bFixedAngle) g_dIndexFixedAngle = _wtof(dialog_.FixedAngle());
      const int answer = jig.DoIt();
      if (answer != RTKWORD) return answer == RTNORM;
      this->TakeDialog();
    }
  }

  bool DragViewDirection(TIndexPointerEdJig& jig) {
    const ScopedVariable orthoMode(L"ORTHOMODE", 0);  // else the pointer lies on the cut
    jig.m_nStage = TIndexPointerEdJig::kViewDirection;
    const int answer = this->Drag(jig, L"\n请给出剖视方向<当前>:");
    if (answer == RTNONE) dialog_.SaveToEntity(&symbol_);
    return answer == RTNORM || answer == RTNONE;
  }

  bool DragSectionLines(TIndexPointerEdJig& jig) {
    if (!dialog_.Settings().moreSectionLines) return true;
    jig.m_nStage = TIndexPointerEdJig::kSectionLines;
    int answer;
    while ((answer = this->Drag(jig, L"\n请给出其它剖切线位置: ")) == RTNORM) continue;
    // Each click has added a line in the jig. Enter or a closed dialog keeps the symbol, Escape
    // gives it up.
    return answer != RTCAN;
  }
};

}  // namespace

void TIndexPtr() {
  IndexPlacing<CIndexDimDlg>().Run(1023);
}
void TSectIndex() {
  IndexPlacing<CSectIndexDimDlg>().Run(1023);
}
void TSectIndexNew() {
  IndexPlacing<CSectIndexDimNewDlg>().Run(1273);
}
void TPointIndex() {
  IndexPlacing<CPointIndexDimDlg>().Run(52007);
}
void TPointIndexNew() {
  IndexPlacing<CPointIndexDimNewDlg>().Run(1276);
}
