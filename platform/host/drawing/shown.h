// What of a drawing shows: what is neither hidden nor on a layer that is off or frozen. A reference on a
// layer that is off still shows what its block has on others.
#pragma once

#include "platform/host/drawing/entity.h"

// frozen: layers that count as such besides, because a view of a sheet hides them.
using FrozenLayers = std::vector<AcDbObjectId>;
bool IsShown(const AcDbEntity& entity, const FrozenLayers& frozen = {});

// What an entity draws, without the pieces that layers hide; the layer of one that does not show counts as
// shown. The result lives in the entity or, when something is left out, in room.
const Picture& ShownPart(const AcDbEntity& entity, Picture& room, const FrozenLayers& frozen = {});

// What an entity draws for programs that will know the layer of each shape only: without those that would
// show there although something hides that they are a part of.
const Picture& PartByLayers(const AcDbEntity& entity, Picture& room);

// The box of all entities of a block that show and are not endless.
AcDbExtents ShownExtents(AcDbObjectId block);
