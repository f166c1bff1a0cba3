// Shows the transcript as it grows, with the unfinished line behind it.
#include "app/command_line.h"

#include <QApplication>
#include <QClipboard>
#include <QKeyEvent>
#include <QRegularExpression>
#include <QScrollBar>

#include "platform/host/editor/commands.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/input.h"
#include "platform/host/editor/transcript.h"
#include "platform/windows/painting/fonts.h"
#include "platform/windows/toolkit/input.h"

static const QString invitation = "\n命令: ";
static constexpr QChar caret = u'▏';

CommandLine::CommandLine() {
  setReadOnly(true);
  setMaximumBlockCount(5000);
  setFocusPolicy(Qt::StrongFocus);  // also when an edit over the drawing goes
  setAttribute(Qt::WA_InputMethodEnabled);
  QFont font = FontFor("宋体");
  font.setPixelSize(15);
  setFont(font);
  Append(QString::fromStdWString(Transcript()));
  SetTranscriptCallback([this](const std::wstring& printed) { Append(QString::fromStdWString(printed)); });
}

CommandLine::~CommandLine() {
  SetTranscriptCallback(nullptr);
}

// Replaces the text at the end; the reader's place stays unless it was the end.
static void ReplaceEnd(QPlainTextEdit& edit, const QString& old, const QString& text) {
  const auto* bar = edit.verticalScrollBar();
  const bool atEnd = bar->value() >= bar->maximum() - 1;
  QTextCursor end(edit.document());
  end.movePosition(QTextCursor::End);
  end.movePosition(QTextCursor::Left, QTextCursor::KeepAnchor, static_cast<int>(old.size()));
  end.insertText(text, {});
  if (atEnd) edit.verticalScrollBar()->setValue(bar->maximum());
}

void CommandLine::Append(const QString& text) {
  // The name of a command stands behind the invitation to type it; whatever else is printed replaces that.
  const bool isCommand = invites_ && !text.startsWith('\n');
  ReplaceEnd(*this, unprinted_, isCommand ? invitation + text : text);
  unprinted_.clear();
  invites_ = false;
  ShowTyped();
}

void CommandLine::ShowTyped() {
  const auto& editor = TheEditor();
  const bool asks = editor.IsWaiting();
  const bool idle = !asks && !IsCommandActive() && !editor.IsQueued(InputEvent::Line);
  // A command that has said nothing yet leaves the invitation, else the last answered prompt would seem to
  // wait.
  invites_ = idle || (invites_ && !asks);
  const CString& line = editor.TypedText();
  QString typed = (invites_ ? invitation : QString()) +
                  QString::fromStdWString(line.Left(editor.Caret()).Std()) + composing_;
  if (idle || asks) typed += caret;
  typed += QString::fromStdWString(line.Mid(editor.Caret()).Std());
  if (typed == unprinted_) return;
  ReplaceEnd(*this, unprinted_, typed);
  unprinted_ = typed;
  if (QTextCursor mark = CaretPlace(); typed.contains(caret)) {
    mark.movePosition(QTextCursor::Right, QTextCursor::KeepAnchor);
    QTextCharFormat narrow;  // what is typed stays together
    narrow.setFontLetterSpacingType(QFont::AbsoluteSpacing);
    narrow.setFontLetterSpacing(2 - fontMetrics().horizontalAdvance(caret));
    mark.setCharFormat(narrow);
  }
  updateMicroFocus();
}

QTextCursor CommandLine::CaretPlace() const {
  QTextCursor place(document());
  place.movePosition(QTextCursor::End);
  const auto behind = unprinted_.size() - std::max<qsizetype>(unprinted_.lastIndexOf(caret), 0);
  place.movePosition(QTextCursor::Left, QTextCursor::MoveAnchor, static_cast<int>(behind));
  return place;
}

// An input method shows its choices at the caret.
QVariant CommandLine::inputMethodQuery(Qt::InputMethodQuery query) const {
  if (query != Qt::ImCursorRectangle) return QWidget::inputMethodQuery(query);
  return cursorRect(CaretPlace()).translated(viewport()->pos());
}

bool CommandLine::TakeKey(QKeyEvent* event) {
  if (event->matches(QKeySequence::Copy) && textCursor().hasSelection()) {
    copy();
    return true;
  }
  const int key = VirtualKeyOf(*event);
  const bool isTyped = key != 0 && key != VK_SHIFT && key != VK_CONTROL && key != VK_MENU;
  if (isTyped) ActivateDrawing(true);  // who came by the desktop's means leaves the dialog only now
  if (event->matches(QKeySequence::Paste)) {
    Paste(QApplication::clipboard()->text());
    return true;
  }
  if (event->matches(QKeySequence::Save)) {
    Save();
    return true;
  }
  NoteInput(*event);
  if (!isTyped) return false;
  MSG message;
  message.hwnd = MainFrame();
  message.message = WM_KEYDOWN;
  message.wParam = static_cast<WPARAM>(key);
  TheEditor().HandleMessage(message, event->text().toStdWString().c_str());
  FollowTyping();
  return true;
}

void CommandLine::Save() {
  TheEditor().PostCommandLine(L"QSAVE", false);
  if (!IsCommandActive()) return;
  acutPrintf(L"\n命令结束后保存图形。");
  acedPostCommandPrompt();
}

void CommandLine::FollowTyping() {
  verticalScrollBar()->setValue(verticalScrollBar()->maximum());
  ShowTyped();
}

void CommandLine::TakeComposed(const QString& text, const QString& composing) {
  TheEditor().TypeKey(0, text.toStdWString().c_str());
  composing_ = composing;
  FollowTyping();
}

// Of several lines each is an answer. Blanks beside it would break keywords and paths; wide ones before it
// indent a text.
void CommandLine::Paste(const QString& text) {
  const QStringList lines = text.trimmed().contains('\n') ? text.split('\n') : QStringList(text);
  static const QRegularExpression outer("^(\\s*\\n)?[^\\S　]*|\\s+$",
                                        QRegularExpression::UseUnicodePropertiesOption);
  for (const QString& line : lines) {
    if (&line != &lines[0]) TheEditor().TypeKey(VK_RETURN, L"");
    TakeComposed(QString(line).remove(outer).replace('\t', ' '), {});
  }
}
