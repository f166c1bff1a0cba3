// Walls, lines and other parts inside block references, taken apart so that a dimension can measure them.
#pragma once

#include <memory>
#include <vector>

#include "platform/kernel/services/entity_sets.h"

using BlockLeaves = std::vector<std::unique_ptr<AcDbEntity>>;  // in no drawing

// The leaves of all block references that lie across the area of the selection's walls, axes and references.
void ExplodeBlocksInSelectionExtents(BlockLeaves& leaves, const TPickEntSet& selection);
// What a reference shows. Layers of attached drawings begin with the name of these.
void ExplodeBlockRefToLeaves(const AcDbEntity& reference, BlockLeaves& leaves);
bool IsOnAxisLayer(const AcDbEntity& entity);
