// The combo box of the package's UI frame.
#include "platform/package/extern_combo.h"

IMPLEMENT_DYNAMIC(LumExternCombox, CComboBox)

BEGIN_MESSAGE_MAP(LumExternCombox, CComboBox)
ON_CONTROL_REFLECT_EX(CBN_SELCHANGE, &LumExternCombox::OnChanged)
ON_CONTROL_REFLECT_EX(CBN_EDITCHANGE, &LumExternCombox::OnChanged)
END_MESSAGE_MAP()
