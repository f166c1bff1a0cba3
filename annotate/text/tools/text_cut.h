// Cutting texts between two of their signs.
#pragma once

#include <utility>

#include "platform/windows/base/text.h"

// Both halves of a stored text with ^ codes. Pairs that are open at the place are closed on the left and
// opened again on the right, so that every sign looks as before.
std::pair<CString, CString> SplitStoredText(const CString& text, int place);
