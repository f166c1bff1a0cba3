// Tips that explain a field: blue on white, shown soon.
#pragma once

#include "platform/windows/controls/toolbars.h"

void CreateBlueTips(CToolTipCtrl& tips, CWnd& dialog);
