// Texts become attribute definitions, and attributes become texts; the signs stay where they are.
#pragma once

#include <memory>

#include "platform/host/entities/attributes.h"
#include "platform/kernel/entities/text/text.h"

// Of a text, own or host; its style and layer go along. null: it is no text.
std::unique_ptr<AcDbAttributeDefinition> DefinitionOf(const AcDbEntity& text);
// The text of an attribute: what it shows, or its tag.
std::unique_ptr<AcDbEntity> TextOf(const AttributeText& attribute, TextTarget target, bool showsValue);
