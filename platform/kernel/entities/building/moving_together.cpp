// Openings and windows that go along with their walls once.
#include "platform/kernel/entities/building/moving_together.h"

#include <algorithm>
#include <cmath>

#include "platform/host/drawing/database.h"
#include "platform/kernel/entities/building/wall.h"

// Lets an opening move once when it and its wall are both moved in the same undo step, whichever
// is told first. WallChanged sets openings back into their gaps and notes them, and OpeningChanged
// then cancels the opening's own move. In the other order OpeningChanged notes the opening, and
// WallChanged writes that place back. Both share openings_, where byWall tells which side came
// first.
static double DirectionOf(const WallGap& gap) {
  const TADSGePoint3d along = gap.end - gap.start;
  return std::atan2(along.y, along.x);
}

static bool StandsIn(const WallGap& gap, const TOpeningData& opening) {
  // The remainder makes directions a full turn apart equal, such as 2 pi and 0.
  return AcGeVector3d(opening.insertion - gap.middle).length() < 1e-9 &&
         std::abs(std::remainder(opening.rotation - DirectionOf(gap), 2 * M_PI)) < 1e-9;
}

MovingTogether& MovingTogether::In(const AcDbDatabase& drawing) {
  static MovingTogether moving;
  static std::pair<const AcDbDatabase*, uint64_t> step;
  const std::pair now(&drawing, drawing.UndoStep());
  // A new undo step or another drawing drops the notes, so nothing carries over between moves.
  if (now != step) moving = MovingTogether(), step = now;
  return moving;
}

void MovingTogether::WallChanged(const TDbWall& wall, const Write& write) {
  // Those of this wall come to stand as they moved themselves, those of others wait for their own.
  std::set<AcDbObjectId> ahead;
  for (auto at = openings_.begin(); at != openings_.end();) {
    const auto& [id, opening] = *at;
    if (!opening.byWall) ahead.insert(id);
    if (opening.byWall || opening.data.wallId != wall.objectId()) {
      ++at;
      continue;
    }
    write(id, TOpeningData(opening.data));
    at = openings_.erase(at);
  }
  // Looping over a copy keeps the gaps steady while write changes openings of this wall.
  for (const WallGap& gap : std::vector(wall.GetWallData().gaps)) {
    const auto* const opening = TDbOpening::cast(LiveObject(gap.opening));
    if (!opening || opening->GetOpeningData().wallId != wall.objectId() || ahead.count(gap.opening) > 0 ||
        StandsIn(gap, opening->GetOpeningData()))
      continue;
    TOpeningData data = opening->GetOpeningData();
    data.insertion = gap.middle;
    data.rotation = DirectionOf(gap);  // a turned wall keeps the side that its doors open to
    data.SettleIn(wall);
    write(gap.opening, data);
    openings_[gap.opening] = {true, data};
  }
}

void MovingTogether::OpeningChanged(const TDbOpening& opening, const Write& write) {
  const AcDbObjectId id = opening.objectId();
  TOpeningData data = opening.GetOpeningData();
  // Moved by its wall from 500 to 1500 and then by itself to 2500, the opening returns to 1500.
  // Erasing the note lets a further move count.
  if (const auto found = openings_.find(id); found != openings_.end() && found->second.byWall) {
    data.insertion = found->second.data.insertion;
    data.rotation = found->second.data.rotation;
    write(id, data);
    openings_.erase(id);
    return;
  }
  const auto* const wall = TDbWall::cast(LiveObject(data.wallId));
  if (!wall) return;
  // An opening that still stands in its gap has not run ahead of the wall and needs no note.
  for (const WallGap& gap : wall->GetWallData().gaps)
    if (gap.opening == id && !StandsIn(gap, data)) openings_[id] = {false, data};
}
