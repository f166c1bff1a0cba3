// The toolbar of special characters that text dialogs have at their top.
#pragma once

#include "platform/windows/toolbars.h"

// Its commands, for the message maps of the dialogs.
inline constexpr UINT kFirstCharCommand = 32771, kLastCharCommand = 32802, kFirstSteelCommand = 33004,
                      kLastSteelCommand = 33008;

void CreateCharacterToolBar(CToolBar& bar, CWnd* dialog, UINT id, UINT idOfProduct2);
BOOL GiveCharacterTip(NMHDR* question,
                      LRESULT* result);  // as GiveTipText; codes of steel grades as the product has them
