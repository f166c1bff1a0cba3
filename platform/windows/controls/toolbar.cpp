// Tool bars.
#include <QPainter>

#include "platform/windows/controls/toolbars.h"
#include "platform/windows/painting/images.h"
#include "platform/windows/toolkit/control_kinds.h"
#include "platform/windows/window/resources.h"

// Lays out, paints and runs a row of buttons, and docks such bars in a dialog. ToolBarWindow keeps
// the buttons, their images and the sizes; positions are not stored but added up from the widths
// at each use, so painting, hit tests and GetItemRect agree. A click runs from press to release
// over the same button, changes the check state and then sends WM_COMMAND to the parent.
// CToolBarCtrl is a thin layer over that window, and CToolBar adds loading from resources and the
// docking style that RepositionBars reads.
IMPLEMENT_DYNAMIC(CToolBarCtrl, CWnd)
IMPLEMENT_DYNAMIC(CToolBar, CToolBarCtrl)

namespace {

class ToolBarWindow : public NativeWindow {
 public:
  explicit ToolBarWindow(const Making& making)
      : NativeWindow(making, new Painted(this, making.parent->widget)) {}

  // Items follow each other from the left, centred in height, or at the top if the client area is
  // too low. With 23 by 22 buttons in a height of 26, a button, a default separator and a button
  // start at 0, 23 and 31, with top 2.
  CRect ItemRect(int index) const {
    int left = 0;
    for (int i = 0; i < index; i++) left += Width(i);
    const int top = std::max(0, (ClientSize().cy - size.cy) / 2);
    return CRect({left, top}, {Width(index), size.cy});
  }
  int Width(int index) const {
    const TBBUTTON& button = buttons[index];
    // Without width a hidden button has an empty rectangle, so it is neither hit nor painted and
    // leaves no gap.
    if (button.fsState & TBSTATE_HIDDEN) return 0;
    return button.fsStyle & TBSTYLE_SEP ? (button.iBitmap > 0 ? button.iBitmap : 8) : size.cx;
  }
  int Length() const {
    int length = 0;
    for (size_t i = 0; i < buttons.size(); i++) length += Width(static_cast<int>(i));
    return length;
  }
  int At(CPoint point) const {
    for (size_t i = 0; i < buttons.size(); i++)
      if (ItemRect(static_cast<int>(i)).PtInRect(point)) return static_cast<int>(i);
    return -1;
  }
  int Find(int command) const {
    // Separators are skipped because their command is 0 by default and must not be found as a
    // button. Of several buttons with one command the first is taken.
    for (size_t i = 0; i < buttons.size(); i++)
      if (buttons[i].idCommand == command && !(buttons[i].fsStyle & TBSTYLE_SEP)) return static_cast<int>(i);
    return -1;
  }
  void SetSize(CSize button) {
    // A button is at least 7 pixels wider and 6 higher than its image: for images of 24 by 24 a
    // wish for 23 by 22 becomes 31 by 30.
    size = CSize(std::max<int>(button.cx, image.cx + 7), std::max<int>(button.cy, image.cy + 6));
    Invalidate(true);
  }

  // Needs a valid index. Checking a group button first clears its neighbours in both directions,
  // up to a separator or a button outside any group. Unchecking touches no other button, so a
  // group can end up with none down.
  void Check(int index, bool on) {
    TBBUTTON& button = buttons[index];
    if (on && (button.fsStyle & TBSTYLE_GROUP)) {
      // The group reaches to the next separator on both sides.
      const auto member = [&](int i) {
        return (buttons[i].fsStyle & TBSTYLE_GROUP) && !(buttons[i].fsStyle & TBSTYLE_SEP);
      };
      for (int i = index - 1; i >= 0 && member(i); i--) buttons[i].fsState &= ~TBSTATE_CHECKED;
      for (int i = index + 1; i < static_cast<int>(buttons.size()) && member(i); i++)
        buttons[i].fsState &= ~TBSTATE_CHECKED;
    }
    button.fsState =
        static_cast<BYTE>(on ? button.fsState | TBSTATE_CHECKED : button.fsState & ~TBSTATE_CHECKED);
    Invalidate(false);
  }

  CString TipText(CPoint point) override {
    const int index = At(point);
    if (index < 0 || (buttons[index].fsStyle & TBSTYLE_SEP)) return {};
    TOOLTIPTEXTW question;
    question.hdr = {object, static_cast<uintptr_t>(buttons[index].idCommand), TTN_NEEDTEXTW};
    // The parent may fill szText or point lpszText at a text of its own; starting with lpszText on
    // the buffer makes both ways readable below.
    question.lpszText = question.szText;
    parent->Send(WM_NOTIFY, question.hdr.idFrom, reinterpret_cast<LPARAM>(&question));
    // Ends the text inside the buffer even if the parent filled it to the last character.
    question.szText[79] = 0;
    return CString(question.lpszText ? question.lpszText : question.szText);
  }

  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override {
    const CPoint point(GET_X_LPARAM(lParam), GET_Y_LPARAM(lParam));
    switch (message) {
      case WM_LBUTTONDOWN:
      // The second press of a quick pair arrives as a double click; treating it as a press makes
      // both clicks count.
      case WM_LBUTTONDBLCLK: {
        const int index = At(point);
        if (index < 0 || (buttons[index].fsStyle & TBSTYLE_SEP) ||
            !(buttons[index].fsState & TBSTATE_ENABLED))
          return 0;
        pressed_ = index;
        // With the capture the release comes here even when the pointer has left the bar, so
        // pressed_ is cleared.
        Layer().capture = this;
        Invalidate(false);
        return 0;
      }
      case WM_MOUSEMOVE:
        if (std::exchange(hot_, At(point)) != At(point)) Invalidate(false);
        return 0;
      case WM_MOUSELEAVE:
        hot_ = -1;
        Invalidate(false);
        return 0;
      case WM_LBUTTONUP: {
        const int index = std::exchange(pressed_, -1);
        if (Layer().capture == this) Layer().capture = nullptr;
        Invalidate(false);
        // Releasing away from the pressed button cancels the click.
        if (index < 0 || At(point) != index) return 0;
        const TBBUTTON& button = buttons[index];
        if (button.fsStyle & TBSTYLE_CHECK)
          if (!(button.fsStyle & TBSTYLE_GROUP) || !(button.fsState & TBSTATE_CHECKED))
            Check(index, !(button.fsState & TBSTATE_CHECKED));
        // The check state is changed before this, so the handler of the command sees the new one.
        if (!parent->exchanging)
          parent->Send(WM_COMMAND, MAKEWPARAM(button.idCommand, 0), reinterpret_cast<LPARAM>(object));
        return 0;
      }
      default:
        return NativeWindow::Default(message, wParam, lParam);
    }
  }

  void Paint(QPainter& painter, QRect) {
    for (size_t i = 0; i < buttons.size(); i++) {
      const QRect area = ToQt(ItemRect(static_cast<int>(i)));
      if (!area.isEmpty()) PaintButton(painter, static_cast<int>(i), area);
    }
  }

  const QImage* ImageAt(int index, bool enabled) const {
    // Once there are disabled images, an unusable button takes its picture from them alone; an
    // index beyond their end gives no picture rather than the normal one.
    const auto& from = !enabled && !disabled.empty() ? disabled : strip;
    return index >= 0 && index < static_cast<int>(from.size()) ? &from[static_cast<size_t>(index)] : nullptr;
  }
  static std::vector<QImage> Copy(const CImageList* list) {
    std::vector<QImage> images;
    for (int i = 0; list && i < list->GetImageCount(); i++) images.push_back(*list->Image(i));
    return images;
  }
  int AddStrip(const QImage& picture, int count) {
    // New images go behind those already there: after a strip of 5, the next one starts at index
    // 5.
    const int first = static_cast<int>(strip.size());
    if (picture.isNull() || count <= 0) return -1;
    // The division drops a remainder: 50 pixels for 3 images give 16 each, and the last 2 columns
    // are not used.
    const int width = std::max(1, picture.width() / count);
    QImage clear = picture.convertToFormat(QImage::Format_ARGB32);
    // Pixels of exactly this colour become transparent, also those inside an image. The conversion
    // to ARGB32 above gives the picture the alpha channel this needs.
    const QRgb back = clear.pixel(0, 0);  // the corner's colour is the bar's
    for (int y = 0; y < clear.height(); y++)
      for (int x = 0; x < clear.width(); x++)
        if (clear.pixel(x, y) == back) clear.setPixel(x, y, 0);
    for (int i = 0; i < count; i++) strip.push_back(clear.copy(i * width, 0, width, clear.height()));
    return first;
  }

  std::vector<TBBUTTON> buttons;
  std::vector<QImage> strip, disabled;  // of enabled and of disabled buttons
  CSize size{23, 22}, image{16, 15};
  DWORD barStyle = 0;

 private:
  void PaintButton(QPainter& painter, int index, QRect area) {
    const TBBUTTON& button = buttons[index];
    if (button.fsStyle & TBSTYLE_SEP) {
      painter.setPen(QColor(190, 190, 190));
      painter.drawLine(area.center().x(), area.top() + 2, area.center().x(), area.bottom() - 2);
      return;
    }
    // Both the button and the whole bar must be enabled.
    const bool usable = (button.fsState & TBSTATE_ENABLED) && enabled;
    const bool down = index == pressed_ || (button.fsState & TBSTATE_CHECKED);
    if (down || (index == hot_ && usable)) {
      painter.setPen(QColor(120, 170, 220));
      painter.setBrush(down ? QColor(190, 215, 240) : QColor(225, 238, 250));
      painter.drawRect(area.adjusted(0, 0, -1, -1));
    }
    const QImage* picture = ImageAt(button.iBitmap, usable);
    if (!picture || picture->isNull()) return;
    // A picture larger than the button is scaled down to fit; a smaller one keeps its size.
    QRect target(QPoint(), picture->size().boundedTo(area.size()));
    target.moveCenter(area.center());
    // Fading stands in for missing disabled images; where there are some, they are drawn at full
    // strength.
    painter.setOpacity(usable || !disabled.empty() ? 1.0 : 0.35);
    painter.drawImage(target, *picture);
    // The same painter draws the next button, which must not inherit the fading.
    painter.setOpacity(1.0);
  }

  int pressed_ = -1, hot_ = -1;
};

ToolBarWindow* Of(const CWnd* bar) {
  return NativeAs<ToolBarWindow>(bar);
}

}  // namespace

NativeWindow* MakeToolBar(const NativeWindow::Making& making) {
  return MakeOf<ToolBarWindow, CToolBarCtrl>(making);
}

BOOL CToolBarCtrl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id) {
  return CWnd::Create(L"ToolbarWindow32", nullptr, style | WS_CHILD, rect, parent, id);
}
BOOL CToolBarCtrl::InsertButton(int index, const TBBUTTON* button) {
  auto* window = Of(this);
  if (!window) return FALSE;
  const int count = static_cast<int>(window->buttons.size());
  // An index outside the row means the end, which is why AddButtons passes -1.
  window->buttons.insert(window->buttons.begin() + (index < 0 || index > count ? count : index), *button);
  window->Invalidate(true);
  return TRUE;
}
BOOL CToolBarCtrl::AddButtons(int count, const TBBUTTON* buttons) {
  for (int i = 0; i < count; i++)
    if (!InsertButton(-1, buttons + i)) return FALSE;
  return TRUE;
}
int CToolBarCtrl::AddBitmap(int images, UINT bitmapId) {
  return Of(this) ? Of(this)->AddStrip(ResourceImage("BITMAP", bitmapId), images) : -1;
}
void CToolBarCtrl::SetImageList(const CImageList* images) {
  if (Of(this)) Of(this)->strip = ToolBarWindow::Copy(images);
  Invalidate();
}
void CToolBarCtrl::SetDisabledImageList(const CImageList* images) {
  if (Of(this)) Of(this)->disabled = ToolBarWindow::Copy(images);
  Invalidate();
}
int CToolBarCtrl::GetButtonCount() const {
  return Of(this) ? static_cast<int>(Of(this)->buttons.size()) : 0;
}
BOOL CToolBarCtrl::GetButton(int index, TBBUTTON* button) const {
  if (index < 0 || index >= GetButtonCount()) return FALSE;
  *button = Of(this)->buttons[index];
  return TRUE;
}
int CToolBarCtrl::CommandToIndex(UINT id) const {
  return Of(this) ? Of(this)->Find(static_cast<int>(id)) : -1;
}
BOOL CToolBarCtrl::CheckButton(int id, BOOL check) {
  const int index = CommandToIndex(static_cast<UINT>(id));
  if (index >= 0) Of(this)->Check(index, check);
  return index >= 0;
}
static BOOL HasState(const CToolBarCtrl& bar, int id, BYTE state) {
  TBBUTTON button;
  // An unknown command gives index -1, which GetButton refuses, so the answer is FALSE.
  return bar.GetButton(bar.CommandToIndex(static_cast<UINT>(id)), &button) && (button.fsState & state);
}
BOOL CToolBarCtrl::IsButtonChecked(int id) const {
  return HasState(*this, id, TBSTATE_CHECKED);
}
BOOL CToolBarCtrl::IsButtonEnabled(int id) const {
  return HasState(*this, id, TBSTATE_ENABLED);
}
CSize CToolBarCtrl::GetButtonSize() const {
  return Of(this) ? Of(this)->size : CSize();
}
BOOL CToolBarCtrl::SetBitmapSize(CSize size) {
  if (!Of(this)) return FALSE;
  Of(this)->image = size;
  // Passing the present size lets the buttons grow for larger images but does not shrink them
  // again for smaller ones.
  Of(this)->SetSize(Of(this)->size);
  return TRUE;
}
BOOL CToolBarCtrl::GetItemRect(int index, RECT* rect) const {
  if (index < 0 || index >= GetButtonCount()) return FALSE;
  *rect = Of(this)->ItemRect(index);
  return TRUE;
}
void CToolBarCtrl::AutoSize() {
  auto* window = Of(this);
  if (!window || (window->style & CCS_NOPARENTALIGN)) return;
  const CSize room = window->parent->ClientSize();
  const int height = window->size.cy + 4,
            top = (window->style & CCS_BOTTOM) == CCS_BOTTOM ? room.cy - height : 0;
  if (!(window->style & CCS_NORESIZE)) window->Move(CRect(0, top, room.cx, top + height));
}

BOOL CToolBar::Create(CWnd* parent, DWORD style, UINT id) {
  return CreateEx(parent, 0, style, {}, id);
}
BOOL CToolBar::CreateEx(CWnd* parent, DWORD, DWORD style, CRect, UINT id) {
  barStyle_ = style & 0xFFFF;  // the low half speaks of docking
  // The low half is kept out of the window style because its bits mean something else there:
  // CBRS_SIZE_DYNAMIC and CCS_NORESIZE are both 4. The gripper bit equals WS_DLGFRAME and would
  // bring a frame. CCS_NOPARENTALIGN makes AutoSize leave the bar alone.
  const DWORD window = (style & 0xFFFF0000 & ~CBRS_GRIPPER) | WS_CHILD | CCS_NOPARENTALIGN;
  return CWnd::Create(L"ToolbarWindow32", nullptr, window, CRect(0, 0, 0, 0), parent, id);
}
BOOL CToolBar::LoadToolBar(UINT id) {
  const HINSTANCE resources = AfxFindResourceHandle(id, RT_TOOLBAR);
  const ToolBarTemplate* layout = resources ? resources->ToolBar(static_cast<int>(id)) : nullptr;
  auto* window = Of(this);
  if (!layout) ReportResource(FormatText(L"找不到工具条资源 %d。", {static_cast<int>(id)}));
  if (!layout || !window) return FALSE;
  window->buttons.clear();
  int images = 0;
  for (int command : layout->buttons) {
    TBBUTTON button;
    button.idCommand = command;
    // Command 0 stands for a separator, which uses up no image: commands 101, 0, 102 get image 0,
    // none and image 1.
    if (command)
      button.iBitmap = images++;
    else
      button.fsStyle = TBSTYLE_SEP;
    window->buttons.push_back(button);
  }
  window->image = CSize(layout->image);
  window->SetSize(CSize(layout->image.cx + 7, layout->image.cy + 6));
  // Comes after the buttons are in place, since LoadBitmap counts them to cut the strip.
  return LoadBitmap(id);
}
BOOL CToolBar::LoadBitmap(UINT id) {
  auto* window = Of(this);
  if (!window) return FALSE;
  const QImage strip = ResourceImage("BITMAP", id);
  // The old images go first, so that the new ones start at index 0, where the buttons expect them.
  window->strip.clear();
  int images = 0;
  for (const TBBUTTON& button : window->buttons) images += !(button.fsStyle & TBSTYLE_SEP);
  return window->AddStrip(strip, images) >= 0;
}
void CToolBar::SetSizes(SIZE button, SIZE image) {
  if (!Of(this)) return;
  // The image size must be set before SetSize, which derives the smallest button from it.
  Of(this)->image = image;
  Of(this)->SetSize(button);
}
CSize CToolBar::CalcFixedLayout(BOOL, BOOL) const {
  return Of(this) ? CSize(Of(this)->Length() + 4, Of(this)->size.cy + 4) : CSize();
}

// Visible bars with an id in the range take their strips from the remaining room in the order of
// the children. In a client area 300 high, two top bars of 26 get 0 to 26 and 26 to 52, and a
// bottom bar 274 to 300. Other children, plain CToolBarCtrl among them, are not moved.
void RepositionBars(CWnd* dialog, UINT first, UINT last) {
  if (!dialog || !dialog->Native()) return;
  CRect room({0, 0}, dialog->Native()->ClientSize());
  for (auto* child : dialog->Native()->children) {
    auto* bar = dynamic_cast<CToolBar*>(child->object);
    if (!bar || !child->visible || child->id < static_cast<int>(first) || child->id > static_cast<int>(last))
      continue;
    const int height = bar->CalcFixedLayout(FALSE, TRUE).cy;
    if (bar->GetBarStyle() & CBRS_ALIGN_BOTTOM) {
      child->Move(CRect(room.left, room.bottom - height, room.right, room.bottom));
      room.bottom -= height;
    } else {
      child->Move(CRect(room.left, room.top, room.right, room.top + height));
      room.top += height;
    }
  }
}
