// Holds the one link between dialogs and the drawing editor.
#include "platform/windows/drawing_link.h"

static DrawingLink* theLink = nullptr;

void SetDrawingLink(DrawingLink* link) {
  theLink = link;
}
DrawingLink* GetDrawingLink() {
  return theLink;
}
