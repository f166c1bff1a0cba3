// A button without a face of its own: it stands on what its dialog shows behind it, shaded and with an image
// or a text on top where the owner wants them. What the dialog draws on it at its own first painting stays,
// too.
#pragma once

#include "annotate/frame/controls/hover_button.h"
#include "platform/windows/painting/images.h"

class CPngButton : public HoverButton {
  DECLARE_DYNAMIC(CPngButton)
 public:
  enum ImageMode {
    Plain = 0,    // the normal image in every state, and only with showsImage
    ByState = 1,  // an image for each state
  };
  // The owner sets this before the button is shown.
  struct Look {
    ImageMode images = Plain;
    bool showsImage = false, showsText = false;
    bool alwaysPressed = true;       // shaded, or with the pressed image, in every state
    bool shadedWhenHovered = false;  // Plain only, like the shade itself
    COLORREF shade = 0;
    BYTE hoverAlpha = 15, pressedAlpha = 15;  // strength of the shade
  } look;
  // One set of images for all buttons of the class; empty ones are not drawn.
  static CImage normalImage, hoverImage, pressedImage, disabledImage;

  void PreSubclassWindow() override;
  void DrawItem(DRAWITEMSTRUCT* item) override;

 protected:
  void OnMouseMove(UINT flags, CPoint point);
  void OnKillFocus(CWnd* to);
  DECLARE_MESSAGE_MAP()

 private:
  void TakeBackground(CSize size);
  void Shade(CDC& canvas, CSize size, BYTE alpha) const;
  const CImage* ImageFor(UINT itemState) const;

  CBitmap background_;  // taken at the first painting
};
