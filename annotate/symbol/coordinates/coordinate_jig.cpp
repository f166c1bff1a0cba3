// The leader of a coordinate mark follows the pointer.
#include "annotate/symbol/coordinates/coordinate_jig.h"

#include <cmath>
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "annotate/symbol/coordinates/coordinate_settings.h"
#include "annotate/symbol/leader/fixed_angle.h"
#include "platform/kernel/geometry/line.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/prompts.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/window/messages.h"

// Lets the user drag the turn point of a mark's leader. Drag keeps object snaps off until DoIt
// returns, and update turns the pointer's position into a quadrant and a turn point. Angles are
// measured in the UCS, while the mark and m_ptCurrent hold WCS points.
int TCoordEdJig::Drag() {
  const ScopedVariable osmode(L"OSMODE", 0);
  return DoIt();
}

bool TCoordEdJig::update() {
  constexpr double kRightAngle = std::numbers::pi / 2;
  constexpr double kRounding = 1e-6;  // in turned systems a cursor exactly above is never quite there
  const TADSGePoint3d location = WcsToUcs(mark_->GetLocation());
  TADSGePoint3d cursor = WcsToUcs(m_ptCurrent);
  // 135 degrees give quadrant 1. Just below 360 the rounding would reach 4, hence the limit of 3.
  const int quadrant =
      std::min(static_cast<int>((DirectionAngle(location, cursor) + kRounding) / kRightAngle), 3);
  // A fixed angle goes before Shift, which draws the cursor onto the quadrant's diagonal, 135
  // degrees in quadrant 1.
  if (g_coordinates.fixedAngle) {
    cursor = PointOnRay(location, AngleInQuadrant(_wtof(g_coordinates.angle), location, cursor), cursor);
  } else if (VekExport::IsKeyPressed(VK_SHIFT)) {
    cursor.Project(ZYGeLine(location, (quadrant + 0.5) * kRightAngle), cursor);
    m_ptCurrent = UcsToWcs(cursor);
  }
  mark_->SetQuadrant(static_cast<unsigned char>(quadrant));
  mark_->SetTurnPoint(UcsToWcs(cursor));
  return true;
}
