// Picks and selections of the package, and the prompts that go with them.
#include "platform/kernel/services/picks.h"

#include "platform/host/commands.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/text.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/clipping.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/styles.h"
#include "testing/drawing_test.h"

class PickTest : public DrawingTest {
 protected:
  void SetUp() override {
    DrawingTest::SetUp();
    SetVariable(L"OSMODE", 0);
    CurrentView().Look({500, 500}, 2000);
  }
  static int Errno() { return GetShortVariable(L"ERRNO"); }
  const TRBList lines_{RTDXF0, L"LINE"};
};

TEST_F(PickTest, SinglePicks) {
  Run(L"run LINE 0,0 1000,0 .\nrun LINE 0,500 1000,800 .\nrun TEXT 0,1000 50 0 word");
  const auto all = Entities();
  TEntitySet entity;
  TADSGePoint3d point;
  wchar_t letter = 0;
  Feed(L"pt 500,500.5\npt 300,592\npt 20,1020\nenter\nesc\ntext q\npt 700,1");
  EXPECT_EQ(SelectEntity(L"\nPick:", entity, point, lines_), RTERROR);  // nothing there
  EXPECT_EQ(Errno(), 7);
  EXPECT_EQ(SelectEntity1(L"\nPick:", entity, point, lines_), RTNORM);
  EXPECT_EQ(entity, all[1]);
  EXPECT_LT(point.Distance(TADSGePoint3d(0, 500), TADSGePoint3d(1000, 800)), 1e-6);
  EXPECT_EQ(SelectEntity(L"\nPick:", entity, point, lines_), RTERROR);  // the filter refuses it
  EXPECT_EQ(Errno(), 7);
  EXPECT_EQ(SelectEntity(L"\nPick:", entity, lines_), RTERROR);
  EXPECT_EQ(Errno(), 52);
  EXPECT_EQ(THookMsg().GetValue(), 13);
  EXPECT_EQ(SelectEntity(L"\nPick:", entity, lines_), RTCAN);
  EXPECT_EQ(SelectEntity(L"\nPick:", entity, lines_, L"Q S", letter), RTKWORD);
  EXPECT_EQ(letter, L'Q');
  EXPECT_EQ(entity.FilterSelect1(2, L"\nPick:", lines_, point), RTNORM);
  EXPECT_EQ(entity, all[0]);
  EXPECT_EQ(THookMsg().GetValue(), 0);
}

TEST_F(PickTest, SetsHoldWhatTheLatestSelectionFound) {
  Run(L"run LINE 0,0 1000,0 .\nrun LINE 0,500 1000,500 .\nrun TEXT 0,1000 50 0 word");
  const auto all = Entities();
  TPickEntSet set;
  wchar_t letter = 0;

  SetFirstSelection({all[2], all[1]});
  EXPECT_EQ(SelectEntities(L"\nSelect:", set, lines_), RTNORM);  // without a prompt
  EXPECT_EQ(set.AsIdArray().length(), 1);
  EXPECT_FALSE(HasPrinted(L"Select:"));
  EXPECT_EQ(DocGetPickFirst().Length(), 0);
  Feed(L"text s");
  EXPECT_EQ(SelectEntities(L"\nSelect:", set, lines_, L"Q S", letter), RTKWORD);
  EXPECT_EQ(letter, L'S');
  EXPECT_EQ(set.Length(), 0);
  set.Add(all[0]);
  Feed(L"esc\nenter");
  EXPECT_EQ(set.Get(L":$", L"\nAdd:", L"\nRemove:", lines_), RTCAN);
  EXPECT_EQ(set.Length(), 0);
  set.Add(all[0]);
  EXPECT_EQ(SelectEntities(L"\nSelect:", set, lines_), RTERROR);
  EXPECT_EQ(Errno(), 52);
  EXPECT_EQ(set.Length(), 0);
  set.Add(all[0]);
  EXPECT_EQ(set.Get(L"C", TADSGePoint3d(5000, 5000), TADSGePoint3d(6000, 6000), lines_), RTERROR);
  EXPECT_EQ(set.Length(), 0);

  SetFirstSelection({all[0]});
  Feed(L"pick 500,500");
  EXPECT_EQ(set.Get(L":S:$", L"\nAdd:", L"", lines_), RTNORM);
  EXPECT_EQ(set[0], all[1]);
  TEntitySet entity;
  SetFirstSelection({all[2], all[0]});
  EXPECT_EQ(SelectEntity(L"\nPick:", entity, lines_), RTNORM);
  EXPECT_EQ(entity, all[0]);

  // Filters for axes.
  const TEntitySet axis = VekExport::AddToCurrentSpace(new AcDbLine({0, 0, 0}, {0, 9, 0}));
  {
    ObjectGuard<AcDbEntity> line(axis, AcDb::kForWrite);
    line->setLayer(InitLayer(LAY_AXIS, 1));
  }
  TRBList axes(RTDXF0, L"LINE");
  axes.Append(GetAxisLayerRBMask());
  EXPECT_EQ(set.Get(L"X", nullptr, nullptr, axes), RTNORM);
  EXPECT_EQ(set.Length(), 1);
  EXPECT_EQ(set[0], axis);
  TPickEntSet safe;
  Run(L"run UCS Z 30");
  EXPECT_EQ(VekExport::GetSafeSelection(1, {400, 400}, {600, 600}, L"LINE", safe), RTNORM);
  EXPECT_EQ(safe[0], all[1]);
}

TEST_F(PickTest, CommandsInBetweenAddTheirEntities) {
  Run(L"run LINE 0,0 1000,0 .");
  const auto all = Entities();
  ads_name name;
  acdbGetAdsName(name, all[0]);
  TPickEntSet set;
  set.IncludeBegin();
  acedCommand(RTSTR, L"_.COPY", RTENAME, name, RTSTR, L"", RTSTR, L"0,0", RTSTR, L"0,50", RTSTR, L"", RTNONE);
  TEntitySet(all[0]).Erase();
  set.IncludeEnd();
  ASSERT_EQ(set.Length(), 1);
  EXPECT_EQ(ZYGeLine(set[0], 1).StartPoint().y, 50);
}

TEST_F(PickTest, KeywordsAndVariablesEndWithTheirScope) {
  static int inner = 0;
  SetVariable(L"OSMODE", 4133);
  {
    TPushAcadVar<int, 0> quiet(L"OSMODE");
    EXPECT_EQ(GetShortVariable(L"OSMODE"), 0);
  }
  EXPECT_EQ(GetShortVariable(L"OSMODE"), 4133);

  Feed(L"text x\nrefused\ntext n\nenter\nesc\ntext r");
  EXPECT_EQ(VekExport::YesNoQuestion(L"\nSure?", 1), 0);
  EXPECT_TRUE(HasPrinted(L"\nSure? [是(Y)/否(N)]<Y>:"));
  EXPECT_EQ(VekExport::YesNoQuestion(L"\nSure?", 1), 1);
  EXPECT_EQ(VekExport::YesNoQuestion(L"\nSure?", 1), RTCAN);
  VekExport::InitGetBegin(0, L"U R");
  TADSGePoint3d point(7, 7);
  EXPECT_EQ(VekExport::GetPickPoint(nullptr, L"\nWhere", point), RTKWORD);
  EXPECT_EQ(point.x, 7);
  (void)inner;
}

TEST_F(PickTest, DraggedEntitiesMoveOrStay) {
  Run(L"run LINE 0,0 1000,0 .");
  TPickEntSet set;
  set.Get(L"X");
  const auto y = [&] { return ZYGeLine(set[0], 1).StartPoint().y; };
  Feed(L"move 5,5\nenter\ntext r\nmove 9,9\nesc\npt 0,70");
  EXPECT_EQ(VekExport::DragMovePickSet(set, {0, 0}, L"\nTo:"), RTNONE);
  EXPECT_EQ(VekExport::DragMovePickSet(set, {0, 0}, L"\nTo:", L"R"), RTKWORD);
  EXPECT_EQ(VekExport::DragPickSet(set, {0, 0}), RTCAN);
  EXPECT_EQ(y(), 0);
  EXPECT_EQ(VekExport::DragPickSet1(set, {0, 20}), RTNORM);
  EXPECT_EQ(y(), 50);
}

TEST_F(PickTest, LayerSetStays) {
  g_bTextDefaultLayer = 0;
  auto* const text = new TDbText;
  text->SetText(L"a");
  text->setLayer(InitLayer(L"X", 1));
  const AcDbObjectId id = VekExport::AddToCurrentSpace(text);
  EXPECT_EQ(VekExport::GetSymbolName(AcDbEntity::cast(LiveObject(id))->layerId()), L"X");
  g_bTextDefaultLayer = 1;
}

TEST_F(PickTest, EntityUnderTheHand) {
  Run(L"run LINE 0,0 1000,0 .\nrun TEXT 0,1000 50 0 word");
  const auto all = Entities();
  TEntitySet under;
  SetHandCursorSelectEntity(under);
  SetHandCursorSelectType(L"LINE");
  acedRegisterFilterWinMsg(MouseMoveMonitorByHandCursor);
  StartChangeCursor();
  Feed(L"move 500,0\nenter");
  TADSGePoint3d p;
  acedGetPoint(nullptr, L"\n", p);
  EXPECT_EQ(under, all[0]);
  EXPECT_TRUE(CurrentView().IsHighlighted(all[0]));
  EndChangeCursor();
  EXPECT_FALSE(CurrentView().IsHighlighted(all[0]));
  acedRemoveFilterWinMsg(MouseMoveMonitorByHandCursor);
}
