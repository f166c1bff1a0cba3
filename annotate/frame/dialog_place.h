// Dialogs that open where the user left them, as large as he left them. Kept in the registry by the name of
// their class.
#pragma once

class CWnd;

void SaveDialogPlace(const CWnd& dialog);
// Never smaller than the dialog is now; one whose place no screen shows any more opens in the upper left
// corner.
void RestoreDialogPlace(CWnd& dialog);
