// Pictures of a drawing in files: what a sheet of paper shows, white, with black for colour 7.
#pragma once

#include "platform/windows/base/text.h"

class AcDbDatabase;

// Writes the current layout, or model space at its print scale on the smallest A sheet that holds it; so,
// too, a layout whose paper is too small for what stands on it. printScale: drawing units for each millimetre
// on paper. The ending of the path chooses the kind: .png (2500 pixels wide), .svg, .pdf. Returns an empty
// text, or what went wrong: a file that was there stays as it was then. The path is one of the operating
// system.
CString PlotDrawing(AcDbDatabase& drawing, const CString& path, double printScale);

// Writes a drawing file for other CAD programs. What they don't know, and drawings that are attached, becomes
// lines, arcs, polylines, solids and texts; plain: all becomes that. Returns an empty text, or what went
// wrong.
CString ExportDrawing(AcDbDatabase& drawing, const CString& path, bool plain = false);
