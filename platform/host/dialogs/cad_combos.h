// Combo boxes that show what the drawing has: line types and colours.
#pragma once

#include "platform/windows/controls/controls.h"

// Filled when it takes its control: ByLayer and ByBlock, then the drawing's line types but those of
// references.
class CAcUiLineTypeComboBox : public CComboBox {
  DECLARE_DYNAMIC(CAcUiLineTypeComboBox)
 public:
  void PreSubclassWindow() override { OnComboBoxInit(); }

 protected:
  virtual void OnComboBoxInit();
};

inline constexpr int kColourDialog =
    255;  // the dialog with all colours, for scripts: colour n lies in cell n of 16 a row

// Colours by index: 256 by layer, 0 by block, 1 to 7, those used recently, and the choice of any other.
class CAcUiColorComboBox : public CComboBox {
  DECLARE_DYNAMIC(CAcUiColorComboBox)
 public:
  void PreSubclassWindow() override;
  int GetCurColorIndex() const;          // -1: none is selected
  int FindColorIndex(int colour) const;  // its item, -1 when it is not listed
  int AddRecentColor(int colour);        // its item; listed already or not
  void SelectColorIndex(int colour);     // added when missing
  void SetByBlockColor(int colour);      // what the swatch of colour 0 shows
  void DrawItem(DRAWITEMSTRUCT* item) override;

 protected:
  BOOL OnChosen();
  DECLARE_MESSAGE_MAP()

 private:
  int selected_ = -1, byBlock_ = 7;
};
