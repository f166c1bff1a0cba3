// The user picks a text of the drawing. No value: the pick was cancelled. An empty text: something was
// picked, but not on a text.
#pragma once

#include <optional>

#include "platform/windows/base/text.h"

// One pick of an entity type that the filter names. asStored: as a search finds it in texts of the host.
std::optional<CString> PickDrawingText(const wchar_t* entityTypes, bool asStored = false);

// Keyword Q changes between texts of the drawing and texts inside block references, nested ones too.
std::optional<CString> PickDrawingOrReferenceText();
