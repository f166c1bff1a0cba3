// Reading and setting the host's system variables, and overriding options for a scope.
#pragma once

#include "platform/windows/base/text.h"

int SetSysVarInt(const wchar_t* name, int value);    // result code of acedSetVar
int GetSysVarInt(const wchar_t* name, int missing);  // missing: when it is no short
int SetSysVarCString(const wchar_t* name, const CString& value);
// RTNORM; RTERROR for anything but a text: the buffer stays as it was. A longer value is cut to the buffer.
int GetSysVarString(const wchar_t* name, wchar_t* buffer, size_t size = 256);
// A value for OSMODE: the user's object snaps, switched on, and those wanted.
int MergeOsmode(int wanted);

// Gives an integer another value until the end of the scope.
class ScopedIntOverride {
 public:
  ScopedIntOverride(int& target, const int& value) : target_(&target), old_(target) { target = value; }
  ~ScopedIntOverride() { *target_ = old_; }
  ScopedIntOverride(const ScopedIntOverride&) = delete;

 private:
  int* target_;
  int old_;
};
