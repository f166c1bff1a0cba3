// A command moves a wall, the openings in it and the windows round its corners one after the other, in any
// order, and each of them shall go along once. What the first one has done is remembered until the undo step
// ends:
// - A wall takes its openings and windows along. When these are moved later in the step they are there
// already.
// - An opening that is moved first waits for its wall, which leaves it as it moved itself.
#pragma once

#include <functional>
#include <map>
#include <set>

#include "platform/kernel/entities/building/opening.h"

class MovingTogether {
 public:
  // Writes an opening; that may tell this object of another change before it returns.
  using Write = std::function<void(AcDbObjectId opening, const TOpeningData& data)>;

  static MovingTogether& In(const AcDbDatabase& drawing);  // in its running undo step

  void WallChanged(const TDbWall& wall, const Write& write);
  void OpeningChanged(const TDbOpening& opening, const Write& write);

  void TakeAlong(AcDbObjectId cornerWindow) { windows_.insert(cornerWindow); }
  bool HasTaken(AcDbObjectId cornerWindow) const { return windows_.count(cornerWindow) > 0; }

 private:
  struct Moved {
    bool byWall;        // it stands where its wall has taken it; else it went ahead by itself
    TOpeningData data;  // as the move left it, before another wall drew it in
  };
  std::map<AcDbObjectId, Moved> openings_;
  std::set<AcDbObjectId> windows_;  // that their walls have taken along
};
