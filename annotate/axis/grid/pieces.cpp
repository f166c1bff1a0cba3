// Pieces become axes of the drawing.
#include "annotate/axis/grid/pieces.h"

#include "annotate/axis/lines/axis_pieces.h"

#include "platform/kernel/services/layers.h"

// Gives each piece the ByLayer colour, hands its ownership to AddAxis and gathers the ids that are
// not null.
TPickEntSet AddToDrawing(GridPieces pieces) {
  constexpr int byLayer = 256;
  TPickEntSet added;
  for (auto& piece : pieces) {
    piece->setColorIndex(byLayer);
    if (const auto id = AddAxis(std::move(piece), LAY_AXIS); !id.isNull()) added.Add(id);
  }
  return added;
}
