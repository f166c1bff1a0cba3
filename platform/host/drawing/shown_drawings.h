// The drawings whose files a drawing shows by references.
#pragma once

#include <map>
#include <memory>

#include "platform/host/drawing/database.h"

// What moved over from each has a range of handles of its own, above those of any file: by its handle an
// object tells which drawing it was made in.
class ShownDrawings {
 public:
  AcDbDatabase* Of(uint64_t handle) const {  // null: of none
    const auto next = drawings_.upper_bound(handle);
    return next == drawings_.begin() ? nullptr : std::prev(next)->second.get();
  }
  bool HasRoomFor(uint64_t handles) const { return handles <= AcDbObjectId::kHandles - end_; }
  // The first handle of its range, which names the drawing from then on.
  uint64_t Add(std::unique_ptr<AcDbDatabase> drawing, uint64_t handles) {
    const uint64_t first = std::exchange(end_, end_ + handles);
    drawings_[first] = std::move(drawing);
    return first;
  }
  uint64_t EndOf(uint64_t first) const {  // of its range
    const auto next = drawings_.upper_bound(first);
    return next == drawings_.end() ? end_ : next->first;
  }

 private:
  std::map<uint64_t, std::unique_ptr<AcDbDatabase>> drawings_;  // by their first handles
  uint64_t end_ = AcDbObjectId::kFirstFromReference;
};
