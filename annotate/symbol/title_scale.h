// The scale that titles name: that of the print, unless the user wrote another one. That of the print is
// remembered as an empty text, so that the next title follows it.
#pragma once

#include "platform/kernel/geometry/point.h"
#include "platform/windows/base/text.h"

CString ShownScale(const CString& remembered);
CString RememberedScale(const CString& shown);
// On a sheet a title that would name the scale of the print names that of the view in which or under which it
// is placed. Point WCS.
CString ScaleThere(const CString& shown, const TADSGePoint3d& place);
