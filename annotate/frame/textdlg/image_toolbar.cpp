// A toolbar with the images of a PNG resource.
#include "annotate/frame/textdlg/image_toolbar.h"

#include <algorithm>

#include "platform/package/utility.h"
#include "platform/windows/painting/system_look.h"

IMPLEMENT_DYNAMIC(CImageToolBar, CToolBar)

namespace {
// Draws on a bitmap for a scope.
class BitmapContext : public CDC {
 public:
  explicit BitmapContext(CBitmap* bitmap) {
    CreateCompatibleDC(nullptr);
    before_ = SelectObject(bitmap);
  }
  ~BitmapContext() override { SelectObject(before_); }

 private:
  CBitmap* before_;
};
}  // namespace

int LoadPngResource(UINT id, const wchar_t* kind, Gdiplus::Image*& image) {
  image = Gdiplus::Image::FromResource(id, kind);
  return image != nullptr;
}

int CImageToolBar::LoadImages(UINT imageId) {
  Gdiplus::Image* image = nullptr;
  LoadPngResource(imageId, L"PNG", image);
  m_pImage.reset(image);
  return m_pImage ? BuildImageLists() : 1;
}

int CImageToolBar::BuildImageLists() {
  if (!GetSafeHwnd()) return 2;
  const CSize size = GetImageSize();
  CBitmap strip;
  CClientDC dc(this);
  strip.CreateCompatibleBitmap(&dc, GetStripRect().Width(), GetStripRect().Height());
  const auto takeStrip = [&](CImageList& images) {
    images.Create(size.cx, size.cy, ILC_COLORDDB | ILC_MASK, 1, 1);
    images.Add(&strip, RGB(0, 0, 0));
  };
  CImageList images, disabled;
  DrawStrip(&strip);
  takeStrip(images);
  SetImageList(&images);
  DrawStrip(&strip);
  FadeBitmap(&strip);
  takeStrip(disabled);
  SetDisabledImageList(&disabled);
  return 0;
}

CSize CImageToolBar::GetImageSize() {
  const CSize button = GetButtonSize();
  const int dotsPerInch = CClientDC(this).GetDeviceCaps(LOGPIXELSX);
  if (dotsPerInch <= 96) return {button.cx - 7, button.cy - 6};
  if (dotsPerInch <= 120) return {button.cx - 3, button.cy - 2};
  const double zoom = LumUtility::GetXInchZoom();
  return {static_cast<int>(static_cast<int>(button.cx * zoom) - 8 * zoom),
          static_cast<int>(static_cast<int>(button.cy * zoom) - 7 * zoom)};
}

int CImageToolBar::GetImageCount() const {
  int count = 0;
  TBBUTTON button;
  for (int i = 0; GetButton(i, &button); i++) count += button.fsStyle == TBSTYLE_BUTTON;
  return count;
}

CRect CImageToolBar::GetStripRect() {
  const CSize image = GetImageSize();
  return {0, 0, GetImageCount() * image.cx, image.cy};
}

void CImageToolBar::DrawStrip(CBitmap* strip) {
  if (!m_pImage) return;
  const CRect area = GetStripRect();
  const COLORREF face = GetSysColor(COLOR_BTNFACE);
  BitmapContext dc(strip);
  dc.FillSolidRect(area, face);
  Gdiplus::Graphics(dc).DrawImage(m_pImage.get(), 0, 0, area.Width(), area.Height());
  if (m_pImage->GetType() >= Gdiplus::ImageTypeMetafile) return;
  // A picture with a ground of its own shows the toolbar's instead.
  const COLORREF ground = dc.GetPixel(0, 0);
  if (ground == face) return;
  for (int y = 0; y < area.Height(); y++)
    for (int x = 0; x < area.Width(); x++)
      if (dc.GetPixel(x, y) == ground) dc.SetPixel(x, y, face);
}

void CImageToolBar::LightenBitmap(CBitmap* strip) {
  const CRect area = GetStripRect();
  const auto lighter = [](int channel) {
    return channel + std::min(255 - channel, static_cast<int>(0.15 * channel));
  };
  BitmapContext dc(strip);
  for (int y = 0; y < area.Height(); y++)
    for (int x = 0; x < area.Width(); x++) {
      const COLORREF colour = dc.GetPixel(x, y);
      dc.SetPixel(x, y,
                  RGB(lighter(GetRValue(colour)), lighter(GetGValue(colour)), lighter(GetBValue(colour))));
    }
}

void CImageToolBar::FadeBitmap(CBitmap* strip) {
  const CRect area = GetStripRect();
  BitmapContext dc(strip);
  CBitmap faceBitmap;
  faceBitmap.CreateCompatibleBitmap(&dc, area.Width(), area.Height());
  BitmapContext face(&faceBitmap);
  face.FillSolidRect(area, GetSysColor(COLOR_BTNFACE));
  dc.AlphaBlend(0, 0, area.Width(), area.Height(), &face, 0, 0, area.Width(), area.Height(),
                {.SourceConstantAlpha = 180});
}
