// A list of text styles that shows those in red whose fonts the machine lacks. Its template entry has the
// style CBS_OWNERDRAWFIXED. Other items are black.
#pragma once

#include "platform/windows/controls/controls.h"

class CCustomComboBox : public CComboBox {
  DECLARE_DYNAMIC(CCustomComboBox)
 public:
  void DrawItem(DRAWITEMSTRUCT* item) override;
  void MeasureItem(MEASUREITEMSTRUCT* item) override;
};
