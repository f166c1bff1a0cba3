// TIndexPtr: index symbols of details and of cuts, placed one after the other with the dialog beside them.
#include <cmath>

#include "annotate/symbol/index/commands.h"
#include "annotate/symbol/index/index_dialog.h"
#include "annotate/symbol/placing.h"
#include "platform/kernel/services/options.h"
#include "platform/windows/base/crt.h"

namespace {

class IndexPlacing : SymbolPlacing<CIndexDimDlg, TDbSymbIndexPointer> {
 public:
  void Run() {
    if (!Begin(1023)) return;
    symbol_.SetTextBaseLen(symbol_.GetDefaultTextBaseLen(1), 1);
    while (AskForFirstPoint(g_ptIndexFirstPoint)) {
      StartIndex();
      if (!PlaceIndex()) return;
      AddCopy();
      dialog_.SaveHistory();
      if (!g_index.continuous || !IsOpen()) break;
      dialog_.ShowKindRadios(1);
      dialog_.ShowSectionChecks(1);
      dialog_.ShowRangeCheck(1);
      dialog_.m_nCmdWaiting = 0;
    }
    if (IsOpen()) dialog_.KeepFixedAngle();
  }

 private:
  // From now on the symbol keeps its kind.
  void StartIndex() {
    symbol_.SetStartPoint(UcsToWcs(g_ptIndexFirstPoint));
    symbol_.ClearCutLine();
    symbol_.ClearAddedPoint();
    dialog_.SaveToEntity(&symbol_);
    dialog_.m_nCmdWaiting = 1;
    dialog_.ShowKindRadios(0);
    dialog_.ShowSectionChecks(0);
  }

  // false: the user gave the symbol up, and the command with it.
  bool PlaceIndex() {
    TIndexPointerEdJig jig(&symbol_);
    jig.m_pDlg = &dialog_;
    const bool isSection = !symbol_.IsIndexPointer();
    symbol_.SetSourceExtent(isSection ? g_dSectionBaseLen : 0);
    if (!isSection && g_index.withRange && !DragRange(jig)) return false;
    dialog_.ShowRangeCheck(0);
    if (isSection && g_index.extraTurn) symbol_.SetAddedPoint(symbol_.GetStartPoint());
    symbol_.SetTurnPoint(symbol_.GetStartPoint());
    if (symbol_.HasAddedPoint()) {
      jig.m_nStage = TIndexPointerEdJig::kExtraTurnPoint;
      if (Drag(jig, L"\n请给出转折点位置<退出>:") != RTNORM) return false;
    }
    if (!DragTurnPoint(jig)) return false;
    jig.m_nStage = TIndexPointerEdJig::kTextPosition;
    if (Drag(jig, L"\n请给出文字索引号位置<退出>:") != RTNORM) return false;
    return !isSection || (DragViewDirection(jig) && DragSectionLines(jig));
  }

  bool DragRange(TIndexPointerEdJig& jig) {
    dialog_.ShowRangeCheck(0);
    jig.m_nStage = TIndexPointerEdJig::kRange;
    const int answer = Drag(jig, L"\n请给出索引节点的范围<0.0>: ");
    return answer == RTNORM || answer == RTNONE;
  }

  bool DragTurnPoint(TIndexPointerEdJig& jig) {
    jig.m_nStage = TIndexPointerEdJig::kTurnPoint;
    jig.SetPrompt(L"\n请给出转折点位置<退出>:");
    jig.SetKeyword(L"`");
    for (;;) {
      jig.m_bFixedAngle = dialog_.HasFixedAngle();
      if (jig.m_bFixedAngle) g_dIndexFixedAngle = _wtof(dialog_.FixedAngle());
      const int answer = jig.DoIt();
      if (answer != RTKWORD) return answer == RTNORM;
      TakeDialog();
    }
  }

  bool DragViewDirection(TIndexPointerEdJig& jig) {
    jig.m_nStage = TIndexPointerEdJig::kViewDirection;
    const int answer = Drag(jig, L"\n请给出剖视方向<当前>:");
    if (answer == RTNONE) dialog_.SaveToEntity(&symbol_);
    return answer == RTNORM || answer == RTNONE;
  }

  bool DragSectionLines(TIndexPointerEdJig& jig) {
    if (!g_index.moreSectionLines) return true;
    jig.m_nStage = TIndexPointerEdJig::kSectionLines;
    int answer;
    while ((answer = Drag(jig, L"\n请给出其它剖切线位置: ")) == RTNORM) continue;
    return answer != RTCAN;
  }
};

}  // namespace

void TIndexPtr() {
  IndexPlacing().Run();
}
