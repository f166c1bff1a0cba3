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

#include "platform/host/entity.h"

class AcEdInputPointMonitor;
class Script;

struct InputEvent {
  enum Kind {
    Move,   // the pointer moved in the drawing
    Click,  // its left button was pressed there
    Enter,  // Enter or blank on an empty line, right button
    Escape,
    Line,      // typed text closed by Enter or blank, or a posted keyword
    Entities,  // entities handed over by code that runs a command
  };
  Kind kind = Move;
  AcGePoint3d point;                   // Move and Click: WCS, as the pointer has it
  bool exact = false;                  // a point of a script or of code: no snap, no ortho
  bool corner = false;                 // Click: the corner of a window, whatever lies there
  AcDbObjectId entity;                 // Click: the entity that is meant, where several lie there
  std::vector<AcDbObjectId> entities;  // Entities
  CString text;                        // Line
  bool posted = false;                 // Line: a keyword, never data
  int key = 0;  // the user's key or button (Enter, Escape, blank, right button); 0: posted
};

// One call that waits. Its own prompt, keywords and filter live in it.
class Wait {
 public:
  virtual ~Wait() = default;
  virtual CString Prompt() const = 0;
  // Prints the prompt. Called at the start and again after something else covered the wait.
  virtual void Start();
  virtual void Resume() { Start(); }
  // Takes an event. True: the wait is over and code holds its result.
  virtual bool Take(const InputEvent& event) = 0;
  // A blank is part of the typed text instead of closing it.
  virtual bool BlankBelongsToText() const { return false; }
  int code = 0;
};

// Leaves every wait at once and ends the command; caught by the command loop alone. Module code may swallow
// it: then the next wait throws again.
struct CommandAbort {};

class Editor {
 public:
  // Waits until w is done and returns its code.
  int Ask(Wait& w);
  // The idle loop: starts commands from typed and posted lines and from the script. Headless it ends with the
  // script, else when Quit was called. Returns the exit code.
  int Run();
  void Quit();

  bool IsWaiting() const { return !waits_.empty(); }
  Wait* TopWait() const { return waits_.empty() ? nullptr : waits_.back(); }
  bool IsHeadless() const { return headless_; }
  void SetHeadless(bool headless) { headless_ = headless; }

  // The window hands over keys, mouse and wheel of frame, drawing view and command line, before it acts on
  // them itself. Filters see the message first and may change or swallow it. Mouse points (lParam) are pixels
  // of the view's client area. characters: what the key types, "" for others.
  void HandleMessage(MSG message, const wchar_t* characters = L"");
  const CString& TypedText() const { return typed_; }    // the unfinished line, to be shown after the prompt
  void TypeText(const CString& text) { typed_ = text; }  // pasted, or fetched back from the history

  // Posted text: see acedPostCommand. Only appended, whatever runs.
  void Post(const wchar_t* text);
  void Push(const InputEvent& event) { queue_.push_back(event); }
  // The pointer came to a place of the drawing, or was pressed there: activation, monitors, then the event.
  void PointTo(const AcGePoint3d& world, bool press, bool exact, AcDbObjectId entity = AcDbObjectId(),
               bool corner = false);
  AcGePoint3d Pointer() const;  // WCS, raw; the centre of the view before the first move
  // The key or button by which the user ended the latest wait (Enter, Escape, blank, right button); 0 after a
  // click, a miss or posted input.
  int LastKey() const { return lastKey_; }

  // A modeless dialog was closed by its box while something waited: every further wait of the command gets
  // what its handler posted.
  void DialogClosed(const CString& posted);
  bool IsAborting() const { return aborting_; }
  void Abort() { aborting_ = true; }

  // Scripts are worked one after the other.
  void AddScript(std::unique_ptr<Script> script);
  Script* RunningScript() const { return scripts_.empty() ? nullptr : scripts_.front().get(); }

 private:
  friend class CommandRun;
  friend class EditorLink;
  struct PostedLine;
  std::vector<Wait*> waits_;
  std::deque<InputEvent> queue_;
  std::deque<CString> commandLines_;
  std::deque<std::unique_ptr<Script>> scripts_;
  std::optional<InputEvent> closedDialog_;
  std::optional<AcGePoint3d> pointer_;
  CString typed_;
  int lastKey_ = 0, answers_ = 0;
  bool headless_ = false, aborting_ = false, quitting_ = false, overDrawing_ = false;
};
Editor& TheEditor();

// Message filters: see every key, mouse and wheel message of frame, view and its children, before prompts and
// controls. They may change the message, or swallow it by returning TRUE. Posted text and exact script points
// are not shown.
using MessageFilter = BOOL (*)(MSG*);
int acedRegisterFilterWinMsg(MessageFilter filter);  // 1, or 0 when it is in already
int acedRemoveFilterWinMsg(MessageFilter filter);
