// Archives as other programs read them.
#include "platform/package/zip_archive.h"

#include <gtest/gtest.h>
#include <minizip/unzip.h>

#include "platform/windows/files/file.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "testing/full_disk.h"

TEST(ZipArchive, HoldsFilesUnderTheirNames) {
  const CString folder = TempFolder(), archive = folder + L"图纸.zip";
  for (const wchar_t* name : {L"a.txt", L"b.txt"}) {
    CFile file(folder + name, CFile::modeCreate | CFile::modeWrite);
    // Each file repeats the letter that its name begins with, and is longer than the 64 KB buffer
    // of Add, which therefore needs several rounds.
    file.Write(std::string(200000, static_cast<char>(*name)).data(), 200000);
  }
  ZipArchive zip;
  ASSERT_TRUE(zip.Create(archive));
  EXPECT_TRUE(zip.Add(folder + L"a.txt", L"首层.dwg"));
  EXPECT_TRUE(zip.Add(folder + L"b.txt", L"首层.dwg"));
  // Refused before an entry is begun, so the archive can still be finished as a whole one.
  EXPECT_FALSE(zip.Add(folder + L"none", L"none"));
  EXPECT_TRUE(zip.Close());
  EXPECT_FALSE(zip.Close());

  void* const read = unzOpen(HostPath(archive).c_str());
  ASSERT_TRUE(read);
  for (const char content : {'a', 'b'}) {
    unz_file_info info;
    char name[100];
    ASSERT_EQ(content == 'a' ? unzGoToFirstFile(read) : unzGoToNextFile(read), UNZ_OK);
    unzGetCurrentFileInfo(read, &info, name, sizeof name, nullptr, 0, nullptr, 0);
    EXPECT_STREQ(name, "首层.dwg");
    EXPECT_TRUE(info.flag & 1 << 11);  // the name is UTF-8
    EXPECT_EQ(info.version >> 8, 3u) << "in archives made by DOS it would be garbled";
    // More room than the entry needs, so that a result of 200000 shows where it really ends.
    std::string text(300000, ' ');
    unzOpenCurrentFile(read);
    EXPECT_EQ(unzReadCurrentFile(read, text.data(), 300000), 200000);
    EXPECT_EQ(text.substr(0, 200000), std::string(200000, content));
    EXPECT_EQ(unzCloseCurrentFile(read), UNZ_OK);
  }
  EXPECT_EQ(unzGoToNextFile(read), UNZ_END_OF_LIST_OF_FILE);
  unzClose(read);

  ASSERT_TRUE(zip.Create(archive));
  const FullDisk full(100);
  // Writing may fail here or, if bytes are still held back, only in Close. So the two results
  // count together, and Close runs whatever Add gave.
  const bool isAdded = zip.Add(folder + L"a.txt", L"a.txt");
  EXPECT_FALSE(zip.Close() && isAdded);
}
