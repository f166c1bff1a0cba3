// Section lines of an index symbol, added by points on its leader and taken away by windows.
#include "annotate/symbol/section/section_lines.h"

#include <memory>

#include "annotate/frame/coordinates.h"
#include "annotate/symbol/index/index_jig.h"
#include "platform/host/drawing/ads.h"
#include "platform/kernel/services/prompts.h"

// Adds and removes the further cut lines of an index symbol; its first line is left out of every
// list here, so it can be neither replaced nor deleted. Adding drags a copy while the symbol is
// hidden and takes over the copy's lines at the end. Deleting writes a shortened list after each
// window.
static TArray<ZYGeLine> FurtherLines(const TDbSymbIndexPointer& index) {
  TArray<ZYGeLine> lines;
  index.GetCutLineAll(lines);
  lines.Remove(0);
  return lines;
}

static void SetVisible(TDbSymbIndexPointer& index, bool visible) {
  if (index.upgradeOpen() != Acad::eOk) return;
  index.setVisibility(visible ? AcDb::kVisible : AcDb::kInvisible);
  index.downgradeOpen();
}

void AddSectionLines(TDbSymbIndexPointer& index) {
  // Declared before the jig, which works on this copy and so must be destroyed first.
  const std::unique_ptr<TDbSymbIndexPointer> dragged(static_cast<TDbSymbIndexPointer*>(index.clone()));
  SetVisible(index, false);
  TIndexPointerEdJig jig(dragged.get());
  jig.m_nStage = TIndexPointerEdJig::kSectionLines;
  jig.LoadOtherCutLines();
  jig.SetPrompt(L"\n请给出其它剖切线位置<退出>: ");
  int answer;
  while ((answer = jig.DoIt()) == RTNORM) continue;
  // Comes before the answer is judged, so the symbol shows again after a cancel too.
  SetVisible(index, true);
  // Only an empty Enter keeps the new lines; any other ending drops them all with the copy.
  if (answer != RTNONE || index.upgradeOpen() != Acad::eOk) return;
  index.SetCutLine(FurtherLines(*dragged));
  index.downgradeOpen();
}

void DeleteSectionLines(TDbSymbIndexPointer& index) {
  TADSGePoint3d corner, opposite;
  while (acedGetPoint(nullptr, L"\n请选取要删除的剖切位置线<退出>:", corner) == RTNORM &&
         VekExport2::GetCornerPoint(corner, L"", opposite) == RTNORM) {
    const auto isChosen = [&](const ZYGeLine& line) {
      return IsInWindow(line.StartPoint(), corner, opposite) && IsInWindow(line.EndPoint(), corner, opposite);
    };
    TArray<ZYGeLine> kept;
    // Read anew for each window, as an earlier one may have shortened the list. A line goes when
    // both its ends lie inside, either as stored or as drawn.
    for (const ZYGeLine& line : FurtherLines(index))
      if (!isChosen(line) && !isChosen(index.AsDrawn(line))) kept.Append(line);
    if (index.upgradeOpen() != Acad::eOk) continue;
    index.SetCutLine(kept);
    index.downgradeOpen();
  }
}
