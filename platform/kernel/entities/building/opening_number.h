// The number that stands beside a door or window.
#pragma once

#include "platform/kernel/entities/base/sub_text.h"
#include "platform/kernel/entities/dimension/dimension_look.h"

// The end of a usual number, such as 1518: width and height in decimetres. decimetre: of the building, in
// drawing units.
CString SizeInNumber(double width, double height, double decimetre);
// A number that ends in the old size ends in the new one.
void FollowSize(CString& number, const CString& old, const CString& size);
DimensionSizes LookOfOpeningNumber(AcDbObjectId textStyle);
// face: the point of the wall's face beside which it stands; outwards: angle away from the wall.
CentredText PlaceOpeningNumber(const CString& number, const TADSGePoint3d& face, double outwards,
                               double angle, AcDbObjectId textStyle, double printScale);
TSubText* SubTextOf(const CentredText& text);  // the caller owns it
