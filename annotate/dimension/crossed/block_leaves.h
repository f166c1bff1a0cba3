// Walls, lines and other parts inside block references, taken apart so that a dimension can measure them.
#pragma once

#include <memory>
#include <vector>

#include "platform/kernel/services/entity_sets.h"

class AcDbBlockReference;
using BlockLeaves = std::vector<std::unique_ptr<AcDbEntity>>;  // in no drawing

// The leaves of all block references that lie across the area of the selection's walls, axes and references.
void ExplodeBlocksInSelectionExtents(BlockLeaves& leaves, const TPickEntSet& selection);
// Takes the reference over. What is hidden or clipped away is left out. The leaves keep their layers: those
// of attached drawings begin with its name.
void ExplodeBlockRefToLeaves(std::unique_ptr<AcDbBlockReference> reference, BlockLeaves& leaves);
bool IsOnAxisLayer(const AcDbEntity& entity);
