// TComposing and TComposingNew: the layers of a construction beside a leader, with the dialog open beside
// them.
#include <cmath>

#include "annotate/frame/system_variables.h"
#include "annotate/symbol/edit_callback.h"
#include "annotate/symbol/leader/commands.h"
#include "annotate/symbol/leader/composing_dialog.h"
#include "annotate/symbol/leader/composing_jig.h"
#include "annotate/symbol/leader/note_points.h"
#include "annotate/symbol/placing.h"
#include "platform/kernel/entities/symbol/index_pointer.h"
#include "platform/kernel/services/options.h"

namespace {

template <class Dialog>
class ComposingPlacing : SymbolPlacing<Dialog, TDbSymbComposing> {
 public:
  void Run(int templateId) {
    if (!this->Begin(templateId)) return;
    note_.SetTextBaseLen(30, kPaper);
    note_.SetTextColor(g_nSymbTextColor);
    while (PlaceNote() && this->IsOpen()) continue;
  }

 private:
  using SymbolPlacing<Dialog, TDbSymbComposing>::dialog_;
  TDbSymbComposing& note_ = this->symbol_;

  // false: the user wants no further note.
  bool PlaceNote() {
    TADSGePoint3d start;
    if (!this->AskForFirstPoint(start)) return false;
    note_.SetStartPoint(UcsToWcs(start));
    note_.SetTurnPoint(UcsToWcs(start));
    this->WriteDialog(note_);
    dialog_.m_nCmdWaiting = 1;
    if (dialog_.Settings().withDots) dialog_.EnableDots(0);

    TComposingEdJig jig(&note_);
    jig.m_nStage = TComposingEdJig::kTurnPoint;
    if (this->Drag(jig, L"\n请给出文字基线位置<退出>:") != RTNORM) return false;
    jig.m_nStage = TComposingEdJig::kBaseLine;
    if (this->Drag(jig, L"\n请给出文字基线方向和长度<退出>:") != RTNORM) return false;
    const AcDbObjectId placed = this->AddCopy();
    if (!dialog_.Settings().withDots) return true;
    if (!AskForDots(placed)) return false;
    if (!dialog_.Settings().continuous || !this->IsOpen()) return false;
    dialog_.m_nCmdWaiting = 0;
    dialog_.EnableDots(1);
    return true;
  }

  // false: cancelled.
  bool AskForDots(AcDbObjectId placed) {
    const ObjectGuard<TDbSymbComposing> note(placed, AcDb::kForRead);
    if (!note) return true;
    FurtherLeader onLeader;
    onLeader.collinear = true;
    for (;;) {
      TLeaderAddOtherPtJig jig(onLeader, note->GetStartPoint(), note->GetTurnPoint(),
                               note->GetLayoutRotation());
      const int answer = this->Drag(jig, L"\n请输入其他标注点<结束>:");
      if (answer != RTCAN && note->upgradeOpen() == Acad::eOk) {
        this->WriteDialog(*note);
        if (answer == RTNORM) AddDot(*note, jig.GetPickPoint());
        note->downgradeOpen();
      }
      if (answer != RTNORM) return answer == RTNONE;
    }
  }
};

// Writes the dialog into a note that is open for write. Texts that go onto their lines get lines as long as
// they are; those that go behind them leave short ones, and keep their line breaks where they had any.
void WriteEdited(CComposingDlg& dialog, TDbSymbComposing& note) {
  const int wasSideText = note.IsSideText();
  const double pageWidth = note.GetPageWidth(kDrawn);
  dialog.SaveToEntity(&note);
  if (note.IsSideText() == wasSideText) return;
  note.SetPageWidth(0, kDrawn);
  if (wasSideText) {
    note.SetTextBaseLen(2 * note.GetDist2Line(kDrawn, 1) + note.GetPageWidth(kDrawn), kDrawn);
    return;
  }
  const double digit = TDbSymbIndexPointer::CalcTextLen(L"1", note.GetTextStyleId(), note.GetTextHeight(), 1);
  if (std::abs(note.GetPageWidth(kDrawn)) >= std::abs(pageWidth) + digit)
    note.SetPageWidth(pageWidth, kDrawn);
  note.SetTextBaseLen(std::copysign(note.GetTextHeight(), note.GetTextBaseLen(kPaper)), kPaper);
}

}  // namespace

void TComposing() {
  ComposingPlacing<CComposingDlg>().Run(1291);
}
void TComposingNew() {
  ComposingPlacing<CComposingNewDlg>().Run(1279);
}

int EditSymbComposing(AcDbObjectId id) {
  const ScopedOverride forNewNotes(g_composing);
  return EditSymbolInDialog<TDbSymbComposing, CComposingDlg>(id, L"ZYComposing\n", RTNORM, WriteEdited);
}
