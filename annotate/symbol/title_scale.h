// The scale that titles name: that of the print, unless the user wrote another one. That of the print is
// remembered as an empty text, so that the next title follows it.
#pragma once

#include "platform/windows/base/text.h"

CString ShownScale(const CString& remembered);
CString RememberedScale(const CString& shown);
