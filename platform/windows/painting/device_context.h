// Drawing calls: on a window, on an item that its owner draws, or on a bitmap. Pixels of the client area.
// What is drawn on a window outside WM_PAINT stays until the window is invalidated.
#pragma once

#include "platform/windows/painting/drawing_tools.h"

inline constexpr UINT DT_TOP = 0, DT_LEFT = 0, DT_CENTER = 1, DT_RIGHT = 2, DT_VCENTER = 4, DT_BOTTOM = 8,
                      DT_WORDBREAK = 0x10, DT_SINGLELINE = 0x20, DT_EXPANDTABS = 0x40, DT_TABSTOP = 0x80,
                      DT_CALCRECT = 0x400, DT_NOPREFIX = 0x800, DT_END_ELLIPSIS = 0x8000;
inline constexpr int TRANSPARENT = 1, OPAQUE = 2;
inline constexpr int R2_COPYPEN = 13, R2_XORPEN = 7;
inline constexpr DWORD SRCCOPY = 0xCC0020;
inline constexpr int LOGPIXELSX = 88, LOGPIXELSY = 90, BITSPIXEL = 12;
inline constexpr int WHITE_BRUSH = 0, BLACK_BRUSH = 4, NULL_BRUSH = 5, HOLLOW_BRUSH = 5, WHITE_PEN = 6,
                     BLACK_PEN = 7, NULL_PEN = 8, DEFAULT_GUI_FONT = 17;
inline constexpr UINT DFC_BUTTON = 4, DFCS_BUTTONPUSH = 0x10, DFCS_BUTTONCHECK = 0, DFCS_INACTIVE = 0x100,
                      DFCS_PUSHED = 0x200, DFCS_CHECKED = 0x400, DFCS_HOT = 0x1000;

struct TEXTMETRIC {
  LONG tmHeight = 0, tmAscent = 0, tmDescent = 0, tmInternalLeading = 0, tmExternalLeading = 0,
       tmAveCharWidth = 0, tmMaxCharWidth = 0;
};
struct BLENDFUNCTION {
  BYTE BlendOp = 0, BlendFlags = 0, SourceConstantAlpha = 255,
       AlphaFormat = 0;  // AlphaFormat 1: the source has alpha
};

class CDC : public CObject {
 public:
  CDC();
  ~CDC() override;
  CDC(const CDC&) = delete;

  // A context of its own: draws on the bitmap selected into it.
  BOOL CreateCompatibleDC(CDC* like);
  HDC GetSafeHdc() const;
  operator HDC() const { return GetSafeHdc(); }

  // Selected objects stay the caller's. Each returns what was selected before.
  CPen* SelectObject(CPen* pen);
  CBrush* SelectObject(CBrush* brush);
  CFont* SelectObject(CFont* font);
  CBitmap* SelectObject(CBitmap* bitmap);
  CGdiObject* SelectStockObject(int index);
  int SaveDC();
  BOOL RestoreDC(int saved);  // -1: the last one

  COLORREF SetTextColor(COLORREF colour);
  COLORREF GetTextColor() const;
  COLORREF SetBkColor(COLORREF colour);
  COLORREF GetBkColor() const;
  int SetBkMode(int mode);
  int SetROP2(int mode);
  int GetDeviceCaps(int index) const;

  CPoint MoveTo(int x, int y);
  CPoint MoveTo(POINT point) { return MoveTo(point.x, point.y); }
  BOOL LineTo(int x, int y);  // without the last pixel
  BOOL LineTo(POINT point) { return LineTo(point.x, point.y); }
  BOOL Rectangle(const RECT* rect);
  BOOL Rectangle(int left, int top, int right, int bottom);
  BOOL RoundRect(const RECT* rect, POINT corner);
  BOOL Polygon(const POINT* points, int count);
  BOOL Polyline(const POINT* points, int count);

  void FillRect(const RECT* rect, const CBrush* brush);
  void FillSolidRect(const RECT* rect, COLORREF colour);
  void FrameRect(const RECT* rect, const CBrush* brush);
  void DrawFocusRect(const RECT* rect);  // drawn twice it is gone
  void DrawDragRect(const RECT* rect, SIZE size, const RECT* last, SIZE lastSize, CBrush* brush = nullptr,
                    CBrush* lastBrush = nullptr);
  BOOL DrawFrameControl(RECT* rect, UINT type, UINT state);

  int DrawText(const wchar_t* text, int length, RECT* rect, UINT format);
  int DrawText(const CString& text, RECT* rect, UINT format) { return DrawText(text, -1, rect, format); }
  int DrawTextW(const wchar_t* text, int length, RECT* rect, UINT format) {
    return DrawText(text, length, rect, format);
  }
  BOOL TextOut(int x, int y, const wchar_t* text, int length = -1);
  CSize GetTextExtent(const wchar_t* text, int length = -1) const;
  BOOL GetTextMetrics(TEXTMETRIC* metrics) const;

  COLORREF SetPixel(int x, int y, COLORREF colour);
  COLORREF GetPixel(int x, int y) const;  // of a window: what is seen there
  BOOL BitBlt(int x, int y, int width, int height, CDC* source, int fromX, int fromY, DWORD operation);
  BOOL StretchBlt(int x, int y, int width, int height, CDC* source, int fromX, int fromY, int fromWidth,
                  int fromHeight, DWORD operation);
  BOOL AlphaBlend(int x, int y, int width, int height, CDC* source, int fromX, int fromY, int fromWidth,
                  int fromHeight, BLENDFUNCTION blend);
  // Draws a picture scaled into the rectangle, with its transparency.
  void DrawImage(const QImage& image, const RECT& to);

 protected:
  friend class ContextAccess;
  struct State;
  std::unique_ptr<State> state_;
};

// Within a handler of WM_PAINT.
class CPaintDC : public CDC {
 public:
  explicit CPaintDC(CWnd* window);
  ~CPaintDC() override;
};
class CClientDC : public CDC {
 public:
  explicit CClientDC(CWnd* window);
  ~CClientDC() override;
};
class CWindowDC : public CClientDC {
 public:
  using CClientDC::CClientDC;
};

inline BOOL GetTextExtentPoint32(HDC dc, const wchar_t* text, int length, SIZE* size) {
  if (!dc) return FALSE;
  *size = dc->GetTextExtent(text, length);
  return TRUE;
}
