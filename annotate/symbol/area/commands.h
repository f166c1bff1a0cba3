// Areas with their size.
#pragma once

void TDimArea();
