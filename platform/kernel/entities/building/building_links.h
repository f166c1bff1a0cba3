// Keeps walls, openings and columns in step: walls join where they meet, openings cut their wall, columns
// know the walls that end in them. Called by the entities after each change; only what the changed one
// touches is looked at.
#pragma once

#include <vector>

#include "platform/host/drawing/object.h"

class AcDbDatabase;
class AcDbEntity;
class AcDbExtents;
class TDbBandWin;
class TDbColumn;
class TDbCornerWin;
class TDbOpening;
class TDbWall;
struct Grip;

void WallChanged(TDbWall& wall, ObjectChange change);
void OpeningChanged(TDbOpening& opening, ObjectChange change);
void CornerWindowChanged(TDbCornerWin& window, ObjectChange change);
void BandWindowChanged(TDbBandWin& window, ObjectChange change);
void ColumnChanged(TDbColumn& column);

// Doors and windows stay in their walls: typed distances lead along these, and rows of dimensions that are
// held with a window go as far as it does; where its wall has a grip, too, they go with that one. `middle`:
// which of the grips moves all of the window.
void BindToWalls(const AcDbEntity& window, std::vector<Grip>& grips, int middle);

// What lies in an area of a block, ascending. Where an opening stands its wall draws nothing: it comes with
// the opening.
std::vector<AcDbObjectId> PartsNear(AcDbDatabase& drawing, AcDbObjectId block, const AcDbExtents& area);
