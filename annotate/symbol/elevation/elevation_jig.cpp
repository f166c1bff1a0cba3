// Height marks follow the pointer.
#include "annotate/symbol/elevation/elevation_jig.h"

#include "annotate/frame/coordinates.h"
#include "annotate/symbol/elevation/elevation_dialog.h"
#include "platform/kernel/services/options.h"

// Gives the point from which a drag starts: vertex 0 is the location, 4 the end of the base line,
// 6 the end of the leader. Other modes keep the current point.
TADSGePoint3d TElevEdJig::GetBasePoint() const {
  TADSGePoint3d vertexes[7];
  mark_->GetVertexes(vertexes);
  switch (m_nMode) {
    case kDirection:
      return vertexes[2];
    case kBaseLineEnd:
      return vertexes[4];
    case kLeaderEnd:
      return vertexes[6];
    case kLocation:
      return vertexes[0];
    default:
      return m_ptCurrent;
  }
}

int TElevEdJig::DoIt(int* keyword) {
  m_ptCurrent = GetBasePoint();
  return TSymbEdJig::DoIt(keyword);
}

AcEdJig::DragStatus TElevEdJig::GetPoint(TADSGePoint3d& point) {
  AcGePoint3d acquired = point;
  const auto status = Acquire(acquired);
  point = acquired;
  return status;
}

AcEdJig::DragStatus TElevEdJig::Acquire(AcGePoint3d& point) {
  // The base line runs along the x axis of the UCS from the location, the leader along its y axis
  // from the end of the base line.
  const AcGeVector3d right = Towards(UcsAngleToWcs(0)), up = Towards(UcsAngleToWcs(M_PI / 2));
  TADSGePoint3d vertexes[7];
  mark_->GetVertexes(vertexes);
  const AcGePoint3d location = vertexes[0], baseLineEnd = vertexes[4];
  switch (m_nMode) {
    case kBaseLineEnd:
      return acquirePoint(point, location, right);
    case kLeaderEnd:
      return acquirePoint(point, baseLineEnd, up);
    case kLocation:
      // Clicks are free: the user may not see the mark that counts. A typed length begins there.
      if (m_references && !(m_reference.isMark && IsTypedDistance())) return acquirePoint(point);
      return acquirePoint(point, m_reference.location, IsAligned() ? up : AcGeVector3d());
    default:
      return acquirePoint(point, location);
  }
}

// A reference that is no mark gives nothing to align with, so the setting has no effect then.
bool TElevEdJig::IsAligned() const {
  return dialog_ && dialog_->IsOpen() && g_elevation.autoAlign && m_reference.isMark;
}

bool TElevEdJig::update() {
  AcGePoint3dArray grips;
  mark_->getGripPoints(grips);
  // Without a base line the leader end moves up from grip 4 to grip 3.
  const int leaderEnd = mark_->HasBaseLine() ? 4 : 3;
  switch (m_nMode) {
    case kDirection:
      TurnTo(m_ptCurrent);
      return true;
    case kBaseLineEnd:
      MoveGrip(3, m_ptCurrent - TADSGePoint3d(grips[3]));
      return true;
    case kLeaderEnd:
      MoveGrip(leaderEnd, m_ptCurrent - TADSGePoint3d(grips[leaderEnd]));
      return true;
    case kLocation:
      Place(m_ptCurrent);
      return true;
    default:
      return false;
  }
}

void TElevEdJig::MoveGrip(int grip, const AcGeVector3d& way) {
  AcArray<int> grips;
  grips.append(grip);
  // Moves within the tolerance are skipped, so a resting pointer does not alter the mark.
  if (way.length() > VekGeLib::DistanceTolerance) mark_->moveGripPointsAt(grips, way);
}

void TElevEdJig::TurnTo(const TADSGePoint3d& point) {
  // Nearer to the mark the pointer shows no direction.
  const AcGeVector3d way = point - mark_->GetLocation();
  if (way.length() > 10 * VekGeLib::DistanceTolerance) MoveGrip(1, way);
  ResetTextLine(*mark_);
}

void TElevEdJig::Place(const TADSGePoint3d& point) {
  // While a distance is typed the reference stays fixed, or the length would begin at another mark
  // than the prompt showed.
  if (m_references && !IsTypedDistance()) m_reference = m_references->NearestTo(point);
  TADSGePoint3d location = point;
  if (IsAligned())
    location = UcsToWcs(
        TADSGePoint3d(WcsToUcs(m_reference.location).x, WcsToUcs(point).y, WcsToUcs(mark_->GetLocation()).z));
  mark_->SetLocation(location);
  if (!dialog_ || !dialog_->IsOpen()) return;
  // The order matters: the height belongs to the final location, and ApplyTextToElevation reads it
  // from the cell that SetElevationValue fills.
  dialog_->SetElevationValue(m_reference.HeightAt(location));
  dialog_->ApplyTextToElevation();
  dialog_->ApplyStyleToElevation();
}
