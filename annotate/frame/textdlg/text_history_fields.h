// The texts of a symbol's dialog: combo boxes that offer what was written in them before.
#pragma once

#include "annotate/frame/text_history.h"
#include "platform/windows/dialogs/dialog.h"

struct TextHistoryFiles {
  const wchar_t *upper, *lower;  // lower null: both texts share one
};
struct TextFieldPair {
  int upper = 1032, lower = 1035;
};

class TextHistoryFields {
 public:
  explicit TextHistoryFields(CDialog& dialog) : dialog_(dialog) {}
  // The texts outlive the dialog.
  void Use(CString& upper, CString& lower, const TextHistoryFiles& files, const TextFieldPair& fields = {});
  void UseHistories(const TextHistoryFiles& files);
  void Exchange(CDataExchange* exchange);
  void Save();   // the present texts come to the front of the histories
  void Offer();  // fills the lists with them

  // The field that has the focus, and its text; else the upper one, its caret at the end. null: there is
  // none.
  CWnd* FindActive(CString& text) const;
  void SetActive(const CString& text);  // of the field that has the focus

 private:
  struct Field {
    int id;
    CString* text;
  };
  CDialog& dialog_;
  std::vector<Field> fields_;
  std::vector<TextHistory> histories_;  // one for each field, or one for all
};
