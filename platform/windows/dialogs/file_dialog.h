// The file dialogs for opening and saving.
#pragma once

#include <vector>

#include "platform/windows/dialogs/dialog.h"

inline constexpr DWORD OFN_READONLY = 1, OFN_OVERWRITEPROMPT = 2, OFN_HIDEREADONLY = 4,
                       OFN_ALLOWMULTISELECT = 0x200, OFN_PATHMUSTEXIST = 0x800, OFN_FILEMUSTEXIST = 0x1000;

struct OPENFILENAME {
  const wchar_t* lpstrTitle = nullptr;
  const wchar_t* lpstrInitialDir = nullptr;
  int nFilterIndex = 1;  // from 1; the chosen one after DoModal
  DWORD Flags = 0;
};

// Filters are written "text|*.x;*.y|text|*.*||". A name typed without an extension gets that of the chosen
// filter.
class CFileDialog : public CDialog {
  DECLARE_DYNAMIC(CFileDialog)
 public:
  CFileDialog(BOOL open, const wchar_t* extension = nullptr, const wchar_t* name = nullptr,
              DWORD flags = OFN_HIDEREADONLY | OFN_OVERWRITEPROMPT, const wchar_t* filter = nullptr,
              CWnd* parent = nullptr);
  intptr_t DoModal() override;
  CString GetPathName() const { return path_; }  // absolute, with backslashes
  // All of them, with OFN_ALLOWMULTISELECT. Scripts write "|" between them.
  std::vector<CString> GetPathNames() const;
  CString GetFileName() const;
  CString GetFileExt() const;  // without the dot
  OPENFILENAME m_ofn;

 private:
  struct Filter {
    CString text, patterns;
  };
  static std::vector<Filter> SplitFilters(const CString& all);
  const Filter* ChosenFilter() const;  // null: none
  bool AskUser(CString& answer);       // false: cancelled, or there is no user
  bool Exists() const;                 // the file named so far
  void CompleteName();                 // adds the extension that the user left out
  // False: the user was told why, or keeps the file that is there. scripted: a script chose it, and means it.
  bool IsAccepted(bool scripted);

  bool open_;
  CString extension_, path_;
  std::vector<CString> others_;  // behind the first
  std::vector<Filter> filters_;
};
