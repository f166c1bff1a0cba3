// Choosing and loading table templates.
#include "annotate/table/templates/sheet_templates.h"

#include <algorithm>
#include <cmath>

#include "platform/host/drawing/block.h"
#include "platform/host/editor/modules.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/files.h"
#include "platform/kernel/services/library_blocks.h"
#include "platform/kernel/services/registration.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/files/paths.h"

// Runs the pickers of another module, copies tables out of library blocks and prepares the copies
// for filling. The pickers all go through InvokePicker, which loads that module when needed and
// changes the name only if a string comes back. LoadSheetTemplate turns such a name into a table
// the caller owns; FitColumnWidth and TakeOutMarkers then work on any table in place.
static bool InvokePicker(const wchar_t* function, const CString& library, bool flag, CString& name) {
  if (!VekExport::IsArxAppLoaded(L"vek_blklib") && !acrxLoadModule(L"vek_blklib.arx", true, true))
    return false;
  const TRBList arguments(acutBuildList(RTSTR, function, RTSTR, library.GetString(), flag ? RTT : RTNIL,
                                        RTSTR, name.GetString(), RTNONE));
  resbuf* answer = nullptr;
  if (acedInvoke(arguments, &answer) != RTNORM || !answer) return false;
  const TRBList result(answer);
  // An answer of another type still counts as answered and leaves the name as it was.
  if (answer->restype == RTSTR) name = answer->resval.rstring;
  return true;
}

CString SheetLibrary() {
  return VekGeLib::g_sDwbPath + L"sheet.TKW";
}

bool InvokeBlockLibraryPicker(const CString& library, CString& name) {
  return InvokePicker(L"IGKW", library, true, name);
}
bool InvokeCellBlockPicker(const CString& library, bool isFlat, CString& name) {
  return InvokePicker(L"Itkwman", library, isFlat, name);
}

bool PickSheetStyle(CAdUiBaseDialog& dialog, CString& name) {
  dialog.BeginEditorCommand();
  const bool answered = InvokeBlockLibraryPicker(SheetLibrary(), name);
  // Must follow BeginEditorCommand on failure too, or the dialog would not come back.
  dialog.CompleteEditorCommand();
  if (!answered) dialog.UpdateData(FALSE);
  return answered;
}

std::unique_ptr<TDbSheet> LoadSheetTemplate(const CString& name) {
  wchar_t block[256] = L"";
  if (VekExport::LoadLibraryBlock(name, block) != RTNORM) return nullptr;
  const ObjectGuard<AcDbBlockTableRecord> definition(VekExport::GetBlockIdFromString(block), AcDb::kForRead);
  if (!definition) return nullptr;
  std::unique_ptr<TDbSheet> table;
  for (const AcDbObjectId id : definition->EntityIds()) {
    const auto* const entity = TDbSheet::cast(LiveObject(id));
    if (!entity) continue;
    // The clone belongs to no drawing and does not depend on the block, which can therefore be
    // erased below. Only the first table of the block is taken.
    table.reset(static_cast<TDbSheet*>(entity->clone()));
    table->SetPScale(DocGetPScale());
    break;
  }
  // This also runs when the block held no table. If the upgrade fails, the block stays and the
  // table is still returned.
  if (definition->upgradeOpen() == Acad::eOk) definition->erase();  // the library's block goes again
  return table;
}

// Measures with a temporary text that has the cell's style and height and never enters the
// drawing.
static double TextWidth(const TDbSheet& table, int row, int column) {
  TDbMText text;
  text.SetPScale(table.GetPScale());
  const AcDbObjectId style = table.GetCellTextStyle(row, column);
  text.SetStyleId(style.isNull() ? InitTextStyle(kTextTable) : style);
  text.SetHeight(table.GetCellTextHeight(row, column, kPaper), kPaper);
  text.SetText(table(row, column)->GetText());
  // Back to paper size, the unit of the margins: a shown width of 350 at print scale 100 gives
  // 3.5.
  return text.GetShowWidth() / table.GetPScale();
}

void FitColumnWidth(TDbSheet& table, int column) {
  if (column < 0) return;
  // Starting from the present width means that a column never gets narrower.
  double width = table.GetColumn(column)->GetWidth();
  constexpr double kMargins = 2;  // mm, of both sides
  for (int row = 0; row < table.GetRowNum(); row++) {
    const TGridRange* const range = table(row, column)->GetRange();
    // Cells merged only downwards still count. A text of 23.4 needs 25.4 with margins and is
    // rounded up to 26.
    if (!range || range->Count(TGridRange::kColumn) == 1)
      width = std::max(width, std::ceil(TextWidth(table, row, column) + kMargins));
  }
  table.GetColumn(column)->SetWidth(width);
}

void TakeOutMarkers(TDbSheet& table) {
  table.assertWriteEnabled();
  for (int row = 0; row < table.GetRowNum(); row++) {
    for (int column = 0; column < table.GetColumnNum(); column++) {
      CString text = table(row, column)->GetText();
      for (const wchar_t* const marker :
           {L"类别", L"类型", L"编号", L"设计编号", L"洞口尺寸", L"宽", L"高", L"宽度", L"高度", L"深度",
            L"标高", L"总计", L"楼层名", L"X坐标", L"Y坐标"}) {
        // The brackets are part of the match, so "(编号)" does not damage "(设计编号)" and the order of
        // the list does not matter. Words without brackets stay: "宽度(宽)" becomes "宽度".
        text.Replace(CString(L"(") + marker + L")", L"");
        // The same with full-width brackets; a pair that mixes both kinds is not matched.
        text.Replace(CString(L"（") + marker + L"）", L"");
      }
      table(row, column)->SetText(text);
    }
  }
}
