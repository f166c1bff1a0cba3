// What a pick on a stair dimensions. WCS.
#pragma once

#include <optional>
#include <vector>

#include "platform/kernel/entities/building/stair.h"

struct StairMeasure {
  ZYGeCurveSegment edge;               // the first interval
  std::vector<TADSGePoint3d> further;  // points that lengthen and divide it
  struct StepText {
    TADSGePoint3d middle;  // of the flight that it describes
    CString text;
  };
  std::vector<StepText> texts;
  // Two edges of the stair from which extension lines start; none: they start at the measured edge.
  std::vector<ZYGeCurveSegment> references;
};

// Nothing: the point lies on no part that can be dimensioned.
std::optional<StairMeasure> MeasureStair(const TDbStair& stair, const TADSGePoint3d& picked);
