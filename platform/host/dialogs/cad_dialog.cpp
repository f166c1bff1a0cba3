// Dialogs beside the drawing: stepping aside for prompts, values of the user, tab pages.
#include "platform/host/dialogs/cad_dialog.h"

#include <utility>

#include "platform/windows/base/crt.h"
#include "platform/windows/files/registry.h"
#include "platform/windows/window/drawing_link.h"

// Lets dialogs share the screen with prompts, keeps their place between uses and holds tab pages
// in step with their tabs. A handler that prompts does so between BeginEditorCommand and
// CompleteEditorCommand or CancelEditorCommand. OnDestroy stores the corner under the dialog's
// name and OnInitDialog reads it back. Tab changes by the user come through OnNotify, those by
// code through SetCurSel; both end in ShowPage, where shown_ tells which page to hide.
IMPLEMENT_DYNAMIC(CAdUiBaseDialog, CDialog)
IMPLEMENT_DYNAMIC(CAdUiDialog, CAdUiBaseDialog)
IMPLEMENT_DYNAMIC(CAcUiDialog, CAdUiDialog)
IMPLEMENT_DYNAMIC(CAcUiTabChildDialog, CAcUiDialog)
IMPLEMENT_DYNAMIC(CAcUiTab, CTabCtrl)
IMPLEMENT_DYNAMIC(CAcUiTabMainDialog, CAcUiDialog)

void CAdUiBaseDialog::OnOK() {
  DrawingLink* link = GetDrawingLink();
  // Only a modeless dialog beside a waiting prompt stays open; the others end as usual.
  if (IsModal() || !link || !link->IsWaiting()) {
    CDialog::OnOK();
    return;
  }
  // A text typed and closed by Enter shows in the drawing at once; the dialog stays beside it.
  if (UpdateData(TRUE)) ActivateDrawing(true);
}

void CAdUiBaseDialog::BeginEditorCommand() {
  StepAside();
}
void CAdUiBaseDialog::CompleteEditorCommand(BOOL restore) {
  ComeBack(restore);
}
void CAdUiBaseDialog::CancelEditorCommand() {
  ComeBack(false);
  EndDialog(IDCANCEL);
}

BEGIN_MESSAGE_MAP(CAdUiDialog, CAdUiBaseDialog)
ON_WM_DESTROY()
END_MESSAGE_MAP()

static TRegProperty DialogValues(const CString& name) {
  return TRegProperty(CString(kRegistryLocation) + L"\\Dialogs", name);
}
void CAdUiDialog::GetDialogName(CString& name) const {
  name = name_.IsEmpty() ? CString(GetRuntimeClass()->m_lpszClassName) : name_;
}
BOOL CAdUiDialog::GetDialogData(const wchar_t* key, CString& value) const {
  CString name;
  GetDialogName(name);
  return DialogValues(name).GetValue(key, value);
}
BOOL CAdUiDialog::SetDialogData(const wchar_t* key, const wchar_t* value) {
  CString name;
  GetDialogName(name);
  return DialogValues(name).SetValue(key, value);
}

// The dialog opens where the user left it.
BOOL CAdUiDialog::OnInitDialog() {
  CString x, y;
  // Child dialogs are left out, since tab pages get their place from AddTab.
  if (!(GetStyle() & WS_CHILD) && persistent_ && GetDialogData(L"X", x) && GetDialogData(L"Y", y)) {
    CRect frame, own;
    MainFrame()->GetWindowRect(frame);
    GetWindowRect(own);
    const CPoint corner(_wtoi(x), _wtoi(y));
    // A stored corner outside the present main frame is ignored, and the dialog keeps its default
    // place.
    if (frame.PtInRect(corner)) MoveWindow(CRect(corner, own.Size()));
  }
  return CAdUiBaseDialog::OnInitDialog();
}
void CAdUiDialog::OnDestroy() {
  // Stored only after the user dragged it, and before the base class is told, while the window
  // still has its rectangle.
  if (persistent_ && WasDragged()) {
    CRect now;
    GetWindowRect(now);
    CString value = Formatted(L"%d", now.left);
    SetDialogData(L"X", value);
    value.Format(L"%d", now.top);
    SetDialogData(L"Y", value);
  }
  CAdUiBaseDialog::OnDestroy();
}

int CAcUiTab::AddTab(int index, const wchar_t* caption, UINT templateId, CAcUiTabChildDialog* page) {
  CWnd* dialog = GetParent();
  if (!page || !dialog) return -1;
  page->main_ = dynamic_cast<CAcUiTabMainDialog*>(dialog);  // known before the page fills itself
  // The page joins the list only after its window exists, so a failure here leaves neither a tab
  // nor an entry.
  if (!page->Create(templateId, dialog)) return -1;
  CRect area;
  GetWindowRect(area);
  // The page is a child of the dialog, not of the tab control, so the area is needed in the
  // dialog's coordinates.
  dialog->ScreenToClient(area);
  AdjustRect(FALSE, area);
  CRect own;
  page->GetClientRect(own);
  page->MoveWindow(CRect(area.TopLeft(), own.Size()));
  // InsertItem tells where the tab really went; using that index keeps pages_ and the tabs
  // numbered alike.
  index = InsertItem(index, caption);
  pages_.insert(pages_.begin() + index, page);
  // A tab put at or before the shown one pushes it on: with page 0 shown, an insertion at 0 makes
  // it page 1.
  if (shown_ >= index) shown_++;
  ShowPage(GetCurSel());
  return index;
}

CAcUiTabChildDialog* CAcUiTab::GetTabPage(int index) const {
  return index >= 0 && index < static_cast<int>(pages_.size()) ? pages_[index] : nullptr;
}

void CAcUiTab::ShowPage(int index) {
  if (index == shown_) return;
  // shown_ is changed before the pages are told, so a call for the same index from OnTabActivation
  // returns at once.
  CAcUiTabChildDialog* old = GetTabPage(std::exchange(shown_, index));
  if (old) {
    old->ShowWindow(SW_HIDE);
    old->OnTabActivation(FALSE);
  }
  if (CAcUiTabChildDialog* page = GetTabPage(index)) {
    page->ShowWindow(SW_SHOW);
    page->OnTabActivation(TRUE);
  }
}

int CAcUiTab::SetCurSel(int index) {
  const int old = CTabCtrl::SetCurSel(index);
  // The control sends no notice when code selects a tab, so the page is changed here.
  ShowPage(GetCurSel());
  return old;
}

int CAcUiTabMainDialog::AddTab(int index, const wchar_t* caption, UINT templateId,
                               CAcUiTabChildDialog* page) {
  return tab_ ? tab_->AddTab(index, caption, templateId, page) : -1;
}

BOOL CAcUiTabMainDialog::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) {
  const auto* header = reinterpret_cast<NMHDR*>(lParam);
  if (tab_ && header->hwndFrom == tab_ && header->code == TCN_SELCHANGING) {
    // A TRUE result keeps the tab control on its tab. Without a page, or with one that agrees, the
    // notice goes on to the base class.
    CAcUiTabChildDialog* page = GetActivePage();
    *result = page && !page->OnTabChanging();
    if (*result) return TRUE;
  }
  if (tab_ && header->hwndFrom == tab_ && header->code == TCN_SELCHANGE) tab_->ShowPage(tab_->GetCurSel());
  return CAcUiDialog::OnNotify(wParam, lParam, result);
}

CWnd* acedGetAcadFrame() {
  return MainFrame();
}
CWnd* acedGetAcadDwgView() {
  return DrawingView();
}
HWND adsw_acadMainWnd() {
  return MainFrame();
}
