// TDimIndoor: the user draws a line across a door or window; the dimension line runs through its end.
#include "annotate/dimension/building/chain_record.h"
#include "annotate/dimension/building/openings/commands.h"
#include "annotate/dimension/building/openings/opening_chain.h"
#include "annotate/dimension/crossed/crossed_objects.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"

// The first opening through which the fence (UCS) runs and that stands in a wall, in the drawing or out of a
// reference. One of which it meets the number or the leaf alone does not count.
static const TDbOpening* FindOpening(const PlanParts& parts, const TADSGePointList& fence) {
  const ZYGeLine line(UcsToWcs(fence[0]), UcsToWcs(fence[1]));
  TPickEntSet drawn;
  drawn.Get(L"F", fence, nullptr, TRBList(RTDXF0, L"VEK_OPENING"));
  ObjectList openings;
  for (const auto id : drawn) openings.push_back(AcDbEntity::cast(LiveObject(id)));
  openings.insert(openings.end(), parts.OfReferences().begin(), parts.OfReferences().end());
  for (const auto* const object : openings) {
    const auto* const opening = TDbOpening::cast(object);
    TADSGePoint3d at;
    if (opening && ChordOf(*opening).GetLine().Intersection(line, at) > 0 && parts.WallOf(*opening))
      return opening;
  }
  return nullptr;
}

static void MeasureAcross(CInsideDoorTagDlg& dialog) {
  VekGeLib::adsout << L" 请用线选门窗，并且第二点作为尺寸线位置!";
  TADSGePoint3d start, end;
  if (acedGetPoint(nullptr, L"\n起点<退出>: ", start) != RTNORM ||
      acedGetPoint(start, L"\n终点<退出>: ", end) != RTNORM)
    return;
  InitLayer(LAY_DIM, 1);
  TADSGePointList fence;
  fence.Append(start);
  fence.Append(end);
  const ZYGeLine line(UcsToWcs(start), UcsToWcs(end));
  const PlanParts parts = PartsAlong(line.StartPoint(), line.EndPoint());
  const auto* const opening = FindOpening(parts, fence);
  if (!opening) {
    VekGeLib::adsout << L"\n没有正确选中一个门窗!";
    return;
  }
  dialog.UpdateData(TRUE);
  if (AddDim(MeasureOpening(parts, *opening, line, dialog.GetLocateMode())).isNull())
    VekGeLib::adsout << L"\n无效的选择!";
}

void TDimIndoor() {
  CInsideDoorTagDlg dialog(nullptr);
  OpenBesidePrompts(dialog, dialog.GetTemplateId());
  MeasureAcross(dialog);
  dialog.DestroyWindow();
}
