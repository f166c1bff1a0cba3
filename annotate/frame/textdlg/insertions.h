// What the buttons of the character toolbars do to the text of a dialog.
#pragma once

#include "platform/windows/base/types.h"

struct Insertion {
  enum Kind { None, Wrap, Replace, SpecialCharacter, Word, TextOfDrawing };
  Kind kind = None;
  const wchar_t* code = L"";  // put around the selection (Wrap) or in its place (Replace)
};

Insertion InsertionOfToolBar(UINT command);     // toolbars 131 to 134
Insertion InsertionOfToolBarNew(UINT command);  // the same commands in dialogs that have floating toolbars
Insertion InsertionOfFloatBar(UINT command);    // toolbars 1266 and 1270
