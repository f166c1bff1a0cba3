// An upright bar in a dialog that the user drags sideways: the controls at its left and at its right share
// the room.
#pragma once

#include <utility>

#include "platform/windows/base/collections.h"
#include "platform/windows/window/window.h"

class CxSplitterWnd : public CWnd {
  DECLARE_DYNAMIC(CxSplitterWnd)
 public:
  // Message to the dialog after a drag. wParam: by how many pixels to the right, lParam: the bar's id.
  static constexpr UINT barMoved = 2024;

  BOOL BindWithControl(CWnd* dialog, UINT id);  // a static of the dialog becomes the bar
  void SetMinWidth(int left, int right) { minimumLeft_ = left, minimumRight_ = right; }
  BOOL AttachAsLeftPane(UINT id);
  BOOL AttachAsRightPane(UINT id);
  void RecalcLayout();  // the controls reach from their outer edges to the bar

 protected:
  BOOL OnSetCursor(CWnd* window, UINT hit, UINT message);
  void OnLButtonDown(UINT flags, CPoint point);
  DECLARE_MESSAGE_MAP()

 private:
  std::pair<int, int> Room() const;           // least left and greatest right edge of the bar, on the screen
  int FollowPointer(CPoint grip, CRect bar);  // how far the user drags it
  void MoveBy(int offset);

  CWnd* dialog_ = nullptr;
  CDWordArray left_, right_;  // ids of controls
  int minimumLeft_ = 10, minimumRight_ = 10;
};
