// Colours, sizes and fonts that the system gives all windows. 96 dots per inch; 1920 x 1080 where nothing is
// shown.
#pragma once

#include "platform/windows/painting/device_context.h"

inline constexpr int COLOR_SCROLLBAR = 0, COLOR_WINDOW = 5, COLOR_WINDOWTEXT = 8, COLOR_HIGHLIGHT = 13,
                     COLOR_HIGHLIGHTTEXT = 14, COLOR_BTNFACE = 15, COLOR_3DFACE = 15, COLOR_BTNSHADOW = 16,
                     COLOR_GRAYTEXT = 17, COLOR_BTNTEXT = 18, COLOR_INFOTEXT = 23, COLOR_INFOBK = 24;
COLORREF GetSysColor(int index);

inline constexpr int SM_CXSCREEN = 0, SM_CYSCREEN = 1, SM_CXVSCROLL = 2, SM_CYHSCROLL = 3, SM_CYCAPTION = 4,
                     SM_CXHSCROLL = 21, SM_CXEDGE = 45, SM_CYEDGE = 46;
int GetSystemMetrics(int index);
// Moved so that all of it shows on the screen that has its title; of a larger one the upper left part.
CRect OnScreen(CRect window);

struct NONCLIENTMETRICS {
  UINT cbSize = 0;
  LOGFONT lfCaptionFont, lfMenuFont, lfStatusFont, lfMessageFont;
};
inline constexpr UINT SPI_GETNONCLIENTMETRICS = 0x29;
BOOL SystemParametersInfo(UINT action, UINT size, void* data, UINT flags);

// The fonts that texts can name. Stops when the callback answers 0.
inline constexpr DWORD RASTER_FONTTYPE = 1, TRUETYPE_FONTTYPE = 4;
inline constexpr BYTE DEFAULT_CHARSET = 1, GB2312_CHARSET = 134;
using FontCallback = int (*)(const LOGFONT* font, const TEXTMETRIC* metrics, DWORD type, LPARAM data);
int EnumFontFamiliesEx(HDC dc, LOGFONT* filter, FontCallback callback, LPARAM data, DWORD flags);
inline int EnumFontFamiliesExW(HDC dc, LOGFONT* filter, FontCallback callback, LPARAM data, DWORD flags) {
  return EnumFontFamiliesEx(dc, filter, callback, data, flags);
}
