// Blocks, and references to other drawings, by the commands that make them.
#include "platform/host/drawing/block.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/entities/block_reference.h"
#include "testing/drawing_test.h"
#include "testing/folder_test.h"
#include "testing/short_dxf.h"

namespace {

// Runs scripts of commands on drawings in a folder of the test's own, then checks what the current
// drawing shows, has printed or has stored. RunHere puts the folder's path into a script before it
// is run. NamesShown and Size then reduce the result to names and a width and height, so that one
// comparison covers a whole attached tree. Files that the commands would not write themselves are
// made directly, through a database or as DXF text.
class Blocks : public DrawingTest {
 protected:
  // An empty name gives the folder with a separator at its end, which is why RunHere replaces DIR
  // together with its backslash.
  CString Path(const char* name) const { return SystemPath((folder_.path / name).string()); }
  void RunHere(CString steps) const {
    steps.Replace(L"DIR\\", Path(""));
    Run(steps);
  }
  // Gives block names in the order of the references, with one space between them. A block
  // referred to twice appears twice.
  static CString NamesShown() {
    CString names;
    for (const auto* const reference : EntitiesOf<AcDbBlockReference>())
      names += AcDbBlockTableRecord::cast(LiveObject(reference->blockTableRecord()))->Name() + L" ";
    return names.TrimRight();
  }
  // Returns the diagonal of the extents as a point, to be compared in one step. It tells how large
  // the drawing is, not where it lies.
  static AcGePoint3d Size() {
    const auto all = ShownExtents(acDocManager->curDocument()->database()->ModelSpaceId());
    return AcGePoint3d() + (all.maxPoint() - all.minPoint());
  }

 private:
  // The fixture already derives from DrawingTest, so the folder comes as a member. A test class
  // can be created only if it has a TestBody; this one is there for that and has nothing to run.
  struct Folder : FolderTest {
    std::filesystem::path path = folder_;
    void TestBody() override {}
  } folder_;
};

// Two files are called axes.dxf, and the one in the folder other has a second line. Core brings
// the first with it, so attaching that file to the plan uses the same block again, while the file
// in other gets the name axes_2. The height of 700 comes from the copy placed highest.
TEST_F(Blocks, AttachWhatAnotherReferenceShowsToo) {
  std::filesystem::create_directory(HostPath(Path("other")));
  RunHere(
      L"run LINE 0,0 9000,0 .\nrun SAVEAS DIR\\axes.dxf\nrun LINE 0,0 0,1 .\nrun SAVEAS "
      L"DIR\\other\\axes.dxf\n"
      L"run NEW\nrun SAVEAS DIR\\core.dxf\nrun ATTACH axes.dxf . 0,0 . .\nrun SAVEAS DIR\\core.dxf\n"
      L"run NEW\nrun SAVEAS DIR\\plan.dxf\nrun ATTACH core.dxf . 0,0 . .\nrun ATTACH axes.dxf . 0,500 . .\n"
      L"run ATTACH axes.dxf . 0,700 . .\nrun ATTACH other\\axes.dxf . 0,0 . .\n");
  EXPECT_EQ(NamesShown(), L"core axes axes axes_2");
  EXPECT_EQ(Size(), AcGePoint3d(9000, 700, 0));
  // Names and places must also outlast the way through the file, where references and blocks are
  // read anew.
  RunHere(L"run SAVEAS DIR\\plan.dxf\nrun CLOSE\nrun OPEN DIR\\plan.dxf");
  EXPECT_EQ(NamesShown(), L"core axes axes axes_2");
  EXPECT_EQ(Size(), AcGePoint3d(9000, 700, 0));
}

// The sheet is saved before core gets its upright line. The height of 300 can therefore come only
// from core's later file, not from anything stored with the sheet.
TEST_F(Blocks, AttachedDrawingsShowWhatWasSavedLast) {
  RunHere(
      L"run LINE 0,0 100,0 .\nrun BLOCK B 0,0 L .\nrun INSERT B 0,0 1 0\nrun SAVEAS DIR\\core.dxf\n"
      L"run NEW\nrun SAVEAS DIR\\sheet.dxf\nrun ATTACH core.dxf . 0,0 . .\nrun SAVEAS DIR\\sheet.dxf\n"
      L"run OPEN DIR\\core.dxf\nrun LINE 0,0 0,300 .\nrun SAVEAS DIR\\core.dxf\nrun OPEN DIR\\sheet.dxf");
  EXPECT_EQ(Size(), AcGePoint3d(100, 300, 0));
  EXPECT_TRUE(HasPrinted(L"外部参照 core 已更新"));
  // Taking in a newer core is no edit of the sheet, so closing it must not raise a question about
  // changes.
  EXPECT_FALSE(acDocManager->curDocument()->IsChanged());
  // Somebody else saves it, then damages it.
  AcDbDatabase other(false);
  // Keeps the good contents in memory, because the file itself is about to be replaced and is
  // written back from here later.
  ASSERT_EQ(other.readDwgFile(Path("core.dxf")), Acad::eOk);
  std::filesystem::remove(HostPath(Path("core.dxf")));
  AcDbDatabase empty;
  ASSERT_EQ(empty.saveAs(Path("core.dxf")), Acad::eOk);
  RunHere(L"run REGEN");
  // A readable file without entities is a valid new state: the reference shows nothing, rather
  // than its former picture.
  EXPECT_TRUE(ShownExtents(acDocManager->curDocument()->database()->ModelSpaceId()).IsEmpty());
  ASSERT_EQ(other.saveAs(Path("core.dxf")), Acad::eOk);
  RunHere(L"run REGEN");
  EXPECT_EQ(Size(), AcGePoint3d(100, 300, 0));
  // Plain text is no drawing, so reading fails. Unlike the empty file above, this leaves the last
  // good picture standing.
  std::ofstream(HostPath(Path("core.dxf"))) << "damaged";
  RunHere(L"run REGEN");
  EXPECT_EQ(Size(), AcGePoint3d(100, 300, 0));
}

// The plan has two definitions outside any block, tagged D02 and D03, and a door whose attribute
// reads D01. Attached afresh, the loose ones show their tags. The definition NO inside the door's
// block is not shown, as the door has an attribute of its own.
TEST_F(Blocks, AttachedDrawingsShowTheTagsOfTheirLooseDefinitions) {
  const std::string text = "8 0|10 0|20 0|40 3|1 D01|",
                    attribute = "0 ATTRIB|" + text + "2 D02|70 0|0 SEQEND|8 0|",
                    definition = "0 ATTDEF|" + text + "3 Door|2 ";
  std::ofstream(HostPath(Path("plan.dxf")))
      << Dxf("0 SECTION|2 BLOCKS|0 BLOCK|8 0|2 DOOR|70 2|10 0|20 0|" + definition +
             "NO|70 0|0 ENDBLK|8 0|0 ENDSEC|0 SECTION|2 ENTITIES|" + definition + "D02|70 0|" + definition +
             "D03|70 2|0 INSERT|8 0|66 1|2 DOOR|10 0|20 0|" + attribute + "0 ENDSEC");
  // Earlier versions asked for attributes, and saved them: what was answered stays.
  std::ofstream(HostPath(Path("sheet.dxf"))) << Dxf(
      "0 SECTION|2 BLOCKS|0 BLOCK|8 0|2 SITE|70 4|10 0|20 0|1 plan.dxf|0 ENDBLK|8 0|0 ENDSEC|0 SECTION|2 "
      "ENTITIES|0 INSERT|8 0|66 1|2 SITE|10 0|20 0|" +
      attribute + "0 ENDSEC");
  // In the second case the reference was saved with an answer, D01 for the tag D02. Three texts
  // D01 are expected then, and neither tag may appear.
  const std::pair<const wchar_t*, std::vector<CString>> cases[] = {
      {L"run ATTACH DIR\\plan.dxf . 0,0 . .\nrun SAVEAS DIR\\site.dxf", {L"D02", L"D03", L"D01"}},
      {L"run OPEN DIR\\sheet.dxf", {L"D01", L"D01", L"D01"}}};
  for (const auto& [steps, expected] : cases) {
    RunHere(steps);
    std::vector<CString> shown;
    // std::get throws for a shape that is not a text, so a picture with anything else in it fails
    // the test too.
    for (const auto& shape : EntitiesOf<AcDbBlockReference>()[0]->GetPicture().shapes)
      shown.push_back(std::get<DrawnText>(shape.shape).text);
    EXPECT_EQ(shown, expected) << steps;
  }
}

// The plan is drawn in millimetres and attached to a drawing in metres: 100 becomes 100 / 1000 =
// 0.1. The drawing is reopened before measuring, so both scale and unit must have been saved.
TEST_F(Blocks, AttachedInTheOtherUnitAsLargeAsAtHome) {
  RunHere(L"run LINE 0,0 100,0 .\nrun SAVEAS DIR\\plan.dxf\nrun NEW\n");
  acDocManager->curDocument()->database()->setInsunits(AcDbDatabase::kMetres);
  RunHere(L"run ATTACH DIR\\plan.dxf . 0,0 . .\nrun SAVEAS DIR\\site.dxf\nrun CLOSE\nrun OPEN DIR\\site.dxf");
  EXPECT_NEAR(Size().x, 0.1, 1e-9);
  EXPECT_EQ(acDocManager->curDocument()->database()->insunits(), AcDbDatabase::kMetres);
}

// The stored path is relative to the drawing that has the reference. From the folder sheets it
// must climb first, as in ..\tower\plan.dxf; from the folder above it starts with a single dot.
TEST_F(Blocks, PathsLeadFromWhereTheDrawingWasSaved) {
  for (const char* const folder : {"tower", "sheets"})
    std::filesystem::create_directory(HostPath(Path(folder)));
  RunHere(
      L"run LINE 0,0 100,0 .\nrun SAVEAS DIR\\tower\\plan.dxf\nrun NEW\nrun SAVEAS DIR\\sheets\\sheet.dxf\n"
      L"run ATTACH DIR\\tower\\plan.dxf . 0,0 . .");
  const AcDbObjectId plan = acDocManager->curDocument()->database()->FindBlock(L"plan");
  // Looks the block up at each call, since saving, undoing and redoing come between the calls.
  const auto path = [&] { return AcDbBlockTableRecord::cast(LiveObject(plan))->PathName(); };
  EXPECT_EQ(path(), L"..\\tower\\plan.dxf");
  // A save that fails must not leave the path rewritten for a folder in which the drawing does not
  // lie.
  RunHere(L"run SAVEAS DIR\\none\\below\\sheet.dxf\nrefused 文件夹不存在");
  EXPECT_EQ(path(), L"..\\tower\\plan.dxf");
  // SAVEAS makes no undo step, so U takes back ATTACH and REDO can still restore it after the
  // save. The block is away while the drawing moves, yet must return with a path that fits the new
  // folder.
  RunHere(L"run U\nrun SAVEAS DIR\\sheet.dxf\nrun REDO");
  EXPECT_EQ(path(), L".\\tower\\plan.dxf");
}

// Details in millimetres and sites in metres may have the same letters, and their files say the same.
TEST_F(Blocks, UnitsOfReceivedDrawingsAreTold) {
  // The height of the text decides between the cases: 2.5 is taken for millimetres, 1.75 for
  // metres. An empty drawing gives no hint, and nullptr stands for no message.
  const struct {
    const wchar_t *drawn, *told;
  } cases[] = {{L"run LINE 0,0 60,0 .\nrun TEXT 0,0 2.5 0 M8", L"取为毫米; 可用 SET METRES 1"},
               {L"run LINE 0,0 220,0 .\nrun TEXT 0,0 1.75 0 M8", L"取为米; 可用 SET METRES 0"},
               {L"", nullptr}};
  for (const auto& c : cases) {
    RunHere(CString(L"run NEW\n") + c.drawn);
    // Saves the database without the SAVE command, so the file is like one received from elsewhere
    // and its unit is still to be found on opening.
    ASSERT_EQ(acDocManager->curDocument()->database()->saveAs(Path("a.dxf")), Acad::eOk);
    ClearTranscript();
    RunHere(L"run OPEN DIR\\a.dxf");
    EXPECT_EQ(HasPrinted(L"图形单位"), c.told != nullptr) << c.drawn;
    EXPECT_TRUE(!c.told || HasPrinted(c.told)) << c.drawn;
    // Once is enough.
    ClearTranscript();
    RunHere(L"run SAVE\nrun CLOSE\nrun OPEN DIR\\a.dxf\nrun CLOSE");
    EXPECT_FALSE(HasPrinted(L"图形单位")) << c.drawn;
  }
}

// The first line lies on the locked layer DOTE and the second on layer 0. BLOCK takes the second
// and leaves the first, which MOVE then refuses as well. On the layout one object is again left
// out, while the rest becomes block C.
TEST_F(Blocks, WhatCannotJoinABlockStaysAndIsTold) {
  Run(L"run LAYER M DOTE .\nrun LINE 0,0 0,900 .\nrun LAYER S 0 LO DOTE .\nrun LINE 0,0 600,0 .\n"
      L"run BLOCK B 0,0 ALL .");
  EXPECT_EQ(Entities().size(), 1u);
  EXPECT_TRUE(HasPrinted(L"1 个对象不能放入块。"));
  Run(L"run MOVE ALL . 0,0 5,0");
  EXPECT_TRUE(HasPrinted(L"1 个对象不能移动。"));
  Run(L"run LAYOUT N A\nrun LAYOUT V 10,10 150,120 100\nrun RECTANG 5,5 200,130\nrun BLOCK C 0,0 ALL .");
  // BLOCK defines and does not insert, so no reference stands where the rectangle was.
  EXPECT_EQ(EntitiesOf<AcDbBlockReference>().size(), 0u);
  EXPECT_TRUE(HasPrinted(L"1 个对象不能放入块。"));
}

// The link leads to the folder sub, so both paths mean one file. Opening it by the second path
// must go to the open drawing instead of making another with changes of its own.
TEST_F(Blocks, OneFileIsOneDrawingByWhateverPath) {
  std::filesystem::create_directory(HostPath(Path("sub")));
  std::filesystem::create_directory_symlink("sub", HostPath(Path("link")));
  RunHere(L"run SAVEAS DIR\\sub\\a.dxf\nrun OPEN DIR\\link\\a.dxf");
  EXPECT_EQ(acDocManager->Documents().size(), 1u);
}

}  // namespace
