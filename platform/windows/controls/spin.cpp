// Up-down arrows beside an edit.
#include <QPainter>
#include <QStyleOption>
#include <QTimer>

#include "platform/windows/base/crt.h"
#include "platform/windows/controls/controls.h"
#include "platform/windows/toolkit/control_kinds.h"
#include "platform/windows/toolkit/edit_window.h"

// Draws a pair of arrows and steps a number with them, by mouse or by the arrow keys of a joined
// edit, the buddy. A press, a repeat tick and a key all end in Step, which asks the parent with
// UDN_DELTAPOS, stores the new value with Put and then sends WM_VSCROLL. With UDS_SETBUDDYINT the
// buddy's text is the source of the value, so Position reads it there and Put writes it back.
// CSpinButtonCtrl forwards to this window.
IMPLEMENT_DYNAMIC(CSpinButtonCtrl, CWnd)

namespace {

class SpinWindow : public NativeWindow {
 public:
  explicit SpinWindow(const Making& making) : NativeWindow(making, new Painted(this, making.parent->widget)) {
    QObject::connect(&repeat_, &QTimer::timeout, widget, [this] {
      // The first tick comes 500 ms after the press; from then on the steps follow every 60 ms.
      repeat_.setInterval(60);
      Guarded([this] { Step(); });
    });
    // The automatic buddy is the last but one child of the parent, so the field must be created
    // just before its arrows.
    if ((style & UDS_AUTOBUDDY) && parent->children.size() > 1)
      Join(parent->children[parent->children.size() - 2]->object);
  }

  void Join(CWnd* to) {
    buddy = to;
    auto* const edit = to ? dynamic_cast<EditWindow*>(to->Native()) : nullptr;
    if (edit && (style & UDS_ARROWKEYS))
      edit->stepByKey = [this, exists = std::weak_ptr(exists_)](bool up) {
        if (exists.expired()) return;
        up_ = up;
        Step();
      };
    if (!to || !to->Native() || !(style & (UDS_ALIGNRIGHT | UDS_ALIGNLEFT))) return;
    // The arrows stand in the field, at its edge.
    CRect field = to->Native()->place;
    const int width = 16;
    const bool right = style & UDS_ALIGNRIGHT;
    // The arrows take 16 pixels from the field and the field shrinks by as much. A field from 0 to
    // 100 with UDS_ALIGNRIGHT ends at 84, and the arrows cover 84 to 100.
    Move(right ? CRect(field.right - width, field.top, field.right, field.bottom)
               : CRect(field.left, field.top, field.left + width, field.bottom));
    (right ? field.right : field.left) += right ? -width : width;
    to->Native()->Move(field);
  }

  int Position() const {
    // Text typed by the user counts at once. Text without a leading number reads as 0.
    return (style & UDS_SETBUDDYINT) && IsAlive(buddy) ? _wtoi(buddy->GetWindowTextW()) : position;
  }
  void Put(int to) {
    // The range may be given backwards, so its ends are sorted first. For 0 to 100, 101 becomes 0
    // with UDS_WRAP and 100 without it.
    const int least = std::min(low, high), most = std::max(low, high);
    if ((style & UDS_WRAP) && (to < least || to > most)) to = to < least ? most : least;
    position = std::clamp(to, least, most);
    if (!(style & UDS_SETBUDDYINT) || !IsAlive(buddy)) return;
    const CString text = Formatted(L"%d", position);
    // An unchanged text is not set again, which spares the buddy a needless change.
    if (!(buddy->GetWindowTextW() == text)) buddy->SetWindowText(text);
  }

  void Step() {
    // Only the first acceleration entry is used, however long the button is held.
    const int size = steps.empty() ? 1 : static_cast<int>(steps.front().nInc);
    NMUPDOWN change;
    change.iPos = Position();
    // Up moves toward high, whichever end is larger. With low 100 and high 0, up gives -1 and down
    // gives +1.
    change.iDelta = (up_ == (low <= high) ? 1 : -1) * size;
    // A nonzero answer from the parent forbids the step. Its handler may also have destroyed this
    // window, and then nothing more may be done with it.
    if (Notify(UDN_DELTAPOS, change.hdr) || dead) return;
    Put(change.iPos + change.iDelta);
    parent->Send(WM_VSCROLL, MAKEWPARAM(SB_THUMBPOSITION, position), reinterpret_cast<LPARAM>(object));
  }

  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override {
    switch (message) {
      case WM_LBUTTONDOWN:
      case WM_LBUTTONDBLCLK:
        // The right half counts as up when horizontal, the upper half when vertical. At a height
        // of 20, y = 9 is up and y = 10 is down.
        up_ = style & UDS_HORZ ? GET_X_LPARAM(lParam) >= place.Width() / 2
                               : GET_Y_LPARAM(lParam) < place.Height() / 2;
        pressed_ = true;
        Layer().capture = this;
        // start also sets the interval back to 500 after an earlier press left it at 60.
        repeat_.start(500);
        Invalidate(false);
        Step();
        return 0;
      case WM_LBUTTONUP:
        pressed_ = false;
        repeat_.stop();
        if (Layer().capture == this) Layer().capture = nullptr;
        Invalidate(false);
        return 0;
      case UDM_SETRANGE32:
        // The position is not adjusted here; it is fitted to the new range at the next Put.
        low = static_cast<int>(wParam), high = static_cast<int>(lParam);
        return 0;
      case UDM_GETBUDDY:
        return IsAlive(buddy) ? reinterpret_cast<LRESULT>(buddy) : 0;
      case UDM_SETPOS:
        // Only the low 16 bits count, with their sign: 0xFFFF sets -1.
        Put(static_cast<int16_t>(LOWORD(static_cast<uintptr_t>(lParam))));
        return 0;
      default:
        return NativeWindow::Default(message, wParam, lParam);
    }
  }

  void Paint(QPainter& painter, QRect area) {
    const bool across = style & UDS_HORZ;
    const QSize size(across ? area.width() / 2 : area.width(), across ? area.height() : area.height() / 2);
    const QRect first(QPoint(0, 0), size);
    // The second half runs to the end of the area and takes the odd pixel: a height of 21 splits
    // into 10 and 11.
    const QRect second(across ? first.topRight() + QPoint(1, 0) : first.bottomLeft() + QPoint(0, 1),
                       area.bottomRight());
    for (const QRect& half : {first, second}) {
      // Must agree with the choice of half in WM_LBUTTONDOWN, or the wrong arrow would look
      // pressed.
      const bool up = (half == first) != across;
      const bool held = pressed_ && up_ == up;
      painter.setPen(QColor(172, 172, 172));
      painter.setBrush(held ? QColor(200, 220, 240) : kFace);
      painter.drawRect(half.adjusted(0, 0, -1, -1));
      QStyleOption option;
      option.initFrom(widget);
      option.rect = QRect(half.center() - QPoint(3, 3), QSize(8, 8));
      const auto arrow = across ? (up ? QStyle::PE_IndicatorArrowRight : QStyle::PE_IndicatorArrowLeft)
                         : up   ? QStyle::PE_IndicatorArrowUp
                                : QStyle::PE_IndicatorArrowDown;
      widget->style()->drawPrimitive(arrow, &option, &painter, widget);
    }
  }

  CWnd* buddy = nullptr;
  // Until a range is set it is reversed, so the up arrow counts down toward 0.
  int low = 100, high = 0, position = 0;
  std::vector<UDACCEL> steps;

 private:
  bool pressed_ = false, up_ = false;
  std::shared_ptr<int> exists_ = std::make_shared<int>();  // the field may outlive its arrows
  QTimer repeat_;
};

SpinWindow* Of(const CSpinButtonCtrl* spin) {
  return NativeAs<SpinWindow>(spin);
}

}  // namespace

NativeWindow* MakeSpin(const NativeWindow::Making& making) {
  return MakeOf<SpinWindow, CSpinButtonCtrl>(making);
}

BOOL CSpinButtonCtrl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id) {
  return CWnd::Create(L"msctls_updown32", nullptr, style | WS_CHILD, rect, parent, id);
}
void CSpinButtonCtrl::SetRange32(int low, int high) {
  SendMessage(UDM_SETRANGE32, static_cast<WPARAM>(low), high);
}
void CSpinButtonCtrl::GetRange32(int& low, int& high) const {
  low = Of(this) ? Of(this)->low : 0;
  high = Of(this) ? Of(this)->high : 0;
}
int CSpinButtonCtrl::SetPos(int position) {
  const int old = GetPos();
  // Goes to Put directly and not through UDM_SETPOS, so the full int range is kept.
  if (auto* window = Of(this)) window->Put(position);
  return old;
}
int CSpinButtonCtrl::GetPos() const {
  return Of(this) ? Of(this)->Position() : 0;
}
CWnd* CSpinButtonCtrl::SetBuddy(CWnd* buddy) {
  CWnd* old = GetBuddy();
  if (auto* window = Of(this)) window->Join(buddy);
  return old;
}
CWnd* CSpinButtonCtrl::GetBuddy() const {
  return Of(this) && IsAlive(Of(this)->buddy) ? Of(this)->buddy : nullptr;
}
BOOL CSpinButtonCtrl::SetAccel(int count, const UDACCEL* steps) {
  if (!Of(this)) return FALSE;
  // The entries are copied, so the caller's array may go away. A count of 0 brings back steps of
  // 1.
  Of(this)->steps.assign(steps, steps + count);
  return TRUE;
}
