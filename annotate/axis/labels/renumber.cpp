// TReAxisNo and TAxisNo: new numbers on the command line.
#include <cmath>

#include "annotate/axis/labels/commands.h"
#include "annotate/axis/labels/grid_parts.h"
#include "annotate/frame/coordinates.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/typed_values.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"

namespace {

struct PickedNumber {
  TEntitySet set;
  int index = -1;  // -1: the click met none of its numbers
  CString number;
};

// False: the user gave up.
bool PickNumber(const wchar_t* prompt, PickedNumber& picked) {
  TADSGePoint3d point;
  if (SelectEntity(prompt, picked.set, point, TRBList(RTDXF0, L"VEK_AXIS_LABEL")) != RTNORM) return false;
  const ObjectGuard<TDbAxisLabelSet> set(picked.set, AcDb::kForRead);
  picked.index = set ? set->HitTestOnLabel(UcsToWcs(point)) : -1;
  if (picked.index >= 0) picked.number = set->GetLabel(picked.index);
  return true;
}

// Which item of compound numbers changes from axis to axis: not 0, the first. False: the user gave up.
bool AskRule(int& changesFirst) {
  VekGeLib::adsout << L"\n请输入轴号规则[变后项(B)/变前项(F)]<" << (changesFirst ? L"F" : L"B") << L">: ";
  wchar_t answer[512] = L"";
  if (acedGetString(0, L"", answer) != RTNORM) return false;
  if (*answer) changesFirst = PlainSigns(answer).CompareNoCase(L"F") == 0;
  return true;
}

// The last number of a row that runs from right to left or downwards since its plan was turned or mirrored.
bool IsFirstToReader(const TDbAxisLabelSet& set, int index) {
  if (!set.IsTurnedRound() || index != set.GetAxisNum() - 1 || set.IsArcAxisNet()) return false;
  const auto first = WcsToUcs(set.GetLabelCenter(0, 0)), last = WcsToUcs(set.GetLabelCenter(index, 0));
  const bool isUpright = std::fabs(last.x - first.x) < std::fabs(last.y - first.y);
  return isUpright ? last.y < first.y : last.x < first.x;
}

constexpr wchar_t kNewNumber[] = L"\n请输入新的轴号";

}  // namespace

void TReAxisNo() {
  PickedNumber picked;
  if (!PickNumber(L"\n请选择需重排的第一根轴号<退出>: ", picked) || picked.index < 0 ||
      !AskAxisNumber(kNewNumber, picked.number))
    return;
  int changesFirst = 0;
  if (const ObjectGuard<TDbAxisLabelSet> set(picked.set, AcDb::kForRead); set)
    changesFirst = set->IsChangePreNum();
  if (IsCompoundAxisNumber(picked.number) && !AskRule(changesFirst)) return;
  const ObjectGuard<TDbAxisLabelSet> set(picked.set, AcDb::kForWrite);
  if (!set) return;
  ChangeLabels(*set, kAllZones, [&] {
    set->SetChangePreNum(changesFirst);
    if (IsFirstToReader(*set, picked.index)) {
      set->ReverseOrder();
      picked.index = 0;
    }
    set->SetLabel(picked.index, picked.number, kAllZones);
  });
}

void TAxisNo() {
  for (PickedNumber picked; PickNumber(L"\n请选择轴号<退出>: ", picked);) {
    if (picked.index < 0 || !AskAxisNumber(kNewNumber, picked.number)) continue;
    if (const ObjectGuard<TDbAxisLabelSet> set(picked.set, AcDb::kForWrite); set)
      ChangeLabels(*set, kKeepOthers, [&] { set->SetLabel(picked.index, picked.number, kKeepOthers); });
  }
}
