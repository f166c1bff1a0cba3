// Walks a list of objects.
#include "platform/host/drawing/id_walk.h"

#include <algorithm>

// Moves an index through the ids, by default passing over those without a live object. An index
// equal to the size means the end in both directions, so a step back from 0 lands there.
void IdWalk::start(bool fromBeginning, bool skipErased) {
  index_ = fromBeginning || ids_.empty() ? 0 : ids_.size() - 1;
  if (skipErased && !done() && !LiveObject(Id())) step(fromBeginning);
}

void IdWalk::step(bool forward, bool skipErased) {
  do {
    if (forward)
      index_++;
    else
      index_ = index_ == 0 ? ids_.size() : index_ - 1;
  } while (skipErased && !done() && !LiveObject(Id()));
}

Acad::ErrorStatus IdWalk::Seek(AcDbObjectId id) {
  // Most lists were filled in the order of creation.
  auto found = std::lower_bound(ids_.begin(), ids_.end(), id);
  // A miss in the binary search proves nothing for an unsorted list.
  if (found == ids_.end() || *found != id) found = std::find(ids_.begin(), ids_.end(), id);
  if (found == ids_.end()) return Acad::eInvalidInput;
  index_ = found - ids_.begin();
  return Acad::eOk;
}
