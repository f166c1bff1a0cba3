// Reads and replaces whole files by the calls of this machine.
#include "platform/windows/files/replace_file.h"

#include <errno.h>
#include <fcntl.h>
#include <signal.h>
#include <stdlib.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <thread>

namespace {

class Descriptor {
 public:
  explicit Descriptor(int number) : number_(number) {}
  ~Descriptor() {
    if (number_ >= 0) close(number_);
  }
  Descriptor(const Descriptor&) = delete;
  operator int() const { return number_; }

 private:
  int number_;
};

bool WriteAll(int file, const std::string& bytes) {
  for (size_t done = 0; done < bytes.size();) {
    const ssize_t count = write(file, bytes.data() + done, bytes.size() - done);
    if (count < 0 && errno == EINTR) continue;
    if (count <= 0) return false;
    done += count;
  }
  return true;
}

}  // namespace

bool ReadWholeFile(const std::string& hostPath, std::string& bytes) {
  const Descriptor file(open(hostPath.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK));
  struct stat status;
  if (file < 0 || fstat(file, &status) != 0 || !S_ISREG(status.st_mode)) return false;
  bytes.clear();
  bytes.reserve(status.st_size);
  char block[1 << 16];
  for (;;) {
    const ssize_t count = read(file, block, sizeof block);
    if (count < 0 && errno == EINTR) continue;
    if (count < 0) return false;
    if (count == 0) return true;
    bytes.append(block, count);
  }
}

// Where the file lies that a link names: the link keeps pointing to it.
static std::string PlaceOf(const std::string& hostPath) {
  char* real = realpath(hostPath.c_str(), nullptr);
  const std::string path = real ? real : hostPath;
  free(real);
  return path;
}

static std::string FolderOf(const std::string& path) {
  const size_t slash = path.rfind('/');
  return slash == std::string::npos ? "." : path.substr(0, std::max<size_t>(slash, 1));
}

// Takes the first free name beside the path: make is called with one after the other.
template <class Make>
static bool TakeName(const std::string& path, std::string& name, Make make) {
  for (int i = 0; i < 100; i++) {
    name = path + "." + std::to_string(getpid()) + "-" + std::to_string(i);
    if (make(name.c_str())) return true;
    if (errno != EEXIST) return false;
  }
  return false;
}

// A file that is whole, under a name beside the path. It has no name until then, so that a program that is
// killed leaves nothing; where the file system knows no such files, it has the name from the start.
static bool WriteBeside(const std::string& path, const struct stat* old, const std::string& bytes, bool flush,
                        std::string& beside) {
  const mode_t mask = umask(0);
  umask(mask);
  const mode_t rights = old ? old->st_mode & 0777 : 0666 & ~mask;
  const mode_t atFirst = rights | 0600;  // some network shares refuse to change them
  for (const bool unnamed : {true, false}) {
    int number = -1;
    if (unnamed)
      number = open(FolderOf(path).c_str(), O_TMPFILE | O_WRONLY | O_CLOEXEC, atFirst);
    else
      TakeName(path, beside, [&](const char* name) {
        return (number = open(name, O_CREAT | O_EXCL | O_WRONLY | O_CLOEXEC, atFirst)) >= 0;
      });
    const Descriptor file(number);
    if (file < 0) continue;
    // It belongs to whom the old one belonged to, as far as this user and the file system let it: others go
    // on writing to it.
    if (old && fchown(file, old->st_uid, old->st_gid) != 0) (void)!fchown(file, -1, old->st_gid);
    (void)!fchmod(file, rights);
    if (!WriteAll(file, bytes) || (flush && fsync(file) != 0)) {
      const int reason = errno;
      if (!unnamed) unlink(beside.c_str());
      errno = reason;
      return false;
    }
    if (!unnamed) return true;
    const std::string link = "/proc/self/fd/" + std::to_string(file);
    if (TakeName(path, beside, [&](const char* name) {
          return linkat(AT_FDCWD, link.c_str(), AT_FDCWD, name, AT_SYMLINK_FOLLOW) == 0;
        }))
      return true;
  }
  return false;
}

// Files that programs left beside this one when they were killed. Another machine may be writing one just
// now: only old ones go.
static void RemoveLeftovers(const std::string& path) {
  struct stat saved, left;
  if (stat(path.c_str(), &saved) != 0) return;
  std::error_code error;
  std::filesystem::directory_iterator entry(FolderOf(path), error);
  for (; !error && entry != std::filesystem::directory_iterator(); entry.increment(error)) {
    const std::string name = entry->path();
    int process = 0, number = 0, length = 0;
    if (!name.starts_with(path + ".")) continue;
    const char* const end = name.c_str() + path.size() + 1;
    if (std::sscanf(end, "%d-%d%n", &process, &number, &length) != 2 || end[length] || process <= 0) continue;
    if (kill(process, 0) == 0 || errno != ESRCH) continue;
    if (stat(name.c_str(), &left) == 0 && left.st_mtime + 60 < saved.st_mtime) unlink(name.c_str());
  }
}

bool WriteWholeFile(const std::string& hostPath, const std::string& bytes, bool flush) {
  const std::string path = PlaceOf(hostPath);
  struct stat old;
  const bool exists = stat(path.c_str(), &old) == 0;
  if (exists && !S_ISREG(old.st_mode)) return errno = EISDIR, false;
  if (exists ? access(path.c_str(), W_OK) != 0 : errno != ENOENT) return false;
  std::string beside;
  if (!WriteBeside(path, exists ? &old : nullptr, bytes, flush, beside)) return false;
  if (rename(beside.c_str(), path.c_str()) == 0) {
    if (flush) RemoveLeftovers(path);
    return true;
  }
  const int reason = errno;
  unlink(beside.c_str());
  errno = reason;
  return false;
}

std::string FileStamp(const std::string& hostPath) {
  struct stat file;
  if (stat(hostPath.c_str(), &file) != 0) return {};
  std::string stamp;
  for (const long long part : {(long long)file.st_dev, (long long)file.st_ino, (long long)file.st_size,
                               (long long)file.st_mtim.tv_sec, (long long)file.st_mtim.tv_nsec})
    stamp += std::to_string(part) + " ";
  return stamp;
}

FileLock::FileLock(const std::string& hostPath, std::chrono::milliseconds patience)
    : folder_(open(FolderOf(PlaceOf(hostPath)).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
  using namespace std::chrono;
  if (folder_ < 0) return;
  // A dialog writes dozens of settings: the user waits for the first of them only.
  static std::atomic<bool> isHeld = false;
  const auto end = steady_clock::now() + (isHeld ? std::min(patience, 50ms) : patience);
  const auto take = [&] { return flock(folder_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK; };
  bool isTaken;
  while (!(isTaken = take()) && steady_clock::now() < end) std::this_thread::sleep_for(5ms);
  isHeld = !isTaken;
  if (isTaken) return;  // ends with the descriptor
  close(folder_);
  folder_ = -1;
  errno = EWOULDBLOCK;
}

FileLock::~FileLock() {
  if (folder_ >= 0) close(folder_);
}

bool ChangeFile(const std::string& hostPath, const std::function<bool(std::string&)>& change) {
  const std::string path = PlaceOf(hostPath);
  const FileLock lock(path);
  if (!lock) return false;
  std::string bytes;
  if (access(path.c_str(), F_OK) == 0 ? !ReadWholeFile(path, bytes) : errno != ENOENT) return false;
  const std::string before = bytes;
  return change(bytes) && (bytes == before || WriteWholeFile(path, bytes));
}
