// The word-library picker. Without a library there is nothing to choose from.
#include "annotate/wordlib/insert_text_dialog.h"

IMPLEMENT_DYNAMIC(CInsTextDlg, CModelessDialog)

static CString sharedWord;  // of the picker used last

CInsTextDlg::CInsTextDlg(CWnd* parent) : CModelessDialog(6097, parent) {}

intptr_t CInsTextDlg::DoModal() {
  AfxMessageBox(L"文件不存在");
  return IDCANCEL;
}

void CInsTextDlg::SetWord(const CString& word) {
  if (!word.IsEmpty()) sharedWord = word;
}

CString CInsTextDlg::GetWord() const {
  CString word = sharedWord;
  if (m_nSingleLine) {
    word.Remove(L'\n');
    word.Remove(L'\r');
  }
  return word;
}
