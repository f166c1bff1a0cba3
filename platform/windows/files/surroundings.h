// What a program learns of its machine: the time, the user's name and the text that was copied. Scripts and
// tests can set them.
#pragma once

#include <ctime>
#include <optional>

#include "platform/windows/base/text.h"

using __time64_t = int64_t;

__time64_t _time64(__time64_t* time = nullptr);              // seconds since 1970
int _localtime64_s(std::tm* local, const __time64_t* time);  // 0, else an error number
DWORD GetTickCount();                                        // milliseconds of a clock that never goes back
void LetTimePass(DWORD milliseconds);                        // for GetTickCount: as if so much had passed
BOOL GetUserNameW(wchar_t* buffer, DWORD* size);  // size: room, then the length with its terminator

CString CopiedText();  // "": none
void CopyText(const CString& text);

void SetClock(std::optional<__time64_t> time);  // stands still there; none: runs again
void SetUserName(const wchar_t* name);          // "": the user who runs the program

// One setting of a script. Returns an empty text, or what is wrong with it.
//   clock     2024-05-06 07:08:09, or nothing to let it run again
//   user      name
//   copied    FILE.html, as if the user had copied it in another program; nothing: there is nothing copied
//   registry  Software\VEK\Settings\Name=5; a text stands in quotes
//   ini       DlgDefaultData.ini\Section\Key=text, or a whole path before the section
// Other names belong to other parts of the program: isKnown becomes false.
CString ApplySetting(const CString& name, const CString& value, bool& isKnown);
