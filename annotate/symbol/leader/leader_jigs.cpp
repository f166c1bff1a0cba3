// Leader notes follow the pointer.
#include "annotate/symbol/leader/leader_jigs.h"

#include <optional>

#include "annotate/frame/coordinates.h"
#include "annotate/symbol/leader/fixed_angle.h"
#include "annotate/symbol/leader/short_slash.h"
#include "platform/kernel/geometry/line.h"
#include "platform/kernel/services/guards.h"
#include "platform/windows/base/crt.h"

// Runs two kinds of drag, each of which takes a point and then applies it in update. TLeaderEdJig
// changes the note itself: the caller sets m_nStage before DoIt, first for the leader point and
// then for the base line. TLeaderAddOtherPtJig leaves the note alone and moves only a rubber band,
// whose ends PlaceFurtherLeader works out from the cursor and the rules. Settings are read again
// at each move, since the dialog may change them during the drag.
int TLeaderEdJig::DoIt(int* keyword) {
  if (m_nStage == kLeaderPoint) m_ptCurrent = m_pLeader->GetLeaderPoint();
  if (m_nStage == kBaseLine) m_ptCurrent = m_pLeader->GetTextBasePoint();
  const ScopedVariable osmode(L"OSMODE", 0);
  // Touched only for a fixed angle, where ortho would force the pointer to the axes. The optional
  // keeps the guard alive until the drag has ended.
  std::optional<ScopedVariable> orthoMode;
  if (m_bFixedAngle) orthoMode.emplace(L"ORTHOMODE", 0);
  return TSymbEdJig::DoIt(keyword);
}

TADSGePoint3d TLeaderEdJig::FirstVertex() const {
  TADSGePointList vertexes;
  m_pLeader->GetLeaderVertexes(vertexes);
  return vertexes.IsEmpty() ? m_ptCurrent : *vertexes.First();
}

AcEdJig::DragStatus TLeaderEdJig::GetPoint(TADSGePoint3d& point) {
  AcGePoint3d acquired = point;
  const auto status =
      m_nStage == kBaseLine
          ? acquirePoint(acquired)
          : acquirePoint(acquired, m_nStage == kLeaderPoint ? FirstVertex() : m_pLeader->GetLeaderPoint());
  point = acquired;
  return status;
}

bool TLeaderEdJig::update() {
  if (m_nStage == kBaseLine) {
    // The length has a sign and uses only x in the UCS: from a leader point at x 1000, a pointer
    // at 3000 gives 2000 and one at 400 gives -600.
    m_pLeader->SetTextBaseLen(WcsToUcs(m_ptCurrent).x - WcsToUcs(m_pLeader->GetLeaderPoint()).x, kDrawn);
  } else if (m_nStage == kLeaderPoint && !m_bFixedAngle) {
    MoveLeaderPoint(m_ptCurrent);
  } else if (m_nStage == kLeaderPoint) {
    const auto cursor = WcsToUcs(m_ptCurrent);
    m_dFixedAngle = AngleInQuadrant(_wtof(settings_.angle), g_ptLeaderFirst, cursor);
    // The angle is worked out in the UCS, while the note takes WCS points, hence the conversions
    // there and back.
    MoveLeaderPoint(UcsToWcs(PointOnRay(WcsToUcs(FirstVertex()), m_dFixedAngle, cursor)));
  }
  return true;
}

// The base line goes on to the side to which the leader runs.
void TLeaderEdJig::MoveLeaderPoint(const TADSGePoint3d& point) {
  m_pLeader->SetLeaderPoint(point);
  const bool toTheRight = RunsToTheRight(WcsToUcs(FirstVertex()), WcsToUcs(point));
  const double length = std::fabs(m_pLeader->GetTextBaseLen(kPaper));
  // Only the sign changes: a base line of -12 becomes 12 when the leader runs to the right.
  // Reading and writing both use paper units, so the length does not grow with the scale.
  m_pLeader->SetTextBaseLen(toTheRight ? length : -length, kPaper);
  LayShortSlash(*m_pLeader);
}

LeaderRun PlaceFurtherLeader(const FurtherLeader& rules, const TADSGePoint3d& onFirst,
                             const TADSGePoint3d& leaderPoint, double layoutRotation,
                             const TADSGePoint3d& cursor) {
  LeaderRun run{cursor, leaderPoint};
  const AcGeVector3d first = onFirst - leaderPoint;
  if (!rules.parallel) {
    // The foot stays at the leader point. On a first leader from (10,10) to (0,0), the cursor
    // (5,0) gives the start (2.5,2.5).
    if (rules.collinear) cursor.Project(ZYGeLine(leaderPoint, onFirst, 0), run.start);
    return run;
  }
  const ZYGeLine baseLine(leaderPoint, layoutRotation), leader(cursor, cursor + TADSGePoint3d(first), 0);
  run.foot = cursor;
  // A first leader along the base line gives no single crossing, so foot and start both stay at
  // the cursor and the run has no length.
  if (RunAlike(baseLine.Direction3d(), first)) return run;
  baseLine.Intersection(leader, run.foot);
  // On the base line itself there is no side to which the leader could be laid.
  const AcGeVector3d away = AcGeVector3d(cursor - run.foot).normal();
  // With the leader point (10,10), a first leader to (0,0), a level base line and the cursor
  // (5,8), the foot is (7,10). The first leader's length laid from there through the cursor ends
  // at (-3,0).
  if (rules.equalLength && !away.isZeroLength()) run.start = run.foot + TADSGePoint3d(away * first.length());
  return run;
}

TLeaderAddOtherPtJig::TLeaderAddOtherPtJig(const FurtherLeader& rules, const TADSGePoint3d& onFirst,
                                           const TADSGePoint3d& leaderPoint, double layoutRotation)
    : rules_(rules),
      onFirst_(onFirst),
      leaderPoint_(leaderPoint),
      layoutRotation_(layoutRotation),
      rubberBand_(leaderPoint, leaderPoint) {
  m_ptCurrent = leaderPoint;
}

TLeaderAddOtherPtJig::TLeaderAddOtherPtJig(const LeaderSettings& settings, const TADSGePoint3d& onFirst,
                                           const TADSGePoint3d& leaderPoint, double layoutRotation)
    : TLeaderAddOtherPtJig(FurtherLeader(), onFirst, leaderPoint, layoutRotation) {
  // Only the address is kept, so the settings must outlive the jig. The empty rules given above
  // last until the first update.
  settings_ = &settings;
}

bool TLeaderAddOtherPtJig::update() {
  if (settings_) rules_ = {settings_->parallel != 0, settings_->collinear != 0, settings_->equalLength != 0};
  const auto run = PlaceFurtherLeader(rules_, onFirst_, leaderPoint_, layoutRotation_, m_ptCurrent);
  // The computed start replaces the raw cursor, so the current point agrees with the end of the
  // line on screen.
  m_ptCurrent = run.start;
  rubberBand_.setStartPoint(run.foot);
  rubberBand_.setEndPoint(run.start);
  return true;
}
