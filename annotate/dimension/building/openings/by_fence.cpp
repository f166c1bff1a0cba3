// TDimIndoor: the user draws a line across a door or window; the dimension line runs through its end.
#include "annotate/dimension/building/chain_record.h"
#include "annotate/dimension/building/openings/commands.h"
#include "annotate/dimension/building/openings/opening_chain.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"

// The first opening through which the fence (UCS) runs and that stands in a wall, in the drawing or out of a
// block. One of which it meets the number or the leaf alone does not count.
static std::optional<PlacedOpening> FindOpening(const TADSGePointList& fence, BlockLeaves& leaves) {
  const ZYGeLine line(UcsToWcs(fence[0]), UcsToWcs(fence[1]));
  const auto isCrossed = [&](const TDbOpening* opening) {
    TADSGePoint3d at;
    return opening &&
           PlacedOpening{opening->GetOpeningData(), {}}.Chord().GetLine().Intersection(line, at) > 0;
  };
  TPickEntSet crossed;
  if (g_nRefState > 0 && crossed.Get(L"F", fence, nullptr,
                                     TRBList(RTDXF0,
                                             L"VEK_WALL,VEK_CURTAIN_WALL,LINE,INSERT,VEK_BLOCK_INSERT,"
                                             L"VEK_MVINSERT")) == RTNORM)
    ExplodeBlocksInSelectionExtents(leaves, crossed);
  crossed.Get(L"F", fence, nullptr, TRBList(RTDXF0, L"VEK_OPENING"));
  for (const auto id : crossed) {
    const auto* const opening = TDbOpening::cast(LiveObject(id));
    if (!isCrossed(opening)) continue;
    if (auto place = PlaceOfOpening(*opening)) return place;
  }
  for (const auto& leaf : leaves) {
    const auto* const opening = TDbOpening::cast(leaf.get());
    if (!isCrossed(opening)) continue;
    if (auto place = PlaceAmongLeaves(*opening, leaves)) return place;
  }
  return std::nullopt;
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
  BlockLeaves leaves;
  const auto place = FindOpening(fence, leaves);
  if (!place) {
    VekGeLib::adsout << L"\n没有正确选中一个门窗!";
    return;
  }
  dialog.UpdateData(TRUE);
  auto dimension =
      MeasureOpening(*place, ZYGeLine(UcsToWcs(start), UcsToWcs(end)), dialog.GetLocateMode(), leaves);
  if (AddDim(std::move(dimension)).isNull()) VekGeLib::adsout << L"\n无效的选择!";
}

void TDimIndoor() {
  CInsideDoorTagDlg dialog(nullptr);
  OpenBesidePrompts(dialog, dialog.GetTemplateId());
  MeasureAcross(dialog);
  dialog.DestroyWindow();
}
