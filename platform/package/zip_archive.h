// Writes zip archives. Paths have backslashes.
#pragma once

#include "platform/windows/base/text.h"

class ZipArchive {
 public:
  ZipArchive() = default;
  ZipArchive(const ZipArchive&) = delete;
  ~ZipArchive() { Close(); }
  bool Create(const wchar_t* path);  // replaces a file that is there
  // Adds a file under a name without folders; several may bear the same one. A failure leaves the archive to
  // be thrown away.
  bool Add(const wchar_t* file, const wchar_t* name);
  bool Close();  // false: the archive is not whole

 private:
  void* zip_ = nullptr;
};
