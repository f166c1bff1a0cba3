// Lists of names in settings files: entries with "|" between them.
#pragma once

#include <vector>

#include "platform/windows/controls/controls.h"

std::vector<CString> SplitEntries(const CString& text);                   // without empty ones
CString JoinEntries(const std::vector<CString>& entries);                 // each behind a "|"
std::vector<CString> ItemsOf(const CComboBox& combo);                     // without empty ones
void FillEntries(CComboBox& combo, const std::vector<CString>& entries);  // in place of what it offered
// The text stands first and is selected, once; then at most as many others as fit.
void PutFirst(CComboBox& combo, const CString& text, int most);
CString CurrentUser();
