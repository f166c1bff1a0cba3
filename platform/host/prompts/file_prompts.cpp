// File dialogs as commands call them.
#include "platform/host/editor/editor.h"
#include "platform/windows/dialogs/file_dialog.h"

// flags: 1 a file to create, 4096 several. None: the user cancelled.
static std::vector<CString> AskFiles(const wchar_t* title, const wchar_t* name, const wchar_t* extension,
                                     int flags) {
  constexpr int kCreate = 1, kSeveral = 4096;
  const bool create = flags & kCreate;
  // The extension may come with its dot: L".dwg" and L"dwg" both give dwg. Null gives an empty
  // kind, for which all files are listed.
  const CString kind = CString(extension ? extension : L"").TrimLeft(L".");
  // Drawings have two endings here.
  const CString pattern = kind.CompareNoCase(L"dwg") == 0 ? CString(L"*.dwg;*.dxf") : L"*." + kind;
  // CFileDialog wants pairs of label and pattern with two bars at the end; for txt that is
  // *.txt|*.txt||, the pattern being its own label.
  const CString filter = kind.IsEmpty() ? CString(L"*.*|*.*||") : pattern + L"|" + pattern + L"||";
  const DWORD several = flags & kSeveral ? OFN_ALLOWMULTISELECT : 0;
  CFileDialog dialog(!create, kind, name, (create ? OFN_OVERWRITEPROMPT : OFN_FILEMUSTEXIST) | several,
                     filter);
  dialog.m_ofn.lpstrTitle = title;
  if (dialog.DoModal() != IDOK) return {};
  return dialog.GetPathNames();
}

int acedGetFileD(const wchar_t* title, const wchar_t* name, const wchar_t* extension, int flags,
                 resbuf* file) {
  // Only the flag for creating gets through. There is room for one path in the result, so several
  // must not be chosen.
  const std::vector<CString> paths = AskFiles(title, name, extension, flags & 1);
  if (paths.empty()) return RTCAN;
  file->rbnext = nullptr;
  file->restype = RTSTR;
  // A copy, because paths ends with this function; the caller has to free it.
  file->resval.rstring = acutNewString(paths[0]);
  return RTNORM;
}

int acedGetFileNavDialog(const wchar_t* title, const wchar_t* name, const wchar_t* extension, const wchar_t*,
                         int flags, resbuf** files) {
  *files = nullptr;
  const std::vector<CString> paths = AskFiles(title, name, extension, flags);
  // next points to the link to be filled, so the list keeps the order of the paths and needs no
  // special case for the first. After a cancel *files stays null.
  for (resbuf** next = files; const CString& path : paths) {
    *next = acutBuildList(RTSTR, path.GetString(), RTNONE);
    next = &(*next)->rbnext;
  }
  return paths.empty() ? RTCAN : RTNORM;
}
