// Commands that write texts, and user edits of texts.
#pragma once

#include "platform/host/drawing/object.h"

void TText();
void TTextNew();
void TMText();
void TMTextNew();
void TStyleEx();
void TEqualTextHeight();
int EditText(AcDbObjectId text);
int EditMText(AcDbObjectId text);
