// Parts of a circle, counter-clockwise.
#pragma once

#include <optional>
#include <vector>

struct AngleRange {
  double from, sweep;  // radians; sweep 0 to 2pi
};

// The part that all ranges cover together, with the gaps between them but for the widest one. Without a gap
// it is the whole circle.
AngleRange SpanOf(std::vector<AngleRange> ranges);

// Two ranges that overlap or touch. Nothing where they do not, or only together close the circle.
std::optional<AngleRange> Unite(const AngleRange& a, const AngleRange& b);
