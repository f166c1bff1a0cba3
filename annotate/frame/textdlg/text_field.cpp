// Working on the text of an edit or combo box at its selection.
#include "annotate/frame/textdlg/text_field.h"

// Reads and sets the selection in a field that may be an edit or a combo box, and edits a string
// at such a selection. The range from GetFieldSelection goes into WrapSelection or
// ReplaceSelection, and the position they return suits SetFieldCaret. Those two change only the
// string, so the caller has to write it to the field before it sets the caret.
bool HasFocus(const CWnd* field) {
  const CWnd* const focus = CWnd::GetFocus();
  // Of an editable combo box its inner edit has the focus.
  return focus && (focus == field || focus->GetParent() == field);
}

std::optional<TextSelection> GetFieldSelection(CWnd* field) {
  auto* const combo = dynamic_cast<CComboBox*>(field);
  auto* const edit = dynamic_cast<CEdit*>(field);
  if (!combo && !edit) return {};
  if (!HasFocus(field)) SetFieldCaret(field, field->GetWindowTextLength());
  TextSelection selection;
  if (edit) {
    edit->GetSel(selection.start, selection.end);
  } else {
    const DWORD both = combo->GetEditSel();
    // A combo box packs both ends into one value, 16 bits each.
    selection = {LOWORD(both), HIWORD(both)};
  }
  return selection;
}

void SetFieldCaret(CWnd* field, int position) {
  if (auto* const combo = dynamic_cast<CComboBox*>(field)) {
    combo->SetEditSel(position, position);
  } else if (auto* const edit = dynamic_cast<CEdit*>(field)) {
    edit->SetSel(position, position);
    edit->ScrollCaret();
  }
}

void OfferInList(CWnd* field, const CString& text) {
  auto* const combo = dynamic_cast<CComboBox*>(field);
  if (!combo) return;
  // An empty list starts at -1, the same value as a search without success, and so gets the text
  // inserted.
  int item = combo->GetCount() - 1;
  for (CString listed; item >= 0; item--)
    if (combo->GetLBText(item, listed), listed == text) break;  // a is another text than A
  if (item < 0) item = combo->InsertString(0, text);
  combo->SetCurSel(item);
}

// Wrapping 1 to 3 of "abcd" in "^L" gives "a^Lbc^Ld" and caret 7. The second insertion allows for
// the shift by the first.
int WrapSelection(CString& text, const TextSelection& selection, const CString& code) {
  text.Insert(selection.start, code);
  text.Insert(selection.end + code.GetLength(), code);
  return selection.end + 2 * code.GetLength();
}

// With an empty selection nothing is deleted and this is a plain insertion.
int ReplaceSelection(CString& text, const TextSelection& selection, const CString& by) {
  text.Delete(selection.start, selection.end - selection.start);
  text.Insert(selection.start, by);
  return selection.start + by.GetLength();
}
