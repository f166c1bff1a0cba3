// Settings of the user that are kept in the registry.
#pragma once

#include "platform/kernel/services/wide_text.h"

const wchar_t* GetRegLocation();  // Software\VEK

struct RegistryRoot;
using HKEY = const RegistryRoot*;
extern const HKEY HKEY_CURRENT_USER, HKEY_LOCAL_MACHINE;

class TRegObject {
 public:
  virtual ~TRegObject() = default;
  void SetTopRootKey(HKEY root) { root_ = root; }
  // false, the variable untouched: there is no such value, or it is of another type.
  bool GetValue(const wchar_t* name, int& value) const;
  bool GetValue(const wchar_t* name, CString& value) const;
  bool SetValue(const wchar_t* name, int value);  // makes missing keys
  bool SetValue(const wchar_t* name, const wchar_t* value);

 protected:
  CString path_;
  HKEY root_ = HKEY_CURRENT_USER;
};

// The values below path\group.
class TRegProperty : public TRegObject {
 public:
  TRegProperty(const wchar_t* path, const wchar_t* group);
};
