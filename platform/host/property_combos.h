// Combo boxes for colours and for the line types of the drawing. Both fill themselves when a dialog binds
// them.
#pragma once

#include "platform/windows/controls.h"

class CAcUiColorComboBox : public CComboBox {
  DECLARE_DYNAMIC(CAcUiColorComboBox)
 public:
  int GetColorIndex() const;             // of the current item: 256 ByLayer, 0 ByBlock; -1: none
  int FindColorIndex(int colour) const;  // place of its item, -1: none
  // Selects the colour's item; one that is not there joins the recent ones first.
  void SelectColorIndex(int colour);
  void SetByBlockColor(int colour);  // what the swatch of ByBlock shows; 0: none
  void DrawItem(DRAWITEMSTRUCT* item) override;

 protected:
  void PreSubclassWindow() override;
  virtual void OnComboBoxInit();

 private:
  int byBlock_ = 0;
};

class CAcUiLineTypeComboBox : public CComboBox {
  DECLARE_DYNAMIC(CAcUiLineTypeComboBox)
 public:
  void DrawItem(DRAWITEMSTRUCT* item) override;

 protected:
  void PreSubclassWindow() override;
  virtual void OnComboBoxInit();  // in the order of the drawing's table
  virtual BOOL OnSelectOther(BOOL isCurrent, int selected,
                             int& chosen);  // FALSE: there are no others to load
};
