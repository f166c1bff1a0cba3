// Drawing files: DXF in the text form of 2007 and later, in UTF-8; older ones are read too.
#pragma once

#include <string>

#include "platform/host/drawing/database.h"

// Reads the file into an empty drawing. Throws BadDrawing (platform/host/dxf/dxf_text.h).
void ReadDrawingFile(const wchar_t* path, AcDbDatabase& empty);
// Reads into it what a file of the other drawing would hold. All objects have the same handles there.
void CopyDrawing(const AcDbDatabase& drawing, AcDbDatabase& empty);

// The drawing as the text of a file.
std::string DrawingText(const AcDbDatabase& drawing);
