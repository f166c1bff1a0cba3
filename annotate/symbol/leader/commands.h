// Commands and user edits of leader notes, arrows and construction notes.
#pragma once

#include "platform/host/drawing/object.h"

void TLeader();       // a note with leaders
void TLeaderNew();    // the same with steel grades and sections beside the text, as all with New
void TAddLeaderPt();  // adds leaders to a note, dots to a construction note
void TDelLeaderPt();  // takes them away
void TArrow();        // an arrow with texts
void TArrowNew();
void TComposing();  // the layers of a floor, wall or roof
void TComposingNew();
int EditSymbMultiLeader(AcDbObjectId note);
int EditSymbArrow(AcDbObjectId arrow);
int EditSymbComposing(AcDbObjectId note);
void TSymbAlign();  // leader notes and indexes end on one line
