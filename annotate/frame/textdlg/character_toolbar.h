// The toolbar of special characters that text dialogs have at their top.
#pragma once

#include "platform/windows/controls/toolbars.h"

void CreateCharacterToolBar(CToolBar& bar, CWnd* dialog, UINT id, UINT idOfProduct2);
int GetToolBarLength(const CToolBarCtrl& bar);  // of all its items, pixels
// As GiveTipText; steel grades are called as the product codes them.
BOOL GiveCharacterTip(NMHDR* question, LRESULT* result);

// Entries for the message map of a dialog with the toolbar.
#define ON_CHARACTER_TOOLBAR(command, tip) \
  ON_COMMAND_RANGE(32771, 32802, command)  \
  ON_COMMAND_RANGE(33004, 33008, command)  \
  ON_NOTIFY_EX_RANGE(TTN_NEEDTEXTW, 0, 0xFFFF, tip)
