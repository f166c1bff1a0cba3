// TArrangeDimLen and TArrangeDimPos: dimensions lined up, freely or to a reference.
#include "annotate/dimension/edit/arrange/alignment.h"
#include "annotate/dimension/edit/arrange/text_pass.h"
#include "annotate/dimension/edit/commands.h"
#include "annotate/dimension/edit/converting.h"
#include "annotate/frame/copies_jig.h"
#include "annotate/frame/selection.h"
#include "platform/kernel/entities/dimension/making_room.h"
#include "platform/kernel/services/picks.h"

namespace {

// Runs the two commands that line dimensions up by length or by position; they share one course
// and differ in the mode and the texts held here. Arranging repeats the free or the reference way
// until one of them answers false, and Q switches between the two. Either way collects a set,
// checks it against one target, places its dimensions and lets their texts step aside. The
// dimensions are worked on as they are, without converting those of the host.
struct Words {
  ArrangeMode mode;
  const wchar_t *freely, *reference, *drag, *mismatch;
};
constexpr Words byLength{ArrangeMode::kLength, L"请选择需线长取齐的尺寸标注或[参考线长取齐(Q)]<退出>:",
                         L"请选择参考标注或[自由线长取齐(Q)]<退出>:", L"\n请点取尺寸界限的起点：",
                         L"尺寸线的方向不同，无法线长取齐!"};
constexpr Words byPosition{ArrangeMode::kPosition, L"请选择需位置取齐的尺寸标注或[参考位置取齐(Q)]<退出>:",
                           L"请选择参考标注或[自由位置取齐(Q)]<退出>:", L"\n请点取尺寸线位置：",
                           L"尺寸线的方向不同，无法位置取齐!"};

class Arranging {
 public:
  explicit Arranging(const Words& words) : words_(words) {}
  void Run() {
    while (isFree_ ? ArrangeFreely() : ArrangeToReference()) continue;
  }

 private:
  // Each answers whether the user is asked again.
  bool ArrangeFreely() {
    TPickEntSet selected;
    wchar_t keyword = 0;
    const int result = SelectEntities(words_.freely, selected, Dimensions(), L"Q", keyword);
    if (result == RTKWORD) return isFree_ = false, true;
    if (result != RTNORM) return false;
    // May leave nothing, and then there is nothing to drag.
    selected = Editable(selected);
    if (selected.Length() == 0) return false;
    ArrangeTarget target;
    // A set that does not go together is asked for again by length, while by position the command
    // ends.
    if (!IsOneKind(selected, target)) return words_.mode == ArrangeMode::kLength;
    // Given up in the drag, the dimensions stay, but their texts are still moved off others below.
    if (Drag(selected, target)) PlaceAll(selected, target);
    ArrangeDimsCore(selected);
    return false;
  }

  bool ArrangeToReference() {
    TEntitySet picked;
    wchar_t keyword = 0;
    const int result = SelectEntity(words_.reference, picked, Dimensions(), L"Q", keyword);
    if (result == RTKWORD) return isFree_ = true;
    if (result != RTNORM) return false;
    ArrangeTarget target;
    // The guard ends with this statement. The reference may be selected again among the others,
    // and PlaceAll then opens it for writing.
    if (const ObjectGuard<AcDbEntity> reference(picked.Id(), AcDb::kForRead); reference)
      target = TargetOf(*reference, words_.mode);
    // By position a length of an arc does serve as a reference.
    if (target.kind == ArrangeKind::kArcLength && words_.mode == ArrangeMode::kLength)
      return acutPrintf(L"参考标注不能是弧长标注!"), true;
    if (target.kind == ArrangeKind::kNone) return acutPrintf(L"所选实体不能当作参考标注!"), true;
    TPickEntSet selected;
    if (SelectEntities(L"请选择其他标注<退出>:", selected, Dimensions()) != RTNORM) return false;
    selected = Editable(selected);
    // The target already has the kind of the reference, so each one is measured against that and
    // not against the first selected. After a refusal the reference is asked for anew, with a
    // fresh target.
    if (!IsOneKind(selected, target)) return true;
    PlaceAll(selected, target);
    ArrangeDimsCore(selected);
    return false;
  }

  // Prints the reason when it answers false. By position kArcLength is a kind like the others and
  // passes.
  bool IsOneKind(const TPickEntSet& selected, ArrangeTarget& target) const {
    const ArrangeKind kind = ClassifyArrangeSet(selected, words_.mode, target);
    if (kind == ArrangeKind::kMismatch) {
      acutPrintf(words_.mismatch);
    } else if (kind == ArrangeKind::kArcLength && words_.mode == ArrangeMode::kLength) {
      acutPrintf(isFree_ ? L"自由线长取齐模式下不支持弧长标注!" : L"参考线长取齐模式下不支持弧长标注!");
    } else {
      return true;
    }
    return false;
  }

  // The target is changed while the copies are dragged and holds the last picked point afterwards,
  // also when the answer is false; the caller must not place anything by it then.
  bool Drag(const TPickEntSet& selected, ArrangeTarget& target) const {
    CopiesJig jig(selected, [&](AcDbEntity& copy, const TADSGePoint3d& point) {
      target.point = point;
      Place(copy, words_.mode, target);
    });
    jig.SetPrompt(words_.drag);
    jig.setUserInputControls(AcEdJig::kAccept3dCoordinates | AcEdJig::kNullResponseAccepted);
    const int result = jig.DoIt();
    target.point = jig.GetPickPoint();
    return result == RTNORM;
  }

  void PlaceAll(const TPickEntSet& selected, const ArrangeTarget& target) const {
    for (const TEntitySet dimension : selected)
      if (const ObjectGuard<AcDbEntity> entity(dimension.Id(), AcDb::kForWrite); entity)
        Place(*entity, words_.mode, target);
    // By now each dimension is closed again, as its guard lasts for one round of the loop.
    StepBack({selected.begin(), selected.end()});
  }

  // Only a reference: the words must outlive this object, as the two constants above do.
  const Words& words_;
  // Belongs to one run, so each command begins freely.
  bool isFree_ = true;
};

}  // namespace

void TArrangeDimLen() {
  Arranging(byLength).Run();
}
void TArrangeDimPos() {
  Arranging(byPosition).Run();
}
