// Everything printed since the program started: the command line shows it, tests read it.
#pragma once

#include <functional>
#include <string>

const std::wstring& Transcript();
void ClearTranscript();
// The next text begins a line of its own.
void EndLine();
// What the user entered stands behind the text that asked for it, and ends its line. It may be empty.
void PrintTyped(const std::wstring& text);
// Gets each new piece as it is printed; empty: nobody.
void SetTranscriptCallback(std::function<void(const std::wstring&)> printed);
