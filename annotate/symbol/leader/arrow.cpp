// TArrow and TArrowNew: arrows with texts, drawn point by point from the tip with the dialog beside them.
#include "annotate/frame/system_variables.h"
#include "annotate/symbol/edit_callback.h"
#include "annotate/symbol/leader/arrow_dialog.h"
#include "annotate/symbol/leader/arrow_jig.h"
#include "annotate/symbol/leader/commands.h"
#include "annotate/symbol/placing.h"
#include "platform/kernel/services/picks.h"

namespace {

// Runs the arrow commands: one arrow after another is drawn while its dialog stays open. Each pass
// asks for a start, which may be a point or a curve of the drawing, lets the jig add pieces until
// Enter, and then adds a copy of the working arrow to the drawing. That one arrow is reused for
// the next pass, so its path is set afresh every time, while texts and looks come from the dialog.
// A false from any step travels up and ends the command.
template <class Dialog>
class ArrowPlacing : SymbolPlacing<Dialog, TDbSymbArrow> {
 public:
  void Run(int templateId) {
    if (!this->Begin(templateId)) return;
    arrow_.SetTextColor(g_nSymbTextColor);
    while (PlaceArrow() && dialog_.Settings().continuous && this->IsOpen()) continue;
  }

 private:
  using SymbolPlacing<Dialog, TDbSymbArrow>::dialog_;
  using SymbolPlacing<Dialog, TDbSymbArrow>::TakeDialog;
  TDbSymbArrow& arrow_ = this->symbol_;

  bool PlaceArrow() {
    ZYGePoly2D path;
    if (!AskForStart(path)) return false;
    // The start comes tip first, but the jig adds new points at node 0, so the tip has to become
    // the last node.
    path.Reverse();
    arrow_.SetPoly2D(path);
    // Written before the drag so that the preview carries the dialog's texts, and again after it
    // because the user may change the dialog meanwhile.
    this->WriteDialog(arrow_);
    dialog_.m_nCmdWaiting = 1;
    if (!DrawPath()) return false;
    this->WriteDialog(arrow_);
    // A lone point has no segments and shows nothing unless one of the two texts can be placed;
    // such an arrow is dropped, but the command goes on.
    const bool canBeSeen =
        arrow_.GetPoly2D().TotalSegments() > 0 || arrow_.PlaceText(0) || arrow_.PlaceText(1);
    if (canBeSeen) this->AddCopy();
    dialog_.texts.Save();
    dialog_.texts.Offer();
    dialog_.m_nCmdWaiting = 0;
    return true;
  }

  // The path that the arrow begins with, its tip first: a point, or a curve of the drawing.
  bool AskForStart(ZYGePoly2D& path) {
    for (;;) {
      TADSGePoint3d start;
      wchar_t letter = 0;
      int answer = this->AskForPoint(L"\n箭头起点或 [点取图中曲线(P)/点取参考点(R)]<退出>: ", start, nullptr,
                                     L"` P R", &letter);
      if (answer == RTKWORD && letter == L'P') {
        answer = PickCurve(path);
        // Enter at the curve prompt leads back to the prompt for the start.
        if (answer == RTNONE) continue;
        return answer == RTNORM;
      }
      if (answer == RTKWORD) {
        TADSGePoint3d reference;
        answer = this->AskForPoint(L"\n输入参考点<退出>:", reference);
        // The second prompt takes the reference as its base point, and its answer replaces start.
        if (answer == RTNORM) answer = this->AskForPoint(L"\n曲线起点<退出>:", start, reference);
      }
      if (answer != RTNORM) return false;
      // Prompts answer in UCS, paths are kept in WCS.
      path.AppendNode(UcsToWcs(start));
      return true;
    }
  }

  // RTNORM, RTNONE for Enter, or why there is none.
  int PickCurve(ZYGePoly2D& path) {
    const TRBList filter(RTDXF0, L"POLYLINE,LWPOLYLINE,LINE,ARC");
    for (;;) {
      TEntitySet curve;
      wchar_t letter = 0;
      const int answer = SelectEntity(L"\n选择一曲线(LINE/ARC/PLINE):", curve, filter, L"`", letter);
      if (answer == RTNORM) {
        path = ZYGePoly2D(curve);
        // Repeating the first node keeps the closing piece once the path is open: a square of 4
        // nodes becomes an open path of 5.
        if (path.IsClosed() && !path.IsEmpty()) {  // the arrow ends where it begins
          path.AppendNode(path[0]);
          path.SetClosed(0);
        }
        if (!!path) return RTNORM;
        acutPrintf(L"\n无效的选择!");
      } else if (answer == RTKWORD) {
        TakeDialog();
      } else if (answer != RTERROR || !PickMissed()) {
        return answer == RTERROR && PickEndedByEnter() ? RTNONE : answer;
      }
    }
  }

  // false: the arrow is given up.
  bool DrawPath() {
    TArrowEdJig jig(&arrow_, dialog_.Settings());
    for (;;) {
      const bool isArc = jig.m_nStage == TArrowEdJig::kArc;
      const int nodes = arrow_.GetPoly2D().Length();
      int keyword = 0;
      const int answer = this->Drag(
          jig,
          isArc ? L"\n弧段下一点或 [直段(L)/回退(U)]<结束>: " : L"\n直段下一点或 [弧段(A)/回退(U)]<结束>: ",
          isArc ? L"` L U" : L"` A U", &keyword);
      if (answer == RTNORM) {
        // A click on the same point adds no node, so there is no piece to bend. After an arc the
        // next piece is straight again.
        if (isArc && arrow_.GetPoly2D().Length() > nodes && !ShapeArc()) return false;
        jig.m_nStage = TArrowEdJig::kStraight;
      } else if (answer == RTKWORD && keyword == 1) {
        // Keyword 1 is L or A, whichever the prompt offers, and switches the kind of piece.
        jig.m_nStage = isArc ? TArrowEdJig::kStraight : TArrowEdJig::kArc;
      } else if (answer == RTKWORD) {
        TakeBackPoint();
      } else {
        return answer == RTNONE;
      }
    }
  }

  void TakeBackPoint() {
    ZYGePoly2D path = arrow_.GetPoly2D();
    // The tip itself cannot be taken back, however often U is given.
    if (path.Length() < 2) return;
    path.RemoveNode(0);
    arrow_.SetPoly2D(path);
  }

  // Bends the piece drawn last. false: the arrow is given up.
  bool ShapeArc() {
    // A jig of its own leaves the stage of the one in DrawPath() untouched.
    TArrowEdJig jig(&arrow_, dialog_.Settings());
    jig.m_nStage = TArrowEdJig::kPointOnArc;
    int answer = this->Drag(jig, L"\n点取弧上一点或 [输入半径(R)]:", L"` R");
    if (answer == RTKWORD) {
      jig.m_nStage = TArrowEdJig::kRadius;
      answer = this->Drag(jig, L"\n输入半径(光标位置确定弧的方向):");
    }
    // Enter counts as giving up here, unlike in DrawPath(), where it finishes the arrow.
    return answer == RTNORM;
  }
};

}  // namespace

void TArrow() {
  ArrowPlacing<CArrowTextDlg>().Run(1019);
}
void TArrowNew() {
  ArrowPlacing<CArrowTextNewDlg>().Run(1285);
}
int EditSymbArrow(AcDbObjectId id) {
  // CArrowTextDlg works directly on g_arrow, and loading the arrow to be edited overwrites its
  // fields; the guard spans the edit so that new arrows do not inherit them.
  const ScopedOverride forNewArrows(g_arrow);
  return EditSymbolInDialog<TDbSymbArrow, CArrowTextDlg>(id, L"ZYArrow\n", RTNORM);
}
