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

// Gives a number, or settings, another value until the end of the scope. Without one: whatever changes them
// in the scope is taken back.
template <class Number>
class ScopedOverride {
 public:
  explicit ScopedOverride(Number& target) : target_(&target), old_(target) {}
  ScopedOverride(Number& target, const Number& value) : target_(&target), old_(target) { target = value; }
  ~ScopedOverride() {
    if (target_) *target_ = old_;
  }
  void Keep() { target_ = nullptr; }  // the present value stays
  ScopedOverride(const ScopedOverride&) = delete;

 private:
  Number* target_;
  Number old_;
};
using ScopedIntOverride = ScopedOverride<int>;
using ScopedDoubleOverride = ScopedOverride<double>;
