// The tick of leader notes with a short slash in place of an arrow head.
#pragma once

#include "platform/kernel/entities/symbol/leader.h"

// Lays the tick across the first leader of a note that is free or open for write.
void LayShortSlash(TDbSymbMultiLeader& note);
