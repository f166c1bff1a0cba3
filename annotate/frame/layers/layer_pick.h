// Layers of objects that the user picks in the drawing. The callers' dialogs have stepped aside.
#pragma once

#include <set>

#include "annotate/frame/layers/layer_list.h"

// A selection. false: nothing was selected.
bool PickLayers(CStringArray& layers);

// One object after the other inside block references, until a pick finds none; the number found is printed.
// Of a layer that came with an external reference the name without that of the reference counts. true: the
// list grew.
enum class BlockPick {
  Filter,  // only what stands directly in the reference, and layers that the drawing has
  Mask,    // any layer; what was picked stays highlighted until the end
};
bool PickBlockLayers(CStringArray& layers, BlockPick kind);

// A selection, or one object after the other at any depth. Of what lies on layer 0 in a block the layer of
// its reference counts. Result of the last prompt: after RTCAN the caller drops what was found.
int PickLayerSet(std::set<CString>& layers, bool insideBlocks);
