// SETFIELD and LISTFIELD: every stored field of an entity by name.
#include <cwchar>

#include "platform/host/drawing/database.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/finding/selection.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/commands/ask.h"
#include "platform/kernel/entities/commands/commands.h"
#include "platform/kernel/entities/commands/named_fields.h"
#include "platform/kernel/services/options.h"

namespace {

constexpr wchar_t kNoEntity[] = L"\n没有此对象!";

// A click on it, its handle, or L and Enter for the one made last.
AcDbObjectId AskEntity() {
  constexpr int kAnyText = 128, kOnlyEnter = 52;
  EntityPick pick;
  acedInitGet(kAnyText, nullptr);
  const int result = AskEntity(L"\n请选择对象，或键入句柄、最后所建(L)<L>: ", nullptr, pick);
  if (result == RTCAN) throw CommandLeft();
  wchar_t handle[32] = L"L";
  if (result == RTKWORD) acedGetInput(handle, std::size(handle));
  if (result != RTKWORD && GetShortVariable(L"ERRNO") != kOnlyEnter) return pick.entity;
  if (CString(handle).CompareNoCase(L"L") == 0) return LastEntity(*VekGeLib::g_pCurrentDb);
  return {VekGeLib::g_pCurrentDb->Number(), std::wcstoull(handle, nullptr, 16)};
}

}  // namespace

void SetFields() {
  // Open to the end: what depends on the entity sees all its new values at once.
  const ObjectGuard<AcDbEntity> entity(AskEntity(), AcDb::kForWrite);
  for (;;) {
    wchar_t answer[512] = L"";
    if (acedGetString(1, L"\n名称=值<结束>: ", answer) != RTNORM || !*answer) return;
    const CString line = answer;
    const int equals = line.Find(L'=');
    const CString name = line.Left(std::max(equals, 0)).Trim(), value = line.Mid(equals + 1).Trim();
    if (!entity) {
      acutPrintf(kNoEntity);
      return;
    }
    auto* const opening = TDbOpening::cast(entity);
    if (opening && name.Left(5).CompareNoCase(L"data.") == 0) {
      opening->SetSpecialtyValue(name.Mid(5), static_cast<int>(std::wcstol(value, nullptr, 10)));
      continue;
    }
    NamedFields fields(*entity);
    if (equals > 0 && fields.Set(name, value))
      fields.PutBack(*entity);
    else
      acutPrintf(L"\n没有此字段或值无效: %s", name);
  }
}

void ListFields() {
  ObjectGuard<AcDbEntity> entity(AskEntity(), AcDb::kForRead);
  if (!entity) {
    acutPrintf(kNoEntity);
    return;
  }
  const NamedFields fields(*entity);
  for (const auto& item : fields.Items()) acutPrintf(L"\n%s=%s", item.name, NamedFields::ToText(item));
}
