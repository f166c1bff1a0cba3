// Which text styles a list shows in red.
#include "annotate/text/entry/fonts.h"

#include "annotate/frame/dialogs.h"
#include "annotate/text/entry/style_combo.h"
#include "platform/host/dialogs/cad_dialog.h"
#include "platform/host/drawing/tables.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "platform/windows/painting/device_context.h"
#include "testing/module_test.h"

// Gives one text style different fonts and checks both the verdict of LacksFonts and the colour in
// which a style list paints the name. The colour is found by showing a real dialog and reading
// pixels off the screen. The order of the checks matters: the first ones need the state before any
// scan, the later ones the lists that ScanFonts leaves behind.
class Fonts : public ModuleTest {
 protected:
  static void SetFonts(const wchar_t* face, const wchar_t* shapeFont, const wchar_t* bigFont) {
    const ObjectGuard<AcDbTextStyleTableRecord> style(InitTextStyle(kTextPlain), AcDb::kForWrite);
    style->setFont(face, false, false, 0, 0);
    // FontsOfStyle looks at the typeface first, so the files matter only when it is empty.
    if (*face) return;
    style->setFileName(shapeFont);
    style->setBigFontFileName(bigFont);
  }
  static bool Lacks(const wchar_t* face, const wchar_t* shapeFont, const wchar_t* bigFont) {
    SetFonts(face, shapeFont, bigFont);
    return LacksFonts(FontsOfStyle(InitTextStyle(kTextPlain)));
  }
  // Whether a list paints the style so.
  static bool IsRed() {
    CDialog dialog;
    {
      // In force only while the dialog is created from its template.
      const ModuleResources resources;
      dialog.Create(1005, MainFrame());
    }
    CCustomComboBox styles;
    styles.SubclassDlgItem(52084, &dialog);
    styles.SetCurSel(styles.AddString(GetTextStyleName(kTextPlain)));
    dialog.ShowWindow(SW_SHOW);
    // Takes the focus off the list, whose highlight could hide the colour of the text.
    dialog.GetDlgItem(1)->SetFocus();
    CRect place;
    styles.GetWindowRect(place);
    dialog.ScreenToClient(place);
    // The list must have painted itself before its pixels are read.
    PumpWindows(false);
    CClientDC dc(&dialog);
    for (int x = place.left + 4; x < place.right - 20; x++) {
      const COLORREF seen = dc.GetPixel(x, place.CenterPoint().y);
      // Black, white and grey have equal parts of red and green; pure red has 255 against 0.
      if (GetRValue(seen) > GetGValue(seen) + 50) return true;
    }
    return false;
  }
};

TEST_F(Fonts, OfAStyleAreMissedOnceTheMachineWasScanned) {
  EXPECT_FALSE(Lacks(L"不存在", L"", L""));
  EXPECT_FALSE(IsRed());
  CClientDC dc(MainFrame());
  EXPECT_EQ(ScanFonts(&dc).shapeFonts, std::vector<CString>{L"VEK"});
  EXPECT_TRUE(Lacks(L"不存在", L"", L""));
  EXPECT_TRUE(IsRed());
  EXPECT_FALSE(Lacks(L"宋体", L"", L""));
  // The file stands for 宋体 by the table in FaceInFile.
  EXPECT_FALSE(Lacks(L"", L"simsun.ttf", L""));
  EXPECT_TRUE(Lacks(L"", L"missing.ttf", L""));
  // Folder, ending and small letters drop out, which leaves VEK and HZTXT.
  EXPECT_FALSE(Lacks(L"", L"fonts\\vek.shx", L"hztxt"));
  EXPECT_FALSE(IsRed());
  EXPECT_TRUE(Lacks(L"", L"vek", L""));
  // hztxt is a big font and not in the list of shape fonts, where the first name is looked up.
  EXPECT_TRUE(Lacks(L"", L"hztxt", L"hztxt"));
}
