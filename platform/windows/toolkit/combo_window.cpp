// Combo boxes: a closed box with an edit or the chosen text, and a list that drops down.
#include <QApplication>
#include <QMouseEvent>
#include <QPainter>
#include <QScreen>
#include <QScrollBar>
#include <QStyleOption>

#include "platform/windows/controls/controls.h"
#include "platform/windows/toolkit/combo_window.h"
#include "platform/windows/toolkit/control_kinds.h"
#include "platform/windows/toolkit/input.h"

namespace {

// The list under the box: closes by a press outside, follows the pointer.
class DropList : public ItemList {
 public:
  // Without a parent widget, as it is a window of its own; the constructor of ComboWindow ties its
  // end to that of the box.
  explicit DropList(ComboWindow* combo) : ItemList(combo, nullptr), combo_(combo) {
    setWindowFlags(Qt::Popup | Qt::FramelessWindowHint);
    setFrameShape(QFrame::Box);
  }

 protected:
  bool event(QEvent* event) override {
    const bool isPress =
        event->type() == QEvent::MouseButtonPress || event->type() == QEvent::MouseButtonDblClick;
    // Hiding is enough: hideEvent tells the box, whatever closed the list.
    if (isPress && !rect().contains(static_cast<QMouseEvent*>(event)->position().toPoint())) hide();
    return ItemList::event(event);
  }
  void mouseMoveEvent(QMouseEvent* event) override {
    // Moves only the mark in the list. The box's own selection waits for Choose, so closing by
    // Escape leaves it as it was.
    if (auto* under = itemAt(event->position().toPoint())) setCurrentItem(under);
  }
  void mouseReleaseEvent(QMouseEvent* event) override {
    auto* under = itemAt(event->position().toPoint());
    // A release beside the items chooses nothing and leaves the list open.
    if (under) Guarded([&] { combo_->Choose(row(under)); });
  }
  void keyPressEvent(QKeyEvent* event) override {
    if (event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter)
      Guarded([&] { combo_->Choose(currentRow()); });
    else if (event->key() == Qt::Key_Escape)
      hide();
    else if (combo_->edit && !event->text().isEmpty())
      TypeOn(*event);
    else
      ItemList::keyPressEvent(event);
  }
  void hideEvent(QHideEvent* event) override {
    ItemList::hideEvent(event);
    Guarded([&] { combo_->Closed(); });
  }

 private:
  // What is typed while the list is open belongs to the box's own field.
  void TypeOn(const QKeyEvent& event) {
    // Hidden first, so that the box has gone through Closed before the key reaches its field.
    hide();
    Guarded([&] { KeyInput(VirtualKeyOf(event), event.text().toStdWString()); });
  }

  ComboWindow* combo_;
};

}  // namespace

ComboWindow::ComboWindow(const Making& making)
    : NativeWindow(making, new Painted(this, making.parent->widget)), list(new DropList(this)) {
  // Must be read before the next line cuts the place to the closed height. A template height of
  // 100 leaves 80 for the list below a box of 20.
  dropHeight_ = place.Height();
  place = Adjusted(place);
  // The list has no parent to delete it, so it goes when the box's widget does.
  QObject::connect(widget, &QObject::destroyed, list.data(), &QObject::deleteLater);
  // CBS_DROPDOWNLIST is made of two bits, one of them CBS_DROPDOWN; a test for any bit would take
  // editable boxes for fixed ones.
  if ((style & CBS_DROPDOWNLIST) != CBS_DROPDOWNLIST) {
    auto* line = new QLineEdit(widget);
    edit = new EditWindow({nullptr, this, WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL, 1001, L"", CRect()}, line);
    edit->own = std::make_unique<CEdit>();
    edit->Attach(edit->own.get());
    edit->Show(true);
  }
  list->setFont(shownFont);
  Arrange();
  StyleChanged();
}

CRect ComboWindow::Adjusted(CRect wanted) const {
  // Whatever height is asked for, the box keeps its closed one.
  wanted.bottom = wanted.top + closedHeight_;
  return wanted;
}
void ComboWindow::Arrange() {
  // Leaves 19 pixels at the right for the arrow, as Paint does; in a very narrow box the field
  // shrinks to no width instead of a negative one.
  if (edit) edit->Move(CRect(2, 2, std::max(2, place.Width() - 19), closedHeight_ - 2));
}

void ComboWindow::StyleChanged() {
  list->ownerDrawn = style & (CBS_OWNERDRAWFIXED | CBS_OWNERDRAWVARIABLE);
  if (!list->ownerDrawn || !parent) return;
  // Filled with the present row height, which stays when the owner does not answer. It is asked
  // once, so all rows get one height.
  MEASUREITEMSTRUCT measure{ODT_COMBOBOX, static_cast<UINT>(id), 0, 0, static_cast<UINT>(list->rowHeight), 0};
  parent->Send(WM_MEASUREITEM, static_cast<WPARAM>(id), reinterpret_cast<LPARAM>(&measure));
  list->rowHeight = static_cast<int>(measure.itemHeight);
}
void ComboWindow::FontChanged() {
  widget->setFont(shownFont);
  list->setFont(shownFont);
  // The field is a window of its own and needs the font passed on, before its FontChanged is
  // called.
  if (edit) {
    edit->shownFont = shownFont;
    edit->FontChanged();
  }
}
void ComboWindow::Enable(bool on) {
  NativeWindow::Enable(on);
  if (edit) edit->Enable(on);
}

void ComboWindow::Paint(QPainter& painter, QRect area) {
  QStyleOptionComboBox option;
  option.initFrom(widget);
  option.rect = area;
  option.editable = edit != nullptr;
  option.subControls = QStyle::SC_All;
  option.state.setFlag(QStyle::State_HasFocus, Layer().focus == this && !edit);
  option.state.setFlag(QStyle::State_On, dropped);
  widget->style()->drawComplexControl(QStyle::CC_ComboBox, &option, &painter, widget);
  // An inner edit draws its own text.
  if (edit) return;
  const QRect inner = area.adjusted(3, 2, -19, -2);
  if (list->ownerDrawn && selected >= 0) {
    DRAWITEMSTRUCT item;
    item.CtlType = ODT_COMBOBOX;
    item.itemID = selected;
    item.itemData = list->Data(selected);
    // Tells the owner that it draws the closed box and not a row of the list.
    item.itemState = ODS_COMBOBOXEDIT | (enabled ? 0 : ODS_DISABLED);
    DrawItemByOwner(item, painter, inner, Qt::transparent);
    return;
  }
  painter.setFont(shownFont);
  painter.setPen(enabled ? Qt::black : kGreyText);
  // Gives back the 2 pixels above and below, so that a tall font is not cut.
  painter.drawText(inner.adjusted(2, -2, 0, 2), Qt::AlignVCenter | Qt::TextSingleLine,
                   ToQt(list->TextAt(selected)));
}

CString ComboWindow::Text() const {
  return edit ? edit->Text() : list->TextAt(selected);
}

void ComboWindow::SetText(const CString& to) {
  if (!edit) {
    int index = list->Find(-1, to, true);  // h+ and H+ are two items
    // Runs backwards, so the first item with exactly this spelling wins over one that differs in
    // case. Without a match the selection stays.
    for (int i = list->count() - 1; i >= 0; i--)
      if (list->TextAt(i) == to) index = i;
    if (index >= 0) Select(index);
    return;
  }
  // Free text stands for no item; the selection survives only when it already has this text.
  if (!(list->TextAt(selected) == to)) selected = -1;
  edit->Put(to);
}

void ComboWindow::Select(int index) {
  selected = list->Has(index) ? index : -1;
  if (edit) edit->Put(list->TextAt(selected));
  Invalidate(true);
}

void ComboWindow::Choose(int index) {
  if (!list->Has(index)) return;
  // Set before the list closes, or Closed would report a cancelled choice. The parent hears
  // CBN_SELENDOK, CBN_CLOSEUP, CBN_SELCHANGE in this order; each may end the window, hence the
  // checks of dead.
  chosen_ = true;
  Select(index);
  if (edit) edit->SetSel(0, -1);
  Notify(CBN_SELENDOK);
  if (!dead) Drop(false);
  if (!dead) Notify(CBN_SELCHANGE);
}

void ComboWindow::Drop(bool open) {
  if (open == dropped) return;
  if (!open) {
    list->hide();
    if (dropped) Closed();  // it had not been shown
    return;
  }
  // Sent before the items are counted, so that the owner can still fill the list. Its handler may
  // also end the window or open the list itself.
  Notify(CBN_DROPDOWN);
  if (dead || dropped) return;
  dropped = true;
  chosen_ = false;
  const CRect box = ScreenRect();
  const int rows = std::clamp(list->count(), 1, 30);
  // With 40 items, rows of 12 and a template height of 100: 30 rows need 360, the limit is the
  // larger of 80 and 96, so the list gets 96 and its frame.
  const int height =
      std::min(rows * list->rowHeight, std::max(dropHeight_ - closedHeight_, 8 * list->rowHeight)) +
      2 * list->frameWidth();
  const int width = std::max(box.Width(), droppedWidth);
  const QRect screen = widget->screen()->availableGeometry();
  // Above the box when there is no room below, but not beyond the top of the screen.
  const int below =
      box.bottom + height <= screen.bottom() ? box.bottom : std::max(screen.top(), box.top - height);
  list->Select(selected);
  list->setGeometry(box.left, below, width, height);
  if (widget->isVisible() && HasScreen()) list->show();
  Invalidate(false);
}

void ComboWindow::Closed() {
  // Both hideEvent and Drop can lead here; the exchange lets only the first through, so the codes
  // are sent once.
  if (!std::exchange(dropped, false) || dead) return;
  if (!chosen_) Notify(CBN_SELENDCANCEL);
  if (!dead) Notify(CBN_CLOSEUP);
  if (!dead) Invalidate(false);
}

bool ComboWindow::WantsKey(int key) const {
  // With the list closed these keys are left to the dialog.
  if (key == VK_RETURN || key == VK_ESCAPE) return dropped;
  return key != VK_TAB;
}

void ComboWindow::Key(int key) {
  int to = selected;
  if (key == VK_F4 || ((key == VK_DOWN || key == VK_UP) && GetKeyState(VK_MENU) < 0)) {
    Drop(!dropped);
    return;
  }
  if (key == VK_RETURN || key == VK_ESCAPE) {
    Drop(false);
    return;
  }
  if (key == VK_DOWN) to++;
  if (key == VK_UP) to = std::max(0, to - 1);
  if (!edit && key == VK_HOME) to = 0;
  if (!edit && key == VK_END) to = list->count() - 1;
  // Down from no selection gives 0; past the last item nothing changes and nothing is sent. Home
  // and End move only in a box without a field, which needs them for its text.
  if (to == selected || !list->Has(to)) return;
  Select(to);
  if (edit) edit->SetSel(0, -1);
  Notify(CBN_SELENDOK);
  if (!dead) Notify(CBN_SELCHANGE);
}

void ComboWindow::LoseFocus() {
  // The list closes first, so its codes come before CBN_KILLFOCUS.
  Drop(false);
  if (!dead) Notify(CBN_KILLFOCUS);
}

LRESULT ComboWindow::Default(UINT message, WPARAM wParam, LPARAM lParam) {
  switch (message) {
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
      GiveFocus(this);
      // Handlers of the focus change may have ended the window.
      if (!dead && enabled) Drop(!dropped);
      return 0;
    case WM_KEYDOWN:
      Key(static_cast<int>(wParam));
      return 0;
    case WM_CHAR:  // a letter finds the next item that begins so
      if (!edit && wParam >= 32) {
        const int found = list->Find(selected, CString(static_cast<wchar_t>(wParam)), false);
        if (found >= 0 && found != selected) {
          Select(found);
          Notify(CBN_SELENDOK);
          if (!dead) Notify(CBN_SELCHANGE);
        }
      }
      return 0;
    case WM_SETFOCUS:
      Invalidate(false);
      Notify(CBN_SETFOCUS);
      return 0;
    case WM_KILLFOCUS:
      Invalidate(false);
      LoseFocus();
      return 0;
    case WM_SIZE:
      Arrange();
      return 0;
    case WM_COMMAND:  // of the inner edit
      switch (HIWORD(wParam)) {
        case EN_SETFOCUS:
          if (!std::exchange(entered_, true)) edit->SetSel(0, -1);
          Notify(CBN_SETFOCUS);
          break;
        case EN_KILLFOCUS:
          LoseFocus();
          break;
        case EN_CHANGE:
          // Cleared before the codes go out, so a handler that asks finds no item for typed text.
          selected = -1;
          Notify(CBN_EDITUPDATE);
          if (!dead) Notify(CBN_EDITCHANGE);
          break;
      }
      return 0;
    case CB_GETEDITSEL: {
      int start = 0, end = 0;
      if (edit) edit->GetSel(start, end);
      return MAKELPARAM(start, end);
    }
    case CB_SETEDITSEL:
      // Signed, so that 0xFFFF arrives as -1 and not as 65535.
      if (edit) edit->SetSel(static_cast<int16_t>(LOWORD(lParam)), static_cast<int16_t>(HIWORD(lParam)));
      return edit != nullptr;
    default:
      return NativeWindow::Default(message, wParam, lParam);
  }
}

NativeWindow* MakeCombo(const NativeWindow::Making& making) {
  return MakeOf<ComboWindow, CComboBox>(making);
}
