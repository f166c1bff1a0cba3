// TMergeMoveDim: an overall dimension outside those that the user frames, again and again.
#include "annotate/dimension/edit/commands.h"
#include "annotate/dimension/edit/merge/framed.h"
#include "annotate/dimension/edit/merge/merged_look.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/selection.h"
#include "annotate/frame/system_variables.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"

static void AddOverall(const PickedWindow& window) {
  const auto dims = ReadFramed(window.entities);
  // No value means mixed or unsuitable kinds and is reported; an empty list passes without a word.
  if (!dims) return (void)acedPrompt(L"已选择的尺寸标注类型不一致，请重新选择！");
  if (dims->empty()) return;
  const bool isAngular = dims->front().chain->IsAngular();
  // These checks come before the building because both functions measure in the system of a single
  // dimension: one direction, or one centre.
  if (!isAngular && !AreParallel(*dims)) return (void)acedPrompt(L"已选择的尺寸标注方向不一致，请重新选择！");
  if (isAngular && !HaveCommonCenter(*dims))
    return (void)acedPrompt(L"已选择的尺寸标注圆心不一致，请重新选择！");
  if (!HaveOneFactor(*dims)) return (void)acedPrompt(L"已选择的尺寸标注比例不一致，请重新选择！");
  const MergedLook look = GetMergedLook(window.first, window.opposite);
  // Both functions take the same arguments, so the kind only chooses which is called.
  auto overall = (isAngular ? OverallArc : OverallLinear)(*dims, window.polygon, look.printScale);
  // Nothing was met by the window, and the drawing stays as it was.
  if (!overall) return;
  const int usual = !isAngular ? kDimLinear : overall->IsDimArcLen() ? kDimArcLength : kDimAngular;
  overall->SetStyle(look.style.id.isNull() ? DimensionStyle::FromRecord(InitDimStyle(usual)) : look.style);
  overall->SetLayoutRotation(GetMergedLayoutRotation(window));
  // Comes after style, scale and layout, which decide how much room the texts need.
  AdjustTexts(*overall);
  AddToSpaceOnDefaultLayer(std::move(overall));
}

void TMergeMoveDim() {
  const ScopedIntOverride still(g_bDynDim, 0);
  for (;;) {
    PickedWindow window;
    const int result =
        SelectByWindow(L"\n请选择尺寸标注<退出>：", TRBList(RTDXF0, L"VEK_DIMENSION2,DIMENSION"), window);
    // A window that was refused is asked for again, as is one that ended in an error; other
    // results end the command.
    if (result == RTNORM)
      AddOverall(window);
    else if (result != RTERROR)
      return;
  }
}
