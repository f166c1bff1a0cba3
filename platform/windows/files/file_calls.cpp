// Files and folders by the calls of this machine; patterns by their own small matcher.
#include "platform/windows/files/file_calls.h"

#include <QDir>

#include <dirent.h>
#include <stdlib.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <filesystem>

#include "platform/windows/base/crt.h"
#include "platform/windows/files/file.h"
#include "platform/windows/files/paths.h"

namespace {

// Makes the folder, or takes it when it is the user's own: others may have put theirs there before.
bool IsOwnFolder(const std::string& folder) {
  // The outcome is not looked at, because a folder that stands there already is fine if the next
  // test accepts it. lstat does not follow links, so a link to a folder is not taken for one.
  mkdir(folder.c_str(), 0700);
  struct stat status;
  return lstat(folder.c_str(), &status) == 0 && S_ISDIR(status.st_mode) && status.st_uid == geteuid();
}

// "*" stands for any characters, "?" for one.
bool Matches(const wchar_t* pattern, const wchar_t* name) {
  // Only the last star needs another try, as the text before it has matched already. "*.shx" on
  // "a.sh.shx" first takes ".sh" for the ending, fails at the second dot, and goes back to let the
  // star swallow one character more until ".shx" fits.
  const wchar_t* star = nullptr;  // the last one met, and where its text began
  const wchar_t* begin = nullptr;
  while (*name) {
    if (*pattern == L'*') {
      star = ++pattern;
      begin = name;
    } else if (*pattern == *name || (*pattern == L'?')) {
      ++pattern;
      ++name;
    } else if (star) {
      pattern = star;
      name = ++begin;
    } else {
      return false;
    }
  }
  while (*pattern == L'*') ++pattern;
  // The name is used up; stars left over stand for nothing, but any other sign means that the name
  // was too short.
  return !*pattern;
}

CString FolderOf(const wchar_t* path) {
  const CString full = FullPath(path);
  // Keeps the final backslash: FindFiles cuts the pattern off by this length.
  return full.Left(full.ReverseFind(L'\\') + 1);
}

}  // namespace

CString TempFolder() {
  const char* chosen = getenv("TMPDIR");
  // A relative TMPDIR is passed over, as it would change with the working folder.
  const std::string parents[] = {chosen && *chosen == '/' ? chosen : "/tmp", "/tmp"};
  constexpr int most = 90;  // callers add a file name in a buffer of 100 characters
  for (const std::string& parent : parents) {
    // The name with the user's number is for machines where somebody else already holds the plain
    // one: for user 1000 "vek" is tried first, then "vek1000".
    for (const std::string& name : {std::string("/vek"), "/vek" + std::to_string(geteuid())}) {
      const CString folder = FullPath(FromUtf8(parent + name + "/").c_str());
      // Measured in the form that callers receive, and before IsOwnFolder, so that no folder is
      // made that would be too long to use.
      if (folder.GetLength() < most && IsOwnFolder(parent + name)) return folder;
    }
  }
  return FullPath(L"/tmp/");
}

CString HistoryFolder() {
  namespace fs = std::filesystem;
  const char* const chosen = getenv("XDG_STATE_HOME");
  const fs::path states =
      chosen && *chosen == '/' ? chosen : QDir::homePath().toStdString() + "/.local/state";
  std::error_code error;
  fs::create_directories(states / "vek", error);
  // The folder itself is asked, since create_directories also returns false when there was nothing
  // to create. The error code keeps both calls from throwing.
  return fs::is_directory(states / "vek", error) ? SystemPath((states / "vek").string()) + L"\\"
                                                 : TempFolder();
}

DWORD GetTempPathW(DWORD size, wchar_t* buffer) {
  const CString folder = TempFolder();
  const DWORD length = folder.GetLength();
  // The buffer needs room for the closing zero: a length of 10 asks for 11, and success returns
  // 10.
  if (!buffer || size <= length) return length + 1;
  swprintf_s(buffer, size, L"%s", folder);
  return length;
}

BOOL CreateDirectoryW(const wchar_t* path, const void*) {
  // Makes the last level only; it fails when the parent is missing.
  return mkdir(HostPath(path).c_str(), 0777) == 0;
}

BOOL PathFileExistsW(const wchar_t* path) {
  return path && *path && access(HostPath(path).c_str(), F_OK) == 0;
}

BOOL CopyFileW(const wchar_t* from, const wchar_t* to, BOOL failIfExists) {
  using std::filesystem::copy_options;
  std::error_code error;
  // With none, a target that exists is an error and the result is FALSE.
  const auto option = failIfExists ? copy_options::none : copy_options::overwrite_existing;
  return std::filesystem::copy_file(HostPath(from), HostPath(to), option, error) && !error;
}

BOOL DeleteFileW(const wchar_t* path) {
  return unlink(HostPath(path).c_str()) == 0;
}

int _waccess(const wchar_t* path, int mode) {
  // F_OK is 0, so mode 0 asks for nothing but existence.
  return path && *path ? access(HostPath(path).c_str(), (mode & 2 ? W_OK : 0) | (mode & 4 ? R_OK : 0)) : -1;
}

std::vector<CString> FindFiles(const wchar_t* pattern) {
  std::vector<CString> names;
  const CString folder = FolderOf(pattern);
  // Pattern and name are both compared in lower case, while the list keeps the names as they are
  // written on the disk.
  CString wanted = FullPath(pattern).Mid(folder.GetLength()).MakeLower();
  // On Windows this pattern means every name, but the matcher would insist on a dot.
  if (wanted == L"*.*") wanted = L"*";
  DIR* entries = opendir(HostPath(folder).c_str());
  if (!entries) return names;
  while (const dirent* entry = readdir(entries)) {
    const CString name = FromUtf8(entry->d_name);
    if (name != L"." && name != L".." && Matches(wanted, CString(name).MakeLower())) names.push_back(name);
  }
  closedir(entries);
  // readdir promises no order.
  std::sort(names.begin(), names.end(),
            [](const CString& a, const CString& b) { return a.CompareNoCase(b) < 0; });
  return names;
}

BOOL CFileFind::FindFile(const wchar_t* pattern) {
  folder_ = FolderOf(pattern);
  names_ = FindFiles(pattern);
  // 0 means that no file is current yet; the current one is at next_ - 1.
  next_ = 0;
  return !names_.empty();
}

BOOL CFileFind::FindNextFile() {
  // With two names the calls return TRUE, then FALSE, and the second name is current after that
  // FALSE. So a caller has to use the file before it looks at the result.
  if (next_ < names_.size()) ++next_;
  return next_ < names_.size();
}

CString CFileFind::GetFileName() const {
  return next_ > 0 ? names_[next_ - 1] : CString();
}
CString CFileFind::GetFilePath() const {
  return folder_ + GetFileName();
}

BOOL CFileFind::IsDirectory() const {
  CFileStatus status;
  return CFile::GetStatus(GetFilePath(), status) && status.isFolder;
}

namespace {

struct Search {
  CFileFind files;
  // Whether a name is still to be handed out. FindNextFile says FALSE along with the last file, so
  // that file is still delivered and -1 follows one call later.
  bool more = true;
};

int Next(Search& search, _wfinddata_t& found) {
  if (!search.more) return -1;
  search.more = search.files.FindNextFile();
  found.attrib = search.files.IsDirectory() ? 0x10 : 0;
  swprintf_s(found.name, L"%s", search.files.GetFileName());
  return 0;
}

}  // namespace

intptr_t _wfindfirst(const wchar_t* pattern, _wfinddata_t* found) {
  auto search = std::make_unique<Search>();
  if (!search->files.FindFile(pattern)) return -1;
  // Cannot come back empty, since FindFile has just found a match.
  Next(*search, *found);
  // The search now belongs to the caller, who frees it with _findclose.
  return reinterpret_cast<intptr_t>(search.release());
}

int _wfindnext(intptr_t search, _wfinddata_t* found) {
  return Next(*reinterpret_cast<Search*>(search), *found);
}

int _findclose(intptr_t search) {
  // -1 is what a search without matches returned; there is nothing to free.
  if (search != -1) delete reinterpret_cast<Search*>(search);
  return 0;
}
