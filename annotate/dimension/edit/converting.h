// Commands that edit dimensions of the package also take those of the host, which are converted first.
#pragma once

#include "platform/kernel/services/entity_sets.h"

const TRBList& Dimensions();  // the filter for both
// Why a dimension that belongs to another object stays as it is.
inline constexpr wchar_t kBound[] = L"\n此尺寸标注绑定在其他对象上, 因此不能编辑!";

// It stands on a locked layer, and the user is told.
bool IsLocked(const TEntitySet& dimension);
// The dimension to work on. False, after a message: it cannot be converted. linearOnly: a radius dimension is
// refused.
bool TakeDimension(const TEntitySet& picked, TEntitySet& dimension, bool linearOnly = true);
