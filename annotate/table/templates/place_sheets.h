// Tables that commands have filled, on their way into the drawing.
#pragma once

#include <memory>
#include <vector>

#include "platform/kernel/entities/table/sheet.h"

// Adds tables, which lie beside the first, and lets the user drag them by its upper left corner. RTNORM:
// there they stay. Any other answer leaves none of them. The first goes to the current layer when the package
// does not choose layers.
int PlaceSheets(std::vector<std::unique_ptr<TDbSheet>> tables, const wchar_t* prompt,
                const wchar_t* keywords = nullptr);
