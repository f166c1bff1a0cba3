// A group frame in a colour of its own, with its caption in the top line.
#pragma once

#include "platform/windows/controls/controls.h"

class CColorGroupBox : public CStatic {
  DECLARE_DYNAMIC(CColorGroupBox)
 public:
  void SetFrameColor(COLORREF colour);
  // For the next painting only, which the caller asks for; later ones are black again.
  void SetTextColor(COLORREF colour) { text_ = colour; }

 protected:
  void OnPaint();
  DECLARE_MESSAGE_MAP()

 private:
  COLORREF frame_ = 0xFFF8F8, text_ = 0;
};
