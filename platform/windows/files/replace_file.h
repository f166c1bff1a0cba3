// Reading and replacing files so that they are whole at every moment. Host paths.
#pragma once

#include <chrono>
#include <functional>
#include <string>

// While it lives, whoever wants one for a file of the same folder waits: other programs, but also this one.
class FileLock {
 public:
  explicit FileLock(const std::string& hostPath,
                    std::chrono::milliseconds patience = std::chrono::seconds(5));
  FileLock(const FileLock&) = delete;
  ~FileLock();
  // false: there is no such folder, or (errno is EWOULDBLOCK) another program holds it for longer than that.
  explicit operator bool() const { return folder_ >= 0; }

 private:
  int folder_;
};

// Hands the file's bytes (none when it does not exist) to the change and puts the result in its place at
// once: written beside and renamed. It holds the lock meanwhile. False, and the old file untouched, when it
// gets no lock, the change answers false, the file cannot be read or the new one not written.
bool ChangeFile(const std::string& hostPath, const std::function<bool(std::string& bytes)>& change);

// The whole file; false when it is missing, unreadable or no plain file.
bool ReadWholeFile(const std::string& hostPath, std::string& bytes);
// Puts the bytes in the file's place at once. False, and what was there untouched, when that cannot be: a
// folder, a device, a file that may not be written, a full disk; errno tells. flush: for what is large and
// dear. Waits until the disk has it, so that not even a power cut leaves the file empty, and takes away what
// killed programs left beside it.
bool WriteWholeFile(const std::string& hostPath, const std::string& bytes, bool flush = false);

// Another text whenever the file was written or replaced in the meantime; empty when there is none.
std::string FileStamp(const std::string& hostPath);
