// Numbers as the package's dialogs read and show them.
#include "platform/package/utility.h"

namespace LumUtility {

CString Double2Str(double value) {
  return Formatted(L"%g", value);
}

}  // namespace LumUtility
