// Selects holes.
#include "annotate/dimension/building/holes/selected_holes.h"

#include "platform/host/editor/editor.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/shown_entities.h"

// Asks for a selection and gathers the holes in it from two sources: openings picked directly in
// the drawing, and openings found through picked references. SelectHoles appends to the caller's
// lists without clearing them, and an answer other than RTNORM returns before either list is
// touched.
static TRBList HolesAndReferences() {
  TRBList filter(RTDXF0, L"VEK_OPENING");
  filter.Append(71, TOpeningData::kHole);
  if (g_nRefState <= 0) return filter;
  // With references open the filter becomes: an opening whose group 71 says hole, or a reference.
  TRBList both(-4, L"<or");
  both.Append(-4, L"<and");
  for (const resbuf* item = filter; item; item = item->rbnext) both.AppendCopy(item);
  return both.Append(-4, L"and>").Append(RTDXF0, kReferences).Append(-4, L"or>");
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
    if (const auto* const entity = AcDbEntity::cast(object)) selected.parts.Add(*entity);
  }
  // The filter cannot look inside a reference, so add tests the kind of what is found there.
  for (const auto* const part : selected.parts.OfReferences()) add(part);
  if (selected.holes.empty()) acutPrintf(L"\n选择无效，请重新选择！");
  return RTNORM;
}
