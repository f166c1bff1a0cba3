// Sizes in the dialogs of holes.
#include "annotate/dimension/building/holes/hole_dialog.h"

#include "platform/windows/base/crt.h"

void HoleDialog::FillSizes(int sign, int size) {
  Combo(sign).AddStrings({L">", L"≥"});
  Combo(size).AddStrings({L"100", L"150", L"200", L"250", L"300", L"350"});
}

void HoleDialog::TakeSize(CString& size, bool (*isNumber)(const wchar_t*), const wchar_t* complaint) {
  const CString before = size;
  UpdateData(TRUE);
  if (isNumber(size) && _wtoi(size) > 0) return;
  size = before;
  Tell(*this, complaint, MB_ICONEXCLAMATION);
  UpdateData(FALSE);
}
