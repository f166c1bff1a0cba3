// Opening and saving drawings.
#include <errno.h>

#include <filesystem>

#include "platform/host/drawing/database_state.h"
#include "platform/host/dxf/drawing_file.h"
#include "platform/host/dxf/dxf_text.h"
#include "platform/host/dxf/references.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"

const CString& AcDbDatabase::LastMessage() const {
  return state_->message;
}

const std::vector<CString>& AcDbDatabase::ReferenceFaults() const {
  return state_->referenceFaults;
}

// Everything is read into a second database first, so a BadDrawing changes nothing here but the
// message. Of the parameters only the path counts.
Acad::ErrorStatus AcDbDatabase::readDwgFile(const wchar_t* path, int, bool, const wchar_t*) {
  AcDbDatabase read(false);
  const CString found = FindPath(path), file = found.IsEmpty() ? FullPath(path) : found;
  try {
    ReadDrawingFile(file, read);
    // Faults of references do not stop the opening; they are kept for ReferenceFaults to return.
    read.state_->referenceFaults = LoadReferences(read, file);
  } catch (const BadDrawing& bad) {
    state_->message = bad.message;
    return Acad::eBadDwgFile;
  }
  // The whole content changes places, with the number that its ids carry: ids of the old content open nothing
  // now.
  read.state_->listeners = std::exchange(state_->listeners, {});
  // The listeners were moved over beforehand, so they stay with this object, while the old content
  // leaves with read at the end of the method.
  std::swap(state_, read.state_);
  std::swap(number_, read.number_);
  Register();
  read.Register();
  return Acad::eOk;
}

// As .bak, beside the drawing that takes its place.
static bool KeepOld(const std::filesystem::path& file) {
  std::error_code error;
  // No old file means nothing to keep, which counts as success: the first save under a new name
  // needs no backup.
  if (!std::filesystem::exists(file, error)) return true;
  auto old = file;
  // plan.dwg becomes plan.bak, and a plan.bak that is already there is overwritten.
  old.replace_extension(".bak");
  return std::filesystem::copy_file(file, old, std::filesystem::copy_options::overwrite_existing, error);
}

// Why a file could not be written.
static const wchar_t* Reason(int error) {
  switch (error) {
    case ENOSPC:
    case EDQUOT:
    case EFBIG:
      return L"磁盘空间不足";
    case EACCES:
    case EPERM:
    case EROFS:
      return L"没有写权限";
    case ENOENT:
    case ENOTDIR:
      return L"文件夹不存在";
    case EISDIR:
      return L"该处不是普通文件";
    default:
      return L"磁盘读写错误";
  }
}

bool AcDbDatabase::IsUnchanged(const wchar_t* path) const {
  std::string bytes;
  // A file that cannot be read counts as changed. A successful saveAs renews the hash.
  return ReadWholeFile(HostPath(path), bytes) && std::hash<std::string>()(bytes) == state_->fileHash;
}

Acad::ErrorStatus AcDbDatabase::saveAs(const wchar_t* path, bool backup, int) {
  // A database made with false and never filled has no blocks. It is turned away before the disk
  // is touched.
  if (state_->blocks.isNull()) return Acad::eNoDatabase;
  const std::string file = HostPath(path);
  if (backup && !KeepOld(file)) {
    state_->message.Format(L"无法保留图形文件 %s 的备份", ShownPath(path));
    return Acad::eFileAccessErr;
  }
  const std::string text = DrawingText(*this);
  if (WriteWholeFile(file, text, true)) {
    state_->fileHash = std::hash<std::string>()(text);
    return Acad::eOk;
  }
  state_->message.Format(L"无法保存图形文件 %s: %s", ShownPath(path), Reason(errno));
  return Acad::eFileAccessErr;
}
