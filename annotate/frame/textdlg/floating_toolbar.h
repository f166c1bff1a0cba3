// A small child window with one toolbar of special characters and a close label, for the layout of a dialog.
#pragma once

#include "annotate/frame/textdlg/image_toolbar.h"
#include "platform/package/modeless_dialog.h"

// Sent to the dialog that contains it.
inline constexpr UINT WM_FLOATBAR_CLOSED = WM_USER + 1004;  // by its close label
inline constexpr UINT WM_FLOATBAR_COMMAND =
    WM_USER + 1005;  // wParam: pointer to the UINT id of the button clicked

// The owner creates it from template 1235, moves it to its place in the size it has computed, and shows it.
class CFloatToolBar : public CModelessDialog {
  DECLARE_DYNAMIC(CFloatToolBar)
 public:
  CFloatToolBar(UINT toolBarId, CWnd* parent);  // 1266 or 1270
  int IsClosed() const { return m_bClosed; }    // the user closed it
  void SetClosed(int closed) { m_bClosed = closed; }
  double GetWidth() const { return m_dWidth; }
  double GetHeight() const { return m_dHeight; }

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnCancel() override;
  void OnClickClose();
  void OnToolBarButton(UINT id);
  BOOL OnToolTipText(UINT id, NMHDR* question, LRESULT* result);
  DECLARE_MESSAGE_MAP()

 private:
  void CreateToolBar();
  void LayOut();

  CButton m_btnClose;
  const UINT m_nToolBarId;
  CImageToolBar m_wndToolBar;
  int m_bClosed = 0;
  double m_dWidth = 0, m_dHeight = 0;
};
