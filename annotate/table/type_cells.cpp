// TInputSheet: the texts of a table are typed where they stand. The arrows lead from cell to cell.
#include <algorithm>

#include "annotate/table/commands.h"
#include "annotate/table/sheet_jig.h"
#include "platform/host/dialogs/cad_dialog.h"
#include "platform/host/editor/input.h"
#include "platform/kernel/services/guards.h"
#include "platform/windows/controls/controls.h"

namespace {

BOOL InputSheetKeyFilter(MSG* message);
class CellBox* box = nullptr;  // its window lasts as long as the typing

// Over the middle of a cell, with all that is merged with it, and as large. It stays upright on turned
// tables. A key or click that leaves the cell writes it and leads the box on at once: what comes after a
// standstill of the computer comes in one go.
class CellBox : public CEdit {
 public:
  CellBox(TDbSheet& table, int row, int column) : table_(table) {
    constexpr DWORD kStyle = WS_CHILD | WS_VISIBLE | WS_BORDER | WS_TABSTOP | ES_WANTRETURN | ES_AUTOHSCROLL;
    constexpr int kId = 1090;
    Create(kStyle, {}, acedGetAcadDwgView(), kId);
    Show(row, column);
    box = this;
    acedRegisterFilterWinMsg(InputSheetKeyFilter);
  }
  ~CellBox() override {
    acedRemoveFilterWinMsg(InputSheetKeyFilter);
    box = nullptr;
    DestroyWindow();
  }

  // By an arrow to the next cell, past all that is merged with this one, and to the right also past cells
  // that began in a row above: they have their texts. Behind the last cell, before the first, and by any
  // other key the typing ends.
  void Leave(int key) {
    if (key == VK_ESCAPE || !Write()) return End();
    const int columns = table_.GetColumnNum(), count = table_.GetRowNum() * columns;
    const int step = key == VK_RIGHT  ? 1
                     : key == VK_LEFT ? -1
                     : key == VK_DOWN ? columns
                     : key == VK_UP   ? -columns
                                      : count;
    const auto cell = [&](int place) { return &table_.ShownCell(place / columns, place % columns); };
    int at = row_ * columns + column_;
    const TGridCell* const left = cell(at);
    const auto isPassed = [&] {
      return cell(at) == left || (step == 1 && at >= columns && cell(at) == cell(at - columns));
    };
    do at += step;
    while (at >= 0 && at < count && isPassed());
    at >= 0 && at < count ? Show(at / columns, at % columns) : End();
  }

  // To the cell there, client pixels. Beside the table the typing goes on.
  void LeaveTo(const POINT& clicked) {
    TADSGePoint3d point;
    acedCoordFromPixelToWorld(0, clicked, point);
    int row = 0, column = 0;
    if (!table_.HitTestOnCell(point, row, column)) return void(SetFocus());
    Write() ? Show(row, column) : End();
  }

 private:
  void Show(int row, int column) {
    row_ = row;
    column_ = column;
    MoveWindow(Place());
    SetWindowText(table_.ShownCell(row, column).GetText());
    SetSel(0, -1);
    SetFocus();
  }

  void End() {
    DestroyWindow();
    acedPostCommand(L" ");  // ends the wait of the command
  }

  CRect Place() const {
    CellRange cell{row_, column_, row_, column_};
    if (const TGridRange* const range = table_(row_, column_)->GetRange())
      cell = {range->GetCoord(TGridRange::kRow), range->GetCoord(TGridRange::kColumn),
              range->GetCoordMax(TGridRange::kRow), range->GetCoordMax(TGridRange::kColumn)};
    const auto first = table_.GetCellPoint(cell.firstRow, cell.firstColumn),
               last = table_.GetCellPoint(cell.lastRow + 1, cell.lastColumn + 1),
               half = table_.GetCellSize(row_, column_, kDrawn) / 2;
    POINT a{}, b{};
    acedCoordFromWorldToPixel(0, (first + last) / 2 - half, a);
    acedCoordFromWorldToPixel(0, (first + last) / 2 + half, b);
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::max(a.x, b.x), std::max(a.y, b.y)};
  }

  bool Write() {  // false: the table can't be written
    const CString text = GetWindowTextW();
    if (text == table_.ShownCell(row_, column_).GetText()) return true;
    if (table_.upgradeOpen() != Acad::eOk) return false;
    WriteCell(table_, row_, column_, text);
    table_.downgradeOpen();
    return true;
  }

  TDbSheet& table_;
  int row_ = 0, column_ = 0;
};

// The view stands still under the box.
BOOL InputSheetKeyFilter(MSG* message) {
  static constexpr WPARAM kKeys[] = {VK_RETURN, VK_ESCAPE, VK_LEFT, VK_UP, VK_RIGHT, VK_DOWN};
  if (!IsWindow(box)) return FALSE;  // meant for what comes next
  const bool clicks = message->message == WM_LBUTTONDOWN || message->message == WM_LBUTTONDBLCLK;
  if (clicks && message->hwnd == acedGetAcadDwgView())
    box->LeaveTo({GET_X_LPARAM(message->lParam), GET_Y_LPARAM(message->lParam)});
  else if (message->message == WM_RBUTTONUP)
    box->Leave(VK_RETURN);
  else if (message->message == WM_KEYDOWN &&
           std::find(std::begin(kKeys), std::end(kKeys), message->wParam) != std::end(kKeys))
    box->Leave(static_cast<int>(message->wParam));
  else
    return message->message == WM_MBUTTONDOWN || message->message == WM_MOUSEWHEEL;
  return TRUE;
}

}  // namespace

void TInputSheet() {
  const ScopedVariable snaps(L"OSMODE", 0);
  TSheetEdJig jig;
  if (jig.PickFirstPoint(L"\n点取编辑单元格<退出>: ") != RTNORM) return;
  const ObjectGuard<TDbSheet> table(jig.GetTable(), AcDb::kForRead);
  int row = 0, column = 0;
  if (!table || !table->HitTestOnCell(jig.GetFirstPoint(), row, column)) return;
  const CellBox typed(*table, row, column);
  acutPrintf(L"\n请在编辑框内输入文字<可利用上、下、左、右控制表格移位；ESC键退出；回车键完成>");
  for (int number = 0; IsWindow(box);)
    if (acedGetInt(L"", &number) == RTCAN) return;
}
