// The program's window: the drawing, the command line with its history and transcript, dialogs beside it.
#pragma once

// Shows the current drawing and lets the user work in it until the window is closed. Returns the exit code.
// The application object, the editor and the module are ready before the call.
int RunMainWindow();
