// TRADELABEL: a label of another trade.
#include "platform/host/editor/editor.h"
#include "platform/kernel/entities/commands/ask.h"
#include "platform/kernel/entities/commands/commands.h"
#include "platform/kernel/entities/symbol/trade_label.h"

// Creates a label of whatever class the user names by its DXF name, fills in place, text, height
// and angle, and hands it to AddPart. A name whose class is unknown or no TradeLabel is only
// reported.
void MakeTradeLabel() {
  const CString name = AskText(L"对象类型", L"VEK_PIPETEXT");
  AcRxClass* const type = FindClassByDxfName(name);
  std::unique_ptr<AcRxObject> made(type ? type->create() : nullptr);
  std::unique_ptr<TradeLabel> label(TradeLabel::cast(made.get()));
  if (!label) {
    acutPrintf(L"\n没有此对象类型: %s", name);
    return;
  }
  // Both pointers hold the same object up to here; without this it would be deleted twice.
  made.release();
  label->SetLocation(AskPoint(L"位置"));
  label->SetText(AskText(L"文字", L"DN100"));
  label->SetTextHeight(AskReal(L"字高", 3.5));
  label->SetRotation(AskAngle(L"转角", 0));
  AddPart(std::move(label));
}
