// A row of small pictures in a dialog, from which the user chooses.
#pragma once

#include <span>

#include "platform/windows/controls/toolbars.h"

// Below the other controls. buttons: command ids, 0 for a gap; between two gaps one of them is pressed.
// picture: a bitmap with a field for each button.
void MakeOptionBar(CToolBarCtrl& bar, CWnd* dialog, UINT picture, std::span<const int> buttons);
