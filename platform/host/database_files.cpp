// Opening and saving drawings.
#include "platform/host/database_state.h"
#include "platform/host/drawing_file.h"
#include "platform/host/dxf_text.h"

const CString& AcDbDatabase::LastMessage() const {
  return state_->message;
}
const CString& AcDbDatabase::FileName() const {
  return state_->fileName;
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
  state_->fileName = path;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbDatabase::saveAs(const wchar_t* path, bool backup, int) {
  if (state_->blocks.isNull()) return Acad::eNoDatabase;
  try {
    WriteWholeFile(path, DrawingText(*this), backup);
  } catch (const BadDrawing& bad) {
    state_->message = bad.message;
    return Acad::eFileAccessErr;
  }
  state_->fileName = path;
  return Acad::eOk;
}
