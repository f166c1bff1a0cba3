// Exceptions of the windows layer. They are thrown by value and caught by reference.
#pragma once

#include "platform/windows/base/base_object.h"
#include "platform/windows/base/text.h"

class CException : public CObject {
  DECLARE_DYNAMIC(CException)

  // Writes the message, cut to the buffer's size and terminated. helpContext, when given, becomes 0.
  virtual BOOL GetErrorMessage(LPTSTR buffer, UINT size, UINT* helpContext = nullptr) const;
  CString Message() const;  // the same, whole

 protected:
  virtual CString Text() const { return CString(); }
};

// A call of an automation object or a conversion of its values failed.
class COleException : public CException {
  DECLARE_DYNAMIC(COleException)

  explicit COleException(HRESULT code) : m_sc(code) {}
  HRESULT m_sc;

 protected:
  CString Text() const override;
};

inline constexpr HRESULT DISP_E_TYPEMISMATCH = static_cast<HRESULT>(0x80020005);
inline constexpr HRESULT DISP_E_OVERFLOW = static_cast<HRESULT>(0x8002000A);
