// How the grid looks, and where its cells lie.
#include <algorithm>

#include "platform/package/grid/grid.h"
#include "platform/windows/painting/device_context.h"
#include "platform/windows/painting/system_look.h"
#include "platform/windows/window/window_place.h"

namespace {
// Turns rows and columns into pixels and back, scrolls, and paints. Folded children are left out
// by ShownRows, and top_ counts lines in that list, not row indexes. CellRect, PlaceAt, the
// scrolling methods and PaintBody share this reckoning, so a change to one must be matched in the
// others. Painting reads the state and changes none of the layout; RecalcLayout brings top_ back
// into range after a change of size.
constexpr int rowHeight = 20, rowHead = 18, foldBox = 9, barWidth = 10;
constexpr COLORREF lines = RGB(208, 208, 208), headings = RGB(240, 240, 240), chosen = RGB(204, 228, 247);
}  // namespace

int WDGrid::HeadingHeight() const {
  return rowHeight;
}

// Looks only at the row's direct tree row. The cast holds only as long as tree_ points to nothing
// but a WDGridTreeRow.
std::vector<int> WDGrid::ShownRows() const {
  std::vector<int> shown;
  for (int i = 0; i < GetRowNum(); i++) {
    const auto* tree = static_cast<const WDGridTreeRow*>(rows_[i]->GetTreeRow());
    if (!tree || tree->isOpen) shown.push_back(i);
  }
  return shown;
}

// Takes the column count too, which gives the right end of the last column: with widths 60 and 52,
// column 2 yields 130.
int WDGrid::ColumnLeft(int column) const {
  int left = rowHead;
  for (int i = 0; i < column; i++) left += columns_[i]->width;
  return left;
}

CRect WDGrid::CellRect(int row, int column) const {
  const auto shown = ShownRows();
  const auto found = std::find(shown.begin(), shown.end(), row);
  const int line = static_cast<int>(found - shown.begin()) - top_;
  // A folded row or one above the view gets an empty rectangle; one below the window still gets
  // its place.
  if (found == shown.end() || line < 0) return {};
  const int left = ColumnLeft(column);
  const int y = HeadingHeight() + line * rowHeight;
  return {left, y, left + columns_[column]->width, y + rowHeight};
}

WDGrid::Place WDGrid::PlaceAt(CPoint point) const {
  Place place;
  int x = rowHead;
  for (int column = 0; column < GetColNum(); column++) {
    const int right = x + columns_[column]->width;
    // Within 3 pixels on either side. Where two edges lie that close, the column further right
    // wins.
    if (std::abs(point.x - right) <= 3) place.edge = column;
    if (point.x >= x && point.x < right) place.column = column;
    x = right;
  }
  if (point.y < HeadingHeight()) return place;
  // Edges can be gripped in the headings only.
  place.edge = -1;
  const auto shown = ShownRows();
  const size_t line = static_cast<size_t>((point.y - HeadingHeight()) / rowHeight + top_);
  place.onGrid = line < shown.size();
  // The line just past the last row stands for the append button and gives the row count, which is
  // no valid index into rows_; anything lower gives -1.
  place.row = place.onGrid ? shown[line] : line == shown.size() && HasAppendRow() ? GetRowNum() : -1;
  // onGrid is tested first, as row may be -1 or the row count here.
  place.onFold =
      place.onGrid && rows_[place.row]->IsTreeRow() && point.x >= rowHead && point.x < rowHead + foldBox + 6;
  return place;
}

int WDGrid::FittingRows() const {
  CRect client;
  GetClientRect(client);
  // At least 1, even in a window lower than its headings; MakeVisible and PaintBar rely on that.
  return std::max(1, (client.Height() - HeadingHeight()) / rowHeight);
}

void WDGrid::ScrollTo(int top) {
  // The append button below the last row stays within reach.
  const int last = static_cast<int>(ShownRows().size()) - std::max(1, FittingRows() - 1);
  // With 100 rows and 7 that fit, the furthest top is 94: six rows and the button. A short list
  // makes last negative, so the bound is held at 0.
  top_ = std::clamp(top, 0, std::max(0, last));
}

void WDGrid::MakeVisible(int row) {
  const auto shown = ShownRows();
  const auto found = std::find(shown.begin(), shown.end(), row);
  // A row of -1 goes on, with line as the append button's place; a folded row has no line to
  // scroll to.
  if (found == shown.end() && row >= 0) return;
  const int line = static_cast<int>(found - shown.begin());
  top_ = std::clamp(top_, std::max(0, line - FittingRows() + 1), line);
}

void WDGrid::FitLastCol() {
  CRect client;
  GetClientRect(client);
  const int others = ColumnLeft(GetColNum() - 1);
  // The last column takes the remaining width if that is over 20 pixels, and otherwise keeps its
  // own. In a client 200 wide with 78 taken, it gets 122.
  if (GetColNum() > 0 && client.Width() > others + 20) columns_.back()->width = client.Width() - others;
  Invalidate();
}

void WDGrid::RecalcLayout(bool repaint) {
  // The range comes first, since the list may have shrunk; the current row then has the last word.
  ScrollTo(top_);
  MakeVisible(currentRow_);
  if (repaint) Invalidate();
}

void WDGrid::OnSize(UINT, int, int) {
  RecalcLayout();
}

void WDGrid::OnPaint() {
  CPaintDC dc(this);
  PaintBody(dc);
}

// Ground, edges to the right and below, and a text.
static void PaintCell(CDC& dc, CRect rect, COLORREF ground, const CString& text) {
  dc.FillSolidRect(rect, ground);
  // The lines lie inside the cell, at the right and bottom only, so neighbours share one line
  // instead of doubling it.
  dc.FillSolidRect(CRect(rect.right - 1, rect.top, rect.right, rect.bottom), lines);
  dc.FillSolidRect(CRect(rect.left, rect.bottom - 1, rect.right, rect.bottom), lines);
  rect.DeflateRect(3, 0);
  dc.DrawText(text, rect, DT_CENTER | DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX);
}

void WDGrid::PaintBody(CDC& dc) {
  CRect client;
  GetClientRect(client);
  dc.FillSolidRect(client, GetSysColor(COLOR_WINDOW));
  dc.SelectObject(GetFont());
  dc.SetBkMode(TRANSPARENT);
  PaintHeadings(dc);
  const auto shown = ShownRows(), selected = GetSelRows();
  int y = HeadingHeight();
  for (size_t line = static_cast<size_t>(top_); line < shown.size() && y < client.bottom;
       line++, y += rowHeight)
    PaintRow(dc, shown[line], y, std::find(selected.begin(), selected.end(), shown[line]) != selected.end());
  // y now stands below the last painted row. If the loop stopped at the window's bottom, there is
  // no space for the button.
  if (HasAppendRow() && y < client.bottom) {
    PaintCell(dc, {0, y, rowHead, y + rowHeight}, headings, L"+");
    if (currentRow_ < 0) PaintFrame(dc, {rowHead, y, ColumnLeft(std::min(1, GetColNum())), y + rowHeight});
  }
  // Comes after the rows, as it covers their right end.
  PaintBar(dc, client, static_cast<int>(shown.size()));
  const CBrush border(lines);
  if (GetStyle() & WS_BORDER) dc.FrameRect(client, &border);
}

void WDGrid::PaintHeadings(CDC& dc) const {
  PaintCell(dc, {0, 0, rowHead, HeadingHeight()}, headings, L"");
  int x = rowHead;
  for (int column = 0; column < GetColNum(); column++) {
    const auto& look = *columns_[column];
    PaintCell(dc, {x, 0, x + look.width, HeadingHeight()}, selectedColumns_[column] ? chosen : headings,
              look.heading);
    x += look.width;
  }
}

void WDGrid::PaintRow(CDC& dc, int index, int y, bool isChosen) const {
  const auto& row = *rows_[index];
  PaintCell(dc, {0, y, rowHead, y + rowHeight}, isChosen ? chosen : headings,
            index == currentRow_ ? L"›" : L"");
  int x = rowHead;
  for (int column = 0; column < GetColNum(); column++) {
    const auto& look = *columns_[column];
    // Only the first column is indented: 13 pixels beside a fold box, 18 for a child row.
    const int indent = column > 0 ? 0 : row.IsTreeRow() ? foldBox + 4 : row.GetTreeRow() ? 2 * foldBox : 0;
    CRect rect(x, y, x + look.width, y + rowHeight);
    const bool showsText = ShowsText(row[column]), isSelected = isChosen || selectedColumns_[column];
    // Ground only; the text follows separately because it is left aligned and indented, where
    // PaintCell would centre it.
    PaintCell(dc, rect, isSelected ? chosen : showsText ? look.background : headings, L"");
    rect.DeflateRect(3 + indent, 0, 3, 0);
    if (showsText)
      dc.DrawText(row[column].GetText(), rect, DT_VCENTER | DT_SINGLELINE | DT_NOPREFIX | DT_END_ELLIPSIS);
    if (index == currentRow_ && column == currentColumn_)
      PaintFrame(dc, {x, y, x + look.width, y + rowHeight});
    x += look.width;
  }
  if (!row.IsTreeRow()) return;
  const CRect box(CPoint(rowHead + 3, y + (rowHeight - foldBox) / 2), CSize(foldBox, foldBox));
  const CBrush dark(RGB(120, 120, 120));
  dc.FrameRect(box, &dark);
  // This bar alone reads as a minus, for an open row; the upright one below makes it a plus when
  // closed.
  dc.FillRect(CRect(box.left + 2, box.top + 4, box.right - 2, box.top + 5), &dark);
  if (!static_cast<const WDGridTreeRow&>(row).isOpen)
    dc.FillRect(CRect(box.left + 4, box.top + 2, box.left + 5, box.bottom - 2), &dark);
}

// Only while typing would go there.
void WDGrid::PaintFrame(CDC& dc, const CRect& cell) const {
  const CRect frame(cell.left, cell.top, cell.right - 1, cell.bottom - 1);
  const CBrush dark(GetSysColor(COLOR_HIGHLIGHT));
  if (GetFocus() == this) dc.FrameRect(frame, &dark);
  // Told even without the focus, so input methods know the cell's place.
  SetTypingPlace(*this, frame);
}

void WDGrid::PaintBar(CDC& dc, const CRect& client, int rows) const {
  const int fit = FittingRows();
  if (rows <= fit) return;
  // Multiplies before dividing, as whole numbers would otherwise fall to 0. With height 140, 100
  // rows and top_ 50, the thumb starts at 20 + 70 = 90.
  const int height = client.Height() - HeadingHeight(), top = HeadingHeight() + height * top_ / rows;
  dc.FillSolidRect(CRect(client.right - barWidth, HeadingHeight(), client.right, client.bottom), headings);
  dc.FillSolidRect(CRect(client.right - barWidth + 2, top, client.right - 2, top + height * fit / rows),
                   RGB(166, 166, 166));
}
