// TMutiLabel: further rows of numbers beyond those that are there, to be changed afterwards.
#include <algorithm>

#include "annotate/axis/labels/commands.h"
#include "annotate/axis/labels/further_numbers_dialog.h"
#include "annotate/axis/labels/label_helpers.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/selection.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/guards.h"

namespace {

// What is copied, highlighted while the user goes on choosing.
struct Template {
  // AddTemplate compares this with the axes and sides of later picks, so that the same choice is
  // not taken twice.
  TEntitySet source;
  std::vector<int> axes;
  int sides;  // as GetVisSides
  // AddRows copies from this entity, not from the source, so the axes and sides are those that
  // counted when it was picked.
  TemporaryEntity shown;
};

// A copy of some of the axes, with its circles that many diameters beyond those of the set.
std::unique_ptr<TDbAxisLabelSet> CopyOf(const TDbAxisLabelSet& set, const std::vector<int>& axes, int row) {
  std::unique_ptr<TDbAxisLabelSet> copy(TDbAxisLabelSet::cast(set.clone()));
  KeepAxes(*copy, axes);
  // axes must not be empty, as its first entry gives the leader length. With a radius of 400, row
  // 2 adds 2 * 2 * 400 = 1600, two diameters; row 0 adds nothing.
  for (const int side : {0, 1})
    copy->SetLeaderLenOneByOne(side, LeaderLength(set, axes[0], side) + 2 * row * set.GetCirRadius(kDrawn),
                               kDrawn);
  return copy;
}

class FurtherNumbers {
 public:
  explicit FurtherNumbers(CMutiLabelDlg& dialog) : dialog_(dialog) {}

  // False: the user gave up.
  bool AskTemplates() {
    bool isFirst = true;
    while (dialog_.Take() != PromptDialog::Event::Closed) {
      PickedWindow window;
      const int result = SelectByWindow(isFirst ? L"\n请选择已有轴号<退出>:" : L"\n请选择已有轴号:",
                                        TRBList(RTDXF0, L"VEK_AXIS_LABEL"), window);
      // The choosing is over. Cancelling gives up, and so does any other end of the first prompt;
      // later the rows are made if there is a template.
      if (!window.isBegun) {
        if (result == RTCAN || isFirst) return false;
        return !templates_.empty();
      }
      if (window.polygon.IsEmpty()) continue;
      isFirst = false;
      for (const auto id : window.entities) AddTemplate(id, window.polygon);
    }
    return false;
  }

  void AddRows() const {
    for (const auto& each : templates_) {
      const ObjectGuard<TDbAxisLabelSet> set(each.shown.Id(), AcDb::kForRead);
      if (!set) continue;
      std::vector<int> axes;
      // Sub numbers are left out here and not while framing, so the option as it stands at the end
      // counts for all templates.
      for (int i = 0; i < set->GetAxisNum(); i++)
        if (!dialog_.IgnoresSubNumbers() || !IsSubAxisNumber(set->GetLabel(i))) axes.push_back(i);
      for (int row = 1; row <= dialog_.GetRowCount() && !axes.empty(); row++) {
        auto copy = CopyOf(*set, axes, row);
        copy->SetDrawLeader(0);
        AddToBlock(set->ownerId(), std::move(copy));
      }
    }
  }

 private:
  void AddTemplate(const TEntitySet& source, const ZYGePoly2D& window) {
    const ObjectGuard<TDbAxisLabelSet> set(source, AcDb::kForRead);
    // The window may also catch a highlighted copy, which must not become a template itself.
    if (!set || std::any_of(templates_.begin(), templates_.end(),
                            [&](const auto& other) { return other.shown.Id() == source.Id(); }))
      return;
    const auto framed = NumbersIn(*set, window, false);
    int sides = set->GetVisSides();
    if (dialog_.CopiesOneSide()) {
      const bool isAtStart =
          std::any_of(framed.begin(), framed.end(), [](const auto& number) { return number.second == 0; });
      // Bit 1 is the start side, bit 2 the end side. A set that shows both has 3: a framed number
      // at the start leaves 1, otherwise 2 stays. If the set hides the side that is left, the
      // result is 0 and nothing is added below.
      sides &= isAtStart ? 1 : 2;
    }
    std::vector<int> axes;
    for (int i = 0; i < set->GetAxisNum(); i++) {
      const auto isThis = [&](const auto& number) { return number.first == i; };
      if (dialog_.CopiesWholeSets() || std::any_of(framed.begin(), framed.end(), isThis)) axes.push_back(i);
    }
    const bool isThere = std::any_of(templates_.begin(), templates_.end(), [&](const auto& other) {
      return other.source == source && other.axes == axes && other.sides == sides;
    });
    if (!sides || axes.empty() || isThere) return;
    auto copy = CopyOf(*set, axes, 0);
    copy->SetVisSides(sides);
    templates_.push_back({source, axes, sides, TemporaryEntity(set->ownerId(), std::move(copy))});
    TEntitySet(templates_.back().shown.Id()).Highlight();
  }

  CMutiLabelDlg& dialog_;
  std::vector<Template> templates_;
};

}  // namespace

void TMutiLabel() {
  const ScopedVariable noSnaps(L"OSMODE", 0);
  CMutiLabelDlg dialog(MainFrame());
  if (!OpenBesidePrompts(dialog, 52036)) return;
  {
    const AxisLabelEditing editing;
    FurtherNumbers numbers(dialog);
    // The rows are read from the temporary copies, which last as long as numbers does. The block
    // ends that before the dialog, to which numbers holds a reference, is destroyed.
    if (numbers.AskTemplates()) numbers.AddRows();
  }
  dialog.DestroyWindow();
}
