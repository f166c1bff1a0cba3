// Layers take the line types of the package's file by their names.
#include "platform/host/drawing/tables.h"
#include "testing/drawing_test.h"

using LinetypeSourceTest = DrawingTest;

TEST_F(LinetypeSourceTest, LayersLoadWhatTheyName) {
  Run(L"run LAYER M AXIS L DOTE . .");
  const auto& drawing = *acDocManager->curDocument()->database();
  const auto* const layer = AcDbLayerTableRecord::cast(LiveObject(drawing.FindLayer(L"AXIS")));
  ASSERT_TRUE(layer);
  EXPECT_FALSE(layer->linetypeObjectId().isNull());
  EXPECT_EQ(layer->linetypeObjectId(), drawing.FindLinetype(L"DOTE"));
  Run(L"run LAYER L NOSUCH\nrefused 没有线型 NOSUCH\nenter\nenter");
}
