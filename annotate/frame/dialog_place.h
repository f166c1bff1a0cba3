// Dialogs that open where the user left them, and as large. Kept in the registry by the name of their class.
#pragma once

#include "platform/windows/base/rectangle.h"

class CWnd;

void SaveDialogPlace(const CWnd& dialog);
// Never smaller than the dialog is now.
void RestoreDialogPlace(CWnd& dialog);
CPoint ShownPlace(const CPoint& place);  // one that no screen shows any more: the upper left corner
