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

// Digits alone; digits with at most one point.
bool IsWholeNumber(const CString& text);
bool IsUnsignedNumber(const CString& text);

// For a text that is refused while it is typed: the field shows the old one, and the next key replaces it.
void PutBack(CWnd& dialog, int id, const CString& text);
// Takes the number that a field holds, if it is one above the limit; else the field shows the old one again.
bool TakeNumber(CWnd* dialog, int id, CString& number, double above);
void ExchangeNumberText(CDataExchange* exchange, int id, CString& number, double above);  // taken likewise

// Fields that complain. kAny: digits with at most one point and a minus sign; kPositive: without the sign,
// and above 0.
enum class NumberField { kAny, kPositive };
bool IsTypedNumber(const CString& text, NumberField kind);
// When the user leaves such a field: takes its number. false: it holds none; the user is told, and the old
// one shows again.
bool TakeTypedNumber(CWnd* dialog, int id, CString& number, NumberField kind);

// Both return where the caret goes: after what was inserted.
int WrapSelection(CString& text, const TextSelection& selection, const CString& code);
int ReplaceSelection(CString& text, const TextSelection& selection, const CString& by);
