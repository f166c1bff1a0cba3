// What of a drawing shows: what is neither hidden nor on a layer that is off or frozen.
#pragma once

#include "platform/host/drawing/entity.h"

bool IsShown(const AcDbEntity& entity);

// What an entity draws, without the pieces that their own layers hide; its own layer counts as shown. The
// result lives in the entity or, when something is left out, in room.
const Picture& ShownPart(const AcDbEntity& entity, Picture& room);

// The box of all entities of a block that show and are not endless.
AcDbExtents ShownExtents(AcDbObjectId block);
