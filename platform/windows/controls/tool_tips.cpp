// Tips over controls and tool bar buttons.
#include <QApplication>
#include <QLabel>
#include <QTimer>
#include <map>

#include "platform/windows/controls/toolbars.h"
#include "platform/windows/toolkit/tips.h"
#include "platform/windows/window/resources.h"

// Finds the tip for the spot under the pointer and shows it in one label that all sets of tips
// share. PointerMoved notes the window and restarts a timer; when the timer runs out, ShowTip
// looks the tip up again through TipAt and fills the label. TipAt asks the window itself first and
// then the tools of the TipsWindow children of its top window. CToolTipCtrl edits the tools and
// the look of one such set, and what it changes there is seen at the next lookup, not in a label
// already on the screen.
IMPLEMENT_DYNAMIC(CToolTipCtrl, CWnd)

namespace {

class TipsWindow : public NativeWindow {
 public:
  explicit TipsWindow(const Making& making)
      : NativeWindow(making, new QWidget(making.parent ? making.parent->widget : nullptr)) {
    widget->hide();
  }
  struct Tool {
    CWnd* control;
    uintptr_t id;
    CString text;
    CRect area;  // empty: all of the control
  };
  // The pointer leads into the vector, so it is good only until a tool is added or removed.
  Tool* Find(const CWnd* control, uintptr_t id) {
    for (Tool& tool : tools)
      if (tool.control == control && tool.id == id) return &tool;
    return nullptr;
  }
  std::vector<Tool> tools;
  Tip look;
  bool active = true;
};

// All sets of tips that exist, so that any window can be asked for its tip.
std::vector<TipsWindow*> Sets(NativeWindow* top) {
  std::vector<TipsWindow*> sets;
  for (auto* child : top->children)
    if (auto* tips = dynamic_cast<TipsWindow*>(child)) sets.push_back(tips);
  return sets;
}

struct Showing {
  // QPointer turns null when the label is destroyed, and ShowTip then makes a new one.
  QPointer<QLabel> label;
  QTimer* timer = nullptr;
  CWnd* over = nullptr;
};
Showing& Shown() {
  static Showing showing;
  return showing;
}

Tip TipUnder(CPoint pointer, NativeWindow* window) {
  return TipAt(window, pointer - window->ClientOrigin());
}

void ShowTip() {
  auto& showing = Shown();
  // The window may have been destroyed or hidden while the timer ran.
  if (!IsAlive(showing.over) || showing.over->Native()->IsShown() == false) return;
  CPoint pointer;
  GetCursorPos(&pointer);
  const Tip tip = TipUnder(pointer, showing.over->Native());
  if (tip.text.IsEmpty()) return;
  if (!showing.label) {
    showing.label = new QLabel;
    showing.label->setWindowFlags(Qt::ToolTip);
    // Plain text keeps Qt from reading a tip that looks like markup as rich text.
    showing.label->setTextFormat(Qt::PlainText);
    showing.label->setAttribute(Qt::WA_TransparentForMouseEvents);
    showing.label->setMargin(3);
    showing.label->setFrameStyle(QFrame::Box);
  }
  QLabel* label = showing.label;
  QPalette palette = label->palette();
  palette.setColor(QPalette::WindowText, tip.colour);
  palette.setColor(QPalette::Window, tip.back);
  label->setPalette(palette);
  label->setFont(DefaultFont());
  label->setWordWrap(tip.width > 0);
  label->setText(ToQt(tip.text));
  // 16777215 is Qt's own upper limit for a widget's width. It has to be set because the label is
  // reused and may still carry the limit of an earlier tip.
  label->setMaximumWidth(tip.width > 0 ? tip.width : 16777215);
  label->adjustSize();
  label->move(pointer.x + 4, pointer.y + 20);
  label->show();
  QTimer::singleShot(tip.stay, label, &QWidget::hide);
}

}  // namespace

// The window's own text wins and comes with the default look. Otherwise the search climbs from the
// window through its parents, so the nearest control with a fitting tool decides; it ends before
// the top window. An empty text in the result means no tip.
Tip TipAt(NativeWindow* window, CPoint point) {
  Tip tip;
  tip.text = window->TipText(point);
  if (!tip.text.IsEmpty()) return tip;
  // The inner edit of a combo box shows the tip of the box.
  for (NativeWindow* at = window; at && !at->IsTop(); at = at->parent)
    for (TipsWindow* set : Sets(window->Top()))
      for (const auto& tool : set->tools)
        if (set->active && tool.control == at->object && !tool.text.IsEmpty() &&
            (tool.area.IsRectEmpty() || tool.area.PtInRect(point))) {
          // Copying the look replaces the whole tip, so the text must be set after it.
          tip = set->look;
          tip.text = tool.text;
          return tip;
        }
  return tip;
}

void HideTip() {
  if (Shown().label) Shown().label->hide();
}

void PointerMoved(NativeWindow* window) {
  auto& showing = Shown();
  if (showing.over != window->object) HideTip();
  showing.over = window->object;
  if (!showing.timer) {
    showing.timer = new QTimer(qApp);
    showing.timer->setSingleShot(true);
    QObject::connect(showing.timer, &QTimer::timeout, [] { Guarded(ShowTip); });
  }
  CPoint pointer;
  GetCursorPos(&pointer);
  // Starting a running timer begins the wait anew, so the tip comes once the pointer rests: with a
  // delay of 500, moves at 0 and 300 ms lead to a tip at 800 ms.
  showing.timer->start(TipUnder(pointer, window).delay);
}

static TipsWindow* Of(const CToolTipCtrl* tips) {
  return NativeAs<TipsWindow>(tips);
}

BOOL CToolTipCtrl::Create(CWnd* parent, DWORD style) {
  if (Native() || !parent || !parent->Native()) return FALSE;
  // The set becomes a child of the top window, since Sets looks nowhere else.
  return FinishCreation(new TipsWindow({this, parent->Native()->Top(), style | WS_CHILD, 0, L"", CRect()}));
}
BOOL CToolTipCtrl::AddTool(CWnd* control, const wchar_t* text, const RECT* rect, uintptr_t id) {
  auto* window = Of(this);
  if (!window || !control) return FALSE;
  // Control and id together name one tool; adding the pair again replaces the old entry.
  DelTool(control, id);
  window->tools.push_back({control, id, CString(text), rect ? CRect(*rect) : CRect()});
  return TRUE;
}
void CToolTipCtrl::DelTool(CWnd* control, uintptr_t id) {
  if (auto* window = Of(this))
    std::erase_if(window->tools, [&](const auto& tool) { return tool.control == control && tool.id == id; });
}
void CToolTipCtrl::UpdateTipText(const wchar_t* text, CWnd* control, uintptr_t id) {
  auto* tool = Of(this) ? Of(this)->Find(control, id) : nullptr;
  if (tool) tool->text = CString(text);
}
void CToolTipCtrl::GetText(CString& text, CWnd* control, uintptr_t id) const {
  const auto* tool = Of(this) ? Of(this)->Find(control, id) : nullptr;
  text = tool ? tool->text : CString();
}
void CToolTipCtrl::Activate(BOOL on) {
  if (Of(this)) Of(this)->active = on;
  if (!on) HideTip();
}
void CToolTipCtrl::RelayEvent(MSG* message) {
  if (message->message == WM_LBUTTONDOWN || message->message == WM_RBUTTONDOWN) HideTip();
}
void CToolTipCtrl::SetDelayTime(UINT milliseconds) {
  SetDelayTime(TTDT_AUTOMATIC, static_cast<int>(milliseconds));
}
void CToolTipCtrl::SetDelayTime(DWORD which, int milliseconds) {
  if (!Of(this)) return;
  // TTDT_AUTOPOP sets how long a tip stays; the other kinds share the one delay before it appears.
  if (which == static_cast<DWORD>(TTDT_AUTOPOP))
    Of(this)->look.stay = milliseconds;
  else
    Of(this)->look.delay = milliseconds;
}
int CToolTipCtrl::SetMaxTipWidth(int width) {
  // Returns the former width. Zero, which a negative width also becomes, means no wrapping and no
  // limit.
  return Of(this) ? std::exchange(Of(this)->look.width, std::max(0, width)) : -1;
}
void CToolTipCtrl::SetTipTextColor(COLORREF colour) {
  if (Of(this)) Of(this)->look.colour = ColourOf(colour);
}
void CToolTipCtrl::SetTipBkColor(COLORREF colour) {
  if (Of(this)) Of(this)->look.back = ColourOf(colour);
}
void CToolTipCtrl::Pop() {
  HideTip();
}
