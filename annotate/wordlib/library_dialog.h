// The word library beside TWordLib, with the look of the texts that it places. Its size is kept for the user,
// height and style until the program ends.
#pragma once

#include "annotate/frame/controls/splitter.h"
#include "annotate/wordlib/insert_text_dialog.h"
#include "platform/host/drawing/object.h"

class CArchTextLibDlg : public CInsTextDlg {
  DECLARE_DYNAMIC(CArchTextLibDlg)
 public:
  explicit CArchTextLibDlg(CWnd* parent);

  enum Mode { kInsert, kReplace, kPick };
  Mode mode = kInsert;  // what the command does next

  struct Look {
    CString word;
    double height;  // ps
    AcDbObjectId style;
    int alignment;  // ZYGiExplodeDrawBase::TextAlignment
  };
  Look GetLook();  // as the controls have it now
  void TakeLook(const CString& word, double height, AcDbObjectId style);
  void NoteRecent() { browser_.NoteRecent(); }  // the chosen word

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnDoubleClick() override {}  // the command goes on
  void EnableEntryButtons(bool isEnabled) override;
  void OnCancel() override;
  void OnImport();
  void OnExport();
  void OnReplaceText() { ChangeMode(kReplace); }
  void OnPickText() { ChangeMode(kPick); }
  void OnDestroy();
  void OnTimer(uintptr_t id);
  void OnSize(UINT type, int width, int height);
  void OnSizing(UINT edge, RECT* rect);
  LRESULT OnNcHitTest(CPoint screen) { return CModelessDialog::OnNcHitTest(screen); }
  DECLARE_MESSAGE_MAP()

 private:
  void ChangeMode(Mode next);
  CSize SmallestSize() const;

  CxSplitterWnd splitter_;
  int alignIndex_ = 6;
  bool isPointerInside_ = false;
};
