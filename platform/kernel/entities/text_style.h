// What the package keeps beside a text style: how its own texts scale western characters, and their colour.
#pragma once

#include "platform/host/text_shape.h"

struct PackageStyle {
  double westernHeight = 1, westernWidth = 1;  // of characters below U+0080
  int colour = 0;                              // colour index of texts that have none of their own; 0: none
};

// From the XData "_VEK" of the style; what is missing there keeps its value from above.
PackageStyle ReadPackageStyle(AcDbObjectId style);

// The look of the package's own texts: as LookOfStyle, with the ratios of the style.
TextLook LookOfPackageText(AcDbObjectId style, double height, double widthFactor = 0, double oblique = 0);
