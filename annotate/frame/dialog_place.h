// Dialogs that open where the user left them, and as large. Kept in the registry by the name of their class.
#pragma once

class CWnd;

void SaveDialogPlace(const CWnd& dialog);
// Never smaller than the dialog is now. A place that no screen shows any more: the upper left corner.
void RestoreDialogPlace(CWnd& dialog);
