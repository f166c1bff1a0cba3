// Shows the transcript as it grows, with the unfinished line behind it.
#include "app/command_line.h"

#include <QApplication>
#include <QClipboard>
#include <QKeyEvent>
#include <QScrollBar>

#include "platform/host/editor/commands.h"
#include "platform/host/editor/input.h"
#include "platform/host/editor/transcript.h"
#include "platform/windows/painting/fonts.h"
#include "platform/windows/toolkit/input.h"

static const QString invitation = "\n命令: ";

CommandLine::CommandLine() {
  setReadOnly(true);
  setMaximumBlockCount(5000);
  setFocusPolicy(Qt::ClickFocus);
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
  end.insertText(text);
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
  QString typed = (invites_ ? invitation : QString()) + QString::fromStdWString(editor.TypedText().Std());
  if (idle || asks) typed += u'▏';
  if (typed == unprinted_) return;
  ReplaceEnd(*this, unprinted_, typed);
  unprinted_ = typed;
}

void CommandLine::Recall(int step) {
  const auto wanted = std::clamp<qsizetype>(recalled_ + step, 0, history_.size());
  recalled_ = wanted;
  TheEditor().SetTypedText(wanted < history_.size() ? CString(history_[wanted].toStdWString()) : CString());
}

bool CommandLine::TakeKey(QKeyEvent* event) {
  if (event->matches(QKeySequence::Copy) && textCursor().hasSelection()) {
    copy();
    return true;
  }
  if (event->matches(QKeySequence::Paste)) {
    TakeComposed(QApplication::clipboard()->text().simplified());
    return true;
  }
  if (event->matches(QKeySequence::Save)) {  // when the command that runs has ended
    TheEditor().PostCommandLine(L"SAVE", false);
    return true;
  }
  const int key = VirtualKeyOf(*event);
  NoteInput(*event);
  if (key == 0 || key == VK_SHIFT || key == VK_CONTROL || key == VK_MENU) return false;
  const CString typed = TheEditor().TypedText();
  MSG message;
  message.hwnd = MainFrame();
  message.message = WM_KEYDOWN;
  message.wParam = static_cast<WPARAM>(key);
  const bool isFree = TheEditor().HandleMessage(message, event->text().toStdWString().c_str());
  if (isFree && (key == VK_UP || key == VK_DOWN)) Recall(key == VK_UP ? -1 : 1);
  if ((key == VK_RETURN || key == VK_SPACE) && !typed.IsEmpty() && TheEditor().TypedText().IsEmpty()) {
    const QString line = QString::fromStdWString(typed.Std());
    if (history_.isEmpty() || history_.last() != line) history_ << line;
  }
  if (key != VK_UP && key != VK_DOWN) recalled_ = history_.size();
  verticalScrollBar()->setValue(verticalScrollBar()->maximum());  // who types wants to see it
  ShowTyped();
  return true;
}

void CommandLine::TakeComposed(const QString& text) {
  TheEditor().SetTypedText(TheEditor().TypedText() + CString(text.toStdWString()));
  ShowTyped();
}
