// Selects holes.
#include "annotate/dimension/building/holes/selected_holes.h"

#include "platform/host/editor/editor.h"
#include "platform/host/entities/block_reference.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"

static TRBList HolesAndReferences() {
  TRBList filter(RTDXF0, L"VEK_OPENING");
  filter.Append(71, TOpeningData::kHole);
  if (g_nRefState <= 0) return filter;
  TRBList both(-4, L"<or");
  both.Append(-4, L"<and");
  for (const resbuf* item = filter; item; item = item->rbnext) both.AppendCopy(item);
  return both.Append(-4, L"and>").Append(RTDXF0, L"INSERT,VEK_BLOCK_INSERT").Append(-4, L"or>");
}

int SelectHoles(const wchar_t* prompt, SelectedHoles& selected) {
  TPickEntSet picked;
  const int answer = SelectEntities(prompt, picked, HolesAndReferences());
  if (answer != RTNORM) return answer;
  const auto add = [&](const AcDbObject* object) {
    const auto* const hole = TDbOpening::cast(object);
    if (hole && hole->GetOpeningData().kind == TOpeningData::kHole) selected.holes.push_back(hole);
  };
  for (const AcDbObjectId id : picked.AsIdArray()) {
    const auto* const object = LiveObject(id);
    add(object);
    if (const auto* const reference = AcDbBlockReference::cast(object))
      ExplodeBlockRefToLeaves(
          std::unique_ptr<AcDbBlockReference>(AcDbBlockReference::cast(reference->clone())), selected.leaves);
  }
  for (const auto& leaf : selected.leaves) add(leaf.get());
  if (selected.holes.empty()) acutPrintf(L"\n选择无效，请重新选择！");
  return RTNORM;
}
