// File dialogs as commands call them.
#include "platform/host/editor/editor.h"
#include "platform/windows/dialogs/file_dialog.h"

static bool AskFile(const wchar_t* title, const wchar_t* name, const wchar_t* extension, bool create,
                    CString& path) {
  const CString kind = CString(extension ? extension : L"").TrimLeft(L".");
  const CString filter = kind.IsEmpty() ? L"*.*|*.*||" : L"*." + kind + L"|*." + kind + L"||";
  CFileDialog dialog(!create, kind, name, create ? OFN_OVERWRITEPROMPT : OFN_FILEMUSTEXIST, filter);
  dialog.m_ofn.lpstrTitle = title;
  if (dialog.DoModal() != IDOK) return false;
  path = dialog.GetPathName();
  return true;
}

int acedGetFileD(const wchar_t* title, const wchar_t* name, const wchar_t* extension, int flags,
                 resbuf* file) {
  CString path;
  if (!AskFile(title, name, extension, flags & 1, path)) return RTCAN;
  file->rbnext = nullptr;
  file->restype = RTSTR;
  file->resval.rstring = acutNewString(path);
  return RTNORM;
}

int acedGetFileNavDialog(const wchar_t* title, const wchar_t* name, const wchar_t* extension, const wchar_t*,
                         int flags, resbuf** files) {
  CString path;
  *files = nullptr;
  if (!AskFile(title, name, extension, flags & 1, path)) return RTCAN;
  *files = acutBuildList(RTSTR, path.GetString(), RTNONE);
  return RTNORM;
}
