// Symbols: where their points lie, what they explode into, and that no field is lost on the way.
#include "platform/kernel/entities/symbol/symbol.h"

#include <gtest/gtest.h>

#include <numbers>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/texts.h"
#include "platform/host/finding/snaps.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/entities/symbol/arrow.h"
#include "platform/kernel/entities/symbol/break_lines.h"
#include "platform/kernel/entities/symbol/composing.h"
#include "platform/kernel/entities/symbol/coordinate.h"
#include "platform/kernel/entities/symbol/drawing_index.h"
#include "platform/kernel/entities/symbol/drawing_name.h"
#include "platform/kernel/entities/symbol/elevation.h"
#include "platform/kernel/entities/symbol/in_sight.h"
#include "platform/kernel/entities/symbol/index_pointer.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "platform/kernel/entities/symbol/north_arrow.h"
#include "platform/kernel/entities/symbol/review_note.h"
#include "platform/kernel/entities/symbol/section.h"
#include "platform/kernel/entities/table/sheet.h"
#include "platform/kernel/services/adding.h"
#include "testing/own_drawing.h"

namespace {

constexpr double kPi = std::numbers::pi;

using SymbolTest = OwnDrawingTest;

// Gives straight segments only; a test that needs an arc or a closed shape sets it afterwards with
// SetBulge or SetClosed.
ZYGePoly2D Path(std::initializer_list<TADSGePoint3d> nodes) {
  ZYGePoly2D path(0);
  for (const TADSGePoint3d& node : nodes) path.AppendNode(node);
  return path;
}

TADSGePointList Points(std::initializer_list<TADSGePoint3d> points) {
  TADSGePointList list;
  for (const TADSGePoint3d& point : points) list.Append(point);
  return list;
}

// Class and text of the pieces that hold a text.
std::string PieceTexts(const AcDbEntity& entity) {
  // T marks a text of the kernel, A one of the host. The pieces are joined in the order they come
  // in, so a comparison with this string also checks their order.
  std::string texts;
  for (const auto& piece : Pieces(entity)) {
    if (const auto* text = TDbText::cast(piece.get())) texts += "T:" + ToUtf8(text->GetText().Std()) + "|";
    if (const auto* text = AcDbText::cast(piece.get())) texts += "A:" + ToUtf8(text->textString()) + "|";
  }
  return texts;
}

// The circle still belongs to the list: keep the list alive as long as the pointer is used. Null
// when no piece is a circle, so callers check before reading it.
const AcDbCircle* CircleOf(const std::vector<std::unique_ptr<AcDbEntity>>& pieces) {
  for (const auto& piece : pieces)
    if (const auto* circle = AcDbCircle::cast(piece.get())) return circle;
  return nullptr;
}

// The point is evaluated once, so a call may be passed. Only x and y are compared.
#define EXPECT_POINT(point, px, py)        \
  do {                                     \
    const TADSGePoint3d at = point;        \
    EXPECT_NEAR(at.x, px, 1e-6) << #point; \
    EXPECT_NEAR(at.y, py, 1e-6) << #point; \
  } while (false)

// All that is drawn, as text.
std::string Drawn(const AcDbEntity& entity) {
  std::wstring drawn;
  // Thousandths as whole numbers: 12.3456 becomes 12346. Round-off far below that, as left by a
  // turn there and back, does not show in the string.
  const auto place = [](double x) { return std::lround(x * 1000); };
  const auto point = [&](const AcGePoint3d& p) {
    drawn += FormatText(L" %ld,%ld", {place(p.x), place(p.y)});
  };
  for (const DrawnShape& shape : RecordPicture(entity).shapes) {
    drawn += FormatText(L"\n%d", {shape.colour});
    if (const auto* text = std::get_if<DrawnText>(&shape.shape)) {
      drawn += L" \"" + text->text.Std() + FormatText(L"\" %.3f %.3f", {text->look.height, text->width});
      point(text->origin);
      // A second point further along the text puts its direction into the string; the origin alone
      // would not show a turn about itself.
      point(text->origin + text->along * 100);
    } else {
      const auto& path = std::get<DrawnPath>(shape.shape);
      drawn += FormatText(L" path %.3f", {path.startWidth});
      for (const AcGePoint3d& vertex : path.vertices) point(vertex);
    }
  }
  return ToUtf8(drawn);
}

// One of each class, with every field off its start value.
std::vector<std::unique_ptr<AcDbEntity>> OneOfEach() {
  // The tests of copying, undo, files and transformations run over this list. A new field has to
  // get a value here that changes the picture, or they cannot notice its loss.
  std::vector<std::unique_ptr<AcDbEntity>> all;
  const auto add = [&]<class T>(T* symbol) {
    // The list owns the symbol at once; the returned pointer is only for the setters that follow
    // and stays good when the list grows, since only the owners are moved.
    all.emplace_back(symbol);
    symbol->SetPScale(50);
    // MirroringMirrorsTheLines lays its mirror line by this same angle. Change both together.
    symbol->SetLayoutRotation(0.25);
    // The branch must be dropped at compile time, because a class that is not derived from
    // TDbSymbWithText need not have these setters.
    if constexpr (std::is_base_of_v<TDbSymbWithText, T>) {
      symbol->SetTextHeight(2.5);
      symbol->SetTextColor(3);
      symbol->SetMaskFlag(1);
    }
    return symbol;
  };
  auto* lines = add(new TDbMText);
  lines->SetText(L"两端对齐的段落 ^U2^U\r\n第二段");
  lines->SetLocation({10, 20});
  lines->SetHeight(5, kPaper);
  lines->SetXScale(0.7);
  lines->SetObliqueAngle(0.2);
  lines->SetRotation(0.1);
  lines->SetMaskFlag(1);
  lines->SetAlignment(12);
  lines->SetPageWidth(20, kPaper);
  lines->SetLineSpace(3, kPaper);

  auto* leader = add(new TDbSymbMultiLeader);
  leader->SetLeaderVertexes(Points({{0, 0}, {300, 100}}), 1);
  leader->SetLeaderPoint({500, 500});
  leader->SetTextBaseLen(-25, kPaper);
  leader->SetText1(L"上");
  leader->SetText2(L"下");
  leader->SetArrow(TDbSymbMultiLeader::kShortSlash);
  leader->SetArrowSize(4, kPaper);
  leader->SetTextAlign(3);
  leader->SetLeaderParalle(1);
  leader->SetText2BaseRatio(0.5);
  leader->m_ptTick1 = {-50, -50};
  leader->m_ptTick2 = {50, 50};

  for (int section = 0; section < 2; section++) {
    auto* pointer = add(new TDbSymbIndexPointer);
    // 1 in the first pass, 0 in the second. Both get the same fields, so one that shows under a
    // single setting of the flag is still compared.
    pointer->SetIndexPointer(!section);
    pointer->SetStartPoint({100, 100});
    pointer->SetAddedPoint({800, 300});
    pointer->SetTurnPoint({900, 900});
    pointer->SetTextBaseLen(-12, kPaper);
    pointer->SetSourceExtent(-9);
    pointer->SetText1(L"一");
    pointer->SetText2(L"二");
    pointer->SetIndexLabel(L"3");
    pointer->SetDrawingLabel(L"4");
    pointer->SetTextAlign(2);
    pointer->SetDimPos(1);
    pointer->SetExtendLineLen(17);
    pointer->SetPointIndexStyle(4);
    pointer->SetCenterPointX(150);
    pointer->SetCenterPointY(120);
    pointer->SetSourceExtentX(400);
    pointer->SetSourceExtentY(-300);
    pointer->SetChamferAngleRadius(40);
    pointer->SetFrameLineWidth(0.5);
    TArray<ZYGeLine> cuts;
    cuts.Append(ZYGeLine({200, 200}, {300, 300}));
    pointer->SetCutLine(cuts);
  }

  for (int style = 0; style < 2; style++) {
    auto* section = add(new TDbSymbSection);
    section->SetPoly2D(Path({{0, 0}, {2000, 0}, {2000, 900}, {4000, 900}}));
    section->SetText(L"5");
    section->SetViewDirection(1.5);
    section->SetViewDirection2(1.7);
    section->SetNonPerpendicularitySection(1);
    section->SetCornerAddText(1);
    section->SetSymbSectionStyle(style);
    section->SetDrawingIndex(L"J-1");
    section->SetIndexHeight(3);
    section->SetIsHasIndexS(1);
    section->SetIsHasIndexE(1);
    section->SetDimDirection(1);
    // Only number 1, index 0 and corner text 1 are put somewhere; the others remain in their usual
    // places, so both states have to survive.
    section->SetTextLocation(1, {4100, 1500});
    section->SetIndexLocation(0, {10, -300});
    section->SetCornerTextLocation(1, {1800, 1000});
  }

  for (int style = 0; style < 2; style++) {
    auto* sight = add(new TDbInSight);
    sight->m_ptPosition = {70, 80};
    sight->m_nMapNo = style;
    sight->SetRadius(5);
    sight->SetRotation(0.6);
    sight->SetNumberText(L"A");
    sight->SetNumberBottomText(L"B");
    sight->SetNumberLeftText(L"C");
    sight->SetNumberRightText(L"D");
    sight->SetMapNoText(L"12");

    auto* index = add(new TDbSymbDrawingIndex);
    index->SetCenter({300, 400});
    index->SetRadius(6, kPaper);
    index->SetIndexLabel(L"7");
    index->SetDrawingLabel(L"8");
    index->SetDrawingNameText(L"详图");
    index->SetScaleText(L"1:5");
    index->SetDrawDrawingName(1);
    index->SetDrawScale(1);
    index->SetDrawingNameTextHeight(4);
    index->SetScaleTextHeight(3);
    index->SetDrawingIndexStyle(style);
    index->SetOutCircleTextAlignment(1);
    index->SetNumberDrawingTextAlignment(2);
    index->SetLineWidth(0.3);
    // Only the second has its scale text moved; the first tests the usual place.
    if (style) index->SetScaleTextPt({900, 100});
  }
  auto* axis = add(new TDbSymbDrawingIndex);
  axis->SetIndexLabel(L"1/B");
  axis->SetSubNumber(1);

  auto* arrow = add(new TDbSymbArrow);
  ZYGePoly2D bent = Path({{0, 0}, {500, 0}, {900, 400}});
  // Segment 1, from (500, 0) to (900, 400), becomes an arc of 4 * atan(0.8), about 155 degrees.
  bent.SetBulge(1, 0.8);
  arrow->SetPoly2D(bent);
  arrow->m_nArrowStyle = TDbSymbArrow::kHalfArrow;
  arrow->SetText(L"上");
  arrow->SetText2(L"下");
  arrow->SetShowText2(1);
  arrow->SetTextAlign(3);
  arrow->SetArrowSize(5, kPaper);
  arrow->SetText2BaseRatio(0.6);
  arrow->SetText2Location({-100, -100});

  auto* layers = add(new TDbSymbComposing);
  layers->SetStartPoint({0, 0});
  layers->SetTurnPoint({0, 700});
  layers->SetTextBaseLen(-35, kPaper);
  layers->SetText(L"面层\r\n混凝土垫层");
  layers->SetDist2Line(3, kPaper);
  layers->SetPageWidth(-12, kPaper);
  layers->SetCirPointSize(1.5);
  layers->AddDotLoc({0, 100});
  // The variable now stands for a second note; the first is already held by the list.
  layers = add(new TDbSymbComposing);
  layers->SetText(L"防水层");
  layers->SetSideText(1);

  auto* name = add(new TDbDrawingName);
  name->SetNameText(L"平面图");
  name->SetScaleText(L"1:50");
  name->SetNameHeight(6);
  name->SetScaleHeight(4);
  name->SetLayoutStyle(1);
  name->SetPosition({5, 6});

  auto* north = add(new TDbSymbNorthThumb);
  north->SetCenter({30, 40});
  north->SetRotation(1.2);
  north->SetTextPoint({500, 900});

  auto* coordinate = add(new TDbSymbCoord);
  coordinate->SetLocation({1, 2});
  coordinate->SetTurnPoint({-400, 300});
  coordinate->SetValue({12.3456, 7.8901, 0});
  coordinate->SetPrecNum(2);
  coordinate->SetAB(1);
  coordinate->SetShowMode(2);
  coordinate->SetTextNumber(L"P1");
  coordinate->SetQuadrant(1);
  coordinate->m_nArrowStyle = 2;

  auto* height = add(new TDbSymbElevation);
  height->SetText(L"0.00000$3.000&2F$6.000");
  height->SetPrec2(1);
  height->SetStandard(1);
  height->SetBaseLine(1);
  height->SetLeader(1);
  height->SetBaseLen(9, kPaper);
  height->SetLeaderLen(8, kPaper);
  height->SetTextBaseLen(30, kPaper);
  height->SetLocation({20, 30});
  height = add(new TDbSymbElevation);
  height->SetText(L"52.3");
  height->SetLowText(L"室外地坪");
  height->SetArchElev(0);
  height->SetUpDownTextElev(1);
  height->SetAtLineSide(0);
  height->SetParentheses(0);
  height = add(new TDbSymbElevation);
  height->SetText(L"-0.45");
  height->m_nStyle = TDbSymbElevation::kFilledTriangle;
  height->SetNewSitePlanElev(1);

  for (int kind = 0; kind < 2; kind++) {
    auto* note = add(new TDbSymbModi);
    note->SetModiPoly(Path({{0, 0}, {300, 0}, {300, 300}}));
    note->AddPoly(Path({{500, 0}, {800, 0}}));
    note->SetArcAngle(-0.5);
    note->SetEndWidth(0.8);
    note->SetCommentKind(kind);
    note->SetEditionTitle(L"意见：");
    note->SetEditionText(L"尺寸待核");
    note->SetNameTitle(L"校对");
    note->SetNameText(L"甲");
    note->SetShowCName(1);
    note->SetPageWidth(15, kPaper);
    note->SetLineSpace(2, kPaper);
    note->SetAlignment(12);
    note->SetCommentOneLine(1);
    note->SetEditLocal({900, 900});
  }
  auto* table = add(new TDbSheet);
  table->InitSheet(2, 3, 8, 25);
  // The sheet has 2 rows and 3 columns, so these are its last row and last column, and the text
  // goes into the cell where they meet.
  table->GetRow(1)->SetHeight(12);
  table->GetColumn(2)->SetWidth(30);
  (*table)(1, 2)->SetText(L"C1515");
  table->SetTitleText(L"门窗表");
  table->SetTitleHeight(9, kPaper);
  table->SetRotation(0.3);

  auto* cut = add(new TDbSymbCut);
  cut->SetOutline(Path({{0, 0}, {1000, 0}, {1000, 600}}));
  cut->SetEdgeType(1, 2);
  auto* rupture = add(new TDbSymbRupture);
  rupture->SetEndPoint({900, 100});
  rupture->SetRuptureNum(3);
  add(new TDbSymbSymmetry)->SetEndPoint({2000, 300});
  return all;
}

// Grips in one place are moved together.
void MoveGripsAt(AcDbEntity& entity, const TADSGePoint3d& place, const AcGeVector3d& offset) {
  // Grips are looked up by place and not by number, so the tests do not depend on their order. If
  // none lies there the list stays empty and no failure is reported here.
  AcGePoint3dArray grips;
  entity.getGripPoints(grips);
  AcArray<int> held;
  for (int i = 0; i < static_cast<int>(grips.size()); i++)
    if (grips[i].isEqualTo(place)) held.append(i);
  entity.moveGripPointsAt(held, offset);
}

}  // namespace

TEST_F(SymbolTest, CopiesLoseNothing) {
  for (const auto& symbol : OneOfEach()) {
    const std::string drawn = Drawn(*symbol);
    // Two empty pictures would be equal too, so first make sure that something was drawn.
    EXPECT_GT(drawn.size(), 20u);
    // clone hands over a new object that is in no drawing, hence the owner here.
    const std::unique_ptr<AcDbEntity> copy(static_cast<AcDbEntity*>(symbol->clone()));
    EXPECT_EQ(Drawn(*copy), drawn) << ToUtf8(symbol->isA()->name());
    // A text that is left of it reads its whole angle.
    for (const auto& piece : ExplodedPieces(*symbol))
      if (const auto* text = TDbText::cast(piece.get())) {
        EXPECT_EQ(text->GetLayoutRotation(), 0) << ToUtf8(symbol->isA()->name());
      }
  }
}

TEST_F(SymbolTest, UndoAndFilesKeepEveryField) {
  std::vector<AcDbObjectId> ids;
  std::vector<std::string> drawn;
  for (auto& symbol : OneOfEach()) {
    AcDbObjectId id;
    ObjectGuard<AcDbBlockTableRecord> space(drawing_.ModelSpaceId(), AcDb::kForWrite);
    // The symbol is still owned by the list while this can fail; only after success does the
    // drawing own it.
    ASSERT_EQ(space->appendAcDbEntity(id, symbol.get()), Acad::eOk);
    drawn.push_back(Drawn(*symbol));
    // release gives up the ownership that the drawing has taken over, otherwise the object would
    // be deleted twice. The entity is open after appending and must be closed before it can be
    // opened again below.
    symbol.release()->close();
    ids.push_back(id);
  }
  const auto entity = [](AcDbObjectId id) { return AcDbEntity::cast(LiveObject(id)); };
  // One group encloses the turns of the whole list, so the single undoBack has to bring every
  // entity back.
  drawing_.undoBegin();
  // The guard is a temporary: each entity is closed again at the end of the statement, before the
  // group ends.
  for (const AcDbObjectId id : ids)
    ObjectGuard<AcDbEntity>(id, AcDb::kForWrite)
        ->transformBy(AcGeMatrix3d::rotation(1, AcGeVector3d::kZAxis, {9, 9}));
  drawing_.undoEnd();
  // Shows that the turn reached the drawing; without it the comparison after undoBack would also
  // pass if nothing had happened.
  EXPECT_NE(Drawn(*entity(ids[0])), drawn[0]);
  drawing_.undoBack();
  for (size_t i = 0; i < ids.size(); i++) EXPECT_EQ(Drawn(*entity(ids[i])), drawn[i]);

  const CString path = FromUtf8(testing::TempDir() + "symbols.dwg");
  ASSERT_EQ(drawing_.saveAs(path), Acad::eOk) << ToUtf8(drawing_.LastMessage().Std());
  // false: no default contents are built, as the database is filled by readDwgFile.
  AcDbDatabase read(false);
  ASSERT_EQ(read.readDwgFile(path), Acad::eOk) << ToUtf8(read.LastMessage().Std());
  const auto* space = AcDbBlockTableRecord::cast(LiveObject(read.ModelSpaceId()));
  // The loop below takes the read entities by the index of the written ones, so their number must
  // agree, and their order is tested with it.
  ASSERT_EQ(space->EntityIds().size(), ids.size());
  for (size_t i = 0; i < ids.size(); i++) EXPECT_EQ(Drawn(*entity(space->EntityIds()[i])), drawn[i]);
}

// Line work of a symbol, in any order: corners of its paths, without masks.
std::vector<std::pair<long, long>> Corners(const AcDbEntity& entity, const AcGeMatrix3d& m) {
  std::vector<std::pair<long, long>> corners;
  for (const DrawnShape& shape : RecordPicture(entity).shapes) {
    const auto* path = std::get_if<DrawnPath>(&shape.shape);
    // Texts give no path and are left out; so are shapes of colour -1, the masks.
    if (!path || shape.colour == -1) continue;
    std::vector<AcGePoint3d> vertices = path->vertices;
    // A first bulge of about 1 means a half circle, whose two ends lie opposite each other. Their
    // middle is the centre: (25, 0) and (-25, 0) give (0, 0). A mirrored circle may start
    // elsewhere, but its centre can be compared.
    if (!path->bulges.empty() && std::abs(path->bulges[0]) > 0.999)  // a circle begins anywhere
      vertices = {vertices[0] + (vertices[1] - vertices[0]) / 2};
    for (const AcGePoint3d& vertex : vertices) {
      const AcGePoint3d p = m * vertex;
      // Whole drawing units are enough here, and round-off of the mirroring vanishes in them.
      corners.emplace_back(std::lround(p.x), std::lround(p.y));
    }
  }
  // Sorting makes the order and sense of the paths irrelevant; dropping doubles lets a corner
  // count once, however many lines meet in it.
  std::sort(corners.begin(), corners.end());
  corners.erase(std::unique(corners.begin(), corners.end()), corners.end());
  return corners;
}

TEST_F(SymbolTest, MirroringMirrorsTheLines) {
  AcGeMatrix3d mirror;
  // The second argument is the direction of the mirror line. It runs square to the layout rotation
  // of 0.25, so u changes its sense while v stays.
  mirror.setToMirroring({100, 0, 0}, AcGeVector3d(-std::sin(0.25), std::cos(0.25)));
  for (const auto& symbol : OneOfEach()) {
    // Zigzags and tables look the same everywhere, frames of notes follow their texts, and the line under a
    // drawing name always runs to the right.
    const std::wstring name = symbol->isA()->name();
    if (name == L"TDbSymbCut" || name == L"TDbSymbRupture" || name == L"TDbSymbDrawingIndex" ||
        name == L"TDbSheet" || name == L"TDbSymbModi")
      continue;
    // Must be taken before transformBy, which changes the symbol itself. The matrix is applied to
    // the finished corners here, and to the fields of the symbol below.
    const auto expected = Corners(*symbol, mirror);
    symbol->transformBy(mirror);
    EXPECT_EQ(Corners(*symbol, AcGeMatrix3d::kIdentity), expected) << ToUtf8(symbol->isA()->name());
  }
}

// Mirrored twice about one line, or turned there and back, everything is where it was.
TEST_F(SymbolTest, TransformationsComeBack) {
  AcGeMatrix3d mirror, slanted;
  mirror.setToMirroring({100, 0, 0}, AcGeVector3d(-std::sin(0.25), std::cos(0.25)));
  // This line lies at atan(0.3) = 0.291, neither along nor square to the symbols: their u at 0.25
  // lands at 2 * 0.291 - 0.25 = 0.333, so the layout rotation really has to change.
  slanted.setToMirroring({0, 50, 0}, AcGeVector3d(1, 0.3));
  for (const auto& symbol : OneOfEach()) {
    // Taken once for the three matrices. The same symbol goes through them one after another, so a
    // small loss in one pass is carried into the next.
    const std::string drawn = Drawn(*symbol);
    for (const AcGeMatrix3d& m : {mirror, slanted, AcGeMatrix3d::rotation(2, AcGeVector3d::kZAxis, {7, 8})}) {
      AcDbExtents before, after;
      symbol->transformBy(m);
      symbol->transformBy(m.inverse());
      EXPECT_EQ(Drawn(*symbol), drawn) << ToUtf8(symbol->isA()->name());
    }
  }
}

// A corner is found beside the marks that stand on it, and a place without one by its mark.
TEST_F(SymbolTest, ThePointerFindsOnlyWhatMarksStandOn) {
  const auto add = [&]<class T>(T* entity) {
    AcDbObjectId id;
    entity->SetPScale(100);
    // The block is opened only for this statement; the entity itself stays open for the setters in
    // the test.
    ObjectGuard<AcDbBlockTableRecord>(drawing_.ModelSpaceId(), AcDb::kForWrite)->appendAcDbEntity(id, entity);
    // The drawing owns the entity, so the deleter closes it instead of deleting it.
    return std::unique_ptr<T, void (*)(T*)>(entity, [](T* open) { open->close(); });
  };
  {
    const auto coordinate = add(new TDbSymbCoord);
    coordinate->SetLocation({0, 0});
    coordinate->SetTurnPoint({-4000, -3000});
    coordinate->m_nArrowStyle = 3;
    const auto leader = add(new TDbSymbMultiLeader);
    leader->SetLeaderVertexes(Points({{20000, 0}}), 1);
    leader->SetLeaderPoint({23000, 4000});
    leader->SetArrow(TDbSymbMultiLeader::kDot);
    const auto dimension = add(new TDbDimension2);
    dimension->SetLocation({40000, 0});
    // One segment of 3000 from x = 40000, which puts the ticks of the last two cases at 40000 and
    // 43000.
    dimension->AppendSegment(3000);
  }
  // The scope above has ended, so the three entities are closed. 37 = 1 + 4 + 32: end points,
  // centres and intersections.
  SetVariable(L"OSMODE", 37);
  CurrentView().Look({20000, 0}, 800 * 25);
  // An empty found means that no snap may be offered at this pointer. The other pointers lie
  // beside the corner, on or near its mark: (140, -20) is about 141 away from (0, 0).
  const struct {
    AcGePoint3d pointer;
    std::optional<AcGePoint3d> found;
  } cases[] = {{{140, -20}, AcGePoint3d(0, 0)},          // an arm of the cross ends at 150
               {{-4000, -3000}, {}},                     // where its text begins
               {{20060, 90}, AcGePoint3d(20000, 0)},     // within the dot
               {{39930, 530}, AcGePoint3d(40000, 600)},  // the tip of the tick
               {{43060, 680}, AcGePoint3d(43000, 600)}};
  for (const auto& [pointer, found] : cases) {
    const auto snap = FindSnap(pointer, nullptr);
    // Stops the test when only one of the two has a value; after that, a snap on the next line
    // means that found can be read as well. Without either, 0 is compared and passes.
    ASSERT_EQ(snap.has_value(), found.has_value()) << pointer.x;
    EXPECT_LT(snap ? snap->point.distanceTo(*found) : 0, 1e-6) << pointer.x;
  }
}

TEST_F(SymbolTest, Leader) {
  TDbSymbMultiLeader leader;
  leader.SetTextBaseLen(-20, kPaper);
  // 20 ps at the scale of 100 are 2000 drawing units; the minus sign lets the line run against the
  // layout direction.
  EXPECT_POINT(leader.GetTextBasePoint(), -2000, 0);
  leader.SetLeaderVertexes(Points({{1, 1}, {2, 2}}), 1);
  leader.SetLeaderVertexes(Points({{2, 2}}), 0);
  // The direction is not brought to length 1: (1, 1) is expected, not (0.707, 0.707).
  EXPECT_POINT(leader.GetLeaderDirection(), 1, 1);
  leader.SetText2(L"x");
  // Text 1 was not set, yet a piece with a blank is expected in its place before text 2.
  EXPECT_EQ(PieceTexts(leader), "T: |T:x|");

  leader.SetText1(L"A");
  leader.SetText2(L"");
  TTextPosition start;
  // An empty pattern takes a whole text as one hit: A gives character 0 and length 1. The search
  // then goes on from start, so the same call finds nothing more; the empty text 2 is no hit.
  const TTextPosition hit = leader.FindSubText(L"", start, nullptr);
  EXPECT_EQ(hit.character, 0);
  EXPECT_EQ(hit.subText, 0);
  EXPECT_EQ(hit.length, 1);
  EXPECT_TRUE(!leader.FindSubText(L"", start, nullptr));
}

// About an axis across the base line the line changes its side and the texts read on; the layout stays.
TEST_F(SymbolTest, MirroredLeader) {
  TDbSymbMultiLeader leader;
  leader.SetLeaderPoint({1000, 0});
  leader.SetTextBaseLen(20, kPaper);
  leader.SetText1(L"门");
  AcGeMatrix3d mirror;
  leader.transformBy(mirror.setToMirroring({0, 0, 0}, AcGeVector3d::kYAxis));
  EXPECT_NEAR(leader.GetLayoutRotation(), 0, 1e-9);
  // Before, the end lay at 1000 + 20 * 100 = 3000. The mirroring changes the sign of x, and as the
  // rotation stays 0, the base line must now have a negative length.
  EXPECT_POINT(leader.GetTextBasePoint(), -3000, 0);
  leader.transformBy(mirror.setToMirroring({0, 0, 0}, AcGeVector3d::kXAxis));
  EXPECT_NEAR(leader.GetLayoutRotation(), 0, 1e-9);
  // The line lies on this axis, so its end stays; only the side above and below it is exchanged.
  EXPECT_POINT(leader.GetTextBasePoint(), -3000, 0);
}

TEST_F(SymbolTest, Composing) {
  TDbSymbComposing note;
  note.SetTextBaseLen(-3000, kDrawn);
  note.SetDist2Line(200, kDrawn);
  // With 1 as the second argument the distance takes the sign of the base line: set as 200, it
  // comes back as -200 because the line runs to -3000.
  EXPECT_NEAR(note.GetDist2Line(kDrawn, 1), -200, 1e-9);

  note.SetText(L"甲\r\n乙");
  note.SetTextBaseLen(300, kDrawn);
  note.SetPageWidth(-100, kDrawn);
  for (int i = 0; i < 2; i++) {
    TADSGePoint3d low, high;
    std::unique_ptr<TSubText>(note.GetSubText(i))->GetExtent2d(low, high);
    // The width of -100 is laid back from the end of the line at 300, so both texts begin at about
    // 200; 199 leaves room for round-off.
    EXPECT_GT(low.x, 199);
  }
  EXPECT_EQ(PieceTexts(note), "T:甲|T:乙|");
  note.SetTurnPoint({0, 500});
  // With the turn point moved to (0, 500), the lines are handed out in the opposite order.
  EXPECT_EQ(PieceTexts(note), "T:乙|T:甲|");
}

TEST_F(SymbolTest, IndexPointer) {
  TDbSymbIndexPointer pointer;
  pointer.SetTextBaseLen(-4000, kDrawn);
  // Kept in a variable because the circle found in it is read further down.
  const auto pieces = Pieces(pointer);
  const AcDbCircle* circle = CircleOf(pieces);
  ASSERT_TRUE(circle);
  EXPECT_NEAR(circle->radius(), 500, 1e-9);
  // The circle touches the end of the line from outside: -4000 - 500 = -4500.
  EXPECT_POINT(circle->center(), -4500, 0);

  pointer.SetIndexPointer(0);
  pointer.SetTurnPoint({0, 3000});
  TArray<ZYGeLine> cuts;
  cuts.Append(ZYGeLine({0, 1500}, {0, 2500}));
  cuts.Append(ZYGeLine({0, 1800}, {0, 2800}));
  pointer.SetCutLine(cuts);
  // GetCutLineAll puts one line before the two that were set. Writing the whole list back and
  // reading it again must not add another each time: the count stays 3.
  for (int i = 0; i < 2; i++) {
    pointer.GetCutLineAll(cuts);
    pointer.SetCutLine(cuts);
  }
  pointer.GetCutLineAll(cuts);
  EXPECT_EQ(cuts.Length(), 3);
  // They stay on the leader when its end is moved.
  AcArray<int> turn;
  turn.append(1);
  // Grip 1 is the turn point, which goes from (0, 3000) to (3000, 0). The cut from 1500 to 2500
  // keeps its share of the leader, 1/2 to 5/6, and so ends up from 1500 to 2500 along x.
  pointer.moveGripPointsAt(turn, {3000, -3000, 0});
  pointer.GetCutLineAll(cuts);
  EXPECT_POINT(cuts[1].StartPoint(), 1500, 0);
  EXPECT_POINT(cuts[1].EndPoint(), 2500, 0);

  // Searches count without the empty ones of the first two texts.
  pointer.SetText2(L"X1");
  pointer.SetIndexLabel(L"1");
  TTextPosition start;
  // Text 1 is empty and not counted, so X1 is number 0 and the index label number 1.
  EXPECT_EQ(pointer.FindSubText(L"1", start, nullptr).subText, 0);
  const TTextPosition hit = pointer.FindSubText(L"1", start, nullptr);
  EXPECT_EQ(hit.subText, 1);
  // The number of the hit must lead back to the right field: the label changes while X1, which
  // holds the same character, stays.
  pointer.ReplaceSubText(hit, L"2", nullptr);
  EXPECT_EQ(pointer.GetIndexLabel(), L"2");
  EXPECT_EQ(PieceTexts(pointer), "T: |T:X1|A:2|");

  const double one = TDbSymbIndexPointer::CalcTextLen(L"1", {}, 3.5, 0);
  // A last argument of 2 makes a single character three times as wide; an empty text stays at 0
  // and gets nothing added.
  EXPECT_NEAR(TDbSymbIndexPointer::CalcTextLen(L"1", {}, 3.5, 2), 3 * one, 1e-9);
  EXPECT_EQ(TDbSymbIndexPointer::CalcTextLen(L"", {}, 3.5, 2), 0);

  TDbSymbIndexPointer detail;
  detail.SetSourceExtent(1000);
  detail.transformBy(AcGeMatrix3d::scaling(2));
  // The source extent is a length in the drawing, so it is scaled along: 1000 * 2.
  EXPECT_NEAR(detail.GetSourceExtent(), 2000, 1e-9);
}

TEST_F(SymbolTest, Section) {
  TDbSymbSection section;
  EXPECT_EQ(section.IsValid(), 0);
  section.SetPoly2D(Path({{0, 0}, {3000, 0}}));
  EXPECT_NE(section.IsValid(), 0);
  section.SetText(L"1");
  section.SetDrawingIndex(L"A01");
  // The number stands at both ends. The drawing index is stored but not drawn until its flag is
  // set; the flag for E adds it at one end only.
  EXPECT_EQ(PieceTexts(section), "T:1|T:1|");
  section.SetIsHasIndexE(1);
  EXPECT_EQ(PieceTexts(section), "T:1|T:1|T:A01|");
  // Sub-texts are counted whether they are drawn or not: 0 and 1 are the numbers, 2 and 3 the
  // indexes at the two ends.
  EXPECT_EQ(section.GetSubTextNum(), 4);
  EXPECT_LT(section.GetDefaultTextLocation(0).y, -500);  // it looks to the right of the cut

  // Both numbers show one text: it is found and changed once.
  TTextPosition start;
  const TTextPosition hit = section.FindSubText(L"1", start, nullptr);
  start = section.ReplaceSubText(hit, L"11", nullptr);
  EXPECT_EQ(section.GetText(), L"11");
  // The search goes on behind the replacement, so the new 11 is not hit again, the second number
  // is passed over as a repetition, and index 2 is not drawn. The 1 in A01 at end E is next.
  EXPECT_EQ(section.FindSubText(L"1", start, nullptr).subText, 3);

  // The view stays square to the cut when an end is moved.
  section.SetViewDirection(-kPi / 2);
  AcArray<int> end;
  end.append(1);
  // The end goes from (3000, 0) to (0, 3000), so the cut now runs upwards and its right side is
  // +x; a view direction kept at -pi / 2 would look along the cut.
  section.moveGripPointsAt(end, {-3000, 3000, 0});
  EXPECT_GT(section.GetDefaultTextLocation(0).x, 500);

  section.SetSymbSectionStyle(1);
  int marks = 0;
  // Wrapping one name in std::wstring compares the characters; two bare pointers would compare
  // addresses. A match adds 1, and one mark is expected at each end.
  for (const auto& piece : Pieces(section)) marks += piece->isA()->name() == std::wstring(L"TDbInSight");
  EXPECT_EQ(marks, 2);
}

TEST_F(SymbolTest, TextsThatAreNotDrawnHaveNoGripsOfTheirOwn) {
  TDbSymbSection section;
  section.SetPoly2D(Path({{0, 0}, {3000, 0}}));
  section.SetText(L"1");
  section.SetDrawingIndex(L"A01");
  // The index at this end is not drawn yet. Had it a grip here, the helper would take it along and
  // it would count as put by the user, away from its usual place.
  MoveGripsAt(section, {3000, 0}, {1000, 0, 0});
  section.SetIsHasIndexE(1);
  // PlaceText gives null for a text that is not drawn, so the flag has to be set first.
  const auto number = section.PlaceText(3);
  EXPECT_LT(number->GetLocation().Distance2d(section.GetDefaultIndexLocation(1)), 1e-6);

  TDbSymbCoord coordinate;
  coordinate.SetTurnPoint({500, 500});
  MoveGripsAt(coordinate, {500, 500}, {1000, 0, 0});
  // Number and mode are set only after the move, so the number text was not drawn while the grip
  // was dragged and must still stand in its usual place.
  coordinate.SetTextNumber(L"7");
  coordinate.SetShowMode(2);
  const TADSGePoint3d usual = coordinate.GetTextNumberPoint(coordinate.GetTurnPoint());
  EXPECT_LT(coordinate.PlaceText(2)->GetLocation().Distance2d(usual), 1e-6);
}

TEST_F(SymbolTest, DotsOfANoteStayOnItsLeader) {
  TDbSymbComposing note;
  note.SetTurnPoint({0, 3000});
  note.AddDotLoc({0, 1000, 0});
  // Reads the dot anew on each call, as the note changes between the checks.
  const auto dot = [&] {
    AcGePoint3dArray dots;
    note.GetAllDots(dots);
    return TADSGePoint3d(dots[0]);
  };
  MoveGripsAt(note, {0, 3000}, {0, 1000, 0});  // longer: the dot marks the same layer
  EXPECT_POINT(dot(), 0, 1000);
  MoveGripsAt(note, {0, 4000}, {2000, 0, 0});
  // The leader now ends in (2000, 4000) and no longer passes (0, 1000). The dot lay at 1000 of
  // 4000, a quarter, which gives (500, 1000).
  EXPECT_POINT(dot(), 500, 1000);
  MoveGripsAt(note, {500, 1000}, {600, 800, 0});
  // The drag leads to (1100, 1800), beside the leader y = 2x; the dot has to be brought back onto
  // it.
  EXPECT_NEAR(dot().y, 2 * dot().x, 1e-6);
}

TEST_F(SymbolTest, TheShortSlashCrossesAMovedLeader) {
  TDbSymbMultiLeader note;
  note.SetLeaderVertexes(Points({{0, 0}}), 1);
  note.SetLeaderPoint({1000, 1000});
  note.m_ptTick1 = {100, -100};
  note.m_ptTick2 = {-100, 100};
  MoveGripsAt(note, {1000, 1000}, {-2000, 0, 0});
  // The leader now runs from (0, 0) to (-1000, 1000). A slash of the same length square to it
  // through its start has these two ends.
  EXPECT_POINT(note.m_ptTick1, -100, -100);
  EXPECT_POINT(note.m_ptTick2, 100, 100);
}

TEST_F(SymbolTest, InSight) {
  TDbInSight sight;
  sight.SetRotation(kPi / 2);
  sight.SetLayoutRotation(kPi / 6);
  const TADSGePoint3d tip = sight.GetGripPoint(1);
  // The rotation of the mark and that of the layout add up: pi / 2 + pi / 6 = 2 pi / 3.
  EXPECT_NEAR(std::atan2(tip.y, tip.x), 2 * kPi / 3, 1e-9);
  // About 565.7, the distance of the corner of a square whose sides touch a circle of 400.
  EXPECT_NEAR(tip.Distance2d({}), 400 * std::numbers::sqrt2, 1e-6);
  sight.SetNumberBottomText(L"B");
  sight.SetNumberRightText(L"R");
  EXPECT_EQ(PieceTexts(sight), "A:B|A:R|");
  sight.m_nMapNo = 1;
  sight.SetMapNoText(L"J-1");
  // Under this setting the bottom and right texts are still stored but not drawn, and the unset
  // number text gives a blank.
  EXPECT_EQ(PieceTexts(sight), "A: |A:J-1|");
}

TEST_F(SymbolTest, Coordinate) {
  TDbSymbCoord coordinate;
  coordinate.SetValue({12.3456, 7.8901, 0});
  // The axes are exchanged as in surveying: X shows the y of the value and Y its x, rounded to
  // three decimals.
  EXPECT_EQ(PieceTexts(coordinate), "T:X=7.890|T:Y=12.346|");
}

TEST_F(SymbolTest, ElevationTexts) {
  TDbSymbElevation height;
  height.SetPrec2(0);
  height.SetStandard(1);
  // $ parts the heights and & parts a height from its note: here 0.00000, then 6.000 with the note
  // 2F, then %%P0.
  height.SetText(L"0.00000$6.000&2F$%%P0");
  TWCStringList integers, fractions, notes;
  height.GetTexts(integers, fractions, notes);
  ASSERT_EQ(integers.Length(), 3);
  // The first height stands without brackets, the further ones with them. A zero gets one %%P, the
  // host's code for plus-minus, whether it was typed with it, as in the third, or without, as in
  // the first.
  EXPECT_EQ(integers[0] + L"|" + fractions[0] + L"|" + notes[0], L"%%P0|.000|");
  EXPECT_EQ(integers[1] + L"|" + fractions[1] + L"|" + notes[1], L"(6|.000)|2F");
  EXPECT_EQ(integers[2] + fractions[2], L"%%P(0.000)");
  // The heights form one text of several lines with the first height at the bottom, so their order
  // is reversed; the note is a piece of its own.
  EXPECT_EQ(PieceTexts(height), "T:%%P(0.000)\r\n(6.000)\r\n%%P0.000|T:2F|");
  // Even sub-texts are the heights and odd ones their notes, so 2 is the second height and 3 its
  // note. The rest of the stored string must stay as typed.
  height.SetSubText(2, L"6.1");
  EXPECT_EQ(height.GetText(), L"0.00000$6.1&2F$%%P0");
  // The line is as long as its texts, or as somebody made it.
  const double grown = height.GetTextBaseLen(kPaper);
  EXPECT_NEAR(grown, height.GetDefaultTextBaseLen(kPaper), 1e-9);
  height.SetSubText(2, L"6");
  height.SetSubText(3, L"");
  EXPECT_LT(height.GetTextBaseLen(kPaper), grown);
  // The same number as before, but from now on it is a length somebody set: the shorter text that
  // follows must not shrink the line.
  height.SetTextBaseLen(grown, kPaper);
  height.SetSubText(2, L"5");
  EXPECT_EQ(height.GetTextBaseLen(kPaper), grown);
  // A separator without a note behind it, and three other characters used as a minus, must all
  // read as -3.25.
  for (const wchar_t* const pasted : {L"-3.25&", L"−3.25", L"–3.25", L"－3.25"}) {
    height.SetText(pasted);
    EXPECT_NEAR(height.GetElev1(), -3.25, 1e-12);
    height.GetTexts(integers, fractions, notes);
    EXPECT_EQ(integers[0] + fractions[0] + notes[0], L"-3.250");
  }
  // A dash before words is no minus sign, so the text has to stay untouched.
  height.SetText(L"–见详图");
  EXPECT_EQ(height.GetStoredText(0), L"–见详图");
}

TEST_F(SymbolTest, ElevationOpensTowardsItsQuadrant) {
  TDbSymbElevation height;
  height.SetBaseLine(1);
  height.SetBaseLen(7, kPaper);
  AcGePoint3dArray points;
  height.getStretchPoints(points);
  // 7 ps at the scale of 100 are 700. The difference of the two points gives length and sense of
  // the line, wherever the symbol stands.
  EXPECT_POINT(points[2] - points[1], -700, 0);
  AcGeMatrix3d mirror;
  height.transformBy(mirror.setToMirroring({0, 0, 0}, AcGeVector3d::kYAxis));
  EXPECT_NEAR(height.GetLayoutRotation(), 0, 1e-12);
  TADSGePoint3d vertexes[7];
  height.GetVertexes(vertexes);
  EXPECT_POINT(vertexes[4], -700, 0);
  AcArray<int> end;
  end.append(3);
  height.moveGripPointsAt(end, {1000, 50, 0});
  height.GetVertexes(vertexes);
  // -700 + 1000 = 300: the line changes to the other side. The 50 across it are ignored.
  EXPECT_POINT(vertexes[4], 300, 0);
}

TEST_F(SymbolTest, ElevationTextsKeepClearOfTheirSymbol) {
  // The setters are held as member pointers so that one loop can test the three marks.
  const struct {
    void (TDbSymbElevation::*symbol)(int);
    double up, down, beside;  // feet of the texts above the point, and beside it when the mark opens upwards
  } cases[] = {{&TDbSymbElevation::SetHollowTriangle, 405, 105, -25},
               {&TDbSymbElevation::SetCross, 255, 255, -175},
               {&TDbSymbElevation::SetDote, 155, 155, -175}};
  for (const auto& each : cases) {
    TDbSymbElevation height;
    (height.*each.symbol)(1);
    EXPECT_NEAR(height.GetDefaultTextLocation().y, each.beside, 1e-9);
    height.SetUpDownTextElev(1);
    EXPECT_NEAR(height.GetDefaultTextLocation().y, each.up, 1e-9);
    AcArray<int> direction;
    direction.append(1);
    // Dragging this grip down turns the mark over. The hollow triangle then needs less room above
    // the point, 105 instead of 405; cross and dot need the same either way.
    height.moveGripPointsAt(direction, {0, -1000, 0});
    EXPECT_NEAR(height.GetDefaultTextLocation().y, each.down, 1e-9);
  }
}

TEST_F(SymbolTest, CloudsBulgeOutwards) {
  TDbSymbModi note;
  ZYGePoly2D square = Path({{0, 0}, {100, 0}, {100, 100}, {0, 100}});
  // Without it the side from (0, 100) back to (0, 0) would be missing.
  square.SetClosed(1);
  note.SetModiPoly(square);
  note.SetArcAngle(0.5);
  // The extents are to hold the cloud alone, without the texts of the note.
  note.SetIsShowEdition(0);
  AcDbExtents extents;
  note.getGeomExtents(extents);
  // Arcs that bulged inwards would leave the extents within 0 to 100; outwards they pass each side
  // by more than 20.
  EXPECT_LT(extents.minPoint().x, -20);
  EXPECT_LT(extents.minPoint().y, -20);
  EXPECT_GT(extents.maxPoint().x, 120);
  EXPECT_GT(extents.maxPoint().y, 120);
}

TEST_F(SymbolTest, TextsOfReviewNotesStandAtTheirPlace) {
  TDbSymbModi note;
  note.SetCommentKind(1);
  // Far wider than the text, so an alignment that shifted the frame within the page would show
  // clearly in the loop below.
  note.SetPageWidth(200, kPaper);
  EXPECT_TRUE(Pieces(note).empty());  // no frame round nothing
  note.SetEditionText(L"增加地漏");
  note.SetEditLocal({4000, 0, 0});
  for (const int alignment : {10, 11, 12, 13}) {
    note.SetAlignment(alignment);
    AcDbExtents extents;
    note.getGeomExtents(extents);
    // The upper left corner of the frame, 100 outside the place at (4000, 0) to the left and
    // above, whatever the alignment.
    EXPECT_POINT(TADSGePoint3d(extents.minPoint().x, extents.maxPoint().y), 3900, 100);
  }
}

TEST_F(SymbolTest, TableSizes) {
  TDbSheet table;
  EXPECT_EQ(table.IsValid(), 0);
  table.InitSheet(3, 3, 7, 20);
  table.SetTitleHeight(7, kPaper);
  // Three rows of 7 and the title of 7; without the title 21 remain.
  EXPECT_EQ(table.GetSheetHeight(1, kPaper), 28);
  EXPECT_EQ(table.GetSheetHeight(0, kPaper), 21);
  EXPECT_POINT(table.GetRowPoint(0), 0, -700);
  // Column 1 begins at 20 * 100 = 2000, and row 2 below the title and two rows: (7 + 2 * 7) * 100
  // = 2100 downwards.
  EXPECT_POINT(table.GetCellPoint(2, 1), 2000, -2100);
  EXPECT_FALSE(table(3, 0));
  table(1, 1)->SetText(L"甲");
  EXPECT_EQ(PieceTexts(table), "T:甲|");
  const std::unique_ptr<TSubText> cell(table.GetSubTextAt({2100, -1500}));
  ASSERT_TRUE(cell);
  // The point lies in column 1 (2000 to 4000) and row 1 (-1400 to -2100). Cells are counted by
  // rows: 1 * 3 + 1 = 4.
  EXPECT_EQ(cell->GetIndex(), 4);
  MoveGripsAt(table, table.GetColumnPoint(1), {500, 100, 0});  // the edge between two columns
  // 500 drawing units are 5 ps, so column 0 grows from 20 to 25. The columns to the right keep
  // their widths and move along, which makes the sheet 65 wide instead of 60.
  EXPECT_EQ(table.GetColumn(0)->GetWidth(), 25);
  EXPECT_EQ(table.GetSheetWidth(kPaper), 65);
}

TEST_F(SymbolTest, CutOutline) {
  TDbSymbCut cut;
  cut.SetOutline(Path({{0, 0}, {10, 0}, {10, 10}}));
  cut.SetEdgeType(0, 3);
  cut.InsertNode(1, {5, 0});
  // The new node splits edge 0: the part before it keeps type 3 and the part behind it starts with
  // 0.
  EXPECT_EQ(cut.GetEdgeType(0), 3);
  EXPECT_EQ(cut.GetEdgeType(1), 0);
  EXPECT_EQ(cut.GetOutline().Length(), 4);
}

// Labels stay inside their circle, whatever they say.
TEST_F(SymbolTest, NumbersFitTheirCircle) {
  TDbSymbDrawingIndex index;
  index.SetRadius(4, kPaper);
  // Deliberately large for a circle of radius 4, so the longer labels fit only if they are made
  // smaller.
  index.SetTextHeight(5.5);
  for (const wchar_t* label : {L"1", L"12", L"A-12", L"1/AA"}) {
    for (int sub = 0; sub < 2; sub++) {
      index.SetIndexLabel(label);
      index.SetSubNumber(sub);
      for (const auto& piece : Pieces(index)) {
        if (!TDbText::cast(piece.get())) continue;
        // The corners of the text box are measured from the origin, where the circle has its
        // centre; 4 ps at the scale of 100 give the limit of 400.
        for (const TADSGePoint3d& corner : TDbText::cast(piece.get())->GetBox())
          EXPECT_LT(corner.Distance2d({}), 400) << ToUtf8(label);
      }
    }
  }
}
