// How text fields behave.
#include <QScrollBar>
#include <QTextBlock>
#include <QTextLayout>
#include <cwctype>

#include "platform/windows/controls/controls.h"
#include "platform/windows/toolkit/control_kinds.h"
#include "platform/windows/toolkit/edit_window.h"

namespace {

// A line feed or carriage return alone breaks no line. The toolkit would break there, so it holds these signs
// instead.
constexpr QChar kLoneFeed(0xF00A), kLoneReturn(0xF00D), kBreak(QChar::ParagraphSeparator);

// The order matters: the pairs are set aside first, so that only lone signs are left to replace,
// and become line feeds last. "a\r\nb\nc" ends as two lines, the second holding b, the sign for a
// lone feed, and c.
QString ToPage(const CString& text) {
  QString result = ToQt(text);
  result.replace(QStringLiteral("\r\n"), kBreak);
  result.replace('\n', kLoneFeed).replace('\r', kLoneReturn);
  return result.replace(kBreak, '\n');
}

// The font's underscores reach below their line: a gap keeps the next one clear of them.
class PageLayout : public QPlainTextDocumentLayout {
 public:
  using QPlainTextDocumentLayout::QPlainTextDocumentLayout;
  QRectF blockBoundingRect(const QTextBlock& block) const override {
    return QPlainTextDocumentLayout::blockBoundingRect(block).adjusted(0, 0, 0, 2);
  }
};

// A parent is required here. The style chooses the class, and the constructor's casts then leave
// exactly one of line_ and page_ set, which the other methods rely on.
QWidget* MakeField(const NativeWindow::Making& making) {
  QWidget* parent = making.parent->widget;
  return making.style & ES_MULTILINE ? static_cast<QWidget*>(new QPlainTextEdit(parent))
                                     : new QLineEdit(parent);
}

}  // namespace

EditWindow::EditWindow(const Making& making)
    : NativeWindow(making, MakeField(making)),
      line_(qobject_cast<QLineEdit*>(widget)),
      page_(qobject_cast<QPlainTextEdit*>(widget)) {
  Prepare();
  // Not SetText, which would send EN_CHANGE while the field is still being made.
  Put(text);
}
// The widget belongs to the combo box and keeps the text it has.
EditWindow::EditWindow(const Making& making, QLineEdit* line)
    : NativeWindow(making, line), line_(line), inner_(true) {
  Prepare();
}

void EditWindow::Prepare() {
  if (page_) {
    page_->viewport()->setMouseTracking(true);
    // The toolkit must not move the focus by itself on a press; GiveFocus does that and sends the
    // messages.
    page_->viewport()->setFocusPolicy(Qt::NoFocus);
    page_->document()->setDocumentLayout(new PageLayout(page_->document()));
    page_->document()->setDocumentMargin(2);
    page_->setLineWrapMode(style & ES_AUTOHSCROLL ? QPlainTextEdit::NoWrap : QPlainTextEdit::WidgetWidth);
    page_->setVerticalScrollBarPolicy(style & WS_VSCROLL ? Qt::ScrollBarAsNeeded : Qt::ScrollBarAlwaysOff);
    page_->setHorizontalScrollBarPolicy(style & WS_HSCROLL ? Qt::ScrollBarAsNeeded : Qt::ScrollBarAlwaysOff);
    if (!(style & WS_BORDER)) page_->setFrameShape(QFrame::NoFrame);
  } else {
    line_->setAcceptDrops(false);  // the dialog would not hear of them
    line_->setFrame(style & WS_BORDER);
    line_->setAlignment(style & ES_CENTER  ? Qt::AlignCenter
                        : style & ES_RIGHT ? Qt::AlignRight | Qt::AlignVCenter
                                           : Qt::AlignLeft | Qt::AlignVCenter);
  }
  StyleChanged();
  // Kept as the base from which PaintLook starts each time, so that colours of an earlier answer
  // do not linger.
  plain_ = widget->palette();
}

void EditWindow::StyleChanged() {
  if (page_) page_->setReadOnly(style & ES_READONLY);
  if (line_) line_->setReadOnly(style & ES_READONLY);
}
void EditWindow::FontChanged() {
  widget->setFont(shownFont);
}
QWidget* EditWindow::PaintedWidget() const {
  return page_ ? page_->viewport() : widget.data();
}

void EditWindow::PaintLook() {
  QBrush brush;
  // As with the system's own fields, one that is disabled or read-only asks for its colours as a
  // static text does.
  const ContextColours colours =
      AskColours(style & (ES_READONLY | WS_DISABLED) ? CTLCOLOR_STATIC : CTLCOLOR_EDIT, brush);
  QPalette palette = plain_;
  palette.setColor(QPalette::Active, QPalette::Text, colours.text);
  palette.setColor(QPalette::Inactive, QPalette::Text, colours.text);
  if (brush != Qt::NoBrush) palette.setBrush(QPalette::Base, brush);
  // A selection says that typing replaces it: it shows only where the keys go.
  if (Layer().focus != this)
    for (const auto group : {QPalette::Active, QPalette::Inactive, QPalette::Disabled}) {
      // Comes after the asked colours are set, so a hidden selection blends with them and not with
      // the plain ones.
      palette.setBrush(group, QPalette::Highlight, palette.brush(group, QPalette::Base));
      palette.setBrush(group, QPalette::HighlightedText, palette.brush(group, QPalette::Text));
    }
  // Setting a palette causes a change event and a repaint, so an equal one is not set again.
  if (palette != widget->palette()) widget->setPalette(palette);
}

std::pair<QColor, QColor> EditWindow::ColoursAt(int, int) {
  return {widget->palette().color(QPalette::Text), widget->palette().color(QPalette::Base)};
}

// The raw text keeps the paragraph separator, which the plain text would turn into a line feed.
// Its indexes are also those of the text cursor, which Shown and Stored convert.
QString EditWindow::Raw() const {
  return page_ ? page_->document()->toRawText() : line_->text();
}

CString EditWindow::Text() const {
  QString raw = Raw();
  if (page_) {
    raw.replace(kBreak, QStringLiteral("\r\n"));
    raw.replace(kLoneFeed, '\n').replace(kLoneReturn, '\r');
  }
  return FromQt(raw);
}

void EditWindow::Put(const CString& to) {
  if (page_) {
    page_->setPlainText(ToPage(to));
  } else {
    line_->setText(ToQt(to));
    // The toolkit leaves the caret at the end; at the start, a long text shows its beginning.
    line_->setCursorPosition(0);
  }
}
void EditWindow::SetText(const CString& to) {
  Put(to);
  Invalidate(false);
  if (line_) Notify(EN_CHANGE);
}

// A line break is one unit in the toolkit and counts two here; a surrogate pair is two units and
// counts one. In "a", break, "b", unit 2 is position 3.
int EditWindow::Shown(int units) const {
  const QString raw = Raw();
  int position = 0;
  for (int i = 0; i < units && i < raw.size(); i++)
    position += raw[i].isLowSurrogate() ? 0 : page_ && raw[i] == kBreak ? 2 : 1;
  return position;
}
// The inverse of Shown: position 3 in "a", break, "b" gives unit 2. A position inside a break,
// here 2, also lands behind it, and one past the end gives the length of the text.
int EditWindow::Stored(int position) const {
  const QString raw = Raw();
  int units = 0;
  for (; position > 0 && units < raw.size(); units++) {
    if (raw[units].isHighSurrogate()) units++;
    position -= page_ && raw[units] == kBreak ? 2 : 1;
  }
  return units;
}

void EditWindow::GetSel(int& start, int& end) const {
  if (page_) {
    start = Shown(page_->textCursor().selectionStart());
    end = Shown(page_->textCursor().selectionEnd());
  } else if (line_->hasSelectedText()) {
    start = Shown(line_->selectionStart());
    end = Shown(line_->selectionEnd());
  } else {
    start = end = Shown(line_->cursorPosition());
  }
}

void EditWindow::SetSel(int start, int end) {
  const int length = static_cast<int>(Raw().size());
  if (start < 0) {  // nothing, the caret stays at the end of what was selected
    // The arguments are swapped on purpose: start receives the end of the selection. With 2 to 5
    // selected, both become 5.
    GetSel(end, start);
    end = start;
  }
  // A negative end means the end of the text, so 0 and -1 select everything.
  const int from = Stored(start), to = end < 0 ? length : Stored(end);
  if (page_) {
    QTextCursor cursor = page_->textCursor();
    cursor.setPosition(from);
    cursor.setPosition(to, QTextCursor::KeepAnchor);
    page_->setTextCursor(cursor);
  } else {
    line_->setSelection(from, to - from);
    if (from == to) line_->setCursorPosition(to);
  }
}

// Comparing the text before and after means that a key which only moves the caret, or a copy,
// tells nothing. The action may run handlers that destroy the field, so dead is asked before the
// text is read again.
void EditWindow::Change(const std::function<void()>& act) {
  const QString before = Raw();
  act();
  if (dead || Raw() == before) return;
  Notify(EN_UPDATE);
  Notify(EN_CHANGE);
}

void EditWindow::ReplaceSel(const CString& by) {
  Change([&] { page_ ? page_->insertPlainText(ToPage(by)) : line_->insert(ToQt(by)); });
}

// Keys wanted here are meant for the field and not for the dialog. Enter is wanted only by a field
// of many lines with ES_WANTRETURN; the inner field of a combo box leaves the answer to its
// parent.
bool EditWindow::WantsKey(int key) const {
  if (inner_) return parent->WantsKey(key);
  if (key == VK_RETURN) return page_ && (style & ES_WANTRETURN);
  return key == VK_LEFT || key == VK_RIGHT || key == VK_UP || key == VK_DOWN;
}

std::vector<EditWindow::Line> EditWindow::Lines() const {
  const QString raw = Raw();
  std::vector<Line> lines;
  int start = 0;
  for (const QString& paragraph : page_ ? raw.split(kBreak) : QStringList(raw)) {
    const int length = static_cast<int>(paragraph.size());
    // Wrapping is worked out again with a layout of its own. An empty paragraph takes the other
    // branch and still yields a line, of length 0.
    if (page_ && !(style & ES_AUTOHSCROLL) && length > 0) {
      QTextOption option;
      option.setWrapMode(QTextOption::WrapAtWordBoundaryOrAnywhere);
      QTextLayout layout(paragraph, shownFont);
      layout.setTextOption(option);
      const int frames =
          page_->frameWidth() * 2 + (style & WS_VSCROLL ? page_->verticalScrollBar()->sizeHint().width() : 0);
      layout.beginLayout();
      for (QTextLine line = layout.createLine(); line.isValid(); line = layout.createLine()) {
        // The width must match what the page has for its text: with a client width of 200, a frame
        // of 1, no scroll bar and a margin of 2, that is 194. The lower bound keeps a tiny field
        // from a zero or negative width.
        line.setLineWidth(std::max(1.0, ClientSize().cx - frames - 2 * page_->document()->documentMargin()));
        const int first = Shown(start + line.textStart());
        lines.push_back({first, Shown(start + line.textStart() + line.textLength()) - first});
      }
      layout.endLayout();
    } else {
      const int first = Shown(start);
      lines.push_back({first, Shown(start + length) - first});
    }
    // One more for the separator, which is a single unit here. After "ab" the next paragraph
    // starts at unit 3, which Shown turns into 4.
    start += length + 1;
  }
  return lines;
}

// The toolkit ends words at every sign, and numbers at their point.
void EditWindow::SelectToBlanks() {
  // Text() writes a line break as two signs, so the positions from GetSel can serve as indexes.
  // From a selected "3" in "3.14 mm" the ends move outwards to "3.14"; carriage return and line
  // feed are blanks too, so it stays within the line.
  const std::wstring text = Text().Std();
  int start = 0, end = 0;
  GetSel(start, end);
  while (start > 0 && !std::iswspace(text[start - 1])) start--;
  while (end < static_cast<int>(text.size()) && !std::iswspace(text[end])) end++;
  SetSel(start, end);
}

int EditWindow::PositionAt(CPoint point) const {
  const QPoint at(point.x, point.y);
  // The point is relative to the whole field, but the page counts from its viewport, which lies
  // inside the frame.
  return Shown(page_ ? page_->cursorForPosition(page_->viewport()->mapFrom(page_, at)).position()
                     : line_->cursorPositionAt(at));
}
CPoint EditWindow::Caret() const {
  const QRect caret = widget->inputMethodQuery(Qt::ImCursorRectangle).toRect();
  return {caret.center().x(), caret.top()};
}
void EditWindow::ScrollToCaret() {
  if (page_) page_->ensureCursorVisible();
}

LRESULT EditWindow::Default(UINT message, WPARAM wParam, LPARAM lParam) {
  switch (message) {
    case WM_CHAR: {
      const bool digit = wParam >= '0' && wParam <= '9';
      // Codes below 32 pass this test, so editing commands still work in a number field.
      if ((style & ES_NUMBER) && wParam >= 32 && !digit) return 0;
      if (wParam == 13 && !page_) return 0;
      // Other codes below 32 are dropped without reaching the toolkit or the base class.
      if (wParam == 3 || wParam == 22 || wParam == 24 || wParam == 26 || wParam == 1 || wParam >= 32 ||
          wParam == 8 || wParam == 13)
        Change([&] { ForwardKey(message, wParam); });
      return 0;
    }
    case WM_KEYDOWN:
      // These keys work the combo box and not its text, so the parent gets them unchanged.
      if (inner_ && (wParam == VK_UP || wParam == VK_DOWN || wParam == VK_F4 || wParam == VK_RETURN ||
                     wParam == VK_ESCAPE))
        return parent->Send(message, wParam, lParam);
      if (stepByKey && (wParam == VK_UP || wParam == VK_DOWN)) return stepByKey(wParam == VK_UP), 0;
      // Keys such as Delete change the text without a WM_CHAR, so they go through Change as well.
      Change([&] { ForwardKey(message, wParam); });
      return 0;
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
      GiveFocus(this);
      // The focus messages run handlers, which may have destroyed the field.
      if (dead) return 0;
      ForwardMouse(message, wParam, lParam);
      // Only after the toolkit has handled the double click is there a selection to widen.
      if (message == WM_LBUTTONDBLCLK) SelectToBlanks();
      return 0;
    case WM_LBUTTONUP:
    case WM_MOUSEMOVE:
      ForwardMouse(message, wParam, lParam);
      return 0;
    case WM_MOUSEWHEEL:
      if (!page_) return NativeWindow::Default(message, wParam, lParam);
      ForwardMouse(message, wParam, lParam);
      return 0;
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
      // The selection shows only in the field with the focus, so both gaining and losing it change
      // the look.
      Invalidate(false);
      Notify(message == WM_SETFOCUS ? EN_SETFOCUS : EN_KILLFOCUS);
      return 0;
    case EM_SETSEL:
      SetSel(static_cast<int>(wParam), static_cast<int>(lParam));
      return 0;
    case EM_GETSEL: {
      int start = 0, end = 0;
      GetSel(start, end);
      return MAKELPARAM(start, end);
    }
    case EM_REPLACESEL:
      ReplaceSel(CString(reinterpret_cast<const wchar_t*>(lParam)));
      return 0;
    case EM_SCROLLCARET:
      ScrollToCaret();
      return 0;
    default:
      return NativeWindow::Default(message, wParam, lParam);
  }
}

NativeWindow* MakeEdit(const NativeWindow::Making& making) {
  return MakeOf<EditWindow, CEdit>(making);
}
