// Numbers as the package's dialogs read and show them.
#include "platform/package/utility.h"

namespace LumUtility {

CString Double2Str(double value) {
  return Formatted(L"%g", value);
}

bool IsDigital(const wchar_t* text) {
  if (!text) return false;
  if (*text == L'+' || *text == L'-') text++;
  int digits = 0, points = 0;
  for (; *text; text++) {
    if (*text >= L'0' && *text <= L'9')
      digits++;
    else if (*text != L'.' || ++points > 1)
      return false;
  }
  return digits > 0;
}

}  // namespace LumUtility
