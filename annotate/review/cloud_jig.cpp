// Drags clouds and their texts.
#include "annotate/review/cloud_jig.h"

#include "annotate/frame/coordinates.h"
#include "platform/kernel/services/guards.h"

// Puts what the user drags into the caller's note, sample by sample. GetPoint takes the pointer,
// update builds the outline for the mode, and Store swaps it for that of the sample before.
// Rectangle and circle are rebuilt from the start point each time, whereas a path grows in path_
// and is closed when the drag ends, whatever the answer was.
TCloudLineJig::TCloudLineJig(TDbSymbModi* note, const TADSGePoint3d& start, const ArcLengths& arcs, int mode)
    : note_(note), start_(start), arcs_(arcs), mode_(mode) {
  if (mode == kDragPath) path_.AppendNode(start);
}

int TCloudLineJig::DoIt(int* keyword) {
  if (mode_ != kDragPath) return TSymbEdJig::DoIt(keyword);
  // The path goes where the hand goes, not along the axes nor to the lines nearby.
  const ScopedVariable ortho(L"ORTHOMODE", 0), snaps(L"OSMODE", 0);
  m_ptCurrent = start_;
  const int answer = TSymbEdJig::DoIt(keyword);
  Store(ClosedCloud(path_, arcs_));
  return answer;
}

AcEdJig::DragStatus TCloudLineJig::GetPoint(TADSGePoint3d& point) {
  if (mode_ != kDragPath) return TSymbEdJig::GetPoint(point);
  AcGePoint3d pointer = point;
  const auto status = acquirePoint(pointer, path_[path_.Length() - 1]);
  point = pointer;
  // path_ has held the start since construction, so there is a last node to go on from.
  if (status == kNormal) TraceCloud(path_, point, arcs_);
  return status;
}

bool TCloudLineJig::update() {
  note_->SetArcAngle(0.5);
  if (mode_ == kDragRectangle) {
    Store(RectangleCloud(start_, WcsToUcs(m_ptCurrent), arcs_));
  } else if (mode_ == kDragCircle) {
    radius_ = start_.Distance2d(m_ptCurrent);
    Store(CircleCloud(start_, radius_, arcs_));
  } else if (mode_ == kDragPath) {
    // A copy is turned, because GetPoint goes on from the last node of path_; turning that itself
    // would continue the path from its start.
    ZYGePoly2D soFar = path_;
    if (soFar.PathArea() > 0) soFar.Reverse();
    Store(soFar);
  } else {
    note_->SetEditLocal(m_ptCurrent);
    note_->SetIsShowEdition(1);
  }
  return true;
}

void TCloudLineJig::Store(const ZYGePoly2D& outline) {
  // Without this each sample would leave one more outline in the note.
  TakeBack();
  if (frame_ == 0)
    note_->SetModiPoly(outline);
  else
    note_->AddPoly(outline);
}

void TCloudLineJig::TakeBack() {
  if (frame_ == 0)
    note_->SetModiPoly(ZYGePoly2D());
  else
    note_->RemovePoly(frame_ - 1);
}
