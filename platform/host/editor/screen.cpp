// What commands show and hide for the eye only.
#include "platform/host/editor/editor.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/view/drawing_view.h"

// Passes what commands want to show on to the current view and changes no entity. Without a name
// acedRedraw redraws the whole view; otherwise mode 1 shows the entity, 2 blanks it, 3 highlights
// it and 4 ends that. Points for acedGrDraw are in the current coordinate system and go to the
// view in world coordinates.
int acedRedraw(const ads_name name, int mode) {
  auto& view = CurrentView();
  if (!name) {
    view.Redraw();
    return RTNORM;
  }
  AcDbObjectId entity;
  if (acdbGetObjectId(entity, name) != Acad::eOk) return RTERROR;
  if (mode == 1 || mode == 2) view.Blank(entity, mode == 2);
  if (mode == 3 || mode == 4) view.Highlight(entity, mode == 3);
  return RTNORM;
}

int acedGrDraw(const ads_point from, const ads_point to, int colour, int highlight) {
  CurrentView().AddLine(
      {ToWorld({from[0], from[1], from[2]}), ToWorld({to[0], to[1], to[2]}), colour, highlight != 0});
  return RTNORM;
}

void acedUpdateDisplay() {
  CurrentView().Changed(true);
}
