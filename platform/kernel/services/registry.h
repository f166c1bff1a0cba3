// Where the package keeps the user's settings in the registry. TRegProperty and TRegObject read and write
// them.
#pragma once

#include "platform/windows/files/registry.h"

inline const wchar_t* GetRegLocation() {
  return kRegistryLocation;
}
