// The popup menu that is open, for those who work it without a hand.
#pragma once

#include <vector>

#include "platform/windows/base/text.h"
#include "platform/windows/window/messages.h"

struct MenuItem {
  UINT flags;
  int id;
  CString text;
};
struct OpenMenu {
  std::vector<MenuItem> items;
  int chosen = 0;
  bool closed = false;
};
OpenMenu* CurrentMenu();  // null: none
