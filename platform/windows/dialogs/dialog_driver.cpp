// Dialogs worked by a script.
#include "platform/windows/dialogs/dialog_driver.h"

#include <QPixmap>
#include <algorithm>

#include "platform/windows/base/crt.h"
#include "platform/windows/controls/controls.h"
#include "platform/windows/controls/lists.h"
#include "platform/windows/controls/toolbars.h"
#include "platform/windows/dialogs/dialog.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/surroundings.h"
#include "platform/windows/toolkit/combo_window.h"
#include "platform/windows/toolkit/dialog_window.h"
#include "platform/windows/toolkit/input.h"
#include "platform/windows/toolkit/menus.h"
#include "platform/windows/toolkit/tips.h"

namespace {

// What went wrong, for the author of the script.
struct Refusal {
  std::wstring what;
};
// Ends the action by throwing; WorkDialog catches the Refusal and returns its text. Callers go on
// without an else, since this does not return.
template <class... Values>
[[noreturn]] void Refuse(const wchar_t* format, const Values&... values) {
  throw Refusal{FormatText(format, {FormatValue(values)...})};
}

// Splits an action at blanks and tabs and hands the words out in order; at is the next one.
// Whether a word stood in quotes is kept, because it changes the meaning: checked is a state for
// Expect, while "checked" is a text to compare.
struct Words {
  struct Word {
    CString text;
    bool quoted;
  };
  std::vector<Word> all;
  size_t at = 0;

  explicit Words(const CString& action) {
    for (int i = 0; i < action.GetLength();) {
      if (action[i] == L' ' || action[i] == L'\t') {
        i++;
        continue;
      }
      Word word{CString(), action[i] == L'"'};
      if (word.quoted) {
        for (i++; i < action.GetLength(); i++) {
          // Within quotes a doubled quote stands for one: "a""b" gives a"b. A single one ends the
          // word.
          if (action[i] == L'"' && action[i + 1] != L'"') break;
          if (action[i] == L'"') i++;
          // Only a backslash followed by n becomes a line end; before other characters it stays as
          // it is.
          if (action[i] == L'\\' && action[i + 1] == L'n') {
            word.text += L'\n';
            i++;
            continue;
          }
          word.text += action[i];
        }
        // Steps over the closing quote. When that is missing, the word has taken the rest of the
        // action.
        i++;
      } else {
        for (; i < action.GetLength() && action[i] != L' ' && action[i] != L'\t'; i++) word.text += action[i];
      }
      all.push_back(word);
    }
  }
  bool Has() const { return at < all.size(); }
  // The argument names what was expected and is used only for the message when the words have run
  // out.
  const Word& Next(const wchar_t* what) {
    if (!Has()) Refuse(L"%s is missing", what);
    return all[at++];
  }
  // Text that is no number gives 0, and Find does not match 0 against the id of a control.
  int Id() { return _wtoi(Next(L"the control's id").text); }
  CPoint Point() {
    const CString text = Next(L"a point").text;
    const int comma = text.Find(L',');
    if (comma < 0) Refuse(L"\"%s\" is no point x,y", text);
    // _wtoi stops at the comma, so "12,30" gives 12 and 30. No blank may follow the comma, since
    // it would begin a new word.
    return {_wtoi(text), _wtoi(text.Mid(comma + 1))};
  }
};

// A control of the dialog or of a page in front; or a button of a tool bar, then with its place.
struct Target {
  NativeWindow* window = nullptr;
  CRect area;  // client pixels
};
// Searches depth first and prefers a match that can be seen, since the same id may occur on
// several pages. A hidden match is kept as the answer for when no other turns up, so that callers
// can tell hidden from missing.
Target Find(NativeWindow* dialog, int id) {
  Target hidden;
  for (auto* child : dialog->children) {
    if (child->IsTop()) continue;
    if (child->id == id && id != 0) {
      Target found{child, CRect({0, 0}, child->ClientSize())};
      if (child->visible) return found;
      hidden = found;
    }
    if (auto* bar = dynamic_cast<CToolBarCtrl*>(child->object)) {
      CRect area;
      // A tool bar button has no window of its own, so the result is the bar with the rectangle of
      // that button.
      if (child->visible && bar->GetItemRect(bar->CommandToIndex(static_cast<UINT>(id)), area))
        return {child, area};
    }
    if (dynamic_cast<DialogWindow*>(child))
      if (const Target inner = Find(child, id); inner.window) {
        // IsShown and not visible: a control can be visible itself while its page is hidden.
        if (inner.window->IsShown()) return inner;
        hidden = inner;
      }
  }
  return hidden;
}
Target Need(NativeWindow* dialog, int id) {
  const Target found = Find(dialog, id);
  if (!found.window) Refuse(L"there is no control %d", id);
  return found;
}

// The mouse button left down by Press. It stays down until the next action, when Work releases it
// at the same point.
struct Held {
  CWnd* dialog = nullptr;
  CPoint at;
} held;

void Mouse(NativeWindow* dialog, UINT message, CPoint screen) {
  // Taken before the input, which may destroy the dialog; after that only the object can be asked
  // whether it is alive.
  CWnd* object = dialog->object;
  MouseInput(dialog, message, screen);
  if (IsAlive(object)) PumpWindows(false);
}

void NeedUsable(const NativeWindow* control) {
  if (!control->IsShown()) Refuse(L"control %d is hidden", control->id);
  if (!control->IsUsable()) Refuse(L"control %d is disabled", control->id);
}

// The screen point of a click on the control that comes next, where a user could make it.
CPoint Reach(NativeWindow* dialog, Words& words) {
  const Target target = Need(dialog, words.Id());
  NeedUsable(target.window);
  const CPoint inside =
      words.Has() && !words.all[words.at].quoted ? words.Point() : target.area.CenterPoint();
  const CPoint screen = target.window->ClientOrigin() + inside;
  NativeWindow* met = WindowAt(dialog, screen);
  // Refuses a point where another window would get the click. A transparent control is let
  // through, since the window found at the point need not be the control itself.
  if (!met->IsInside(target.window) && !target.window->IsTransparent())
    Refuse(L"control %d is covered by %d", target.window->id, met->id);
  return screen;
}

void Click(NativeWindow* dialog, CPoint screen, UINT down = WM_LBUTTONDOWN, UINT up = WM_LBUTTONUP) {
  CWnd* object = dialog->object;
  // The pointer moves there first, as it would by hand. Each of the three messages may close the
  // dialog, so the next is sent only while it lives.
  Mouse(dialog, WM_MOUSEMOVE, screen);
  if (IsAlive(object)) Mouse(dialog, down, screen);
  if (IsAlive(object)) Mouse(dialog, up, screen);
  // Cleared even when the dialog went away before the release, or the button would count as held
  // from then on.
  SetKeyState(VK_LBUTTON, false);
  SetKeyState(VK_RBUTTON, false);
}

void TypeText(const CString& text) {
  for (wchar_t character : text.Std()) {
    // A line end is typed as the Enter key, code 13.
    if (character == L'\n') character = 13;
    KeyInput(VirtualKeyOf(character), std::wstring(1, character));
    // Pumped after each character, so that its handlers have run before the next one. The keys go
    // to whatever has the focus by then.
    PumpWindows(false);
  }
}

int KeyOf(const CString& name) {
  static const std::pair<const wchar_t*, int> names[] = {
      {L"enter", VK_RETURN}, {L"esc", VK_ESCAPE},    {L"tab", VK_TAB},       {L"blank", VK_SPACE},
      {L"back", VK_BACK},    {L"delete", VK_DELETE}, {L"insert", VK_INSERT}, {L"home", VK_HOME},
      {L"end", VK_END},      {L"left", VK_LEFT},     {L"right", VK_RIGHT},   {L"up", VK_UP},
      {L"down", VK_DOWN},    {L"f2", VK_F2},         {L"f4", VK_F4}};
  for (const auto& [text, key] : names)
    if (name.CompareNoCase(text) == 0) return key;
  // Keys without a name are given by their code: 65 is the A key and 49 the digit 1. A letter
  // itself reads as 0 and is refused.
  const int key = _wtoi(name);
  if (!key) Refuse(L"unknown key \"%s\"", name);
  return key;
}

void PressKey(NativeWindow*, Words& words) {
  const int key = KeyOf(words.Next(L"the key").text);
  bool control = false, shift = false;
  // The rest of the line is read as modifiers; words other than ctrl and shift have no effect.
  while (words.Has()) {
    const CString with = words.Next(L"").text;
    control |= with == L"ctrl";
    shift |= with == L"shift";
  }
  SetKeyState(VK_CONTROL, control);
  SetKeyState(VK_SHIFT, shift);
  // The character that comes with the key. For key 65 it is 65 + 32 = 97, "a"; with shift 65, "A";
  // with ctrl 65 - 64 = 1. Keys such as the arrows bring none.
  std::wstring typed;
  if (key == VK_BACK || key == VK_TAB || key == VK_RETURN || key == VK_ESCAPE || key == VK_SPACE ||
      (key >= '0' && key <= '9'))
    typed = static_cast<wchar_t>(key);
  else if (key >= 'A' && key <= 'Z')
    typed = static_cast<wchar_t>(control ? key - 64 : shift ? key : key + 32);
  KeyInput(key, typed);
  PumpWindows(false);
  // Released again, or the modifiers would still hold for the next action.
  SetKeyState(VK_CONTROL, false);
  SetKeyState(VK_SHIFT, false);
}

// Finds the index of an item. A bare #2 is the index itself, counted from 0; quoted, "#2" is a
// text. An item whose whole text matches goes before one where only the first column does.
int Wanted(const Words::Word& item, const std::vector<CString>& items) {
  if (!item.quoted && item.text[0] == L'#') return _wtoi(item.text.Mid(1));
  for (size_t i = 0; i < items.size(); i++)
    if (items[i] == item.text) return static_cast<int>(i);
  for (size_t i = 0; i < items.size(); i++)  // a row of columns by its first
    if (items[i].Find(item.text + L"\t") == 0) return static_cast<int>(i);
  // The refusal lists the items there are.
  CString all;
  for (const CString& text : items) all += L" \"" + text + L"\"";
  Refuse(L"there is no item \"%s\" among%s", item.text, all);
}

// Lists an item, then its children, then its next sibling. ItemsOf and Choose both use this walk,
// so an index found among the texts also fits the handles.
void WalkTree(const CTreeCtrl& tree, HTREEITEM from, std::vector<HTREEITEM>& items) {
  for (HTREEITEM item = from; item; item = tree.GetNextSiblingItem(item)) {
    items.push_back(item);
    WalkTree(tree, tree.GetChildItem(item), items);
  }
}

// The texts of the items in the order of their indexes; empty for a control of another class. The
// columns of a row are joined by tabs, which Wanted relies on to match by the first column.
std::vector<CString> ItemsOf(const CWnd* control) {
  std::vector<CString> items;
  CString text;
  if (auto* combo = dynamic_cast<const CComboBox*>(control))
    for (int i = 0; combo->GetLBText(i, text) >= 0; i++) items.push_back(text);
  if (auto* list = dynamic_cast<const CListBox*>(control))
    for (int i = 0; list->GetText(i, text) >= 0; i++) items.push_back(text);
  if (auto* tabs = dynamic_cast<const CTabCtrl*>(control))
    for (int i = 0; i < tabs->GetItemCount(); i++) items.push_back(tabs->GetItemText(i));
  if (auto* list = dynamic_cast<const CListCtrl*>(control))
    for (int row = 0; row < list->GetItemCount(); row++) {
      text = list->GetItemText(row, 0);
      for (int column = 1; column < list->GetHeaderCtrl()->GetItemCount(); column++)
        text += L"\t" + list->GetItemText(row, column);
      items.push_back(text);
    }
  if (auto* tree = dynamic_cast<const CTreeCtrl*>(control)) {
    std::vector<HTREEITEM> handles;
    WalkTree(*tree, tree->GetRootItem(), handles);
    for (HTREEITEM handle : handles) items.push_back(tree->GetItemText(handle));
  }
  return items;
}

void Choose(NativeWindow* dialog, Words& words) {
  NativeWindow* control = Need(dialog, words.Id()).window;
  const Words::Word item = words.Next(L"the item");
  NeedUsable(control);
  CWnd* object = control->object;
  // Combos are worked through their window and not by a click, because their items appear only in
  // the list that drops.
  if (auto* combo = dynamic_cast<ComboWindow*>(control)) {
    GiveFocus(combo);
    combo->Drop(true);  // its handler may fill the list
    const int index = Wanted(item, ItemsOf(object));
    combo->Choose(index);
    PumpWindows(false);
    return;
  }
  CRect area;
  if (auto* box = dynamic_cast<CButton*>(object); box && box->GetButtonStyle() == BS_AUTOCHECKBOX) {
    // off is 0 and on is 1, the values of GetCheck. A click on a box that is already right would
    // turn it over, so none is made.
    if (Wanted(item, {L"off", L"on"}) == box->GetCheck()) return;
    box->GetClientRect(area);
    return Click(dialog, control->ClientOrigin() + area.CenterPoint());
  }
  const int index = Wanted(item, ItemsOf(object));
  if (auto* list = dynamic_cast<CListBox*>(object)) {
    // Scrolled into view before its rectangle is asked for; the click below needs a place that can
    // be seen.
    list->SetTopIndex(index);
    list->GetItemRect(index, area);
  } else if (auto* view = dynamic_cast<CListCtrl*>(object)) {
    view->EnsureVisible(index, FALSE);
    view->GetItemRect(index, area, LVIR_LABEL);
  } else if (auto* tree = dynamic_cast<CTreeCtrl*>(object)) {
    std::vector<HTREEITEM> handles;
    WalkTree(*tree, tree->GetRootItem(), handles);
    tree->EnsureVisible(handles.at(static_cast<size_t>(index)));
    const HTREEITEM chosen = handles[static_cast<size_t>(index)];
    tree->GetItemRect(chosen, area, TRUE);
    // A further word, on or off, means the check box of the item and not its text. Without it the
    // click selects the item.
    if (words.Has()) {
      if (Wanted(words.Next(L"on or off"), {L"off", L"on"}) == tree->GetCheck(chosen)) return;
      constexpr int box = 16;  // left of the text
      // With the text beginning at 40 the box is taken from 24 to 40, and the click lands at 32.
      area = CRect(area.left - box, area.top, area.left, area.bottom);
    }
  } else if (auto* tabs = dynamic_cast<CTabCtrl*>(object)) {
    tabs->GetItemRect(index, area);
  } else {
    Refuse(L"control %d has no items", control->id);
  }
  Click(dialog, control->ClientOrigin() + area.CenterPoint());
}

// Separators are left out, as they are no buttons to click. GetButton fails behind the last button
// and so ends the loop.
std::vector<int> ButtonsOf(const CToolBarCtrl& bar) {
  std::vector<int> ids;
  TBBUTTON button;
  for (int i = 0; bar.GetButton(i, &button); i++)
    if (!(button.fsStyle & TBSTYLE_SEP)) ids.push_back(button.idCommand);
  return ids;
}

// Lists a dialog with its id and caption and below it the visible controls. A page in it gets a
// heading and a list of its own through the recursion.
CString Describe(NativeWindow* dialog) {
  CString all = Formatted(L"\n%d \"%s\"", dialog->templateId, dialog->text);
  const auto add = [&](int id, const char* kind, const CString& text, const ControlState& state) {
    all.AppendFormat(L"\n  %d %S \"%s\"%s%s", id, kind, text, state.enabled ? L"" : L" disabled",
                     state.checked ? L" checked" : L"");
  };
  for (auto* child : dialog->children) {
    if (child->IsTop() || !child->visible) continue;
    if (dynamic_cast<DialogWindow*>(child)) {
      all += Describe(child);
      continue;
    }
    add(child->id, child->object->GetRuntimeClass()->m_lpszClassName, child->object->GetWindowTextW(),
        ReadControl(dialog->object, child->id));
    if (const auto* bar = dynamic_cast<const CToolBarCtrl*>(child->object))
      for (const int id : ButtonsOf(*bar)) {
        // Read through the whole dialog by id, which gives the state of this button and its tip;
        // the tip stands in for a caption.
        const ControlState state = ReadControl(dialog->object, id);
        add(id, "button", state.tip, state);
      }
  }
  return all;
}

// A quoted word is compared with the text of the control, a bare one names a state.
void Expect(NativeWindow* dialog, Words& words) {
  const int id = words.Id();
  const Words::Word want = words.Next(L"the expected text");
  const ControlState state = ReadControl(dialog->object, id);
  if (!state.exists) Refuse(L"there is no control %d", id);
  if (want.quoted) {
    CString shown = state.text;
    shown.Replace(L"\r\n", L"\n");  // as actions write line ends
    // The message shows the text as the control holds it, with its own line ends.
    if (!(shown == want.text))
      Refuse(L"control %d shows \"%s\" instead of \"%s\"", id, state.text, want.text);
    return;
  }
  // A word that is none of these counts as not met, so a misspelt state is refused.
  const bool met = want.text == L"checked"     ? state.checked != 0
                   : want.text == L"unchecked" ? state.checked == 0
                   : want.text == L"enabled"   ? state.enabled
                   : want.text == L"disabled"  ? !state.enabled
                   : want.text == L"visible"   ? state.visible
                   : want.text == L"hidden"    ? !state.visible
                                               : false;
  if (!met) Refuse(L"control %d is not %s", id, want.text);
}

// In place of what the field holds.
void Type(NativeWindow* dialog, Words& words) {
  const KeepWindows keep;
  NativeWindow* control = Need(dialog, words.Id()).window;
  const CString text = words.Next(L"the text").text;
  NeedUsable(control);
  GiveFocus(control);
  // The focus may have gone to a field within the control, so the edit is taken from the focus and
  // then checked to lie inside the control. A focus that went elsewhere is refused.
  auto* edit = Layer().focus ? dynamic_cast<EditWindow*>(Layer().focus) : nullptr;
  if (!edit || !edit->IsInside(control)) Refuse(L"control %d takes no text", control->id);
  // The first key then replaces the old text. For an empty text there is no such key, so Backspace
  // deletes the selection.
  edit->SetSel(0, -1);
  if (text.IsEmpty())
    KeyInput(VK_BACK, L"\b");
  else
    TypeText(text);
}

// The moves wait in the queue of coming input: a loop inside the control's handler may want them.
void Drag(NativeWindow* dialog, Words& words) {
  const CPoint origin = Need(dialog, words.Id()).window->ClientOrigin();
  // The first point is the start and the second the end, both counted from the client corner of
  // the control.
  const CPoint from = origin + words.Point(), to = origin + words.Point();
  // Keeps the object and asks for its window when the message is delivered, as the dialog may be
  // gone by then.
  const auto come = [object = dialog->object](UINT message, CPoint screen) {
    ComingInput([=] {
      if (IsAlive(object)) MouseInput(object->Native(), message, screen);
    });
  };
  constexpr int steps = 4;
  // Four equal steps: from x 10 to 50 the moves go to 20, 30, 40 and 50, so the last one is the
  // end itself.
  for (int i = 1; i <= steps; i++)
    come(WM_MOUSEMOVE, {from.x + (to.x - from.x) * i / steps, from.y + (to.y - from.y) * i / steps});
  come(WM_LBUTTONUP, to);
  // The press comes after the moves and the release are queued, because its handler may not return
  // before it has seen them.
  MouseInput(dialog, WM_MOUSEMOVE, from);
  MouseInput(dialog, WM_LBUTTONDOWN, from);
  LetTimePass(200);  // as long as by hand
  while (NextInput()) PumpWindows(false);
}

void DoubleClick(NativeWindow* dialog, Words& words) {
  CWnd* object = dialog->object;
  // The place is worked out once and used for both clicks.
  const CPoint at = Reach(dialog, words);
  Click(dialog, at);
  // The first click may have closed or hidden the dialog; the second would then meet something
  // else.
  if (IsAlive(object) && object->IsWindowVisible()) Click(dialog, at, WM_LBUTTONDBLCLK);
}

void Hover(NativeWindow* dialog, Words& words) {
  Mouse(dialog, WM_MOUSEMOVE, Reach(dialog, words));
  RestNow();
}

void Press(NativeWindow* dialog, Words& words) {
  CWnd* object = dialog->object;
  const CPoint at = Reach(dialog, words);
  Mouse(dialog, WM_MOUSEMOVE, at);
  Mouse(dialog, WM_LBUTTONDOWN, at);
  // Noted after the press, with the object and not the window, since the press may have closed the
  // dialog.
  held = {object, at};
}

void TakePicture(NativeWindow* dialog, Words& words) {
  const CString problem = SavePicture(dialog->object, words.Next(L"the file").text);
  if (!problem.IsEmpty()) Refuse(L"%s", problem);
}

struct Action {
  const wchar_t* verb;
  void (*work)(NativeWindow* dialog, Words& words);
  bool onlyLooks = false;  // also at a dialog that the user cannot work now
};
// The verbs of the script. Work and IsDialogAction both look here, so a new verb needs only an
// entry. Those marked true skip the demands that the dialog be visible and enabled, and do not
// activate it.
const Action kActions[] = {
    {L"expect", Expect, true},
    {L"picture", TakePicture, true},
    {L"list",
     [](NativeWindow* dialog, Words&) {
       // Without a link to the drawing nothing is printed, and the action still succeeds.
       if (DrawingLink* link = GetDrawingLink()) link->Print(Describe(dialog));
     },
     true},
    {L"click", [](NativeWindow* dialog, Words& words) { Click(dialog, Reach(dialog, words)); }},
    {L"right", [](NativeWindow* dialog,
                  Words& words) { Click(dialog, Reach(dialog, words), WM_RBUTTONDOWN, WM_RBUTTONUP); }},
    {L"double", DoubleClick},
    {L"hover", Hover},
    {L"press", Press},
    {L"drag", Drag},
    {L"type", Type},
    {L"keys", [](NativeWindow*, Words& words) { TypeText(words.Next(L"the text").text); }},
    {L"key", PressKey},
    {L"choose", Choose},
    {L"close", [](NativeWindow* dialog, Words&) { CloseByBox(dialog); }},
};
const Action* FindAction(const CString& verb) {
  const auto* found = std::find_if(std::begin(kActions), std::end(kActions),
                                   [&](const Action& action) { return verb == action.verb; });
  return found == std::end(kActions) ? nullptr : found;
}

void Work(NativeWindow* dialog, const CString& verb, Words& words) {
  CWnd* object = dialog->object;
  // A button held by Press is released before anything else, even when the next action is for
  // another dialog.
  if (held.dialog && IsAlive(held.dialog)) Mouse(held.dialog->Native(), WM_LBUTTONUP, held.at);
  held.dialog = nullptr;
  // The release may have closed this dialog, so it is tested through the object; the window
  // pointer may no longer be used.
  if (!IsAlive(object)) Refuse(L"the dialog is gone");
  const Action* action = FindAction(verb);
  if (!action) Refuse(L"unknown action \"%s\"", verb);
  if (!action->onlyLooks) {
    if (!dialog->visible) Refuse(L"dialog %d is hidden", dialog->templateId);
    if (!dialog->enabled) Refuse(L"dialog %d is covered by a modal one", dialog->templateId);
    // Activation runs handlers that may close the dialog. The action then ends without a refusal.
    ActivateTop(dialog, WA_CLICKACTIVE);
    if (!IsAlive(object)) return;
  }
  action->work(dialog, words);
}

// Only marks the open menu as closed or sets the chosen id; it sends no command itself.
void WorkMenu(const CString& verb, Words& words) {
  OpenMenu* menu = CurrentMenu();
  if (!menu) Refuse(L"no menu is open");
  if (verb == L"close") {
    menu->closed = true;
    return;
  }
  if (verb != L"choose") Refuse(L"a menu takes choose and close");
  const Words::Word want = words.Next(L"the item");
  // A quoted word is compared with the text of an item, a bare one with its id. Separators are
  // passed over.
  for (const MenuItem& item : menu->items)
    if (!(item.flags & MF_SEPARATOR) &&
        (want.quoted ? item.text == want.text : item.id == _wtoi(want.text))) {
      if (item.flags & (MF_GRAYED | MF_DISABLED)) Refuse(L"the menu item \"%s\" is disabled", item.text);
      menu->chosen = item.id;
      return;
    }
  Refuse(L"there is no menu item \"%s\"", want.text);
}

// A sheet of pages answers to the id of the page in front.
bool IsCalled(const NativeWindow* window, int id) {
  if (window->templateId == id) return true;
  return std::any_of(window->children.begin(), window->children.end(), [&](const NativeWindow* child) {
    return !child->IsTop() && child->visible && dynamic_cast<const DialogWindow*>(child) &&
           IsCalled(child, id);
  });
}

// The newest that can be seen, else the newest.
NativeWindow* FindTop(const CString& id) {
  // A word that is no number gives 0 and finds nothing, except "box", which takes a window with
  // box set.
  const int number = _wtoi(id);
  NativeWindow* hidden = nullptr;
  // The newest window is at the end of tops, so the search runs backwards. The condition below
  // says which windows to skip.
  for (auto top = Layer().tops.rbegin(); top != Layer().tops.rend(); ++top) {
    if (id == L"box" ? !(*top)->box : !number || !IsCalled(*top, number)) continue;
    if ((*top)->visible) return *top;
    // Keeps the first hidden match, which is the newest one.
    if (!hidden) hidden = *top;
  }
  return hidden;
}

void AddNames(const NativeWindow* window, CString& names) {
  // A window without a template id is not named, but the pages in front inside it still are.
  if (window->templateId)
    names.AppendFormat(L"%s%d %s", names.IsEmpty() ? L"" : L", ", window->templateId, window->text);
  for (const auto* child : window->children)
    if (!child->IsTop() && child->visible && dynamic_cast<const DialogWindow*>(child)) AddNames(child, names);
}

}  // namespace

CString OpenDialogNames() {
  CString names;
  for (const auto* top : Layer().tops)
    if (top->visible && !IsMainWindow(top)) AddNames(top, names);
  return names;
}

bool IsDialogAction(const CString& word) {
  return FindAction(word);
}

// Works one action: words are split, the dialog is found, the verb is looked up and run. Returns
// an empty string on success, else the text of the refusal. An open menu answers to the id "menu"
// and needs no dialog.
CString WorkDialog(const CString& id, const CString& action) {
  try {
    Words words(action);
    if (id == L"menu") {
      const CString verb = words.Next(L"the action").text;
      WorkMenu(verb, words);
      return {};
    }
    NativeWindow* dialog = FindTop(id);
    // Gathered for the refusal below, which tells the script what is open instead.
    const CString open = OpenDialogNames();
    if (!dialog) Refuse(L"dialog %s is not open; %s%s", id, open.IsEmpty() ? L"none is" : L"open: ", open);
    const CString verb = words.Next(L"the action").text;
    Work(dialog, verb, words);
    // Messages left by the action are handled before the script goes on, so the next action meets
    // their results.
    PumpWindows(false);
  } catch (const Refusal& refusal) {
    return CString(refusal.what);
  }
  return {};
}

// The windows from the newest to the oldest, hidden ones included, but with the active one in
// front. With A, B, C opened in this order and B active, the result is B, C, A.
std::vector<OpenDialog> OpenDialogs() {
  std::vector<OpenDialog> open;
  const auto& tops = Layer().tops;
  for (auto top = tops.rbegin(); top != tops.rend(); ++top) {
    if (IsMainWindow(*top)) continue;
    const OpenDialog dialog{(*top)->object, (*top)->templateId, (*top)->text, (*top)->modal, (*top)->visible};
    open.insert(*top == Layer().active ? open.begin() : open.end(), dialog);
  }
  return open;
}

CWnd* FindDialog(int id) {
  // FindTop takes the id as a script writes it, so the number is turned into text. The result may
  // be a hidden dialog.
  const CString text = Formatted(L"%d", id);
  NativeWindow* found = FindTop(text);
  return found ? found->object : nullptr;
}

// Reads a control or tool bar button without changing it. A missing dialog or control gives the
// state as first made, with exists not set.
ControlState ReadControl(CWnd* dialog, int id) {
  ControlState state;
  const Target target = dialog && dialog->Native() ? Find(dialog->Native(), id) : Target();
  if (!target.window) return state;
  CWnd* control = target.window->object;
  state.exists = true;
  state.visible = target.window->IsShown();
  state.enabled = target.window->IsUsable();
  state.text = control->GetWindowTextW();
  state.items = ItemsOf(control);
  // Asked at the middle of the area, so that a tool bar button gives its own tip and not that of
  // another button.
  state.tip = TipAt(target.window, target.area.CenterPoint()).text;
  if (auto* button = dynamic_cast<CButton*>(control)) state.checked = button->GetCheck();
  if (auto* combo = dynamic_cast<CComboBox*>(control)) state.selected = combo->GetCurSel();
  if (auto* list = dynamic_cast<CListBox*>(control)) state.selected = list->GetCurSel();
  if (auto* tabs = dynamic_cast<CTabCtrl*>(control)) state.selected = tabs->GetCurSel();
  if (auto* view = dynamic_cast<CListCtrl*>(control)) state.selected = view->GetNextItem(-1, LVNI_SELECTED);
  // Here the state of the button replaces that of the bar. It is enabled only if the bar is usable
  // too; when the id is that of the bar, no button has that command and the bar alone decides.
  if (auto* bar = dynamic_cast<CToolBarCtrl*>(control)) {
    state.checked = bar->IsButtonChecked(id);
    state.enabled =
        state.enabled && (bar->CommandToIndex(static_cast<UINT>(id)) < 0 || bar->IsButtonEnabled(id));
  }
  return state;
}

// Gathers the ids that can be worked now. A hidden or disabled page is skipped with everything in
// it, and a tool bar gives the ids of its enabled buttons in place of its own.
static void CollectUsable(const NativeWindow* dialog, std::vector<int>& ids) {
  for (const auto* child : dialog->children) {
    if (child->IsTop() || !child->IsShown() || !child->IsUsable()) continue;
    if (const auto* bar = dynamic_cast<const CToolBarCtrl*>(child->object)) {
      for (const int id : ButtonsOf(*bar))
        if (bar->IsButtonEnabled(id)) ids.push_back(id);
    } else if (dynamic_cast<const DialogWindow*>(child)) {
      CollectUsable(child, ids);
    } else if (child->id > 0) {
      ids.push_back(child->id);
    }
  }
}

std::vector<int> UsableControls(CWnd* dialog) {
  std::vector<int> ids;
  if (dialog && dialog->Native()) CollectUsable(dialog->Native(), ids);
  return ids;
}

std::pair<COLORREF, COLORREF> ReadColours(CWnd* dialog, int id, int row, int column) {
  const Target target = dialog && dialog->Native() ? Find(dialog->Native(), id) : Target();
  // A missing control gives 0 for both colours, which cannot be told from black on black.
  if (!target.window) return {};
  PumpWindows(false);
  const auto [text, ground] = target.window->ColoursAt(row, column);
  return {ReferenceOf(text), ReferenceOf(ground)};
}

CString SavePicture(CWnd* window, const CString& path) {
  // Problems are returned as text and not thrown, because callers outside the script have no
  // Refusal to catch.
  if (!window || !window->Native() || !window->Native()->frame) return L"there is no such window";
  // Pending messages are handled first, so that the picture shows their effect.
  PumpWindows(false);
  // A colon in second place, as in C:\a.png, marks a Windows path that is turned into one of the
  // host. Other paths are used as they are, in UTF-8.
  const std::string file = path.Find(L':') == 1 ? HostPath(path) : ToUtf8(path.Std());
  const QPixmap picture = window->Native()->frame->grab();
  // Written as PNG whatever the ending of the file name says.
  return picture.save(QString::fromStdString(file), "PNG")
             ? CString()
             : CString(L"the picture cannot be written to ") + path;
}
