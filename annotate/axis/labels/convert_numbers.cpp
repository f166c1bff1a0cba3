// DEzAxisNo: main numbers become sub numbers of the axis before, and sub numbers main ones.
#include <algorithm>

#include "annotate/axis/labels/commands.h"
#include "annotate/axis/labels/grid_parts.h"
#include "annotate/axis/labels/number_mode_dialog.h"

namespace {

// The number in front of that of an axis; that of the first one ends the part of the grid before.
CString NumberInFront(const TDbAxisLabelSet& set, int index) {
  const CString before = index == 0 || set.IsShared(index - 1) ? set.NumberBefore() : CString();
  return before.IsEmpty() ? set.GetLabel(index - 1) : before;
}

CString Successor(const TDbAxisLabelSet& set, int index, bool toMain) {
  TWCString next;
  XAxisNoParser(NumberInFront(set, index), set.IsChangePreNum()).GetNext(next, toMain);
  return next;
}

CString WithCount(int count, const wchar_t* tail) {
  return Formatted(L"%d%s", count, tail);
}

// The way back from a number that stands before the first main one: "1/02" to "2".
CString MainOf(CString number) {
  const bool isBeforeFirst = StandsBeforeFirst(number);
  number = number.Mid(number.Find(L'/') + 1);
  if (isBeforeFirst) number.Delete(number.ReverseFind(L'-') + 1, 1);
  return number;
}

// Axes that lead the set count down to the first main number. left: how many of them are to come, with this.
void ConvertLeading(TDbAxisLabelSet& set, int index, int left, const CString& firstMain, bool toMain,
                    Renumbering renumber) {
  const CString old = set.GetLabel(index);
  const bool isSub = IsSubAxisNumber(old);
  if (toMain && isSub) {
    const bool hasMainBefore = !NumberInFront(set, index).IsEmpty();
    set.SetLabel(index, hasMainBefore ? Successor(set, index, true) : MainOf(old), renumber);
  } else if (!toMain && !isSub) {
    CString tail = firstMain;
    XAxisNoParser::GetRegion(tail);
    set.SetLabel(index, renumber ? WithCount(left, tail) : L"1/" + old, renumber);
  }
}

void ConvertInner(TDbAxisLabelSet& set, int index, bool toMain, Renumbering renumber) {
  if (NumberInFront(set, index).IsEmpty() || IsSubAxisNumber(set.GetLabel(index)) != toMain) return;
  const bool goesOn = !set.NumberBefore().IsEmpty();
  if (!goesOn && FindFirstMainLabelExcept(set, index) < 0) return;
  // While the others keep their numbers, it has none to follow: "2" becomes "1/2". Else it counts down to the
  // next one in the end.
  const bool isFirstMain = !goesOn && FindFirstMainLabel(set) == index;
  set.SetLabel(index, isFirstMain && !renumber ? L"1/" + set.GetLabel(index) : Successor(set, index, toMain),
               renumber);
}

// axes: ascending.
void ConvertMainSubNumbers(TDbAxisLabelSet& set, const std::vector<int>& axes, bool toMain,
                           Renumbering renumber) {
  int leading = 0;
  while (set.NumberBefore().IsEmpty() && leading < static_cast<int>(axes.size()) && axes[leading] == leading)
    leading++;
  const CString firstMain = set.GetLabel(std::max(FindFirstMainLabel(set), 0));
  bool changesFront = false;
  for (const int index : axes) {
    const CString old = set.GetLabel(index);
    if (old.IsEmpty()) continue;
    if (index < leading)
      ConvertLeading(set, index, leading - index, firstMain, toMain, renumber);
    else
      ConvertInner(set, index, toMain, renumber);
    const bool isConverted = IsSubAxisNumber(set.GetLabel(index)) != IsSubAxisNumber(old);
    changesFront |= isConverted && index <= FindFirstMainLabel(set);
  }
  // Where its front stays, a grid may begin with 1/3 on purpose.
  if (renumber && changesFront) CountDownToFirst(set);
}

// Every run of one kind is converted to the other.
void ConvertEachRun(TDbAxisLabelSet& set, const std::vector<int>& axes, Renumbering renumber) {
  std::vector<bool> subs;
  for (const int index : axes) subs.push_back(IsSubAxisNumber(set.GetLabel(index)));
  for (size_t from = 0, to; from < axes.size(); from = to) {
    for (to = from; to < axes.size() && subs[to] == subs[from]; to++) {
    }
    ConvertMainSubNumbers(set, {axes.begin() + from, axes.begin() + to}, subs[from], renumber);
  }
}

std::vector<int> AxesOf(const ChosenNumbers& chosen) {
  std::vector<int> axes;
  for (const auto& [index, side] : chosen.numbers) axes.push_back(index);
  std::sort(axes.begin(), axes.end());
  axes.erase(std::unique(axes.begin(), axes.end()), axes.end());
  return axes;
}

}  // namespace

void DEzAxisNo() {
  CChangeAxisNoDlg dialog;
  if (!OpenBesidePrompts(dialog, 52025)) return;
  {
    const AxisLabelEditing editing;
    for (ZYGePoly2D window; dialog.AskWindow(window);) {
      const int mode = dialog.GetMode();
      for (const auto& chosen : FindNumbersIn(window, false)) {
        const ObjectGuard<TDbAxisLabelSet> set(chosen.set, AcDb::kForWrite);
        if (!set) continue;
        const auto renumber = RenumberIf(dialog.GetRenumber());
        ChangeLabels(*set, renumber, [&] {
          if (mode == CChangeAxisNoDlg::kToOtherKind)
            ConvertEachRun(*set, AxesOf(chosen), renumber);
          else
            ConvertMainSubNumbers(*set, AxesOf(chosen), mode == CChangeAxisNoDlg::kToMain, renumber);
        });
      }
    }
  }
  dialog.DestroyWindow();
}
