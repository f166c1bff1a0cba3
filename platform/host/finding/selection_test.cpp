// Selections: what windows, fences, picks and filters find, and how the prompts end.
#include "platform/host/finding/selection.h"

#include "platform/host/drawing/block.h"
#include "platform/host/editor/editor.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/texts.h"
#include "testing/drawing_test.h"

// Checks which entities searches and prompts return, in which order, and with which result code
// and ERRNO. Run draws and plays pointer steps while no command runs; Feed queues the input that
// the next asking call consumes, so it has to come before that call. Found turns ids into
// positions among all entities and keeps their order, so the expected lists check the order as
// well. An id that is no longer in the drawing gives the number of entities, a position that none
// of them has.
class SelectionTest : public DrawingTest {
 protected:
  void SetUp() override {
    DrawingTest::SetUp();
    // With object snaps on, picked points could jump to nearby ends and centres instead of staying
    // where the scripts put them.
    SetVariable(L"OSMODE", 0);
  }
  // Positions among all entities, so that expectations read easily.
  static std::vector<int> Found(const EntityIds& ids) {
    const auto all = Entities();
    std::vector<int> found;
    for (const auto id : ids)
      found.push_back(static_cast<int>(std::find(all.begin(), all.end(), id) - all.begin()));
    return found;
  }
  // SetOf gives null for a freed name and is dereferenced here, so call this only after a
  // selection that returned RTNORM.
  static std::vector<int> Found(const ads_name set) { return Found(*SetOf(set)); }
  using Ints = std::vector<int>;
};

TEST_F(SelectionTest, WindowsAndFencesMeetWhatIsDrawn) {
  Run(LR"(
    run LINE 0,0 100,100 .
    run CIRCLE 50,0 10
    run TEXT 200,0 10 0 word
    run LINE 60,0 60,5 .)");
  const resbuf* const all = nullptr;
  EXPECT_EQ(Found(EntitiesInWindow({20, 60}, {10, 90}, true, all)), Ints{});  // in the box of the line only
  EXPECT_EQ(Found(EntitiesInWindow({49, 49}, {51, 51}, true, all)), Ints{0});
  EXPECT_EQ(Found(EntitiesInWindow({39, -11}, {61, 11}, false, all)), (Ints{1, 3}));
  EXPECT_EQ(Found(EntitiesInWindow({41, -11}, {61, 11}, false, all)),
            Ints{3});                                                          // the circle bulges out of it
  EXPECT_EQ(Found(EntitiesInWindow({45, -2}, {55, 2}, true, all)), Ints{});    // within the circle
  EXPECT_EQ(Found(EntitiesInWindow({201, 1}, {202, 2}, true, all)), Ints{2});  // within the text
  EXPECT_EQ(Found(EntitiesInWindow({60, -5}, {60, 5}, true, all)),
            (Ints{1, 3}));  // no width; touches the circle
  // The slanted edge runs along y = x + 10, parallel to the line. The boxes of the two overlap,
  // yet the shapes never meet.
  EXPECT_EQ(Found(EntitiesInPolygon({{0, 10}, {90, 100}, {0, 100}}, true, all)), Ints{});
  // The fence runs from right to left: at x = 60 it meets the circle and the short line, at its
  // end the diagonal. The circle is met again at x = 40 but listed once.
  EXPECT_EQ(Found(EntitiesAlongFence({{100, 0}, {0, 0}}, all)), (Ints{1, 3, 0}));
  EXPECT_EQ(Found(EntitiesAlongFence({{100, 100}, {200, 100}}, all)), Ints{0});  // end to end
  EXPECT_EQ(Found(EntitiesAlongFence({{-20, -20}, {20, 20}}, all)), Ints{0});    // along the line
}

TEST_F(SelectionTest, FindsWhatChangedAndForgetsWhatIsGone) {
  Run(L"run LINE 0,0 10,0 .");
  EXPECT_EQ(EntitiesInWindow({4, -1}, {5, 1}, true, nullptr).size(), 1u);
  {
    // The guard keeps the line open until the block ends. The search inside must already see the
    // new end point, and the one after it must no longer find the line at its old place.
    ObjectGuard<AcDbLine> line(Entities()[0], AcDb::kForWrite);
    line->setEndPoint({0, 10});
    EXPECT_EQ(EntitiesInWindow({-1, 4}, {1, 5}, true, nullptr).size(), 1u);  // while it is open for writing
  }
  EXPECT_EQ(EntitiesInWindow({4, -1}, {5, 1}, true, nullptr).size(), 0u);
  Run(L"run ERASE ALL .");
  EXPECT_EQ(EntitiesInWindow({-1, 4}, {1, 5}, true, nullptr).size(), 0u);
  Run(L"run U");
  EXPECT_EQ(EntitiesInWindow({-1, 4}, {1, 5}, true, nullptr).size(), 1u);
}

TEST_F(SelectionTest, PointsAreInTheUsersSystem) {
  Run(L"run LINE 0,0 100,0 .\nrun UCS Z 90");
  // The system is turned by 90 degrees, so the world's x axis points along the user's -y. The line
  // runs from 0,0 to 0,-100 here, and the window covers its world stretch from x = 50 to 60.
  const auto found = EntitiesInWindow({-1, -60}, {1, -50}, true, nullptr);
  EXPECT_EQ(found.size(), 1u);
  EntityPick pick;
  Feed(L"pt 0.2,-55");
  EXPECT_EQ(AskEntity(L"", nullptr, pick), RTNORM);
  EXPECT_TRUE(pick.point.isEqualTo({0, -55})) << pick.point;  // on the line
}

TEST_F(SelectionTest, Filters) {
  Run(LR"(
    run LINE 0,0 1,0 .
    run LAYER M AXIS_1 C 1 . .
    run TEXT 0,0 3 0 a
    run LAYOUT N Sheet
    run LINE 0,0 1,0 .)");
  // The second line was drawn on the sheet. With the model current again, finding it shows that
  // AllEntities does not depend on the current layout.
  SetVariable(L"CTAB", CString(L"Model"));
  // The layer made by M stays current, so this last line lies on AXIS_1 like the text, while the
  // first line does not.
  const int last = static_cast<int>(Entities().size()) - 1;  // the sheet may have a viewport of its own
  const struct {
    resbuf* filter;
    Ints found;
  } cases[] = {
      {acutBuildList(RTDXF0, L"line", RTNONE), {0, last}},
      {acutBuildList(8, L"DIM*,AXIS_#", RTNONE), {1, last}},
      {acutBuildList(-4, L"<NOT", RTDXF0, L"TEXT,", -4, L"NOT>", 67, 0, RTNONE), {0}},
      {acutBuildList(-4, L"<or", RTDXF0, L"TEXT", -4, L"<and", RTDXF0, L"LINE", 410, L"Sheet", -4, L"and>",
                     -4, L"or>", RTNONE),
       {1, last}},
      {acutBuildList(67, 0, RTNONE), {0, 1}},
      {acutBuildList(40, 3.0, RTNONE), {1}},
  };
  // In the third case the empty item behind the comma must match nothing. If it matched
  // everything, NOT would refuse the first line too.
  for (const auto& [filter, found] : cases) {
    EXPECT_EQ(Found(AllEntities(*acDocManager->curDocument()->database(), filter)), found);
    // Lists from acutBuildList belong to the caller, so each is released once its case is done.
    acutRelRb(filter);
  }
}

TEST_F(SelectionTest, PromptsEndAsCallersExpect) {
  Run(L"run LINE 0,0 100,0 .\nrun LINE 0,50 100,50 .\nrun TEXT 0,200 10 0 word");
  const wchar_t* const prompts[] = {L"\nAdd:", L"\nRemove:"};
  ads_name set;
  const auto errno_ = [] { return GetShortVariable(L"ERRNO"); };

  Feed(L"pick 50,50\nwindow 110,-10 90,60\nenter");  // picks add up, each once
  EXPECT_EQ(acedSSGet(L":$", prompts, nullptr, nullptr, set), RTNORM);
  EXPECT_EQ(Found(set), (Ints{1, 0}));
  // A typed point that hits nothing starts a window. The second corner is 110,-10 plus -20,20,
  // which is 90,10, so only the lower line is crossed.
  Feed(L"text 110,-10\ntext @-20,20\nenter");  // from the first corner
  EXPECT_EQ(acedSSGet(L":$", prompts, nullptr, nullptr, set), RTNORM);
  EXPECT_EQ(Found(set), Ints{0});
  // Enter with nothing picked and Esc must stay distinguishable: RTERROR with ERRNO 52 for the
  // one, RTCAN for the other.
  Feed(L"enter\nesc");
  EXPECT_EQ(acedSSGet(L":$", prompts, nullptr, nullptr, set), RTERROR);
  EXPECT_EQ(errno_(), 52);
  EXPECT_EQ(acedSSGet(L":$", prompts, nullptr, nullptr, set), RTCAN);

  // One action; what catches nothing stays in the prompt.
  Feed(L"window 500,500 600,600\ntext AU\npick 50,50");
  // No Enter is fed: the empty window does not count as the one action, and the pick that hits
  // ends the prompt.
  EXPECT_EQ(acedSSGet(L"_-#-M:S:$", prompts, nullptr, nullptr, set), RTNORM);
  EXPECT_EQ(Found(set), Ints{1});

  // A single pick that misses ends.
  ads_point point;
  ads_name name;
  Feed(L"pt 500,500");
  EXPECT_EQ(acedEntSel(L":$\nPick:", name, point), RTERROR);
  EXPECT_EQ(errno_(), 7);
  // The leading :$ is an option to the call, not part of the text shown.
  EXPECT_TRUE(HasPrinted(L"\nPick:"));
  EXPECT_FALSE(HasPrinted(L":$"));
}

TEST_F(SelectionTest, TheSelectionMadeBeforehand) {
  Run(L"run LINE 0,0 100,0 .\nrun TEXT 0,50 10 0 word\npick 50,0\npick 1,51");
  EXPECT_EQ(Found(FirstSelection()), (Ints{0, 1}));
  const wchar_t* const prompts[] = {L"\nAdd:", L"\nRemove:"};
  resbuf* const lines = acutBuildList(RTDXF0, L"LINE", RTNONE);
  ads_name set;
  // One Esc for each call that really asks. The first two calls leave the earlier selection alone
  // and are cancelled. The third takes it without asking, keeps only the line because of the
  // filter, and empties it. The fourth finds nothing left and uses up the last Esc.
  Feed(L"esc\nesc\nesc");
  EXPECT_EQ(acedSSGet(L":S:$", prompts, nullptr, lines, set), RTCAN);
  EXPECT_EQ(acedSSGet(L":$-I", prompts, nullptr, lines, set), RTCAN);
  EXPECT_EQ(acedSSGet(L":$", prompts, nullptr, lines, set), RTNORM);
  EXPECT_EQ(Found(set), Ints{0});
  EXPECT_TRUE(FirstSelection().empty());
  EXPECT_EQ(acedSSGet(L":$", prompts, nullptr, lines, set), RTCAN);
  acutRelRb(lines);
}

TEST_F(SelectionTest, GripsOfWhatIsChosenMoveTogether) {
  Run(LR"(
    run LINE 0,0 100,0 .
    run LINE 100,0 100,50 .
    pick 50,0
    pick 100,20
    click 101,1
    move 150,0
    pt 120,-10)");
  // Looks the line up anew at each call, so it reports the ends as they are after the latest step.
  const auto ends = [](int index) {
    const auto* const line = AcDbLine::cast(LiveObject(Entities()[index]));
    return std::pair(line->startPoint(), line->endPoint());
  };
  // The click near 100,0 takes the grip that both lines share, so the end of one and the start of
  // the other move to 120,-10 together. The move to 150,0 is only a stage of the drag and leaves
  // no trace.
  EXPECT_EQ(ends(0), std::pair(AcGePoint3d(0, 0, 0), AcGePoint3d(120, -10, 0)));
  EXPECT_EQ(ends(1), std::pair(AcGePoint3d(120, -10, 0), AcGePoint3d(100, 50, 0)));
  EXPECT_EQ(Found(FirstSelection()), (Ints{0, 1}));
  Run(L"click 0,0\nmove 50,50\nesc");
  EXPECT_EQ(ends(0).first, AcGePoint3d(0, 0, 0));
  Run(L"click 0,0\ntext @-5,20");  // from the grip
  EXPECT_EQ(ends(0).first, AcGePoint3d(-5, 20, 0));
  // Two steps back cover the two finished drags. If the cancelled one counted as a step, the end
  // would still be at 120,-10.
  Run(L"run U\nrun U");
  EXPECT_EQ(ends(0).second, AcGePoint3d(100, 0, 0));
}

TEST_F(SelectionTest, ShiftTakesOutAndPBringsThePreviousSelection) {
  Run(LR"(
    run LINE 0,0 100,0 .
    run LINE 0,50 100,50 .
    run LINE 0,100 100,100 .
    window -10,-10 110,110
    mod shift on
    click 0,0
    window 110,110 90,90
    mod shift off)");
  EXPECT_EQ(Found(FirstSelection()), Ints{1});  // a grip was there
  // Drops the selection made beforehand, which the next acedSSGet would otherwise take without
  // asking.
  Run(L"esc");

  ads_name set;
  const auto select = [&](const wchar_t* steps) {
    Feed(steps);
    EXPECT_EQ(acedSSGet(L"", nullptr, nullptr, nullptr, set), RTNORM) << CString(steps);
    return Found(set);
  };
  EXPECT_EQ(select(L"text ALL\nmod shift on\npick 50,50\nmod shift off\nenter"), (Ints{0, 2}));
  Run(L"run ERASE L .");
  EXPECT_EQ(select(L"pick 50,0\npick 50,50\nenter"), (Ints{0, 1}));
  Run(L"run LAYOUT N Sheet\nrun LINE 0,0 1,0 .");
  Feed(L"text P\nenter");
  EXPECT_EQ(acedSSGet(L"", nullptr, nullptr, nullptr, set), RTERROR);  // it lies in the plan
  Run(L"run LAYOUT S Model");
  // The failed attempt on the sheet has not replaced the previous selection; back in the model it
  // is found again.
  EXPECT_EQ(select(L"text P\nenter"), (Ints{0, 1}));
}

// The callback is passed as a plain function pointer, so its lambda cannot capture anything. What
// it receives is gathered here, and the test clears it first.
static std::vector<CString> keywords;

TEST_F(SelectionTest, KeywordsRunTheCallback) {
  Run(L"run LINE 0,0 100,0 .\nrun LINE 0,50 100,50 .");
  const wchar_t* const prompts[] = {L"\nAdd:", L"\nRemove:"};
  ads_name set;
  keywords.clear();
  acedSSSetKwordCallbackPtr([](const wchar_t* keyword) -> resbuf* {
    keywords.push_back(keyword);
    // A returned string is printed and the selection goes on, so the pick fed after the keyword
    // still counts.
    if (keywords.back() == L"A") return acutBuildList(RTSTR, L"\nnoted", RTNONE);
    // The posted Enter ends the outer selection with nothing picked, which gives RTERROR and ERRNO
    // 52.
    if (keywords.back() == L"S") return acedPostCommand(L"\n"), nullptr;
    // Q: a selection of its own takes the place of this one.
    const wchar_t* const nested[] = {L"\nNested:", L""};
    ads_name inner;
    // A cancelled inner selection is handed back as a zero name, and the outer call then returns
    // RTCAN.
    if (acedSSGet(L":S:$", nested, nullptr, nullptr, inner) != RTNORM) inner[0] = inner[1] = 0;
    return acutBuildList(RTPICKS, inner, RTNONE);
  });
  Feed(L"text a\npick 50,0");
  EXPECT_EQ(acedSSGet(L":S:$:K", prompts, L"A_A", nullptr, set), RTNORM);
  Feed(L"text s");
  EXPECT_EQ(acedSSGet(L":S:$:K", prompts, L"SQ_SQ", nullptr, set), RTERROR);
  EXPECT_EQ(GetShortVariable(L"ERRNO"), 52);
  Feed(L"text q\npick 50,50");
  EXPECT_EQ(acedSSGet(L":S:$:K", prompts, L"Q _ Q", nullptr, set), RTNORM);
  EXPECT_EQ(Found(set), Ints{1});
  Feed(L"text q\nesc");
  EXPECT_EQ(acedSSGet(L":S:$:K", prompts, L"Q", nullptr, set), RTCAN);
  // Keywords typed in lower case arrive in capitals, once each.
  EXPECT_EQ(keywords, (std::vector<CString>{L"A", L"S", L"Q", L"Q"}));
  EXPECT_TRUE(HasPrinted(L"\nnoted"));
  // The pointer stays set beyond this test, so later selections would still call it.
  acedSSSetKwordCallbackPtr(nullptr);
}

TEST_F(SelectionTest, PicksReachIntoBlocks) {
  Run(LR"(
    run LINE 0,0 10,0 .
    run BLOCK INNER 0,0 L .
    run INSERT INNER 0,0 . .
    run BLOCK OUTER 0,0 L .
    run INSERT OUTER 100,0 2 90)");
  // Each BLOCK takes the entity made last into its definition, so only the reference to OUTER
  // remains in the drawing. Scaled by 2 and turned by 90 degrees, the line runs from 100,0 to
  // 100,20.
  ads_name name;
  ads_point point;
  ads_matrix toWorld;
  resbuf* containers = nullptr;
  Feed(L"pt 100,11");
  ASSERT_EQ(acedNEntSelP(L"\nPick:", name, point, 0, toWorld, &containers), RTNORM);
  AcDbObjectId line;
  acdbGetObjectId(line, name);
  EXPECT_TRUE(AcDbLine::cast(LiveObject(line)));
  AcGeMatrix3d matrix;
  for (int row = 0; row < 4; row++) std::copy_n(toWorld[row], 4, matrix.entry[row]);
  // The line's end 10,0 becomes 20,0 by the scale, 0,20 by the turn and 100,20 by the insertion
  // point. The matrix thus covers both levels of nesting.
  EXPECT_TRUE((matrix * AcGePoint3d(10, 0)).isEqualTo({100, 20}));
  // The innermost reference comes first, so INNER heads the list, OUTER follows and nothing comes
  // after it.
  ASSERT_TRUE(containers && containers->rbnext);
  AcDbObjectId outer;
  acdbGetObjectId(outer, containers->rbnext->resval.rlname);
  EXPECT_EQ(outer, Entities()[0]);
  EXPECT_FALSE(containers->rbnext->rbnext);
  acutRelRb(containers);
}

// On a layer that is off or frozen a part of a block is neither seen nor met.
TEST_F(SelectionTest, HiddenPartsOfBlocksAreNotThere) {
  // Layer 0 is made current again before the insertion. The reference itself then lies on a
  // visible layer, and HIDDEN can be frozen, which the current layer cannot.
  Run(LR"(
    run LINE 0,0 100,0 .
    run LAYER M HIDDEN .
    run LINE 0,500 100,500 .
    run LAYER S 0 .
    run BLOCK B 0,0 ALL .
    run INSERT B 0,0 . .)");
  const AcGePoint3dArray fence = {{50, 400}, {50, 600}};
  // While the layer is shown the fence does meet the line at y = 500, so the empty results below
  // come from hiding it.
  EXPECT_EQ(EntitiesAlongFence(fence, nullptr).size(), 1u);
  // The second round thaws the layer before turning it off, so that each state is tested by
  // itself.
  for (const wchar_t* const hide : {L"run LAYER F HIDDEN .", L"run LAYER T HIDDEN OFF HIDDEN ."}) {
    Run(hide);
    EXPECT_TRUE(EntitiesAt({50, 500}, nullptr).empty());
    EXPECT_TRUE(EntitiesAlongFence(fence, nullptr).empty());
    // This window takes only what lies wholly inside. It reaches up to y = 10, so the reference is
    // found only if the hidden line at y = 500 does not count.
    EXPECT_EQ(EntitiesInWindow({-10, -10}, {110, 10}, false, nullptr).size(), 1u);
    AcDbExtents box;
    AcDbEntity::cast(LiveObject(Entities()[0]))->getGeomExtents(box);
    EXPECT_EQ(box.maxPoint(), AcGePoint3d(100, 0));
  }
  // The first view of a drawing shows what is there, not what is hidden.
  Run(L"run ZOOM A");
  // The layer is still off here. A view that took in the hidden line would have to be at least 500
  // high.
  EXPECT_LT(CurrentView().Height(), 200);
}
