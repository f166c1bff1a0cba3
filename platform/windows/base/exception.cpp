// Names of the base classes, and the messages of exceptions.
#include "platform/windows/base/exception.h"

#include <algorithm>

const CRuntimeClass CObject::classCObject = {"CObject", nullptr};
IMPLEMENT_DYNAMIC(CException, CObject)
IMPLEMENT_DYNAMIC(COleException, CException)

BOOL CException::GetErrorMessage(LPTSTR buffer, UINT size, UINT* helpContext) const {
  if (helpContext) *helpContext = 0;
  if (!buffer || size == 0) return FALSE;
  // One less than size leaves room for the terminator: a size of 4 keeps at most 3 characters.
  const std::wstring text = Message().Std().substr(0, size - 1);
  *std::copy(text.begin(), text.end(), buffer) = 0;
  return !text.empty();
}

// Text is virtual, so the class of the exception that was thrown decides the wording.
CString CException::Message() const {
  return Text();
}

CString COleException::Text() const {
  return Formatted(L"Error 0x%08X", m_sc);
}
