// Working on the text of an edit or combo box at its selection.
#pragma once

#include <optional>

#include "platform/windows/controls/controls.h"

struct TextSelection {
  int start = 0, end = 0;
};

bool HasFocus(const CWnd* field);
// A field without the focus first gets its caret after its last character. Empty: neither edit nor combo box.
std::optional<TextSelection> GetFieldSelection(CWnd* field);
void SetFieldCaret(CWnd* field, int position);
// A combo box gets the text as its first item, unless it is one already, and selects it.
void OfferInList(CWnd* field, const CString& text);

// Both return where the caret goes: after what was inserted.
int WrapSelection(CString& text, const TextSelection& selection, const CString& code);
int ReplaceSelection(CString& text, const TextSelection& selection, const CString& by);
