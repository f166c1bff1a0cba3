// How dialogs and the drawing editor know of each other. The editor lives in a higher layer, so it installs
// itself here; the dialogs never name it. Everything runs on one thread.
#pragma once

#include "platform/windows/base/text.h"

class CWnd;

// Implemented by the editor, called by dialogs and modal loops.
class DrawingLink {
 public:
  virtual ~DrawingLink() = default;

  // True while a prompt, selection or drag is open, covered or running.
  virtual bool IsWaiting() const = 0;
  // Appends posted text to the input queue; runs nothing.
  virtual void Post(const wchar_t* text) = 0;
  // The program runs without a user: scripts feed it.
  virtual bool IsHeadless() const = 0;

  // A modal dialog, message box or file dialog waits for input. Works the next script step that such a loop
  // may take (dlg, box, file, set) and returns true; false when there is none: the box then takes its default
  // button, the dialog Cancel. Throws nothing: an abort is reported by IsAborting.
  virtual bool StepModal() = 0;
  // A modal dialog, message box or file dialog begins to run: what waits below it is asked afresh afterwards.
  virtual void ModalBegins() {}
  // A command is being aborted: every modal loop ends at once with cancel.
  virtual bool IsAborting() const = 0;

  // The answer that the step after the opening one gives: button id of a message box with that text, path of
  // a file dialog. false: the script has none; the default button counts and the run reports it.
  virtual bool TakeBoxAnswer(const CString& text, int& buttonId) = 0;
  virtual bool TakeFileAnswer(CString& path) = 0;

  // A modeless dialog was closed by its box while a prompt was open; posted is what its handler posted
  // meanwhile.
  virtual void DialogClosed(const CString& posted) = 0;
  // The message filters of the editor see keys, mouse and wheel for frame, view and their children. True:
  // swallowed.
  virtual bool FilterMessage(MSG& message) = 0;
  // Appends to the transcript.
  virtual void Print(const wchar_t* text) = 0;
};

void SetDrawingLink(DrawingLink* link);  // null: no editor (tests of dialogs alone)
DrawingLink* GetDrawingLink();

// Called by the editor.
// Moves the activation from a modeless dialog to the main frame: the focused control loses the focus, the
// dialog gets WM_ACTIVATE 0, once. press: a button was pressed in the drawing; without it the dialog is asked
// first and may keep the focus (the result is false then).
bool ActivateDrawing(bool press);
// Works one action of a script step "dlg ID action" (dialog_driver.h lists them). Returns an empty text, or
// what went wrong.
CString WorkDialog(const CString& id, const CString& action);
bool IsDialogAction(const CString& word);  // the word that begins an action
// Number and title of each dialog that shows, and of its page in front: "1022 引出标注".
CString OpenDialogNames();
// To be called with every text that is appended to the input queue: a closed dialog tells with DialogClosed
// what its handler posted.
void NotePosted(const wchar_t* text);
// While a prompt waits in a window: delivers what the toolkit and the dialogs have, waiting for it when told
// to.
void PumpWindows(bool wait);
// The pointer and the keys that a script moves; GetCursorPos and GetKeyState answer them.
void SetPointer(int screenX, int screenY);
void SetKeyState(int key, bool down);
// Types a key into the edit box that lies over the drawing view and has the focus. False: there is none.
bool TypeOverDrawing(int key, const wchar_t* characters);
int VirtualKeyOf(wchar_t character);
