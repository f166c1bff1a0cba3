// Reads resource scripts as the platform's resource compiler does: ids as numbers, UTF-8.
#pragma once

#include <map>

#include "platform/windows/window/resources.h"

struct ResourceFolder::Content {
  std::map<int, DialogTemplate> dialogs;
  std::map<int, ToolBarTemplate> toolBars;
  std::map<int, CString> texts;
  std::map<std::pair<std::string, int>, std::string> pictures;  // kind and id: file
  std::vector<std::string> errors;
};

// Adds what one script holds. folder: that of the script, for its pictures. A statement that cannot be read
// leaves an error "name:line: ..." and is skipped.
void ReadResourceScript(const std::string& text, const std::string& name, const std::string& folder,
                        ResourceFolder::Content& into);
