// Selections, picks and prompts, as commands use them and users answer them.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>

#include "platform/host/editor/commands.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/input.h"
#include "platform/host/editor/script.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/entities/lines.h"
#include "platform/host/finding/selection.h"
#include "platform/host/view/drawing_view.h"
#include "platform/kernel/geometry/line.h"
#include "platform/kernel/geometry/point_list.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/windows/window/messages.h"

namespace {

std::function<void()> body;

class Picks : public testing::Test {
 protected:
  Picks() : document_(acDocManager->New()) {
    CommandStack()->addCommand(L"PICKS_TEST", L"PICKSTEST", L"PICKSTEST", ACRX_CMD_USEPICKSET,
                               [] { body(); });
    CurrentView().SetSize(800, 800);
    CurrentView().Look({500, 0}, 800);  // a pixel is a drawing unit
  }
  ~Picks() override {
    CommandStack()->removeGroup(L"PICKS_TEST");
    acDocManager->Close(document_);
  }

  // Runs the code as a command whose prompts get these answers.
  static void Run(const wchar_t* answers, std::function<void()> code) {
    body = std::move(code);
    const auto result = RunScript(CString(L"run PICKSTEST\n") + answers);
    EXPECT_TRUE(result.ok) << ToUtf8(result.message.Std());
  }
  static AcDbObjectId AddLine(TADSGePoint3d from, TADSGePoint3d to, const wchar_t* layer = L"0") {
    auto* const line = new AcDbLine(from, to);
    line->setLayer(InitLayer(layer, 1));
    return VekExport::AddToCurrentSpace(line);
  }
  static std::vector<AcDbObjectId> Ids(const TPickEntSet& set) { return {set.begin(), set.end()}; }

 private:
  AcApDocument* document_;
};

using testing::ElementsAre;
const TRBList kLines(RTDXF0, L"LINE");

TEST_F(Picks, FilterOfTheAxisLayers) {
  const AcDbObjectId axis = AddLine({0, 0}, {1000, 0}, LAY_AXIS),
                     ofBoundPlan = AddLine({0, 20}, {1000, 20}, L"PLAN$0$DOTE");
  AddLine({0, 50}, {1000, 50}, LAY_DIMAX);
  TPickEntSet found;
  EXPECT_EQ(found.Get(L"X", nullptr, nullptr, TRBList(kLines).Append(GetAxisLayerRBMask())), RTNORM);
  EXPECT_THAT(Ids(found), ElementsAre(axis, ofBoundPlan));
}

TEST_F(Picks, FencesRunInTheUcsAndInOrder) {
  const AcDbObjectId far = AddLine({900, -50}, {900, 50}), near = AddLine({100, -50}, {100, 50}),
                     middle = AddLine({500, -50}, {500, 50});
  TPickEntSet found;
  EXPECT_EQ(found.Get(L"F", TPointList({0, 0}, {1000, 0}), nullptr, kLines), RTNORM);
  EXPECT_THAT(Ids(found), ElementsAre(near, middle, far));

  const double c = std::cos(M_PI / 6), s = std::sin(M_PI / 6);
  acdbHostApplicationServices()->workingDatabase()->SetUcs({0, 0, 0}, {c, s, 0}, {-s, c, 0});
  const AcDbObjectId across =
      AddLine({500 * c + 20 * s, 500 * s - 20 * c}, {500 * c - 20 * s, 500 * s + 20 * c});
  EXPECT_EQ(found.Get(L"F", TPointList({450, 0}, {1000, 0}), nullptr, kLines), RTNORM);
  EXPECT_THAT(Ids(found), ElementsAre(across));
  EXPECT_EQ(found.Get(L"C", TADSGePoint3d(5000, 5000), TADSGePoint3d(6000, 6000), kLines), RTERROR);
  EXPECT_EQ(found.Length(), 0);
}

TEST_F(Picks, OneEntity) {
  const AcDbObjectId line = AddLine({300, 0}, {700, 100});
  std::vector<std::pair<int, int>> answers;
  TADSGePoint3d point;
  TEntitySet entity;
  Run(L"click 500,300\nenter\nesc\nclick 500,53", [&] {
    SetVariable(L"PICKBOX", 5);
    SetVariable(L"OSMODE", 0);
    for (int i = 0; i < 4; i++) {
      const int result = SelectEntity(L"\npick:", entity, point, kLines);
      answers.emplace_back(result, GetShortVariable(L"ERRNO"));
    }
  });
  ASSERT_EQ(answers.size(), 4u);
  EXPECT_EQ(answers[0], std::pair(RTERROR, 7));
  EXPECT_EQ(answers[1], std::pair(RTERROR, 52));
  EXPECT_EQ(answers[2].first, RTCAN);
  EXPECT_EQ(answers[3].first, RTNORM);
  EXPECT_EQ(entity, line);
  EXPECT_LT(point.Distance({300, 0}, {700, 100}), 1e-6);
  EXPECT_LT(point.Distance(TADSGePoint3d(500, 53)), 5);
}

TEST_F(Picks, SeveralEntities) {
  const AcDbObjectId line = AddLine({300, 0}, {700, 0});
  int first = 0, second = 0, third = 0, fourth = 0, remaining = -1;
  wchar_t letter = 0;
  TPickEntSet picked, none;
  none.Add(line);  // left from an earlier selection
  SetFirstSelection({line});
  Run(L"enter\ntext q\npick 500,0\nesc", [&] {
    first = SelectEntities(L"\nselect:", picked, kLines);  // takes what was selected before
    remaining = DocGetPickFirst().Length();
    second = SelectEntities(L"\nselect:", none, kLines);
    none.Add(line);
    third = SelectEntities(L"\nselect:", none, kLines, L"Q S", letter);
    remaining += none.Length();
    none.Add(line);
    fourth = SelectEntities(L"\nselect:", none, kLines);
  });
  EXPECT_EQ(first, RTNORM);
  EXPECT_THAT(Ids(picked), ElementsAre(line));
  EXPECT_EQ(remaining, 0);
  EXPECT_EQ(second, RTERROR);
  EXPECT_EQ(third, RTKWORD);
  EXPECT_EQ(letter, L'Q');
  EXPECT_EQ(fourth, RTCAN);
  EXPECT_EQ(none.Length(), 0);
}

TEST_F(Picks, DraggedEntitiesMoveOrStay) {
  TPickEntSet set;
  set.Add(AddLine({0, 0}, {1000, 0}));
  std::vector<int> results;
  std::vector<double> heights;
  bool alsoAtOldPlace = false;
  CurrentView().onChange = [&](bool) {
    alsoAtOldPlace |= CurrentView().Shown().dragged && !CurrentView().IsBlanked(set[0]);
  };
  Run(L"move 5,5\nenter\ntext r\nmove 9,9\nesc\npt 0,70", [&] {
    const auto note = [&](int result) {
      results.push_back(result);
      heights.push_back(ZYGeLine(set[0], 1).StartPoint().y);
    };
    note(VekExport::DragMovePickSet(set, {0, 0}, L"\nto:"));
    note(VekExport::DragMovePickSet(set, {0, 0}, L"\nto:", L"R"));
    note(VekExport::DragPickSet(set, {0, 0}));
    note(VekExport::DragPickSet1(set, {0, 20}));
  });
  EXPECT_THAT(results, ElementsAre(RTNONE, RTKWORD, RTCAN, RTNORM));
  EXPECT_THAT(heights, ElementsAre(0, 0, 0, 50));
  CurrentView().onChange = nullptr;
  EXPECT_FALSE(alsoAtOldPlace);
  EXPECT_FALSE(CurrentView().IsBlanked(set[0]));
}

TEST_F(Picks, NewEntitiesLandWhereTheUserClicks) {
  TPickEntSet set;
  set.Add(AddLine({0, 0}, {1000, 0}));
  const ScopedVariable ortho(L"ORTHOMODE", 1);
  Run(L"click 300,200", [&] { VekExport::DragPickSet(set, {0, 0}); });
  EXPECT_LT(ZYGeLine(set[0], 1).StartPoint().Distance2d({300, 200}), 2);
}

TEST_F(Picks, EntityUnderTheHandIsMarked) {
  const AcDbObjectId line = AddLine({0, 0}, {1000, 0});
  TEntitySet under;
  bool marked = false;
  SetHandCursorSelectEntity(under);
  SetHandCursorSelectType(L"LINE");
  acedRegisterFilterWinMsg(MouseMoveMonitorByHandCursor);
  Run(L"move 500,0\nenter", [&] {
    TADSGePoint3d point;
    StartChangeCursor();
    VekExport::GetPickPoint(nullptr, L"\nplace", point);
    marked = CurrentView().IsHighlighted(line);
    EndChangeCursor();
  });
  acedRemoveFilterWinMsg(MouseMoveMonitorByHandCursor);
  EXPECT_EQ(under, line);
  EXPECT_TRUE(marked);
  EXPECT_FALSE(CurrentView().IsHighlighted(line));
}

TEST_F(Picks, CollectsWhatACommandCopies) {
  const AcDbObjectId line = AddLine({0, 0}, {100, 0});
  TPickEntSet collected;
  Run(L"", [&] {
    collected.IncludeBegin();
    const TEntitySet made = AddLine({0, 10}, {100, 10});
    acedCommand(RTSTR, L"COPY", RTENAME, static_cast<const int64_t*>(made), RTSTR, L"", RTSTR, L"0,0", RTSTR,
                L"0,0", RTNONE);
    TEntitySet(made).Erase();
    collected.IncludeEnd();
  });
  ASSERT_EQ(collected.Length(), 1);
  EXPECT_NE(collected[0], line);
  TADSGePoint3d low, high;
  collected.GetExtend(low, high);
  EXPECT_EQ(low.y, 10);
}

TEST_F(Picks, PromptsAndGuards) {
  SetVariable(L"OSMODE", 4133);
  int inside = -1, point = 0, yes = 0, no = 0, cancelled = 0;
  TADSGePoint3d p;
  Run(L"text r\nenter\ntext n\nesc", [&] {
    {
      ScopedVariable guard(L"OSMODE", 0);
      inside = GetShortVariable(L"OSMODE");
    }
    acedInitGet(0, L"U R");
    point = VekExport::GetPickPoint(nullptr, L"\nplace", p);
    yes = VekExport::YesNoQuestion(L"\nsure", 1);
    no = VekExport::YesNoQuestion(L"\nsure", 1);
    cancelled = VekExport::YesNoQuestion(L"\nsure", 0);
  });
  EXPECT_EQ(inside, 0);
  EXPECT_EQ(GetShortVariable(L"OSMODE"), 4133);
  EXPECT_EQ(point, RTKWORD);
  EXPECT_EQ(yes, 1);
  EXPECT_EQ(no, 0);
  EXPECT_EQ(cancelled, RTCAN);
}

// A dialog beside a point prompt asks for a distance of its own.
BOOL AskInside(MSG* message) {
  static bool isInside = false;
  if (isInside || message->message != WM_KEYDOWN || message->wParam != VK_F2) return FALSE;
  isInside = true;
  double distance = 0;
  acedGetDist(nullptr, L"\ndistance:", &distance);
  isInside = false;
  return TRUE;
}

TEST_F(Picks, KeywordsBelongToOnePrompt) {
  int result = 0;
  const auto askPoint = [&] {
    TADSGePoint3d point;
    acedInitGet(0, L"U R");
    result = VekExport::GetPickPoint(nullptr, L"\nplace", point);
  };
  acedRegisterFilterWinMsg(AskInside);
  Run(L"key 113\ntext 5\ntext r", askPoint);
  EXPECT_EQ(result, RTKWORD);
  const auto refused = RunScript(L"run PICKSTEST\nkey 113\ntext r");
  acedRemoveFilterWinMsg(AskInside);
  EXPECT_GE(refused.message.Find(L"distance"), 0) << ToUtf8(refused.message.Std());
}

TEST_F(Picks, ViewMovesOnlyWhenNeeded) {
  TADSGePoint3d low, high, lowAfter, highAfter;
  VekExport::GetScreenCorner(low, high);
  VekExport::AssureOnScreen({200, -100}, {800, 100});
  VekExport::GetScreenCorner(lowAfter, highAfter);
  EXPECT_EQ(low, lowAfter);
  VekExport::AssureOnScreen({2000, 0}, {2100, 50});
  VekExport::GetScreenCorner(lowAfter, highAfter);
  EXPECT_GE(highAfter.x, 2100);
  EXPECT_NEAR(highAfter.x - lowAfter.x, high.x - low.x, 1e-6);
  VekExport::ArxZoomTo({0, 0}, 10000, 100);
  double width = 0, height = 0;
  VekExport::GetScreenSize(width, height);
  EXPECT_GE(width, 10000);
}

}  // namespace
