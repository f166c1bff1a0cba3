// The steps of scripts, as --help prints them.
#include "platform/host/editor/script.h"

// Returns the help as one constant text, printed with the line breaks and columns it has here. The
// words it lists are those that WorkStep in script.cpp compares, letter for letter and in lower
// case, together with box and file, which are taken while such a dialog is open. A step that is
// added, renamed or removed there has to be changed here by hand, as nothing connects the two.
const wchar_t* ScriptHelp() {
  // A raw string: quotes and backslashes stand as they are, but a closing parenthesis directly
  // followed by a quote would end it early.
  return LR"(A script is a text file in UTF-8 with one step a line; # begins a comment line. Points are x,y in the
current coordinate system, *x,y in the world, @dx,dy from the last point.

  run NAME a b ...     start a command; each further word answers one prompt: x,y is a point,
                       . is Enter, others are typed; "words with blanks" stand in quotes
  pt x,y               this point exactly, without snap and ortho
  click x,y            point with the mouse, snap and ortho count
  move x,y             move the pointer only
  text WORDS           type them, then Enter
  enter  esc           these keys
  rclick  wheel        right click; turn the wheel
  key N                the key with this virtual code (39 is the right arrow)
  mod ctrl on          hold a key down: ctrl or shift, on or off
  pick H [x,y]         click on an entity: a handle, L for the last one made, or a point on it
  window x,y x,y       select with a window: to the right what lies inside, to the left what it touches
  edit H               double click on an entity
  dlg ID ACTIONS       work a dialog: click ID, double ID, right ID, hover ID, press ID, type ID "text",
                       keys "text" (where the caret is), key N, choose ID "item" (a check box: on or off),
                       drag ID x,y x,y, expect ID "text", picture FILE, list, close
  box ID               answer the message box that the step before has opened: 1 OK, 2 Cancel, 6 Yes, 7 No
  file PATH            answer the file dialog that the step before has opened
  set NAME value       change a system variable or setting: OSMODE 0, PRINTSCALE 50 (of 1:50), METRES 1,
                       clock 2024-05-06 07:08:09, user name
  expect TEXT          the prompt that waits contains the text, else the script fails
  refused TEXT         the answer before was refused with this text; without this step that is a failure
)";
}
