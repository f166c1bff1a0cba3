// Dialogs that work beside the drawing: they step aside for prompts, keep their place, and may hold tab
// pages.
#pragma once

#include <vector>

#include "platform/windows/controls/controls.h"
#include "platform/windows/controls/toolbars.h"
#include "platform/windows/dialogs/dialog.h"

class CAdUiBaseDialog : public CDialog {
  DECLARE_DYNAMIC(CAdUiBaseDialog)
 public:
  explicit CAdUiBaseDialog(UINT templateId = 0, CWnd* parent = nullptr) : CDialog(templateId, parent) {}

  // Prompts in a handler of the dialog: it hides, the frame works, the view has the focus. Called again: no
  // effect.
  void BeginEditorCommand();
  // Shows it again, with its focus; never one that has ended meanwhile.
  void CompleteEditorCommand(BOOL restore = TRUE);
  void CancelEditorCommand();  // ends it with IDCANCEL

 protected:
  // Modeless beside a waiting prompt: takes the data and gives the activation to the drawing.
  void OnOK() override;
};

class CAdUiDialog : public CAdUiBaseDialog {
  DECLARE_DYNAMIC(CAdUiDialog)
 public:
  using CAdUiBaseDialog::CAdUiBaseDialog;
  // Values that live under the dialog's name in the settings of the user.
  void SetDialogName(const wchar_t* name) { name_ = name; }
  void GetDialogName(CString& name) const;                       // that of the class when none was set
  BOOL GetDialogData(const wchar_t* key, CString& value) const;  // FALSE when there is none
  BOOL SetDialogData(const wchar_t* key, const wchar_t* value);
  void SetPersistency(BOOL keep) { persistent_ = keep; }  // TRUE: opens where the user left it

 protected:
  BOOL OnInitDialog() override;
  void OnDestroy();
  DECLARE_MESSAGE_MAP()

 private:
  CString name_;
  BOOL persistent_ = TRUE;
};

class CAcUiDialog : public CAdUiDialog {
  DECLARE_DYNAMIC(CAcUiDialog)
 public:
  using CAdUiDialog::CAdUiDialog;
  void OnOK() override { CAdUiDialog::OnOK(); }
  void OnCancel() override { CAdUiDialog::OnCancel(); }

 protected:
  void DoDataExchange(CDataExchange* exchange) override { CAdUiDialog::DoDataExchange(exchange); }
};

// Pages of a tabbed dialog are child dialogs made together with it.
class CAcUiTabMainDialog;
class CAcUiTabChildDialog : public CAcUiDialog {
  DECLARE_DYNAMIC(CAcUiTabChildDialog)
 public:
  using CAcUiDialog::CAcUiDialog;
  CAcUiTabMainDialog* GetMainDialog() const { return main_; }
  virtual void OnTabActivation(BOOL) {}          // told after the page was shown or hidden
  virtual BOOL OnTabChanging() { return TRUE; }  // FALSE stays on the page

 protected:
  void OnOK() override {}
  void OnCancel() override {}

 private:
  friend class CAcUiTab;
  CAcUiTabMainDialog* main_ = nullptr;
};

class CAcUiTab : public CTabCtrl {
  DECLARE_DYNAMIC(CAcUiTab)
 public:
  // The page stays the caller's; its window is made now. Index of the tab, -1 without a template.
  int AddTab(int index, const wchar_t* caption, UINT templateId, CAcUiTabChildDialog* page);
  int SetCurSel(int index);  // shows that page
  CAcUiTabChildDialog* GetTabPage(int index) const;
  CAcUiTabChildDialog* GetActivePage() const { return GetTabPage(GetCurSel()); }

 private:
  friend class CAcUiTabMainDialog;
  void ShowPage(int index);
  std::vector<CAcUiTabChildDialog*> pages_;
  int shown_ = -1;
};

class CAcUiTabMainDialog : public CAcUiDialog {
  DECLARE_DYNAMIC(CAcUiTabMainDialog)
 public:
  using CAcUiDialog::CAcUiDialog;
  void SetAcadTabPointer(CAcUiTab* tab) { tab_ = tab; }
  int AddTab(int index, const wchar_t* caption, UINT templateId, CAcUiTabChildDialog* page);
  CAcUiTabChildDialog* GetActivePage() const { return tab_ ? tab_->GetActivePage() : nullptr; }

 protected:
  // Follows the tabs before the class's own map.
  BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
  void OnOK() override { CAcUiDialog::OnOK(); }

 private:
  CAcUiTab* tab_ = nullptr;
};

// The program's windows, as the drawing side calls them.
CWnd* acedGetAcadFrame();
CWnd* acedGetAcadDwgView();
HWND adsw_acadMainWnd();
