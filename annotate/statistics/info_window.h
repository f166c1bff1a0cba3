// The window with the walls and openings of a selection, which stays beside the drawing.
#pragma once

#include "platform/kernel/services/entity_sets.h"

void ShowDataInfo(const TPickEntSet& entities);  // in place of what it showed
void DestroyDataInfoDlg();                       // before the module goes
