// How the package's own texts look in a text style.
#pragma once

#include "platform/host/text/text_shape.h"

// As LookOfStyle, with the ratios by which the style scales western characters: its XData "_VEK".
TextLook LookOfPackageText(AcDbObjectId style, double height, double widthFactor = 0, double oblique = 0);
