// Reads and replaces whole files by the calls of this machine.
#include "platform/windows/files/replace_file.h"

#include <errno.h>
#include <fcntl.h>
#include <stdlib.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>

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

bool WriteWholeFile(const std::string& hostPath, const std::string& bytes) {
  const std::string path = PlaceOf(hostPath);
  struct stat old;
  const bool exists = stat(path.c_str(), &old) == 0;
  if (exists ? !S_ISREG(old.st_mode) || access(path.c_str(), W_OK) != 0 : errno != ENOENT) return false;
  std::string beside = path + ".XXXXXX";
  const int file = mkostemp(beside.data(), O_CLOEXEC);
  if (file < 0) return false;
  const mode_t mask = umask(0);
  umask(mask);
  bool written = fchmod(file, exists ? old.st_mode & 0777 : 0666 & ~mask) == 0 && WriteAll(file, bytes);
  written = close(file) == 0 && written;  // some file systems report a full disk only here
  written = written && rename(beside.c_str(), path.c_str()) == 0;
  if (!written) unlink(beside.c_str());
  return written;
}

bool ChangeFile(const std::string& hostPath, const std::function<bool(std::string&)>& change) {
  const std::string path = PlaceOf(hostPath);
  const size_t slash = path.rfind('/');
  const std::string folder = slash == std::string::npos ? "." : path.substr(0, std::max<size_t>(slash, 1));
  const Descriptor lock(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
  if (lock < 0) return false;
  flock(lock, LOCK_EX);  // ends with the descriptor

  std::string bytes;
  if (access(path.c_str(), F_OK) == 0 ? !ReadWholeFile(path, bytes) : errno != ENOENT) return false;
  const std::string before = bytes;
  return change(bytes) && (bytes == before || WriteWholeFile(path, bytes));
}
