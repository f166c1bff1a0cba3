// The text that a point means.
#include "platform/kernel/services/text_hits.h"

#include <gtest/gtest.h>

#include "platform/host/drawing/database.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "platform/kernel/entities/symbol/north_arrow.h"
#include "platform/kernel/services/adding.h"

TEST(TextHits, PointsAndTexts) {
  AcDbDatabase drawing;
  // Has to be undone before the drawing goes out of scope, as the last line of the test does, or
  // the host would keep a pointer to a destroyed database.
  acdbHostApplicationServices()->setWorkingDatabase(&drawing);
  // Takes over the part that the hit test hands out and deletes it. "none" stands for null, which
  // keeps it apart from a part with an empty text.
  const auto hit = [](AcDbObjectId id, const TADSGePoint3d& point) {
    const std::unique_ptr<TSubText> text(HitTestOnText(TEntitySet(id), point));
    return text ? ToUtf8(text->GetText().Std()) : "none";
  };

  auto* text = new TDbText;
  text->SetText(L"m^U2^U");
  // The point is far away, but the entity has one text only, so that text is meant. It comes back
  // with its marks as stored.
  EXPECT_EQ(hit(VekExport::AddToModelSpace(text), {1e6, 1e6}), "m^U2^U");

  auto* lines = new TDbMText;
  lines->SetText(L"one\r\ntwo");
  const AcDbObjectId paragraph = VekExport::AddToModelSpace(lines);
  // The lines run downwards from the origin, so -700 is on the second. The next point lies beside
  // the paragraph and means all of it.
  EXPECT_EQ(hit(paragraph, {50, -700}), "two");
  EXPECT_EQ(hit(paragraph, {1e6, 0}), "one\r\ntwo");

  auto* leader = new TDbSymbMultiLeader;
  TADSGePointList vertexes;
  vertexes.Append(TADSGePoint3d(-1000, -1000));
  leader->SetLeaderVertexes(vertexes, 1);
  leader->SetTextBaseLen(20, kPaper);
  leader->SetText1(L"up");
  leader->SetText2(L"down");
  const AcDbObjectId note = VekExport::AddToModelSpace(leader);
  // Three cases of an entity with two texts: on the upper one; within the entity's box, which the
  // vertex at -1000,-1000 stretches, but on neither text; and far below, where the lower text is
  // nearest.
  EXPECT_EQ(hit(note, {100, 200}), "up");
  EXPECT_EQ(hit(note, {-500, -500}), "none");
  EXPECT_EQ(hit(note, {0, -9000}), "down");

  auto* host = new AcDbText({5000, 5000, 0}, L"TEXT", drawing.textstyle(), 350, 0);
  EXPECT_EQ(hit(VekExport::AddToModelSpace(host), {0, 0}), "TEXT");

  // A line of a host's paragraph counts as a whole, whatever changes in it and wherever it wraps.
  auto* wrapped = new AcDbMText;
  // \C1; changes the colour within the braces and \P ends the line. Neither may appear in the text
  // that is found.
  wrapped->setContents(L"钢筋{\\C1;C20}混凝土一二三四五\\Ptwo");
  wrapped->setLocation({0, 20000, 0});
  wrapped->setTextHeight(350);
  wrapped->setWidth(1500);
  const AcDbObjectId paragraphId = VekExport::AddToModelSpace(wrapped);
  // Both points, 200 and 600 lower than that, are on rows of the first line, which the width of
  // 1500 wraps. Each has to give the unwrapped line.
  EXPECT_EQ(hit(paragraphId, {100, 19800}), "钢筋C20混凝土一二三四五");
  EXPECT_EQ(hit(paragraphId, {100, 19200}), "钢筋C20混凝土一二三四五");
  EXPECT_EQ(hit(paragraphId, {1e6, 0}), "钢筋C20混凝土一二三四五\r\ntwo");
  acdbHostApplicationServices()->setWorkingDatabase(nullptr);
}

// Commands read and change texts and the direction of north through data lists.
TEST(TextHits, EntityData) {
  AcDbDatabase drawing;
  acdbHostApplicationServices()->setWorkingDatabase(&drawing);
  auto* text = new TDbText;
  text->SetText(L"old");
  TEntitySet entity(VekExport::AddToModelSpace(text));
  TRBList data;
  ASSERT_EQ(entity.GetData(data), RTNORM);
  // Group code 1 carries the text string, and 50 further down the rotation angle.
  ASSERT_TRUE(data.Find(1));
  EXPECT_EQ(std::wstring(data.Find(1)->resval.rstring), L"old");
  entity.SetData(1, L"new");
  EXPECT_EQ(entity.Modify(), RTNORM);
  // The pointer still serves after Modify because the drawing owns the text and the change is made
  // in that same object.
  EXPECT_EQ(text->GetText(), L"new");

  auto* north = new TDbSymbNorthThumb;
  north->SetRotation(1.25);
  entity = TEntitySet(VekExport::AddToModelSpace(north));
  ASSERT_EQ(entity.GetData(data), RTNORM);
  ASSERT_TRUE(data.Find(50));
  EXPECT_NEAR(data.Find(50)->resval.rreal, 1.25, 1e-12);
  acdbHostApplicationServices()->setWorkingDatabase(nullptr);
}
