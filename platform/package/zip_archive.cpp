// Zip archives through the library for them.
#include "platform/package/zip_archive.h"

#include <minizip/zip.h>

#include <ctime>
#include <vector>

#include "platform/windows/files/file.h"
#include "platform/windows/files/paths.h"

bool ZipArchive::Create(const wchar_t* path) {
  // Finishes an archive still open here, whose handle would otherwise be lost.
  Close();
  zip_ = zipOpen64(HostPath(path).c_str(), APPEND_STATUS_CREATE);
  return zip_ != nullptr;
}

static zip_fileinfo StampOf(const CFileStatus& status) {
  zip_fileinfo info = {};
  std::tm time;
  const time_t changed = status.m_mtime;
  localtime_r(&changed, &time);
  // The library takes the full year, so 2024 comes as 124 + 1900, and counts months from 0 as tm
  // does.
  info.tmz_date.tm_year = time.tm_year + 1900, info.tmz_date.tm_mon = time.tm_mon,
  info.tmz_date.tm_mday = time.tm_mday;
  info.tmz_date.tm_hour = time.tm_hour, info.tmz_date.tm_min = time.tm_min,
  info.tmz_date.tm_sec = time.tm_sec;
  info.external_fa = 0100644u << 16;  // the rights of an ordinary file
  return info;
}

bool ZipArchive::Add(const wchar_t* file, const wchar_t* name) {
  // Names in archives that DOS has made are taken for code page 437, whatever the flag says.
  constexpr uLong madeByUnix = 3 << 8 | 63, namesAreUtf8 = 1 << 11;
  CFileStatus status;
  CFile source;
  if (!zip_ || !CFile::GetStatus(file, status) || !source.Open(file, CFile::modeRead)) return false;
  const zip_fileinfo stamp = StampOf(status);
  // Decided before the data is written, since sizes from 0xFFFFFFFF on need the zip64 form of the
  // entry's header.
  const bool isLarge = status.m_size >= 0xFFFFFFFF;
  if (zipOpenNewFileInZip4_64(zip_, ToUtf8(name).c_str(), &stamp, nullptr, 0, nullptr, 0, nullptr, Z_DEFLATED,
                              Z_DEFAULT_COMPRESSION, 0, -MAX_WBITS, DEF_MEM_LEVEL, Z_DEFAULT_STRATEGY,
                              nullptr, 0, madeByUnix, namesAreUtf8, isLarge) != ZIP_OK)
    return false;
  bool isWhole = true;
  std::vector<char> buffer(1 << 16);
  try {
    for (UINT count; isWhole && (count = source.Read(buffer.data(), static_cast<UINT>(buffer.size()))) > 0;)
      isWhole = zipWriteInFileInZip(zip_, buffer.data(), count) == ZIP_OK;
  } catch (const CFileException&) {
    // Reading reports failure by throwing; that only marks the entry here, so that it is still
    // closed below.
    isWhole = false;
  }
  // The closing stands first in the condition so that it also happens after a failed read or
  // write.
  return zipCloseFileInZip(zip_) == ZIP_OK && isWhole;
}

bool ZipArchive::Close() {
  // Cleared first, so that a second call, such as the destructor's after an explicit Close, finds
  // nothing to close and returns false.
  void* const zip = zip_;
  zip_ = nullptr;
  return zip && zipClose(zip, nullptr) == ZIP_OK;
}
