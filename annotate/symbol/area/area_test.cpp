// Notes with the size of areas.
#include <gmock/gmock.h>

#include <fstream>

#include "annotate/frame/system_variables.h"
#include "platform/host/entities/hatch.h"
#include "platform/host/entities/polyline.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "platform/kernel/services/adding.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "testing/module_test.h"
#include "testing/short_dxf.h"

using testing::ElementsAre;
using testing::SizeIs;

// Runs the area command through typed scripts and checks the notes it leaves in the drawing. A
// script draws a plan, starts TDimArea, sets dialog 6289 and then answers the prompts. One answer
// chooses the area, by an entity after a click on 6290 or by a point inside after a click on 6291,
// and the next one places the note. The tests then read the notes back through Texts() and compare
// label, size and unit as one string. Dialog settings outlast a run of the command, so the scripts
// set those their result depends on.
class AreaNotes : public ModuleTest {
 protected:
  // Returns the text of the area notes in the current drawing, in the order in which EntitiesOf
  // yields them. The expectations depend on that order, since they list the note placed first at
  // the front. A drawing that has just been opened or created starts without notes, so the list
  // begins anew there.
  static std::vector<CString> Texts() {
    std::vector<CString> texts;
    for (const auto* note : EntitiesOf<TDbSymbMultiLeader>()) texts.push_back(note->GetText1());
    return texts;
  }
};

// Covers the way by entity: a hatch, an open line that has to be refused, and a rectangle picked
// where a line lies over its edge. The second run also shows that label and mode are still those
// of the first, because it finds the old label in the field and picks without clicking 6290 again.
TEST_F(AreaNotes, MeasureClosedEntities) {
  // The hatch is made in code, in world coordinates and before the script turns the coordinate
  // system, so its 12 by 10 outline stays square to the world axes.
  auto* const hatch = new AcDbHatch;
  DrawnPath outline;
  for (const auto& [x, y] : {std::pair{40, 0}, {52, 0}, {52, 10}, {40, 10}})
    outline.vertices.emplace_back(x, y, 0);
  // The four vertices do not repeat the first one. This flag supplies the fourth side, from 40,10
  // back to 40,0, without which the loop would stay open and enclose no area.
  outline.closed = true;
  hatch->AppendLoop(outline);
  VekExport::AddToCurrentSpace(hatch);
  // METRES 1 makes one drawing unit a metre, so sizes need no conversion from millimetres. The
  // rectangle is drawn while the axes are turned by 30 degrees and the lines after the return to
  // the world. The second line thus covers the rectangle's 20 long side exactly: 20 times cos 30
  // is 17.3205 and 20 times sin 30 is 10. The pick at 5,-9 hits only an open line, and the prompt
  // goes on until Enter.
  Run(LR"(
    set METRES 1
    run UCS Z 30
    run RECTANG 0,0 20,30
    run UCS W
    run LINE 0,-9 9,-9 .
    run LINE 0,0 17.3205,10 .
    run TDimArea
    dlg 6289 click 6290 type 6293 " 草地" choose 6292 "0.00"
    pick 45,5
    pt 60,5
    pick 5,-9
    move 0,0
    enter)");
  // 12 by 10 gives 120.00 with the format of two decimals. The blank typed before the label is
  // kept, and another one is put between label and number. The refused line leaves no note, so
  // there is exactly one.
  EXPECT_THAT(Texts(), ElementsAre(L" 草地 120.00m^U2^U"));
  // The message has to come from the pick of the open line, the only answer in this script that
  // encloses nothing.
  EXPECT_TRUE(HasPrinted(L"选择无效，请重新选择！"));
  // The point 5,2.88675 lies on the turned side, since 5 times tan 30 is 2.88675, and so on the
  // rectangle and on the line drawn over it at once. The pick must reach the rectangle although
  // the line is the newer of the two. The expect step comes before the typing, as it checks the
  // label kept from the first run.
  Run(L"run TDimArea\ndlg 6289 expect 6293 \" 草地\" type 6293 \"b\" choose 6292 \"0\"\npick 5,2.88675\npt "
      L"-20,5\nenter");
  // 20 by 30 gives 600, written without a decimal point because the format is now "0". The first
  // note keeps its text: new settings apply to later notes only, and its exact text has been
  // checked above.
  EXPECT_THAT(Texts(), ElementsAre(testing::_, L"b 600m^U2^U"));
  // The length of the text line carries a sign. This note was placed at x -20, to the left of its
  // area, so the length has to be negative; a note that runs to the right has a positive one.
  EXPECT_LT(EntitiesOf<TDbSymbMultiLeader>()[1]->GetTextBaseLen(kPaper), 0);
}

// Watches the preview rather than the finished note. Between the point inside the room and the
// point for the note the script moves no pointer, so the first preview has to start from the area
// itself and not from wherever the pointer was before.
TEST_F(AreaNotes, LeadFromTheirAreaBeforeThePointerMoves) {
  // Starts at the left edge of the room and can only fall. A leader drawn from a place outside the
  // room, such as the origin, would pull it below 10000.
  double left = 10000;  // as far as anything reaches that follows the pointer
  // Called when the view changes; the flag it receives does not matter here. It keeps the smallest
  // x of all the previews, because a wrong one may be on the screen only for a moment and be gone
  // when the command ends.
  CurrentView().onChange = [&](bool) {
    const Picture& preview = CurrentView().Shown().preview;
    // An empty preview has no extents worth reading, so it is passed over and leaves the minimum
    // as it was.
    if (!preview.shapes.empty()) left = std::min(left, preview.Extents().minPoint().x);
  };
  // The room reaches from x 10000 to 15000, and both points, at 12000 and 13000, lie inside it. A
  // correct preview therefore has no reason to go left of 10000.
  Run(L"run RECTANG 10000,0 15000,4000\nrun ZOOM A\nrun TDimArea\ndlg 6289 click 6291 choose 6302 \"off\"\n"
      L"pt 12000,2000\npt 13000,1000\nenter");
  // The handler holds a reference to the local variable left, while the view lives on after this
  // test. It has to be removed before the function returns, or the next change of the view would
  // write to a variable that no longer exists.
  CurrentView().onChange = nullptr;
  // Exact equality is right although these are doubles: the value is still the one assigned at the
  // start unless some preview went farther left.
  EXPECT_EQ(left, 10000);
  EXPECT_THAT(Texts(), SizeIs(1));
}

// Covers the way by a point inside, where loose lines that cross beyond the corners form the room.
// It also changes label, filter and mode while a note is waiting for its place, and checks that
// the helper outlines are gone afterwards.
TEST_F(AreaNotes, MeasureWhatLinesEncloseRoundAPoint) {
  // All of this is drawn and clicked in axes turned by 30 degrees. The label becomes 院子 after the
  // area is found but before the note is placed, so the waiting note has to take it over. The
  // filter #楼 is to be found within 1#楼墙体; in AutoCAD patterns # stands for one digit, and no
  // digit stands right before 楼, so it has to be taken literally. The areas at 2250,2250 and of
  // the picked rectangle are dropped when the mode changes, and the last one when the dialog
  // closes.
  Run(LR"(
    run LAYER M 1#楼墙体 .
    run UCS Z 30
    run LINE -500,0 9500,0 .
    run LINE 9000,-500 9000,6500 .
    run LINE 9500,6000 -500,6000 .
    run LINE 0,6500 0,-500 .
    run RECTANG 2000,2000 4000,4000
    run RECTANG 2500,2500 3000,3000
    run LAYER M 隔断 .
    run LINE 6000,-100 6000,6100 .
    run ZOOM A
    run TDimArea
    dlg 6289 click 6291 type 6293 "院" choose 6292 "0.0"
    pt 1000,1000
    dlg 6289 type 6293 "院子"
    pt 1000,9000
    dlg 6289 choose 6302 "on" click 6303
    dlg 6300 type 6301 "#楼" click 6299 click 1
    pt 1000,1000
    pt 1000,9000
    pt 2250,2250
    dlg 6289 click 6290
    pick 2000,3000
    dlg 6289 click 6291 choose 6302 "off"
    pt 1000,1000
    dlg 6289 close)");
  // The room is 9000 by 6000, or 54 square metres. With the partition at 6000 the left part has
  // 36, less the 2 by 2 metre rectangle: 32.0. The filter leaves out the layer of the partition,
  // so the second note has 54 less 4, or 50.0. The smaller rectangle lies within the first and
  // takes nothing more away.
  EXPECT_THAT(Texts(), ElementsAre(L"院子 32.0m^U2^U", L"院子 50.0m^U2^U"));
  // Nothing that was traced stays, however the command ends, nor after U.
  EXPECT_THAT(EntitiesOf<AcDbPolyline>(), SizeIs(2));
  // Here the command is broken off with Esc after an area has been found and before its note is
  // placed, and U then undoes it. OSMODE gets a value of its own first, so that a change left
  // behind by the command would show.
  Run(L"set OSMODE 35\nrun TDimArea\npt 1000,1000\nesc\nrun U");
  // The two are the rectangles the script drew. A third would be a traced outline that was left or
  // brought back by U, and fewer would mean that U went back too far.
  EXPECT_THAT(EntitiesOf<AcDbPolyline>(), SizeIs(2));
  // The fallback of -1 differs from the expected value, so a variable that could not be read does
  // not pass for one that was restored.
  EXPECT_EQ(GetSysVarInt(L"OSMODE", -1), 35);
}

// The checks are the expect steps inside the script; nothing is read back in C++. First the whole
// label is selected with Home and Shift+End, so the picked text replaces it. Then the caret stands
// between 前 and 后, and the text goes in there. Last, the caret is at the start, but a click in the
// drawing comes between, so the text is added behind 前 instead of before it.
TEST_F(AreaNotes, WordsTakeThePlaceOfTheSelection) {
  // Who comes back from the drawing goes on at the end.
  Run(LR"(
    run TEXT 0,12000 350 0 绿地
    run ZOOM A
    run TDimArea
    dlg 6289 click 6290 type 6293 "麦冬" key home key end shift click 6295
    pick 100,12100
    dlg 6289 expect 6293 "绿地" type 6293 "前后" key left click 6295
    pick 100,12100
    dlg 6289 expect 6293 "前绿地后" type 6293 "前" key home
    click 9000,0
    dlg 6289 click 6295
    pick 100,12100
    dlg 6289 expect 6293 "前绿地" close)");
}

// Both ways of finding an area have to see the curves inside an inserted block, with its scale
// applied, and have to heed which layers are visible.
TEST_F(AreaNotes, LookIntoBlocks) {
  // The insert doubles the square to 2000 by 2000, from 5000,0 to 7000,2000. The short line lies
  // on its lower side, so the pick at 5500,0 touches an open line as well as the block and still
  // has to yield the square. The line at 6000 halves the square for the point inside.
  Run(LR"(
    run RECTANG 0,0 1000,1000
    run BLOCK B 0,0 ALL .
    run INSERT B 5000,0 2 . .
    run LINE 6000,-500 6000,2500 .
    run LINE 5400,0 5600,0 .
    run ZOOM A
    run TDimArea
    dlg 6289 click 6290 type 6293 "a" choose 6292 "0.0"
    pick 5500,0
    pt 8000,3000
    dlg 6289 click 6291 choose 6302 "off"
    pt 5500,500
    pt 8000,4000
    enter)");
  // The picked square has 2 by 2 metres, or 4.0. The point at 5500,500 is in the left half, 1 by 2
  // metres, which shows that a line of the drawing and lines of a block can bound one area
  // together.
  EXPECT_THAT(Texts(), ElementsAre(L"a 4.0m^U2^U", L"a 2.0m^U2^U"));
  // The rectangle went into the block definition when the block was made, so the drawing itself
  // holds no polyline. Any that is found here would be an outline left over from tracing.
  EXPECT_THAT(EntitiesOf<AcDbPolyline>(), testing::IsEmpty());
  // Of a block on a layer that is off only what lies on others can be picked.
  Run(LR"(
    run NEW
    run LAYER M LABEL .
    run CIRCLE 500,500 500
    run LAYER S 0 .
    run RECTANG 0,0 1000,1000
    run BLOCK B 0,0 ALL .
    run KINSERT VEK_MVINSERT B 5000,0 . 0
    run LAYER M FURN .
    run INSERT B 0,0 . .
    run LAYER S 0 OFF FURN .
    run ZOOM A
    run TDimArea
    dlg 6289 click 6290 type 6293 "a" choose 6292 "0.0"
    pick 500,0
    pt 500,3000
    pick 5500,0
    pt 5500,3000
    enter)");
  // Curves on layer 0 of a block follow the layer of the insert, so turning FURN off hides the
  // square but not the circle on LABEL. At 500,0 the two touch, and only the circle counts: pi
  // times 0.5 squared is 0.785, or 0.8. The other insert, of class VEK_MVINSERT, is on a visible
  // layer; there the same spot has to yield the square, 1.0.
  EXPECT_THAT(Texts(), ElementsAre(L"a 0.8m^U2^U", L"a 1.0m^U2^U"));
}

// A table of small plans, each with a point inside and the size expected there. They settle which
// lines bound an area and which merely stand in it. When the rules for tracing change, a plan that
// was right before may fail because another has been put right, so the table has to be run as a
// whole.
TEST_F(AreaNotes, EndWhereRoomsAndLawnsDo) {
  // A balcony of 2500 by 1000 before a wall with an opening of 800. The rail is open towards the
  // wall, so the house has to close that side. The washer of 800 by 800 fills a corner and must
  // not be deducted: 2.50 is the whole balcony, where 1.86 would remain without the washer. Two
  // cases use this plan, one of them with a plot drawn round it.
  const CString balcony =
      L"run LINE 0,0 0,800 .\nrun ARC 800,0 565.7,565.7 0,800\nrun BLOCK DOOR 0,0 ALL .\n"
      L"run PLINE 0,1000 0,0 2500,0 2500,1000 .\nrun BLOCK RAIL 0,0 ALL .\nrun RECTANG 0,0 800,800\nrun "
      L"BLOCK WASHER 0,0 ALL .\n"
      L"run PLINE 1000,1000 -200,1000 -200,5700 3800,5700 3800,1000 1800,1000 1800,1200 3600,1200 3600,5500 "
      L"0,5500 0,1200 1000,1200 C\n"
      L"run INSERT DOOR 1000,1000 1 0 .\nrun INSERT RAIL 0,0 1 0 .\nrun INSERT WASHER 1700,0 1 0 .";
  // Begins by making a block of everything drawn so far. Whatever a case puts in front of this
  // string thus becomes the rail, and whatever it adds behind stays loose. The door opens
  // outwards, over the balcony, and its leaf and arc must not cut a piece off: the straight rail
  // gives 3.6 by 1.5, or 5.40, and the half circle of radius 1.8 gives 5.09.
  const CString houseBehindRail =
      L"run BLOCK RAIL 0,0 ALL .\nrun LINE 0,0 0,-900 .\nrun ARC 900,0 636.4,-636.4 0,-900\nrun BLOCK DOOR "
      L"0,0 ALL .\n"
      L"run PLINE 1000,0 -200,0 -200,4200 3800,4200 3800,0 1900,0 1900,200 3600,200 3600,4000 0,4000 0,200 "
      L"1000,200 C\nrun INSERT DOOR 1000,0 1 0 .\nrun INSERT RAIL 0,0 1 0 .\nrun RECTANG -3000,-5000 "
      L"7000,9000";
  // Many plans form pairs that look alike and need different answers. A quarter circle with a
  // straight side is the swing of a door in one, to be ignored, and a terrace in another, to be
  // measured: radius 2 metres gives 3.14. A tree on a lawn takes nothing away, so 20 by 15 stays
  // 300.00, but a house does. Layer names count too: the line on A-GLAZ-FIX ends its room at 5 by
  // 4 metres, 20.00, while those on a-fixture or 5FUR are passed over.
  const struct {
    // Printed when the case fails. A name that begins with "the same" refers to the plan before
    // it, so the order of the table matters to the reader, though not to the result.
    const char* name;
    // The script that draws the plan, without a line break at its end, as the caller adds one.
    // BLOCK with ALL takes up everything drawn so far and removes it from the drawing, so blocks
    // are made one after another before the walls are drawn and the blocks inserted. L takes only
    // the last entity. Lengths are millimetres unless the plan sets METRES 1.
    CString plan;
    // The point inside and the expected size in square metres, rounded to two decimals. Walls
    // drawn with WALL are 240 thick about their axis and rooms end at the inner face: 3.9 by 4.5
    // becomes 3.66 by 4.26, or 15.59. The lawn round the house with a bay has 1200 less 96 for the
    // house and 6.28 for the half circle, so 1097.72. On a sheet the scale of the viewport counts:
    // a frame of 90 by 45 at 1:100 stands for 9 by 4.5 metres, 40.50.
    const wchar_t *place, *size;
  } cases[] = {
      {"a room with a door, an axis runs through it",
       L"run LAYER M DOTE .\nrun LINE 1950,-900 1950,5400 .\nrun LAYER S 0 .\nrun WALL . . . 0,0 0,4500 "
       L"3900,4500 3900,0 0,0 .\n"
       L"run OPENING 0 2000,0 900 2100 0 0 .",
       L"2000,2000", L"15.59"},
      {"greens round a house with its apron",
       L"run RECTANG 0,0 20000,12000\nrun WALL . . . 6000,4000 6000,8000 12000,8000 12000,4000 6000,4000 .\n"
       L"run APRON 5880,3880 12120,3880 12120,8120 5880,8120 . 600",
       L"2000,2000", L"199.53"},
      {"greens up to the red line",
       L"run REDLINE 0,0 100000,0 100000,60000 0,60000 . 0,0 10000,0\nrun LINE 0,30000 100000,30000 .",
       L"50000,50000", L"3000.00"},
      {"the same house in a block, without what is frozen or clipped away there",
       L"run LAYER M PLAN .\nrun RECTANG -9000,0 -3000,12000\nrun LAYER S 0 .\n"
       L"run RECTANG 40000,0 50000,12000\nrun WALL . . . 0,0 30000,0 30000,12000 0,12000 0,0 .\nrun BLOCK B "
       L"0,0 ALL .\n"
       L"run LAYER F PLAN .\nset METRES 1\nrun RECTANG 0,0 100,60\nrun INSERT B 20,20 0.001 .\n"
       L"run CLIP\npick 20.12,25\npt 19,19\npt 51,33\nenter",
       L"50,50", L"5629.86"},
      {"a lawn with a tree",
       L"run CIRCLE 0,0 2000\nrun BLOCK TREE 0,0 ALL .\nrun INSERT TREE 10000,7000 1 0 .\n"
       L"run RECTANG 0,0 20000,15000",
       L"1000,1000", L"300.00"},
      {"a room whose bed was turned off, all but the size written on it",
       L"run WALL . . . 0,0 4000,0 4000,4000 0,4000 0,0 .\nrun RECTANG 500,500 2300,2500\nrun LAYER M LABEL "
       L".\n"
       L"run TEXT 900,1400 150 0 1800X2000\nrun LAYER S 0 .\nrun BLOCK BED 0,0\nwindow 400,400 2400,2600\n"
       L"enter\nrun LAYER M FURN .\nrun INSERT BED 0,0 1 0 .\nrun LAYER S 0 OFF FURN .",
       L"3000,3000", L"14.14"},
      {"lines of a block, where nothing else closes the room",
       L"run RECTANG 0,0 5000,4000\nrun BLOCK ROOM 0,0 ALL .\nrun INSERT ROOM 0,0 1 0 .", L"3000,3000",
       L"20.00"},
      {"the same with a bed in the block",
       L"run RECTANG 500,500 2300,2500\nrun BLOCK BED 0,0 L .\nrun INSERT BED 0,0 1 0 .\nrun RECTANG 0,0 "
       L"5000,4000\n"
       L"run BLOCK ROOM 0,0 ALL .\nrun INSERT ROOM 0,0 1 0 .",
       L"3000,3000", L"20.00"},
      {"a room with an axis of another office through it",
       L"run LAYER M 轴线 .\nrun LINE 4000,-2000 4000,6000 .\nrun LAYER S 0 .\nrun RECTANG 0,0 8000,4000",
       L"2000,2000", L"32.00"},
      {"a lawn round a house in plain lines, with a round bay",
       L"run RECTANG 0,0 12000,8000\nrun LINE 0,4000 12000,4000 .\nrun ARC 4000,0 6000,-2000 8000,0\n"
       L"run BLOCK HOUSE 0,0 ALL .\n"
       L"run INSERT HOUSE 10000,10000 1 0 .\nrun RECTANG 0,0 40000,30000",
       L"2000,2000", L"1097.72"},
      {"a room with rows of benches, as long as houses",
       L"run RECTANG 0,0 7000,400\nrun RECTANG 0,4600 7000,5000\nrun BLOCK BENCHES 0,0 ALL .\n"
       L"run INSERT BENCHES 1000,1000 1 0 .\nrun RECTANG 0,0 9000,7000",
       L"500,500", L"63.00"},
      {"a lawn with trees from edge to edge",
       L"run CIRCLE 0,0 2000\nrun BLOCK TREE 0,0 ALL .\nrun INSERT TREE 4000,1500 1 0 .\n"
       L"run INSERT TREE 12000,1500 1 0 .\nrun RECTANG 0,0 60000,3000",
       L"8000,1500", L"180.00"},
      {"a room with tiles",
       L"run LINE 4000,0 4000,6000 .\nrun LINE 7000,0 7000,6000 .\nrun LINE 0,3000 10000,3000 .\n"
       L"run BLOCK TILES 0,0 ALL .\nrun INSERT TILES 0,0 1 0 .\nrun RECTANG 0,0 10000,6000",
       L"5000,1000", L"60.00"},
      {"a room in a turned plan, with its name in a frame that lies askew",
       L"run RECTANG 1400,1800 2600,2200\nrun BLOCK NAME 0,0 ALL .\nrun INSERT NAME 0,0 1 0 .\n"
       L"run RECTANG 0,0 4000,4000\nrun BLOCK PLAN 0,0 ALL .\nrun INSERT PLAN 0,0 1 30 .",
       L"800,2800", L"16.00"},
      {"two windows without a post, and a door with its frame",
       L"run RECTANG 20000,0 21000,240\nrun BLOCK WINDOW 20000,0 L .\nrun RECTANG 20000,0 20050,50\n"
       L"run RECTANG 20950,0 21000,50\nrun LINE 20050,0 20050,900 .\n"
       L"run ARC 20950,0 20686.4,636.4 20050,900\nrun BLOCK DOOR 20000,0 ALL .\n"
       L"run PLINE 1000,0 0,0 0,4000 1000,4000 1000,4240 -240,4240 -240,-240 1000,-240 C\n"
       L"run PLINE 2000,0 4000,0 4000,4000 3000,4000 3000,4240 4240,4240 4240,-240 2000,-240 C\n"
       L"run INSERT WINDOW 1000,4000 1 0 .\nrun INSERT WINDOW 2000,4000 1 0 .\nrun INSERT DOOR 1000,0 1 0 .\n"
       L"run RECTANG -3000,-3000 9000,9000",
       L"3000,2000", L"16.00"},
      {"a window and a door in one block",
       L"run RECTANG 0,0 1500,240\nrun LINE 1500,240 1500,1140 .\nrun ARC 1500,1140 2136.4,876.4 2400,240\n"
       L"run BLOCK BOTH 0,0 ALL .\n"
       L"run PLINE 800,0 0,0 0,4000 4000,4000 4000,0 3200,0 3200,-240 4240,-240 4240,4240 -240,4240 "
       L"-240,-240 "
       L"800,-240 C\n"
       L"run INSERT BOTH 800,-240 1 0 .\nrun RECTANG -3000,-3000 9000,9000",
       L"1000,2000", L"16.00"},
      {"a window narrower than its sill, and a tub that fills its niche",
       L"run RECTANG 20000,0 21500,240\nrun RECTANG 19900,-50 21600,0\nrun BLOCK WINDOW 20000,0 ALL .\n"
       L"run RECTANG 0,0 1700,750\nrun BLOCK TUB 0,0 L .\n"
       L"run PLINE 1000,0 0,0 0,3000 1200,3000 1200,3750 2900,3750 2900,3000 4000,3000 4000,0 2500,0 "
       L"2500,-240 4240,-240 4240,4240 -240,4240 -240,-240 1000,-240 C\n"
       L"run INSERT WINDOW 1000,-240 1 0 .\nrun INSERT TUB 1200,3000 1 0 .\nrun RECTANG -3000,-3000 "
       L"7000,7000",
       L"500,1000", L"13.28"},
      {"a window round the corner of the house",
       L"run PLINE 1500,0 0,0 0,1500 -240,1500 -240,-240 1500,-240 C\nrun BLOCK WINDOW 0,0 ALL .\n"
       L"run PLINE 1500,0 4000,0 4000,4000 0,4000 0,1500 -240,1500 -240,4240 4240,4240 4240,-240 1500,-240 "
       L"C\n"
       L"run INSERT WINDOW 0,0 1 0 .\nrun RECTANG -3000,-3000 7000,7000",
       L"2000,2000", L"16.00"},
      {"glass round the corner of a house, as thick as its walls",
       L"run PLINE 4000,0 0,0 0,4000 -200,4000 -200,-200 4000,-200 C\nrun BLOCK GLASS 0,0 ALL .\n"
       L"run PLINE 4000,0 6000,0 6000,6000 0,6000 0,4000 -200,4000 -200,6200 6200,6200 6200,-200 4000,-200 "
       L"C\nrun INSERT GLASS 0,0 1 0 .\nrun RECTANG -3000,-3000 9000,9000",
       L"3000,3000", L"36.00"},
      {"a shelf and a curtain before a window",
       L"run RECTANG 0,0 1800,200\nrun LINE 0,70 1800,70 .\nrun BLOCK WINDOW 0,0 ALL .\n"
       L"run RECTANG 0,0 3600,350\nrun BLOCK SHELF 0,0 L .\nrun RECTANG 0,0 3600,100\nrun BLOCK CURTAIN 0,0 "
       L"L .\n"
       L"run PLINE 900,0 0,0 0,4200 3600,4200 3600,0 2700,0 2700,-200 3800,-200 3800,4400 -200,4400 "
       L"-200,-200 "
       L"900,-200 C\nrun INSERT WINDOW 900,-200 1 0 .\nrun INSERT SHELF 0,0 1 0 .\nrun INSERT CURTAIN 0,50 1 "
       L"0 .",
       L"1800,3000", L"15.12"},
      {"a glass front along two offices",
       L"run RECTANG 0,0 8500,100\nrun LINE 0,50 8500,50 .\nrun BLOCK FRONT 0,0 ALL .\n"
       L"run PLINE 0,0 0,5000 4000,5000 4000,0 4100,0 4100,5000 8100,5000 8100,0 8300,0 8300,5200 -200,5200 "
       L"-200,0 C\nrun RECTANG -1000,-1000 9100,6000\nrun INSERT FRONT -200,-100 1 0 .",
       L"6000,3000", L"20.00"},
      {"a shaft with a door across it",
       L"run LINE 0,0 0,800 .\nrun ARC 800,0 565.7,565.7 0,800\nrun BLOCK DOOR 0,0 ALL .\n"
       L"run RECTANG 0,0 5000,4000\nrun LINE 4200,4000 4200,3400 .\nrun INSERT DOOR 5000,3400 1 180 .",
       L"4600,3700", L"0.48"},
      {"walls in a block, with plain windows",
       L"run PLINE 1000,0 0,0 0,4000 1000,4000 1000,4200 -200,4200 -200,-200 1000,-200 C\n"
       L"run PLINE 2500,0 4000,0 4000,4000 2500,4000 2500,4200 4200,4200 4200,-200 2500,-200 C\n"
       L"run BLOCK WALLS 0,0 ALL .\nrun RECTANG 0,0 1800,2000\nrun BLOCK BED 0,0 L .\n"
       L"run INSERT WALLS 0,0 1 0 .\nrun INSERT BED 0,0 1 0 .\nrun RECTANG 1000,0 2500,-200\n"
       L"run RECTANG 1000,4000 2500,4200\nrun RECTANG -3000,-3000 7000,7000",
       L"3000,2000", L"16.00"},
      {"a balcony with its rail in one block",
       L"run LINE 0,0 0,900 .\nrun ARC 900,0 636.4,636.4 0,900\nrun BLOCK DOOR 0,0 ALL .\n"
       L"run PLINE 0,1500 0,0 3600,0 3600,1500 .\nrun BLOCK RAIL 0,0 ALL .\n"
       L"run PLINE 1000,1500 -200,1500 -200,5700 3800,5700 3800,1500 1900,1500 1900,1700 3600,1700 3600,5500 "
       L"0,5500 0,1700 1000,1700 C\nrun INSERT DOOR 1000,1500 1 0 .\nrun INSERT RAIL 0,0 1 0 .\n"
       L"run RECTANG -3000,-3000 7000,9000",
       L"2500,700", L"5.40"},
      {"a balcony that its door opens onto", L"run PLINE 0,0 0,-1500 3600,-1500 3600,0 .\n" + houseBehindRail,
       L"3000,-1000", L"5.40"},
      {"a round one, whose rail looks like a door",
       L"run ARC 0,0 1800,-1800 3600,0\nrun LINE 0,0 3600,0 .\n" + houseBehindRail, L"2800,-1000", L"5.09"},
      {"the same with a line along the step down to it",
       L"run ARC 0,0 1800,-1800 3600,0\nrun LINE 0,0 3600,0 .\n" + houseBehindRail +
           L"\nrun LINE 0,0 3600,0 .",
       L"2800,-1000", L"5.09"},
      {"the same before a door in a steel frame",
       L"run PLINE -40,0 -40,-15 30,-15 30,215 -40,215 -40,200 .\nrun PLINE 940,0 940,-15 870,-15 870,215 "
       L"940,215 940,200 .\nrun LINE 30,215 30,1055 .\nrun ARC 870,215 624,809 30,1055\n"
       L"run BLOCK DOOR 0,0 ALL .\nrun ARC 0,0 1800,-1800 3600,0\nrun LINE 0,0 3600,0 .\n"
       L"run BLOCK RAIL 0,0 ALL .\nrun PLINE 1000,0 -200,0 -200,4200 3800,4200 3800,0 1900,0 1900,200 "
       L"3600,200 "
       L"3600,4000 0,4000 0,200 1000,200 C\nrun INSERT DOOR 1000,0 1 0 .\nrun INSERT RAIL 0,0 1 0 .\n"
       L"run RECTANG -3000,-5000 7000,9000",
       L"2800,-1000", L"5.09"},
      {"a quarter round one before a wide door",
       L"run ARC 0,-1500 1060.66,-1060.66 1500,0\nrun LINE 0,-1500 0,0 .\nrun LINE 0,0 1500,0 .\n"
       L"run BLOCK RAIL 0,0 ALL .\nrun RECTANG 0,80 690,120\nrun RECTANG 610,120 1300,160\n"
       L"run BLOCK DOOR 0,0 ALL .\nrun PLINE 100,0 0,0 0,-3000 -200,-3000 -200,4200 3800,4200 3800,0 1400,0 "
       L"1400,200 3600,200 3600,4000 0,4000 0,200 100,200 C\nrun INSERT DOOR 100,0 1 0 .\n"
       L"run INSERT RAIL 0,0 1 0 .\nrun RECTANG -3000,-5000 7000,9000",
       L"500,-700", L"1.77"},
      {"a larger one, whose straight side stands square to the wall",
       L"run LINE 0,0 0,-2000 .\nrun ARC 0,-2000 1414.2,-1414.2 2000,0\nrun BLOCK RAIL 0,0 ALL .\n"
       L"run RECTANG 0,80 480,110\nrun RECTANG 420,110 900,140\nrun BLOCK DOOR 0,0 ALL .\n"
       L"run PLINE 600,0 -200,0 -200,4200 3800,4200 3800,0 1500,0 1500,200 3600,200 3600,4000 0,4000 0,200 "
       L"600,200 C\nrun INSERT DOOR 600,0 1 0 .\nrun INSERT RAIL 0,0 1 0 .\nrun RECTANG -3000,-5000 "
       L"7000,9000",
       L"500,-1000", L"3.14"},
      {"a small balcony with a washer", balcony, L"500,700", L"2.50"},
      {"the same on its plot", balcony + L"\nrun RECTANG -3000,-3000 7000,9000", L"500,700", L"2.50"},
      {"a shelf from a column past the window",
       L"run RECTANG 0,0 1800,200\nrun BLOCK WINDOW 0,0 ALL .\nrun RECTANG 0,0 2000,400\nrun BLOCK SHELF 0,0 "
       L"ALL .\nrun PLINE 1200,3600 0,3600 0,0 4200,0 4200,3600 3000,3600 3000,3800 4400,3800 4400,-200 "
       L"-200,-200 -200,3800 1200,3800 C\nrun RECTANG 0,3200 400,3600\n"
       L"run INSERT WINDOW 1200,3600 1 0 .\nrun INSERT SHELF 400,3200 1 0 .",
       L"2100,1500", L"14.96"},
      {"a bay window as wide as the room",
       L"run RECTANG 0,0 3000,700\nrun LINE 0,200 3000,200 .\nrun BLOCK BAY 0,0 ALL .\n"
       L"run RECTANG 0,0 1200,600\nrun BLOCK DESK 0,0 ALL .\n"
       L"run PLINE 3000,3600 3000,3800 3200,3800 3200,-200 -200,-200 -200,3800 0,3800 0,3600 0,0 3000,0 C\n"
       L"run INSERT BAY 0,3600 1 0 .\nrun INSERT DESK 0,500 1 0 .",
       L"2000,1800", L"10.80"},
      {"cupboards in one block on both sides of a window",
       L"run RECTANG 0,0 1800,200\nrun BLOCK WINDOW 0,0 ALL .\n"
       L"run RECTANG 0,3000 1200,3600\nrun RECTANG 3000,3000 4200,3600\nrun BLOCK FURNITURE 0,0 ALL .\n"
       L"run PLINE 1200,3600 0,3600 0,0 4200,0 4200,3600 3000,3600 3000,3800 4400,3800 4400,-200 -200,-200 "
       L"-200,3800 1200,3800 C\nrun INSERT WINDOW 1200,3600 1 0 .\nrun INSERT FURNITURE 0,0 1 0 .",
       L"2100,1500", L"15.12"},
      {"the outline of the house drawn over its walls, and a post in the window",
       L"run RECTANG 0,100 2400,200\nrun BLOCK WINDOW 0,0 ALL .\n"
       L"run PLINE 600,4200 0,4200 0,0 3600,0 3600,4200 3000,4200 3000,4500 3900,4500 3900,-300 -300,-300 "
       L"-300,4500 600,4500 C\nrun RECTANG -300,-300 3900,4500\nrun RECTANG 1750,4250 1850,4350\n"
       L"run INSERT WINDOW 600,4200 1 0 .",
       L"1800,1500", L"15.36"},
      {"a door drawn shut",
       L"run LINE 0,0 0,900 .\nrun ARC 900,0 636.4,636.4 0,900\nrun BLOCK DOOR 0,0 ALL .\n"
       L"run RECTANG 0,0 8000,4000\nrun LINE 4000,0 4000,1500 .\nrun LINE 4000,2400 4000,4000 .\n"
       L"run INSERT DOOR 4000,1500 1 0 .",
       L"1500,3200", L"16.00"},
      {"a door hung on architraves before the wall",
       L"run PLINE -60,-15 30,-15 30,115 -60,115 -60,100 0,100 0,0 -60,0 C\n"
       L"run PLINE 960,-15 870,-15 870,115 960,115 960,100 900,100 900,0 960,0 C\nrun LINE 30,-15 30,-855 .\n"
       L"run ARC 30,-855 624,-609 870,-15\nrun BLOCK DOOR 0,0 ALL .\nrun RECTANG 0,0 8100,4000\n"
       L"run PLINE 4000,0 4000,1500 4100,1500 4100,0 .\nrun PLINE 4000,4000 4000,2400 4100,2400 4100,4000 .\n"
       L"run INSERT DOOR 4100,1500 1 90 .",
       L"2000,2000", L"16.09"},
      {"a framed door in a wall drawn as a single line",
       L"run RECTANG 0,-50 50,50\nrun RECTANG 950,-50 1000,50\nrun RECTANG 50,-50 90,-950\n"
       L"run ARC 50,-950 686.4,-686.4 950,-50\nrun BLOCK DOOR 0,0 ALL .\n"
       L"run RECTANG 0,0 8000,4000\nrun LINE 4000,0 4000,1500 .\n"
       L"run LINE 4000,2500 4000,4000 .\nrun INSERT DOOR 4000,1500 1 90 .",
       L"1500,3200", L"16.04"},
      {"a door whose arc is a polyline, and a window with a centre line across it",
       L"run PLINE 0,0 0,-900 450,-780 780,-450 900,0 .\nrun BLOCK DOOR 0,0 ALL .\nrun RECTANG 0,0 1500,240\n"
       L"run LINE 750,-200 750,440 .\nrun BLOCK WINDOW 0,0 ALL .\n"
       L"run PLINE 1000,0 0,0 0,4000 1000,4000 1000,4240 -240,4240 -240,-240 1000,-240 C\n"
       L"run PLINE 1900,0 4000,0 4000,4000 2500,4000 2500,4240 4240,4240 4240,-240 1900,-240 C\n"
       L"run INSERT DOOR 1000,-240 1 0 .\nrun INSERT WINDOW 1000,4000 1 0 .\nrun RECTANG -3000,-3000 "
       L"7000,7000",
       L"2000,2000", L"16.40"},
      {"a sliding door half open",
       L"run RECTANG 0,0 900,40\nrun BLOCK DOOR 0,0 ALL .\n"
       L"run PLINE 1500,0 0,0 0,4000 4000,4000 4000,0 2400,0 2400,-200 4200,-200 4200,4200 -200,4200 "
       L"-200,-200 1500,-200 C\nrun INSERT DOOR 1000,-120 1 0 .\nrun RECTANG -3000,-3000 7000,7000",
       L"2000,2000", L"16.09"},
      {"a door whose swing is a polygon, in a small room",
       L"run LINE 0,0 0,-700 .\nrun PLINE 0,-700 181,-676 350,-606 495,-495 606,-350 676,-181 700,0 .\n"
       L"run BLOCK DOOR 0,0 ALL .\nrun PLINE 1000,0 0,0 0,2000 2400,2000 2400,0 1700,0 1700,-200 2600,-200 "
       L"2600,2200 -200,2200 -200,-200 1000,-200 C\n"
       L"run INSERT DOOR 1000,0 1 0 .",
       L"500,1500", L"4.80"},
      {"a sliding door right before the wall",
       L"run RECTANG 0,0 40,900\nrun BLOCK DOOR 0,0 ALL .\nrun RECTANG 0,0 8200,4000\n"
       L"run PLINE 4000,0 4000,1500 4200,1500 4200,0 .\nrun PLINE 4000,4000 4000,2400 4200,2400 4200,4000 .\n"
       L"run INSERT DOOR 3950,1500 1 0 .",
       L"1000,1000", L"16.00"},
      {"glass fronts of neighbours at different depths",
       L"run RECTANG 0,0 3600,12\nrun BLOCK FRONT 0,0 ALL .\nrun RECTANG 0,0 3600,50\nrun BLOCK FRAMED 0,0 L "
       L".\n"
       L"run PLINE 0,0 0,4000 3600,4000 3600,0 3700,0 3700,4000 7300,4000 7300,0 7400,0 7400,4100 -100,4100 "
       L"-100,0 C\n"
       L"run RECTANG -100,-2000 7400,4100\nrun INSERT FRONT 0,0 1 0 .\nrun INSERT FRAMED 3700,25 1 0 .",
       L"5600,3000", L"14.36"},
      {"a shower tray, no door, beside a wall as long as the way past it",
       L"run RECTANG 0,0 900,900\nrun BLOCK TRAY 0,0 ALL .\n"
       L"run PLINE 0,0 900,0 900,900 1000,900 1000,0 2700,0 2700,1800 0,1800 C\nrun INSERT TRAY 0,0 1 0 .",
       L"2000,1000", L"4.77"},
      {"an open passage beside a mirror as long as it is wide",
       L"run RECTANG 0,0 30,1200\nrun BLOCK MIRROR 0,0 ALL .\nrun RECTANG 0,0 8200,4000\n"
       L"run PLINE 4000,0 4000,1000 4200,1000 4200,0 .\nrun PLINE 4000,4000 4000,2200 4200,2200 4200,4000 .\n"
       L"run INSERT MIRROR 3970,2300 1 0 .",
       L"500,500", L"32.24"},
      {"the screen of a shower, which ends at the wall, as no open leaf does",
       L"run RECTANG 0,0 900,10\nrun BLOCK SCREEN 0,0 ALL .\n"
       L"run PLINE 900,0 900,900 1000,900 1000,0 3000,0 3000,1800 0,1800 0,0 C\nrun INSERT SCREEN 0,900 1 0 "
       L".",
       L"2500,1600", L"5.31"},
      {"a balcony no deeper than the leaf that opens onto it, beside a window",
       L"run LINE 0,0 0,-800 .\nrun ARC 800,0 565.7,-565.7 0,-800\nrun RECTANG 800,0 2100,200\n"
       L"run BLOCK DOOR 0,0 ALL .\nrun PLINE 1000,0 0,0 0,4000 4000,4000 4000,0 3100,0 3100,-200 4000,-200 "
       L"4000,-1100 0,-1100 0,-200 1000,-200 C\nrun INSERT DOOR 1000,-200 1 0 .",
       L"500,3500", L"16.08"},
      {"a lawn round a house with an oblique wing",
       L"run PLINE 0,0 30000,0 52517,13000 46517,23392 26785,12000 0,12000 C\nrun BLOCK HOUSE 0,0 ALL .\n"
       L"run INSERT HOUSE 15000,15000 1 0 .\nrun RECTANG 0,0 100000,70000",
       L"2000,2000", L"6366.59"},
      {"a lawn with a tree drawn with eight sides",
       L"run PLINE 1500,0 3500,0 5000,1500 5000,3500 3500,5000 1500,5000 0,3500 0,1500 C\n"
       L"run BLOCK TREE 0,0 ALL .\nrun INSERT TREE 8000,6000 1 0 .\nrun RECTANG 0,0 30000,20000",
       L"2000,2000", L"600.00"},
      {"glass drawn as a single line",
       L"run LINE 0,0 0,1800 .\nrun BLOCK GLASS 0,0 ALL .\nrun RECTANG 0,0 600,600\nrun BLOCK DESK 0,0 L "
       L".\nrun PLINE 4000,1000 4000,0 0,0 0,4000 4000,4000 4000,2800 4200,2800 4200,4200 -200,4200 "
       L"-200,-200 "
       L"4200,-200 4200,1000 C\nrun INSERT GLASS 4100,1000 1 0 .\nrun INSERT DESK 0,0 1 0 .",
       L"1500,1500", L"16.18"},
      {"a plot with a gate, round a house that stands askew",
       L"run PLINE 0,0 12000,12000 7000,17000 -5000,5000 C\nrun BLOCK HOUSE 0,0 ALL .\n"
       L"run RECTANG 0,0 4000,100\nrun BLOCK GATE 0,0 ALL .\n"
       L"run PLINE 9000,0 19000,0 19000,20000 0,20000 0,0 5000,0 .\n"
       L"run INSERT HOUSE 6500,1500 1 0 .\nrun INSERT GATE 5000,-100 1 0 .",
       L"1000,1000", L"260.00"},
      {"a flight of stairs in an opening as wide",
       L"run RECTANG 0,0 1200,4200\nrun LINE 0,280 1200,280 .\nrun LINE 0,560 1200,560 .\n"
       L"run BLOCK STAIR 0,0 ALL .\nrun RECTANG -200,-200 6200,10000\n"
       L"run PLINE 0,0 6000,0 6000,5000 3200,5000 3200,5200 4100,5200 4100,9700 2000,9700 2000,5000 0,5000 "
       L"C\n"
       L"run INSERT STAIR 2000,4720 1 0 .",
       L"4000,2500", L"30.00"},
      {"the same between short piers",
       L"run RECTANG 0,0 1200,4200\nrun LINE 0,280 1200,280 .\nrun LINE 0,560 1200,560 .\n"
       L"run BLOCK STAIR 0,0 ALL .\nrun RECTANG -200,-200 6200,10000\n"
       L"run PLINE 0,0 6000,0 6000,5000 2100,5000 2100,5200 6000,5200 6000,9700 0,9700 0,5200 900,5200 "
       L"900,5000 0,5000 C\nrun INSERT STAIR 900,4720 1 0 .",
       L"4000,2500", L"30.00"},
      {"a room behind glass between columns",
       L"run RECTANG 0,0 2000,100\nrun RECTANG 2900,0 7400,100\nrun LINE 2000,0 2000,-900 .\n"
       L"run ARC 2000,-900 2636.4,-636.4 2900,0\nrun RECTANG 0,0 100,-4000\nrun RECTANG 7300,0 7400,-4000\n"
       L"run BLOCK GLASS 0,0 ALL .\nrun RECTANG 0,0 24000,12000\nrun RECTANG 7700,4000 8300,4600\n"
       L"run RECTANG 15700,4000 16300,4600\nrun INSERT GLASS 8300,4000 1 0 .",
       L"12000,2000", L"29.60"},
      {"a shop behind a shutter between columns, with its floor",
       L"run RECTANG 0,5900 7500,6000\nrun RECTANG 0,0 7500,5900\nrun BLOCK SHOP 0,0 ALL .\n"
       L"run RECTANG 0,0 24300,11000\nrun RECTANG 7800,5400 8400,6000\nrun RECTANG 15900,5400 16500,6000\n"
       L"run RECTANG 8050,0 8150,5400\nrun RECTANG 16150,0 16250,5400\nrun INSERT SHOP 8400,0 1 0 .",
       L"12000,3000", L"46.95"},
      {"a garage whose bays fill the way from column to column",
       L"run RECTANG 0,0 2500,5300\nrun BLOCK BAY 0,0 ALL .\nrun RECTANG 0,0 24300,16000\n"
       L"run RECTANG 7800,4700 8400,5300\nrun RECTANG 15900,4700 16500,5300\nrun INSERT BAY 8400,0 1 0 .\n"
       L"run INSERT BAY 10900,0 1 0 .\nrun INSERT BAY 13400,0 1 0 .",
       L"12000,10000", L"388.08"},
      {"a garage whose bays have double lines, three in a block",
       L"run RECTANG 0,0 2500,5300\nrun RECTANG 50,50 2450,5250\nrun RECTANG 2500,0 5000,5300\n"
       L"run RECTANG 2550,50 4950,5250\nrun RECTANG 5000,0 7500,5300\nrun RECTANG 5050,50 7450,5250\n"
       L"run BLOCK BAYS 0,0 ALL .\nrun RECTANG 0,0 60,5000\nrun BLOCK GATE 0,0 ALL .\n"
       L"run PLINE 23700,8000 23700,0 0,0 0,16000 23700,16000 23700,13000 24000,13000 24000,16300 -300,16300 "
       L"-300,-300 24000,-300 24000,8000 C\nrun INSERT GATE 23800,8000 1 0 .\n"
       L"run RECTANG 7500,4700 8100,5300\nrun RECTANG 15600,4700 16200,5300\nrun INSERT BAYS 0,0 1 0 .\n"
       L"run INSERT BAYS 8100,0 1 0 .\nrun INSERT BAYS 16200,0 1 0 .",
       L"12000,10000", L"378.98"},
      {"a garage whose bays begin at a plant room",
       L"run RECTANG 0,0 2500,5300\nrun BLOCK BAY 0,0 ALL .\n"
       L"run PLINE 5400,0 10600,0 10600,10000 0,10000 0,5100 5000,5100 5000,5300 5600,5300 5600,4700 "
       L"5400,4700 C\n"
       L"run INSERT BAY 5600,0 1 0 .\nrun INSERT BAY 8100,0 1 0 .",
       L"8000,9000", L"78.26"},
      {"a hall with a machine, and a gate with its travel",
       L"run RECTANG 0,0 5000,4000\nrun BLOCK MACHINE 0,0 ALL .\nrun RECTANG 0,0 4000,300\n"
       L"run RECTANG 0,0 4000,4500\n"
       L"run BLOCK GATE 0,0 ALL .\nrun PLINE 9000,0 30000,0 30000,20000 0,20000 0,0 5000,0 5000,-300 "
       L"-300,-300 "
       L"-300,20300 30300,20300 30300,-300 9000,-300 C\n"
       L"run INSERT MACHINE 12000,8000 1 0 .\nrun INSERT GATE 5000,-300 1 0 .",
       L"1000,1000", L"600.00"},
      {"a hall with such gates between piers",
       L"run LINE 0,-300 4000,-300 .\nrun PLINE 0,0 0,4000 4000,4000 4000,0 .\nrun BLOCK GATE 0,0 ALL .\n"
       L"run PLINE 300,0 0,0 0,9000 13600,9000 13600,0 13300,0 13300,-300 13900,-300 13900,9300 -300,9300 "
       L"-300,-300 300,-300 C\n"
       L"run RECTANG 4300,-300 4800,0\nrun RECTANG 8800,-300 9300,0\nrun INSERT GATE 300,0 1 0 .\n"
       L"run INSERT GATE 4800,0 1 0 .\nrun INSERT GATE 9300,0 1 0 .\nrun RECTANG -2000,-2000 15000,11000",
       L"5500,8000", L"126.00"},
      {"a yard with a wide door whose leaf swings half round",
       L"run LINE 0,0 0,-1500 .\nrun ARC -1500,0 0,-1500 1500,0\nrun BLOCK DOOR 0,0 ALL .\n"
       L"run PLINE 0,0 0,-4000 4000,-4000 4000,0 .\nrun BLOCK RAIL 0,0 L .\n"
       L"run PLINE 600,0 0,0 0,4000 4000,4000 4000,0 2100,0 2100,200 3800,200 3800,3800 200,3800 200,200 "
       L"600,200 C\n"
       L"run INSERT DOOR 600,0 1 0 .\nrun INSERT RAIL 0,0 1 0 .\nrun RECTANG -3000,-6000 7000,6000",
       L"600,-3600", L"16.00"},
      {"a meeting room with a table as large as a garage, under a glass front",
       L"run RECTANG 0,0 10000,3600\nrun BLOCK TABLE 0,0 ALL .\nrun WALL . . . 14000,0 14000,8000 0,8000 0,0 "
       L".\nrun CURTAINWALL . . . 0,0 14000,0 .\nrun INSERT TABLE 2000,2200 1 0 .",
       L"1000,1000", L"106.78"},
      {"a factory with a machine in a block and a stair core in another",
       L"run RECTANG 0,0 6000,7000\nrun BLOCK MACHINE 0,0 ALL .\nrun RECTANG 0,0 6000,7000\n"
       L"run RECTANG 200,200 5800,6800\nrun BLOCK CORE 0,0 ALL .\n"
       L"run WALL . . . 0,0 30000,0 30000,20000 0,20000 0,0 .\nrun OPENING 1 5000,0 2400 1500 900 0 .\n"
       L"run INSERT CORE 8000,5000 1 0 .\nrun INSERT MACHINE 18000,5000 1 0 .",
       L"2000,2000", L"546.06"},
      {"a garden between a house and its fence, with a garage",
       L"run RECTANG 0,0 6000,7000\nrun BLOCK GARAGE 0,0 ALL .\n"
       L"run WALL . . . 0,0 12000,0 12000,9000 0,9000 0,0 .\nrun OPENING 0 6000,0 1500 2100 0 0 .\n"
       L"run PLINE 0,-120 0,-20120 12000,-20120 12000,-120 .\nrun INSERT GARAGE 3000,-15000 1 0 .",
       L"10000,-2000", L"198.00"},
      {"a door in loose lines, beside a shaft",
       L"run LINE 0,0 940,0 940,880 340,880 340,60 0,60 0,4000 5000,4000 5000,0 1900,0 1900,-200 5200,-200 "
       L"5200,4200 -200,4200 -200,-200 1000,-200 1000,0 940,0 .\nrun LINE 1000,0 1000,900 .\n"
       L"run ARC 1000,900 1636.4,636.4 1900,0",
       L"4000,2000", L"19.45"},
      {"two thick leaves of such a door, which open outwards, with a threshold",
       L"run LINE 0,0 1000,0 1000,-200 -200,-200 -200,4200 5200,4200 5200,-200 2500,-200 2500,0 5000,0 "
       L"5000,4000 0,4000 0,0 .\nrun LINE 1000,-200 2500,-200 .\nrun RECTANG 1000,-950 1075,-200\n"
       L"run ARC 1000,-950 1530.33,-730.33 1750,-200\nrun RECTANG 2425,-950 2500,-200\n"
       L"run ARC 1750,-200 1969.67,-730.33 2500,-950",
       L"4000,2000", L"20.30"},
      {"a quarter round terrace in loose lines, which looks like a door before the wall",
       L"run RECTANG -3000,0 6000,6000\nrun LINE 0,0 0,-2000 .\nrun ARC 0,-2000 1414.2,-1414.2 2000,0\n"
       L"run RECTANG -10000,-10000 10000,10000",
       L"500,-500", L"3.14"},
      {"a quarter round room in loose lines, with a window in its straight wall",
       L"run LINE 400,0 0,0 0,1200 .\nrun ARC 1200,0 848.5,848.5 0,1200\nrun LINE 1200,0 1000,0 .\n"
       L"run LINE 400,0 1000,0 .\nrun RECTANG -200,-200 1400,1400",
       L"500,700", L"1.13"},
      {"a quarter round bed at the end of a path",
       L"run LINE 0,1200 0,0 1200,0 .\nrun ARC 1200,0 848.5,848.5 0,1200\nrun LINE 1200,0 1200,-4000 .\n"
       L"run RECTANG -10000,-10000 10000,10000",
       L"500,500", L"1.13"},
      {"a quarter round terrace as wide as the garage behind it",
       L"run RECTANG 0,-6000 3000,0\nrun LINE 0,0 0,3000 .\nrun ARC 3000,0 2121.3,2121.3 0,3000\n"
       L"run RECTANG -10000,-10000 10000,10000",
       L"500,500", L"7.07"},
      {"two rooms with a door of two unequal thick leaves in loose lines",
       L"run LINE 3000,1000 3000,0 0,0 0,4000 3000,4000 3000,2500 3200,2500 3200,4000 6000,4000 6000,0 "
       L"3200,0 "
       L"3200,1000 3000,1000 .\nrun RECTANG 2000,1000 3000,1060\nrun ARC 2000,1000 2292.893,1707.107 "
       L"3000,2000\n"
       L"run RECTANG 2500,2440 3000,2500\nrun ARC 3000,2000 2646.447,2146.447 2500,2500",
       L"300,3700", L"12.00"},
      {"two turned rooms with a door in a block and a loose threshold, their coordinates rounded",
       L"run LINE 2098.0762,2366.0254 1318.6533,1916.0254 .\n"
       L"run ARC 1318.6533,1916.0254 1228.7430,2598.9625 1648.0762,3145.4483\nrun BLOCK DOOR 0,0 ALL .\n"
       L"run LINE 0,0 2598.0762,1500 2098.0762,2366.0254 2271.2813,2466.0254 2771.2813,1600 5196.1524,3000 "
       L"3196.1524,6464.1016 771.2813,5064.1016 1821.2813,3245.4483 1648.0762,3145.4483 598.0762,4964.1016 "
       L"-2000,3464.1016 0,0 .\nrun LINE 2098.0762,2366.0254 1648.0762,3145.4483 .\nrun INSERT DOOR 0,0 1 0 "
       L".",
       L"-1490,3181", L"12.00"},
      {"two turned rooms with a door in loose lines, their coordinates rounded farther",
       L"run LINE 2638.958,1742.383 2897.777,776.457 0,0 -1035.276,3863.703 1862.501,4640.160 "
       L"2406.021,2611.716 2599.206,2663.480 2055.686,4691.924 4953.464,5468.381 5988.740,1604.678 "
       L"3090.963,828.221 2832.144,1794.147 2638.958,1742.383 .\nrun LINE 2638.958,1742.383 "
       L"1769.625,1509.446 .\nrun ARC 2406.021,2611.716 1859.536,2192.383 1769.625,1509.446",
       L"-668,3651", L"12.00"},
      {"a room whose corner is open by a hair, and whose face is in two pieces askew to each other",
       L"run LINE 2,0 2500,0 .\nrun LINE 2500,0.5 5000,0.5 5000,4000 0,4000 0,0 .\n"
       L"run RECTANG -240,-240 5240,4240",
       L"1500,1500", L"20.00"},
      {"a turned room, a face of which is drawn once more, shorter",
       L"run PLINE 0,0 4829.63,1294.10 3794.35,5157.80 -1035.28,3863.70 C\nrun LINE 0,0 1448.89,388.23 .",
       L"1900,2600", L"20.00"},
      {"cupboards and a turning circle drawn loose, and a counter askew in the opening",
       L"run UCS Z 30\nrun PLINE 1500,0 0,0 0,4000 4000,4000 4000,0 2500,0 2500,-200 4200,-200 4200,4200 "
       L"-200,4200 -200,-200 1500,-200 C\nrun LAYER M A-FURN .\nrun RECTANG 1500,-200 2500,0\n"
       L"run RECTANG 0,3400 4000,4000\nrun LINE 0,2000 4000,2000 .\nrun LAYER M 一层家具 .\n"
       L"run RECTANG 3000,500 3800,1500\nrun LAYER M ANNO_DIM .\n"
       L"run CIRCLE 1000,1000 750",
       L"1000,1000", L"16.00"},
      {"furniture in loose lines on layers of other offices, beside fixed glass",
       L"run RECTANG 0,0 6000,4000\nrun LAYER M A-GLAZ-FIX .\nrun LINE 5000,0 5000,4000 .\n"
       L"run LAYER M 5FUR .\nrun LINE 0,500 6000,500 .\n"
       L"run LAYER M a-fixture .\nrun LINE 0,1500 6000,1500 .\n"
       L"run LAYER M P-FITTINGS .\nrun LINE 0,2000 6000,2000 .\n"
       L"run LAYER M 洁具 .\nrun LINE 0,2500 6000,2500 .\n"
       L"run LAYER M 厨具 .\nrun LINE 0,3000 6000,3000 .",
       L"1000,1000", L"20.00"},
      {"a zone outlined on a layer of notes",
       L"run RECTANG -20000,-20000 40000,40000\nrun LAYER M ANNO_AREA .\nrun RECTANG 0,0 18000,10000",
       L"3000,3000", L"180.00"},
      {"the same clicked back to its start",
       L"run RECTANG -20000,-20000 40000,40000\nrun LAYER M ANNO_AREA .\n"
       L"run PLINE 0,0 18000,0 18000,10000 0,10000 0,0 .",
       L"3000,3000", L"180.00"},
      {"a room under the frame of a detail, with its name in another",
       L"run RECTANG 0,0 8000,6000\nrun LAYER M ANNO_DETAIL .\nrun RECTANG 4000,-1000 12000,7000\n"
       L"run LAYER M PUB_TEXT .\nrun RECTANG 1000,4000 3000,4500",
       L"2000,2000", L"48.00"},
      {"a plot in a block",
       L"run RECTANG 0,0 10000,9000\nrun BLOCK HOUSE 0,0 ALL .\nrun RECTANG 0,0 20000,30000\n"
       L"run BLOCK PLOT 0,0 ALL .\nrun INSERT PLOT 0,0 1 0 .\nrun INSERT HOUSE 5000,8000 1 0 .",
       L"1000,1000", L"510.00"},
      {"a plot with its points marked",
       L"set METRES 1\nset PRINTSCALE 500\nrun CIRCLE 0,0 0.2\nrun CIRCLE 60,50 0.2\nrun RECTANG 0,0 60,50",
       L"30,25", L"3000.00"},
      {"on a sheet, a frame drawn round the plan",
       L"run RECTANG 0,0 9000,4500\nrun LAYOUT N A .\nrun LAYOUT V 0,0 200,100 100\nrun RECTANG 55,27.5 "
       L"145,72.5",
       L"60,50", L"40.50"},
      {"on a sheet, a frame drawn over the plan",
       L"run RECTANG 0,0 20000,15000\nrun LAYOUT N A .\nrun LAYOUT V 0,0 200,150 100\nrun RECTANG 90,70 "
       L"110,90",
       L"100,80", L"4.00"},
      {"on a sheet, a room of the plan",
       L"run WALL . . . 0,0 4000,0 4000,4000 0,4000 0,0 .\nrun LAYOUT N A .\nrun LAYOUT V 0,0 400,280 50\n"
       L"run RECTANG -10,-10 410,290",
       L"200,140", L"14.14"},
  };
  for (const auto& c : cases) {
    // Each plan needs an empty drawing. ALL and ZOOM A would otherwise take in the walls of the
    // plan before, and names such as DOOR and WINDOW, which many plans define in shapes of their
    // own, would clash. It also makes Texts() return the note of this plan alone.
    acDocManager->New();
    // The plan comes first, then one ending common to all. The layer filter is switched off
    // explicitly, because an earlier run may have left it on. The first point finds the area and
    // the second, 0,0, only places the note, so it need not be inside or outside of anything. Esc
    // then ends the command, which would go on to ask for the next area.
    Run(CString(c.plan) +
        L"\nrun ZOOM A\nrun TDimArea\ndlg 6289 click 6291 type 6293 \"a\" choose 6292 \"0.00\" "
        L"choose 6302 off\npt " +
        c.place + L"\npt 0,0\nesc");
    // Requires exactly one note, so a plan for which no area was found fails as clearly as one
    // with a wrong size. As an EXPECT it lets the loop go on, and one run reports all the plans
    // that fail.
    EXPECT_THAT(Texts(), ElementsAre(CString(L"a ") + c.size + L"m^U2^U")) << c.name;
  }
}

// One plan is measured from three sides here, in a single run of the command: from both rooms and
// from the site round the house. What counts for one area may have to be ignored for another, so
// neighbouring results have to agree on where the walls end. Every point is given twice, first to
// find the area and then to place its note on the same spot.
TEST_F(AreaNotes, OfPlansWithDoorsAndFurnitureInBlocksReachFromWallToWall) {
  // A house of two rooms on its site: a bed below the window, a tree before it, a column in the corner; the
  // door opens into the larger room.
  Run(LR"(
    run PLINE 1000,4200 -200,4200 -200,-200 8400,-200 8400,4200 2500,4200 2500,4000 4000,4000 4000,1900 4200,1900 4200,4000 8200,4000 8200,0 4200,0 4200,1000 4000,1000 4000,0 0,0 0,4000 1000,4000 C
    run RECTANG -5000,-5000 13000,9000
    run LINE 20000,0 21500,0 .
    run LINE 20000,100 21500,100 .
    run LINE 20000,200 21500,200 .
    run BLOCK WINDOW 20000,0
    window 19000,-1000 22000,2000
    enter
    run RECTANG 20000,0 20040,-900
    run ARC 20000,-900 20636.4,-636.4 20900,0
    run BLOCK DOOR 20000,0
    window 19000,-1000 22000,2000
    enter
    run RECTANG 20000,0 21800,2000
    run RECTANG 20100,1500 20800,1900
    run BLOCK BED 20000,0
    window 19000,-1000 22000,2000
    enter
    run CIRCLE 20000,0 1500
    run LINE 20000,0 21500,0 .
    run LINE 20000,0 20000,-1500 .
    run BLOCK TREE 20000,0
    window 18000,-2000 22000,2000
    enter
    run LAYER M 柱 .
    run RECTANG 20000,0 20400,400
    run BLOCK COLUMN 20000,0
    window 19000,-1000 22000,2000
    enter
    run LAYER S 0 .
    run INSERT WINDOW 1000,4000 . . .
    run INSERT DOOR 4000,1900 . 270 .
    run INSERT BED 0,2000 . . .
    run INSERT TREE 1750,7000 . . .
    run INSERT COLUMN 0,0 . . .
    run ZOOM A
    run TDimArea
    dlg 6289 click 6291 type 6293 "a" choose 6292 "0.00" choose 6302 off
    pt 3000,500
    pt 3000,500
    pt 1000,3000
    pt 1000,3000
    pt 6000,2000
    pt 6000,2000
    pt -3000,0
    pt -3000,0
    enter)");
  // The left room is 4 by 4 metres less the column of 0.4 by 0.4: 15.84. The second point for it
  // lies within the bed and still gives the whole room. The right room gains the door opening, 0.9
  // by 0.2, up to the far face where the door hangs: 16.18. The site has 18 by 14, or 252, less
  // the outline of the house, 8.6 by 4.4, or 37.84: 214.16. The tree takes nothing away.
  EXPECT_THAT(Texts(), ElementsAre(L"a 15.84m^U2^U", L"a 15.84m^U2^U", L"a 16.18m^U2^U", L"a 214.16m^U2^U"));
}

// The layer filter alone cannot tell trees from the edge of the lawn here, since the circles in
// the block, the inserts and the rectangle are all on LAWN. The trees have to be recognised as
// such even when the filter lets them through.
TEST_F(AreaNotes, OverlookTreesOnTheLayerOfTheLawn) {
  Run(LR"(
    run LAYER M LAWN .
    run CIRCLE 0,0 1500
    run BLOCK TREE 0,0 ALL .
    run RECTANG 0,0 40000,20000
    run INSERT TREE 5000,5000 1 0 .
    run INSERT TREE 20000,10000 1 0 .
    run ZOOM A
    run TDimArea
    dlg 6289 click 6291 type 6293 "a" choose 6292 "0.00" choose 6302 on click 6303
    dlg 6300 type 6301 "LAWN" click 6299 click 1
    pt 1000,1000
    pt 1000,9000
    esc)");
  // 40 by 20 metres is 800.00. Each tree has a radius of 1.5 metres, so deducting even one would
  // lower the size by 7.07.
  EXPECT_THAT(Texts(), ElementsAre(L"a 800.00m^U2^U"));
}

// Left and right of a note are to be judged in the user's axes and not in those of the world. The
// axes are turned by 30 degrees, as the second point lies 8660.254 across and 5000 up from the
// first, and the note is placed almost straight above the point inside the room.
TEST_F(AreaNotes, OfTurnedRoomsRunToTheRightOfAPointBelow) {
  // The note is 30 to the right of its point and 700 above it. In world axes that is 30 times cos
  // 30 less 700 times sin 30, about 324 to the left, so a test on world x would turn the text
  // round. OSMODE 0 keeps object snap from moving the click. The script ends with UCS W because
  // the origin for the next room is typed in the axes then in force and would otherwise be turned
  // a second time.
  for (const int room : {0, 7900, 15800, 23700})
    Run(Formatted(
        L"run UCS 52000,16000 60660.254,21000\nrun RECTANG %d,0 %d,3000\nrun ZOOM A\nset OSMODE 0\n"
        L"set ORTHOMODE 1\nrun TDimArea\ndlg 6289 click 6291\npt %d,1500\nclick %d,2200\nenter\nrun "
        L"UCS W",
        room, room + 4000, room + 700, room + 730));
  // A positive length means that the text runs to the right. Zero fails too, so a side left
  // undecided does not pass.
  for (const auto* const note : EntitiesOf<TDbSymbMultiLeader>()) EXPECT_GT(note->GetTextBaseLen(kPaper), 0);
}

// What bounds an area may lie outside the window on the screen, and something that looks like a
// polyline in a file may bound nothing. Both parts use the same start of the command and differ in
// how the drawing came about.
TEST_F(AreaNotes, EndAtLinesOutOfSight) {
  // Ends with a line break, so the points can follow directly. It switches the layer filter off,
  // which leaves the edges to be chosen by the tracing alone.
  const CString label =
      L"run TDimArea\ndlg 6289 click 6291 type 6293 \"a\" choose 6292 \"0.00\" choose 6302 off\n";
  // The window asked for ends at x 58 and y 40 and begins at y 5, whereas the area is bounded by
  // the line at 60 and by sides at y 0 and y 60. There is deliberately no ZOOM A before the
  // command, as that would bring these edges into view.
  Run(L"set METRES 1\nrun PLINE 0,0 90,0 90,60 0,60 C\nrun LINE 60,0 60,60 .\nrun ZOOM -5,5 58,40\n" + label +
      L"pt 20,20\npt 25,25\nesc");
  // The line at 60 divides the plot of 90 by 60, and the point is in the left part: 60 by 60 is
  // 3600.00. The outer outline alone would give 5400.00.
  EXPECT_THAT(Texts(), ElementsAre(L"a 3600.00m^U2^U"));
  // A sofa of a library is a mesh, which files call a polyline: it bounds nothing.
  const CString file = TempFolder() + L"sofa.dxf";
  // The stream is a temporary and closes at the end of this statement, so the file is complete
  // before the script opens it. In DXF the value 16 in group 70 marks a polygon mesh and 64 a
  // vertex of one; here two by two vertices span 1000 by 700.
  std::ofstream(HostPath(file), std::ios::binary) << Dxf(
      "0 SECTION|2 ENTITIES|0 POLYLINE|8 0|66 1|70 16|71 2|72 2|0 VERTEX|8 0|10 500|20 500|70 64|"
      "0 VERTEX|8 0|10 1500|20 500|70 64|0 VERTEX|8 0|10 500|20 1200|70 64|0 VERTEX|8 0|10 1500|20 1200|"
      "70 64|0 SEQEND|8 0|0 ENDSEC");
  // The room is drawn round the mesh after the file is open, and this time ZOOM A shows all of it.
  // METRES was set for the drawing before; this one is measured in millimetres.
  Run(L"run OPEN \"" + file + L"\"\nrun RECTANG 0,0 5000,4000\nrun ZOOM A\n" + label +
      L"pt 3000,2000\npt 3000,5000\nesc");
  // 5 by 4 metres is 20.00. Had the mesh counted as an outline within the room, its 1 by 0.7
  // metres would have brought this down to 19.30.
  EXPECT_THAT(Texts(), ElementsAre(L"a 20.00m^U2^U"));
}
