// Dialogs: making them from a template, modal runs, keys, and their end.
#include "platform/windows/dialogs/dialog.h"

#include <QIcon>
#include <algorithm>
#include <cwctype>

#include "platform/windows/controls/controls.h"
#include "platform/windows/painting/images.h"
#include "platform/windows/toolkit/dialog_window.h"
#include "platform/windows/window/resources.h"

// Builds a dialog's window and controls from a template and runs it, modeless or modal, until it
// ends. Create and DoModal look the template up, CreateFrom and RunFrom are given one, and both
// ways meet in MakeWindow. EndDialog stores the code, sets ended_ and hides the window; the loop
// in RunFrom watches that flag, and the window is destroyed as RunFrom leaves. Keys enter through
// PreTranslateMessage and NavigateBy, which turns them into focus moves, clicks or commands.
// StepAside and ComeBack hide and restore a dialog while the main frame is in use.
IMPLEMENT_DYNAMIC(CDialog, CWnd)

BEGIN_MESSAGE_MAP(CDialog, CWnd)
ON_WM_CLOSE()
END_MESSAGE_MAP()

CDialog::~CDialog() {
  if (Native()) DestroyNative(Native());
}

BOOL CDialog::Create(UINT templateId, CWnd* parent) {
  const DialogTemplate* layout = NeedDialogTemplate(templateId);
  return layout && CreateFrom(*layout, parent);
}

BOOL CDialog::CreateFrom(const DialogTemplate& layout, CWnd* parent) {
  // One object holds one window at a time; a second Create fails while the first window exists.
  if (Native()) return FALSE;
  ended_ = false;
  return MakeWindow(layout, parent ? parent : parent_);
}

// Pixels for dialog units, halves up.
static int Across(int units) {
  // 7 units across are 42 / 4 = 10.5 pixels; with the 2 added this gives 44 / 4 = 11.
  return (units * 6 + 2) / 4;
}
static int Down(int units) {
  return (units * 12 + 4) / 8;
}

static void AddControls(DialogWindow* window, const DialogTemplate& layout) {
  for (const ControlTemplate& control : layout.controls) {
    const RECT& at = control.place;
    // In a template right and bottom hold width and height. The far edge is converted as a sum, so
    // controls that touch in units also touch in pixels: left 7 and width 7 give 11 to 21, where
    // the next control at 14 begins.
    const CRect place(Across(at.left), Down(at.top), Across(at.left + at.right), Down(at.top + at.bottom));
    NativeWindow::Making part{nullptr, window, control.style | WS_CHILD, control.id, control.text, place};
    part.imageId = control.imageId;
    NativeWindow* made = MakeControl(control.kind, part);
    // An unknown kind is reported and skipped; the rest of the dialog is still made.
    if (!made) {
      ReportResource(FormatText(L"对话框 %d：未知的控件类型 %S。", {layout.id, control.kind.c_str()}));
      continue;
    }
    // With several such buttons the last one in the template becomes the default.
    if (control.kind == "Button" && (control.style & BS_TYPEMASK) == BS_DEFPUSHBUTTON)
      window->defaultButton = control.id;
    if (made->visible) made->Show(true);
  }
}

bool CDialog::MakeWindow(const DialogTemplate& layout, CWnd* parent) {
  if (!parent || !parent->Native()) parent = MainFrame();
  templateId_ = static_cast<UINT>(layout.id);
  CPoint corner(Across(layout.size.left), Down(layout.size.top));
  // A child page stays at its place within the parent; other dialogs are placed from the corner of
  // the drawing view, 24 pixels in.
  if (!(layout.style & WS_CHILD)) corner = corner + DrawingView()->Native()->ClientOrigin() + CPoint(24, 24);
  NativeWindow::Making making{this,           parent->Native(),
                              layout.style,   layout.style & WS_CHILD ? layout.id : -1,
                              layout.caption, CRect(corner, CSize())};
  // A page inside another window is not modal, even when its object is run by RunFrom.
  making.modal = modal_ && !(layout.style & WS_CHILD);
  auto* window = new DialogWindow(making, CSize(Across(layout.size.right), Down(layout.size.bottom)));
  window->templateId = layout.id;
  window->shownFont = DialogFont(layout.font, layout.fontSize);
  window->widget->setFont(window->shownFont);
  AddControls(window, layout);
  CREATESTRUCT create{corner.x, corner.y, 0, 0, layout.style, parent, layout.caption.GetString()};
  // Sent after the controls are made, so that a handler of WM_CREATE can reach them. An answer of
  // -1 gives the window up.
  if (window->Send(WM_CREATE, 0, reinterpret_cast<LPARAM>(&create)) == -1) {
    DestroyNative(window);
    return false;
  }
  // Kept to see after OnInitDialog whether the class has moved the window itself.
  const CPoint before = window->place.TopLeft();
  const BOOL chooseFocus = OnInitDialog();
  // OnInitDialog may have destroyed the window; nothing below may touch it then.
  if (!Native()) return false;
  if (window->modal && window->place.TopLeft() == before) CenterWindow();  // unless the class chose a place
  // The first stop also gets the focus when OnInitDialog returned FALSE but no control has had it.
  if (chooseFocus || !Native()->lastFocus) SelectFirst();
  if (layout.style & WS_VISIBLE) ShowWindow(SW_SHOW);
  return true;
}

BOOL CDialog::OnInitDialog() {
  UpdateData(FALSE);
  return TRUE;
}

intptr_t CDialog::DoModal() {
  const DialogTemplate* layout = NeedDialogTemplate(templateId_);
  return layout ? RunFrom(*layout) : -1;
}

intptr_t CDialog::RunFrom(const DialogTemplate& layout) {
  if (Native()) return -1;
  // These must be set before MakeWindow, which reads modal_ and runs OnInitDialog, where EndDialog
  // may already be called. IDCANCEL remains the result when the window goes away without
  // EndDialog.
  modal_ = true;
  ended_ = false;
  result_ = IDCANCEL;
  // Declared before End, so that on leaving the window is destroyed first and the modal scope
  // closes after it.
  ModalScope scope;
  struct End {  // also when a command is aborted
    CDialog* dialog;
    ~End() {
      if (dialog->Native()) dialog->DestroyWindow();
    }
  } end{this};
  if (!MakeWindow(layout, parent_)) return -1;
  scope.Begin(Native());
  // When OnInitDialog has ended the dialog, it is not shown and the condition of the loop below is
  // already true.
  if (!ended_) ShowWindow(SW_SHOW);
  RunModal([this] { return ended_ || !Native(); }, [this] { CloseByBox(Native()); });
  return result_;
}

void CDialog::EndDialog(int code) {
  // The window is not destroyed here, as the handler that called may still use its controls.
  // RunFrom destroys a modal one; a modeless one stays hidden and can be shown again.
  result_ = code;
  ended_ = true;
  if (!Native()) return;
  Native()->Show(false);
  if (!modal_) DropActive(Native());
}

bool CDialog::WasDragged() const {
  // The cast holds because MakeWindow gives a dialog a DialogWindow.
  return Native() && static_cast<DialogWindow*>(Native())->dragged;
}

// Modal dialogs below one that has stepped aside would still keep the user from the drawing.
static void ShowModalFrames(bool on) {
  for (auto* top : Layer().tops)
    if (top->modal && top->visible) top->frame->setVisible(on);
}

void CDialog::StepAside() {
  NativeWindow* window = Native();
  // A second call would store the hidden state over the real one, so it is ignored while aside_ is
  // set.
  if (aside_ || !window) return;
  auto& layer = Layer();
  const bool active = layer.active == window;
  // Taken before anything changes below. The focus is kept as an object, for which ComeBack can
  // ask whether it still lives: the control that had it, the dialog itself, or null when another
  // window was active.
  aside_ = std::make_unique<Aside>(Aside{window->visible, MainFrame()->IsWindowEnabled() != FALSE,
                                         active && layer.focus ? layer.focus->object
                                         : active              ? this
                                                               : nullptr});
  window->Show(false);
  ShowModalFrames(false);
  MainFrame()->EnableWindow(TRUE);
  DropActive(window);
}

void CDialog::ComeBack(bool show) {
  // Moving the state out ends the stepping aside at once, so a second ComeBack does nothing.
  const auto aside = std::move(aside_);
  if (!aside) return;
  // The frame and the other modal dialogs are put back even when this dialog has ended or lost its
  // window meanwhile.
  if (!aside->frameEnabled) MainFrame()->EnableWindow(FALSE);
  ShowModalFrames(true);
  NativeWindow* window = Native();
  if (!window || ended_) return;
  if (show && aside->shown) window->Show(true);
  // The focus stays where it is when the dialog was not active, or when it was shown before and is
  // to stay hidden now.
  if (!aside->focus || (!show && aside->shown)) return;
  Layer().active = window;
  // The focused control may have been destroyed in the meantime; the dialog itself then takes the
  // focus.
  Layer().focus = IsAlive(aside->focus) ? aside->focus->Native() : window;
  FollowFocus();
}

void CDialog::OnOK() {
  if (UpdateData(TRUE)) EndDialog(IDOK);
}
void CDialog::OnCancel() {
  EndDialog(IDCANCEL);
}
void CDialog::OnClose() {
  OnCancel();
}

void CDialog::SetDefID(UINT id) {
  if (Native()) Native()->defaultButton = static_cast<int>(id);
}

void CDialog::SetIcon(HICON icon) {
  const QImage* image = ImageOfIcon(icon);
  if (Native()) Native()->frame->setWindowIcon(image ? QIcon(QPixmap::fromImage(*image)) : QIcon());
}

LRESULT CDialog::DefWindowProc(UINT message, WPARAM wParam, LPARAM lParam) {
  // A modeless dialog hidden by EndDialog counts as running again once it is shown.
  if (message == WM_SHOWWINDOW && wParam && !modal_) ended_ = false;
  return CWnd::DefWindowProc(message, wParam, lParam);
}

BOOL CDialog::OnCommand(WPARAM wParam, LPARAM lParam) {
  // The message map of the class goes first. Below, the whole wParam is compared, so its high word
  // must be 0, the code of a click; other notifications from a control with the id IDOK do not end
  // the dialog.
  if (CWnd::OnCommand(wParam, lParam)) return TRUE;
  if (wParam == IDOK)
    OnOK();
  else if (wParam == IDCANCEL)
    OnCancel();
  else
    return FALSE;
  return TRUE;
}

// Controls that Tab reaches, pages of tabs included.
static void TabStops(NativeWindow* window, std::vector<NativeWindow*>& stops) {
  for (auto* child : window->children) {
    if (child->IsTop() || !child->visible || !child->enabled) continue;
    // A page is not a stop itself; its own stops are put in at its place, so the order follows the
    // order of the children.
    if (dynamic_cast<DialogWindow*>(child))
      TabStops(child, stops);
    else if (child->IsTabStop())
      stops.push_back(child);
  }
}

static void FocusByKey(NativeWindow* to) {
  GiveFocus(to);
  if (auto* edit = dynamic_cast<CEdit*>(to->FocusTarget()->object)) edit->SetSel(0, -1);
}

// Where Tab goes, round and round; null: nowhere.
static NativeWindow* NextStop(NativeWindow* dialog, const NativeWindow* focus, bool back) {
  std::vector<NativeWindow*> stops;
  TabStops(dialog, stops);
  if (stops.empty()) return nullptr;
  // The focus may sit on a part inside a stop, which then counts as that stop.
  const auto at = std::find_if(stops.begin(), stops.end(),
                               [&](const NativeWindow* stop) { return focus && focus->IsInside(stop); });
  // Without a focused stop Tab enters at the front and Shift+Tab at the end. With stops A, B, C,
  // forward from C leads to A and back from A leads to C.
  if (at == stops.end()) return back ? stops.back() : stops.front();
  if (back) return at == stops.begin() ? stops.back() : *(at - 1);
  return at + 1 == stops.end() ? stops.front() : *(at + 1);
}

void CDialog::SelectFirst() {
  if (NativeWindow* first = NextStop(Native(), nullptr, false)) FocusByKey(first);
}

// Where arrows go: the next or previous control of the focused one's group; null: nowhere.
static NativeWindow* NextInGroup(NativeWindow* from, bool back) {
  const auto& all = from->parent->children;
  const int count = static_cast<int>(all.size());
  const int place = static_cast<int>(std::find(all.begin(), all.end(), from) - all.begin());
  // A group runs from the nearest control at or before this one with WS_GROUP up to the next one
  // that has it, or to the ends of the list.
  int first = place, last = place + 1;
  while (first > 0 && !(all[first]->style & WS_GROUP)) first--;
  while (last < count && !(all[last]->style & WS_GROUP)) last++;
  const int size = last - first;
  for (int step = 1; step < size; step++) {
    // Goes round within the group. With first 4, size 3 and place 6, the first step forward is 4 +
    // (2 + 1) % 3 = 4, and the first step back is 4 + (2 + 2) % 3 = 5. The loop ends before it
    // would come to the starting control again.
    auto* next = all[first + (place - first + (back ? size - step : step)) % size];
    if (next->visible && next->enabled && next->TakesFocus()) return next;
  }
  return nullptr;
}

static bool IsButton(const NativeWindow* control) {
  return dynamic_cast<const CButton*>(control->object);
}

// The button whose caption has the letter behind an &; null: none.
static NativeWindow* ButtonOf(NativeWindow* window, int letter) {
  for (auto* child : window->children) {
    if (child->IsTop() || !child->visible || !child->enabled) continue;
    // Controls inside a child are tried before the child itself.
    if (NativeWindow* inner = ButtonOf(child, letter)) return inner;
    if (!IsButton(child)) continue;
    const CString caption = child->Text();
    // Steps over the & and the character behind it, so that a doubled & is not taken for a mark:
    // in "A&&B &C" the search goes on at B and finds C.
    for (int at = 0; (at = caption.Find(L'&', at)) >= 0; at += 2)
      if (std::towupper(caption[at + 1]) == static_cast<wint_t>(letter)) return child;
  }
  return nullptr;
}

// From the first key that moves the focus on, every control shows that it has it.
static void ShowFocus(NativeWindow* dialog) {
  dialog->frame->window()->setAttribute(Qt::WA_KeyboardFocusChange);
}

bool CDialog::NavigateBy(int key) {
  // A focus in another window counts as none.
  NativeWindow* focus = Layer().focus && Layer().focus->IsInside(Native()) ? Layer().focus : nullptr;
  // A bare letter presses a button only where it cannot be meant as input: no focus, the dialog
  // itself or a button. With Alt it works from other controls too.
  const bool isForButtons = GetKeyState(VK_MENU) < 0 || !focus || focus == Native() || IsButton(focus);
  if (key >= 'A' && key <= 'Z' && isForButtons && GetKeyState(VK_CONTROL) >= 0) {
    NativeWindow* const button = ButtonOf(Native(), key);
    if (button) button->Send(BM_CLICK);
    // Without a matching button the key is not used up and goes on to the focused control.
    return button != nullptr;
  }
  // Asked before Tab, arrows, Enter and Esc get their meaning here, so a control can keep such a
  // key for itself.
  if (focus && focus->WantsKey(key)) return false;
  switch (key) {
    case VK_TAB:
      ShowFocus(Native());
      if (NativeWindow* next = NextStop(Native(), focus, GetKeyState(VK_SHIFT) < 0)) FocusByKey(next);
      return true;
    case VK_LEFT:
    case VK_UP:
    case VK_RIGHT:
    case VK_DOWN: {
      // Arrows are used up even when there is nowhere to go.
      if (!focus || focus == Native()) return true;
      ShowFocus(Native());
      NativeWindow* next = NextInGroup(focus, key == VK_LEFT || key == VK_UP);
      if (!next) return true;
      GiveFocus(next);
      // Moving the focus runs handlers that may destroy the control, so dead is tested first.
      // IsButton is needed as well, since the same low style bits mean something else in other
      // classes.
      if (!next->dead && (next->style & BS_TYPEMASK) == BS_AUTORADIOBUTTON && IsButton(next))
        next->Send(BM_CLICK);
      return true;
    }
    case VK_RETURN:
      PressDefault();
      return true;
    case VK_ESCAPE:
      PressCancel();
      return true;
    default:
      return false;
  }
}

void CDialog::PressCancel() {
  NativeWindow* cancel = Native()->Child(IDCANCEL);
  // A disabled cancel button blocks Esc; a missing one does not.
  if (cancel && !cancel->enabled) return;
  // A modal dialog gets the command of the cancel button, a modeless one goes the way of its close
  // box.
  if (modal_)
    SendMessage(WM_COMMAND, IDCANCEL, cancel ? reinterpret_cast<LPARAM>(cancel->object) : 0);
  else
    CloseByBox(Native());
}

void CDialog::PressDefault() {
  NativeWindow* const button = ButtonOfEnter(Native());
  // Without a button to press, the default id is sent as a command all the same. A disabled button
  // makes Enter do nothing.
  if (!button)
    SendMessage(WM_COMMAND, static_cast<WPARAM>(Native()->defaultButton));
  else if (button->enabled)
    button->Notify(BN_CLICKED);
}

BOOL CDialog::PreTranslateMessage(MSG* message) {
  // Pages leave keys to the dialog that holds them.
  if (message->message != WM_KEYDOWN || !Native() || !Native()->IsTop()) return FALSE;
  return NavigateBy(static_cast<int>(message->wParam));
}
