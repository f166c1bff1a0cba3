// Patterns as filters and searches use them: # digit, @ letter, . neither, * any text, ? any sign, ~ at the start: not,
// [AB] [~AB] [A-G] one of these signs, ' the next sign as it stands.
#pragma once

#include "platform/windows/text.h"

bool MatchesPattern(const wchar_t* text, const CString& pattern, bool ignoreCase);
// Any pattern of a comma list; an empty one matches nothing.
bool MatchesPatternList(const wchar_t* text, const CString& patterns, bool ignoreCase);
