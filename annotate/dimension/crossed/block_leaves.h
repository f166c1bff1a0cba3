// Walls, lines and other parts inside block references, taken apart so that a dimension can measure them.
#pragma once

#include <memory>
#include <vector>

#include "platform/kernel/services/entity_sets.h"

class AcDbBlockReference;
using BlockLeaves = std::vector<std::unique_ptr<AcDbEntity>>;  // in no drawing

// The leaves of all block references that lie across the area of the selection's walls, axes and references.
void ExplodeBlocksInSelectionExtents(BlockLeaves& leaves, const TPickEntSet& selection);
// Takes the reference over. Leaves of an external reference get the layer of their plain name, else layer 0;
// xref is the name of the one it lies in, "" at the top.
void ExplodeBlockRefToLeaves(std::unique_ptr<AcDbBlockReference> reference, BlockLeaves& leaves,
                             CString xref);
bool IsOnAxisLayer(const AcDbEntity& entity);
