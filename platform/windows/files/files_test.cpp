// Paths, files, ini files and the registry: each test has folders of its own.
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <filesystem>
#include <future>

#include "platform/windows/files/file.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/ini_file.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/registry.h"
#include "platform/windows/files/replace_file.h"
#include "platform/windows/files/surroundings.h"
#include "platform/windows/files/text_file.h"
#include "testing/full_disk.h"

using testing::ElementsAre;
using VekGeLib::g_sDwbPath;
using VekGeLib::g_strSysPath;

// Gives the raw bytes, so that tests can compare code page, byte order mark and line ends, which
// reading as text would hide.
static std::string Bytes(const wchar_t* path) {
  std::string bytes;
  EXPECT_TRUE(ReadWholeFile(HostPath(path), bytes));
  return bytes;
}

// Replaces what was there. The file is closed on return, and a path that cannot be opened throws
// and so fails the test.
static void Put(const wchar_t* path, const std::string& bytes) {
  CFile file(path, CFile::modeCreate | CFile::modeWrite);
  file.Write(bytes.data(), static_cast<UINT>(bytes.size()));
}

TEST(Paths, ReachOneFileByEveryWriting) {
  Put(L"V:\\vek\\SYS\\DlgDefaultData.ini", "x");
  const std::string file = DataFolder() + "/SYS/DlgDefaultData.ini";
  // The first cut takes only the final backslash off, the second takes the folder's name.
  CString cutTwice = g_strSysPath.Left(g_strSysPath.ReverseFind(L'\\'));
  cutTwice = cutTwice.Left(cutTwice.ReverseFind(L'\\'));
  // Other case, doubled forward slashes on a relative path, a detour by "..", and two paths put
  // together from the program's own folders. The 5 characters cut from g_sDwbPath are "\Dwb\".
  const CString paths[] = {L"V:\\vek\\sys\\dlgdefaultdata.ini", L"SYS//DlgDefaultData.ini",
                           L"V:\\vek\\Dwb\\..\\SYS\\DlgDefaultData.ini",
                           cutTwice + L"\\SYS\\DlgDefaultData.ini",
                           g_sDwbPath.Left(g_sDwbPath.GetLength() - 5) + L"\\sys\\DLGDEFAULTDATA.ini"};
  // The expected path has the case in which Put made the file, so the look-up has to find the real
  // name and not just copy the question.
  for (const CString& path : paths) EXPECT_EQ(HostPath(path), file) << ToUtf8(path.Std());
}

TEST(Paths, KeepTheirDrives) {
  // Drive C lies in a folder of its own below the data folder, and ".." takes WINDOWS away again.
  EXPECT_EQ(HostPath(L"C://WINDOWS//..\\a.txt"), DataFolder() + "/c/a.txt");
  // Above the root there is nothing, so ".." stays at the root.
  EXPECT_EQ(HostPath(L"Z:\\..\\no such\\图.dwg"), "/no such/图.dwg");
  EXPECT_EQ(SystemPath("/no such/图.dwg"), L"Z:\\no such\\图.dwg");
  EXPECT_EQ(SystemPath(DataFolder() + "/c/Windows"), L"C:\\Windows");
  // There and back again the drive comes out as a capital and the final slash is gone.
  EXPECT_EQ(SystemPath(HostPath(L"v:/vek/Dwb/")), L"V:\\vek\\Dwb");
  EXPECT_EQ(ShownPath(L"Z:\\no such\\图.dwg"), L"/no such/图.dwg");
  EXPECT_EQ(ShownPath(L"Drawing1.dxf"), L"Drawing1.dxf");
}

// Two names are two files there, but for drawings of other machines.
TEST(Paths, OfThisMachineKeepTheirCase) {
  const CString folder = TempFolder(), plan = folder + L"plan.dxf", other = folder + L"Plan.dxf";
  Put(plan, "1");
  EXPECT_FALSE(PathFileExistsW(other));
  // Only one file differs from the question in case alone, so that one is taken.
  EXPECT_EQ(FindPath(other), plan);
  Put(other, "2");
  EXPECT_EQ(Bytes(plan), "1");
  // Now that the exact name exists, it goes before the one with other case.
  EXPECT_EQ(FindPath(other), other);
  EXPECT_FALSE(IsSameFile(plan, other));
  // Leaves the folder and enters it again: for "Z:\tmp\vek\" the path is
  // "Z:\tmp\vek\..\vek\plan.dxf". The final backslash is cut off before the search, or ReverseFind
  // would stop at it and give no name.
  EXPECT_TRUE(IsSameFile(plan, folder + L"..\\" +
                                   folder.Mid(folder.Left(folder.GetLength() - 1).ReverseFind(L'\\') + 1) +
                                   L"plan.dxf"));
  EXPECT_EQ(FindPath(folder + L"none.dxf"), L"");
}

TEST(Files, CopyAndFind) {
  const CString folder = TempFolder();
  ASSERT_TRUE(CreateDirectoryW(folder + L"fonts"));
  EXPECT_FALSE(CreateDirectoryW(folder + L"fonts"));
  Put(folder + L"fonts\\HZTXT.SHX", "a");
  EXPECT_TRUE(CopyFileW(folder + L"fonts\\HZTXT.SHX", folder + L"fonts\\b.shx", TRUE));
  EXPECT_FALSE(CopyFileW(folder + L"fonts\\HZTXT.SHX", folder + L"fonts\\b.shx", TRUE));
  Put(folder + L"fonts\\c.txt", "a");
  // By character codes "H" would come before "b"; this order shows that case does not count in
  // sorting.
  EXPECT_THAT(FindFiles(folder + L"fonts\\*.SHX"), ElementsAre(L"b.shx", L"HZTXT.SHX"));

  _wfinddata_t found;
  const intptr_t search = _wfindfirst(folder + L"fonts\\*.shx", &found);
  EXPECT_STREQ(found.name, L"b.shx");
  EXPECT_EQ(_wfindnext(search, &found), 0);
  // Two files match: the first came from _wfindfirst, the second from the call before, so this is
  // the one that finds the end.
  EXPECT_EQ(_wfindnext(search, &found), -1);
  _findclose(search);

  EXPECT_TRUE(DeleteFileW(folder + L"fonts\\c.txt"));
  EXPECT_EQ(_waccess(folder + L"fonts\\c.txt", 0), -1);
  CFileException error;
  CFile missing;
  EXPECT_FALSE(missing.Open(folder + L"none", CFile::modeRead, &error));
  EXPECT_EQ(error.m_cause, CFileException::fileNotFound);
}

TEST(Files, TextLinesAreStoredInCodePage936WithCrLf) {
  const CString path = TempFolder() + L"text.his";
  ASSERT_TRUE(WriteTextLines(path, {L"标注", L"b"}));
  // Two bytes for each Chinese sign, and a line end after the last line too.
  EXPECT_EQ(Bytes(path), "\xB1\xEA\xD7\xA2\r\nb\r\n");
  {
    CStdioFile file(path, CFile::modeCreate | CFile::modeWrite);
    file.WriteString(L"层\n甲\r乙\nend");
  }
  // Only the line feed turns into CrLf. A lone carriage return stays as it is, and no line end is
  // added to the last text.
  EXPECT_EQ(Bytes(path), "\xB2\xE3\r\n\xBC\xD7\r\xD2\xD2\r\nend");
  // Reading splits at line feeds alone, so the carriage return stays within its line.
  EXPECT_THAT(ReadTextLines(path), ElementsAre(L"层", L"甲\r乙", L"end"));
  // Signs that the code page lacks make it a marked file of another one.
  ASSERT_TRUE(WriteTextLines(path, {L"24m²", L""}));
  // The literal is in two pieces because "\xBF" would otherwise take the digits "24" into its
  // number.
  EXPECT_EQ(Bytes(path),
            "\xEF\xBB\xBF"
            "24m²\r\n\r\n");
  // The empty last line comes back as exactly one.
  EXPECT_THAT(ReadTextLines(path), ElementsAre(L"24m²", L""));

  CStdioFile file(path, CFile::modeCreate | CFile::modeWrite);
  // The text is longer than the 10 bytes given here. WriteString must get by without throwing, and
  // the failure has to show in Close, where a caller can still tell the user.
  const FullDisk full(10);
  file.WriteString(L"longer than the disk\n");
  EXPECT_THROW(file.Close(), CFileException);
}

TEST(Files, WaitForWhoeverHoldsTheirFolder) {
  const std::string file = HostPath(TempFolder() + L"shared.txt");
  // Outlives the block below, as the result can only arrive once the lock is gone.
  std::future<bool> other;
  {
    const FileLock lock(file);
    other = std::async(std::launch::async, [&] {
      // The comma appends first and then yields true.
      return ChangeFile(file, [](std::string& bytes) { return bytes += "2", true; });
    });
    // Still waiting after 30 ms: the other thread is held up by the lock.
    EXPECT_EQ(other.wait_for(std::chrono::milliseconds(30)), std::future_status::timeout);
    // Writing does not ask for the lock itself, so its holder can write.
    EXPECT_TRUE(WriteWholeFile(file, "1"));
    EXPECT_FALSE(FileLock(file, std::chrono::milliseconds(30)));  // not for ever
  }
  EXPECT_TRUE(other.get());
  std::string bytes;
  EXPECT_TRUE(ReadWholeFile(file, bytes));
  // The "2" was added to the "1" written under the lock. Had the other thread read the file before
  // it got the lock, the "1" would be lost.
  EXPECT_EQ(bytes, "12");
}

TEST(Files, AreReplacedWhereTheyLie) {
  namespace fs = std::filesystem;
  const fs::path folder = HostPath(TempFolder());
  ASSERT_TRUE(WriteWholeFile(folder / "plan", "old"));
  // Narrower than what a new file usually gets, so that rights which were not carried over would
  // be noticed.
  fs::permissions(folder / "plan", fs::perms::owner_read | fs::perms::owner_write);
  fs::create_symlink("plan", folder / "link");
  EXPECT_TRUE(WriteWholeFile(folder / "link", "new"));
  std::string bytes;
  EXPECT_TRUE(ReadWholeFile(folder / "plan", bytes));
  EXPECT_EQ(bytes, "new");
  // The write went through to the target; replacing the link by a plain file would have left
  // "plan" old.
  EXPECT_TRUE(fs::is_symlink(folder / "link"));
  EXPECT_EQ(fs::status(folder / "plan").permissions(), fs::perms::owner_read | fs::perms::owner_write);

  // So does the plan of a group, whoever saves it. Only some users may give files away.
  if (chown((folder / "plan").c_str(), 1, 1) == 0) {
    // Getting here means that chown was allowed, so the writer is normally not the owner, and the
    // file must still keep user and group 1.
    EXPECT_TRUE(WriteWholeFile(folder / "plan", "newer"));
    struct stat status;
    ASSERT_EQ(stat((folder / "plan").c_str(), &status), 0);
    EXPECT_EQ(status.st_uid, 1u);
    EXPECT_EQ(status.st_gid, 1u);
  }

  // Renaming a new file over a pipe would destroy it, so the write must refuse.
  mkfifo((folder / "pipe").c_str(), 0600);  // as devices: what stands there is no file to replace
  EXPECT_FALSE(WriteWholeFile(folder / "pipe", "new"));
  EXPECT_TRUE(fs::is_fifo(folder / "pipe"));
}

// As on office shares that the desktop's file manager opens: files there belong to whom the share says.
static bool isRightsChangeRefused = false;
// A definition in the program goes before the one in the C library, so the code under test calls
// this one. While the switch is off it hands the call straight to the system.
extern "C" int fchmod(int file, mode_t mode) noexcept {
  if (!isRightsChangeRefused) return static_cast<int>(syscall(SYS_fchmod, file, mode));
  errno = EPERM;
  return -1;
}

TEST(Files, AreWrittenWhereTheirRightsAreFixed) {
  const std::string file = HostPath(TempFolder() + L"plan.dxf");
  // Fixes the mask, so that a new file gets 0666 without 022, which is 0644, whoever runs the
  // test.
  const mode_t mask = umask(022);
  isRightsChangeRefused = true;
  // The first round makes the file, the second replaces it.
  for (const char* text : {"old", "new"}) {
    EXPECT_TRUE(WriteWholeFile(file, text, true));
    EXPECT_EQ(std::filesystem::status(file).permissions(), std::filesystem::perms(0644)) << text;
  }
  // The switch and the mask hold for the whole process, so later tests need them put back.
  isRightsChangeRefused = false;
  umask(mask);
  std::string bytes;
  EXPECT_TRUE(ReadWholeFile(file, bytes));
  EXPECT_EQ(bytes, "new");
}

TEST(Files, WhatKilledProgramsLeftGoesWithTheNextSave) {
  namespace fs = std::filesystem;
  const fs::path folder = HostPath(TempFolder());
  // Supplies a process number that surely was in use and is no longer.
  const pid_t ended = fork();
  if (ended == 0) _exit(0);
  // Until it is waited for, an ended child still keeps its number and would pass for running.
  waitpid(ended, nullptr, 0);
  // Writes a file and sets its time back by that many minutes.
  const auto put = [&](const std::string& name, int minutes) {
    EXPECT_TRUE(WriteWholeFile(folder / name, "half"));
    fs::last_write_time(folder / name, fs::file_time_type::clock::now() - std::chrono::minutes(minutes));
    return name;
  };
  // Has all the marks of a leftover: the file's name, the number of an ended process, and some
  // age.
  const std::string left = put("plan.dxf." + std::to_string(ended) + "-0", 5);
  // Each lacks one mark: the first is too fresh, the second belongs to this running process, and
  // the third only looks similar, with a date where the number would be.
  const std::string kept[] = {
      put("plan.dxf." + std::to_string(ended) + "-1", 0),  // perhaps of another machine
      put("plan.dxf." + std::to_string(getpid()) + "-7", 5), put("plan.dxf.2024-05 old", 5)};
  ASSERT_TRUE(WriteWholeFile(folder / "plan.dxf", "new", true));
  EXPECT_FALSE(fs::exists(folder / left));
  for (const auto& name : kept) EXPECT_TRUE(fs::exists(folder / name)) << name;
}

TEST(IniFile, ReadsAndWrites) {
  const CString path = g_strSysPath + L"New.ini";
  EXPECT_EQ(GetPrivateProfileText(L"A", L"k", L"x", path), L"x");
  // A key with an empty value is there, so reading it gives the empty text and not the default.
  ASSERT_TRUE(WritePrivateProfileStringW(L"Dlg", L"k", L"", path));
  ASSERT_TRUE(WritePrivateProfileStringW(L"Dlg", L"Text", L" a ", path));
  // A line feed written as such would start a new line and make "[Dlg]" a section; it comes back
  // as a blank.
  ASSERT_TRUE(WritePrivateProfileStringW(L"Other", L"Sign", L"≥\x01\x1F600\n[Dlg]", path));
  // Other case, same section: the number is read from "Dlg" below.
  ASSERT_TRUE(WritePrivateProfileStringW(L"dlg", L"Number", L"-12 mm", path));
  EXPECT_EQ(GetPrivateProfileText(L"Dlg", L"k", L"x", path), L"");
  EXPECT_EQ(GetPrivateProfileText(L"DLG", L"none", L"x", path), L"x");
  EXPECT_EQ(GetPrivateProfileText(L"DLG", L"TEXT", L"x", path), L"a");
  EXPECT_EQ(GetPrivateProfileText(L"Other", L"Sign", L"x", path), L"≥\x01\x1F600 [Dlg]");
  EXPECT_EQ(GetPrivateProfileIntW(L"Dlg", L"Number", 7, path), -12);
  // A value that does not begin with a number counts as 0; the default is only for a missing key.
  EXPECT_EQ(GetPrivateProfileIntW(L"Dlg", L"Text", 7, path), 0);
  EXPECT_EQ(GetPrivateProfileIntW(L"Dlg", L"none", 7, path), 7);
  wchar_t buffer[4];
  // Room for three characters and the closing zero; the count leaves the zero out.
  EXPECT_EQ(GetPrivateProfileStringW(L"Dlg", L"none", L"abcdef", buffer, 4, path), 3u);
  EXPECT_STREQ(buffer, L"abc");
  // A null value removes the key, unlike the empty text above.
  ASSERT_TRUE(WritePrivateProfileStringW(L"Dlg", L"Text", nullptr, path));
  EXPECT_EQ(GetPrivateProfileText(L"Dlg", L"Text", L"x", path), L"x");
}

TEST(IniFile, KeepsEncodingOrderAndDamagedLines) {
  const CString path = g_strSysPath + L"Old.ini";
  // Mixed line ends, a byte that the code page cannot read, a quoted value and no line end at the
  // close.
  Put(path, "; \xFF\n[\xB2\xE3]\r\nb = '\xD7\xA2 '\r\n\r\n[z]\na=1");
  // The quotes go, but the blank that they protect stays.
  EXPECT_EQ(GetPrivateProfileText(L"层", L"B", L"", path), L"注 ");
  ASSERT_TRUE(WritePrivateProfileStringW(L"层", L"c", L"注", path));
  ASSERT_TRUE(WritePrivateProfileStringW(L"Z", L"b", L"2", path));
  // The new key follows the last entry of its section, ahead of the blank line. "a=1" first gets
  // the line end it lacked, or "b=2" would run into it.
  EXPECT_EQ(Bytes(path), "; \xFF\n[\xB2\xE3]\r\nb = '\xD7\xA2 '\r\nc=\xD7\xA2\r\n\r\n[z]\na=1\r\nb=2\r\n");
  ASSERT_TRUE(WritePrivateProfileStringW(L"Z", L"b", L"Ø", path));
  // The damaged byte cannot be converted, so the file keeps its bytes and gets no mark in front,
  // even for a sign that its code page lacks.
  EXPECT_EQ(Bytes(path).substr(0, 8), "; \xFF\n[\xB2\xE3]");
}

TEST(IniFile, TakesSignsThatItsCodePageLacks) {
  const CString path = g_strSysPath + L"Signs.ini";
  Put(path, "; \xD7\xA2\n[\xB2\xE3]\r\nb = \x80\r\n\r\n[z]\na=1");
  ASSERT_TRUE(WritePrivateProfileStringW(L"层", L"c", L"Ø114 m² \x20BB7", path));
  ASSERT_TRUE(WritePrivateProfileStringW(L"Z", L"a", L"½", path));
  EXPECT_EQ(GetPrivateProfileText(L"层", L"c", L"", path), L"Ø114 m² \x20BB7");
  // Every byte of this file could be read, so the whole text changes its encoding, while the mixed
  // line ends stay.
  EXPECT_EQ(TextOfFile(Bytes(path)), L"; 注\n[层]\r\nb = €\r\nc=Ø114 m² \x20BB7\r\n\r\n[z]\na=½\r\n");
}

TEST(IniFile, AFailedWriteLosesNothing) {
  const CString path = g_strSysPath + L"Full.ini";
  ASSERT_TRUE(WritePrivateProfileStringW(L"A", L"k", L"old", path));
  const std::string before = Bytes(path);
  {
    // Leaves room for the old contents but not for the line to be added.
    const FullDisk full(before.size());
    EXPECT_FALSE(WritePrivateProfileStringW(L"A", L"other", L"value", path));
  }
  EXPECT_EQ(Bytes(path), before);
  // No half-written file is left beside it.
  EXPECT_EQ(FindFiles(g_strSysPath + L"Full*").size(), 1u);
}

TEST(Registry, KeepsTypesAndTexts) {
  TRegProperty settings(L"Software\\VEK\\DialogPosition", L"图名");
  CString text = L"before";
  int number = 3;
  EXPECT_FALSE(settings.GetValue(L"Name", text));
  // Blanks at both ends, an equals sign, a backslash before "n", a real line end, a bracket and a
  // quote: whatever could be mistaken for the syntax of a stored text.
  const CString difficult = L" a=\\n\r\n[x]\\\"层 ";
  ASSERT_TRUE(settings.SetValue(L"Name", difficult));
  ASSERT_TRUE(settings.SetValue(L"Width", -5));
  // A wrong type counts as missing, and the caller's variable keeps its value, as the checks of
  // "before" and 3 show.
  EXPECT_FALSE(settings.GetValue(L"Width", text));
  EXPECT_FALSE(settings.GetValue(L"Name", number));
  EXPECT_EQ(text, L"before");
  EXPECT_EQ(number, 3);
  // Another object, with key and name in other case and the path in one piece, reaches the same
  // value.
  EXPECT_TRUE(TRegObject(L"software\\vek\\dialogposition\\图名").GetValue(L"NAME", text));
  EXPECT_EQ(text, difficult);
  EXPECT_TRUE(settings.GetValue(L"Width", number));
  EXPECT_EQ(number, -5);
}

TEST(Surroundings, AreSetByScripts) {
  bool known;
  // An empty answer means success; otherwise it is a message.
  EXPECT_EQ(ApplySetting(L"clock", L"2024-05-06 07:08:09", known), L"");
  const __time64_t now = _time64();
  std::tm local;
  _localtime64_s(&local, &now);
  // Day 6 and hour 7 in one number: 6 * 100 + 7.
  EXPECT_EQ(local.tm_mday * 100 + local.tm_hour, 607);
  EXPECT_NE(ApplySetting(L"clock", L"soon", known), L"");
  // An empty text gives the real clock back, which is later than the one that was set.
  ApplySetting(L"clock", L"", known);
  EXPECT_GT(_time64(), now);

  ApplySetting(L"user", L"张三", known);
  wchar_t name[256];
  DWORD size = 256;
  EXPECT_TRUE(GetUserNameW(name, &size));
  EXPECT_STREQ(name, L"张三");
  // Goes in as the room in the buffer and comes out as two characters and the closing zero.
  EXPECT_EQ(size, 3u);

  EXPECT_EQ(ApplySetting(L"registry", L"Software\\VEK\\Settings\\Name=5", known), L"");
  int value = 0;
  EXPECT_TRUE(TRegProperty(L"Software\\VEK", L"Settings").GetValue(L"Name", value));
  EXPECT_EQ(value, 5);
  // Only the first equals sign parts key and value, so "v=1" stays whole.
  EXPECT_EQ(ApplySetting(L"ini", L"DlgDefaultData.ini\\A\\k=v=1", known), L"");
  EXPECT_EQ(GetPrivateProfileText(L"A", L"k", L"", g_strSysPath + L"DlgDefaultData.ini"), L"v=1");
  // A name that is no setting here is reported through the flag, so the caller can tell it from a
  // failed one.
  ApplySetting(L"OSMODE", L"0", known);
  EXPECT_FALSE(known);
}
