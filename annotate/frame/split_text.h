// Lists that stand in one text.
#pragma once

#include "platform/windows/base/collections.h"
#include "platform/windows/base/text.h"

// Appends the pieces between the separators, empty ones too; nothing for what follows a last separator.
// Returns how many the array holds now.
int SplitToStringArray(const CString& text, CStringArray& pieces, wchar_t separator);
