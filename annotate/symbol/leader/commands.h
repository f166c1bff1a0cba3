// Commands and user edits of leader notes, arrows and construction notes.
#pragma once

#include "platform/host/drawing/object.h"

void TLeader();
void TLeaderNew();
void TAddLeaderPt();
void TDelLeaderPt();
void TArrow();
void TArrowNew();
void TComposing();
void TComposingNew();
int EditSymbMultiLeader(AcDbObjectId note);
int EditSymbArrow(AcDbObjectId arrow);
int EditSymbComposing(AcDbObjectId note);
void TSymbAlign();  // leader notes and indexes likewise
