// What dialogs beside a command share that places symbols one after the other.
#pragma once

#include <utility>

#include "platform/host/editor/editor.h"
#include "platform/package/modeless_dialog.h"

// For a choice with which the symbol begins anew: cancels the input that waits. Once, until the command
// clears the flag: a second Escape would end it.
inline void RestartSymbol(const CModelessDialog& dialog, bool& restart) {
  if (dialog.IsModeless() && !std::exchange(restart, true)) acedPostCommand(L"\x1b");
}
