// The registry: one store of settings for each user, a text file that is written at once. A key is a path
// below the user's root, like Software\VEK\Settings; keys and names ignore case.
#pragma once

#include "platform/windows/text.h"

// False, and the variable untouched, when the value is missing or of the other type.
bool ReadRegistry(const wchar_t* key, const wchar_t* name, int& value);
bool ReadRegistry(const wchar_t* key, const wchar_t* name, CString& value);
// Makes missing keys. False when the store cannot be written; it keeps what it had.
bool WriteRegistry(const wchar_t* key, const wchar_t* name, int value);
bool WriteRegistry(const wchar_t* key, const wchar_t* name, const wchar_t* value);
