// A copy of the shipped files and settings, and folders for the user's own and for temporary files, that
// nobody else writes to.
#pragma once

#include <stdlib.h>

#include <filesystem>
#include <stdexcept>
#include <string>

#include "testing/source_folder.h"

class OwnFolders {
 public:
  OwnFolders() {
    namespace fs = std::filesystem;
    std::string folder = (fs::temp_directory_path() / "vekXXXXXX").string();
    if (!mkdtemp(folder.data())) throw std::runtime_error("no folder of our own: " + folder);
    folder_ = folder;
    fs::create_directories(folder_ / "data" / "SYS");
    // Not the copy beside the program, which holds what its user has chosen in dialogs.
    for (const auto& entry : fs::directory_iterator(fs::path(SourceFolder()) / "data", ignored_)) {
      const fs::path own = folder_ / "data" / entry.path().filename();
      if (own.filename() == "SYS")
        fs::copy(entry, own, fs::copy_options::recursive);
      else
        fs::create_symlink(entry, own);  // only SYS is written to
    }
    setenv("VEK_DATA", (folder_ / "data").c_str(), 1);
    for (const char* own : {"XDG_CONFIG_HOME", "XDG_STATE_HOME"}) setenv(own, folder_.c_str(), 1);
    setenv("TMPDIR", folder_.c_str(), 1);
  }
  OwnFolders(const OwnFolders&) = delete;
  ~OwnFolders() {
    setenv("TMPDIR", folder_.parent_path().c_str(), 1);
    std::filesystem::remove_all(folder_, ignored_);
  }
  const std::filesystem::path& Path() const { return folder_; }

 private:
  std::filesystem::path folder_;
  std::error_code ignored_;
};
