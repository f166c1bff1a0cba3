// Starts the tests of one folder: no screen, and for each test a copy of the shipped files and settings of
// its own.
#include <gtest/gtest.h>
#include <stdlib.h>

#include <QApplication>
#include <filesystem>

#include "testing/source_folder.h"

namespace fs = std::filesystem;

class OwnFolders : public testing::EmptyTestEventListener {
 public:
  void OnTestStart(const testing::TestInfo&) override {
    std::string folder = (fs::temp_directory_path() / "vekXXXXXX").string();
    if (!mkdtemp(folder.data())) throw std::runtime_error("no folder for a test: " + folder);
    folder_ = folder;
    fs::create_directories(folder_ / "data" / "SYS");
    for (const auto& entry : fs::directory_iterator(shipped_, ignored_)) {
      const fs::path own = folder_ / "data" / entry.path().filename();
      if (own.filename() == "SYS")
        fs::copy(entry, own, fs::copy_options::recursive);
      else
        fs::create_symlink(entry, own);  // only SYS is written to
    }
    setenv("VEK_DATA", (folder_ / "data").c_str(), 1);
    setenv("XDG_CONFIG_HOME", folder_.c_str(), 1);
    setenv("TMPDIR", folder_.c_str(), 1);
  }

  void OnTestEnd(const testing::TestInfo&) override {
    unsetenv("TMPDIR");
    fs::remove_all(folder_, ignored_);
  }

 private:
  // Not the copy beside the program, which holds what its user has chosen in dialogs.
  const fs::path shipped_ = fs::path(SourceFolder()) / "data";
  fs::path folder_;
  std::error_code ignored_;
};

int main(int argc, char** argv) {
  qputenv("QT_QPA_PLATFORM", "offscreen");
  testing::InitGoogleTest(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new OwnFolders);
  QApplication application(argc, argv);
  return RUN_ALL_TESTS();
}
