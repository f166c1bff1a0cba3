// The time of a review note.
#pragma once

#include "platform/windows/base/text.h"

// The format with yyyy, MM, dd, HH, mm and ss replaced by the present time.
CString BuildDateStamp(const CString& format);
