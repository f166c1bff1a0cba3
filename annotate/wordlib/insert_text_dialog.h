// The word-library picker: the user chooses a phrase for a text, or writes one.
#pragma once

#include "annotate/wordlib/browser.h"
#include "platform/package/modeless_dialog.h"

// Seeded with the present text, run by DoModal with the calling dialog as parent; GetWord counts after IDOK.
class CInsTextDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CInsTextDlg)
 public:
  explicit CInsTextDlg(CWnd* parent = nullptr) : CInsTextDlg(6097, parent) {}
  void SetWord(const CString& word);  // an empty one leaves the last word in place
  CString GetWord() const;
  int m_nSingleLine = 0;  // GetWord gives one line

 protected:
  CInsTextDlg(UINT templateId, CWnd* parent);
  BOOL OnInitDialog() override;
  void OnCancel() override;
  void ShowWord();  // in the edit
  virtual void OnDoubleClick();
  virtual void EnableEntryButtons(bool isEnabled);
  void OnWordEditChange();
  void OnModify();
  void OnAdd();
  void OnPinyinInitial(UINT command);
  void OnSize(UINT type, int width, int height);
  LRESULT OnNcHitTest(CPoint screen);
  DECLARE_MESSAGE_MAP()

  static WordBrowser::Memory memory;
  WordBrowser browser_;

 private:
  void MakeLetterBar();
  void OnBrowser(WordBrowser::Event event);
  CToolBar letters_;
};

// The same at once: true when the user chose a word, which is then the text. For the other modules.
extern "C" bool GetWordFromLib(CWnd* parent, CString& text, bool isSingleLine);
