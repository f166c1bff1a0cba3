// Dialogs 201 and 1246: a character out of a grid.
#include "annotate/frame/textdlg/special_character_dialog.h"

#include <cwchar>

#include "platform/windows/painting/device_context.h"
#include "platform/windows/window/window_place.h"

// Runs the two character pickers, one over a plain and one over a modeless dialog base, with the
// same template code. The category combo box selects a string, DrawGrid paints its characters into
// a grid control, and HitTestChar turns a mouse point back into a cell and its character. Both
// work from the cell size that OnInitDialog measures and from the corner of the selected cell. The
// result waits in m_strChar until the caller reads it after IDOK.
IMPLEMENT_DYNAMIC(CCharDlg, CDialog)
IMPLEMENT_DYNAMIC(CCharDlgNew, CModelessDialog)

namespace {

enum Control : int { kCategory = 200, kGrid = 203 };

}  // namespace

// Sixty cells. DrawGrid does not check the length, so a longer category would run on below the
// last row.
static constexpr int columns = 10, rows = 6;

// Categories chosen last, one for each picker.
static int g_nCharCategory = 0, g_nCharCategoryNew = 0;

// BEGIN_MESSAGE_MAP defines ThisClass as the class it is given, so the same entries serve both
// maps.
#define PICKER_MESSAGES()                                      \
  ON_CBN_SELCHANGE(kCategory, &ThisClass::OnSelChangeCategory) \
  ON_WM_PAINT()                                                \
  ON_WM_LBUTTONUP()                                            \
  ON_WM_LBUTTONDBLCLK()

BEGIN_MESSAGE_MAP(CCharDlg, CDialog)
PICKER_MESSAGES()
END_MESSAGE_MAP()
BEGIN_MESSAGE_MAP(CCharDlgNew, CModelessDialog)
PICKER_MESSAGES()
END_MESSAGE_MAP()

CCharDlg::CCharDlg(CWnd* parent) : CharacterPicker(201, parent, specialCharacters, g_nCharCategory) {}
CCharDlgNew::CCharDlgNew(CWnd* parent)
    : CharacterPicker(1246, parent, specialCharactersNew, g_nCharCategoryNew) {}

// The member templates are defined here and not in the header, so a picker over another base has
// to be instantiated in this file too.
template <class Base>
void CharacterPicker<Base>::DoDataExchange(CDataExchange* exchange) {
  Base::DoDataExchange(exchange);
  DDX_Control(exchange, kCategory, m_cbCategory);
}

template <class Base>
BOOL CharacterPicker<Base>::OnInitDialog() {
  Base::OnInitDialog();
  // The position in the combo box is used as index into categories_, so the items must stay in
  // this order, unsorted.
  for (const auto& category : categories_) m_cbCategory.AddString(category.name);
  const CRect grid = PlaceInParent(*this->GetDlgItem(kGrid));
  m_nCellWidth = grid.Width() / columns;
  m_nCellHeight = grid.Height() / rows;
  // SetCurSel sends no CBN_SELCHANGE, so the handler is called by hand. It draws, and therefore
  // comes after the cell size is known.
  m_cbCategory.SetCurSel(lastCategory_);
  OnSelChangeCategory();
  return TRUE;
}

template <class Base>
void CharacterPicker<Base>::OnOK() {
  // Only OK remembers the category; after a cancel the next picker opens with the former one.
  lastCategory_ = m_cbCategory.GetCurSel();
  Base::OnOK();
}

template <class Base>
void CharacterPicker<Base>::OnCancel() {
  m_strChar.Empty();
  Base::OnCancel();
}

template <class Base>
void CharacterPicker<Base>::OnSelChangeCategory() {
  m_nSelX = m_nSelY = -1;
  m_nCategory = m_cbCategory.GetCurSel();
  DrawGrid();
}

template <class Base>
void CharacterPicker<Base>::OnPaint() {
  // The dc is not drawn on, but its constructor validates the window; without it Windows would
  // send WM_PAINT again and again.
  CPaintDC dc(this);
  DrawGrid();
}

template <class Base>
void CharacterPicker<Base>::OnLButtonUp(UINT flags, CPoint point) {
  if (HitTestChar(point)) DrawGrid();
  Base::OnLButtonUp(flags, point);
}

template <class Base>
void CharacterPicker<Base>::OnLButtonDblClk(UINT flags, CPoint point) {
  const bool chosen = HitTestChar(point);
  Base::OnLButtonDblClk(flags, point);
  // Last, because it closes the dialog. A double click on an empty cell closes it as well, with
  // m_strChar empty.
  if (chosen) OnOK();
}

// With cells of 30 by 30, a point 45,45 from the grid's corner is column 1, row 1: the selected
// corner becomes 30,30 and the index 11, which is Μ among the Greek letters.
template <class Base>
bool CharacterPicker<Base>::HitTestChar(CPoint point) {
  const CRect grid = PlaceInParent(*this->GetDlgItem(kGrid));
  if (!grid.PtInRect(point)) return false;
  const int column = (point.x - grid.left) / m_nCellWidth, row = (point.y - grid.top) / m_nCellHeight;
  m_nSelX = column * m_nCellWidth;
  m_nSelY = row * m_nCellHeight;
  const wchar_t* characters = categories_[m_nCategory].characters;
  const size_t index = row * columns + column;
  // Cells past the end of the string count as blank, so nothing is read behind it.
  const wchar_t chosen = index < std::wcslen(characters) ? characters[index] : L' ';
  // A blank cell can be selected, but its character is stored as empty, which callers take as
  // nothing chosen.
  m_strChar = chosen == L' ' ? CString() : CString(chosen);
  return true;
}

static void DrawLines(CDC& dc, int width, COLORREF colour, std::initializer_list<POINT> points) {
  CPen pen(PS_SOLID, width, colour);
  CPen* const before = dc.SelectObject(&pen);
  dc.Polyline(points.begin(), static_cast<int>(points.size()));
  // The pen must be out of the device context before its destructor deletes it.
  dc.SelectObject(before);
}

// A sunken cell in a blue frame.
static void DrawSelection(CDC& grid, int x, int y, int w, int h) {
  DrawLines(grid, 1, RGB(0, 0, 0), {{x + w, y + 1}, {x + 1, y + 1}, {x + 1, y + h}});
  DrawLines(grid, 2, RGB(220, 220, 220), {{x + w - 1, y + 1}, {x + w - 1, y + h - 1}, {x + 1, y + h - 1}});
  DrawLines(grid, 1, RGB(0, 0, 255), {{x, y}, {x, y + h}, {x + w, y + h}, {x + w, y}, {x, y}});
}

// Paints everything anew in the control's own coordinates, which is why m_nSelX and m_nSelY count
// from the grid's corner and not from the dialog's.
template <class Base>
void CharacterPicker<Base>::DrawGrid() {
  CWnd* const control = this->GetDlgItem(kGrid);
  CRect area;
  control->GetClientRect(area);
  CClientDC grid(control);
  grid.SelectStockObject(WHITE_BRUSH);
  grid.Rectangle(area);
  // Both loops need cells of at least one pixel, so the control must be no smaller than 10 by 6.
  for (int y = 0; y <= area.bottom; y += m_nCellHeight) DrawLines(grid, 1, 0, {{0, y}, {area.right, y}});
  for (int x = 0; x <= area.right; x += m_nCellWidth) DrawLines(grid, 1, 0, {{x, 0}, {x, area.bottom}});

  CFont font;
  font.CreateFont(28, 0, 0, 0, 700, 0, 0, 0, 1, 0, 0, 0, 0, L"Arial");
  CFont* const before = grid.SelectObject(&font);
  grid.SetBkMode(TRANSPARENT);
  // A margin of about a tenth of the cell: for 30 pixels, 30 - 27 = 3.
  const int left = m_nCellWidth - static_cast<int>(m_nCellWidth / 1.1);
  const int top = m_nCellHeight - static_cast<int>(m_nCellHeight / 1.1);
  const wchar_t* characters = categories_[m_nCategory].characters;
  for (int i = 0; characters[i]; i++)
    grid.TextOut(left + i % columns * m_nCellWidth, top + i / columns * m_nCellHeight, characters + i, 1);
  grid.SelectObject(before);

  if (m_nSelX >= 0) DrawSelection(grid, m_nSelX, m_nSelY, m_nCellWidth, m_nCellHeight);
  DrawLines(grid, 1, 0, {{area.right - 1, 0}, {area.right - 1, area.bottom - 1}, {-1, area.bottom - 1}});
}

bool GetSpecialChar(CWnd* parent, CString& result) {
  const ModuleResources resources;
  CCharDlg picker(parent);
  // OK without a click, or on an empty cell, also ends with IDOK, hence the second test.
  if (picker.DoModal() != IDOK || picker.m_strChar.IsEmpty()) return false;
  result = picker.m_strChar;
  return true;
}
