// A toolbar whose buttons show the images of a PNG resource, faded when they are disabled.
#pragma once

#include <memory>

#include "platform/windows/controls/toolbars.h"
#include "platform/windows/painting/images.h"

class CImageToolBar : public CToolBar {
  DECLARE_DYNAMIC(CImageToolBar)
 public:
  // A strip with one image for each button, from the current resources. 0 done; 1 there is none, the toolbar
  // keeps the images it has; 2 no window.
  int LoadImages(UINT imageId);

 protected:
  // Steps over the bitmap that holds the strip as the buttons show it.
  virtual void DrawStrip(CBitmap* strip);
  virtual void LightenBitmap(CBitmap* strip);
  virtual void FadeBitmap(CBitmap* strip);

  CSize GetImageSize();
  int GetImageCount() const;
  CRect GetStripRect();

 private:
  int BuildImageLists();
  std::unique_ptr<Gdiplus::Image> m_pImage;
};

// An image of the current resources, which the caller then owns. 1, or 0 when there is none.
int LoadPngResource(UINT id, const wchar_t* kind, Gdiplus::Image*& image);
