// Lists that stand in one text.
#pragma once

#include <vector>

#include "platform/windows/base/collections.h"
#include "platform/windows/base/text.h"

// Appends the pieces between the separators, empty ones too; nothing for what follows a last separator.
// Returns how many the array holds now.
int SplitToStringArray(const CString& text, CStringArray& pieces, const CString& separator);

// The fields of a dialog, "^@^" between them. An empty field becomes a blank, so that as many come back.
CString JoinStrings(const std::vector<CString>& fields);
// Their number. What follows the last separator counts only when there is something.
int SplitString(const wchar_t* text, const wchar_t* separator, std::vector<CString>& fields);

// Names in settings files, each behind a "|".
CString JoinEntries(const std::vector<CString>& entries);
std::vector<CString> SplitEntries(const CString& text);  // without empty ones

// Names of layers. Splitting replaces the array and leaves empty names out.
CString JoinLayers(const CStringArray& layers, const wchar_t* separator = L"&");
BOOL SplitLayerString(const CString& text, CStringArray& layers);
BOOL SplitTextLines(const CString& separator, const CString& text, CStringArray& layers);
