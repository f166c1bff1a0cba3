// Ini files. Section and key ignore case. A value loses the blanks at both ends and one pair of enclosing
// quotes. Files are UTF-16LE or UTF-8 when marked so, else code page 936; new ones are UTF-16LE, and so
// become those of page 936 once they get a sign that it lacks.
#pragma once

#include "platform/windows/base/text.h"

// The value of a key: "" for "key=", the default for a missing key, section or file.
CString GetPrivateProfileText(const wchar_t* section, const wchar_t* key, const wchar_t* missing,
                              const wchar_t* path);
// The same, cut to size - 1 characters. Returns the length written.
DWORD GetPrivateProfileStringW(const wchar_t* section, const wchar_t* key, const wchar_t* missing,
                               wchar_t* buffer, DWORD size, const wchar_t* path);
// The leading integer with its sign; 0 for a text without one.
int GetPrivateProfileIntW(const wchar_t* section, const wchar_t* key, int missing, const wchar_t* path);

// Writes at once, making file and section when needed and keeping everything else as it stands. A null value
// deletes the key, a null key the section. A line break inside a value becomes a blank. FALSE: nothing was
// changed.
BOOL WritePrivateProfileStringW(const wchar_t* section, const wchar_t* key, const wchar_t* value,
                                const wchar_t* path);
