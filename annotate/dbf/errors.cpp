// The message of an error number.
#include "annotate/dbf/errors.h"

#include <algorithm>

#include "platform/windows/window/resources.h"

// Throws table errors by number and finds their text in the resources only when asked.
IMPLEMENT_DYNAMIC(CDBFException, CException)

BOOL CDBFException::GetErrorMessage(LPTSTR buffer, UINT size, UINT* helpContext) const {
  // A size of 0 becomes 1 first, since 0 - 1 would wrap to the largest UINT.
  CException::GetErrorMessage(buffer, std::max(size, 1u) - 1, helpContext);
  return TRUE;
}

CString CDBFException::Text() const {
  CString text = LoadResourceText(number);
  if (text.IsEmpty()) text.Format(L"Error number 0x%08X.", number);
  return text;
}

void AfxThrowDBFException(DWORD number) {
  throw CDBFException(number);
}
