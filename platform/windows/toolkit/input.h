// Input as messages: what the toolkit, a script or a test makes takes the same way. Only for sources of this
// folder.
#pragma once

#include <string>

#include "platform/windows/toolkit/native_window.h"
#include "platform/windows/window/drawing_link.h"

class QInputEvent;
class QInputMethodEvent;
class QKeyEvent;

void QueueInput(const MSG& message);  // delivered at once, unless a handler's own loop waits for it
// A mouse message at a screen point over a top-level window; the control there gets it, or who has the
// capture.
void MouseInput(NativeWindow* top, UINT message, CPoint screen, int wheel = 0);
void PointerLeft();                                      // it is over no window of this layer any more
void KeyInput(int key, const std::wstring& characters);  // to the control that has the focus
int VirtualKeyOf(const QKeyEvent& event);                // 0: none
// What an input method hands over. Digits, letters and points come plain: one slip of Shift+Space makes them
// wide.
QString ComposedText(const QInputMethodEvent& event);
// The word composed last vanished without being handed over. Some input methods still hand it over when the
// focus changes, unless it is forgotten before.
bool IsTakenBack();
void ForgetTakenBack();
void FinishComposing();  // it counts before what the user does next
// For who handles the toolkit's events itself: GetCursorPos, GetKeyState and IsTakenBack know of them
// afterwards.
void NoteInput(const QInputEvent& event);
void NoteInput(const QInputMethodEvent& event);
UINT MouseFlags();  // MK_ flags of buttons and keys that are down
NativeWindow* WindowAt(NativeWindow* top, CPoint screen);
// Input that is yet to come: a handler's own loop gets it when it waits.
void ComingInput(const std::function<void()>& input);
bool NextInput();                               // lets the next one come; false: there is none
void RestNow();                                 // the pointer has rested long enough for WM_MOUSEHOVER
bool HasScreen();                               // without one, popups are worked but not shown
void FollowMainWindows();                       // their place may have changed
bool IsMainWindow(const NativeWindow* window);  // frame or drawing view
bool PaintByHand(QWidget* widget);  // paints what was drawn by hand; true: instead of the widget's look
