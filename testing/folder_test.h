// Tests that write drawings, each into a folder of its own.
#pragma once

#include <gtest/gtest.h>
#include <stdlib.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "platform/windows/files/paths.h"

// Gives each test a new directory under the system's temporary folder and removes it with its
// contents afterwards; tests reach their files in it by bare name.
class FolderTest : public testing::Test {
 protected:
  FolderTest() {
    std::string name = (std::filesystem::temp_directory_path() / "vekXXXXXX").string();
    if (mkdtemp(name.data())) folder_ = name;
  }
  ~FolderTest() override {
    // With an error code a failed removal passes quietly; an exception leaving the destructor
    // would end the test program.
    std::error_code ignored;
    std::filesystem::remove_all(folder_, ignored);
  }
  CString Path(const char* name) const { return SystemPath((folder_ / name).string()); }
  std::string Text(const char* name) const {
    std::ifstream file(folder_ / name, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
  }
  std::filesystem::path folder_;
};
