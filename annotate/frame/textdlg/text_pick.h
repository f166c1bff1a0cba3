// The user picks a text of the drawing. No value: the pick was cancelled. An empty text: something was
// picked, but not on a text.
#pragma once

#include <optional>

#include "platform/windows/base/text.h"

class AcDbEntity;

// What a text says, own or host, with its line breaks; "" for other entities.
CString StringOf(const AcDbEntity& text);

// One pick of an entity type that the filter names.
std::optional<CString> PickDrawingText(const wchar_t* entityTypes);

// Keyword Q changes between texts of the drawing and texts inside block references, nested ones too.
std::optional<CString> PickDrawingOrReferenceText();
