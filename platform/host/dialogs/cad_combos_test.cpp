// Colours in a combo box.
#include "platform/host/dialogs/cad_combos.h"

#include <gtest/gtest.h>

#include "platform/windows/dialogs/dialog.h"
#include "testing/dialog_script.h"

// Drives the colour box on a dialog through scripted steps: a colour selected twice is listed
// once, and a palette that is closed keeps the old choice.
TEST(ColourCombo, AddsWhatIsMissingAndAsksForOthers) {
  TestResources resources(
      "7 DIALOGEX 0, 0, 120, 60\nSTYLE WS_POPUP | WS_CAPTION\nBEGIN\n  COMBOBOX 18, 4, 4, 90, 90, "
      "CBS_DROPDOWNLIST\nEND");
  TestEditor editor;
  CDialog dialog;
  ASSERT_TRUE(dialog.Create(7));
  dialog.ShowWindow(SW_SHOW);
  CAcUiColorComboBox combo;
  ASSERT_TRUE(combo.SubclassDlgItem(18, &dialog));
  EXPECT_EQ(combo.GetCurColorIndex(), -1);
  combo.SelectColorIndex(3);
  const int count = combo.GetCount();
  combo.SelectColorIndex(30);
  combo.SelectColorIndex(30);
  EXPECT_EQ(combo.GetCount(), count + 1);
  EXPECT_EQ(combo.GetCurColorIndex(), 30);
  // One step for each opening of the palette. The second clicks column 24 / 16 = 1 in row 40 / 16
  // = 2, which is colour 33.
  editor.steps = {[] { WORK(L"255", L"close"); }, [] { WORK(L"255", L"click 10 24,40"); }};
  WORK(L"7", L"choose 18 \"选择颜色...\"");
  EXPECT_EQ(combo.GetCurColorIndex(), 30);
  WORK(L"7", L"choose 18 \"选择颜色...\"");
  EXPECT_EQ(combo.GetCurColorIndex(), 33);
}
