// How input reaches the one call that waits for it.
//
// All input goes through one queue. Every prompt, selection, drag and pause is a wait on one stack, and only
// the top one gets events. Window, script and code that runs commands differ only in what fills the queue.
// Dialog handlers never touch the drawing's input: they set flags and post.
#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "platform/host/drawing/entity.h"

class Script;

struct InputEvent {
  enum Kind {
    Move,      // the pointer moved in the drawing
    Click,     // its left button was pressed there
    Release,   // and let go, away from there
    Key,       // typed ahead: what it means shows when its turn comes. text: the characters
    Enter,     // Enter or blank on an empty line, right button
    Escape,    //
    Line,      // typed text closed by Enter or blank, or a posted keyword
    Entities,  // entities handed over by code that runs a command
    Pause,     // code that runs a command lets the user answer this prompt
  };
  Kind kind = Move;
  AcGePoint3d point;                   // Move and Click: WCS, as the pointer has it
  bool exact = false;                  // a point of a script or of code: no snap, no ortho
  bool corner = false;                 // Click: the corner of a window, whatever lies there
  bool isDouble = false;               // Click: the second press of a double click
  bool withShift = false;              // Shift was down when it came
  AcDbObjectId entity;                 // Click: the entity that is meant, where several lie there
  std::vector<AcDbObjectId> entities;  // Entities
  CString text;                        // Line
  bool posted = false;                 // posted by a dialog or command: a Line is a keyword, never data
  int key = 0;                         // the user's key or button (Enter, Escape, blank, right button)
  long number = 0;                     // of all input
};

// One call that waits. Its own prompt, keywords and filter live in it.
class Wait {
 public:
  virtual ~Wait() = default;
  virtual CString Prompt() const = 0;
  // Called at the start, and again when something that covered the wait has ended: prints the prompt. True:
  // the wait is over already.
  virtual bool Start(bool again);
  // Takes an event. True: the wait is over and code holds its result.
  virtual bool Take(const InputEvent& event) = 0;
  // A blank is part of the typed text instead of closing it.
  virtual bool BlankBelongsToText() const { return false; }
  // The latest press began a window or took a grip: to let the button go elsewhere is the second press.
  virtual bool TakesRelease() const { return false; }
  int code = 0;

 private:
  friend class Editor;
  bool covered_ = false;
  long number_ = 0;
};

// Leaves every wait at once and ends the command; the command loop alone catches it for good. Who must not
// let it through (the toolkit, a modal loop) may swallow it: the next wait throws again.
struct CommandAbort {};

class Editor {
 public:
  Editor();

  // Waits until w is done and returns its code.
  int Ask(Wait& w);
  // Called after each event that leaves w waiting: tests look then as a user would.
  std::function<void()> onWaiting;
  // The idle loop: starts commands from typed and posted lines and from scripts. Without a user it ends with
  // the scripts, else when Quit was called.
  void Run();
  void Quit();

  bool IsWaiting() const { return !waits_.empty(); }
  long WaitNumber() const { return waits_.empty() ? 0 : waits_.back()->number_; }  // of the top wait; 0: none
  Wait* TopWait() const { return waits_.empty() ? nullptr : waits_.back(); }
  bool IsHeadless() const { return headless_; }  // from the start, until a window says otherwise
  void SetHeadless(bool headless) { headless_ = headless; }

  // The window hands over keys, mouse and wheel of frame, drawing view and command line before it acts on
  // them itself. Message filters see them first and may change or swallow them. Mouse points (lParam) are
  // pixels of the view's client area. characters: what the key types. exactClick: the point and the entity
  // that a script means, finer than pixels. False: a filter swallowed it.
  bool HandleMessage(MSG message, const wchar_t* characters = L"", const InputEvent* exactClick = nullptr);
  // A key of the user, or characters without one (0). What is typed ahead waits for the next prompt. Up and
  // Down fetch earlier lines.
  void TypeKey(int key, const wchar_t* characters);
  const CString& TypedText() const { return typed_; }  // the unfinished line, shown after the prompt
  int Caret() const { return caret_; }                 // how much of it stands before the caret
  void SetTypedText(const CString& text) {
    typed_ = text;
    caret_ = text.GetLength();
  }

  // The pointer in the drawing, WCS and raw. Both activate the drawing first.
  void MovePointer(const AcGePoint3d& point, bool exact = false);
  void PressPointer(const InputEvent& click);
  void PointerLeft() { overDrawing_ = false; }  // it is over a dialog now
  AcGePoint3d Pointer() const { return RestingPointer().point; }
  InputEvent RestingPointer() const;  // as a move; the centre of the view before the first one
  // The key or button by which the user ended the latest wait; 0 after a click, a miss, a typed
  // text or posted input.
  int LastKey() const { return lastKey_; }

  // Posted text only joins the queue, whatever runs:
  //   character 27         cancels the top wait; dropped when there is none. Undelivered ones do not add up
  //   "` ", "B "           a keyword for the top wait, or for the next one of the running command
  //   " ", "\n"            Enter for it
  //   "name\n"             a command line: runs when no command is active
  void Post(const wchar_t* text);
  void Push(InputEvent event);
  bool IsQueued(InputEvent::Kind kind) const;
  // Input waits that will be worked at once: no command holds it up.
  bool IsCatchingUp() const;

  // A modeless dialog was closed by its box while something waited: every further wait of the command gets
  // what its handler posted.
  void DialogClosed(const CString& posted);
  // Something else takes the input for a while: the top wait starts again afterwards.
  void Cover() {
    if (!waits_.empty()) waits_.back()->covered_ = true;
  }
  // A modal dialog found no step to work and takes Cancel.
  void ModalRanOut();
  bool IsAborting() const { return aborting_; }
  void Abort() { aborting_ = true; }

  // Scripts are worked one after the other; one that fails takes those behind it along.
  void AddScript(std::shared_ptr<Script> script);
  std::shared_ptr<Script> RunningScript() const { return scripts_.empty() ? nullptr : scripts_.front(); }

  // Answers for the prompts of one command that code runs: they come before all other input.
  struct Answers {
    std::deque<InputEvent> events;
    size_t depth = 0;        // waits below belong to the caller
    bool cancelled = false;  // a prompt ended with Escape
  };
  void BeginAnswers(Answers& answers);
  void EndAnswers(Answers& answers);

  // Runs the point monitors of the drawing; their text appears beside the pointer.
  void Monitor(const AcGePoint3d& point);
  const CString& Tooltip() const { return tooltip_; }

  // The user edits an entity as soon as no command runs; EditAt: the one there, if any.
  void PostEdit(AcDbObjectId entity) { PostCommandLine({{}, true, entity}); }
  void EditAt(const AcGePoint3d& point);
  void PostCommandLine(const CString& line, bool typed) { PostCommandLine({line, typed, {}}); }

  // For the command loop: what is left of a command's input at its end.
  void CommandEnded();
  // Works one thing that waits while no command runs; false: there is none.
  bool IdleStep();

 private:
  struct CommandLine {
    CString text;
    bool typed = false;   // by the user or a script, which then fails when there is no such command
    AcDbObjectId entity;  // instead of a command: the user edits it
    long number = 0;      // of the input that it follows
  };
  void PostCommandLine(CommandLine line);
  void Work(const CommandLine& line);
  bool NextEvent(Wait& w, InputEvent& event, bool& paused);
  bool HasInput() const;  // moves apart
  bool IsTypingAhead() const;
  std::optional<InputEvent> Type(int key, const CString& characters);  // none: the line goes on
  bool IsAnsweredByCode() const;  // the top wait, by the command that code runs
  void RepeatClosing();
  void AnswerOutOfInput(const Wait& w);
  void TakeIdle(const InputEvent& event);
  void NotePointer(const InputEvent& event);
  bool IsAnswered(const CString& prompt, const AcGePoint3d& point) const;

  std::vector<Wait*> waits_;
  std::vector<Answers*> answers_;
  std::deque<InputEvent> queue_;
  std::deque<CommandLine> commandLines_;
  std::deque<std::shared_ptr<Script>> scripts_;
  std::optional<InputEvent> closedDialog_;
  std::optional<InputEvent> pointer_;  // the latest move that was delivered
  std::optional<InputEvent> answer_;   // the latest press, if it answered a prompt; text: that one
  CString typed_, tooltip_, lastCommand_;
  std::vector<CString> typedLines_;  // by the user; twice the same counts once
  int recalled_ = 0;                 // so many lines back, by Up and Down
  POINT pressed_{};                  // where the left button went down, pixels
  long waitsSoFar_ = 0, inputSoFar_ = 0, taken_ = 0;
  int caret_ = 0, lastKey_ = 0, forcedAnswers_ = 0;
  bool headless_ = true, aborting_ = false, quitting_ = false, overDrawing_ = false;
};
Editor& TheEditor();

// Message filters: see every key, mouse and wheel message of frame, view and its children, before prompts and
// controls. They may change the message, or swallow it by returning TRUE. Posted text and exact points of
// scripts are not shown to them.
using MessageFilter = BOOL (*)(MSG*);
int acedRegisterFilterWinMsg(MessageFilter filter);  // 1, or 0 when it is in already
int acedRemoveFilterWinMsg(MessageFilter filter);
const std::vector<MessageFilter>& MessageFilters();
