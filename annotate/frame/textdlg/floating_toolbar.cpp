// Dialog 1235: a toolbar in the layout of another dialog.
#include "annotate/frame/textdlg/floating_toolbar.h"

#include "annotate/frame/dialogs.h"
#include "annotate/frame/textdlg/character_toolbar.h"
#include "platform/package/utility.h"
#include "platform/windows/window/window_place.h"

IMPLEMENT_DYNAMIC(CFloatToolBar, CModelessDialog)

namespace {

enum Control : int { kClose = 1434, kFrame = 1460 };

}  // namespace

BEGIN_MESSAGE_MAP(CFloatToolBar, CModelessDialog)
ON_STN_CLICKED(kClose, &CFloatToolBar::OnClickClose)
ON_COMMAND_RANGE(32837, 32901, &CFloatToolBar::OnToolBarButton)
ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, &CFloatToolBar::OnToolTipText)
END_MESSAGE_MAP()

CFloatToolBar::CFloatToolBar(UINT toolBarId, CWnd* parent)
    : CModelessDialog(1235, parent), m_nToolBarId(toolBarId) {}

BOOL CFloatToolBar::OnInitDialog() {
  const ModuleResources resources;
  CModelessDialog::OnInitDialog();
  CreateToolBar();

  const double zoom = LumUtility::GetXInchZoom();
  const bool usualScreen = CClientDC(this).GetDeviceCaps(LOGPIXELSX) == 96;
  const int length = GetToolBarLength(m_wndToolBar);
  CRect bar;
  m_wndToolBar.GetWindowRect(bar);
  m_dWidth = static_cast<int>(length + 24 * zoom);
  m_dHeight = static_cast<int>(bar.Height() + (usualScreen ? 3 : 9) * zoom);
  const CSize size(static_cast<int>(m_dWidth), static_cast<int>(m_dHeight));
  SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);

  GetDlgItem(kFrame)->MoveWindow(0, 0, size.cx, size.cy);
  // It ends before the close label, which it would cover.
  const int margin = static_cast<int>(3 * zoom);
  m_wndToolBar.MoveWindow(margin, 0, length, size.cy - margin);
  GetDlgItem(kClose)->SetWindowPos(nullptr, static_cast<int>(size.cx - 15 * zoom), margin, 0, 0,
                                   SWP_NOSIZE | SWP_NOZORDER | SWP_NOACTIVATE);
  return TRUE;
}

void CFloatToolBar::CreateToolBar() {
  const double zoom = LumUtility::GetXInchZoom();
  const bool made = m_wndToolBar.CreateEx(this, TBSTYLE_FLAT,
                                          WS_CHILD | WS_VISIBLE | CBRS_TOP | CBRS_GRIPPER | CBRS_TOOLTIPS |
                                              CBRS_FLYBY | CBRS_SIZE_DYNAMIC) &&
                    m_wndToolBar.LoadToolBar(m_nToolBarId);
  if (!made) EndDialog(IDCANCEL);
  SIZE size{static_cast<int>(13 * zoom), static_cast<int>(15 * LumUtility::GetYInchZoom())};
  if (zoom > 1.0) size.cy = static_cast<int>(size.cy + LumUtility::GetYInchZoom());
  m_wndToolBar.SetSizes(size, size);
  m_wndToolBar.LoadImages(m_nToolBarId == 1266 ? 1268 : 1269);
  RepositionBars(this);
}

void CFloatToolBar::OnToolBarButton(UINT id) {
  GetParent()->SendMessage(WM_FLOATBAR_COMMAND, reinterpret_cast<WPARAM>(&id));
}

void CFloatToolBar::OnClickClose() {
  m_bClosed = 1;
  GetParent()->SendMessage(WM_FLOATBAR_CLOSED);
  EndDialog(IDOK);
}

// Escape belongs to the dialog around it.
void CFloatToolBar::OnCancel() {}

BOOL CFloatToolBar::OnToolTipText(UINT, NMHDR* question, LRESULT* result) {
  return GiveTipText(question, result);
}

std::unique_ptr<CFloatToolBar> OpenFloatToolBar(CWnd* dialog, UINT toolBarId, int placeHolderId) {
  const ModuleResources resources;
  auto bar = std::make_unique<CFloatToolBar>(toolBarId, MainFrame());
  if (!bar->Create(1235, dialog)) return nullptr;
  const CRect place = PlaceInParent(*dialog->GetDlgItem(placeHolderId));
  bar->MoveWindow(place.left, place.top, static_cast<int>(bar->GetWidth()),
                  static_cast<int>(bar->GetHeight()));
  bar->ShowWindow(SW_SHOW);
  return bar;
}
