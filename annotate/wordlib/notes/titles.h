// The titles that the notes dialog offers: a list of the user's office, and those typed lately.
#pragma once

#include "annotate/frame/text_history.h"

class NoteTitles {
 public:
  std::vector<CString> Load();
  void Save(const CString& title);  // the one used now

 private:
  std::vector<CString> own_;  // of the office
  TextHistory typed_{L"writeins.his"};
};
