// Starts the tests of one folder: no screen, and for each test a copy of the shipped files and settings of
// its own.
#include <gtest/gtest.h>

#include <QApplication>
#include <clocale>
#include <optional>

#include "testing/own_folders.h"

class FoldersOfTest : public testing::EmptyTestEventListener {
  void OnTestStart(const testing::TestInfo&) override { folders_.emplace(); }
  std::optional<OwnFolders> folders_{std::in_place};  // what is set up before the first test writes, too
};

// Fonts that live until the end hold what fontconfig found for them by offsets, which the leak sanitizer does
// not follow.
extern "C" const char* __lsan_default_suppressions() {
  return "leak:libfontconfig";
}

int main(int argc, char** argv) {
  qputenv("QT_QPA_PLATFORM", "offscreen");
  testing::InitGoogleTest(&argc, argv);
  testing::UnitTest::GetInstance()->listeners().Append(new FoldersOfTest);
  QApplication application(argc, argv);
  std::setlocale(LC_CTYPE, "C.UTF-8");  // as the program does
  return RUN_ALL_TESTS();
}
