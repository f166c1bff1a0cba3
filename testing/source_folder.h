// Where a test finds the small files that lie beside it.
#pragma once

#include <filesystem>
#include <string>

// The project's folder: the build folder, which holds the test program, lies in it.
inline std::string SourceFolder() {
  return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path().string();
}
