// Drawing tools keep their data; the toolkit gets its own form of them at each use.
#include "platform/windows/painting/drawing_tools.h"

#include <QBrush>
#include <QFontMetrics>
#include <QImage>

#include "platform/windows/painting/conversions.h"
#include "platform/windows/painting/fonts.h"
#include "platform/windows/painting/surface.h"

// Stores what pens, brushes, fonts and bitmaps are made of, and turns brushes, fonts and bitmaps
// into Qt objects when something is drawn. The ways to create a font meet in CreateFontIndirect,
// and new bitmap pixels go through SetImage. Deleting returns an object to a default or empty
// state from which it can be created again.
BOOL CPen::CreatePen(int newStyle, int newWidth, COLORREF newColour) {
  style = newStyle, width = std::max(newWidth, 1), colour = newColour;
  return TRUE;
}
BOOL CPen::DeleteObject() {
  return CreatePen(PS_SOLID, 1, 0);
}

BOOL CBrush::CreateSolidBrush(COLORREF newColour) {
  hollow = false, colour = newColour;
  return TRUE;
}
BOOL CBrush::DeleteObject() {
  hollow = true;
  return TRUE;
}

BOOL CFont::CreatePointFont(int tenthsOfPoint, const wchar_t* face, CDC*) {
  LOGFONT font;
  // Adding 360, half the divisor, rounds to the nearest pixel: 90 gives 9000 / 720 = 12. The minus
  // sign makes it the height of the characters, not of the line.
  font.lfHeight = -(tenthsOfPoint * 96 + 360) / 720;
  // At most 31 characters are copied; the array starts zeroed, so the last one still ends the
  // name.
  wcsncpy(font.lfFaceName, face ? face : L"", 31);
  return CreateFontIndirect(&font);
}

BOOL CFont::CreateFont(int height, int width, int escapement, int orientation, int weight, BYTE italic,
                       BYTE underline, BYTE strikeOut, BYTE charset, BYTE, BYTE, BYTE, BYTE pitchAndFamily,
                       const wchar_t* face) {
  LOGFONT font;
  font.lfHeight = height, font.lfWidth = width, font.lfEscapement = escapement,
  font.lfOrientation = orientation;
  font.lfWeight = weight, font.lfItalic = italic, font.lfUnderline = underline, font.lfStrikeOut = strikeOut;
  font.lfCharSet = charset, font.lfPitchAndFamily = pitchAndFamily;
  wcsncpy(font.lfFaceName, face ? face : L"", 31);
  return CreateFontIndirect(&font);
}

BOOL CFont::CreateFontIndirect(const LOGFONT* font) {
  // Null drops the font held so far and counts as failure.
  font_ = font ? std::make_unique<LOGFONT>(*font) : nullptr;
  return font_ != nullptr;
}
BOOL CFont::DeleteObject() {
  return std::exchange(font_, nullptr) != nullptr;
}

int CFont::GetLogFont(LOGFONT* font) const {
  if (!font_ || !font) return 0;
  *font = *font_;
  return sizeof(LOGFONT);
}

CBitmap::CBitmap() = default;
CBitmap::~CBitmap() = default;
BOOL CBitmap::DeleteObject() {
  return std::exchange(image_, nullptr) != nullptr;
}

BOOL CBitmap::LoadBitmap(UINT id) {
  const QImage image(QString::fromStdString(FindPicture("BITMAP", id)));
  // A failed load leaves the former picture in place.
  if (image.isNull()) return FALSE;
  SetImage(image);
  return TRUE;
}

BOOL CBitmap::CreateCompatibleBitmap(CDC*, int width, int height) {
  if (width <= 0 || height <= 0) return FALSE;
  QImage image(width, height, QImage::Format_ARGB32);
  // A new QImage has undefined pixels until it is filled.
  image.fill(Qt::black);
  SetImage(image);
  return TRUE;
}

void CBitmap::SetImage(const QImage& image) {
  // The fixed 32-bit format lets CImageList::Add read rows as QRgb values.
  image_ = std::make_unique<QImage>(image.convertToFormat(QImage::Format_ARGB32));
}

int CBitmap::GetBitmap(BITMAP* data) const {
  if (!image_ || !data) return 0;
  data->bmWidth = image_->width(), data->bmHeight = image_->height();
  data->bmWidthBytes = static_cast<LONG>(image_->bytesPerLine());
  // The pixels still belong to the bitmap; the pointer ends with its image.
  data->bmBits = image_->bits();
  return sizeof(BITMAP);
}

QImage ImageOf(const CBitmap& bitmap) {
  return bitmap.Image() ? *bitmap.Image() : QImage();
}

QBrush BrushOf(HBRUSH brush) {
  if (!brush || brush->hollow) return Qt::NoBrush;
  return ColourOf(brush->colour);
}

QFont FontOf(const CFont& font) {
  const LOGFONT* data = font.Data();
  if (!data) return FontOf(static_cast<const CWnd*>(nullptr));
  const QString typeface = QString::fromWCharArray(data->lfFaceName);
  QFont result = FontFor(typeface);
  const int height = data->lfHeight ? std::abs(data->lfHeight) : 12;
  result.setPixelSize(height);
  if (data->lfHeight > 0) {  // of the whole line
    QFont main(FontFamily(typeface));
    main.setPixelSize(height);
    // Shrinks the characters until their line fits the height: if size 16 makes lines of 20, the
    // size becomes 16 * 16 / 20 = 12.
    result.setPixelSize(std::max(1, height * height / std::max(1, QFontMetrics(main).height())));
  }
  // Half the height counts as normal width: 6 at height 12 gives 100 percent. The clamp keeps to
  // the range that Qt accepts.
  if (data->lfWidth > 0) result.setStretch(std::clamp(200 * data->lfWidth / height, 1, 4000));
  result.setBold(data->lfWeight > 500);
  result.setItalic(data->lfItalic);
  result.setUnderline(data->lfUnderline);
  result.setStrikeOut(data->lfStrikeOut);
  return result;
}
