// Draws with the toolkit's painter, one call at a time: the picture below may be renewed between two calls.
#include "platform/windows/painting/device_context.h"

#include <QFontMetrics>
#include <QImage>
#include <QPainter>
#include <optional>

#include "platform/windows/painting/conversions.h"
#include "platform/windows/painting/images.h"
#include "platform/windows/painting/surface.h"
#include "platform/windows/painting/system_look.h"

// Keeps the target and the selected tools of a context, and turns each drawing call into work for
// a short-lived painter. A call looks up its picture through Target, then runs its lambda in
// Paint, or in Toggle where dots are to be inverted. Since a new painter knows nothing of earlier
// calls, the lambdas set pen, brush and font again from the current settings. Reading dots back
// goes through Seen, which for windows uses another picture than drawing does. The two window
// contexts hand their drawing on to be shown when they are destroyed.
struct CDC::State {
  // Where it draws: a window's surface, a picture given at the start, or the selected bitmap.
  CWnd* window = nullptr;
  // Set only by the window contexts. When present it decides the target, ahead of the given
  // surface and the bitmap.
  std::optional<SurfaceKind> kind;
  Surface* given = nullptr;
  CBitmap* bitmap = nullptr;

  // SaveDC copies this as a whole. The pointers are borrowed, so an object must outlive its
  // selection here and in saved copies that may be restored. The bitmap stands outside and is not
  // changed by RestoreDC.
  struct Settings {
    CPen* pen = nullptr;
    CBrush* brush = nullptr;
    CFont* font = nullptr;
    COLORREF text = 0, background = 0xFFFFFF;
    int backgroundMode = OPAQUE, operation = R2_COPYPEN;
    CPoint position;
  } now;
  std::vector<Settings> saved;

  struct Canvas {
    QImage* image = nullptr;
    QPointF origin;
  };
  // Asked anew for each call, so the image pointer must not be kept after it. With no bitmap
  // selected the image is null, and the drawing call fails instead of painting.
  Canvas Target() const {
    if (!kind && !given) return {bitmap ? bitmap->Image() : nullptr, {}};
    Surface* const surface = kind ? OpenSurface(window, *kind) : given;
    return surface ? Canvas{&surface->image, surface->origin} : Canvas();
  }

  // Without a picture the lambda is not run and the result is FALSE. The painter ends with this
  // scope, so nothing set on it reaches the next call.
  template <class Draw>
  BOOL Paint(Draw draw) const {
    const Canvas target = Target();
    if (!target.image) return FALSE;
    QPainter painter(target.image);
    painter.translate(target.origin);
    draw(painter);
    return TRUE;
  }

  // Inverting: what is drawn a second time is gone. Where nothing lay below, the colour itself shows.
  template <class Draw>
  BOOL Toggle(Draw draw) const {
    const Canvas target = Target();
    if (!target.image) return FALSE;
    // The shape is drawn on an empty mask of the same size and scale first. Dots where outline and
    // filling overlap are thus inverted once per call, not twice, and mask and target can be
    // compared dot by dot.
    QImage mask(target.image->size(), QImage::Format_ARGB32);
    mask.setDevicePixelRatio(target.image->devicePixelRatio());
    mask.fill(Qt::transparent);
    QPainter painter(&mask);
    painter.translate(target.origin);
    draw(painter);
    // The mask must be finished before its rows are read. The loop takes dots of 32 bits in mask
    // and target alike.
    painter.end();
    const bool onGlass = kind == SurfaceKind::Over;
    for (int y = 0; y < mask.height(); y++) {
      const auto* drawn = reinterpret_cast<const QRgb*>(mask.constScanLine(y));
      auto* below = reinterpret_cast<QRgb*>(target.image->scanLine(y));
      for (int x = 0; x < mask.width(); x++) {
        if (qAlpha(drawn[x]) == 0) continue;
        // On the glass, black 0xFF000000 over an empty dot is stored as it is, and the same black
        // again sets it back to 0. Elsewhere only the colour bits turn: white 0xFFFFFFFF with a
        // white mask gives 0xFF000000, and a second time white again. Alpha stays as it was.
        if (onGlass && qAlpha(below[x]) == 0)
          below[x] = drawn[x];
        else if (onGlass && below[x] == drawn[x])
          below[x] = 0;
        else
          below[x] ^= drawn[x] & 0xFFFFFF;
      }
    }
    return TRUE;
  }

  // Filled shapes come through here too, so under R2_XORPEN their inside is inverted along with
  // the outline. Any other mode paints plainly.
  template <class Draw>
  BOOL PaintLines(Draw draw) const {
    return now.operation == R2_XORPEN ? Toggle(draw) : Paint(draw);
  }

  // With no pen selected a default CPen serves. Round caps reach half the width past the ends, 2
  // dots for a width of 4, while thin lines get flat caps that add nothing.
  QPen Pen() const {
    const CPen standard;
    const CPen& pen = now.pen ? *now.pen : standard;
    if (pen.style == PS_NULL) return Qt::NoPen;
    const auto style = pen.style == PS_DASH      ? Qt::DashLine
                       : pen.style == PS_DOT     ? Qt::DotLine
                       : pen.style == PS_DASHDOT ? Qt::DashDotLine
                                                 : Qt::SolidLine;
    return QPen(ColourOf(pen.colour), pen.width, style, pen.width > 1 ? Qt::RoundCap : Qt::FlatCap,
                Qt::MiterJoin);
  }
  // No brush selected means white filling, not an empty one; to leave the inside alone a caller
  // selects NULL_BRUSH.
  QBrush Brush() const { return now.brush ? BrushOf(now.brush) : QBrush(Qt::white); }
  QFont Font() const { return now.font ? FontOf(*now.font) : FontOf(window); }

  // The dots as others see them, and which of them the area has.
  std::pair<QImage, QRectF> Seen(int x, int y, int width, int height) const {
    // For a window the origin stays zero, since its picture is read instead of the surface drawn
    // on. Without any target the image is null, which callers have to check.
    const Canvas target = kind ? Canvas() : Target();
    const QImage seen = kind ? PictureOf(window) : target.image ? *target.image : QImage();
    // The area is in dots of the picture, not in drawing units: at a ratio of 2, a 20 by 10 area
    // at (10, 5) becomes 40 by 20 at (20, 10), if the origin is zero.
    const double dots = seen.devicePixelRatio();
    return {seen, {(target.origin + QPointF(x, y)) * dots, QSizeF(width, height) * dots}};
  }
};

// A friend of CDC, so that the free functions below reach the protected state without the header
// showing what is in it.
class ContextAccess {
 public:
  static CDC::State& StateOf(CDC& context) { return *context.state_; }
  static const CDC::State& StateOf(const CDC& context) { return *context.state_; }
};

CDC::CDC() : state_(std::make_unique<State>()) {}
// Defined here because the unique_ptr needs the complete State to delete it, and the header only
// declares that type.
CDC::~CDC() = default;

CPaintDC::CPaintDC(CWnd* window) {
  state_->window = window, state_->kind = SurfaceKind::Paint;
}
// The window is used once more here, so it must outlive the context.
CPaintDC::~CPaintDC() {
  ShowSurface(state_->window);
}
CClientDC::CClientDC(CWnd* window) {
  state_->window = window, state_->kind = SurfaceKind::Over;
}
CClientDC::~CClientDC() {
  ShowSurface(state_->window);
}

// The surface is borrowed and must outlive the context. As no kind is set, drawing goes straight
// to it, the window only supplies the font when none is selected, and ShowSurface is not called at
// the end.
std::unique_ptr<CDC> MakeContext(Surface& surface, CWnd* window) {
  auto context = std::make_unique<CDC>();
  auto& state = ContextAccess::StateOf(*context);
  state.given = &surface, state.window = window;
  return context;
}

ContextColours ColoursOf(const CDC& context) {
  const auto& now = ContextAccess::StateOf(context).now;
  return {ColourOf(now.text), ColourOf(now.background), now.backgroundMode == TRANSPARENT};
}

// The constructor has already made all that is needed. Until a bitmap is selected, painting calls
// find no picture.
BOOL CDC::CreateCompatibleDC(CDC*) {
  return TRUE;
}
// The handle is the address of the context itself, so it is good only as long as the context
// lives.
HDC CDC::GetSafeHdc() const {
  return const_cast<CDC*>(this);
}

// Returns null if nothing was selected before. Selecting that null again is valid and brings back
// the default, so the usual select and restore pair works from the first call on.
CPen* CDC::SelectObject(CPen* pen) {
  return std::exchange(state_->now.pen, pen);
}
CBrush* CDC::SelectObject(CBrush* brush) {
  return std::exchange(state_->now.brush, brush);
}
CFont* CDC::SelectObject(CFont* font) {
  return std::exchange(state_->now.font, font);
}
// Has an effect on drawing only in a context with neither a window kind nor a given surface.
CBitmap* CDC::SelectObject(CBitmap* bitmap) {
  return std::exchange(state_->bitmap, bitmap);
}

CGdiObject* CDC::SelectStockObject(int index) {
  // Static, so that pointers left in a context or its saved settings stay valid. All contexts
  // share these objects.
  static CBrush white(0xFFFFFF), black(0), hollow;
  static CPen whitePen(PS_SOLID, 1, 0xFFFFFF), blackPen(PS_SOLID, 1, 0), noPen(PS_NULL, 1, 0);
  switch (index) {
    case WHITE_BRUSH:
      return SelectObject(&white);
    case BLACK_BRUSH:
      return SelectObject(&black);
    case NULL_BRUSH:
      return SelectObject(&hollow);
    case WHITE_PEN:
      return SelectObject(&whitePen);
    case BLACK_PEN:
      return SelectObject(&blackPen);
    case NULL_PEN:
      return SelectObject(&noPen);
    default:
      // Any other index, DEFAULT_GUI_FONT among them, clears the font, and Font then falls back to
      // that of the window.
      return SelectObject(static_cast<CFont*>(nullptr));
  }
}

int CDC::SaveDC() {
  state_->saved.push_back(state_->now);
  return static_cast<int>(state_->saved.size());
}
BOOL CDC::RestoreDC(int saved) {
  auto& stack = state_->saved;
  // Levels count from 1, and negative numbers count back from the top. With three saved, -1 gives
  // index 2 and 1 gives index 0; 0 gives -1 and is refused.
  const int index = saved < 0 ? static_cast<int>(stack.size()) + saved : saved - 1;
  if (index < 0 || index >= static_cast<int>(stack.size())) return FALSE;
  state_->now = stack[index];
  // Drops the restored level and those above it, so going back to level 1 of three leaves none.
  // The copy has to come first, as this destroys the entry.
  stack.resize(index);
  return TRUE;
}

COLORREF CDC::SetTextColor(COLORREF colour) {
  return std::exchange(state_->now.text, colour);
}
COLORREF CDC::GetTextColor() const {
  return state_->now.text;
}
COLORREF CDC::SetBkColor(COLORREF colour) {
  return std::exchange(state_->now.background, colour);
}
COLORREF CDC::GetBkColor() const {
  return state_->now.background;
}
int CDC::SetBkMode(int mode) {
  return std::exchange(state_->now.backgroundMode, mode);
}
int CDC::SetROP2(int mode) {
  return std::exchange(state_->now.operation, mode);
}
int CDC::GetDeviceCaps(int index) const {
  // Coordinates are scaled by the ratio of the picture, so the resolution stays at 96 on dense
  // screens too. Everything else asked for, BITSPIXEL included, gets 32.
  return index == LOGPIXELSX || index == LOGPIXELSY ? 96 : 32;
}

CPoint CDC::MoveTo(int x, int y) {
  return std::exchange(state_->now.position, CPoint(x, y));
}

BOOL CDC::LineTo(int x, int y) {
  // Stores the new position and yields the old one as the start. The position moves on even if
  // there is no picture to paint on.
  const CPoint from = MoveTo(x, y);
  return state_->PaintLines([&](QPainter& painter) {
    painter.setPen(state_->Pen());
    painter.drawLine(from.x, from.y, x, y);
  });
}

BOOL CDC::Rectangle(const RECT* rect) {
  return state_->PaintLines([&](QPainter& painter) {
    painter.setPen(state_->Pen());
    painter.setBrush(state_->Brush());
    // The painter's outline of one dot reaches one past width and height, whereas right and bottom
    // of a RECT lie outside. From 0 to 10 the width becomes 9, and the outline covers dots 0 to 9.
    painter.drawRect(ToQt(*rect).adjusted(0, 0, -1, -1));
  });
}
BOOL CDC::Rectangle(int left, int top, int right, int bottom) {
  const RECT rect{left, top, right, bottom};
  return Rectangle(&rect);
}

BOOL CDC::RoundRect(const RECT* rect, POINT corner) {
  return state_->PaintLines([&](QPainter& painter) {
    painter.setPen(state_->Pen());
    painter.setBrush(state_->Brush());
    // The corner gives the full width and height of the rounding ellipse, the painter wants radii:
    // 8 becomes 4.
    painter.drawRoundedRect(ToQt(*rect).adjusted(0, 0, -1, -1), corner.x / 2.0, corner.y / 2.0);
  });
}

static QPolygon PolygonOf(const POINT* points, int count) {
  QPolygon polygon;
  for (int i = 0; i < count; i++) polygon << QPoint(points[i].x, points[i].y);
  return polygon;
}
BOOL CDC::Polygon(const POINT* points, int count) {
  return state_->PaintLines([&](QPainter& painter) {
    painter.setPen(state_->Pen());
    painter.setBrush(state_->Brush());
    // Joins the last point to the first and fills the inside; Polyline below does neither.
    painter.drawPolygon(PolygonOf(points, count));
  });
}
BOOL CDC::Polyline(const POINT* points, int count) {
  return state_->PaintLines([&](QPainter& painter) {
    painter.setPen(state_->Pen());
    painter.drawPolyline(PolygonOf(points, count));
  });
}

void CDC::FillRect(const RECT* rect, const CBrush* brush) {
  // Goes to Paint directly, so neither the R2 mode nor the selected pen and brush matter for the
  // fills.
  state_->Paint([&](QPainter& painter) { painter.fillRect(ToQt(*rect), BrushOf(brush)); });
}
void CDC::FillSolidRect(const RECT* rect, COLORREF colour) {
  state_->Paint([&](QPainter& painter) { painter.fillRect(ToQt(*rect), ColourOf(colour)); });
}

// Four strips that do not overlap, so a half-transparent brush gives even corners. The bottom of a
// QRect is its last row, hence the + 1: with height 20 from 0 and high 2, the lower strip starts
// at 18 and the sides run 16 down from 2.
static void Frame(QPainter& painter, const QRect& rect, int wide, int high, const QBrush& brush) {
  painter.fillRect(QRect(rect.left(), rect.top(), rect.width(), high), brush);
  painter.fillRect(QRect(rect.left(), rect.bottom() + 1 - high, rect.width(), high), brush);
  painter.fillRect(QRect(rect.left(), rect.top() + high, wide, rect.height() - 2 * high), brush);
  painter.fillRect(QRect(rect.right() + 1 - wide, rect.top() + high, wide, rect.height() - 2 * high), brush);
}
void CDC::FrameRect(const RECT* rect, const CBrush* brush) {
  state_->Paint([&](QPainter& painter) { Frame(painter, ToQt(*rect), 1, 1, BrushOf(brush)); });
}

void CDC::DrawFocusRect(const RECT* rect) {
  // Inverting by white turns every colour round; on the glass over a window nothing lies below yet.
  const QColor colour = state_->kind == SurfaceKind::Over ? Qt::black : Qt::white;
  // Inverts whatever the R2 mode is. To remove the frame, the same rectangle must be passed again.
  state_->Toggle(
      [&](QPainter& painter) { Frame(painter, ToQt(*rect), 1, 1, QBrush(colour, Qt::Dense4Pattern)); });
}

void CDC::DrawDragRect(const RECT* rect, SIZE size, const RECT* last, SIZE lastSize, CBrush*, CBrush*) {
  const auto toggle = [&](const RECT* border, SIZE width) {
    state_->Toggle([&](QPainter& painter) {
      const QRect frame = ToQt(*border);
      const QBrush halftone(Qt::gray, Qt::Dense4Pattern);
      // Borders that meet or cross fill the whole frame, as with a width of 10 and 5 on each side.
      // The strips of Frame would get negative lengths beyond that.
      if (2 * width.cx >= frame.width() || 2 * width.cy >= frame.height())
        painter.fillRect(frame, halftone);
      else
        Frame(painter, frame, width.cx, width.cy, halftone);
    });
  };
  // Drawing the last frame again removes it, so last and lastSize must be exactly those of the
  // call before; null means there is none yet. A size of 0 by 0 then only removes. The brushes are
  // not used.
  if (last) toggle(last, lastSize);
  toggle(rect, size);
}

BOOL CDC::DrawFrameControl(RECT* rect, UINT type, UINT state) {
  if (type != DFC_BUTTON) return FALSE;
  return state_->Paint([&](QPainter& painter) {
    QRect frame = ToQt(*rect);
    if (state & DFCS_BUTTONPUSH) {
      // Pressed goes before hot when both bits are set.
      const QColor face = state & DFCS_PUSHED ? QColor(204, 228, 247)
                          : state & DFCS_HOT  ? QColor(229, 241, 251)
                                              : ColourOf(GetSysColor(COLOR_BTNFACE));
      painter.fillRect(frame, face);
      Frame(painter, frame, 1, 1, QColor(173, 173, 173));
      return;
    }
    // Without the push bit it is a check box, at most 13 wide, smaller if the rectangle is, and
    // centred. In 20 by 20 from 0 the centre is 9, less 6 gives 3, so the box covers 3 to 15.
    const int side = std::min(13, std::min(frame.width(), frame.height()));
    frame = QRect(frame.center() - QPoint(side / 2, side / 2), QSize(side, side));
    painter.fillRect(frame, state & DFCS_INACTIVE ? ColourOf(GetSysColor(COLOR_BTNFACE)) : QColor(Qt::white));
    Frame(painter, frame, 1, 1, QColor(51, 51, 51));
    if (state & DFCS_CHECKED) {
      painter.setPen(QPen(Qt::black, 2));
      // For a side of 13 the tick runs through (3, 6), (5, 9) and (10, 3), counted from the corner
      // of the box.
      painter.drawPolyline(
          QPolygon({frame.topLeft() + QPoint(3, side / 2), frame.topLeft() + QPoint(side / 2 - 1, side - 4),
                    frame.topLeft() + QPoint(side - 3, 3)}));
    }
  });
}

int CDC::DrawText(const wchar_t* text, int length, RECT* rect, UINT format) {
  // A length of -1 reads up to the closing zero. Null text counts as empty.
  QString shown = QString::fromWCharArray(text ? text : L"", text ? length : 0);
  shown.replace("\r\n", "\n");
  int flags = format & DT_CENTER ? Qt::AlignHCenter : format & DT_RIGHT ? Qt::AlignRight : Qt::AlignLeft;
  if (format & DT_SINGLELINE) {
    flags |= Qt::TextSingleLine;
    // Vertical placing counts for single lines only; other text starts at the top.
    flags |= format & DT_VCENTER ? Qt::AlignVCenter : format & DT_BOTTOM ? Qt::AlignBottom : Qt::AlignTop;
  } else if (format & DT_WORDBREAK) {
    flags |= Qt::TextWordWrap;
  }
  if (format & DT_EXPANDTABS) flags |= Qt::TextExpandTabs;
  // An & then marks the next letter as its shortcut and is not shown itself.
  if (!(format & DT_NOPREFIX)) flags |= Qt::TextShowMnemonic;
  const QFontMetrics metrics(state_->Font());
  const QRect area = ToQt(*rect);
  if (format & DT_END_ELLIPSIS) shown = metrics.elidedText(shown, Qt::ElideRight, area.width());
  // Wraps at the width of the area but leaves ample height. Only the size of the result is used,
  // since vertical centring would move its position far down.
  const QRect needed = metrics.boundingRect(QRect(area.topLeft(), QSize(area.width(), 100000)), flags, shown);
  // Measures only: right and bottom are rewritten, left and top stay, and nothing is painted.
  if (format & DT_CALCRECT) {
    rect->right = rect->left + needed.width();
    rect->bottom = rect->top + needed.height();
    return needed.height();
  }
  state_->Paint([&](QPainter& painter) {
    painter.setFont(state_->Font());
    painter.setClipRect(area);
    // Fills behind the text alone, not the whole rectangle, and the clip set before holds for it
    // too.
    if (state_->now.backgroundMode == OPAQUE)
      painter.fillRect(metrics.boundingRect(area, flags, shown), ColourOf(state_->now.background));
    painter.setPen(ColourOf(state_->now.text));
    painter.drawText(area, flags, shown);
  });
  return needed.height();
}

BOOL CDC::TextOut(int x, int y, const wchar_t* text, int length) {
  const QString shown = QString::fromWCharArray(text ? text : L"", text ? length : 0);
  return state_->Paint([&](QPainter& painter) {
    const QFont font = state_->Font();
    const QFontMetrics metrics(font);
    painter.setFont(font);
    if (state_->now.backgroundMode == OPAQUE)
      painter.fillRect(x, y, metrics.horizontalAdvance(shown), metrics.height(),
                       ColourOf(state_->now.background));
    painter.setPen(ColourOf(state_->now.text));
    // The point given is the top left corner, but the painter places text by its baseline: y 10
    // with an ascent of 12 draws at 22.
    painter.drawText(x, y + metrics.ascent(), shown);
  });
}

// Measures as TextOut does, with the same font, and needs no picture. An & counts as an ordinary
// letter here, unlike in DrawText.
CSize CDC::GetTextExtent(const wchar_t* text, int length) const {
  const QFontMetrics metrics(state_->Font());
  return {metrics.horizontalAdvance(QString::fromWCharArray(text ? text : L"", text ? length : 0)),
          metrics.height()};
}

BOOL CDC::GetTextMetrics(TEXTMETRIC* result) const {
  const QFontMetrics metrics(state_->Font());
  // The two leading fields are not written and keep what the caller had in them.
  result->tmHeight = metrics.height(), result->tmAscent = metrics.ascent(),
  result->tmDescent = metrics.descent();
  result->tmAveCharWidth = metrics.averageCharWidth(), result->tmMaxCharWidth = metrics.maxWidth();
  return TRUE;
}

COLORREF CDC::SetPixel(int x, int y, COLORREF colour) {
  // Fills one drawing unit, which is four dots at a ratio of 2. The colour is returned even if
  // nothing could be painted.
  state_->Paint([&](QPainter& painter) { painter.fillRect(x, y, 1, 1, ColourOf(colour)); });
  return colour;
}

COLORREF CDC::GetPixel(int x, int y) const {
  const auto [seen, area] = state_->Seen(x, y, 1, 1);
  const QPoint at = area.topLeft().toPoint();
  // A point outside the picture, or no picture at all, gives 0xFFFFFFFF, which no real colour
  // equals as its top byte is 0.
  return seen.valid(at) ? ReferenceOf(seen.pixel(at)) : 0xFFFFFFFF;
}

BOOL CDC::BitBlt(int x, int y, int width, int height, CDC* source, int fromX, int fromY, DWORD operation) {
  return StretchBlt(x, y, width, height, source, fromX, fromY, width, height, operation);
}

BOOL CDC::StretchBlt(int x, int y, int width, int height, CDC* source, int fromX, int fromY, int fromWidth,
                     int fromHeight, DWORD) {
  if (!source) return FALSE;
  const auto from = source->state_->Seen(fromX, fromY, fromWidth, fromHeight);
  if (from.first.isNull()) return FALSE;
  return state_->Paint([&](QPainter& painter) {
    // Replaces the dots below, alpha included, instead of blending. The operation passed in is
    // ignored, so each one copies.
    painter.setCompositionMode(QPainter::CompositionMode_Source);
    painter.drawImage(QRectF(x, y, width, height), from.first, from.second);
  });
}

BOOL CDC::AlphaBlend(int x, int y, int width, int height, CDC* source, int fromX, int fromY, int fromWidth,
                     int fromHeight, BLENDFUNCTION blend) {
  if (!source) return FALSE;
  auto from = source->state_->Seen(fromX, fromY, fromWidth, fromHeight);
  if (from.first.isNull()) return FALSE;
  // Without AlphaFormat the source counts as opaque, so its alpha is dropped before drawing.
  if (!blend.AlphaFormat) from.first = from.first.convertToFormat(QImage::Format_RGB32);
  return state_->Paint([&](QPainter& painter) {
    // Applies on top of the source's own alpha: 51 gives 0.2. The other two fields of blend are
    // not read.
    painter.setOpacity(blend.SourceConstantAlpha / 255.0);
    painter.drawImage(QRectF(x, y, width, height), from.first, from.second);
  });
}

void CDC::DrawImage(const QImage& image, const RECT& to) {
  state_->Paint([&](QPainter& painter) {
    // Smooths when scaling, which StretchBlt and AlphaBlend do not ask for.
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawImage(ToQt(to), image);
  });
}
