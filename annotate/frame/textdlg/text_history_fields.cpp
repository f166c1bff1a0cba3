// Texts of symbols between dialog and history files.
#include "annotate/frame/textdlg/text_history_fields.h"

#include "annotate/frame/textdlg/text_field.h"

void TextHistoryFields::Use(CString& upper, CString& lower, const TextHistoryFiles& files,
                            const TextFieldPair& fields) {
  fields_ = {{fields.upper, &upper}, {fields.lower, &lower}};
  UseHistories(files);
}

void TextHistoryFields::UseHistories(const TextHistoryFiles& files) {
  histories_ = {TextHistory(files.upper)};
  if (files.lower) histories_.emplace_back(files.lower);
}

void TextHistoryFields::Exchange(CDataExchange* exchange) {
  for (const auto& [id, text] : fields_)
    if (exchange->m_bSaveAndValidate)
      DDX_CBString(exchange, id, *text);
    else
      dialog_.SetDlgItemText(id, *text);
}

void TextHistoryFields::Save() {
  if (fields_.empty()) return;
  dialog_.UpdateData(TRUE);
  if (histories_.size() == 1) return histories_[0].Save({*fields_[0].text, *fields_[1].text});
  for (size_t i = 0; i < fields_.size(); i++) histories_[i].Save(*fields_[i].text);
}

void TextHistoryFields::Offer() {
  for (size_t i = 0; i < fields_.size(); i++) {
    if (!dialog_.GetDlgItem(fields_[i].id)) return;  // the user has closed it
    CComboBox& box = dialog_.Combo(fields_[i].id);
    box.ResetContent();
    box.AddStrings(histories_[i % histories_.size()].Load());
  }
  dialog_.UpdateData(FALSE);
}

CWnd* TextHistoryFields::FindActive(CString& text) const {
  if (fields_.empty()) return nullptr;
  dialog_.UpdateData(TRUE);
  for (const Field& field : fields_)
    if (CWnd* const box = dialog_.GetDlgItem(field.id); HasFocus(box)) return text = *field.text, box;
  CWnd* const upper = dialog_.GetDlgItem(fields_[0].id);
  SetFieldCaret(upper, upper->GetWindowTextLength());
  return upper;
}

void TextHistoryFields::SetActive(const CString& text) {
  for (const Field& field : fields_)
    if (HasFocus(dialog_.GetDlgItem(field.id))) *field.text = text;
}
