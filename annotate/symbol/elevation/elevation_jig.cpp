// Height marks follow the pointer.
#include "annotate/symbol/elevation/elevation_jig.h"

#include "annotate/frame/coordinates.h"
#include "annotate/symbol/elevation/elevation_dialog.h"
#include "platform/kernel/services/options.h"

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
  const bool fromMark = m_nMode == kDirection || m_nMode == kBaseLineEnd;
  const auto status = acquirePoint(acquired, fromMark               ? mark_->GetLocation()
                                             : m_nMode == kLocation ? m_reference.location
                                                                    : m_ptCurrent);
  point = acquired;
  return status;
}

bool TElevEdJig::update() {
  AcGePoint3dArray grips;
  mark_->getGripPoints(grips);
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
  if (way.length() > VekGeLib::DistanceTolerance) mark_->moveGripPointsAt(grips, way);
}

void TElevEdJig::TurnTo(const TADSGePoint3d& point) {
  // Nearer to the mark the pointer shows no direction.
  const AcGeVector3d way = point - mark_->GetLocation();
  if (way.length() > 10 * VekGeLib::DistanceTolerance) MoveGrip(1, way);
  ResetTextLine(*mark_);
}

void TElevEdJig::Place(const TADSGePoint3d& point) {
  if (m_references) m_reference = m_references->NearestTo(point);
  TADSGePoint3d location = point;
  const bool isOpen = dialog_ && dialog_->IsOpen();
  if (isOpen && g_elevation.autoAlign && m_reference.isMark)
    location = UcsToWcs(
        TADSGePoint3d(WcsToUcs(m_reference.location).x, WcsToUcs(point).y, WcsToUcs(mark_->GetLocation()).z));
  mark_->SetLocation(location);
  if (!isOpen) return;
  dialog_->SetElevationValue(m_reference.HeightAt(location));
  dialog_->ApplyTextToElevation();
  dialog_->ApplyStyleToElevation();
}
