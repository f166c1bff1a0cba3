// Layers that are off or frozen, and blocks within blocks.
#include "platform/host/drawing/shown.h"

#include "platform/host/drawing/tables.h"
#include "testing/drawing_test.h"

// Builds drawings by commands, hides layers in them and compares what remains by the layer names
// of the shapes, joined in drawing order. Each case starts a new drawing, so that no layer state
// carries over, and takes the newest entity as the reference to look at.
static CString LayersOf(const Picture& picture) {
  CString layers;
  for (const auto& shape : picture.shapes)
    layers += AcDbLayerTableRecord::cast(LiveObject(shape.layer))->Name() + L" ";
  return layers.TrimRight();
}

TEST_F(DrawingTest, FrozenBlocksGoAsAWholeAndOthersPieceByPiece) {
  // The chair has a SOFA line and one on layer 0, which takes the FURN of its reference. The room
  // adds a WALL line and is inserted on XREF. Layer 0 is current at the end, so none of the layers
  // changed below is.
  const wchar_t* const room =
      L"run LAYER M SOFA .\nrun LINE 0,0 100,0 .\nrun LAYER S 0 .\nrun LINE 0,50 100,50 .\n"
      L"run BLOCK CHAIR 0,0 ALL .\nrun LAYER M FURN .\nrun INSERT CHAIR 0,0 1 0\n"
      L"run LAYER M WALL .\nrun LINE 0,90 100,90 .\nrun BLOCK ROOM 0,0 ALL .\n"
      L"run LAYER M XREF .\nrun INSERT ROOM 0,0 1 0\nrun LAYER S 0 .\n";
  // Freezing FURN takes the whole chair with its SOFA line, but turning it off takes only the
  // piece on FURN.
  const struct {
    const wchar_t* change;
    const wchar_t* shown;     // "": not at all
    const wchar_t* byLayers;  // what others may have who know the layers
  } cases[] = {
      {L"", L"SOFA FURN WALL", L"SOFA FURN WALL"},         {L"F FURN", L"WALL", L"FURN WALL"},
      {L"OFF FURN", L"SOFA WALL", L"SOFA FURN WALL"},      {L"F SOFA", L"FURN WALL", L"SOFA FURN WALL"},
      {L"OFF XREF", L"SOFA FURN WALL", L"SOFA FURN WALL"}, {L"F XREF", L"", L""}};
  for (const auto& c : cases) {
    acDocManager->New();
    Run(room + (*c.change ? CString(L"run LAYER ") + c.change + L" ." : CString()));
    const auto& reference = *AcDbEntity::cast(LiveObject(Entities().back()));
    Picture room, all;
    EXPECT_EQ(IsShown(reference), *c.shown != 0) << CString(c.change);
    // For a reference that does not show, its own layer would count as shown, so the comparison
    // would mean something else.
    if (IsShown(reference)) {
      EXPECT_EQ(LayersOf(ShownPart(reference, room)), c.shown) << CString(c.change);
    }
    EXPECT_EQ(LayersOf(PartByLayers(reference, all)), c.byLayers) << CString(c.change);
  }
  // A reference that shows nothing but what lies on its own layer goes with that.
  acDocManager->New();
  // The line on layer 0 takes OWN from its reference, so nothing is left on another layer.
  Run(L"run LINE 0,0 100,0 .\nrun BLOCK B 0,0 ALL .\nrun LAYER M OWN .\nrun INSERT B 0,0 1 0\n"
      L"run LAYER S 0 OFF OWN .");
  EXPECT_FALSE(IsShown(*AcDbEntity::cast(LiveObject(Entities().back()))));
}

// Views show the plan without their frames, too.
TEST_F(DrawingTest, ViewsCountWhereTheirFramesAreHidden) {
  for (const wchar_t* const hide : {L"OFF", L"F"}) {
    acDocManager->New();
    Run(CString(L"run LAYOUT N A\nrun LINE 0,0 50,0 .\nrun LAYER M FRAMES .\n"
                L"run LAYOUT V 10,10 150,120 100\nrun LAYER S 0 ") +
        hide + L" FRAMES .");
    const auto all = ShownExtents(acDocManager->curDocument()->database()->PaperSpaceId());
    // The far corner of the view must count although its layer is hidden.
    EXPECT_EQ(all.maxPoint(), AcGePoint3d(150, 120, 0)) << CString(hide);
  }
}
