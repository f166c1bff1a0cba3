// Cutting texts between two of their signs.
#pragma once

#include <utility>
#include <vector>

#include "platform/windows/base/text.h"

// Both halves of a stored text. Pairs of codes that are open at the place are closed on the left and opened
// again on the right, so that every sign looks as before. codes: for each character the place where its code
// begins, -1 outside codes.
std::pair<CString, CString> SplitStoredText(const CString& text, int place, const std::vector<int>& codes);
