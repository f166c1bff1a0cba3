// Commands that write texts, and user edits of texts.
#pragma once

#include "platform/host/drawing/object.h"

void TText();             // a line of text
void TTextNew();          // the same beside the word library
void TMText();            // a paragraph
void TMTextNew();         // the same beside the word library
void TStyleEx();          // makes, changes and deletes text styles
void TEqualTextHeight();  // one height on paper for all texts of a plan
int EditText(AcDbObjectId text);
int EditMText(AcDbObjectId text);
