// The command of this folder.
#pragma once

void TDimStair();  // flights, landings and widths of stairs
