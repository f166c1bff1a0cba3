// The commands of this folder.
#pragma once

void TDimMP();  // a chain dimension, point by point
