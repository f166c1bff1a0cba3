// Commands as a user runs them: what they draw, undo, posted lines, aborts.
#include "platform/host/editor/commands.h"

#include <stdlib.h>

#include <filesystem>
#include <fstream>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/editor/editor.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/entities/texts.h"
#include "platform/host/view/drawing_view.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/window/messages.h"
#include "testing/drawing_test.h"

// Drives commands through scripts, as typed answers, clicks and keys would, and checks what ends
// up in the drawing, the settings and the transcript. Most tests hand their steps to Run and then
// look at the entities; RunScript gives its result back where a script is meant to fail. Commands
// that a test needs for itself are made with Define in one group, which is removed when the test
// ends. Their handlers capture nothing, so those that report do it through static variables, which
// a test sets afresh before it runs them.
class CommandTest : public DrawingTest {
 protected:
  // Makes a command for one test.
  void Define(const wchar_t* name, CommandHandler handler, int flags = ACRX_CMD_MODAL) {
    CommandStack()->addCommand(L"TEST", name, name, flags, handler);
  }
  void TearDown() override {
    CommandStack()->removeGroup(L"TEST");
    DrawingTest::TearDown();
  }
};

// In a run line blanks part the answers, quotes keep blanks inside one, and a lone dot is an empty
// answer. That is why the dot ends the MTEXT here, while its two words become two lines of text.
TEST_F(CommandTest, DrawsWhatAUserAsksFor) {
  Run(LR"(
    run LINE 0,0 100,0 100,50 C
    run CIRCLE 10,10 5
    run ARC 1,0 0,1 -1,0
    run RECTANG 0,0 20,10
    run PLINE 0,0 B 1 10,0 C
    run TEXT 5,5 3.5 90 "two words"
    run MTEXT 0,0 2.5 . first second .
    run POINT 7,8)");
  // C draws the third line from 100,50 back to the start.
  const auto lines = EntitiesOf<AcDbLine>();
  ASSERT_EQ(lines.size(), 3u);
  EXPECT_EQ(lines[2]->endPoint(), AcGePoint3d(0, 0));
  EXPECT_EQ(EntitiesOf<AcDbCircle>().at(0)->radius(), 5);
  const auto* arc = EntitiesOf<AcDbArc>().at(0);
  // The three points lie on the upper half of the unit circle, so the arc runs from angle 0 to pi.
  EXPECT_NEAR(arc->radius(), 1, 1e-12);
  EXPECT_NEAR(arc->endAngle(), 3.14159265, 1e-6);
  const auto polylines = EntitiesOf<AcDbPolyline>();
  // RECTANG makes a polyline too, and comes first.
  ASSERT_EQ(polylines.size(), 2u);
  EXPECT_TRUE(polylines[0]->isClosed());
  double bulge;
  polylines[1]->getBulgeAt(0, bulge);
  // A bulge is the tangent of a quarter of the arc's angle: 1 is a half circle.
  EXPECT_EQ(bulge, 1);
  EXPECT_EQ(CString(EntitiesOf<AcDbText>().at(0)->textString()), CString(L"two words"));
  EXPECT_EQ(CString(EntitiesOf<AcDbMText>().at(0)->contents()), CString(L"first\\Psecond"));
}

TEST_F(CommandTest, PointsOfLinesAreTakenBack) {
  // The first U finds only the start and leaves it. The next two take back 20,0 and 10,0, so the
  // first line begins at 0,0 again. After 0,20 is taken back, @5,0 counts from 0,10 and gives
  // 5,10. Each command closes with three lines.
  Run(L"run LINE 0,0 U 10,0 20,0 U U 0,10 0,20 U @5,0 C\nrun LINE 0,0 0,1 1,1 9,9 U C");
  const auto lines = EntitiesOf<AcDbLine>();
  ASSERT_EQ(lines.size(), 6u);
  EXPECT_EQ(lines[1]->startPoint(), AcGePoint3d(0, 10));
  EXPECT_EQ(lines[1]->endPoint(), AcGePoint3d(5, 10));
  // A U inside LINE takes back a point, but a U as a command takes back the whole LINE, so two of
  // them empty the drawing.
  Run(L"run U\nrun U");
  EXPECT_TRUE(Entities().empty());
}

TEST_F(CommandTest, PolylinesAreSeenWhileTheyAreDrawnAndKeptAtEscape) {
  std::vector<double> widths;
  TheEditor().onWaiting = [&] {
    const auto seen = CurrentView().Outline().Extents();
    // Before the first point there is no outline to measure, and empty extents would give a
    // senseless width.
    if (!seen.IsEmpty()) widths.push_back(seen.maxPoint().x - seen.minPoint().x);
  };
  Run(L"run UCS 50,20 .\nrun PLINE 0,0 U 10,0 B 1 30,0\nmove 0,0\ntext U\nmove 0,0\npt @5,5\nesc");
  // The widths follow the vertices: 0 for the start alone, 10 with 10,0, 30 with the half circle
  // to 30,0, and 10 again after U.
  EXPECT_EQ(widths, (std::vector<double>{0, 10, 30, 10, 10}));
  EXPECT_TRUE(CurrentView().Outline().shapes.empty());
  const auto& vertices = EntitiesOf<AcDbPolyline>().at(0)->Vertices();
  ASSERT_EQ(vertices.size(), 3u);
  // @5,5 counts from 10,0, the last vertex that U has left, and gives 15,5. The user's origin at
  // 50,20 makes it 65,25 in the world.
  EXPECT_EQ(vertices[2].point, AcGePoint2d(65, 25));
  // The bulge asked for the piece to 30,0 sat on the vertex where that piece began, and must go
  // together with it.
  EXPECT_EQ(vertices[1].bulge, 0);
  // An empty answer to B makes the next piece straight. It starts at 10,0, so vertex 1 is the one
  // to look at.
  Run(L"run PLINE 0,0 B 1 10,0 B . 20,0 .");
  EXPECT_EQ(EntitiesOf<AcDbPolyline>().at(1)->Vertices().at(1).bulge, 0);
}

TEST_F(CommandTest, UndoTakesBackExactlyOneCommand) {
  // MOVE finds the circle at 0,1, a point of its rim. ZOOM changes nothing in the drawing and must
  // leave no step: the first U moves the circle back, the second removes it, the third takes both
  // lines.
  Run(L"run LINE 0,0 1,0 2,0 .\nrun CIRCLE 0,0 1\nrun ZOOM A\nrun MOVE 0,1 . 0,0 5,5");
  ASSERT_EQ(Entities().size(), 3u);
  EXPECT_EQ(EntitiesOf<AcDbCircle>().at(0)->center(), AcGePoint3d(5, 5));
  Run(L"run U");
  EXPECT_EQ(EntitiesOf<AcDbCircle>().at(0)->center(), AcGePoint3d(0, 0));
  Run(L"run U");
  EXPECT_EQ(Entities().size(), 2u);
  Run(L"run U");
  EXPECT_EQ(Entities().size(), 0u);
}

TEST_F(CommandTest, WhatADialogChangesUnderItsLockIsOneStep) {
  Run(L"run LINE 0,0 1,0 .");
  {
    const AcAxDocLock lock;
    // Locks nest. Only the outermost opens and closes the undo group, so the inner one must not
    // split the step.
    const AcAxDocLock inner;
    // The space is opened and closed anew for each circle, and still both circles have to go with
    // one U.
    for (int i = 0; i < 2; i++) {
      ObjectGuard<AcDbBlockTableRecord> space(acDocManager->curDocument()->database()->CurrentSpaceId(),
                                              AcDb::kForWrite);
      auto* const circle = new AcDbCircle({}, AcGeVector3d::kZAxis, 1 + i);
      ASSERT_EQ(space->appendAcDbEntity(circle), Acad::eOk);
      // Once appended, the circle belongs to the drawing: it is closed here, not deleted.
      circle->close();
    }
  }
  Run(L"run U");
  EXPECT_EQ(Entities().size(), 1u);
  EXPECT_EQ(EntitiesOf<AcDbLine>().size(), 1u);
}

TEST_F(CommandTest, WhatALockKeepsFromACommandIsToldOnce) {
  Define(L"PAINT", [] {
    for (const auto id : Entities())
      if (const ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite); entity) entity->setColorIndex(1);
  });
  // The first line lies on layer 0, the second on A, which M makes current. PAINT reaches both
  // while nothing is locked.
  Run(L"run LINE 0,0 1,0 .\nrun LAYER M A .\nrun LINE 0,0 1,0 .\nrun PAINT");
  EXPECT_FALSE(HasPrinted(L"已锁定"));
  Run(L"run LAYER LO A .\nrun PAINT");
  EXPECT_TRUE(HasPrinted(L"\n该对象所在的图层已锁定，不能编辑。"));
  ClearTranscript();
  // A locked layer can still be drawn on. The two new lines and the earlier one on A make three;
  // the line on layer 0 is not counted.
  Run(L"run LINE 0,0 1,0 2,0 .\nrun PAINT");
  EXPECT_TRUE(HasPrinted(L"\n3 个对象所在的图层已锁定，不能编辑。"));
  // In its own words.
  ClearTranscript();
  // ERASE reports the three lines itself, so the general message about locked layers must not
  // follow.
  Run(L"run ERASE ALL .");
  EXPECT_TRUE(HasPrinted(L"3 个对象不能删除。"));
  EXPECT_FALSE(HasPrinted(L"已锁定"));
}

TEST_F(CommandTest, DrawingsAreNamedAsTheUserKnowsThem) {
  char folder[] = "/tmp/vek_drawings_XXXXXX";
  // mkdtemp writes the real name into the array, which therefore cannot be a constant string. The
  // working folder is changed first, because plain names are taken from there as long as the
  // drawing has no folder.
  std::filesystem::current_path(mkdtemp(folder));
  const CString fresh = acDocManager->curDocument()->Path();
  Run(L"run LINE 0,0 1,0 .\nrun NEW\nrun SAVEAS plan\nrun SAVEAS copy.dxf");
  EXPECT_TRUE(std::filesystem::exists(std::string(folder) + "/plan.dxf"));
  EXPECT_TRUE(std::filesystem::exists(std::string(folder) + "/copy.dxf"));
  // From here on plan can no longer be found through the working folder, only beside the current
  // drawing.
  std::filesystem::current_path("/");
  Run(L"run OPEN plan\nrun OPEN " + fresh);  // beside the drawing; one that has no file yet
  // The line was drawn in the fresh drawing, so one entity shows that this drawing is current
  // again and was not made anew. The three are the fresh one, the one saved as copy.dxf, and
  // plan.dxf.
  EXPECT_EQ(Entities().size(), 1u);
  EXPECT_EQ(acDocManager->Documents().size(), 3u);
  // In another case, without the ending; a point in the name is none.
  Run(L"run OPEN " + fresh.Left(fresh.Find(L'.')) +
      L"\nrun OPEN PLAN\nrun SAVEAS 1.总平面图\n"
      L"run SAVEAS plan.dwg\nrefused 只支持DXF");
  EXPECT_EQ(acDocManager->Documents().size(), 3u);
  EXPECT_TRUE(std::filesystem::exists(std::string(folder) + "/1.总平面图.dxf"));
  // That an attached drawing lies elsewhere now is no step to take back.
  std::filesystem::create_directory(std::string(folder) + "/sub");
  Run(L"run NEW\nrun ATTACH " + FromUtf8(folder) + L"/copy.dxf . 0,0 . .\nrun LINE 0,0 1,0 .\nrun SAVEAS " +
      FromUtf8(folder) + L"/sub/host.dxf\nrun U");
  // The attached drawing is left over: U has taken the line, not the path changed by SAVEAS.
  EXPECT_EQ(Entities().size(), 1u);
  std::filesystem::remove_all(folder);
}

TEST_F(CommandTest, WhatIsDrawnOnAHiddenLayerIsTold) {
  // Turning off the current layer says nothing yet; the message comes with the first entity drawn
  // there.
  Run(L"run LINE 0,0 1,0 .\nrun LAYER M A OFF A .");
  EXPECT_FALSE(HasPrinted(L"不显示"));
  Run(L"run LINE 0,0 1,0 .");
  EXPECT_TRUE(HasPrinted(L"图层 A 已关闭或冻结，新画的对象不显示。"));
}

TEST_F(CommandTest, LayersAreNamedByPatterns) {
  const struct {
    // A name that exists goes before a pattern: W# turns off just the layer W#, although # also
    // stands for a digit. No layer is called b#, so that is a pattern and finds B1, in either case
    // of letters.
    const wchar_t *names, *off;
  } cases[] = {{L"W#", L"W#"}, {L"w*,b#", L"W1 W# B1"}, {L"*", L"0 W1 W# B1"}};
  for (const auto& c : cases) {
    // Each case needs a drawing of its own, or layers hidden by the case before would be counted.
    acDocManager->New();
    Run(CString(L"run LAYER M W1 M W# M B1 S 0 OFF ") + c.names + L" .");
    CString off;
    for (const wchar_t* const name : {L"0", L"W1", L"W#", L"B1"})
      if (IsHiddenLayer(acDocManager->curDocument()->database()->FindLayer(name)))
        off += CString(name) + L" ";
    EXPECT_EQ(off.TrimRight(), c.off) << CString(c.names);
  }
  // The refusal leaves LAYER waiting for another answer, so an Enter has to end it.
  Run(L"run LAYER OFF X*\nrefused 没有图层 X*\nenter");
}

TEST_F(CommandTest, NamesMayHoldBlanks) {
  Run(LR"(
    run LAYER M "WALL EXT" S 0 F "WALL EXT" .
    run LINE 0,0 1,0 .
    run BLOCK "LAMP 2x36W" 0,0 L .
    run INSERT "LAMP 2x36W" 5,5 . .
    run LAYOUT N "A-102 details"
    run LAYOUT S Model
    run LAYOUT S "A-102 details")");
  // The last step returned from Model to the sheet, so CTAB shows that its name was taken whole
  // both times.
  EXPECT_EQ(GetTextVariable(L"CTAB"), L"A-102 details");
}

TEST_F(CommandTest, WhoLooksAtTheSheetCanStillRedo) {
  // Changing between sheet and model after U must not use up what REDO would bring back.
  Run(L"run LAYOUT N A\nrun LINE 0,0 1000,0 .\nrun U\nrun LAYOUT S Model\nrun REDO");
  EXPECT_EQ(Entities().size(), 1u);
  // Another sheet shows by a change of names, which the line would bring back.
  Run(L"run U\nrun LAYOUT S 布局1\nrun REDO\nrefused 没有可重做的操作");
}

TEST_F(CommandTest, BlocksAreDefinedAndInserted) {
  Run(LR"(
    run LINE 10,5 20,5 .
    run BLOCK DOOR 10,5 L .
    run INSERT DOOR 100,100 2 90)");
  // BLOCK takes the line out of the drawing, so only the reference is left.
  ASSERT_EQ(Entities().size(), 1u);
  AcDbExtents extents;
  EntitiesOf<AcDbBlockReference>().at(0)->getGeomExtents(extents);
  // Seen from the base point 10,5 the line is 10 long to the right. Scale 2 makes it 20, and 90
  // degrees turn it upwards: from 100,100 to 100,120.
  EXPECT_EQ(extents.maxPoint(), AcGePoint3d(100, 120));
  // In a turned and moved system it stands where its parts stood.
  Run(L"run UCS 50,20 .\nrun UCS Z 90\nrun LINE 5,0 9,0 .\nrun BLOCK GATE 5,0 L .\nrun INSERT GATE 5,0 . .");
  EntitiesOf<AcDbBlockReference>().at(1)->getGeomExtents(extents);
  // The user's x axis points up from 50,20 here, so 5,0 to 9,0 is 50,25 to 50,29 in the world. The
  // turn goes through sines and cosines, hence the tolerance.
  EXPECT_LT(extents.minPoint().distanceTo({50, 25, 0}), 1e-9) << extents.minPoint();
  EXPECT_LT(extents.maxPoint().distanceTo({50, 29, 0}), 1e-9) << extents.maxPoint();
  Run(L"run INSERT NOTHING\nrefused 没有块");
}

TEST_F(CommandTest, EscapeAtTheLastQuestionChangesNothing) {
  // The origin has been answered but UCS still asks on, and Escape must drop the answer already
  // given.
  Run(L"run UCS 50,20\nesc");
  EXPECT_EQ(acDocManager->curDocument()->database()->ucsorg(), AcGePoint3d());
  const CString draw = L"run LINE 0,0 10,0 .\nrun BLOCK BAR 0,0 L .\nrun INSERT BAR 0,0 . .\n";
  Run(draw + L"run CLIP 5,0 1,-5 4,5\nesc");
  EXPECT_TRUE(EntitiesOf<AcDbBlockReference>().at(0)->Clips().empty());
  // The same answers with an empty last one do clip, which shows that only the Escape above
  // prevented it.
  Run(L"run CLIP 5,0 1,-5 4,5 .");
  EXPECT_EQ(EntitiesOf<AcDbBlockReference>().at(0)->Clips().size(), 1u);
}

// Handlers leave their results here in the order in which they run. A test clears it first, since
// it outlives the test before.
static std::vector<int> codes;

TEST_F(CommandTest, EntitiesThatStayBehindAreCounted) {
  const std::string path = testing::TempDir() + "foreign.dxf";
  // The stream is a temporary and closes at the end of the statement, so the file is complete when
  // Open reads it. REGION is a kind that the drawing keeps but does not show.
  std::ofstream(path)
      << "0\nSECTION\n2\nENTITIES\n0\nREGION\n5\n20\n100\nAcDbEntity\n8\n0\n100\nAcDbModelerGeometry"
         "\n70\n1\n0\nENDSEC\n0\nEOF\n";
  CString message;
  ASSERT_TRUE(acDocManager->Open(SystemPath(path), message)) << message;
  EXPECT_TRUE(HasPrinted(L"图中有不显示的对象: REGION 1"));
  Run(L"run MOVE ALL . 0,0 5,5");
  EXPECT_TRUE(HasPrinted(L"1 个对象不能移动。"));
  Run(L"run UCS Z 30\nrun BLOCK PART 0,0 ALL .");
  EXPECT_TRUE(HasPrinted(L"1 个对象不能放入块。"));
  // Neither MOVE nor BLOCK may lose the entity that they cannot handle.
  EXPECT_EQ(Entities().size(), 1u);
}

TEST_F(CommandTest, ExplodedEntitiesLeaveTheirPieces) {
  // The rectangle is picked on its left edge and falls into four lines. The single line cannot be
  // taken apart and stays: five in all.
  Run(L"run RECTANG 0,0 20,10\nrun LINE 50,0 60,0 .\nrun EXPLODE 0,5 55,0 .");
  EXPECT_EQ(Entities().size(), 5u);
  EXPECT_TRUE(HasPrinted(L"1 个对象不能分解。"));
  Run(L"run U");
  EXPECT_EQ(Entities().size(), 2u);
  // On a locked layer the rectangle must stay whole, with no pieces beside it.
  Run(L"run LAYER LO 0 .\nrun EXPLODE 0,5 .");
  EXPECT_EQ(Entities().size(), 2u);
}

TEST_F(CommandTest, RunsFromCode) {
  Run(L"run LINE 0,0 10,0 .");
  ads_name line;
  acdbGetAdsName(line, Entities()[0]);
  const ads_point p = {0, 0, 0}, q = {0, 7, 0};
  // The arguments are pairs of type and value, ended by RTNONE. The empty string ends the choice
  // of objects, as Enter does at the prompt. The move by 0,7 takes the start to 0,7.
  EXPECT_EQ(acedCommand(RTSTR, L".MOVE", RTENAME, line, RTSTR, L"", RT3DPOINT, p, RT3DPOINT, q, RTNONE),
            RTNORM);
  EXPECT_EQ(EntitiesOf<AcDbLine>()[0]->startPoint(), AcGePoint3d(0, 7));
  EXPECT_EQ(acedCommand(RTSTR, L"COPY", RTENAME, line, RTSTR, L"", RTSTR, L"0,0", RTSTR, L"0,0", RTNONE),
            RTNORM);
  EXPECT_EQ(Entities().size(), 2u);
  // The angle is in degrees. Turning about 0,7 brings the end from 10,7 to 0,17 and leaves the
  // start where it is.
  EXPECT_EQ(acedCommand(RTSTR, L".ROTATE", RTENAME, line, RTSTR, L"", RTPOINT, q, RTREAL, 90.0, RTNONE),
            RTNORM);
  EXPECT_EQ(EntitiesOf<AcDbLine>()[0]->endPoint(), AcGePoint3d(0, 17));
  // What the user has chosen meanwhile stays where it is.
  SetFirstSelection({Entities()[1]});
  EXPECT_EQ(acedCommand(RTSTR, L"MOVE", RTENAME, line, RTSTR, L"", RTPOINT, p, RTPOINT, p, RTNONE), RTNORM);
  EXPECT_EQ(FirstSelection(), EntityIds{Entities()[1]});
  SetFirstSelection({});
  EXPECT_EQ(acedCommand(RTSTR, L"", RTSTR, L"", RTNONE), RTNORM);
  // An unknown command gives an error to the caller instead of waiting for input.
  EXPECT_EQ(acedCommand(RTSTR, L"NOSUCH", RTNONE), RTERROR);
  // The user shows where to, or gives up.
  Feed(L"pt 100,0");
  // The backslash hands this one question to the user, who answers with the point fed above. The
  // start goes from 0,7 to 100,7.
  EXPECT_EQ(acedCommand(RTSTR, L"MOVE", RTENAME, line, RTSTR, L"", RTPOINT, p, RTSTR, L"\\", RTNONE), RTNORM);
  EXPECT_EQ(EntitiesOf<AcDbLine>()[0]->startPoint(), AcGePoint3d(100, 7));
  Feed(L"esc");
  // Escape at the handed-over question cancels the command, and the caller learns it from RTCAN.
  EXPECT_EQ(acedCommand(RTSTR, L"MOVE", RTENAME, line, RTSTR, L"", RTPOINT, p, RTSTR, L"\\", RTNONE), RTCAN);
  EXPECT_EQ(EntitiesOf<AcDbLine>()[0]->startPoint(), AcGePoint3d(100, 7));
}

TEST_F(CommandTest, WhatIsChosenIsForTheNextCommandAlone) {
  // BLOCK uses up the chosen line even though it is cancelled, so Delete finds nothing chosen.
  Run(L"run LINE 0,0 1000,0 .\nrun ZOOM A\nclick 500,0\nrun BLOCK A\nesc\nkey 46");  // Delete
  EXPECT_EQ(Entities().size(), 1u);
  // ZOOM and REGEN do not work on objects and leave the choice alone, so Delete still has its
  // line.
  Run(L"click 500,0\nrun ZOOM A\nrun REGEN\nkey 46");
  EXPECT_TRUE(Entities().empty());
}

// A posted line starts a command when the running one is over; its prompts never see it.
TEST_F(CommandTest, PostedLinesWait) {
  codes.clear();
  Define(L"FIRST", [] {
    acedPostCommand(L"SECOND\n");
    wchar_t text[20] = L"";
    // The posted SECOND is already waiting here, yet the prompt must get mine from the run line.
    codes.push_back(acedGetString(0, L"\nText:", text));
    codes.push_back(CString(text) == L"mine");
    codes.push_back(CurrentCommand() == L"FIRST");
  });
  Define(L"SECOND", [] { codes.push_back(2); });
  Run(L"run first mine");
  EXPECT_EQ(codes, (std::vector<int>{RTNORM, 1, 1, 2}));
}

// At prompts these letters are keywords. A module may have a command of that name.
TEST_F(CommandTest, ShortNamesStandForCommands) {
  // LINE gives three lines, CO copies the last one, and the full-width E erases one at 0,0: three
  // remain.
  Run(L"run l 0,0 100,0 0,100 C\nrun CO L . 0,0 500,0\nrun Ｅ 0,0 .");
  EXPECT_EQ(Entities().size(), 3u);
  codes.clear();
  // From now on E is a command itself and goes before the short name.
  Define(L"E", [] { codes.push_back(1); });
  Run(L"run E");
  EXPECT_EQ(codes, std::vector<int>{1});
}

TEST_F(CommandTest, PostedEscapesAndKeywords) {
  codes.clear();
  // Static, because the handler captures nothing and still has to see the text of each case.
  static const wchar_t* posted;
  Define(L"ASK", [] {
    struct Poster : Wait {  // stands for a dialog that posts while a prompt waits
      CString Prompt() const override { return L"\nPosting:"; }
      bool Take(const InputEvent& event) override {
        if (event.kind == InputEvent::Click) {
          // Posted twice on purpose: the cases differ in how two equal posts are taken.
          acedPostCommand(posted);
          acedPostCommand(posted);
          return false;
        }
        // The code tells which kind of event ended the wait. Returning false, as for a mere move
        // of the mouse, keeps it waiting.
        code = event.kind == InputEvent::Escape ? RTCAN : event.kind == InputEvent::Enter ? RTNONE : RTKWORD;
        return event.kind != InputEvent::Move;
      }
    } poster;
    codes.push_back(TheEditor().Ask(poster));
    ads_point point;
    acedInitGet(0, L"` A");
    // The second wait shows what is left over from the posts. If nothing is, it takes 2,2 from the
    // run line and gives RTNORM.
    codes.push_back(acedGetPoint(nullptr, L"\nPoint:", point));
  });
  const struct {
    const wchar_t* text;
    std::vector<int> codes;
  } cases[] = {
      {L"\x1b", {RTCAN, RTNORM}},     // two calls cancel one wait
      {L"\x1b\x1b", {RTCAN, RTCAN}},  // two characters in one call cancel two
      {L"` ", {RTKWORD, RTNORM}},     // equal neighbours are one
      {L" ", {RTNONE, RTNONE}},
  };
  for (const auto& [text, expected] : cases) {
    codes.clear();
    posted = text;
    const auto result = RunScript(L"run ASK 1,1 2,2");
    EXPECT_EQ(codes, expected) << ToUtf8(CString(text).Std());
    // A new editor for each case, so that posts or answers left over do not reach the next one.
    TheEditor() = Editor();
  }
  // Without a wait an Escape is dropped and a keyword is kept for the next one.
  Define(L"KEEP", [] {
    acedPostCommand(L"\x1b");
    acedPostCommand(L"A ");
    ads_point point;
    acedInitGet(0, L"` A");
    codes.push_back(acedGetPoint(nullptr, L"\nPoint:", point));
  });
  codes.clear();
  Run(L"run KEEP");
  EXPECT_EQ(codes, std::vector<int>{RTKWORD});
}

// Many commands answer one Escape by asking on: without their dialog they would go on for ever.
TEST_F(CommandTest, AClosedDialogEndsItsCommand) {
  // asked grows only when a prompt returns, so it counts how often the handler was allowed to ask
  // on.
  static int asked;
  asked = 0;
  Define(L"ASKON", [] {
    for (ads_point point;; asked++) acedGetPoint(nullptr, L"\nPoint:", point);
  });
  const auto close = [](MSG* message) -> BOOL {
    // Only a pressed key stands for closing the dialog; other messages go their usual way.
    if (message->message != WM_KEYDOWN) return FALSE;
    acedPostCommand(L"\x1b");
    TheEditor().DialogClosed(L"\x1b");
    return TRUE;
  };
  acedRegisterFilterWinMsg(close);
  Run(L"run ASKON\nenter");
  // The filter swallows key presses and has to go before anything else is run.
  acedRemoveFilterWinMsg(close);
  // The handler has no way out of its own, so the editor must break it off, here after 13 answered
  // prompts.
  EXPECT_EQ(asked, 13);
  Run(L"run CIRCLE 0,0 1");
}

TEST_F(CommandTest, AnAbortedCommandLeavesNothingBehind) {
  static BOOL (*const filter)(MSG*) = [](MSG*) { return FALSE; };
  Run(L"run LINE 0,0 1,0 .");
  // The handler takes one of each thing that a command normally gives back: resources, a message
  // filter, a document lock, a setting and an object open for writing. It never ends by itself, so
  // the host must clean up.
  Define(L"LOOP", [] {
    acDocManager->pushResourceHandle(nullptr);
    acedRegisterFilterWinMsg(filter);
    acDocManager->lockDocument(acDocManager->curDocument());
    SetVariable(L"OSMODE", 0);
    AcDbObject* line = nullptr;
    acdbOpenAcDbObject(line, AllEntities(*acDocManager->curDocument()->database(), nullptr)[0],
                       AcDb::kForWrite);
    ads_point point;
    for (;;) acedGetPoint(nullptr, L"\nFor ever:", point);
  });
  const auto result = RunScript(L"run LOOP");
  EXPECT_FALSE(result.ok);
  EXPECT_NE(result.message.Find(L"out of input at For ever:"), -1) << result.message;
  // The setting returns to its value from before the command, not to the 0 that LOOP gave it.
  EXPECT_EQ(GetShortVariable(L"OSMODE"), 33);
  EXPECT_EQ(acDocManager->ResourceDepth(), 0);
  EXPECT_EQ(acDocManager->curDocument()->Locks(), 0);
  EXPECT_TRUE(MessageFilters().empty());
  // This opens only if the line that LOOP left open for writing has been closed.
  ObjectGuard<AcDbLine> line(Entities()[0], AcDb::kForWrite);
  EXPECT_TRUE(line);
  line.Close();
  Run(L"run CIRCLE 0,0 1");  // the next command is unharmed
}

TEST_F(CommandTest, ScriptsSayWhereTheyFail) {
  const struct {
    const wchar_t *steps, *message;
  } cases[] = {
      {L"run NOSUCH", L"s:1: there is no command NOSUCH"},
      {L"\nrun LINE 0,0\nexpect 圆心", L"s:3: expected 圆心 (waiting: 下一点"},
      {L"jump 1,1", L"s:1: there is no step jump"},
      {L"pt 1,1", L"s:1: nothing waits for a point"},
      {L"run CIRCLE 0,0 abc", L"s:1: refused: "},
      {L"box 1", L"s:1: no box waits"},
      {L"set NOSUCH 1", L"s:1: there is no setting NOSUCH"},
      {L"set OSMODE high", L"s:1: OSMODE does not take high"},
      {L"run OPEN /nowhere/plan.dxf", L"s:1: refused: "},
      {L"pick FFFF", L"s:1: there is no entity FFFF"},
      {L"run LINE 0,0 1,1", L"s:1: out of input at 下一点"},
  };
  for (const auto& [steps, message] : cases) {
    const auto result = RunScript(steps, L"s");
    EXPECT_FALSE(result.ok) << ToUtf8(CString(steps).Std());
    // Only the beginning is compared; what follows, such as the reason of a refusal, may vary.
    EXPECT_EQ(result.message.Find(message), 0) << result.message;
    EXPECT_FALSE(IsCommandActive());
  }
  // A setting made by a step of the script is no leftover of a command and stays after the next
  // one.
  Run(L"set OSMODE 16384\nrun LINE 0,0 1,0 .");
  EXPECT_EQ(GetShortVariable(L"OSMODE"), 16384);
}

TEST_F(CommandTest, SettingsAreChangedByHand) {
  // Names are taken in either case of letters, and an empty answer keeps the value, so OSMODE
  // stays 1.
  Run(L"run SET ORTHOMODE 1\nrun SET osmode 1\nrun SET OSMODE .\nrun SET NOSUCH 1\nrefused NOSUCH");
  EXPECT_EQ(GetShortVariable(L"ORTHOMODE"), 1);
  EXPECT_EQ(GetShortVariable(L"OSMODE"), 1);
  // F3 turns snaps off and on.
  Run(L"run LINE 0,0 1000,0 .\nrun ZOOM A\nrun POINT\nclick 1,0\nkey 114\nrun POINT\nclick 2,0\nkey 114");
  EXPECT_EQ(EntitiesOf<AcDbPoint>()[0]->position().x, 0);
  EXPECT_EQ(EntitiesOf<AcDbPoint>()[1]->position().x, 2);
  EXPECT_EQ(GetShortVariable(L"OSMODE"), 1);
  // So does F8 with straight lines.
  Run(L"run LINE 0,500\nclick 900,530\nkey 119\nclick 500,800\nenter");
  EXPECT_EQ(EntitiesOf<AcDbLine>()[1]->endPoint().y, 500);
  EXPECT_EQ(EntitiesOf<AcDbLine>()[2]->endPoint().y, 800);
  EXPECT_TRUE(HasPrinted(L"<正交关>"));
}

TEST_F(CommandTest, KeysEraseTakeBackAndBringAgain) {
  // Nothing is chosen yet, so this Delete must leave the line.
  Run(L"run LINE 0,0 1000,0 .\nrun ZOOM A\nkey 46");
  // Each entry goes on from the one before: Delete leaves no line, Ctrl+Z brings it back, Ctrl+Y
  // removes it again. Ctrl stays down across the last two.
  const std::tuple<const wchar_t*, size_t> presses[] = {
      {L"click 500,0\nkey 46", 0}, {L"mod ctrl on\nkey 90", 1}, {L"key 89\nmod ctrl off", 0}};
  for (const auto& [keys, lines] : presses) {
    Run(keys);
    EXPECT_EQ(EntitiesOf<AcDbLine>().size(), lines) << CString(keys);
  }
}

// Somebody else opens the file, changes it and saves it.
static void SaveElsewhere(const CString& path) {
  AcDbDatabase drawing(false);
  ASSERT_EQ(drawing.readDwgFile(path), Acad::eOk);
  // The contents have to differ: a new time on the same contents does not count as somebody's
  // work.
  ASSERT_EQ(drawing.setLtscale(drawing.ltscale() + 1), Acad::eOk);
  ASSERT_EQ(drawing.saveAs(path), Acad::eOk);
}

TEST_F(CommandTest, SavingOverwritesNobodysWork) {
  wchar_t folder[260];
  GetTempPathW(260, folder);
  const CString plan = CString(folder) + L"plan.dxf", other = CString(folder) + L"other.dxf";
  // Files left by an earlier run would change what SAVEAS asks.
  for (const auto& path : {plan, other}) DeleteFileW(path);
  Run(L"run SAVEAS \"" + plan + L"\"\nrun SAVEAS .");
  EXPECT_TRUE(HasPrinted(L"图形文件</"));                // as this system writes paths
  std::filesystem::last_write_time(HostPath(plan), {});  // its bytes stay
  Run(L"run SAVEAS .\nrun OPEN \"" + plan + L"\"");
  SaveElsewhere(plan);
  Run(L"run SAVEAS .\nrefused 已被他人保存");
  // With a user present the command asks instead of refusing: N keeps the other's file, Y writes
  // over it, and the save after that meets no question.
  TheEditor().SetHeadless(false);
  Run(L"run SAVEAS . N");
  EXPECT_TRUE(acDocManager->curDocument()->IsFileNewer());
  Run(L"run SAVEAS . Y\nrun SAVEAS .");
  EXPECT_FALSE(acDocManager->curDocument()->IsFileNewer());

  Run(L"run SAVEAS \"" + other + L"\"\nrun OPEN \"" + plan + L"\"\nrun SAVEAS \"" + other +
      L"\" Y\nrefused 该图形已打开");
  // Y allows replacing a file, but not one that is open as another drawing, and the refused save
  // leaves the path alone.
  EXPECT_EQ(acDocManager->curDocument()->Path(), plan);

  // With a file there is no question; other kinds of files are none of ours.
  Run(L"run LINE 0,0 1,0 .\nrun SAVE");
  EXPECT_FALSE(acDocManager->curDocument()->IsChanged());
  Run(L"run SAVEAS client.dwg\nrefused 只支持DXF\nrun NEW\nrun SAVE \"" + CString(folder) + L"new\"");
  // A new drawing has no file yet, so SAVE takes a name, and the ending is added.
  EXPECT_EQ(acDocManager->curDocument()->Path(), CString(folder) + L"new.dxf");
  Run(L"run CLOSE\nrun OPEN \"" + CString(folder) + L"new\"");
  EXPECT_EQ(acDocManager->curDocument()->Path(), CString(folder) + L"new.dxf");
}
