// Blocks from the package's libraries.
#pragma once

#include "platform/host/drawing/object.h"

namespace VekExport {
// Brings "Sheet(00000002)" or "path\X.dwb(00000001)" into the current drawing; block (256 characters) gets
// the name of its definition. RTNORM.
int LoadLibraryBlock(const wchar_t* item, wchar_t* block);
// The item of a library file, as a block of the given name.
int LoadLibraryBlock(const wchar_t* library, const wchar_t* item, const wchar_t* block,
                     AcDbDatabase* database = nullptr);
template <class... Arguments>
int Tasd3A1hs112hddjsh234(Arguments&&... arguments) {
  return LoadLibraryBlock(std::forward<Arguments>(arguments)...);
}
}  // namespace VekExport
