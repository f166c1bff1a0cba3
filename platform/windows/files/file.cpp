// CFile on the file descriptors of this machine.
#include "platform/windows/files/file.h"

#include <errno.h>
#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include "platform/windows/files/paths.h"

// Does the work of CFile with POSIX descriptors and turns errno into a CFileException. Open
// reports failure by its result and the optional error, while the constructor and the calls on an
// open file throw, the latter through Fail. file_ is -1 whenever nothing is open, and path_ keeps
// the full path for the messages.
IMPLEMENT_DYNAMIC(CFileException, CException)

CFileException CFileException::FromErrno(int error, const wchar_t* path) {
  const auto cause = [&] {
    switch (error) {
      case ENOENT:
        return fileNotFound;
      case ENOTDIR:
        return badPath;
      case EMFILE:
      case ENFILE:
        return tooManyOpenFiles;
      case EACCES:
      case EPERM:
      case EROFS:
      // Open passes this one itself when the path is a folder.
      case EISDIR:
        return accessDenied;
      case EBADF:
        return invalidFile;
      // lseek answers so when the position would lie before the start of the file.
      case EINVAL:
        return badSeek;
      case EIO:
        return hardIO;
      case ENOSPC:
      case EDQUOT:
      case EFBIG:
        return diskFull;
      default:
        return genericException;
    }
  };
  return CFileException(cause(), path);
}

CString CFileException::Text() const {
  CString text;
  switch (m_cause) {
    case fileNotFound:
    case badPath:
      text.Format(L"找不到文件 %s。", m_strFileName);
      break;
    case accessDenied:
      text.Format(L"拒绝访问 %s。", m_strFileName);
      break;
    case diskFull:
      text.Format(L"写入 %s 时磁盘已满。", m_strFileName);
      break;
    default:
      text.Format(L"访问 %s 时出错。", m_strFileName);
  }
  return text;
}

CFile::CFile(const wchar_t* path, UINT flags) {
  CFileException error;
  if (!CFile::Open(path, flags, &error)) throw error;
}

BOOL CFile::Open(const wchar_t* path, UINT flags, CFileException* error) {
  // Whatever was open goes first, so a failed Open leaves the object closed.
  CFile::Close();
  // modeRead is 0 and cannot be tested for; it is what remains when neither writing flag is set.
  int mode = flags & modeReadWrite ? O_RDWR : flags & modeWrite ? O_WRONLY : O_RDONLY;
  if (flags & modeCreate) mode |= O_CREAT | (flags & modeNoTruncate ? 0 : O_TRUNC);
  // O_NONBLOCK keeps open from waiting at a pipe that has no other end, and O_CLOEXEC keeps the
  // descriptor from programs started later. The umask narrows 0666.
  const int file = open(HostPath(path).c_str(), mode | O_CLOEXEC | O_NONBLOCK, 0666);
  struct stat status;
  // The system opens a folder for reading without complaint, so it has to be recognised
  // afterwards.
  const bool isFolder = file >= 0 && fstat(file, &status) == 0 && S_ISDIR(status.st_mode);
  if (isFolder) close(file);
  if (file < 0 || isFolder) {
    // When open failed, neither fstat nor close has run, so errno is still the one from open. For
    // a folder it says nothing useful, hence the fixed EISDIR.
    if (error) *error = CFileException::FromErrno(isFolder ? EISDIR : errno, path);
    return FALSE;
  }
  file_ = file;
  path_ = FullPath(path);
  return TRUE;
}

void CFile::Close() {
  if (file_ >= 0) close(file_);
  // Makes a second Close, such as the destructor's, do nothing.
  file_ = -1;
}

void CFile::Fail() const {
  throw CFileException::FromErrno(errno, path_);
}

UINT CFile::Read(void* buffer, UINT count) {
  UINT done = 0;
  // One read may bring less than was asked, so it goes on until count is reached or the file ends:
  // asking 100 bytes where 60 are left returns 60.
  while (done < count) {
    const ssize_t more = read(file_, static_cast<char*>(buffer) + done, count - done);
    // A signal came before any byte was moved; the same piece is simply tried again.
    if (more < 0 && errno == EINTR) continue;
    if (more < 0) Fail();
    if (more == 0) break;
    done += static_cast<UINT>(more);
  }
  return done;
}

void CFile::Write(const void* buffer, UINT count) {
  UINT done = 0;
  while (done < count) {
    const ssize_t more = write(file_, static_cast<const char*>(buffer) + done, count - done);
    if (more < 0 && errno == EINTR) continue;
    // Zero counts as failure too, or the loop would never end.
    if (more <= 0) Fail();
    done += static_cast<UINT>(more);
  }
}

// Seek(-10, end) in a file of 100 bytes returns 90. A position past the end is allowed and does
// not lengthen the file by itself.
uint64_t CFile::Seek(int64_t offset, SeekPosition from) {
  const off_t position = lseek(file_, offset,
                               from == begin     ? SEEK_SET
                               : from == current ? SEEK_CUR
                                                 : SEEK_END);
  if (position < 0) Fail();
  return static_cast<uint64_t>(position);
}

uint64_t CFile::GetLength() const {
  struct stat status;
  if (fstat(file_, &status) != 0) Fail();
  return static_cast<uint64_t>(status.st_size);
}

void CFile::SetLength(uint64_t length) {
  // A longer length fills up with zero bytes; the position stays where it was.
  if (ftruncate(file_, static_cast<off_t>(length)) != 0) Fail();
}

BOOL CFile::GetStatus(const wchar_t* path, CFileStatus& result) {
  struct stat status;
  // On FALSE the result is left as it was. Links are followed, so it tells about their target.
  if (!path || !*path || stat(HostPath(path).c_str(), &status) != 0) return FALSE;
  result.m_mtime = status.st_mtime;
  result.m_size = static_cast<uint64_t>(status.st_size);
  result.isFolder = S_ISDIR(status.st_mode);
  result.m_szFullName = FullPath(path);
  return TRUE;
}
