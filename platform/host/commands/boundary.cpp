// Draws round the area in which a point lies.
#include <iterator>

#include "platform/host/commands/host_commands.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/finding/regions.h"
#include "platform/host/finding/selection.h"
#include "platform/host/view/drawing_view.h"

namespace {
// Asks for points in turn and draws polylines round the area in which each lies. The curves are
// gathered anew for every point, from what the view shows or from a set the user chose, and are
// cut into pieces for TraceRegion. These choices last for one run of the command and can be
// changed between points.
struct Choices {
  bool isFromSet = false;
  EntityIds set;
  bool withIslands = true;
};
}  // namespace

// Enter and Escape both give an empty string, so a caller can't tell them apart and treats either
// as its default. The keywords hold for the next prompt only and must be set each time.
static CString AskKeyword(const wchar_t* prompt, const wchar_t* keywords) {
  wchar_t answer[16] = L"";
  acedInitGet(0, keywords);
  return acedGetKword(prompt, answer, std::size(answer)) == RTNORM ? answer : L"";
}

static void ChangeChoices(Choices& choices) {
  for (;;) {
    const CString option =
        AskKeyword(L"\n[边界集(B)/孤岛检测(I)/对象类型(O)]<返回>:", L"Boundary Island Object");
    if (option.IsEmpty()) return;
    if (option == L"Island") {
      // Anything but No turns islands on, as the prompt promises for Enter.
      choices.withIslands = AskKeyword(L"\n检测孤岛吗 [是(Y)/否(N)]<Y>:", L"Yes No") != L"No";
    } else if (option == L"Object") {
      AskKeyword(L"\n[多段线(P)]<P>:", L"Polyline");
    } else {
      choices.isFromSet = AskKeyword(L"\n[新建(N)/可见的全部(E)]<E>:", L"New Everything") == L"New";
      SelectionRequest request;
      request.ignoreFirst = true;
      // After a failed selection the empty set stays in force: no boundary is found until another
      // set or Everything is chosen.
      if (choices.isFromSet && AskEntities(request, choices.set) != RTNORM) choices.set.clear();
    }
  }
}

// The corners go round the window in order, so that the polygon doesn't cross itself. A view of
// 800 by 600 gives 0,0, then 800,0, then 800,600, then 0,600, each turned from pixels into world
// and then user coordinates.
static EntityIds Visible() {
  const auto& view = CurrentView();
  const POINT size = view.Size();
  AcGePoint3dArray corners;
  for (const auto& [x, y] : {std::pair{0L, 0L}, {size.x, 0L}, {size.x, size.y}, {0L, size.y}})
    corners.push_back(ToUcs(view.ToWorld(x, y)));
  return EntitiesInPolygon(corners, true, nullptr);
}

void DrawBoundary() {
  Choices choices;
  for (;;) {
    AcGePoint3d point;
    acedInitGet(0, L"Advanced");
    const int code = acedGetPoint(nullptr, L"\n内部点或 [高级选项(A)]<退出>:", &point.x);
    if (code == RTKWORD) ChangeChoices(choices);
    if (code != RTKWORD && code != RTNORM) return;
    if (code == RTKWORD) continue;
    std::vector<PlanCurve> curves;
    // Ids of things that are not curves, or no longer there, are passed over.
    for (const auto id : choices.isFromSet ? choices.set : Visible())
      if (const auto* curve = AcDbCurve::cast(LiveObject(id)))
        for (const auto& piece : curve->Curves()) curves.push_back(piece);
    // The point was typed in user coordinates while the curves are in world coordinates, hence the
    // conversion.
    const auto outlines = TraceRegion(curves, ToWorld(point));
    if (outlines.empty()) PrintText(L"\n没有找到封闭的边界。");
    // The outer outline comes first and is told from the islands by its address. Without islands
    // it alone is added.
    for (const auto& outline : outlines)
      if (choices.withIslands || &outline == &outlines[0]) Add(AsPolyline(outline));
  }
}
