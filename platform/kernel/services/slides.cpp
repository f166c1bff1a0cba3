// Paints small pictures of the package.
#include "platform/kernel/services/slides.h"

#include <QImage>

#include "platform/windows/files/paths.h"

// Paints a picture from the package's slide folder into a rectangle of a device context. InitDC
// only stores where to paint and has to come before the first PaintSlide, which keeps the name and
// calls Paint; the name is kept even without a device context, so Redraw can show it once SetDC
// brings one.
void TImageDrawDC::InitDC(HDC dc, const RECT& rect, COLORREF background) {
  dc_ = dc, rect_ = rect, background_ = background;
}

void TImageDrawDC::PaintSlide(const wchar_t* slide) {
  slide_ = slide;
  Paint();
}

// The picture of "folder\LIBRARY(NAME)"; null when there is none.
static QImage LoadSlide(const CString& slide) {
  const int open = slide.ReverseFind(L'('), close = slide.ReverseFind(L')');
  if (open < 0 || close < open) return {};
  // Without a folder both searches give -1, and the library then starts at 0.
  const int folder = std::max(slide.ReverseFind(L'\\'), slide.ReverseFind(L'/'));
  const CString library = slide.Mid(folder + 1, open - folder - 1),
                name = slide.Mid(open + 1, close - open - 1);
  if (library.IsEmpty() || name.IsEmpty()) return {};
  const CString path = VekGeLib::g_sDwbPath + L"slides\\" + library + L"\\" + name + L".png";
  return QImage(QString::fromStdString(HostPath(path)));
}

// Grey and black stand for the colour that shows on any background.
static void TurnForDark(QImage& image) {
  // The loop below reads each pixel as a QRgb, which holds only for 32-bit formats.
  image = image.convertToFormat(QImage::Format_ARGB32);
  for (int y = 0; y < image.height(); y++) {
    auto* const line = reinterpret_cast<QRgb*>(image.scanLine(y));
    for (int x = 0; x < image.width(); x++)
      if (qRed(line[x]) == qGreen(line[x]) && qGreen(line[x]) == qBlue(line[x])) {
        const int grey = 255 - qRed(line[x]);
        line[x] = qRgba(grey, grey, grey, qAlpha(line[x]));
      }
  }
}

void TImageDrawDC::Paint() {
  if (!dc_) return;
  dc_->FillSolidRect(&rect_, background_);
  QImage image = LoadSlide(slide_);
  const int width = rect_.right - rect_.left, height = rect_.bottom - rect_.top;
  // The background is already filled here, so a missing picture still wipes the previous one.
  if (image.isNull() || width <= 0 || height <= 0) return;
  if (qGray(GetRValue(background_), GetGValue(background_), GetBValue(background_)) < 128) TurnForDark(image);
  const QSize size = image.size().scaled(width, height, Qt::KeepAspectRatio);
  // Centred: a square picture in a rectangle of 200 by 100 becomes 100 by 100 and starts 50 from
  // the left.
  const int left = rect_.left + (width - size.width()) / 2, top = rect_.top + (height - size.height()) / 2;
  dc_->DrawImage(image, {left, top, left + size.width(), top + size.height()});
}
