// Pens, brushes, fonts and bitmaps: what drawing calls draw with. Colours are 0x00BBGGRR.
#pragma once

#include <memory>

#include "platform/windows/base/base_object.h"
#include "platform/windows/base/rectangle.h"
#include "platform/windows/window/resources.h"

class CDC;
class CWnd;
class QImage;
using HDC = CDC*;

inline constexpr COLORREF RGB(int red, int green, int blue) {
  return (red & 0xFF) | (green & 0xFF) << 8 | (blue & 0xFF) << 16;
}
inline constexpr BYTE GetRValue(COLORREF colour) {
  return colour & 0xFF;
}
inline constexpr BYTE GetGValue(COLORREF colour) {
  return colour >> 8 & 0xFF;
}
inline constexpr BYTE GetBValue(COLORREF colour) {
  return colour >> 16 & 0xFF;
}

class CGdiObject : public CObject {
 public:
  virtual BOOL DeleteObject() = 0;  // may be made anew afterwards
};

inline constexpr int PS_SOLID = 0, PS_DASH = 1, PS_DOT = 2, PS_DASHDOT = 3, PS_NULL = 5, PS_INSIDEFRAME = 6;

class CPen : public CGdiObject {
 public:
  CPen() = default;
  CPen(int style, int width, COLORREF colour) { CreatePen(style, width, colour); }
  BOOL CreatePen(int style, int width, COLORREF colour);
  BOOL DeleteObject() override;

  int style = PS_SOLID, width = 1;
  COLORREF colour = 0;
};

class CBrush : public CGdiObject {
 public:
  CBrush() = default;
  explicit CBrush(COLORREF colour) { CreateSolidBrush(colour); }
  BOOL CreateSolidBrush(COLORREF colour);
  BOOL DeleteObject() override;
  operator const CBrush*() const { return this; }

  bool hollow = true;  // draws nothing
  COLORREF colour = 0xFFFFFF;
};

struct LOGFONT {
  LONG lfHeight = 0, lfWidth = 0, lfEscapement = 0, lfOrientation = 0, lfWeight = 400;
  BYTE lfItalic = 0, lfUnderline = 0, lfStrikeOut = 0, lfCharSet = 1, lfOutPrecision = 0, lfClipPrecision = 0,
       lfQuality = 0, lfPitchAndFamily = 0;
  wchar_t lfFaceName[32] = {};
};
using LOGFONTW = LOGFONT;

class CFont : public CGdiObject {
 public:
  BOOL CreatePointFont(int tenthsOfPoint, const wchar_t* face, CDC* dc = nullptr);
  // Height in pixels: positive of the line, negative of the characters. Width 0: as the face has it.
  BOOL CreateFont(int height, int width, int escapement, int orientation, int weight, BYTE italic,
                  BYTE underline, BYTE strikeOut, BYTE charset, BYTE outPrecision, BYTE clipPrecision,
                  BYTE quality, BYTE pitchAndFamily, const wchar_t* face);
  BOOL CreateFontIndirect(const LOGFONT* font);
  BOOL DeleteObject() override;
  int GetLogFont(LOGFONT* font) const;  // 0 when there is none
  const LOGFONT* Data() const { return font_.get(); }

 private:
  std::unique_ptr<LOGFONT> font_;
};

struct BITMAP {
  LONG bmType = 0, bmWidth = 0, bmHeight = 0, bmWidthBytes = 0;
  WORD bmPlanes = 1, bmBitsPixel = 32;
  void* bmBits = nullptr;
};

class CBitmap : public CGdiObject {
 public:
  CBitmap();
  ~CBitmap() override;
  BOOL LoadBitmap(UINT id);  // from the current resources, else the first that have it
  BOOL CreateCompatibleBitmap(CDC* dc, int width, int height);
  BOOL DeleteObject() override;
  int GetBitmap(BITMAP* data) const;              // 0 when there is none
  QImage* Image() const { return image_.get(); }  // null when there is none
  void SetImage(const QImage& image);

 private:
  std::unique_ptr<QImage> image_;
};
