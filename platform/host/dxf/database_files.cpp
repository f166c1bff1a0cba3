// Opening and saving drawings.
#include <filesystem>

#include "platform/host/drawing/database_state.h"
#include "platform/host/dxf/drawing_file.h"
#include "platform/host/dxf/dxf_text.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"

const CString& AcDbDatabase::LastMessage() const {
  return state_->message;
}

Acad::ErrorStatus AcDbDatabase::readDwgFile(const wchar_t* path, int, bool, const wchar_t*) {
  AcDbDatabase read(false);
  try {
    ReadDrawingFile(path, read);
  } catch (const BadDrawing& bad) {
    state_->message = bad.message;
    return Acad::eBadDwgFile;
  }
  // The whole content changes places, with the number that its ids carry: ids of the old content open nothing
  // now.
  read.state_->listeners = std::exchange(state_->listeners, {});
  std::swap(state_, read.state_);
  std::swap(number_, read.number_);
  Register();
  read.Register();
  return Acad::eOk;
}

// As .bak, beside the drawing that takes its place.
static bool KeepOld(const std::filesystem::path& file) {
  std::error_code error;
  if (!std::filesystem::exists(file, error)) return true;
  auto old = file;
  old.replace_extension(".bak");
  return std::filesystem::copy_file(file, old, std::filesystem::copy_options::overwrite_existing, error);
}

Acad::ErrorStatus AcDbDatabase::saveAs(const wchar_t* path, bool backup, int) {
  if (state_->blocks.isNull()) return Acad::eNoDatabase;
  const std::string file = HostPath(path);
  const auto fail = [&](const wchar_t* message) {
    state_->message.Format(message, path);
    return Acad::eFileAccessErr;
  };
  if (backup && !KeepOld(file)) return fail(L"无法保留图形文件 %s 的备份");
  if (!WriteWholeFile(file, DrawingText(*this))) return fail(L"无法保存图形文件 %s");
  return Acad::eOk;
}
