// The labels follow the pointer beyond the start of the first axis, at either end of it.
#include "annotate/axis/dims/label_drag.h"

#include "platform/kernel/services/scale.h"

int TAxisLabelEdJig::DoIt(int* keyword) {
  const auto axis = set_->GetAxis(0);
  m_ptCurrent = PointAt(axis.StartPoint(), axis.IDirection(0) + M_PI, axis.GetLength());
  return TSymbEdJig::DoIt(keyword);
}

AcEdJig::DragStatus TAxisLabelEdJig::GetPoint(TADSGePoint3d& point) {
  AcGePoint3d acquired = point;
  const auto status = acquirePoint(acquired, set_->GetAxis(0).StartPoint());
  point = acquired;
  return status;
}

bool TAxisLabelEdJig::update() {
  const auto ortho = set_->GetOrthoCurve(0);
  auto axis = set_->GetAxis(0);
  if (ortho.OnWhichSide(m_ptCurrent) == ortho.OnWhichSide(axis.EndPoint())) {
    // The pointer is over the axes: they turn round, and the labels change over to their other end.
    axis.SetPoints(axis.StartPoint(),
                   PointAt(axis.StartPoint(), axis.IDirection(0) + M_PI, FromMillimetres(100)));
    set_->SetFirstSegment(axis);
    set_->NegateParams();
  }
  const double length = m_ptCurrent.Distance2d(set_->GetAxis(0).StartPoint());
  set_->SetLeaderLen(0, length, kDrawn);
  set_->SetLeaderLen(1, length, kDrawn);
  return true;
}
