// One height for many texts.
#include <gtest/gtest.h>

#include "platform/host/drawing/tables.h"
#include "platform/host/entities/block_reference.h"
#include "platform/kernel/entities/symbol/trade_label.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/layers.h"
#include "platform/windows/dialogs/dialog_driver.h"
#include "testing/module_test.h"

// Runs the command through scripted input and reads the heights back from the entities. One test
// sends texts, labels and a block with attributes through it, then repeats this with layer 0
// locked and with a height above the limit. The other changes the print scale between runs to see
// when texts take it over.
class EqualTextHeight : public ModuleTest {};

TEST_F(EqualTextHeight, CountsForAllKindsOfTexts) {
  Run(L"run SYMBOL VEK_TEXT location=0,0 text=A .\n"
      L"run SYMBOL VEK_MTEXT location=0,3000 text=B height=5 lineSpace=2 .\n"
      L"run SYMBOL VEK_ARROW location=0,0 text1=C .\nrun TEXT 0,6000 350 0 D\n"
      L"run TRADELABEL VEK_PIPE 0,9000 E 5 0\nrun TRADELABEL VEK_WIREDIM 3000,9000 F 5 0");
  // The tag n in small letters must still be found as the number; M must be left alone.
  for (const auto& [tag, x] : {std::pair{L"n", 0}, {L"M", 1000}}) {
    auto* const definition = new AcDbAttributeDefinition({double(x), 12000, 0}, L"1", tag, L"");
    definition->setHeight(350);
    VekExport::AddToCurrentSpace(definition);
  }
  Run(L"run BLOCK NO 0,12000 L 50,12100 .\nrun INSERT NO 0,12000 . . 7 8\nrun TEqualTextHeight ALL . 7");
  EXPECT_EQ(EntitiesOf<TDbText>().at(0)->GetHeight(kPaper), 7);
  const auto* const lines = EntitiesOf<TDbMText>().at(0);
  EXPECT_EQ(lines->GetHeight(kPaper), 7);
  // The gap was 2 at height 5, and 2 / 5 * 7 is 2.8 only up to rounding.
  EXPECT_NEAR(lines->GetLineSpace(kPaper), 2.8, 1e-9);
  EXPECT_EQ(EntitiesOf<TradeLabel>().at(0)->m_dTextHeight, 7);
  // Both labels were given 7, but this kind holds its height in drawing units, at 1:100.
  EXPECT_EQ(EntitiesOf<TradeLabel>().at(1)->m_dTextHeight, 700);
  // The number of a block; its other attributes keep their height.
  const auto heightOf = [](const wchar_t* tag) {
    for (const auto* attribute : EntitiesOf<AcDbBlockReference>().at(0)->Attributes())
      if (CString(attribute->tag()) == tag) return attribute->height();
    // No height in use, so a missing tag fails the comparison.
    return 0.0;
  };
  EXPECT_EQ(heightOf(L"n"), 700);
  EXPECT_EQ(heightOf(L"M"), 350);
  // Numbers on a locked layer 0 too, and it is locked again.
  const auto* const reference = EntitiesOf<AcDbBlockReference>().at(0);
  // The first false keeps the attributes on layer 0, so the lock below holds for them but not for
  // their block.
  ObjectGuard<AcDbEntity>(reference->objectId(), AcDb::kForWrite)->setLayer(InitLayer(L"X", 1), false, false);
  Run(L"run LAYER LOck 0 .\nrun TEqualTextHeight ALL . 5");
  EXPECT_EQ(heightOf(L"n"), 500);
  const ObjectGuard<AcDbLayerTableRecord> layer(InitLayer(L"0", 1), AcDb::kForRead);
  EXPECT_TRUE(layer->isLocked());
  // 20.5 is above the limit of 20: the message box is answered and the texts keep their 5 mm.
  Run(L"run TEqualTextHeight ALL . 20.5\nbox 1");
  EXPECT_EQ(EntitiesOf<TDbText>().at(0)->GetHeight(kPaper), 5);
}

TEST_F(EqualTextHeight, FollowsThePrintScaleUnlessItChangesADetailWithThePlan) {
  const CString text = L"run SYMBOL VEK_TEXT location=0,0 text=A .\n";
  Run(text + L"set PRINTSCALE 50\nrun TEqualTextHeight ALL . 7");
  EXPECT_EQ(EntitiesOf<TDbText>().at(0)->GetHeight(kDrawn), 350);
  // The first text still has scale 50 and the new one has 100, so neither is changed: 5 mm is
  // drawn as 250 and as 500.
  Run(L"set PRINTSCALE 100\n" + text + L"run TEqualTextHeight ALL . 5");
  EXPECT_EQ(EntitiesOf<TDbText>().at(0)->GetHeight(kDrawn), 250);
  EXPECT_EQ(EntitiesOf<TDbText>().at(1)->GetHeight(kDrawn), 500);
}
