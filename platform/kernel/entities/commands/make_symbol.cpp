// SYMBOL: any text or symbol, made from its fields.
#include "platform/host/editor/editor.h"
#include "platform/kernel/entities/commands/ask.h"
#include "platform/kernel/entities/commands/commands.h"
#include "platform/kernel/entities/commands/named_fields.h"
#include "platform/kernel/entities/symbol/in_sight.h"

void MakeSymbol() {
  const CString name = AskText(L"对象类型", L"VEK_TEXT");
  AcRxClass* const type = FindClassByDxfName(name);
  std::unique_ptr<AcRxObject> made(type ? type->create() : nullptr);
  std::unique_ptr<AcDbEntity> symbol(AcDbEntity::cast(made.get()));
  if (!symbol) {
    acutPrintf(L"\n没有此对象类型: %s", name);
    return;
  }
  made.release();
  for (;;) {
    wchar_t answer[512] = L"";
    if (acedGetString(1, L"\n名称=值<结束>: ", answer) != RTNORM || !*answer) break;
    const CString line = answer;
    const int equals = line.Find(L'=');
    const CString field = line.Left(std::max(equals, 0)).Trim();
    CString value = line.Mid(equals + 1).Trim();
    value.Replace(L"\\n", L"\r\n");
    NamedFields fields(*symbol);
    if (equals > 0 && fields.Set(field, value))
      fields.PutBack(*symbol);
    else
      acutPrintf(L"\n没有此字段或值无效: %s", field);
  }
  // The fields were given in the user's coordinates. AddPart lays the symbol along their x axis; rotations
  // that count from there must not turn twice.
  AcGeMatrix3d toWorld;
  acedGetCurrentUCS(toWorld);
  symbol->transformBy(toWorld);
  const double turn = std::atan2(toWorld(1, 0), toWorld(0, 0));
  if (auto* sight = TDbInSight::cast(symbol.get())) sight->SetRotation(sight->GetRotation() - turn);
  AddPart(std::move(symbol));
}
