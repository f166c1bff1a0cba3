// Plain types of the windows layer that interfaces of every layer hand over.
#pragma once

#include <cstdint>

using BOOL = int;
using BYTE = unsigned char;
using WORD = uint16_t;
using DWORD = uint32_t;
using UINT = unsigned int;
using LONG = int32_t;
using WPARAM = uintptr_t;
using LPARAM = intptr_t;
using LRESULT = intptr_t;
using HRESULT = int32_t;
using COLORREF = uint32_t;  // 0x00BBGGRR
using TCHAR = wchar_t;
using LPCTSTR = const wchar_t*;
using LPTSTR = wchar_t*;
using LPCWSTR = const wchar_t*;
inline constexpr BOOL FALSE = 0;
inline constexpr BOOL TRUE = 1;

struct POINT {
  LONG x = 0, y = 0;
};
struct SIZE {
  LONG cx = 0, cy = 0;
};
struct RECT {
  LONG left = 0, top = 0, right = 0, bottom = 0;
};

class CWnd;
using HWND = CWnd*;  // a window's handle is the window
using HINSTANCE =
    const struct ResourceFolder*;       // a folder of resources (platform/windows/window/resources.h)
using HICON = struct HICON__*;          // lives as long as the program (platform/windows/painting/images.h)
using POSITION = struct ListPosition*;  // a place in a list; null: beyond its end

struct MSG {
  HWND hwnd = nullptr;
  UINT message = 0;
  WPARAM wParam = 0;
  LPARAM lParam = 0;
  DWORD time = 0;
  POINT pt;
};
