// A dialog made of pages with a row of tabs above and OK and Cancel below.
#pragma once

#include <vector>

#include "platform/windows/dialogs/dialog.h"

class CPropertySheet;

// A page's window is made when it is first activated; its caption comes from the template.
class CPropertyPage : public CDialog {
  DECLARE_DYNAMIC(CPropertyPage)
 public:
  explicit CPropertyPage(UINT templateId = 0, UINT captionId = 0)
      : CDialog(templateId), captionId_(captionId) {}
  virtual BOOL OnSetActive() { return TRUE; }           // FALSE refuses the page
  virtual BOOL OnKillActive() { return UpdateData(); }  // leaving it; FALSE stays
  virtual BOOL OnApply() {
    OnOK();
    return TRUE;
  }  // the sheet's OK
  void OnOK() override {}
  void OnCancel() override {}
  void SetModified(BOOL = TRUE) {}

 private:
  friend class CPropertySheet;
  UINT captionId_;
};

class CPropertySheet : public CDialog {
  DECLARE_DYNAMIC(CPropertySheet)
 public:
  explicit CPropertySheet(const wchar_t* caption = nullptr, CWnd* parent = nullptr, UINT page = 0);
  void AddPage(CPropertyPage* page);  // stays the caller's
  void RemovePage(CPropertyPage* page);
  void RemovePage(int index);
  int GetPageCount() const;
  CPropertyPage* GetPage(int index) const;
  int GetActiveIndex() const;
  CPropertyPage* GetActivePage() const;
  BOOL SetActivePage(int index);
  BOOL SetActivePage(CPropertyPage* page);
  BOOL PressButton(int button);  // PSBTN_
  intptr_t DoModal() override;

 protected:
  BOOL OnInitDialog() override;
  void OnOK() override;
  DECLARE_MESSAGE_MAP()

 private:
  void OnTab(NMHDR* header, LRESULT* result);
  bool Show(int index);
  CString CaptionOf(CPropertyPage* page) const;

  CString caption_;
  std::vector<CPropertyPage*> pages_;
  int active_ = 0;
};
inline constexpr int PSBTN_OK = 3, PSBTN_CANCEL = 5;
