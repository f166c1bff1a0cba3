// Sizes in the dialogs of holes.
#include "annotate/dimension/building/holes/hole_dialog.h"

void HoleDialog::FillSizes(int sign, int size) {
  Combo(sign).AddStrings({L">", L"≥"});
  Combo(size).AddStrings({L"100", L"150", L"200", L"250", L"300", L"350"});
}
