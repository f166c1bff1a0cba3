// The conversation in which a placed dimension gets more points.
#include "annotate/dimension/create/further_points.h"

#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_editing.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/picks.h"

// Runs the prompt loop on a dimension that is already in the drawing: AskDimPoint gets a point or
// a keyword, the stack of added points records what U can take back, and another result ends the
// loop.
void AddOtherDimPoints(AcDbObjectId id, TADSGePoint3d base) {
  const ObjectGuard<TDbDimension2> dimension(id, AcDb::kForRead);
  if (!dimension) return;
  const TADSGePoint3d start = base;
  PointStack added;
  for (;;) {
    const wchar_t* const prompt = added.empty()
                                      ? L"\n请输入其他标注点<退出>:"
                                      : L"\n请输入其他标注点或 [参考点(R)/撤消上一标注点(U)]<退出>:";
    TADSGePoint3d point;
    acedInitGet(0, added.empty() ? L"" : L"U R");
    const int result = AskDimPoint(*dimension, base, prompt, point);
    if (result == RTNORM) {
      // The base moves even when the dimension then refuses the point.
      base = point;
      if (!AddPointToDim(added, *dimension, point)) acutPrintf(L"\n点取位置不合适!");
    } else if (result == RTKWORD && TypedLetter() == L'R') {
      if (acedGetPoint(nullptr, L"\n参考点:", point) == RTNORM) base = UcsToWcs(point);
    } else if (result == RTKWORD) {
      UndoLastDimPoint(added, *dimension);
      // With nothing left to take back, the rubber band returns to the caller's base.
      base = added.empty() ? start : added.back().point;
    } else {
      return;
    }
  }
}
