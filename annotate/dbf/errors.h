// What the table library throws: one exception with an error number.
#pragma once

#include "platform/windows/base/exception.h"

enum DbfError : DWORD {
  headerFailed = 3005,      // the header cannot be read or written
  descriptorFailed = 3009,  // a field descriptor cannot be read whole
  memoReadFailed = 3013,    // a memo cannot be read
  recordOutside = 3017,     // a record lies at least partly outside the file
  recordReadFailed = 3018,  // a record inside the file cannot be read
  writeFailed = 3019        // a record or memo cannot be written; the old ones stand as they were
};

class CDBFException : public CException {
  DECLARE_DYNAMIC(CDBFException)

  explicit CDBFException(DWORD number) : number(number) {}
  // Cut to size - 2 characters. Always TRUE.
  BOOL GetErrorMessage(LPTSTR buffer, UINT size, UINT* helpContext = nullptr) const override;

  DWORD number;

 protected:
  CString Text() const override;  // the resource text of that number, else "Error number 0x00000BCB."
};

[[noreturn]] void AfxThrowDBFException(DWORD number);
