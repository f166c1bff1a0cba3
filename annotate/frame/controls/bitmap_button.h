// A button that shows one of five bitmaps by its state. Its template entry has the style BS_OWNERDRAW.
#pragma once

#include "annotate/frame/controls/hover_button.h"
#include "platform/windows/painting/drawing_tools.h"

class CCustomBmpBtn : public HoverButton {
  DECLARE_DYNAMIC(CCustomBmpBtn)
 public:
  static constexpr UINT noBitmap = 0xFFFF;  // this state shows nothing

  CCustomBmpBtn() : HoverButton(10) {}
  void LoadBitmaps(UINT normal, UINT pressed, UINT focused, UINT hover, UINT disabled);
  void DrawItem(DRAWITEMSTRUCT* item) override;

 private:
  CBitmap normal_, pressed_, focused_, hover_, disabled_;
};
