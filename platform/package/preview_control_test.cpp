// The preview shows what was added to it, in its field.
#include "platform/package/preview_control.h"

#include <gtest/gtest.h>

#include "platform/host/drawing/database.h"
#include "platform/host/entities/lines.h"
#include "platform/windows/dialogs/dialog.h"
#include "platform/windows/painting/device_context.h"
#include "testing/dialog_script.h"

// Paints a red square from a scratch drawing into a static control and reads dots back from the
// screen. The control must be subclassed before init succeeds, and the block is added before the
// window is shown.
TEST(PreviewControl, ShowsTheBlocksThatWereAdded) {
  TestResources resources(R"(
100 DIALOGEX 0, 0, 200, 150
STYLE WS_POPUP | WS_CAPTION
FONT 9, "宋体", 0, 0, 134
BEGIN
  LTEXT "", 1024, 10, 10, 100, 50
END
)");
  TestEditor editor;
  CDialog dialog;
  CGsPreviewCtrl preview;
  EXPECT_FALSE(preview.init(1));
  ASSERT_TRUE(dialog.Create(100));
  ASSERT_TRUE(preview.SubclassDlgItem(1024, &dialog));
  ASSERT_TRUE(preview.init(1));

  AcDbDatabase scratch(true, true);
  ObjectGuard<AcDbBlockTableRecord> block(scratch.ModelSpaceId(), AcDb::kForWrite);
  auto* area = new AcDbSolid({100, 100, 0}, {200, 100, 0}, {100, 200, 0}, {200, 200, 0});
  area->setColorIndex(1);
  block->appendAcDbEntity(area);
  area->close();
  // The field spans x from 100 to 300 around the target; the square spans 100 to 200 and so fills
  // its left half.
  preview.view()->setView({200, 150, 1}, {200, 150, 0}, AcGeVector3d::kYAxis, 200, 100);
  preview.view()->add(block, preview.model());
  // Needed because setView and add do not repaint.
  preview.Invalidate();
  dialog.ShowWindow(SW_SHOW);
  PumpWindows(false);

  CClientDC seen(&preview);
  CRect client;
  preview.GetClientRect(client);
  const int middle = client.Height() / 2;
  EXPECT_EQ(seen.GetPixel(client.Width() / 4, middle), RGB(255, 0, 0));
  EXPECT_EQ(seen.GetPixel(client.Width() * 3 / 4, middle), RGB(0, 0, 0));

  // Invalidates by itself, so pumping is enough to see the empty field.
  preview.clearAll();
  PumpWindows(false);
  EXPECT_EQ(seen.GetPixel(client.Width() / 4, middle), RGB(0, 0, 0));
}
