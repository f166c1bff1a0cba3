// SETFIELD and LISTFIELD: every stored field of an entity by name.
#include <algorithm>
#include <cwchar>
#include <list>

#include "platform/host/drawing/database.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/editor/typed_values.h"
#include "platform/host/finding/selection.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/commands/ask.h"
#include "platform/kernel/entities/commands/commands.h"
#include "platform/kernel/entities/commands/named_fields.h"
#include "platform/kernel/services/options.h"

namespace {

constexpr wchar_t kNoEntity[] = L"\n没有此对象!";

// A click on one, its handle, or L for the one made last. Enter takes those that were chosen before, else the
// last.
EntityIds AskEntities() {
  constexpr int kAnyText = 128, kOnlyEnter = 52;
  const EntityIds chosen = FirstSelection();
  const CString preset = chosen.empty() ? CString(L"L") : Formatted(L"已选的 %d 个", chosen.size());
  EntityPick pick;
  acedInitGet(kAnyText, nullptr);
  const int result = AskEntity(L"\n请选择对象，或键入句柄、最后所建(L)<" + preset + L">: ", nullptr, pick);
  if (result == RTCAN) throw CommandLeft();
  const bool isEnter = result == RTERROR && GetShortVariable(L"ERRNO") == kOnlyEnter;
  if (isEnter && !chosen.empty()) return chosen;
  wchar_t handle[32] = L"L";
  if (result == RTKWORD) acedGetInput(handle, std::size(handle));
  if (result != RTKWORD && !isEnter) return {pick.entity};
  if (PlainSigns(handle).CompareNoCase(L"L") == 0) return {LastEntity(*VekGeLib::g_pCurrentDb)};
  return {AcDbObjectId(VekGeLib::g_pCurrentDb->Number(), std::wcstoull(handle, nullptr, 16))};
}

// False: it has no such field, or the value does not fit.
bool SetField(AcDbEntity& entity, const CString& name, const CString& value) {
  auto* const opening = TDbOpening::cast(&entity);
  if (opening && name.Left(5).CompareNoCase(L"data.") == 0) {
    opening->SetSpecialtyValue(name.Mid(5), static_cast<int>(std::wcstol(value, nullptr, 10)));
    return true;
  }
  NamedFields fields(entity);
  if (!fields.Set(name, value)) return false;
  fields.PutBack(entity);
  return true;
}

}  // namespace

void SetFields() {
  EntityIds ids = AskEntities();
  std::sort(ids.begin(), ids.end());
  // Open to the end: what depends on an entity sees all its new values at once. Those made last close first:
  // openings follow a wall that closes after them.
  std::list<ObjectGuard<AcDbEntity>> entities;
  for (const AcDbObjectId id : ids)
    if (!entities.emplace_front(id, AcDb::kForWrite)) entities.pop_front();
  for (;;) {
    wchar_t answer[512] = L"";
    if (acedGetString(1, L"\n名称=值<结束>: ", answer) != RTNORM || !*answer) return;
    const CString line = PlainSigns(answer);
    const int equals = line.Find(L'=');
    const CString name = line.Left(std::max(equals, 0)).Trim(),
                  value = CString(answer).Mid(equals + 1).Trim();
    if (entities.empty()) {
      acutPrintf(kNoEntity);
      return;
    }
    const auto changed = std::count_if(entities.begin(), entities.end(),
                                       [&](const auto& entity) { return SetField(*entity, name, value); });
    if (changed > 0)
      acutPrintf(L"\n已修改 %d 个对象。", changed);
    else
      acutPrintf(L"\n没有此字段或值无效: %s", name);
  }
}

void ListFields() {
  for (const AcDbObjectId id : AskEntities()) {
    ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
    if (!entity) {
      acutPrintf(kNoEntity);
      continue;
    }
    const NamedFields fields(*entity);
    for (const auto& item : fields.Items()) acutPrintf(L"\n%s=%s", item.name, NamedFields::ToText(item));
  }
}
