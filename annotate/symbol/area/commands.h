// Areas with their size.
#pragma once

void TDimArea();  // found by a closed line or a point inside
