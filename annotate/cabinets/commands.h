// Rows of cabinets.
#pragma once

void TArrangeCabinets();
