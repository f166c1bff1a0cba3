// Commands that edit dimensions of the package also take those of the host, which are converted first.
#pragma once

#include "platform/kernel/services/entity_sets.h"

// The dimension to work on. False, after a message: it cannot be converted. linearOnly: a radius dimension is
// refused.
bool TakeDimension(const TEntitySet& picked, TEntitySet& dimension, bool linearOnly = true);
