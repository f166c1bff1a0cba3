// Lists of names in combo boxes and settings files.
#pragma once

#include <vector>

#include "annotate/frame/split_text.h"
#include "platform/windows/controls/controls.h"

std::vector<CString> ItemsOf(const CComboBox& combo);                     // without empty ones
void FillEntries(CComboBox& combo, const std::vector<CString>& entries);  // in place of what it offered
// The text stands first and is selected, once; then at most as many others as fit.
void PutFirst(CComboBox& combo, const CString& text, int most);
CString CurrentUser();
