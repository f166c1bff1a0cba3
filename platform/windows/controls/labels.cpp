// Labels: texts, pictures, frames and lines.
#include <QStyle>

#include "platform/windows/controls/controls.h"
#include "platform/windows/toolkit/control_kinds.h"
#include "platform/windows/toolkit/label_window.h"

// Draws static controls and reports clicks on them. StaticWindow settles its picture when it is
// made, and Paint then chooses by picture and style type whether to draw an image, a frame, a line
// or a text. CStatic is the program's side: Create makes the window, while SetIcon and SetBitmap
// replace the picture and do nothing without a window.
IMPLEMENT_DYNAMIC(CStatic, CWnd)

namespace {

class StaticWindow : public LabelWindow {
 public:
  explicit StaticWindow(const Making& making)
      : LabelWindow(making, new Painted(this, making.parent->widget)) {
    const DWORD type = style & SS_TYPEMASK;
    // A negative id names a message box sign by its MB_ICON value, a positive one a resource, and
    // 0 means no picture.
    if (making.imageId < 0) image_ = Sign(-making.imageId);
    if (making.imageId > 0 && (type == SS_BITMAP || type == SS_ICON))
      image_ = ResourceImage(type == SS_BITMAP ? "BITMAP" : "ICON", static_cast<UINT>(making.imageId));
  }
  // Without SS_NOTIFY the label lets the pointer through, so it gets no clicks to report.
  bool IsTransparent() const override { return !(style & SS_NOTIFY); }

  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override {
    // The click is told on the press, without waiting for the release.
    if (message == WM_LBUTTONDOWN) Notify(STN_CLICKED);
    if (message == WM_LBUTTONDBLCLK) Notify(STN_DBLCLK);
    return NativeWindow::Default(message, wParam, lParam);
  }
  // A picture goes before the style type. Types that no branch names get at most the ground and a
  // border.
  void Paint(QPainter& painter, QRect area) {
    if (ground_ != Qt::NoBrush) painter.fillRect(area, ground_);
    const DWORD type = style & SS_TYPEMASK;
    if (!image_.isNull()) {
      // In an area of 100 by 50, a picture of 32 by 32 starts at (49, 24) - (15, 15) = (34, 9).
      const QPoint at = style & SS_CENTERIMAGE ? area.center() - image_.rect().center() : QPoint(0, 0);
      painter.drawImage(at, image_);
    } else if (type == SS_BLACKFRAME || type == SS_GRAYFRAME) {
      PaintFrame(painter, area, type == SS_BLACKFRAME ? QColor(100, 100, 100) : QColor(128, 128, 128));
    } else if (type == SS_ETCHEDFRAME) {
      PaintFrame(painter, area, kEtched);
    } else if (type == SS_ETCHEDHORZ || type == SS_ETCHEDVERT) {
      painter.setPen(kEtched);
      painter.drawLine(area.topLeft(), type == SS_ETCHEDHORZ ? area.topRight() : area.bottomLeft());
    } else {
      if (style & (WS_BORDER | SS_SUNKEN)) PaintFrame(painter, area, QColor(160, 160, 160));
      if (type <= SS_RIGHT || type == SS_SIMPLE || type == SS_LEFTNOWORDWRAP) PaintText(painter, area);
    }
  }

 private:
  static constexpr QColor kEtched{200, 200, 200};

  static void PaintFrame(QPainter& painter, QRect area, QColor colour) {
    painter.setPen(colour);
    // A pen one pixel wide draws the right and bottom edges just outside the rectangle's size, so
    // without the -1 both would fall out of the area.
    painter.drawRect(area.adjusted(0, 0, -1, -1));
  }

  void PaintText(QPainter& painter, QRect area) const {
    const DWORD type = style & SS_TYPEMASK;
    int flags = type == SS_CENTER ? Qt::AlignHCenter : type == SS_RIGHT ? Qt::AlignRight : Qt::AlignLeft;
    flags |= Qt::TextExpandTabs;
    // A centred label stays on one line. Otherwise left, centred and right labels wrap at words,
    // while SS_SIMPLE and SS_LEFTNOWORDWRAP do not.
    if (style & SS_CENTERIMAGE)
      flags |= Qt::AlignVCenter | Qt::TextSingleLine;
    else if (type <= SS_RIGHT)
      flags |= Qt::TextWordWrap;
    painter.setFont(shownFont);
    painter.setPen(enabled ? textColour_ : kGreyText);
    // Fonts of this system are a little taller than a label's line; the glyphs themselves fit.
    const int excess = painter.fontMetrics().height() - area.height();
    // A font 15 high in an area 12 high has an excess of 3: the top moves up by 2 and the bottom
    // down by 3, which gives 17 and room for the line.
    if (excess > 0 && !(style & SS_CENTERIMAGE)) area.adjust(0, -(excess + 1) / 2, 0, excess);
    QString label = PlainLabel(text);
    label.replace('/', QStringLiteral("/\u2060"));  // lines break at blanks only: "1/A" stays together
    // Measured with the same flags as the drawing, so the colour lies behind the text and not
    // across the whole label.
    if (behindText_.isValid()) painter.fillRect(painter.boundingRect(area, flags, label), behindText_);
    painter.drawText(area, flags, label);
  }

  // Kinds not listed get the information sign.
  QImage Sign(int kind) const {  // of a message box
    const auto sign = kind == MB_ICONERROR      ? QStyle::SP_MessageBoxCritical
                      : kind == MB_ICONQUESTION ? QStyle::SP_MessageBoxQuestion
                      : kind == MB_ICONWARNING  ? QStyle::SP_MessageBoxWarning
                                                : QStyle::SP_MessageBoxInformation;
    return widget->style()->standardIcon(sign).pixmap(32, 32).toImage();
  }
};

}  // namespace

NativeWindow* MakeStatic(const NativeWindow::Making& making) {
  return MakeOf<StaticWindow, CStatic>(making);
}

BOOL CStatic::Create(const wchar_t* text, DWORD style, const RECT& rect, CWnd* parent, UINT id) {
  return CWnd::Create(L"Static", text, style | WS_CHILD, rect, parent, id);
}
void CStatic::SetIcon(HICON icon) {
  if (auto* window = NativeAs<StaticWindow>(this)) window->SetImage(icon);
}
void CStatic::SetBitmap(const CBitmap* bitmap) {
  if (auto* window = NativeAs<StaticWindow>(this)) window->SetImage(bitmap);
}
