// TArrangeDim: dimension lines onto one line or arc, dragged there or taken from a reference. Dimensions of
// the host are converted on the way.
#include "annotate/dimension/edit/arrange/alignment.h"
#include "annotate/dimension/edit/commands.h"
#include "annotate/dimension/edit/converting.h"
#include "annotate/dimension/edit/neutral_style.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/copies_jig.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/selection.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"

// Lines up dimensions in start of extension lines and in place of dimension line within one
// command. TArrangeDim repeats AlignFreely or AlignToReference for as long as they answer true,
// and this flag picks which of the two comes next. It outlives the command, so the next run begins
// in the mode used last. Both ways first turn the selection into own dimensions, then move them
// through Placing, and at the end have the texts adjusted.
static bool g_bAlignDimFreeMode = true;  // else to a reference

namespace {

// Those of the host are converted; what cannot be, or is locked, is left out.
TPickEntSet AsOwnDimensions(const TPickEntSet& selected) {
  TPickEntSet own;
  for (const TEntitySet dimension : Editable(selected)) {
    // Own dimensions pass through unchanged; for the others ConvertDim puts the new one in its
    // place.
    TEntitySet converted = dimension;
    if (dimension.Is(L"DIMENSION")) {
      if (!ConvertDim(dimension, converted)) continue;
      UseNeutralTextStyle(converted.Id());
    }
    if (converted.Is(L"VEK_DIMENSION2")) own.Add(converted);
  }
  return own;
}

// Where extension lines begin, unless they stay; then where the dimension line lies, unless it stays.
struct Placing {
  // Two targets, since the starts and the line get points of their own; kind, direction and centre
  // are shared when dragging freely.
  ArrangeTarget starts, line;
  bool movesStarts = false, movesLine = false;
  void Apply(AcDbEntity& dimension) const {
    if (movesStarts) Place(dimension, ArrangeMode::kLength, starts);
    if (movesLine) Place(dimension, ArrangeMode::kPosition, line);
  }
};

// Each answers whether the user is asked again.
bool AlignFreely() {
  TPickEntSet selected;
  wchar_t keyword = 0;
  const int result =
      SelectLoopWithCount(L"\n请选择需对齐的尺寸标注或[参考对齐(Q)]<退出>: ", L"\n请选择需对齐的尺寸标注： ",
                          Dimensions(), selected, L"Q", &keyword, 0);
  // The comma sets the mode and then answers true, so the loop goes on at once in the other mode.
  if (result == RTKWORD) return g_bAlignDimFreeMode = false, true;
  if (result != RTNORM) return false;
  selected.Unhighlight();
  const TPickEntSet own = AsOwnDimensions(selected);
  ArrangeTarget target;
  // Asked by length although the line moves too: only so are lengths of arcs refused at once. An
  // empty set, as when nothing could be converted, leaves the kind at kNone and ends the command.
  const ArrangeKind kind = ClassifyArrangeSet(own, ArrangeMode::kLength, target);
  if (kind == ArrangeKind::kNone) return false;
  if (kind == ArrangeKind::kMismatch) return acutPrintf(L"\n尺寸线的方向不同，无法对齐！"), true;
  if (kind == ArrangeKind::kArcLength) return acutPrintf(L"\n自由对齐模式下不支持弧长标注！"), true;

  Placing placing{target, target, false, false};
  TADSGePoint3d start;
  // Any answer but a point keeps the starts. Their point is then stored all the same, but Apply
  // does not read it.
  placing.movesStarts = acedGetPoint(nullptr, L"\n请点取尺寸界线起点<不变>:", start) == RTNORM;
  placing.starts.point = UcsToWcs(start);
  // True during the drag, so that the copies follow the cursor; the jig's answer then decides
  // whether the originals move as well.
  placing.movesLine = true;
  {
    CopiesJig jig(own, [&](AcDbEntity& copy, const TADSGePoint3d& point) {
      placing.line.point = point;
      placing.Apply(copy);
    });
    jig.SetPrompt(L"\n请点取尺寸线位置<不变>:");
    jig.setUserInputControls(AcEdJig::kAccept3dCoordinates | AcEdJig::kNullResponseAccepted);
    placing.movesLine = jig.DoIt() == RTNORM;
    placing.line.point = jig.GetPickPoint();
  }
  for (const TEntitySet dimension : own)
    if (const ObjectGuard<AcDbEntity> entity(dimension.Id(), AcDb::kForWrite); entity) placing.Apply(*entity);
  // With both answers left empty no text is touched, but dimensions of the host have been
  // converted by then.
  if (placing.movesStarts || placing.movesLine) AdjustTexts({own.begin(), own.end()});
  return false;
}

bool AlignToReference() {
  TEntitySet picked, converted;
  wchar_t keyword = 0;
  const int result =
      SelectEntity(L"\n请选择参考标注或[自由对齐(Q)]<退出>: ", picked, Dimensions(), L"Q", keyword);
  if (result == RTKWORD) return g_bAlignDimFreeMode = true;
  if (result != RTNORM || !TakeDimension(picked, converted, false)) return false;
  if (converted != picked) UseNeutralTextStyle(converted.Id());
  // Stays open for reading until the end, so the reference must not be among those opened for
  // writing below; that is why it is taken out of the selection.
  const ObjectGuard<TDbDimension2> reference(converted.Id(), AcDb::kForRead);
  if (!reference) return false;
  const Placing placing{TargetOf(*reference, ArrangeMode::kLength),
                        TargetOf(*reference, ArrangeMode::kPosition), true, true};
  TPickEntSet selected;
  if (selected.Get(L":$", L"\n请选择其它标注<退出>: ", L"", Dimensions()) != RTNORM) return false;
  selected -= converted;
  std::vector<AcDbObjectId> moved;
  // Each one is classified alone, so that a dimension which does not fit is passed over without
  // stopping the rest.
  for (const TEntitySet other : AsOwnDimensions(selected)) {
    TPickEntSet one;
    one.Add(other);
    ArrangeTarget target = placing.line;
    // With kNone the target takes over kind and centre of the other dimension, and the centre is
    // then compared with that of the reference. Left as it was, an angle against a length of an
    // arc would be a mismatch.
    if (reference->IsAngular()) target.kind = ArrangeKind::kNone;  // angles and lengths of arcs go together
    const ArrangeKind kind = ClassifyArrangeSet(one, ArrangeMode::kPosition, target);
    const bool fits = reference->IsAngular()
                          ? kind != ArrangeKind::kLinear &&
                                target.centre.Distance2d(placing.line.centre) <= VekGeLib::DistanceTolerance
                          : kind == ArrangeKind::kLinear;
    const ObjectGuard<TDbDimension2> dimension(other.Id(), AcDb::kForWrite);
    if (!fits || !dimension) continue;
    placing.Apply(*dimension);
    moved.push_back(other.Id());
  }
  AdjustTexts(moved);
  return false;
}

}  // namespace

void TArrangeDim() {
  while (g_bAlignDimFreeMode ? AlignFreely() : AlignToReference()) continue;
}
