// Keys, the drawing view's window and the file dialog.
#include "platform/host/dialogs/cad_dialog.h"
#include "platform/kernel/services/prompts.h"
#include "platform/windows/dialogs/file_dialog.h"

bool VekExport::IsKeyPressed(int virtualKey) {
  // The high bit of the state is set while the key is down, which makes the value negative. It
  // tells the state as of the messages this thread has taken from its queue.
  return GetKeyState(virtualKey) < 0;
}
CWnd* VekExport::GetCurDwgView() {
  return acedGetAcadDwgView();
}

int VekExport::GetFileDia(const wchar_t* extension, const wchar_t* title, CString& path) {
  const CString filter = Formatted(L"*.%s|*.%s||", extension, extension);
  CFileDialog dialog(TRUE, extension, nullptr, OFN_HIDEREADONLY | OFN_FILEMUSTEXIST, filter,
                     acedGetAcadFrame());
  // The dialog keeps this pointer and not a copy, so the title has to last until DoModal returns.
  // On cancel the path stays as it was.
  dialog.m_ofn.lpstrTitle = title;
  if (dialog.DoModal() != IDOK) return RTCAN;
  path = dialog.GetPathName();
  return RTNORM;
}
