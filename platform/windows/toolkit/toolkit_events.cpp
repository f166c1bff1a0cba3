// Between the toolkit's events and messages: the user's events become messages, and messages that nobody
// handled become events of the widget again.
#include <QApplication>
#include <QClipboard>
#include <QKeyEvent>
#include <QLineEdit>
#include <QMouseEvent>
#include <QPointingDevice>
#include <QProxyStyle>
#include <QRegularExpression>
#include <QStyleOption>
#include <QWheelEvent>
#include <map>

#include "platform/windows/toolkit/input.h"
#include "platform/windows/window/drawing_link.h"

namespace {

// Carries input both ways between the toolkit and the message layer. A filter on the application
// catches the user's events, notes keys and modifiers, and passes them on as mouse, key and
// character messages, mostly keeping the event from the widget. ForwardMouse and ForwardKey go the
// other way and build new events for the widget of a window. While they send, this flag is set, so
// that the filter does not turn the same input into messages again. StartInput installs the filter
// and needs the application object to exist.
bool forwarding = false;  // these events are messages already
// The first is true while an input method shows unfinished text. The second says that such text
// vanished without anything being committed, and is never set while the first is.
bool isComposing = false, isTakenBack = false;

struct KeyName {
  int virtualKey, qt;
};
// Read in both directions: VirtualKeyOf looks for the toolkit's key, ForwardKey for the virtual
// key and takes the first match. Two toolkit keys may share a virtual key, as Return and Enter do.
// Letters, digits and function keys are computed instead.
const KeyName kKeys[] = {
    {VK_BACK, Qt::Key_Backspace},  {VK_TAB, Qt::Key_Tab},
    {VK_TAB, Qt::Key_Backtab},     {VK_RETURN, Qt::Key_Return},
    {VK_RETURN, Qt::Key_Enter},    {VK_ESCAPE, Qt::Key_Escape},
    {VK_SPACE, Qt::Key_Space},     {VK_PRIOR, Qt::Key_PageUp},
    {VK_NEXT, Qt::Key_PageDown},   {VK_END, Qt::Key_End},
    {VK_HOME, Qt::Key_Home},       {VK_LEFT, Qt::Key_Left},
    {VK_UP, Qt::Key_Up},           {VK_RIGHT, Qt::Key_Right},
    {VK_DOWN, Qt::Key_Down},       {VK_INSERT, Qt::Key_Insert},
    {VK_DELETE, Qt::Key_Delete},   {VK_SHIFT, Qt::Key_Shift},
    {VK_CONTROL, Qt::Key_Control}, {VK_MENU, Qt::Key_Alt},
    {VK_OEM_COMMA, Qt::Key_Comma}, {VK_OEM_PERIOD, Qt::Key_Period},
    {VK_OEM_MINUS, Qt::Key_Minus}, {VK_OEM_1, Qt::Key_Semicolon},
    {VK_OEM_2, Qt::Key_Slash},     {VK_OEM_3, Qt::Key_QuoteLeft},
};

// Built from the noted key state, not from the toolkit's, so a forwarded event agrees with what
// message handlers see. A negative state means that the key is held.
Qt::KeyboardModifiers Modifiers() {
  Qt::KeyboardModifiers modifiers;
  if (GetKeyState(VK_SHIFT) < 0) modifiers |= Qt::ShiftModifier;
  if (GetKeyState(VK_CONTROL) < 0) modifiers |= Qt::ControlModifier;
  if (GetKeyState(VK_MENU) < 0) modifiers |= Qt::AltModifier;
  return modifiers;
}

// Sets all three keys, also to released, so a release that the program did not get is made good by
// the next event.
void NoteModifiers(Qt::KeyboardModifiers modifiers) {
  SetKeyState(VK_SHIFT, modifiers & Qt::ShiftModifier);
  SetKeyState(VK_CONTROL, modifiers & Qt::ControlModifier);
  SetKeyState(VK_MENU, modifiers & Qt::AltModifier);
}

int ButtonKey(Qt::MouseButton button) {
  return button == Qt::LeftButton ? VK_LBUTTON : button == Qt::RightButton ? VK_RBUTTON : VK_MBUTTON;
}

// Copied cells end with a line break, which nobody would see in a field of one line.
bool PasteOnOneLine(QWidget* widget, const QKeyEvent& key) {
  // Null for anything but a field of one line, which then pastes in its own way.
  auto* const line = qobject_cast<QLineEdit*>(widget);
  const auto keys = key.keyCombination();
  if (!line || line->isReadOnly() || (keys != (Qt::CTRL | Qt::Key_V) && keys != (Qt::SHIFT | Qt::Key_Insert)))
    return false;
  // A run of tabs and line breaks counts as one break, since \v stands for any vertical space in
  // these expressions.
  static const QRegularExpression breaks("[\\t\\v]+");
  const QString text = QGuiApplication::clipboard()->text();
  if (!text.contains(breaks)) return false;
  // To undo it leaves what was typed before and after it.
  const auto endStep = [line] {
    const int caret = line->cursorPosition();
    line->home(false);
    line->setCursorPosition(caret);
  };
  // Moving the caret would drop a selection, which the insertion below has to replace.
  if (!line->hasSelectedText()) endStep();
  // Empty parts are left out, so the break at the end adds no blank: two cells "a" and "b" with a
  // tab between and a line break behind become "a b".
  line->insert(text.split(breaks, Qt::SkipEmptyParts).join(' '));
  endStep();
  return true;
}

class InputFilter : public QObject {
 public:
  using QObject::QObject;
  // True keeps an event from its object. Composing is noted before the test for widgets, because
  // the toolkit's windows get some events that no widget sees.
  bool eventFilter(QObject* object, QEvent* event) override {
    if (event->type() == QEvent::InputMethod) NoteInput(*static_cast<QInputMethodEvent*>(event));
    // The toolkit's window gets these before the focus leaves a widget.
    if (event->type() == QEvent::FocusAboutToChange || event->type() == QEvent::MouseButtonPress)
      ForgetTakenBack();
    QWidget* widget = object->isWidgetType() ? static_cast<QWidget*>(object) : nullptr;
    if (!widget) return false;
    if (event->type() == QEvent::Paint) {
      bool replaced = false;
      // If the layer has painted the widget, the toolkit's own painting must not follow, so the
      // event ends here.
      Guarded([&] { replaced = PaintByHand(widget); });
      return replaced;
    }
    if (event->type() == QEvent::Resize || event->type() == QEvent::Move)
      if (NativeWindow* window = WindowOf(widget); window && window->widget == widget) window->WidgetMoved();
    if (event->type() == QEvent::ScreenChangeInternal)  // all dots may have another size there
      if (NativeWindow* window = WindowOf(widget); window && window->widget == widget)
        window->Invalidate(true);
    if (event->type() == QEvent::Leave)
      if (NativeWindow* window = WindowOf(widget); window && window->frame == widget) Guarded(PointerLeft);
    // The open composition is committed before the press becomes a message. Only presses from the
    // user count, not forwarded ones.
    if (event->type() == QEvent::MouseButtonPress && event->spontaneous()) FinishComposing();
    // Keys of dialogs come back from their messages; file dialogs have none.
    if (event->type() == QEvent::KeyPress && (forwarding || !WindowOf(widget)) &&
        PasteOnOneLine(widget, *static_cast<QKeyEvent*>(event)))
      return true;
    // Input methods send their events themselves.
    if (event->type() != QEvent::InputMethod && (!event->spontaneous() || forwarding)) return false;
    // Reached by events that come from the user or an input method and are not being forwarded. If
    // Take handles one, the widget does not get it.
    bool done = false;
    Guarded([&] { done = Take(widget, event); });
    return done;
  }

 private:
  static bool Take(QWidget* widget, QEvent* event) {
    NativeWindow* window = WindowOf(widget);
    if (IsMainWindow(window) && (event->type() == QEvent::Move || event->type() == QEvent::Resize))
      FollowMainWindows();
    // In file dialogs the toolkit moves the focus, by these keys.
    if (!window && event->type() == QEvent::ShortcutOverride) {
      const auto& key = *static_cast<QKeyEvent*>(event);
      // Backtab and the keypad's Enter are covered as well, as they share these virtual keys.
      const int which = VirtualKeyOf(key);
      if (which == VK_TAB || which == VK_RETURN || key.modifiers() & Qt::AltModifier) ForgetTakenBack();
    }
    // The program's own windows listen to the toolkit themselves; the layer sees what happens on their
    // children.
    if (!window || (window->IsInside(MainFrame()->Native()) && IsMainWindow(window))) return false;
    // True below means that the event has become a message or is dropped; false lets the widget
    // have it too.
    switch (event->type()) {
      case QEvent::MouseButtonPress:
      case QEvent::MouseButtonRelease:
      case QEvent::MouseButtonDblClick:
      case QEvent::MouseMove:
        return TakeMouse(*window, *static_cast<QMouseEvent*>(event));
      case QEvent::Wheel:
        return TakeWheel(*window, *static_cast<QWheelEvent*>(event));
      case QEvent::ShortcutOverride:
        // Accepting this makes the toolkit send the key as an ordinary press instead of running a
        // shortcut, so TakeKey gets it next.
        event->accept();
        return true;
      case QEvent::KeyPress:
      case QEvent::KeyRelease:
        return TakeKey(*window, *static_cast<QKeyEvent*>(event));
      case QEvent::InputMethod:
        return TakeComposed(*window, *widget, *static_cast<QInputMethodEvent*>(event));
      case QEvent::ContextMenu:
        // Dropped, as the right button already arrives as messages of its own.
        return true;
      case QEvent::Close:
        if (widget != window->frame) return false;
        // An ignored close leaves the window open; whether it goes is up to the handler of
        // WM_CLOSE.
        event->ignore();
        window->Send(WM_CLOSE);
        return true;
      case QEvent::Move:  // by the window manager
        // Only for a visible top window, so that moves of a hidden frame do not change the stored
        // place. The size is kept.
        if (widget == window->frame && window->IsTop() && widget->isVisible()) {
          const QPoint at = widget->pos();
          window->place.MoveToXY(at.x(), at.y());
        }
        return false;
      default:
        return false;
    }
  }

  static bool TakeMouse(NativeWindow& window, const QMouseEvent& mouse) {
    const QPoint at = mouse.globalPosition().toPoint();
    // Noted before the message goes out, so that a handler asking for Shift or Ctrl gets the state
    // at this event.
    NoteModifiers(mouse.modifiers());
    const int key = ButtonKey(mouse.button());
    const bool left = key == VK_LBUTTON, right = key == VK_RBUTTON;
    UINT message = WM_MOUSEMOVE;
    if (mouse.type() == QEvent::MouseButtonPress)
      message = left ? WM_LBUTTONDOWN : right ? WM_RBUTTONDOWN : WM_MBUTTONDOWN;
    if (mouse.type() == QEvent::MouseButtonRelease)
      message = left ? WM_LBUTTONUP : right ? WM_RBUTTONUP : WM_MBUTTONUP;
    if (mouse.type() == QEvent::MouseButtonDblClick) message = left ? WM_LBUTTONDBLCLK : WM_RBUTTONDBLCLK;
    // Goes out with the top window and the position on the screen, not with the widget that the
    // toolkit chose.
    MouseInput(window.Top(), message, CPoint(at.x(), at.y()));
    return true;
  }

  static bool TakeWheel(NativeWindow& window, const QWheelEvent& wheel) {
    const QPoint at = wheel.globalPosition().toPoint();
    NoteModifiers(wheel.modifiers());
    // A notch is 120 in both worlds, so the angle needs no conversion. Only the vertical part is
    // passed on.
    MouseInput(window.Top(), WM_MOUSEWHEEL, CPoint(at.x(), at.y()), wheel.angleDelta().y());
    return true;
  }

  static bool TakeKey(NativeWindow& window, const QKeyEvent& key) {
    NoteModifiers(key.modifiers());
    if (key.type() == QEvent::KeyRelease) {
      // A release goes to whatever has the focus now, and is dropped if nothing has. The widget
      // does not see it in either case.
      if (auto* focus = Layer().focus)
        QueueInput({focus->object, WM_KEYUP, WPARAM(VirtualKeyOf(key)), 1, 0, {}});
      return true;
    }
    // The toolkit may give keys to another window than the active one: the user changed windows by the
    // desktop's means. Under a modal dialog they are that dialog's.
    if (Layer().active != window.Top() && window.IsUsable()) ActivateTop(window.Top(), WA_ACTIVE);
    std::wstring typed = key.text().toStdWString();
    // With Ctrl a sign is a shortcut; with Ctrl and Alt some keyboards write signs. Delete writes none.
    const bool isShortcut = GetKeyState(VK_CONTROL) < 0 && GetKeyState(VK_MENU) >= 0;
    // Ctrl+C brings the character 3, which lies below the blank and stays; ForwardKey makes it a
    // key with Ctrl again. Ctrl+1 brings a plain "1", which must not be typed and is cleared.
    if (typed == L"\x7f" || (isShortcut && typed >= L" ")) typed.clear();
    KeyInput(VirtualKeyOf(key), typed);
    return true;
  }

  // Composed characters arrive as typed ones; the composing itself stays with the widget. They belong to its
  // window, whatever has the focus by now, or to the box inside it that the first of them opened.
  static bool TakeComposed(NativeWindow& window, QWidget& widget, QInputMethodEvent& method) {
    const std::wstring typed = ComposedText(method).toStdWString();
    // Without committed text there is only unfinished text to show, which is left to the widget.
    if (typed.empty()) return false;
    const KeepWindows keep;
    // The widget gets the event without the committed text, so it can update what it shows as
    // unfinished without inserting the characters a second time. The filter sees this event again,
    // finds nothing committed and lets it pass.
    method.setCommitString({});
    QCoreApplication::sendEvent(&widget, &method);
    for (wchar_t character : typed) {
      // Asked anew for each character, because the focus may change between them.
      const auto* const focus = Layer().focus;
      const auto& taker = focus && focus->IsInside(&window) ? *focus : window;
      QueueInput({taker.object, WM_CHAR, WPARAM(character), 1, 0, {}});
    }
    return true;
  }
};

}  // namespace

// Modifiers come with any input event, position and buttons only with those of a pointer.
void NoteInput(const QInputEvent& event) {
  NoteModifiers(event.modifiers());
  if (!event.isPointerEvent()) return;
  const auto& pointer = static_cast<const QSinglePointEvent&>(event);
  const QPoint at = pointer.globalPosition().toPoint();
  SetPointer(at.x(), at.y());
  // All three buttons are set from those now held, so a release that went elsewhere does not leave
  // one stuck.
  for (const auto button : {Qt::LeftButton, Qt::RightButton, Qt::MiddleButton})
    SetKeyState(ButtonKey(button), pointer.buttons() & button);
}

void NoteInput(const QInputMethodEvent& method) {
  // The old value is needed below, hence the exchange.
  const bool wasComposing = std::exchange(isComposing, !method.preeditString().isEmpty());
  // Unfinished text that ends with a commit gives false, unfinished text that just disappears
  // gives true. Further empty events leave it true until text is composed or committed again, or
  // ForgetTakenBack is called.
  isTakenBack = !isComposing && method.commitString().isEmpty() && (wasComposing || isTakenBack);
}

bool IsTakenBack() {
  return isTakenBack;
}
void ForgetTakenBack() {
  // Resets the input method only if text was taken back, so a running composition is not
  // disturbed. The flag is cleared first, as the reset may bring new events here.
  if (std::exchange(isTakenBack, false)) QGuiApplication::inputMethod()->reset();
}

// The first call cannot discard open text, as nothing is being composed while its flag is set. The
// commit then delivers the text, and only after that comes the reset.
void FinishComposing() {
  ForgetTakenBack();
  QGuiApplication::inputMethod()->commit();
  QGuiApplication::inputMethod()->reset();  // some input methods wait for it
}

// Turns full-width letters, digits and the full stop into plain ones, so that a full-width 1 works
// in a field for numbers. Other full-width signs, such as the comma, stay. The tag is tested first
// because a character without a decomposition has no first sign to read.
QString ComposedText(const QInputMethodEvent& event) {
  QString text = event.commitString();
  for (QChar& sign : text)
    if (sign.decompositionTag() == QChar::Wide)
      if (const QChar plain = sign.decomposition()[0]; plain == '.' || plain.isLetterOrNumber()) sign = plain;
  return text;
}

int VirtualKeyOf(const QKeyEvent& event) {
  const int key = event.key();
  // Has to come before the digits below, or the keypad's 5 would pass for the 5 of the upper row.
  // Keys of the pad not named here, such as Enter, go on to the table.
  if (event.modifiers() & Qt::KeypadModifier) {
    if (key >= Qt::Key_0 && key <= Qt::Key_9) return VK_NUMPAD0 + key - Qt::Key_0;
    if (key == Qt::Key_Asterisk) return VK_MULTIPLY;
    if (key == Qt::Key_Plus) return VK_ADD;
    if (key == Qt::Key_Minus) return VK_SUBTRACT;
    if (key == Qt::Key_Period) return VK_DECIMAL;
    if (key == Qt::Key_Slash) return VK_DIVIDE;
  }
  // Letters and digits have the same codes on both sides, that of the capital letter or the digit.
  if (key >= Qt::Key_A && key <= Qt::Key_Z) return key;
  if (key >= Qt::Key_0 && key <= Qt::Key_9) return key;
  if (key >= Qt::Key_F1 && key <= Qt::Key_F24) return VK_F1 + key - Qt::Key_F1;
  for (const auto& name : kKeys)
    if (name.qt == key) return name.virtualKey;
  // As a last resort the typed character decides; a key that types nothing gives 0.
  return event.text().isEmpty() ? 0 : VirtualKeyOf(event.text().at(0).unicode());
}

int VirtualKeyOf(wchar_t character) {
  // Small letters lie 32 above the capitals, whose codes are the virtual keys: a is 97 and gives
  // 65.
  if (character >= L'a' && character <= L'z') return character - 32;
  // Backspace, Tab, Return and Escape have the same number as character and as virtual key.
  if ((character >= L'A' && character <= L'Z') || (character >= L'0' && character <= L'9') ||
      character == L' ' || character == 8 || character == 9 || character == 13 || character == 27)
    return character;
  // Characters that share a key give the same code: plus and equals do, and the asterisk gives the
  // 8, above which it stands on a US keyboard.
  static const std::map<wchar_t, int> marks = {
      {L',', VK_OEM_COMMA}, {L'.', VK_OEM_PERIOD}, {L'-', VK_OEM_MINUS}, {L'`', VK_OEM_3}, {L'/', VK_OEM_2},
      {L';', VK_OEM_1},     {L'*', '8'},           {L'+', 0xBB},         {L'=', 0xBB}};
  const auto found = marks.find(character);
  return found == marks.end() ? 0xE5 : found->second;  // 0xE5: made by an input method
}

// Templates leave room for a box of 13 pixels and 3 before its label.
class DialogStyle : public QProxyStyle {
 public:
  DialogStyle() : QProxyStyle(QLatin1String("Fusion")) {}
  int pixelMetric(PixelMetric metric, const QStyleOption* option, const QWidget* widget) const override {
    switch (metric) {
      case PM_IndicatorWidth:
      case PM_IndicatorHeight:
      case PM_ExclusiveIndicatorWidth:
      case PM_ExclusiveIndicatorHeight:
        return 13;
      case PM_CheckBoxLabelSpacing:
      case PM_RadioButtonLabelSpacing:
        return 3;
      default:
        return QProxyStyle::pixelMetric(metric, option, widget);
    }
  }
  // Lists show the focus by a frame like that of fields, but as boxes do: only to who moves it by keys.
  void drawPrimitive(PrimitiveElement element, const QStyleOption* option, QPainter* painter,
                     const QWidget* widget) const override {
    // Both states must be set, so focus gained by a click draws the usual frame.
    const auto seen = State_HasFocus | State_KeyboardFocusChange;
    const bool asField = element == PE_Frame && (option->state & seen) == seen;
    QProxyStyle::drawPrimitive(asField ? PE_FrameLineEdit : element, option, painter, widget);
  }
};

void StartInput() {
  static bool started = false;
  // Later calls do nothing; a second filter would handle each event twice.
  if (std::exchange(started, true)) return;
  qApp->setStyle(new DialogStyle);
  // Installed on the application, it sees events before the objects they are for. The application
  // is its parent and also owns the style.
  qApp->installEventFilter(new InputFilter(qApp));
}

bool HasScreen() {
  return qApp->platformName() != QLatin1String("offscreen");
}

void NativeWindow::ForwardMouse(UINT message, WPARAM wParam, LPARAM lParam) {
  if (!widget) return;
  // A wheel message carries a position on the screen, the others one in the client area. With the
  // origin at 100, 50 a click at 10, 5 becomes 110, 55 globally and 10, 5 locally, as does a wheel
  // message that says 110, 55.
  QPoint global(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
  const CPoint origin = ClientOrigin();
  if (message != WM_MOUSEWHEEL) global += QPoint(origin.x, origin.y);
  const QPoint local = global - QPoint(origin.x, origin.y);
  // From press to release the same widget gets the mouse, also when the pointer has left it, as
  // dragging needs.
  QWidget* inner = pressed_;
  if (!inner) {
    inner = widget->childAt(local);
    // A child that belongs to another native window is not served from here; the window's own
    // widget takes its place.
    if (!inner || WindowOf(inner) != this) inner = widget;
  }
  const QPointF at = inner->mapFrom(widget, local);
  Qt::MouseButtons buttons;
  if (wParam & MK_LBUTTON) buttons |= Qt::LeftButton;
  if (wParam & MK_RBUTTON) buttons |= Qt::RightButton;
  const auto send = [&](QEvent& event) {
    // The old value is put back afterwards, since a handler may forward again while this event is
    // being sent.
    const bool old = std::exchange(forwarding, true);
    QCoreApplication::sendEvent(inner, &event);
    forwarding = old;
  };
  if (message == WM_MOUSEWHEEL) {
    // The upper half is signed: 0xFF88 means -120, a notch towards the user.
    const int delta = static_cast<int16_t>(HIWORD(wParam));
    QWheelEvent event(at, global, {}, QPoint(0, delta), buttons, Modifiers(), Qt::NoScrollPhase, false);
    send(event);
    return;
  }
  QEvent::Type type = QEvent::MouseMove;
  Qt::MouseButton button = Qt::NoButton;
  if (message == WM_LBUTTONDOWN) type = QEvent::MouseButtonPress, button = Qt::LeftButton;
  if (message == WM_LBUTTONDBLCLK) type = QEvent::MouseButtonDblClick, button = Qt::LeftButton;
  if (message == WM_LBUTTONUP) type = QEvent::MouseButtonRelease, button = Qt::LeftButton;
  if (message == WM_RBUTTONDOWN) type = QEvent::MouseButtonPress, button = Qt::RightButton;
  if (message == WM_RBUTTONUP) type = QEvent::MouseButtonRelease, button = Qt::RightButton;
  if (type == QEvent::MouseButtonPress || type == QEvent::MouseButtonDblClick) {
    pressed_ = inner;
    // The toolkit expects the held buttons to include the one just pressed and, further down, to
    // lack the one just released.
    buttons |= button;
  }
  if (type == QEvent::MouseButtonRelease) {
    // Cleared before the event is sent, so a message forwarded from its handler looks for the
    // widget afresh; this release still goes to the old one.
    pressed_ = nullptr;
    buttons &= ~Qt::MouseButtons(button);
  }
  // A device of its own: on that of the user the toolkit would lose count of double clicks.
  static const auto* const device = new QPointingDevice(
      QString(), 1, QInputDevice::DeviceType::Mouse, QPointingDevice::PointerType::Generic,
      QInputDevice::Capability::Position, 1, 3, {}, {}, qApp);
  QMouseEvent event(type, at, global, button, buttons, Modifiers(), device);
  send(event);
}

// Characters and keys come as separate messages, and each key must reach the widget by only one of
// them. Keys that type something are taken from WM_CHAR, the others from the key message.
void NativeWindow::ForwardKey(UINT message, WPARAM wParam) {
  if (!widget) return;
  int key = 0;
  QString typed;
  auto modifiers = Modifiers();
  if (message == WM_CHAR) {
    if (wParam == 8) {
      key = Qt::Key_Backspace;
    } else if (wParam == 13) {
      key = Qt::Key_Return;
    } else if (wParam < 32) {
      if (wParam == 27 || wParam == 9) return;
      // Control characters count from A: 3 gives Key_A + 2, which is C, and Ctrl is added even if
      // it is no longer held.
      key = Qt::Key_A + static_cast<int>(wParam) - 1;
      modifiers |= Qt::ControlModifier;
    } else {
      const wchar_t character = static_cast<wchar_t>(wParam);
      typed = QString::fromWCharArray(&character, 1);
      // Some keyboards write signs with Ctrl and Alt; with Ctrl left in, such a sign could be
      // taken for a shortcut instead of text.
      modifiers &= ~Qt::ControlModifier;
    }
  } else {
    for (const auto& name : kKeys)
      if (name.virtualKey == static_cast<int>(wParam)) {
        key = name.qt;
        break;
      }
    if (wParam >= VK_F1 && wParam < VK_F1 + 24) key = Qt::Key_F1 + static_cast<int>(wParam) - VK_F1;
    // Passing these on would enter them twice, once as a key and once as a character. Letters and
    // digits have no key here and end at the first test.
    if (!key || wParam == VK_BACK || wParam == VK_RETURN || wParam == VK_SPACE || wParam == VK_TAB ||
        wParam == VK_ESCAPE || wParam >= VK_OEM_1)
      return;  // comes as a character
  }
  QKeyEvent event(QEvent::KeyPress, key, modifiers, typed);
  const bool old = std::exchange(forwarding, true);
  // An event sent directly does not follow focus proxies by itself, so the widget that really
  // takes the keys is looked up first.
  QWidget* target = widget;
  while (target->focusProxy()) target = target->focusProxy();
  QCoreApplication::sendEvent(target, &event);
  forwarding = old;
}
