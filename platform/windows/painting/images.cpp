// Icons, image lists and images with transparency, from the files that resources name.
#include "platform/windows/painting/images.h"

#include <QApplication>
#include <QImage>
#include <QPainter>
#include <QPixmap>
#include <QSvgRenderer>
#include <QWidget>
#include <map>

#include "platform/windows/files/paths.h"
#include "platform/windows/painting/conversions.h"
#include "platform/windows/painting/surface.h"

// Loads icons, cursors and pictures through Qt and paints them with the DrawImage of a device
// context. Icons and cursors live in caches that last as long as the program, so their handles
// stay valid and nobody frees them. Image lists cut strips into cells of one size. The image being
// dragged is a single state shared by all lists, and goes from BeginDrag through DragEnter and
// DragMove to EndDrag.
struct HICON__ {
  QImage image;
};

// Drawn icons are painted here: the plug-in that would read them as pictures is missing on some systems.
static QImage ReadIcon(const QString& file) {
  if (!file.endsWith(".svg")) return QImage(file).convertToFormat(QImage::Format_ARGB32);
  QSvgRenderer drawing(file);
  QImage image(drawing.defaultSize(), QImage::Format_ARGB32);
  // New pixels are undefined, and what the drawing does not cover has to stay clear.
  image.fill(Qt::transparent);
  QPainter painter(&image);
  drawing.render(&painter);
  return image;
}

HICON LoadImageIcon(HINSTANCE resources, UINT id, int width, int height) {
  // The given resources come first; the general search helps only when they lack the icon.
  std::string file = resources ? resources->Picture("ICON", id) : std::string();
  if (file.empty()) file = FindPicture("ICON", id);
  if (file.empty()) return nullptr;
  static auto& loaded = *new std::map<std::tuple<std::string, int, int>, HICON__>;
  // The size is part of the key, so one file can yield several icons. A file that fails to load
  // stays in the map with a null image and is not read again.
  const auto [entry, isNew] = loaded.try_emplace({file, width, height});
  auto& image = entry->second.image;
  if (isNew) {
    image = ReadIcon(QString::fromStdString(file));
    if (!image.isNull() && width > 0 && height > 0)
      image = image.scaled(width, height, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
  }
  return image.isNull() ? nullptr : &entry->second;
}
HICON LoadIcon(HINSTANCE resources, UINT id) {
  return LoadImageIcon(resources, id, 0, 0);
}
const QImage* ImageOfIcon(HICON icon) {
  return icon ? &icon->image : nullptr;
}

BOOL DrawIconEx(HDC dc, int x, int y, HICON icon, int width, int height, UINT, const CBrush*, UINT flags) {
  if (!dc || !icon) return FALSE;
  // For a width of 0, an icon 48 wide is drawn 32 wide with DI_DEFAULTSIZE and 48 wide without it.
  if (width == 0) width = flags & DI_DEFAULTSIZE ? 32 : icon->image.width();
  if (height == 0) height = flags & DI_DEFAULTSIZE ? 32 : icon->image.height();
  dc->DrawImage(icon->image, {x, y, x + width, y + height});
  return TRUE;
}

struct HCURSOR__ {
  QCursor cursor;
};

HCURSOR LoadCursor(HINSTANCE resources, UINT id) {
  static auto& loaded = *new std::map<UINT, HCURSOR__>;
  const auto [entry, isNew] = loaded.try_emplace(id);
  // Numbers from IDC_ARROW up mean system cursors; those not named here become the arrow.
  if (isNew && id >= IDC_ARROW) {
    entry->second.cursor = id == IDC_SIZEWE ? Qt::SizeHorCursor
                           : id == IDC_HAND ? Qt::PointingHandCursor
                           : id == IDC_WAIT ? Qt::WaitCursor
                                            : Qt::ArrowCursor;
  } else if (isNew) {
    std::string file = resources ? resources->Picture("CURSOR", id) : std::string();
    if (file.empty()) file = FindPicture("CURSOR", id);
    const QPixmap picture(QString::fromStdString(file));
    // Without a picture the entry keeps Qt's default cursor, so the result is never null.
    if (!picture.isNull()) entry->second.cursor = QCursor(picture);
  }
  return &entry->second;
}

HCURSOR SetCursor(HCURSOR cursor) {
  static HCURSOR current = nullptr;
  QWidget* below = QApplication::widgetAt(QCursor::pos());
  // A null cursor leaves the widget as it is, but is still remembered and returned by the next
  // call.
  if (below && cursor) below->setCursor(cursor->cursor);
  return std::exchange(current, cursor);
}

struct CImageList::Images {
  int width = 0, height = 0;
  std::vector<QImage> images;
};

CImageList::CImageList() = default;
CImageList::~CImageList() = default;

BOOL CImageList::Create(int width, int height, UINT, int, int) {
  if (width <= 0 || height <= 0) return FALSE;
  // Starts an empty list; images added to this one earlier are no longer reachable through it.
  images_ = std::make_shared<Images>();
  images_->width = width, images_->height = height;
  return TRUE;
}

BOOL CImageList::Create(UINT bitmapId, int width, int, COLORREF mask) {
  CBitmap strip;
  // The order matters: the strip gives the height, and Add refuses to work before Create.
  return strip.LoadBitmap(bitmapId) && Create(width, strip.Image()->height(), 0, 0, 0) &&
         Add(&strip, mask) >= 0;
}

int CImageList::Add(CBitmap* strip, COLORREF mask) {
  if (!images_ || !strip || !strip->Image()) return -1;
  // The copy shares pixels only until scanLine asks to write, so the caller's bitmap keeps its
  // mask colour.
  QImage whole = *strip->Image();
  const QRgb hidden = ColourOf(mask).rgb();
  // This value means that there is no mask and all pixels stay.
  if (mask != 0xFFFFFFFF)
    for (int y = 0; y < whole.height(); y++) {
      auto* line = reinterpret_cast<QRgb*>(whole.scanLine(y));
      for (int x = 0; x < whole.width(); x++)
        if ((line[x] | 0xFF000000) == hidden) line[x] = 0;
    }
  const int first = GetImageCount();
  const double dots = whole.devicePixelRatio();  // a picture of the screen may have more than pixels
  // Counts in units of the list, copies in real pixels: at ratio 2, a strip of 64 pixels with
  // cells of 16 gives two images of 32 pixels each. A rest narrower than a cell is dropped.
  for (int x = 0; x + images_->width <= whole.width() / dots; x += images_->width)
    images_->images.push_back(
        whole.copy(QRectF(x * dots, 0, images_->width * dots, images_->height * dots).toAlignedRect()));
  return first;
}

int CImageList::Add(HICON icon) {
  if (!images_ || !icon) return -1;
  images_->images.push_back(
      icon->image.scaled(images_->width, images_->height, Qt::IgnoreAspectRatio, Qt::SmoothTransformation));
  return GetImageCount() - 1;
}

int CImageList::GetImageCount() const {
  return images_ ? static_cast<int>(images_->images.size()) : 0;
}
const QImage* CImageList::Image(int index) const {
  // Points into the vector, so adding an image can make it invalid.
  return index >= 0 && index < GetImageCount() ? &images_->images[index] : nullptr;
}

BOOL CImageList::Draw(CDC* dc, int index, POINT at, UINT) {
  const QImage* image = Image(index);
  if (!dc || !image) return FALSE;
  dc->DrawImage(*image, {at.x, at.y, at.x + image->width(), at.y + image->height()});
  return TRUE;
}

// The image being dragged, and what was drawn before it was shown.
static struct Dragged {
  // A null image means that nothing is being dragged.
  QImage image, covered;
  QPoint hotSpot, at;
  CWnd* window = nullptr;
  bool shown = false;

  void Show(bool show) {
    // Showing twice would save a picture that already contains the dragged image, and hiding could
    // not remove it any more.
    if (show == shown || !window) return;
    Surface* const surface = OpenSurface(window, SurfaceKind::Over);
    if (!surface) return;
    shown = show;
    if (show) {
      // Keeps the whole surface, so hiding also undoes whatever else was drawn on it in between.
      covered = surface->image;
      // The hot spot lands on the pointer: at (100, 50) with hot spot (8, 8), the corner is at
      // (92, 42) from the origin.
      QPainter(&surface->image).drawImage(surface->origin + at - hotSpot, image);
    } else {
      surface->image = covered;
    }
    ShowSurface(window);
  }
} dragged;

BOOL CImageList::BeginDrag(int index, CPoint hotSpot) {
  const QImage* image = Image(index);
  // Only one drag at a time; EndDrag has to clear the image before another can begin.
  if (!image || !dragged.image.isNull()) return FALSE;
  dragged.image = *image;
  dragged.hotSpot = {hotSpot.x, hotSpot.y};
  return TRUE;
}
BOOL CImageList::DragEnter(CWnd* window, CPoint at) {
  // Window and place are set first, since Show uses both and does nothing without a window.
  dragged.window = window;
  dragged.at = {at.x, at.y};
  dragged.Show(true);
  return dragged.shown;
}
BOOL CImageList::DragMove(CPoint at) {
  const bool wasShown = dragged.shown;
  // The old place must be restored before the point changes. An image that was hidden stays hidden
  // and only its point moves.
  dragged.Show(false);
  dragged.at = {at.x, at.y};
  dragged.Show(wasShown);
  return dragged.window != nullptr;
}
BOOL CImageList::DragShowNolock(BOOL show) {
  dragged.Show(show);
  return dragged.window != nullptr;
}
BOOL CImageList::DragLeave(CWnd*) {
  // Must come before the window is forgotten, or Show would return early and the image would stay
  // visible.
  dragged.Show(false);
  dragged.window = nullptr;
  return TRUE;
}
void CImageList::EndDrag() {
  // Clearing the state first would lose the saved surface that takes the image off the window.
  DragLeave(nullptr);
  dragged = {};
}

CImage::CImage() = default;
CImage::~CImage() = default;

BOOL CImage::Take(const std::string& file) {
  const QImage image(QString::fromStdString(file));
  // A failed load also discards the picture held before.
  image_ = image.isNull() ? nullptr : std::make_unique<QImage>(image.convertToFormat(QImage::Format_ARGB32));
  return !IsNull();
}
BOOL CImage::Load(const wchar_t* path) {
  return Take(HostPath(path));
}
BOOL CImage::LoadFromResource(UINT id, const wchar_t* kind) {
  return Take(FindPicture(ToUtf8(kind ? kind : L"").c_str(), id));
}
void CImage::Destroy() {
  image_.reset();
}
int CImage::GetWidth() const {
  return image_ ? image_->width() : 0;
}
int CImage::GetHeight() const {
  return image_ ? image_->height() : 0;
}
BOOL CImage::Draw(HDC dc, int x, int y, int width, int height) const {
  if (!dc || !image_) return FALSE;
  // Each zero is replaced on its own: a 40 by 20 picture with width 80 and height 0 is drawn 80 by
  // 20, not in proportion.
  dc->DrawImage(*image_, {x, y, x + (width ? width : GetWidth()), y + (height ? height : GetHeight())});
  return TRUE;
}

namespace Gdiplus {

Image::Image(const QImage& image)
    : image_(std::make_unique<QImage>(image.convertToFormat(QImage::Format_ARGB32))) {}
Image::~Image() = default;

Image* Image::FromFile(const char* path) {
  const QImage image(QString::fromUtf8(path));
  // Null pictures are turned away here, so the getters can use the image without asking.
  return image.isNull() ? nullptr : new Image(image);
}
Image* Image::FromResource(UINT id, const wchar_t* kind) {
  const std::string file = FindPicture(ToUtf8(kind ? kind : L"").c_str(), id);
  return file.empty() ? nullptr : FromFile(file.c_str());
}
int Image::GetWidth() const {
  return image_->width();
}
int Image::GetHeight() const {
  return image_->height();
}
COLORREF Image::GetPixel(int x, int y) const {
  // Points outside give 0, which is also the value of black.
  return image_->valid(x, y) ? ReferenceOf(image_->pixel(x, y)) : 0;
}

void Graphics::Clear(COLORREF colour) {
  // The size of the context is not asked; a fixed area from -16 up to 4095 both ways stands for
  // all of it.
  const RECT all{-16, -16, 4096, 4096};
  if (dc_) dc_->FillSolidRect(&all, colour);
}
void Graphics::DrawImage(const Image* image, int x, int y, int width, int height) {
  // Unlike in CImage::Draw, a width or height of 0 is passed on as it is.
  if (dc_ && image) dc_->DrawImage(image->Data(), {x, y, x + width, y + height});
}

}  // namespace Gdiplus
