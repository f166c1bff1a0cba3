// Working on the text of an edit or combo box at its selection.
#include "annotate/frame/textdlg/text_field.h"

#include "annotate/frame/dialogs.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/package/utility.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/dialogs/dialog.h"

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
  int item = combo->GetCount() - 1;
  for (CString listed; item >= 0; item--)
    if (combo->GetLBText(item, listed), listed == text) break;  // a is another text than A
  if (item < 0) item = combo->InsertString(0, text);
  combo->SetCurSel(item);
}

bool IsWholeNumber(const CString& text) {
  return VekExport::IsDigital(text);
}

bool IsUnsignedNumber(const CString& text) {
  return LumUtility::IsDigital(text) && text[0] != L'+' && text[0] != L'-';
}

void PutBack(CWnd& dialog, int id, const CString& text) {
  dialog.SetDlgItemText(id, text);
  CWnd* const field = dialog.GetDlgItem(id);
  if (auto* const edit = dynamic_cast<CEdit*>(field)) edit->SetSel(0, -1);
  if (auto* const combo = dynamic_cast<CComboBox*>(field)) combo->SetEditSel(0, -1);
}

bool TakeNumber(CWnd* dialog, int id, CString& number, double above) {
  CString text;
  dialog->GetDlgItemText(id, text);
  const bool taken = LumUtility::IsDigital(text) && _wtof(text) > above;
  if (taken)
    number = text;
  else
    dialog->SetDlgItemText(id, number);
  return taken;
}

void ExchangeNumberText(CDataExchange* exchange, int id, CString& number, double above) {
  if (exchange->m_bSaveAndValidate)
    TakeNumber(exchange->m_pDlgWnd, id, number, above);
  else
    exchange->m_pDlgWnd->SetDlgItemText(id, number);
}

bool IsTypedNumber(const CString& text, NumberField kind) {
  if (!LumUtility::IsDigital(text) || text[0] == L'+' || text[0] == L'.') return false;
  // No leading zero but that of 0.5.
  const bool hasZero = text[0] == L'0' && (text.GetLength() == 1 || text[1] != L'.');
  return kind == NumberField::kAny || (!hasZero && _wtof(text) > 0);
}

bool TakeTypedNumber(CWnd* dialog, int id, CString& number, NumberField kind) {
  CString typed;
  dialog->GetDlgItemText(id, typed);
  if (IsTypedNumber(typed, kind)) {
    number = typed;
    return true;
  }
  dialog->SetDlgItemText(id, number);
  Tell(*dialog, kind == NumberField::kAny ? L"请输入一个数值！" : L"请输入一个正数！", MB_ICONEXCLAMATION);
  return false;
}

int WrapSelection(CString& text, const TextSelection& selection, const CString& code) {
  text.Insert(selection.start, code);
  text.Insert(selection.end + code.GetLength(), code);
  return selection.end + 2 * code.GetLength();
}

int ReplaceSelection(CString& text, const TextSelection& selection, const CString& by) {
  text.Delete(selection.start, selection.end - selection.start);
  text.Insert(selection.start, by);
  return selection.start + by.GetLength();
}
