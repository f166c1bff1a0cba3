// Rows of dimensions beside a window that is dragged.
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/layers.h"
#include "testing/dimension_lengths.h"
#include "testing/drawing_test.h"

// Below a wall from 0,0 to 6000,0 with a window from 1500 to 3000. Extension lines begin at `start`.
static void AddRow(double start, double line, const wchar_t* layer) {
  // Three segments put points at 0, 1500, 3000 and 6000, so the second one measures the window and
  // the whole row the wall.
  auto* const row = new TDbDimension2;
  row->SetPScale(100);
  row->SetLocation({0, start});
  row->SetDist2DimLine(line - start, kDrawn);
  for (const double length : {1500, 1500, 3000}) row->AppendSegment(length);
  // The row is built in UCS coordinates and turned into the world here, or it would miss the wall
  // when the UCS is turned.
  row->transformBy(UcsToWorld());
  if (layer) row->setLayer(InitLayer(layer, 0));
  VekExport::AddToCurrentSpace(row);
}

TEST_F(DrawingTest, RowsGoWithTheWindowThatTheyMeasure) {
  // Dragging the middle by 300 shifts both points, 1500 to 1800 and 3000 to 3300. Dragging the
  // left jamb to 1200 shifts only the first, which widens the window to 1800.
  const std::vector<double> before = {1500, 1500, 3000}, moved = {1800, 1500, 2700},
                            wider = {1200, 1800, 3000};
  const wchar_t* const byMiddle = L"run GRIP 2250,0 2550,0";
  // The limit is 30 on paper, 3000 at this scale: a start at -1600 is near enough, one at -3100 is
  // not. In the row of the next house the extension lines start at -2500, beyond the dimension
  // line at -1500 as seen from the window.
  const struct {
    const char* about;
    double start, line;
    std::vector<double> lengths;
    const wchar_t *drag, *around = L"", *layer = nullptr;
  } cases[] = {
      {"inside rows of axes", -1600, -2500, moved, byMiddle},
      {"from the faces", -120, -1500, moved, byMiddle},
      {"from its own line", -1500, -1500, moved, byMiddle},
      {"by a jamb, as far as that slides", -120, -1500, wider, L"run GRIP 1500,0 1200,200"},
      {"not beyond its next point", -120, -1500, before, L"run GRIP 2250,0 5900,0\nrefused 不能移到那里"},
      {"not where the whole wall is moved", -120, -1500, before, L"run GRIP 3000,0 3300,200"},
      {"far away", -3100, -4000, before, byMiddle},
      {"of the next house", -2500, -1500, before, byMiddle},
      {"behind another wall", -1600, -2500, before, byMiddle, L"run WALL . . . 0,-900 6000,-900 ."},
      {"beside another wall", -1600, -2500, moved, byMiddle, L"run WALL . . . 3500,-900 6000,-900 ."},
      {"where a further wall begins at its jamb", -120, -1500, moved, byMiddle,
       L"run WALL . . . 3000,0 6000,0 ."},
      {"of axes", -120, -1500, before, byMiddle, L"", LAY_DIMAX},
      {"locked", -120, -1500, before, byMiddle, L"run LAYER LO ROWS .", L"ROWS"},
  };
  for (const wchar_t* const turn : {L"0", L"30"})
    for (const auto& [about, start, line, lengths, drag, around, layer] : cases) {
      SCOPED_TRACE(about);
      Run(CString(L"run NEW\nset OSMODE 0\nrun UCS Z ") + turn +
          L"\nrun WALL . . . 0,0 6000,0 .\nrun OPENING 1 2250,0 1500 1500 900 0 .");
      AddRow(start, line, layer);
      // The further wall or the locked layer comes after the row, so that the row can still be
      // added.
      Run(CString(around) + L"\nrun ZOOM A\nwindow 9000,9000 -9000,-9000\n" + drag + L"\nesc");
      const auto lengthsNow = [] { return LengthsOf(*EntitiesOf<TDbDimension2>().at(0)); };
      EXPECT_EQ(lengthsNow(), lengths) << ToUtf8(turn);
      // Where the row did not change there is no move of it to take back.
      if (lengths == before) continue;
      // One undo has to bring the row back, so it must belong to the same step as the drag.
      Run(L"run U");
      EXPECT_EQ(lengthsNow(), before);
    }
  EXPECT_TRUE(HasPrinted(L"该对象所在的图层已锁定"));
}
