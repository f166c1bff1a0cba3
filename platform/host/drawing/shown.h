// What of a drawing shows: what is neither hidden nor on a layer that is off or frozen. A reference on a
// layer that is off still shows what its block has on others.
#pragma once

#include "platform/host/drawing/entity.h"

bool IsHiddenLayer(AcDbObjectId layer);  // off or frozen
// What lies on layer 0 of a block has the layer of the reference round it; null: there is none.
AcDbObjectId LayerWithin(const AcDbEntity& entity, AcDbObjectId referenceLayer);
// What shows a block, as a reference; null: it shows none.
std::shared_ptr<const AcDbBlockReference> ReferenceOf(const AcDbEntity* entity);

// frozen: layers that count as such besides, because a view of a sheet hides them. off: likewise, as layer 0
// in a reference on a layer that is off.
using FrozenLayers = std::vector<AcDbObjectId>;
bool IsShown(const AcDbEntity& entity, const FrozenLayers& frozen = {}, AcDbObjectId off = {});

// What an entity draws, without the pieces that layers hide; the layer of one that does not show counts as
// shown. The result lives in the entity or, when something is left out, in room.
const Picture& ShownPart(const AcDbEntity& entity, Picture& room, const FrozenLayers& frozen = {},
                         AcDbObjectId off = {});
// The same of a part of what it draws.
const Picture& ShownPart(const AcDbEntity& entity, const Picture& part, Picture& room,
                         const FrozenLayers& frozen = {}, AcDbObjectId off = {});

// What an entity draws for programs that will know the layer of each shape only: without those that would
// show there although something hides that they are a part of.
const Picture& PartByLayers(const AcDbEntity& entity, Picture& room);

// The box of all entities of a block that show and are not endless; also of views whose frames are hidden.
AcDbExtents ShownExtents(AcDbObjectId block);
