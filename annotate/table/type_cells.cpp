// TInputSheet: the texts of a table are typed where they stand. The arrows lead from cell to cell.
#include <algorithm>

#include "annotate/table/commands.h"
#include "annotate/table/sheet_jig.h"
#include "platform/host/dialogs/cad_dialog.h"
#include "platform/host/editor/input.h"
#include "platform/kernel/services/guards.h"
#include "platform/windows/controls/controls.h"

namespace {

int lastKey = 0;  // that ended the typing in a cell; VK_LBUTTON: a click on another one
POINT clicked{};  // where, client pixels

// The keys that leave a cell end the wait of the command; the view stands still under the box.
BOOL InputSheetKeyFilter(MSG* message) {
  static constexpr WPARAM kKeys[] = {VK_RETURN, VK_ESCAPE, VK_LEFT, VK_UP, VK_RIGHT, VK_DOWN};
  const bool clicks = (message->message == WM_LBUTTONDOWN || message->message == WM_LBUTTONDBLCLK) &&
                      message->hwnd == acedGetAcadDwgView();
  const bool leaves = clicks || message->message == WM_RBUTTONUP ||
                      (message->message == WM_KEYDOWN &&
                       std::find(std::begin(kKeys), std::end(kKeys), message->wParam) != std::end(kKeys));
  if (clicks) clicked = {GET_X_LPARAM(message->lParam), GET_Y_LPARAM(message->lParam)};
  if (leaves) {
    lastKey = clicks                             ? VK_LBUTTON
              : message->message == WM_RBUTTONUP ? VK_RETURN
                                                 : static_cast<int>(message->wParam);
    acedPostCommand(L" ");
  }
  return leaves || message->message == WM_MBUTTONDOWN || message->message == WM_MOUSEWHEEL;
}

class KeyFilterScope {
 public:
  KeyFilterScope() { acedRegisterFilterWinMsg(InputSheetKeyFilter); }
  ~KeyFilterScope() {
    acedRemoveFilterWinMsg(InputSheetKeyFilter);
    lastKey = 0;
  }
  KeyFilterScope(const KeyFilterScope&) = delete;
};

// Over the middle of a cell, with all that is merged with it, and as large. It stays upright on turned
// tables.
class CellBox : public CEdit {
 public:
  CellBox(const TDbSheet& table, int row, int column) {
    constexpr DWORD kStyle = WS_CHILD | WS_VISIBLE | WS_BORDER | WS_TABSTOP | ES_WANTRETURN | ES_AUTOHSCROLL;
    constexpr int kId = 1090;
    Create(kStyle, PlaceOf(table, row, column), acedGetAcadDwgView(), kId);
    SetWindowText(table.ShownCell(row, column).GetText());
    SetSel(0, -1);
    SetFocus();
  }
  ~CellBox() override { DestroyWindow(); }

 private:
  static CRect PlaceOf(const TDbSheet& table, int row, int column) {
    CellRange cell{row, column, row, column};
    if (const TGridRange* const range = table(row, column)->GetRange())
      cell = {range->GetCoord(TGridRange::kRow), range->GetCoord(TGridRange::kColumn),
              range->GetCoordMax(TGridRange::kRow), range->GetCoordMax(TGridRange::kColumn)};
    const auto first = table.GetCellPoint(cell.firstRow, cell.firstColumn),
               last = table.GetCellPoint(cell.lastRow + 1, cell.lastColumn + 1),
               half = table.GetCellSize(row, column, kDrawn) / 2;
    POINT a{}, b{};
    acedCoordFromWorldToPixel(0, (first + last) / 2 - half, a);
    acedCoordFromWorldToPixel(0, (first + last) / 2 + half, b);
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.x, b.x), std::max(a.y, b.y)};
  }
};

bool FindClicked(TDbSheet& table, int& row, int& column) {
  TADSGePoint3d point;
  acedCoordFromPixelToWorld(0, clicked, point);
  return table.HitTestOnCell(point, row, column);
}

// The text of a cell once the user leaves it. false: he gave up.
bool AskForText(TDbSheet& table, int row, int column, CString& text) {
  CellBox box(table, row, column);
  acutPrintf(L"\n请在编辑框内输入文字<可利用上、下、左、右控制表格移位；ESC键退出；回车键完成>");
  for (lastKey = 0; lastKey == 0;) {
    int number = 0;
    if (acedGetInt(L"", &number) == RTCAN) return false;
    if (lastKey != VK_LBUTTON || FindClicked(table, row, column)) continue;
    lastKey = 0;  // beside the table: the typing goes on
    box.SetFocus();
  }
  text = box.GetWindowTextW();
  return lastKey != VK_ESCAPE;
}

// On to another cell, past all that is merged with this one, and to the right also past cells that began in a
// row above: they have their texts. false: behind the last cell, before the first, or the user is done.
bool Move(TDbSheet& table, int& row, int& column) {
  if (lastKey == VK_LBUTTON) return FindClicked(table, row, column);
  const int columns = table.GetColumnNum(), count = table.GetRowNum() * columns;
  const int step = lastKey == VK_RIGHT  ? 1
                   : lastKey == VK_LEFT ? -1
                   : lastKey == VK_DOWN ? columns
                   : lastKey == VK_UP   ? -columns
                                        : count;
  const auto cell = [&](int place) { return &table.ShownCell(place / columns, place % columns); };
  int at = row * columns + column;
  const TGridCell* const left = cell(at);
  const auto isPassed = [&] {
    return cell(at) == left || (step == 1 && at >= columns && cell(at) == cell(at - columns));
  };
  do at += step;
  while (at >= 0 && at < count && isPassed());
  if (at < 0 || at >= count) return false;
  row = at / columns;
  column = at % columns;
  return true;
}

}  // namespace

void TInputSheet() {
  const ScopedVariable snaps(L"OSMODE", 0);
  TSheetEdJig jig;
  if (jig.PickFirstPoint(L"\n点取编辑单元格<退出>: ") != RTNORM) return;
  const ObjectGuard<TDbSheet> table(jig.GetTable(), AcDb::kForRead);
  int row = 0, column = 0;
  if (!table || !table->HitTestOnCell(jig.GetFirstPoint(), row, column)) return;
  const KeyFilterScope keys;
  CString text;
  do {
    if (!AskForText(*table, row, column, text)) return;
    if (text == table->ShownCell(row, column).GetText()) continue;
    if (table->upgradeOpen() != Acad::eOk) return;
    WriteCell(*table, row, column, text);
    table->downgradeOpen();
  } while (Move(*table, row, column));
}
