// Drawings that are handed on: what their archive shows where it is unpacked.
#include <gmock/gmock.h>
#include <minizip/unzip.h>

#include <filesystem>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/dxf/references.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"
#include "testing/module_test.h"

namespace fs = std::filesystem;
using testing::UnorderedElementsAre;

// Packs small drawings of one project, unpacks them into another and checks which files their
// references show there. The fixture makes the folders of both projects, draws and packs through
// commands of the host, and reads the archive with minizip instead of the packing code. A drawing
// must exist before another attaches it, and Unpack takes the all.zip that Pack has left.
// Snapshots of whole folders show whether the originals stayed as they were.
class PackedDrawings : public ModuleTest {
 protected:
  void SetUp() override {
    ModuleTest::SetUp();
    for (const char* project : {"school", "tower"})
      for (const char* part : {"plans", "base", "old", "grid"})
        fs::create_directories(folder_ / project / part);
  }
  CString Path(const std::string& name) const { return SystemPath((folder_ / name).string()); }
  CString Quoted(const std::string& name) const { return L"\"" + Path(name) + L"\""; }
  void Draw(const std::string& name, const std::vector<std::string>& references) {
    Run(L"run NEW\nrun CIRCLE 0,0 500\nrun SAVEAS " + Quoted(name));
    for (const auto& reference : references) Run(L"run ATTACH " + Quoted(reference) + L" . 0,0 . .");
    Run(L"run SAVE\nrun CLOSE");
  }
  void Pack(const std::string& name) {
    // An archive of an earlier call must not be taken for the new one, and with an empty
    // transcript the success message can only come from this run.
    fs::remove(folder_ / "all.zip");
    ClearTranscript();
    Run(L"run TDwgPack\nfile " + Path(name) + L"\nfile " + Path("all.zip"));
    EXPECT_TRUE(HasPrinted(L"压缩成功!")) << CString(Transcript());
  }
  void Unpack(const std::string& place) const {
    const unzFile archive = unzOpen64((folder_ / "all.zip").c_str());
    ASSERT_TRUE(archive);
    for (int state = unzGoToFirstFile(archive); state == UNZ_OK; state = unzGoToNextFile(archive)) {
      unz_file_info info;
      char name[100];
      unzGetCurrentFileInfo(archive, &info, name, sizeof name, nullptr, 0, nullptr, 0);
      // The entry is read in one call, so the buffer needs its full unpacked size beforehand.
      std::string bytes(info.uncompressed_size, '\0');
      unzOpenCurrentFile(archive);
      unzReadCurrentFile(archive, bytes.data(), static_cast<unsigned>(bytes.size()));
      unzCloseCurrentFile(archive);
      EXPECT_TRUE(WriteWholeFile((folder_ / place / name).string(), bytes));
    }
    unzClose(archive);
  }
  // The files that the references of the current drawing show, and those within them.
  std::vector<std::string> Shown() const {
    std::vector<std::string> files;
    AcDbBlockTable* blocks = nullptr;
    acDocManager->curDocument()->database()->getSymbolTable(blocks, AcDb::kForRead);
    for (const auto id : blocks->RecordIds()) {
      const auto* const block = AcDbBlockTableRecord::cast(LiveObject(id));
      if (!block->isFromExternalReference()) continue;
      // Paths are given relative to the test folder, such as "tower/plans/grid.dxf"; a reference
      // without a file counts as "none", so that it still shows in the list.
      const CString file = ShownFile(*block);
      files.push_back(file.IsEmpty() ? "none"
                                     : fs::path(HostPath(file)).lexically_relative(folder_).string());
    }
    blocks->close();
    return files;
  }
  // Maps each path to the bytes of its file, so comparing two results reveals files that were
  // added, removed or changed.
  std::map<std::string, std::string> Files(const char* below) const {
    std::map<std::string, std::string> files;
    for (const auto& entry : fs::recursive_directory_iterator(folder_ / below))
      if (entry.is_regular_file()) ReadWholeFile(entry.path().string(), files[entry.path().string()]);
    return files;
  }
  const fs::path folder_ = fs::path(HostPath(TempFolder())) / "packed";
};

TEST_F(PackedDrawings, ShowTheirOwnReferencesInAnotherProject) {
  // Both projects hold files with the same names, so a reference that kept its old path could show
  // a drawing of the wrong project.
  for (const std::string project : {"school", "tower"}) {
    Draw(project + "/grid/grid.dxf", {});
    Draw(project + "/base/site.dxf", {project + "/grid/grid.dxf"});
    Draw(project + "/old/site.dxf", {});
  }
  Draw("school/grid/site.dxf", {});
  Draw("school/plans/a.dxf", {"school/grid/site.dxf", "school/base/site.dxf", "school/old/site.dxf"});
  // Removed only after it was attached. The missing reference still takes the name site.dxf in the
  // archive, where no such file is packed, so the other two become site2.dxf and site3.dxf. After
  // unpacking it must show nothing, and not one of those.
  fs::remove(folder_ / "school/grid/site.dxf");
  const auto before = Files("school");
  Pack("school/plans/a.dxf");
  // References are changed in temporary copies only, so every byte of the project stays the same.
  EXPECT_EQ(Files("school"), before);

  Unpack("tower/plans");
  Run(L"run OPEN " + Quoted("tower/plans/a.dxf"));
  EXPECT_THAT(Shown(), UnorderedElementsAre("none", "tower/plans/site2.dxf", "tower/plans/site3.dxf",
                                            "tower/plans/grid.dxf"));
}

TEST_F(PackedDrawings, AreSavedOnlyWhereTheyWereChanged) {
  Draw("school/plans/a.dxf", {});
  const fs::path file = folder_ / "school/plans/a.dxf";
  Run(L"run OPEN " + Quoted("school/plans/a.dxf"));
  // Set back by an hour, so that a save during the test shows in the time even where clocks are
  // coarse.
  const auto written = fs::last_write_time(file) - std::chrono::hours(1);
  fs::last_write_time(file, written);  // a save would refuse it, as it does one that is read-only
  Pack("school/plans/a.dxf");
  EXPECT_EQ(fs::last_write_time(file), written);

  Run(L"run CLOSE\nrun OPEN " + Quoted("school/plans/a.dxf") + L"\nrun CIRCLE 9,9 77");
  // Given up where the archive is asked for.
  EXPECT_TRUE(RunScript(L"run TDwgPack\nfile " + Path("school/plans/a.dxf"), L"steps").ok);
  // The drawing has a change by now, but no archive was named, so nothing may have been saved yet.
  EXPECT_EQ(fs::last_write_time(file), written);
  Pack("school/plans/a.dxf");
  Unpack("tower/plans");
  Run(L"run OPEN " + Quoted("tower/plans/a.dxf"));
  // One circle comes from Draw and one from the change above: the open drawing was saved before it
  // was packed.
  EXPECT_EQ(Entities().size(), 2);
}

TEST_F(PackedDrawings, AreNotOverwrittenByTheirArchive) {
  Draw("school/base/site.dxf", {});
  Draw("school/plans/a.dxf", {"school/base/site.dxf"});
  fs::create_symlink(folder_ / "school/base/site.dxf", folder_ / "school/plans/all.zip");
  const auto before = Files("school");
  // The last one gets its ending from the dialog, and leads to the site.
  for (const char* const archive : {"school/plans/a.dxf", "school/BASE/site.dxf", "school/plans/all"}) {
    ClearTranscript();
    Run(L"run TDwgPack\nfile " + Path("school/plans/a.dxf") + L"\nfile " + Path(archive) + L"\nbox 6");
    // The first message comes from Write, which refuses the path, and the second from the command,
    // which reports the failure as a whole. The paths stand for the chosen drawing, its reference
    // in other letter case, and a link to that reference.
    EXPECT_TRUE(HasPrinted(L"不能被压缩包覆盖") && HasPrinted(L"压缩失败!")) << CString(Transcript());
    EXPECT_EQ(Files("school"), before) << archive;
  }
}

// A link into a missing folder refuses writing to everybody, as a write-protected archive does to most.
TEST_F(PackedDrawings, LeaveAnArchiveThatCannotBeWritten) {
  Draw("school/plans/a.dxf", {});
  const fs::path archive = folder_ / "all.zip";
  fs::create_symlink(folder_ / "none/all.zip", archive);
  ClearTranscript();
  Run(L"run TDwgPack\nfile " + Path("school/plans/a.dxf") + L"\nfile " + Path("all.zip"));
  EXPECT_TRUE(HasPrinted(L"压缩失败!")) << CString(Transcript());
  // Write returns as soon as Create fails, before it reaches DeleteFileW, so what stood at that
  // path survives.
  EXPECT_TRUE(fs::is_symlink(archive));
}

TEST_F(PackedDrawings, HoldDwgFilesAsTheyAre) {
  Draw("school/base/site.dxf", {});
  Draw("school/plans/a.dxf", {"school/base/site.dxf"});
  const std::string plan = folder_ / "school/plans/a.dxf", foreign = "AC1032 and more";
  std::string text, packed;
  ASSERT_TRUE(ReadWholeFile(plan, text));
  // Both names have eight characters. If the drawing did not hold the name, find would give npos
  // and replace would throw, so the test cannot pass without a reference to the DWG file.
  text.replace(text.find("site.dxf"), 8, "site.dwg");
  ASSERT_TRUE(WriteWholeFile(plan, text) && WriteWholeFile(folder_ / "school/base/site.dwg", foreign));
  Pack("school/plans/a.dxf");
  EXPECT_TRUE(HasPrinted(L"site.dwg: 只支持DXF"));
  Unpack("tower/plans");
  // The text cannot be read as a drawing, so only a byte for byte copy can give it back.
  EXPECT_TRUE(ReadWholeFile(folder_ / "tower/plans/site.dwg", packed) && packed == foreign);
}
