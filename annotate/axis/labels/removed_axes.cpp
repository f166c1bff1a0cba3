// Rows and numbers close the gaps of removed axes.
#include "annotate/axis/labels/removed_axes.h"

#include "annotate/axis/labels/label_helpers.h"
#include "platform/kernel/entities/dimension/dimension.h"

namespace {

// The points of removed axes are first taken out of the dimension rows beside their label set,
// then the labels themselves go and leading sub numbers may be counted anew. Rows are searched by
// position and not by axis index: EndOf turns an index and a side into the point to look for. That
// works only while the axes are still in the set, so MergeDimsOfRemovedAxes has to run ahead of
// RemoveRecordedLabels.
TADSGePoint3d EndOf(const TDbAxisLabelSet& set, int index, int side) {
  const auto axis = set.GetAxis(index);
  return side == 0 ? axis.StartPoint() : axis.EndPoint();
}

// A single interval from one axis of the set to another shows a whole length.
bool ShowsWhole(const TDbDimension2& row, const TDbAxisLabelSet& set, int side) {
  // With two axes the single interval is an ordinary bay too, so a whole length needs at least
  // three.
  if (row.GetSegmentNum() != 1 || set.GetAxisNum() < 3) return false;
  const auto ends = row.GetPolySegOnDimLine();
  for (auto end : ends) {
    const int point = row.HitTestOnPoint(end);
    bool isAxis = false;
    for (int i = 0; i < set.GetAxisNum() && !isAxis; i++) {
      auto axis = EndOf(set, i, side);
      isAxis = row.HitTestOnPoint(axis) == point;
    }
    if (!isAxis) return false;
  }
  return true;
}

// Before an end of the whole length goes, the next axis inwards that stays and shows a number there becomes a
// point of it.
void AddNextEnd(TDbDimension2& row, const TDbAxisLabelSet& set, const std::set<int>& removed, int index,
                int side) {
  const auto stays = [&](int i) { return !removed.contains(i) && set.GetAxisVisSides(i) & (1 << side); };
  const auto isInside = [&](int i) { return row.HitTestOnDimSeg(EndOf(set, i, side)) == 0; };
  const int count = set.GetAxisNum();
  // Searches outwards from the removed axis. Of axes 0 to 4, removing 0 and 1 passes over 1 and
  // adds 2: the interval 0-4 splits into 0-2 and 2-4, and taking out 0 leaves 2-4.
  for (int away = 1; away < count; away++)
    for (const int i : {index + away, index - away})
      if (i >= 0 && i < count && stays(i) && isInside(i) && !row.FindPoint(EndOf(set, i, side))) {
        row.AddSegment(EndOf(set, i, side));
        return;
      }
}

void RemoveFromRow(const TEntitySet& entity, const TDbAxisLabelSet& set, const std::set<int>& removed,
                   int side) {
  const ObjectGuard<TDbDimension2> row(entity, AcDb::kForWrite);
  if (!row) return;
  const int before = row->GetSegmentNum();
  // Settled before the loop, because the points added and removed there change the intervals that
  // it looks at.
  const bool isWhole = ShowsWhole(*row, set, side);
  for (const int index : removed) {
    const auto point = EndOf(set, index, side);
    if (!row->FindPoint(point)) continue;
    // The new point has to come first: an end taken off the only interval would leave the row
    // without any.
    if (isWhole) AddNextEnd(*row, set, removed, index, side);
    row->FindAndRemoveSegment(point);
  }
  // A row that had no intervals to begin with is kept.
  if (row->GetSegmentNum() == 0 && before > 0) row->erase();
}

}  // namespace

std::vector<AcDbObjectId> MergeDimsOfRemovedAxes(const TAllAxis& removed) {
  std::vector<AcDbObjectId> rows;
  for (const auto& [id, indices] : removed) {
    const ObjectGuard<TDbAxisLabelSet> set(id, AcDb::kForRead);
    for (const int side : {0, 1})
      if (set)
        for (const auto row : FindRowsOnSide(*set, side)) {
          RemoveFromRow(row, *set, indices, side);
          // Rows that were just erased are in the list too.
          rows.push_back(row);
        }
  }
  return rows;
}

// "1/1", "2/1" before "2" become "2/02", "1/02".
static void CountDownToFirst(TDbAxisLabelSet& set) {
  int first = 0;
  // Without a main number in the set all labels stay as they are.
  while (set.GetLabel(first).IsEmpty() || IsSubAxisNumber(set.GetLabel(first)))
    if (++first >= set.GetAxisNum()) return;
  CString base = set.GetLabel(first);
  XAxisNoParser::GetRegion(base);
  for (int i = first - 1, count = 0; i >= 0; i--) {
    // Empty labels use up no number.
    if (set.GetLabel(i).IsEmpty()) continue;
    const CString number = Formatted(L"%d%s", ++count, base);
    set.SetLabel(i, number, 0, 0);
  }
}

void RemoveRecordedLabels(const TAllAxis& removed, bool renumber) {
  for (const auto& [id, indices] : removed) {
    const ObjectGuard<TDbAxisLabelSet> set(id, AcDb::kForWrite);
    if (!set) continue;
    // From the highest index down: of 1 and 3, taking 1 first would turn 3 into 2.
    for (auto index = indices.rbegin(); index != indices.rend(); ++index) set->RemoveLabel(*index, renumber);
    if (!set->IsValid())
      set->erase();
    else if (renumber)
      CountDownToFirst(*set);
  }
}
