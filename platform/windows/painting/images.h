// Pictures of dialogs: icons, lists of small images, and images with transparency.
#pragma once

#include "platform/windows/painting/device_context.h"

using HCURSOR = struct HCURSOR__*;

inline constexpr UINT IMAGE_BITMAP = 0, IMAGE_ICON = 1, LR_DEFAULTCOLOR = 0, LR_SHARED = 0x8000;
inline constexpr UINT DI_MASK = 1, DI_IMAGE = 2, DI_NORMAL = 3, DI_COMPAT = 4, DI_DEFAULTSIZE = 8;
inline constexpr UINT IDC_ARROW = 32512, IDC_WAIT = 32514, IDC_SIZEWE = 32644, IDC_HAND = 32649;

// An icon of the resources; null when there is none. Width and height 0: its own size.
HICON LoadIcon(HINSTANCE resources, UINT id);
HICON LoadImageIcon(HINSTANCE resources, UINT id, int width, int height);
BOOL DrawIconEx(HDC dc, int x, int y, HICON icon, int width, int height, UINT step, const CBrush* background,
                UINT flags);
const QImage* ImageOfIcon(HICON icon);  // null for null

// A cursor of the resources, or one of the system's (IDC_...).
HCURSOR LoadCursor(HINSTANCE resources, UINT id);
HCURSOR SetCursor(HCURSOR cursor);  // for the window under the pointer, until it asks again

inline constexpr UINT ILC_MASK = 1, ILC_COLOR = 0, ILC_COLORDDB = 0xFE, ILC_COLOR8 = 8, ILC_COLOR24 = 0x18,
                      ILC_COLOR32 = 0x20;

class CImageList : public CObject {
 public:
  CImageList();
  ~CImageList() override;
  BOOL Create(int width, int height, UINT flags, int initial, int grow);
  BOOL Create(UINT bitmapId, int width, int grow, COLORREF mask);
  int Add(CBitmap* strip, COLORREF mask);  // as many images as fit; index of the first, -1: failed
  int Add(HICON icon);
  int GetImageCount() const;
  BOOL Draw(CDC* dc, int index, POINT at, UINT style);
  const QImage* Image(int index) const;  // null outside

  // One image that follows the pointer. Points of the window given to DragEnter.
  BOOL BeginDrag(int index, CPoint hotSpot);
  static BOOL DragEnter(CWnd* window, CPoint at);
  static BOOL DragMove(CPoint at);
  static BOOL DragShowNolock(BOOL show);
  static BOOL DragLeave(CWnd* window);
  static void EndDrag();

 private:
  struct Images;
  std::shared_ptr<Images> images_;
};

// A picture of a file or of the resources, drawn at its own size or scaled.
class CImage {
 public:
  CImage();
  ~CImage();
  BOOL Load(const wchar_t* path);
  BOOL LoadFromResource(UINT id, const wchar_t* kind = L"BITMAP");  // of the current resources
  void Destroy();
  BOOL IsNull() const { return image_ == nullptr; }
  int GetWidth() const;
  int GetHeight() const;
  BOOL Draw(HDC dc, int x, int y, int width = 0, int height = 0) const;

 private:
  BOOL Take(const std::string& file);
  std::unique_ptr<QImage> image_;
};

// Images with their own transparency.
namespace Gdiplus {
enum ImageType { ImageTypeUnknown = 0, ImageTypeBitmap = 1, ImageTypeMetafile = 2 };

class Image {
 public:
  ~Image();
  static Image* FromFile(const char* path);                  // null when it does not load; the caller owns it
  static Image* FromResource(UINT id, const wchar_t* kind);  // of the current resources: L"PNG"
  int GetWidth() const;
  int GetHeight() const;
  ImageType GetType() const { return ImageTypeBitmap; }
  COLORREF GetPixel(int x, int y) const;
  const QImage& Data() const { return *image_; }

 private:
  explicit Image(const QImage& image);
  std::unique_ptr<QImage> image_;
};

class Graphics {
 public:
  explicit Graphics(HDC dc) : dc_(dc) {}
  void Clear(COLORREF colour);
  void DrawImage(const Image* image, int x, int y, int width, int height);

 private:
  HDC dc_;
};
}  // namespace Gdiplus
