// Push buttons, check boxes, radio buttons and the frames of groups.
#include <QStyleOption>

#include "platform/windows/controls/controls.h"
#include "platform/windows/painting/images.h"
#include "platform/windows/toolkit/control_kinds.h"
#include "platform/windows/toolkit/label_window.h"

// Implements the button kinds in one window class, whose style decides how it looks, takes focus
// and reacts. Mouse, keyboard and BM_CLICK input meet in Click, which changes the check state and
// then notifies the parent. Radio buttons find their group by walking the parent's children, and
// the tab order, clicking and the two group functions at the end share that walk. Painting takes
// the pressed, checked and focus states from this layer and lets the Qt style draw them, except
// for group frames and owner-drawn buttons.
IMPLEMENT_DYNAMIC(CButton, CWnd)

namespace {

class ButtonWindow : public LabelWindow {
 public:
  explicit ButtonWindow(const Making& making)
      : LabelWindow(making, new Painted(this, making.parent->widget)) {
    // A group frame goes behind its siblings so that it doesn't cover the controls inside it.
    // Opaque siblings that also lie behind are then lowered once more, beneath the new frame, or
    // they would hide it.
    if (Type() == BS_GROUPBOX) {
      widget->lower();
      // Groups stand on the page of the tabs.
      for (NativeWindow* const sibling : making.parent->children)
        if (sibling->LiesBehind() && !sibling->IsTransparent()) sibling->widget->lower();
    }
    if (making.imageId)
      image_ = ResourceImage(style & BS_BITMAP ? "BITMAP" : "ICON", static_cast<UINT>(making.imageId));
  }
  // The kinds are numbers within the mask and not separate bits, so they are compared for equality
  // or order and never tested with &.
  DWORD Type() const { return style & BS_TYPEMASK; }
  // A check box or radio button with BS_PUSHLIKE is drawn as a push button, yet doesn't take
  // Enter.
  bool IsPush() const { return TakesEnter() || (style & BS_PUSHLIKE); }
  bool IsRadio() const { return Type() == BS_AUTORADIOBUTTON || Type() == BS_RADIOBUTTON; }
  bool IsTransparent() const override { return LiesBehind() && !(style & BS_NOTIFY); }
  bool LiesBehind() const override { return Type() == BS_GROUPBOX; }
  bool TakesFocus() const override { return Type() != BS_GROUPBOX; }
  bool TakesEnter() const override { return Type() <= BS_DEFPUSHBUTTON || Type() == BS_OWNERDRAW; }
  // Of a group the chosen one, so that the arrows go on from there.
  bool IsTabStop() const override {
    // A checked button that is hidden or disabled doesn't count, or Tab couldn't reach the group
    // at all. With none chosen the ordinary rule applies.
    if (IsRadio())
      for (const ButtonWindow* button : Group())
        if (button->checked && button->visible && button->enabled) return button == this;
    return NativeWindow::IsTabStop();
  }

  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override {
    switch (message) {
      case WM_LBUTTONDOWN:
      case WM_LBUTTONDBLCLK: {
        if (Type() == BS_GROUPBOX) return 0;
        // Moving the focus can run the parent's code, which may open a box, disable this button or
        // destroy it. The count of modal runs from before tells whether a box came up meanwhile.
        const int boxes = Layer().modalRuns;
        GiveFocus(this);
        // A box of the field that lost the focus took the release: that click is spent.
        if (dead || !enabled || boxes != Layer().modalRuns) return 0;
        if (message == WM_LBUTTONDBLCLK && (style & BS_NOTIFY)) Notify(BN_DOUBLECLICKED);
        // The double-click notice runs the parent's code too, so the window is checked again
        // before it takes the capture.
        if (dead) return 0;
        pressed = true;
        // With the capture the release comes here even when the mouse has left the button.
        Layer().capture = this;
        Invalidate(false);
        return 0;
      }
      case WM_LBUTTONUP:
        if (!pressed) return 0;
        // The press ends before Click, whose notification may open a dialog or destroy the button.
        // Letting go outside the client area drops the press without a click.
        Release();
        if (CRect({0, 0}, ClientSize()).PtInRect(CPoint(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam)))) Click();
        return 0;
      case WM_CHAR:
        if (wParam == ' ' && enabled) Click();
        return 0;
      case BM_CLICK:
        Click();
        return 0;
      case WM_ENABLE:
        ShowFocus();
        return 0;
      case WM_SETFOCUS:
        ShowFocus();
        if (style & BS_NOTIFY) Notify(BN_SETFOCUS);
        return 0;
      case WM_KILLFOCUS:
        // Losing the focus cancels a press; a later WM_LBUTTONUP then finds nothing pressed and
        // doesn't click.
        Release();
        ShowFocus();
        if (style & BS_NOTIFY) Notify(BN_KILLFOCUS);
        return 0;
      default:
        return NativeWindow::Default(message, wParam, lParam);
    }
  }

  void Click() {
    // Only the automatic kinds change by themselves; for BS_CHECKBOX and BS_RADIOBUTTON the parent
    // sets the check when it is notified.
    if (Type() == BS_AUTOCHECKBOX) Check(!checked);
    if (Type() == BS_AUTORADIOBUTTON) {
      for (ButtonWindow* other : Group()) other->Check(other == this);
      Check(1);
    }
    // Comes last, so that a handler already reads the new state.
    Notify(BN_CLICKED);
  }
  void Check(int to) {
    // Repaints only on a real change and sends no notification, so code can set checks without
    // setting off handlers.
    if (std::exchange(checked, to) != to) Invalidate(false);
  }
  void Release() {
    if (!std::exchange(pressed, false)) return;
    // Another window may have taken the capture in the meantime, and it keeps it.
    if (Layer().capture == this) Layer().capture = nullptr;
    Invalidate(false);
  }

  // The default button has its frame while no other takes Enter.
  void ShowFocus() {
    Invalidate(false);
    NativeWindow* const dialog = Top();
    // The usual default button may gain or lose its frame when the focus moves elsewhere, so it is
    // repainted along with this one.
    if (NativeWindow* const usual = dialog->Child(dialog->defaultButton)) usual->Invalidate(false);
  }

  // The radio buttons between this one's WS_GROUP and the next, in template order.
  std::vector<ButtonWindow*> Group() const {
    std::vector<ButtonWindow*> group;
    bool mine = false;
    for (auto* child : parent->children) {
      // Any child with WS_GROUP is a border, not only a radio button. Before this button is met, a
      // border drops what was gathered; afterwards it ends the walk. With A (WS_GROUP), B, C
      // (WS_GROUP), D, the group of B is A and B.
      if (child->style & WS_GROUP) {
        if (mine) break;
        group.clear();
      }
      auto* button = dynamic_cast<ButtonWindow*>(child);
      if (button && button->IsRadio()) group.push_back(button);
      // Set after the border test, so that a button with WS_GROUP of its own opens its group
      // instead of ending it.
      mine |= child == this;
    }
    return group;
  }

  void PaintLook() override {
    if (Type() == BS_OWNERDRAW) {
      DRAWITEMSTRUCT item;
      // The states are independent bits, so a button can be shown as selected, focused and default
      // at once.
      item.CtlType = ODT_BUTTON;
      if (pressed) item.itemState |= ODS_SELECTED;
      if (!enabled) item.itemState |= ODS_DISABLED;
      if (Layer().focus == this) item.itemState |= ODS_FOCUS;
      if (ButtonOfEnter(Top()) == this) item.itemState |= ODS_DEFAULT;
      DrawByOwner(item);
      return;
    }
    if (!IsPush()) LabelWindow::PaintLook();
  }

  void Paint(QPainter& painter, QRect area) {
    if (Type() == BS_OWNERDRAW) return;  // its picture stands in `paint`
    painter.setFont(shownFont);
    if (Type() == BS_GROUPBOX) {
      PaintGroup(painter, area);
      return;
    }
    QStyleOptionButton option;
    option.initFrom(widget);
    option.rect = area;
    option.fontMetrics = painter.fontMetrics();
    option.text = ToQt(text);
    // initFrom took its state from the Qt widget, but focus, press and check are kept in this
    // layer and must replace it.
    option.state.setFlag(QStyle::State_HasFocus, Layer().focus == this);
    option.state.setFlag(QStyle::State_Sunken, pressed);
    option.state.setFlag(QStyle::State_On, checked != 0);
    option.state.setFlag(QStyle::State_Off, checked == 0);
    // A checked push-like button looks pushed in even while nobody presses it.
    option.state.setFlag(QStyle::State_Raised, !pressed && !checked);
    if (!image_.isNull()) {
      // The image takes the place of the text and keeps its own size.
      option.text.clear();
      option.icon = QIcon(QPixmap::fromImage(image_));
      option.iconSize = image_.size();
    }
    if (!IsPush()) {
      if (ground_ != Qt::NoBrush) painter.fillRect(area, ground_);
      option.palette.setColor(QPalette::WindowText, enabled ? textColour_ : kGreyText);
      widget->style()->drawControl(IsRadio() ? QStyle::CE_RadioButton : QStyle::CE_CheckBox, &option,
                                   &painter, widget);
      return;
    }
    if (ButtonOfEnter(Top()) == this) option.features |= QStyleOptionButton::DefaultButton;
    widget->style()->drawControl(QStyle::CE_PushButton, &option, &painter, widget);
  }

  int checked = 0;
  bool pressed = false;

 private:
  void PaintGroup(QPainter& painter, QRect area) {
    const QString label = PlainLabel(text);
    const int line = 6, width = label.isEmpty() ? 0 : painter.fontMetrics().horizontalAdvance(label) + 4;
    painter.setPen(QColor(200, 200, 200));
    // The top line lies 6 down so that it runs through the middle of the label, whose 16 high
    // rectangle starts at -2.
    const QRect box = area.adjusted(0, line, -1, -1);
    painter.drawLine(box.topLeft(), box.bottomLeft());
    painter.drawLine(box.bottomLeft(), box.bottomRight());
    painter.drawLine(box.topRight(), box.bottomRight());
    if (width) painter.drawLine(box.left(), box.top(), box.left() + 7, box.top());
    // The top line leaves a gap for the label. With a label 30 wide, width is 34: a stub runs to
    // 7, the line goes on at 41, and the text from 9 to 39 lies between. Without a label the line
    // is whole.
    painter.drawLine(box.left() + (width ? 7 + width : 0), box.top(), box.right(), box.top());
    painter.setPen(enabled ? textColour_ : kGreyText);
    painter.drawText(QRect(9, -2, area.width(), 16), Qt::AlignVCenter | Qt::TextSingleLine, label);
  }
};

}  // namespace

NativeWindow* MakeButton(const NativeWindow::Making& making) {
  return MakeOf<ButtonWindow, CButton>(making);
}

BOOL CButton::Create(const wchar_t* text, DWORD style, const RECT& rect, CWnd* parent, UINT id) {
  return CWnd::Create(L"Button", text, style | WS_CHILD, rect, parent, id);
}
int CButton::GetCheck() const {
  auto* window = NativeAs<ButtonWindow>(this);
  return window ? window->checked : 0;
}
void CButton::SetCheck(int check) {
  if (auto* window = NativeAs<ButtonWindow>(this)) window->Check(check);
}
UINT CButton::GetButtonStyle() const {
  return GetStyle() & BS_TYPEMASK;
}
void CButton::SetIcon(HICON icon) {
  if (auto* window = NativeAs<ButtonWindow>(this)) window->SetImage(icon);
}
void CButton::SetBitmap(const CBitmap* bitmap) {
  if (auto* window = NativeAs<ButtonWindow>(this)) window->SetImage(bitmap);
}
BOOL CButton::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result) {
  if (message != WM_DRAWITEM) return CWnd::OnChildNotify(message, wParam, lParam, result);
  DrawItem(reinterpret_cast<DRAWITEMSTRUCT*>(lParam));
  return TRUE;
}
// Any button of the group may be passed, not just the first. The index counts radio buttons alone,
// so other controls between them don't shift it.
int CheckedInGroup(CWnd* first) {  // -1: none
  auto* button = NativeAs<ButtonWindow>(first);
  if (!button) return -1;
  const auto group = button->Group();
  for (size_t i = 0; i < group.size(); i++)
    if (group[i]->checked) return static_cast<int>(i);
  return -1;
}
void CheckInGroup(CWnd* first, int index) {
  auto* button = NativeAs<ButtonWindow>(first);
  if (!button) return;
  const auto group = button->Group();
  // An index outside the group, such as -1, clears every button. The parent isn't notified.
  for (size_t i = 0; i < group.size(); i++) group[i]->Check(static_cast<int>(i) == index);
}
