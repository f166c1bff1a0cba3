// The conversation in which a placed dimension gets more points.
#include "annotate/dimension/create/further_points.h"

#include "annotate/dimension/create/point_editing.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/last_point.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"

static int AskPoint(const TADSGePoint3d& base, bool withKeywords, TADSGePoint3d& point, wchar_t& keyword) {
  SetLastPoint(base);
  if (!withKeywords) return VekExport::GetPickPoint(base, L"\n请输入其他标注点", point);
  acedInitGet(0, L"U R");
  const int result = acedGetPoint(base, L"\n请输入其他标注点或 [参考点(R)/撤消上一标注点(U)]<退出>:", point);
  if (result == RTKWORD) keyword = TypedLetter();
  return result;
}

void AddOtherDimPoints(AcDbObjectId id, TADSGePoint3d base) {
  const ObjectGuard<TDbDimension2> dimension(id, AcDb::kForRead);
  if (!dimension) return;
  const TADSGePoint3d start = base;
  PointStack added;
  for (;;) {
    TADSGePoint3d point;
    wchar_t keyword = 0;
    const int result = AskPoint(base, !added.empty(), point, keyword);
    if (result == RTNORM) {
      base = point;
      if (!AddPointToDim(added, *dimension, UcsToWcs(point))) acutPrintf(L"\n点取位置不合适!");
    } else if (result == RTKWORD && keyword == L'R') {
      if (acedGetPoint(nullptr, L"\n参考点:", point) == RTNORM) base = point;
    } else if (result == RTKWORD) {
      UndoLastDimPoint(added, *dimension);
      base = added.empty() ? start : WcsToUcs(added.back().point);
    } else {
      return;
    }
  }
}
