// Construction notes follow the pointer.
#include "annotate/symbol/leader/composing_jig.h"

#include "annotate/frame/coordinates.h"
#include "annotate/symbol/leader/fixed_angle.h"

int TComposingEdJig::DoIt(int* keyword) {
  m_ptCurrent = m_nStage == kTurnPoint ? note_->GetStartPoint()
                                       : PointAt(note_->GetTurnPoint(), note_->GetLayoutRotation(),
                                                 note_->GetTextBaseLen(kDrawn));
  return TSymbEdJig::DoIt(keyword);
}

AcEdJig::DragStatus TComposingEdJig::GetPoint(TADSGePoint3d& point) {
  AcGePoint3d acquired = point;
  const auto status =
      acquirePoint(acquired, m_nStage == kTurnPoint ? note_->GetStartPoint() : note_->GetTurnPoint());
  point = acquired;
  return status;
}

bool TComposingEdJig::update() {
  if (m_nStage == kTurnPoint) {
    note_->SetTurnPoint(m_ptCurrent);
  } else {
    const TADSGePoint3d cursor = WcsToUcs(m_ptCurrent), turn = WcsToUcs(note_->GetTurnPoint());
    const double length = std::fabs(cursor.x - turn.x);
    note_->SetTextBaseLen(RunsToTheRight(turn, cursor) ? length : -length, kDrawn);
  }
  note_->FitTextToLines();
  return true;
}
