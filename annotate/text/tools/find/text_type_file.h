// The kinds of texts that a search can look in, as a file names them, and the user's ticks.
#pragma once

#include "platform/windows/controls/lists.h"

class CTextTypeFileReader {
 public:
  void SetPath(const wchar_t* path) { path_ = path; }
  void SetList(CListCtrl* list) { list_ = list; }
  // Fills the list: names, and the entity types of each. False: the file cannot be read.
  bool Load();
  // Writes the ticks of rows that still agree with the file; nothing else in it changes.
  bool Save() const;

 private:
  CString path_;
  CListCtrl* list_ = nullptr;
};
