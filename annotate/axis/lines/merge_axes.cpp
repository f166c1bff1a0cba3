// Pairs of axes, in the order of the selection.
#include "annotate/axis/lines/merge_axes.h"

#include <optional>
#include <vector>

#include "annotate/axis/lines/axis_pieces.h"
#include "annotate/frame/angle_ranges.h"
#include "platform/kernel/entities/axis/axis_net.h"

namespace {

// Merges the axes of a set pair by pair. Joined works out the curve that would replace a pair, or
// nothing if the two stay apart, without touching the drawing; MergeOverlappingAxes writes that
// curve into the earlier entity and erases the later one. The set and the list of curves share
// their indexes, so both must shrink together.
std::optional<ZYGeCurveSegment> Joined(const ZYGeCurveSegment& first, const ZYGeCurveSegment& second,
                                       bool keepEnclosing) {
  if (!SameLine(first, second) || first.IsCircle() != second.IsCircle()) return {};
  if (first.IsCircle()) return first;
  if (first.IsLine()) {
    const auto joined = Hull(first, second);
    // A first line from 2 to 5 and a second from 0 to 9 give a hull from 0 to 9: both ends move.
    const bool isEnclosed =
        !(joined.StartPoint() == first.StartPoint()) && !(joined.EndPoint() == first.EndPoint());
    if (keepEnclosing && isEnclosed) return {};
    return joined;
  }
  const auto range = Unite(RangeOf(first), RangeOf(second));
  if (!range) return {};
  const auto circle = first.GetCircle();
  return ZYGeArc(circle.GetCenterPt(), circle.GetRadius(), range->from, range->from + range->sweep);
}

}  // namespace

bool MergeOverlappingAxes(TPickEntSet& axes, bool keepEnclosing) {
  if (axes.Length() < 2) return false;
  std::vector<ZYGeCurveSegment> curves;
  for (const auto id : axes) curves.emplace_back(TEntitySet(id));
  for (int i = 0; i < axes.Length(); i++)
    for (int k = i + 1; k < axes.Length(); k++) {
      const auto joined = Joined(curves[i], curves[k], keepEnclosing);
      if (!joined) continue;
      // Neither changes unless both may.
      const ObjectGuard<AcDbEntity> first(axes[i], AcDb::kForWrite), second(axes[k], AcDb::kForWrite);
      if (!first || !second) continue;
      if (!(*joined == curves[i])) SetEnds(*first, *joined);
      second->erase();
      axes.Remove(k);
      // The axes that follow are compared with the grown curve.
      curves[i] = *joined;
      // What stood at k + 1 is now at k, so k steps back before the loop adds one.
      curves.erase(curves.begin() + k--);
    }
  return true;
}
