// Pieces become axes of the drawing.
#include "annotate/axis/grid/pieces.h"

#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/layers.h"

TPickEntSet AddToDrawing(GridPieces pieces) {
  constexpr int red = 1, byLayer = 256;
  TPickEntSet added;
  const auto layer = InitLayer(LAY_AXIS, red);
  for (auto& piece : pieces) {
    piece->setLayer(layer);
    piece->setColorIndex(byLayer);
    const auto id = VekExport::AddToCurrentSpace(piece.get(), 1);
    if (id.isNull()) continue;
    piece.release();
    added.Add(id);
  }
  return added;
}
