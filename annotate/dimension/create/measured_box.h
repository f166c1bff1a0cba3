// How much room things take that are measured as a whole.
#pragma once

#include "platform/host/drawing/entity.h"

// What is written beside things, for filters: it is not measured.
inline constexpr wchar_t kNotes[] =
    L"VEK_TEXT,VEK_MTEXT,VEK_DIMENSION2,VEK_SHEET,VEK_AXIS_LABEL,VEK_DRAWINGINDEX,VEK_COORD,VEK_ELEVATION,"
    L"VEK_INDEXPOINTER,VEK_SYMB_SECTION,VEK_RUPTURE,VEK_ARROW,VEK_MULTILEADER,VEK_COMPOSING,VEK_SYMMETRY,"
    L"VEK_NORTHTHUMB,VEK_MODI,VEK_TDBINSIGHT,VEK_RADIUSDIM,VEK_DRAWINGNAME,VEK_SYMBCUT,TEXT,MTEXT,DIMENSION,"
    L"TABLE,ACAD_TABLE,LEADER,MULTILEADER,VIEWPORT";

// Grows the box (WCS) by an entity: openings count with their places in the walls, without number and leaf,
// references with the things that they show.
void AddToBox(const AcDbEntity& entity, AcDbExtents& box);
