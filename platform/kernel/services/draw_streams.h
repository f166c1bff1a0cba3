// Streams that take geometry: into the drawing, or onto the screen until it is drawn afresh.
#pragma once

#include "platform/kernel/geometry/polygon.h"

// Lines and arcs, WCS, become entities in model space, in streaming order.
class ZYGiWcsDrawStream {
 public:
  explicit ZYGiWcsDrawStream(const wchar_t* layer = nullptr) : layer_(layer) {}
  void SetLayer(const wchar_t* layer) { layer_ = layer; }
  ZYGiWcsDrawStream& operator<<(const ZYGeLine& line);
  ZYGiWcsDrawStream& operator<<(const ZYGeArc& arc);

 private:
  CString layer_;
};

// Lines, arcs and paths, UCS. Colour -1 erases.
class ZYGiScreenDrawStream {
 public:
  explicit ZYGiScreenDrawStream(int colour = 7, int highlight = 0) : colour_(colour), highlight_(highlight) {}
  void SetColor(int colour) { colour_ = colour; }
  ZYGiScreenDrawStream& operator<<(const ZYGeLine& line);
  ZYGiScreenDrawStream& operator<<(const ZYGeArc& arc);
  ZYGiScreenDrawStream& operator<<(const ZYGePoly2D& path);

 private:
  int colour_, highlight_;
};
