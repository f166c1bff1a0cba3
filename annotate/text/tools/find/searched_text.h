// Finding and replacing in the texts of one entity, of the package or of the host. How texts are compared
// says g_FindParser.
#pragma once

#include "platform/host/drawing/entity.h"
#include "platform/kernel/entities/text/text_search.h"

// The first hit at or behind start, which moves behind it; invalid: none. outline: as the entity's
// coordinates go. g_FindParser holds the text that was hit and the whole one around it.
TTextPosition FindInEntity(const AcDbEntity& entity, const CString& find, TTextPosition& start,
                           TTextRange& outline);

// Writes a text in the place of the hit; codes beside and around it stay. The entity is open for writing.
// False: it refuses. next: where the search goes on in any case; invalid: the entity has no more.
bool ReplaceInEntity(AcDbEntity& entity, const TTextPosition& hit, const CString& by, TTextPosition& next);
