// Everything printed since the program started: the command line shows it, tests read it.
#pragma once

#include <functional>
#include <string>

const std::wstring& Transcript();
void ClearTranscript();
// Gets each new piece as it is printed; empty: nobody.
void SetTranscriptCallback(std::function<void(const std::wstring&)> printed);
