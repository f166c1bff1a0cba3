// System variables through result buffers.
#include "annotate/frame/system_variables.h"

#include <cwchar>

#include "platform/host/editor/editor.h"

// Wraps acedGetVar and acedSetVar so that callers deal in plain numbers and texts. Each call fills
// its own result buffer, and what the host allocates for it is released here: texts by
// acutDelString, built lists by acutRelRb.
int SetSysVarInt(const wchar_t* name, int value) {
  resbuf buffer{};
  buffer.restype = RTSHORT;
  buffer.resval.rint = static_cast<short>(value);
  return acedSetVar(name, &buffer);
}

int GetSysVarInt(const wchar_t* name, int missing) {
  resbuf buffer{};
  if (acedGetVar(name, &buffer) != RTNORM) return missing;
  // A text variable asked for as a number still hands over a string to release; the type test then
  // returns missing.
  if (buffer.restype == RTSTR) acutDelString(buffer.resval.rstring);
  return buffer.restype == RTSHORT ? buffer.resval.rint : missing;
}

int SetSysVarCString(const wchar_t* name, const CString& value) {
  resbuf* const buffer = acutBuildList(RTSTR, value.GetString(), RTNONE);
  const int result = acedSetVar(name, buffer);
  acutRelRb(buffer);
  return result;
}

int GetSysVarString(const wchar_t* name, wchar_t* buffer, size_t size) {
  resbuf value{};
  if (acedGetVar(name, &value) != RTNORM || value.restype != RTSTR || size == 0) return RTERROR;
  std::wcsncpy(buffer, value.resval.rstring, size - 1);
  // wcsncpy writes no end mark when the value fills the space.
  buffer[size - 1] = 0;
  acutDelString(value.resval.rstring);
  return RTNORM;
}

int MergeOsmode(int wanted) {
  // With OSMODE at 0x4021 and 4 wanted, the result is 0x25.
  constexpr int switchedOff = 0x4000;
  return (GetSysVarInt(L"OSMODE", 0) & ~switchedOff) | wanted;
}
