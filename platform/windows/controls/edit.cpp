// CEdit: the operations of a text field's object.
#include <QScrollBar>

#include "platform/windows/controls/controls.h"
#include "platform/windows/toolkit/edit_window.h"

// Carries the calls on a CEdit over to the EditWindow behind it, which Of looks up anew for each
// call. While there is no such window, queries give zero or an empty result and changes do
// nothing. The functions about lines rest on the window's Lines, a list of starts and lengths, and
// on LineFromChar, which finds the line of a position. A field holds its text in page_ or else in
// line_, and margins exist for line_ alone.
IMPLEMENT_DYNAMIC(CEdit, CWnd)

static EditWindow* Of(const CEdit* edit) {
  return NativeAs<EditWindow>(edit);
}

BOOL CEdit::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id) {
  return CWnd::Create(L"Edit", nullptr, style | WS_CHILD, rect, parent, id);
}
void CEdit::GetSel(int& start, int& end) const {
  start = end = 0;
  if (auto* window = Of(this)) window->GetSel(start, end);
}
// Packs the start into the low word and the end into the high word, so 0 to 1 gives 0x10000.
// Positions beyond 65535 need the other overload.
DWORD CEdit::GetSel() const {
  int start = 0, end = 0;
  GetSel(start, end);
  return static_cast<DWORD>(MAKELPARAM(start, end));
}
void CEdit::SetSel(int start, int end, BOOL noScroll) {
  auto* window = Of(this);
  if (!window) return;
  window->SetSel(start, end);
  if (!noScroll) window->ScrollToCaret();
}
void CEdit::SetSel(DWORD selection, BOOL noScroll) {
  // The casts keep the sign, so a half of 0xFFFF arrives as -1 and not as 65535.
  SetSel(static_cast<int16_t>(LOWORD(selection)), static_cast<int16_t>(HIWORD(selection)), noScroll);
}
void CEdit::ReplaceSel(const wchar_t* text, BOOL) {
  if (auto* window = Of(this)) window->ReplaceSel(CString(text));
}
int CEdit::GetLineCount() const {
  auto* window = Of(this);
  return window ? static_cast<int>(window->Lines().size()) : 0;
}
int CEdit::LineFromChar(int position) const {
  auto* window = Of(this);
  if (!window) return 0;
  int end = position;
  if (position < 0) window->GetSel(position, end);
  const auto lines = window->Lines();
  int line = static_cast<int>(lines.size()) - 1;
  while (line > 0 && lines[line].start > position) line--;
  return line;
}
// A line past the last gives -1.
int CEdit::LineIndex(int line) const {
  auto* window = Of(this);
  if (!window) return 0;
  const auto lines = window->Lines();
  if (line < 0) line = LineFromChar();
  return line < static_cast<int>(lines.size()) ? lines[line].start : -1;
}
// Takes the position of a character, not the number of a line.
int CEdit::LineLength(int position) const {
  auto* window = Of(this);
  return window ? window->Lines()[LineFromChar(position)].length : 0;
}
CString CEdit::GetLine(int line) const {
  auto* window = Of(this);
  if (!window) return {};
  const auto lines = window->Lines();
  if (line < 0 || line >= static_cast<int>(lines.size())) return {};
  return window->Text().Mid(lines[line].start, lines[line].length);
}
// The low word holds the position and the high word its line.
int CEdit::CharFromPos(CPoint point) const {
  auto* window = Of(this);
  if (!window) return 0;
  const int position = window->PositionAt(point);
  return static_cast<int>(MAKELPARAM(position, LineFromChar(position)));
}
// Answers for the focused window, whichever object asks; if that is no edit, the result is (0, 0).
CPoint CWnd::GetCaretPos() {
  auto* window = NativeAs<EditWindow>(GetFocus());
  return window ? window->Caret() : CPoint();
}
void CEdit::SetMargins(UINT left, UINT right) {
  auto* window = Of(this);
  if (window && window->line_)
    window->line_->setTextMargins(static_cast<int>(left), 0, static_cast<int>(right), 0);
}
DWORD CEdit::GetMargins() const {
  auto* window = Of(this);
  if (!window || !window->line_) return 0;
  const QMargins margins = window->line_->textMargins();
  return static_cast<DWORD>(MAKELPARAM(margins.left(), margins.right()));
}
void CEdit::SetReadOnly(BOOL readOnly) {
  ModifyStyle(readOnly ? 0 : ES_READONLY, readOnly ? ES_READONLY : 0);
}
void CEdit::ScrollCaret() {
  if (auto* window = Of(this)) window->ScrollToCaret();
}
BOOL CEdit::Undo() {
  auto* window = Of(this);
  if (!window) return FALSE;
  // The undo runs as a callback inside Change. The result is TRUE even if there was nothing to
  // undo.
  window->Change([&] { window->page_ ? window->page_->undo() : window->line_->undo(); });
  return TRUE;
}
void CEdit::Copy() {
  if (auto* window = Of(this)) window->page_ ? window->page_->copy() : window->line_->copy();
}
