// A list that scrolls sideways as far as its widest item.
#pragma once

#include "platform/windows/controls/controls.h"

class CIHListBox : public CListBox {
  DECLARE_DYNAMIC(CIHListBox)
 public:
  int AddString(const wchar_t* text);  // index of the new item
  void UpdateHorizontalExtent();
};
