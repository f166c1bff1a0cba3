// The word-library picker: the user chooses a phrase for a text.
#pragma once

#include "platform/package/modeless_dialog.h"

// Seeded with the present text, run by DoModal with the calling dialog as parent; GetWord counts after IDOK.
class CInsTextDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CInsTextDlg)
 public:
  explicit CInsTextDlg(CWnd* parent = nullptr);
  intptr_t DoModal() override;
  void SetWord(const CString& word);  // an empty one leaves the last word in place
  CString GetWord() const;
  int m_nSingleLine = 0;  // GetWord removes line breaks
};
