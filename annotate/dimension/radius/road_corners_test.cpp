// Labels of road corners, and the turning circles of wheelchairs.
#include <gmock/gmock.h>

#include <filesystem>

#include "annotate/frame/layers/layer_list.h"
#include "annotate/frame/split_text.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/kernel/entities/dimension/radius_dimension.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/windows/files/paths.h"
#include "testing/module_test.h"

using testing::ElementsAre;

// Drives the labelling of road corners and the turning circles by scripts of commands, then reads
// the resulting entities back from the drawing. The fixture draws a closed lot with quarter-circle
// corners in a UCS turned by 30 degrees, so expected places have to be turned back before they are
// compared with the lot. Settings made in dialog 1100 carry over from one run of the command to
// the next, and the teardown sets some of them back. The last tests use the plain module fixture
// or none, for wheelchairs, a list of styles that cannot be read, and the joining of settings into
// one text.
class RoadCorners : public ModuleTest {
 protected:
  // A lot with four round corners on the layer of roads, in a turned UCS.
  void SetUp() override {
    ModuleTest::SetUp();
    // A bulge is the tangent of a quarter of the arc's angle: 0.414213562 is tan 22.5°, a quarter
    // circle. From 48000,0 to 60000,12000 it has the radius 12000, which the labels give as 12.00
    // metres. The last bulge rounds the corner at the origin through the closing segment.
    Run(L"set PRINTSCALE 500\nrun UCS Z 30\nrun LAYER M ROAD .\nrun PLINE 12000,0 48000,0 B 0.414213562 "
        L"60000,12000 B 0 60000,48000 B 0.414213562 48000,60000 B 0 12000,60000 B 0.414213562 0,48000 B 0 "
        L"0,12000 B 0.414213562 C");
  }
  void TearDown() override {
    // One test switches 1288 on and takes one decimal. This puts back two decimals and 1288 off,
    // and must come before the base tears down, since it still runs a command.
    Run(L"run TArcRadDim\ntext S\ndlg 1100 click 1281 choose 1288 off choose 1285 \"0.00\" click 1\nenter");
    ModuleTest::TearDown();
  }
  template <class Label>
  static std::vector<CString> Texts() {
    // The order is that of EntitiesOf, so the expected lists can be compared position by position.
    std::vector<CString> texts;
    for (const auto* const label : EntitiesOf<Label>()) texts.push_back(label->GetText());
    return texts;
  }
};

TEST_F(RoadCorners, ManyAtOnceAndOneByOne) {
  // The straight side and another layer give nothing.
  Run(L"run TArcRadDim\ntext Q\nwindow -1000,-1000 61000,61000\nenter\ntext Q\npick 30000,0\n"
      L"pick 56485.2814,3514.7186\nenter");
  // Four labels come from the window and the fifth from the pick at the middle of the lower right
  // arc: 48000 + 12000·cos 45° = 56485.28. That corner has its label twice, since an existing one
  // does not keep a new one away.
  EXPECT_THAT(Texts<TDbRadiusDim>(), ElementsAre(L"R12.00", L"R12.00", L"R12.00", L"R12.00", L"R12.00"));
  Run(L"run LAYER M OTHER .\nrun ARC 80000,0 90000,4000 100000,0\nrun TArcRadDim\ntext Q\n"
      L"pick 90000,4000\nenter\ntext Q\nenter");
  // The arc on the layer OTHER is refused with a message, and the count stays at the five from
  // before.
  EXPECT_TRUE(HasPrinted(L"选择对象图层无效，请重新选择！"));
  EXPECT_EQ(EntitiesOf<TDbRadiusDim>().size(), 5u);
}

TEST_F(RoadCorners, AsTextsInsideTheCornerOrAlongIt) {
  // In a small corner the text is wider than the arc.
  Run(L"run PLINE 80000,0 107000,0 B 0.414213562 110000,3000 B 0 110000,30000 .");
  // The order counts: after the loop the direction along the tangent is still set, and the upright
  // text at the end of the test relies on it.
  for (const wchar_t* const direction : {L"沿Y轴", L"沿切线"}) {
    Run(CString(L"run TArcRadDim\ntext S\ndlg 1100 click 1287 choose 1288 on choose 1285 \"0.0\" choose 1284 "
                L"\"") +
        direction + L"\" click 1\ntext Q\nwindow -1000,-1000 111000,61000\nenter\ntext Q\nenter");
    const auto labels = EntitiesOf<TDbText>();
    ASSERT_EQ(labels.size(), 5u);
    for (const auto* const label : labels) {
      // The small corner was drawn after the lot, so its label of 3.0 is the last of the five.
      EXPECT_EQ(label->GetText(), label == labels.back() ? L"R=3.0" : L"R=12.0");
      // Each lies on the lot and reads from below or from the right.
      for (const auto& corner : label->GetBox()) {
        // Turned back by the 30 degrees of the UCS, the corners of the text's box can be compared
        // with the plain coordinates of the lot.
        const AcGeVector3d at = AcGePoint3d(corner).rotateBy(-M_PI / 6, AcGeVector3d::kZAxis).asVector();
        EXPECT_TRUE(at.x > 0 && at.x < (label == labels.back() ? 110000 : 60000) && at.y > 0 && at.y < 60000)
            << CString(direction);
      }
      // Relative to the UCS the text may turn up to 90 degrees either way. At exactly 90 the
      // cosine is about 0 and the tolerance lets it pass; at 91 it is -0.017 and the text would
      // stand on its head.
      EXPECT_GT(std::cos(label->GetRotation() - M_PI / 6), -1e-6);
      // Without this the second direction would find ten texts instead of five.
      TEntitySet(label->objectId()).Erase();
    }
  }
  // Exactly beside the centre a text along the arc stands upright.
  Run(L"run UCS W\nrun ARC 90000,-6000 96000,0 90000,6000\nrun TArcRadDim\npick 96000,0\nenter");
  // The half circle has its centre at 90000,0, so its tangent at 96000,0 is vertical. There the
  // rotation could be 90 or -90 degrees, and it has to be 90, read from the right.
  EXPECT_NEAR(EntitiesOf<TDbText>().back()->GetRotation(), M_PI / 2, 1e-6);
}

TEST_F(RoadCorners, RadiiOfOneBendStandApart) {
  // The kerb inside is drawn twice.
  for (const wchar_t* const kerb : {L"100000,0 140000,0 B 0.414213562 158000,18000",
                                    L"100000,3000 140000,3000 B 0.414213562 155000,18000",
                                    L"100000,6000 140000,6000 B 0.414213562 152000,18000",
                                    L"100000,6000 140000,6000 B 0.414213562 152000,18000"})
    Run(L"run PLINE " + CString(kerb) + L" .");
  // The bends share the centre 140000,18000 and have the radii 18000, 15000, 12000 and again
  // 12000.
  Run(L"run TArcRadDim\ntext Q\nwindow 99000,-100 159000,19000\nenter\ntext Q\nenter");
  std::vector<TADSGePoint3d> texts;
  std::vector<bool> outside;
  for (const auto* const label : EntitiesOf<TDbRadiusDim>()) {
    const double radius = label->GetDimCenter().Distance2d(label->GetDimEndPoint());
    texts.push_back(label->GetTextPos());
    // The text is outside when it lies farther from the centre than the end of the dimension on
    // the arc does.
    outside.push_back(label->GetDimCenter().Distance2d(texts.back()) > radius);
  }
  ASSERT_THAT(outside, ElementsAre(true, true, false, false));
  // 2500 in the plan, which is five millimetres on the sheet at 1:500.
  EXPECT_GT(texts[0].Distance2d(texts[1]), 5 * 500);
  // Both drawings of the inner kerb put their number at the same place, so that they read as one.
  EXPECT_NEAR(texts[2].Distance2d(texts[3]), 0, 1e-6);
}

TEST_F(RoadCorners, RadiiStandOnShortArcs) {
  // The angles measured below count from the world's x axis, hence no turned UCS.
  Run(L"run UCS W");
  // Draws concentric arcs about x,0 through their points at 0, 10 and 20 degrees, so that 10 is
  // the middle of the arc.
  const auto drawBends = [](double x, std::initializer_list<double> radii) {
    for (const double radius : radii) {
      CString arc = L"run ARC";
      for (const double degrees : {0, 10, 20}) {
        const TADSGePoint3d point = PointAt({x, 0, 0}, degrees * M_PI / 180, radius);
        arc += Formatted(L" %.4f,%.4f", point.x, point.y);
      }
      Run(arc);
    }
  };
  // At 1:500 an arc of 20 degrees is 12.6 mm long on the sheet for the radius 18000, 7 mm for
  // 10000 and 1 mm for 1500.
  drawBends(200000, {18000, 21000, 24000, 27000});
  drawBends(300000, {6000, 8000, 10000});
  drawBends(310000, {1500, 2000, 2500, 3000});
  Run(L"run TArcRadDim\ntext Q\nwindow 200000,-100 320000,20000\nenter\ntext Q\nenter");
  std::vector<double> degrees;  // from the middle
  // Rounded degrees away from the middle: 0 is the middle itself, and 10 or -10 is an end of the
  // arc. The first four values belong to the large bends, the next three to the medium ones and
  // the last four to the smallest.
  for (const auto* const label : EntitiesOf<TDbRadiusDim>())
    degrees.push_back(
        std::round(acutAngle(label->GetDimCenter(), label->GetDimEndPoint()) * 180 / M_PI - 10));
  // On the shortest ones there is no room.
  EXPECT_THAT(degrees, ElementsAre(0, 0, 6, -6, 10, 0, 0, 0, 0, 0, 0));
}

TEST_F(RoadCorners, HeightsAreNumbersAboveZero) {
  // An emptied field takes back the last good number, 5.0, once another control is clicked. "2x"
  // does so too, but first brings a message box, which "box 1" answers. The 3.5 at the end is what
  // OK leaves in the settings.
  Run(L"run TArcRadDim\ntext S\ndlg 1100 type 1283 \"5\"\ndlg 1100 type 1283 \"\"\n"
      L"dlg 1100 click 1288 expect 1283 \"5.0\" type 1283 \"2x\"\nbox 1\ndlg 1100 expect 1283 \"5.0\"\n"
      L"dlg 1100 choose 1283 \"3.5\" click 1\nenter");
}

TEST_F(ModuleTest, AWheelchairTurnsInItsCircle) {
  // The first circle takes Enter as its direction. The second holds a wheelchair of 1800, the
  // third is placed by two points, and 2000 is typed but cancelled. The circle at 20,0 is left
  // with Esc before it has a direction.
  Run(L"set METRES 1\nrun UCS Z 30\nrun TWheelchairDaim\npt 0,0\nenter\ntext S\n"
      L"dlg 57203 type 57207 \"1800\" click 57204 click 1\npt 5,0\npt 5,3\ntext Q\npt 10,0\npt 11,0\n"
      L"pt 13,0\ntext Q\ntext S\ndlg 57203 type 57207 \"1500\" click 57205 click 1\ntext S\n"
      L"dlg 57203 type 57207 \"2000\" click 57204 click 2\npt 20,0\nesc\nset METRES 0");
  // On a sheet it is as large as the plan shows it.
  Run(L"set PRINTSCALE 50\nrun LAYOUT N A\nrun LAYOUT V 200,0 400,200 25\n"
      L"run TWheelchairDaim\npt 100,100\nenter\npt 300,100\nenter\nesc");
  const auto circles = EntitiesOf<AcDbCircle>();
  ASSERT_EQ(circles.size(), 5u);  // the one without a direction is gone
  // On the bare sheet 1500 at 1:50 is 30 across; in the viewport at 1:25 it is 60.
  EXPECT_NEAR(circles[3]->radius(), 15, 1e-9);
  EXPECT_NEAR(circles[4]->radius(), 30, 1e-9);
  for (const size_t i : {0, 1})
    EXPECT_EQ(EntitiesOf<TDbRadiusDim>().rbegin()[static_cast<long>(i)]->GetText(), L"%%c1500");
  EXPECT_NEAR(circles[0]->radius(), 0.75, 1e-9);
  // From the end 10,0 towards 11,0 the centre lies one radius on: 1800 mm are 1.8 m across, so 10
  // + 0.9.
  EXPECT_NEAR(AcGePoint3d(circles[2]->center()).distanceTo(AcGePoint3d::kOrigin), 10.9, 1e-9);
  const auto* const dimension = EntitiesOf<TDbRadiusDim>().at(0);
  // Enter means 15 degrees in the UCS, which itself is turned by 30: 45 in the world.
  EXPECT_NEAR(acutAngle(dimension->GetDimCenter(), dimension->GetDimEndPoint()), M_PI / 4, 1e-6);
  const auto* const wheelchair = EntitiesOf<AcDbBlockReference>().at(0);
  // 1.8 metres over the 1500 for which the block is drawn.
  EXPECT_NEAR(wheelchair->scaleFactors().x, 0.0012, 1e-9);
  // From 5,0 to 5,3 is 90 degrees in the UCS, plus its 30.
  EXPECT_NEAR(wheelchair->rotation(), M_PI * 2 / 3, 1e-6);
}

TEST_F(ModuleTest, AWheelchairTurnsToAClickOnItsCircle) {
  // 530,530 is 749.5 from the centre, almost on the circle of radius 750, where an object snap
  // could take the click to the centre. The circle begun at 2000,0 is given up with Esc while it
  // waits for a direction.
  Run(L"run ZOOM -3000,-3000 3000,3000\nset OSMODE 39\nrun TWheelchairDaim\nclick 0,0\nclick 530,530\n"
      L"click 2000,0\nesc");
  const auto dimensions = EntitiesOf<TDbRadiusDim>();
  ASSERT_EQ(dimensions.size(), 1u);
  // The tolerance is wide because the point comes from a click on the screen.
  EXPECT_NEAR(acutAngle(dimensions[0]->GetDimCenter(), dimensions[0]->GetDimEndPoint()), M_PI / 4, 0.01);
  // The snaps are back although the last turn was cancelled.
  EXPECT_EQ(GetShortVariable(L"OSMODE"), 39);
}

TEST_F(ModuleTest, AListOfTextStylesThatCannotBeReadIsNamed) {
  namespace fs = std::filesystem;
  const fs::path file = HostPath(DataFilePath(L"TextStyleDef.DAT")), aside = file.string() + "~";
  fs::rename(file, aside);
  // A directory of the same name exists but cannot be read as a file. It has to be removed again
  // before the real file can take its name back.
  fs::create_directory(file);
  Run(L"run TRoadGrade\nbox 1\nesc");
  fs::remove(file);
  fs::rename(aside, file);
}

TEST(SettingsFile, FieldsComeBackFromOneText) {
  std::vector<CString> fields;
  // An empty string is stored as a blank, and splitting gives that blank back, not the empty
  // string.
  EXPECT_EQ(JoinStrings({L"A", L"", L"B"}), L"A^@^ ^@^B");
  EXPECT_EQ(SplitString(L"A^@^ ^@^B", L"^@^", fields), 3);
  EXPECT_THAT(fields, ElementsAre(L"A", L" ", L"B"));
  // Three separators, two of them adjacent and one at the end, still make three fields, not four.
  EXPECT_EQ(SplitString(L"A^@^^@^B^@^", L"^@^", fields), 3);
}
