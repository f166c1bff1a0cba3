// Commands that change only what is seen.
#include "platform/host/commands/host_commands.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/view/drawing_view.h"

// Moves the view and leaves the entities alone. Points are picked in the user's coordinates and
// turned into world ones before the view takes them. Zoom shows the extents of the current space
// after Enter or a keyword, while Regenerate renews references and definitions before it redraws.
void Zoom() {
  AcGePoint3d a, b;
  acedInitGet(0, L"All Extents");
  const int code = acedGetPoint(nullptr, L"\n窗口第一角点或 [全部(A)]<全部>:", &a.x);
  if (code == RTCAN) return;
  auto& drawing = CurrentDrawing();
  if (code != RTNORM)
    CurrentView().LookAt(ShownExtents(drawing.CurrentSpaceId()));
  else if (acedGetCorner(&a.x, L"\n另一角点:", &b.x) == RTNORM)
    CurrentView().LookAt(AcDbExtents(ToWorld(a), ToWorld(b)));
}

void Pan() {
  AcGePoint3d from, to;
  if (!AskPoint(L"\n基点:", from) || !AskPoint(L"\n第二点:", to, &from)) return;
  auto& view = CurrentView();
  // The centre moves against the picked way: from 0,0 to 10,0 in world coordinates takes 10 off
  // its x.
  const auto way = ToWorld(to) - ToWorld(from);
  view.Look({view.Centre().x - way.x, view.Centre().y - way.y}, view.Height());
}

void Redraw() {
  CurrentView().Redraw();
}

void Regenerate() {
  acDocManager->curDocument()->RenewReferences();
  AcDbDatabase::RenewDefinitions();
  CurrentView().Redraw();
}
