// Scripts: what a user does, one step a line, # for comments. `vek --help` lists the steps; ScriptHelp has
// the text.
#pragma once

#include <deque>

#include "platform/host/geometry_values.h"
#include "platform/windows/text.h"

class Script {
 public:
  // name stands in messages: a file, or the name of a test.
  Script(const CString& name, const CString& steps);

  // Works the next step for a waiting call or the idle loop. False when there is none left.
  bool Step();
  // The same for a modal dialog, which takes only dlg, box, file and set.
  bool StepModal();
  bool TakeBoxAnswer(int& buttonId);
  bool TakeFileAnswer(CString& path);

  // Ends the script with a message that names file and line and the prompt that waits.
  void Fail(const CString& message);
  bool HasFailed() const { return !failure_.IsEmpty(); }
  const CString& Failure() const { return failure_; }
  // What the run reports besides: boxes without an answer.
  const CString& Notes() const { return notes_; }

 private:
  struct Line {
    int number;
    CString text;
  };
  CString name_, failure_, notes_;
  std::deque<Line> lines_;
  int number_ = 0;
};

struct ScriptResult {
  bool ok = false;
  CString message;  // why it failed, with line and prompt
};
// Runs steps in this process until they end, headless: tests use it.
ScriptResult RunScript(const CString& steps, const CString& name = L"script");

// What the step `set NAME value` can change besides system variables: each layer adds its own handler. It
// returns false for a name that it does not know, and fills `error` for a value that it refuses.
using SettingHandler = bool (*)(const CString& name, const CString& value, CString& error);
void AddSettingHandler(SettingHandler handler);

const wchar_t* ScriptHelp();
