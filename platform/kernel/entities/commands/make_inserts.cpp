// KINSERT: the package's own inserts of a block.
#include "platform/host/editor/editor.h"
#include "platform/kernel/entities/building/block_insert.h"
#include "platform/kernel/entities/commands/ask.h"
#include "platform/kernel/entities/commands/commands.h"
#include "platform/kernel/services/styles.h"

// Asks for a kind, a block and a placement, then builds one of three entities and hands it to
// AddPart. Two kinds share AcDbBlockReference and are filled through its setters; VEK_MVINSERT
// leaves the reference null and is built at the end with setters of its own. Kind and block are
// checked first, so a wrong name ends the command before any point is asked.
void MakeInsert() {
  const CString kind = AskText(L"对象类型", L"VEK_BLOCK_INSERT").MakeUpper();
  std::unique_ptr<AcDbBlockReference> reference;
  if (kind == L"VEK_BLOCK_INSERT") reference = std::make_unique<TDbBlockInsert>();
  if (kind == L"VEK_INSERT") reference = std::make_unique<TDbInsert>();
  if (!reference && kind != L"VEK_MVINSERT") {
    acutPrintf(L"\n没有此类图块对象: %s", kind);
    return;
  }
  const CString name = AskText(L"图块名", L"");
  const AcDbObjectId block = VekExport::GetBlockIdFromString(name);
  if (block.isNull()) {
    acutPrintf(L"\n没有图块: %s", name);
    return;
  }
  const TADSGePoint3d position = AskPoint(L"插入点");
  const double scale = AskReal(L"比例", 1), rotation = AskAngle(L"转角", 0);
  if (reference) {
    reference->setBlockTableRecord(block);
    reference->setPosition(position);
    // One factor serves all three axes, so these inserts start out undistorted.
    reference->setScaleFactors({scale, scale, scale});
    reference->setRotation(rotation);
    AddPart(std::move(reference));
    return;
  }
  auto insert = std::make_unique<TDbMultiViewInsert>();
  insert->SetBlockId(block);
  insert->SetPosition(position);
  insert->SetScale(scale);
  insert->SetRotation(rotation);
  AddPart(std::move(insert));
}
