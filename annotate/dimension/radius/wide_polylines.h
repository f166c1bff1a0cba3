// Picks of polylines that are drawn with a width.
#pragma once

// While it lives the pick box is wide, if the drawing has such polylines: their middle, which counts, lies
// away from their edges.
class WidePolylinePicking {
 public:
  WidePolylinePicking();
  ~WidePolylinePicking();
  WidePolylinePicking(const WidePolylinePicking&) = delete;

 private:
  int pickBox_;
};
