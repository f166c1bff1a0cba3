// Scale, layers, styles, sets, picks and the small tools that all commands use.
#include <gtest/gtest.h>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/clipping.h"
#include "platform/kernel/services/containers.h"
#include "platform/kernel/services/files.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/library_blocks.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/project.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/files/file_calls.h"

namespace {

// Read before main, with no drawing open.
const CString nameBeforeStart = GetTextStyleName(kTextNote);
// Checked in LayersAndStylesAreFoundOrMadeOnce, since no fixture exists yet when this runs.
const double heightBeforeStart = GetTextHeightByTs(kTextNote);

// Gives each test an empty drawing of its own as the working one. The destructor's body runs
// before the members are destroyed, so the former drawing is back in place before this one goes.
class Services : public testing::Test {
 protected:
  Services() : previous_(acdbHostApplicationServices()->workingDatabase()) {
    acdbHostApplicationServices()->setWorkingDatabase(&drawing);
  }
  ~Services() override { acdbHostApplicationServices()->setWorkingDatabase(previous_); }

  // Closing matters, since a second open for writing is refused while the first lasts. ASSERT_TRUE
  // leaves only this helper, not the test that called it.
  void SetFlag(int flag, int on) {
    TDbConfig* const config = GetDwgGlobal(nullptr, AcDb::kForWrite);
    ASSERT_TRUE(config);
    config->SetFlag(flag, on);
    config->close();
  }
  static TEntitySet AddLine(TADSGePoint3d from, TADSGePoint3d to, const wchar_t* layer = nullptr) {
    auto* const line = new AcDbLine(from, to);
    // The colour counts only if the layer is made here, as InitLayer leaves a layer that exists as
    // it is.
    if (layer) line->setLayer(InitLayer(layer, 1));
    return VekExport::AddToCurrentSpace(line);
  }

  AcDbDatabase drawing;

 private:
  AcDbDatabase* previous_;
};

// Follows the globals through a change of unit, a switch of drawing and changes of scale. Each
// step builds on the settings that the one before has left.
TEST_F(Services, ScaleAndToleranceFollowTheUnit) {
  // No settings exist yet, so this is the default of 1:100 in millimetres.
  EXPECT_EQ(DocGetPScale(), 100);
  EXPECT_EQ(VekGeLib::DistanceTolerance, 0.01);
  SetFlag(TDbConfig::kMetres, 1);
  EXPECT_DOUBLE_EQ(DocGetPScale(), 0.1);
  EXPECT_TRUE(DocGetCurMeterUnitDraw());
  EXPECT_DOUBLE_EQ(VekGeLib::DistanceTolerance, 0.00001);
  // At 1:100 both the lower limit and ten millimetres on paper come to 1000 mm, which is 1 in
  // metres.
  EXPECT_EQ(g_dBaseDist, 1);

  // Another drawing has settings of its own.
  AcDbDatabase other;
  acdbHostApplicationServices()->setWorkingDatabase(&other);
  EXPECT_EQ(VekGeLib::g_pCurrentDb, &other);
  EXPECT_EQ(VekGeLib::DistanceTolerance, 0.01);
  // Must happen before the end of the test, where the other drawing is destroyed ahead of the
  // fixture's destructor.
  acdbHostApplicationServices()->setWorkingDatabase(&drawing);
  EXPECT_DOUBLE_EQ(DocGetPScale(), 0.1);

  TDbConfig* const config = GetDwgGlobal(nullptr, AcDb::kForWrite);
  config->SetScale(150);
  // The reach follows at once, while the settings are still open: 10 * 150 * 0.001.
  EXPECT_EQ(g_dBaseDist, 1.5);  // 10 mm on paper
  config->SetScale(50);
  // Ten millimetres at 1:50 are only 500 on the building, so the lower limit of 1000 mm applies.
  EXPECT_EQ(g_dBaseDist, 1);
  config->Fields().SetField(L"Edition", L"A");
  // The settings are still open for writing, so a second open gives null instead of a shared
  // pointer.
  EXPECT_EQ(GetDwgGlobal(nullptr, AcDb::kForWrite), nullptr);
  config->close();
  EXPECT_DOUBLE_EQ(DocGetPScale(), 0.05);
  // A limit that a command has set stays until the unit changes.
  g_dRuptureLenLimit = 2.5;
  // A flag that leaves the unit alone; FollowSettings then does not go through FollowDrawing,
  // which would reset the limit.
  SetFlag(TDbConfig::kCapitalNumbers, 1);
  EXPECT_EQ(g_dRuptureLenLimit, 2.5);
  SetFlag(TDbConfig::kMetres, 0);
  EXPECT_EQ(VekGeLib::DistanceTolerance, 0.01);
  TDbConfig* const reader = GetDwgGlobal(nullptr, AcDb::kForRead);
  CString text = L"untouched";
  EXPECT_FALSE(reader->Fields().GetField(L"Page", text));
  EXPECT_EQ(text, L"untouched");
  EXPECT_TRUE(reader->Fields().GetField(L"Edition", text));
  EXPECT_EQ(text, L"A");
  reader->close();
}

// The globals are not part of the drawing, so undo can restore them only through the listener that
// hears of the changed settings.
TEST_F(Services, UndoTakesBackWhatFollowsFromTheUnit) {
  drawing.undoBegin();
  // Makes the settings, as this is their first use. They are kept out of undo, so the step holds
  // nothing to take back.
  GetDwgGlobal()->close();
  drawing.undoEnd();
  EXPECT_FALSE(drawing.undoBack()) << "settings that were only read";
  drawing.undoBegin();
  SetFlag(TDbConfig::kMetres, 1);
  drawing.undoEnd();
  EXPECT_EQ(g_dBaseDist, 1);
  EXPECT_TRUE(drawing.undoBack());
  // With the flag gone the reach is back from 1 to 1000 without a call to any setter.
  EXPECT_EQ(g_dBaseDist, 1000);
  EXPECT_EQ(VekGeLib::DistanceTolerance, 0.01);
}

// Looks up each kind of record twice, and then follows the dimension style through the four
// pairings of drawing unit and displayed unit.
TEST_F(Services, LayersAndStylesAreFoundOrMadeOnce) {
  EXPECT_EQ(nameBeforeStart, L"_VEK_SYMB");
  EXPECT_EQ(heightBeforeStart, 3.5);
  EXPECT_EQ(GetTextHeightByTs(12), 5);
  // A number without a style of its own falls back to the general text style.
  EXPECT_EQ(CString(GetTextStyleName(99)), L"_VEK_TEXT");

  EXPECT_FALSE(InitTextStyle(10).isNull());
  // Names are compared without regard to case, and the record keeps the spelling it was made with.
  EXPECT_EQ(InitTextStyle(10), InitTextStyle(L"_vek_tab"));
  EXPECT_EQ(VekExport::GetSymbolName(InitTextStyle(10)), L"_VEK_TAB");

  const AcDbObjectId layer = InitLayer(LAY_DIM, 3);
  // The second call finds the layer and does not recolour it, as the next line shows.
  EXPECT_EQ(InitLayer(LAY_DIM, 1), layer);
  EXPECT_EQ(AcDbLayerTableRecord::cast(LiveObject(layer))->colorIndex(), 3);
  for (const wchar_t* illegal : {L"", L"a|b"}) EXPECT_TRUE(InitLayer(illegal, 1).isNull());
  EXPECT_TRUE(VekExport::GetLayerIdFromString(L"NONE").isNull());

  EXPECT_EQ(InitDimStyle(2), InitDimStyle(2));
  EXPECT_NE(InitDimStyle(2), InitDimStyle(4));
  // Calls InitDimStyle at each reading, because the style has to suit the settings of that moment.
  const auto factor = [] { return AcDbDimStyleTableRecord::cast(LiveObject(InitDimStyle(1)))->dimlfac(); };
  EXPECT_EQ(factor(), 1);
  // A style with a fixed factor of its own, in a drawing that is still in millimetres. The changes
  // of unit below must leave it alone.
  auto* const roads = new AcDbDimStyleTableRecord;  // always in metres
  roads->setName(L"_VEK_DIM_mm_M");
  roads->setDimdec(0);
  roads->setDimlfac(0.001);
  const AcDbObjectId inMetres = VekExport::AddDimStyle(roads);
  SetFlag(TDbConfig::kDimensionsInMetres, 1);
  // One drawing unit is a millimetre and the text shows metres, hence 0.001.
  EXPECT_EQ(factor(), 0.001);
  SetFlag(TDbConfig::kDimensionsInMetres, 0);
  EXPECT_EQ(factor(), 1);
  SetFlag(TDbConfig::kMetres, 1);
  // Now a drawing unit is a metre and the text shows millimetres, hence 1000.
  EXPECT_EQ(factor(), 1000);
  SetFlag(TDbConfig::kDimensionsInMetres, 1);
  // Metres drawn and metres shown need no conversion, but the text then has three decimals to show
  // millimetres.
  EXPECT_EQ(factor(), 1);
  EXPECT_EQ(AcDbDimStyleTableRecord::cast(LiveObject(InitDimStyle(1)))->dimdec(), 3);
  EXPECT_EQ(AcDbDimStyleTableRecord::cast(LiveObject(inMetres))->dimlfac(), 0.001);

  // Patterns are as long on the building in both units.
  const auto* const dashes = AcDbLinetypeTableRecord::cast(LiveObject(VekExport::InitLineType(L"DASH")));
  ASSERT_TRUE(dashes);
  // The drawing is in metres at this point, so a dash less than a metre long must come out below
  // 1.
  EXPECT_LT(dashes->Pattern()[0], 1);
}

TEST_F(Services, DataFilesOfThePackage) {
  // Cuts the path off before SYS, so that the same file can be asked for with other separators and
  // through another folder.
  const CString sys = VekGeLib::g_strSysPath.Left(VekGeLib::g_strSysPath.Find(L"SYS"));
  const CString dwb = VekGeLib::g_sDwbPath.Left(VekGeLib::g_sDwbPath.GetLength() - 5);
  // The last buffer starts with a text to show that a failed search writes nothing into it.
  wchar_t bySys[512] = L"", byDwb[512] = L"", byName[512] = L"", missing[512] = L"untouched";
  EXPECT_TRUE(VekExport::FindFile(sys + L"SYS//layerdef.dat", bySys));
  EXPECT_TRUE(VekExport::FindFile(dwb + L"\\sys\\layerdef.dat", byDwb));
  EXPECT_TRUE(VekExport::FindFile(L"LayerDef.dat", byName));
  // The spellings differ in case, so the paths are compared without it.
  EXPECT_EQ(CString(bySys).CompareNoCase(byDwb), 0);
  EXPECT_EQ(CString(bySys).CompareNoCase(byName), 0);
  EXPECT_FALSE(VekExport::FindFile(L"no such file", missing));
  EXPECT_EQ(CString(missing), L"untouched");

  TDPtrList<CString> names;
  EXPECT_EQ(GetSpecialAxisLayersName(names), 1);
  EXPECT_EQ(names[0], L"DOTE");
  EXPECT_EQ(GetSpecialLayersName(L"家具", names), 1);
  // The name stands at index 0, so the second call has replaced the content of the list and not
  // added to it.
  EXPECT_EQ(names[0], L"FURNITURE");
  EXPECT_EQ(GetSpecialLayersName(L"no kind", names), 0);
  // ByLayer and ByBlock must be found as well, although they stand for the line type of something
  // else.
  for (const wchar_t* name :
       {L"CONTINUOUS", L"DASH", L"DASHED", L"DOTE", L"CENTERX2", L"ByLayer", L"ByBlock"})
    EXPECT_FALSE(VekExport::InitLineType(name).isNull()) << ToUtf8(name);
  EXPECT_TRUE(VekExport::InitLineType(L"NONE").isNull());
}

// Checks whether an added entity is left open, and which space it goes to.
TEST_F(Services, AddedEntities) {
  const AcDbObjectId closed = AddLine({0, 0}, {1, 0});
  // Opening for writing succeeds only if AddToCurrentSpace has closed the line.
  EXPECT_TRUE(ObjectGuard<AcDbLine>(closed, AcDb::kForWrite));
  auto* const open = new AcDbLine;
  // With 0 the entity stays open for the caller, so the guard gets nothing until close is called.
  const AcDbObjectId openId = VekExport::AddToCurrentSpace(open, 0);
  EXPECT_FALSE(ObjectGuard<AcDbLine>(openId, AcDb::kForWrite));
  open->close();
  EXPECT_TRUE(ObjectGuard<AcDbLine>(openId, AcDb::kForWrite));
  EXPECT_EQ(TEntitySet(AddLine({0, 0}, {1, 0}, L"X")).Is(L"LINE"), 1);

  // Leaves model space for the layout, where the current space and model space are no longer the
  // same.
  drawing.setTilemode(false);
  const AcDbObjectId model = VekExport::AddToModelSpace(new AcDbLine),
                     paper = VekExport::AddToCurrentSpace(new AcDbLine);
  EXPECT_EQ(LiveObject(model)->ownerId(), drawing.ModelSpaceId());
  EXPECT_EQ(LiveObject(paper)->ownerId(), drawing.PaperSpaceId());
  EXPECT_TRUE(VekExport::IsPaperSpace());
  TEntitySet last;
  EXPECT_EQ(last.GetLast(), RTNORM);
  // The line on paper was added last, after the one in model space.
  EXPECT_EQ(last, paper);
}

TEST_F(Services, SetsOfEntities) {
  const AcDbObjectId x = AddLine({0, 0}, {1, 0}), y = AddLine({5, 0}, {9, 3});
  TPickEntSet a, b;
  a.Add(x), b.Add(x), b.Add(y);
  // Both start with x and take in x and y: += skips what is already there and ends with two,
  // Append keeps the repetition and ends with three.
  TPickEntSet united = a, appended = a;
  united += b;
  appended.Append(b);
  EXPECT_EQ(united.Length(), 2);
  EXPECT_EQ(appended.Length(), 3);
  // Taking away x leaves y, which moves up to the first place.
  EXPECT_EQ((united -= a)[0], y);
  TADSGePoint3d low, high;
  EXPECT_EQ(b.GetExtend(low, high), RTNORM);
  EXPECT_EQ(high.x, 9);
  EXPECT_EQ(TPickEntSet().GetExtend(low, high), RTERROR);

  // Collects what comes into the drawing, but neither contents of blocks nor what went again.
  TPickEntSet collected;
  // Of the four lines added from here on one may remain: the first is erased again, the second
  // goes into a block and the last comes after IncludeEnd.
  collected.IncludeBegin();
  AddLine({0, 0}, {2, 0}).Erase();
  AddToBlock(InitBlock(L"part"), std::make_unique<AcDbLine>());
  const AcDbObjectId kept = AddLine({0, 0}, {3, 0});
  collected.IncludeEnd();
  AddLine({0, 0}, {4, 0});
  ASSERT_EQ(collected.Length(), 1);
  EXPECT_EQ(collected[0], kept);

  // Erases the entities and empties this set. The other set still holds the id of x, but with x
  // gone it has no extents.
  b.Erase();
  EXPECT_EQ(b.Length(), 0);
  EXPECT_FALSE(LiveObject(x));
  EXPECT_EQ(a.GetExtend(low, high), RTERROR);
}

// Converts curves between entities of the drawing and the kernel's own types, and back again.
TEST_F(Services, GeometryOfEntities) {
  const double pi = M_PI;
  const ZYGePoly2D circle(
      TEntitySet(VekExport::AddToCurrentSpace(new AcDbCircle({0, 0, 0}, AcGeVector3d::kZAxis, 1000))));
  // A full circle becomes two arcs whose bulges, given as angles, add up to a whole turn.
  EXPECT_EQ(circle.Length(), 2);
  EXPECT_EQ(circle.GetBulge(0) + circle.GetBulge(1), 2 * pi);
  // Pi times 1000 squared; the sign tells the direction in which the path runs.
  EXPECT_NEAR(circle.PathArea(), -3141592.65, 0.01);

  const ZYGeCurveSegment arc({1000, 0}, {0, 1000}, pi / 2);
  const ZYGePoly2D square = ZYGeRectAngle({0, 0}, {100, 100}).AsPoly2D();
  // A polygon closes by itself and has the four corners, while a fence repeats the first point at
  // its end. Straight sides gain no points from the 30.
  EXPECT_EQ(square.Polygon(30).Length(), 4);
  EXPECT_EQ(square.Fence(30).Length(), 5);
  // Twenty pieces have 21 points with both ends.
  EXPECT_EQ(arc.AsFence(20).Length(), 21);

  // Bulges of the drawing and angles of the kernel.
  AcDbPolyline polyline;
  // The drawing stores the tangent of a quarter of the angle: 1 is a half turn, and -0.41421356 a
  // quarter turn clockwise. The points may coincide, since only the bulges are checked.
  for (const double bulge : {1.0, -0.41421356}) polyline.addVertexAt(polyline.numVerts(), {0, 0}, bulge);
  polyline.setClosed(true);
  ZYGePoly2D path;
  VekExport2::PolyConvert(polyline, path);
  EXPECT_NEAR(path.GetBulge(0), pi, 1e-8);
  // Looser than the check above, as the bulge was given with eight digits only.
  EXPECT_NEAR(path.GetBulge(1), -pi / 2, 1e-7);
  // Writes back into the polyline it came from, so vertices left over from before would show in
  // the bulge or the closed flag.
  VekExport2::PolyConvert(path, polyline);
  double bulge = 0;
  polyline.getBulgeAt(1, bulge);
  EXPECT_NEAR(bulge, -0.41421356, 1e-12);
  EXPECT_TRUE(polyline.isClosed());

  // What is drawn is what was given, with the properties of the other entity.
  const TEntitySet like = AddLine({0, 0}, {1, 0}, L"X");
  // An arc in each direction and a straight piece, so that a lost sign or a wrong start point is
  // noticed.
  for (const auto& curve :
       {arc, ZYGeCurveSegment({0, 1000}, {1000, 0}, -pi / 2), ZYGeCurveSegment({0, 0}, {5, 5}, 0)}) {
    const TEntitySet made = curve.MakeEntity(like);
    // Reads the entity back as a curve. Length and middle point together tell an arc from its
    // chord and from the arc on the other side.
    const ZYGeCurveSegment read(made);
    EXPECT_NEAR(read.GetLength(), curve.GetLength(), 1e-9);
    EXPECT_TRUE(read.MidPoint() == curve.MidPoint());
    EXPECT_EQ(AcDbEntity::cast(LiveObject(made))->layer(), L"X");
  }
}

// Loads blocks by a path with a separate entry, by a path with the entry in brackets, and by the
// bare name of a library.
TEST_F(Services, BlocksFromLibraries) {
  const CString wheelchair = VekGeLib::g_strSysPath + L"..\\Dwb\\轮椅.DWB";
  ASSERT_EQ(VekExport::LoadLibraryBlock(wheelchair, L"00000001", L"$轮椅$00000001"), RTNORM);
  const AcDbObjectId block = VekExport::GetBlockIdFromString(L"$轮椅$00000001");
  const TEntitySet reference = VekExport::AddToCurrentSpace(new AcDbBlockReference({0, 0, 0}, block));
  TADSGePoint3d low, high;
  ASSERT_EQ(reference.GetExtend(low, high), RTNORM);
  // The insertion point is the origin, so this is the farthest that the symbol reaches from it
  // along either axis.
  EXPECT_LT(std::max({-low.x, -low.y, high.x, high.y}), 750);  // fits the circle that it turns in

  wchar_t name[256] = L"";
  const CString library = VekGeLib::g_strSysPath + L"..\\ddbl\\二维图库.dwb";
  // The caller gives no block name here; the one that was used comes back in the buffer.
  ASSERT_EQ(VekExport::LoadLibraryBlock(library + L"(00000001)", name), RTNORM);
  const auto* const copy = AcDbBlockTableRecord::cast(LiveObject(VekExport::GetBlockIdFromString(name)));
  ASSERT_TRUE(copy);
  EXPECT_TRUE(copy->hasAttributeDefinitions());
  // Copied entities must refer to layers of this drawing, as those of the library belong to
  // another database.
  for (const auto id : copy->EntityIds())
    EXPECT_EQ(AcDbEntity::cast(LiveObject(id))->layerId().database(), &drawing);
  ASSERT_EQ(VekExport::LoadLibraryBlock(L"Sheet(00000002)", name), RTNORM);
  const auto* const table = AcDbBlockTableRecord::cast(LiveObject(VekExport::GetBlockIdFromString(name)));
  EXPECT_TRUE(TEntitySet(table->EntityIds().at(0)).Is(L"VEK_SHEET"));
  // First an entry that the library does not have, then a library that does not exist; both fail
  // with the same code.
  EXPECT_EQ(VekExport::LoadLibraryBlock(library + L"(99999999)", name), RTERROR);
  EXPECT_EQ(VekExport::LoadLibraryBlock(L"none(00000001)", name), RTERROR);
}

// Start and end of lines, radius and angles of arcs, in order of creation.
std::string Shapes(const TPickEntSet& entities) {
  std::string text;
  for (const auto id : entities) {
    const ZYGeCurveSegment s{TEntitySet(id)};
    char part[200];
    // Rounds to whole units, so that shapes can be compared as text without tolerances.
    const auto whole = [](double value) { return static_cast<int>(std::lround(value)); };
    // Arcs are printed by their end points too, with an a behind them; the direction from start to
    // end tells which part of the circle is meant.
    snprintf(part, sizeof part, "(%d,%d)-(%d,%d)%s ", whole(s.StartPoint().x), whole(s.StartPoint().y),
             whole(s.EndPoint().x), whole(s.EndPoint().y), s.IsLine() ? "" : "a");
    text += part;
  }
  return text;
}

// The square reaches from 4 to 6 along the line that crosses it, so pieces up to 4 and from 6 on
// are left.
TEST_F(Services, Clipping) {
  const ZYGePoly2D square = ZYGeRectAngle({4, -1}, {6, 1}).AsPoly2D();
  TPickEntSet entities, toErase, rests;
  const TEntitySet crossing = AddLine({0, 0}, {10, 0}), inside = AddLine({4.5, 0}, {5.5, 0}),
                   beside = AddLine({0, 5}, {10, 5});
  for (const auto& entity : {crossing, inside, beside}) entities.Add(entity);
  EXPECT_EQ(VekExport2::PolyClip(entities, square, toErase, rests), RTNORM);
  EXPECT_EQ(Shapes(rests), "(0,0)-(4,0) (6,0)-(10,0) ");
  // The crossing line and the one inside are to go; the one beside is untouched and appears in
  // neither result.
  EXPECT_EQ(toErase.Length(), 2);
  // PolyClip only lists what should be erased, and leaves the erasing to its caller.
  EXPECT_TRUE(LiveObject(crossing));

  // A circle loses the part that the square covers, also across its start point.
  TPickEntSet circle, gone, arcs;
  circle.Add(VekExport::AddToCurrentSpace(new AcDbCircle({0, 0, 0}, AcGeVector3d::kZAxis, 5)));
  VekExport2::PolyClip(circle, ZYGeRectAngle({0, 0}, {9, 9}).AsPoly2D(), gone, arcs);
  // The first quadrant is cut away; the rest runs counter-clockwise from the top over the left and
  // the bottom to the right.
  EXPECT_EQ(Shapes(arcs), "(0,5)-(5,0)a ");
  arcs.Free();
  VekExport2::PolyClip(circle, ZYGeRectAngle({-9, -9}, {0, 9}).AsPoly2D(), gone, arcs);
  // Here the rest contains the circle's own start at (5,0) and must still come out as one arc, not
  // as two that meet there.
  EXPECT_EQ(Shapes(arcs), "(0,-5)-(0,5)a ");

  // The other way round only what lies inside remains, and polylines stay polylines.
  auto* const polyline = new AcDbPolyline;
  for (const AcGePoint2d p : {AcGePoint2d(0, 0), {5, 0}, {5, 9}})
    polyline->addVertexAt(polyline->numVerts(), p);
  TPickEntSet set;
  set.Add(VekExport::AddToCurrentSpace(polyline));
  // The result takes the place of the original in the same set. The path enters the square at
  // (4,0), turns at (5,0) and leaves at (5,1).
  VekExport2::ClipEntitiesByPoly(square, set, 0);
  ASSERT_EQ(set.Length(), 1);
  const ZYGePoly2D left(set[0]);
  ASSERT_EQ(left.Length(), 3);
  EXPECT_TRUE(left[0] == TADSGePoint3d(4, 0) && left[1] == TADSGePoint3d(5, 0) &&
              left[2] == TADSGePoint3d(5, 1));
}

TEST(ServiceTools, RecordsOfOtherDrawingsHaveAnOwnName) {
  // What comes before the last bar goes, and so does a prefix that ends in a number between two
  // dollar signs; both kinds may be nested or mixed.
  for (const auto* const record : {L"WALL", L"PLAN|WALL", L"SITE|PLAN|WALL", L"PLAN$0$WALL",
                                   L"SITE$0$PLAN$12$WALL", L"SITE|PLAN$0$WALL"})
    EXPECT_STREQ(OwnName(record), L"WALL") << record;
  // These stay whole: the dollar sign has no number enclosed behind it, or nothing would be left
  // as a name.
  for (const auto* const record : {L"COST$WALL", L"COST$1", L"$0$", L""})
    EXPECT_STREQ(OwnName(record), record);
}

TEST(ServiceTools, ListsStacksAndTexts) {
  TDPtrList<int> numbers;
  for (int i = 0; i < 100; i++) numbers.Append(new int(i));
  // A comparison that contradicts itself, as it calls each element greater than the other. The
  // sort must still end and keep all the numbers; the sum shows that none is lost or doubled.
  numbers.Sort([](const int*, const int*) { return 1; });
  int sum = 0;
  for (const int n : numbers) sum += n;
  EXPECT_EQ(sum, 4950);
  numbers.Sort([](const int* a, const int* b) { return *a > *b ? -1 : 1; });
  EXPECT_EQ(numbers[0], 99);
  // Find takes a comparison that gives 0 for a match, like those of the C library.
  EXPECT_EQ(*numbers.Find([](const int* n, int wanted) { return *n != wanted; }, 42), 42);
  // The copy must have elements of its own, or the replacement below would show in it.
  const auto copy = numbers;
  numbers.Replace(0, new int(-1));
  numbers.Remove(1);
  EXPECT_EQ(copy[0], 99);
  // The order was 99, 98, 97. The first is now -1 and the second is removed, so 97 moves up.
  EXPECT_EQ(numbers[1], 97);

  TDualPtrList<long> once;
  for (const long n : {3, 5, 3}) once.AppendValue(n);
  // AppendValue leaves out the second 3.
  EXPECT_EQ(once.Length(), 2);
  TDListStack<int> stack(-1);
  // Taking from an empty stack is allowed and gives 0.
  EXPECT_EQ(stack.Pop(), 0);
  stack.Push(4);
  EXPECT_EQ(stack.Top() + stack.Pop(), 8);

  TWCString text(16);
  // The result is longer than the 16 given above. Numbers are written without exponent or trailing
  // zeros, also 1e10 and one with 15 digits.
  text << L"a" << 3600.0 << L" " << 0.1 << L" " << 1e10 << L" " << -7 << L" " << 1234.56789012345;
  EXPECT_EQ(text, L"a3600 0.1 10000000000 -7 1234.56789012345");
  wchar_t word[1024];
  // Words are counted from 1, and neither leading nor repeated spaces make empty ones.
  EXPECT_TRUE(VekExport::GetStringAtIndex(L" 3*3600  4500", 2, word));
  EXPECT_EQ(CString(word), L"4500");
  // A space at the end does not begin a second word.
  EXPECT_FALSE(VekExport::GetStringAtIndex(L"3600 ", 2, word));

  EXPECT_GT(VekExport::UCmpLabel(L"C1515a", L"C1515"), 0);
  // Digits are compared as a number: 915 comes before 1515, though 9 is the greater character.
  // Case does not count.
  EXPECT_LT(VekExport::UCmpLabel(L"C915", L"c1515"), 0);
  EXPECT_EQ(VekExport::UCmpLabel(L"c1515", L"C1515"), 0);
  EXPECT_TRUE(VekExport::IsDigital(L"12"));
  for (const wchar_t* no : {L"", L"1A", L"1/A"}) EXPECT_FALSE(VekExport::IsDigital(no));

  std::vector<int> floors;
  EXPECT_TRUE(StrToIntList(L"2-5", floors));
  EXPECT_EQ(floors, (std::vector{2, 3, 4, 5}));
  EXPECT_TRUE(StrToIntList(L"6,8", floors));
  EXPECT_EQ(floors, (std::vector{6, 8}));
  // The first and the third sign have different roles: one makes the 2 negative, the other joins
  // the ends of the range.
  EXPECT_TRUE(StrToIntList(L"-2-2", floors));  // no storey 0 between cellar and ground floor
  EXPECT_EQ(floors, (std::vector{-2, -1, 1, 2}));
  // An open end, an empty text, a range that runs backwards, a gap between commas and a letter are
  // each refused.
  for (const wchar_t* malformed : {L"2-", L"", L"5-2", L"1,,2", L"x"})
    EXPECT_FALSE(StrToIntList(malformed, floors));
}

TEST(ServiceTools, ProjectIsKeptInItsFile) {
  TProject project;
  // Before a file is opened there are no groups, and null is returned.
  EXPECT_FALSE(project.GetGroup(L"楼层"));
  ASSERT_TRUE(project.Open(L"V:\\vek\\SYS\\house.txt"));
  auto ground = std::make_unique<TProjectFloor>(L"首层", L"plans\\ground.dwg", L"1");
  ground->SetRange({0, 0}, {42000.5, 29700});
  EXPECT_TRUE(project.AddFloor(std::move(ground)));
  EXPECT_TRUE(project.AddFloor(std::make_unique<TProjectFloor>(L"标准层", L"Z:\\typical.dwg", L"2-5")));

  // A second object reads the same file, so what it finds has been written by AddFloor without a
  // separate save.
  TProject again;
  ASSERT_TRUE(again.Open(L"V:\\vek\\SYS\\house.txt"));
  const TProjectGroup* const floors = again.GetGroup(L"楼层");
  ASSERT_TRUE(floors);
  ASSERT_EQ(floors->Length(), 2);
  TADSGePoint3d p1, p2;
  (*floors)[0].GetRange(p1, p2);
  // Only the first floor was given a range, which is what makes it a floor in a frame.
  EXPECT_TRUE((*floors)[0].IsFloorInFrame());
  EXPECT_EQ(p2.x, 42000.5);
  EXPECT_FALSE((*floors)[1].IsFloorInFrame());
  EXPECT_EQ((*floors)[1].GetLayerNo(), L"2-5");
  // A relative path is completed with the folder of the project file, while one with a drive is
  // returned as it is.
  EXPECT_EQ(again.GetDwgFullName(L"首层"), L"V:\\vek\\SYS\\plans\\ground.dwg");
  EXPECT_EQ(again.GetDwgFullName(L"标准层"), L"Z:\\typical.dwg");

  // Another program, which knows nothing of the last one, adds a floor between them; frames may be slanted.
  EXPECT_TRUE(project.AddFloor(std::make_unique<TProjectFloor>(L"顶层", L"top.dwg", L"6")));
  auto mezzanine = std::make_unique<TProjectFloor>(L"夹层", L"half.dwg", L"1");
  // The first two points are opposite corners and the others lie between them. The frame goes
  // round, so the third point comes second in it and the fourth stays last.
  mezzanine->SetRange({0, 0}, {0, 20}, {10, 10}, {-10, 10});
  EXPECT_TRUE(again.AddFloor(std::move(mezzanine)));
  ASSERT_TRUE(project.Open(L"V:\\vek\\SYS\\house.txt"));
  CString names;
  for (const TProjectFloor& floor : *project.GetGroup(L"楼层")) names += floor.GetName() + L" ";
  // All four are there although neither object knew of the other's addition. They stand by storey,
  // and the two on storey 1 in the order in which they were added.
  EXPECT_EQ(names, L"首层 夹层 标准层 顶层 ");
  const ZYGePoly2D& frame = (*project.GetGroup(L"楼层"))[1].GetFrame();
  EXPECT_EQ(frame[1].x, 10);
  EXPECT_EQ(frame[3].x, -10);
}

TEST(ServiceTools, CopiedProjectHasTheCopiedDrawings) {
  CreateDirectoryW(L"V:\\vek\\SYS\\old");
  CreateDirectoryW(L"V:\\vek\\SYS\\new");
  TProject project;
  ASSERT_TRUE(project.Open(L"V:\\vek\\SYS\\old\\house.txt"));
  // Name, the path as it is added, and the path expected once the project file lies in the new
  // folder.
  const std::tuple<const wchar_t*, const wchar_t*, const wchar_t*> floors[] = {
      {L"1", L"V:\\vek\\SYS\\old\\plans\\a.dxf", L"V:\\vek\\SYS\\new\\plans\\a.dxf"},
      {L"2", L"V:/vek/SYS/core.dxf", L"V:\\vek\\SYS\\core.dxf"},  // beside both
      {L"3", L"b.dxf", L"V:\\vek\\SYS\\new\\b.dxf"},
      {L"4", L"Z:\\typical.dxf", L"Z:\\typical.dxf"}};
  for (const auto& [name, drawing, copied] : floors)
    EXPECT_TRUE(project.AddFloor(std::make_unique<TProjectFloor>(name, drawing, name)));
  // Only the project file is copied. Absolute paths below its old folder can lead to the new one
  // only if they were stored relative to the file.
  ASSERT_TRUE(CopyFileW(L"V:\\vek\\SYS\\old\\house.txt", L"V:\\vek\\SYS\\new\\house.txt", FALSE));
  ASSERT_TRUE(project.Open(L"V:\\vek\\SYS\\new\\house.txt"));
  for (const auto& [name, drawing, copied] : floors) EXPECT_EQ(project.GetDwgFullName(name), copied);
}

}  // namespace
