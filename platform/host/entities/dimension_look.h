// The look that a dimension has from elsewhere: its file, and settings of its own.
#pragma once

#include "platform/host/drawing/tables.h"
#include "platform/host/entities/dimensions.h"

// A copy of the style with what the entity sets otherwise; null when it has no settings of its own.
std::unique_ptr<AcDbDimStyleTableRecord> WithOwnSettings(const AcDbEntity& entity,
                                                         const AcDbDimStyleTableRecord& style);

const AcDbMText* TextAmong(const std::vector<std::unique_ptr<AcDbEntity>>& pieces);

bool IsReadable(double rotation);  // from below or from the right
// True for moves and turns after which the text can be read as before.
bool LeavesReadable(const AcGeMatrix3d& m, const AcDbMText* text);
