// Property sheets.
#include "platform/windows/dialogs/property_sheet.h"

#include <algorithm>
#include <utility>

#include "platform/windows/controls/toolbars.h"
#include "platform/windows/window/resources.h"

IMPLEMENT_DYNAMIC(CPropertyPage, CDialog)
IMPLEMENT_DYNAMIC(CPropertySheet, CDialog)

static constexpr int kTabs = 12320;  // the platform's id of the tab row

BEGIN_MESSAGE_MAP(CPropertySheet, CDialog)
ON_NOTIFY(TCN_SELCHANGE, kTabs, &CPropertySheet::OnTab)
END_MESSAGE_MAP()

CPropertySheet::CPropertySheet(const wchar_t* caption, CWnd* parent, UINT page)
    : CDialog(0, parent), caption_(caption), active_(static_cast<int>(page)) {}

void CPropertySheet::AddPage(CPropertyPage* page) {
  pages_.push_back(page);
  if (auto* tabs = static_cast<CTabCtrl*>(GetDlgItem(kTabs)))
    tabs->InsertItem(GetPageCount() - 1, CaptionOf(page));
}
void CPropertySheet::RemovePage(int index) {
  if (index < 0 || index >= GetPageCount()) return;
  CPropertyPage* page = pages_[index];
  pages_.erase(pages_.begin() + index);
  if (auto* tabs = static_cast<CTabCtrl*>(GetDlgItem(kTabs))) {
    page->DestroyWindow();
    tabs->DeleteItem(index);
    if (index == active_)
      active_ = -1, Show(std::min(index, GetPageCount() - 1));
    else if (index < active_)
      active_--;
  }
}
void CPropertySheet::RemovePage(CPropertyPage* page) {
  RemovePage(static_cast<int>(std::find(pages_.begin(), pages_.end(), page) - pages_.begin()));
}
int CPropertySheet::GetPageCount() const {
  return static_cast<int>(pages_.size());
}
CPropertyPage* CPropertySheet::GetPage(int index) const {
  return index >= 0 && index < GetPageCount() ? pages_[index] : nullptr;
}
int CPropertySheet::GetActiveIndex() const {
  return active_;
}
CPropertyPage* CPropertySheet::GetActivePage() const {
  return GetPage(active_);
}

CString CPropertySheet::CaptionOf(CPropertyPage* page) const {
  if (page->captionId_) return LoadResourceText(page->captionId_);
  const DialogTemplate* layout = FindDialogTemplate(page->GetTemplateId());
  return layout ? layout->caption : CString();
}

intptr_t CPropertySheet::DoModal() {
  DialogTemplate sheet;
  sheet.caption = caption_;
  sheet.style = WS_POPUP | WS_CAPTION | WS_SYSMENU | DS_MODALFRAME;
  int width = 200, height = 80;
  for (CPropertyPage* page : pages_)
    if (const DialogTemplate* layout = FindDialogTemplate(page->GetTemplateId())) {
      width = std::max<int>(width, layout->size.right);
      height = std::max<int>(height, layout->size.bottom);
    }
  const DWORD shown = WS_CHILD | WS_VISIBLE;
  sheet.size = {0, 0, width + 14, height + 50};
  sheet.controls.push_back(
      {"SysTabControl32", CString(), kTabs, 0, shown | WS_TABSTOP, {4, 4, width + 6, height + 18}});
  sheet.controls.push_back(
      {"Button", L"确定", IDOK, 0, shown | BS_DEFPUSHBUTTON | WS_TABSTOP, {width - 98, height + 29, 50, 14}});
  sheet.controls.push_back(
      {"Button", L"取消", IDCANCEL, 0, shown | WS_TABSTOP, {width - 42, height + 29, 50, 14}});
  return RunFrom(sheet);
}

BOOL CPropertySheet::OnInitDialog() {
  auto* tabs = static_cast<CTabCtrl*>(GetDlgItem(kTabs));
  for (int i = 0; i < GetPageCount(); i++) tabs->InsertItem(i, CaptionOf(pages_[i]));
  const int first = std::clamp(std::exchange(active_, -1), 0, std::max(0, GetPageCount() - 1));
  return Show(first);
}

// Makes the page when it was not there yet; a page that refuses leaves the old one in front.
bool CPropertySheet::Show(int index) {
  CPropertyPage* page = GetPage(index);
  auto* tabs = static_cast<CTabCtrl*>(GetDlgItem(kTabs));
  if (!page || !tabs) return false;
  if (!page->GetSafeHwnd()) {
    const DialogTemplate* layout = NeedDialogTemplate(page->GetTemplateId());
    if (!layout) return false;
    DialogTemplate child = *layout;
    child.style =
        (child.style & ~(WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_THICKFRAME | WS_VISIBLE)) | WS_CHILD;
    if (!page->CreateFrom(child, this)) return false;
    CRect area, own;
    tabs->GetWindowRect(area);
    ScreenToClient(area);
    tabs->AdjustRect(FALSE, area);
    page->GetClientRect(own);
    page->MoveWindow(CRect(area.TopLeft(), own.Size()));
  }
  if (!page->OnSetActive()) {
    tabs->SetCurSel(active_);
    return false;
  }
  if (CPropertyPage* old = GetActivePage(); old && old != page) old->ShowWindow(SW_HIDE);
  active_ = index;
  tabs->SetCurSel(index);
  page->ShowWindow(SW_SHOW);
  return true;
}

BOOL CPropertySheet::SetActivePage(int index) {
  if (!GetSafeHwnd()) {
    active_ = index;
    return TRUE;
  }
  if (index == active_) return TRUE;
  CPropertyPage* old = GetActivePage();
  if (old && old->GetSafeHwnd() && !old->OnKillActive()) {
    static_cast<CTabCtrl*>(GetDlgItem(kTabs))->SetCurSel(active_);
    return FALSE;
  }
  return Show(index);
}
BOOL CPropertySheet::SetActivePage(CPropertyPage* page) {
  return SetActivePage(static_cast<int>(std::find(pages_.begin(), pages_.end(), page) - pages_.begin()));
}
void CPropertySheet::OnTab(NMHDR*, LRESULT*) {
  SetActivePage(static_cast<CTabCtrl*>(GetDlgItem(kTabs))->GetCurSel());
}

BOOL CPropertySheet::PressButton(int button) {
  const int id = button == PSBTN_OK ? IDOK : button == PSBTN_CANCEL ? IDCANCEL : 0;
  if (id) SendMessage(WM_COMMAND, static_cast<WPARAM>(id));
  return id != 0;
}

void CPropertySheet::OnOK() {
  CPropertyPage* page = GetActivePage();
  if (page && page->GetSafeHwnd() && !page->OnKillActive()) return;
  for (CPropertyPage* each : pages_)  // only pages that were made have data
    if (each->GetSafeHwnd() && !each->OnApply()) return;
  EndDialog(IDOK);
}
