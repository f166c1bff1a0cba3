// Small services for the module's dialogs.
#pragma once

#include <utility>

#include "platform/package/modeless_dialog.h"

// Shows a modeless dialog beside the prompts of its command, which keep the keyboard. False: it cannot be
// made.
bool OpenBesidePrompts(CModelessDialog& dialog, UINT templateId);
// A dialog beside the prompts of its command. What the user does there that they do not know cancels the one
// that waits, and the command takes the event.
class PromptDialog : public CModelessDialog {
 public:
  // Closed: the command ends. Restart: it begins anew with other options. Refresh: so it does, after serving
  // the dialog.
  enum class Event { None, Closed, Restart, Refresh };
  using CModelessDialog::CModelessDialog;
  // A new dialog holds Restart, with which a loop over Take begins; a command that begins by itself calls
  // Begin instead. Before either only closing cancels: other options are in time still.
  void Begin() { Take(); }
  Event Take() { return event_ == Event::Closed ? event_ : std::exchange(event_, Event::None); }
  bool HasEvent() const { return event_ != Event::None; }

 protected:
  void Cancel(Event event);  // once until the event is taken: a second Escape would end the command
  void Restart() { Cancel(Event::Restart); }
  void OnCancel() override;

 private:
  Event event_ = Event::Restart;
};
// Message boxes with the program's name. Ask: whether the user agrees.
void Tell(CWnd& owner, const wchar_t* text, UINT icon = 0);
bool Ask(CWnd& owner, const wchar_t* question);
int SaveAndDestroyWindow(CWnd* dialog);    // takes the fields first; result of DestroyWindow
LRESULT HeightOnlyNcHitTest(LRESULT hit);  // for dialogs that are resized in height only
void OffsetDlgItemY(CWnd* dialog, int controlId, double shift);  // whole pixels, cut towards zero
// Asks in the drawing for a length on paper, offering the present one; the dialog steps aside. Result code of
// the input. asksAgain: Esc does not end it.
int PickPaperLength(LumCAcUiDialog& dialog, const wchar_t* prompt, CString& length, bool asksAgain = false);
void WidenToShow(CWnd* dialog, int controlId);  // when the control lies beyond the right edge
// Paints a small picture of the package over a control: "LIBRARY(NAME)". The control's next painting of its
// own wipes it off.
void PaintSlide(CWnd& control, const wchar_t* slide, COLORREF ground);
// The same for pictures of which one is chosen: that one has a red frame.
void PaintChoice(CWnd& dialog, int controlId, const wchar_t* slide, bool isChosen);
COLORREF DrawingGround();  // behind model space
void PopResourceHandle();
// Answers a toolbar's question for a tip with the module's text of the button's id, or of another one. FALSE:
// the question is not about a button.
BOOL GiveTipText(NMHDR* question, LRESULT* result, UINT textId = 0);

// Makes the module's resources current for a scope: dialogs are created inside one.
class ModuleResources {
 public:
  ModuleResources();
  ~ModuleResources() { PopResourceHandle(); }
  ModuleResources(const ModuleResources&) = delete;
};

// For an option chosen beside a prompt that does not know it: the prompt is cancelled, and by this mark the
// command sees that it has to begin anew.
class RestartMark {
 public:
  void Set();  // cancels once until the next Clear: a second Escape would end the command
  void Clear() { isSet_ = false; }  // where the command begins
  bool IsSet() const { return isSet_; }

 private:
  bool isSet_ = false;
};
