// Arrows follow the pointer.
#include "annotate/symbol/leader/arrow_jig.h"

#include <algorithm>
#include <cmath>

// Previews the newest piece of an arrow between node 0 and node 1. DoIt() saves the path, every
// update() builds a new one from that copy, and a drag that does not end with RTNORM puts it back.
// The two angle functions bend the piece, and return its present angle when no arc fits.
int TArrowEdJig::DoIt(int* keyword) {
  path_ = arrow_->GetPoly2D();
  ZYGeCurveSegment newest;
  m_ptCurrent = m_nStage == kPointOnArc && path_.Nth(0, newest) == RTNORM ? newest.MidPoint() : path_[0];
  const int answer = TSymbEdJig::DoIt(keyword);
  if (answer != RTNORM) arrow_->SetPoly2D(path_);
  return answer;
}

AcEdJig::DragStatus TArrowEdJig::GetPoint(TADSGePoint3d& point) {
  AcGePoint3d acquired = point;
  const auto status = acquirePoint(acquired, path_[0]);
  point = acquired;
  return status;
}

bool TArrowEdJig::update() {
  // Starting from the saved path keeps nodes from piling up as the pointer moves.
  ZYGePoly2D path = path_;
  if (m_nStage == kPointOnArc)
    path.SetBulge(0, AngleThrough(path, m_ptCurrent));
  else if (m_nStage == kRadius)
    path.SetBulge(0, AngleOfRadius(path, m_ptCurrent));
  else if (IsPosChanged(path[0]))  // a second click on the same point adds nothing
    path.InsertNode(0, m_ptCurrent);
  arrow_->SetPoly2D(path);
  arrow_->m_nArrowStyle = settings_.headIndex;
  return true;
}

double AngleThrough(const ZYGePoly2D& path, const TADSGePoint3d& pointer) {
  const ZYGeArc arc(path[0], pointer, path[1]);
  if (!arc.IsValid()) return path.GetBulge(0);
  // The arc may be built from the other end; its angle then changes sign.
  const bool runsBack = arc.GetStartPoint().Distance2d(path[0]) > VekGeLib::DistanceTolerance;
  return runsBack ? -arc.GetBulge() : arc.GetBulge();
}

double AngleOfRadius(const ZYGePoly2D& path, const TADSGePoint3d& pointer) {
  const double chord = path[0].Distance2d(path[1]), radius = path[0].Distance2d(pointer);
  // A circle must be at least as wide as the chord. Chord 1000 with radius 1000 gives 2 *
  // asin(0.5), or 60 degrees; chord 2000 with radius 500 is refused.
  if (chord <= VekGeLib::DistanceTolerance || 2 * radius + 1e-6 <= chord) return path.GetBulge(0);
  // The tolerance above lets the ratio pass 1 slightly, where asin would give NaN.
  const double angle = 2 * std::asin(std::min(chord / (2 * radius), 1.0));
  return ZYGeLine(path[0], path[1]).OnWhichSide(pointer) == 0 ? -angle : angle;
}
