// Points, sizes and rectangles in pixels. Right and bottom edges lie outside.
#pragma once

#include "platform/windows/base/types.h"

class CSize : public SIZE {
 public:
  CSize(int width = 0, int height = 0) : SIZE{width, height} {}
  CSize(SIZE size) : SIZE(size) {}
  friend bool operator==(const CSize& a, const CSize& b) { return a.cx == b.cx && a.cy == b.cy; }
};

class CPoint : public POINT {
 public:
  CPoint(int x = 0, int y = 0) : POINT{x, y} {}
  CPoint(POINT point) : POINT(point) {}
  void Offset(int dx, int dy) { x += dx, y += dy; }
  void Offset(POINT by) { Offset(by.x, by.y); }
  friend CPoint operator+(const CPoint& a, const CPoint& b) { return {a.x + b.x, a.y + b.y}; }
  friend CPoint operator-(const CPoint& a, const CPoint& b) { return {a.x - b.x, a.y - b.y}; }
  friend bool operator==(const CPoint& a, const CPoint& b) { return a.x == b.x && a.y == b.y; }
};

// Nothing here puts the edges in order: with right before left, Width is negative, IsRectEmpty is
// true and PtInRect finds no point.
class CRect : public RECT {
 public:
  CRect(int l = 0, int t = 0, int r = 0, int b = 0) : RECT{l, t, r, b} {}
  CRect(const RECT& rect) : RECT(rect) {}
  // The far edges are the first pixels outside: corner (2, 3) with size 10 by 5 gives right 12 and
  // bottom 8.
  CRect(CPoint corner, CSize size) : RECT{corner.x, corner.y, corner.x + size.cx, corner.y + size.cy} {}

  // The pointer leads to this object itself, so a function that fills a RECT writes straight into
  // it.
  operator RECT*() { return this; }
  operator const RECT*() const { return this; }
  int Width() const { return right - left; }
  int Height() const { return bottom - top; }
  CSize Size() const { return {Width(), Height()}; }
  CPoint TopLeft() const { return {left, top}; }
  CPoint BottomRight() const { return {right, bottom}; }
  // Division drops the fraction towards zero: edges 0 and 5 give 2, edges -5 and 0 give -2.
  CPoint CenterPoint() const { return {(left + right) / 2, (top + bottom) / 2}; }
  // Of two rectangles that share an edge, only the right or lower one contains the points on it.
  bool PtInRect(POINT point) const {
    return point.x >= left && point.x < right && point.y >= top && point.y < bottom;
  }
  bool IsRectEmpty() const { return right <= left || bottom <= top; }
  void SetRectEmpty() { *this = CRect(); }
  void OffsetRect(int dx, int dy) { left += dx, right += dx, top += dy, bottom += dy; }
  void OffsetRect(POINT by) { OffsetRect(by.x, by.y); }
  // Both distances are computed before OffsetRect changes left and top, so the size stays.
  void MoveToXY(int x, int y) { OffsetRect(x - left, y - top); }
  // Each side moves by the full amount: a width of 10 with dx 3 becomes 16.
  void InflateRect(int dx, int dy) { left -= dx, right += dx, top -= dy, bottom += dy; }
  void InflateRect(int l, int t, int r, int b) { left -= l, top -= t, right += r, bottom += b; }
  // More than half the size turns the edges round: a width of 10 deflated by 6 becomes -2.
  void DeflateRect(int dx, int dy) { InflateRect(-dx, -dy); }
  void DeflateRect(int l, int t, int r, int b) { InflateRect(-l, -t, -r, -b); }
  friend bool operator==(const CRect& a, const CRect& b) {
    return a.left == b.left && a.top == b.top && a.right == b.right && a.bottom == b.bottom;
  }
};
