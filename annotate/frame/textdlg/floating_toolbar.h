// A small child window with one toolbar of special characters and a close label, for the layout of a dialog.
#pragma once

#include <memory>

#include "annotate/frame/textdlg/image_toolbar.h"
#include "platform/package/modeless_dialog.h"

// Sent to the dialog that contains it.
inline constexpr UINT WM_FLOATBAR_CLOSED = WM_USER + 1004;   // by its close label
inline constexpr UINT WM_FLOATBAR_COMMAND = WM_USER + 1005;  // wParam: pointer to the UINT id of the button

// Its owner creates it from template 1235, moves it to its place in the size that it has computed, and shows
// it (OpenFloatToolBar).
class CFloatToolBar : public CModelessDialog {
  DECLARE_DYNAMIC(CFloatToolBar)
 public:
  CFloatToolBar(UINT toolBarId, CWnd* parent);  // 1266 or 1270
  int IsClosed() const { return m_bClosed; }    // by the user
  void SetClosed(int closed) { m_bClosed = closed; }
  double GetWidth() const { return m_dWidth; }
  double GetHeight() const { return m_dHeight; }

 protected:
  BOOL OnInitDialog() override;
  void OnCancel() override;
  void OnClickClose();
  void OnToolBarButton(UINT id);
  BOOL OnToolTipText(UINT id, NMHDR* question, LRESULT* result);
  DECLARE_MESSAGE_MAP()

 private:
  void CreateToolBar();

  const UINT m_nToolBarId;
  CImageToolBar m_wndToolBar;
  int m_bClosed = 0;
  double m_dWidth = 0, m_dHeight = 0;
};

// A new toolbar, shown in the dialog with its corner at that of a control. null: it could not be made.
std::unique_ptr<CFloatToolBar> OpenFloatToolBar(CWnd* dialog, UINT toolBarId, int placeHolderId);
