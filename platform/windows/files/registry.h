// The registry: one store for each user, a text file that is written at once.
#pragma once

#include "platform/windows/base/text.h"

// Where everything of this program stands; without a final backslash.
inline constexpr const wchar_t* kRegistryLocation = L"Software\\VEK";

// Root keys. Only the user's own settings exist.
enum RegistryRoot { HKEY_CURRENT_USER = 1 };

// The values of one key.
class TRegObject {
 public:
  explicit TRegObject(const wchar_t* key) : key_(key) {}

  void SetTopRootKey(RegistryRoot) {}
  // False, and the variable untouched, when the value is missing or of the other type.
  bool GetValue(const wchar_t* name, int& value) const;
  bool GetValue(const wchar_t* name, CString& value) const;
  // Makes missing keys. False when the store cannot be written; it keeps what it had.
  bool SetValue(const wchar_t* name, int value);
  bool SetValue(const wchar_t* name, const wchar_t* value);

 private:
  CString key_;
};

// The key path\group.
class TRegProperty : public TRegObject {
 public:
  TRegProperty(const wchar_t* path, const wchar_t* group) : TRegObject(CString(path) + L"\\" + group) {}
};
