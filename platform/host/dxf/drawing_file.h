// Drawing files: DXF in the text form of 2007 and later, in UTF-8; older ones are read too.
#pragma once

#include <string>

#include "platform/host/drawing/database.h"

// Reads the file into an empty drawing. Throws BadDrawing (platform/host/dxf/dxf_text.h).
void ReadDrawingFile(const wchar_t* path, AcDbDatabase& empty);

// The drawing as the text of a file.
std::string DrawingText(const AcDbDatabase& drawing);
