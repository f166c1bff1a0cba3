// Splits a path into its drive and names, and finds the names on a disk that minds their case.
#include "platform/windows/files/paths.h"

#include <QStandardPaths>

#include <dirent.h>
#include <stdlib.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <vector>

namespace VekGeLib {
// Parses a backslash path in PlaceOf into a drive and a list of plain names; HostPath and FullPath
// both build on that. HostPath picks the drive's folder on this machine and goes down name by
// name, asking the disk for the spelling. SystemPath goes the other way by comparing beginnings
// and leaves the tidying to FullPath. DataFolder lies under both directions, so they agree on
// where V: and C: are.
const CString g_strSysPath = L"V:\\vek\\SYS\\";
const CString g_sAppPath = L"V:\\vek\\SYS\\";
const CString g_sDwbPath = L"V:\\vek\\Dwb\\";
}  // namespace VekGeLib

namespace {

struct Place {
  wchar_t drive = L'V';
  std::vector<std::wstring> names;
  bool endsWithSeparator = false;
};

bool IsSeparator(wchar_t character) {
  return character == L'\\' || character == L'/';
}

bool EqualNames(const std::wstring& a, const std::wstring& b) {
  return CString(a).CompareNoCase(b.c_str()) == 0;
}

Place PlaceOf(const wchar_t* path) {
  Place place;
  std::wstring rest = path ? path : L"";
  if (rest.size() >= 2 && rest[1] == L':') {
    place.drive = CString(rest[0]).MakeUpper()[0];
    rest.erase(0, 2);
  } else if (!rest.empty() && IsSeparator(rest[0])) {
    place.drive = L'Z';
  } else {
    // Only a relative path gets this first name, and ".." can remove it: "..\x" is V:\x.
    place.names = {L"vek"};
  }
  std::wstring name;
  // The added separator closes the last name, which would otherwise never be stored.
  for (const wchar_t character : rest + L'\\') {
    if (!IsSeparator(character)) {
      name += character;
      continue;
    }
    if (name == L"..") {
      if (!place.names.empty()) place.names.pop_back();
    } else if (!name.empty() && name != L".") {
      place.names.push_back(name);
    }
    name.clear();
  }
  place.endsWithSeparator = rest.empty() || IsSeparator(rest.back());
  return place;
}

bool Exists(const std::string& path) {
  struct stat status;
  return stat(path.c_str(), &status) == 0;
}

// The name as it is written in that folder; as given when there is none.
std::string NameInFolder(const std::string& folder, const std::wstring& name) {
  const std::string exact = ToUtf8(name);
  // An exact match spares reading the folder and wins over names that differ only in case.
  if (Exists(folder + "/" + exact)) return exact;
  std::string found = exact;
  if (DIR* entries = opendir(folder.empty() ? "/" : folder.c_str())) {
    while (const dirent* entry = readdir(entries)) {
      if (!EqualNames(FromUtf8(entry->d_name), name)) continue;
      found = entry->d_name;
      break;
    }
    closedir(entries);
  }
  return found;
}

}  // namespace

std::string DataFolder() {
  namespace fs = std::filesystem;
  std::error_code ignored;
  // Asked anew on each call, while the search below runs once and is kept.
  const char* chosen = getenv("VEK_DATA");
  if (chosen && *chosen) {
    const std::string folder = fs::absolute(chosen, ignored).lexically_normal().string();
    return folder.size() > 1 && folder.back() == '/' ? folder.substr(0, folder.size() - 1) : folder;
  }
  static const std::string found = [&] {
    const fs::path program = fs::read_symlink("/proc/self/exe", ignored).parent_path();
    // From /a/build/bin it tries /a/build/bin/data/SYS, /a/build/data/SYS and /a/data/SYS; the
    // root itself is not tried.
    for (fs::path folder = program; folder != folder.root_path(); folder = folder.parent_path())
      if (fs::is_directory(folder / "data" / "SYS", ignored)) return (folder / "data").string();
    return (program / "data").string();
  }();
  return found;
}

std::string HostPath(const wchar_t* path) {
  const Place place = PlaceOf(path);
  auto name = place.names.begin();
  std::string host;
  if (place.drive == L'V' && name != place.names.end() && EqualNames(*name, L"vek")) {
    host = DataFolder();
    ++name;
  } else if (place.drive != L'Z') {
    // C:\Tmp lies in data/c/Tmp, and V:\x, without vek, in data/v/x.
    host = DataFolder() + "/" + ToUtf8(std::wstring(CString(place.drive).MakeLower()));
  }
  for (; name != place.names.end(); ++name) {
    const bool isFile = place.drive == L'Z' && !place.endsWithSeparator && name + 1 == place.names.end();
    // host has to be the folder found so far, since the next name is looked up in it; below a
    // folder that does not exist the names stay as given.
    const std::string found = isFile ? ToUtf8(*name) : NameInFolder(host, *name);
    host += "/" + found;
  }
  return host.empty() ? "/" : host;
}

bool IsSameFile(const wchar_t* one, const wchar_t* other) {
  std::error_code error;
  const std::string first = HostPath(one), second = HostPath(other);
  // Comparing the text first lets two equal paths match even when no such file exists.
  return first == second || std::filesystem::equivalent(first, second, error);
}

CString FindPath(const wchar_t* path) {
  const CString full = FullPath(path);
  if (Exists(HostPath(full))) return full;
  const int name = full.ReverseFind(L'\\') + 1;
  // The final backslash kept by Left makes every name here a folder, so HostPath ignores case even
  // on Z:, and only the last name is left to look up.
  const std::string folder = HostPath(full.Left(name));
  const std::string found = NameInFolder(folder, full.Mid(name).Std());
  return Exists(folder + "/" + found) ? full.Left(name) + FromUtf8(found) : CString();
}

CString SystemPath(const std::string& hostPath) {
  const std::string data = DataFolder();
  std::wstring path;
  // Comes before the test for data, which would match too. With data at /p/data, /p/data/c/x is
  // cut at 9 and gives C:/x. The slash in both tests keeps /p/database out.
  if (hostPath.compare(0, data.size() + 3, data + "/c/") == 0) {
    path = L"C:" + FromUtf8(hostPath.substr(data.size() + 2));
  } else if (hostPath == data || hostPath.compare(0, data.size() + 1, data + "/") == 0) {
    path = L"V:/vek" + FromUtf8(hostPath.substr(data.size()));
  } else {
    path = L"Z:" + FromUtf8(hostPath);
  }
  return FullPath(path.c_str());
}

CString ShownPath(const CString& path) {
  return path.FindOneOf(L"\\/") < 0 ? path : CString(FromUtf8(HostPath(path)));
}

CString FullPath(const wchar_t* path) {
  const Place place = PlaceOf(path);
  CString full = CString(place.drive) + L":";
  for (const std::wstring& name : place.names) full += L"\\" + name;
  if (place.names.empty() || place.endsWithSeparator) full += L"\\";
  return full;
}

CString DocumentsFolder() {
  return SystemPath(QStandardPaths::writableLocation(QStandardPaths::DocumentsLocation).toStdString());
}
