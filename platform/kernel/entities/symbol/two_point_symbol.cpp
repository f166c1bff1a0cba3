// What lies between two points: the shared half, and the symmetry mark.
#include "platform/kernel/entities/symbol/two_point_symbol.h"

#include <algorithm>
#include <numbers>

#include "platform/host/drawing/filer.h"
#include "platform/kernel/services/layers.h"

// Keeps two end points for filing, transforming and grip editing, and draws the symmetry mark
// between them as a fitted chain line with cross strokes. Pattern sizes are paper millimetres and
// become drawing lengths through the scale, while the points themselves are in drawing units.
VEK_ABSTRACT_CLASS_BODY(TwoPointSymbol, TDbEntity)
VEK_CLASS_BODY(TDbSymbSymmetry, TwoPointSymbol, L"VEK_SYMMETRY")

const wchar_t* TwoPointSymbol::GetDefaultLayer() const {
  return LAY_OTHER_DIM;
}

void TwoPointSymbol::FileFields(AcDbDwgFiler& filer) {
  TDbEntity::FileFields(filer);
  filer.Field("startPoint", 10, start_);
  filer.Field("endPoint", 11, end_);
}

Acad::ErrorStatus TwoPointSymbol::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  TurnLayout(m);
  start_.transformBy(m);
  end_.transformBy(m);
  return Acad::eOk;
}

// The order matters: subMoveGripPointsAt takes index 0 as the start and 1 as the end, and the
// stretch points follow the same order.
Acad::ErrorStatus TwoPointSymbol::subGetGripPoints(AcGePoint3dArray& points) const {
  points.insert(points.end(), {start_, end_});
  return Acad::eOk;
}

Acad::ErrorStatus TwoPointSymbol::subMoveGripPointsAt(const AcArray<int>& indices,
                                                      const AcGeVector3d& offset) {
  assertWriteEnabled();
  if (indices.contains(0)) start_ += offset;
  if (indices.contains(1)) end_ += offset;
  return Acad::eOk;
}

Acad::ErrorStatus TwoPointSymbol::subGetStretchPoints(AcGePoint3dArray& points) const {
  return subGetGripPoints(points);
}

Acad::ErrorStatus TDbSymbSymmetry::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  // Paper millimetres. The chain line: dash, gap, dot, gap.
  constexpr double dash = 12, gap = 1.5, dot = 0.5, stroke = 8, strokeGap = 2.5, fromEnd = 3;
  const TADSGePoint3d start = GetStartPoint(), end = GetEndPoint();
  const double scale = GetPScale(), length = start.Distance2d(end), direction = acutAngle(start, end);
  const ZYGiExplodeDrawBase::Aiming aiming(target, Aim::Nothing);
  const auto at = [&](double along) { return PointAt(start, direction, along); };
  // The pattern is fitted into the length, so that both ends are full dashes.
  const double period = dash + 2 * gap + dot;
  // Adding 0.5 before the cast rounds to the nearest count. At scale 1 a length of 100 gives (100
  // - 12) / 15.5 + 0.5 = 6.18, so 6 periods. The lower bound keeps one dot on a very short line;
  // the upper one limits the number of pieces.
  const int periods = static_cast<int>(std::clamp((length / scale - dash) / period + 0.5, 1.0, 1000.0));
  // Turns pattern millimetres into drawing units, with the scale already included: 100 / (6 * 15.5
  // + 12) = 0.952 in the same example.
  const double fit = length / (periods * period + dash);
  target.Leader(start, at(dash * fit));
  for (int i = 1; i <= periods; i++) {
    // Here the dash after dot i begins. For i = 1 that is 15.5, which puts the dot from 13.5 to
    // 14. The last dash is left to the leader drawn back from the end.
    const double from = i * period;
    target.Line(at((from - gap - dot) * fit), at((from - gap) * fit));
    if (i < periods) target.Line(at(from * fit), at((from + dash) * fit));
  }
  target.Leader(end, at(length - dash * fit));
  const double across = direction + std::numbers::pi / 2;
  for (const double place : {fromEnd, fromEnd + strokeGap}) {
    // Strokes use the plain scale, not the fit, so they stay 3 and 5.5 paper millimetres from each
    // end however the pattern is stretched.
    for (const double along : {place * scale, length - place * scale}) {
      const TADSGePoint3d middle = at(along);
      target.Line(PointAt(middle, across, -stroke / 2 * scale), PointAt(middle, across, stroke / 2 * scale));
    }
  }
  return Acad::eOk;
}
