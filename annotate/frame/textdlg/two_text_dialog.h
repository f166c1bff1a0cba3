// The upper and the lower text of symbol dialogs: combo boxes that offer what was written before.
#pragma once

#include "annotate/frame/text_history.h"
#include "annotate/frame/textdlg/styled_text_dialog.h"
#include "annotate/frame/textdlg/text_field.h"
#include "platform/windows/dialogs/dialog.h"

struct TextHistoryFiles {
  const wchar_t *upper, *lower;  // lower null: both texts share one
};
struct TextFieldPair {
  int upper = 1032, lower = 1035;
};

// Base: CBaseTextDlg or CBaseTextDlgNew. The texts themselves outlive the dialog.
template <class Base>
class TwoTextDialog : public Base {
 public:
  void SaveHistories();  // with the present texts in front
  void SaveHistory() {   // the lists then offer the present texts too
    SaveHistories();
    LoadHistories();
  }

 protected:
  TwoTextDialog(UINT templateId, CWnd* parent, CString& upper, CString& lower, const TextHistoryFiles& files,
                const TextFieldPair& fields = {}, TextDefaults look = Base::CommonDefaults())
      : Base(templateId, parent, look), fields_{fields.upper, fields.lower}, texts_{&upper, &lower} {
    UseHistories(files);
  }
  void UseHistories(const TextHistoryFiles& files);
  void LoadHistories();  // fills the lists of both combo boxes anew

  void DoDataExchange(CDataExchange* exchange) override;
  void OnOK() override;
  CWnd* GetActiveTextCtrl() override;
  void CommitActiveText() override;

 private:
  TextHistory& HistoryOf(int field) { return histories_[isShared_ ? 0 : field]; }

  const int fields_[2];
  CString* const texts_[2];
  TextHistory histories_[2] = {TextHistory(L""), TextHistory(L"")};
  bool isShared_ = false;
};

template <class Base>
void TwoTextDialog<Base>::UseHistories(const TextHistoryFiles& files) {
  histories_[0] = TextHistory(files.upper);
  isShared_ = !files.lower;
  if (!isShared_) histories_[1] = TextHistory(files.lower);
}

template <class Base>
void TwoTextDialog<Base>::LoadHistories() {
  for (int i = 0; i < 2; i++) {
    if (!this->GetDlgItem(fields_[i])) return;
    this->Combo(fields_[i]).ResetContent();
    this->Combo(fields_[i]).AddStrings(HistoryOf(i).Load());
  }
  this->UpdateData(FALSE);
}

template <class Base>
void TwoTextDialog<Base>::SaveHistories() {
  this->UpdateData(TRUE);
  if (isShared_) return histories_[0].Save({*texts_[0], *texts_[1]});
  for (int i = 0; i < 2; i++) histories_[i].Save(*texts_[i]);
}

template <class Base>
void TwoTextDialog<Base>::DoDataExchange(CDataExchange* exchange) {
  Base::DoDataExchange(exchange);
  for (int i = 0; i < 2; i++)
    if (exchange->m_bSaveAndValidate)
      DDX_CBString(exchange, fields_[i], *texts_[i]);
    else
      this->SetDlgItemText(fields_[i], *texts_[i]);
}

template <class Base>
void TwoTextDialog<Base>::OnOK() {
  SaveHistories();
  Base::OnOK();
}

template <class Base>
CWnd* TwoTextDialog<Base>::GetActiveTextCtrl() {
  this->UpdateData(TRUE);
  for (int i = 0; i < 2; i++)
    if (CWnd* const field = this->GetDlgItem(fields_[i]); HasFocus(field)) {
      this->m_strText = *texts_[i];
      return field;
    }
  CWnd* const upper = this->GetDlgItem(fields_[0]);
  SetFieldCaret(upper, upper->GetWindowTextLength());
  return upper;
}

template <class Base>
void TwoTextDialog<Base>::CommitActiveText() {
  for (int i = 0; i < 2; i++)
    if (HasFocus(this->GetDlgItem(fields_[i]))) *texts_[i] = this->m_strText;
  this->UpdateData(FALSE);
}
