// Scripts: what a user does, one step a line, # for comments. ScriptHelp lists the steps. Whoever waits for
// input pulls them: a prompt, a modal dialog, or the idle command line.
#pragma once

#include <deque>
#include <memory>
#include <optional>

#include "platform/host/drawing/object.h"

class Script {
 public:
  // The name stands in messages: a file, or what a test calls it.
  Script(const CString& name, const CString& steps);
  virtual ~Script() = default;

  // Works the next step. False when none is left.
  bool Step();
  // The same for a modal dialog, which takes only dlg, box, file and set.
  bool StepModal();
  bool TakeBoxAnswer(const CString& text, int& buttonId);
  bool TakeFileAnswer(CString& path);
  // A prompt has printed why it refuses an answer. That fails the script, unless its next step is `refused`.
  void Refused(const CString& message);
  // Something waits and no step is left.
  void RanOut(const CString& prompt);
  // Ends the script with a message that names the line and the prompt that waits.
  virtual void Fail(const CString& message);

  bool IsDone() const { return lines_.empty() && !enterKeys_ && refusal_.IsEmpty(); }
  bool HasFailed() const { return !failure_.IsEmpty(); }
  const CString& Failure() const { return failure_; }
  const CString& Notes() const { return notes_; }  // boxes that took their default answer
  void Note(const CString& note);

 protected:
  // Who wants a step when all are worked: a prompt or the idle command line, a dialog, a message box, a file
  // dialog.
  enum class Asker { kPrompt, kDialog, kBox, kFile };
  // Steps made up for him; empty: the script ends.
  virtual CString FurtherSteps(Asker) { return {}; }

 private:
  struct Line {
    int number = 0;
    CString step;  // first word
    CString rest;
  };
  void AddLines(const CString& steps);
  bool HasStepFor(Asker asker);
  bool Work(const Line& line);
  bool NextIs(const wchar_t* step) const { return !lines_.empty() && lines_.front().step == step; }
  CString Place() const;
  // Each step answers what went wrong; empty: nothing.
  CString WorkStep(const CString& step, const CString& rest);
  CString Run(const CString& words);
  CString Point(const CString& step, const CString& rest);
  CString Pick(const CString& rest);
  CString Window(const CString& rest);
  CString Text(const CString& rest);
  CString TypeNextKey();
  CString Modifier(const CString& rest);
  CString WorkControls(const CString& rest);
  CString Expect(const CString& rest);
  CString ExpectRefusal(const CString& rest);
  CString Set(const CString& rest);
  CString Edit(const CString& rest);

  CString name_, failure_, notes_;
  std::deque<Line> lines_;
  int number_ = 0;
  CString keys_;  // of a text step, still to be typed
  // The wait that got the first of them; activating the drawing may still have ended another one.
  std::optional<long> typedInto_;
  bool enterKeys_ = false;
  CString refusal_;
};

// Prints why something is refused. That fails the running script, unless its next step is `refused`.
void ReportRefusal(const CString& message);

struct ScriptResult {
  bool ok = false;
  CString message;  // why it failed, with line and prompt
  CString notes;
};
// Works steps in this process, without a window, until they end.
ScriptResult RunScript(const CString& steps, const CString& name = L"script");
// Reads a file; null, and why in message.
std::shared_ptr<Script> ReadScript(const std::string& path, CString& message);

// Further names for the step `set NAME value`: the layer that owns them adds a handler. It returns false for
// a name that it does not know and fills error for a value that it refuses.
using SettingHandler = bool (*)(const CString& name, const CString& value, CString& error);
void AddSettingHandler(SettingHandler handler);
// What that step does. Empty: done; else why not.
CString ChangeSetting(const CString& name, const CString& value);

const wchar_t* ScriptHelp();
