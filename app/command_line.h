// The command line: everything that was printed, then the line being typed. Text can be marked and copied.
#pragma once

#include <QPlainTextEdit>

class CommandLine : public QPlainTextEdit {
 public:
  CommandLine();
  ~CommandLine() override;
  // Keys of the whole window come here; the editor takes them first.
  bool TakeKey(QKeyEvent* event);
  void Save();       // once the running command has ended; the user is told
  void ShowTyped();  // also when a command may have begun or ended
  // From an input method: characters that are done, and what it still composes.
  void TakeComposed(const QString& text, const QString& composing);
  QVariant inputMethodQuery(Qt::InputMethodQuery query) const override;

 private:
  void Append(const QString& text);
  void Paste(const QString& text);
  QTextCursor CaretPlace() const;
  void FollowTyping();  // who types wants to see it

  bool invites_ = false;  // no command runs: the next line starts one
  QString unprinted_;     // what stands at the end for now: the invitation, the line being typed, the caret
  QString composing_;     // before the caret, by an input method
};
