// Which text of an entity lies under a point.
#pragma once

#include <optional>

#include "platform/kernel/entities/base/sub_text.h"
#include "platform/kernel/services/entity_sets.h"

// The text under a WCS point; the only text of an entity that has one; for a point far outside, the nearest
// one. null: the point is on another part of the entity. The caller deletes it.
TSubText* HitTestOnText(const TEntitySet& entity, const TADSGePoint3d& point);
TSubText* HitTestOnText(const TPickEntSet& entities, const TADSGePoint3d& point);

// A WCS point lies on a text, own or host, in the drawing or not. Its box turns with the text.
bool IsOnText(const AcDbEntity& text, const TADSGePoint3d& point);

// The sign that is drawn under a WCS point: its place in the stored text of a sub-text, or in the string of a
// host text. A %% code is one sign. area: what it covers.
std::optional<TTextPosition> SignUnder(const AcDbEntity& entity, const TADSGePoint3d& point,
                                       TTextRange& area);
