// The numbers of coordinate marks.
#pragma once

#include <vector>

#include "platform/windows/base/text.h"

CString GetTrailingDigits(const CString& number);  // "" when it ends otherwise
// The next one: A09, A10 · B, C · Z, Z1. What cannot be counted comes back as it is.
CString IncrementLabelNumber(const CString& number);
// The first number, or the next one after all those taken that count on from it.
CString NextLabelNumber(const CString& first, const std::vector<CString>& taken);
