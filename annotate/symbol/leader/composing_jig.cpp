// Construction notes follow the pointer.
#include "annotate/symbol/leader/composing_jig.h"

#include "annotate/frame/coordinates.h"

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
  if (m_nStage == kTurnPoint)
    note_->SetTurnPoint(m_ptCurrent);
  else
    note_->SetTextBaseLen(WcsToUcs(m_ptCurrent).x - WcsToUcs(note_->GetTurnPoint()).x, kDrawn);
  note_->FitTextToLines();
  return true;
}
