// Commands and user edits of leader notes.
#pragma once

#include "platform/host/drawing/object.h"

void TLeader();
void TLeaderNew();
int EditSymbMultiLeader(AcDbObjectId note);
