// References to other drawings: where their files lie.
#pragma once

#include <vector>

#include "platform/host/drawing/object.h"

// The file that a reference of a drawing names, as a whole path: the one at that path, seen from the folder
// of the drawing; else a relative one upwards from there; else one of that name beside the drawing. Empty: it
// is nowhere.
CString FindXrefFile(const CString& path, const CString& drawing);

// Fills the blocks of these references with what the model spaces of their drawings show, and those of the
// references within. Layers, styles, line types and blocks of R are called "R|NAME" then; layer 0 stays, and
// so does what this drawing says about a layer "R|NAME" that it knows. path: of this drawing. Returns a line
// for each reference that could not be loaded.
CString LoadReferences(AcDbDatabase& drawing, const std::vector<AcDbObjectId>& blocks, const CString& path);
