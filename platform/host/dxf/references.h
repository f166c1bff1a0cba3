// References to other drawings: where their files lie.
#pragma once

#include "platform/windows/base/text.h"

// The file that a reference of a drawing names, as a whole path: the one at that path, seen from the folder
// of the drawing; else a relative one upwards from there; else one of that name beside the drawing. Empty: it
// is nowhere.
CString FindXrefFile(const CString& path, const CString& drawing);
